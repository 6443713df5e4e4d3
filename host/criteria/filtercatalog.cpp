#include "host/criteria/filtercatalog.h"

#include <cctype>

#include "host/criteria/internal/filterfields.h"
#include "host/foundation/stringresources.h"
#include "host/shell/preferences.h"

namespace {

using Prefs = const PrefsTag&;

enum class Need { None, Classes, Payroll, SalesTax, Currencies, Categories, Estimates, Sites, Numbers };

bool HasPayroll(Prefs prefs) {
    for (int i = 0; i < 10; ++i) {
        if (prefs.GetPRWage(i).IsValid() || prefs.GetPRWH(i).IsValid() || prefs.GetPRTax(i).IsValid())
            return true;
    }
    return false;
}

bool IsMet(Need need) {
    Prefs prefs = PrefsTag::Current();
    switch (need) {
        case Need::None:
            return true;
        case Need::Classes:
            return prefs.GetUseClasses();
        case Need::Payroll:
            return HasPayroll(prefs);
        case Need::SalesTax:
            return prefs.IsSalesTaxEnabled();
        case Need::Currencies:
            return prefs.GetUseMultiCurrency();
        case Need::Categories:
            return prefs.GetActivateCategories();
        case Need::Estimates:
            return prefs.GetUseEstimates();
        case Need::Sites:
            return prefs.GetMultiSite();
        case Need::Numbers:
            return prefs.GetSerialNumberTracking() || prefs.GetLotNumberTracking();
    }
    return false;
}

struct FilterRow {
    int field;
    const char* name;
    FilterKind kind;
    EdListTypeType list = EdListTypeType::None;
    const char* choices = "";  // from 0, separated by "|"
    std::int16_t length = 0;
    Need need = Need::None;
};

using enum FilterKind;
using L = EdListTypeType;

constexpr FilterRow kFilters[] = {
    {3, "Transaction Type", TypePick},
    {4, "Date", Date},
    {5, "Amount", Amount},
    {6, "Number", TextRange, {}, "", 20},
    {7, "Name", List, L::Names},
    {8, "Account", Account, L::Accnts},
    {10, "Memo", Text, {}, "", 99},
    {11, "Class", List, L::Classes, "", 0, Need::Classes},
    {15, "Item", List, L::Items},
    {16, "Customer Type", List, L::CustomerTypes},
    {17, "Vendor Type", List, L::VendorTypes},
    {18, "Job Type", List, L::JobTypes},
    {19, "Rep", List, L::SalesReps},
    {20, "Terms", List, L::Terms},
    {21, "Via", List, L::ShipMethods},
    {22, "Payment Method", List, L::PayMethods},
    {23, "Payroll Item", List, L::PayItems, "", 0, Need::Payroll},
    {24, "Sales Tax Code", List, L::SalesTaxCodes, "", 0, Need::SalesTax},
    {25, "Form Style", List, L::CustomStyles},
    {26, "Workers Comp Code", List, L::WorkersCompCodes, "", 0, Need::Payroll},
    {27, "Currency", List, L::Currencies, "", 0, Need::Currencies},
    {28, "Category", List, L::Categories, "", 0, Need::Categories},
    {29, "Source Name", List, L::Names},
    {50, "Paid Status", CharPick, {}, "Either|Closed|Open"},
    {51, "Posting Status", CharPick, {}, "Either|Non-posting|Posting"},
    {52, "Detail Level", CharPick, {}, "All|Summary only|All except summary"},
    {53, "Cleared", CharPick, {}, "Either|Yes|No"},
    {54, "Billing Status", BillingPick, {}, "Any|Not billable|Unbilled|Billed"},
    {55, "To Be Printed", CharPick, {}, "Either|Yes|No"},
    {56, "Days Past Due", ShortRange},
    {57, "Due Date", Date},
    {58, "Entered or Modified", Date},
    {59, "Paid Through", Date},
    {60, "Ship Date", Date},
    {61, "FOB", Text, {}, "", 13},
    {62, "P. O. Number", Text, {}, "", 20},
    {63, "S. O. Number", Text, {}, "", 20},
    {64, "Check Number", Text, {}, "", 20},
    {65, "Name Address", Text, {}, "", 72},
    {66, "Name City", Text, {}, "", 31},
    {67, "Name State", Text, {}, "", 21},
    {68, "Name Zip", Text, {}, "", 13},
    {69, "Name Phone", Text, {}, "", 12},
    {70, "Name Fax", Text, {}, "", 12},
    {71, "Name E-Mail", Text, {}, "", 100},
    {72, "Name Account Number", Text, {}, "", 72},
    {73, "Estimate Active", CharPick, {}, "Either|Active|Inactive", 0, Need::Estimates},
    {74, "Adjusting Entries", CharPick, {}, "All entries|Adjusting entries only|Without adjusting entries"},
    {75, "Foreign Amount", Amount, {}, "", 0, Need::Currencies},
    {76, "Foreign Only", CharPick, {}, "All currencies|Foreign currencies only", 0, Need::Currencies},
    {77, "Sales or Purchases", CharPick, {}, "Both|Purchases|Sales"},
    {104, "Preferred Vendor", Vendor, L::Names},
    {105, "Inventory Site", PlainSite, L::Sites, "", 0, Need::Sites},
    {106, "Other 1", Text, {}, "", 29},
    {107, "Other 2", Text, {}, "", 29},
    {108, "State", CharPick, {}, "All"},
    {110, "Hide Zero Quantity", ZeroQuantity},
    {111, "Hide Zero Reorder Need", ZeroQuantity},
    {112, "Serial Number", SerialNumber, {}, "", 40, Need::Numbers},
    {113, "Show Inactive Items", InactiveItems},
    {123, "Turnover Days", ShortRange},
    {124, "Turnover Ratio", Amount},
    {125, "Last Sell Date", Date},
    {126, "S. O. Status", CharPick, {}, "All|Closed|Open"},
    {127, "P. O. Status", CharPick, {}, "All|Closed|Open"},
    {128, "P. O. Date", Date},
    {129, "S. O. Range", TextRange, {}, "", 20},
    {130, "P. O. Range", TextRange, {}, "", 20},
    {131, "P. O. Vendor", Vendor, L::Names},
    {134, "Qty Sold", Amount},
    {135, "Item Cost", Amount},
    {136, "Item Price", Amount},
    {140, "Vehicle", List, L::Vehicles},
};

constexpr int kName = 7, kDate = 4, kSplitAccount = 9, kPosting = 51, kSite = 105, kStateField = 108,
              kZeroReorder = 111, kSerial = 112;

// What a dictionary offers: fields, or the general filters with some more and some less.
struct Offer {
    bool isGeneral;
    std::vector<int> fields;   // beside the general ones, or alone
    std::vector<int> without;  // of the general ones
    std::vector<int> labels;   // shown, not to be changed
};

const Offer& OfferOf(FilterDictionary dictionary) {
    static const std::vector<Offer> offers = {
        {true, {}, {}, {}},                                         // General
        {true, {104, 110, 111, 113}, {112}, {}},                    // NoSerial
        {true, {104, 110, 111, 113}, {112, 105}, {}},               // NoSiteNoSerial
        {true, {28, 104, 110, 111, 113}, {112}, {}},                // CategoryNoSerial
        {true, {28, 104, 110, 111, 113}, {112, 105}, {}},           // CategoryNoSiteNoSerial
        {true, {28, 104}, {}, {}},                                  // CustomTxnDetail
        {true, {}, {}, {kSite}},                                    // InventorySiteLabel
        {false, {3, 4, 7, kSite, 15, kSerial}, {}, {15, kSerial}},  // TxnBySerialOrLot
        {false, {4, 15, 28, 104, 110}, {}, {}},                     // ExpDateNoSite
        {false, {4, 5, 6, 7, 10, 22}, {}, {}},                      // Prepayment
        {false, {4, 15, 28, 104, 110, 123, 124, 125}, {}, {}},      // TurnOver
        {false, {4, 7, 15, 126, 127, 128, 129, 130, 131}, {}, {}},  // SOPOLink
        {true, {kStateField}, {}, {}},                              // State
        {true, {134, 135, 136}, {}, {}},                            // ItemProfit
        {false, {4, 7, 11, 15, 54, 140}, {}, {}},                   // Trip
        {false, {4, 7, 11, 15, 23}, {}, {}},                        // Time
        {false, {4, 15, 28, 104, kSite}, {}, {}},                   // StockLots
    };
    return offers[std::size_t(dictionary)];
}

bool Contains(const std::vector<int>& fields, int field) {
    return std::ranges::find(fields, field) != fields.end();
}

bool IsGeneral(int field) {
    static const std::vector<int> special = {28, 104, 108, 110, 111, 113};
    return field < 123 && !Contains(special, field);
}

bool IsOffered(const Offer& offer, int field) {
    return Contains(offer.fields, field) ||
           (offer.isGeneral && IsGeneral(field) && !Contains(offer.without, field));
}

// "HAP_REPORT_FILTER_PAID_STATUS"; two topics have names of their own.
Util::TString HelpId(int field, const Util::TString& name) {
    std::string topic = field == 123 ? "TURNOVERDAY" : "";
    if (criteria::IsCustomField(field)) topic = "CUSTOM";
    for (char c : std::string(topic.empty() ? std::string_view(name) : std::string_view())) {
        const bool isSign = !std::isalnum(static_cast<unsigned char>(c));
        if (isSign && (topic.empty() || topic.back() == '_')) continue;
        topic += isSign ? '_' : char(std::toupper(static_cast<unsigned char>(c)));
    }
    return "HAP_REPORT_FILTER_" + topic;
}

Util::TString Help(const Util::TString& name) {
    std::string words(std::string_view{name});
    for (char& c : words) c = char(std::tolower(static_cast<unsigned char>(c)));
    return "Limits the report by " + words;
}

std::vector<std::pair<std::int32_t, Util::TString>> Choices(const char* texts) {
    std::vector<std::pair<std::int32_t, Util::TString>> choices;
    for (const Util::TString& text : Util::TString(texts).Tokenize("|"))
        choices.emplace_back(std::int32_t(choices.size()), text);
    return choices;
}

std::vector<std::pair<std::int32_t, Util::TString>> TypeChoices() {
    constexpr int kTypeNames = 4300, kAll = 0, kSingle = 32000, kSelected = 32001, kByTransaction = 10;
    std::vector<std::pair<std::int32_t, Util::TString>> choices = {
        {kAll, "All"}, {kSelected, "Selected types..."}, {kSingle, "Single types:"}};
    for (int type : GetStringEntries(GetWZWinInstance(), kTypeNames)) {
        if (type != kAll && type != kByTransaction)
            choices.emplace_back(type, GetWZWinString(kTypeNames, type));
    }
    return choices;
}

CritFilterEntry EntryOf(const FilterRow& row) {
    CritFilterEntry entry;
    entry.kind = row.kind;
    entry.field = row.field;
    entry.name =
        row.field == kSerial ? PrefsTag::Current().GetSerialOrLotNumberStr() : Util::TString(row.name);
    entry.list = row.list;
    entry.maxLength = row.length;
    entry.choices = row.kind == TypePick ? TypeChoices() : Choices(row.choices);
    if (row.kind == Account) entry.field2 = kSplitAccount;
    if (row.field == kPosting) entry.inactive = 2;
    if (row.field == kZeroReorder) entry.zeroKind = 1;
    if (row.field == kStateField) {
        entry.pickListId = 1659;
        entry.idsFromOne = true;
    }
    return entry;
}

CritFilterEntry EntryOfCustomField(int index) {
    constexpr std::int16_t kLength = 30;
    const CustomFieldDef& def = CCustomFieldDefs::GetCustomDictData(index);
    CritFilterEntry entry;
    entry.kind = def.dataType.GetChoices().empty() ? Text : StringPick;
    entry.field = criteria::FilterOfCustomField(index);
    entry.name = def.name.IsEmpty() ? Util::FormatText("Custom field %d", index + 1) : def.name;
    entry.maxLength = kLength;
    for (const Util::TString& choice : def.dataType.GetChoices())
        entry.choices.emplace_back(std::int32_t(entry.choices.size()) + 1, choice);
    return entry;
}

void MakeNamesUnique(std::vector<CritFilterEntry>& entries) {
    constexpr std::size_t kLongest = 29;
    std::set<Util::TString> taken;
    for (CritFilterEntry& entry : entries) {
        entry.name = entry.name.LeftChars(kLongest);
        if (!taken.insert(entry.name).second) entry.name = entry.name.LeftChars(kLongest - 9) + " (custom)";
    }
}

}  // namespace

