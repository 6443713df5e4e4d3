#include "host/lists/edlist.h"

#include "host/lists/internal/liststore.h"

using lists::AccntRecord;
using lists::ElementRecord;
using lists::ItemRecord;
using lists::RecordPtr;
using lists::StoreOf;

EdListTypeType EdListTag::GetType() const { return StoreOf(this).def.type; }
std::int32_t EdListTag::GetTotUsed() const { return std::int32_t(StoreOf(this).Index().size()) - 1; }
std::int32_t EdListTag::GetFileCount() const { return StoreOf(this).LastRecord(); }
const std::vector<std::int32_t>& EdListTag::GetIndex() const { return StoreOf(this).Index(); }
std::uint64_t EdListTag::GetChangeNumber() const { return StoreOf(this).ChangeNumber(); }
std::int32_t EdListTag::GetPosition(std::int32_t recNum) const { return StoreOf(this).Position(recNum); }

EdListTag* EdListTypeToList(EdListTypeType type) { return StoreOf(type); }
EdListTag* GetAccntListPtr() { return StoreOf(EdListTypeType::Accnts); }
EdListTag* GetNameListPtr() { return StoreOf(EdListTypeType::Names); }
EdListTag* GetItemListPtr() { return StoreOf(EdListTypeType::Items); }
EdListTag* GetMemRptListPtr() { return StoreOf(EdListTypeType::MemRpts); }
EdListTag* GetPayItemListPtr() { return StoreOf(EdListTypeType::PayItems); }
EdListTag* GetCustomStyleListPtr() { return StoreOf(EdListTypeType::CustomStyles); }
EdListTag* GetSiteListPtr() { return StoreOf(EdListTypeType::Sites); }

CAbstractEdListElement::CAbstractEdListElement(EdListTypeType list, std::int32_t recNum) : list_(list) {
    SetRecNum(recNum);
}

EdListTypeType CAbstractEdListElement::GetListType() const { return list_; }
std::int32_t CAbstractEdListElement::GetRecNum() const { return recNum_; }

void CAbstractEdListElement::SetRecNum(std::int32_t recNum) {
    lists::ListStore* store = StoreOf(list_);
    isDraft_ = store && recNum == kNewElement;
    recNum_ = isDraft_ ? 0 : recNum;
    if (isDraft_)
        record_ = store->def.make();
    else
        record_ = store && recNum != 0 ? store->Find(recNum) : nullptr;
}

bool CAbstractEdListElement::IsValid() const {
    if (recNum_ == 0 || !record_) return false;
    const RecordPtr record = StoreOf(list_)->Find(recNum_);
    return record && !record->isDeleted;
}

bool CAbstractEdListElement::IsNotValid() const { return !IsValid(); }

Util::TString CAbstractEdListElement::GetName() const { return record_ ? record_->name : Util::TString(); }

Util::TString CAbstractEdListElement::GetQualifiedName() const {
    constexpr std::size_t kMostCharacters = 209;
    if (!record_) return {};
    if (record_->parent == 0) return record_->name;
    Util::TString name = record_->name;
    for (RecordPtr above = StoreOf(list_)->Find(record_->parent); above;
         above = StoreOf(list_)->Find(above->parent))
        name = above->name + ":" + name;
    return name.LeftChars(kMostCharacters);
}

namespace {

Util::TString DescriptionOf(EdListTypeType list, const ElementRecord& record, bool purchaseDescription) {
    if (list == EdListTypeType::Accnts) return static_cast<const AccntRecord&>(record).description;
    if (list != EdListTypeType::Items) return {};
    const auto& item = static_cast<const ItemRecord&>(record);
    const auto type = ItemTypeType(item.kind);
    const bool isBought =
        type == ItemTypeType::InventoryPart || type == ItemTypeType::Assembly || item.hasPurchaseInfo;
    return purchaseDescription && isBought ? item.purchaseDescription : item.description;
}

}  // namespace

Util::TString CAbstractEdListElement::GetDisplayName(EdlistShowNameTag mode, bool purchaseDescription) const {
    if (!record_) return {};
    Util::TString name = record_->name;
    if (list_ == EdListTypeType::Accnts && lists::Features().accountNumbers) {
        const Util::TString& number = static_cast<const AccntRecord&>(*record_).number;
        if (!number.IsEmpty()) name = number + " \u00B7 " + name;
    }
    if (mode == EdlistShowNameTag::Name) return name;
    const Util::TString description = DescriptionOf(list_, *record_, purchaseDescription);
    if (description.IsEmpty()) return name;
    return mode == EdlistShowNameTag::Description ? description : name + " (" + description + ")";
}

std::int32_t CAbstractEdListElement::GetKind() const { return record_ ? record_->kind : 0; }

std::int16_t CAbstractEdListElement::GetSubLevel() const {
    if (!record_ || record_->parent == 0) return 0;
    return std::int16_t(StoreOf(list_)->SubLevel(record_->parent) + 1);
}

CAbstractEdListElement CAbstractEdListElement::GetParent() const {
    return {list_, record_ ? record_->parent : 0};
}

std::vector<std::int32_t> CAbstractEdListElement::GetChildren() const {
    if (!record_) return {};
    return StoreOf(list_)->Children(recNum_);
}

bool CAbstractEdListElement::IsDescendant(const CAbstractEdListElement& ancestor) const {
    if (!record_ || list_ != ancestor.list_ || ancestor.recNum_ == 0) return false;
    RecordPtr above = record_;
    while (above && above->parent != 0) {
        if (above->parent == ancestor.recNum_) return true;
        above = StoreOf(list_)->Find(above->parent);
    }
    return false;
}

bool CAbstractEdListElement::GetIsHidden() const {
    if (!record_) return false;
    return isDraft_ ? !record_->isActive : StoreOf(list_)->IsHidden(recNum_);
}

std::uint32_t CAbstractEdListElement::GetModTime() const { return record_ ? record_->modTime : 0; }
std::int32_t CAbstractEdListElement::GetExportableID() const { return recNum_; }

bool CAbstractEdListElement::operator==(const CAbstractEdListElement& other) const {
    const bool isValid = IsValid();
    if (isValid != other.IsValid()) return false;
    return !isValid || (list_ == other.list_ && recNum_ == other.recNum_);
}
