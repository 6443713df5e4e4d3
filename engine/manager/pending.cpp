// What reports do not offer yet: the filter bar, and introductions before they open.
#include "engine/manager/src/manager.h"

void ShowAnyPreReportScreen(StandardReportType) {}

bool ShowFiltersPanelKillSwitch::blockBasisToggle = false;
bool ShowFiltersPanelKillSwitch::blockShowFilters = false;
void ShowFiltersPanelKillSwitch::Init() {}
bool RptNeedsFilterBar(const ReportDefTag*) { return false; }
bool RptSupportsBasisToggle(const ReportDefTag*) { return false; }
bool CanShowShowFilters(const ReportDefTag*) { return false; }
bool IsFiltersShown(const ReportDefTag*) { return false; }
bool CheckMIRestriction() { return MultiInstanceSupport::IsMyInstanceRestricted(); }
