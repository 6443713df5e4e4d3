#pragma once
#include "host/windows/types.h"
// once at start, after all commands are added: menu table -> AddMenuNode of host/windows, SetMenuHandlers
void FillMenus();
// DispatchMenuCommand from the event loop; origin is not read
void PostCommand(HWND window, std::int32_t command, std::int32_t flag, std::int32_t origin);
// true: somebody did it
bool DispatchMenuCommand(HWND window, std::int32_t command, std::uint8_t flag);
namespace ACE {
class AccessPointList {
public:
    // only "REPORTS_NAVIGATOR"; any other: null
    static AccessPointList* FindByID(const Util::TString& id);
    void Render(Util::TString& out, const void* = nullptr) const;  // the "tenth operation"
};
}  // namespace ACE
