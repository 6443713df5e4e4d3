/*
 * Reads the stored versions of a given set of transactions, headers first and then lines, and
 * keeps them in memory for lookup by transaction, revision and line number. The ids must be added
 * before DoQuery, which runs both passes in one database transaction and takes the ids in batches.
 * Two field tables drive the reading: they name the columns to select and the record member that
 * each value goes to. Finished records pass through AddHeaderRow and AddLineItemRow into the maps
 * that the getters search. The header getters rely on the sort order of the query, since they take
 * the first stored version as the latest and the next one as its predecessor.
 */
#include "reports/special/audittrailreportdata.h"

#include "host/foundation/progress.h"
#include "host/shell/users.h"
#include "reports/special/query.h"

namespace {

using Header = AuditTrailReportData::TransactionHeader;
using Line = AuditTrailReportData::TransactionLineItem;

constexpr std::uint32_t kHeaderTable = 24, kLineTable = 25;

// One row for each value: the column of the audit table, and where it goes.
template <class Record, class... Types>
using MemberOf = std::variant<Types Record::*...>;

// The variant's alternative follows from the type of the member named in the row. A member of a
// type missing from this list does not compile until the type is added.
struct HeaderField {
    std::uint32_t column;
    MemberOf<Header, unsigned, int, DateType32, TString, unsigned short, bool, TActionType> member;
};
// The same table supplies the selection and the target of each value, so a new row here is enough
// to have a column both queried and stored.
const HeaderField kHeaderFields[] = {
    {1786, &Header::transactionId},
    {1357, &Header::revisionNum},
    {326, &Header::createdTimestamp},
    {1021, &Header::modTimestamp},
    {1784, &Header::transactionDate},
    {1776, &Header::transNum},
    {431, &Header::docNum},
    {1738, &Header::termsName},
    {1402, &Header::salesRepName},
    {1066, &Header::numItemTargets},
    {1453, &Header::shipDate},
    {1016, &Header::modUserName},
    {1015, &Header::modUserId},
    {727, &Header::isDeletion},
    {395, &Header::deleteTimestamp},
    {397, &Header::deleteUserName},
    {396, &Header::deleteUserId},
    {1790, &Header::transactionName},
    {915, &Header::lastAuditableAction},
};

struct LineField {
    std::uint32_t column;
    MemberOf<Line, unsigned, int, TString, BalType, DateType32, bool, char, TViewType, float> member;
};
const LineField kLineFields[] = {
    {1786, &Line::transactionId},
    {1357, &Line::revisionNum},
    {1678, &Line::targetLineNumber},
    {1677, &Line::targetId},
    {38, &Line::accountName},
    {253, &Line::className},
    {339, &Line::currencyCode},
    {431, &Line::docNum},
    {953, &Line::primaryName},
    {107, &Line::amount},
    {591, &Line::foreignAmount},
    {1295, &Line::quantity},
    {1833, &Line::unitPrice},
    {891, &Line::itemName},
    {1140, &Line::paymentMethodName},
    {437, &Line::dueDate},
    {841, &Line::isSourceTarget},
    {733, &Line::isDiscount},
    {256, &Line::clearedStatus},
    {794, &Line::isNoPost},
    {842, &Line::isSplit},
    {1490, &Line::siblingAccountName},
    {1801, &Line::transactionViewType},
    {199, &Line::billedDate},
    {992, &Line::memo},
    {550, &Line::exchangeRate},
    {1511, &Line::siteName},
    {1527, &Line::serialNumber},
    {1380, &Line::rsbName},
    {1825, &Line::unitAbbr},
};

template <class Fields>
std::vector<QueryField> FieldNumbers(std::uint32_t table, const Fields& fields) {
    // Keeps the order of the table; AuditRow passes the result to QueryRow as the fields to
    // select.
    std::vector<QueryField> numbers;
    for (const auto& field : fields) numbers.push_back(FieldOf(table, field.column));
    return numbers;
}

// Turns every result row into a record and hands it to the report's data.
template <class Record, const auto& Fields, std::uint32_t Table>
class AuditRow : public QueryRow {
public:
    using Receiver = std::function<void(Record)>;
    explicit AuditRow(Receiver receiver)
        : QueryRow(FieldNumbers(Table, Fields)), receive(std::move(receiver)) {}
    Util::Status SetScope(DQEWrapper& query) override { return query.SetTrans(int(Table)); }
    Util::Status ProcessRow() override {
        Record record;
        // The visit recovers the member's real type, so the overload of Get that fits it is chosen
        // at compile time. The record starts afresh for each row, and no value is carried over
        // from the row before.
        for (const auto& field : Fields)
            std::visit([&](auto member) { Get(FieldOf(Table, field.column), record.*member); }, field.member);
        receive(std::move(record));
        return {};
    }

private:
    Receiver receive;
};
using HeaderRow = AuditRow<Header, kHeaderFields, kHeaderTable>;
using LineRow = AuditRow<Line, kLineFields, kLineTable>;

// A transaction's rows come together: a deletion first, then the versions, newest first.
constexpr QuerySortKey kHeaderOrder[] = {{FieldOf(kHeaderTable, 1786), DQE::SortDir::Ascending},
                                         {FieldOf(kHeaderTable, 727), DQE::SortDir::Descending},
                                         {FieldOf(kHeaderTable, 1357), DQE::SortDir::Descending}};
// GetLineItem searches by key and does not depend on this order, unlike the header getters, which
// need the order above.
constexpr QuerySortKey kLineOrder[] = {{FieldOf(kLineTable, 1786), DQE::SortDir::Ascending},
                                       {FieldOf(kLineTable, 1357), DQE::SortDir::Descending},
                                       {FieldOf(kLineTable, 1678), DQE::SortDir::Ascending}};

// The ids in batches, with the user's progress box between them.
class IdBatches : public QueryFilter {
public:
    IdBatches(AuditTrailReportData::ReportType reportType, std::uint32_t auditTable,
              const std::vector<unsigned>& all)
        : type(reportType), table(auditTable), ids(all) {}

