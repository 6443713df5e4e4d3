// The transactions of an audit trail, their groups, and what the report's rows keep of them.
#include "engine/audittrail/audititems.h"
#include "engine/audittrail/audittrailreportdata.h"
#include "engine/report/txdict.h"
#include "engine/transactions/gathering.h"
#include "host/foundation/progress.h"
#include "host/journal/txlist.h"
#include "host/shell/users.h"

namespace {

using Transaction = AuditTrailReportTransaction;
using TransactionList = AuditTrailReportTransactionList;

template <class T>
class VectorIterator : public TransactionList::Iterator<T> {
public:
    explicit VectorIterator(const std::vector<T>& of) : elements(of) {}
    bool HasNext() const override { return next < elements.size(); }
    const T& GetNext() override { return elements.at(next++); }

private:
    const std::vector<T>& elements;
    std::size_t next = 0;
};

}  // namespace

// ---- One transaction

struct AuditTrailReportTransaction::Line {
    std::unique_ptr<TargType> line;  // of the books
    std::unique_ptr<ReportTransactionLineItem> item;
};

// What shows of a deleted transaction: that it was, and who deleted it.
struct AuditTrailReportTransaction::Deleted {
    AuditTrailReportData::TransactionHeader header;
    AuditTrailReportData::TransactionLineItem line;
};

AuditTrailReportTransaction::AuditTrailReportTransaction(TxListTag* of, std::uint32_t row)
    : list(of), firstRow(row) {
    head.id = list->GetItem(row).TransactionId;
}

AuditTrailReportTransaction::AuditTrailReportTransaction(
    AuditTrailReportData::TransactionHeader deletedVersion, const AuditTrailReportData& data)
    : deleted(std::make_unique<Deleted>()) {
    deleted->header = std::move(deletedVersion);
    data.GetLineItem(deleted->header.transactionId, deleted->header.revisionNum, 0, deleted->line);
    ReportTransactionLineItem& shown = *GetLineItem(0);
    head = {.id = deleted->header.transactionId,
            .number = shown.GetTransNum(),
            .type = shown.GetViewType(),
            .document = shown.GetDocument()};
    ReleaseLineItem(0);
}

AuditTrailReportTransaction::AuditTrailReportTransaction(AuditTrailReportTransaction&&) noexcept = default;
AuditTrailReportTransaction& AuditTrailReportTransaction::operator=(AuditTrailReportTransaction&&) noexcept =
    default;
AuditTrailReportTransaction::~AuditTrailReportTransaction() = default;

ReportTransactionLineItem* AuditTrailReportTransaction::GetLineItem(unsigned n) {
    if (n >= lineCount) {
        Util::Ops::Log(Util::Ops::kCannotGoOn, Util::Ops::kOrdinary,
                       "Line number out of range: index is %d and should be less than %d", n, lineCount);
        return nullptr;
    }
    lines.resize(lineCount);
    Line& wanted = lines[n];
    if (!wanted.item && deleted) wanted.item = CreateDeletedLineItem(deleted->header, deleted->line);
    if (!wanted.item) {
        wanted.line = std::make_unique<TargType>();
        std::ignore =
            TxListTargRead(list, firstRow + n, *wanted.line);  // a failure fails the reading of the report
        wanted.item = ReportTransactionLineItem::CreateLiveLineItem(
            wanted.line.get(), nullptr, &list->GetItem(firstRow + n),
            static_cast<ReportDefTag*>(list->GetRefCon()));
    }
    return wanted.item.get();
}

void AuditTrailReportTransaction::ReleaseLineItem(unsigned n) {
    if (n < lines.size()) lines[n] = {};
    if (std::ranges::none_of(lines, [](const Line& line) { return line.item != nullptr; }))
        ReleaseAllLineItems();
}

void AuditTrailReportTransaction::ReleaseAllLineItems() { lines = std::vector<Line>(); }

TString AuditTrailReportTransaction::GetUserName() const {
    return deleted ? deleted->header.deleteUserName
                   : AuditUserName(head.modifiedBy, WZGetUserName(head.modifiedBy, 1));
}

// ---- All of them

std::unique_ptr<TransactionList::Iterator<unsigned>> TransactionList::Group::CreateTransactionIterator()
    const {
    return std::make_unique<VectorIterator<unsigned>>(positions);
}

AuditTrailReportTransactionList::AuditTrailReportTransactionList(ReportType type, TxListTag* main)
    : AuditTrailReportData(type), lists{main} {}

AuditTrailReportTransactionList::~AuditTrailReportTransactionList() {
    transactions.clear();  // their lines read from the lists
    for (TxListTag* list : lists) CloseTxList(list);
}

void AuditTrailReportTransactionList::AddTxList(TxListTag* list) {
    lists.push_back(list);
    for (std::uint32_t row = 0; row < list->Count(); ++row) {
        if (row > 0 && list->GetItem(row).TransactionId == list->GetItem(row - 1).TransactionId)
            transactions.back().AddRow();
        else
            transactions.emplace_back(list, row);
    }
}

Util::Status AuditTrailReportTransactionList::QueryAndAddDeletedTransactions(bool showDeleted) {
    Util::Status status = DoQuery();
    if (!status || !showDeleted) return status;
    for (const unsigned id : GetDeletedIds()) {
        TransactionHeader header;
        GetLatestRevision(id, header);
        transactions.emplace_back(std::move(header), *this);
    }
    return status;
}

