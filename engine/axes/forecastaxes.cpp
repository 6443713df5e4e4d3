// The cash flow forecast: columns for receivables, payables and banks, rows for the periods to come.
//
// The report reads one list for each of the first three columns; ReportDefTag::subColumnBase says which.
#include "engine/axes/dateutils.h"
#include "engine/axes/internal/axishelp.h"
#include "host/criteria/selections.h"
#include "host/criteria/txcrit.h"
#include "host/journal/openbalance.h"
#include "host/journal/transaction.h"

namespace {

enum ForecastColumn : NodeCount { kReceivablesColumn, kPayablesColumn, kBankColumn };
constexpr NodeCount kBeginningRow = 1, kFirstPeriodRow = 3;

constexpr criteria::Selection kAccountsOfColumn[] = {criteria::kReceivableAccounts,
                                                     criteria::kPayableAccounts, criteria::kCashAccounts};

NodeCount ColumnOf(const CAccnt& account) {
    switch (account.GetType()) {
        case AccntTypeType::Receivable:
            return kReceivablesColumn;
        case AccntTypeType::Payable:
            return kPayablesColumn;
        case AccntTypeType::Bank:
            return kBankColumn;
        default:
            return account.IsSpecial(SpecialAccountTypeType::UndepositedFunds) ? kBankColumn
                                                                               : NODELINKPTR_NULL;
    }
}

// A forecast up to the last of all days ends with the last money that is expected.
DateType32 LastExpectedDay(const ReportDefTag* report) {
    DateType32 transaction = GetSystemDate(), due = LowDate();
    GetLatestTransDate(transaction);
    if (GetLatestOpenDueDate(due)) due = DateAdd(due, report->delayReceiptsDays);
    return std::max(transaction, due);
}

}  // namespace

bool CreateCFFAxis(NodeTreeTag* tree, const AxisDefTag*) {
    struct Column {
        AxisNodeTag kind;
        int title;
        FlagSet<NodeBit> bits;
    };
    const Column columns[] = {
        {kForecastReceivablesNode, 490, {}},
        {kForecastPayablesNode, 491, {}},
        {kForecastBankNode, 492, {}},
        {kNetInflowsNode, 493, {NodeBit::NoCursor}},
        {kProjectedBalanceNode, 494, {NodeBit::NoCursor, NodeBit::NoLine}},
    };
    tree->dateNeeds = kFromFirstDay;
    for (const Column& column : columns) {
        const bool owed = column.kind == kForecastPayablesNode;
        const NodeCount node =
            AllocTotalNode(tree, {.kind = column.kind,
                                  .title = column.title,
                                  .flip = owed ? NodeFlipType::Always : NodeFlipType::Never});
        tree->nodes[node].bits = column.bits;
    }
    // The column of each account, so that no line has to ask for its account's type
    tree->hIndex.assign(GetAccntListPtr()->GetFileCount() + 1, NODELINKPTR_NULL);
    for (const std::int32_t record : RecordsOfView(EdListTypeType::Accnts))
        tree->hIndex[record] = ColumnOf(CAccnt(record));
    return true;
}

NodeCount FindTxInCFFAxis(NodeTreeTag* tree, NodeCount, const TargType* line, NodeCount, const MasterType*,
                          bool*) {
    const NodeCount column = NodeOfRecord(tree, line->GetRec(TargType::Account));
    return column == tree->hReport->subColumnBase ? column : NODELINKPTR_NULL;
}

bool SetKZCFFAxis(TCritEditTag* criteria, NodeTreeTag*, NodeCount column) {
    constexpr std::uint8_t kOpenOnes = 2;
    if (column <= kBankColumn) criteria->critAccount.sel = kAccountsOfColumn[column];
    if (column >= kBankColumn) return true;
    criteria->dueDateCrit = criteria->dateCrit;
    criteria->dateCrit = {};
    criteria->critReady = 1;
    criteria->critAgingSwitch = kOpenOnes;
    return true;
}

