// The audit trail: who entered or changed which transactions, each with its former versions.
#include "engine/audittrail/audittrail.h"
#include "engine/audittrail/audittrailreportdata.h"
#include "engine/axes/internal/axishelp.h"
#include "engine/report/questions.h"
#include "engine/report/txdict.h"
#include "host/business/closingdate.h"
#include "host/foundation/platform.h"
#include "host/foundation/progress.h"
#include "host/shell/reporttypes.h"
#include "host/shell/users.h"

namespace {

// Heading of empty rows, of the rows of former versions and of the root's total. AddRevisions
// passes 0 in its place for the voided and deleted summary.
constexpr int kBlankTitle = 95;
using HeaderType = AuditTrailReportData::TransactionHeader;
using ChangedFlags = AuditTrailReportTransactionList::TxnDataChangedFlags;

TString AuditText(int id) { return GetIndStringC(HINSTANCE::Engine, 7200, id); }

// Returns the index of the new row in the tree's nodes. The parent is node 0 each time, so
// CreateAuditAxis has to allocate the root before it calls anything that adds a row.
NodeCount AddRow(NodeTreeTag* tree, const NodeHeading& title, const NodeHeading& total = 0) {
    return AllocTotalNode(tree, {.parent = 0, .kind = kTransactionNode, .title = title, .totalTitle = total});
}

// --- Closing date exceptions begin with the history of the closing date ---

TString HistoryLine(const ClosingDate& entry) {
    const TString date = entry.GetClosingDate();
    // An entry without a date takes a text of its own, with nothing behind it; otherwise the date
    // follows its text after a space.
    const TString change = date.IsEmpty() ? AuditText(185) : AuditText(184) + " " + date;
    TString user = entry.GetModUser();
    // An entry without a user still names someone: the substitute title goes in before the SDK
    // mark is added, so the mark never stands alone.
    if (user.IsEmpty()) user = NodeTitle(306);
    if (entry.GetIsSDKApp()) user += " " + NodeTitle(369);
    return Util::FormatText(AuditText(183).c_str(), change,
                            DateAndTimeToString(entry.GetClosingDateCreatedTimeStamp(), 2), user);
}

// Adds an empty row, the heading, one line for each entry and another empty row. With no history
// the heading itself says so, and no lines follow it.
void InsertClosingDateHistory(NodeTreeTag* tree) {
    constexpr int kHistory = 132, kNoHistory = 182;
    const ClosingDateHistoryList history = ClosingDateHistory::Read();
    AddRow(tree, 0, kBlankTitle);
    const NodeCount heading = AddRow(tree, AuditText(history.empty() ? kNoHistory : kHistory));
    for (const ClosingDate& entry : history) AllocInfoLine(tree, heading, HistoryLine(entry));
    AddRow(tree, 0, kBlankTitle);
}

// --- Transactions ---

TString AuditTransactionTitle(AuditTrailReportTransaction& transaction) {
    TString title = Util::FormatText("%s %s", GetTransactionTypeName(transaction.GetTransactionType()),
                                     transaction.GetDocument());
    // Without a document number the pattern leaves a space at the end, as in "Invoice ", which is
    // cut off here.
    title.Trim();
    return title;
}

// The version before had lines that this one has no more.
void AddDeletedLinesNote(NodeTreeTag* tree, unsigned transaction, int revision) {
    constexpr int kOneLine = 197, kSeveralLines = 198;
    constexpr unsigned kNoteIndent = 5;
    ChangedFlags changes;
    // The flags are kept by transaction and revision, and revision 0 stands for the transaction as
    // it is now. Without a record, or with no lines removed, the tree stays as it was.
    if (!tree->hReport->pAuditTrailList->FindKeyedRecord(transaction, revision, 0, changes)) return;
    if (!changes.linesRemoved) return;
    // One removed line takes the first text, two or more the second.
    const TString pattern = AuditText(changes.removedLines < 2 ? kOneLine : kSeveralLines);
    const NodeCount row = AddRow(tree, 0);
    tree->nodes[row].subLevel = 1;
    const NodeCount note = AllocInfoLine(tree, row, Util::FormatText(pattern.c_str(), changes.removedLines));
    // The node is looked up by its index after both rows exist, because adding a node may move the
    // others.
    tree->nodes[note].level = kNoteIndent;
}

// The former versions of a transaction, newest first, and an empty row behind them
void AddRevisions(NodeTreeTag* tree, unsigned transaction) {
    ReportDefTag* report = tree->hReport;
    AuditTrailReportTransactionList* audit = report->pAuditTrailList.get();
    const bool summary = report->stdReportType == rpt::kVoidedDeletedSummary;
    const int blank = summary ? 0 : kBlankTitle;
    // The note on the current version comes before the first former version; in the loop each
    // version's own note follows its row.
    AddDeletedLinesNote(tree, transaction, 0);

    HeaderType version;
    bool found = audit->GetLatestRevision(transaction, version);
    while (found) {
        // Kept apart from the record, because the search for the version before overwrites it at
        // the end of the round.
        const int revision = version.revisionNum;
        const NodeCount row = AddRow(tree, blank);
        NodeTAG& node = tree->nodes[row];
        // The node holds only the key of the version and a plain pointer to the report's list, so
        // the list must live as long as the nodes are read.
        node.value.pCustom = std::make_shared<AuditTrailNodeData>(transaction, revision, audit);
        node.bits.Set(NodeBit::NoCursor);
        node.bits2.Set(NodeBit2::OwnRecord);
        // The summary shows one line for a version. Elsewhere it is one more than the item
        // targets: 3 targets give 4 lines.
        node.txCount = summary ? 1 : version.numItemTargets + 1;
        AddDeletedLinesNote(tree, transaction, revision);
        // One kind of summary stops after the latest version; the other reports go back until no
        // earlier one is found. The reference to the node must not be used after the note above,
        // which may have added rows.
        found = !IsKDTVoidDeleteSummary(report) && audit->GetPreviousRevision(transaction, revision, version);
    }
    AddRow(tree, blank);
}

// The position is the transaction's place in the audit list, as the groups give it. Its own node
// is filled by that position, while the former versions are looked up by transaction id.
void AddTransaction(NodeTreeTag* tree, unsigned position) {
    AuditTrailReportTransactionList* audit = tree->hReport->pAuditTrailList.get();
    AuditTrailReportTransaction* transaction = audit->GetTransaction(position);
    const bool summary = tree->hReport->stdReportType == rpt::kVoidedDeletedSummary;
    const NodeCount row = AddRow(tree, AuditTransactionTitle(*transaction));
    NodeTAG& node = tree->nodes[row];
    node.level = node.subLevel = 2;
    node.value.pCustom = std::make_shared<AuditTrailNodeData>(audit, position);
    // A deleted transaction takes no cursor, except in the voided and deleted summary.
    node.bits.Set(NodeBit::NoCursor, transaction->IsDeleted() && !summary);
    node.bits2.Set(NodeBit2::OwnRecord);
    node.txCount = summary ? 1 : transaction->GetLineItemCount();
    AddRevisions(tree, transaction->GetTransactionId());
}

// The heading of a user's transactions; none: the report leaves that user out.
std::optional<TString> GroupTitle(const ReportDefTag* report, const TString& user) {
    if (!IsKDTVoidDeleteSummary(report)) {
        TString title = Util::FormatText(NodeTitle(480).c_str(), user);
        title.Trim();
        return title;
    }
    const TString current = GetPffFormatWZUserName(GetCurrentUserID(), 1);
    // In this summary only the current user's group gets a heading; for other users the empty
    // result makes CreateAuditAxis pass over the whole group.
    if (Util::CompareStrings(user, current) != 0) return std::nullopt;
    // The cast checks nothing: a report of this kind must carry KDTReportClientData as its client
    // object.
    const auto* session = static_cast<const KDTReportClientData*>(report->clientObject.get());
    return NodeTitle(session->third ? 481 : 482);
}

}  // namespace

