#include "app/commandline.h"

#include <gtest/gtest.h>

namespace {

std::optional<CommandLine> Parse(std::vector<const char*> arguments) {
    Util::TString mistake;
    const auto line = ParseCommandLine(arguments, mistake);
    EXPECT_EQ(line.has_value(), mistake.IsEmpty());
    return line;
}

TEST(CommandLines, KeepTheOrderOfSteps) {
    const auto line =
        Parse({"--today", "2024-03-15", "--run", "wzw:a", "--export", "a.csv", "--run", "wzw:b", "my.wzw"});
    ASSERT_TRUE(line);
    EXPECT_TRUE(line->headless);
    EXPECT_EQ(line->companyFile, "my.wzw");
    EXPECT_EQ(line->today.GetYmd(), 20240315);
    ASSERT_EQ(line->steps.size(), 3u);
    EXPECT_EQ(line->steps[1].kind, CommandLine::Step::Export);
    EXPECT_EQ(line->steps[2].text, "wzw:b");
    EXPECT_FALSE(Parse({"--run", "wzw:a"})->headless);
}

TEST(CommandLines, ThatMakeNoSenseAreRefused) {
    for (const auto& wrong :
         std::vector<std::vector<const char*>>{{"--unknown"},
                                               {"--run"},
                                               {"--today", "3/15/24"},
                                               {"--scale", "0"},
                                               {"--scale", "2x"},
                                               {"a.wzw", "b.wzw"},
                                               {"--export", "a.csv", "--export", "./a.csv"}})
        EXPECT_FALSE(Parse(wrong)) << wrong.front();
}

}  // namespace
