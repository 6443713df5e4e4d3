// Checks, transfers, journal entries, builds and opening balances; locks on transactions; and changes without
// a document: voiding, deleting, clearing.
#include "host/journal/change.h"
#include "host/journal/documents.h"
#include "host/journal/internal/changes.h"
#include "host/journal/internal/documentrules.h"

using journal::Entry;
using journal::kOnePiece;
using journal::Line;
using journal::LineRow;
using journal::LineText;
using journal::Trans;

// ---- Checks

std::int32_t CCheck::SetOnline(std::uint8_t /*unused*/) { return 0; }

// A nonzero byte of whatever value is stored as 1, so the header column holds only 0 or 1.
std::int32_t CCheck::SetToBePrinted(std::uint8_t print) {
    header[Trans::ToPrint] = print != 0;
    return 0;
}

// Only the account decides here; amount, payee and lines are not looked at.
std::int32_t CCheck::Check() { return GetAccount().IsValid() ? 0 : -1; }
std::int32_t CLiabilityCheck::SetOnline(std::uint8_t /*unused*/) { return 0; }

std::int32_t CLiabilityCheck::SetToBePrinted(std::uint8_t print) {
    header[Trans::ToPrint] = print != 0;
    return 0;
}

std::int32_t CLiabilityCheck::AddLiabilityLine(CDocLine*& out) { return AddItemLine(out); }
std::int32_t CLiabilityCheck::SetTime(const std::uint32_t* /*time*/) { return 0; }

// ---- Transfers and journal entries

std::int32_t CTransfer::SetToAccount(const CAccnt& account) {
    // Kept apart from the header until Compose turns it into a line. The giving account, in
    // contrast, is the document's own account.
    toAccount = account;
    return 0;
}

std::int32_t CTransfer::SetFromAccount(const CAccnt& account) { return SetAccount(account); }

Util::Status CTransfer::Compose(Entry& entry) {
    LineRow to;
    to[Line::Account] = toAccount.GetRecNum();
    to[Line::Amount] = journal::OrZero(EnteredAmount());
    entry.lines.push_back(std::move(to));
    return Util::Status::GetSucceeded();
}

std::int32_t CGeneralJournal::AddJournalLine(CDocLine*& out) { return AddItemLine(out); }

Util::Status CGeneralJournal::Compose(Entry& entry) {
    LineRow& source = entry.lines.front();
    // An entry without an account of its own gives up its source line, and the first journal line
    // moves to the front in its place: a source without account and lines of 100, -60 and -40
    // leave three lines, led by 100. With no other line the source stays, because an entry needs a
    // line at the front.
    if (source[Line::Account] == 0 && entry.lines.size() > 1)
        entry.lines.erase(entry.lines.begin());
    else
        source[Line::Amount] = journal::OrZero(source[Line::Amount]);
    // By now the front line is either the first journal line as entered or the document's own
    // line, whose blank amount has become 0.
    return Util::Status::GetSucceeded();
}

std::int32_t CInventoryTransfer::SetFirstSite(const CSite& site) {
    firstSite = site;
    return 0;
}

std::int32_t CInventoryTransfer::SetSecondSite(const CSite& site) {
    secondSite = site;
    return 0;
}

// Every line leaves the first site and arrives at the second; its worth stays where it is.
Util::Status CInventoryTransfer::Compose(Entry& entry) {
    // Comes before the loop, so a refusal leaves the entered lines as they were.
    if (!firstSite.IsValid() || !secondSite.IsValid() || firstSite == secondSite)
        return Util::Status(-1, "The transfer needs two different sites.");
    const std::size_t entered = entry.lines.size();
    for (std::size_t i = 1; i < entered; ++i) {
        LineRow& from = entry.lines[i];
        // The sign of the entered quantity does not matter: 5 and -5 both move 5 from the first
        // site to the second, and a blank moves 0.
        const std::int64_t quantity = std::abs(journal::OrZero(from[Line::Quantity]));
        from[Line::Amount] = 0;
        from[Line::Quantity] = -quantity;
        PutAt(firstSite, from);
        // Copied only after the leaving line is complete, so both sides agree in all but site,
        // quantity and id. The append below may move the vector's storage, so the reference to the
        // leaving line must not be used after it.
        LineRow to = from;
        // The arriving line is a line of its own and must not carry the id of the one that leaves;
        // 0 is the id of a line not yet saved.
        to[Line::Id] = 0;
        to[Line::Quantity] = quantity;
        PutAt(secondSite, to);
        entry.lines.push_back(std::move(to));
    }
    for (const journal::NumberedPieces& pieces : std::vector(entry.numbers))
        entry.numbers.emplace_back(pieces).line += entered - 1;
    return Util::Status::GetSucceeded();
}

