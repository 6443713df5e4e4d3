#include "host/lists/eldictionary.h"
#include "tests/engine/axes/axes.h"

namespace {

TEST_F(Axes, ShowCustomersWithTheirJobs) {
    const CName abbott = company.Name("Abbott", NameTypeType::Customer);
    const CName kitchen = Below(abbott, "Kitchen");
    company.Name("Vale", NameTypeType::Vendor);
    company.Invoice("Abbott", "2024-01-10", {{"Sales", 100}});
    const auto tree = Build(axis::kCustomers);
    EXPECT_EQ(Rows(*tree), (Texts{"  Abbott", "    Kitchen", "    Abbott - Other", "  Total Abbott",
                                  "  No name", "TOTAL"}));
    EXPECT_EQ(Amounts(*tree), (Figures{{"Abbott - Other", 0}}));  // receivables and sales

    TCritEditTag zoom;
    tree->type->SetKZ(&zoom, tree.get(), tree->hIndex[abbott.GetRecNum()]);
    EXPECT_TRUE(DoesELCritMatch(zoom.critName, abbott.GetRecNum()));
    EXPECT_FALSE(DoesELCritMatch(zoom.critName, kitchen.GetRecNum()));
    zoom = {};
    tree->type->SetKZ(&zoom, tree.get(), tree->hIndex[0]);
    EXPECT_TRUE(DoesELCritMatch(zoom.critName, 0));
    EXPECT_FALSE(DoesELCritMatch(zoom.critName, abbott.GetRecNum()));
}

TEST_F(Axes, NameTheParentOfANestedColumn) {
    const CClass build = company.Class("Build");
    const CClass roof = Below(build, "Roof");
    company.Journal("2024-01-10", {{"Checking", 100}, {"Sales", -20, "", "Build"}, {"Sales", -80}});
    const auto tree = Build(axis::kClasses, {.direction = kColumns});
    EXPECT_EQ(Amounts(*tree), (Figures{{"Build - Other", -20}, {"Unclassified", 20}}));
    const NodeTAG& column = tree->nodes[tree->hIndex[roof.GetRecNum()]];
    EXPECT_EQ(*column.extraTitles.Get()[0].text, "(Build)");
}

TEST_F(Axes, ListContactsAndTaxIdsOfNames) {
    company.Name("Vale", NameTypeType::Vendor);
    EXPECT_EQ(Rows(*Build(axis::kPayablesVendors, {.axisOptions = 1, .noNoneNode = true})),
              (Texts{"  Vale", "    ((no tax ID on file))", "TOTAL"}));
}

// One bill for two jobs; an order of another vendor concerns no job.
TEST_F(Axes, PairVendorsWithTheJobsTheyWorkedFor) {
    company.Bill("Vale", "2024-01-10", {{"Lumber", 80, "J1"}, {"Lumber", 20, "J2"}});
    company.Bill("Hall", "2024-01-11", {{"Paper", 5}});
    const auto tree = Build(axis::kVendorThenJob);
    const Figures figures = Amounts(*tree);
    EXPECT_EQ(figures, (Figures{{"J1", 80}, {"J2", 20}}));
    const NodeCount job = NodeCount(tree->nodes.size() - 1);
    TCritEditTag zoom;
    tree->type->SetKZ(&zoom, tree.get(), job);
    EXPECT_EQ(EdListCritGetOne(zoom.critJob), tree->nodes[job].value.recNum);
    EXPECT_EQ(EdListCritGetOne(zoom.critJobCost), tree->nodes[tree->nodes[job].parent].value.recNum);
}

}  // namespace
