#include "host/foundation/amounts.h"

#include <gtest/gtest.h>

#include "host/foundation/dates.h"
#include "host/foundation/settings.h"

namespace {

constexpr std::int64_t kLargest = std::numeric_limits<std::int64_t>::max();

BalType Money(const char* text) { return String2Bal(text); }
BalType Quantity(const char* text) { return String2Qnty(text); }

BalType WithMarks(BalType amount, std::uint8_t marks) {
    amount.SetMbits(marks);
    return amount;
}

TEST(Amounts, SumsAreExactInEveryOrder) {
    BalType up = refBalEmptyQty, down = refBalEmptyQty;
    for (int i = 1; i <= 1000; ++i) BalAddPtr(up, BalCreate(i % 2, i * 7, i % 100));
    for (int i = 1000; i >= 1; --i) BalAddPtr(down, BalCreate(i % 2, i * 7, i % 100));
    EXPECT_EQ(up, down);
    EXPECT_EQ(up.GetMbits(), 0);  // the start value of sums leaves no trace
    // Evens minus odds: 500 x 7.00, and the cents of 1000 numbers differ by 10 x (50 x 0.01).
    EXPECT_EQ(up.GetPennies(), 350000 + 500 - 1000);
}

TEST(Amounts, ProductsAndQuotientsAreRoundedOnce) {
    const BalType third = Money("10.00") / Money("3");
    EXPECT_EQ(third.GetUnits(), 333333);
    const BalType back = third * Money("3");
    EXPECT_EQ(back.GetUnits(), 999999);
    EXPECT_EQ(BalRound(back, 0, 2), Money("10.00"));
    EXPECT_EQ(BalRound(Money("-12.345"), 0, 2), Money("-12.35"));
    EXPECT_EQ(BalRound(Money("-12.5"), 0, 0), Money("-13"));
    EXPECT_EQ((Money("-0.00001") * Money("0.5")).GetUnits(), -1);  // half of the smallest, away from zero
    EXPECT_EQ((Money("-2") / Money("-3")).GetUnits(), 66667);
    // Money x quantity is money; money / quantity is a quantity until the caller says it is a price.
    EXPECT_EQ(Quantity("40") * Money("50"), Money("2000"));
    EXPECT_EQ(Money("300") / Quantity("20"), Quantity("15"));
    EXPECT_EQ(Qnty2Bal(Money("300") / Quantity("20")), Money("15"));
}

TEST(Amounts, ScalingNeedsNoRoomInBetween) {
    const BalType big = Money("90000000000000");  // 90 trillion: times 100 does not fit
    EXPECT_EQ(BalScale(big, 100, big), Money("100"));
    EXPECT_EQ(BalScale(Money("1"), 100, Money("-3")).GetUnits(), -3333333);
    EXPECT_EQ(QtyScale(Quantity("10"), 2, 3).GetUnits(), 666667);
    EXPECT_EQ(BalScale(Money("5"), 100, Money("0")).GetMbits(), 0x30);
    EXPECT_NE(BalScale(big, kLargest, Money("0.00001")).GetMbits() & kBalOverflow, 0);
}

TEST(Amounts, WhatHasNoValueAddsNothing) {
    const BalType blank = refBalEmptyDollar, start = refBalEmptyQty, none;
    EXPECT_EQ(none.GetMbits(), 0x20);
    EXPECT_EQ((start + blank).GetMbits(), 0x30);
    const BalType five = start + blank + Money("5.00");
    EXPECT_EQ(five, Money("5.00"));
    EXPECT_EQ(five.GetMbits(), 0);
    EXPECT_EQ(five - none, five);
    EXPECT_EQ(none - five, Money("-5"));
    EXPECT_EQ((blank + none).GetMbits(), 0x20);  // the one that is not blank
    EXPECT_EQ((five * none).GetMbits(), 0x20);
    EXPECT_EQ((five / Money("0")).GetMbits(), 0x30);
    EXPECT_EQ((WithMarks(Money("28"), kBalPercent) + WithMarks(five, kBalBlank)).GetMbits(), kBalPercent);
    EXPECT_FALSE(none == Money("0"));
}

TEST(Amounts, WhatDoesNotFitSaysSoForever) {
    BalType sum;
    sum.SetFromUnits(kLargest);
    EXPECT_EQ(sum.GetMbits(), 0);
    sum = sum + Money("0.00001");
    EXPECT_EQ(sum.GetUnits(), kLargest);
    EXPECT_EQ(Money2Str(sum - Money("1000")), "*****.**");
    EXPECT_EQ(Money2Str(BalRound(sum, 0, 2) / Money("7"), kMoneyHideZero), "*****.**");
    BalType lowest;
    lowest.SetWZDecimal(WZDecimal64::FromUnits(std::numeric_limits<std::int64_t>::min()));
    EXPECT_EQ(BalAbs(lowest).GetUnits(), kLargest);
    EXPECT_EQ(Double2Bal(-1e30, 0).GetUnits(), -kLargest);
}

TEST(Amounts, ConversionsRoundToTheNearest) {
    EXPECT_EQ(Money("-12.34567").GetPennies(), -1235);
    EXPECT_EQ(QntyCreate(1, 2, 1, 3).GetUnits(), -233333);
    EXPECT_EQ(TimeType2BalType(TimeType::FromMinutes(100)).GetUnits(), 166667);
}

TEST(Amounts, ComparingLooksAtValuesOrAtKindsToo) {
    EXPECT_LT(Money("-5"), Money("3"));
    EXPECT_EQ(BalAbsCompare(Money("-5"), Money("3")), 1);
    EXPECT_EQ(BalPickyCompare(Money("1"), Quantity("1"), 1), 0);
    EXPECT_NE(BalPickyCompare(Money("1"), Quantity("1"), 0), 0);
    EXPECT_EQ(BalPickyCompare(BalType(), Money("-1"), 0), -1);
    EXPECT_EQ(BalPickyCompare(Money("1.00001"), Money("1"), 1), 1);
}

TEST(Amounts, AreWrittenAsUsersReadThem) {
    const struct {
        BalType amount;
        std::uint32_t flags;
        const char* text;
    } cases[] = {
        {Money("1234.5"), 0, "1,234.50"},
        {Money("-300"), kMoneyParentheses, "(300.00)"},
        {Money("-300"), kMoneyParentheses | kMoneyNoCents, "(300)"},
        {Money("-300"), kMoneyTrailingMinus, "300.00-"},
        {Money("12000"), kMoneyThousands | kMoneyNoCents, "12"},
        {Money("12345.67"), kMoneyThousands, "12.35"},
        {Money("-0.004"), 0, "0.00"},
        {Money("0.005"), 0, "0.01"},
        {Money("999.995"), 0, "1,000.00"},
        {Quantity("4"), 0, "4"},
        {Quantity("-1234.50001"), 0, "-1,234.50001"},
        {Quantity("1234.5"), kMoneyQuantity | kMoneyTwoDecimals, "1,234.50"},
        {Money("0.015"), kMoneyQuantity | kMoneyTwoDecimals, "0.015"},
        {Quantity("-20.04"), kMoneyPercent | kMoneyTwoDecimals, "-20.0%"},
        {WithMarks(Money("28"), kBalPercent), 0, "28.0%"},
        {WithMarks(Money("8.25"), kBalPercent), 0, "8.25%"},
        {Money("1234.5"), kMoneyTwoDecimals, "1234.50"},
        {Money("-1234567.89"), kMoneyPlain | kMoneyParentheses, "-1234567.89"},
        {Money("0"), kMoneyHideZero, ""},
        {Money("0.001"), kMoneyHideZero, "0.00"},
        {BalType(), 0, "0.00"},
    };
    for (const auto& [amount, flags, text] : cases) EXPECT_EQ(Money2Str(amount, flags), text);
    EXPECT_EQ(MoneyRange2Str(Money("1"), Money("5")), "1.00 - 5.00");
    EXPECT_EQ(DMBalType(Money("-1234.5")).GetString(), "-1234.5");
    EXPECT_EQ(Float2String(1.2), "1.2");
    EXPECT_EQ(Float2String(-100), "-100");
}

TEST(Amounts, AreReadFromWhatUsersType) {
    for (const std::uint32_t form : {0x0u, 0x2u, 0x40u, 0x400u, 0x40000u})
        EXPECT_EQ(String2Bal(Money2Str(Money("-1234567.89"), form)), Money("-1234567.89")) << form;
    EXPECT_EQ(Money(" $ 1,234.50 ").GetUnits(), 123450000);
    EXPECT_EQ(Money("(.5)").GetUnits(), -50000);
    EXPECT_EQ(Money("0.0000149").GetUnits(), 1);  // the sixth decimal rounds
    EXPECT_EQ(Money("0.000015").GetUnits(), 2);
    EXPECT_EQ(Money("€ 1,234,567.5-").GetUnits(), -123456750000);
    for (const char* text : {"", "n/a", "1e5", "1/0", "1.2.3", "1,5", "0,655", "1234,567", "1.234,50",
                             "1,2345", "5-3", "--5", "0x10", "$"})
        EXPECT_EQ(Money(text).GetMbits(), kBalNoValue) << text;
    EXPECT_NE(Money("99999999999999999999999999999999999999999999999").GetMbits() & kBalOverflow, 0);
}

TEST(Amounts, AreReadInTheUsersOwnFormatAndNeverAsOtherOnes) {
    const struct {
        const char *point, *separator, *text, *amount;  // null: it is none
    } cases[] = {
        {".", ",", "12,34,567.5", "1234567.50"},  // as in India
        {".", ",", "₹ 1,00,000", "100000.00"},
        {".", ",", "1,234,56", nullptr},
        {".", ",", "1,23,4,567", nullptr},
        {".", ",", "123,45,678", nullptr},
        {".", ",", "1,000,00,000", nullptr},
        {".", ",", "12 50", nullptr},
        {",", ".", "1.234,5", "1234.50"},
        {",", ".", "0.655", nullptr},
        {",", "\u202f", "1 234\u00a0567,5 €", "1234567.50"},
        {",", "\u202f", "0 655", nullptr},
        {",", "\u202f", "1\u202f5", nullptr},
        {".", "\u2019", "1'234\u2019567.5", "1234567.50"},
        {".", "\u2019", "1'5", nullptr},
    };
    for (const auto& [point, separator, text, amount] : cases) {
        SetSetting("Format", "DecimalPoint", point);
        SetSetting("Format", "GroupSeparator", separator);
        const BalType read = String2Bal(text);
        SetSetting("Format", "DecimalPoint", ".");
        SetSetting("Format", "GroupSeparator", ",");
        EXPECT_EQ(HasValue(read) ? Money2Str(read, kMoneyPlain) : "none", amount ? amount : "none") << text;
    }
}

}  // namespace