CBaseTCritEditDictionary::CBaseTCritEditDictionary(FilterDictionary offered) : offered_(offered) {}
CBaseTCritEditDictionary::~CBaseTCritEditDictionary() = default;

CTripCriteriaDictionary::CTripCriteriaDictionary(std::uint32_t)
    : CBaseTCritEditDictionary(FilterDictionary::Trip) {}

void CBaseTCritEditDictionary::Configure(CritFilterEntry& entry) const {
    constexpr std::uint16_t kCustomers = 1, kEmployees = 3;
    switch (entry.field) {
        case kDate:
            entry.datePickId = datePickId_;
            break;
        case kName:
            entry.kind = nameKind_;
            if (offered_ == FilterDictionary::Trip) entry.listOption = kCustomers;
            if (offered_ == FilterDictionary::Time) entry.listOption = kEmployees;
            break;
        case kSite:
            entry.kind = usesBins_ ? BinSite : PlainSite;
            entry.binsShown = binsShown_;
            entry.binsHidden = binsHidden_;
            entry.onlyChildren = onlyChildren_;
            break;
        default:
            break;
    }
    if (entry.kind == ZeroQuantity)
        entry.initial = entry.zeroKind == 0 ? hidesZeroQuantity_ : hidesZeroReorder_;
    if (entry.kind == InactiveItems) entry.initial = showsInactiveItems_;
    if (Contains(OfferOf(offered_).labels, entry.field)) entry.kind = Label;
    entry.help = Help(entry.name);
    entry.helpId = HelpId(entry.field, entry.name);
}

