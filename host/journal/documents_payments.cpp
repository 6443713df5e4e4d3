// Received payments, payments of bills, and deposits, with what each settles.
#include "host/journal/documents.h"
#include "host/journal/internal/documentrules.h"

using journal::Entry;
using journal::kBlank;
using journal::Line;
using journal::LineRow;
using journal::Trans;

namespace {

// Too large for a signed 32-bit number, so the cast makes it negative, which is what marks a
// status as a refusal.
constexpr std::int32_t kTooMuch = std::int32_t(0x80041602);

// A document's source line with what is open on it, in cents and with the sign of the books:
// positive for invoices, negative for bills.
struct OpenDocument {
    std::uint32_t transaction, line;
    TViewType type;
    std::int64_t amount;
};

// Open source lines of a name's documents, oldest first; of these `only`, unless there are none. What the
// payment itself settled so far counts as open. A new one (0) has settled nothing yet.
std::vector<OpenDocument> ReadOpen(std::int32_t name, const char* types, std::uint32_t payment,
                                   const std::vector<std::uint32_t>& only = {}) {
    const std::string among = only.empty() ? "" : " AND trans_id IN (SELECT value FROM json_each(?3))";
    // Two sources are joined: the name's open lines, and the lines that this payment has already
    // settled. The second is needed when a payment is edited, since an invoice it paid in full has
    // nothing open. Its share is added back: an invoice of 100.00 with 0 open and 100.00 settled
    // by this payment is due with 100.00 again.
    const std::string sql = R"(
        SELECT l.trans_id, l.id, l.view, l.open_amount + iif(?2 = 0, 0, coalesce((SELECT sum(k.amount)
          FROM settlement k WHERE k.line_id = l.id AND k.other_trans = ?2), 0)) AS due
        FROM line l WHERE l.id IN (
            SELECT id FROM line WHERE open_amount <> 0 AND open_foreign IS NOT 0 AND line_no = 0 AND name_id = ?1)" +
                            among + " UNION SELECT line_id FROM settlement WHERE other_trans = ?2)" + among +
                            " AND due <> 0 AND l.view IN " + types + " ORDER BY l.date, l.trans_id";
    DBMgr::Statement read(sql, name, payment);
    // The third parameter stands in the text only when there is a selection, so it is bound only
    // then.
    if (!only.empty()) read.Bind(3, only);
    std::vector<OpenDocument> open;
    while (read.Step())
        open.push_back(
            {std::uint32_t(read.Int(0)), std::uint32_t(read.Int(1)), TViewType(read.Int(2)), read.Int(3)});
    return open;
}

BalType Sum(const BalType& a, const BalType& b) { return journal::Money(a.GetPennies() + b.GetPennies()); }

// The line by which a payment settles documents: the opposite of all else, on their account.
std::size_t AddSettlingLine(Entry& entry, std::int32_t account, std::int64_t amount) {
    LineRow line;
    line[Line::Account] = account;
    line[Line::Amount] = amount;
    // The settling line carries the same name as the source line, that of the customer or vendor.
    line[Line::Name] = entry.lines.front()[Line::Name];
    // Goes directly behind the source line, whatever other lines there are, so its index is 1.
    // Settlements refer to it by that index; lines behind it move one place on.
    entry.lines.insert(entry.lines.begin() + 1, std::move(line));
    return 1;
}

// Answers 0 when there is no such line.
std::int32_t AccountOfLine(std::uint32_t line) {
    DBMgr::Statement read("SELECT account_id FROM line WHERE id = ?", line);
    return read.Step() ? std::int32_t(read.Int(0)) : 0;
}

}  // namespace

// ---- Received payments

int CReceivedPayment::GetEditState() const {
    // A document that was never saved has the number 0 and is editable without the query being
    // run.
    DBMgr::Statement read("SELECT 1 FROM link WHERE type = 15 AND role = 1 AND line_trans = ?", GetNumber());
    return GetNumber() != 0 && read.Step() ? 2 : 0;
}

bool CReceivedPayment::IsEditable() const { return GetEditState() != 2; }
int CReceivedPayment::GetKind() const { return int(TViewType::Payment); }
// A blank is not the same as 0: an amount set to 0 ends the automatic calculation.
bool CReceivedPayment::GetIsAutoCalculateAmount() const { return EnteredAmount() == kBlank; }

