// The shown columns of a report, as stored; and what goes between them and the full dictionary.
#include "engine/report/txcolumns.h"
#include "host/lists/eldictionary.h"

namespace {

// Ids of the inventory reports' own dictionary, by position.
constexpr unsigned kInventoryIds[] = {1,  3,  4,   7,   5,   8,   14,  15,  46,  17,  26,  140, 48,
                                      38, 36, 37,  39,  40,  41,  27,  42,  43,  45,  50,  44,  47,
                                      49, 30, 121, 122, 139, 176, 184, 187, 188, 189, 194, 206, 210};

// Groups of columns that go by one number.
struct ColumnGroup {
    int number;
    std::initializer_list<int> positions;
};
const ColumnGroup kGroups[] = {
    {kColsDebitCredit, {kColDebit, kColCredit}},
    {kColsDebitCreditBalance, {kColDebit, kColCredit, kColBalance}},
};

int LargestStoredPosition(const MemTxDictType& dict) {
    int largest = 0;
    for (const MemTxDictEntryTag& entry : dict.entries) largest = std::max(largest, entry.displayPosition);
    return largest;
}

void ShiftStoredFrom(MemTxDictType& dict, int position, int step) {
    for (MemTxDictEntryTag& entry : dict.entries) {
        if (entry.displayPosition >= position) entry.displayPosition += step;
    }
}

void Show(MemTxDictType& dict, int position, int& place) {
    dict.entries[std::size_t(position)].shown = true;
    dict.entries[std::size_t(position)].displayPosition = place++;
}

void ShowInOrder(MemTxDictType& dict, std::span<const int> positions) {
    int place = 1;
    for (int position : positions) {
        const auto* group = std::ranges::find(kGroups, position, &ColumnGroup::number);
        if (group != std::end(kGroups)) {
            for (int member : group->positions) Show(dict, member, place);
        } else if (position >= 0 && position < int(dict.entries.size())) {
            Show(dict, position, place);
        }
    }
}

}  // namespace

void SetMemTxDictColIDs(MemTxDictType* dict) {
    for (const TxColumn& row : txcolumns::kTable) {
        dict->entries[std::size_t(row.position)].id = TxDictIDTag(row.id);
    }
}

void SetInvMemTxDictColIDs(MemTxDictType* dict) {
    for (std::size_t i = 0; i < std::size(kInventoryIds); ++i)
        dict->entries[i].id = TxDictIDTag(kInventoryIds[i]);
}

bool SetMemTxDict(ReportDefTag* report, std::span<const int> columns) {
    report->hMemTxDict = std::make_unique<MemTxDictType>();
    report->hMemTxDict->entries.resize(kTxColumnCount);
    SetMemTxDictColIDs(report->hMemTxDict.get());
    ShowInOrder(*report->hMemTxDict, columns);
    return true;
}
bool SetMemTxDict(ReportDefTag* report, std::initializer_list<int> columns) {
    return SetMemTxDict(report, std::span(columns.begin(), columns.size()));
}

bool SetInvMemTxDict(ReportDefTag* report, std::span<const int> columns) {
    report->hMemTxDict = std::make_unique<MemTxDictType>();
    report->hMemTxDict->entries.resize(std::size(kInventoryIds));
    SetInvMemTxDictColIDs(report->hMemTxDict.get());
    ShowInOrder(*report->hMemTxDict, columns);
    return true;
}
bool SetInvMemTxDict(ReportDefTag* report, std::initializer_list<int> columns) {
    return SetInvMemTxDict(report, std::span(columns.begin(), columns.size()));
}

void SetTxDictForForeignReconciliationDetail(TCritEditTag& filter) {
    constexpr int kShown[] = {kColType,    kColDate,          kColNum,      kColName,
                              kColCleared, kColForeignAmount, kColCurrency, kColForeignBalance};
    if (!filter.pAuxReportData) filter.pAuxReportData = std::make_shared<AuxReportData>();
    auto& order = filter.pAuxReportData->pColumnOrder;
    if (!order) order = std::make_shared<std::vector<std::pair<std::uint32_t, TString>>>();
    for (int position : kShown) order->emplace_back(ColumnId(position), "");
}

void SetMemTxDictColumnOrder(ReportDefTag* report, const std::vector<std::pair<unsigned, TString>>* order) {
    if (!order || !report->hTransDict || report->hTransDict->columns.empty() || !report->hMemTxDict) return;
    auto& entries = report->hMemTxDict->entries;
    for (MemTxDictEntryTag& entry : entries) {
        entry.shown = false;
        entry.displayPosition = 0;
    }
    int place = 1;
    for (const auto& [id, title] : *order) {
        const auto found = std::ranges::find_if(
            entries, [id = id](const MemTxDictEntryTag& entry) { return entry.id == id && !entry.shown; });
        if (found == entries.end()) continue;
        found->shown = true;
        found->displayPosition = place++;
    }
    report->hTransDict->ordered = true;
}

