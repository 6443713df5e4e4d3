#include "host/criteria/txcrit.h"

#include "host/criteria/internal/critmembers.h"

bool (*SalesTaxTest)(const TCritType&, const TargType&) = nullptr;

const TViewBitset& TCritType::GetView() const { return crit.view; }
void TCritType::SetView(const TViewBitset& types) { crit.view = types; }
const TViewBitset& TCritType::GetExclusionView() const { return exclusionView; }
void TCritType::SetExclusionView(const TViewBitset& types) { exclusionView = types; }

namespace {

void TakeDates(const DateCritTag& dates, DateType32& from, DateType32& to) {
    constexpr std::int8_t kAll = 0;
    from = dates.range == kAll ? NullDate() : dates.from;
    to = dates.range == kAll ? NullDate() : dates.to;
}

}  // namespace

std::unique_ptr<TCritType> EditToCrit(const TCritEditTag& edit) {
    auto made = std::make_unique<TCritType>();
    made->crit = edit;
    for (auto member : criteria::kDateMembers) ExpandDateCrit(&(made->crit.*member));
    TakeDates(made->crit.dateCrit, made->From, made->To);
    TakeDates(made->crit.dueDateCrit, made->AltFrom, made->AltTo);
    TakeDates(made->crit.paidThruDateCrit, made->ThirdFrom, made->ThirdTo);
    made->FourthFrom = edit.critReconFrom;
    made->FourthTo = edit.critReconTo;
    made->detailLevel = edit.critSwitch3;
    made->enteredOnly = edit.critSwitch1 != 0;
    made->multipleTaxes = edit.multipleTaxesOnly != 0;
    made->dupSourceName = TCritDupSourceNameRequired(*made);
    return made;
}

std::unique_ptr<TCritType> GetTCrit() {
    auto made = std::make_unique<TCritType>();
    made->crit.critSwitch2 = 0;
    return made;
}

bool TCritDupSourceNameRequired(const TCritType& crit) {
    return EdListCritIsActive(crit.crit.critName) || EdListCritIsActive(crit.crit.critCustType) ||
           EdListCritIsActive(crit.crit.critVendType) || EdListCritIsActive(crit.crit.critJobType);
}
