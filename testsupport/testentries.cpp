// The test utility's list entries and settings.
#include "testsupport/internal/testentries.h"

#include <chrono>

#include "host/lists/eldictionary.h"
#include "host/shell/preferences.h"

using namespace testentries;
using Util::TString;

namespace {

// Also the first number that `UnusedName` tries, because the clock's own suffixes end at 999.
constexpr unsigned kMillisecondsInSecond = 1000;

// The clock repeats its milliseconds; an account found under such a name might be of another type.
TString UnusedName(const EdListTag* list, const TString& base) {
    // If "BoostAccount_417" is taken, the loop tries "BoostAccount_1000", then 1001 and so on.
    // Starting at 1000 keeps these names apart from those the clock can produce.
    TString name = TestUtil::GetRandomName(base);
    for (unsigned number = kMillisecondsInSecond; EdListStringToItem(list, name).IsValid(); ++number)
        name = Util::FormatText("%s_%u", base, number);
    return name;
}

int CreateName(const char* base, NameTypeType type) {
    CName name(kNewElement);
    // The type is set before saving, and a refused type leaves nothing in the list.
    return name.SetType(type) ? SaveWithRandomName(name, base) : kNone;
}

bool MakeOneDollarItem(CItem& item, ItemTypeType type) {
    return Accepted(
        {item.SetType(type), item.SetUnitCost(BalType::ONE_DOLLAR), item.SetSalesPrice(BalType::ONE_DOLLAR)});
}

// A failure leaves the entry that was there.
int Remember(int made, int& kept) {
    // The caller still gets `kNone` for a failure, although the older entry stays remembered.
    if (made != kNone) kept = made;
    return made;
}

CAccnt PayrollLiabilityAccount() {
    constexpr const char* kName = "Payroll Liability Account";
    // The fixed name is what makes the account reusable: it is made on the first call and found on
    // later ones. If it can't be made, the result is an empty account.
    if (const CAccnt known(EdListStringToItem(GetAccntListPtr(), kName)); known.IsValid()) return known;
    CAccnt account(kNewElement);
    return Entry<CAccnt>(account.SetType(AccntTypeType::Liabilities) ? SaveNew(account, kName) : kNone);
}

}  // namespace

int testentries::SaveNew(CAbstractEdListElement& element, const TString& name) {
    EdListTag* list = EdListTypeToList(element.GetListType());
    LockReturnInfoType lock;
    // The element is locked first, then its list, and the name is set and written with both held.
    // There is no early return once the element is locked, so that both releases are reached; the
    // list is released only if it was locked. The record number is read after writing and given
    // out only for a saved element.
    if (!element.AcquireWriteLock(&lock)) return kNone;
    const bool listLocked = EdListLockList(lock, list);
    const bool saved = listLocked && element.SetName(name) && element.WriteToDisk();
    element.ReleaseWriteLock();
    if (listLocked) EdListReleaseLockList(list);
    return saved ? element.GetRecNum() : kNone;
}

int testentries::SaveWithRandomName(CAbstractEdListElement& element, const TString& base) {
    // The list is found from the element's own type, so the same code serves accounts, names,
    // items and sites.
    return SaveNew(element, UnusedName(EdListTypeToList(element.GetListType()), base));
}

TString TxnEditUnitTestUtil::GetRandomName(const TString& base) {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const auto milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
    // Only the milliseconds within the second are used: a count ending in 12456 gives the suffix
    // 456. Names therefore repeat, and a caller that needs a new one has to check the list as
    // `UnusedName` does.
    return Util::FormatText("%s_%u", base, milliseconds % kMillisecondsInSecond);
}

int TxnEditUnitTestUtil::CreateTestAccount(AccntTypeType type) {
    CAccnt account(kNewElement);
    // Unlike customers, vendors and employees, the account is not remembered; the caller has to
    // keep the number.
    return account.SetType(type) ? SaveWithRandomName(account, "BoostAccount") : kNone;
}

int TxnEditUnitTestUtil::CreateTestCustomer() {
    // The new customer replaces the one remembered before. `CreateTestVendor` and
    // `CreateTestEmployee` work the same way with their own fields.
    return Remember(CreateName("BoostCustomer", NameTypeType::Customer), GetInstance()->customer_);
}

int TxnEditUnitTestUtil::CreateTestVendor() {
    return Remember(CreateName("BoostVendor", NameTypeType::Vendor), GetInstance()->vendor_);
}

int TxnEditUnitTestUtil::CreateTestEmployee() {
    return Remember(CreateName("BoostEmployee", NameTypeType::Employee), GetInstance()->employee_);
}

