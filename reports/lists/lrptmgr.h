#pragma once
#include "engine/definitions/txdict.h"
#include "engine/transactions/rpttx.h"
#include "host/forms/picklist.h"
class CReportDraw;
struct DictEntryTag;
void CreateListReport(ListReportDefTag*, EdListTypeType, short subtype),
    SetListSortBy(ListReportDefTag*, int field, bool descending),
    SetSortSpecColumn(CListReportSortInfo*, int field);
TransDictTAG* DefineListReportTransDict(ListReportDefTag*);
bool SetMemEdListDict(ListReportDefTag*, std::initializer_list<int> fields),
    ModColWidthListRptTransDict(ListReportDefTag*, int field, float factor);
bool DictFieldIsVisibleInReport(ListReportDefTag*, ComponentType, int field),
    ListRptDictFieldIsAvailable(ListReportDefTag*, const DictEntryTag*);
AxisCreateProc CreateListReportAxis;
AxisFindTxInProc FindInListReportAxis;
AxisPageBreakInProc PageBreakInListReportAxis;
ReportCallBackProc PaidTimeOffBeforeGenerate, ItemPriceListBeforeGenerate;
RTCallBackProc RTListCallBackProc;
RptProc ListRptProc;
RptMsgProc ListRptMsgProc;
std::unique_ptr<TransLine> FillInListReportLine(TreeTAG*, TransFillTAG*, CReportDraw*);
bool BuildListReportElfList(ListReportDefTag*);
using ListStep = void(ListReportDefTag*);
ListStep AddListTxDictStringsToTree, SetupListColInfoFromMemTxDict,
    RefreshSortingPickListOnEdListReportToolbar, RefreshSiteDropdownOnEdListReportToolbar;
void PrefetchListRptVisibleFields(TreeTAG*);
PickListPtr BuildEdListReportSortingPickListFromMemTxDict(ListReportDefTag*);
TString BuildReportTitleWithSite(ReportDefTag*, const EdListCritTag* sites, const TString& title);
bool IsInvSmryReport(const ReportTag*);

RptProc InvRptProc;
RptMsgProc InvRptMsgProc, QtyOnHandBySiteCallback;
bool CreateInvReport(TreeTAG*, ReportDefTag*);
TransDictTAG* DefineInvTxDict(ReportDefTag*, bool forOtherAssemblies);
void MarkInvSmryColumnsUnavailable(ReportDefTag*, bool shortage);
ReportTry BuildInvSmryReportTxList, BuildInvTransReportTxList;
using FillLine = std::unique_ptr<TransLine>(TreeTAG*, TransFillTAG*);
FillLine FillInInvSmryLine, FillInInvTransLine, FillInSqlReportLine;
FillTotal FillInInvSmryFooter, FillInInvTransHeader, FillInInvTransFooter, FillInSqlReportFooter;
// RptBit3::StoreFilled
ReportTry RptCreateTxListFromSQL, ReadSqlReportTxList, BuildTransReportTxListFromSql,
    BuildSmryReportTxListFromSql;
// 51: OK
class TxnBySerialOrLotPreFilterForm {
public:
    TxnBySerialOrLotPreFilterForm();
    ~TxnBySerialOrLotPreFilterForm();
    short ShowModal(TCritEditTag*);
    void BuildSerialNumberDropDown();
};
class InvItemsWithSerialNumber {
public:
    static std::unique_ptr<InvItemsWithSerialNumber> Create(ReportDefTag*);
    virtual ~InvItemsWithSerialNumber();
    bool FindInvItemsWithSerialNumber(), Contains(int item) const, HasItems() const;
};
