#include "host/foundation/texts.h"

#include <gtest/gtest.h>

#include "host/foundation/fittext.h"
#include "host/foundation/stringresources.h"

namespace {

using Util::TString;

TEST(Texts, CutsNeverSplitACharacter) {
    const TString text = "Käse €5";  // ä has two bytes, € three
    EXPECT_EQ(text.Length(), 10u);
    EXPECT_EQ(text.CharCount(), 7u);
    EXPECT_EQ(text.Left(2), "K");
    EXPECT_EQ(text.Left(3), "Kä");
    EXPECT_EQ(text.Left(-1), text);
    EXPECT_EQ(text.Left(0), "");
    EXPECT_EQ(text.Mid(text.Find("€")), "€5");
    EXPECT_EQ(text.Left(2) + text.Mid(2), text);
    EXPECT_EQ(text.LeftChars(2), "Kä");
    EXPECT_EQ(TString("Kä", 2), "K");
    EXPECT_EQ(TString("Kä", 3), "Kä");
    EXPECT_EQ(StrGetEllipsizedPrefix("Käsekuchen", 5), "Kä...");
    EXPECT_EQ(StrGetEllipsizedPrefix("Käse", 4), "Käse");
}

TEST(Texts, ThatAreTooWideKeepTheOwnNameOfAJob) {
    const std::tuple<const char*, int, const char*> cases[] = {
        {"Abel Gardens:Kitchen", 20, "Abel Gardens:Kitchen"},
        {"Abel Gardens:Kitchen", 16, "Abel ...:Kitchen"},
        {"Abel Gardens:Kitchen garden", 16, "Abel ...:Kitc..."},
        {"Abel:Kitchen garden", 14, "Abel:Kitche..."},
        {"Paid by card: thank you", 10, "Paid by..."},
        {"Käsekuchen", 5, "Kä..."},
    };
    for (const auto& [text, width, shown] : cases)
        EXPECT_EQ(FitText(text, width, [](const TString& part) { return double(part.CharCount()); }), shown);
}

TEST(Texts, CopiesDoNotChangeEachOther) {
    TString first = "Abel", second = first;
    second += " Gardens";
    EXPECT_EQ(first, "Abel");
    first += first;
    EXPECT_EQ(first, "AbelAbel");
    second.RemoveChar('e');
    second.ReplaceFirst("Abl", "  x");
    second.Trim();
    EXPECT_EQ(second, "x Gardns");
}

TEST(Texts, OrderIgnoresCaseInEveryAlphabet) {
    EXPECT_EQ(GlueCompare("ÄPFEL", "äpfel"), 0);
    EXPECT_EQ(GlueCompare("Ωmega", "ωMEGA"), 0);
    EXPECT_EQ(GlueCompare("abel", "Baker"), -1);
    EXPECT_EQ(GlueCompare("Abel", "Abel Ltd"), -1);
    EXPECT_EQ(CompareStrings(TString("abel"), TString("Baker"), Util::CaseSensitivity::Exact), 1);
    EXPECT_EQ(TString("Große ÄPFEL").Find("äpfel", 0, Util::CaseSensitivity::Ignore), 7u);
    EXPECT_EQ(TString("x").Find("y", 0, Util::CaseSensitivity::Ignore), Util::npos);
}

TEST(Texts, LettersWithAccentsStandWithThePlainOnes) {
    const char* const ascending[] = {"Adler", "Ähre",  "Elan",  "élan", "Elans", "Łódź", "Lund",
                                     "Öster", "Ostia", "Zabel", "Άννα", "Αρης",  "Ёлка", "Жук"};
    for (std::size_t i = 0; i + 1 < std::size(ascending); ++i) {
        EXPECT_EQ(GlueCompare(ascending[i], ascending[i + 1]), -1) << ascending[i];
        EXPECT_EQ(GlueCompare(ascending[i + 1], ascending[i]), 1) << ascending[i];
    }
}

TEST(Texts, AreFoundWithTheBlanksAndApostrophesOfAKeyboard) {
    for (const char* shown : {"1 000'5", "1\u00a0000'5", "1\u202f000\u20195"})
        EXPECT_EQ(TString(shown).Find("1 000'", 0, Util::CaseSensitivity::Ignore), 0u) << shown;
}

TEST(Texts, DocumentNumbersCountUp) {
    const char* const ascending[] = {"",       "7",       "INV-9",
                                     "INV-10", "inv-10a", "INV-123456789012345678901234567890"};
    for (std::size_t i = 0; i + 1 < std::size(ascending); ++i) {
        EXPECT_EQ(DocCompare(ascending[i], ascending[i + 1]), -1) << ascending[i];
        EXPECT_EQ(DocCompare(ascending[i + 1], ascending[i]), 1) << ascending[i];
    }
    EXPECT_EQ(DocCompare("007", "7"), 0);
    EXPECT_EQ(DocCompare("A0", "A"), 1);
}

TEST(Texts, FormatsPrintWhatFitsAndMarkWhatDoesNot) {
    const TString name = "Käse";
    EXPECT_EQ(Util::FormatText("%s has %d%%, %ld in %06.2f", name, 5, 4000000000u, 3.14159),
              "Käse has 5%, 4000000000 in 003.14");
    EXPECT_EQ(Util::FormatText("[%6s|%-6s|%.2s|%*d]", name, name, name, 4, -7), "[  Käse|Käse  |K|  -7]");
    EXPECT_EQ(Util::FormatText("%x %X %u %c", std::int8_t(-1), 255, -1, 'x'), "ff FF 4294967295 x");
    EXPECT_EQ(Util::FormatText("%d %s %s %f", "text", 5, static_cast<const char*>(nullptr)), "? ?  ?");
    EXPECT_EQ(ParamString("%2 of %1, %3 %0 100%", {"A", "100%1"}), "100%1 of A, %3 %0 100%");
}

TEST(Texts, AddressesAreTakenApart) {
    const struct {
        const char *block, *address1, *address2, *city, *state, *code;
    } cases[] = {
        {"Abel Ltd\n12 Main St\r\nFloor 3\n\nSalem, OR 97301", "12 Main St", "Floor 3", "Salem", "OR",
         "97301"},
        {"12 Main St\nNew York NY 10001\nUSA", "12 Main St", "", "New York", "NY", "10001"},
        {"Abel Ltd\nSalem", "Abel Ltd", "", "Salem", "", ""},
        {"", "", "", "", "", ""},
    };
    for (const auto& expected : cases) {
        const AddressDetailType address = AddressBlockParser::Parse(expected.block);
        EXPECT_EQ(address.address1, expected.address1);
        EXPECT_EQ(address.address2, expected.address2);
        EXPECT_EQ(address.city, expected.city);
        EXPECT_EQ(address.state, expected.state);
        EXPECT_EQ(address.postalCode, expected.code);
    }
}

TEST(Texts, UrlCodingIsReversible) {
    EXPECT_EQ(Util::EncodeURIComponent("a b&ü~"), "a%20b%26%C3%BC~");
    EXPECT_EQ(Util::DecodeURIComponent(Util::EncodeURIComponent("50% + ü")), "50% + ü");
    EXPECT_EQ(Util::DecodeURIComponent(TString("100%, %zz %4")), "100%, %zz %4");
}

TEST(Texts, ResourcesAreBuiltIn) {
    EXPECT_EQ(GetIndStringC(HINSTANCE::Engine, 3000, 0), "Profit & Loss");
    EXPECT_EQ(GetWZWinString(2, 14), "Feb");
    EXPECT_EQ(GetWZWinString(2, 99), "");
    EXPECT_EQ(GetStringEntries(HINSTANCE::MainWindow, 2).size(), 29u);
    TString text = "before";
    EXPECT_FALSE(text.LoadStringA(HINSTANCE::Lists, 1, 1));
    EXPECT_EQ(text, "before");
    EXPECT_TRUE(ReadResourceFile("forms/menus.txt"));
    EXPECT_FALSE(ReadResourceFile("../CMakeLists.txt"));
}

}  // namespace