// An amount that was set stands as it is; otherwise the amount is the sum of what the rows pay and
// follows each change to them.
BalType CReceivedPayment::GetAmount() const {
    if (!GetIsAutoCalculateAmount()) return journal::Money(EnteredAmount());
    BalType sum = journal::Money(0);
    for (const auto& row : rows) sum = Sum(sum, row->payment);
    return sum;
}

// 100.00 received with rows of 60.00 and 30.00 leaves 10.00. Without a set amount this is 0, as
// the amount is then the rows' own sum; a negative result means that too much was applied.
BalType CReceivedPayment::GetAvailable() const {
    BalType left = GetAmount();
    for (const auto& row : rows) left = Sum(left, -row->payment);
    return left;
}

// GetAmount and GetAvailable work out their sums at each call, so there is nothing stored to
// refresh.
void CReceivedPayment::RefreshTotals(bool /*all*/) {}

void CReceivedPayment::ReportError(std::int32_t code) {
    Util::Ops::Log(Util::Ops::kWarning, Util::Ops::kOrdinary, "Received payment: refused with %x", code);
}

std::int32_t CReceivedPayment::InvoicePaymentChanged(std::int32_t status, CInvoiceTxItem& /*row*/) {
    return status;
}

std::vector<std::unique_ptr<CInvoiceTxItem>>& CReceivedPayment::InvoiceRows(
    const std::vector<std::uint32_t>& only) {
    // While the name stays the same the rows are kept with the payments entered in them, and a
    // different selection is not read. A new name discards them all.
    if (rowsOf == GetName().GetRecNum()) return rows;
    rowsOf = GetName().GetRecNum();
    rows.clear();
    for (const OpenDocument& open : ReadOpen(rowsOf, "{invoice, statement charge}", GetNumber(), only)) {
        auto row = std::make_unique<CInvoiceTxItem>();
        row->transactionId = open.transaction;
        row->lineId = open.line;
        row->view = open.type;
        // For a saved payment this includes what the payment itself settled, while the row's
        // payment starts at 0 and has to be entered again.
        row->amountDue = journal::Money(open.amount);
        row->payment = row->firstAdjustment = row->secondAdjustment = journal::Money(0);
        row->owner = this;
        rows.push_back(std::move(row));
    }
    return rows;
}

// Turns the rows into one settling line for the whole amount and one settlement for each paid row.
// Checks come along the way; a negative status refuses the document as a whole, so a partly filled
// entry does no harm.
Util::Status CReceivedPayment::Compose(Entry& entry) {
    if (!IsEditable()) return Util::Status(-1, "The payment is part of a deposit and cannot be changed.");
    if (GetAvailable().IsNegative())
        return Util::Status(kTooMuch, "More was applied to invoices than was received.");
    // The usual account of invoices serves a payment that is applied to nothing. Once a row is
    // paid, the settling line has to be on that document's account; the last paid row decides.
    std::int32_t account = journal::UsualSource(journal::RuleOf(TViewType::Invoice)).GetRecNum();
    for (const auto& row : rows) {
        if (!row->payment.IsZero()) account = AccountOfLine(row->lineId);
    }
    // Takes the full amount, not just the applied part: 100.00 received with 60.00 and 30.00
    // applied gives a line of -100.00, of which 10.00 is not used by settlements.
    const std::size_t line = AddSettlingLine(entry, account, -GetAmount().GetPennies());
    for (const auto& row : rows) {
        // The check on the total above does not cover this: one row may exceed its invoice while
        // the sum is still within the amount received.
        if (row->payment > row->amountDue)
            return Util::Status(kTooMuch, "More was applied to an invoice than is due.");
        if (!row->payment.IsZero())
            entry.settlements.push_back({.type = LinkTypeType::Payment,
                                         .openLine = row->lineId,
                                         .byLine = line,
                                         .amount = row->payment.GetPennies()});
    }
    return Util::Status::GetSucceeded();
}

// ---- Payments of bills