    bool HasMore() override {
        // Reports the size of the batch just done, which is 0 before the first Apply. With 250 ids
        // in batches of 100, the calls report 0, 100, 100 and 50. It should therefore be called
        // once per batch, or ids are counted twice. A false answer from Percent ends the pass even
        // when ids remain.
        cancelled = !Percent(std::uint32_t(next - batchStart), false);
        return !cancelled && next < ids.size();
    }

    Util::Status Apply(DQEWrapper& query) override {
        constexpr int kAnd = 2, kInList = 4, kEqual = 6;
        constexpr std::uint32_t kTransaction = 1786, kAuditData = 705, kClosingException = 714, kPlace = 1678;
        batchStart = next;
        // The clause itself decides how many ids fit: Add refuses the first one too many, and that
        // id opens the next batch.
        TransactionIdInClause batch;
        while (next < ids.size() && batch.Add(ids[next])) ++next;
        // SetStatement answers with a number for the condition it made, which then serves as an
        // operand of the next one. The result reads: id in the batch, and mark set, and for some
        // line queries also place equal to 0.
        std::int32_t condition = query.SetStatement(FieldOf(table, kTransaction), kInList, batch.GetText());
        const std::uint32_t mark =
            type == AuditTrailReportData::kClosingExceptions ? kClosingException : kAuditData;
        condition =
            query.SetStatement(condition, kAnd, query.SetStatement(FieldOf(table, mark), kEqual, true));
        // Lines count from 0 here. The table is tested as well because the header pass uses this
        // same filter and must not get a condition on a line column.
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
    // A reference, not a copy: the list must outlive the filter and stay unchanged during the
    // pass.
    const std::vector<unsigned>& ids;
    std::size_t next = 0, batchStart = 0;
    // Kept apart from the position because HasMore also answers false when all ids are done.
    bool cancelled = false;
};

}  // namespace

TString AuditUserName(unsigned short user, const TString& nameOfVersion) {
    constexpr int kActive = 1, kDeletedToo = 2, kUserMarks = 6050, kExternalAccountant = 85, kDeleted = 95;
    // A user who is still active keeps the name stored with the version, even if the current name
    // differs. The lookup serves only as a test.
    if (!WZGetUserName(user, kActive).IsEmpty()) return nameOfVersion;
    TString name = WZGetUserName(user, kDeletedToo);
    const auto mark = [&](int id) {
        const TString text = GetWZWinString(kUserMarks, id);
        // The text is added only if the name does not contain it yet, so a name that was already
        // marked is not marked twice.
        if (Util::FindString(name, text, 0, Util::CaseSensitivity::Exact) == Util::npos) name += text;
    };
    // Without a name the accountant mark is left out, and the result is just the deleted mark.
    if (!name.IsEmpty() && WZGetDeletedUserIsExternalAccountant(user)) mark(kExternalAccountant);
    mark(kDeleted);
    return name;
}

AuditTrailReportData::AuditTrailReportData(ReportType type) : reportType(type) {}
AuditTrailReportData::~AuditTrailReportData() = default;

void AuditTrailReportData::AddTransactionIdToFind(unsigned id) { idsToFind.push_back(id); }

// Nothing is cleared at the start, and rows stored before a failure or a cancel stay in the maps.
// Callers must look at the status before they take the data as complete.
Util::Status AuditTrailReportData::DoQuery() {
    constexpr std::int32_t kNoTransaction = -6030;
    DBMgr::DMTransactionHelper view(DBMgr::DBManager::GetActiveFileMgr());
    DBMgr::DMTransaction* transaction = view.GetTransaction();
    if (!transaction || !transaction->ContinueTrans()) {
        const Util::Status failed(kNoTransaction, "Unknown DB transaction failure");
        Util::LocalOps::ReportStatus(failed);
        return failed;
    }
    // Twice the number of ids, because each pass counts them all: 300 ids make a total of 600. The
    // object lives until the function returns and so spans both passes.
    const Working progress(HINSTANCE::Engine, std::uint32_t(2 * idsToFind.size()), 25600, 7, kProgressCancel);
    const auto read = [&](QueryRow& row, std::uint32_t table, std::span<const QuerySortKey> order) {
        // A new filter for each pass, so that the lines start again from the first id.
        IdBatches batches(reportType, table, idsToFind);
        const Util::Status status = Query(row, order, &batches, transaction).RunMultiQuery();
        // An error from the query comes back unchanged; only a pass that otherwise succeeded is
        // turned into an incomplete one by a cancel.
        return status && batches.WasCancelled() ? Util::Status::GetIncomplete() : status;
    };
    HeaderRow headerRow([this](Header header) { AddHeaderRow(std::move(header)); });
    LineRow lineRow([this](Line line) { AddLineItemRow(std::move(line)); });
    const Util::Status status = read(headerRow, kHeaderTable, kHeaderOrder);
    return status ? read(lineRow, kLineTable, kLineOrder) : status;
}

void AuditTrailReportData::AddHeaderRow(TransactionHeader header) {
    header.modUserName = AuditUserName(header.modUserId, header.modUserName);
    // An empty name means that no deleting user was recorded. Without this test AuditUserName
    // could put a deleted mark into the empty field.
    if (!header.deleteUserName.IsEmpty())
        header.deleteUserName = AuditUserName(header.deleteUserId, header.deleteUserName);
    std::vector<TransactionHeader>& known = versions[header.transactionId];
    // Works because a deletion sorts before the versions of its transaction. For a deletion
    // followed by revisions 3 and 2, the id is noted at the first row, and the later rows find the
    // list filled.
    if (known.empty() && header.isDeletion) deletedIds.push_back(header.transactionId);
    known.push_back(std::move(header));
}

void AuditTrailReportData::AddLineItemRow(TransactionLineItem item) {
    // The move is only a cast until the assignment runs, so the keys are still read from an intact
    // item. A second row with the same transaction, revision and line replaces the first.
    lines[{item.transactionId, item.revisionNum}][item.targetLineNumber] = std::move(item);
}

bool AuditTrailReportData::GetLatestRevision(unsigned id, TransactionHeader& header) const {
    const auto found = versions.find(id);
    // The list is never empty, since AddHeaderRow creates it and appends to it in one go. For a
    // deleted transaction the front is the deletion row. An unknown id leaves the caller's header
    // untouched.
    if (found != versions.end()) header = found->second.front();
    return found != versions.end();
}

bool AuditTrailReportData::GetHeader(unsigned id, int revision, TransactionHeader& header) const {
    const auto found = versions.find(id);
    if (found == versions.end()) return false;
    // The first match wins, so a deletion row that shares its revision number with a version would
    // be the one returned.
    const auto version = std::ranges::find(found->second, revision, &TransactionHeader::revisionNum);
    if (version != found->second.end()) header = *version;
    return version != found->second.end();
}

bool AuditTrailReportData::GetPreviousRevision(unsigned id, int revision, TransactionHeader& header) const {
    const auto found = versions.find(id);
    if (found == versions.end()) return false;
    auto version = std::ranges::find(found->second, revision, &TransactionHeader::revisionNum);
    // One step on in the list is one version back in time, whatever the gaps in the numbers: with
    // 5, 3 and 2 stored, revision 3 leads to 2. The oldest version has no predecessor and gives
    // false, like an unknown revision.
    if (version == found->second.end() || ++version == found->second.end()) return false;
    header = *version;
    return true;
}

bool AuditTrailReportData::GetLineItem(unsigned id, int revision, int line, TransactionLineItem& item) const {
    // Needs the exact revision and does not fall back to an older one. Searching with find also
    // keeps a failed lookup from adding an empty entry, as the index operator would.
    const auto version = lines.find({id, revision});
    if (version == lines.end()) return false;
    const auto found = version->second.find(line);
    if (found != version->second.end()) item = found->second;
    return found != version->second.end();
}
