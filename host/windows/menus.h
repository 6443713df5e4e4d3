#pragma once
#include "host/windows/types.h"
using MenuSection = std::uint32_t;  // 0 = none; every call accepts 0
struct MenuNode {
    // for FindSection, e.g. "MemorizedReports/ListItems"; may be empty
    Util::TString name;
    // "&" marks the access letter, "&&" shows "&"; empty: a group set off by lines
    Util::TString title;
    // number of the command, for FindSectionByWellKnownID
    std::int32_t command = 0;
    // "wzw:..." with arguments; either this or the number
    Util::TString commandText;
    Util::TString shortcut;  // "Ctrl+P"
    // of a menu in the bar: 1 File, 4 Edit, 9 Reports, others from 20 up
    short offset = -1;
    bool visible = true;
};
MenuSection AddMenuNode(MenuSection parent, const MenuNode&);  // parent 0: the menu bar
MenuSection FindSection(const Util::TString& name);
MenuSection FindSectionByWellKnownID(std::int32_t command);
// compared up to "?", in any letter case
MenuSection FindSectionByCommand(const Util::TString& commandText);
void ShowSection(MenuSection, bool);
void EnableSection(MenuSection, bool);
// usable only while condition `constrictor` is true (sense 1: false); domain is not used
void SetConstrictor(MenuSection, int constrictor, int sense, int domain);
// see below; 0 when the parent is unknown
std::uint32_t AddMenuItem(const Util::TString& path, const Util::TString& commandText, MenuSection parent,
                          int position);
// with everything below it; unknown: nothing
void RemoveMenuItem(MenuSection parent, std::uint32_t item);

struct MenuHandlers {  // set once by host/shell
    std::function<void(const Util::TString& commandText)> runText;
    // offers kMsgCommand to the front window first
    std::function<void(std::int32_t command)> runNumber;
    std::function<bool(int constrictor)> condition;
    // around every choice: CNotifyMenuClicked, CNotifyMenuClickedIsDone
    std::function<void(bool begins)> clicked;
};
void SetMenuHandlers(MenuHandlers);

struct MenuTag;            // an opened menu
struct MenuStateRequest {  // lParam of kMsgMenuState
    HWND window;
    MenuTag* menu = nullptr;  // null: all menus
    // of that menu; for a toolbar's menu its resource number (19813 ...)
    short offset = -1;
    bool skip = false;          // true: the window changes nothing
    bool replaceTitles = true;  // "record absent or its byte 85 is 0"
};
// 1, 4, 9
short MenuGetFileOffset();
short MenuGetEditOffset();
short MenuGetReportsOffset();
// title = entry of host string block 400 with %1 = parameter
void MenuReplaceItem(MenuTag*, std::int32_t command, int hostString, const Util::TString& parameter,
                     bool replace);
void GlueEnableMenuItem(MenuTag*, std::int32_t command, bool enable);  // null: in all menus
