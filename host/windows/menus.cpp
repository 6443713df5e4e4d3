/*
 * Holds the menus as a tree of sections keyed by id and builds the Qt menu bar of the main frame
 * from it. Changes to the structure or to visibility post a single Rebuild; enabling and
 * conditions are worked out when a menu opens. PrepareMenu then resets the items, asks the front
 * window by message what applies, and lastly lets the text field with the keyboard turn on its
 * Edit items. A click arrives in Choose, which tries that text field before the handlers.
 */
#include "host/windows/menus.h"

#include <QAction>
#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QMainWindow>
#include <QMenu>
#include <QMenuBar>
#include <QPointer>

#include "host/foundation/qttexts.h"
#include "host/foundation/stringresources.h"
#include "host/windows/internal/accessletters.h"
#include "host/windows/internal/menubar.h"
#include "host/windows/internal/windowrecord.h"
#include "host/windows/messages.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

// Lives on the stack of the function that sends kMsgMenuState, so a receiver may use the pointer
// only until it returns.
struct MenuTag {
    QMenu* menu;
};

namespace {

struct Condition {
    int number = 0;  // 0: none
    bool wanted = true;
};

// Parent and children are linked by id in both directions, so a change must touch both sides, as
// AddMenuNode and Remove do. Parent 0 means that the id stands in menuBar instead.
struct Section {
    MenuNode node;
    MenuSection parent = 0;
    std::vector<MenuSection> children;
    bool enabled = true;
    Condition condition;
    QPointer<QAction> action;  // item, sub-menu or menu; null for a group and before the menus are built
};

constexpr short kFile = 1, kEdit = 4, kReports = 9;

// Numbered items that act on the window in front: the window enables them each time a menu opens.
constexpr std::int32_t kWindowItems[] = {107, 119, 123, 125,  127,  129,   133,   135,   137,  143,
                                         401, 479, 875, 1805, 6881, 16251, 16252, 16254, 16255};

// What the Edit menu does to the text field that has the keyboard.
struct EditItem {
    std::int32_t command;
    const char* slot;  // null: as the Delete key
    bool changesText;
};
// All six commands are also in kWindowItems, so PrepareMenu disables them first and enables them
// again for a text field.
constexpr EditItem kEditItems[] = {{119, "undo", true},  {123, "cut", true},   {125, "copy", false},
                                   {127, "paste", true}, {129, nullptr, true}, {133, "selectAll", false}};

// Ordered by id, which is the order of creation. References to a section stay valid while others
// are added or removed.
std::map<MenuSection, Section> sections;
std::vector<MenuSection> menuBar;  // top level, in order
MenuHandlers handlers;
// Counts up and is not lowered by Remove, so an id kept by an old menu action finds nothing
// instead of a newer section.
MenuSection lastSection = 0;
bool rebuildComes = false;
QPointer<QWidget> beforeMenuBar;  // had the keyboard until the menu bar took it
QPointer<QWidget> textField;      // had it when the menus were last brought up to date

Section* Find(MenuSection id) {
    const auto found = sections.find(id);
    return found == sections.end() ? nullptr : &found->second;
}

// Climbs to the top of the tree: one disabled section or unmet condition above makes everything
// below unusable. With sense 1, wanted is false, so a condition that answers true gives true ==
// false and the section is unusable. Without a condition handler, conditions count as met.
bool IsUsable(const Section& section) {
    if (!section.enabled) return false;
    if (const Section* above = Find(section.parent); above && !IsUsable(*above)) return false;
    if (section.condition.number == 0 || !handlers.condition) return true;
    return handlers.condition(section.condition.number) == section.condition.wanted;
}

// Null: the keyboard is elsewhere.
QWidget* TextFieldWithKeyboard() {
    QWidget* focus = QApplication::focusWidget();
    // An open menu bar may hold the keyboard itself; what counts is the widget that had it before.
    if (qobject_cast<QMenuBar*>(focus)) focus = beforeMenuBar;
    // A list that cannot be typed into has no line edit, which gives null and so no text field.
    if (const auto* list = qobject_cast<QComboBox*>(focus)) focus = list->lineEdit();
    return focus && focus->metaObject()->indexOfSlot("copy()") >= 0 ? focus : nullptr;
}

// False means that the command was not taken and Choose goes on to the handlers. It works on the
// field noted by the last PrepareMenu, not on the present focus.
bool EditTextField(std::int32_t command) {
    const auto* item = std::ranges::find(kEditItems, command, &EditItem::command);
    if (!textField || item == std::end(kEditItems)) return false;
    if (item->slot) return QMetaObject::invokeMethod(textField, item->slot);
    QKeyEvent pressed(QEvent::KeyPress, Qt::Key_Delete, Qt::NoModifier);
    QCoreApplication::sendEvent(textField, &pressed);
    return true;
}

void Choose(MenuSection id) {
    const Section* section = Find(id);
    if (!section) return;
    const MenuNode chosen = section->node;  // the command may rebuild the menus
    // Holds back posted work, including a Rebuild posted by the command, until the choice is
    // finished.
    EngineCall call;
    if (EditTextField(chosen.command)) return;
    if (handlers.clicked) handlers.clicked(true);
    // The text wins when a node has both a text and a number.
    if (!chosen.commandText.IsEmpty()) {
        if (handlers.runText) handlers.runText(chosen.commandText);
    } else if (chosen.command && handlers.runNumber) {
        handlers.runNumber(chosen.command);
    }
    if (handlers.clicked) handlers.clicked(false);
}

void Fill(QMenu& menu, const std::vector<MenuSection>& children);

// Sub-menus choose first: they are the way to everything else. Hidden entries keep theirs for later.
void GiveAccessLetters(const QMenu& menu) {
    std::vector<QAction*> entries;
    for (QAction* entry : menu.actions())
        if (!entry->isSeparator()) entries.push_back(entry);
    // Stable, so that sub-menus and items each keep the order in which they are shown.
    std::ranges::stable_partition(entries, [](const QAction* entry) { return entry->menu() != nullptr; });
    std::vector<QString> texts;
    for (const QAction* entry : entries) texts.push_back(entry->text());
    GiveAccessLetters(texts);
    // Goes by position: texts must keep the order and length of entries.
    for (std::size_t i = 0; i < entries.size(); ++i) entries[i]->setText(texts[i]);
}

// More entries than fit on a screen would go on in columns beyond its edge, where nobody can choose them.
void ScrollWhenLong(QMenu& menu) {
    constexpr int kMostInColumns = 40;
    // Separators and hidden entries count too: 40 actions stay as they are, 41 scroll.
    if (menu.actions().size() > kMostInColumns) menu.setStyleSheet("QMenu { menu-scrollable: 1; }");
}

// A section with children becomes a sub-menu and its own command is not connected; one without
// becomes an item that can be chosen.
void AddItem(QMenu& menu, MenuSection id, Section& section) {
    if (section.children.empty()) {
        // Captures the id and not the section, which may be removed before the menu is rebuilt.
        section.action = menu.addAction(ToQt(section.node.title), [id] { Choose(id); });
        section.action->setShortcut(QKeySequence(ToQt(section.node.shortcut)));
        // ForActions recognises the items of a given menu by this number.
        section.action->setData(section.node.command);
    } else {
        QMenu* below = menu.addMenu(ToQt(section.node.title));
        section.action = below->menuAction();
        // Done at each opening, because titles can be set anew between two openings.
        QObject::connect(below, &QMenu::aboutToShow, below, [below] { GiveAccessLetters(*below); });
        Fill(*below, section.children);
        ScrollWhenLong(*below);
    }
    section.action->setVisible(section.node.visible);
}

// A group does not get a menu of its own; its children go into the same one. A, a group of B and
// C, then D gives A, line, B, C, line, D.
void Fill(QMenu& menu, const std::vector<MenuSection>& children) {
    for (const MenuSection id : children) {
        Section& section = sections.at(id);
        if (section.node.title == kMenuSeparator) {
            menu.addSeparator();
        } else if (section.node.title.IsEmpty()) {  // a group
            if (!section.node.visible || section.children.empty()) continue;
            menu.addSeparator();  // neighbouring ones collapse into one
            Fill(menu, section.children);
            menu.addSeparator();
        } else {
            AddItem(menu, id, section);
        }
    }
}

// The request is sent and not posted, since tag and request end with this function. If no window
// takes it, the window items stay disabled.
void AskFrontWindow(QMenu* menu, short offset) {
    MenuTag tag{menu};
    MenuStateRequest request{.window = WMFrontWindow(), .menu = menu ? &tag : nullptr, .offset = offset};
    SendMessage(request.window, kMsgMenuState, 0, RecordParam(&request));
}

// One item for each open window, the oldest first, with a mark at the one in front.
void ListOpenWindows(QMenu& menu) {
    static const QString kEntry = "openWindow";
    // The name marks the entries of the previous opening, line included, so that only they are
    // deleted and the fixed items stay.
    qDeleteAll(menu.findChildren<QAction*>(kEntry));
    menu.addSeparator()->setObjectName(kEntry);
    int number = 0;
    for (const HWND window : LivingWindows()) {
        if (!FindRecord(window)->frame || !IsWindowVisible(window)) continue;
        constexpr int kLastDigit = 9;
        // Doubled, so that a title such as "R&D" shows its "&" instead of underlining the D.
        const QString title = ToQt(WMGetTitle(window)).replace("&", "&&");
        ++number;
        // The third window, titled Sales, becomes "&3 Sales"; from the tenth on the number has no
        // access mark.
        const QString text = (number <= kLastDigit ? "&" : "") + QString::number(number) + " " + title;
        QAction* entry = menu.addAction(text, [window] {
            EngineCall call;
            ChooseWindow(window);
        });
        entry->setObjectName(kEntry);
        entry->setCheckable(true);
        entry->setChecked(IsWindowInFront(window));
    }
}

// Looks only at direct children, so the marked section must stand immediately below the menu, not
// inside a group.
bool ListsOpenWindows(const Section& menu) {
    return std::ranges::any_of(
        menu.children, [](MenuSection child) { return sections.at(child).node.name == kOpenWindowsSection; });
}

// What applies now: conditions first, then what the window in front allows. No menu: in all of them.
void PrepareMenu(QMenu* menu, short offset) {
    EngineCall call;
    for (const auto& [id, section] : sections) {
        if (!section.action || section.parent == 0) continue;  // the bar's menus can always be looked into
        const bool ofWindow = std::ranges::find(kWindowItems, section.node.command) != std::end(kWindowItems);
        // MenuReplaceItem may have put in a title for the window that was in front before.
        if (ofWindow) section.action->setText(ToQt(section.node.title));
        // Window items start disabled whatever their conditions say; only the window or a text
        // field turns them on.
        section.action->setEnabled(!ofWindow && IsUsable(section));
    }
    AskFrontWindow(menu, offset);
    // Follows the window's answer, so a text field gets its Edit items even where the window left
    // them off. A read-only field gets just 125 and 133, which change no text.
    textField = TextFieldWithKeyboard();
    const bool isReadOnly = textField && textField->property("readOnly").toBool();
    for (const EditItem& item : kEditItems)
        if (textField && !(item.changesText && isReadOnly)) GlueEnableMenuItem(nullptr, item.command, true);
}

void Rebuild() {
    // Cleared first, so that a later change can post a new task. Without a frame nothing is built,
    // and EnsureMenuBar can do it afterwards.
    rebuildComes = false;
    auto* frame = qobject_cast<QMainWindow*>(WidgetOf(GetWZFrameWind()));
    if (!frame) return;
    // Collected before the bar is cleared. Direct children are enough, since sub-menus belong to
    // these menus and are deleted with them.
    const auto old = frame->menuBar()->findChildren<QMenu*>(QString(), Qt::FindDirectChildrenOnly);
    frame->menuBar()->clear();
    for (QMenu* menu : old) menu->deleteLater();  // the choice that led here may still be running
    for (const MenuSection id : menuBar) {
        Section& section = sections.at(id);
        QMenu* menu = frame->menuBar()->addMenu(ToQt(section.node.title));
        section.action = menu->menuAction();
        section.action->setVisible(section.node.visible);
        Fill(*menu, section.children);
        const short offset = section.node.offset;
        const bool listsWindows = ListsOpenWindows(section);
        // Copies offset and listsWindows, as the section may be gone when the menu opens. Access
        // letters come last, because both steps before them set texts.
        QObject::connect(menu, &QMenu::aboutToShow, menu, [menu, offset, listsWindows] {
            PrepareMenu(menu, offset);
            if (listsWindows) ListOpenWindows(*menu);
            GiveAccessLetters(*menu);
        });
    }
}

// Many nodes are added in a row: the bar is built once, when the program comes to rest.
void Changed() {
    // The first change posts the task and the following ones return here: ten added nodes lead to
    // one Rebuild.
    if (std::exchange(rebuildComes, true)) return;
    PostTask(Rebuild);
}

void Remove(MenuSection id) {
    const Section* section = Find(id);
    if (!section) return;
    // Works on a copy, since each call erases its child from the list being walked.
    for (const MenuSection child : std::vector(section->children)) Remove(child);
    Section* parent = Find(sections.at(id).parent);
    std::erase(parent ? parent->children : menuBar, id);
    sections.erase(id);
}

// "wzw:list?a=1" gives "wzw:list"; without "?" the whole text stays. The result points into the
// argument, which must outlive it.
std::string_view CommandName(std::string_view commandText) {
    return commandText.substr(0, commandText.find('?'));
}

// Walks by rising id, so among several matches the section added first is found.
template <class Wanted>
MenuSection FindWhere(const Wanted& wanted) {
    for (const auto& [id, section] : sections) {
        if (wanted(section.node)) return id;
    }
    return 0;
}

// Calls with each action of this command in the menu, or in all menus.
template <class Change>
void ForActions(MenuTag* tag, std::int32_t command, const Change& change) {
    if (tag) {
        // Includes the actions of sub-menus. It relies on the data of the actions alone, so it
        // also serves toolbar menus, which have no sections here.
        for (QAction* action : tag->menu->findChildren<QAction*>()) {
            if (action->data().toInt() == command) change(*action);
        }
        return;
    }
    for (const auto& [id, section] : sections) {
        if (section.action && section.node.command == command) change(*section.action);
    }
}

}  // namespace