std::int32_t CBillTxlItem::SetPayBillPayment(const BalType& amount, int /*allowOver*/) {
    // Both amounts are negative, so more than is due means smaller: with -100.00 due, -60.00 is
    // accepted, -120.00 and 60.00 are refused. 0 takes the row out of the payment. allowOver
    // changes nothing here.
    if (amount.IsPositive() || amount < amountDue) return kTooMuch;
    payment = amount;
    return 0;
}

std::int32_t CBillPaymentBase::SetAccountFromBill(const CAccnt& account, std::uint8_t /*unused*/) {
    // Used by Compose only while no row is paid; a paid bill brings its own account.
    payables = account;
    return 0;
}

std::int32_t CBillPaymentBase::SetToBePrinted(std::uint8_t print) {
    header[Trans::ToPrint] = print != 0;
    return 0;
}

std::int32_t CBillPaymentBase::SetOnline(std::uint8_t /*unused*/) { return 0; }

// Locks every open document of the vendor, not only those with a row, so the name must be set
// first. Stops at the first refusal, with info telling about that one; locks taken up to then are
// kept until CloseAll.
std::int32_t CBillPaymentBase::LockBills(LockReturnInfoType* info) {
    for (const OpenDocument& open : ReadOpen(GetName().GetRecNum(), "{bill, item receipt}", GetNumber())) {
        LockReturnInfoType answer;
        // The 0 stands for an unknown write count, so a bill that was changed since it was shown
        // is not refused.
        auto lock = TransLock::AcquireLock(answer, open.line, 0, open.transaction, open.type);
        if (info) *info = answer;
        if (!lock) return -1;
        locks.push_back(std::move(lock));
    }
    return 0;
}

CBillTxlItem* CBillPaymentBase::RowForBill(std::uint32_t billTransaction) {
    // A row handed out before is found again with its payment. Rows are held by pointer, so those
    // that callers have stay valid when more are added.
    const auto known =
        std::ranges::find_if(rows, [&](const auto& row) { return row->transactionId == billTransaction; });
    if (known != rows.end()) return known->get();
    for (const OpenDocument& open :
         ReadOpen(GetName().GetRecNum(), "{bill, item receipt}", GetNumber(), {billTransaction})) {
        // The payment starts at 0, and such a row counts for nothing in Check and Compose until an
        // amount is set.
        rows.push_back(std::make_unique<CBillTxlItem>(
            CBillTxlItem{open.transaction, open.line, journal::Money(open.amount), journal::Money(0)}));
        return rows.back().get();
    }
    return nullptr;
}

// Needs a name and at least one row with a payment.
std::int32_t CBillPaymentBase::Check() {
    const bool pays = std::ranges::any_of(rows, [](const auto& row) { return !row->payment.IsZero(); });
    return pays && GetName().IsValid() ? 0 : -1;
}

std::int32_t CBillPaymentBase::AssignNumber() {
    // A number that was entered, or assigned earlier, is kept.
    if (!header[journal::TransText::DocNumber].IsEmpty()) return 0;
    // The newest transactions are looked at first.
    DBMgr::Statement read(R"(
        SELECT t.doc_number FROM trans t CROSS JOIN line l ON l.trans_id = t.id AND l.line_no = 0 AND l.kind = 0
        WHERE t.view IN {checks} AND t.doc_number <> '' AND l.account_id = ? ORDER BY t.id DESC LIMIT 1)",
                          GetAccount().GetRecNum());
    // The next number follows the newest numbered check on the same account, so the account must
    // be set before; the first check gets 1. CROSS JOIN makes SQLite go through the transactions
    // outermost, so it can stop at the first match.
    return SetRefNumber(read.Step() ? IncrementDoc(read.Text(0), 1) : Util::TString("1"));
}

std::int32_t CBillPaymentBase::SaveAll(std::uint8_t /*unused*/, void* /*unusedToo*/) { return Save(); }

std::int32_t CBillPaymentBase::CloseAll() {
    // The bills' locks end first, then the document's own.
    locks.clear();
    return Close();
}

