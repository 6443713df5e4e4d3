// Test transactions on accounts of their own: checks, card charges, transfers and journal entries.
#include "host/journal/transwindow.h"
#include "host/shell/preferences.h"
#include "testsupport/internal/testdocuments.h"

using namespace testentries;
using Util::TString;

namespace {

// Shared by checks and card charges; the journal entry passes an empty number instead.
constexpr const char* kReferenceNumber = "999";

BalType UsualExpense() { return BalCreate(0, 444, 44); }

TString UsualMemo() {
    constexpr int kGeneralTexts = 1000, kTestMemo = 189;
    return GetIndStringC(GetWZWinInstance(), kGeneralTexts, kTestMemo);
}

// Each call makes another account, so the documents do not share a balance. The test for `kNone`
// comes first so that a failed creation never reaches `SetAccount`.
bool TakeNewAccount(CTransDocument& document, AccntTypeType type) {
    const int account = TestUtil::CreateTestAccount(type);
    return account != kNone && document.SetAccount(CAccnt(account)) >= 0;
}

template <class AnyCheck>
bool FillCheckHeader(AnyCheck& check) {
    // The memo comes from the payee, so the document must have its name by now; `Open` sees to
    // that before `fill` runs. `Accepted` receives a finished list, so its setters all run even if
    // an early one is refused, while the `&&` before it does stop the chain.
    return TakeNewAccount(check, AccntTypeType::Bank) &&
           Accepted({check.SetOnline(0), check.SetMemo(check.GetName().GetNoteOrAccNum()),
                     check.SetRefNumber(kReferenceNumber), check.SetToBePrinted(1)});
}

// In home currency and without a class.
bool FillPlainHeader(CTransDocument& document, AccntTypeType account, const char* number,
                     std::uint8_t ownSetting) {
    // The account comes first: `CreateTestCGeneralJournal` reads it back from the header for its
    // line. A document without a currency part or a line of its own must not be passed here, as
    // both pointers are used unchecked.
    return TakeNewAccount(document, account) &&
           Accepted({document.CurrencyPart()->SetRate(1), document.SetRefNumber(number),
                     document.SetClass(CClass()), document.OwnLine()->SetOwnSetting(ownSetting),
                     document.SetMemo(UsualMemo())});
}

// Not valid: it was refused.
CSite NewSite() {
    // Two calls give two different sites, since `SaveWithRandomName` looks for a name that is not
    // in use.
    CSite site(kNewElement);
    return Entry<CSite>(SaveWithRandomName(site, "BoostSite"));
}

// Without a memo the line stays empty.
bool AddTransferLine(CInventoryTransfer& transfer, const CItem& part, const char* memo) {
    // `AddItemLine` sets the pointer, so it must succeed before the line is touched. A null memo
    // ends the work there, with the line added but without item or quantity.
    CDocLine* line = nullptr;
    if (transfer.AddItemLine(line) < 0) return false;
    return !memo ||
           Accepted({line->SetItem(part), line->SetQuantity(BalType_ONE_QUANTITY), line->SetLineMemo(memo)});
}

}  // namespace

std::unique_ptr<CCreditCard> TxnEditUnitTestUtil::CreateTestCCreditCard(int vendor, int item) {
    PrefsTag* preferences = PrefGetPrefHandle();
    if (vendor == kNone || !preferences) return nullptr;
    // Multi-currency is switched on inside `fill`, once the charge is open and before
    // `FillPlainHeader` sets the rate. It is switched off after `Write`, whether or not the charge
    // was saved.
    auto charge = Write<CCreditCard>(AYearAgo(), vendor, [&](CCreditCard& made) {
        preferences->SetUseMultiCurrency(true);
        return FillPlainHeader(made, AccntTypeType::CreditCard, kReferenceNumber, 2) &&
               AddExpense(made, UsualExpense()) && AddItem(made, item);
    });
    preferences->SetUseMultiCurrency(false);
    return charge;
}

std::unique_ptr<CCheck> TxnEditUnitTestUtil::CreateTestCCheck(int payee, int item) {
    return Write<CCheck>(AYearAgo(), payee, [&](CCheck& check) {
        // `Check` comes last, when the account, the item line and the expense line are in place.
        return FillCheckHeader(check) && AddItem(check, item) && AddExpense(check, UsualExpense()) &&
               check.Check() >= 0;
    });
}

