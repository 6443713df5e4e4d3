// The report types and report kinds that were registered at start.
#include "engine/report/internal/registry.h"
#include "engine/report/rptdef.h"

namespace {
Registry<CreateReportFuncsTag, &CreateReportFuncsTag::reportType> standardReports;
Registry<ReportCallBackFuncTag, &ReportCallBackFuncTag::reportKind> reportKinds;
}  // namespace

NodeCount RptListAdd(const CreateReportFuncsTag& row) { return standardReports.Add(row); }
const CreateReportFuncsTag* RptListFind(StandardReportType type) { return standardReports.Find(type); }
void RptListFree() { standardReports.Clear(); }

NodeCount RptCallBackListAdd(const ReportCallBackFuncTag& row) { return reportKinds.Add(row); }
const ReportCallBackFuncTag* RptCallBackListFind(ReportTypeTag kind) { return reportKinds.Find(kind); }
void RptCallBackListFree() { reportKinds.Clear(); }
