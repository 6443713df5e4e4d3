// Filters that single reports ask for: unreconciled lines, online payments and others.
#include "host/foundation/settings.h"
#include "host/journal/internal/cardmarks.h"
#include "host/journal/internal/linereader.h"
#include "host/journal/txfilters.h"

using journal::Line;
using journal::LineReader;

namespace {

// Runs the test for lines that are read; filters need nothing else.
template <class Test>
std::int64_t KeepWhere(TxListProcMsgTag message, const TxListChange& change, Test test) {
    return message == TxListProcMsgTag::Read && change.newLine && test(*change.newLine) ? 1 : 0;
}

bool IsReconciledBefore(const TargType& line, DateType32 statement) {
    return line.GetCleared() == kReconciled && !statement.IsZero() && line.GetReconcileDate() < statement;
}

struct Reconciled {
    std::int64_t account, amount, date;
    bool isAbroad;  // its amount is in the account's currency
};

// Every line as it was when it was reconciled; read again after the company changed.
const std::unordered_map<std::uint32_t, Reconciled>& ReconciledLines() {
    static std::unordered_map<std::uint32_t, Reconciled> lines;
    static DBMgr::SeenState state;
    if (!state.HasChanged()) return lines;
    lines.clear();
    DBMgr::Statement read(
        "SELECT line_id, account_id, coalesce(foreign_amount, amount), date, foreign_amount IS NOT NULL "
        "FROM reconciled_line");
    while (read.Step())
        lines[std::uint32_t(read.Int(0))] = {read.Int(1), read.Int(2), read.Int(3), read.Int(4) != 0};
    if (read.Failed()) state.Forget();  // or the next report would take the half for the whole
    return lines;
}

bool DiffersFromStatement(const TargType& line) {
    const auto found = ReconciledLines().find(line.GetThisTarg());
    if (found == ReconciledLines().end()) return false;
    const journal::LineRow& row = LineReader::Values(line);
    const Reconciled& then = found->second;
    return line.GetCleared() != kReconciled || row[Line::Account] != then.account ||
           row[then.isAbroad ? Line::ForeignAmount : Line::Amount] != then.amount ||
           row[Line::Date] != then.date;
}

bool IsKind(std::int64_t name, NameTypeType kind) {
    const CName element{std::int32_t(name)};
    return element.IsValid() && element.GetType() == kind;
}

bool IsExpense(const CAccnt& account) {
    return account.IsValid() &&
           (account.GetType() == AccntTypeType::CostOfGoodsSold ||
            account.GetType() == AccntTypeType::Expense || account.GetType() == AccntTypeType::OtherExpense);
}

// How the memos of online payments begin.
std::vector<Util::TString> OnlinePrefixes() {
    std::vector<Util::TString> prefixes;
    for (const char* key : {"Prefix1", "Prefix2", "Prefix3"}) {
        const Util::TString prefix = UtilGetPrivateProfileString("OnlinePayments", key);
        if (!prefix.IsEmpty()) prefixes.push_back(prefix);
    }
    return prefixes;
}

bool IsOnlinePayment(const TargType& line, std::span<const Util::TString> prefixes) {
    return line.GetView() == TViewType::Payment && std::ranges::any_of(prefixes, [&](const auto& prefix) {
               const Util::TString start = line.GetMasterStrMemo().Left(std::int32_t(prefix.Length()));
               return Util::CompareStrings(start, prefix) == 0;
           });
}

bool PaysVendor(const TargType& line) {
    switch (line.GetView()) {
        case TViewType::Check:
        case TViewType::CardCharge:
        case TViewType::BillPayment:
        case TViewType::BillCardPayment:
            return IsKind(LineReader::Values(line)[Line::SourceName], NameTypeType::Vendor);
        default:
            return false;
    }
}

// By check and not marked as a card payment.
bool IsReportedPayment(const TargType& line) {
    const bool byCheck = line.GetView() == TViewType::Check || line.GetView() == TViewType::BillPayment;
    return byCheck && !journal::IsCardPayment(line.GetDocument());
}

}  // namespace

std::int64_t LastReconFilterProc(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    return KeepWhere(message, change, [&](const TargType& line) {
        return !IsReconciledBefore(line, list.Criteria().FourthTo);
    });
}

std::int64_t LastReconSmryFilterProc(TxListTag& /*list*/, TxListProcMsgTag message, TxListChange& change) {
    return KeepWhere(message, change, [](const TargType&) { return true; });
}

std::int64_t ReconDiscrepancyFilterProc(TxListTag& /*list*/, TxListProcMsgTag message, TxListChange& change) {
    return KeepWhere(message, change, DiffersFromStatement);
}

std::int64_t UnassignedJobExpensesFilterProc(TxListTag& /*list*/, TxListProcMsgTag message,
                                             TxListChange& change) {
    return KeepWhere(message, change, [](const TargType& line) {
        return IsExpense(line.GetAccount()) &&
               !IsKind(LineReader::Values(line)[Line::Name], NameTypeType::Customer);
    });
}

std::int64_t OnlineReceivedPmtFilterProc(TxListTag& /*list*/, TxListProcMsgTag message,
                                         TxListChange& change) {
    static std::vector<Util::TString> prefixes;  // read once for each list
    if (message == TxListProcMsgTag::Needs) prefixes = OnlinePrefixes();
    return KeepWhere(message, change, [](const TargType& line) { return IsOnlinePayment(line, prefixes); });
}

std::int64_t Included1099ChkDetailFilterProc(TxListTag& /*list*/, TxListProcMsgTag message,
                                             TxListChange& change) {
    return KeepWhere(message, change,
                     [](const TargType& line) { return PaysVendor(line) && IsReportedPayment(line); });
}

std::int64_t Excluded1099ChkDetailFilterProc(TxListTag& /*list*/, TxListProcMsgTag message,
                                             TxListChange& change) {
    return KeepWhere(message, change,
                     [](const TargType& line) { return PaysVendor(line) && !IsReportedPayment(line); });
}

// The reports of these filters do not exist in this edition: nothing belongs to them.
std::int64_t YtdDetailClientFilterProc(TxListTag&, TxListProcMsgTag, TxListChange&) { return 0; }
std::int64_t PayChangeClientFilterProc(TxListTag&, TxListProcMsgTag, TxListChange&) { return 0; }
std::int64_t StateRetirementClientFilterProc(TxListTag&, TxListProcMsgTag, TxListChange&) { return 0; }
void SetClientFilterProcReportType(std::uint32_t /*reportType*/) {}
