#include "engine/definitions/internal/registry.h"
#include "engine/definitions/rptdef.h"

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
