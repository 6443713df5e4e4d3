#include "host/lists/units.h"

#include <cmath>

#include "host/lists/internal/liststore.h"

using lists::Get;
using lists::ItemRecord;
using lists::UnitRecord;

namespace {

constexpr double kPerOne = 100'000;  // of the hundred-thousandths in which amounts are kept
constexpr double kLeftOpen = 0.5;    // of them, by what is kept

// Bottles out of a case are kept as parts of it. When all are sold a little is left: less than a hundredth of
// one.
bool IsRest(const BalType& quantity, const CUnit& set) {
    constexpr double kLargest = kPerOne / 100;
    const auto size = double(BalAbs(quantity).GetUnits());
    if (size == 0 || size >= kLargest) return false;
    double smallest = 1;
    for (const std::int32_t unit : set.GetChildren()) smallest = std::min(smallest, CUnit(unit).GetFactor());
    return smallest < 1 && size < kLargest * smallest;
}

BalType Scaled(const BalType& value, double factor) {
    BalType scaled = value;
    scaled.SetWZDecimal(WZDecimal64::FromUnits(std::llround(double(value.GetUnits()) * factor)));
    return scaled;
}

// The roundest number that is no further off than `open`, in hundred-thousandths.
BalType Roundest(const BalType& value, double open) {
    constexpr int kMostDecimals = 5;
    for (int decimals = 0; decimals < kMostDecimals; ++decimals) {
        const BalType rounded = BalRound(value, 0, decimals);
        if (std::abs(double(rounded.GetUnits() - value.GetUnits())) <= open) return rounded;
    }
    return value;
}

}  // namespace

Util::TString CUnit::GetAbbv() const {
    const Util::TString& abbreviation = Get<UnitRecord>(*this).abbreviation;
    return abbreviation.IsEmpty() ? GetName() : abbreviation;
}

double CUnit::GetFactor() const {
    const double factor = Get<UnitRecord>(*this).factor;
    return factor > 0 ? factor : 1;
}

CUnit CItem::GetUnit() const {
    const std::int32_t set = Get<ItemRecord>(*this).unitSet;
    return set == 0 ? CUnit() : BaseUnitOf(CUnit(set));
}

bool CompanyHasUnits() { return lists::StoreOf(EdListTypeType::Units)->LastRecord() != 0; }

// Where two units have the size 1, quantities were entered in the one that was there first.
CUnit BaseUnitOf(const CUnit& unit) {
    if (unit.IsNotValid()) return {};
    const CUnit set = unit.GetSubLevel() == 0 ? unit : CUnit(unit.GetParent());
    std::int32_t base = 0;
    for (const std::int32_t member : set.GetChildren()) {
        if (CUnit(member).GetFactor() == 1 && (base == 0 || member < base)) base = member;
    }
    return CUnit(base);
}

BalType QuantityOf(const CItem& item, const BalType& quantity) {
    if (item.IsNotValid() || !CompanyHasUnits()) return quantity;
    const std::int32_t set = Get<ItemRecord>(item).unitSet;
    return (IsRest(quantity, CUnit(set)) ? QntyCreate() : quantity).In(set);
}

CUnit AddUnit(const Util::TString& set, const Util::TString& name, double baseUnits) {
    CUnit above(EdListStringToItem(EdListTypeToList(EdListTypeType::Units), set));
    if (above.IsNotValid()) {
        above = CUnit(kNewElement);
        above.SetName(set);
        if (!above.WriteToDisk()) return {};
    }
    CUnit unit(kNewElement);
    unit.SetParent(above);
    unit.SetName(name);
    lists::Set(unit, &UnitRecord::factor, baseUnits);
    return unit.WriteToDisk() ? unit : CUnit();
}

void CUnit::UnitTotal::AddUnit(const CUnit& unit) {
    if (isMixed_ || (unit_ != 0 && unit.GetRecNum() == unit_)) return;
    if (unit_ == 0 && unit.IsValid()) {
        unit_ = unit.GetRecNum();
        return;
    }
    const CAbstractEdListElement set = CUnit(unit_).GetParent();
    isMixed_ = unit.IsNotValid() || set.IsNotValid() || !(unit.GetParent() == set);
    if (isMixed_) return;
    unit_ = BaseUnitOf(unit).GetRecNum();
    isMixed_ = unit_ == 0;
}

void CUnit::UnitTotal::AddTotal(const UnitTotal& other) {
    if (other.isMixed_)
        isMixed_ = 1;
    else if (other.unit_ != 0)
        AddUnit(CUnit(other.unit_));
}

Util::TString CUnit::UnitTotal::AsString() const {
    return isMixed_ || unit_ == 0 ? Util::TString() : CUnit(unit_).GetAbbv();
}

BalType CUnit::UnitTotal::ConvertQty(const BalType& baseQuantity) const {
    return isMixed_ || unit_ == 0 ? baseQuantity
                                  : ConvertQtyFromBaseUnitToRelatedUnit(baseQuantity, CUnit(unit_));
}

// Each bottle of a case is off by as much, and a sum of bottles by all of it.
BalType ConvertQtyFromBaseUnitToRelatedUnit(const BalType& quantity, const CUnit& unit) {
    const double factor = unit.GetFactor();
    if (!HasValue(quantity) || factor == 1) return quantity;
    const BalType converted = Scaled(quantity, 1 / factor);
    const double count = std::abs(double(converted.GetUnits())) / kPerOne + 1;
    return factor < 1 ? Roundest(converted, kLeftOpen / factor * count) : converted;
}

BalType ConvertRateFromBaseUnitToRelatedUnit(const BalType& rate, const CUnit& unit) {
    const double factor = unit.GetFactor();
    if (!HasValue(rate) || factor == 1) return rate;
    return Roundest(Scaled(rate, factor), kLeftOpen * factor);
}
