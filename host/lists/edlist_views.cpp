// Views of a list: its entries of certain kinds, in order. Also finds entries by name and by filters.
#include "host/lists/internal/liststore.h"

using lists::StoreOf;

namespace {

constexpr std::int32_t kCashFlowView = 39;  // accounts of the cash-flow form

// Views are sets of kinds; lists without kinds have one view.
bool IsInView(EdListTypeType list, std::int32_t view, std::int32_t kind) {
    const bool hasViews =
        list == EdListTypeType::Accnts || list == EdListTypeType::Names || list == EdListTypeType::Items;
    if (view == 0 || !hasViews) return true;
    if (view <= 16) return kind == view - 1;
    if (list != EdListTypeType::Accnts) return false;
    const auto type = AccntTypeType(kind);
    if (view == kCashFlowView) return type != AccntTypeType::Bank && type != AccntTypeType::NonPosting;
    return DoAccntTypesMatch(type, AccntTypeType(view));
}

std::vector<std::int32_t> RecordsOfView(const EdListTag* list, std::int32_t view, EdListHideType hide) {
    lists::ListStore& store = StoreOf(list);
    std::vector<std::int32_t> records;
    for (std::int32_t recNum : store.Index()) {
        if (recNum == 0 || !IsInView(store.def.type, view, store.Find(recNum)->kind)) continue;
        if (hide == EdListHideType::WithoutHidden && store.IsHidden(recNum)) continue;
        records.push_back(recNum);
    }
    return records;
}

// How a caller of EdListStringToItem names the kind it wants.
bool IsWantedKind(EdListTypeType list, std::int32_t wanted, std::int32_t kind) {
    constexpr std::int32_t kServiceItem = 5, kSalesTaxItem = 17;
    if (wanted == 0) return true;
    if (list == EdListTypeType::Items && wanted == kServiceItem)
        return ItemTypeType(kind) == ItemTypeType::Service;
    if (list == EdListTypeType::Items && wanted == kSalesTaxItem)
        return ItemTypeType(kind) == ItemTypeType::SalesTax;
    return kind == wanted - 1;
}

}  // namespace

std::int32_t EdListGetTot(const EdListTag* list, std::int32_t view) {
    if (view == 0) return list->GetTotUsed();
    return std::int32_t(RecordsOfView(list, view, EdListHideType::All).size());
}

std::int32_t FindFirstAccnt(AccntTypeType typeOrGroup) {
    lists::ListStore& store = StoreOf(GetAccntListPtr());
    const std::vector<std::int32_t>& index = store.Index();
    for (std::size_t position = 1; position < index.size(); ++position) {
        if (DoAccntTypesMatch(AccntTypeType(store.Find(index[position])->kind), typeOrGroup))
            return std::int32_t(position);
    }
    return 0;
}

CAbstractEdListElement EdListStringToItem(const EdListTag* list, const Util::TString& name,
                                          std::int32_t kind) {
    lists::ListStore& store = StoreOf(list);
    const bool isQualified = name.Find(":") != Util::npos;
    std::int32_t best = 0;
    for (std::int32_t recNum : store.FindName(EdListGetUnqualifiedName(name))) {
        if (!IsWantedKind(store.def.type, kind, store.Find(recNum)->kind)) continue;
        if (best != 0 && store.Position(best) < store.Position(recNum)) continue;
        if (isQualified &&
            GlueCompare(CAbstractEdListElement(store.def.type, recNum).GetQualifiedName(), name) != 0)
            continue;
        best = recNum;
    }
    return {store.def.type, best};
}

Util::TString EdListGetUnqualifiedName(const Util::TString& name) {
    const std::string_view text = name;
    const std::size_t colon = text.rfind(':');
    return colon == std::string_view::npos ? name : Util::TString(text.substr(colon + 1));
}

EdListViewIter::EdListViewIter(const EdListTag* list, std::int32_t view, EdListHideType hide)
    : list_(list), records_(RecordsOfView(list, view, hide)) {}

CAbstractEdListElement EdListViewIter::First() {
    current_ = 0;
    return Nth(0);
}

CAbstractEdListElement EdListViewIter::Next() {
    if (current_ < records_.size()) ++current_;
    return Nth(std::int32_t(current_));
}

CAbstractEdListElement EdListViewIter::Nth(std::int32_t n) const {
    const bool isThere = n >= 0 && std::size_t(n) < records_.size();
    return {list_->GetType(), isThere ? records_[std::size_t(n)] : 0};
}

std::int32_t EdListViewIter::GetTotal() const { return std::int32_t(records_.size()); }

void CFilterBag::Add(std::unique_ptr<CElementFilter> filter) {
    if (filter) filters_.push_back(std::move(filter));
}

bool CFilterBag::Passes(const CAbstractEdListElement& element) const {
    return std::ranges::all_of(filters_, [&](const auto& filter) { return filter->Passes(element); });
}

SubLevelFilter::SubLevelFilter(std::uint16_t level) : level_(level) {}

bool SubLevelFilter::Passes(const CAbstractEdListElement& element) const {
    return element.GetSubLevel() == level_;
}
