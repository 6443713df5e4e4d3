// Stock reports and the store-filled reports are not offered yet: nothing is gathered for them,
// which ends their creation, and who opens one is told so.
#include "engine/definitions/notavailable.h"
#include "reports/lists/lrptmgr.h"

bool IsInvSmryReport(const ReportTag*) { return false; }
// Only the create message brings up the notice. The other messages are answered with 0 in silence,
// so one attempt to open a report does not tell the user again at every later message.
MsgValue InvRptProc(ReportDefTag*, RptProcMsgTag message, MsgValue, MsgValue) {
    if (message == RptProcMsgTag::CreateReport) TellNotAvailable("This inventory report");
    return 0;
}
void InvRptMsgProc(ReportDefTag*, RptMsgTag, MsgValue, MsgValue) {}
void QtyOnHandBySiteCallback(ReportDefTag*, RptMsgTag, MsgValue, MsgValue) {}
// Says nothing itself and just answers false; the notice belongs to InvRptProc and
// DefineInvTxDict. A second call of TellNotAvailable here could show the user the same text twice.
bool CreateInvReport(TreeTAG*, ReportDefTag*) { return false; }
// Null stands for no dictionary, so a caller has to test the result before it looks for columns.
TransDictTAG* DefineInvTxDict(ReportDefTag*, bool) {
    TellNotAvailable("This inventory report");
    return nullptr;
}
void MarkInvSmryColumnsUnavailable(ReportDefTag*, bool) {}
bool BuildInvSmryReportTxList(ReportDefTag*) { return false; }
bool BuildInvTransReportTxList(ReportDefTag*) { return false; }
std::unique_ptr<TransLine> FillInInvSmryLine(TreeTAG*, TransFillTAG*) { return nullptr; }
std::unique_ptr<TransLine> FillInInvTransLine(TreeTAG*, TransFillTAG*) { return nullptr; }
std::unique_ptr<TransLine> FillInInvSmryFooter(TreeTAG*, TransFillTAG*, CellArray*) { return nullptr; }
std::unique_ptr<TransLine> FillInInvTransHeader(TreeTAG*, TransFillTAG*, CellArray*) { return nullptr; }
std::unique_ptr<TransLine> FillInInvTransFooter(TreeTAG*, TransFillTAG*, CellArray*) { return nullptr; }

// Passes on the answer of TellNotAvailable as its own result, as the two SQL builders below do.
// ReadSqlReportTxList gives a plain false without a notice.
bool RptCreateTxListFromSQL(ReportDefTag*) { return TellNotAvailable("This report"); }
bool ReadSqlReportTxList(ReportDefTag*) { return false; }
bool BuildTransReportTxListFromSql(ReportDefTag*) { return TellNotAvailable("This report"); }
bool BuildSmryReportTxListFromSql(ReportDefTag*) { return TellNotAvailable("This report"); }
std::unique_ptr<TransLine> FillInSqlReportLine(TreeTAG*, TransFillTAG*) { return nullptr; }
std::unique_ptr<TransLine> FillInSqlReportFooter(TreeTAG*, TransFillTAG*, CellArray*) { return nullptr; }

TxnBySerialOrLotPreFilterForm::TxnBySerialOrLotPreFilterForm() = default;
TxnBySerialOrLotPreFilterForm::~TxnBySerialOrLotPreFilterForm() = default;
// The criteria passed in are left as they were; the caller gets 0 once the notice has been given.
short TxnBySerialOrLotPreFilterForm::ShowModal(TCritEditTag*) {
    TellNotAvailable("Transactions by serial or lot number");
    return 0;
}
void TxnBySerialOrLotPreFilterForm::BuildSerialNumberDropDown() {}

// No object is ever handed out here, so callers must expect null. The members below answer as an
// empty set would: nothing found, nothing contained.
std::unique_ptr<InvItemsWithSerialNumber> InvItemsWithSerialNumber::Create(ReportDefTag*) { return nullptr; }
InvItemsWithSerialNumber::~InvItemsWithSerialNumber() = default;
bool InvItemsWithSerialNumber::FindInvItemsWithSerialNumber() { return false; }
bool InvItemsWithSerialNumber::Contains(int) const { return false; }
bool InvItemsWithSerialNumber::HasItems() const { return false; }
