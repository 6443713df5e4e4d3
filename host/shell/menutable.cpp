#include "host/shell/menutable.h"

#include "host/foundation/helppages.h"
#include "host/foundation/xml.h"
#include "host/shell/application.h"
#include "host/shell/command.h"
#include "host/shell/companyfile.h"
#include "host/shell/internal/menurows.h"
#include "host/shell/notifications.h"
#include "host/windows/menus.h"
#include "host/windows/messages.h"
#include "host/windows/window.h"

namespace {

using menurows::Row;
using Util::TString;

constexpr const char* kReports = "Reports";
constexpr const char* kMoreReports = "Reports/More Reports";
constexpr std::int32_t kRefresh = 875;

// Online payments are transactions of the company file like all others: no service has to be switched on.
// From the last on: the company uses what the report of that type is about.
enum Condition {
    kCompanyOpen = 1,
    kOnlinePayments = 24,
    kCompanyOpenToo = 34,
    kHelpWritten = 100,
    kOffersReport = 1000
};

// Menus and commands that have nothing to work on without a company.
constexpr std::string_view kNeedCompany[] = {"Lists",       kReports,          "close_company",
                                             "preferences", "add_to_icon_bar", "customize_icon_bar"};

void SetConditions(MenuSection section, std::string_view name) {
    if (std::ranges::find(kNeedCompany, name) != std::end(kNeedCompany))
        SetConstrictor(section, kCompanyOpen, 0, 0);
    if (name == "wzhelp") SetConstrictor(section, kHelpWritten, 0, 0);
}

bool IsSeparator(const Row& row) { return row.command == kMenuSeparator; }
bool IsNumberOnly(const Row& row) { return row.command[0] == '#'; }
bool IsSection(const Row& row) { return row.command[0] == '@'; }
bool IsShown(const Row& row) { return row.path != "-"; }
const WZCommand* RowCommand(const Row& row) {
    return WZCommands.Find(CCommandAndArgs(row.command).Command());
}

TString TitleOf(const Row& row) {
    const WZCommand* command = row.text.IsEmpty() ? RowCommand(row) : nullptr;
    return command ? command->VisibleName() : row.text;
}

// Builds the menus of a path as rows ask for them.
class MenuBuilder {
public:
    MenuSection Menu(const TString& path) {
        const auto known = menus.find(path);
        if (known != menus.end()) return known->second;
        const std::size_t slash = std::string_view(path).rfind('/');
        MenuNode node;
        node.title = EscapedTitle(slash == Util::npos ? path : path.Mid(slash + 1));
        if (slash == Util::npos)
            node.title = "&" + node.title;  // below the bar each menu gives out its letters
        if (slash == Util::npos) node.offset = OffsetOf(path);
        const MenuSection parent = slash == Util::npos ? 0 : Menu(path.Mid(0, slash));
        const MenuSection added = AddMenuNode(parent, node);
        SetConditions(added, path);
        return menus[path] = added;
    }

    void Add(const Row& row) {
        MenuNode node;
        if (IsSeparator(row)) {
            node.title = kMenuSeparator;
        } else if (IsSection(row)) {
            node.name = row.command.Mid(1);
            node.title = row.text;
        } else {
            node.title = row.report >= 0 ? EscapedTitle(TitleOf(row)) : row.text;
            node.command = row.number;
            node.shortcut = row.shortcut;
            if (!IsNumberOnly(row)) node.commandText = CCommandAndArgs(row.command).ToText();
        }
        const MenuSection added = AddMenuNode(Menu(row.path), node);
        SetConditions(added, row.command);
        if (row.report >= 0) SetConstrictor(added, kOffersReport + row.report, 0, 0);
        if (IsSection(row)) menus[row.path + "/" + node.name] = added;  // rows may stand below it
    }

    void AddCommand(const char* path, const WZCommand& command) {
        MenuNode node;
        node.title = EscapedTitle(command.VisibleName());
        node.commandText = CCommandAndArgs(command.Name()).ToText();
        AddMenuNode(Menu(path), node);
    }

private:
    // In a title "&" marks a letter, "&&" is the sign.
    static TString EscapedTitle(const TString& text) {
        std::string out;
        for (const char c : std::string_view(text)) out += c == '&' ? std::string("&&") : std::string(1, c);
        return TString(out);
    }