// Builds at once instead of posting. The static connection is made on the first call only, however
// often the bar is rebuilt.
void RebuildMenuBar() {
    static const auto following =
        QObject::connect(qApp, &QApplication::focusChanged, [](QWidget* before, const QWidget* now) {
            if (qobject_cast<const QMenuBar*>(now)) beforeMenuBar = before;
        });
    Rebuild();
}

// Qt ignores the shortcut of a disabled action, so the states must be current although no menu has
// opened.
void PrepareMenusForShortcut() { PrepareMenu(nullptr, MenuStateRequest().offset); }

void LeaveMenuBar() {
    if (beforeMenuBar && qobject_cast<QMenuBar*>(QApplication::focusWidget())) beforeMenuBar->setFocus();
}

void EnsureMenuBar() {
    const auto* frame = qobject_cast<QMainWindow*>(WidgetOf(GetWZFrameWind()));
    if (frame && frame->menuBar()->actions().isEmpty()) Rebuild();
}

MenuSection AddMenuNode(MenuSection parent, const MenuNode& node) {
    Section* above = Find(parent);
    // Parent 0 is the bar and valid; any other unknown parent is refused before an id is used up.
    if (parent != 0 && !above) return 0;
    const MenuSection id = ++lastSection;
    (above ? above->children : menuBar).push_back(id);
    Section& section = sections[id];
    section.node = node;
    section.parent = parent;
    Changed();
    return id;
}

