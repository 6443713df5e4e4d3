#include "engine/transactions/internal/fetchneeds.h"

#include "engine/axes/dateutils.h"
#include "engine/axes/rptaxis.h"
#include "engine/report/questions.h"
#include "engine/report/reportkeys.h"
#include "engine/report/txcolumns.h"
#include "engine/report/txdict.h"
#include "engine/transactions/listcriteria.h"
#include "host/shell/reporttypes.h"

namespace {

void Set(FetchNeeds& target, std::initializer_list<LineField> needs) {
    for (const LineField field : needs) target.set(field);
}

void SetColumnNeeds(const ReportDefTag* report, int column, FetchNeeds& needs) {
    if (IsCustomFieldCol(TxDictColTag(column))) Set(needs, {kCustomFieldsField});
    if (column == kColOpenBalance || column == kColForeignOpenBalance) SetOpenBalanceNeeds(report, needs);
    Set(needs, FieldsOfColumn(column));
}

void AskAxis(const Part<NodeTreeTag>& axis, TCritType* criteria) {
    if (axis && axis->type && axis->type->SetTCrit) axis->type->SetTCrit(axis.get(), criteria);
}

struct TotalNeeds {
    TxTotalBit total;
    std::initializer_list<LineField> needs;
};

// Fields that the totals add up.
const TotalNeeds kTotalNeeds[] = {
    {TxTotalBit::OpenBalance, {kOpenBalanceField}},   {TxTotalBit::WageBase, {kWageBaseField}},
    {TxTotalBit::TipsWageBase, {kTipsWageBaseField}}, {TxTotalBit::TaxableIncome, {kTaxableIncomeField}},
    {TxTotalBit::Calculated, {kPayrollAmountField}},  {TxTotalBit::Difference, {kPayrollAmountField}},
    {TxTotalBit::Prepayment, {kIsSourceField}},
};

void AddTransactionNeeds(ReportDefTag* report, TCritType* criteria) {
    Set(criteria->ListNeeds, {kAmountField});
    for (const TotalNeeds& total : kTotalNeeds) {
        if (report->transColumnTotals.Has(total.total)) Set(criteria->ListNeeds, total.needs);
    }
    if (WorkersCompCalcHelper::IsWorkersCompReport(report)) Set(criteria->ListNeeds, {kWorkersCompCodeField});
    if (report->bits3.Has(RptBit3::OpenBalancesWithPOs) && report->critEdit.critOpenOnly != 0 &&
        RptDatesOpenBalances(report)) {
        criteria->openOrdersAsOf = true;
    }
}

void AddSummaryNeeds(ReportDefTag* report, TCritType* criteria) {
    if (!report->readsOpenBalances) {
        Set(criteria->TargetNeeds, {kHomeAmountField});
        Set(criteria->ListNeeds, {kAmountField});
        return;
    }
    Set(criteria->ListNeeds, {kOpenBalanceField});
    SetOpenBalanceNeeds(report, criteria->TargetNeeds);
}

}  // namespace

void SetTargetNeeds(TCritType* criteria, std::initializer_list<LineField> needs) {
    Set(criteria->TargetNeeds, needs);
}

void SetNeeds(TCritType* criteria, std::initializer_list<LineField> needs) {
    Set(criteria->ListNeeds, needs);
    Set(criteria->TargetNeeds, needs);
}

void SetOpenBalanceNeeds(const ReportDefTag* report, FetchNeeds& needs) {
    const bool dated = RptDatesOpenBalances(report);
    const bool withOrders = report->bits3.Has(RptBit3::OpenBalancesWithPOs);
    if (dated) Set(needs, {kDatedOpenBalanceField});
    if (withOrders) Set(needs, {kOpenBalanceWithOrdersField});
    if (!dated && !withOrders) Set(needs, {kOpenBalanceField});
}

void SetTargetFetchNeedsForRptItemInTxListType(TCritType* criteria) {
    SetTargetNeeds(criteria,
                   {kDateField, kAccountField, kAmountField, kSalesTaxCodeField, kCostOfGoodsField});
}

void SetNeedsForTransReportTxListRead(ReportDefTag* report, TCritType* criteria) {
    const PrefsTag& prefs = PrefsTag::Current();
    SetNeeds(criteria, {kDateField, kAmountField, kItemField, kSalesTaxCodeField, kIsPurchaseOrderField,
                        kIsSalesOrderField, kCostOfGoodsField, kLineKindField, kOpenQuantityField,
                        kRealQuantityField, kUnitField});
    if (prefs.GetUseMultiCurrency()) {
        SetNeeds(criteria, {kForeignAmountField, kCurrencyField, kExchangeRateField});
        if (report->rowAxisType == axis::kRealizedGains) SetNeeds(criteria, {kIsGainOrLossField});
    }
    for (const TotalNeeds& total : kTotalNeeds) {
        if (report->transColumnTotals.Has(total.total)) SetNeeds(criteria, total.needs);
    }
    if (report->transColumnTotals.Has(TxTotalBit::OpenBalance)) {
        SetOpenBalanceNeeds(report, criteria->ListNeeds);
        SetOpenBalanceNeeds(report, criteria->TargetNeeds);
    }
    if (report->bits2.Has(RptBit2::HomeNominalAmounts))
        SetNeeds(criteria, {kNominalTotalField, kExchangeRateField});
    if (report->stdReportType == rpt::kProfitAndLossDetail &&
        (report->rowAxisType == axis::kCustomers || report->rowAxisType == axis::kClasses)) {
        SetNeeds(criteria, {kAccountField});
    }
    if (WorkersCompCalcHelper::IsWorkersCompReport(report))
        SetNeeds(criteria, {kPayrollItemField, kWorkersCompCodeField, kWorkersCompRateField,
                            kExperienceFactorField, kLineIdField, kDurationField});
    if (report->bits2.Has(RptBit2::TotalQty))
        SetNeeds(criteria, {kQuantityField, kUnitPriceField, kIsSourceField, kClosedByHandField,
                            kInvoicedField, kOriginalQuantityField, kForeignAmountField});
    if (prefs.GetEnhancedInventoryReceiving()) SetNeeds(criteria, {kAccountField, kTypeField});
}

void SetNeedsForShownColumns(const ReportDefTag* report, TCritType* criteria) {
    for (const int column : ShownColumns(report->hTransDict.get())) {
        SetColumnNeeds(report, column, criteria->TargetNeeds);
    }
}

void SetTCritForAllAxis(ReportDefTag* report, TCritType* criteria) {
    // A line of a check or bill without a customer is known by who was paid.
    if (report->reportType == RT_TRANS) criteria->dupSourceName = true;
    constexpr std::uint8_t kOpen = 2, kAllBalances = 3;  // of critAgingSwitch
    if (criteria->crit.critAgingSwitch == kOpen && DDM::HasProperty(report, DDM::ReportKeyTag::BalancesByAge))
        criteria->crit.critAgingSwitch = kAllBalances;
    AskAxis(report->hRowAxis, criteria);
    AskAxis(report->hColAxis, criteria);
    AskAxis(report->hSubColAxis, criteria);
    if (report->reportType == RT_TRANS) {
        AddTransactionNeeds(report, criteria);
    } else {
        AddSummaryNeeds(report, criteria);
    }
}
