/*
 * Checks which filters are offered for a kind of report or list. A dictionary hands its fields to
 * a sink, and the tests look them up there by field number. The outcome depends on the dictionary,
 * on the custom fields defined in the company and on the list features switched on.
 */
#include "host/criteria/filtercatalog.h"

#include <map>

#include "tests/support/companylists.h"

namespace {

using FilterCatalog = CompanyLists;

// Entries are kept by field number, so a field offered twice would leave just the later one.
struct Sink : IFilterElementSink {
    void AddFilterElement(const CritFilterEntry& entry) override { byField[entry.field] = entry; }
    bool Has(int field) const { return byField.count(field) != 0; }
    std::map<std::int32_t, CritFilterEntry> byField;
};

template <class Dictionary>
Sink Offered() {
    Dictionary dictionary;
    // The entries have to be set before the dictionary is offered to the sink.
    dictionary.SetDictEntries();
    Sink sink;
    AddTargetFilterUIs(sink, dictionary);
    return sink;
}

TEST_F(FilterCatalog, OffersWhatTheKindOfReportCanFilter) {
    const Sink general = Offered<CTCritEditDictionary>();
    for (int field : {3, 4, 8, 15, 50, 77}) EXPECT_TRUE(general.Has(field)) << field;
    for (int field : {9, 28, 104, 108, 110, 113, 123, 140}) EXPECT_FALSE(general.Has(field)) << field;
    const Sink stock = Offered<CNoSerialCritEditDictionary>();
    for (int field : {15, 104, 110, 111, 113}) EXPECT_TRUE(stock.Has(field)) << field;
    const Sink numbers = Offered<CTxnBySerialOrLotCritEditDictionary>();
    EXPECT_EQ(numbers.byField.at(15).kind, FilterKind::Label);
    EXPECT_FALSE(numbers.Has(5));
    EXPECT_EQ(Offered<CStateReportCritEditDictionary>().byField.at(108).pickListId, 1659);
}

TEST_F(FilterCatalog, KeepsTheNameOfACustomFieldApart) {
    CustomFieldDef def;
    def.name = "Memo";
    // Custom field 0 is offered as field 30. Its name is also that of field 10, so it gets an
    // addition that tells the two apart.
    ASSERT_TRUE(CCustomFieldDefs::SaveCustomField(0, def));
    const Sink general = Offered<CTCritEditDictionary>();
    EXPECT_EQ(general.byField.at(10).name, "Memo");
    EXPECT_EQ(general.byField.at(30).name, "Memo (custom)");
    EXPECT_EQ(general.byField.at(30).helpId, "HAP_REPORT_FILTER_CUSTOM");
}

TEST_F(FilterCatalog, FollowsTheFieldsOfAList) {
    Sink sink;
    AddELDictFilterUIs(sink, *GetElDictionary(GetDictID(EdListTypeType::Accnts, 0)), 0);
    const CritFilterEntry& active = sink.byField.at(1);
    EXPECT_EQ(active.kind, FilterKind::LongPick);
    EXPECT_EQ(active.choices.size(), 3u);
    EXPECT_EQ(sink.byField.at(2).list, EdListTypeType::Accnts);

    constexpr int kSite = 54;
    for (const bool hasSites : {false, true}) {
        ListFeatures features;
        features.multiSite = hasSites;
        // Set before the dictionary is fetched, since the site field has to follow the feature in
        // both passes.
        SetListFeatures(features);
        Sink items;
        AddELDictFilterUIs(items, *GetElDictionary(GetDictID(EdListTypeType::Items, 0)), 0);
        EXPECT_EQ(items.Has(kSite), hasSites);
    }
}

}  // namespace