void SetDisplayPositionOnColumnInMemTxDict(short position, TxDictColTag column, MemTxDictType* dict) {
    if (position < 1) position = short(LargestStoredPosition(*dict) + 1);
    ShiftStoredFrom(*dict, position, 1);
    dict->entries[std::size_t(column)].displayPosition = position;
}

void MarkColumnAsVisibleInMemTxDict(TxDictColTag column, MemTxDictType* dict) {
    MemTxDictEntryTag& shown = dict->entries[std::size_t(column)];
    if (shown.shown) return;
    shown.shown = true;
    // Before the next shown column of the dictionary, else last.
    const auto next = std::find_if(dict->entries.begin() + column + 1, dict->entries.end(),
                                   [](const MemTxDictEntryTag& entry) { return entry.displayPosition > 0; });
    const int position = next == dict->entries.end() ? 0 : next->displayPosition;
    SetDisplayPositionOnColumnInMemTxDict(short(position), column, dict);
}

void MarkColumnAsInvisibleInMemTxDict(TxDictColTag column, MemTxDictType* dict) {
    MemTxDictEntryTag& hidden = dict->entries[std::size_t(column)];
    if (!hidden.shown) return;
    hidden.shown = false;
    const int gap = std::exchange(hidden.displayPosition, 0);
    if (gap > 0) ShiftStoredFrom(*dict, gap, -1);
}

MemTxDictEntryTag* GetFirstDisplayColumnInMemTxDict(MemTxDictType* dict) {
    const auto first = std::ranges::find(dict->entries, 1, &MemTxDictEntryTag::displayPosition);
    return first == dict->entries.end() ? nullptr : &*first;
}

MemTxDictEntryTag* GetLastDisplayColumnInMemTxDict(MemTxDictType* dict) {
    const auto last = std::ranges::max_element(dict->entries, {}, &MemTxDictEntryTag::displayPosition);
    return last == dict->entries.end() || last->displayPosition == 0 ? nullptr : &*last;
}

// ---- Between the stored form and the dictionary

namespace {

bool IsFieldInUse(TxDictIDTag id) {
    return CCustomFieldDefs::CustomDictIndexInUse(TxDictIDToCustomField(id)) >= 0;
}

TString WishedTitle(const ReportDefTag* report, TxDictIDTag id) {
    const auto& wishes = report->critEdit.pAuxReportData;
    if (!wishes || !wishes->pColumnOrder) return {};
    for (const auto& [wished, title] : *wishes->pColumnOrder) {
        if (wished == id && !title.IsEmpty()) return title.LeftChars(80);
    }
    return {};
}

TString TitleOf(ReportDefTag* report, const TransColTAG& column, HINSTANCE module, short block) {
    if (column.flags.Has(TxColBit::CustomField) && !column.flags.Has(TxColBit::Unused)) {
        return CCustomFieldDefs::CustomDictGetLabelDirectIndex(TxDictIDToCustomField(column.id));
    }
    TString title = GetIndStringC(module, block, column.titleID);
    if (column.flags.Has(TxColBit::BuiltTitle)) {
        GetCustomStringForColumnTitle(report, block, module, &column, title);
        return title;
    }
    const TString wished = WishedTitle(report, column.id);
    return wished.IsEmpty() ? title : wished;
}

// Nothing: the field is not in use any more.
std::optional<TString> FieldTitle(ReportDefTag* report, const TransColTAG& column) {
    auto* list = dynamic_cast<ListReportDefTag*>(report);
    if (!list) {
        if (!IsFieldInUse(column.id)) return std::nullopt;
        return CCustomFieldDefs::CustomDictGetLabelDirectIndex(TxDictIDToCustomField(column.id));
    }
    const CElDictionary* fields = list->pElDictionary;
    const DictEntryTag* field = fields ? fields->GetDictEntry(std::int32_t(column.id) - 1) : nullptr;
    if (!field || !ListRptDictFieldIsAvailable(list, field)) return std::nullopt;
    return field->GetFieldName();
}

// The fields may have changed since the report was stored.
void HideUnusedFields(ReportDefTag* report) {
    TransDictTAG& dict = *report->hTransDict;
    for (std::size_t i = 0; i < dict.columns.size(); ++i) {
        TransColTAG& column = dict.columns[i];
        if (!column.flags.Has(TxColBit::CustomField) || IsFieldInUse(column.id)) continue;
        column.flags.Set(TxColBit::Unavailable);
        if (!column.flags.Has(TxColBit::Shown)) continue;
        MarkColumnAsInvisible(TxDictColTag(i), &dict, report);
        MarkColumnAsInvisibleInMemTxDict(TxDictColTag(i), report->hMemTxDict.get());
    }
}

// Stored columns that this company cannot have leave gaps.
void NumberShownColumns(TransDictTAG& dict) {
    std::vector<TransColTAG*> shown;
    for (TransColTAG& column : dict.columns) {
        if (column.flags.Has(TxColBit::Shown)) shown.push_back(&column);
    }
    std::ranges::stable_sort(shown, {}, &TransColTAG::displayPosition);
    for (std::size_t i = 0; i < shown.size(); ++i) shown[i]->displayPosition = int(i) + 1;
}

}  // namespace

