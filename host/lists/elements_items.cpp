// The fields of items and sites.
#include "host/lists/elements.h"

#include "host/lists/internal/liststore.h"

using lists::Get;
using lists::ItemRecord;
using lists::ItemSiteRecord;
using lists::Set;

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

CAccnt CItem::GetPostAccnt() const { return CAccnt(Get<ItemRecord>(*this).incomeAccnt); }
CAccnt CItem::GetCogsAccnt() const { return CAccnt(Get<ItemRecord>(*this).cogsAccnt); }
CAccnt CItem::GetAssetAccnt() const { return CAccnt(Get<ItemRecord>(*this).assetAccnt); }
std::vector<std::int32_t> CItem::GetMembers() const { return Get<ItemRecord>(*this).members; }
BalType CItem::GetReorderPoint() const { return Get<ItemRecord>(*this).reorderMin; }
BalType CItem::GetReorderInventoryQnty() const { return Get<ItemRecord>(*this).reorderMax; }
BalType CItem::GetAssemblyBuildPoint() const { return Get<ItemRecord>(*this).buildMin; }
BalType CItem::GetReorderAssemblyQnty() const { return Get<ItemRecord>(*this).buildMax; }
BalType CItem::GetAverageCost() const { return FiguresOf(GetRecNum(), 0).averageCost; }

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
