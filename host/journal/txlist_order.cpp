#include "host/journal/src/txlistdata.h"

namespace journal {
namespace {

// What the host orders lists by itself.
enum SortKey : std::uint8_t {
    kAccount = 2,
    kShownName = 3,
    kDocument = 4,
    kDueDate = 5,
    kItem = 6,
    kClass = 7,
    kNameGroup = 8,
    kNameDueDate = 9,
    kJournal = 11,
    kDateAccount = 12,
    kAccountDate = 13,
    kSalesRep = 14,
    kTerms = 15,
    kPayMeth = 16,
    kItemOrdersLast = 18,
    kShipVia = 19,
    kPayItem = 20,
    kItemType = 21,
    kTaxLine = 22,
    kAsEntered = 23,
    kBilledDate = 25,
    kDateDocument = 34,
    kNameKind = 35,
    kTaxCode = 36,
    kNamePayItem = 37,
    kReconcileDate = 39,
    kAccountType = 41,
    kWorkersComp = 44,
    kMemo = 45,
    kSite = 49,
    kShipToCity = 50,
    kBin = 51
};

// Elements come in the order of their list, lines without one last.
std::int64_t Place(EdListTypeType list, std::int32_t record) {
    const std::int32_t position = record ? EdListTypeToList(list)->GetPosition(record) : 0;
    return position ? position : std::numeric_limits<std::int32_t>::max();
}

std::int64_t PlaceOf(const CAbstractEdListElement& element) {
    return Place(element.GetListType(), element.GetRecNum());
}

std::int64_t NameGroup(const CName& name) {
    const CAbstractEdListElement group =
        name.GetType() == NameTypeType::Vendor ? name.GetVendorType() : name.GetCustomerType();
    return group.IsValid() ? PlaceOf(group) : std::numeric_limits<std::int32_t>::max();
}

std::int64_t DueOrOwn(const TargType& line) {
    return (line.GetDueDate().IsZero() ? line.GetDate() : line.GetDueDate()).GetYmd();
}

Util::TString ShipToCity(const TargType& line) {
    const std::int32_t id = line.GetMasterShipToId();
    if (id == 0) return line.GetName().GetCity();
    for (const ShipToAddress& address : GetShipToAddresses(line.GetName().GetRecNum())) {
        if (address.id == id) return address.city;
    }
    return Util::TString();
}

// What a statement and those before it cleared, by statement; then what they left open, then what is newer,
// and last what has no amount.
std::int64_t ReconciliationGroup(const TargType& line, DateType32 statement) {
    constexpr char kReconciled = 2;
    constexpr std::int64_t kLeftOpen = 99999997, kNewer = 99999998, kNothing = 99999999;
    const bool isCleared =
        line.GetCleared() == kReconciled && (statement.IsZero() || line.GetReconcileDate() <= statement);
    if (isCleared && line.GetReconcileDate() < statement) return line.GetReconcileDate().GetYmd();
    if (line.GetAmount().IsZero()) return kNothing;
    if (isCleared) return line.GetReconcileDate().GetYmd();
    return line.GetDate() > statement ? kNewer : kLeftOpen;
}

void SetPlace(RowOrder& order, const TCritType& criteria, const TargType& line) {
    using enum EdListTypeType;
    const auto place = [&](EdListTypeType list, TargType::Ref ref) { return Place(list, line.GetRec(ref)); };
    const std::int64_t date = line.GetDate().GetYmd();
    switch (criteria.SortMode == 2 ? std::uint8_t(kDueDate) : criteria.SortKey1) {
        case kAccount:
            order.first = place(Accnts, TargType::Account);
            break;
        case kShownName:
            order.first = place(Names, TargType::Name);
            break;
        case kDocument:
            order.text = line.GetDocument();
            break;
        case kDueDate:
            order.first = DueOrOwn(line);
            break;
        case kItem:
            order.first = place(Items, TargType::Item);
            break;
        case kClass:
            order.first = place(Classes, TargType::Class);
            break;
        case kNameGroup:
            order.first = NameGroup(line.GetName());
            order.second = place(Names, TargType::Name);
            break;
        case kNameDueDate:
            order.first = place(Names, TargType::Name);
            order.second = DueOrOwn(line);
            break;
        case kJournal:
        case kAsEntered:
            order.first = line.GetMasterTransNum();
            break;
        case kDateAccount:
            order.first = date;
            order.second = place(Accnts, TargType::Account);
            break;
        case kAccountDate:
            order.first = place(Accnts, TargType::Account);
            order.second = date;
            break;
        case kSalesRep:
            order.first = place(SalesReps, TargType::MasterRep);
            break;
        case kTerms:
            order.first = place(Terms, TargType::Terms);
            break;
        case kPayMeth:
            order.first = place(PayMethods, TargType::PayMeth);
            break;
        case kItemOrdersLast:
            order.first = place(Items, TargType::Item);
            order.second = line.GetIsPurchOrd();
            break;
        case kShipVia:
            order.first = place(ShipMethods, TargType::ShipVia);
            break;
        case kPayItem:
            order.first = place(PayItems, TargType::PayItem);
            break;
        case kNamePayItem:
            order.first = place(Names, TargType::Name);
            order.second = place(PayItems, TargType::PayItem);
            break;
        case kItemType:
            order.first = line.GetItem().GetKind();
            break;
        case kTaxLine:
            order.first = line.GetAccount().GetTaxLineID();
            break;
        case kBilledDate:
            order.first = line.TryToUseBilledDate().GetYmd();
            break;
        case kDateDocument:
            order.first = date;
            order.text = line.GetDocument();
            break;
        case kNameKind:
            order.first = line.GetName().GetKind();
            order.second = place(Names, TargType::Name);
            break;
        case kTaxCode:
            order.first = place(SalesTaxCodes, TargType::SalesTaxCode);
            break;
        case kReconcileDate:
            order.first = ReconciliationGroup(line, criteria.crit.critReconTo);
            order.second = line.GetAmount().IsNegative() ? 0 : 1;
            break;
        case kAccountType:
            order.first = line.GetAccount().GetKind();
            order.second = place(Accnts, TargType::Account);
            break;
        case kWorkersComp:
            order.first = place(WorkersCompCodes, TargType::WorkersCompCode);
            break;
        case kMemo:
            order.text = line.GetStrMemo();
            break;
        case kSite:
            order.first = place(Sites, TargType::Site);
            break;
        case kShipToCity:
            order.text = ShipToCity(line);
            break;
        case kBin:
            order.first = place(Sites, TargType::Bin);
            break;
        default:
            break;  // by date, which is the first of the ties
    }
}

bool IsByNumber(std::uint8_t sortKey) { return sortKey == kDocument || sortKey == kDateDocument; }

int CompareTexts(std::uint8_t sortKey, const Util::TString& a, const Util::TString& b) {
    return IsByNumber(sortKey) ? DocCompare(a, b) : GlueCompare(a, b);
}

int Sign(auto a, auto b) { return a < b ? -1 : b < a ? 1 : 0; }

}  // namespace

std::uint8_t PartsForOrder(const TCritType& criteria) {
    constexpr std::uint8_t kDate = 1;
    constexpr std::uint8_t kByNumbers[] = {0,        kDate,      kAccount,     kShownName,     kItem,
                                           kClass,   kNameGroup, kDateAccount, kAccountDate,   kItemType,
                                           kTaxLine, kNameKind,  kAccountType, kItemOrdersLast};
    const bool numbers = criteria.SortMode != 2 && std::find(std::begin(kByNumbers), std::end(kByNumbers),
                                                             criteria.SortKey1) != std::end(kByNumbers);
    return numbers ? LineReader::Numbers : LineReader::All;
}

// Transactions get their ids in the order in which they are entered.
RowOrder OrderOf(const TCritType& criteria, const TargType& line) {
    RowOrder order;
    SetPlace(order, criteria, line);
    order.ties = {line.GetDate().GetYmd(), line.GetMaster(), line.GetLineNumber(), line.GetLineKind()};
    return order;
}

bool IsBefore(const TCritType& criteria, const RowOrder& a, const RowOrder& b) {
    int order = Sign(a.first, b.first);
    if (order == 0) order = Sign(a.second, b.second);
    if (order == 0) order = CompareTexts(criteria.SortKey1, a.text, b.text);
    if (order == 0) return a.ties < b.ties;
    return criteria.key1Descending ? order > 0 : order < 0;
}

}  // namespace journal
