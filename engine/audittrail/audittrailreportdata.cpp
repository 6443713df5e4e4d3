/*
 * Reads the stored versions of transactions from the audit tables and answers questions about them
 * from memory. Ids are gathered first; DoQuery then reads their headers and after these their
 * lines, in batches that the user can cancel. Each row goes through RecordRow to AddHeaderRow or
 * AddLineItemRow, which fill versions and lines. The getters look only there, so they find nothing
 * before DoQuery has run. GetDeletionTransactionIds stands apart: it runs a query of its own and
 * keeps nothing.
 */
#include "engine/audittrail/audittrailreportdata.h"

#include "engine/audittrail/auditqueryrows.h"
#include "engine/report/makingreport.h"
#include "host/foundation/progress.h"
#include "host/shell/users.h"

namespace {

using Header = AuditTrailReportData::TransactionHeader;
using Line = AuditTrailReportData::TransactionLineItem;

constexpr std::uint32_t kHeaderTable = AuditHeaderQueryRow::kTable,
                        kLineTable = AuditLineItemQueryRow::kTable;
constexpr int kAnd = 2, kInList = 4, kEqual = 6, kFrom = 10, kUpTo = 11;  // operators of a query

// Turns every result row into a record and hands it to the report's data.
template <class Row>
class RecordRow : public Row {
public:
    using Receiver = std::function<void(typename Row::Record)>;
    explicit RecordRow(Receiver receiver) : Row(Row::RecordFields()), receive(std::move(receiver)) {}
    Util::Status ProcessRow() override {
        receive(this->GetRecord());
        return {};
    }

private:
    Receiver receive;
};
using HeaderRow = RecordRow<AuditHeaderQueryRow>;
using LineRow = RecordRow<AuditLineItemQueryRow>;

// The column that marks the versions which a report shows.
std::uint32_t MarkOf(AuditTrailReportData::ReportType type) {
    // Only the closing exceptions have a mark of their own; the deletion summary shares the
    // general one.
    constexpr std::uint32_t kAuditData = 705, kClosingException = 714;
    return type == AuditTrailReportData::kClosingExceptions ? kClosingException : kAuditData;
}

// A transaction's rows come together: a deletion first, then the versions, newest first.
constexpr QuerySortKey kHeaderOrder[] = {{FieldOf(kHeaderTable, 1786), DQE::SortDir::Ascending},
                                         {FieldOf(kHeaderTable, 727), DQE::SortDir::Descending},
                                         {FieldOf(kHeaderTable, 1357), DQE::SortDir::Descending}};
// Lines are stored by key, so lookups do not depend on this order, unlike those of the headers.
constexpr QuerySortKey kLineOrder[] = {{FieldOf(kLineTable, 1786), DQE::SortDir::Ascending},
                                       {FieldOf(kLineTable, 1357), DQE::SortDir::Descending},
                                       {FieldOf(kLineTable, 1678), DQE::SortDir::Ascending}};

// The ids in batches, with the user's progress box between them.
class IdBatches : public QueryFilter {
public:
    IdBatches(AuditTrailReportData::ReportType reportType, std::uint32_t auditTable,
              const std::vector<unsigned>& all)
        : type(reportType), table(auditTable), ids(all) {}

    // Reports the batch just read, then says whether another follows. If batches held 300 ids,
    // 1000 ids would report 0, 300, 300, 300 and 100. False means either finished or cancelled;
    // WasCancelled tells which.
    bool HasMore() override {
        cancelled = !Percent(std::uint32_t(next - batchStart), false);
        return !cancelled && next < ids.size();
    }

    Util::Status Apply(DQEWrapper& query) override {
        constexpr std::uint32_t kTransaction = 1786, kPlace = 1678;
        // The start is kept for the next HasMore, which reports the difference. An id that the
        // clause does not accept stays at next and opens the following batch.
        batchStart = next;
        TransactionIdInClause batch;
        while (next < ids.size() && batch.Add(ids[next])) ++next;
        // SetStatement returns a number for the condition it made, and each later part is joined
        // to that by kAnd.
        std::int32_t condition = query.SetStatement(FieldOf(table, kTransaction), kInList, batch.GetText());
        condition = query.SetStatement(condition, kAnd,
                                       query.SetStatement(FieldOf(table, MarkOf(type)), kEqual, true));
        if (type == AuditTrailReportData::kDeletionSummary &&
            table == kLineTable) {  // shows first lines only
            const std::int32_t firstLine = query.SetStatement(FieldOf(table, kPlace), kEqual, 0u);
            query.SetStatement(condition, kAnd, firstLine);
        }
        return {};
    }

