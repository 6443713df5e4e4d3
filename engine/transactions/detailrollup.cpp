#include "engine/transactions/internal/detailrollup.h"

#include <set>

#include "engine/axes/findnode.h"
#include "engine/transactions/internal/fetchneeds.h"
#include "engine/transactions/internal/rowdata.h"

namespace {

constexpr int kByTaxLine = 2;  // ReportDefTag::condenseMode

bool SortsByPayItem(TxSortKind key) { return key == TxSortKind::PayItem || key == TxSortKind::NamePayItem; }
bool SortsByCompensationCode(TxSortKind key) { return key == TxSortKind::WorkersComp; }

// The first line of a row; the others are compared with it.
struct RowStart {
    std::uint32_t position;
    std::int32_t account, payItem, workersCompCode, name, clas, site, bin;
    TString memo;
    bool negative;
    NodeCount node;   // of the report's rows, where it stands
    DateType32 date;  // on which it counts
    BalType originalAmount;
};

RowStart StartOf(const TxListChange& read, NodeTreeTag& rows, bool byAccount) {
    const TargType& line = *read.newLine;
    if (byAccount) {  // the others are not compared with it
        RowStart start{};
        start.position = read.newPos;
        start.originalAmount = read.originalAmount;
        return start;
    }
    return {read.newPos,
            line.GetRec(TargType::Account),
            line.GetRec(TargType::PayItem),
            line.GetRec(TargType::WorkersCompCode),
            line.GetName().GetRecNum(),
            line.GetRec(TargType::Class),
            line.GetRec(TargType::Site),
            line.GetRec(TargType::Bin),
            line.GetStrMemo(),
            line.GetAmount().IsNegative(),
            FindTxIn(rows, &line, read.recNum, nullptr, nullptr),
            line.GetDate(),
            read.originalAmount};
}

// What the lines of a row do not agree in is not shown.
std::uint8_t Differences(const RowStart& a, const RowStart& b) {
    std::uint8_t differences = 0;
    if (a.name != b.name) differences |= kNamesDiffer;
    if (a.memo != b.memo) differences |= kMemosDiffer;
    if (a.clas != b.clas) differences |= kClassesDiffer;
    if (a.site != b.site || a.bin != b.bin) differences |= kSitesDiffer;
    return differences;
}

// The rows of the list that is being made.
struct Rollup {
    NodeTreeTag* axis;  // the report's rows
    TxListProc reportFilter;
    TxSortKind sortKey;
    bool byAccount;                               // tax preparation: one row for each account
    std::multimap<std::uint32_t, RowStart> rows;  // by account, or by transaction
    bool inShares;                                // cash basis: a line comes once for each payment
    std::set<std::pair<std::uint32_t, std::int32_t>> linesMet{};  // and what its row stands for

    // Rows of one account hold all its days. A sale that was paid in two years is part of two rows.
    bool MeetsFirst(const TargType& line) {
        const std::int32_t row = byAccount ? line.GetRec(TargType::Account) : line.GetDate().GetYmd();
        return !inShares || linesMet.insert({line.GetThisTarg(), row}).second;
    }

    std::uint32_t KeyOf(const TargType& line) const {
        return byAccount ? std::uint32_t(line.GetRec(TargType::Account)) : line.GetMaster();
    }
    bool IsAlike(const RowStart& row, const RowStart& line) const {
        if (byAccount) return true;
        return row.account == line.account && row.negative == line.negative && row.node == line.node &&
               (!inShares || row.date == line.date) &&
               (!SortsByPayItem(sortKey) || row.payItem == line.payItem) &&
               (!SortsByCompensationCode(sortKey) || row.workersCompCode == line.workersCompCode);
    }
    const RowStart* RowFor(const TargType& line, const RowStart& start) const {
        const auto [first, last] = rows.equal_range(KeyOf(line));
        const auto found =
            std::find_if(first, last, [&](const auto& entry) { return IsAlike(entry.second, start); });
        return found == last ? nullptr : &found->second;
    }
};
std::optional<Rollup> rollup;

void AddToRow(ItemInTxListTag& row, const TargType& line, std::uint8_t differences) {
    row.RollupFlags |= kRolledUp | differences;
    row.Amount = BalAdd(row.Amount, line.GetAmount());
    row.ForeignAmount = BalAdd(row.ForeignAmount, line.GetForeignAmount());
}

// True: the line keeps a row of its own.
bool KeepsRow(Rollup& r, TxListTag& list, const TxListChange& read) {
    const TargType& line = *read.newLine;
    const RowStart start = StartOf(read, *r.axis, r.byAccount);
    const bool isNewLine = r.MeetsFirst(line);
    const RowStart* first = r.RowFor(line, start);
    if (!first) return true;
    ItemInTxListTag& row = list.GetItem(first->position);
    BalType& original = MakeRowData(row).originalAmount;
    if ((row.RollupFlags & kRolledUp) == 0) original = first->originalAmount;
    if (isNewLine) BalAddPtr(original, start.originalAmount);
    AddToRow(row, line, r.byAccount ? 0 : Differences(*first, start));
    if (CTxSortBag* bag = list.SortBag()) bag->BuildKey(row, line);  // the row sorts by its sums
    return false;
}

}  // namespace

bool IsCondensed(const ReportDefTag* report) {
    return report->bits3.Has(RptBit3::CanCondense) && report->bits3.Has(RptBit3::DetailCondensed);
}

DetailRollup::DetailRollup(const ReportDefTag* report, TCritType* criteria, TxListProc reportFilter) {
    rollup = Rollup{report->hRowAxis.get(),
                    reportFilter,
                    criteria->SortKey1.kind,
                    report->condenseMode == kByTaxLine,
                    {},
                    report->basis == kCashBasis};
    SetNeeds(criteria, {kDateField, kAccountField, kTransactionField, kClassField, kNameField, kAmountField,
                        kMemoField, kSiteField});
    if (SortsByPayItem(criteria->SortKey1.kind)) SetNeeds(criteria, {kPayrollItemField});
    if (SortsByCompensationCode(criteria->SortKey1.kind)) SetNeeds(criteria, {kWorkersCompCodeField});
    if (report->basis == kCashBasis) SetTargetNeeds(criteria, {kCostOfGoodsField});
}

DetailRollup::~DetailRollup() { rollup.reset(); }

std::int64_t RollupClientFilterProc(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    constexpr std::int64_t kKeep = 1, kDrop = 0;
    const std::int64_t answer =
        rollup && rollup->reportFilter ? rollup->reportFilter(list, message, change) : kKeep;
    if (message == TxListProcMsgTag::GroupedNeeds && rollup && !rollup->byAccount) {
        list.Criteria().GroupedReadSwitch = true;
    }
    // All others would be read for each line, and shown for its account alone.
    if (message == TxListProcMsgTag::Needs && rollup && rollup->byAccount && !rollup->inShares) {
        list.Criteria().ListNeeds.reset();
        list.Criteria().TargetNeeds.reset();
        SetNeeds(&list.Criteria(), {kDateField, kAccountField, kAmountField});
    }
    if (message != TxListProcMsgTag::Read) return 0;
    if (answer != kKeep || !rollup) return answer;
    return KeepsRow(*rollup, list, change) ? kKeep : kDrop;
}

void DetailRollup::RememberRow(const TxListChange& read) {
    if (rollup)
        rollup->rows.insert({rollup->KeyOf(*read.newLine), StartOf(read, *rollup->axis, rollup->byAccount)});
}
