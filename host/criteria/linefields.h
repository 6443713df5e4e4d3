// The fields of a line that a reader of a transaction list can ask for.
//
// TCritType::ListNeeds has those that select and sort, TargetNeeds those of the lines handed out. A field not
// asked for is read when it is looked at, for each line alone: slower, never wrong. Lists may sum lines that
// differ in nothing asked for, so ask for no more than is read.
#pragma once
#include "host/criteria/txcrit.h"

enum LineField : std::uint8_t {
    // The line
    kDateField,
    kAccountField,
    kSplitAccountField,
    kClassField,
    kNameField,
    kSourceNameField,
    kPreferredVendorField,
    kMemoField,
    kDueDateField,
    kBilledDateField,
    kUsesBilledDateField,
    kThruDateField,
    kReconcileDateField,
    kClearedField,
    kPaymentMethodField,
    kSalesTaxCodeField,
    kTaxOfTransactionField,
    kBillingStateField,
    kLineKindField,
    kLineIdField,
    kIsSourceField,
    kIsSplitField,
    kIsGainOrLossField,
    kCustomFieldsField,  // all of them
    kOther1Field,
    kOther2Field,

    // Amounts
    kAmountField,
    kHomeAmountField,
    kForeignAmountField,
    kCurrencyField,
    kExchangeRateField,
    kOriginalAmountField,
    kNominalTotalField,
    kMarkupField,
    kCostOfGoodsField,
    kOpenBalanceField,
    kDatedOpenBalanceField,
    kOpenBalanceWithOrdersField,
    kPrepaymentsField,

    // Items
    kItemField,
    kQuantityField,
    kUnitField,
    kUnitQuantityField,
    kUnitPriceField,
    kRealQuantityField,
    kOriginalQuantityField,
    kOpenQuantityField,
    kInvoicedField,
    kClosedByHandField,
    kDurationField,
    kSiteField,
    kBinField,
    kSerialOrLotField,

    // Payroll
    kPayrollItemField,
    kPayrollAmountField,
    kAmountOverriddenField,
    kTaxableIncomeField,
    kWageBaseField,
    kTipsWageBaseField,
    kPayPeriodBeginField,
    kPayPeriodEndField,
    kTaxTableVersionField,
    kWorkersCompCodeField,
    kWorkersCompRateField,
    kWorkersCompWagesField,
    kExperienceFactorField,

    // The transaction
    kTransactionField,
    kTransactionNumberField,
    kTypeField,
    kPermissionTypeField,  // for what the user may see
    kDocumentField,
    kSourceDocumentField,
    kReferenceField,
    kSalesOrderNumberField,
    kHeaderMemoField,
    kShipToField,
    kShipDateField,
    kShipViaField,
    kFobField,
    kTermsField,
    kSalesRepField,
    kPaidField,
    kPostingField,
    kToBePrintedField,
    kAdjustingField,
    kInactiveEstimateField,
    kModifiedField,
    kLastEditorField,
    kLastActionField,
    kIsSaleField,
    kIsDiscountField,
    kIsPurchaseField,
    kIsPurchaseOrderField,
    kIsSalesOrderField,
    kIsEstimateField,
    kIsBuildField,

    kLineFieldCount
};
static_assert(kLineFieldCount <= FetchNeeds().size());
