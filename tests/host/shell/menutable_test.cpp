#include "host/shell/menutable.h"

#include <gtest/gtest.h>

#include "host/foundation/xml.h"
#include "host/shell/command.h"
#include "host/shell/internal/menurows.h"

namespace {

using Util::TString;

TEST(MenuTable, NamesEveryCommandOnce) {
    std::set<std::string> seen;
    for (const menurows::Row& row : menurows::All()) {
        if (row.command == "-") continue;
        EXPECT_TRUE(seen.insert(row.command.c_str()).second) << row.command.c_str();
        EXPECT_FALSE(row.path.IsEmpty());
    }
    EXPECT_EQ(menurows::TextOf("new_company"), "New Company...");
    EXPECT_EQ(menurows::TextOf("PANDL_standard?x=1"), "Profit & Loss");
    EXPECT_EQ(menurows::TextOf("never heard of"), "");
    ASSERT_NE(menurows::FindNumber(107), nullptr);
    EXPECT_EQ(menurows::FindNumber(107)->shortcut, "Ctrl+P");
    EXPECT_EQ(menurows::FindNumber(0), nullptr);
}

TEST(MenuTable, IsTheCatalogueOfOfferedReports) {
    class Report : public WZCommand {
    public:
        explicit Report(const char* id) : WZCommand(HINSTANCE::Engine, id) {}
        std::int32_t Execute(const CArguments&, const WZCommandMap*) const override { return 0; }
    };
    if (!WZCommands.Find("ar_agingsummary")) WZCommands.Add(new Report("wzw:ar_agingsummary"));
    TString xml;
    ACE::AccessPointList::FindByID("REPORTS_NAVIGATOR")->Render(xml);
    EXPECT_EQ(ACE::AccessPointList::FindByID("other"), nullptr);
    Util::XmlDocument document;
    ASSERT_TRUE(document.LoadXml(xml));
    bool found = false;
    for (const Util::XmlNode* report : document.GetElementsByTagName("Report")) {
        TString command, title, id;
        ASSERT_TRUE(report->Attribute("command", command) && report->Attribute("title", title));
        EXPECT_TRUE(command[0] == '#' || WZCommands.Find(command)) << command.c_str();
        if (command != "ar_agingsummary") continue;
        found = true;
        EXPECT_EQ(title, "A/R Aging Summary");
        EXPECT_TRUE(report->Attribute("id", id) && id == "12");
    }
    EXPECT_TRUE(found);
}

}  // namespace