Util::Status CBillPaymentBase::Compose(Entry& entry) {
    const CAccnt usual = journal::UsualSource(journal::RuleOf(TViewType::Bill));
    std::int32_t account = (payables.IsValid() ? payables : usual).GetRecNum();
    std::int64_t paid = 0;
    for (const auto& row : rows) {
        if (row->payment.IsZero()) continue;
        // Payments are negative, so subtracting them gives a positive sum: -60.00 and -40.00 make
        // 100.00, which lowers the payables.
        paid -= row->payment.GetPennies();
        account = AccountOfLine(row->lineId);
    }
    const std::size_t line = AddSettlingLine(entry, account, paid);
    for (const auto& row : rows) {
        // The settlement keeps the negative sign of the bill's open amount, opposite to that of
        // the settling line.
        if (!row->payment.IsZero())
            entry.settlements.push_back({.type = LinkTypeType::BillPayment,
                                         .openLine = row->lineId,
                                         .byLine = line,
                                         .amount = row->payment.GetPennies()});
    }
    return Util::Status::GetSucceeded();
}

// ---- Deposits

bool CDepositTarget::Initialize(std::uint32_t lineId, TransLock* /*lock*/) {
    // On false the target keeps the line it had, 0 for a new one.
    if (!TargType::TargExists(lineId)) return false;
    line = lineId;
    return true;
}

std::int32_t CDeposit::AddTarget(CDepositTarget*& out) {
    // The document owns the target. The pointer stays valid when others are added, but the target
    // names no line until Initialize.
    out = targets.emplace_back(std::make_unique<CDepositTarget>()).get();
    return 0;
}

std::int32_t CDeposit::InitAccount() {
    // An account that was set before is not replaced; fails only when there is no usual one
    // either.
    if (!GetAccount().IsValid()) SetAccount(journal::UsualSource(journal::RuleOf(TViewType::Deposit)));
    return GetAccount().IsValid() ? 0 : -1;
}

// Shares its field with SetFees, so the later call of the two counts.
std::int32_t CDeposit::SetCalculatedFees(const BalType& amount) { return SetFees(amount); }

std::int32_t CDeposit::SetCashBack(const BalType& amount) {
    // Cash back and fees wait in rows of their own, so amount, account and memo can be set in any
    // order before saving.
    cashBack[Line::Amount] = journal::Cents(amount);
    return 0;
}

std::int32_t CDeposit::SetCashBackAccount(const CAccnt& account) {
    cashBack[Line::Account] = account.GetRecNum();
    return 0;
}

std::int32_t CDeposit::SetCashBackMemo(const Util::TString& memo) {
    cashBack[journal::LineText::Memo] = memo;
    return 0;
}

std::int32_t CDeposit::SetFees(const BalType& amount) {
    fees[Line::Amount] = journal::Cents(amount);
    return 0;
}

std::int32_t CDeposit::SetFeesAccount(const CAccnt& account) {
    fees[Line::Account] = account.GetRecNum();
    return 0;
}

std::int32_t CDeposit::SetFeesMemo(const Util::TString& memo) {
    fees[journal::LineText::Memo] = memo;
    return 0;
}

// Each line taken over leaves its account again; cash back and fees lower what reaches the bank.
Util::Status CDeposit::Compose(Entry& entry) {
    for (const auto& target : targets) {
        const TargType taken(target->line, TViewType::Any);
        // Asked again here because the payment may have been deleted after Initialize found it.
        if (!taken.HasData()) return Util::Status(-1, "A payment of this deposit no longer exists.");
        LineRow line;
        line[Line::Account] = taken.GetRec(TargType::Account);
        line[Line::Name] = taken.GetRec(TargType::Name);
        line[Line::PayMeth] = taken.GetRec(TargType::PayMeth);
        // A payment line of 100.00 is taken over as -100.00, which empties the account where it
        // was waiting.
        line[Line::Amount] = -taken.GetAmount().GetPennies();
        entry.settlements.push_back({.type = LinkTypeType::Deposited,
                                     .openLine = target->line,
                                     .byLine = entry.lines.size(),
                                     .amount = taken.GetAmount().GetPennies()});
        entry.lines.push_back(std::move(line));
    }
    for (const LineRow* part : {&cashBack, &fees}) {
        // Without an amount, or with 0, the part is left out even if its account or memo was set.
        // Both are added with their entered sign: 100.00 taken over, less 20.00 cash back and 3.00
        // fees, leaves 77.00 for the bank.
        if (journal::OrZero((*part)[Line::Amount]) != 0) entry.lines.push_back(*part);
    }
    return Util::Status::GetSucceeded();
}
