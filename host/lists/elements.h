// The elements of each list with what they know: accounts, names, items, sites, units and the rest.
//
// Each class is a CAbstractEdListElement of its list. Getters never fail: an element that is not valid
// answers empty texts, blank amounts and elements that are not valid. Fields that only list reports and the
// element editor touch have no getter; they are reached through the dictionary (eldictionary.h).
#pragma once
#include "host/lists/edlist.h"

class CAccnt;
class CCurrency;
class CName;
class CUnit;

// Base of all typed elements.
template <EdListTypeType L>
class TListElement : public CAbstractEdListElement {
public:
    TListElement() : CAbstractEdListElement(L, 0) {}
    explicit TListElement(std::int32_t recNum) : CAbstractEdListElement(L, recNum) {}
    // Not valid when the element is of another list.
    explicit TListElement(const CAbstractEdListElement& element)
        : CAbstractEdListElement(element.GetListType() == L ? element : CAbstractEdListElement(L, 0)) {}
};

using CClass = TListElement<EdListTypeType::Classes>;
using CPriceLevel = TListElement<EdListTypeType::PriceLevels>;  // record number = field of its price column

enum class SpecialAction { FindOrMake = 0, LookUp = 1 };

class CAccnt : public TListElement<EdListTypeType::Accnts> {
public:
    using TListElement::TListElement;
    // Each kind exists at most once. FindOrMake creates and saves a missing one; LookUp changes nothing and
    // answers an account that is not valid when the company has none.
    static CAccnt FindSpecial(SpecialAccountTypeType kind, SpecialAction action);
    AccntTypeType GetType() const;  // never a group
    bool IsSpecial(SpecialAccountTypeType kind) const;
    CCurrency GetCurrency() const;  // the home currency when nothing else is set
    bool IsForeignCurrency() const;
    std::int16_t GetTaxLineID() const;  // as TaxIDList::GetDetailTaxID
    // Sum of all posted lines of this account alone, in home currency, debits positive. From memory.
    BalType GetEndingBalHome() const;
    Util::DraftStatus SetType(
        AccntTypeType type);  // the group Liabilities is stored as OtherCurrentLiability
};

class CName : public TListElement<EdListTypeType::Names> {
public:
    using TListElement::TListElement;
    NameTypeType GetType() const;
    Util::TString GetPrintAsName() const;  // the name when nothing else is set
    // n from 1: the filled ones of street 1, street 2, street 3, "City, State Zip", country.
    Util::TString GetAddressLine(int n) const;
    Util::TString GetStreet1() const;
    Util::TString GetStreet2() const;
    Util::TString GetCity() const;
    Util::TString GetState() const;
    Util::TString GetZip() const;
    Util::TString GetContact() const;
    Util::TString GetPhone() const;
    Util::TString GetAltContact() const;
    Util::TString GetAltPhone() const;
    Util::TString GetFax() const;
    Util::TString GetEmail() const;
    Util::TString GetAccountNumber() const;
    Util::TString GetTaxID() const;         // employees: the social security number
    Util::TString GetNoteOrAccNum() const;  // the account number, at most 99 characters
    // Types of customer, vendor and job; not valid for the other kinds of name. A job without a customer type
    // of its own has that of its customer.
    CAbstractEdListElement GetCustomerType() const;
    CAbstractEdListElement GetVendorType() const;
    CAbstractEdListElement GetJobType() const;
    CCurrency GetCurrency() const;
    std::int32_t GetPreferredSendMethod() const;  // index into pick list 1592: 0 none, 1 e-mail, 2 mail
    bool GetIs1099() const;                       // vendor marked as eligible for 1099
    bool IsUsedInTaxItem() const;                 // vendor that is the tax agency of a sales-tax item
    Util::DraftStatus SetType(NameTypeType type);
    Util::DraftStatus SetHasNotes(bool has);
};

