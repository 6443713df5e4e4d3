/*
 * Gives each test its own company file by copying a filled one that is made once per process, and
 * turns short literals into dates and amounts. The constructor closes and deletes the company that
 * was open, copies the first file under the next number and opens the copy. Balance and Reopen
 * then work on whatever file is open, so a second Company takes the file from under the first.
 */
#include "tests/support/company.h"

#include <gtest/gtest.h>

#include <ostream>

#include "host/foundation/settings.h"
#include "host/shell/companyfile.h"
#include "host/shell/preferences.h"

namespace {

using Util::TString;

void Rename(SpecialAccountTypeType special, const char* name) {
    CAccnt account = CAccnt::FindSpecial(special, SpecialAction::FindOrMake);
    account.SetName(name);
    Require(account.WriteToDisk(), name);
}

// Making a company file takes longer than most tests: each gets a copy of the first one.
const TString& FirstCompany() {
    static const TString path = [] {
        const TString made = GetUserFolder(UserFolder::Data) + "first.wzw";
        CompanySetup setup;
        setup.name = "Test Company";
        Require(CompanyFile::Create(made, setup), made);
        Require(CompanyFile::Open(made, {}, false, OpenMode::Silent), made);
        CompanyWriter writer;
        for (const char* account : {"Receivables", "Payables", "Checking"}) writer.Account(account);
        Rename(SpecialAccountTypeType::InventoryAsset, "Stock");
        Rename(SpecialAccountTypeType::CostOfGoodsSold, "Cost");
        // Closed before the path is handed out, so that copies are taken from a file that is no
        // longer in use.
        CompanyFile::Close(OpenMode::Silent);
        return made;
    }();
    return path;
}

}  // namespace

Company::Company() {
    static int count = 0;
    // Read before closing, while the file is still the current one. Empty when no company was
    // open; then there is nothing to delete.
    const TString before = GetWZCurDataFSSpec();
    CompanyFile::Close(OpenMode::Silent);
    if (!before.IsEmpty()) std::filesystem::remove(Util::ToPath(before));
    const TString path = GetUserFolder(UserFolder::Data) + Util::FormatText("company %d.wzw", ++count);
    std::filesystem::copy_file(Util::ToPath(FirstCompany()), Util::ToPath(path));
    Require(CompanyFile::Open(path, {}, false, OpenMode::Silent), path);
}

std::int64_t Company::Balance(const char* account, const char* until) {
    DBMgr::Statement sum(
        "SELECT coalesce(sum(amount), 0) FROM line WHERE posting = 1 AND account_id = ? AND date <= ?");
    sum.Bind(1, std::int64_t(Account(account).GetRecNum()));
    sum.Bind(2, Day(until));
    // A sum without GROUP BY yields one row even for an account without lines, and coalesce makes
    // that 0. No row therefore means that the query failed.
    return sum.Step() ? sum.Int(0) : throw std::runtime_error("the balance cannot be read");
}

void Company::Reopen() {
    const TString path = GetWZCurDataFSSpec();
    Require(CompanyFile::Open(path, {}, false, OpenMode::Silent), path);
}

Today::Today(const char* date) { SetSystemDate(Day(date)); }
// Sets the null date, not the date of an enclosing Today, so these do not nest.
Today::~Today() { SetSystemDate(NullDate()); }

void Reconcile(std::span<const std::uint32_t> lines, const char* statement) {
    for (const std::uint32_t line : lines) EXPECT_TRUE(SetLineCleared(line, kReconciled, Day(statement)));
}

DateType32 Day(const char* text) {
    DateType32 date;
    // Only a text that is not empty can fail here; "" passes as no date.
    if (!StringToDateFormat(text, kDateIso, date) && *text)
        throw std::runtime_error(std::string("not a date: ") + text);
    return date;
}

BalType operator""_usd(unsigned long long dollars) {
    return BalCreate(0, static_cast<std::int64_t>(dollars), 0);
}
BalType operator""_usd(long double dollars) { return Double2Bal(static_cast<double>(dollars), 0); }
BalType operator""_pcs(unsigned long long pieces) { return QntyCreate(0, static_cast<std::int64_t>(pieces)); }
BalType operator""_pcs(long double pieces) { return Double2Bal(static_cast<double>(pieces), 1); }

void PrintTo(const BalType& amount, std::ostream* out) {
    *out << DMBalType(amount).GetString().c_str() << " (marks " << int(amount.GetMbits()) << ")";
}
void PrintTo(const DateType32& date, std::ostream* out) { *out << DMDateType(date).GetString().c_str(); }
// Stands in the namespace of TString because GoogleTest finds PrintTo by the namespace of the
// argument.
void Util::PrintTo(const TString& text, std::ostream* out) { *out << '"' << text.c_str() << '"'; }