bool AuditTrailReportTransactionList::ReadHeads() {
    std::vector<std::uint32_t> ids;
    std::unordered_map<std::uint32_t, Transaction*> ofBooks;
    for (Transaction& transaction : transactions) {
        if (transaction.IsDeleted()) continue;
        ids.push_back(transaction.GetTransactionId());
        ofBooks[ids.back()] = &transaction;
    }
    return ReadTransactionHeads(ids, [&](TransactionHead head) {
        Percent(0, false);
        Transaction& transaction = *ofBooks.at(head.id);
        transaction.SetHead(std::move(head));
    });
}

bool AuditTrailReportTransactionList::SortTransactions() {
    if (!ReadHeads()) return false;
    std::map<TViewType, TString> typeNames;
    for (Transaction& transaction : transactions) {
        const TViewType type = transaction.GetTransactionType();
        if (!typeNames.contains(type)) typeNames[type] = GetTransactionTypeName(type);
    }
    const auto isBefore = [&](const Transaction& a, const Transaction& b) {
        Percent(0, false);
        const TViewType typeA = a.GetTransactionType(), typeB = b.GetTransactionType();
        const int order = typeA == typeB ? 0 : Util::CompareStrings(typeNames[typeA], typeNames[typeB]);
        return order != 0 ? order < 0 : a.GetTransactionNumber() < b.GetTransactionNumber();
    };
    std::ranges::stable_sort(transactions, isBefore);

    // A transaction stands under everybody who entered or changed it.
    groups.clear();
    for (unsigned position = 0; position < transactions.size(); ++position) {
        const auto add = [&](const TString& user) {
            const TString name = user.IsEmpty() ? GetUnknownUserString() : user;
            auto group = std::ranges::find(groups, name, &Group::userName);
            if (group == groups.end()) group = groups.insert(group, Group{name, {}});
            if (group->positions.empty() || group->positions.back() != position)
                group->positions.push_back(position);
        };
        add(transactions[position].GetUserName());
        const unsigned id = transactions[position].GetTransactionId();
        TransactionHeader version;
        for (bool found = GetLatestRevision(id, version); found;
             found = GetPreviousRevision(id, version.revisionNum, version))
            add(version.modUserName);
        Percent(0, false);
    }
    std::ranges::sort(groups, [](const Group& a, const Group& b) {
        return Util::CompareStrings(a.userName, b.userName) < 0;
    });
    return true;
}

unsigned AuditTrailReportTransactionList::GetTransactionCount() const {
    return unsigned(transactions.size());
}

AuditTrailReportTransaction* AuditTrailReportTransactionList::GetTransaction(unsigned position) {
    return position < transactions.size() ? &transactions[position] : nullptr;
}

std::unique_ptr<TransactionList::Iterator<TransactionList::Group>>
AuditTrailReportTransactionList::CreateGroupIterator() const {
    return std::make_unique<VectorIterator<Group>>(groups);
}

bool AuditTrailReportTransactionList::ReadTxLists(ReportDefTag* report) {
    for (const auto* axis : {&report->hRowAxis, &report->hColAxis, &report->hSubColAxis}) {
        if (*axis) (*axis)->bits.Set(NodeTreeBit::ComparisonPass, false);
    }
    auto& current = report->txLists[ReportDefTag::kMainList];
    auto former = std::move(current);
    bool read = true;
    for (std::size_t i = 1; i < lists.size() && read; ++i) {
        current.reset(lists[i]);
        read = TxListRead(lists[i], TransTxListReadProc, report, CName());
        current.release();  // it stays ours
    }
    current = std::move(former);
    return read;
}

// ---- Rows

struct AuditTrailNodeData::VersionLine {
    AuditTrailReportData::TransactionHeader header;
    AuditTrailReportData::TransactionLineItem record;
    std::unique_ptr<ReportTransactionLineItem> item;
};

AuditTrailNodeData::AuditTrailNodeData(unsigned id, int versionNumber, AuditTrailReportData* data)
    : transactionId(id), revision(versionNumber), versions(data) {}

AuditTrailNodeData::AuditTrailNodeData(AuditTrailReportTransactionList* transactions, unsigned positionInList)
    : list(transactions), position(positionInList) {}

AuditTrailNodeData::~AuditTrailNodeData() = default;

ReportTransactionLineItem* AuditTrailNodeData::GetLineItem(unsigned n) {
    if (list) {
        AuditTrailReportTransaction* transaction = list->GetTransaction(position);
        return transaction ? transaction->GetLineItem(n) : nullptr;
    }
    if (!lines) lines = std::make_unique<decltype(lines)::element_type>();
    std::unique_ptr<VersionLine>& line = (*lines)[n];
    if (line) return line->item.get();
    auto read = std::make_unique<VersionLine>();
    if (!versions->GetHeader(transactionId, revision, read->header) ||
        !versions->GetLineItem(transactionId, revision, int(n), read->record)) {
        Util::Ops::Log(Util::Ops::kCannotGoOn, Util::Ops::kOrdinary, "Unable to retrieve report data.");
        return nullptr;
    }
    read->item = CreateAuditTrailLineItem(read->header, read->record);
    line = std::move(read);
    return line->item.get();
}

void AuditTrailNodeData::ReleaseLineItem(unsigned n) {
    if (AuditTrailReportTransaction* transaction = list ? list->GetTransaction(position) : nullptr)
        transaction->ReleaseLineItem(n);
    if (lines) lines->erase(n);
    if (lines && lines->empty()) lines.reset();
}
