// Filtered lists that follow their list.
#include "host/foundation/progress.h"
#include "host/lists/eldictionary.h"
#include "host/lists/internal/liststore.h"

// The rows of a filtered list and the listener that keeps them up to date.
struct lists::ElfState : CNotify<CNotifyDataEdListElementForUI> {
    ElfState(ElfListType& of, EdListTag* elements, std::int32_t kindOfNames,
             std::unique_ptr<CElementFilter> passing, std::unique_ptr<CElementSorter> order)
        : owner(of),
          list(elements),
          subtype(kindOfNames),
          filter(std::move(passing)),
          sorter(std::move(order)) {}

    // Who shows how far it is may let the user cancel it, and throws the list away then.
    std::vector<std::int32_t> Select() const {
        std::vector<std::int32_t> selected;
        for (std::int32_t record : list->GetIndex()) {
            if (!Percent(1, false)) return {};
            if (record != 0 && Passes({list->GetType(), record})) selected.push_back(record);
        }
        if (sorter) sorter->Sort(selected);
        return selected;
    }

    bool Passes(const CAbstractEdListElement& element) const {
        const bool isOtherKind = list->GetType() == EdListTypeType::Names && element.GetKind() != subtype - 1;
        return !isOtherKind && (!filter || filter->Passes(element));
    }

    void Notify(const CNotifyDataEdListElementForUI* change) override {
        if (!isFilled || change->list != list->GetType()) return;
        switch (change->action) {
            case EdListAction::Saved:
            case EdListAction::Deleted:
                FollowElement(change->element.GetRecNum());
                break;
            case EdListAction::Reloaded:
                Refill();
                break;
            default:
                break;
        }
    }

    void FollowElement(std::int32_t record) {
        const auto before = std::ranges::find(rows, record);
        const auto formerPlace = before - rows.begin();
        const bool wasThere = before != rows.end();
        std::vector<std::int32_t> now = Select();
        const auto after = std::ranges::find(now, record);
        const bool isThere = after != now.end();
        const bool hasMoved = after - now.begin() != formerPlace;
        rows = std::move(now);
        if (!wasThere && !isThere) return;
        Tell(ElfListProcMsg::BatchBegins);
        if (!wasThere)
            Tell(ElfListProcMsg::Added, record);
        else if (!isThere)
            Tell(ElfListProcMsg::Removed, record);
        else
            Tell(hasMoved ? ElfListProcMsg::Moved : ElfListProcMsg::Changed, record);
        Tell(ElfListProcMsg::BatchEnds);
    }

    void Refill() {
        Tell(ElfListProcMsg::BatchBegins);
        Tell(ElfListProcMsg::Emptied);
        Fill();
        Tell(ElfListProcMsg::BatchEnds);
    }

    void Fill() {
        isFilled = true;
        rows = Select();
        const std::vector<std::int32_t> added = rows;  // whoever is told may cause a further change
        for (std::int32_t record : added) Tell(ElfListProcMsg::Added, record);
    }

    void Tell(ElfListProcMsg message, std::int32_t record = 0) { owner.OnElfListMsg(message, record); }

    ElfListType& owner;
    EdListTag* list;
    std::int32_t subtype;
    std::unique_ptr<CElementFilter> filter;
    std::unique_ptr<CElementSorter> sorter;
    std::vector<std::int32_t> rows;
    bool isFilled = false;
};

ElfListType::ElfListType(EdListTag* list, std::int32_t subtype, std::unique_ptr<CElementFilter> filter,
                         std::unique_ptr<CElementSorter> sorter)
    : state_(std::make_unique<lists::ElfState>(*this, list, subtype, std::move(filter), std::move(sorter))) {}

ElfListType::~ElfListType() = default;
void ElfListType::FillElfListElements() { state_->Fill(); }
std::int32_t ElfListType::GetTot() const { return std::int32_t(state_->rows.size()); }

std::int32_t ElfListGetRecNum(const ElfListType& list, std::int32_t row) {
    const std::vector<std::int32_t>& rows = list.state_->rows;
    return row >= 0 && std::size_t(row) < rows.size() ? rows[std::size_t(row)] : 0;
}