// The parts leave at their usual cost until the costing has seen them.
Util::Status CBuildAssembly::Compose(Entry& entry) {
    constexpr std::int64_t kUnitsOfACent = 100'000'000;
    const CItem assembly{std::int32_t(entry.lines.front()[Line::Item])};
    const std::int64_t built = journal::OrZero(entry.lines.front()[Line::Quantity]);
    // A blank quantity counts as 0 and is refused like a negative one.
    if (assembly.GetType() != ItemTypeType::Assembly || built <= 0)
        return Util::Status(-1, "The build needs an assembly and a quantity.");
    entry.lines.front()[Line::Account] = assembly.GetAssetAccnt().GetRecNum();
    DBMgr::Statement read("SELECT item_id, quantity FROM assembly_part WHERE assembly_id = ?",
                          assembly.GetRecNum());
    while (read.Step()) {
        const CItem part{std::int32_t(read.Int(0))};
        LineRow line;
        line[Line::Item] = part.GetRecNum();
        // Parts that are kept in stock leave their asset account; others, such as services, go to
        // their cost account.
        line[Line::Account] =
            (part.IsInventoryOrAssembly() ? part.GetAssetAccnt() : part.GetCogsAccnt()).GetRecNum();
        // Both factors count in kOnePiece, so it is divided out once: 2 pieces per assembly and 5
        // built give -10 pieces. The amount below takes its negative sign from this quantity.
        line[Line::Quantity] = -journal::Scale(read.Int(1), built, kOnePiece);
        line[Line::Amount] =
            journal::Scale(line[Line::Quantity], part.GetUnitCost().GetUnits(), kUnitsOfACent);
        // The parts are taken from the site and bin where the assembly is built.
        for (const Line place : {Line::Site, Line::Bin}) line[place] = entry.lines.front()[place];
        entry.lines.push_back(std::move(line));
    }
    // An error while reading ends the loop just as the last part does. Without this question a
    // build could be stored with some of its parts left out.
    return read.Failed() ? Util::Status::GetFailed() : Util::Status::GetSucceeded();
}

// Hides the two-argument Create of the template; the edit tag has no influence on the new
// document.
std::int32_t CBeginBal::Create(TEditTag* /*edit*/, TXNConfirm* confirm, CBeginBal*& out) {
    return TDocument::Create(confirm, out);
}

std::int32_t CBeginBal::SetFirstDate(DateType32 /*date*/) { return 0; }
std::int32_t CBeginBal::SetSecondDate(DateType32 /*date*/) { return 0; }
std::int32_t CBeginBal::SetA(std::uint8_t /*value*/) { return 0; }
std::int32_t CBeginBal::SetB(std::uint8_t /*value*/) { return 0; }
std::int32_t CBeginBal::SetC(std::uint8_t /*value*/) { return 0; }
std::int32_t CBeginBal::D() { return 0; }
std::int32_t CBeginBal::E() { return 0; }

// ---- Locks

namespace {

constexpr int kTransactionFeature = 48;

// This program's own locks: several windows may hold the same transaction.
std::map<std::uint32_t, std::weak_ptr<CFeatureLock>>& HeldLocks() {
    // Weak pointers, so the map itself keeps no lock alive. An entry whose lock has ended stays
    // behind, and its lock() then gives null.
    static std::map<std::uint32_t, std::weak_ptr<CFeatureLock>> locks;
    return locks;
}

// Answers 0 when the transaction can be locked. A writeCount of 0 means that the caller has none
// to compare, and only deletion is noticed; a caller who read version 4 where the table now has 5
// gets kChanged.
std::int32_t StateOf(std::uint32_t transaction, std::uint32_t writeCount) {
    constexpr std::int32_t kChanged = 2, kDeleted = 5;
    DBMgr::Statement read("SELECT write_count FROM trans WHERE id = ?", transaction);
    if (!read.Step()) return kDeleted;
    return writeCount != 0 && std::uint32_t(read.Int(0)) != writeCount ? kChanged : 0;
}

}  // namespace