// Returns true when the tree is complete or only its root was wanted, and false when the report
// can't be made or the user stops it. The rows made up to then stay in the tree.
bool CreateAuditAxis(NodeTreeTag* tree, const AxisDefTag*) {
    ReportDefTag* report = tree->hReport;
    const NodeCount root = AllocTotalNode(
        tree, {.kind = kTransactionsRootNode, .totalTitle = kBlankTitle, .flip = NodeFlipType::Never});
    tree->nodes[root].bits = {NodeBit::NoCursor, NodeBit::NoOpeningBalance, NodeBit::NoTotals};
    // Stands before the check of the audit list, so that a report opened for customizing gets its
    // root even without a list.
    if (report->bits.Has(RptBit::CustomizeOnOpen) || report->critEdit.rootOnly) return true;
    if (!CheckForNonTrackedFieldsInAuditTrailReports(report) || !report->pAuditTrailList) return false;

    if (report->stdReportType == rpt::kClosingDateExceptions) InsertClosingDateHistory(tree);
    Working progress(HINSTANCE::Engine, report->pAuditTrailList->GetTransactionCount(), texts::kProgress, 1,
                     kProgressCancel);
    constexpr std::size_t kUsualRows = 3;  // of a transaction: itself, a former version, an empty one
    // An estimate to save regrowth, not a limit: 1,000 transactions reserve 3,000 rows, while user
    // headings, notes and further versions come on top.
    Util::ReserveToFill(tree->nodes, kUsualRows * report->pAuditTrailList->GetTransactionCount());
    const auto groups = report->pAuditTrailList->CreateGroupIterator();
    while (groups->HasNext()) {
        const auto& group = groups->GetNext();
        const auto title = GroupTitle(report, group.userName);
        if (!title) continue;
        AddRow(tree, *title);
        for (const unsigned position : group.positions) {
            AddTransaction(tree, position);
            // One step for each transaction, to match the count given to the progress above.
            // Transactions of groups passed over are not counted.
            if (!Percent(1, false)) return false;
        }
    }
    return true;
}
