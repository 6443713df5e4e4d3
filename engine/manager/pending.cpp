// What report windows do not offer yet: reading ahead, following changes of the company's data by themselves,
// the filter bar, and the windows with the history of one transaction.
#include "engine/definitions/notavailable.h"
#include "engine/manager/src/manager.h"
#include "engine/view/repview.h"

void ShowAnyPreReportScreen(StandardReportType) {}
void SubscribeToChanges(ReportDefTag*) {}

RptReadAheadManager& RptReadAheadManager::Instance() {
    static RptReadAheadManager manager;
    return manager;
}
void RptReadAheadManager::DoesReportWantToReadAhead(ReportTag*) {}
void RptReadAheadManager::RemoveReport(ReportTag*) {}
bool RptReadAheadManager::OnIdle() { return false; }
bool RptReadAheadManager::ShouldYield() { return true; }

// A change always computes the whole report anew.
void HandleRptRegen(ReportDefTag* report, bool force, bool) {
    if (!force && IsIconic(report->hWnd)) return;
    if (report->bits.Has(RptBit::RegenPending) || report->bits.Has(RptBit::RefreshPending)) {
        RptReGenVis(report, true);
    }
}
void MaybeDeferRegenReport(ReportDefTag*, bool) {}

bool ShowFiltersPanelKillSwitch::blockBasisToggle = false;
bool ShowFiltersPanelKillSwitch::blockShowFilters = false;
void ShowFiltersPanelKillSwitch::Init() {}
bool RptNeedsFilterBar(const ReportDefTag*) { return false; }
bool RptSupportsBasisToggle(const ReportDefTag*) { return false; }
bool CanShowShowFilters(const ReportDefTag*) { return false; }
bool IsFiltersShown(const ReportDefTag*) { return false; }
bool CheckMIRestriction() { return MultiInstanceSupport::IsMyInstanceRestricted(); }

void RptTJournal(ReportDefTag*) { TellNotAvailable("The transaction journal"); }
void RptTHist(ReportDefTag*) { TellNotAvailable("The transaction history"); }
void RptTransHistoryReport(ReportDefTag*) { TellNotAvailable("The transaction history"); }
