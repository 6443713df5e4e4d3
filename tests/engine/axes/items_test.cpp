#include "tests/engine/axes/axes.h"

namespace {

void Put(const CItem& item, const CName& vendor, const CAbstractEdListElement& category) {
    DBMgr::Statement change("UPDATE item SET vendor_id = ?, category_id = ? WHERE id = ?");
    change.BindId(1, vendor.GetRecNum());
    change.BindId(2, category.GetRecNum());
    change.BindId(3, item.GetRecNum());
    EXPECT_EQ(change.Run(), 1);
    EdListUnloadAll();
}

class ItemAxes : public Axes {
protected:
    ItemAxes() {
        const CItem doors = company.Part("Doors", 50, 100);
        Below(doors, "Oak");
        company.Part("Nails", 1, 2);
        CItem advice(kNewElement);
        advice.SetName("Advice");
        advice.SetPostAccnt(company.Account("Services"));
        EXPECT_TRUE(advice.WriteToDisk());
    }
    static CItem ItemNamed(const char* name) { return CItem(EdListStringToItem(GetItemListPtr(), name)); }
};

TEST_F(ItemAxes, GroupItemsByTheirType) {
    const auto tree = Build(axis::kItems);
    const Texts rows = Rows(*tree);
    EXPECT_EQ(Texts(rows.begin(), rows.begin() + 8),
              (Texts{"  Inventory", "    Doors", "      Oak", "      Doors - Other", "    Total Doors",
                     "    Nails", "  Total Inventory", "  Assembly"}));
    company.Bill("Vale", "2024-01-10", {{"Nails", 10_pcs}});
    company.Invoice("Abbott", "2024-01-20", {{"Nails", 5_pcs}, {"Advice", 70}});
    report.critEdit.critAccount.sel = 20;
    EXPECT_EQ(Amounts(*tree), (Figures{{"Nails", -5}, {"Advice", -70}}));  // income 10 less cost 5

    const auto groups = Build(axis::kItemTypes);
    EXPECT_EQ(Amounts(*groups), (Figures{{"Inventory", -5}, {"Service", -70}}));
}

TEST_F(ItemAxes, PutItemsUnderTheirVendorAndCategory) {
    const CName vale = company.Name("Vale", NameTypeType::Vendor);
    CAbstractEdListElement hardware(EdListTypeType::Categories, kNewElement);
    hardware.SetName("Hardware");
    ASSERT_TRUE(hardware.WriteToDisk());
    Put(ItemNamed("Nails"), vale, hardware);
    company.Bill("Hall", "2024-01-10", {{"Nails", 10_pcs}, {"Doors", 1_pcs}});

    const auto vendors = Build(axis::kItemsByVendor);
    EXPECT_EQ(Rows(*vendors),
              (Texts{"  Hall", "  Vale", "    Nails", "    Vale - Other", "  Total Vale", "  No vendor",
                     "    Doors", "    Oak", "    Other", "  Total No vendor"}));
    const auto categories = Build(axis::kItemsByCategory);
    for (NodeTreeTag* tree : {vendors.get(), categories.get()}) {
        const NodeTAG& row = tree->nodes[tree->hIndex[ItemNamed("Nails").GetRecNum()]];
        EXPECT_EQ(*row.title.text, "Nails");
    }
    const NodeCount nails = categories->hIndex[ItemNamed("Nails").GetRecNum()];
    TCritEditTag zoom;
    categories->type->SetKZ(&zoom, categories.get(), nails);
    EXPECT_EQ(EdListCritGetOne(zoom.critItem), ItemNamed("Nails").GetRecNum());
    EXPECT_EQ(EdListCritGetOne(zoom.critCategory), hardware.GetRecNum());
    zoom = {};
    categories->type->SetKZ(&zoom, categories.get(), categories->hIndex[ItemNamed("Oak").GetRecNum()]);
    EXPECT_TRUE(DoesELCritMatch(zoom.critCategory, 0));  // items without a category
    EXPECT_FALSE(DoesELCritMatch(zoom.critCategory, hardware.GetRecNum()));
    EXPECT_NE(categories->hIndex[0], NODELINKPTR_NULL);  // lines without an item
}

// Above 10,000 pairs only those with lines get a row; the figures stay.
TEST_F(ItemAxes, ShowWhatEachCustomerBought) {
    company.Bill("Hall", "2024-01-10", {{"Nails", 10_pcs}, {"Doors", 1_pcs}});
    company.Invoice("Abbott", "2024-01-20", {{"Nails", 5_pcs}});
    company.Invoice("Baker", "2024-01-20", {{"Advice", 100}});
    report.critEdit.critAccount.sel = 23;  // income
    const Figures expected = {{"Nails", -10}, {"Advice", -100}};
    const auto all = Build(axis::kItemsByCustomer);
    EXPECT_EQ(Amounts(*all), expected);

    ASSERT_EQ(TransactionManager::BeginTransaction(), 0);
    for (int i = 0; i < 2600; ++i) company.Name(("C" + std::to_string(i)).c_str(), NameTypeType::Customer);
    ASSERT_TRUE(TransactionManager::EndTransaction());
    const auto reduced = Build(axis::kItemsByCustomer);
    EXPECT_EQ(Amounts(*reduced), expected);
    EXPECT_LT(reduced->nodes.size(), all->nodes.size());
}

}  // namespace
