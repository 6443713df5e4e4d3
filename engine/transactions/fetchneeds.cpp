#include "engine/transactions/internal/fetchneeds.h"
#include "engine/report/questions.h"

#include "engine/axes/rptaxis.h"
#include "engine/report/txcolumns.h"
#include "engine/report/txdict.h"
#include "engine/transactions/listcriteria.h"

namespace {

struct ColumnNeeds {
    int firstColumn, lastColumn;  // positions in the column dictionary
    std::initializer_list<int> needs;
};

const ColumnNeeds kColumnNeeds[] = {
    {kColTransNum, kColTransNum, {26}},
    {kColType, kColType, {52}},
    {kColModified, kColModified, {74}},
    {kColModifiedBy, kColModifiedBy, {193}},
    {kColDate, kColDate, {0}},
    {kColNum, kColNum, {4, 67, 206}},
    {kColAdj, kColAdj, {57, 217}},
    {kColPONum, kColPONum, {15}},
    {kColName, kColName, {5}},
    {kColSourceName, kColSourceName, {5, 14, 57}},
    {kColNameAddress, kColNameAccountNum, {5}},
    {kColMemo, kColMemo, {9, 57, 209}},
    {kColShipDate, kColShipDate, {22}},
    {kColDelivDate, kColDelivDate, {22, 55}},
    {kColFOB, kColFOB, {18}},
    {kColVia, kColVia, {21}},
    {kColTerms, kColTerms, {19}},
    {kColDueDate, kColDueDate, {10}},
    {kColBilledDate, kColBilledDate, {34}},
    {kColPaidThrough, kColPaidThrough, {35}},
    {kColItem, kColItem, {8}},
    {kColItemDescription, kColItemDescription, {8, 58}},
    {kColTaxID, kColTaxID, {5}},
    {kColPayrollItem, kColPayrollItem, {32}},
    {kColTaxableIncome, kColTaxableIncome, {37}},
    {kColWageBase, kColWageBase, {33}},
    {kColTipsWageBase, kColTipsWageBase, {40}},
    {kColAccount, kColAccount, {1}},
    {kColClass, kColClass, {3}},
    {kColRep, kColRep, {20, 25}},
    {kColSalesTaxCode, kColSalesTaxCode, {41}},
    {kColCleared, kColCleared, {46}},
    {kColEstimateActive, kColEstimateActive, {54}},
    {kColPosting, kColPosting, {66}},
    {kColBillingStatus, kColBillingStatus, {5, 38, 51}},
    {kColSplit, kColSplit, {13, 57, 59}},
    {kColPrint, kColPrint, {67}},
    {kColPaid, kColPaid, {65, 131}},
    {kColPayMethod, kColPayMethod, {24}},
    {kColAging, kColAging, {0, 10, 34, 63, 131}},
    {kColQty, kColQty, {7, 55, 56, 57, 60, 129, 130}},
    {kColReceived, kColReceived, {7, 57, 129, 225}},
    {kColUnit, kColUnit, {225}},
    {kColSalesPrice, kColSalesPrice, {31, 57, 61, 71, 233}},
    {kColOriginalAmount, kColOriginalAmount, {69, 77, 192}},
    {kColAmount, kColAmount, {72, 233}},
    {kColTaxTableVersion, kColTaxTableVersion, {207}},
    {kColUserEdit, kColUserEdit, {64}},
    {kColCalculatedAmount, kColAmountDifference, {43, 72}},
    {kColSONum, kColSONum, {45}},
    {kColAccountType, kColTaxLine, {1}},
    {kColInvoiced, kColInvoiced, {7, 8, 31, 57, 155, 163, 166, 231}},
    {kColOTPremium, kColWCWages, {221}},
    {kColWCRate, kColWCRate, {47, 48}},
    {kColWCPremium, kColWCPremium, {221}},
    {kColExpMod, kColExpMod, {49}},
    {kColAdjWCPremium, kColAdjWCPremium, {221}},
    {kColWCCode, kColWCCode, {47}},
    {kColAction, kColAction, {224}},
    {kColForeignAmount, kColForeignAmount, {231}},
    {kColCurrency, kColCurrency, {232}},
    {kColExchangeRate, kColExchangeRate, {233}},
    {kColRealizedGain, kColRealizedGain, {6, 234}},
    {kColRealizedAmount, kColRealizedAmount, {2, 25, 57, 231, 233, 234}},
    {kColBackordered, kColBackordered, {57, 129, 166, 225}},
    {kColSite, kColSite, {239}},
    {kColAvgDaysToPay, kColPaidDate, {0, 2}},
    {kColShipToCity, kColShipToZip, {17}},
    {kColSerialOrLot, kColSerialOrLot, {245}},
    {kColPayPeriodBegin, kColPayPeriodBegin, {243}},
    {kColPayPeriodEnd, kColPayPeriodEnd, {244}},
    {kColBin, kColBin, {247}},
    {kColOther1, kColOther1, {169}},
    {kColOther2, kColOther2, {170}},
    {kColDeliveryMethod, kColDeliveryMethod, {5}},
    {kColPaycheckDate, kColPaycheckDate, {0}},
};

void Set(FetchNeeds& target, std::initializer_list<int> needs) {
    for (const int need : needs) target.set(std::size_t(need));
}

void SetColumnNeeds(const ReportDefTag* report, int column, FetchNeeds& needs) {
    constexpr int kCustomFields = 109;
    if (IsCustomFieldCol(TxDictColTag(column))) Set(needs, {kCustomFields});
    if (column == kColOpenBalance || column == kColForeignOpenBalance) SetOpenBalanceNeeds(report, needs);
    for (const ColumnNeeds& entry : kColumnNeeds) {
        if (column >= entry.firstColumn && column <= entry.lastColumn) Set(needs, entry.needs);
    }
}

void AskAxis(const Part<NodeTreeTag>& axis, TCritType* criteria) {
    if (axis && axis->type && axis->type->SetTCrit) axis->type->SetTCrit(axis.get(), criteria);
}

struct TotalNeeds {
    TxTotalBit total;
    std::initializer_list<int> needs;
};

// Fields that select and sort the lines of a report with these totals.
const TotalNeeds kTotalListNeeds[] = {
    {TxTotalBit::OpenBalance, {12}},   {TxTotalBit::WageBase, {33}},   {TxTotalBit::TipsWageBase, {40}},
    {TxTotalBit::TaxableIncome, {37}}, {TxTotalBit::Calculated, {43}}, {TxTotalBit::Difference, {6, 43}},
};
// Fields that the totals themselves add up.
const TotalNeeds kTotalNeeds[] = {
    {TxTotalBit::OpenBalance, {12, 132}}, {TxTotalBit::WageBase, {33}},   {TxTotalBit::TipsWageBase, {40}},
    {TxTotalBit::TaxableIncome, {37}},    {TxTotalBit::Calculated, {43}}, {TxTotalBit::Difference, {43}},
    {TxTotalBit::Prepayment, {57}},
};

void AddTransactionNeeds(ReportDefTag* report, TCritType* criteria) {
    Set(criteria->ListNeeds, {6});
    criteria->payrollReport = IsPayrollReport(report);
    for (const TotalNeeds& total : kTotalListNeeds) {
        if (report->transColumnTotals.Has(total.total)) Set(criteria->ListNeeds, total.needs);
    }
    if (WorkersCompCalcHelper::IsWorkersCompReport(report)) Set(criteria->ListNeeds, {47});
    const StandardReportType type = report->stdReportType;
    const bool openOrders = type == rpt::kOpenPurchaseOrders || type == rpt::kOpenPurchaseOrdersDetail ||
                            type == rpt::kOpenPurchaseOrdersByJob;
    if (openOrders && report->critEdit.critOpenOnly != 0 && report->bits.Has(RptBit::DatedOpenBalances)) {
        criteria->openOrdersAsOf = true;
    }
}

void AddSummaryNeeds(ReportDefTag* report, TCritType* criteria) {
    if (!report->readsOpenBalances) {
        Set(criteria->TargetNeeds, {229});
        Set(criteria->ListNeeds, {6});
        return;
    }
    Set(criteria->ListNeeds, {12});
    SetOpenBalanceNeeds(report, criteria->TargetNeeds);
}

}  // namespace

