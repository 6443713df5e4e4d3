/*
 * Derives what a transaction list is read with from a report's filter. EditToCrit copies the
 * filter, expands the dates inside the copy, draws the date pairs and flags from it and, for
 * sales-tax reports, rewrites the copy at the end. That rewriting turns selected names, items and
 * vendor types into tax agencies and tax items, so that they lead to the SalesTax condition
 * instead of tests of the line itself.
 */
#include "host/criteria/txcrit.h"

#include "host/criteria/internal/critmembers.h"
#include "host/criteria/selections.h"
#include "host/lists/elements.h"

bool (*SalesTaxTest)(const TCritType&, const TargType&) = nullptr;

const TViewBitset& TCritType::GetView() const { return crit.view; }
void TCritType::SetView(const TViewBitset& types) { crit.view = types; }
const TViewBitset& TCritType::GetExclusionView() const { return exclusionView; }
void TCritType::SetExclusionView(const TViewBitset& types) { exclusionView = types; }

namespace {

// With range 0 both limits become no date, whatever from and to still hold in the filter.
void TakeDates(const DateCritTag& dates, DateType32& from, DateType32& to) {
    constexpr std::int8_t kAll = 0;
    from = dates.range == kAll ? NullDate() : dates.from;
    to = dates.range == kAll ? NullDate() : dates.to;
}

using Records = std::vector<std::int32_t>;

// None: it is no agency, or no tax.
Records AgenciesOf(std::int32_t name) {
    return CName(name).GetType() == NameTypeType::Vendor ? Records{name} : Records();
}
Records TaxesOf(std::int32_t item) {
    const CItem chosen(item);
    const ItemTypeType type = chosen.GetType();
    Records taxes = chosen.GetMembers();
    if (type == ItemTypeType::SalesTax || type == ItemTypeType::SalesTaxGroup) taxes.push_back(item);
    return taxes;
}

// The result is the intersection: what the selection allowed before still limits it.
void Narrow(EdListCritTag& selection, Records records) {
    EdListCritTag others(selection.listType);
    others.sel = criteria::kSet;
    others.list = EdListSelHandle(std::move(records));
    selection = EdListCritAnd(selection, others);
}

// A sale names its customer and its product, what is posted for its taxes their agencies and items. Who asks
// for agencies or taxes alone means the sales that they tax, too.
void AskForTaxes(TCritEditTag& filter) {
    // All or nothing. With names 12, an agency, and 30, a customer, AgenciesOf(30) is empty and
    // the filter stays as it was; with 12 alone the name criterion is cleared and the agencies are
    // narrowed to 12.
    const auto move = [](EdListCritTag& from, EdListCritTag& to, const auto& meantBy) {
        const EdListCritSet chosen = EdListCritEditToCrit(from);
        if (chosen.blank || !chosen.records) return;
        Records all;
        for (const std::int32_t record : *chosen.records) {
            const Records meant = meantBy(record);
            if (meant.empty()) return;
            all.insert(all.end(), meant.begin(), meant.end());
        }
        EdListCritClear(from);
        Narrow(to, std::move(all));
    };
    move(filter.critName, filter.critTaxVendor, AgenciesOf);
    move(filter.critOtherName, filter.critTaxVendor, AgenciesOf);
    move(filter.critItem, filter.critTaxItem, TaxesOf);
    // A selection that lets blank pass stays a test of the line's names. Otherwise it becomes the
    // list of names with a chosen vendor type.
    if (const EdListCritSet types = EdListCritEditToCrit(filter.critVendType); !types.blank) {
        Records agencies = GetNameListPtr()->GetIndex();
        std::erase_if(agencies,
                      [&](std::int32_t name) { return !types.Has(CName(name).GetVendorType().GetRecNum()); });
        EdListCritClear(filter.critVendType);
        Narrow(filter.critTaxVendor, std::move(agencies));
    }
}

}  // namespace

std::unique_ptr<TCritType> EditToCrit(const TCritEditTag& edit) {
    auto made = std::make_unique<TCritType>();
    made->crit = edit;
    // Must come before TakeDates, which copies from and to as they stand.
    for (auto member : criteria::kDateMembers) ExpandDateCrit(&(made->crit.*member));
    TakeDates(made->crit.dateCrit, made->From, made->To);
    TakeDates(made->crit.dueDateCrit, made->AltFrom, made->AltTo);
    TakeDates(made->crit.paidThruDateCrit, made->ThirdFrom, made->ThirdTo);
    made->FourthFrom = edit.critReconFrom;
    made->FourthTo = edit.critReconTo;
    made->detailLevel = edit.critSwitch3;
    made->enteredOnly = edit.critSwitch1 != 0;
    made->multipleTaxes = edit.multipleTaxesOnly != 0;
    // Must come before AskForTaxes: that clears name criteria, and the flag depends on those the
    // user set.
    made->dupSourceName = TCritDupSourceNameRequired(*made);
    if (edit.critSalesTax != 0) AskForTaxes(made->crit);
    return made;
}

std::unique_ptr<TCritType> GetTCrit() {
    auto made = std::make_unique<TCritType>();
    // With 0 there is no condition on posting, so lines of both kinds pass.
    made->crit.critSwitch2 = 0;
    return made;
}

bool TCritDupSourceNameRequired(const TCritType& crit) {
    return EdListCritIsActive(crit.crit.critName) || EdListCritIsActive(crit.crit.critCustType) ||
           EdListCritIsActive(crit.crit.critVendType) || EdListCritIsActive(crit.crit.critJobType);
}
