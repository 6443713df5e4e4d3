// The saved desktop and the icon bar.
#include "host/journal/change.h"
#include "host/shell/internal/batchhandlers.h"
#include "host/shell/savedactions.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/window.h"

namespace {

constexpr const char* kDesktop = "desktop";
constexpr const char* kIconBar = "iconbar";
using batchhandlers::kCommandTextType;

enum State { kNormal = 0, kMinimized = 1, kMaximized = 2 };

struct StoredAction {
    std::int64_t id = 0;
    std::int32_t type = 0;
    std::int16_t version = 0;
    std::vector<std::byte> data;
    std::optional<RECT> place;
    State state = kNormal;
    Util::TString title{};  // of the window; the icon bar shows it when the command has no name
};

bool restoring = false;
std::function<void()> iconBarListener;

class CommandTextHandler : public BatchHandler {
public:
    CommandTextHandler() : BatchHandler(kCommandTextType) {}
    BatchCommand* NewCommand() override { return new WZCommandBatchCommand(kCommandTextType); }
};

bool Clear(const char* place) {
    return DBMgr::Statement("DELETE FROM batch_command WHERE user_id = ?1 AND place = ?2", GetCurrentUserID(),
                            place)
               .Run() >= 0;
}

bool Append(const char* place, const StoredAction& action) {
    DBMgr::Statement insert(
        "INSERT INTO batch_command (user_id, place, position, type, data_version, data, title, x, y, "
        "width, height, state) "
        "VALUES (?1, ?2, (SELECT coalesce(max(position), 0) + 1 FROM batch_command WHERE user_id = ?1 AND "
        "place = ?2), "
        "?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11)",
        GetCurrentUserID(), place, action.type, action.version, action.data, action.title);
    if (action.place) {
        const RECT& r = *action.place;
        const std::int32_t numbers[] = {r.left, r.top, r.right - r.left, r.bottom - r.top, action.state};
        for (int i = 0; i < 5; ++i) insert.Bind(7 + i, numbers[i]);
    }
    return insert.Run() == 1;
}

// More than anybody has open would keep the program from starting, which begins with this company.
std::vector<StoredAction> Read(const char* place) {
    std::vector<StoredAction> actions;
    DBMgr::Statement rows(
        "SELECT id, type, data_version, data, x, y, width, height, state, title FROM batch_command "
        "WHERE user_id = ?1 AND place = ?2 ORDER BY position LIMIT 200",
        GetCurrentUserID(), place);
    while (rows.Step()) {
        StoredAction& action = actions.emplace_back();
        action.id = rows.Int(0);
        action.type = static_cast<std::int32_t>(rows.Int(1));
        action.version = static_cast<std::int16_t>(rows.Int(2));
        action.data = rows.Blob(3);
        action.title = rows.Text(9);
        if (rows.IsNull(4)) continue;
        const auto number = [&](int column) { return static_cast<std::int32_t>(rows.Int(column)); };
        action.place = RECT{number(4), number(5), number(4) + number(6), number(5) + number(7)};
        action.state = static_cast<State>(number(8));
    }
    return actions;
}

std::unique_ptr<BatchCommand> CommandOf(const StoredAction& action) {
    return batchhandlers::FromStored(action.type, action.version, action.data);
}

std::unique_ptr<BatchCommand> FindInIconBar(std::int64_t id) {
    for (const StoredAction& action : Read(kIconBar))
        if (action.id == id) return CommandOf(action);
    return nullptr;
}

// The main window may be smaller now, or the letters larger, than when the place was stored.
RECT IntoView(RECT place) {
    static constexpr int kLeast = 200;
    const RECT area = GetMainScreenRect();
    const int edge = GetWZSystemMetric(2), title = GetWZSystemMetric(0) + edge;
    const auto fit = [](int& from, int& to, int first, int last) {
        const int size = std::min(to - from, std::max(last - first, kLeast));
        from = std::min(from, std::max(last - size, first));
        to = from + size;
    };
    fit(place.left, place.right, edge, area.right - edge);
    fit(place.top, place.bottom, title, area.bottom - edge);
    return place;
}

void BringBack(const StoredAction& action) {
    const std::unique_ptr<BatchCommand> command = CommandOf(action);
    if (!Util::Ops::Verify(command != nullptr, "a stored window can be brought back")) return;
    const HWND before = WMFrontWindow();
    command->Execute();
    const HWND window = WMFrontWindow();
    if (!window || window == before || !action.place) return;
    GlueSetWindowSizePos(window, IntoView(*action.place));
    if (action.state == kMinimized) ShowWindow(window, ShowMode::Minimized);
    if (action.state == kMaximized) ShowWindow(window, ShowMode::Maximized);
}

void TellIconBar() {
    if (iconBarListener) iconBarListener();
}

bool AddToIconBar(BatchCommand& command, const Util::TString& title = {}) {
    const bool added = Append(
        kIconBar,
        {0, command.Type(), command.DataVersion(), batchhandlers::StoredForm(command), {}, kNormal, title});
    TellIconBar();
    return added;
}

IconBarEntry EntryOf(std::int64_t id, const BatchCommand& command, const Util::TString& title = {}) {
    IconBarEntry entry{id, {}, {}};
    command.GetName(entry.name);
    if (entry.name.IsEmpty()) entry.name = title;
    command.GetToolTip(entry.tip);
    return entry;
}

}  // namespace