void CBaseTCritEditDictionary::SetDictEntries(const CMemorizableFilterBag& inForce) {
    const Offer& offer = OfferOf(offered_);
    const auto isInForce = [&](int field) {
        return inForce.GetMemFilter(ComponentType::Own, field) != nullptr;
    };
    entries_.clear();
    for (const FilterRow& row : kFilters) {
        if (IsOffered(offer, row.field) && (IsMet(row.need) || isInForce(row.field)))
            entries_.push_back(EntryOf(row));
    }
    for (int index = 0; index < CCustomFieldDefs::kCount && offer.isGeneral; ++index) {
        if (CCustomFieldDefs::CustomDictIndexInUse(index) >= 0 ||
            isInForce(criteria::FilterOfCustomField(index)))
            entries_.push_back(EntryOfCustomField(index));
    }
    for (CritFilterEntry& entry : entries_) Configure(entry);
    MakeNamesUnique(entries_);
}

void AddTargetFilterUIs(IFilterElementSink& sink, const CBaseTCritEditDictionary& dictionary) {
    for (const CritFilterEntry& entry : dictionary.Entries()) sink.AddFilterElement(entry);
}

void AddTimeFilterUIs(IFilterElementSink& sink, const CTActCritEditDictionary& dictionary) {
    AddTargetFilterUIs(sink, dictionary);
}

