#include <gtest/gtest.h>

#include "engine/audittrail/auditqueryrows.h"
#include "engine/report/txcolumns.h"
#include "engine/transactions/lineitem.h"
#include "host/shell/users.h"
#include "tests/support/company.h"

namespace {

using AuditList = AuditTrailReportTransactionList;

// The audit trail of all present transactions and of these ids.
std::unique_ptr<AuditList> AuditOf(ReportDefTag& report, std::initializer_list<std::uint32_t> ids,
                                   bool showDeleted) {
    const auto makeList = [&](bool empty) {
        std::unique_ptr<TCritType> criteria = GetTCrit();
        criteria->enteredOnly = true;
        criteria->returnEmpty = empty;
        TxListRequest request;
        request.criteria = criteria.get();
        request.refCon = &report;
        return CreateTxList(std::move(request));
    };
    auto audit = std::make_unique<AuditList>(AuditTrailReportData::kAuditTrail, makeList(true));
    for (const std::uint32_t id : ids) audit->AddTransactionIdToFind(id);
    audit->AddTxList(makeList(false));
    EXPECT_TRUE(audit->QueryAndAddDeletedTransactions(showDeleted));
    EXPECT_TRUE(audit->SortTransactions());
    return audit;
}

TEST(AuditTrail, ShowsWhatChangedFromVersionToVersion) {
    Company company;
    const auto changed = company.Invoice("Alpha", "2024-01-10", {{"Sales", 60}, {"Sales", 40}});
    company.Invoice("Alpha", "2024-01-11", {{"Sales", 5}});
    journal::Entry entry;
    ASSERT_TRUE(journal::ReadEntry(changed, entry));
    entry.lines.pop_back();
    entry.lines[0][journal::Line::Amount] = 7000;
    entry.lines[1][journal::Line::Amount] = -7000;
    ASSERT_TRUE(journal::Save(entry, TActionType::Changed));

    ReportDefTag report;
    DefineStdTxDict(&report);
    MarkColumnAsVisible(kColAmount, report.hTransDict.get());
    const std::unique_ptr<AuditList> audit = AuditOf(report, {changed}, false);
    ASSERT_EQ(audit->GetTransactionCount(), 2u);
    AuditTrailReportData::TransactionHeader version;
    ASSERT_TRUE(audit->GetLatestRevision(changed, version));
    EXPECT_EQ(version.numItemTargets, 2);
    EXPECT_FALSE(audit->GetPreviousRevision(changed, version.revisionNum, version));
    AuditTrailReportData::TransactionLineItem line;
    ASSERT_TRUE(audit->GetLineItem(changed, version.revisionNum, 2, line));
    EXPECT_EQ(line.amount.GetPennies(), -4000);

    AuditList::TxnDataChangedFlags shown, found;
    audit->BuildTxnDataChangedFlags(&report, shown);
    audit->WalkTxnAndSetTxnDataChangedFlags(shown);
    constexpr unsigned kAmountChanged = 1u << 11;
    ASSERT_TRUE(audit->FindKeyedRecord(changed, 0, 0, found));
    EXPECT_EQ(found.removedLines, 1u);
    EXPECT_EQ(found.changedFields, kAmountChanged);
    ASSERT_TRUE(audit->FindKeyedRecord(changed, 0, 1, found));
    EXPECT_EQ(found.changedFields, kAmountChanged);
}

TEST(AuditTrail, ListsDeletedTransactionsOnlyWhenAsked) {
    Company company;
    const auto gone = company.Invoice("Alpha", "2024-01-10", {{"Sales", 60}});
    ASSERT_TRUE(DeleteTransaction(gone));
    ReportDefTag report;
    EXPECT_EQ(AuditOf(report, {gone}, false)->GetTransactionCount(), 0u);
    const std::unique_ptr<AuditList> audit = AuditOf(report, {gone}, true);
    ASSERT_EQ(audit->GetTransactionCount(), 1u);
    EXPECT_EQ(audit->GetTransaction(0)->GetLineItem(0)->GetLastAuditableAction(), TActionType::Deleted);
}

// The present version and the former ones name him alike.
TEST(AuditTrail, AUserWhoWasDeactivatedHasOneGroup) {
    Company company;
    ASSERT_EQ(DBMgr::Statement("INSERT INTO app_user (name, is_admin) VALUES ('Bea', 1)").Run(), 1);
    ASSERT_TRUE(LogOn("Bea"));
    const auto invoice = company.Invoice("Alpha", "2024-01-10", {{"Sales", 60}});
    journal::Entry entry;
    ASSERT_TRUE(journal::ReadEntry(invoice, entry));
    entry.lines[0][journal::Line::Amount] = 7000;
    entry.lines[1][journal::Line::Amount] = -7000;
    ASSERT_TRUE(journal::Save(entry, TActionType::Changed));
    ASSERT_EQ(DBMgr::Statement("UPDATE app_user SET deactivated = 1 WHERE name = 'Bea'").Run(), 1);
    ASSERT_TRUE(LogOn(""));

    ReportDefTag report;
    DefineStdTxDict(&report);
    const std::unique_ptr<AuditList> audit = AuditOf(report, {invoice}, false);
    std::vector<std::string> users;
    for (const auto groups = audit->CreateGroupIterator(); groups->HasNext();)
        users.emplace_back(groups->GetNext().userName.c_str());
    EXPECT_EQ(users, std::vector<std::string>{"Bea (Deleted)"});
}

template <class Row>
struct WalkedRow : Row {
    Util::Status ProcessRow() override { return {}; }
};

TEST(AuditTrail, IsQueriedRowByRow) {
    Company company;
    const auto first = company.Invoice("Alpha", "2024-01-10", {{"Sales", 60}});
    const auto second = company.Bill("Mill", "2024-02-10", {{"Rent", 7}});
    ASSERT_TRUE(DeleteTransaction(second) && DeleteTransaction(first));

    AuditTrailReportData data(AuditTrailReportData::kAuditTrail);
    std::vector<unsigned> all, late;
    ASSERT_TRUE(data.GetDeletionTransactionIds({}, all));
    ASSERT_TRUE(data.GetDeletionTransactionIds(
        {.deletedFrom = Day("2001-01-01"), .datedFrom = Day("2024-02-01")}, late));
    EXPECT_EQ(all, (std::vector<unsigned>{first, second}));
    EXPECT_EQ(late, std::vector<unsigned>{second});
    data.AddTransactionIdToFind(first);
    ASSERT_TRUE(data.DoQuery());
    EXPECT_FALSE(data.AuditDataExistsForTransaction(second));
    AuditTrailReportData::TransactionHeader oldest;
    ASSERT_TRUE(data.GetFirstRevision(first, oldest));
    EXPECT_EQ(oldest.revisionNum, 1);

    WalkedRow<AuditHeaderQueryRow> header;
    const QuerySortKey byTransaction[] = {{FieldOf(header.kTable, 1786), DQE::SortDir::Ascending}};
    Query headers(header, byTransaction, nullptr, nullptr);
    ASSERT_TRUE(headers.RunQuery() && headers.LastRow());
    EXPECT_EQ(CName(header.GetTransactionNameId()).GetName(), "Mill");
    EXPECT_EQ(header.GetTransactionDate(), Day("2024-02-10"));

    WalkedRow<AuditLineItemQueryRow> line;
    const QuerySortKey byAmount[] = {{FieldOf(line.kTable, 107), DQE::SortDir::Descending}};
    Query lines(line, byAmount, nullptr, nullptr);
    ASSERT_TRUE(lines.RunQuery() && lines.FirstRow());
    EXPECT_EQ(CAccnt(line.GetAccountId()).GetName(), "Receivables");
    EXPECT_EQ(Money2Str(line.GetAmount()) + " " + line.GetPrimaryName(), "60.00 Alpha");
    EXPECT_FALSE(lines.PreviousRow());
}

}  // namespace