    bool WasCancelled() const { return cancelled; }

private:
    const AuditTrailReportData::ReportType type;
    const std::uint32_t table;
    // Borrowed, so the vector must outlive the query and must not change meanwhile.
    const std::vector<unsigned>& ids;
    std::size_t next = 0, batchStart = 0;
    bool cancelled = false;
};

// Read row by row, not through ProcessRow.
class DeletionRow : public AuditHeaderQueryRow {
public:
    DeletionRow() : AuditHeaderQueryRow(std::array{FieldOf(kHeaderTable, 1786)}) {}
    Util::Status ProcessRow() override { return Util::Status::GetFailed(); }
};

class DeletionFilter : public QueryFilter {
public:
    DeletionFilter(AuditTrailReportData::ReportType reportType,
                   const AuditTrailReportData::DeletionDates& wanted)
        : type(reportType), dates(wanted) {}

    // True once: the conditions fit into a single query.
    bool HasMore() override { return std::exchange(pending, false); }

    Util::Status Apply(DQEWrapper& query) override {
        constexpr std::uint32_t kIsDeletion = 727, kDeletedAt = 395, kDate = 1784;
        std::int32_t condition = query.SetStatement(FieldOf(kHeaderTable, kIsDeletion), kEqual, true);
        const auto also = [&](std::uint32_t column, int op, auto value) {
            condition = query.SetStatement(condition, kAnd,
                                           query.SetStatement(FieldOf(kHeaderTable, column), op, value));
        };
        // A date that is zero or not legal leaves its side of the range open.
        const auto isSet = [](DateType32 date) { return !date.IsZero() && LegalDate(date); };
        // The deletion summary takes deletions whether or not they carry the mark.
        if (type != AuditTrailReportData::kDeletionSummary) also(MarkOf(type), kEqual, true);
        if (isSet(dates.deletedFrom)) also(kDeletedAt, kFrom, DateToDateAndTime(dates.deletedFrom, 0, 0, 0));
        // The column holds a time as well, so the range runs to the last second of the day; a
        // deletion at 17:20 on the last day still counts.
        if (isSet(dates.deletedTo)) also(kDeletedAt, kUpTo, DateToDateAndTime(dates.deletedTo, 23, 59, 59));
        if (isSet(dates.datedFrom)) also(kDate, kFrom, dates.datedFrom);
        if (isSet(dates.datedTo)) also(kDate, kUpTo, dates.datedTo);
        return {};
    }

private:
    const AuditTrailReportData::ReportType type;
    const AuditTrailReportData::DeletionDates dates;
    bool pending = true;
};

}  // namespace

// Users who are still active, and those found in neither lookup, keep the name stored with the
// version. Otherwise the name of the deleted user is taken and marked, first as external
// accountant if that applies, then as deleted. A mark that the name already contains is not added
// again.
TString AuditUserName(unsigned short user, const TString& nameOfVersion) {
    constexpr int kActive = 1, kDeletedToo = 2, kUserMarks = 6050, kExternalAccountant = 85, kDeleted = 95;
    if (!WZGetUserName(user, kActive).IsEmpty()) return nameOfVersion;
    TString name = WZGetUserName(user, kDeletedToo);
    const auto mark = [&](int id) {
        const TString text = GetWZWinString(kUserMarks, id);
        if (Util::FindString(name, text, 0, Util::CaseSensitivity::Exact) == Util::npos) name += text;
    };
    if (name.IsEmpty()) return nameOfVersion;
    if (WZGetDeletedUserIsExternalAccountant(user)) mark(kExternalAccountant);
    mark(kDeleted);
    return name;
}

AuditTrailReportData::AuditTrailReportData(ReportType type) : reportType(type) {}
AuditTrailReportData::~AuditTrailReportData() = default;

// Duplicates are not filtered out: an id that fell into two batches would get its versions stored
// twice.
void AuditTrailReportData::AddTransactionIdToFind(unsigned id) { idsToFind.push_back(id); }