    short OffsetOf(const TString& title) {
        if (title == "File") return MenuGetFileOffset();
        if (title == "Edit") return MenuGetEditOffset();
        if (title == kReports) return MenuGetReportsOffset();
        return nextOffset++;
    }

    std::map<TString, MenuSection> menus;
    short nextOffset = 20;
};

void TellAboutClick(bool begins) {
    if (begins)
        CNotify<CNotifyMenuClicked>::NotifyAll(CNotifyMenuClicked());
    else
        CNotify<CNotifyMenuClickedIsDone>::NotifyAll(CNotifyMenuClickedIsDone());
}

MenuHandlers HandlersFor(OffersReport offers) {
    MenuHandlers handlers;
    handlers.runText = [](const TString& text) { ExecuteCommand(CCommandAndArgs(text)); };
    handlers.runNumber = [](std::int32_t command) { DispatchMenuCommand({}, command, 0); };
    handlers.condition = [offers = std::move(offers)](int condition) {
        if (condition == kHelpWritten) return HasHelpPages();
        if (condition >= kOffersReport) return !offers || offers(condition - kOffersReport);
        return (condition == kCompanyOpen || condition == kOnlinePayments || condition == kCompanyOpenToo) &&
               SystemIsOpen();
    };
    handlers.clicked = TellAboutClick;
    return handlers;
}

}  // namespace

void FillMenus(OffersReport offers) {
    SetMenuHandlers(HandlersFor(std::move(offers)));
    MenuBuilder builder;
    std::set<const WZCommand*> placed;
    for (const Row& row : menurows::All()) {
        const bool needsCommand = !IsNumberOnly(row) && !IsSection(row) && !IsSeparator(row);
        const WZCommand* command = needsCommand ? RowCommand(row) : nullptr;
        if (command) placed.insert(command);
        if (IsShown(row) && (command || !needsCommand)) builder.Add(row);
    }
    for (const WZCommand* command : WZCommands.All())
        if (!placed.contains(command)) builder.AddCommand(kMoreReports, *command);
}

bool DispatchMenuCommand(HWND window, std::int32_t command, std::uint8_t flag) {
    if (!window) window = WMFrontWindow();
    if (command == kRefresh && SendMessage(window, kMsgRefresh) != 0) return true;
    MenuCommand record{window, command, flag != 0};
    if (SendMessage(window, kMsgCommand, static_cast<std::uint64_t>(command), RecordParam(&record)) != 0)
        return true;
    if (Engine().menuCommand && Engine().menuCommand(window, command, flag)) return true;
    const Row* row = menurows::FindNumber(command);
    return row && !IsNumberOnly(*row) && RowCommand(*row) &&
           ExecuteCommand(CCommandAndArgs(row->command)) >= 0;
}

void PostCommand(HWND window, std::int32_t command, std::int32_t flag, std::int32_t) {
    PostTask([=] { DispatchMenuCommand(window, command, static_cast<std::uint8_t>(flag)); });
}

ACE::AccessPointList* ACE::AccessPointList::FindByID(const TString& id) {
    static AccessPointList list;
    return id == "REPORTS_NAVIGATOR" ? &list : nullptr;
}

void ACE::AccessPointList::Render(TString& out) const {
    CWZXMLBuilder xml;
    xml.AddAggregate("Navigator");
    TString group;
    for (const Row& row : menurows::All()) {
        const std::string_view path = row.path;
        if (!path.starts_with(kReports) || row.report < 0 || (!IsNumberOnly(row) && !RowCommand(row)))
            continue;
        const std::size_t slash = path.rfind('/');
        const TString title = slash == Util::npos ? path : path.substr(slash + 1);
        if (title != group) {
            if (!group.IsEmpty()) xml.EndAggregate("Group");
            xml.AddAggregate("Group", {{"title", title}});
            group = title;
        }
        xml.AddAggregate(
            "Report",
            {{"id", Util::FormatText("%d", row.report)}, {"command", row.command}, {"title", TitleOf(row)}});
        xml.EndAggregate("Report");
    }
    if (!group.IsEmpty()) xml.EndAggregate("Group");
    xml.EndAggregate("Navigator");
    out = std::string_view(xml.Buffer().GetBufferPointer(), xml.Buffer().GetBufferSize());
}
