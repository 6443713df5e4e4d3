// List reports, stock reports and the store-filled reports are not offered yet: nothing is gathered for them,
// which ends their creation, and who opens one is told so.
#include "engine/definitions/notavailable.h"
#include "reports/lists/lrptdefs.h"
#include "reports/lists/lrptmgr.h"

class ListReportElfListType {};
ListReportDefTag::ListReportDefTag() = default;
ListReportDefTag::~ListReportDefTag() = default;

void CreateListReport(ListReportDefTag*, EdListTypeType, short) {}
void SetListSortBy(ListReportDefTag*, int, bool) {}
void SetSortSpecColumn(CListReportSortInfo*, int) {}
TransDictTAG* DefineListReportTransDict(ListReportDefTag*) { return nullptr; }
bool SetMemEdListDict(ListReportDefTag*, std::initializer_list<int>) { return false; }
bool ModColWidthListRptTransDict(ListReportDefTag*, int, float) { return false; }
bool DictFieldIsVisibleInReport(ListReportDefTag*, ComponentType, int) { return false; }
bool ListRptDictFieldIsAvailable(ListReportDefTag*, const DictEntryTag*) { return false; }
bool BuildListReportElfList(ListReportDefTag*) { return false; }
void AddListTxDictStringsToTree(ListReportDefTag*) {}
void SetupListColInfoFromMemTxDict(ListReportDefTag*) {}
void RefreshSortingPickListOnEdListReportToolbar(ListReportDefTag*) {}
void RefreshSiteDropdownOnEdListReportToolbar(ListReportDefTag*) {}
void PrefetchListRptVisibleFields(TreeTAG*) {}
PickListPtr BuildEdListReportSortingPickListFromMemTxDict(ListReportDefTag*) { return {}; }
TString BuildReportTitleWithSite(ReportDefTag*, const EdListCritTag*, const TString& title) { return title; }
std::unique_ptr<TransLine> FillInListReportLine(TreeTAG*, TransFillTAG*, CReportDraw*) { return nullptr; }

bool CreateListReportAxis(NodeTreeTag*, const AxisDefTag*) { return false; }
NodeCount FindInListReportAxis(NodeTreeTag*, NodeCount, const TargType*, NodeCount, const MasterType*,
                               bool*) {
    return NODELINKPTR_NULL;
}
bool PaidTimeOffBeforeGenerate(ReportDefTag*, MsgValue, const TString&) {
    return TellNotAvailable("This report");
}
bool ItemPriceListBeforeGenerate(ReportDefTag*, MsgValue, const TString&) {
    return TellNotAvailable("This report");
}
MsgValue RTListCallBackProc(TreeTAG*, ReportMsgTag message, MsgValue, MsgValue) {
    return message == ReportMsgTag::Populate ? 1 : 0;
}
MsgValue ListRptProc(ReportDefTag*, RptProcMsgTag message, MsgValue, MsgValue) {
    if (message == RptProcMsgTag::CreateReport) TellNotAvailable("This list report");
    return 0;
}
void ListRptMsgProc(ReportDefTag*, RptMsgTag, MsgValue, MsgValue) {}

bool IsInvSmryReport(const ReportTag*) { return false; }
MsgValue InvRptProc(ReportDefTag*, RptProcMsgTag message, MsgValue, MsgValue) {
    if (message == RptProcMsgTag::CreateReport) TellNotAvailable("This inventory report");
    return 0;
}
void InvRptMsgProc(ReportDefTag*, RptMsgTag, MsgValue, MsgValue) {}
void QtyOnHandBySiteCallback(ReportDefTag*, RptMsgTag, MsgValue, MsgValue) {}
bool CreateInvReport(TreeTAG*, ReportDefTag*) { return false; }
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

bool RptCreateTxListFromSQL(ReportDefTag*) { return TellNotAvailable("This report"); }
bool ReadSqlReportTxList(ReportDefTag*) { return false; }
bool BuildTransReportTxListFromSql(ReportDefTag*) { return TellNotAvailable("This report"); }
bool BuildSmryReportTxListFromSql(ReportDefTag*) { return TellNotAvailable("This report"); }
std::unique_ptr<TransLine> FillInSqlReportLine(TreeTAG*, TransFillTAG*) { return nullptr; }
std::unique_ptr<TransLine> FillInSqlReportFooter(TreeTAG*, TransFillTAG*, CellArray*) { return nullptr; }

TxnBySerialOrLotPreFilterForm::TxnBySerialOrLotPreFilterForm() = default;
TxnBySerialOrLotPreFilterForm::~TxnBySerialOrLotPreFilterForm() = default;
short TxnBySerialOrLotPreFilterForm::ShowModal(TCritEditTag*) {
    TellNotAvailable("Transactions by serial or lot number");
    return 0;
}
void TxnBySerialOrLotPreFilterForm::BuildSerialNumberDropDown() {}

std::unique_ptr<InvItemsWithSerialNumber> InvItemsWithSerialNumber::Create(ReportDefTag*) { return nullptr; }
InvItemsWithSerialNumber::~InvItemsWithSerialNumber() = default;
bool InvItemsWithSerialNumber::FindInvItemsWithSerialNumber() { return false; }
bool InvItemsWithSerialNumber::Contains(int) const { return false; }
bool InvItemsWithSerialNumber::HasItems() const { return false; }

bool CreateCustomerPhone(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateCustomerContact(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateVendorPhone(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateVendorContact(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateVendor1099(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateEmployeePhone(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateEmployeeContact(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateOtherNamePhone(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateOtherNameContact(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateItemPriceList(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateItemDetail(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreatePayrollItemDetail(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateAccountIncomeTax(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateAccountDetail(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateToDoDetail(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateTermsDetail(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateMTransDetail(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateEmployeeWithholding(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateHrHire(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateHrTermination(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateHrEmergency(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateEmployeeTimeOff(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateJobStatus(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateCertifiedPayroll(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateVendorAccountInformation(ReportDefTag*, ReportDefTag*) {
    return TellNotAvailable("This list report");
}
bool CreateCustomerAccountInformation(ReportDefTag*, ReportDefTag*) {
    return TellNotAvailable("This list report");
}
bool CreateCustomerExportData(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateItemlistExportData(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateVendorExportData(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateEmployeeExportData(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateSiteDetail(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateInvPhysWkshtUsingItemList(ReportDefTag*, ReportDefTag*) {
    return TellNotAvailable("This list report");
}
bool CreateItemBarcode(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
bool CreateNegativeItem(ReportDefTag*, ReportDefTag*) { return TellNotAvailable("This list report"); }
