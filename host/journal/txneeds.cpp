// Which parts of a line a transaction list must read for what its reader needs.
#include "host/criteria/linefields.h"
#include "host/journal/internal/txlistdata.h"

namespace journal {
namespace {

constexpr std::uint8_t kDetails = LineReader::Details, kTexts = LineReader::Texts,
                       kHeader = LineReader::Header, kSource = LineReader::Source, kOther = LineReader::Other,
                       kTitle = LineReader::Title;

struct Source {
    std::uint8_t parts;
    Extras extras;  // from the tables beside the lines
    std::initializer_list<LineField> fields;
};

// What the numbers do not bring. Other fields fetch nothing more; nor do costs of goods, which every
// transaction report asks for and few look at: they are read when they are looked at.
const Source kSources[] = {
    {kDetails,
     Extras::None,
     {kDueDateField, kBilledDateField, kUsesBilledDateField, kThruDateField, kReconcileDateField,
      kClearedField, kPaymentMethodField, kSalesTaxCodeField, kTaxOfTransactionField, kBillingStateField,
      kOpenBalanceField, kOpenBalanceWithOrdersField}},
    {kDetails,
     Extras::None,
     {kUnitField, kUnitQuantityField, kUnitPriceField, kRealQuantityField, kOriginalQuantityField,
      kOpenQuantityField, kInvoicedField, kClosedByHandField, kSiteField, kBinField}},
    {kDetails, Extras::None, {kPayrollItemField, kAmountOverriddenField, kWorkersCompCodeField}},
    {kDetails, Extras::Applied, {kDatedOpenBalanceField}},
    {kDetails | kSource, Extras::None, {kPaidField}},
    {kTexts, Extras::None, {kMemoField, kOther1Field, kOther2Field}},
    {kTitle,
     Extras::None,
     {kTransactionNumberField, kDocumentField, kSourceDocumentField, kToBePrintedField, kAdjustingField,
      kModifiedField, kLastEditorField, kLastActionField}},
    {kTitle,
     Extras::None,
     {kForeignAmountField, kCurrencyField, kExchangeRateField, kNominalTotalField, kMarkupField}},
    {kHeader,
     Extras::None,
     {kReferenceField, kSalesOrderNumberField, kShipToField, kShipDateField, kShipViaField, kFobField,
      kTermsField, kSalesRepField, kInactiveEstimateField, kPayPeriodBeginField, kPayPeriodEndField,
      kTaxTableVersionField}},
    {kSource, Extras::None, {kHeaderMemoField}},
    {kOther, Extras::None, {kSplitAccountField}},
    {kOther | kSource, Extras::None, {kIsSplitField}},
    {0,
     Extras::All,
     {kCustomFieldsField, kSerialOrLotField, kDurationField, kPayrollAmountField, kTaxableIncomeField,
      kWageBaseField, kTipsWageBaseField, kWorkersCompRateField, kWorkersCompWagesField,
      kExperienceFactorField}},
};

bool AnyOf(const FetchNeeds& needs, const Source& source) {
    return std::ranges::any_of(source.fields, [&](LineField field) { return needs[field]; });
}

}  // namespace

std::uint8_t PartsOf(const FetchNeeds& needs) {
    std::uint8_t parts = 0;
    for (const Source& source : kSources) {
        if (AnyOf(needs, source)) parts |= source.parts;
    }
    return parts;
}

Extras ExtrasOf(const FetchNeeds& needs) {
    Extras extras = Extras::None;
    for (const Source& source : kSources) {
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