MenuSection FindSection(const Util::TString& name) {
    // Nodes may have no name, and an empty one would match the first of those. The two searches
    // below refuse 0 and an empty command for the same reason.
    if (name.IsEmpty()) return 0;
    return FindWhere([&](const MenuNode& node) { return node.name == name; });
}

MenuSection FindSectionByWellKnownID(std::int32_t command) {
    if (command == 0) return 0;
    return FindWhere([=](const MenuNode& node) { return node.command == command; });
}

MenuSection FindSectionByCommand(const Util::TString& commandText) {
    const Util::TString wanted(CommandName(commandText));
    if (wanted.IsEmpty()) return 0;
    return FindWhere([&](const MenuNode& node) {
        return Util::CompareStrings(Util::TString(CommandName(node.commandText)), wanted) == 0;
    });
}

void ShowSection(MenuSection id, bool shown) {
    Section* section = Find(id);
    // Returning when nothing changes saves a rebuild.
    if (!section || section->node.visible == shown) return;
    section->node.visible = shown;
    Changed();
}

void EnableSection(MenuSection id, bool enabled) {
    Section* section = Find(id);
    if (!section) return;
    section->enabled = enabled;
    // Shows at once, without a rebuild; the next PrepareMenu works the state out again together
    // with the conditions.
    if (section->action) section->action->setEnabled(enabled);
}