void SetTargetNeeds(TCritType* criteria, std::initializer_list<int> needs) {
    Set(criteria->TargetNeeds, needs);
}

void SetNeeds(TCritType* criteria, std::initializer_list<int> needs) {
    Set(criteria->ListNeeds, needs);
    Set(criteria->TargetNeeds, needs);
}

void SetOpenBalanceNeeds(const ReportDefTag* report, FetchNeeds& needs) {
    const bool dated = report->bits.Has(RptBit::DatedOpenBalances);
    const bool withOrders = report->bits3.Has(RptBit3::OpenBalancesWithPOs);
    if (dated) Set(needs, {131});
    if (withOrders) Set(needs, {242});
    if (!dated && !withOrders) Set(needs, {132});
}

void SetTargetFetchNeedsForRptItemInTxListType(TCritType* criteria) {
    SetTargetNeeds(criteria, {0, 1, 6, 41, 69});
}

void SetNeedsForTransReportTxListRead(ReportDefTag* report, TCritType* criteria) {
    const PrefsTag& prefs = PrefsTag::Current();
    SetNeeds(criteria, {0, 6, 8, 41, 55, 56, 69, 77, 129, 130, 225});
    if (prefs.GetUseMultiCurrency()) {
        SetNeeds(criteria, {231, 232, 233});
        if (report->rowAxisType == axis::kRealizedGains) SetNeeds(criteria, {234});
    }
    for (const TotalNeeds& total : kTotalNeeds) {
        if (report->transColumnTotals.Has(total.total)) SetNeeds(criteria, total.needs);
    }
    if (report->transColumnTotals.Has(TxTotalBit::OpenBalance)) {
        SetOpenBalanceNeeds(report, criteria->ListNeeds);
        SetOpenBalanceNeeds(report, criteria->TargetNeeds);
    }
    if (report->bits2.Has(RptBit2::HomeNominalAmounts)) SetNeeds(criteria, {72, 233});
    if (report->stdReportType == rpt::kProfitAndLossDetail &&
        (report->rowAxisType == axis::kCustomers || report->rowAxisType == axis::kClasses)) {
        SetNeeds(criteria, {1});
    }
    if (WorkersCompCalcHelper::IsWorkersCompReport(report)) SetNeeds(criteria, {32, 47, 48, 49, 143, 167});
    if (report->bits2.Has(RptBit2::TotalQty)) SetNeeds(criteria, {7, 31, 57, 155, 163, 166, 231});
    if (prefs.GetEnhancedInventoryReceiving()) SetNeeds(criteria, {1, 25});
}

void SetNeedsForShownColumns(const ReportDefTag* report, TCritType* criteria) {
    for (const int column : ShownColumns(report->hTransDict.get())) {
        SetColumnNeeds(report, column, criteria->TargetNeeds);
    }
}

void SetTCritForAllAxis(ReportDefTag* report, TCritType* criteria) {
    AskAxis(report->hRowAxis, criteria);
    AskAxis(report->hColAxis, criteria);
    AskAxis(report->hSubColAxis, criteria);
    if (report->reportType == RT_TRANS) {
        AddTransactionNeeds(report, criteria);
    } else {
        AddSummaryNeeds(report, criteria);
    }
    if (TCritDupSourceNameRequired(*criteria)) criteria->dupSourceName = true;
}
