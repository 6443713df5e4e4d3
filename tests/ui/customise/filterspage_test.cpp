// Filters as a user sets them on the Filters page, and the lines that they leave.
#include "ui/customise/filterspage.h"
#include "engine/manager/creation.h"
#include "host/shell/reporttypes.h"
#include "host/shell/users.h"
#include "tests/support/richcompany.h"
#include "tests/ui/customise/filterbooks.h"
#include "ui/customise/filterkinds.h"
#include "ui/properties/jobproperties.h"

namespace {

using User = const FiltersUser&;
// The first two are fields on filter panels, the last two are the lists in the forms that open for
// choosing several types or several entries.
constexpr short kPick = 3557, kSelection = 3537, kTypesList = 6202, kEntriesList = 2;
// Has to keep the order in which FirstQuarter::Numbers() puts its result together.
constexpr const char* kEverything = "101 102 B1 C1 P1";

struct Step {
    short object;
    const char* text = nullptr;  // none: a click
};

// Each case takes one filter through its whole life: set on the page, read back from the bar,
// looked at again without a change, and removed with the bar's cross.
TEST(FiltersPage, EachKindKeepsItsLinesShowsInTheBarComesBackAndCanBeRemoved) {
    const struct {
        const char* filter;
        std::vector<Step> steps;
        // What the bar should say and which documents should remain. Bounds entered the wrong way
        // round come out in order: 600 and 400 read "400.00 - 600.00". A single number in the
        // second field, such as B1, stands for itself alone. No document here is non-posting, so
        // that case leaves none.
        const char *setting, *numbers;
    } cases[] = {
        {"Name", {{kSelection, "Baker Ltd"}}, "Baker Ltd", "102"},
        {"Item", {{kSelection, "Consulting"}}, "Consulting", "101 102"},
        {"Account", {{3549, "Rent"}}, "Rent", "B1"},
        {"Account", {{3549, "Checking"}, {3603}, {3604, "Payables"}}, "Checking", "C1"},
        {"Number", {{3581, "102"}, {3582, "101"}}, "101 to 102", "101 102"},
        {"Number", {{3582, "B1"}}, "B1", "B1"},
        {"Amount", {{3572}, {3575, "500"}}, "500.00", "102"},
        {"Amount", {{3576}, {3577, "600"}, {3579, "400"}}, "400.00 - 600.00", "102"},
        {"Memo", {{3591, "winter"}}, "winter", "101"},
        {"Transaction Type", {{kPick, "Bill"}}, "Bill", "B1"},
        {"Due Date", {{3532, "02/20/2024"}, {3533, "02/20/2024"}}, "Custom", "102"},
        {"Posting Status", {{3562}}, "Non-posting", ""},
    };
    FilterBooks books;
    for (const auto& each : cases) {
        SCOPED_TRACE(std::string(each.filter) + ": " + each.setting);
        FirstQuarter detail(rpt::kCustomDetail);
        EXPECT_TRUE(OnFiltersPage(detail.report, [&](User user) {
            user.Chooses(each.filter);
            for (const Step& step : each.steps)
                EXPECT_TRUE(step.text ? user.Enters(step.object, step.text) : user.Clicks(step.object));
        }));
        EXPECT_EQ(detail.Numbers(), each.numbers);
        EXPECT_EQ(detail.Filters()[each.filter], each.setting);

        // False is the point here: choosing the active filter and pressing OK must not count as a
        // change.
        EXPECT_FALSE(OnFiltersPage(detail.report, [&](User user) {
            EXPECT_TRUE(user.Enters(user.kCurrent, each.filter));
            EXPECT_EQ(user.Sees(user.kName), each.filter);
        }));
        detail.Bar().RemoveFilter(each.filter);
        // The bar's removal is followed by queued work, which has to be done before the lines are
        // counted again.
        ProcessPendingMessages();
        EXPECT_EQ(detail.Numbers(), kEverything);
        EXPECT_FALSE(detail.Filters().contains(each.filter));
    }
}

// A filter set while classes were in use goes on working after the preference is turned off, and
// it can still be removed from the bar.
TEST(FiltersPage, ShowsAFilterInForceAfterItsFeatureIsGone) {
    FilterBooks books;
    books.Class("Shop");
    books.Prefer({{"UseClasses", "1"}});
    FirstQuarter detail(rpt::kCustomDetail);
    OnFiltersPage(detail.report, [](User user) {
        user.Chooses("Class");
        EXPECT_TRUE(user.Enters(kSelection, "Shop"));
    });
    books.Prefer({{"UseClasses", "0"}});
    // None of the documents has a class, so a filter on "Shop" that is still in force leaves
    // nothing.
    EXPECT_EQ(detail.Numbers(), "");
    EXPECT_EQ(detail.Filters()["Class"], "Shop");
    detail.Bar().RemoveFilter("Class");
    ProcessPendingMessages();
    EXPECT_EQ(detail.Numbers(), kEverything);
}

// The list behind this filter holds vendors only: customers are missing both by name and as the
// group of all customers.
TEST(FiltersPage, NoCustomerIsOfferedAsAVendor) {
    FilterBooks books;
    FirstQuarter detail(rpt::kCustomDetail);
    OnFiltersPage(detail.report, [](User user) {
        user.Chooses("Preferred Vendor");
        for (const char* name : {"Acme Supplies", "All customers and jobs"})
            EXPECT_FALSE(user.Enters(kSelection, name)) << name;
        for (const char* name : {"Delta", "All vendors"}) EXPECT_TRUE(user.Enters(kSelection, name)) << name;
    });
}

TEST(FiltersPage, SeveralTypesGiveWayToOneAndNoneIsNoChoice) {
    FilterBooks books;
    FirstQuarter detail(rpt::kCustomDetail);
    // Entering "Selected types..." brings up a second form, so it is passed to Ticks, which
    // installs the driver for that form first. OK on the page itself follows in either case;
    // `button` closes the inner form only.
    const auto tick = [&](std::vector<const char*> types, short button) {
        OnFiltersPage(detail.report, [&](User user) {
            user.Chooses("Transaction Type");
            user.Ticks([&] { user.Enters(kPick, "Selected types..."); }, kTypesList, types, button);
        });
    };
    tick({"Invoice", "Bill"}, FiltersUser::kOk);
    EXPECT_EQ(detail.Numbers(), "101 102 B1");

    OnFiltersPage(detail.report, [](User user) {
        user.Chooses("Transaction Type");
        user.Enters(kPick, "Bill");
        // A single type takes the place of the two ticked before, and has to outlast a change of
        // tabs before OK is pressed.
        user.LeavesAndComesBack();
        EXPECT_EQ(user.Sees(kPick), "Bill");
    });
    EXPECT_EQ(detail.Numbers(), "B1");

    // Cancel in the inner form drops the tick on Invoice, so the OK that follows on the page still
    // finds Bill.
    tick({"Invoice"}, FiltersUser::kCancel);
    EXPECT_EQ(detail.Filters()["Transaction Type"], "Bill");
    // The list opens with the type in force already ticked, so the click clears it. OK with
    // nothing ticked then leaves the former filter as it was.
    tick({"Bill"}, FiltersUser::kOk);  // takes the only mark off
    EXPECT_EQ(detail.Filters()["Transaction Type"], "Bill");
    EXPECT_EQ(detail.Numbers(), "B1");
}

// The whole visit ends without a change, although Memo is set twice: the first entry is removed
// and the second reverted before OK, so OnFiltersPage returns false.
TEST(FiltersPage, RemovesRevertsAndSurvivesASearchThatFindsNothing) {
    FilterBooks books;
    FirstQuarter detail(rpt::kCustomDetail);
    EXPECT_FALSE(OnFiltersPage(detail.report, [](User user) {
        EXPECT_FALSE(user.Clicks(user.kRemove));  // the first filter is not active
        // Capital or small letters make no difference to the search, and the page moves to the
        // filter it finds. The list is narrowed as well, which is why "Name" cannot be chosen
        // next.
        user.Enters(user.kSearch, "MEM");
        EXPECT_EQ(user.Sees(user.kName), "Memo");
        EXPECT_FALSE(user.Enters(user.kChoose, "Name"));
        user.Enters(3591, "x");
        EXPECT_TRUE(user.Clicks(user.kRemove));
        // Removing the filter clears its panel too, so no old text is left to be applied again.
        EXPECT_EQ(user.Sees(3591), "");

        user.Enters(3591, "y");
        // With no match there is no filter to show. The Memo entry made before must survive this
        // and the change of tabs.
        user.Enters(user.kSearch, "no such filter");
        user.LeavesAndComesBack();
        EXPECT_TRUE(user.Enters(user.kCurrent, "Memo"));
        // Revert takes the page back to the state it opened in: no Memo among the active filters,
        // and Account, the first filter, on show.
        user.Clicks(user.kRevert);
        EXPECT_FALSE(user.Enters(user.kCurrent, "Memo"));
        EXPECT_EQ(user.Sees(user.kName), "Account");
    }));
}

TEST(FiltersPage, AUserOfOneAreaCanNeitherChangeNorRemoveTheTypes) {
    FilterBooks books;
    // The role and the user have to be in the tables before LogOn can find Sam, and the report is
    // opened after it, so it is Sam's report.
    for (const char* sql : {"INSERT INTO role (id, name) VALUES (70, 'Sales')",
                            "INSERT INTO role_right (role_id, area, level) VALUES (70, 1, 3), (70, 6, 1)",
                            "INSERT INTO app_user (id, name, role_id) VALUES (70, 'Sam', 70)"})
        EXPECT_GE(DBMgr::Statement(sql).Run(), 0);
    ASSERT_TRUE(LogOn("Sam"));
    FirstQuarter detail(rpt::kCustomDetail);
    const MessageCollector told;
    EXPECT_FALSE(OnFiltersPage(detail.report, [](User user) {
        user.Chooses("Transaction Type");
        EXPECT_FALSE(user.Enters(kPick, "Bill"));  // not even offered
        EXPECT_FALSE(user.Enters(kPick, "Invoice"));
        user.Clicks(user.kRemove);
    }));
    detail.Bar().RemoveFilter("Transaction Type");
    // One message for entering "Invoice", one for the Remove button and one for the bar. "Bill"
    // adds none, since it is not in the list at all.
    ASSERT_EQ(told.Messages().size(), 3u);
    EXPECT_EQ(told.Messages()[0].text, "You do not have permission to change this filter.");
    EXPECT_EQ(told.Messages()[1].text, "You do not have permission to remove this filter.");
    EXPECT_EQ(told.Messages()[2].text, told.Messages()[1].text);
    // Bill B1 and its payment C1 are kept from this user even though nobody set a filter.
    EXPECT_EQ(detail.Numbers(), "101 102 P1");
}

TEST(FiltersPage, FiltersAListByItsFields) {
    FilterBooks books;
    // A list has no period, so it is opened with empty dates and not through FirstQuarter, which
    // always gives some.
    ShownReport customers(rpt::kCustomerPhoneList, "", "", ShownReport::kWithBars);
    OnFiltersPage(customers.report, [](User user) {
        user.Chooses("Customer");
        EXPECT_TRUE(user.Enters(kSelection, "Baker Ltd"));
    });
    EXPECT_NE(customers.Text().find("Baker"), std::string::npos);
    EXPECT_EQ(customers.Text().find("Acme"), std::string::npos);
}

// This report does not give up its customer: the cross on the bar brings one message and the
// filter stays.
TEST(FiltersPage, APriceListKeepsTheCustomerWhoseCrossIsClicked) {
    FilterBooks books;
    FirstQuarter prices(rpt::kPriceListForCustomer);
    OnFiltersPage(prices.report, [](User user) {
        user.Chooses("Name");
        EXPECT_TRUE(user.Enters(kSelection, "Baker Ltd"));
    });
    const MessageCollector told;
    prices.Bar().RemoveFilter("Name");
    EXPECT_EQ(told.Messages().size(), 1u);
    EXPECT_EQ(prices.Filters()["Name"], "Baker Ltd");
}

TEST(FiltersPage, AFlagOfTheReportStaysThroughVisitsAndGoesWithTheBar) {
    FilterBooks books;
    FirstQuarter stock(rpt::kSalesByItemSummary);
    OnFiltersPage(stock.report, [](User user) {
        user.Chooses("Hide Zero Quantity");
        user.Clicks(3678);
        // Each return has to restore the tick from what was chosen, since OK has not yet written
        // it to the report.
        user.LeavesAndComesBack();
        user.LeavesAndComesBack();
        EXPECT_TRUE(ButtonGetCheck(FormMgrGetObjHandle(user.form, 3678)));
    });
    // This choice ends up in a field of the report itself, so both the field and the bar's text
    // are checked. Removing the filter has to reset that field too.
    EXPECT_TRUE(stock.report->hideZeroQOH);
    EXPECT_EQ(stock.Filters()["Hide Zero Quantity"], "Yes");
    stock.Bar().RemoveFilter("Hide Zero Quantity");
    EXPECT_FALSE(stock.report->hideZeroQOH);
}

TEST(FiltersPage, TimeReportsFilterTheirActivities) {
    FilterBooks books;
    const FirstQuarter engine(rpt::kProfitAndLoss);
    ReportDefTag report;
    report.stdReportType = rpt::kTimeByJobDetail;
    // The settings are made from a bare report definition, and its type decides which class is
    // created. The cast to CRPTime& below throws if it is another one.
    const auto settings = CReportProperties::Create(&report);
    const FormDriver former = SetFormDriver([](FormWinTag* window) {
        const FiltersUser user{FormWinGetFormMgr(window)};
        user.Chooses("Item");
        user.Enters(kSelection, "Consulting");
        user.Clicks(user.kOk);
    });
    // The form works on the settings directly, without ModifyReport, so the driver is installed
    // and put back by hand.
    CReportModifierForm(settings.get(), "", CReportModifierForm::kAllPages, CReportModifierForm::kFiltersTab,
                        nullptr)
        .DisplayUI();
    SetFormDriver(former);
    // The item has to arrive in the criteria for activities, which these settings keep for
    // themselves.
    EXPECT_EQ(EdListCritGetString(dynamic_cast<CRPTime&>(*settings).GetActCritEdit()->critItem),
              "Consulting");
}

// Whatever a report's own filter holds, looking at the panels and pressing OK is no change.
TEST(FiltersPage, LookingAtTheFiltersOfAnyReportChangesNothing) {
    RichCompany company;
    const MessageCollector quiet;
    int opened = 0;
    // Numbers are tried blindly. One that cannot be opened as a report throws and is skipped.
    for (unsigned number = 0; number < 500; ++number) {
        // Lets the report be built inside the try block and still live on after it.
        std::optional<ShownReport> open;
        try {
            open.emplace(StandardReportType(number));
        } catch (const std::runtime_error&) {
            continue;
        }
        SCOPED_TRACE(number);
        ++opened;
        const FilterPairs filters = FilterListRibbonBarMgr::GetReportFilterSettings(open->report);
        // A copy taken before the visit, so that a change to the criteria shows even if
        // ModifyReport reports none.
        const TCritEditTag before = open->report->critEdit;
        EXPECT_FALSE(OnFiltersPage(open->report, [&](User user) {
            for (const auto& [name, setting] : filters) {
                EXPECT_FALSE(setting.IsEmpty()) << name.c_str();
                user.Chooses(name.c_str());
            }
        }));
        EXPECT_TRUE(open->report->critEdit == before);
    }
    // Without this the test would pass even if nearly every number were skipped.
    EXPECT_GT(opened, 100);
}

// ---- Elements by themselves

// Shows one element's panel to a user, as a page would.
void OnPanelOf(CFilterUI& element, const std::function<void(User)>& work) {
    constexpr short kPanel = 10402;
    // The driver runs while FormWinCreate has the form open, so the former one can go back right
    // after that call.
    const FormDriver former = SetFormDriver([&](FormWinTag* window) { work({FormWinGetFormMgr(window)}); });
    FormOptions options;
    // The panel works on the caller's element through a pointer. The element must outlive the
    // form, and it holds the choices once the form has closed.
    options.fields = {Field::Panel(kPanel, FilterUISubFormProc, &element, &element)};
    FormWinCreate(HINSTANCE::Engine, CRMFilters::kListFiltersForm, std::move(options));
    SetFormDriver(former);
}

TEST(FilterElements, ARefusedNameBringsBackTheCustomerThatWasAcceptedLast) {
    FilterBooks books;
    CEdListOnlyOneCustomerAllowedOnFilterUI customer({}, EdListTypeType::Names, 0);
    const MessageCollector told;
    OnPanelOf(customer, [](User user) {
        // Acme and then Baker are accepted, one after the other. Delta is a vendor, so it is
        // refused with a message, and the field goes back to Baker, the latest valid name, not to
        // Acme.
        for (const char* name : {"Acme Supplies", "Baker Ltd", "Delta"}) user.Enters(kSelection, name);
        EXPECT_EQ(user.Sees(kSelection), "Baker Ltd");
    });
    ASSERT_EQ(told.Messages().size(), 1u);
    EXPECT_EQ(told.Messages()[0].text, "This report can show only 1 customer at a time.");
}

TEST(FilterElements, SitesAndBinsTogetherAreRefusedAndTheFormerChoiceStays) {
    FilterBooks books;
    books.Prefer({{"MultiSite", "1"}, {"RSB", "1"}});
    // Shelf and Rack become bins of Shed, while Yard is a site without any. Shed is written before
    // the two name it as their parent.
    CSite shed(kNewElement), shelf(kNewElement), rack(kNewElement), yard(kNewElement);
    shed.SetName("Shed");
    ASSERT_TRUE(shed.WriteToDisk());
    shelf.SetName("Shelf");
    shelf.SetParent(shed);
    ASSERT_TRUE(shelf.WriteToDisk());
    rack.SetName("Rack");
    rack.SetParent(shed);
    ASSERT_TRUE(rack.WriteToDisk());
    yard.SetName("Yard");
    ASSERT_TRUE(yard.WriteToDisk());
    CInvSiteRSBSelectableFilterUI sites({}, EdListTypeType::Sites, 0, {.rsbShown = true});
    const MessageCollector told;
    OnPanelOf(sites, [&](User user) {
        constexpr short kSites = 3553;
        const auto several = [&] { user.Enters(kSites, "Selected ..."); };
        EXPECT_TRUE(user.Enters(kSites, "Shelf"));
        // Shelf is already ticked, so adding Yard would mix a bin with a site. That is refused,
        // and the choice stays at Shelf alone.
        user.Ticks(several, kEntriesList, {"Yard"});
        EXPECT_EQ(told.Messages().size(), 1u);
        EXPECT_EQ(EdListCritGetOne(sites.GetSelection()), shelf.GetRecNum());
        EXPECT_TRUE(sites.GetIsOnlyChildrenSelected());

        user.Ticks(several, kEntriesList, {"Shed", "Yard"});  // Shed with its bins
        // Two clicks on the same row cancel out, so the choice is still whole sites and no new
        // message appears.
        user.Ticks(several, kEntriesList, {"Shed", "Shed"});  // off and on again
        EXPECT_EQ(told.Messages().size(), 1u);
        user.Ticks(several, kEntriesList, {"Shed:Rack"});  // and not the shelf
        EXPECT_EQ(told.Messages().size(), 2u);
    });
    // After the second refusal the choice accepted last is still there: two entries, and not bins
    // only.
    EXPECT_EQ(sites.GetSelection().list.GetCount(), 2);
    EXPECT_FALSE(sites.GetIsOnlyChildrenSelected());
}

TEST(FilterElements, TakeOneSerialNumberOnly) {
    FilterBooks books;
    CSerialNumberFilterUI number(FilterIdentity{});
    const MessageCollector told;
    OnPanelOf(number, [](User user) {
        // The field takes no text until the option before it is clicked. This refusal is silent,
        // so the one message counted below belongs to "A1, A2".
        EXPECT_FALSE(user.Enters(3665, "A1"));  // not before "Number:" is chosen
        user.Clicks(3664);
        EXPECT_FALSE(user.Enters(3665, "A1, A2"));
        EXPECT_TRUE(user.Enters(3665, "A1;"));
    });
    EXPECT_EQ(told.Messages().size(), 1u);
    // The semicolon at the end is dropped, whereas a second number after a comma makes the entry
    // invalid.
    EXPECT_EQ(number.GetSettingAsString(), "A1");
}

TEST(FilterElements, RefuseATextThatTheCustomFieldCouldNotHold) {
    FilterBooks books;
    books.Prefer({{"IsCustomFieldEnhancementEnabled", "1"}});
    CustomFieldDef zone;
    zone.name = "Zone";
    // The pattern lets "12" through and refuses "AB", and the filter on the field applies the same
    // rule as the field itself.
    zone.dataType.pattern = "99";
    ASSERT_TRUE(CCustomFieldDefs::SaveCustomField(1, zone));
    FirstQuarter detail(rpt::kCustomDetail);
    const MessageCollector told;
    OnFiltersPage(detail.report, [](User user) {
        user.Chooses("Zone");
        EXPECT_FALSE(user.Enters(3591, "AB"));
        EXPECT_TRUE(user.Enters(3591, "12"));
    });
    EXPECT_EQ(told.Messages().size(), 1u);
    // Index 1 is the place under which the field was saved above.
    EXPECT_EQ(detail.report->critEdit.custFieldData[1], "12");
}

TEST(FilterElements, WriteBackWhatTheyReadAndSayWhatItMeans) {
    FilterBooks books;
    const auto picks = [](std::vector<TString> texts) {
        PickListPtr list = PickListNew();
        // The size before the new item goes in serves as its number, so the texts are numbered
        // from 0.
        for (const TString& text : texts) PickListAddItem(*list, int(list->items.size()), text);
        return list;
    };
    // A round trip: the element reads one stored filter, must describe it as `setting`, and must
    // write back an equal bag. An empty setting means that the element did not take the filter; it
    // then has to be inactive, and there is nothing to write.
    const auto check = [](CFilterUI&& element, const CMemorizableFilter& filter, const TString& setting) {
        CMemorizableFilterBag read, written;
        read.Add(filter.Clone());
        element.ReadFromMemorizableFilterBag(&read);
        EXPECT_EQ(element.GetSettingAsString(), setting);
        EXPECT_EQ(element.IsActive(), !setting.IsEmpty()) << setting.c_str();
        if (!element.IsActive()) return;
        element.AddMemFiltersToMemBag(written);
        EXPECT_TRUE(written == read) << setting.c_str();
        // Nothing is asserted about the panel; showing it once merely has to go through with this
        // filter loaded.
        OnPanelOf(element, [](User) {});
    };
    constexpr ComponentType kOwn = ComponentType::Own;
    const TString endless = std::string(120, 'x');
    // The wording depends on the kind of range: for the same mode and limit a long range says "<
    // 10" and a short one "<= 10".
    check(CLongRangeFilterUI(FilterIdentity{}), CLongMemorizableFilter(kOwn, 0, 10, FilterMode::AtMost),
          "< 10");
    check(CShortRangeFilterUI(FilterIdentity{}), CShortMemorizableFilter(kOwn, 0, 10, FilterMode::AtMost),
          "<= 10");
    check(CShortRangeFilterUI(FilterIdentity{}), CShortMemorizableFilter(kOwn, 0, 1, 7, FilterMode::Between),
          "1 to 7");
    // 90 minutes read as 1:30, and "at least" is written with a plain ">".
    check(CTimeTypeFilterUI(FilterIdentity{}),
          CTimeTypeMemorizableFilter(kOwn, 0, TimeType::FromMinutes(90), FilterMode::AtLeast), "> 1:30");
    // The stored 1 means "AL", which is item 2 when "All" counts as 0, so here the stored values
    // run one behind the items.
    check(CCharPickFilterUI({}, picks({"All", "AK", "AL"}), true), CCharMemorizableFilter(kOwn, 0, 1), "AL");
    // Billing values do not follow the position in the list: 5 stands for "No", which is item 1,
    // and 5 must be written back.
    check(CBillingCharPickFilterUI({}, picks({"Any", "No", "Not yet", "Yes"}), false),
          CCharMemorizableFilter(kOwn, 0, 5), "No");
    const PickListPtr colours = picks({"All", "Dark red", "Red", endless});
    check(CStringPickFilterUI({}, colours, 30), CStringMemorizableFilter(kOwn, 0, "Red"), "Red");
    // Only a whole item counts. "Dark" merely begins "Dark red", so the element stays inactive
    // with an empty setting.
    check(CStringPickFilterUI({}, colours, 30), CStringMemorizableFilter(kOwn, 0, "Dark"), "");
    // The description is cut from 120 characters to 99, yet the bag written back must still equal
    // the one that was read.
    check(CStringPickFilterUI({}, colours, 30), CStringMemorizableFilter(kOwn, 0, endless), endless.Left(99));
}

TEST(FilterElements, ALetterFindsTheNextNameThatBeginsWithIt) {
    CFilterUIBag bag;
    for (const char* name : {"Class", "apple", "Amount", "Account"})
        bag.Add(std::make_unique<CLabelFilterUI>(FilterIdentity{ComponentType::Own, 0, name, {}, {}}));
    bag.SortUI();
    // Sorting puts Account at 0 and Amount at 1. The search begins after the given place, so from
    // 0 it finds Amount, and a small letter typed finds a capital initial.
    EXPECT_EQ(bag.GetKeyMatch('a', 0, kVisibleFilters), 1);
    EXPECT_EQ(bag.GetKeyMatch('A', 1, kVisibleFilters), 0);  // round, past the small initial
    // With no match the place passed in comes back unchanged.
    EXPECT_EQ(bag.GetKeyMatch('x', 2, kVisibleFilters), 2);
}

}  // namespace