std::unique_ptr<TransLock> TransLock::AcquireLock(LockReturnInfoType& info, std::uint32_t lineId,
                                                  std::uint32_t writeCount, std::uint32_t transactionId,
                                                  TViewType /*type*/) {
    constexpr std::int32_t kHeld = 3;
    // Callers may know only a line; its transaction is then looked up.
    const std::uint32_t transaction =
        transactionId ? transactionId : TargType(lineId, TViewType::Any).GetMaster();
    info = LockReturnInfoType();
    // Asked even when this program already holds the lock, since another of its windows may have
    // saved in the meantime.
    info.status = StateOf(transaction, writeCount);
    if (info.status != 0) return nullptr;
    auto lock = std::make_unique<TransLock>();
    // A lock that is still held here is shared. Asking for a second one is left to the case that
    // none is alive.
    lock->held = HeldLocks()[transaction].lock();
    if (!lock->held) {
        lock->held = std::make_shared<CFeatureLock>();
        if (!lock->held->AcquireLock(kTransactionFeature, std::int32_t(transaction), info.userName)) {
            info.status = kHeld;
            return nullptr;
        }
        // Entered only after success, so a refused lock is never found by a later caller.
        HeldLocks()[transaction] = lock->held;
    }
    return lock;
}

// Gives up this holder's share only. The feature lock lives on while another window has the same
// transaction, and calling this again does no harm.
std::int32_t TransLock::Close() {
    held.reset();
    return 0;
}

// ---- Changes outside of documents

void PostMUTargChanged(std::uint32_t transactionId, TViewType type) {
    journal::TellChange(transactionId, type, TActionType::Changed);
}

void PostMUTargDeleted(std::uint32_t transactionId, TViewType type) {
    journal::TellChange(transactionId, type, TActionType::Deleted);
}

// The transaction stays with its lines, accounts and names, but its amounts and quantities become
// 0. Blank columns stay blank, so that a line without a quantity does not get one.
Util::Status VoidTransaction(std::uint32_t id) {
    Entry entry;
    if (!journal::ReadEntry(id, entry)) return Util::Status::GetInvalidArg();
    for (LineRow& line : entry.lines) {
        for (const Line column : {Line::Amount, Line::ForeignAmount, Line::Quantity}) {
            if (line[column] != journal::kBlank) line[column] = 0;
        }
    }
    Util::TString& memo = entry.lines.front()[LineText::Memo];
    memo = Util::TString("VOID: ") + memo;
    // With all amounts at 0 there is nothing left to settle other documents with.
    entry.settlements.clear();
    return journal::Save(entry, TActionType::Voided);
}

Util::Status DeleteTransaction(std::uint32_t id) { return journal::Delete(id); }

Util::Status SetLineCleared(std::uint32_t lineId, char state, DateType32 reconciled) {
    const TargType line(lineId, TViewType::Any);
    if (!line.HasData()) return Util::Status::GetInvalidArg();
    return StoreChange([&] {
        // Comes before the UPDATE, while the table still has the line in its old state.
        journal::RememberLines({line.GetMaster()});
        // Only a reconciled line has a date; setting it back to cleared or open empties the
        // column.
        DBMgr::Statement("UPDATE line SET cleared = ?, reconcile_date = ? WHERE id = ?", state,
                         state == kReconciled ? reconciled : DateType32(), lineId)
            .RunInTransaction();
        // The copy from an earlier reconciliation goes first, so a line that is reconciled again
        // is kept as it is now. The copy is made after the UPDATE and so has the new state and
        // date.
        if (state == kReconciled) {
            DBMgr::Statement("DELETE FROM reconciled_line WHERE line_id = ?", lineId).RunInTransaction();
            journal::RememberReconciledLines(lineId);
        }
        journal::CountLineChange();
        journal::NoteChange(line.GetMaster(), line.GetView(), TActionType::Changed);
        return true;
    });
}
