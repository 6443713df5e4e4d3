// Memorized reports: a report's definition stored under a name, opened again, shared as a template or run on
// a schedule.
#pragma once
#include "engine/definitions/rptdef.h"
class CMemRpt;
using Bytes = std::vector<std::uint8_t>;

// A report ready to be stored: what its list entry shows, and the header with the tagged body.
struct MemRptTag {
    bool accountFilterChanged{};
    TString title;
    StandardReportType reportType{};
    Bytes body;
};

// Null: cannot be memorized.
std::unique_ptr<MemRptTag> RptMemNew(ReportDefTag* report, bool nativeOrder, bool keepOwnPrintOptions);
Bytes MemRptToDisk(const MemRptTag* memorized, bool convertHeader);  // empty: failed
bool BuildReportFromMemorizedBuf(ReportDefTag* report, const Bytes& body, bool nativeOrder, bool quiet,
                                 bool* messageShown);
bool BuildAndWriteMemRptRecord(ReportDefTag* report, int record, int* size, bool keepOwnPrintOptions,
                               bool toBuffer, Bytes* buffer);

// Asks for a name and stores the report. share: set when the user wants to share it too.
void RptMemorize(ReportDefTag* report, bool keepOwnPrintOptions, int mode, const char* templatePath,
                 bool* share);
void RptMemProcessBatch(const CMemRpt& group);
int RptMemBuildAndSave(ReportDefTag* report, int* size,
                       bool keepOwnPrintOptions);  // record number; 0: failed
int RptMemNextRecNum();
bool RptMemDeleteRec(int record);
bool RptMemGetFeatureBucket(const CMemRpt& memorized, ProgramFeatureBucket* bucket);
Bytes RptMemReadFromDisk(int record, int expectedSize, bool fromBuffer, const Bytes* buffer);

// The generated report, owned by its window; null: none. flags: those of CreateStdReport.
ReportDefTag* RptMemGenerate(const CMemRpt& memorized, const DateCritTag* dates, unsigned flags,
                             bool recordOpen);
ReportDefTag* RptMemGenBuffer(int windowId, const Bytes& record, bool nativeOrder, const TString& name,
                              const DateCritTag* dates, unsigned flags);
ReportDefTag* RptMemReadAndGenerate(int record, int size, const TString& name, const DateCritTag* dates,
                                    unsigned flags, bool fromBuffer, const Bytes* buffer);

bool ShareReportTemplate(ReportDefTag* report);
bool IsValidWZRFile(const TString& path);
bool ImportAndOpenReportTemplate(const TString& path);

// Ask which budget or forecast a report is about; rows and columns as in BudgetSelection.
class CBudgetReportWizard {
public:
    explicit CBudgetReportWizard(int reportType);
    ~CBudgetReportWizard();
    HRESULT Run();
    HRESULT SelectBudget(int row);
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

struct ScheduledReportsHelper {
    static bool SetupScheduleReportTask();
    static bool DeleteScheduleReportTask();
    static bool IsScheduledReportDeactivatedFromOCD();
};

void CreateMemorizedReportMenu();
void DestroyMemorizedReportMenu();
void SuspendMemorizedReportMenu();
void ResumeMemorizedReportMenu();
