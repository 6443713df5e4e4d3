/*
 * Builds the field tables of the lists: for a list type and subtype, an ordered vector of
 * definitions giving number, title, data type, width and the means to get the value from an
 * element. FieldsOf and FieldsOfEditor build a table on the first request for a pair and then hand
 * out the stored one. The tables do not depend on which features are switched on; a field merely
 * carries its Need, and IsMet compares that with the current settings. The readers placed in the
 * definitions run later, when a value is wanted, so building a table touches no element.
 */
#include "host/lists/internal/fielddefs.h"

#include "host/foundation/settings.h"
#include "host/foundation/stringresources.h"
#include "host/lists/elements.h"
#include "host/lists/fieldnumbers.h"
#include "host/lists/taxlines.h"
#include "host/lists/units.h"

namespace lists {
namespace {

using namespace listfields;

constexpr auto kText = DictDataTypeType::Text, kCode = DictDataTypeType::Code,
               kAmount = DictDataTypeType::Amount, kDate = DictDataTypeType::Date,
               kMultiLine = DictDataTypeType::MultiLine, kPicture = DictDataTypeType::Picture;
using Fields = std::vector<FieldDef>;
using Element = CAbstractEdListElement;

// Block numbers that Coded and Code pair with a code to get its text. They must agree with the
// blocks TextOfCode looks in, so changing one here alone gives wrong or missing texts.
constexpr int kActiveTexts = 7101, kYesNoTexts = 7102, kJobStatusTexts = 7104, kPayTypeTexts = 7105,
              kTaxTrackingTexts = 7106, kScheduleTexts = 7107, kTermTypeTexts = 7108, kFrequencyTexts = 7109,
              kToDoTypeTexts = 7110, kPriorityTexts = 7111, kUnitTypeTexts = 7112, kToDoStatusTexts = 7113,
              kPriceChangeTexts = 7114;

// The value carries the code together with its text, so it can be compared by code and shown by
// text.
DictValue Coded(int block, std::int32_t code) { return CodeValue(code, TextOfCode(block, code)); }

// The hidden flag itself serves as the code: 0 for an element in use, 1 for a hidden one. The
// texts of the block must keep that order.
DictValue ActiveStatus(const Element& element) { return Coded(kActiveTexts, element.GetIsHidden()); }
DictValue QualifiedName(const Element& element) { return TextValue(element.GetQualifiedName()); }

// Uses the main address, not the shipping one, and needs an element whose record is a NameRecord.
DictValue JoinedAddress(const Element& element) {
    Util::TString text;
    for (const Util::TString& line : Get<NameRecord>(element).Main().Lines()) {
        // The break goes in before a line, and only once there is text, so empty lines at the
        // start leave nothing behind. An empty line further down does stay: "A", "", "B" becomes
        // "A", a blank line, "B".
        if (!text.IsEmpty()) text += "\n";
        text += line;
    }
    return TextValue(text, kMultiLine);
}

// Shorthand for plain text fields without a Need or component of their own; fields that want
// either are written out in full.
FieldDef Text(std::int32_t field, const char* title, std::uint16_t width, Member member) {
    return {field, title, kText, width, member};
}
// For values that have no member in the record. Kept() says nothing about which value is meant, so
// the number and the component identify it; two such fields must not share both.
FieldDef KeptField(ComponentType component, std::int32_t field, const char* title, std::uint16_t width,
                   DictDataTypeType type = kText) {
    return {field, title, type, width, Kept(), Need::None, component};
}
// The qualified name under the number common to most lists. Memorized transactions use a number of
// their own for it, and payroll items a narrower column.
FieldDef Element1(const char* title) { return {kElementItself, title, kText, 30, QualifiedName}; }

// Takes and returns the definition by value, so it can be wrapped around an entry right inside a
// table. It sets a mark and checks nothing itself.
FieldDef NeverNegative(FieldDef field) {
    field.neverNegative = true;
    return field;
}

// The two fields most tables open with. Tables for to-do notes, payroll items and memorized
// transactions don't call this, so a field added here does not reach them.
Fields Beginning(const char* title) {
    return {{kActiveStatus, "Active Status", kCode, 10, ActiveStatus}, Element1(title)};
}

// Keeps the order of both parts, which becomes the order of the table, and does not look for
// duplicate numbers. Because the first part is taken by value, a caller may pass a vector and
// assign the result back to it.
Fields Joined(Fields first, const Fields& then) {
    first.insert(first.end(), then.begin(), then.end());
    return first;
}

// Numbers the fields upward from the given one, so the constants of the lines must be consecutive.
// With five titles and first = n, the fields get n to n+4 and read address parts 1 to 5.
void AddAddressLines(Fields& fields, std::int32_t first, std::initializer_list<const char*> titles,
                     bool isShipping) {
    // Raised before use, since address parts count from 1.
    int line = 0;
    for (const char* title : titles)
        fields.push_back({first++, title, kText, 25, AddressPart{isShipping, ++line}});
}

Fields AccountFields() {
    using R = AccntRecord;
    // The balances and totals come from functions, not from record members. The account number and
    // the currency fields carry a Need, so they stay in the table even while the feature is off
    // and have to be filtered with IsMet.
    return Joined(
        Beginning("Account"),
        {{account::kType, "Type", kCode, 20, Code{At(&ElementRecord::kind), kAccountTypeTexts}},
         {account::kBalanceTotal, "Balance Total", kAmount, 15, AccountTotal},
         Text(account::kDescription, "Description", 30, At(&R::description)),
         {account::kNumber, "Accnt. #", kText, 8, At(&R::number), Need::AccountNumbers},
         {account::kTaxLine, "Tax Line", kCode, 35,
          [](const Element& element) {
              // The text comes from the tax line table and not from a block of texts, unlike the
              // editor's field of the same title in MakeFieldsOfEditor.
              const std::int16_t line = CAccnt(element).GetTaxLineID();
              return CodeValue(line, GetTaxIDPtr()->GetTaxString(line));
          }},
         {account::kCurrency, "Currency", kText, 10, Reference{At(&R::currency), EdListTypeType::Currencies},
          Need::Currencies},
         {account::kForeignBalance, "Foreign Balance", kAmount, 15, ForeignBalance, Need::Currencies},
         {account::kForeignBalanceTotal, "Foreign Balance Total", kAmount, 15, ForeignTotal,
          Need::Currencies}});
}

// What customers and vendors share: fields 4 to 16.
Fields BusinessFields(const char* title) {
    using R = NameRecord;
    // Both callers get the same business numbers, so a change here affects customers and vendors
    // alike. Employees have some of the same titles but numbers of their own, and do not pass
    // through here.
    return Joined(Beginning(title), {{business::kBalance, "Balance", kAmount, 15, NameBalance},
                                     {business::kBalanceTotal, "Balance Total", kAmount, 15, NameTotal},
                                     Text(business::kCompany, "Company", 30, At(&R::company)),
                                     Text(business::kTitle, "Title", 8, At(&R::title)),
                                     Text(business::kFirstName, "First Name", 15, At(&R::firstName)),
                                     Text(business::kMiddleInitial, "M.I.", 5, At(&R::middleName)),
                                     Text(business::kLastName, "Last Name", 20, At(&R::lastName)),
                                     Text(business::kPhone, "Phone", 15, At(&R::phone)),
                                     Text(business::kAltPhone, "Alt. Phone", 15, At(&R::altPhone)),
                                     Text(business::kFax, "Fax", 15, At(&R::fax)),
                                     Text(business::kContact, "Contact", 20, At(&R::contact)),
                                     Text(business::kAltContact, "Alt. Contact", 20, At(&R::altContact))});
}

// For record members that hold the number of an element in another list. It offers no way to give
// a subtype of that list or a component: fields that need a subtype build the Reference
// themselves, and the job type has its component set afterwards.
FieldDef Named(std::int32_t field, const char* title, std::uint16_t width, Member record, EdListTypeType list,
               Need need = Need::None) {
    return {field, title, kText, width, Reference{record, list}, need};
}

// One table serves customers and jobs. The fields that concern jobs stand at the end and are
// marked with the Job component, so they can be told apart from the customer's own.
Fields CustomerFields() {
    using R = NameRecord;
    using enum EdListTypeType;
    const ComponentType job = ComponentType::Job;
    Fields fields = BusinessFields("Customer");
    // The last argument chooses the address: false reads the main one, true the shipping one.
    // JoinedAddress below reads the main one as well, so "Bill to" is the same address as "Bill to
    // 1" to "Bill to 5" in one piece.
    AddAddressLines(fields, customer::kBillTo1,
                    {"Bill to 1", "Bill to 2", "Bill to 3", "Bill to 4", "Bill to 5"}, false);
    fields.push_back({customer::kBillTo, "Bill to", kMultiLine, 25, JoinedAddress});
    AddAddressLines(fields, customer::kShipTo1,
                    {"Ship to 1", "Ship to 2", "Ship to 3", "Ship to 4", "Ship to 5"}, true);
    fields = Joined(
        fields,
        {Named(customer::kSalesTaxCode, "Sales Tax Code", 8, At(&R::taxCode), SalesTaxCodes),
         Named(customer::kTaxItem, "Tax Item", 15, At(&R::taxItem), Items),
         KeptField(ComponentType::Own, customer::kResaleNumber, "Resale Number", 15),
         Text(customer::kAccountNumber, "Account No.", 15, At(&R::accountNumber)),
         Named(customer::kCustomerType, "Customer Type", 15, At(&R::customerType), CustomerTypes),
         Named(customer::kRep, "Rep", 6, At(&R::rep), SalesReps),
         Named(customer::kTerms, "Terms", 12, At(&R::terms), Terms),
         KeptField(ComponentType::Own, customer::kCreditLimit, "Credit Limit", 12, kAmount),
         Text(customer::kEMail, "E-mail", 30, At(&R::email)),
         KeptField(ComponentType::Own, customer::kJobTitle, "Job Title", 20),
         Named(customer::kCurrency, "Currency", 10, At(&R::currency), Currencies, Need::Currencies),
         {customer::kForeignBalance, "Foreign Balance", kAmount, 15, NameForeignBalance, Need::Currencies},
         {customer::kForeignBalanceTotal, "Foreign Balance Total", kAmount, 15, NameForeignTotal,
          Need::Currencies}});
    // Built apart from the others because Named cannot set a component. It must be marked before
    // it is copied into the table below.
    FieldDef jobType = Named(job::kJobType, "Job Type", 15, At(&R::jobType), JobTypes);
    jobType.component = job;
    return Joined(fields, {{job::kJobStatus, "Job Status", kCode, 14,
                            Code{At(&R::jobStatus), kJobStatusTexts}, Need::None, job},
                           KeptField(job, job::kStartDate, "Start Date", 10, kDate),
                           KeptField(job, job::kProjectedEnd, "Projected End", 10, kDate),
                           KeptField(job, job::kEndDate, "End Date", 10, kDate),
                           jobType,
                           KeptField(job, job::kJobDescription, "Job Description", 30)});
}

// Like customers, but with the address also split up. Parts 1 to 5 are its lines, while 6, 7 and 8
// are city, state and zip; EmployeeFields relies on the same numbering.
Fields VendorFields() {
    using R = NameRecord;
    using enum EdListTypeType;
    Fields fields = BusinessFields("Vendor");
    AddAddressLines(fields, vendor::kAddressLine1,
                    {"Address 1", "Address 2", "Address 3", "Address 4", "Address 5"}, false);
    fields = Joined(
        fields,
        {{vendor::kAddress, "Address", kMultiLine, 25, JoinedAddress},
         Text(vendor::kAccountNumber, "Account No.", 15, At(&R::accountNumber)),
         Named(vendor::kTerms, "Terms", 12, At(&R::terms), Terms),
         Text(vendor::kTaxId, "Tax ID", 12, At(&R::taxId)),
         {vendor::kEligible1099, "Eligible for 1099", kCode, 4, Code{At(&R::is1099), kYesNoTexts}},
         {vendor::kCity, "City", kText, 15, AddressPart{false, 6}},
         {vendor::kState, "State", kText, 6, AddressPart{false, 7}},
         {vendor::kZip, "Zip", kText, 10, AddressPart{false, 8}},
         Named(vendor::kCurrency, "Currency", 10, At(&R::currency), Currencies, Need::Currencies),
         {vendor::kForeignBalance, "Foreign Balance", kAmount, 15, NameForeignBalance, Need::Currencies},
         {vendor::kForeignBalanceTotal, "Foreign Balance Total", kAmount, 15, NameForeignTotal,
          Need::Currencies}});
    // The shipping address of the record serves vendors as the place goods are shipped from.
    AddAddressLines(fields, vendor::kShipFrom1,
                    {"Ship from 1", "Ship from 2", "Ship from 3", "Ship from 4", "Ship from 5"}, true);
    fields.push_back(Text(vendor::kEMail, "E-mail", 30, At(&R::email)));
    return fields;
}

// The fields fall into three groups: general ones, payroll and employment. Most of the latter two
// are kept fields. The exceptions are the e-mail and the employee number, which are read from the
// NameRecord although they belong to those components; the employee number is in the member that
// holds the account number of customers and vendors.
Fields EmployeeFields() {
    using R = NameRecord;
    const ComponentType pay = ComponentType::Payroll, work = ComponentType::Employment;
    return Joined(
        Beginning("Employee"),
        {{employee::kBalance, "Balance", kAmount, 15, NameBalance},
         {employee::kBalanceTotal, "Balance Total", kAmount, 15, NameTotal},
         Text(employee::kPhone, "Phone", 15, At(&R::phone)),
         Text(employee::kAltPhone, "Alt. Phone", 15, At(&R::altPhone)),
         Text(employee::kTaxId, "SS No.", 12, At(&R::taxId)),
         {employee::kAddress, "Address", kMultiLine, 25, JoinedAddress},
         Text(employee::kTitle, "Title", 8, At(&R::title)),
         Text(employee::kFirstName, "First Name", 15, At(&R::firstName)),
         Text(employee::kMiddleInitial, "M.I.", 5, At(&R::middleName)),
         Text(employee::kLastName, "Last Name", 20, At(&R::lastName)),
         {employee::kStreet1, "Street 1", kText, 25, AddressPart{false, 1}},
         {employee::kStreet2, "Street 2", kText, 25, AddressPart{false, 2}},
         {employee::kCity, "City", kText, 15, AddressPart{false, 6}},
         {employee::kState, "State", kText, 6, AddressPart{false, 7}},
         {employee::kZip, "Zip", kText, 10, AddressPart{false, 8}},
         KeptField(pay, payroll::kHireDate, "Hire Date", 10, kDate),
         KeptField(pay, payroll::kLastDayPaid, "Last Day Paid", 10, kDate),
         KeptField(pay, payroll::kSickTimeAvailable, "Sick Time Available", 12, kAmount),
         KeptField(pay, payroll::kSickTimeUsed, "Sick Time Used", 12, kAmount),
         KeptField(pay, payroll::kVacationAvailable, "Vacation Available", 12, kAmount),
         KeptField(pay, payroll::kVacationUsed, "Vacation Used", 12, kAmount),
         KeptField(pay, payroll::kFilingStatus, "Filing Status", 14),
         KeptField(pay, payroll::kAllowances, "Allowances", 10),
         KeptField(pay, payroll::kExtraWithholding, "Extra Withholding", 12, kAmount),
         KeptField(pay, payroll::kStateFilingStatus, "State Filing Status", 14),
         KeptField(pay, payroll::kStateAllowances, "State Allowances", 10),
         KeptField(pay, payroll::kStateExtraWithholding, "State Extra Withholding", 12, kAmount),
         KeptField(pay, payroll::kStateWithheld, "State Withheld", 8),
         KeptField(pay, payroll::kStateWorked, "State Worked", 8),
         {payroll::kEMail, "E-mail", kText, 20, At(&R::email), Need::None, pay},
         KeptField(pay, payroll::kSeveralJobs, "Several Jobs", 8),
         KeptField(pay, payroll::kDependents, "Dependents", 12, kAmount),
         KeptField(pay, payroll::kOtherIncome, "Other Income", 12, kAmount),
         KeptField(pay, payroll::kDeductions, "Deductions", 12, kAmount),
         KeptField(pay, payroll::kFormYear, "Form Year", 8),
         KeptField(work, employment::kTerminationDate, "Termination Date", 10, kDate),
         KeptField(work, employment::kEmploymentType, "Employment Type", 12),
         KeptField(work, employment::kEmergencyContact1, "Emergency Contact 1", 20),
         KeptField(work, employment::kEmergencyContact2, "Emergency Contact 2", 20),
         KeptField(work, employment::kEmergencyPhone1, "Emergency Phone 1", 15),
         KeptField(work, employment::kEmergencyPhone2, "Emergency Phone 2", 15),
         KeptField(work, employment::kRehire, "Rehire", 8),
         KeptField(work, employment::kReasonForLeaving, "Reason for Leaving", 20),
         KeptField(work, employment::kBirthDate, "Birth Date", 10, kDate),
         {employment::kEmployeeNumber, "Employee No.", kText, 12, At(&R::accountNumber), Need::None, work},
         KeptField(work, employment::kJobTitle, "Job Title", 20),
         KeptField(work, employment::kDepartment, "Department", 15),
         KeptField(work, employment::kSupervisor, "Supervisor", 20),
         KeptField(work, employment::kRelation1, "Relation 1", 12),
         KeptField(work, employment::kRelation2, "Relation 2", 12)});
}

Fields OtherNameFields() {
    using R = NameRecord;
    return Joined(Beginning("Name"), {{othername::kAddress, "Address", kMultiLine, 25, JoinedAddress},
                                      Text(othername::kPhone, "Phone", 15, At(&R::phone)),
                                      Text(othername::kFax, "Fax", 15, At(&R::fax)),
                                      Text(othername::kContact, "Contact", 20, At(&R::contact))});
}

// Follows two links: from the item to its unit set, and from the set's record to the unit that the
// given member names. For an item with set 5, whose record has 8 as sales unit, the result is the
// abbreviation of unit 8. The member pointer lets one function serve purchase, sales and shipping.
DictValue UnitOfSet(const Element& item, std::int32_t UnitRecord::*usual) {
    const std::int32_t set = Get<ItemRecord>(item).unitSet;
    return TextValue(CUnit(Get<UnitRecord>(CUnit(set)).*usual).GetAbbv());
}

// Tells whether a bin belongs to the sites being counted. With CountedSites holding 3, bin 7 under
// site 3 counts because of its parent; with 7 in the list it counts by itself. Just the direct
// parent is looked at, so a bin two levels below a listed site would not be found.
bool IsCounted(const CSite& bin) {
    const auto holdsIt = [&](std::int32_t place) {
        return place == bin.GetRecNum() || place == bin.GetParent().GetRecNum();
    };
    // An empty list means no restriction, not that nothing is counted.
    return CountedSites().empty() || std::ranges::any_of(CountedSites(), holdsIt);
}

// Names the bins in which the item has a quantity, in the order of the site list, separated by
// commas. Without figures no quantity is known, and the result is empty.
DictValue BinsOfItem(const Element& item) {
    Util::TString bins;
    bool liesInNone = false;  // which is so at several sites, and is said once
    for (const std::int32_t place : GetSiteListPtr()->GetIndex()) {
        const CSite bin(place);
        // Places at the top level are the sites themselves, not bins.
        if (bin.GetSubLevel() == 0 || !IsCounted(bin)) continue;
        // Figures() may be null, so it is tested before it is used. A negative quantity is not
        // zero and does list the bin.
        if (!Figures() || Figures()->Item(item.GetRecNum(), place).onHand.IsZero()) continue;
        // The exchange returns the old flag and sets it, so the first such place passes and later
        // ones are skipped. This has to come after the quantity test: with 0 at one site and 4 at
        // the next, an earlier test would spend the single mention on the empty place and then
        // drop the one that holds something. Ordinary bins do not reach the exchange and leave the
        // flag alone.
        if (bin.IsSpecial(SpecialSiteKind::NoBin) && std::exchange(liesInNone, true)) continue;
        if (!bins.IsEmpty()) bins += ", ";
        bins += bin.GetName();
    }
    return TextValue(bins);
}

Fields ItemFields() {
    using R = ItemRecord;
    using enum EdListTypeType;
    // The subtype of vendors in the list of names. It must match their place in kKinds in
    // MakeFields.
    constexpr std::int32_t kVendors = 2;
    const ComponentType own = ComponentType::Own;
    // Some entries look alike but differ on purpose. "U/M" and "Base U/M" read the same unit, yet
    // the first needs units of measure at all and the second needs several per item. The two
    // "Barcode" fields hold the same text, once as text and once as a picture. "Physical Count"
    // and "Site" have readers that return empty text, so no value can be expected from the
    // element.
    return Joined(
        Beginning("Item"),
        {Text(item::kDescription, "Description", 30, At(&R::description)),
         {item::kType, "Type", kCode, 18, Code{At(&ElementRecord::kind), kItemTypeTexts}},
         Named(item::kAccount, "Account", 25, At(&R::incomeAccnt), Accnts),
         {item::kQuantityOnHand, "Quantity On Hand", kAmount, 10, QuantityOnHand, Need::Inventory},
         {item::kPrice, "Price", kAmount, 10, Rate{At(&R::salesPrice), At(&R::priceIsPercent)}},
         Text(item::kPurchaseDescription, "Purchase Description", 30, At(&R::purchaseDescription)),
         Named(item::kAssetAccount, "Asset Account", 25, At(&R::assetAccnt), Accnts),
         Named(item::kCogsAccount, "COGS Account", 25, At(&R::cogsAccnt), Accnts),
         NeverNegative({item::kCost, "Cost", kAmount, 10, At(&R::unitCost)}),
         Named(item::kSalesTaxCode, "Sales Tax Code", 4, At(&R::taxCode), SalesTaxCodes),
         {item::kOnPurchaseOrder, "On Purchase Order", kAmount, 8, QuantityOnPurchaseOrder, Need::Inventory},
         {item::kReorderPoint, "Reorder Point", kAmount, 8, At(&R::reorderMin), Need::Inventory},
         {item::kTaxAgency, "Tax Agency", kText, 20,
          Reference{At(&R::taxAgency), EdListTypeType::Names, kVendors}},
         {item::kPreferredVendor, "Preferred Vendor", kText, 20,
          Reference{At(&R::vendor), EdListTypeType::Names, kVendors}},
         {item::kOnSalesOrder, "On Sales Order", kAmount, 8, QuantityOnSalesOrder, Need::SalesOrders},
         KeptField(own, item::kPurchasedFrom, "Purchased From", 12),
         KeptField(own, item::kPurchaseDate, "Purchase Date", 10, kDate),
         KeptField(own, item::kAccumulatedDepreciation, "Accumulated Depreciation", 12, kAmount),
         KeptField(own, item::kPartNumber, "Part Number", 20),
         {item::kUnit, "U/M", kText, 8,
          [](const Element& item) { return TextValue(CItem(item).GetUnit().GetAbbv()); }, Need::Units},
         {item::kUnitSet, "U/M Set", kText, 15, Reference{At(&R::unitSet), Units, 0, true},
          Need::SeveralUnits},
         {item::kBaseUnit, "Base U/M", kText, 10,
          [](const Element& item) { return TextValue(CItem(item).GetUnit().GetAbbv()); }, Need::SeveralUnits},
         {item::kPurchaseUnit, "Purchase U/M", kText, 10,
          [](const Element& item) { return UnitOfSet(item, &UnitRecord::purchaseUnit); }, Need::SeveralUnits},
         {item::kSalesUnit, "Sales U/M", kText, 10,
          [](const Element& item) { return UnitOfSet(item, &UnitRecord::salesUnit); }, Need::SeveralUnits},
         {item::kShippingUnit, "Shipping U/M", kText, 10,
          [](const Element& item) { return UnitOfSet(item, &UnitRecord::shippingUnit); }, Need::SeveralUnits},
         {item::kPhysicalCount, "Physical Count", kText, 12, [](const Element&) { return TextValue({}); }},
         {item::kSite, "Site", kText, 15, [](const Element&) { return TextValue({}); }, Need::Sites, own,
          true},
         {item::kBarcode, "Barcode", kText, 20, At(&R::barcode), Need::Barcodes},
         {item::kBarcodePicture, "Barcode", kPicture, 20,
          [](const Element& item) { return TextValue(Get<ItemRecord>(item).barcode, kPicture); },
          Need::Barcodes},
         {item::kBinLocation, "Bin Location", kText, 15, BinsOfItem, Need::Bins},
         Named(item::kCategory, "Category", 20, At(&R::category), Categories, Need::Categories)});
}

Fields TermFields() {
    using R = TermRecord;
    // The numbers of days are text fields although they hold numbers. All but the type are marked
    // as not negative.
    return Joined(
        Beginning("Terms"),
        {{terms::kType, "Type", kCode, 14, Code{At(&R::type), kTermTypeTexts}},
         NeverNegative(Text(terms::kNetDue, "Net Due", 8, At(&R::dueDays))),
         NeverNegative({terms::kDiscountPercent, "Discount %", kAmount, 8, At(&R::discountPercent)}),
         NeverNegative(Text(terms::kDiscountDays, "Discount Days", 8, At(&R::discountDays))),
         NeverNegative(Text(terms::kMinDays, "Min. Days", 8, At(&R::minDays)))});
}

Fields MemTransFields() {
    using R = MemTransRecord;
    // Has no active status, and puts the name under its own number instead of kElementItself. Code
    // that expects the two common fields in every table will not find them here.
    return {{memtrans::kTransactionName, "Transaction Name", kText, 25, QualifiedName},
            Text(memtrans::kType, "Type", 15, At(&R::type)),
            Named(memtrans::kSourceAccount, "Source Account", 20, At(&R::account), EdListTypeType::Accnts),
            {memtrans::kAmount, "Amount", kAmount, 15, At(&R::amount)},
            {memtrans::kFrequency, "Frequency", kCode, 12, Code{At(&R::frequency), kFrequencyTexts}},
            {memtrans::kAuto, "Auto", kCode, 6, Code{At(&R::isAutomatic), kYesNoTexts}},
            {memtrans::kNextDate, "Next Date", kDate, 10, At(&R::nextDate)}};
}

Fields PayItemFields() {
    using R = PayItemRecord;
    // Written out instead of using Beginning because the name column is 25 wide, not 30.
    Fields fields = {
        {kActiveStatus, "Active Status", kCode, 10, ActiveStatus},
        {kElementItself, "Payroll Item", kText, 25, QualifiedName},
        {payitem::kType, "Type", kCode, 18, Code{At(&ElementRecord::kind), kPayTypeTexts}},
        {payitem::kAmount, "Amount", kAmount, 12, Rate{At(&R::rate), At(&R::rateIsPercent)}},
        {payitem::kAnnualLimit, "Annual Limit", kAmount, 12, At(&R::annualLimit)},
        Named(payitem::kExpenseAccount, "Expense Account", 25, At(&R::expenseAccnt), EdListTypeType::Accnts),
        Named(payitem::kLiabilityAccount, "Liability Account", 25, At(&R::liabilityAccnt),
              EdListTypeType::Accnts),
        {payitem::kTaxTracking, "Tax Tracking", kCode, 20, Code{At(&R::taxTracking), kTaxTrackingTexts}},
        {payitem::kPaymentSchedule, "Payment Schedule", kCode, 15,
         Code{At(&R::paymentSchedule), kScheduleTexts}}};
    // Marks the whole table, including the status and the name, so that an entry added above
    // belongs to payroll without saying so.
    for (FieldDef& field : fields) field.component = ComponentType::Payroll;
    return fields;
}

// A note has no name field under kElementItself; its text is the name of the element and appears
// as "Note".
Fields ToDoFields() {
    using R = ToDoRecord;
    return {{kActiveStatus, "Active Status", kCode, 10,
             [](const Element& note) {
                 // A note that is done counts as inactive even if it is not hidden: status 1 with
                 // the hidden flag off still gives code 1. The "Status" field below shows the
                 // stored status unchanged.
                 constexpr std::int32_t kDone = 1;
                 return Coded(kActiveTexts, note.GetIsHidden() || Get<R>(note).status == kDone);
             }},
            {todo::kNote, "Note", kMultiLine, 20, At(&ElementRecord::name)},
            Named(todo::kWith, "With", 15, At(&R::with), EdListTypeType::Names),
            {todo::kDate, "Date", kDate, 10, At(&R::date)},
            {todo::kType, "Type", kCode, 10, Code{At(&R::type), kToDoTypeTexts}},
            {todo::kPriority, "Priority", kCode, 8, Code{At(&R::priority), kPriorityTexts}},
            {todo::kStatus, "Status", kCode, 8, Code{At(&R::status), kToDoStatusTexts}}};
}

// Sets are at the top level and their units below, so the level alone decides: 1 for a set, 0 for
// a unit. The code carries no text.
DictValue IsUnitSet(const Element& unit) { return CodeValue(unit.GetSubLevel() == 0, {}); }

// A unit answers for its set, not for itself. A visible unit in a hidden set gives 1, and a hidden
// unit in a visible set gives 0.
DictValue IsSetInactive(const Element& unit) {
    const Element set = unit.GetSubLevel() == 0 ? unit : unit.GetParent();
    return CodeValue(set.GetIsHidden(), {});
}

// Expects the set, not one of its units; RelatedQuantity therefore passes the parent.
DictValue BaseUnit(const Element& set) { return TextValue(BaseUnitOf(CUnit(set)).GetAbbv()); }

// "12 ea"
DictValue RelatedQuantity(const Element& unit) {
    // The conversion writes a point, which is exchanged for the user's decimal sign. A number has
    // one at most, so replacing the first is enough: 2.5 becomes "2,5" where a comma is used.
    Util::TString factor = Float2String(CUnit(unit).GetFactor());
    factor.ReplaceFirst(".", GetRegionalFormat().decimalPoint);
    // A set has no factor to show and gives empty text. The other branch is not evaluated then, so
    // the parent of a top-level element is not asked for.
    return TextValue(unit.GetSubLevel() == 0 ? Util::TString()
                                             : factor + " " + BaseUnit(unit.GetParent()).text);
}

// Subtype 0 gives the table of sets, 1 that of single units; MakeFields lets no other value
// through.
Fields UnitFields(std::int32_t subtype) {
    using R = UnitRecord;
    const ComponentType own = ComponentType::Own;
    // Added to both tables, so rows of either can be told apart as set or unit and by the state of
    // their set.
    const Fields filters = {
        {unit::kIsSet, "Is a Set", kCode, 4, IsUnitSet, Need::None, own, true},
        {unit::kSetInactive, "Set Inactive", kCode, 4, IsSetInactive, Need::None, own, true}};
    // The set's record stores the number of the unit, which is looked up in the same list of
    // units.
    const auto usual = [](std::int32_t field, const char* title, Member unit) {
        return Named(field, title, 12, unit, EdListTypeType::Units);
    };
    if (subtype == 0) {
        return Joined(Joined(Beginning("U/M Set"),
                             {{unit::kType, "Type", kCode, 12, Code{At(&R::type), kUnitTypeTexts}},
                              {unit::kBaseUnit, "Base Unit", kText, 12, BaseUnit},
                              usual(unit::kPurchaseUnit, "Purchase Unit", At(&R::purchaseUnit)),
                              usual(unit::kSalesUnit, "Sales Unit", At(&R::salesUnit))}),
                      filters);
    }
    // The readers in this table accept a set as well as a unit, since both are elements of the
    // same list. For a set, "Unit" and "Related Quantity" stay empty.
    return Joined(
        Joined(Beginning("U/M"),
               {{unit::kUnitSet, "U/M Set", kText, 20,
                 [](const Element& unit) {
                     // A set has no set above it, so it gives its own name.
                     return TextValue((unit.GetSubLevel() == 0 ? unit : unit.GetParent()).GetName());
                 }},
                {unit::kSize, "Size", kAmount, 10,
                 [](const Element& unit) { return AmountValue(Double2Bal(CUnit(unit).GetFactor(), 1)); },
                 Need::None, own, true},
                {unit::kUnit, "Unit", kText, 12,
                 [](const Element& unit) {
                     return TextValue(unit.GetSubLevel() == 0 ? Util::TString() : CUnit(unit).GetAbbv());
                 }},
                {unit::kRelatedQuantity, "Related Quantity", kText, 15, RelatedQuantity}}),
        filters);
}

Fields SiteFields() {
    const ComponentType own = ComponentType::Own;
    // All four are kept fields, the address too. JoinedAddress would not do here, because it reads
    // a NameRecord.
    return Joined(Beginning("Site"),
                  {KeptField(own, site::kDescription, "Description", 25),
                   KeptField(own, site::kContact, "Contact", 15), KeptField(own, site::kPhone, "Phone", 15),
                   KeptField(own, site::kAddress, "Address", 25, kMultiLine)});
}

// The title of lists that have nothing but names.
const char* TitleOf(EdListTypeType list) {
    using enum EdListTypeType;
    // A list gets the two common fields by having a row here, provided MakeFields has no case of
    // its own for it. Some of these lists have more fields in MakeFieldsOfEditor.
    static constexpr std::pair<EdListTypeType, const char*> kTitles[] = {
        {Classes, "Class"},
        {ShipMethods, "Shipping Method"},
        {CustomerTypes, "Customer Type"},
        {VendorTypes, "Vendor Type"},
        {PayMethods, "Payment Method"},
        {MemRpts, "Memorized Report"},
        {JobTypes, "Job Type"},
        {SalesReps, "Sales Rep"},
        {PriceLevels, "Price Level"},
        {SalesTaxCodes, "Sales Tax Code"},
        {Vehicles, "Vehicle"},
        {WorkersCompCodes, "Workers Comp Code"},
        {Currencies, "Currency"},
        {PriceRules, "Price Rule"},
        {Categories, "Category"},
        {CustomStyles, "Form Style"},
        {ItemSites, "Item Site"},
    };
    for (const auto& [type, title] : kTitles) {
        if (type == list) return title;
    }
    // Null tells MakeFields that the list has no table.
    return nullptr;
}

// Combinations that do not exist give an empty table, not an error. Names take subtypes 1 to 4,
// units 0 and 1, and other lists just 0.
Fields MakeFields(EdListTypeType list, std::int32_t subtype) {
    if (list == EdListTypeType::Names) {
        // The order is that of the subtypes, so a new kind must go at the end and the limit in the
        // test below must grow with it.
        static constexpr Fields (*kKinds[])() = {CustomerFields, VendorFields, EmployeeFields,
                                                 OtherNameFields};
        // Subtypes count from 1 and the array from 0: subtype 2 calls entry 1, VendorFields. The
        // test comes first, so 0 or 5 does not read outside the array.
        return subtype >= 1 && subtype <= 4 ? kKinds[subtype - 1]() : Fields();
    }
    if (list == EdListTypeType::Units) return subtype == 0 || subtype == 1 ? UnitFields(subtype) : Fields();
    // Stops a subtype before the switch, which looks at the list alone and would otherwise return
    // the full table for it.
    if (subtype != 0) return {};
    switch (list) {
        case EdListTypeType::Accnts:
            return AccountFields();
        case EdListTypeType::Items:
            return ItemFields();
        case EdListTypeType::Terms:
            return TermFields();
        case EdListTypeType::MemTrans:
            return MemTransFields();
        case EdListTypeType::PayItems:
            return PayItemFields();
        case EdListTypeType::ToDoNotes:
            return ToDoFields();
        case EdListTypeType::Sites:
            return SiteFields();
        default:
            return TitleOf(list) ? Beginning(TitleOf(list)) : Fields();
    }
}

// Their numbers are beyond those of the dictionary.
Fields MakeFieldsOfEditor(EdListTypeType list, std::int32_t subtype) {
    using enum EdListTypeType;
    using Rule = PriceRuleRecord;
    constexpr std::int32_t kVendors = 2;
    // The numbers start again at 901 for each list, so a number means something only together with
    // its list. 901 is the tax line for accounts and the description for price rules.
    switch (list) {
        case Accnts:
            return {{901, "Tax Line", kCode, 35, Code{At(&AccntRecord::taxLine), kTaxLineTexts}}};
        case Names:
            // Of the four kinds of names, vendors alone have a field here.
            if (subtype != kVendors) return {};
            return {Named(901, "Vendor Type", 15, At(&NameRecord::vendorType), VendorTypes)};
        case Units:
            // The factor is offered as stored in the record, whereas the "Size" and "Related
            // Quantity" fields get it through CUnit.
            return {Text(901, "Abbreviation", 8, At(&UnitRecord::abbreviation)),
                    Text(902, "Base Units in One", 8, At(&UnitRecord::factor))};
        case SalesReps:
            return {Named(901, "Name", 25, At(&SalesRepRecord::nameEntry), Names)};
        case PriceLevels:
            return {{901, "Price Change in %", kAmount, 8, At(&PriceLevelRecord::percent)}};
        case SalesTaxCodes:
            return {{901, "Taxable", kCode, 4, Code{At(&SalesTaxCodeRecord::isTaxable), kYesNoTexts}}};
        case WorkersCompCodes:
            return {Text(901, "Description", 30, At(&WorkersCompRecord::description))};
        case Currencies:
            return {Text(901, "Code", 5, At(&CurrencyRecord::code))};
        case PriceRules:
            // The Covered fields name a list instead of a record member, since what a rule applies
            // to is a set of elements and not one number. The value is marked as not negative, so
            // the direction of a change has to come from "Change".
            return {Text(901, "Description", 30, At(&Rule::description)),
                    {902, "First Day", kDate, 10, At(&Rule::start)},
                    {903, "Last Day", kDate, 10, At(&Rule::end)},
                    {904, "Change", kCode, 15, Code{At(&Rule::change), kPriceChangeTexts}},
                    NeverNegative({905, "By or To", kAmount, 10, At(&Rule::value)}),
                    {906, "Only for Customer", kText, 25, Covered{Names}},
                    {907, "Only for Customer Type", kText, 25, Covered{CustomerTypes}},
                    {908, "Only for Item", kText, 25, Covered{Items}},
                    {909, "Only for Category", kText, 25, Covered{Categories}, Need::Categories}};
        default:
            return {};
    }
}

}  // namespace

// The reference stays valid while other tables are added, because a std::map does not move its
// entries. Tables are not rebuilt during the run, so whatever changes while the program runs must
// not influence MakeFields; features are left to IsMet for that reason.
const std::vector<FieldDef>& FieldsOf(EdListTypeType list, std::int32_t subtype) {
    static std::map<std::pair<EdListTypeType, std::int32_t>, Fields> made;
    const auto [entry, isNew] = made.try_emplace({list, subtype});
    // Empty tables are stored too, so an unknown pair is worked out just once.
    if (isNew) entry->second = MakeFields(list, subtype);
    return entry->second;
}

const std::vector<FieldDef>& FieldsOfEditor(EdListTypeType list, std::int32_t subtype) {
    // A map of its own, because the same list and subtype also has an entry in FieldsOf with
    // different fields.
    static std::map<std::pair<EdListTypeType, std::int32_t>, Fields> made;
    const auto [entry, isNew] = made.try_emplace({list, subtype});
    if (isNew) entry->second = MakeFieldsOfEditor(list, subtype);
    return entry->second;
}

// Reads the features at each call, so a switched setting takes effect without touching the stored
// tables. Units of measure have steps: at 0 neither unit need is met, at 1 Units is, and at 2
// SeveralUnits as well.
bool IsMet(Need need) {
    const ListFeatures& features = Features();
    switch (need) {
        case Need::None:
            return true;
        case Need::AccountNumbers:
            return features.accountNumbers;
        case Need::Currencies:
            return features.multiCurrency;
        case Need::Inventory:
            return features.inventory;
        case Need::SalesOrders:
            return features.salesOrders;
        case Need::Units:
            return features.unitsOfMeasure > 0;
        case Need::SeveralUnits:
            return features.unitsOfMeasure > 1;
        case Need::Sites:
            return features.multiSite;
        case Need::Barcodes:
            return features.barcodes;
        case Need::Bins:
            return features.binLocations;
        case Need::Categories:
            return features.categories;
    }
    // Reached only by a value that has no case above, which then counts as not met. As there is no
    // default case, compilers can warn when a new Need is left out of the switch.
    return false;
}

}  // namespace lists
