// The columns of a list report: one for each field of the list's dictionary.
#include "engine/view/repview.h"
#include "reports/lists/internal/listfields.h"
#include "reports/lists/lrptmgr.h"

using namespace listfields;

namespace {

TransColTAG* FindColumn(const ListReportDefTag* report, TxDictIDTag id) {
    if (!report->hTransDict) return nullptr;
    auto& columns = report->hTransDict->columns;
    const auto found = std::ranges::find(columns, id, &TransColTAG::id);
    return found == columns.end() ? nullptr : &*found;
}

TransColTAG* FindColumn(const ListReportDefTag* report, ComponentType component, int field) {
    return FindColumn(report, ColumnOfField(report->pElDictionary->GetRunTimeFieldId(component, field)));
}

TxDictColTag PositionOf(const ListReportDefTag* report, const TransColTAG* column) {
    return TxDictColTag(column - report->hTransDict->columns.data());
}

const DictEntryTag* EntryOf(const ListReportDefTag* report, const TransColTAG& column) {
    return report->pElDictionary->GetDictEntry(FieldOfColumn(column.id));
}

TransColTAG MarginColumn() {
    TransColTAG margin;
    margin.id = ColumnOfField(kMarginField);
    margin.width = 3;
    margin.flags = {TxColBit::NoTitleLine, TxColBit::SortNever};
    return margin;
}

TransColTAG ColumnOf(ListReportDefTag* report, int field) {
    const DictEntryTag* entry = report->pElDictionary->GetDictEntry(field);
    const bool optional =
        entry->component == ComponentType::Custom || entry->component == ComponentType::PriceLevel;
    const bool available = ListRptDictFieldIsAvailable(report, entry);
    TransColTAG column;
    column.id = ColumnOfField(field);
    column.kind = DictDataTypeToColType(entry->dataType);
    column.width = entry->GetWidth();
    column.flags.Set(TxColBit::SortWhileShown);
    column.flags.Set(TxColBit::Unavailable, !available);
    column.flags.Set(TxColBit::CustomField, optional);
    column.flags.Set(TxColBit::Unused, optional && !available);
    return column;
}

bool TakesAPlace(const ListReportDefTag* report, int field) {
    if (field == kMarginField) return true;
    const DictEntryTag* entry = report->pElDictionary->GetDictEntry(field);
    return entry && entry->UsedForReport();
}

bool StoreColumns(ListReportDefTag* report, const std::vector<int>& fields) {
    if (!report->hTransDict) return false;
    auto stored = std::make_unique<MemTxDictType>();
    for (const TransColTAG& column : report->hTransDict->columns)
        stored->entries.push_back({.id = column.id});
    int position = 0;
    for (const int field : fields) {
        if (!TakesAPlace(report, field)) continue;
        ++position;
        const TransColTAG* column = FindColumn(report, ColumnOfField(field));
        if (!column) continue;
        MemTxDictEntryTag& entry = stored->entries[std::size_t(PositionOf(report, column))];
        entry.shown = true;
        entry.displayPosition = position;
    }
    report->hMemTxDict = std::move(stored);
    return true;
}

// Custom fields and price levels may have gone out of use since the columns were stored.
void HideFieldsOutOfUse(ListReportDefTag* report) {
    auto& entries = report->hMemTxDict->entries;
    for (std::size_t i = 0; i < entries.size(); ++i) {
        TransColTAG* column = FindColumn(report, entries[i].id);
        if (!entries[i].shown) continue;
        const bool optional = column && column->flags.Has(TxColBit::CustomField);
        const bool gone = optional && !ListRptDictFieldIsAvailable(report, EntryOf(report, *column));
        if (gone) column->flags.Set(TxColBit::Unavailable);
        if (gone || !column) MarkColumnAsInvisibleInMemTxDict(TxDictColTag(i), report->hMemTxDict.get());
    }
}

}  // namespace

std::vector<std::int32_t> listfields::ShownFields(const ListReportDefTag* report) {
    std::vector<std::int32_t> fields;
    for (const int position : ShownColumns(report->hTransDict.get())) {
        const int field = FieldOfColumn(report->hTransDict->columns[std::size_t(position)].id);
        if (field != kMarginField) fields.push_back(field);
    }
    return fields;
}

