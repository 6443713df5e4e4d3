// What the button bar of a list report offers: the fields to sort by and the site, which the title names.
#include "engine/definitions/ddm.h"
#include "host/forms/toolbar.h"
#include "host/windows/dialogs.h"
#include "reports/lists/internal/listfields.h"
#include "reports/lists/lrptmgr.h"

using namespace listfields;

namespace {

constexpr short kSortByObject = 9, kSiteObject = 3553;

bool IsSortable(const TransColTAG& column, bool shown) {
    if (column.flags.Has(TxColBit::Unused) || !column.flags.Has(TxColBit::SortWhileShown)) return false;
    return shown || column.flags.Has(TxColBit::SortNever);
}

// The list ends at the first position that no column has.
void AddFields(const ListReportDefTag* report, const std::vector<MemTxDictEntryTag>& places,
               PickListTag& list) {
    PickListAddItem(list, kNoField, "Default");
    const auto& columns = report->hTransDict->columns;
    for (int position = 1;; ++position) {
        const auto place = std::ranges::find(places, position, &MemTxDictEntryTag::displayPosition);
        if (place == places.end()) return;
        const auto column = std::ranges::find(columns, place->id, &TransColTAG::id);
        if (column == columns.end() || !IsSortable(*column, place->shown)) continue;
        const int field = FieldOfColumn(column->id);
        if (const DictEntryTag* entry = report->pElDictionary->GetDictEntry(field))
            PickListAddItem(list, field, entry->GetFieldName());
    }
}

}  // namespace

void PopulateEdListReportSortingPickList(ListReportDefTag* report, PickListTag& list) {
    if (!report->hTransDict) return;
    std::vector<MemTxDictEntryTag> places;
    for (const TransColTAG& column : report->hTransDict->columns) {
        places.push_back({.id = column.id,
                          .displayPosition = column.displayPosition,
                          .shown = column.flags.Has(TxColBit::Shown)});
    }
    AddFields(report, places, list);
}

PickListPtr BuildEdListReportSortingPickList(ListReportDefTag* report) {
    PickListPtr list = PickListNew();
    PopulateEdListReportSortingPickList(report, *list);
    return list;
}

PickListPtr BuildEdListReportSortingPickListFromMemTxDict(ListReportDefTag* report) {
    PickListPtr list = PickListNew();
    if (report->hMemTxDict && report->hTransDict) AddFields(report, report->hMemTxDict->entries, *list);
    return list;
}

void RefreshSortingPickListOnEdListReportToolbar(ListReportDefTag* report) {
    const PickListPtr list = FormObjGetPickList(ToolbarGetObjHandle(report->hButtonBar, kSortByObject));
    if (!list) return;
    PickListClear(*list);
    PopulateEdListReportSortingPickList(report, *list);
    ToolbarRefreshObj(report->hButtonBar, kSortByObject);
}

const CEdListMemorizableFilter* listfields::SiteFilterOf(const ListReportDefTag* report) {
    if (!report->pMemFilterBag || report->listType != EdListTypeType::Items) return nullptr;
    return dynamic_cast<const CEdListMemorizableFilter*>(
        report->pMemFilterBag->GetMemFilter(ComponentType::Own, item::kSite));
}

void RefreshSiteDropdownOnEdListReportToolbar(ListReportDefTag* report) {
    constexpr unsigned kSeveralSites = 1;
    constexpr int kSelectSitesInFilters = 2808;
    const CEdListMemorizableFilter* filter = SiteFilterOf(report);
    if (!filter || !ToolbarGetObjHandle(report->hButtonBar, kSiteObject)) return;
    EdListCritTag& sites = report->critEdit.critSite;
    sites = filter->crit;
    if (sites.sel == kSeveralSites) {
        sites.sel = 0;
        WarnMsgO(kSelectSitesInFilters);
    }
    ToolbarRefreshObj(report->hButtonBar, kSiteObject);
}