int TxnEditUnitTestUtil::CreateTestServiceItem(AccntTypeType accountType) {
    const int account = CreateTestAccount(accountType);
    CItem item(kNewElement);
    // The account is made before the item, so if a later step fails it remains in the company
    // without the item.
    if (account == kNone || !MakeOneDollarItem(item, ItemTypeType::Service) ||
        !item.SetPostAccnt(CAccnt(account)))
        return kNone;
    return Remember(SaveWithRandomName(item, "BoostItem"), GetInstance()->item_);
}

int TxnEditUnitTestUtil::CreateInventoryPart(int incomeAccount, const TString& name, const CItem& parent,
                                             bool hidden) {
    using enum SpecialAccountTypeType;
    CItem part(kNewElement);
    const bool filled =
        MakeOneDollarItem(part, ItemTypeType::InventoryPart) &&
        Accepted({part.SetCogsAccnt(CAccnt::FindSpecial(CostOfGoodsSold, SpecialAction::FindOrMake)),
                  part.SetPostAccnt(Entry<CAccnt>(incomeAccount)),
                  part.SetAssetAccnt(CAccnt::FindSpecial(InventoryAsset, SpecialAction::FindOrMake)),
                  part.SetParent(parent), part.SetHidden(hidden)});
    // `name` is just the base and gets a suffix. The number is not remembered, so the utility's
    // current item stays the service item.
    return filled ? SaveWithRandomName(part, name) : kNone;
}

int TxnEditUnitTestUtil::CreateTestSalesTaxItem() {
    constexpr const char* kName = "BoostSalesItem";
    constexpr int kSalesTaxItems = 17;  // as EdListStringToItem names kinds
    // Looked up by its exact name, so repeated calls answer the same item. That is why it is saved
    // with `SaveNew` below: a random suffix would hide it from this search.
    if (const auto known = EdListStringToItem(GetItemListPtr(), kName, kSalesTaxItems); known.IsValid())
        return known.GetRecNum();
    // The item needs a vendor as its tax agency, and without one it is not made.
    const int agency = GetVendorID();
    CItem item(kNewElement);
    if (agency == kNone || !MakeOneDollarItem(item, ItemTypeType::SalesTax) ||
        !item.SetTaxAgency(CName(agency)))
        return kNone;
    return SaveNew(item, kName);
}

void TxnEditUnitTestUtil::SetDefaultSalesTaxItem() {
    // A default that is already set is kept; record number 0 means there is none.
    if (PrefsTag::Current().GetDefaultTaxItem().GetRecNum() != 0) return;
    if (const int item = CreateTestSalesTaxItem(); item != kNone)
        PrefGetPrefHandle()->SetDefaultTaxItem(CItem(item));
}

void TxnEditUnitTestUtil::EnableSalexTaxItem() {
    PrefsTag* preferences = PrefGetPrefHandle();
    if (!preferences || preferences->IsSalesTaxEnabled() || !preferences->CanEnableSalesTax()) return;
    // The default item is set before sales tax is switched on. If sales tax is already on, the
    // function has returned and the default is not looked at.
    SetDefaultSalesTaxItem();
    preferences->SetSalesTaxEnabled(true);
}

void TxnEditUnitTestUtil::DisableSalexTaxItem() {
    // Only the switch is changed here; the default tax item is not touched.
    if (PrefsTag* preferences = PrefGetPrefHandle()) preferences->SetSalesTaxEnabled(false);
}

bool TxnEditUnitTestUtil::CreateCustomFiled(int index) {
    constexpr int kCustomFieldsFeature = 42;
    // Accepts 0 up to the number before `kFirstOfItems`, which keeps the item fields out of reach.
    if (index < 0 || index >= CCustomFieldDefs::kFirstOfItems) return false;
    // The lock object lives until the function returns, so it is still there while the field is
    // saved.
    CFeatureLock lock;
    TString holder;
    if (!lock.AcquireLock(kCustomFieldsFeature, 0, holder)) return false;
    CustomFieldDef field;
    field.name = GetRandomName("CustomField");
    field.dataType.required = true;
    return CCustomFieldDefs::SaveCustomField(index, field).Succeeded();
}

void TxnEditUnitTestUtil::MakeDefaultPayrollLiability(const char* name, CCPayItem* payItem,
                                                      PayItemTypeType type) {
    *payItem = CCPayItem(EdListStringToItem(GetPayItemListPtr(), name));
    // An item that is found is used as it is, and `type` matters only for a new one. If making it
    // fails, `*payItem` keeps the invalid result of the search, so callers can test `IsValid`.
    if (payItem->IsValid()) return;
    CCPayItem made(kNewElement);
    if (Accepted({made.SetLiabilityAccount(PayrollLiabilityAccount()), made.SetType(type)}))
        *payItem = Entry<CCPayItem>(SaveNew(made, name));
}
