// Menus: one tree of nodes. Menus, groups, sub-menus and items are the same thing and are called sections.
//
// host/shell fills the tree from the command map; the engine adds its report lists. Before a menu opens,
// conditions are asked, the numbered items that act on a window are disabled and get their first titles,
// and the front window enables what applies (kMsgMenuState).
#pragma once
#include "host/windows/types.h"

using MenuSection = std::uint32_t;  // 0 = none; every call accepts 0

// The title of a node that is only a line between items, and the name of the section in whose menu the open
// windows are listed.
inline constexpr char kMenuSeparator[] = "-";
inline constexpr char kOpenWindowsSection[] = "OpenWindows";

struct MenuNode {
    Util::TString name;        // for FindSection, e.g. "MemorizedReports/ListItems"; may be empty
    Util::TString title;       // "&" marks the access letter, "&&" shows "&"; empty: a group set off by lines
    std::int32_t command = 0;  // number of the command, for FindSectionByWellKnownID
    Util::TString commandText;  // "wzw:..." with arguments; either this or the number
    Util::TString shortcut;     // "Ctrl+P"
    short offset = -1;          // of a menu in the bar: 1 File, 4 Edit, 9 Reports, others from 20 up
    bool visible = true;
};

MenuSection AddMenuNode(MenuSection parent, const MenuNode&);  // parent 0: the menu bar
MenuSection FindSection(const Util::TString& name);
MenuSection FindSectionByWellKnownID(std::int32_t command);

// Compared up to "?", in any letter case.
MenuSection FindSectionByCommand(const Util::TString& commandText);
void ShowSection(MenuSection, bool);
void EnableSection(MenuSection, bool);

// Usable only while condition `constrictor` is true (sense 1: false); domain is not used. The condition of a
// menu holds for everything in it.
void SetConstrictor(MenuSection, int constrictor, int sense, int domain);

// Adds an item at the end of the parent. The path is "/", a unique word, "/", then the label as it stands.
// The answer serves as parent of further items, which turns the item into a sub-menu; 0 when the parent is
// unknown. The position is always 1.
std::uint32_t AddMenuItem(const Util::TString& path, const Util::TString& commandText, MenuSection parent,
                          int position);

// With everything below it. Unknown: nothing.
void RemoveMenuItem(MenuSection parent, std::uint32_t item);

// Set once by host/shell.
struct MenuHandlers {
    std::function<void(const Util::TString& commandText)> runText;
    std::function<void(std::int32_t command)> runNumber;  // offers kMsgCommand to the front window first
    std::function<bool(int constrictor)> condition;
    std::function<void(bool begins)> clicked;  // around every choice
};
void SetMenuHandlers(MenuHandlers);

// A form or box waits for its answer. Keys that were typed ahead can still reach the windows behind it, where
// no command may begin then.
bool IsModalFormOpen();

// Runs a command text as if it had been chosen from a menu. Before the handlers are set: nothing.
void RunMenuText(const Util::TString& commandText);

struct MenuTag;  // an opened menu

// lParam of kMsgMenuState.
struct MenuStateRequest {
    HWND window;
    MenuTag* menu = nullptr;  // null: all menus
    short offset = -1;        // of that menu; for a toolbar's menu its resource number (19813 ...)
    bool skip = false;        // true: the window changes nothing
    bool replaceTitles = true;
};

short MenuGetFileOffset();
short MenuGetEditOffset();
short MenuGetReportsOffset();

// Title = entry of the main window's string block 400 with %1 = parameter.
void MenuReplaceItem(MenuTag*, std::int32_t command, int hostString, const Util::TString& parameter,
                     bool replace);

// Null: in all menus.
void GlueEnableMenuItem(MenuTag*, std::int32_t command, bool enable);
