/*
 * Builds a report's audit trail and fills in its lines. The report's filter becomes criteria, a
 * first list finds the present transactions, and an audit query adds those found by their former
 * versions. Further lists then load the united ids into the trail, and deleted transactions and
 * sorting follow. The first list answers through AuditTrailIdsTxListProc into typesFound, which
 * FindPresent empties again. FillInAuditTrailLine works later, from the data that the row nodes
 * carry.
 */
#include "engine/audittrail/audittrail.h"

#include "engine/audittrail/audittrailreportdata.h"
#include "engine/report/makingreport.h"
#include "engine/report/questions.h"
#include "engine/report/txcolumns.h"
#include "engine/transactions/internal/detailnodes.h"
#include "engine/transactions/internal/fetchneeds.h"
#include "engine/transactions/internal/linecolumns.h"
#include "engine/transactions/internal/listchanges.h"
#include "engine/transactions/listcriteria.h"
#include "host/foundation/progress.h"
#include "host/journal/query.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"

namespace {

using AuditList = AuditTrailReportTransactionList;

void TellNotTrackedColumns(const ReportDefTag* report) {
    constexpr int kColumnsNotTracked = 2284;
    if (!report->hTransDict)
        return Util::Ops::Log(Util::Ops::kUnexpected, Util::Ops::kOrdinary, "Unexpected NULL pointer.");
    const auto isLost = [&](const TxColumn& column) {
        return (column.flags & txcolumns::kNoVersions) != 0 && IsColumnShown(report, column.position);
    };
    if (std::ranges::any_of(txcolumns::kTable, isLost)) OneTimeMessage(kColumnsNotTracked);
}

// The cast goes by number, so 1, 2 and 0 must agree with the enumerators of ReportType.
// FindAuditTransactions gets the same number as an int.
AuditTrailReportData::ReportType KindOf(const ReportDefTag* report) {
    const StandardReportType type = report->stdReportType;
    return AuditTrailReportData::ReportType(type == rpt::kClosingDateExceptions  ? 1
                                            : type == rpt::kVoidedDeletedSummary ? 2
                                                                                 : 0);
}

void IncludeEverything(TCritType& criteria) {
    criteria.detailLevel = 0;
    criteria.enteredOnly = true;
    criteria.anyPosting = true;
}

// A mask of 0 stands for any action. With deleted transactions shown, 0 can stay and a real choice
// gains the Deleted bit. Without them, 0 is written out as every bit but Deleted's, since 0 itself
// would let deletions in.
void SelectActions(const ReportDefTag* report, TCritType& criteria) {
    constexpr std::uint32_t kDeleted = 1u << unsigned(TActionType::Deleted);
    std::uint32_t& actions = criteria.crit.critAuditActions;
    if (report->bits.Has(RptBit::ShowDeletedTransactions)) {
        if (actions != 0) actions |= kDeleted;  // none chosen: any
    } else {
        actions = actions == 0 ? ~kDeleted : actions & ~kDeleted;
    }
}

// Must follow SetCritDates, whose From and To it replaces with the pair in the client data.
// AltFrom and AltTo are cleared so that no second range is left over. Other reports keep the
// report period.
void SetOwnDates(const ReportDefTag* report, TCritType& criteria) {
    const auto* client = dynamic_cast<const KDTReportClientData*>(report->clientObject.get());
    if (!client || !IsKDTVoidDeleteSummary(report)) return;
    criteria.From.Set(client->first);
    criteria.To.Set(client->second);
    criteria.AltFrom = criteria.AltTo = NullDate();
}

std::unique_ptr<TCritType> CriteriaOf(ReportDefTag* report) {
    std::unique_ptr<TCritType> criteria = EditToCrit(report->critEdit);
    IncludeEverything(*criteria);
    SelectActions(report, *criteria);
    SetCritDates(report, CritDateType::ReportPeriod, criteria.get());
    SetOwnDates(report, *criteria);
    criteria->SortKey1 = {TxSortKind::DateEntered};
    criteria->SortKey2 = {};
    SetNeeds(criteria.get(), {kDateField, kTransactionField});
    return criteria;
}

// Most filters ask for what all lines of a transaction have in common: then one line of each says enough.
bool IsTestedByOneLine(const TCritType& criteria) {
    using enum TxFact;
    // Both facts of a condition must be in this table. None is in it so that an unused orFact does
    // not spoil the condition: Date with None passes, Date with a fact outside the table fails. No
    // conditions at all gives true.
    constexpr TxFact kOfTheTransaction[] = {None, Type, Posting, LineKind, Date, ModDate, LastAction};
    const std::vector<TxCondition> conditions = TCritConditions(criteria);
    return std::ranges::all_of(conditions, [&](const TxCondition& condition) {
        return std::ranges::count(kOfTheTransaction, condition.fact) != 0 &&
               std::ranges::count(kOfTheTransaction, condition.orFact) != 0;
    });
}

// The present transactions that meet the filter, while they are being looked for.
std::map<std::uint32_t, TViewType> typesFound;

// Adds those whose former versions meet the filter.
bool FindFormerVersions(ReportDefTag* report, const TCritType& criteria, std::set<std::uint32_t>& ids) {
    // A report that opens empty runs no query; this counts as success and leaves ids as it was.
    if (OpensEmpty(report)) return true;
    const Util::Status found = FindAuditTransactions(criteria, int(KindOf(report)), ids);
    if (found.Succeeded()) return true;
    Util::Ops::Log(Util::Ops::kUnexpected, Util::Ops::kOrdinary, "Audit Trail query failed: %s",
                   found.Text());
    return false;
}

// Loads one batch through fresh criteria that name the ids. The filter that found them is not
// copied, because a transaction found by a former version need not meet it in its present state.
bool AddTransactions(ReportDefTag* report, AuditList& trail, std::vector<std::uint32_t> ids) {
    std::unique_ptr<TCritType> criteria = GetTCrit();
    IncludeEverything(*criteria);
    criteria->restrictToIds = true;
    criteria->transactionIds = std::move(ids);
    SetTCritForAllAxis(report, criteria.get());
    SetSortBy(report, criteria.get());
    SetTargetFetchNeedsForRptItemInTxListType(criteria.get());
    TxListTag* list = RptCreateTxList(report, criteria.get(), TransRptTxListProc, nullptr, nullptr, report,
                                      true, 0, nullptr);
    if (list) trail.AddTxList(list);
    return list != nullptr;
}

// The trail is read type by type; so each of its lists is read once.
std::vector<std::uint32_t> ByType(const std::set<std::uint32_t>& ids,
                                  std::map<std::uint32_t, TViewType> types) {
    std::map<TViewType, std::vector<std::uint32_t>> ofType;
    // An id known only from a former version is missing in types; the subscript then gives it the
    // zero TViewType. Example: ids 3, 5 and 8 with types 2, 1 and 2 come out as 5, 3, 8.
    for (const std::uint32_t id : ids) ofType[types[id]].push_back(id);
    std::vector<std::uint32_t> ordered;
    for (const auto& [type, its] : ofType) ordered.insert(ordered.end(), its.begin(), its.end());
    return ordered;
}

// False also when the user cancels.
bool AddAllTransactions(ReportDefTag* report, AuditList& trail, const std::vector<std::uint32_t>& ids) {
    // 1100 ids make lists of 512, 512 and 76. With exactly 512 the chunk is empty after the loop,
    // so no list without ids is made.
    constexpr std::size_t kAtOnce = 512;
    const MakingReport adding(std::uint32_t(ids.size()));
    std::vector<std::uint32_t> chunk;
    for (const std::uint32_t id : ids) {
        // The trail's own query reads former versions by these ids, so each is noted here besides
        // going into a list.
        trail.AddTransactionIdToFind(id);
        chunk.push_back(id);
        if (!Percent(1, false)) return false;
        if (chunk.size() == kAtOnce && !AddTransactions(report, trail, std::exchange(chunk, {})))
            return false;
    }
    return chunk.empty() || AddTransactions(report, trail, std::move(chunk));
}

// The present transactions that meet the filter. Null: they cannot be read, or the user cancels.
TxListTag* FindPresent(ReportDefTag* report, TCritType& criteria, std::map<std::uint32_t, TViewType>& types) {
    // Only the user's permitted types go into the criteria here, for former versions as well.
    constexpr std::uint8_t kAllLines = 0, kSourceLines = 1;
    const MakingReport looking;
    criteria.detailLevel = IsTestedByOneLine(criteria) ? kSourceLines : kAllLines;
    TxListTag* present = RptCreateTxList(report, &criteria, AuditTrailIdsTxListProc, nullptr, nullptr, report,
                                         false, 0, nullptr);
    // The caller goes on to search the former versions with these criteria, so the level must not
    // stay narrowed.
    criteria.detailLevel = kAllLines;
    // Taken out before the check for a cancel, so that the finds of an aborted run do not get into
    // the next trail.
    types = std::exchange(typesFound, {});
    return UserAborted() ? nullptr : present;
}

std::unique_ptr<AuditList> BuildTrail(ReportDefTag* report) {
    const std::unique_ptr<TCritType> criteria = CriteriaOf(report);
    std::map<std::uint32_t, TViewType> types;
    TxListTag* present = FindPresent(report, *criteria, types);
    if (!present) return nullptr;
    auto trail = std::make_unique<AuditList>(KindOf(report), present);
    // A set, since a transaction can meet the filter both now and in a former version but must be
    // loaded once.
    std::set<std::uint32_t> ids;
    for (const auto& [id, type] : types) ids.insert(id);
    if (!FindFormerVersions(report, *criteria, ids)) return nullptr;
    if (!AddAllTransactions(report, *trail, ByType(ids, std::move(types)))) return nullptr;
    const bool withDeleted = report->bits.Has(RptBit::ShowDeletedTransactions);
    if (!trail->QueryAndAddDeletedTransactions(withDeleted).Succeeded()) return nullptr;
    const MakingReport sorting(0, 0);
    return trail->SortTransactions() ? std::move(trail) : nullptr;
}

}  // namespace

