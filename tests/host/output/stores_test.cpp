#include <gtest/gtest.h>

#include <QMainWindow>
#include <QTableView>

#include "host/journal/transaction.h"
#include "host/output/internal/services.h"
#include "host/output/snapshotstore.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"
#include "tests/support/company.h"

namespace {

// The tables of this folder are made with the company file.
struct OutputTables {
    OutputTables() { RegisterOutputTables(); }
};
struct OutputCompany : OutputTables, Company {};

ReportSnapshotMetadata Record(const char* name, std::size_t size) {
    ReportSnapshotMetadata record;
    record.name = name;
    record.compressedSize = size;
    record.commentSize = 8;
    return record;
}

TEST(Snapshots, ANameExistsOnceAndNoNumberComesBack) {
    OutputCompany company;
    const std::vector<std::byte> frozen(3, std::byte{7});
    ReportSnapshotMetadata first = Record("January", 3), second = Record("JANUARY", 3);
    ASSERT_TRUE(ReportSnapshotAdapter::AddSnapshot(first, frozen, "<notes>"));
    const Util::Status taken = ReportSnapshotAdapter::AddSnapshot(second, frozen, "<notes>");
    EXPECT_EQ(taken.Attribute("DMExtendedError"), Util::TString("-196"));
    second.name = "February";
    second.compressedSize = 4;
    EXPECT_FALSE(ReportSnapshotAdapter::AddSnapshot(second, frozen, "<notes>"));  // sizes do not match

    std::vector<std::byte> blob;
    Util::TString comments;
    ASSERT_TRUE(ReportSnapshotAdapter::GetSnapshotData(first.id, blob, comments));
    EXPECT_EQ(blob, frozen);
    EXPECT_EQ(comments, "<notes>");

    const std::int32_t gone = first.id;
    EXPECT_TRUE(ReportSnapshotAdapter::DeleteSnapshot(gone));
    EXPECT_FALSE(ReportSnapshotAdapter::GetSnapshotData(gone, blob, comments));
    ASSERT_TRUE(ReportSnapshotAdapter::AddSnapshot(first, frozen, "<notes>"));
    EXPECT_GT(first.id, gone);
    std::vector<ReportSnapshotMetadata> all;
    ASSERT_TRUE(ReportSnapshotAdapter::GetAllSnapshots(all));
    ASSERT_EQ(all.size(), 1u);
    EXPECT_EQ(all[0].name, "January");
}

TEST(Register, ShowsTheBalanceAfterEachLine) {
    OutputCompany company;
    CreateMainFrame("Reports");
    company.Invoice("Abel", "2024-01-02", {{"Sales", 500_usd}});
    const std::uint32_t payment = company.Payment("Abel", "2024-01-03", 80);
    TargType line;
    ASSERT_TRUE(line.ReadFromMaster(payment));
    const CAccnt receivables = company.Account("Receivables");
    MakeRegisterViews()->AcctRegOpenTransaction(receivables, line, true);

    const HWND window = WMFrontWindow();
    ASSERT_EQ(WMGetTitle(window), "Receivables");
    const auto* table = WidgetOf(window)->findChild<QTableView*>();
    const auto shown = [&](int row, int column) {
        return table->model()->index(row, column).data().toString().toStdString();
    };
    ASSERT_EQ(table->model()->rowCount(), 2);
    EXPECT_EQ(shown(0, 5), "500.00");
    EXPECT_EQ(shown(1, 6), "80.00");
    EXPECT_EQ(shown(1, 7), "420.00");
    EXPECT_EQ(shown(0, 2), "Abel");
    EXPECT_EQ(table->currentIndex().row(), 1);
    GlueDisposeWindow(window);
}

// As the bank writes it, whose statement it is compared with.
TEST(Register, IsInTheCurrencyOfItsAccount) {
    OutputCompany company;
    CreateMainFrame("Reports");
    company.Deposit("2024-01-02", {{"Sales", 110}}, {.account = "Bank Abroad"});
    const CAbstractEdListElement euro = company.Element(EdListTypeType::Currencies, "Euro");
    company.Sql("UPDATE account SET currency_id = ? WHERE name = 'Bank Abroad'", {euro.GetRecNum()});
    company.Sql("UPDATE line SET foreign_amount = amount / 11 * 10");
    const CAccnt bank = company.Account("Bank Abroad");
    MakeRegisterViews()->AcctRegOpenTransaction(bank, TargType(), false);
    const HWND window = WMFrontWindow();
    const QAbstractItemModel* rows = WidgetOf(window)->findChild<QTableView*>()->model();
    EXPECT_EQ(rows->index(0, 7).data().toString(), "100.00");
    GlueDisposeWindow(window);
}

}  // namespace