struct ShipToAddress {
    std::int32_t id;
    std::int32_t customer;
    Util::TString city;
    Util::TString state;
};
// Of all customers, by state, then city. Transaction lines carry the id.
std::vector<ShipToAddress> GetShipToAddresses();

class CItem : public TListElement<EdListTypeType::Items> {
public:
    using TListElement::TListElement;
    ItemTypeType GetType() const;
    bool IsInventoryOrAssembly() const;
    // Passes its cost through: it has a cost, a purchase description and an expense account of its own.
    bool GetIsPassedThru() const;
    Util::TString GetLongDesc() const;  // sales description
    Util::TString GetPurchaseDesc() const;
    BalType GetSalesPrice() const;  // may be a percentage; tax items: the rate, marked as percent
    BalType GetUnitCost() const;
    CName GetPrefVendor() const;
    CName GetTaxAgency() const;
    CAbstractEdListElement GetCategory() const;
    CUnit GetUnit() const;         // base unit of the item's unit set, not valid without a set
    CAccnt GetPostAccnt() const;   // income account; with GetIsPassedThru sales go there
    CAccnt GetCogsAccnt() const;   // cost of goods or expense account
    CAccnt GetAssetAccnt() const;  // inventory parts and assemblies
    std::vector<std::int32_t> GetMembers() const;  // the sales-tax items of a sales-tax group
    // Least and most to keep of a part, and of an assembly.
    BalType GetReorderPoint() const;
    BalType GetReorderInventoryQnty() const;
    BalType GetAssemblyBuildPoint() const;
    BalType GetReorderAssemblyQnty() const;
    BalType GetAverageCost() const;
    static Util::TString GetAltVendorsString(std::int32_t item);  // further vendors, joined by ", "
    Util::DraftStatus SetType(ItemTypeType type);
    Util::DraftStatus SetUnitCost(const BalType& cost);
    Util::DraftStatus SetSalesPrice(const BalType& price);
    Util::DraftStatus SetPostAccnt(const CAccnt& account);
    Util::DraftStatus SetCogsAccnt(const CAccnt& account);
    Util::DraftStatus SetAssetAccnt(const CAccnt& account);
    Util::DraftStatus SetTaxAgency(const CName& vendor);
};

// What is kept of an item at one place: one record per item and site or bin.
class CItemSite : public TListElement<EdListTypeType::ItemSites> {
public:
    using TListElement::TListElement;
    std::int32_t GetItemId() const;
    std::int32_t GetSiteId() const;  // 0 = none; may be a bin
    BalType GetReorderLevel() const;
    BalType GetReorderInventoryQnty() const;
    BalType GetAssemblyBuildPoint() const;
    BalType GetReorderAssemblyQnty() const;
};

enum class SpecialSiteKind { None = 0, Unspecified = 1, NoBin = 3 };

// A site (sub-level 0) or a bin below it (sub-level 1). Site 1 is the unspecified one, which inventory lines
// without a site carry. "No bin" is made with a site's first bin and holds the stock that lies in no bin.
class CSite : public TListElement<EdListTypeType::Sites> {
public:
    using TListElement::TListElement;
    static CSite FindSpecial(SpecialSiteKind kind, SpecialAction action);
    CSite FindSpecialRSBForSite() const;  // the "no bin" place below this site, or not valid
    bool IsSpecial(SpecialSiteKind kind) const;
    Util::TString GetNameWithSite() const;  // "Bin (Site)"; a site's own name
};

// Top level: a set of units; below it its units. Quantities are kept in the set's base unit, whose factor
// is 1.
class CUnit : public TListElement<EdListTypeType::Units> {
public:
    using TListElement::TListElement;
    Util::TString GetAbbv() const;
    double GetFactor() const;  // base units in one of this unit; base unit and not valid: 1

    // The common unit of the quantities of a report cell. An empty total takes the first unit, another one of
    // the same set turns it to the base unit, one of another set (or none) makes it mixed for good. Plain
    // data: default-made and zero-filled mean empty.
    class UnitTotal {
    public:
        void AddUnit(const CUnit& unit);
        void AddTotal(const UnitTotal& other);
        Util::TString AsString() const;  // abbreviation, "" when empty or mixed
        BalType ConvertQty(const BalType& baseQuantity) const;

