// Menus, built from one table and the map of commands: a new report appears by itself.
#pragma once

#include "host/windows/types.h"

// Fills the menu bar. Once at start, after all commands are added. Reports of which `offers` says no, because
// the company does not use what they are about, are greyed.
using OffersReport = std::function<bool(int reportType)>;
void FillMenus(OffersReport offers = {});

// Runs a numbered menu command: offered to the window, the engine and the menu table, until one does it. No
// window: the front one. PostCommand does so later, from the event loop.
bool DispatchMenuCommand(HWND window, std::int32_t command, std::uint8_t flag);  // true: somebody did it
void PostCommand(HWND window, std::int32_t command, std::int32_t flag, std::int32_t origin);

namespace ACE {
class AccessPointList {  // the catalogue of reports, taken from the menus
public:
    static AccessPointList* FindByID(const Util::TString& id);  // only "REPORTS_NAVIGATOR"; any other: null
    void Render(Util::TString& out) const;                      // as XML
};
}  // namespace ACE
