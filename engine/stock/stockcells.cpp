#include "engine/stock/internal/stockcells.h"

#include "engine/axes/dateutils.h"
#include "engine/axes/findnode.h"
#include "engine/report/reportkeys.h"
#include "engine/report/txdict.h"
#include "host/journal/openbalance.h"

namespace stock {

CellTypeTag& RowCells::At(NodeCount node, Cell cell) const {
    return *GetCellInArray(report_, *report_->hData, node, NodeCount(cell), 0);
}

void RowCells::Add(Cell cell, const BalType& amount) const {
    for (NodeCount node = node_; node != NODELINKPTR_NULL; node = report_->hRowAxis->nodes[node].parent)
        AddBalToArray(report_, *report_->hData, amount, node, NodeCount(cell), 0);
}

void RowCells::AddUnit(const CUnit& unit) const {
    for (NodeCount node = node_; node != NODELINKPTR_NULL; node = report_->hRowAxis->nodes[node].parent)
        At(node, Cell::Unit).unitTotal.AddUnit(unit);
}

NodeCount NodeOfItem(NodeTreeTag& axis, const CItem& item, const CSite& place) {
    const bool isBin = place.GetSubLevel() > 0;
    TargType line;
    line.SetItem(item);
    line.SetSite(isBin ? CSite(place.GetParent()) : place);
    line.SetRSBSite(isBin ? place : CSite());
    return FindTxIn(axis, &line, 0, nullptr, nullptr);
}

bool IsShortageReport(const ReportDefTag* report) { return HasProperty(report, DDM::ReportKeyTag::Shortage); }

bool ShowsCategories() {
    return IsCategoryReportEnabledInVXC() && PrefsTag::Current().GetActivateCategories();
}

std::vector<int> ShownColumnIDs(const ReportDefTag* report) {
    std::vector<int> ids = ShownColumns(report->hTransDict.get());
    for (int& id : ids) id = int(report->hTransDict->columns[std::size_t(id)].id);
    return ids;
}

DateType32 LastDayOf(const ReportDefTag* report) {
    return RptDateRangeIsAll(report) || report->dateCrit.to.IsZero() ? HighDate() : report->dateCrit.to;
}

void SetTitleDate(ReportDefTag* report) {
    DateType32& date = report->tree.titleDateCrit.to;
    if (LastDayOf(report).IsHigh() && !GetLatestTransDate(date)) date = GetSystemDate();
}

TString DescriptionOf(const CItem& item) {
    return ShortenCellText(item.IsInventoryOrAssembly() ? item.GetPurchaseDesc() : item.GetLongDesc());
}

// In whole cents, so that a total is the sum of the rows as they are shown.
BalType RetailValueOf(const CItem& item, const BalType& onHand) {
    if (!WasEntered(item.GetSalesPrice())) return BalCreate(0, 0, 0);
    return BalRound(BalMultiplyCut(Qnty2Bal(item.GetSalesPrice()), onHand), 0, 2);
}

bool WasEntered(const BalType& amount) { return (amount.GetMbits() & (kBalNoValue | kBalBlank)) == 0; }

TCritEditTag WithItemsOfFields(TCritEditTag filter) {
    class Chosen : public CElementFilter {
    public:
        explicit Chosen(const TCritEditTag& texts) : fields_(texts) {}
        bool Passes(const CAbstractEdListElement& item) const override {
            return fields_.ItemPassesCustomFieldFilters(CItem(item.GetRecNum()));
        }

    private:
        const ItemCustomFieldFilterHelper fields_;
    };
    const auto ofItems = std::span(filter.custFieldData).subspan(CCustomFieldDefs::kFirstOfItems);
    if (std::ranges::all_of(ofItems, &TString::IsEmpty)) return filter;
    CFilterBag bag;
    bag.Add(std::make_unique<Chosen>(filter));
    EdListCritFiltered(filter.critItem, bag);
    std::ranges::fill(ofItems, TString());
    return filter;
}

TCritEditTag EveryMovement(const TCritEditTag& wanted) {
    const TCritEditTag filter = WithItemsOfFields(wanted);
    TCritEditTag every;
    for (const auto list : {&TCritEditTag::critItem, &TCritEditTag::critPrefVendor,
                            &TCritEditTag::critCategory, &TCritEditTag::critSite})
        every.*list = filter.*list;
    for (const auto choice : {&TCritEditTag::critSwitch1, &TCritEditTag::critSwitch4,
                              &TCritEditTag::critSwitch5, &TCritEditTag::critSwitch6,
                              &TCritEditTag::critSwitch7, &TCritEditTag::critReady, &TCritEditTag::rootOnly})
        every.*choice = filter.*choice;
    constexpr std::uint8_t kPosted = 2, kEither = 0;  // orders move nothing, and show what there is meanwhile
    every.critSwitch2 = filter.critSwitch2 == kPosted ? kPosted : kEither;
    every.dateCrit = filter.dateCrit;
    return every;
}

ItemCustomFieldFilterHelper::ItemCustomFieldFilterHelper(const TCritEditTag& filter) {
    for (int field = CCustomFieldDefs::kFirstOfItems; field < CCustomFieldDefs::kCount; ++field) {
        const TString& text = filter.custFieldData[std::size_t(field)];
        if (!text.IsEmpty())
            filters_.Add(std::make_unique<CStringFilter>(ComponentType::Custom, field, text));
    }
}

}  // namespace stock