std::unique_ptr<CLiabilityCheck> TxnEditUnitTestUtil::CreateTestCLiabilityCheck(int payee, int payItem) {
    return Write<CLiabilityCheck>(AYearAgo(), payee, [&](CLiabilityCheck& check) {
        CCPayItem liability(payItem);
        // Looks the pay item up by name and makes it only if it is missing, so repeated calls
        // share one "Liability1".
        MakeDefaultPayrollLiability("Liability1", &liability, PayItemTypeType::Liability);
        const BalType expense = BalCreate(0, 300, 30);
        const std::uint32_t now = GetWZRealSystemTime();
        CDocLine* line = nullptr;
        // `line` is null until `AddLiabilityLine` has succeeded, so `SetPayItem` must stay behind
        // it in the chain. The header gets the expense amount with its sign reversed.
        return FillCheckHeader(check) && check.AddLiabilityLine(line) >= 0 && AddExpense(check, expense) &&
               Accepted({line->SetPayItem(liability), check.SetAmount(BalNegate(expense)),
                         check.SetClass(CClass()), check.SetTime(&now)});
    });
}

std::unique_ptr<CTransfer> TxnEditUnitTestUtil::CreateTestTransferFund(int toAccount, int fromAccount) {
    return Write<CTransfer>(ClockToday(), kNone, [&](CTransfer& transfer) {
        // `Entry` turns a number that names no account into an empty `CAccnt`, so the bad number
        // itself is not stored.
        return Accepted({transfer.SetToAccount(Entry<CAccnt>(toAccount)),
                         transfer.SetFromAccount(Entry<CAccnt>(fromAccount)), transfer.SetMemo(UsualMemo()),
                         transfer.SetAmount(BalType_ONE_DOLLAR)});
    });
}

std::unique_ptr<CGeneralJournal> TxnEditUnitTestUtil::CreateTestCGeneralJournal(int vendor, int /*unused*/) {
    if (vendor == kNone) return nullptr;
    return Write<CGeneralJournal>(AYearAgo(), vendor, [](CGeneralJournal& entry) {
        CDocLine* line = nullptr;
        // The line is added before the header is filled, but gets its account afterwards, from the
        // header. Header and line carry one dollar with opposite signs on that same account, so
        // the entry adds up to zero.
        return entry.AddJournalLine(line) >= 0 && FillPlainHeader(entry, AccntTypeType::Bank, "", 0) &&
               Accepted({entry.SetAmount(BalType_ONE_DOLLAR), line->SetAmount(-BalType_ONE_DOLLAR),
                         line->SetAccount(entry.GetAccount()), line->SetLineMemo(UsualMemo())});
    });
}

// The one document that asks the user its questions; it takes no lock.
std::unique_ptr<CInventoryTransfer> TxnEditUnitTestUtil::CreateTestCInvTransfer(int incomeAccount) {
    constexpr int kFirstClass = 1;
    constexpr const char* kLines[] = {"boost test line 1", nullptr, nullptr, "boost test line 2"};
    // The part has no parent, is not hidden, and does not become the utility's remembered item.
    const int part = CreateInventoryPart(incomeAccount, "InventoryTransfer", CItem(), false);
    if (part == kNone) return nullptr;
    auto transfer = NewTestDocument<CInventoryTransfer>(new TXNConfirmUI(nullptr));
    // `Write` is not used here, so the date is set directly and neither `Open` nor `NeedAccounts`
    // runs. If class 1 does not exist, `Entry` supplies an empty class.
    if (!transfer ||
        !Accepted({transfer->SetTransDate(AYearAgo()), transfer->SetClass(Entry<CClass>(kFirstClass)),
                   transfer->SetFirstSite(NewSite()), transfer->SetSecondSite(NewSite())}))
        return nullptr;
    // Gives four lines, of which the first and the last are filled and the two between stay empty.
    // A refused line drops the whole transfer before it is saved.
    for (const char* memo : kLines)
        if (!AddTransferLine(*transfer, CItem(part), memo)) return nullptr;
    return transfer->Save() >= 0 ? std::move(transfer) : nullptr;
}

std::unique_ptr<CBeginBal> TxnEditUnitTestUtil::CreateTestCBeginBal(int employee, int /*unused*/) {
    // Covers the whole calendar year of the real clock: on 15 March 2024 that is 1 January to 31
    // December 2024. The last day is also the document's date.
    const DateType32 first = BeginningOfYear(ClockToday(), kCalendarYear);
    return Write<CBeginBal>(EndOfYear(first, kCalendarYear), employee, [&](CBeginBal& balance) {
        // The date and the name can be read back here because `Open` has set both. A braced list
        // runs from left to right, so `D` and `E` run after the dates and the memo and before
        // `SetB`.
        return Accepted({balance.SetFirstDate(first), balance.SetSecondDate(balance.GetTransDate()),
                         balance.SetA(1), balance.SetMemo(balance.GetName().GetNoteOrAccNum()), balance.D(),
                         balance.E(), balance.SetB(2), balance.SetC(1)});
    });
}
