#pragma once
#include "host/lists/edlist.h"
class CAccnt;
class CName;
class CUnit;
class CCurrency;
// base of all typed elements; no data
template <EdListTypeType L>
class TListElement : public CAbstractEdListElement {
public:
    TListElement();  // empty element of list L
    explicit TListElement(std::int32_t recNum);
    explicit TListElement(const CAbstractEdListElement& e);  // not valid when e is of another list
};
enum class SpecialAction { FindOrMake = 0, LookUp = 1 };

class CAccnt : public TListElement<EdListTypeType::Accnts> {
public:
    using TListElement::TListElement;
    // not valid = the company has none
    static CAccnt FindSpecial(SpecialAccountTypeType kind, SpecialAction action);
    AccntTypeType GetType() const;  // 0 to 15
    bool IsSpecial(SpecialAccountTypeType kind) const;
    CCurrency GetCurrency() const;  // the home currency when nothing else is set
    bool IsForeignCurrency() const;
    std::int16_t GetTaxLineID() const;  // as TaxIDList::GetDetailTaxID
    // sum of all posted lines of this account alone, home currency,
    BalType GetEndingBalHome() const;
    // debits positive; at once, from memory
    Util::Status SetType(AccntTypeType type);  // a group is stored as its usual type: 21 -> 7
};

class CName : public TListElement<EdListTypeType::Names> {
public:
    using TListElement::TListElement;
    NameTypeType GetType() const;
    Util::TString GetPrintAsName() const;  // the name when nothing else is set
    // n from 1: the filled ones of street 1, street 2, street 3,
    Util::TString GetAddressLine(int n) const;
    // "City, State Zip", country, in this order
    Util::TString GetStreet1() const;
    Util::TString GetStreet2() const;
    Util::TString GetCity() const;
    Util::TString GetState() const;
    Util::TString GetZip() const;
    // first contact, first telephone
    Util::TString GetContact() const;
    Util::TString GetPhone() const;
    // second ones
    Util::TString GetAltContact() const;
    Util::TString GetAltPhone() const;
    Util::TString GetFax() const;
    Util::TString GetEmail() const;
    Util::TString GetAccountNumber() const;
    Util::TString GetTaxID() const;                  // employees: the social security number
    Util::TString GetNoteOrAccNum() const;           // the account number, at most 99 characters
    CAbstractEdListElement GetCustomerType() const;  // lists 8, 9, 20; not valid for other kinds of name
    CAbstractEdListElement GetVendorType() const;
    CAbstractEdListElement GetJobType() const;  // the further customer record of sort key 5
    CCurrency GetCurrency() const;
    std::int32_t GetPreferredSendMethod() const;  // index into pick list 1592: 0 none, 1 e-mail, 2 mail
    bool GetIs1099() const;                       // vendor marked as eligible for 1099
    bool IsUsedInTaxItem() const;                 // vendor that is the tax agency of a sales-tax item
    // Fills the average of every customer in the map (missing ones are added) and the overall average.
    static void GetAverageDaysToPay(std::map<std::int32_t, std::pair<std::int32_t, BalType>>& byCustomer,
                                    double& overall);
    Util::Status SetType(NameTypeType type);
    Util::Status SetHasNotes(bool has);
};
struct ShipToAddress {
    std::int32_t id;
    std::int32_t customer;
    Util::TString city, state;
};
// Ship-to addresses of one customer (0: of all), by state, then city. Lines carry the id.
std::vector<ShipToAddress> GetShipToAddresses(std::int32_t customer);

class CItem : public TListElement<EdListTypeType::Items> {
public:
    using TListElement::TListElement;
    ItemTypeType GetType() const;
    bool IsInventoryOrAssembly() const;
    // has purchase information of its own: cost, purchase description,
    bool GetIsPassedThru() const;
    // expense account ("passes its cost through")
    Util::TString GetLongDesc() const;  // sales description
    Util::TString GetPurchaseDesc() const;
    // tax items: the rate, marked as percent; a price may be a percentage
    BalType GetSalesPrice() const;
    BalType GetUnitCost() const;
    CName GetPrefVendor() const;
    CName GetTaxAgency() const;
    CAbstractEdListElement GetCategory() const;
    // base unit of the item's unit set, not valid without a set
    CUnit GetUnit() const;
    CAccnt GetPostAccnt() const;                   // income account; with GetIsPassedThru sales go there
    CAccnt GetCogsAccnt() const;                   // cost of goods or expense account
    CAccnt GetAssetAccnt() const;                  // inventory parts and assemblies
    std::vector<std::int32_t> GetMembers() const;  // the sales-tax items of a sales-tax group
    // minimum, maximum of a part
    BalType GetReorderPoint() const;
    BalType GetReorderInventoryQnty() const;
    // the same of an assembly
    BalType GetAssemblyBuildPoint() const;
    BalType GetReorderAssemblyQnty() const;
    BalType GetQtyOnHand() const;  // all sites, today's books
    BalType GetAverageCost() const;
    static Util::TString GetSerialNumberOrLotString(std::int32_t item, std::int32_t site, ItemTypeType type);
    // numbers in stock at the site (0: anywhere), joined by ", "
    static Util::TString GetAltVendorsString(std::int32_t item);  // further vendors, joined by ", "
    Util::Status SetType(ItemTypeType);
    Util::Status SetUnitCost(const BalType&);
    Util::Status SetSalesPrice(const BalType&);
    Util::Status SetPostAccnt(const CAccnt&);
    Util::Status SetCogsAccnt(const CAccnt&);
    Util::Status SetAssetAccnt(const CAccnt&);
    Util::Status SetTaxAgency(const CName& vendor);
};

