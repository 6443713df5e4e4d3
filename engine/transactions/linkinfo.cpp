#include "engine/transactions/internal/linkinfo.h"

#include "host/journal/query.h"
#include "host/shell/users.h"

namespace {

constexpr int kIn = 4;  // operator of a query

constexpr std::uint32_t FieldNumber(std::uint32_t table, std::uint32_t column) {
    return table << 16 | column;
}
constexpr std::uint32_t kLineTable = 2, kLinkTable = 191, kTransferTable = 197;
constexpr std::uint32_t kTransaction = 1786, kLine = 1677, kAmount = 107, kViewType = 1801;

Util::TString InList(std::span<const std::uint32_t> ids) {
    Util::TString text = "(";
    for (const std::uint32_t id : ids) text += Util::FormatText("%u,", id);
    return text + "0)";
}

// A query with the answers of its columns in the order in which they were selected.
class LinkQuery {
public:
    LinkQuery(int table, std::initializer_list<std::uint32_t> columns) {
        query_.SetTrans(table);
        for (const std::uint32_t column : columns) query_.SetSelect(column);
    }
    bool Run(std::uint32_t keyColumn, std::span<const std::uint32_t> keys) {
        query_.SetStatement(keyColumn, kIn, InList(keys));
        const Util::Status done = query_.DoQuery();
        if (!done.Succeeded()) Util::LocalOps::ReportStatus(done);
        return done.Succeeded();
    }
    template <class Take>
    void ForEach(Take take) {
        for (auto* row = query_.First(); row; row = query_.Next()) take(query_, row);
    }

private:
    DQEWrapper query_;
};

// Runs `fetch` for so many keys at a time as a query takes.
template <class Fetch>
bool InRuns(const std::vector<std::uint32_t>& keys, Fetch fetch) {
    for (std::size_t at = 0; at < keys.size(); at += RDLinkInfo::kBatch) {
        const std::size_t count = std::min(RDLinkInfo::kBatch, keys.size() - at);
        if (!fetch(std::span(keys).subspan(at, count))) return false;
    }
    return true;
}

}  // namespace

bool RDLinkInfo::FetchBatch(const std::vector<std::uint32_t>& transactions) {
    *this = {};
    return FetchLinks(transactions) && FetchLinesOf(transactions) && FetchOtherLines();
}

bool RDLinkInfo::FetchPrepaymentBatch(const std::vector<std::uint32_t>& transactions) {
    *this = {};
    return FetchLinks(transactions) && FollowCreditTransfers() && FetchLinesOf(transactions);
}

bool RDLinkInfo::FetchLinks(const std::vector<std::uint32_t>& transactions) {
    enum Columns {
        kSequence,
        kOwner,
        kOwnLine,
        kOther,
        kOtherLine,
        kType,
        kSkip,
        kAlways,
        kReverse,
        kPart,
        kView,
        kDate
    };
    const auto field = [](std::uint32_t column) { return FieldNumber(kLinkTable, column); };
    const bool read = InRuns(transactions, [&](std::span<const std::uint32_t> run) {
        LinkQuery query(int(kLinkTable),
                        {field(957), field(kTransaction), field(1670), field(1779), field(1672), field(958),
                         field(834), field(729), field(855), field(kAmount), field(1780), field(1784)});
        if (!query.Run(field(kTransaction), run)) return false;
        query.ForEach([&](DQEWrapper& q, DQE::IDBResultSetRow* row) {
            // A cost billed to a customer is still the vendor's line.
            const auto type = LinkTypeType(q.GetInt(row, kType));
            if (type == LinkTypeType::Billable || IsInternalLink(type)) return;
            const bool isHidden = !MaySeeTransactions(q.GetTViewType(row, kView));
            const auto ownLine = q.GetTargPtrType(row, kOwnLine);
            if (!isHidden) linkedLines_.insert(ownLine);  // else the line explains itself
            if (q.GetBoolean(row, kSkip)) return;
            links_[q.GetTransPtrType(row, kOwner)].push_back(
                {q.GetInt(row, kSequence), ownLine, q.GetTransPtrType(row, kOther),
                 q.GetTargPtrType(row, kOtherLine), q.GetTViewType(row, kView), type,
                 q.GetBoolean(row, kReverse), q.GetBoolean(row, kAlways), q.GetBalType(row, kPart, -1),
                 q.GetDateType(row, kDate), isHidden});
        });
        return true;
    });
    for (auto& [transaction, links] : links_) std::ranges::stable_sort(links, {}, &LinkedLine::sequence);
    return read;
}

