#pragma once
#include "engine/definitions/rptdef.h"
class CMemRpt;
using Bytes = std::vector<std::uint8_t>;
// header and tagged body
struct MemRptTag {
    bool accountFilterChanged{};
    TString title;
    StandardReportType reportType{};
    Bytes body;
};
// null; empty: failed
std::unique_ptr<MemRptTag> RptMemNew(ReportDefTag*, bool nativeOrder, bool keepOwnPrintOptions);
Bytes MemRptToDisk(const MemRptTag*, bool convertHeader);
bool BuildReportFromMemorizedBuf(ReportDefTag*, const Bytes&body, bool nativeOrder, bool quiet,
                                 bool*messageShown),
    BuildAndWriteMemRptRecord(ReportDefTag*, int record, int*size, bool keepOwnPrintOptions, bool toBuffer,
                              Bytes*buffer);

// share: asked to share it too
void RptMemorize(ReportDefTag*, bool keepOwnPrintOptions, int mode, const char*templatePath, bool*share),
    RptMemProcessBatch(const CMemRpt&);
int RptMemBuildAndSave(ReportDefTag*, int*size, bool keepOwnPrintOptions), RptMemNextRecNum();
bool RptMemDeleteRec(int record), RptMemGetFeatureBucket(const CMemRpt&, ProgramFeatureBucket*);
Bytes RptMemReadFromDisk(int record, int expectedSize, bool fromBuffer, const Bytes* buffer);
// The generated report, its window's; null: none. flags: those of CreateStdReport
ReportDefTag *RptMemGenerate(const CMemRpt&, const DateCritTag*, unsigned flags, bool recordOpen),
    *RptMemGenBuffer(int windowId, const Bytes&record, bool nativeOrder, const TString&name,
                     const DateCritTag*, unsigned flags),
    *RptMemReadAndGenerate(int record, int size, const TString&name, const DateCritTag*, unsigned flags,
                           bool fromBuffer, const Bytes*buffer);
bool ShareReportTemplate(ReportDefTag*), IsValidWZRFile(const TString&path),
    ImportAndOpenReportTemplate(const TString&path);
// as BudgetSelection
class CBudgetReportWizard {
public:
    explicit CBudgetReportWizard(int reportType);
    ~CBudgetReportWizard();
    HRESULT Run(), SelectBudget(int row);
    int GetSelectedBudget() const;
    unsigned rows{}, columns{};
};
class CForecastReportWizard {
public:
    explicit CForecastReportWizard(int reportType);
    ~CForecastReportWizard();
    HRESULT Run();
    int GetSelectedBudget() const;
    unsigned rows{}, columns{};
};
// more:
struct ScheduledReportsHelper {
    static bool SetupScheduleReportTask(), DeleteScheduleReportTask(), IsScheduledReportDeactivatedFromOCD();
};
void CreateMemorizedReportMenu(), DestroyMemorizedReportMenu(), SuspendMemorizedReportMenu(),
    ResumeMemorizedReportMenu();
