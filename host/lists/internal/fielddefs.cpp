#include "host/lists/internal/fielddefs.h"

#include "host/foundation/stringresources.h"
#include "host/lists/elements.h"
#include "host/lists/taxlines.h"

namespace lists {
namespace {

constexpr auto kText = DictDataTypeType::Text, kCode = DictDataTypeType::Code,
               kAmount = DictDataTypeType::Amount, kDate = DictDataTypeType::Date,
               kMultiLine = DictDataTypeType::MultiLine, kPicture = DictDataTypeType::Picture;
using Fields = std::vector<FieldDef>;
using Element = CAbstractEdListElement;

constexpr int kActiveTexts = 7101, kYesNoTexts = 7102, kJobStatusTexts = 7104, kPayTypeTexts = 7105,
              kTaxTrackingTexts = 7106, kScheduleTexts = 7107, kTermTypeTexts = 7108, kFrequencyTexts = 7109,
              kToDoTypeTexts = 7110, kPriorityTexts = 7111, kUnitTypeTexts = 7112, kToDoStatusTexts = 7113,
              kPriceChangeTexts = 7114;

DictValue Coded(int block, std::int32_t code) { return CodeValue(code, TextOfCode(block, code)); }

DictValue ActiveStatus(const Element& element) { return Coded(kActiveTexts, element.GetIsHidden()); }
DictValue QualifiedName(const Element& element) { return TextValue(element.GetQualifiedName()); }

DictValue JoinedAddress(const Element& element) {
    Util::TString text;
    for (const Util::TString& line : Get<NameRecord>(element).Main().Lines()) {
        if (!text.IsEmpty()) text += "\n";
        text += line;
    }
    return TextValue(text, kMultiLine);
}

FieldDef Text(std::int32_t field, const char* title, std::uint16_t width, Member member) {
    return {field, title, kText, width, member};
}
FieldDef KeptField(ComponentType component, std::int32_t field, const char* title, std::uint16_t width,
                   DictDataTypeType type = kText) {
    return {field, title, type, width, Kept(), Need::None, component};
}
FieldDef Element1(const char* title) { return {2, title, kText, 30, QualifiedName}; }

FieldDef NeverNegative(FieldDef field) {
    field.neverNegative = true;
    return field;
}

Fields Beginning(const char* title) {
    return {{1, "Active Status", kCode, 10, ActiveStatus}, Element1(title)};
}

Fields Joined(Fields first, const Fields& then) {
    first.insert(first.end(), then.begin(), then.end());
    return first;
}

void AddAddressLines(Fields& fields, std::int32_t first, std::initializer_list<const char*> titles,
                     bool isShipping) {
    int line = 0;
    for (const char* title : titles)
        fields.push_back({first++, title, kText, 25, AddressPart{isShipping, ++line}});
}

Fields AccountFields() {
    using R = AccntRecord;
    return Joined(Beginning("Account"),
                  {{5, "Type", kCode, 20, Code{At(&ElementRecord::kind), kAccountTypeTexts}},
                   {8, "Balance Total", kAmount, 15, AccountTotal},
                   Text(9, "Description", 30, At(&R::description)),
                   {10, "Accnt. #", kText, 8, At(&R::number), Need::AccountNumbers},
                   {12, "Tax Line", kCode, 35,
                    [](const Element& element) {
                        const std::int16_t line = CAccnt(element).GetTaxLineID();
                        return CodeValue(line, GetTaxIDPtr()->GetTaxString(line));
                    }},
                   {22, "Currency", kText, 10, Reference{At(&R::currency), EdListTypeType::Currencies},
                    Need::Currencies},
                   {23, "Foreign Balance", kAmount, 15, ForeignBalance, Need::Currencies},
                   {24, "Foreign Balance Total", kAmount, 15, ForeignTotal, Need::Currencies}});
}

// What customers and vendors share: fields 4 to 16.
Fields BusinessFields(const char* title) {
    using R = NameRecord;
    return Joined(Beginning(title), {{4, "Balance", kAmount, 15, NameBalance},
                                     {5, "Balance Total", kAmount, 15, NameTotal},
                                     Text(7, "Company", 30, At(&R::company)),
                                     Text(8, "Title", 8, At(&R::title)),
                                     Text(9, "First Name", 15, At(&R::firstName)),
                                     Text(10, "M.I.", 5, At(&R::middleName)),
                                     Text(11, "Last Name", 20, At(&R::lastName)),
                                     Text(12, "Phone", 15, At(&R::phone)),
                                     Text(13, "Alt. Phone", 15, At(&R::altPhone)),
                                     Text(14, "Fax", 15, At(&R::fax)),
                                     Text(15, "Contact", 20, At(&R::contact)),
                                     Text(16, "Alt. Contact", 20, At(&R::altContact))});
}

FieldDef Named(std::int32_t field, const char* title, std::uint16_t width, Member record, EdListTypeType list,
               Need need = Need::None) {
    return {field, title, kText, width, Reference{record, list}, need};
}

Fields CustomerFields() {
    using R = NameRecord;
    using enum EdListTypeType;
    const ComponentType job = ComponentType::Job;
    Fields fields = BusinessFields("Customer");
    AddAddressLines(fields, 17, {"Bill to 1", "Bill to 2", "Bill to 3", "Bill to 4", "Bill to 5"}, false);
    fields.push_back({22, "Bill to", kMultiLine, 25, JoinedAddress});
    AddAddressLines(fields, 23, {"Ship to 1", "Ship to 2", "Ship to 3", "Ship to 4", "Ship to 5"}, true);
    fields = Joined(fields, {Named(29, "Sales Tax Code", 8, At(&R::taxCode), SalesTaxCodes),
                             Named(30, "Tax Item", 15, At(&R::taxItem), Items),
                             KeptField(ComponentType::Own, 31, "Resale Number", 15),
                             Text(32, "Account No.", 15, At(&R::accountNumber)),
                             Named(33, "Customer Type", 15, At(&R::customerType), CustomerTypes),
                             Named(34, "Rep", 6, At(&R::rep), SalesReps),
                             Named(35, "Terms", 12, At(&R::terms), Terms),
                             KeptField(ComponentType::Own, 36, "Credit Limit", 12, kAmount),
                             Text(49, "E-mail", 30, At(&R::email)),
                             KeptField(ComponentType::Own, 91, "Job Title", 20),
                             Named(58, "Currency", 10, At(&R::currency), Currencies, Need::Currencies),
                             {59, "Foreign Balance", kAmount, 15, NameForeignBalance, Need::Currencies},
                             {60, "Foreign Balance Total", kAmount, 15, NameForeignTotal, Need::Currencies}});
    FieldDef jobType = Named(6, "Job Type", 15, At(&R::jobType), JobTypes);
    jobType.component = job;
    return Joined(fields,
                  {{1, "Job Status", kCode, 14, Code{At(&R::jobStatus), kJobStatusTexts}, Need::None, job},
                   KeptField(job, 3, "Start Date", 10, kDate),
                   KeptField(job, 4, "Projected End", 10, kDate),
                   KeptField(job, 5, "End Date", 10, kDate),
                   jobType,
                   KeptField(job, 7, "Job Description", 30)});
}

Fields VendorFields() {
    using R = NameRecord;
    using enum EdListTypeType;
    Fields fields = BusinessFields("Vendor");
    AddAddressLines(fields, 17, {"Address 1", "Address 2", "Address 3", "Address 4", "Address 5"}, false);
    fields = Joined(fields, {{22, "Address", kMultiLine, 25, JoinedAddress},
                             Text(24, "Account No.", 15, At(&R::accountNumber)),
                             Named(26, "Terms", 12, At(&R::terms), Terms),
                             Text(28, "Tax ID", 12, At(&R::taxId)),
                             {29, "Eligible for 1099", kCode, 4, Code{At(&R::is1099), kYesNoTexts}},
                             {34, "City", kText, 15, AddressPart{false, 6}},
                             {35, "State", kText, 6, AddressPart{false, 7}},
                             {36, "Zip", kText, 10, AddressPart{false, 8}},
                             Named(53, "Currency", 10, At(&R::currency), Currencies, Need::Currencies),
                             {54, "Foreign Balance", kAmount, 15, NameForeignBalance, Need::Currencies},
                             {55, "Foreign Balance Total", kAmount, 15, NameForeignTotal, Need::Currencies}});
    AddAddressLines(fields, 57, {"Ship from 1", "Ship from 2", "Ship from 3", "Ship from 4", "Ship from 5"},
                    true);
    fields.push_back(Text(96, "E-mail", 30, At(&R::email)));
    return fields;
}

Fields EmployeeFields() {
    using R = NameRecord;
    const ComponentType pay = ComponentType::Payroll, work = ComponentType::Employment;
    return Joined(Beginning("Employee"),
                  {{4, "Balance", kAmount, 15, NameBalance},
                   {5, "Balance Total", kAmount, 15, NameTotal},
                   Text(10, "Phone", 15, At(&R::phone)),
                   Text(11, "Alt. Phone", 15, At(&R::altPhone)),
                   Text(12, "SS No.", 12, At(&R::taxId)),
                   {18, "Address", kMultiLine, 25, JoinedAddress},
                   Text(24, "Title", 8, At(&R::title)),
                   Text(25, "First Name", 15, At(&R::firstName)),
                   Text(26, "M.I.", 5, At(&R::middleName)),
                   Text(28, "Last Name", 20, At(&R::lastName)),
                   {29, "Street 1", kText, 25, AddressPart{false, 1}},
                   {30, "Street 2", kText, 25, AddressPart{false, 2}},
                   {31, "City", kText, 15, AddressPart{false, 6}},
                   {32, "State", kText, 6, AddressPart{false, 7}},
                   {34, "Zip", kText, 10, AddressPart{false, 8}},
                   KeptField(pay, 1, "Hire Date", 10, kDate),
                   KeptField(pay, 2, "Last Day Paid", 10, kDate),
                   KeptField(pay, 56, "Sick Time Available", 12, kAmount),
                   KeptField(pay, 57, "Sick Time Used", 12, kAmount),
                   KeptField(pay, 60, "Vacation Available", 12, kAmount),
                   KeptField(pay, 61, "Vacation Used", 12, kAmount),
                   KeptField(pay, 62, "Filing Status", 14),
                   KeptField(pay, 63, "Allowances", 10),
                   KeptField(pay, 64, "Extra Withholding", 12, kAmount),
                   KeptField(pay, 71, "State Filing Status", 14),
                   KeptField(pay, 72, "State Allowances", 10),
                   KeptField(pay, 73, "State Extra Withholding", 12, kAmount),
                   KeptField(pay, 110, "State Withheld", 8),
                   KeptField(pay, 111, "State Worked", 8),
                   {187, "E-mail", kText, 20, At(&R::email), Need::None, pay},
                   KeptField(pay, 190, "Several Jobs", 8),
                   KeptField(pay, 191, "Dependents", 12, kAmount),
                   KeptField(pay, 192, "Other Income", 12, kAmount),
                   KeptField(pay, 193, "Deductions", 12, kAmount),
                   KeptField(pay, 194, "Form Year", 8),
                   KeptField(work, 2, "Termination Date", 10, kDate),
                   KeptField(work, 3, "Employment Type", 12),
                   KeptField(work, 7, "Emergency Contact 1", 20),
                   KeptField(work, 8, "Emergency Contact 2", 20),
                   KeptField(work, 9, "Emergency Phone 1", 15),
                   KeptField(work, 10, "Emergency Phone 2", 15),
                   KeptField(work, 11, "Rehire", 8),
                   KeptField(work, 12, "Reason for Leaving", 20),
                   KeptField(work, 13, "Birth Date", 10, kDate),
                   {16, "Employee No.", kText, 12, At(&R::accountNumber), Need::None, work},
                   KeptField(work, 20, "Job Title", 20),
                   KeptField(work, 21, "Department", 15),
                   KeptField(work, 22, "Supervisor", 20),
                   KeptField(work, 30, "Relation 1", 12),
                   KeptField(work, 31, "Relation 2", 12)});
}

Fields OtherNameFields() {
    using R = NameRecord;
    return Joined(Beginning("Name"), {{14, "Address", kMultiLine, 25, JoinedAddress},
                                      Text(15, "Phone", 15, At(&R::phone)),
                                      Text(17, "Fax", 15, At(&R::fax)),
                                      Text(18, "Contact", 20, At(&R::contact))});
}

DictValue UnitOfSet(const Element& item, std::int32_t UnitRecord::*usual) {
    const std::int32_t set = Get<ItemRecord>(item).unitSet;
    return TextValue(CUnit(Get<UnitRecord>(CUnit(set)).*usual).GetAbbv());
}

bool IsCounted(const CSite& bin) {
    const auto holdsIt = [&](std::int32_t place) {
        return place == bin.GetRecNum() || place == bin.GetParent().GetRecNum();
    };
    return CountedSites().empty() || std::ranges::any_of(CountedSites(), holdsIt);
}

DictValue BinsOfItem(const Element& item) {
    Util::TString bins;
    bool liesInNone = false;  // which is so at several sites, and is said once
    for (const std::int32_t place : GetSiteListPtr()->GetIndex()) {
        const CSite bin(place);
        if (bin.GetSubLevel() == 0 || !IsCounted(bin)) continue;
        if (!Figures() || Figures()->Item(item.GetRecNum(), place).onHand.IsZero()) continue;
        if (bin.IsSpecial(SpecialSiteKind::NoBin) && std::exchange(liesInNone, true)) continue;
        if (!bins.IsEmpty()) bins += ", ";
        bins += bin.GetName();
    }
    return TextValue(bins);
}

Fields ItemFields() {
    using R = ItemRecord;
    using enum EdListTypeType;
    constexpr std::int32_t kVendors = 2;
    const ComponentType own = ComponentType::Own;
    return Joined(
        Beginning("Item"),
        {Text(4, "Description", 30, At(&R::description)),
         {5, "Type", kCode, 18, Code{At(&ElementRecord::kind), kItemTypeTexts}},
         Named(7, "Account", 25, At(&R::incomeAccnt), Accnts),
         {8, "Quantity On Hand", kAmount, 10, QuantityOnHand, Need::Inventory},
         {9, "Price", kAmount, 10, Rate{At(&R::salesPrice), At(&R::priceIsPercent)}},
         Text(10, "Purchase Description", 30, At(&R::purchaseDescription)),
         Named(11, "Asset Account", 25, At(&R::assetAccnt), Accnts),
         Named(12, "COGS Account", 25, At(&R::cogsAccnt), Accnts),
         NeverNegative({13, "Cost", kAmount, 10, At(&R::unitCost)}),
         Named(14, "Sales Tax Code", 4, At(&R::taxCode), SalesTaxCodes),
         {16, "On Purchase Order", kAmount, 8, QuantityOnPurchaseOrder, Need::Inventory},
         {17, "Reorder Point", kAmount, 8, At(&R::reorderMin), Need::Inventory},
         {18, "Tax Agency", kText, 20, Reference{At(&R::taxAgency), EdListTypeType::Names, kVendors}},
         {19, "Preferred Vendor", kText, 20, Reference{At(&R::vendor), EdListTypeType::Names, kVendors}},
         {26, "On Sales Order", kAmount, 8, QuantityOnSalesOrder, Need::SalesOrders},
         KeptField(own, 28, "Purchased From", 12),
         KeptField(own, 30, "Purchase Date", 10, kDate),
         KeptField(own, 32, "Accumulated Depreciation", 12, kAmount),
         KeptField(own, 36, "Part Number", 20),
         {39, "U/M", kText, 8, [](const Element& item) { return TextValue(CItem(item).GetUnit().GetAbbv()); },
          Need::Units},
         Named(40, "U/M Set", 15, At(&R::unitSet), Units, Need::SeveralUnits),
         {41, "Base U/M", kText, 10,
          [](const Element& item) { return TextValue(CItem(item).GetUnit().GetAbbv()); }, Need::SeveralUnits},
         {42, "Purchase U/M", kText, 10,
          [](const Element& item) { return UnitOfSet(item, &UnitRecord::purchaseUnit); }, Need::SeveralUnits},
         {43, "Sales U/M", kText, 10,
          [](const Element& item) { return UnitOfSet(item, &UnitRecord::salesUnit); }, Need::SeveralUnits},
         {44, "Shipping U/M", kText, 10,
          [](const Element& item) { return UnitOfSet(item, &UnitRecord::shippingUnit); }, Need::SeveralUnits},
         {47, "Physical Count", kText, 12, [](const Element&) { return TextValue({}); }},
         {54, "Site", kText, 15, [](const Element&) { return TextValue({}); }, Need::None, own, true},
         {55, "Barcode", kText, 20, At(&R::barcode), Need::Barcodes},
         {56, "Barcode", kPicture, 20,
          [](const Element& item) { return TextValue(Get<ItemRecord>(item).barcode, kPicture); },
          Need::Barcodes},
         {58, "Bin Location", kText, 15, BinsOfItem, Need::Bins},
         Named(60, "Category", 20, At(&R::category), Categories, Need::Categories)});
}

Fields TermFields() {
    using R = TermRecord;
    return Joined(Beginning("Terms"), {{4, "Type", kCode, 14, Code{At(&R::type), kTermTypeTexts}},
                                       NeverNegative(Text(5, "Net Due", 8, At(&R::dueDays))),
                                       NeverNegative({6, "Discount %", kAmount, 8, At(&R::discountPercent)}),
                                       NeverNegative(Text(7, "Discount Days", 8, At(&R::discountDays))),
                                       NeverNegative(Text(8, "Min. Days", 8, At(&R::minDays)))});
}

Fields MemTransFields() {
    using R = MemTransRecord;
    return {{1, "Transaction Name", kText, 25, QualifiedName},
            Text(3, "Type", 15, At(&R::type)),
            Named(4, "Source Account", 20, At(&R::account), EdListTypeType::Accnts),
            {6, "Amount", kAmount, 15, At(&R::amount)},
            {7, "Frequency", kCode, 12, Code{At(&R::frequency), kFrequencyTexts}},
            {8, "Auto", kCode, 6, Code{At(&R::isAutomatic), kYesNoTexts}},
            {9, "Next Date", kDate, 10, At(&R::nextDate)}};
}

Fields PayItemFields() {
    using R = PayItemRecord;
    Fields fields = {{1, "Active Status", kCode, 10, ActiveStatus},
                     {2, "Payroll Item", kText, 25, QualifiedName},
                     {4, "Type", kCode, 18, Code{At(&ElementRecord::kind), kPayTypeTexts}},
                     {5, "Amount", kAmount, 12, Rate{At(&R::rate), At(&R::rateIsPercent)}},
                     {6, "Annual Limit", kAmount, 12, At(&R::annualLimit)},
                     Named(7, "Expense Account", 25, At(&R::expenseAccnt), EdListTypeType::Accnts),
                     Named(8, "Liability Account", 25, At(&R::liabilityAccnt), EdListTypeType::Accnts),
                     {12, "Tax Tracking", kCode, 20, Code{At(&R::taxTracking), kTaxTrackingTexts}},
                     {38, "Payment Schedule", kCode, 15, Code{At(&R::paymentSchedule), kScheduleTexts}}};
    for (FieldDef& field : fields) field.component = ComponentType::Payroll;
    return fields;
}

Fields ToDoFields() {
    using R = ToDoRecord;
    return {{1, "Active Status", kCode, 10,
             [](const Element& note) {
                 constexpr std::int32_t kDone = 1;
                 return Coded(kActiveTexts, note.GetIsHidden() || Get<R>(note).status == kDone);
             }},
            {3, "Note", kMultiLine, 20, At(&ElementRecord::name)},
            Named(4, "With", 15, At(&R::with), EdListTypeType::Names),
            {5, "Date", kDate, 10, At(&R::date)},
            {9, "Type", kCode, 10, Code{At(&R::type), kToDoTypeTexts}},
            {10, "Priority", kCode, 8, Code{At(&R::priority), kPriorityTexts}},
            {11, "Status", kCode, 8, Code{At(&R::status), kToDoStatusTexts}}};
}

DictValue IsUnitSet(const Element& unit) { return CodeValue(unit.GetSubLevel() == 0, {}); }

DictValue IsSetInactive(const Element& unit) {
    const Element set = unit.GetSubLevel() == 0 ? unit : unit.GetParent();
    return CodeValue(set.GetIsHidden(), {});
}

DictValue BaseUnit(const Element& set) {
    for (std::int32_t unit : set.GetChildren()) {
        if (CUnit(unit).GetFactor() == 1) return TextValue(CUnit(unit).GetAbbv());
    }
    return TextValue({});
}

// "12 ea"
DictValue RelatedQuantity(const Element& unit) {
    const Util::TString factor = Float2String(CUnit(unit).GetFactor());
    return TextValue(unit.GetSubLevel() == 0 ? Util::TString()
                                             : factor + " " + BaseUnit(unit.GetParent()).text);
}

Fields UnitFields(std::int32_t subtype) {
    using R = UnitRecord;
    const ComponentType own = ComponentType::Own;
    const Fields filters = {{17, "Is a Set", kCode, 4, IsUnitSet, Need::None, own, true},
                            {18, "Set Inactive", kCode, 4, IsSetInactive, Need::None, own, true}};
    const auto usual = [](std::int32_t field, const char* title, Member unit) {
        return Named(field, title, 12, unit, EdListTypeType::Units);
    };
    if (subtype == 0) {
        return Joined(
            Joined(Beginning("U/M Set"), {{8, "Type", kCode, 12, Code{At(&R::type), kUnitTypeTexts}},
                                          {9, "Base Unit", kText, 12, BaseUnit},
                                          usual(10, "Purchase Unit", At(&R::purchaseUnit)),
                                          usual(11, "Sales Unit", At(&R::salesUnit))}),
            filters);
    }
    return Joined(
        Joined(Beginning("U/M"),
               {{13, "U/M Set", kText, 20,
                 [](const Element& unit) {
                     return TextValue((unit.GetSubLevel() == 0 ? unit : unit.GetParent()).GetName());
                 }},
                {14, "Size", kAmount, 10,
                 [](const Element& unit) { return AmountValue(Double2Bal(CUnit(unit).GetFactor(), 1)); },
                 Need::None, own, true},
                {15, "Unit", kText, 12,
                 [](const Element& unit) {
                     return TextValue(unit.GetSubLevel() == 0 ? Util::TString() : CUnit(unit).GetAbbv());
                 }},
                {16, "Related Quantity", kText, 15, RelatedQuantity}}),
        filters);
}

Fields SiteFields() {
    const ComponentType own = ComponentType::Own;
    return Joined(Beginning("Site"),
                  {KeptField(own, 3, "Description", 25), KeptField(own, 14, "Contact", 15),
                   KeptField(own, 16, "Phone", 15), KeptField(own, 22, "Address", 25, kMultiLine)});
}

// The title of lists that have nothing but names.
const char* TitleOf(EdListTypeType list) {
    using enum EdListTypeType;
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
    return nullptr;
}

Fields MakeFields(EdListTypeType list, std::int32_t subtype) {
    if (list == EdListTypeType::Names) {
        static constexpr Fields (*kKinds[])() = {CustomerFields, VendorFields, EmployeeFields,
                                                 OtherNameFields};
        return subtype >= 1 && subtype <= 4 ? kKinds[subtype - 1]() : Fields();
    }
    if (list == EdListTypeType::Units) return subtype == 0 || subtype == 1 ? UnitFields(subtype) : Fields();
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
    switch (list) {
        case Accnts:
            return {{901, "Tax Line", kCode, 35, Code{At(&AccntRecord::taxLine), kTaxLineTexts}}};
        case Names:
            if (subtype != kVendors) return {};
            return {Named(901, "Vendor Type", 15, At(&NameRecord::vendorType), VendorTypes)};
        case Units:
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

const std::vector<FieldDef>& FieldsOf(EdListTypeType list, std::int32_t subtype) {
    static std::map<std::pair<EdListTypeType, std::int32_t>, Fields> made;
    const auto [entry, isNew] = made.try_emplace({list, subtype});
    if (isNew) entry->second = MakeFields(list, subtype);
    return entry->second;
}

const std::vector<FieldDef>& FieldsOfEditor(EdListTypeType list, std::int32_t subtype) {
    static std::map<std::pair<EdListTypeType, std::int32_t>, Fields> made;
    const auto [entry, isNew] = made.try_emplace({list, subtype});
    if (isNew) entry->second = MakeFieldsOfEditor(list, subtype);
    return entry->second;
}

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
        case Need::Barcodes:
            return features.barcodes;
        case Need::Bins:
            return features.binLocations;
        case Need::Categories:
            return features.categories;
    }
    return false;
}

}  // namespace lists
