// Stock reports: one row an item (stock status, valuation, shortages, the worksheet), or the lines of each
// item with what is on hand after them.
//
// They have a column dictionary of their own and 22 cells a row. A Build... step fills the cells when the
// view asks; lines and footers are made of the cells when they are drawn. False always means: it could not be
// read.
#pragma once
#include "engine/report/txdict.h"
#include "engine/transactions/rpttx.h"

// Their columns, by position.
enum InvColumn {
    kInvMargin = 0,
    kInvType = 1,
    kInvDate = 2,
    kInvName = 3,
    kInvNum = 4,
    kInvItem = 6,
    kInvDescription = 7,
    kInvVendor = 8,
    kInvQty = 10,
    kInvUnit = 11,
    kInvCost = 12,
    kInvReorderMin = 13,
    kInvOnHand = 14,
    kInvOnPO = 15,
    kInvAvgCost = 16,
    kInvAssetValue = 17,
    kInvPctOfAsset = 18,
    kInvSalesPrice = 19,
    kInvRetailValue = 20,
    kInvPctOfRetail = 21,
    kInvNextDelivery = 22,
    kInvOrder = 23,
    kInvSalesPerWeek = 24,
    kInvPhysicalCount = 25,
    kInvDeliveryDate = 26,
    kInvAmount = 27,
    kInvOnSalesOrder = 28,
    kInvAvailable = 29,
    kInvForAssemblies = 30,
    kInvSerialOrLot = 32,
    kInvReorderQty = 34,
    kInvReorderMax = 35,
    kInvForThisBuild = 36,
    kInvOtherVendors = 37,
    kInvCategory = 38
};

// All 39, into hTransDict; never null. forOtherAssemblies: the report is about one build.
TransDictTAG* DefineInvTxDict(ReportDefTag* report, bool forOtherAssemblies);
// Whether the reports can name several vendors of an item.
bool HasOtherVendors();
// Reports with one row an item cannot show what belongs to a transaction.
void MarkInvSmryColumnsUnavailable(ReportDefTag* report, bool shortage);

// Quantities and values are made by all transactions, also where the report's filter chooses some.
bool CountsWholeStock(const ReportDefTag* report);
// What remains of that filter: the items and places that it chooses.
TCritEditTag FilterOfItems(const ReportDefTag* report);

// ---- One row an item

[[nodiscard]] bool BuildInvSmryReportTxList(ReportDefTag* report);
// Its figures by item and site, as of the report's last day.
[[nodiscard]] bool GenInvItemHistSmryColsNewSchema_WithSites(ReportDefTag* report);
std::unique_ptr<TransLine> FillInInvSmryLine(TreeTAG* tree, TransFillTAG* fill);
std::unique_ptr<TransLine> FillInInvSmryFooter(TreeTAG* tree, TransFillTAG* fill, CellArray* cells);

// ---- The lines of each item

[[nodiscard]] bool BuildInvTransReportTxList(ReportDefTag* report);
std::unique_ptr<TransLine> FillInInvTransLine(TreeTAG* tree, TransFillTAG* fill);  // null: no such line
std::unique_ptr<TransLine> FillInInvTransHeader(TreeTAG* tree, TransFillTAG* fill, CellArray* cells);
std::unique_ptr<TransLine> FillInInvTransFooter(TreeTAG* tree, TransFillTAG* fill, CellArray* cells);

// ---- Reports with RptBit3::StoreFilled: their rows come ready-made from the host's inventory queries

[[nodiscard]] bool RptCreateTxListFromSQL(ReportDefTag* report);
[[nodiscard]] bool ReadSqlReportTxList(ReportDefTag* report);  // places the rows on the axis
[[nodiscard]] bool BuildTransReportTxListFromSql(ReportDefTag* report);
[[nodiscard]] bool BuildSmryReportTxListFromSql(ReportDefTag* report);
// Null: the type has no such lines.
std::unique_ptr<TransLine> FillInSqlReportLine(TreeTAG* tree, TransFillTAG* fill);
std::unique_ptr<TransLine> FillInSqlReportFooter(TreeTAG* tree, TransFillTAG* fill, CellArray* cells);