namespace {

// Of a list's field; Label: it has none.
FilterKind KindOf(const CElDictionary& dictionary, const DictEntryTag& field) {
    constexpr std::int32_t kActive = 1, kItself = 2, kItemSite = 54;
    const bool isPayItems = dictionary.GetListType() == EdListTypeType::PayItems;
    const bool isOwn = field.component == ComponentType::Own || isPayItems;
    if (isOwn && field.field == kActive) return LongPick;
    if (isOwn && field.field == kItself) return List;
    if (dictionary.GetListType() == EdListTypeType::Items && isOwn && field.field == kItemSite)
        return PlainSite;
    switch (field.dataType) {
        case DictDataTypeType::Amount:
            return Amount;
        case DictDataTypeType::Date:
            return Date;
        case DictDataTypeType::Text:
            return Text;
        default:
            return Label;
    }
}

}  // namespace

void AddELDictFilterUIs(IFilterElementSink& sink, const CElDictionary& dictionary, std::int32_t subtype,
                        const CMemorizableFilterBag& inForce) {
    constexpr std::int16_t kLength = 30;
    std::vector<CritFilterEntry> entries;
    for (const DictEntryTag& field : dictionary.Entries()) {
        const FilterKind kind = KindOf(dictionary, field);
        const bool isOffered = (field.flags & DictEntryTag::kNotAvailable) == 0 ||
                               inForce.GetMemFilter(field.component, field.field);
        if (kind == Label || !isOffered) continue;
        CritFilterEntry& entry = entries.emplace_back();
        entry.kind = kind;
        entry.component = field.component;
        entry.field = field.field;
        entry.name = field.GetFieldName();
        entry.list = kind == PlainSite ? EdListTypeType::Sites : dictionary.GetListType();
        entry.listOption = kind == List && entry.list == EdListTypeType::Names ? std::uint16_t(subtype) : 0;
        entry.maxLength = kind == Text ? kLength : 0;
        if (kind == LongPick) {
            entry.choices = Choices("All|Active|Not active");
            entry.idsFromOne = true;
        }
        entry.help = Help(entry.name);
        entry.helpId = HelpId(0, entry.name);
    }
    MakeNamesUnique(entries);
    for (const CritFilterEntry& entry : entries) sink.AddFilterElement(entry);
}
