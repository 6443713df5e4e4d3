// List reports over the company's lists, stock reports, and the reports whose lines come ready-made from the
// host's inventory queries.
#pragma once
#include "engine/definitions/txdict.h"
#include "engine/transactions/rpttx.h"
#include "host/forms/picklist.h"
class CReportDraw;
struct DictEntryTag;

// List reports: one row an element, one column a field of its dictionary
void CreateListReport(ListReportDefTag* report, EdListTypeType list, short subtype);
void SetListSortBy(ListReportDefTag* report, int field, bool descending);
void SetSortSpecColumn(CListReportSortInfo* sort, int field);
TransDictTAG* DefineListReportTransDict(ListReportDefTag* report);
bool SetMemEdListDict(ListReportDefTag* report, std::initializer_list<int> fields);
bool ModColWidthListRptTransDict(ListReportDefTag* report, int field, float factor);
bool DictFieldIsVisibleInReport(ListReportDefTag* report, ComponentType component, int field);
bool ListRptDictFieldIsAvailable(ListReportDefTag* report, const DictEntryTag* entry);
bool BuildListReportElfList(ListReportDefTag* report);
void AddListTxDictStringsToTree(ListReportDefTag* report);
void SetupListColInfoFromMemTxDict(ListReportDefTag* report);
void RefreshSortingPickListOnEdListReportToolbar(ListReportDefTag* report);
void RefreshSiteDropdownOnEdListReportToolbar(ListReportDefTag* report);
void PrefetchListRptVisibleFields(TreeTAG* tree);
PickListPtr BuildEdListReportSortingPickListFromMemTxDict(ListReportDefTag* report);
TString BuildReportTitleWithSite(ReportDefTag* report, const EdListCritTag* sites, const TString& title);
std::unique_ptr<TransLine> FillInListReportLine(TreeTAG* tree, TransFillTAG* fill, CReportDraw* draw);

AxisCreateProc CreateListReportAxis;
AxisFindTxInProc FindInListReportAxis;
ReportCallBackProc PaidTimeOffBeforeGenerate;
ReportCallBackProc ItemPriceListBeforeGenerate;
RTCallBackProc RTListCallBackProc;
RptProc ListRptProc;
RptMsgProc ListRptMsgProc;

// Stock reports
bool IsInvSmryReport(const ReportTag* view);
RptProc InvRptProc;
RptMsgProc InvRptMsgProc;
RptMsgProc QtyOnHandBySiteCallback;
bool CreateInvReport(TreeTAG* tree, ReportDefTag* report);
TransDictTAG* DefineInvTxDict(ReportDefTag* report, bool forOtherAssemblies);
void MarkInvSmryColumnsUnavailable(ReportDefTag* report, bool shortage);
bool BuildInvSmryReportTxList(ReportDefTag* report);
bool BuildInvTransReportTxList(ReportDefTag* report);
std::unique_ptr<TransLine> FillInInvSmryLine(TreeTAG* tree, TransFillTAG* fill);
std::unique_ptr<TransLine> FillInInvTransLine(TreeTAG* tree, TransFillTAG* fill);
std::unique_ptr<TransLine> FillInInvSmryFooter(TreeTAG* tree, TransFillTAG* fill, CellArray* cells);
std::unique_ptr<TransLine> FillInInvTransHeader(TreeTAG* tree, TransFillTAG* fill, CellArray* cells);
std::unique_ptr<TransLine> FillInInvTransFooter(TreeTAG* tree, TransFillTAG* fill, CellArray* cells);

// Reports with RptBit3::StoreFilled; false: failed
bool RptCreateTxListFromSQL(ReportDefTag* report);
bool ReadSqlReportTxList(ReportDefTag* report);
bool BuildTransReportTxListFromSql(ReportDefTag* report);
bool BuildSmryReportTxListFromSql(ReportDefTag* report);
std::unique_ptr<TransLine> FillInSqlReportLine(TreeTAG* tree, TransFillTAG* fill);
std::unique_ptr<TransLine> FillInSqlReportFooter(TreeTAG* tree, TransFillTAG* fill, CellArray* cells);

// Asks which serial or lot number a report is about.
class TxnBySerialOrLotPreFilterForm {
public:
    TxnBySerialOrLotPreFilterForm();
    ~TxnBySerialOrLotPreFilterForm();
    short ShowModal(TCritEditTag* filter);  // 51: OK
    void BuildSerialNumberDropDown();
};
// The items that have the serial or lot number a report asks for.
class InvItemsWithSerialNumber {
public:
    static std::unique_ptr<InvItemsWithSerialNumber> Create(ReportDefTag* report);
    virtual ~InvItemsWithSerialNumber();
    bool FindInvItemsWithSerialNumber();
    bool Contains(int item) const;
    bool HasItems() const;
};
