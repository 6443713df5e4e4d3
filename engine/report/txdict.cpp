// All columns of a transaction report: the standard dictionary, and showing, hiding and moving columns.
#include "engine/report/txcolumns.h"
#include "host/lists/eldictionary.h"
#include "host/shell/reporttypes.h"

namespace {

// ---- Building

bool CompanyUses(TxColumnNeeds needs) {
    const PrefsTag& prefs = PrefsTag::Current();
    switch (needs) {
        case TxColumnNeeds::Nothing:
            return true;
        case TxColumnNeeds::SalesOrders:
            return prefs.GetSalesOrderEnableFlag();
        case TxColumnNeeds::MultiCurrency:
            return prefs.GetUseMultiCurrency();
        case TxColumnNeeds::Sites:
            return prefs.GetMultiSite();
        case TxColumnNeeds::SerialOrLot:
            return prefs.GetSerialNumberTracking() || prefs.GetLotNumberTracking();
        case TxColumnNeeds::Bins:
            return prefs.GetRSB();
        case TxColumnNeeds::Fifo:
            return prefs.GetFIFO();
    }
    return true;
}

TransColTAG ColumnOf(const TxColumn& row, unsigned flags) {
    TransColTAG column;
    column.id = TxDictIDTag(row.id);
    column.kind = row.kind;
    column.width = row.width;
    column.titleID = row.titleID;
    column.flags = FlagSet<TxColBit>::FromWord(flags & ~txcolumns::kOfTable);
    return column;
}

// The ages of lots are what this report is about, however they are costed.
bool IsAboutLots(const ReportDefTag* report) {
    return report && report->stdReportType == rpt::kInventoryAgingDetail;
}

// Where rows are transactions with others below them, no balance runs from one to the next.
bool HasRunningBalance(const ReportDefTag* report) {
    return !report || (report->reportType != RT_DETAIL && report->reportType != RT_HISTORY);
}

// A column that the company or the report cannot have keeps its place, without id and title. The report may
// be null.
TransColTAG StandardColumn(const TxColumn& row, const ReportDefTag* report) {
    using namespace txcolumns;
    const bool totalQty = report && report->bits2.Has(RptBit2::TotalQty);
    const bool isFilled = (row.flags & kRunning) == 0 || HasRunningBalance(report);
    if (!isFilled ||
        (!CompanyUses(row.needs) && !(row.needs == TxColumnNeeds::Fifo && IsAboutLots(report)))) {
        TransColTAG absent;
        absent.flags = {TxColBit::SortWhileShown, TxColBit::Unavailable};
        return absent;
    }
    unsigned flags = row.flags;
    if (totalQty && (flags & kQtyTotal)) flags |= kTotalled;
    const bool unusedField = (flags & kCustomField) && CCustomFieldDefs::CustomDictIndexInUse(
                                                           TxDictIDToCustomField(TxDictIDTag(row.id))) < 0;
    if (unusedField) flags |= kNotOffered | Bit(TxColBit::Unused);
    return ColumnOf(row, flags);
}

// Titles that depend on the report or on what the company tracks.
void SetSpecialTitles(ReportDefTag* report, TransDictTAG& dict) {
    constexpr int kPrepaymentAccount = 314, kPendingToInvoice = 313, kLotNumber = 255;
    const PrefsTag& prefs = PrefsTag::Current();
    if (report->stdReportType == rpt::kOpenPrepaymentsByCustomer)
        dict.columns[kColAccount].titleID = kPrepaymentAccount;
    if (report->stdReportType == rpt::kOpenSalesOrdersByCustomer &&
        PrefsTag::IsPrePaymentFeatureEnabled("PREPAYMENTSO_REPORT") && prefs.GetPrePaymentPresent()) {
        dict.columns[kColOpenBalance].titleID = kPendingToInvoice;
    }
    if (prefs.GetLotNumberTracking() && !prefs.GetSerialNumberTracking()) {
        dict.columns[kColSerialOrLot].titleID = kLotNumber;
    }
}

// ---- Positions

int LargestPosition(const TransDictTAG& dict) {
    int largest = 0;
    for (const TransColTAG& column : dict.columns) largest = std::max(largest, column.displayPosition);
    return largest;
}

// Makes room at `position`, or closes the gap there: whoever stands there or behind moves by `step`.
void ShiftFrom(TransDictTAG& dict, int position, int step) {
    for (TransColTAG& column : dict.columns) {
        if (column.displayPosition >= position) column.displayPosition += step;
    }
}

bool IsMargin(const TransColTAG& column) { return column.id == txcolumns::kTable[kColMargin].id; }

TxDictColTag PositionOf(TxDictIDTag id, const TransDictTAG& dict) {
    const auto found = std::ranges::find(dict.columns, id, &TransColTAG::id);
    return TxDictColTag(found == dict.columns.end() ? -1 : found - dict.columns.begin());
}

void ResetSortBy(ReportDefTag* report, const TransColTAG& column) {
    if (report->reportType != RT_LIST) {
        constexpr unsigned kFirstColumnSort = 6;
        if (report->sortBy == column.id + kFirstColumnSort) report->sortBy = report->defaultSortBy;
        return;
    }
    CListReportSortInfo* sort = static_cast<ListReportDefTag*>(report)->pListReportSort.get();
    if (sort && sort->entryID == int(column.id) - 1) SetSortSpecColumn(sort, -1);
    if (!sort || sort->entryID < 0) report->sortBy = TxRptSortByTag(-1);
}

}  // namespace

