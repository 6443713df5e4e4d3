// Memorizing reports, their templates, schedules and the budget wizards are not offered yet. Nothing is
// stored, nothing stored is found; who asks for one of them is told so.
#include "engine/definitions/notavailable.h"
#include "storage/memorized/rptmem.h"

std::unique_ptr<MemRptTag> RptMemNew(ReportDefTag*, bool, bool) { return nullptr; }
Bytes MemRptToDisk(const MemRptTag*, bool) { return {}; }
bool BuildReportFromMemorizedBuf(ReportDefTag*, const Bytes&, bool, bool, bool* messageShown) {
    if (messageShown) *messageShown = false;
    return false;
}
bool BuildAndWriteMemRptRecord(ReportDefTag*, int, int*, bool, bool, Bytes*) { return false; }

void RptMemorize(ReportDefTag*, bool, int, const char*, bool* share) {
    if (share) *share = false;
    TellNotAvailable("Memorize Report");
}
void RptMemProcessBatch(const CMemRpt&) { TellNotAvailable("Process Multiple Reports"); }
int RptMemBuildAndSave(ReportDefTag*, int*, bool) { return 0; }
int RptMemNextRecNum() { return 0; }
bool RptMemDeleteRec(int) { return false; }
bool RptMemGetFeatureBucket(const CMemRpt&, ProgramFeatureBucket*) { return false; }
Bytes RptMemReadFromDisk(int, int, bool, const Bytes*) { return {}; }

ReportDefTag* RptMemGenerate(const CMemRpt&, const DateCritTag*, unsigned, bool) { return nullptr; }
ReportDefTag* RptMemGenBuffer(int, const Bytes&, bool, const TString&, const DateCritTag*, unsigned) {
    return nullptr;
}
ReportDefTag* RptMemReadAndGenerate(int, int, const TString&, const DateCritTag*, unsigned, bool,
                                    const Bytes*) {
    return nullptr;
}

bool ShareReportTemplate(ReportDefTag*) { return TellNotAvailable("Share Template"); }
bool IsValidWZRFile(const TString&) { return false; }
bool ImportAndOpenReportTemplate(const TString&) { return TellNotAvailable("Import Template"); }

CBudgetReportWizard::CBudgetReportWizard(int) {}
CBudgetReportWizard::~CBudgetReportWizard() = default;
HRESULT CBudgetReportWizard::Run() {
    TellNotAvailable("The budget report wizard");
    return E_FAIL;
}
HRESULT CBudgetReportWizard::SelectBudget(int) { return E_FAIL; }
int CBudgetReportWizard::GetSelectedBudget() const { return 0; }

CForecastReportWizard::CForecastReportWizard(int) {}
CForecastReportWizard::~CForecastReportWizard() = default;
HRESULT CForecastReportWizard::Run() {
    TellNotAvailable("The forecast report wizard");
    return E_FAIL;
}
int CForecastReportWizard::GetSelectedBudget() const { return 0; }

bool ScheduledReportsHelper::SetupScheduleReportTask() { return false; }
bool ScheduledReportsHelper::DeleteScheduleReportTask() { return false; }
bool ScheduledReportsHelper::IsScheduledReportDeactivatedFromOCD() { return true; }

void CreateMemorizedReportMenu() {}
void DestroyMemorizedReportMenu() {}
void SuspendMemorizedReportMenu() {}
void ResumeMemorizedReportMenu() {}
