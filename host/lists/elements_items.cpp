// The fields of items, sites and units, and quantities in other units.
#include "host/lists/elements.h"

#include <cmath>

#include "host/lists/internal/liststore.h"

using lists::Get;
using lists::ItemRecord;
using lists::ItemSiteRecord;
using lists::RecordPtr;
using lists::Set;
using lists::UnitRecord;

namespace {

ItemFigures FiguresOf(std::int32_t item, std::int32_t site) {
    if (lists::Figures() && item != 0) return lists::Figures()->Item(item, site);
    return {refBalEmptyQty, refBalEmptyQty, refBalEmptyQty,
            refBalEmptyQty, refBalEmptyQty, refBalEmptyDollar};
}

}  // namespace

ItemTypeType CItem::GetType() const { return ItemTypeType(GetKind()); }

bool CItem::IsInventoryOrAssembly() const {
    return GetType() == ItemTypeType::InventoryPart || GetType() == ItemTypeType::Assembly;
}

bool CItem::GetIsPassedThru() const { return Get<ItemRecord>(*this).hasPurchaseInfo; }
Util::TString CItem::GetLongDesc() const { return Get<ItemRecord>(*this).description; }
Util::TString CItem::GetPurchaseDesc() const { return Get<ItemRecord>(*this).purchaseDescription; }

BalType CItem::GetSalesPrice() const {
    const auto& record = Get<ItemRecord>(*this);
    BalType price = record.salesPrice;
    if (record.priceIsPercent || GetType() == ItemTypeType::SalesTax)
        price.SetMbits(price.GetMbits() | kBalPercent);
    return price;
}

BalType CItem::GetUnitCost() const { return Get<ItemRecord>(*this).unitCost; }
CName CItem::GetPrefVendor() const { return CName(Get<ItemRecord>(*this).vendor); }
CName CItem::GetTaxAgency() const { return CName(Get<ItemRecord>(*this).taxAgency); }

CAbstractEdListElement CItem::GetCategory() const {
    return {EdListTypeType::Categories, Get<ItemRecord>(*this).category};
}

CUnit CItem::GetUnit() const {
    for (std::int32_t unit : CUnit(Get<ItemRecord>(*this).unitSet).GetChildren()) {
        if (CUnit(unit).GetFactor() == 1) return CUnit(unit);
    }
    return {};
}

CAccnt CItem::GetPostAccnt() const { return CAccnt(Get<ItemRecord>(*this).incomeAccnt); }
CAccnt CItem::GetCogsAccnt() const { return CAccnt(Get<ItemRecord>(*this).cogsAccnt); }
CAccnt CItem::GetAssetAccnt() const { return CAccnt(Get<ItemRecord>(*this).assetAccnt); }
std::vector<std::int32_t> CItem::GetMembers() const { return Get<ItemRecord>(*this).members; }
BalType CItem::GetReorderPoint() const { return Get<ItemRecord>(*this).reorderMin; }
BalType CItem::GetReorderInventoryQnty() const { return Get<ItemRecord>(*this).reorderMax; }
BalType CItem::GetAssemblyBuildPoint() const { return Get<ItemRecord>(*this).buildMin; }
BalType CItem::GetReorderAssemblyQnty() const { return Get<ItemRecord>(*this).buildMax; }
BalType CItem::GetAverageCost() const { return FiguresOf(GetRecNum(), 0).averageCost; }

Util::TString CItem::GetSerialNumberOrLotString(std::int32_t item, std::int32_t site, ItemTypeType type) {
    const bool isKept = type == ItemTypeType::InventoryPart || type == ItemTypeType::Assembly;
    return isKept && lists::Figures() ? lists::Figures()->SerialOrLotNumbers(item, site) : Util::TString();
}

Util::TString CItem::GetAltVendorsString(std::int32_t item) {
    Util::TString names;
    for (std::int32_t vendor : Get<ItemRecord>(CItem(item)).otherVendors) {
        if (!names.IsEmpty()) names += ", ";
        names += CName(vendor).GetName();
    }
    return names;
}