TransDictTAG* DefineListReportTransDict(ListReportDefTag* report) {
    report->hTransDict.reset();
    if (!Util::Ops::Verify(report->pElDictionary != nullptr, "pTransDict != NULL")) return nullptr;
    report->hTransDict = std::make_unique<TransDictTAG>();
    auto& columns = report->hTransDict->columns;
    columns.push_back(MarginColumn());
    for (const int field : report->pElDictionary->Query()) columns.push_back(ColumnOf(report, field));
    return report->hTransDict.get();
}

bool SetMemEdListDict(ListReportDefTag* report, const std::vector<int>& fields) {
    if (!StoreColumns(report, fields)) return false;
    if (report->listType != EdListTypeType::Items) return true;
    if (TransColTAG* count = FindColumn(report, ComponentType::Own, item::kPhysicalCount))
        count->flags.Set(TxColBit::LineUnderText);  // to write on
    return true;
}

bool SetMemEdListDictWithCustomFields(ListReportDefTag* report, const std::vector<int>& fields) {
    std::vector<int> all = fields;
    for (const int field : report->pElDictionary->Query()) {
        const DictEntryTag* entry = report->pElDictionary->GetDictEntry(field);
        if (entry->component == ComponentType::Custom && ListRptDictFieldIsAvailable(report, entry))
            all.push_back(field);
    }
    return StoreColumns(report, all);
}

bool ModColWidthListRptTransDict(ListReportDefTag* report, int field, float factor) {
    if (!Util::Ops::Verify(report->hTransDict != nullptr, "pTransDict != NULL")) return false;
    if (!Util::Ops::Verify(factor > 0.0f, "factor > 0.0")) return false;
    if (TransColTAG* column = FindColumn(report, ColumnOfField(field)))
        column->width = std::max(1, int(float(column->width) * factor));
    return true;
}

bool DictFieldIsVisibleInReport(ListReportDefTag* report, ComponentType component, int field) {
    const TransColTAG* column = report->pElDictionary ? FindColumn(report, component, field) : nullptr;
    return column && column->flags.Has(TxColBit::Shown);
}

TransCellKind DictDataTypeToColType(DictDataTypeType type) {
    if (type == DictDataTypeType::Amount) return TransCellKind::Amount;
    return type == DictDataTypeType::Date ? TransCellKind::Date : TransCellKind::Text;
}

bool UOMSetColumnIsEnabled() {
    constexpr int kSeveralUnits = 2;
    return PrefsTag::Current().GetUoMFeature() == kSeveralUnits;
}

void SetupListColInfoFromMemTxDict(ListReportDefTag* report) {
    if (!report->hMemTxDict || !report->hTransDict) return;
    // Asking again brings the dictionary up to date with the company's features and price levels.
    report->pElDictionary = GetElDictionary(GetDictID(report->listType, report->listSubtype));
    HideFieldsOutOfUse(report);
    RecallTxDict(report);
}

void AddListTxDictStringsToTree(ListReportDefTag* report) {
    if (!report->hTransDict) return;
    for (TransColTAG& column : report->hTransDict->columns) {
        const DictEntryTag* entry = EntryOf(report, column);
        // A field that has come into use since the report was opened is a column like the others.
        if (ListRptDictFieldIsAvailable(report, entry)) column.flags.Set(TxColBit::Unused, false);
        if (column.flags.Has(TxColBit::Unused)) continue;
        column.title = report->tree.strings.AddString(entry ? entry->GetFieldName() : TString());
    }
}

void PrefetchListRptVisibleFields(TreeTAG* tree) {
    const auto* report = static_cast<const ListReportDefTag*>(tree->hReport);
    if (!report || !report->hTransDict || !report->pElDictionary) return;
    const std::vector<std::int32_t> fields = ShownFields(report);
    for (const int field : fields) {
        const DictEntryTag* entry = report->pElDictionary->GetDictEntry(field);
        if (entry && entry->dataType == DictDataTypeType::MultiLine)
            FindColumn(report, ColumnOfField(field))->flags.Set(TxColBit::MultiLine);
    }
    if (tree->hRV) tree->hRV->linesPerRow = std::max(1, report->pElDictionary->GetRowLines(fields));
}