std::int64_t AuditTrailIdsTxListProc(TxListTag& list, TxListProcMsgTag message, TxListChange& change) {
    static constexpr LineGathering kTransactions = {
        [](ReportDefTag*, const TxListChange& read) {
            // Several lines of one transaction write the same key and leave one entry. The answer
            // of Percent is ignored here; FindPresent asks UserAborted once the list is made.
            typesFound[read.newLine->GetMaster()] = read.newLine->GetView();
            Percent(0, false);
        },
        [](ReportDefTag*, TxListTag&, TxListProcMsgTag, const TxListChange&) { return false; },
        [](ReportDefTag*, TCritType&) {},
    };
    return GatherLines(kTransactions, list, message, change);
}

// Makes the whole trail, not just the check in its name; the notice about columns does not stop
// it. The main list is dropped even if no trail came about. The voided and deleted summary skips
// the comparison of versions.
bool CheckForNonTrackedFieldsInAuditTrailReports(ReportDefTag* report) {
    TellNotTrackedColumns(report);
    report->pAuditTrailList = BuildTrail(report);
    report->txLists[ReportDefTag::kMainList].reset();
    if (!report->pAuditTrailList) return false;
    // The rows name versions that lost lines, so this cannot wait for the columns.
    return report->stdReportType == rpt::kVoidedDeletedSummary || MarkChangedFields(report);
}

