#include "host/output/internal/sheetreferences.h"

#include <gtest/gtest.h>

#include "host/output/internal/sheetformulas.h"

namespace {

const std::string kReport = "xl/worksheets/report.xml", kNotes = "xl/pivotCache/notes.xml";

// A line for each row. Titles stand in its first columns, by their indent; "|" begins the next figure.
void PutReport(ZipPackage& book, const std::string& text) {
    std::string cells;
    std::istringstream lines(text);
    int row = 0;
    for (std::string line; std::getline(lines, line); ++row) {
        const auto put = [&](int column, const std::string& words) {
            if (!words.empty())
                cells += "<c r=\"" + CellName(row, column) + "\" t=\"inlineStr\"><is><t>" + words +
                         "</t></is></c>";
        };
        std::istringstream parts(line);
        std::string part;
        std::getline(parts, part, '|');
        const std::size_t indent = part.find_first_not_of(' ');
        if (indent != std::string::npos) put(int(indent), part.substr(indent));
        for (int column = 2; std::getline(parts, part, '|'); ++column) put(column, part);
    }
    book.Put(kReport, "<worksheet><sheetData><row>" + cells + "</row></sheetData></worksheet>");
}

// What a formula of another sheet has become.
std::string Followed(ZipPackage book, const ZipPackage& now, const std::string& formulas) {
    book.Put(kNotes, formulas);
    FollowTitles(book, "P & L", {book, kReport, 1, 1}, {now, kReport, 1, 1});
    return book.Content(kNotes).value_or("");
}

const char* const kFebruary =
    "|Jan 24|Feb 1 - 20, 24|TOTAL\nIncome\n Sales\n Services\nTotal Income\nExpense\n Fuel\n Rent\nTotal "
    "Expense\nNet Income";
const char* const kMarch =
    "|Jan 24|Feb 24|Mar 24|TOTAL\nIncome\n Advice\n Sales\n Services\n Tips\nTotal Income\nExpense\n "
    "Rent\nTotal Expense\nNet Income";

TEST(SheetReferences, FollowTheTitlesOfAReport) {
    ZipPackage before, now;
    PutReport(before, kFebruary);
    PutReport(now, kMarch);
    const std::pair<const char*, const char*> cases[] = {
        {"'P &amp; L'!E10*2", "'P &amp; L'!F11*2"},  // net income, all months
        {"&apos;P &amp; L&apos;!$D$3+D3", "'P &amp; L'!$D$4+D3"},
        {"SUM('P &amp; L'!C3:D4)", "SUM('P &amp; L'!C3:E6)"},  // with what is new in the group
        {"'P &amp; L'!C7+'P &amp; L'!C8", "#REF!+'P &amp; L'!C9"},
        {"SUM('P &amp; L'!C7:C8)", "SUM('P &amp; L'!C9:C9)"},
        {"VLOOKUP(\"'P &amp; L'!C3\",'P &amp; L'!A1:E40,3)",
         "VLOOKUP(&quot;'P &amp; L'!C3&quot;,'P &amp; L'!A1:F41,3)"},
        {"SUM('P &amp; L'!E:E,'[1]P &amp; L'!E10,Other!E10)",
         "SUM('P &amp; L'!F:F,'[1]P &amp; L'!E10,Other!E10)"}};
    for (const auto& [formula, followed] : cases)
        EXPECT_EQ(Followed(before, now, std::string("<c r=\"A1\"><f>") + formula + "</f></c>"),
                  std::string("<c r=\"A1\"><f>") + followed + "</f></c>");
    // A pivot table over the rows of a group.
    EXPECT_EQ(Followed(before, now, "<worksheetSource ref=\"C3:D4\" sheet=\"P &amp; L\"/>"),
              "<worksheetSource ref=\"C3:E6\" sheet=\"P &amp; L\"/>");
    // Written once for several cells, whose rows go different ways.
    EXPECT_EQ(Followed(before, now,
                       "<c r=\"B1\"><f t=\"shared\" ref=\"B1:B2\" si=\"0\">'P &amp; L'!$E4</f></c>"
                       "<c r=\"B2\"><f t=\"shared\" si=\"0\"/></c>"),
              "<c r=\"B1\"><f>'P &amp; L'!$F5</f></c><c r=\"B2\"><f>'P &amp; L'!$F7</f></c>");
}

TEST(SheetReferences, StayWhereASheetRepeatsTheWholeReport) {
    ZipPackage before, now;
    PutReport(before, kFebruary);
    PutReport(now, kMarch);
    std::string copy;
    for (int row = 1; row <= 10; ++row)
        copy +=
            "<f>'P &amp; L'!B" + std::to_string(row) + "</f><f>'P &amp; L'!E" + std::to_string(row) + "</f>";
    EXPECT_EQ(Followed(before, now, copy), copy);
}

}  // namespace