void SetConstrictor(MenuSection id, int constrictor, int sense, int) {
    // Takes effect at the next PrepareMenu. Constrictor 0 removes the condition.
    if (Section* section = Find(id)) section->condition = {constrictor, sense == 0};
}

std::uint32_t AddMenuItem(const Util::TString& path, const Util::TString& commandText, MenuSection parent,
                          int) {
    // Parent 0 is not a section, so unlike AddMenuNode this cannot add to the bar.
    if (!Find(parent)) return 0;
    const std::string_view whole = path;
    // Starts at 1 to pass the leading slash, and later slashes stay in the label:
    // "/recent/Profit/Loss" is split at 7 and gives "Profit/Loss".
    const std::size_t label = whole.find('/', 1);  // after "/word"
    MenuNode node;
    node.name = path;
    node.title = Util::TString(label == std::string_view::npos ? whole : whole.substr(label + 1));
    node.commandText = commandText;
    return AddMenuNode(parent, node);
}

void RemoveMenuItem(MenuSection parent, std::uint32_t item) {
    const Section* section = Find(item);
    // An item is removed only through its real parent; a mismatch leaves the tree alone.
    if (!section || section->parent != parent) return;
    Remove(item);
    Changed();
}

void SetMenuHandlers(MenuHandlers given) { handlers = std::move(given); }

