// Whoever tries the report center on the sample company finds something behind every entry.
#include "app/plugins/reportshelves.h"
#include "app/samplecompany.h"
#include "tests/support/sampleuser.h"
#include "tests/ui/reportcenter/program.h"

namespace {

class CenterOfTheSample : StartedProgram, public testing::Test {
protected:
    Today today{"2025-01-01"};  // "this month" and "this year" have one day
    Company company;
    MessageCollector messages;
    SampleUser user;
};

TEST_F(CenterOfTheSample, EveryEntryOpensShowsRowsAndBecomesTheMostRecent) {
    ASSERT_EQ(FillCompany([] { WriteSampleCompany(); }).Text(), "");
    const ReportShelves shelves;
    ASSERT_GT(shelves.Standard().size(), 200u);
    for (const OfferedReport& entry : shelves.Standard()) {
        SCOPED_TRACE((entry.id + " " + entry.title).c_str());
        OpenOfferedReport(entry);
        ProcessPendingMessages();
        EXPECT_TRUE(ShowsRows(WMFrontChildWindow()));
        EXPECT_EQ(ReportShelves().Recent().value().at(0).id, entry.id);
        while (const HWND window = WMFrontChildWindow()) GlueDisposeWindow(window);
        ProcessPendingMessages();
    }
    for (const ShownMessage& message : messages.Messages())
        EXPECT_THAT(message.text.c_str(), testing::StartsWith("A balance sheet by class"));  // takes longer
}

}  // namespace