bool IsOfferedByCompany(TxDictColTag column) {
    return !StandardColumn(txcolumns::kTable[column], nullptr).flags.Has(TxColBit::Unavailable);
}

TransDictTAG* DefineStdTxDict(ReportDefTag* report) {
    auto dict = std::make_unique<TransDictTAG>();
    dict->columns.reserve(kTxColumnCount);
    for (const TxColumn& row : txcolumns::kTable) dict->columns.push_back(StandardColumn(row, report));
    SetSpecialTitles(report, *dict);
    report->hTransDict = std::move(dict);
    return report->hTransDict.get();
}

TransDictTAG* PellamDefineStdTxDict(ReportDefTag* report) {
    constexpr int kOffered[] = {
        kColMargin,        kColTransNum, kColType,         kColModified, kColDate,        kColNum,
        kColAdj,           kColName,     kColSourceName,   kColMemo,     kColPaidThrough, kColPayrollItem,
        kColTaxableIncome, kColWageBase, kColTipsWageBase, kColAccount,  kColPrint,       kColQty,
        kColDebit,         kColCredit,   kColAmount,       kColBalance};
    constexpr int kWithFlags[] = {kColMargin, kColDebit, kColCredit, kColAmount, kColBalance};
    auto dict = std::make_unique<TransDictTAG>();
    dict->columns.resize(kTxColumnCount);
    for (TransColTAG& column : dict->columns) column.flags = {TxColBit::Unavailable};
    for (int position : kOffered) {
        const TxColumn& row = txcolumns::kTable[position];
        const bool withFlags = std::ranges::count(kWithFlags, position) != 0;
        dict->columns[position] = ColumnOf(row, withFlags ? row.flags & ~txcolumns::kSorts : 0);
    }
    dict->columns[kColPaidThrough].width = 8;
    dict->columns[kColUnit] = ColumnOf(txcolumns::kTable[kColUnit], txcolumns::kNotOffered);
    report->hTransDict = std::move(dict);
    return report->hTransDict.get();
}

std::vector<int> ShownColumns(const TransDictTAG* dict) {
    std::vector<int> shown;
    for (std::size_t i = 0; dict && i < dict->columns.size(); ++i) {
        if (dict->columns[i].flags.Has(TxColBit::Shown)) shown.push_back(int(i));
    }
    return shown;
}

TransColTAG* GetFirstDisplayColumn(TransDictTAG* dict) {
    const auto first = std::ranges::find(dict->columns, 1, &TransColTAG::displayPosition);
    return first == dict->columns.end() ? nullptr : &*first;
}

TransColTAG* GetLastDisplayColumn(TransDictTAG* dict) {
    const auto last = std::ranges::max_element(dict->columns, {}, &TransColTAG::displayPosition);
    return last == dict->columns.end() || last->displayPosition == 0 ? nullptr : &*last;
}

void SetDisplayPositionOnColumn(short position, TxDictColTag column, TransDictTAG* dict) {
    const int last = LargestPosition(*dict);
    if (position < 1) position = short(last + 1);
    ShiftFrom(*dict, position, 1);
    dict->columns[column].displayPosition = position;
}

void MarkColumnAsVisible(TxDictColTag column, TransDictTAG* dict) {
    TransColTAG& shown = dict->columns[column];
    if (shown.flags.Has(TxColBit::Shown)) return;
    shown.flags.Set(TxColBit::Shown);
    short position = 0;  // last
    if (IsMargin(shown)) {
        position = 1;
    } else if (!dict->ordered) {
        // Before the next shown column of the dictionary.
        const auto behind = dict->columns.begin() + column + 1;
        const auto next = std::find_if(behind, dict->columns.end(),
                                       [](const TransColTAG& c) { return c.flags.Has(TxColBit::Shown); });
        if (next != dict->columns.end()) position = short(next->displayPosition);
    }
    SetDisplayPositionOnColumn(position, column, dict);
}

void MarkColumnAsInvisible(TxDictColTag column, TransDictTAG* dict, ReportDefTag* report) {
    TransColTAG& hidden = dict->columns[column];
    if (report) ResetSortBy(report, hidden);
    if (!hidden.flags.Has(TxColBit::Shown)) return;
    hidden.flags.Set(TxColBit::Shown, false);
    const int gap = std::exchange(hidden.displayPosition, 0);
    if (gap > 0) ShiftFrom(*dict, gap, -1);
}

