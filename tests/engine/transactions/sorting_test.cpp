#include <gtest/gtest.h>

#include "engine/report/axiskinds.h"
#include "engine/report/txcolumns.h"
#include "engine/transactions/listcriteria.h"
#include "engine/transactions/txsortbag.h"
#include "engine/transactions/txsortkeys.h"
#include "tests/support/company.h"

namespace {

// The lines of an account, in the order of a column.
std::vector<TargType> SortedLines(Company& company, const char* account, int column, bool descending) {
    ReportDefTag report;
    std::unique_ptr<TxReportSortBag> bag = MakeTxSortBag(TxSortBagKind::Plain);
    bag->SetReport(&report);
    bag->AddColumnSort(kByColumn, column, descending);
    std::unique_ptr<TCritType> criteria = GetTCrit();
    EdListCritSetOne(criteria->crit.critAccount, company.Account(account).GetRecNum());
    TxListRequest request;
    request.criteria = criteria.get();
    request.sortBag = std::move(bag);
    TxListTag* list = CreateTxList(std::move(request));
    std::vector<TargType> lines(list->Count());
    for (std::uint32_t i = 0; i < list->Count(); ++i) EXPECT_TRUE(TxListTargRead(list, i, lines[i]));
    CloseTxList(list);
    return lines;
}

TEST(Sorting, OrdersLinesByAmount) {
    Company company;
    company.Invoice("Alpha", "2024-01-10", {{"Sales", 10}, {"Sales", 200}, {"Sales", 30}});
    std::vector<std::int64_t> amounts;
    for (const TargType& line : SortedLines(company, "Sales", kColAmount, false))
        amounts.push_back(line.GetAmount().GetPennies());
    EXPECT_EQ(amounts, (std::vector<std::int64_t>{-20000, -3000, -1000}));
}

// More lines than are asked for their texts at once, in more than one transaction.
TEST(Sorting, ReadsCustomFieldsOfAllLinesTogether) {
    Company company;
    for (const char* word : {"pear", "apple", "fig"}) {
        const auto invoice = company.Invoice("Alpha", "2024-01-10", {{"Sales", 10}});
        DBMgr::Statement write("INSERT INTO custom_text VALUES (?, 0, 3, ?)");
        write.Bind(1, std::int64_t{invoice});
        write.Bind(2, Util::TString(word));
        ASSERT_EQ(write.Run(), 1);
    }
    std::vector<std::string> words;
    for (const TargType& line : SortedLines(company, "Sales", kColCustomField4, true))
        words.emplace_back(std::string_view(line.GetMasterCustFieldData(3)));
    EXPECT_EQ(words, (std::vector<std::string>{"pear", "fig", "apple"}));
}

// Columns that no report offers may do without.
TEST(Sorting, OrdersLinesByEachColumnThatCanBeSortedBy) {
    using namespace txcolumns;
    for (const TxColumn& column : kTable) {
        if (column.flags & kNeverSorts) continue;
        ReportDefTag report;
        report.reportType = RT_TRANS;
        report.rowAxisType = axis::kTransactionDetail;
        report.sortBy = TxRptSortByTag(column.id + 6);
        TCritType criteria;
        SetSortBy(&report, &criteria);
        std::unique_ptr<TxReportSortBag> bag = MakeTxSortBag(TxSortBagKind::Plain);
        bag->SetReport(&report);
        bag->AddSort(criteria.SortKey1, false);
        if (bag->Count() == 0 && (column.flags & kNotOffered)) continue;
        ASSERT_EQ(bag->Count(), 1u) << "column " << column.position;
        EXPECT_EQ(std::pair(bag->Get(0).component, bag->Get(0).field), std::pair(kByColumn, column.position));
    }
}

}  // namespace