void RegisterSavedActionTables() {
    constexpr int kVersion = 2;
    DBMgr::DBManager::RegisterSchema(
        "desktop",
        {"CREATE TABLE batch_command ("  // saved desktop and icon bar
         "  id INTEGER PRIMARY KEY, user_id INTEGER NOT NULL REFERENCES app_user(id),"
         "  place TEXT NOT NULL CHECK (place IN ('desktop', 'iconbar')), position INTEGER NOT NULL,"
         "  type INTEGER NOT NULL, data_version INTEGER NOT NULL, data BLOB NOT NULL,"
         "  x INTEGER, y INTEGER, width INTEGER, height INTEGER,"
         "  state INTEGER,"  // 0 normal, 1 minimised, 2 maximised
         "  title TEXT NOT NULL DEFAULT '');"
         "CREATE INDEX batch_command_place ON batch_command (user_id, place, position);"},
        kVersion);
    static const CommandTextHandler handler;
}

void SaveWindowRestoreInfo(HWND window, std::int32_t type, BatchCommand* command) {
    StoredAction action;
    action.type = type;
    action.version = command->DataVersion();
    action.data = batchhandlers::StoredForm(*command);
    action.place = GetWindowRectInFrame(window);
    action.state = IsIconic(window) ? kMinimized : IsZoomed(window) ? kMaximized : kNormal;
    Append(kDesktop, action);
}

bool InRestoreDesktop() { return restoring; }

void SaveDesktop() {
    const Util::Status stored = StoreChange([] {
        std::vector<HWND> windows;
        for (HWND window = WMFrontChildWindow(); window; window = WMNextWindow(window))
            windows.push_back(window);
        const bool cleared = Clear(kDesktop);
        for (auto window = windows.rbegin(); window != windows.rend(); ++window)
            SendMessage(*window, kMsgSaveRestoreInfo);
        return cleared;
    });
    if (!stored) WarnMsgO(WithWriteFailure("The open windows will not come back with the company."));
}

void RestoreDesktop() {
    restoring = true;
    for (const StoredAction& action : Read(kDesktop)) BringBack(action);
    restoring = false;
}

bool AddFrontWindowToIconBar() {
    // The window answers with a command of its own making, which the caller deletes.
    const std::int64_t answer = SendMessage(WMFrontWindow(), kMsgSavedReportCommand, 0);
    const std::unique_ptr<BatchCommand> command(ParamRecord<BatchCommand>(answer));
    return command && AddToIconBar(*command, WMGetTitle(WMFrontWindow()));
}

std::vector<IconBarEntry> ReadIconBar() {
    std::vector<IconBarEntry> entries;
    for (const StoredAction& action : Read(kIconBar)) {
        const std::unique_ptr<BatchCommand> command = CommandOf(action);
        if (command && command->ShouldIBeDisplayed())
            entries.push_back(EntryOf(action.id, *command, action.title));
    }
    return entries;
}

std::vector<IconBarEntry> OfferedForIconBar() {
    const std::vector<StoredAction> present = Read(kIconBar);
    std::vector<IconBarEntry> entries;
    for (const auto& command : batchhandlers::OfferedCommands()) {
        if (command->ShouldIBeDisplayed() &&
            !std::ranges::count(present, command->Type(), &StoredAction::type))
            entries.push_back(EntryOf(command->Type(), *command));
    }
    return entries;
}

bool AddOfferToIconBar(std::int64_t id) {
    if (std::ranges::count(Read(kIconBar), id, &StoredAction::type) != 0) return true;  // by another program
    for (const auto& command : batchhandlers::OfferedCommands()) {
        if (command->Type() == id) return AddToIconBar(*command);
    }
    return false;
}

void RunIconBarEntry(std::int64_t id) {
    if (const auto command = FindInIconBar(id)) command->Execute();
}

void RemoveIconBarEntry(std::int64_t id) {
    if (const auto command = FindInIconBar(id)) command->Delete();
    DBMgr::Statement remove("DELETE FROM batch_command WHERE id = ?1 AND user_id = ?2 AND place = 'iconbar'",
                            id, GetCurrentUserID());
    if (remove.Run() < 0) WarnMsgO("The entry could not be removed from the icon bar.");
    TellIconBar();
}

void SetIconBarListener(std::function<void()> listener) { iconBarListener = std::move(listener); }
