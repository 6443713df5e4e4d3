// The filter bar above reports is not offered yet.
#include "engine/manager/internal/manager.h"

bool ShowFiltersPanelKillSwitch::blockBasisToggle = false;
bool ShowFiltersPanelKillSwitch::blockShowFilters = false;
void ShowFiltersPanelKillSwitch::Init() {}
bool RptNeedsFilterBar(const ReportDefTag*) { return false; }
bool RptSupportsBasisToggle(const ReportDefTag*) { return false; }
bool CanShowShowFilters(const ReportDefTag*) { return false; }
bool IsFiltersShown(const ReportDefTag*) { return false; }
bool CheckMIRestriction() { return MultiInstanceSupport::IsMyInstanceRestricted(); }
