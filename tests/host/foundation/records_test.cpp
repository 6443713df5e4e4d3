// Stored forms, XML, locks and progress.
#include "host/foundation/records.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <fstream>

#include "host/foundation/platform.h"
#include "host/foundation/progress.h"
#include "host/foundation/settings.h"
#include "host/foundation/xml.h"
#include "tests/support/files.h"

namespace {

using Util::TString;

std::string Hex(const std::vector<std::byte>& bytes) {
    std::string out;
    for (const std::byte b : bytes) out += Util::FormatText("%02X ", std::to_integer<int>(b)).c_str();
    return out;
}

TEST(Records, KeepTheirBytesAndComeBackWhole) {
    SerializedRecordBuffer out;
    const DateCritTag range{56, kFiscalYear, CreateDate(1, 7, 2023), {}};
    out << std::int16_t(-2) << std::uint8_t(7) << range << String2Bal("-1.5") << TString("Käse")
        << TimeType::FromMinutes(90);
    out.WriteFixed("Käse", 3);
    EXPECT_EQ(Hex(out.Bytes()),
              "FE FF 07 38 01 01 07 E7 07 00 00 00 00 00 10 B6 FD FF FF FF FF FF 05 00 4B C3 A4 73 65 5A 00 "
              "00 00 01 "
              "4B 00 00 ");
    SerializedRecordBuffer in(out.Bytes());
    std::int16_t number = 0;
    std::uint8_t byte = 0;
    DateCritTag rangeBack;
    BalType amount;
    TString text;
    TimeType time;
    in >> number >> byte >> rangeBack >> amount >> text >> time;
    EXPECT_EQ(number, -2);
    EXPECT_EQ(rangeBack, range);
    EXPECT_EQ(amount, String2Bal("-1.5"));
    EXPECT_EQ(text, "Käse");
    EXPECT_EQ(time.Minutes(), 90);
    EXPECT_EQ(in.ReadFixed(3), "K");
    EXPECT_TRUE(in.Good());
    in >> number;
    EXPECT_EQ(number, 0);
    EXPECT_FALSE(in.Good());
}

TEST(Records, NestedOnesCannotLeaveTheirFrame) {
    UTagBufWriter out;
    out.Begin(9, 1);
    out.Begin(2, 1);
    out.Fields() << std::int16_t(75);
    out.End();
    out.Begin(3, 4);
    out.End();
    out.End();
    std::vector<std::byte> bytes = out.Bytes();
    EXPECT_EQ(Hex({bytes.begin() + 8, bytes.begin() + 18}), "02 00 01 00 02 00 00 00 4B 00 ");

    std::int16_t tag = 0, version = 0;
    UTagBufReader in(bytes);
    ASSERT_TRUE(in.Next(tag, version) && in.Next(tag, version));
    std::int32_t tooMuch = 1;
    in.Fields() >> tooMuch;
    EXPECT_FALSE(in.Fields().Good());
    in.Leave();
    ASSERT_TRUE(in.Next(tag, version));
    EXPECT_EQ(tag * 10 + version, 34);
    in.Leave();
    EXPECT_FALSE(in.Next(tag, version) || in.Damaged());

    std::vector<std::byte> longer(bytes.begin(), bytes.end());
    longer.resize(longer.size() + 3);  // too little for another record
    UTagBufReader rest(longer);
    ASSERT_TRUE(rest.Next(tag, version));
    rest.Leave();
    EXPECT_FALSE(rest.Next(tag, version));
    EXPECT_TRUE(rest.Damaged());

    bytes[12] = std::byte{200};  // the inner record claims more than there is
    UTagBufReader damaged(bytes);
    EXPECT_TRUE(damaged.Next(tag, version));
    EXPECT_FALSE(damaged.Next(tag, version));
    EXPECT_TRUE(damaged.Damaged());
}

TEST(Xml, IsReadAsItWasWritten) {
    CWZXMLBuilder out;
    out.AddStringElement("?xml version=\"1.0\"?");
    EXPECT_EQ(out.AddAggregate("Reports", {{"title", "P&L \"x\""}}), 0);
    EXPECT_EQ(out.AddStringElement("Name", "a < b\x01 ü"), 0);
    EXPECT_EQ(out.AddIntElement("Id", -5), 0);
    EXPECT_LT(out.AddStringElement("not allowed", ""), 0);
    EXPECT_LT(out.EndAggregate("Name"), 0);
    EXPECT_EQ(out.EndAggregate("Reports"), 0);
    const TString text(std::string_view(out.Buffer().GetBufferPointer(), out.Buffer().GetBufferSize()));
    EXPECT_EQ(text,
              "<?xml version=\"1.0\"?><Reports title=\"P&amp;L &quot;x&quot;\"><Name>a &lt; b "
              "ü</Name><Id>-5</Id></Reports>");

    const auto document = std::make_unique<Util::XmlDocument>();
    ASSERT_TRUE(document->LoadXml(text));
    const Util::XmlNode* root = document->DocumentElement();
    TString title;
    EXPECT_TRUE(root->Attribute("title", title));
    EXPECT_EQ(title, "P&L \"x\"");
    EXPECT_EQ(root->Text(), "a < b ü-5");
    EXPECT_EQ(root->SelectSingleNode("Id")->Text(), "-5");
    EXPECT_EQ(document->GetElementsByTagName("Name").size(), 1u);
    for (const char* bad : {"<a><b></a>", "", "<!DOCTYPE a [<!ENTITY x \"y\">]><a>&x;</a>"})
        EXPECT_FALSE(document->LoadXml(bad)) << bad;
    EXPECT_EQ(document->DocumentElement(), nullptr);
}

TEST(Locks, KeepOthersOutUntilTheyEnd) {
    const TString file = GetUserFolder(UserFolder::Data) + "company";
    const int first = GlueOpen(file, 0), second = GlueOpen(file, 0);
    EXPECT_TRUE(first >= 0 && second >= 0);
    EXPECT_EQ(GlueOpen(file, 2), -1);
    GlueClose(first);
    EXPECT_EQ(GlueOpen(file, 2), -1);
    GlueClose(second);
    const int alone = GlueOpen(file, 2);
    EXPECT_GE(alone, 0);
    EXPECT_EQ(GlueOpen(file, 0), -1);
    GlueClose(alone);
    EXPECT_FALSE(std::filesystem::exists(Util::ToPath(file + ".lock")));

    SetFeatureLockPlace(file, "Abel");
    CFeatureLock lock, other;
    TString holder;
    EXPECT_TRUE(lock.AcquireLock(47, 12, holder));
    const CLockBase copy = lock;
    EXPECT_FALSE(other.AcquireLock(47, 12, holder));
    EXPECT_EQ(holder, "Abel");
    EXPECT_TRUE(other.AcquireLock(47, 13, holder));
    lock.Unlock();
    EXPECT_FALSE(copy.IsLocked());
    EXPECT_TRUE(lock.AcquireLock(47, 12, holder));
    SetFeatureLockPlace("", "");
}

// A folder from somebody else may hold anything under a lock's name.
TEST(Locks, LeaveAloneWhatIsNoneAndAreForAllWhoMayWriteTheCompany) {
    namespace fs = std::filesystem;
    const ScratchFolder folder;
    const fs::path letter = folder.path / "letter", company = folder.path / "company";
    std::ofstream(letter) << "Dear Abel";
    std::ofstream(company) << "";
    fs::permissions(company, fs::perms(0664));
    SetFeatureLockPlace(company.string(), "Abel");
    const auto isRefused = [&] {
        CFeatureLock lock;
        TString holder;
        return !lock.AcquireLock(47, 1, holder) && holder.IsEmpty();
    };
    const fs::path locks = company.string() + ".locks";
    fs::create_directory(locks);
    fs::create_symlink(letter, locks / "47-1");
    EXPECT_TRUE(isRefused());
    fs::remove(locks / "47-1");
    fs::create_hard_link(letter, locks / "47-1");
    EXPECT_TRUE(isRefused());
    fs::remove_all(locks);
    fs::create_directory_symlink(folder.path, locks);
    EXPECT_TRUE(isRefused());
    fs::remove(locks);
    fs::create_symlink(letter, company.string() + ".lock");
    EXPECT_EQ(GlueOpen(company.string(), 2), -2);
    fs::remove(company.string() + ".lock");
    EXPECT_EQ(Contents(letter.string()), "Dear Abel");

    const mode_t before = umask(022);
    const int hold = GlueOpen(company.string(), 0);
    EXPECT_FALSE(isRefused());
    umask(before);
    EXPECT_EQ(fs::status(company.string() + ".lock").permissions(), fs::perms(0664));
    EXPECT_EQ(fs::status(locks).permissions(), fs::perms(0775));
    GlueClose(hold);
    SetFeatureLockPlace("", "");
}

struct Display : ProgressDisplay {
    explicit Display(std::string& itsSeen) : seen(itsSeen) {}
    void Show(const TString&, const TString& text, bool canCancel) override {
        seen += std::string(text.c_str()) + (canCancel ? "+" : "-");
    }
    bool Step(double) override { return false; }  // the user cancels at once
    void Hide() override { seen += "hidden"; }
    void StatusText(const TString&) override {}
    std::string& seen;
};

TEST(Progress, InnerBoxesChangeTheTextAndObeyTheirOwnCancel) {
    std::string seen;
    SetProgressDisplay(std::make_unique<Display>(seen));
    {
        const Working outer(TString("t"), TString("outer"), 10u, int(kProgressCancel));
        EXPECT_TRUE(Percent(1, false));  // too early to be seen
        {
            const ProgressMessage message("inner");  // there at once; has no Cancel
            EXPECT_FALSE(UserAborted());
        }
        EXPECT_TRUE(UserAborted());
        EXPECT_FALSE(Percent(1, false));
    }
    SetProgressDisplay(nullptr);
    EXPECT_EQ(seen, "inner+outer+hidden");
    EXPECT_TRUE(UserAborted());
}

TEST(Progress, TheOutermostWorkOfKnownLengthMovesTheBar) {
    struct Bar : Display {
        using Display::Display;
        void Show(const TString&, const TString&, bool) override {}
        bool Step(double share) override { return seen += std::to_string(int(share * 100)) + " ", true; }
    };
    std::string seen;
    SetProgressDisplay(std::make_unique<Bar>(seen));
    {
        const Working unknown(TString(), TString("making"), 0u, 0);
        for (const std::uint32_t steps : {4u, 2u}) {
            const Working known(TString(), TString("reading"), steps, 0);
            Percent(1, false);
            const Working detail(TString(), TString("looking"), 100u, 0);
            const ProgressMessage atOnce("now");
        }
    }
    SetProgressDisplay(nullptr);
    EXPECT_EQ(seen, "25 50 hidden");
}

}  // namespace