bool IsModalFormOpen() { return QApplication::activeModalWidget() != nullptr; }

void RunMenuText(const Util::TString& commandText) {
    if (!handlers.runText) return;
    EngineCall call;
    handlers.runText(commandText);
}

short MenuGetFileOffset() { return kFile; }
short MenuGetEditOffset() { return kEdit; }
short MenuGetReportsOffset() { return kReports; }

void MenuReplaceItem(MenuTag* menu, std::int32_t command, int hostString, const Util::TString& parameter,
                     bool replace) {
    constexpr int kChangingTitles = 400;
    if (!replace) return;
    const QString title = ToQt(ParamString(GetWZWinString(kChangingTitles, hostString), {parameter}));
    ForActions(menu, command, [&](QAction& action) { action.setText(title); });
}

// Changes the actions and not Section::enabled, so it lasts only until the next PrepareMenu.
void GlueEnableMenuItem(MenuTag* menu, std::int32_t command, bool enable) {
    ForActions(menu, command, [=](QAction& action) { action.setEnabled(enable); });
}

// Asks the given window, not the one in front, and leaves the menu bar's items alone.
void PrepareToolbarMenu(HWND window, QMenu& menu, short number) {
    MenuTag tag{&menu};
    MenuStateRequest request{.window = window, .menu = &tag, .offset = number};
    SendMessage(window, kMsgMenuState, 0, RecordParam(&request));
}
