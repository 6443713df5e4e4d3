// Mileage reports, consolidated reports and the form for exchange rates are not
// offered yet: their reports end before a window opens, and who asks for one is told so.
#include "engine/definitions/notavailable.h"
#include "reports/special/specialreports.h"

bool IsTripReport(const ReportDefTag*) { return false; }
CRptTripHandler::CRptTripHandler(ReportDefTag*) {}
void CRptTripHandler::Notify(const CNotifyDataTrip*) {}

bool ConsolidatedReport::CreateProc(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This report"); }
bool ConsolidatedReport::RowAxisProc(NodeTreeTag*, const AxisDefTag*) { return false; }
bool ConsolidatedReport::ColAxisProc(NodeTreeTag*, const AxisDefTag*) { return false; }
bool ConsolidatedReport::SubcolAxisProc(NodeTreeTag*, const AxisDefTag*) { return false; }
MsgValue ConsolidatedReportViewerProc(TreeTAG*, ReportMsgTag message, MsgValue, MsgValue) {
    return message == ReportMsgTag::Populate ? 1 : 0;
}
int ConsolidateReportsCmd(const CArguments&, const WZCommandMap*) {
    TellNotAvailable("Combine Reports");
    return -1;
}

CExchangeRateForm::CExchangeRateForm() = default;
CExchangeRateForm::CExchangeRateForm(DateType32 asOf) : asOfDate_(asOf) {}
CExchangeRateForm::~CExchangeRateForm() = default;
short CExchangeRateForm::ShowModal(bool) {
    TellNotAvailable("Entering exchange rates for a report");
    return 0;
}
float CExchangeRateForm::GetRate(int) { return 0; }
void CExchangeRateForm::GetRatesText(TString& text) const { text = {}; }
void CExchangeRateForm::CopyFrom(const CExchangeRateForm& other) { asOfDate_ = other.asOfDate_; }
bool CExchangeRateForm::IsEqual(const CExchangeRateForm& other) const { return asOfDate_ == other.asOfDate_; }
DateType32 CExchangeRateForm::GetAsOfDate() const { return asOfDate_; }
std::int32_t CExchangeRateForm::SetAsOfDate(DateType32) { return E_FAIL; }
std::int32_t CExchangeRateForm::ValidateAsOfDate(DateType32) const { return E_FAIL; }
