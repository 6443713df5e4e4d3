// The transactions of an audit trail, their groups, and what the report's rows keep of them.
#include "engine/definitions/txdict.h"
#include "engine/transactions/audititems.h"
#include "engine/transactions/gathering.h"
#include "host/foundation/progress.h"
#include "host/journal/txlist.h"
#include "reports/special/audittrailreportdata.h"

namespace {

using Transaction = AuditTrailReportTransaction;
using TransactionList = AuditTrailReportTransactionList;

// A line of the books, read when it is wanted.
class LiveLine : public Transaction::LineItem {
public:
    LiveLine(TxListTag* of, std::uint32_t positionInList, ReportDefTag* itsReport)
        : list(of), position(positionInList), report(itsReport) {}
    unsigned GetTransactionId() const override { return list->GetItem(position).TransactionId; }
    std::unique_ptr<ReportTransactionLineItem> CreateReportLineItem() override {
        line = std::make_unique<TargType>();
        std::ignore = TxListTargRead(list, position, *line);  // a failure fails the reading of the report
        return ReportTransactionLineItem::CreateLiveLineItem(line.get(), nullptr, &list->GetItem(position),
                                                             report);
    }
    void ReleaseData() override { line.reset(); }

private:
    TxListTag* list;
    std::uint32_t position;
    ReportDefTag* report;
    std::unique_ptr<TargType> line;
};

// What shows of a deleted transaction: that it was, and who deleted it.
class DeletedLine : public Transaction::LineItem {
public:
    DeletedLine(AuditTrailReportData::TransactionHeader lastVersion, const AuditTrailReportData& data)
        : header(std::move(lastVersion)) {
        data.GetLineItem(header.transactionId, header.revisionNum, 0, line);
    }
    unsigned GetTransactionId() const override { return header.transactionId; }
    std::unique_ptr<ReportTransactionLineItem> CreateReportLineItem() override {
        return CreateDeletedLineItem(header, line);
    }

private:
    AuditTrailReportData::TransactionHeader header;
    AuditTrailReportData::TransactionLineItem line;
};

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
    std::unique_ptr<LineItem> source;
    std::unique_ptr<ReportTransactionLineItem> item;
};

AuditTrailReportTransaction::AuditTrailReportTransaction() = default;
AuditTrailReportTransaction::AuditTrailReportTransaction(AuditTrailReportTransaction&&) noexcept = default;
AuditTrailReportTransaction& AuditTrailReportTransaction::operator=(AuditTrailReportTransaction&&) noexcept =
    default;
AuditTrailReportTransaction::~AuditTrailReportTransaction() = default;

void AuditTrailReportTransaction::AddLineItem(std::unique_ptr<LineItem> item) {
    lines.push_back({std::move(item), nullptr});
}

unsigned AuditTrailReportTransaction::GetLineItemCount() const { return unsigned(lines.size()); }

unsigned AuditTrailReportTransaction::GetTransactionId() const {
    return lines.empty() ? 0 : lines.front().source->GetTransactionId();
}

ReportTransactionLineItem* AuditTrailReportTransaction::GetLineItem(unsigned n) {
    if (n >= lines.size()) {
        Util::Ops::Log(Util::Ops::kCannotGoOn, Util::Ops::kOrdinary,
                       "Line number out of range: index is %d and should be less than %d", n, lines.size());
        return nullptr;
    }
    if (!lines[n].item) lines[n].item = lines[n].source->CreateReportLineItem();
    return lines[n].item.get();
}

void AuditTrailReportTransaction::ReleaseLineItem(unsigned n) {
    if (n >= lines.size()) return;
    lines[n].item.reset();
    lines[n].source->ReleaseData();
}

void AuditTrailReportTransaction::ReleaseAllLineItems() {
    for (unsigned n = 0; n < lines.size(); ++n) ReleaseLineItem(n);
}

void AuditTrailReportTransaction::LoadSummary() {
    if (std::exchange(summaryLoaded, true) || lines.empty()) return;
    ReportTransactionLineItem* first = GetLineItem(0);
    type = first->GetViewType();
    number = first->GetTransNum();
    document = first->GetDocument();
    deleted = first->GetLastAuditableAction() == TActionType::Deleted;
    userName = first->GetLastEditUserName();
    ReleaseLineItem(0);
}

TViewType AuditTrailReportTransaction::GetTransactionType() {
    LoadSummary();
    return type;
}

unsigned AuditTrailReportTransaction::GetTransactionNumber() {
    LoadSummary();
    return number;
}

const TString& AuditTrailReportTransaction::GetUserName() {
    LoadSummary();
    return userName;
}

const TString& AuditTrailReportTransaction::GetDocument() {
    LoadSummary();
    return document;
}

bool AuditTrailReportTransaction::IsDeleted() {
    LoadSummary();
    return deleted;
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

Util::Status AuditTrailReportTransactionList::AddTxList(TxListTag* list, ReportDefTag* report) {
    lists.push_back(list);
    const Working progress(HINSTANCE::Engine, list->Count(), 25600, 7);
    unsigned former = 0;
    for (std::uint32_t i = 0; i < list->Count(); ++i) {
        const unsigned id = list->GetItem(i).TransactionId;
        if (i == 0 || id != former) transactions.emplace_back();
        former = id;
        transactions.back().AddLineItem(std::make_unique<LiveLine>(list, i, report));
        Percent(1, false);
    }
    return {};
}

Util::Status AuditTrailReportTransactionList::QueryAndAddDeletedTransactions(bool showDeleted) {
    Util::Status status = DoQuery();
    if (!status || !showDeleted) return status;
    for (const unsigned id : GetDeletedIds()) {
        TransactionHeader header;
        GetLatestRevision(id, header);
        transactions.emplace_back().AddLineItem(std::make_unique<DeletedLine>(std::move(header), *this));
    }
    return status;
}

void AuditTrailReportTransactionList::SortTransactions() {
    std::map<TViewType, TString> typeNames;
    for (Transaction& transaction : transactions) {
        const TViewType type = transaction.GetTransactionType();
        if (!typeNames.contains(type)) typeNames[type] = GetTransactionTypeName(type);
    }
    const auto isBefore = [&](Transaction* a, Transaction* b) {
        const TViewType typeA = a->GetTransactionType(), typeB = b->GetTransactionType();
        const int order = typeA == typeB ? 0 : Util::CompareStrings(typeNames[typeA], typeNames[typeB]);
        return order != 0 ? order < 0 : a->GetTransactionNumber() < b->GetTransactionNumber();
    };
    std::vector<Transaction> unordered = std::exchange(transactions, {});
    std::vector<Transaction*> ordered;
    for (Transaction& transaction : unordered) ordered.push_back(&transaction);
    std::ranges::stable_sort(ordered, isBefore);
    transactions.reserve(ordered.size());
    for (Transaction* transaction : ordered) transactions.push_back(std::move(*transaction));

    // A transaction stands under everybody who entered or changed it.
    groups.clear();
    for (unsigned position = 0; position < transactions.size(); ++position) {
        const auto add = [&](const TString& user) {
            const TString name = user.IsEmpty() ? GetUnknownUserString() : user;
            auto group =
                std::ranges::find_if(groups, [&](const Group& known) { return known.userName == name; });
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
    }
    std::ranges::sort(groups, [](const Group& a, const Group& b) {
        return Util::CompareStrings(a.userName, b.userName) < 0;
    });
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
    std::unique_ptr<VersionLine>& line = lines[n];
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
    lines.erase(n);
}
