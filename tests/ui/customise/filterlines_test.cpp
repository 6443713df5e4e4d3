// Every filter of transactions, set on the Filters page, against a plain query of the company file.
#include "engine/manager/creation.h"
#include "tests/support/richcompany.h"
#include "tests/ui/customise/filterbooks.h"

namespace {

// A pointer and not a string, so that empty text still counts as an entry: {kValue, ""} empties
// the field, while {kAtLeast} clicks.
struct Step {
    short object;
    const char* text = nullptr;  // none: a click
};
// Several panels share these objects: kFrom and kTo serve both Date and Ship Date, and kSecond and
// kThird are choices whose meaning depends on the filter that was chosen first.
constexpr short kSelection = 3537, kWide = 3591, kNarrow = 3596, kFrom = 3532, kTo = 3533;
constexpr short kSecond = 3562, kThird = 3563, kEqual = 3572, kAtMost = 3573, kAtLeast = 3574, kValue = 3575;

// Spreads over the transactions what the sample company does not enter.
constexpr const char* kDetails[] = {
    "UPDATE trans SET terms_id = 70 WHERE id % 3 = 0",
    "UPDATE trans SET ship_via_id = 70, ship_date = date, fob = 'Dock' WHERE id % 4 = 0 AND view = 4",
    "UPDATE trans SET ref_doc = 'PO-7', so_doc = 'SO-8' WHERE id % 5 = 0 AND view = 4",
    "UPDATE trans SET to_print = 1 WHERE id % 2 = 0",
    "UPDATE trans SET adjusting = 1 WHERE id % 7 = 0",
    "UPDATE line SET cleared = 2 * (trans_id % 2)",
    "UPDATE line SET pay_meth_id = 70 WHERE trans_id % 6 = 0",
    "UPDATE line SET amount = 0 WHERE trans_id = 9",
    "UPDATE line SET billing = trans_id % 2 WHERE line_no > 0 AND view = 9 AND item_id IS NULL",
    "INSERT INTO terms (id, name) VALUES (70, 'Soon')",
    "INSERT INTO ship_method (id, name) VALUES (70, 'Barrow')",
    "INSERT INTO pay_method (id, name) VALUES (70, 'Barter')",
    "INSERT INTO customer_type (id, name) VALUES (70, 'Odd')",
    "INSERT INTO vendor_type (id, name) VALUES (70, 'Odd')",
    "INSERT INTO job_type (id, name) VALUES (70, 'Odd')",
    "UPDATE name SET customer_type_id = 70, job_type_id = 70 WHERE type = 0 AND id % 2 = 1",
    "UPDATE name SET vendor_type_id = 70 WHERE type = 1 AND id % 2 = 1",
    "UPDATE name SET phone = '777', fax = '888', email = 'odd@shop', account_no = 'X9' WHERE id % 2 = 1",
};

// Display rows hold an index into the view's rows. Just those of kind Lines count, so headings and
// totals do not disturb the comparison with the query.
int LinesShown(const ShownReport& open) {
    int lines = 0;
    for (const auto& row : open.view()->displayRows)
        lines += open.view()->rows[row.entry].kind == RowKind::Lines;
    return lines;
}

// The condition may use l for the line and t for its transaction. Its parentheses keep an OR
// inside it from getting round the test for posting. The result -1 can never equal a number of
// lines shown, so a query without a row fails the comparison.
int LinesWhere(const std::string& condition) {
    const std::string sql =
        "SELECT count(*) FROM line l JOIN trans t ON t.id = l.trans_id WHERE t.posting AND (" + condition +
        ")";
    DBMgr::Statement count(sql.c_str());
    return count.Step() ? int(count.Int(0)) : -1;
}

// A line matches through either of its two names. EXISTS counts it once even when both names fit,
// where a join would count it twice.
std::string WithName(const std::string& condition) {
    return "EXISTS (SELECT 1 FROM name WHERE id IN (l.name_id, l.source_name_id) AND " + condition + ")";
}

TEST(FiltersPage, KeepsAsManyLinesAsAQueryFinds) {
    const struct {
        const char* filter;
        // Carried out in order once the filter is chosen. In the second Ship Date case the later
        // day goes into the first field, and the filter must still cover the days between the two.
        std::vector<Step> steps;
        std::string where;
    } cases[] = {
        {"Date", {{kFrom, "01/10/2024"}, {kTo, "02/10/2024"}}, "l.date BETWEEN 20240110 AND 20240210"},
        {"Date", {{3531, "Last Month"}}, "l.date BETWEEN 20240201 AND 20240229"},
        {"Ship Date", {{kFrom, "06/01/2023"}}, "t.ship_date >= 20230601"},
        {"Ship Date",  // the later day first
         {{kFrom, "02/10/2024"}, {kTo, "06/01/2023"}},
         "t.ship_date BETWEEN 20230601 AND 20240210"},
        {"Days Past Due", {{kAtLeast}, {kValue, "14"}}, "coalesce(l.due_date, l.date) <= 20240301"},
        {"Amount", {{kAtMost}, {kValue, "120"}}, "abs(l.amount) <= 12000"},
        {"Amount", {{kAtLeast}, {kValue, "1,000"}}, "abs(l.amount) >= 100000"},
        {"Amount", {{kEqual}, {kValue, ""}}, "l.amount = 0"},
        {"Account", {{3549, "Rent"}}, "l.account_id = (SELECT id FROM account WHERE name = 'Rent')"},
        {"Account",
         {{3549, "Checking"}, {3602}},
         "t.id IN (SELECT trans_id FROM line JOIN account a ON a.id = account_id WHERE a.name = 'Checking')"},
        {"Class", {{kSelection, "East"}}, "l.class_id = (SELECT id FROM class WHERE name = 'East')"},
        {"Rep", {{kSelection, "MT"}}, "t.rep_id = (SELECT id FROM sales_rep WHERE name = 'MT')"},
        {"Terms", {{kSelection, "Soon"}}, "t.terms_id = 70"},
        {"Via", {{kSelection, "Barrow"}}, "t.ship_via_id = 70"},
        {"Payment Method", {{kSelection, "Barter"}}, "l.pay_meth_id = 70"},
        {"Customer Type", {{kSelection, "Odd"}}, WithName("customer_type_id = 70")},
        {"Vendor Type", {{kSelection, "Odd"}}, WithName("vendor_type_id = 70")},
        {"Job Type", {{kSelection, "Odd"}}, WithName("job_type_id = 70")},
        {"Name Phone", {{kNarrow, "777"}}, WithName("phone = '777'")},
        {"Name Fax", {{kNarrow, "88"}}, WithName("fax = '888'")},
        {"Name E-Mail", {{kWide, "ODD"}}, WithName("email = 'odd@shop'")},
        {"Name Account Number", {{kWide, "X9"}}, WithName("account_no = 'X9'")},
        {"FOB", {{kNarrow, "Dock"}}, "t.fob = 'Dock'"},
        {"P. O. Number", {{kWide, "PO-7"}}, "t.ref_doc = 'PO-7'"},
        {"S. O. Number", {{kWide, "SO-8"}}, "t.so_doc = 'SO-8'"},
        {"Paid Status",
         {{kThird}},
         "coalesce(l.open_amount, (SELECT open_amount FROM line WHERE trans_id = t.id AND line_no = 0)) <> "
         "0"},
        {"Detail Level", {{kSecond}}, "l.line_no = 0"},
        {"Detail Level", {{kThird}}, "l.line_no > 0"},
        {"Cleared", {{kSecond}}, "l.cleared"},
        {"Cleared", {{kThird}}, "NOT l.cleared"},
        {"Billing Status", {{kThird}}, "l.billing = 0"},
        {"To Be Printed", {{kSecond}}, "t.to_print"},
        {"Adjusting Entries", {{kSecond}}, "t.adjusting"},
    };
    RichCompany company;
    // Plain SQL writes these rows behind the program's back, so the company is opened again
    // afterwards, before any report or filter list is read.
    for (const char* sql : kDetails) EXPECT_GE(DBMgr::Statement(sql).Run(), 0);
    company.Reopen();
    // The condition "1" holds for each line, which makes this the count of all posting lines.
    const int all = LinesWhere("1");
    for (const auto& each : cases) {
        SCOPED_TRACE(each.filter + (": " + each.where));
        // A new report for each case, so that no filter is carried over from the one before.
        const ShownReport detail(rpt::kCustomDetail, "2000-01-01", "2024-03-15");
        ProcessPendingMessages();
        // The query has no limit on dates, so the comparison is fair only if the unfiltered report
        // starts with all posting lines.
        ASSERT_EQ(LinesShown(detail), all);
        OnFiltersPage(detail.report, [&](const FiltersUser& user) {
            user.Chooses(each.filter);
            for (const Step& step : each.steps)
                EXPECT_TRUE(step.text ? user.Enters(step.object, step.text) : user.Clicks(step.object));
        });
        const int expected = LinesWhere(each.where);
        EXPECT_EQ(LinesShown(detail), expected);
        // A filter that does nothing would leave all lines and one that fits nothing would leave
        // none. Demanding a count strictly between keeps either from passing by chance.
        EXPECT_TRUE(expected > 0 && expected < all) << "the company has nothing to tell apart";
        EXPECT_NE(FilterListRibbonBarMgr::GetReportFilterSettings(detail.report)[each.filter], "");
    }
}

}  // namespace