void MoveColumnToPosition(short position, TxDictColTag column, TransDictTAG* dict) {
    TransColTAG& moved = dict->columns[column];
    if (moved.displayPosition == 0) return;  // a hidden column has no place
    const int target = std::clamp<int>(position, 1, LargestPosition(*dict));
    ShiftFrom(*dict, std::exchange(moved.displayPosition, 0), -1);
    ShiftFrom(*dict, target, 1);
    moved.displayPosition = target;
}

void MoveColumnToPosition(short position, TxDictIDTag id, TransDictTAG* dict) {
    const TxDictColTag column = PositionOf(id, *dict);
    if (column >= 0) MoveColumnToPosition(position, column, dict);
}

void MoveColumnBeforePosition(short position, TxDictColTag column, TransDictTAG* dict) {
    const int present = dict->columns[column].displayPosition;
    const bool forward = present >= position;
    // The margin stays first.
    const bool marginIsFirst =
        dict->columns[kColMargin].displayPosition == 1 && !IsMargin(dict->columns[column]);
    const int target = forward ? position : position - 1;
    MoveColumnToPosition(short(std::max(target, marginIsFirst ? 2 : 1)), column, dict);
}

void MoveColumnBeforePosition(short position, TxDictIDTag id, TransDictTAG* dict) {
    const TxDictColTag column = PositionOf(id, *dict);
    if (column >= 0) MoveColumnBeforePosition(position, column, dict);
}

bool ModColWidthStdTxDict(ReportDefTag* report, short columnId, float factor) {
    if (!Util::Ops::Verify(report->hTransDict != nullptr, "pTransCols != NULL")) return false;
    if (!Util::Ops::Verify(factor > 0.0f, "factor > 0.0")) return false;
    const TxDictColTag column = PositionOf(TxDictIDTag(columnId), *report->hTransDict);
    if (column >= 0) {
        int& width = report->hTransDict->columns[column].width;
        width = std::max(1, int(float(width) * factor));
    }
    return true;
}

void SetSortSpecColumn(CListReportSortInfo* sort, int field) {
    if (field == 0 || field == -1) {
        *sort = {.pElDictionary = sort->pElDictionary, .descending = sort->descending};
        return;
    }
    sort->useDefault = false;
    sort->entryID = field;
    if (const DictEntryTag* entry =
            sort->pElDictionary ? sort->pElDictionary->GetDictEntry(field) : nullptr) {
        sort->component = entry->component;
        sort->field = entry->field;
    }
}

bool ListRptDictFieldIsAvailable(ListReportDefTag* report, const DictEntryTag* entry) {
    if (!entry) return false;
    if (entry->component == ComponentType::Custom)
        return report->pElDictionary->CustomFieldInUse(entry->field);
    return (entry->flags & DictEntryTag::kNotAvailable) == 0;
}

void DisallowTotals(ReportDefTag* report) {
    MarkColumnAsInvisibleInMemTxDict(kColBalance, report->hMemTxDict.get());
    report->bits2.Set(RptBit2::TotalsDisallowed);
    report->hTransDict->columns[kColBalance].flags.Set(TxColBit::Unavailable);
    for (TransColTAG& column : report->hTransDict->columns) {
        column.flags.Set(TxColBit::OpeningLine, false);
        column.flags.Set(TxColBit::TotalLine, false);
        column.flags.Set(TxColBit::LineAboveTotal, false);
    }
}

void GetCustomStringForColumnTitle(ReportDefTag*, short block, HINSTANCE module, const TransColTAG* column,
                                   TString& title) {
    const PrefsTag& prefs = PrefsTag::Current();
    if (int(column->id) != ColumnId(kColRealizedAmount)) return;
    const TString currency =
        prefs.GetUseMultiCurrency() ? " (" + prefs.GetHomeCurrency().GetCode() + ")" : TString();
    title = ParamString(GetIndStringC(module, block, column->titleID), {currency});
}

// ---- Custom fields: two runs of columns

namespace {
constexpr int kFirstRun = 20;  // fields in the first run
}

TxDictColTag CustomFieldToTxDictCol(short field) {
    return TxDictColTag(field < kFirstRun ? kColCustomField1 + field : kColCustomField21 + field - kFirstRun);
}
TxDictIDTag CustomFieldToTxDictID(short field) {
    return CustomFieldColToDictID(CustomFieldToTxDictCol(field));
}
TxDictIDTag CustomFieldColToDictID(TxDictColTag column) { return TxDictIDTag(ColumnId(column)); }

short TxDictIDToCustomField(TxDictIDTag id) {
    const int first = ColumnId(kColCustomField1), second = ColumnId(kColCustomField21);
    return short(int(id) < second ? int(id) - first : int(id) - second + kFirstRun);
}

bool IsCustomFieldCol(TxDictColTag column) {
    return (column >= kColCustomField1 && column <= kColCustomField20) ||
           (column >= kColCustomField21 && column <= kColCustomField45);
}
bool InCustomFieldColRange(TxDictColTag column) {
    return IsCustomFieldCol(column) && column <= kColCustomField30;
}