// Needs pAuditTrailList to be set. A repeated call with the same shown fields ends at once in the
// walk; other fields make it compare the versions anew.
bool MarkChangedFields(ReportDefTag* report) {
    // The lists are older than the columns; untold, they would fetch for these line by line.
    for (TxListTag* list : report->pAuditTrailList->GetTxLists())
        SetNeedsForShownColumns(report, &list->Criteria());
    AuditList::TxnDataChangedFlags shownFields;
    report->pAuditTrailList->BuildTxnDataChangedFlags(report, shownFields);
    return report->pAuditTrailList->WalkTxnAndSetTxnDataChangedFlags(shownFields);
}

std::unique_ptr<TransLine> FillInAuditTrailLine(TreeTAG* tree, TransFillTAG* fill) {
    const NodeTAG& node = tree->hReport->hRowAxis->nodes[fill->rowNode];
    if (node.bits.Has(NodeBit::NoCursor)) MakeUnselectable(tree, fill);
    auto* data = dynamic_cast<AuditTrailNodeData*>(node.value.pCustom.get());
    ReportTransactionLineItem* item = data ? data->GetLineItem(fill->lineOffset) : nullptr;
    if (!item) {
        Util::Ops::Log(Util::Ops::kUnexpected, Util::Ops::kOrdinary, "%s",
                       data ? "Unable to read audit trail line item data from our cache."
                            : "A report node marked as audit trail data did not include audit trail data.");
        return nullptr;
    }
    // The line has to be made before the release below, as item is a plain pointer to what data
    // holds.
    std::unique_ptr<TransLine> line = FillInTransLineWithTarg(tree, fill, *item, ShowTypeOf(tree, fill));
    data->ReleaseLineItem(fill->lineOffset);  // or a long trail would end up in memory
    return line;
}
