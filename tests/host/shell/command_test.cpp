#include "host/shell/command.h"

#include <gtest/gtest.h>

#include "host/windows/dialogs.h"

namespace {

using Util::TString;

TEST(Commands, AreWrittenAsAddresses) {
    const CCommandAndArgs command("*wzw:memorized_rpt", "&RecordNumber=12&origin=a b%26c&empty");
    EXPECT_EQ(command.Command(), "memorized_rpt");
    EXPECT_EQ(command.ToText(), "wzw:memorized_rpt?RecordNumber=12&origin=a%20b%26c&empty=");
    std::int64_t number = 5;
    EXPECT_TRUE(command.Arguments().GetLong("recordnumber", number));
    EXPECT_EQ(number, 12);
    EXPECT_TRUE(command.Arguments().GetLong("origin", number));
    EXPECT_EQ(number, 0);
    EXPECT_FALSE(command.Arguments().GetLong("absent", number));
    EXPECT_EQ(CCommandAndArgs(command.ToText()).ToText(), command.ToText());
    EXPECT_EQ(CCommandAndArgs("plain").Command(), "plain");
    const CCommandAndArgs titled("wzw:memorized_rpt?ReportTitle=Profit & Loss&Origin=2");
    EXPECT_EQ(titled.Arguments().GetString("ReportTitle"), "Profit & Loss");
    EXPECT_EQ(titled.Arguments().GetString("Origin"), "2");
}

std::string ran;

std::int32_t Answer(const CArguments& arguments, const WZCommandMap*) {
    ran += arguments.GetString("say").c_str();
    if (arguments.Has("fail")) throw std::runtime_error("on purpose");
    return 7;
}

TEST(Commands, ThatCannotRunSaySo) {
    WZCommands.Add(new WZGenericCommand(HINSTANCE::Engine, "test_answer", Answer));
    WZCommands.Add(new WZGenericCommand(HINSTANCE::Engine, "TEST_answer", Answer));  // refused
    const MessageCollector messages;
    EXPECT_EQ(ExecuteCommand(CCommandAndArgs("wzw:Test_Answer?say=hello")), 7);
    EXPECT_EQ(ExecuteCommand(CCommandAndArgs("wzw:test_answer?say=,&fail=1")), E_FAIL);
    EXPECT_EQ(ExecuteCommand("nobody_offers_this", CArguments()), kCommandNotOffered);
    EXPECT_EQ(ran, "hello,");
    ASSERT_EQ(messages.Messages().size(), 2u);
    EXPECT_EQ(messages.Messages()[1].text, "nobody_offers_this is not part of this program.");
    ExecuteCommandDelayed("wzw:test_answer?say=later");
    EXPECT_EQ(ran, "hello,");
    AppMsg::ProcessQueue();
    EXPECT_EQ(ran, "hello,later");
}

}  // namespace