void AddTxDictStringsToTree(ReportDefTag* report, HINSTANCE module, short block) {
    if (!report->hTransDict) return;
    for (TransColTAG& column : report->hTransDict->columns) {
        if (column.flags.Has(TxColBit::Unused)) continue;
        column.title = report->tree.strings.AddString(TitleOf(report, column, module, block));
    }
}

void RefreshCustomFieldColumns(ReportDefTag* report) {
    TransDictTAG& dict = *report->hTransDict;
    for (std::size_t i = 0; i < dict.columns.size(); ++i) {
        TransColTAG& column = dict.columns[i];
        if (!column.flags.Has(TxColBit::CustomField)) continue;
        const std::optional<TString> title = FieldTitle(report, column);
        column.flags.Set(TxColBit::Unavailable, !title);
        if (title) {
            column.title = report->tree.strings.AddString(*title);
        } else {
            MarkColumnAsInvisible(TxDictColTag(i), &dict, report);
        }
    }
}

void MemorizeEdListReportDict(ReportDefTag* report) {
    if (!report->hTransDict || !report->hMemTxDict) return;
    auto& entries = report->hMemTxDict->entries;
    const auto& columns = report->hTransDict->columns;
    for (std::size_t i = 0; i < std::min(columns.size(), entries.size()); ++i) {
        // A column that this company cannot have keeps its stored id.
        if (columns[i].id != 0) entries[i].id = columns[i].id;
        entries[i].auxValue = columns[i].flags.Has(TxColBit::OwnWidth) ? columns[i].auxValue : 0;
        entries[i].shown = columns[i].flags.Has(TxColBit::Shown);
        entries[i].displayPosition = columns[i].displayPosition;
    }
    report->bits2.Set(RptBit2::ColumnsMemorized);
}

void RecallTxDict(ReportDefTag* report) {
    if (!report->hTransDict) return;
    auto& columns = report->hTransDict->columns;
    if (!report->hMemTxDict) {
        constexpr int kDefaults[] = {kColMargin,  kColDate,   kColName,   kColMemo,
                                     kColAccount, kColAmount, kColBalance};
        for (int position : kDefaults) MarkColumnAsVisible(TxDictColTag(position), report->hTransDict.get());
        return;
    }
    for (const MemTxDictEntryTag& entry : report->hMemTxDict->entries) {
        const auto column = std::ranges::find(columns, entry.id, &TransColTAG::id);
        if (column == columns.end() || entry.id == 0) continue;
        if (report->bits2.Has(RptBit2::ColumnsMemorized)) {
            column->auxValue = entry.auxValue;
            column->flags.Set(TxColBit::OwnWidth, entry.auxValue > 0);
        }
        column->flags.Set(TxColBit::Shown, entry.shown);
        column->displayPosition = entry.displayPosition;
    }
    NumberShownColumns(*report->hTransDict);
    if (report->reportType != RT_LIST) HideUnusedFields(report);
}

void SetupColInfoFromMemTxDict(ReportDefTag* report) {
    if (!report || !report->hMemTxDict) return;
    struct TotalColumn {
        int position;
        FlagSet<TxTotalBit> bits;
    };
    using enum TxTotalBit;
    constexpr TotalColumn kTotals[] = {
        {kColOpenBalance, {OpenBalance, OpenBalanceSeen}},
        {kColForeignOpenBalance, {OpenBalance}},
        {kColWageBase, {WageBase, WageBaseSeen}},
        {kColTaxableIncome, {TaxableIncome, TaxableIncomeSeen}},
        {kColTipsWageBase, {TipsWageBase, TipsWageBaseSeen}},
        {kColCalculatedAmount, {Calculated, CalculatedSeen}},
        {kColAmountDifference, {Difference, DifferenceSeen}},
        {kColPrepaymentOpenBalance, {Prepayment}},
    };
    report->transColumnTotals.Set(OpenBalance, false);
    report->transColumnTotals.Set(OpenBalanceSeen, false);
    for (const MemTxDictEntryTag& entry : report->hMemTxDict->entries) {
        if (!entry.shown) continue;
        for (const TotalColumn& total : kTotals) {
            if (int(entry.id) == ColumnId(total.position)) report->transColumnTotals.Add(total.bits);
        }
    }
}

TString GetTransactionTypeName(TViewType type) {
    constexpr int kTypeNames = 4300;
    static std::map<TViewType, TString> names;
    const auto [name, isNew] = names.try_emplace(type);
    if (isNew) name->second = GetWZWinString(kTypeNames, int(type));
    return name->second;
}

TString GetUnknownUserString() {
    static const TString text = GetIndStringC(HINSTANCE::Engine, 7400, 306);
    return text;
}
