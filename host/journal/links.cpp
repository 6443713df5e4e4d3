// The links between transactions and their lines.
#include "host/journal/companydb.h"
#include "host/journal/transaction.h"

namespace {

constexpr const char* kLinkColumns =
    "SELECT sequence, type, amount, date, reverse, skip, owner_trans, owner_line, linked_trans, linked_line, "
    "linked_view FROM link_side ";

std::shared_ptr<const LinkListTag> ReadLinks(const char* condition, std::uint32_t transaction) {
    const std::string sql = std::string(kLinkColumns) + condition + " AND skip = 0 ORDER BY sequence";
    DBMgr::Statement read(sql, transaction);
    auto links = std::make_shared<LinkListTag>();
    while (read.Step()) {
        links->items.push_back({.sequence = std::int32_t(read.Int(0)),
                                .type = LinkTypeType(read.Int(1)),
                                .amount = read.Money(2),
                                .date = read.Date(3),
                                .reverse = read.Int(4) != 0,
                                .always = false,
                                .skip = read.Int(5) != 0,
                                .ownerTrans = std::uint32_t(read.Int(6)),
                                .ownerLine = std::uint32_t(read.Int(7)),
                                .linkedTrans = std::uint32_t(read.Int(8)),
                                .linkedLine = std::uint32_t(read.Int(9)),
                                .linkedView = TViewType(read.Int(10))});
    }
    return links->items.empty() ? nullptr : links;
}

}  // namespace

// Between a sale and its credit both have shares of their lines, and each counts the whole: the shares of the
// transaction's own lines are taken where there are any.
std::shared_ptr<const LinkListTag> ReadLinksTarg2Trans(std::uint32_t transactionId) {
    return ReadLinks(R"(WHERE owner_trans = ?1 AND (sequence % 2 = 0 OR NOT EXISTS (SELECT 1 FROM link own
        WHERE own.line_trans = ?1 AND own.other_trans = linked_trans AND own.skip = 0)))",
                     transactionId);
}

std::shared_ptr<const LTransListTag> ReadLinksTrans2Trans(std::uint32_t transactionId,
                                                          const LinkTypeCrit& types) {
    DBMgr::Statement read(R"(
        SELECT linked_trans, sum(amount), type, linked_view, max(date) FROM link_side
        WHERE owner_trans = ? AND role = 1 GROUP BY linked_trans, type ORDER BY min(sequence))",
                          transactionId);
    auto links = std::make_shared<LTransListTag>();
    while (read.Step()) {
        const std::int64_t type = read.Int(2);
        if (type < 0 || std::size_t(type) >= types.size() || !types[std::size_t(type)]) continue;
        links->items.push_back({std::uint32_t(read.Int(0)), read.Money(1), LinkTypeType(type),
                                TViewType(read.Int(3)), read.Date(4)});
    }
    return links->items.empty() ? nullptr : links;
}