// Each list reads the accounts of its own column; the lines of all others would find no place.
void SetTCritCFFAxis(NodeTreeTag* tree, TCritType* criteria) {
    NeedFields(criteria, {kAccountField, kDueDateField, kOpenBalanceField}, {kAccountField});
    const NodeCount column = tree->hReport->subColumnBase;
    if (column > kBankColumn) return;
    EdListCritTag& accounts = criteria->crit.critAccount;
    EdListCritTag ofColumn(accounts.listType, accounts.listOption);
    ofColumn.sel = kAccountsOfColumn[column];
    accounts = EdListCritAnd(accounts, ofColumn);
}

bool CreateCFFDateFuncAxis(NodeTreeTag* tree, const AxisDefTag* request) {
    DateType32 from = request->fromDate, to = request->toDate;
    if (!IsComplete(to)) {
        to = GetSystemDate();
        GetLatestTransDate(to);
    }
    if (to.IsHigh()) {
        to = std::max(from, LastExpectedDay(tree->hReport));
        tree->hReport->bits.Add({RptBit::RegenOnAdded, RptBit::RegenOnChanged});  // it may come later then
    }
    if (!IsComplete(from)) {
        from = GetSystemDate();
        GetEarliestTransDate(from);
        from = std::min(from, to);
    }
    tree->firstDate = from;
    tree->lastDate = to;

    const NodeCount root = AllocTotalNode(tree, {.kind = kEndingBalanceNode, .totalTitle = 441});
    const NodeCount beginning =
        AllocTotalNode(tree, {.parent = root, .kind = kBeginningBalanceNode, .title = 440});
    DateType32 before = from;
    DecDate(before);
    tree->nodes[beginning].value.period = {LowDate(), before};
    for (const NodeCount node : {root, beginning}) tree->nodes[node].bits.Set(NodeBit::NoCursor);

    const NodeCount range = AllocDateNode(tree, root, 1, 1, kTotalNode, from, to);
    tree->nodes[range].title = {};
    const auto& steps = PeriodsOf(tree->hReport, request->axisID);
    for (DateType32 start = from; start <= to;) {
        const DateType32 end = std::min(steps.PeriodToDate(steps.DateToPeriod(start), true), to);
        AllocDateNode(tree, range, 2, 1, kTotalNode, start, end);
        start = end;
        IncDate(start);
        if (start <= end) break;  // the end of the calendar
    }
    for (NodeCount node = range; node < tree->nodes.size(); ++node)
        tree->nodes[node].bits.Set(NodeBit::NoLine);
    return true;
}

NodeCount FindTxInCFFDateAxis(NodeTreeTag* tree, NodeCount, const TargType* line, NodeCount,
                              const MasterType*, bool*) {
    if (tree->nodes.size() <= kFirstPeriodRow) return kBeginningRow;
    const DateType32 date = line->GetDate();
    const RVDateRangeTag& first = tree->nodes[kFirstPeriodRow].value.period;
    if (date < first.from) return kBeginningRow;
    const auto& steps = PeriodsOf(tree->hReport, tree->axisID);
    const NodeCount row = kFirstPeriodRow + steps.DateToPeriod(date) - steps.DateToPeriod(first.to);
    return row < tree->nodes.size() ? row : NODELINKPTR_NULL;
}

// Receivables and payables stand in the period in which they are due.
bool SetKZCFFDateAxis(TCritEditTag* criteria, NodeTreeTag* tree, NodeCount node) {
    const bool byDueDate = tree->kzColumnNode <= kPayablesColumn;
    SelectPeriod(byDueDate ? criteria->dueDateCrit : criteria->dateCrit, tree->nodes[node].value.period);
    return true;
}

void SetTCritCFFDateAxis(NodeTreeTag*, TCritType* criteria) {
    NeedFields(criteria, {kDateField, kDueDateField}, {kDateField, kDueDateField});
}
