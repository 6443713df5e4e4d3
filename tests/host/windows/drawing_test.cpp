#include "host/windows/drawing.h"

#include <gtest/gtest.h>

#include "host/windows/dialogs.h"
#include "host/windows/pictures.h"

namespace {

TEST(Drawing, MulDivRoundsHalvesAwayFromZero) {
    EXPECT_EQ(MulDiv(8, 96, 72), 11);
    EXPECT_EQ(MulDiv(-1, 1, 2), -1);
    EXPECT_EQ(MulDiv(2'000'000'000, 3, 6), 1'000'000'000);
    EXPECT_EQ(MulDiv(5, 5, 0), -1);
}

TEST(Drawing, AColourHasTheSameNumberInEverySession) {
    const GlueColorTag wine = ColorRefToGlueColor(0x201080);
    EXPECT_EQ(CreateZarnColor(wine, MonoColorType::Dark), 0x01801020);
    EXPECT_EQ(GetZarnColor(0x01801020), wine);
    EXPECT_EQ(GlueColorToColorRef(wine), 0x201080u);
}

TEST(Drawing, TextThatCouldNotBeReadTurnsBlack) {
    const GlueColorTag paleYellow = ColorRefToGlueColor(0xD2FAFA);
    EXPECT_EQ(GetZarnColor(ColorOfText(kZarnBackground, paleYellow)), GlueColorTag{});
    EXPECT_EQ(GetZarnColor(ColorOfText(kZarnText, paleYellow)), paleYellow);
}

TEST(Drawing, FontsTakeTheirSizeFromPointsOrLineHeight) {
    GDrawTempDevice device;
    int ascent = 0, descent = 0;
    LOGFONTA font;
    font.lfFaceName = "Arial";
    font.lfHeight = -8;
    device.SelectFont(GDrawCreateFont(font));
    device.GetFontInfo(ascent, descent);
    EXPECT_NEAR(ascent + descent, 13, 1);
    const int small = device.TextWidth("1,234.56");
    font.lfHeight = 24;
    device.SelectFont(GDrawCreateFont(font));
    device.GetFontInfo(ascent, descent);
    EXPECT_NEAR(ascent + descent, 24, 1);
    EXPECT_GT(device.TextWidth("1,234.56"), small);
    EXPECT_EQ(device.TextWidth(""), 0);
}

TEST(Drawing, BarcodesRefuseWhatTheyCannotWrite) {
    // Start, two letters, check sign, stop: 4 * 11 + 13 modules between two quiet zones of 10.
    EXPECT_EQ(DictionaryBitmaps("AB", 20).Width(), 4 * 11 + 13 + 20);
    EXPECT_TRUE(DictionaryBitmaps("", 20).IsEmpty());
    EXPECT_TRUE(DictionaryBitmaps("Überzug", 20).IsEmpty());
}

TEST(Messages, UnattendedRunsGetTheNamedAnswerAndKeepWhatWasSaid) {
    MessageCollector collector;
    EXPECT_EQ(WZActionMessageO(15064), 52);  // no column is hidden behind the user's back
    EXPECT_EQ(OneTimeMessage(2155), 2);      // nor is a report memorized
    WarnMsgO(MsgText("%1 cannot be read.").Arg("May 100%1"));
    ASSERT_EQ(collector.Messages().size(), 3u);
    EXPECT_EQ(collector.Messages()[0].text, "Collapsing the report hides columns that are shown now. Go on?");
    EXPECT_EQ(collector.Messages()[2].text, "May 100%1 cannot be read.");
    EXPECT_FALSE(MessageContextContainer().YesNoMsgO("Close", "Save the comments?"));
}

}  // namespace
