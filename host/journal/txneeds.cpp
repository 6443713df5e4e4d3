// Which parts of a line a transaction list must read for what its reader needs.
#include "host/criteria/linefields.h"
#include "host/journal/internal/txlistdata.h"

namespace journal {
namespace {

struct FieldSource {
    std::uint8_t parts;
    Extras extras;  // from the tables beside the lines
    std::initializer_list<LineField> fields;
};

// What the numbers do not bring. Other fields fetch nothing more; nor do costs of goods, which every
// transaction report asks for and few look at: they are read when they are looked at.
const FieldSource kSources[] = {
    {LineReader::Open,
     Extras::None,
     {kDueDateField, kBilledDateField, kUsesBilledDateField, kOpenBalanceField}},
    {LineReader::Open, Extras::Applied, {kDatedOpenBalanceField}},
    {LineReader::Details,
     Extras::None,
     {kThruDateField, kReconcileDateField, kClearedField, kPaymentMethodField, kSalesTaxCodeField,
      kTaxOfTransactionField, kBillingStateField, kOpenBalanceWithOrdersField}},
    {LineReader::Details,
     Extras::None,
     {kUnitField, kUnitQuantityField, kUnitPriceField, kRealQuantityField, kOriginalQuantityField,
      kOpenQuantityField, kInvoicedField, kClosedByHandField, kSiteField, kBinField}},
    {LineReader::Details, Extras::None, {kPayrollItemField, kAmountOverriddenField, kWorkersCompCodeField}},
    {LineReader::Details | LineReader::Source, Extras::None, {kPaidField}},
    {LineReader::Texts, Extras::None, {kMemoField, kOther1Field, kOther2Field}},
    {LineReader::Title,
     Extras::None,
     {kTransactionNumberField, kDocumentField, kSourceDocumentField, kToBePrintedField, kAdjustingField,
      kModifiedField, kLastEditorField, kLastActionField}},
    {LineReader::Title,
     Extras::None,
     {kForeignAmountField, kCurrencyField, kExchangeRateField, kNominalTotalField, kMarkupField}},
    {LineReader::Header,
     Extras::None,
     {kReferenceField, kSalesOrderNumberField, kShipToField, kShipDateField, kShipViaField, kFobField,
      kTermsField, kInactiveEstimateField, kPayPeriodBeginField, kPayPeriodEndField, kTaxTableVersionField}},
    {LineReader::Details | LineReader::Header, Extras::None, {kSalesRepField}},
    {LineReader::Source, Extras::None, {kHeaderMemoField}},
    {LineReader::Other, Extras::None, {kSplitAccountField}},
    {LineReader::Other | LineReader::Source, Extras::None, {kIsSplitField}},
    {0,
     Extras::All,
     {kCustomFieldsField, kSerialOrLotField, kDurationField, kPayrollAmountField, kTaxableIncomeField,
      kWageBaseField, kTipsWageBaseField, kWorkersCompRateField, kWorkersCompWagesField,
      kExperienceFactorField}},
};

bool AnyOf(const FetchNeeds& needs, const FieldSource& source) {
    return std::ranges::any_of(source.fields, [&](LineField field) { return needs[field]; });
}

}  // namespace

std::uint8_t PartsOf(const FetchNeeds& needs) {
    std::uint8_t parts = 0;
    for (const FieldSource& source : kSources) {
        if (AnyOf(needs, source)) parts |= source.parts;
    }
    return parts;
}

Extras ExtrasOf(const FetchNeeds& needs) {
    Extras extras = Extras::None;
    for (const FieldSource& source : kSources) {
        if (AnyOf(needs, source)) extras = std::max(extras, source.extras);
    }
    return extras;
}

// Every transaction report asks for some fields that few of them show.
Wanted ToShow(const TCritType& criteria) {
    FetchNeeds needs = criteria.TargetNeeds | criteria.ListNeeds;
    for (const LineField field : {kSalesTaxCodeField, kOpenQuantityField, kRealQuantityField, kUnitField})
        needs.reset(field);
    return {PartsOf(needs), ExtrasOf(criteria.TargetNeeds)};
}

}  // namespace journal
