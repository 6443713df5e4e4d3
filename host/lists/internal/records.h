// The records behind list elements: one struct for each list that knows more than names.
//
// A list holds its records as shared, unchanging values; an element points at one. A change makes a new
// record, so that elements made before keep the old one. Members are loaded, saved and shown through the
// columns that listdefs.cpp names for them.
#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
#include "host/lists/listtypes.h"

namespace lists {

// A field that is kept as text beside the record: custom fields and fields that only the editor knows.
struct ExtraField {
    ComponentType component;
    std::int32_t field;
    Util::TString value;
    bool operator==(const ExtraField&) const = default;
};

struct ElementRecord {
    std::int32_t recNum = 0;  // 0: not saved yet
    Util::TString name;
    std::int32_t parent = 0;  // 0: top level
    std::int32_t kind = 0;
    bool isActive = true;
    bool isDeleted = false;
    std::uint32_t modTime = 0;
    std::vector<ExtraField> extra;
    std::shared_ptr<const ElementRecord> changedFrom;  // of an element's private copy: what it was made from

    virtual ~ElementRecord() = default;
    virtual std::shared_ptr<ElementRecord> Clone() const { return std::make_shared<ElementRecord>(*this); }
    // Names that element in one of its tables; references in columns are found through the columns.
    virtual bool Lists(EdListTypeType, std::int32_t /*recNum*/) const { return false; }

    Util::TString Extra(ComponentType component, std::int32_t field) const;
    void SetExtra(ComponentType component, std::int32_t field, const Util::TString& value);
};

template <class R>
struct CloneableRecord : ElementRecord {
    std::shared_ptr<ElementRecord> Clone() const override {
        return std::make_shared<R>(static_cast<const R&>(*this));
    }
};

struct AccntRecord : CloneableRecord<AccntRecord> {
    static constexpr std::int32_t kNoTaxLine = -1;  // not assigned; 0 = not tax related
    Util::TString number;
    Util::TString description;
    std::int32_t currency = 0;  // 0: home currency
    std::int32_t taxLine = kNoTaxLine;
    std::int32_t specialKind = 0;
};

struct Address {
    std::int32_t id = 0;  // 0: not saved yet
    bool isShipping = false;
    bool isDefault = false;
    Util::TString street1, street2, street3, city, state, zip, country;
    bool IsEmpty() const;
    std::vector<Util::TString> Lines() const;  // the filled ones
};

struct NameRecord : CloneableRecord<NameRecord> {
    Util::TString printAs, company, title, firstName, middleName, lastName;
    Util::TString contact, altContact, phone, altPhone, fax, email;
    Util::TString accountNumber, taxId;
    std::int32_t sendMethod = 0;
    bool is1099 = false;
    bool hasNotes = false;
    std::int32_t currency = 0, terms = 0, rep = 0;
    std::int32_t customerType = 0, vendorType = 0, jobType = 0, jobStatus = 0;
    std::int32_t taxCode = 0, taxItem = 0;
    std::vector<Address> addresses;  // by id

    const Address& Main() const;      // an empty one when there is none
    const Address& Shipping() const;  // the default, else the first
    Address& Edit(bool shipping);     // the same, made when missing
};

struct ItemRecord : CloneableRecord<ItemRecord> {
    Util::TString description, purchaseDescription, barcode;
    bool hasPurchaseInfo = false;
    BalType salesPrice;
    bool priceIsPercent = false;
    BalType unitCost;
    std::int32_t incomeAccnt = 0, cogsAccnt = 0, assetAccnt = 0;
    std::int32_t vendor = 0, taxAgency = 0, taxCode = 0, category = 0, unitSet = 0;
    BalType reorderMin, reorderMax, buildMin, buildMax;
    std::vector<std::int32_t> otherVendors;
    std::vector<std::int32_t> members;  // of a sales-tax group
    bool Lists(EdListTypeType list, std::int32_t record) const override;
};

struct SiteRecord : CloneableRecord<SiteRecord> {
    std::int32_t specialKind = 0;
};

struct ItemSiteRecord : CloneableRecord<ItemSiteRecord> {
    std::int32_t item = 0, site = 0;
    BalType reorderMin, reorderMax, buildMin, buildMax;
};

struct UnitRecord : CloneableRecord<UnitRecord> {
    Util::TString abbreviation;
    double factor = 1;
    std::int32_t type = 0;
    std::int32_t purchaseUnit = 0, salesUnit = 0, shippingUnit = 0;  // of a set: its usual units
};

struct CurrencyRecord : CloneableRecord<CurrencyRecord> {
    Util::TString code;
    bool isHome = false;
};

struct TermRecord : CloneableRecord<TermRecord> {
    std::int32_t type = 0;  // 0 standard, 1 by day of the month
    std::int32_t dueDays = 0, discountDays = 0, minDays = 0;
    BalType discountPercent;
};

struct SalesRepRecord : CloneableRecord<SalesRepRecord> {
    std::int32_t nameEntry = 0;
};

struct SalesTaxCodeRecord : CloneableRecord<SalesTaxCodeRecord> {
    bool isTaxable = false;
};

struct WorkersCompRecord : CloneableRecord<WorkersCompRecord> {
    Util::TString description;
};

struct PriceLevelRecord : CloneableRecord<PriceLevelRecord> {
    BalType percent;  // without value: prices per item
    std::map<std::int32_t, BalType> prices;
    bool Lists(EdListTypeType list, std::int32_t record) const override;
};

struct PriceRuleRecord : CloneableRecord<PriceRuleRecord> {
    Util::TString description;
    DateType32 start, end;
    std::int32_t change = 0;  // 0 percentage off, 1 amount off, 2 fixed price
    BalType value;
    std::vector<std::pair<EdListTypeType, std::int32_t>>
        scope;  // customers and their types, items and categories
    bool Lists(EdListTypeType list, std::int32_t record) const override;
};

struct PayItemRecord : CloneableRecord<PayItemRecord> {
    BalType rate, annualLimit;
    bool rateIsPercent = false;
    std::int32_t expenseAccnt = 0, liabilityAccnt = 0;
    std::int32_t taxTracking = 0, paymentSchedule = 0;
};

struct MemRptRecord : CloneableRecord<MemRptRecord> {
    bool isGroup = false;
    std::int32_t storedRecord = 0;
    std::int32_t storedSize = 0;
    bool isShared = false;
};

struct MemTransRecord : CloneableRecord<MemTransRecord> {
    Util::TString type;
    std::int32_t account = 0;
    BalType amount;
    std::int32_t frequency = 0;
    bool isAutomatic = false;
    DateType32 nextDate;
};

struct ToDoRecord : CloneableRecord<ToDoRecord> {
    std::int32_t with = 0;
    DateType32 date;
    std::int32_t type = 0, priority = 0, status = 0;
};

}  // namespace lists