Util::Status AuditTrailReportData::DoQuery() {
    constexpr std::int32_t kNoTransaction = -6030;
    DBMgr::DMTransactionHelper view(DBMgr::DBManager::GetActiveFileMgr());
    DBMgr::DMTransaction* transaction = view.GetTransaction();
    if (!transaction || !transaction->ContinueTrans()) {
        const Util::Status failed(kNoTransaction, "Unknown DB transaction failure");
        Util::LocalOps::ReportStatus(failed);
        return failed;
    }
    // Twice the number of ids, because each passes through once for the headers and once for the
    // lines.
    const MakingReport progress(std::uint32_t(2 * idsToFind.size()));
    const auto read = [&](QueryRow& row, std::uint32_t table, std::span<const QuerySortKey> order) {
        IdBatches batches(reportType, table, idsToFind);
        const Util::Status status = Query(row, order, &batches, transaction).RunMultiQuery();
        // A cancelled run ends with a good status, so it is turned into an incomplete one here. A
        // real failure keeps its own status.
        return status && batches.WasCancelled() ? Util::Status::GetIncomplete() : status;
    };
    HeaderRow headerRow([this](Header header) { AddHeaderRow(std::move(header)); });
    LineRow lineRow([this](Line line) { AddLineItemRow(std::move(line)); });
    const Util::Status status = read(headerRow, kHeaderTable, kHeaderOrder);
    return status ? read(lineRow, kLineTable, kLineOrder) : status;
}

// Appends to ids without clearing it. The same row object is refilled at each step, so its id is
// taken before moving on.
Util::Status AuditTrailReportData::GetDeletionTransactionIds(const DeletionDates& dates,
                                                             std::vector<unsigned>& ids) const {
    constexpr QuerySortKey kByNumber[] = {{FieldOf(kHeaderTable, 1776), DQE::SortDir::Ascending}};
    DeletionRow row;
    DeletionFilter filter(reportType, dates);
    Query query(row, kByNumber, &filter, nullptr);
    const Util::Status status = query.RunQuery();
    for (bool found = status && query.FirstRow(); found; found = query.NextRow())
        ids.push_back(row.GetTransactionId());
    return status;
}

void AuditTrailReportData::AddHeaderRow(TransactionHeader header) {
    header.modUserName = AuditUserName(header.modUserId, header.modUserName);
    // An empty name means that nobody is recorded as deleting; looking up deleteUserId could put a
    // name there.
    if (!header.deleteUserName.IsEmpty())
        header.deleteUserName = AuditUserName(header.deleteUserId, header.deleteUserName);
    std::vector<TransactionHeader>& known = versions[header.transactionId];
    // Relies on kHeaderOrder: a deletion comes as the first row of its transaction, so testing
    // that row is enough and the id is noted once.
    if (known.empty() && header.isDeletion) deletedIds.push_back(header.transactionId);
    known.push_back(std::move(header));
}

void AuditTrailReportData::AddLineItemRow(TransactionLineItem item) {
    // The keys are read before the item is moved from. A second row for the same line would
    // replace the first.
    lines[{item.transactionId, item.revisionNum}][item.targetLineNumber] = std::move(item);
}

// The first entry is the newest one, as rows are appended in query order. If the id is unknown,
// header stays as it was.
bool AuditTrailReportData::GetLatestRevision(unsigned id, TransactionHeader& header) const {
    const auto found = versions.find(id);
    if (found != versions.end()) header = found->second.front();
    return found != versions.end();
}

// Unlike GetLatestRevision, this clears header when the id is unknown.
bool AuditTrailReportData::GetFirstRevision(unsigned id, TransactionHeader& header) const {
    const auto found = versions.find(id);
    header = found != versions.end() ? found->second.back() : TransactionHeader();
    return found != versions.end();
}

bool AuditTrailReportData::GetHeader(unsigned id, int revision, TransactionHeader& header) const {
    const auto found = versions.find(id);
    if (found == versions.end()) return false;
    const auto version = std::ranges::find(found->second, revision, &TransactionHeader::revisionNum);
    if (version != found->second.end()) header = *version;
    return version != found->second.end();
}

// The next entry in the vector is the older version: with revisions 7, 4 and 2, asking for 4 gives
// 2, and asking for 2 gives false. The revision is passed by value, so a caller may pass
// header.revisionNum together with header itself.
bool AuditTrailReportData::GetPreviousRevision(unsigned id, int revision, TransactionHeader& header) const {
    const auto found = versions.find(id);
    if (found == versions.end()) return false;
    auto version = std::ranges::find(found->second, revision, &TransactionHeader::revisionNum);
    if (version == found->second.end() || ++version == found->second.end()) return false;
    header = *version;
    return true;
}

// A missing version or line leaves item untouched, which the comparison of versions relies on when
// it keeps an empty record.
bool AuditTrailReportData::GetLineItem(unsigned id, int revision, int line, TransactionLineItem& item) const {
    const auto version = lines.find({id, revision});
    if (version == lines.end()) return false;
    const auto found = version->second.find(line);
    if (found != version->second.end()) item = found->second;
    return found != version->second.end();
}