class CItemSite : public TListElement<EdListTypeType::ItemSites> {  // one record per item and place
public:
    using TListElement::TListElement;
    static CItemSite Find(std::int32_t item, std::int32_t site, SpecialAction action);
    // site 0 = none; may be a bin
    std::int32_t GetItemId() const;
    std::int32_t GetSiteId() const;
    BalType GetQtyOnHand() const;
    BalType GetQtyOnPurchaseOrder() const;
    BalType GetQtyOnSalesOrder() const;
    // pending builds
    BalType GetQtyRequiredByBuilds() const;
    BalType GetQtyToBeBuilt() const;
    BalType GetReorderLevel() const;
    BalType GetReorderInventoryQnty() const;
    BalType GetAssemblyBuildPoint() const;
    BalType GetReorderAssemblyQnty() const;
};

enum class SpecialSiteKind { None = 0, Unspecified = 1, NoBin = 3 };
// sub-level 0 a site, 1 a bin (row, shelf or bin)
class CSite : public TListElement<EdListTypeType::Sites> {
public:
    using TListElement::TListElement;
    static CSite FindSpecial(SpecialSiteKind kind, SpecialAction action);
    CSite FindSpecialRSBForSite() const;  // the "no bin" place below this site, or not valid
    bool IsSpecial(SpecialSiteKind kind) const;
    Util::TString GetNameWithSite() const;  // "Bin (Site)"; a site's own name
};

// top level: a set; below it its units
class CUnit : public TListElement<EdListTypeType::Units> {
public:
    using TListElement::TListElement;
    Util::TString GetAbbv() const;
    // base units in one of this unit; base unit and invalid: 1
    double GetFactor() const;
    // the common unit of the quantities of a report cell; 8 bytes,
    class UnitTotal {
    public:  // copyable, default-made and zero-filled = empty
        void AddUnit(const CUnit& unit);
        void AddTotal(const UnitTotal& other);
        Util::TString AsString() const;  // abbreviation, "" when empty or mixed
        BalType ConvertQty(const BalType& baseQuantity) const;
    };
};
// divides by the factor
BalType ConvertQtyFromBaseUnitToRelatedUnit(const BalType& quantity, const CUnit& unit);
// multiplies by it
BalType ConvertRateFromBaseUnitToRelatedUnit(const BalType& rate, const CUnit& unit);

class CCurrency : public TListElement<EdListTypeType::Currencies> {
public:
    using TListElement::TListElement;
    static CCurrency GetHome();     // PrefsTag::GetHomeCurrency answers this
    Util::TString GetCode() const;  // "USD"
    bool IsHomeCurrency() const;
};
using CClass = TListElement<EdListTypeType::Classes>;
// record number = field of its price column
using CPriceLevel = TListElement<EdListTypeType::PriceLevels>;
class CSalesTaxCode : public TListElement<EdListTypeType::SalesTaxCodes> {
public:
    using TListElement::TListElement;
    bool GetIsTaxable() const;
};
class CSalesRep : public TListElement<EdListTypeType::SalesReps> {
    // whom the rep stands for
public:
    using TListElement::TListElement;
    CName GetNameEntry() const;
};
class CWorkersCompCode : public TListElement<EdListTypeType::WorkersCompCodes> {
public:
    using TListElement::TListElement;
    Util::TString GetDesc() const;
};
class CTerm : public TListElement<EdListTypeType::Terms> {
public:
    using TListElement::TListElement;
    Util::Status SetTermsType(int type);  // 0 standard (days), 1 by day of the month
    Util::Status SetStdDueDays(int days);
    Util::Status SetStdDiscDays(int days);
    Util::Status SetDiscPerc(const BalType&);
};
class CCPayItem : public TListElement<EdListTypeType::PayItems> {
public:
    using TListElement::TListElement;
    PayItemTypeType GetType() const;
    BalType GetRate() const;
    Util::Status SetType(PayItemTypeType);
    Util::Status SetLiabilityAccount(const CAccnt&);
};
// 14: hourly wage items with a rate; 13: salary items and hourly ones without a rate; else false.
bool WZPPayItemInCrit(const CCPayItem& item, int crit);

class CPriceRule : public TListElement<EdListTypeType::PriceRules> {
public:
    using TListElement::TListElement;
    Util::TString GetDesc() const;
    // no end: the high date
    DateType32 GetStartDate() const;
    DateType32 GetEndDate() const;
    bool AppliesTo(const CName& customer) const;
    // none when the rule does not cover the item
    std::optional<BalType> GetPrice(const CItem& item) const;
};

// the engine's batch rows derive from it
class CMemRpt : public TListElement<EdListTypeType::MemRpts> {
public:
    using TListElement::TListElement;
    bool GetIsGroup() const;
    // the stored record (table 27 of the company file), 0 for groups
    std::int32_t GetMemRptRecNum() const;
    std::uint32_t GetSize() const;  // its size in bytes, 0 for groups
    bool GetIsShare() const;
    bool GetMarkedForDeletion() const;  // deleted; GetName still answers
    void SetSize(std::uint32_t size);   // after the record was rewritten; then WriteToDisk
};
bool MemorizedReportExists(const Util::TString& name, bool group);
std::int32_t GetMemorizedGroupRecNum(const Util::TString& name);  // 0 = none
// saved; not valid when the name is taken
CMemRpt AddGroupNamed(const Util::TString& name);
// Saves a new list element for a stored record; group not valid = top level; a taken name gets " (2)", " (3)"
// ...
CMemRpt AddMemRpt(const Util::TString& name, const CMemRpt& group, std::int32_t memRptRecNum,
                  std::uint32_t size, bool share);