bool RDLinkInfo::FetchLinesOf(const std::vector<std::uint32_t>& transactions) {
    return FetchLines(FieldNumber(kLineTable, kTransaction), transactions);
}

bool RDLinkInfo::FetchLines(std::uint32_t keyColumn, const std::vector<std::uint32_t>& keys) {
    enum Columns { kId, kOwner, kSource, kItem, kAccount, kValue, kNext, kView };
    const auto field = [](std::uint32_t column) { return FieldNumber(kLineTable, column); };
    return InRuns(keys, [&](std::span<const std::uint32_t> run) {
        LinkQuery query(int(kLineTable), {field(kLine), field(kTransaction), field(841), field(889),
                                          field(37), field(kAmount), field(1043), field(kViewType)});
        if (!query.Run(keyColumn, run)) return false;
        query.ForEach([&](DQEWrapper& q, DQE::IDBResultSetRow* row) {
            const LineFacts facts{q.GetTransPtrType(row, kOwner),     q.GetTargPtrType(row, kNext),
                                  q.GetListElementIDType(row, kItem), q.GetListElementIDType(row, kAccount),
                                  q.GetBalType(row, kValue, -1),      q.GetBoolean(row, kSource),
                                  q.GetTViewType(row, kView)};
            const auto id = q.GetTargPtrType(row, kId);
            lines_[id] = facts;
            if (facts.isSource) sourceLines_[facts.transaction] = id;
        });
        return true;
    });
}

// The lines on the other side of the links.
bool RDLinkInfo::FetchOtherLines() {
    std::set<std::uint32_t> others;
    for (const auto& [transaction, links] : links_) {
        for (const LinkedLine& link : links) {
            if (!lines_.contains(link.line)) others.insert(link.line);
        }
    }
    return FetchLines(FieldNumber(kLineTable, kLine), {others.begin(), others.end()});
}

bool RDLinkInfo::FollowCreditTransfers() {
    std::set<std::uint32_t> entries;
    for (const auto& [transaction, links] : links_) {
        for (const LinkedLine& link : links) {
            if (link.type == LinkTypeType::PrepaymentUse) entries.insert(link.transaction);
        }
    }
    std::unordered_map<std::uint32_t, std::uint32_t> documents;  // by journal entry
    const bool read = InRuns({entries.begin(), entries.end()}, [&](std::span<const std::uint32_t> run) {
        const std::uint32_t entry = FieldNumber(kTransferTable, kTransaction);
        LinkQuery query(int(kTransferTable), {entry, FieldNumber(kTransferTable, kLine)});
        if (!query.Run(entry, run)) return false;
        query.ForEach([&](DQEWrapper& q, DQE::IDBResultSetRow* row) {
            documents[q.GetTransPtrType(row, 0)] = std::uint32_t(q.GetInt(row, 1));
        });
        return true;
    });
    std::set<std::uint32_t> targets;
    for (const auto& [entry, document] : documents) targets.insert(document);
    if (!read || !FetchLinesOf({targets.begin(), targets.end()})) return false;
    for (auto& [transaction, links] : links_) {
        for (LinkedLine& link : links) {
            const auto document = documents.find(link.transaction);
            if (link.type != LinkTypeType::PrepaymentUse || document == documents.end()) continue;
            const auto source = sourceLines_.find(document->second);
            if (source == sourceLines_.end()) {  // deleted: the entry itself is shown
                Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary,
                               "PRPAY_WARNING::Transaction Id of GJE Entry linked to invoice is not present "
                               "in GJE table (m_transDataMap), as %s",
                               __func__);
                continue;
            }
            link.transaction = document->second;
            link.line = source->second;
            link.isHidden = !MaySeeTransactions(lines_.at(link.line).viewType);
        }
    }
    return true;
}

const std::vector<LinkedLine>& RDLinkInfo::GetLinks(std::uint32_t transaction) const {
    static const std::vector<LinkedLine> kNone;
    const auto found = links_.find(transaction);
    return found == links_.end() ? kNone : found->second;
}

const LineFacts* RDLinkInfo::GetLineInfo(std::uint32_t line) const {
    const auto found = lines_.find(line);
    return found == lines_.end() ? nullptr : &found->second;
}

std::uint32_t RDLinkInfo::GetFirstDetailLine(std::uint32_t transaction) const {
    const auto source = sourceLines_.find(transaction);
    const LineFacts* line = source == sourceLines_.end() ? nullptr : GetLineInfo(source->second);
    return line ? line->next : 0;
}