Util::DraftStatus CItem::SetType(ItemTypeType type) {
    if (type < ItemTypeType::Service || type > ItemTypeType::SalesTaxGroup)
        return Util::Status::GetInvalidArg();
    return Set(*this, &lists::ElementRecord::kind, std::int32_t(type));
}

Util::DraftStatus CItem::SetUnitCost(const BalType& cost) {
    const Util::Status status = Set(*this, &ItemRecord::unitCost, cost);
    return status ? Set(*this, &ItemRecord::hasPurchaseInfo, true) : status;
}

Util::DraftStatus CItem::SetSalesPrice(const BalType& price) {
    const Util::Status status = Set(*this, &ItemRecord::salesPrice, price);
    return status ? Set(*this, &ItemRecord::priceIsPercent, (price.GetMbits() & kBalPercent) != 0) : status;
}

Util::DraftStatus CItem::SetPostAccnt(const CAccnt& account) {
    return Set(*this, &ItemRecord::incomeAccnt, account.GetRecNum());
}

Util::DraftStatus CItem::SetCogsAccnt(const CAccnt& account) {
    return Set(*this, &ItemRecord::cogsAccnt, account.GetRecNum());
}

Util::DraftStatus CItem::SetAssetAccnt(const CAccnt& account) {
    return Set(*this, &ItemRecord::assetAccnt, account.GetRecNum());
}

Util::DraftStatus CItem::SetTaxAgency(const CName& vendor) {
    return Set(*this, &ItemRecord::taxAgency, vendor.GetRecNum());
}

std::int32_t CItemSite::GetItemId() const { return Get<ItemSiteRecord>(*this).item; }
std::int32_t CItemSite::GetSiteId() const { return Get<ItemSiteRecord>(*this).site; }
BalType CItemSite::GetReorderLevel() const { return Get<ItemSiteRecord>(*this).reorderMin; }
BalType CItemSite::GetReorderInventoryQnty() const { return Get<ItemSiteRecord>(*this).reorderMax; }
BalType CItemSite::GetAssemblyBuildPoint() const { return Get<ItemSiteRecord>(*this).buildMin; }
BalType CItemSite::GetReorderAssemblyQnty() const { return Get<ItemSiteRecord>(*this).buildMax; }

Util::TString CUnit::GetAbbv() const {
    const Util::TString& abbreviation = Get<UnitRecord>(*this).abbreviation;
    return abbreviation.IsEmpty() ? GetName() : abbreviation;
}

double CUnit::GetFactor() const {
    const double factor = Get<UnitRecord>(*this).factor;
    return factor > 0 ? factor : 1;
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
    for (std::int32_t member : set.GetChildren()) {
        if (CUnit(member).GetFactor() == 1) unit_ = member;
    }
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

namespace {

// Factors come from the file with a few decimals; the amount stays a whole number of hundred-thousandths.
BalType Scale(const BalType& value, double factor) {
    if (!HasValue(value) || factor == 1) return value;
    BalType scaled = value;
    scaled.SetWZDecimal(WZDecimal64::FromUnits(std::llround(double(value.GetUnits()) * factor)));
    return scaled;
}

}  // namespace

BalType ConvertQtyFromBaseUnitToRelatedUnit(const BalType& quantity, const CUnit& unit) {
    return Scale(quantity, 1 / unit.GetFactor());
}

// The price of one piece is kept with five decimals. Those that say nothing about a whole box are rounded: a
// dozen for 1.00 would cost 0.99996.
BalType ConvertRateFromBaseUnitToRelatedUnit(const BalType& rate, const CUnit& unit) {
    constexpr int kCents = 2;
    int decimals = 5;
    for (double pieces = unit.GetFactor(); pieces > 1 && decimals > kCents; pieces /= 10) --decimals;
    return BalRound(Scale(rate, unit.GetFactor()), 0, decimals);
}