    private:
        std::int32_t unit_ = 0;
        std::int32_t isMixed_ = 0;
    };
};
BalType ConvertQtyFromBaseUnitToRelatedUnit(const BalType& quantity,
                                            const CUnit& unit);  // divides by the factor
BalType ConvertRateFromBaseUnitToRelatedUnit(const BalType& rate, const CUnit& unit);  // multiplies by it

class CCurrency : public TListElement<EdListTypeType::Currencies> {
public:
    using TListElement::TListElement;
    static CCurrency GetHome();
    Util::TString GetCode() const;  // "USD"
    bool IsHomeCurrency() const;
};

class CSalesTaxCode : public TListElement<EdListTypeType::SalesTaxCodes> {
public:
    using TListElement::TListElement;
    bool GetIsTaxable() const;
};

class CSalesRep : public TListElement<EdListTypeType::SalesReps> {
public:
    using TListElement::TListElement;
    CName GetNameEntry() const;  // whom the rep stands for
};

class CWorkersCompCode : public TListElement<EdListTypeType::WorkersCompCodes> {
public:
    using TListElement::TListElement;
    Util::TString GetDesc() const;
};

class CTerm : public TListElement<EdListTypeType::Terms> {
public:
    using TListElement::TListElement;
    Util::DraftStatus SetTermsType(int type);  // 0 standard (days), 1 by day of the month
    Util::DraftStatus SetStdDueDays(int days);
    Util::DraftStatus SetStdDiscDays(int days);
    Util::DraftStatus SetDiscPerc(const BalType& percent);
};

class CCPayItem : public TListElement<EdListTypeType::PayItems> {
public:
    using TListElement::TListElement;
    PayItemTypeType GetType() const;
    BalType GetRate() const;
    Util::DraftStatus SetType(PayItemTypeType type);
    Util::DraftStatus SetLiabilityAccount(const CAccnt& account);
};
// 14: hourly wage items with a rate; 13: salary items and hourly ones without a rate; else false.
bool WZPPayItemInCrit(const CCPayItem& item, int crit);

// Changes the price of some items for some customers during a period.
class CPriceRule : public TListElement<EdListTypeType::PriceRules> {
public:
    using TListElement::TListElement;
    Util::TString GetDesc() const;
    DateType32 GetStartDate() const;
    DateType32 GetEndDate() const;  // no end: the high date
    bool AppliesTo(const CName& customer) const;
    // None when the rule does not cover the item. Never below zero, rounded to cents. When several rules of a
    // customer cover an item, the lowest price counts.
    std::optional<BalType> GetPrice(const CItem& item) const;
};

// A memorized report or a group of them; the engine's batch rows derive from it.
class CMemRpt : public TListElement<EdListTypeType::MemRpts> {
public:
    using TListElement::TListElement;
    bool GetIsGroup() const;
    std::int32_t GetMemRptRecNum() const;  // the stored record (table 27 of the company file), 0 for groups
    std::uint32_t GetSize() const;         // its size in bytes, 0 for groups
    bool GetIsShare() const;
    bool GetMarkedForDeletion() const;  // deleted; GetName still answers
    void SetSize(std::uint32_t size);   // after the record was rewritten; then WriteToDisk
};
bool MemorizedReportExists(const Util::TString& name, bool group);
std::int32_t GetMemorizedGroupRecNum(const Util::TString& name);  // 0 = none
CMemRpt AddGroupNamed(const Util::TString& name);                 // saved; not valid when the name is taken
// Saves a new list element for a stored record. Group not valid = top level; a taken name gets " (2)", " (3)"
// and so on.
CMemRpt AddMemRpt(const Util::TString& name, const CMemRpt& group, std::int32_t memRptRecNum,
                  std::uint32_t size, bool share);
