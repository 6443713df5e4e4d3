// The orders in which transaction lists stand.
#include "host/journal/internal/txlistdata.h"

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
    kDateEntered = 23,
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
std::int32_t Place(EdListTypeType list, std::int32_t record) {
    const std::int32_t position = record ? EdListTypeToList(list)->GetPosition(record) : 0;
    return position ? position : std::numeric_limits<std::int32_t>::max();
}

std::int32_t PlaceOf(const CAbstractEdListElement& element) {
    return Place(element.GetListType(), element.GetRecNum());
}

std::int32_t NameGroup(const CName& name) {
    const CAbstractEdListElement group =
        name.GetType() == NameTypeType::Vendor ? name.GetVendorType() : name.GetCustomerType();
    return group.IsValid() ? PlaceOf(group) : std::numeric_limits<std::int32_t>::max();
}

std::int32_t ItemKind(const CItem& item) {
    return item.IsValid() ? item.GetKind() : std::numeric_limits<std::int32_t>::max();
}

std::int32_t DueOrOwn(const TargType& line) {
    return (line.GetDueDate().IsZero() ? line.GetDate() : line.GetDueDate()).GetYmd();
}

// What a statement and those before it cleared, by statement; then what they left open, then what is newer,
// and last what has no amount.
std::int32_t ReconciliationGroup(const TargType& line, DateType32 statement) {
    constexpr char kReconciled = 2;
    constexpr std::int32_t kLeftOpen = 99999997, kNewer = 99999998, kNothing = 99999999;
    const bool isCleared =
        line.GetCleared() == kReconciled && (statement.IsZero() || line.GetReconcileDate() <= statement);
    if (isCleared && line.GetReconcileDate() < statement) return line.GetReconcileDate().GetYmd();
    if (line.GetAmount().IsZero()) return kNothing;
    if (isCleared) return line.GetReconcileDate().GetYmd();
    return line.GetDate() > statement ? kNewer : kLeftOpen;
}

bool IsByNumber(std::uint8_t sortKey) { return sortKey == kDocument || sortKey == kDateDocument; }

int CompareTexts(std::uint8_t sortKey, const Util::TString& a, const Util::TString& b) {
    if (a.IsEmpty() && b.IsEmpty()) return 0;
    return IsByNumber(sortKey) ? DocCompare(a, b) : GlueCompare(a, b);
}

int Sign(auto a, auto b) { return a < b ? -1 : b < a ? 1 : 0; }

std::uint8_t KeyOf(const TCritType& criteria) {
    return criteria.SortMode == 2 ? std::uint8_t(kDueDate) : criteria.SortKey1;
}

bool IsByTransNumber(const TCritType& criteria) {
    return KeyOf(criteria) == kJournal || KeyOf(criteria) == kDateEntered;
}

}  // namespace

std::uint8_t PartsForOrder(const TCritType& criteria) {
    switch (KeyOf(criteria)) {
        case kDueDate:
        case kNameDueDate:
        case kPayMeth:
        case kPayItem:
        case kNamePayItem:
        case kBilledDate:
        case kTaxCode:
        case kReconcileDate:
        case kWorkersComp:
        case kSite:
        case kBin:
            return LineReader::Details;
        case kDocument:
        case kDateDocument:
        case kSalesRep:
        case kTerms:
        case kShipVia:
        case kShipToCity:
            return LineReader::Header;
        case kMemo:
            return LineReader::Texts;
        default:
            return 0;
    }
}

void SetPlace(TxListData& data, const TargType& line) {
    using enum EdListTypeType;
    const TCritType& criteria = data.criteria;
    KeptLine& kept = data.lines.back();
    const auto place = [&](EdListTypeType list, TargType::Ref ref) { return Place(list, line.GetRec(ref)); };
    const std::int32_t date = line.GetDate().GetYmd();
    switch (KeyOf(criteria)) {
        case kAccount:
            kept.first = place(Accnts, TargType::Account);
            break;
        case kShownName:
            kept.first = place(Names, TargType::Name);
            break;
        case kDocument:
            data.texts.push_back(line.GetDocument());
            break;
        case kDueDate:
            kept.first = DueOrOwn(line);
            break;
        case kItem:
            kept.first = place(Items, TargType::Item);
            break;
        case kClass:
            kept.first = place(Classes, TargType::Class);
            break;
        case kNameGroup:
            kept.first = NameGroup(line.GetName());
            kept.second = place(Names, TargType::Name);
            break;
        case kNameDueDate:
            kept.first = place(Names, TargType::Name);
            kept.second = DueOrOwn(line);
            break;
        case kDateEntered:
            kept.first = date;
            break;
        case kDateAccount:
            kept.first = date;
            kept.second = place(Accnts, TargType::Account);
            break;
        case kAccountDate:
            kept.first = place(Accnts, TargType::Account);
            kept.second = date;
            break;
        case kSalesRep:
            kept.first = place(SalesReps, TargType::MasterRep);
            break;
        case kTerms:
            kept.first = place(Terms, TargType::Terms);
            break;
        case kPayMeth:
            kept.first = place(PayMethods, TargType::PayMeth);
            break;
        case kItemOrdersLast:
            kept.first = place(Items, TargType::Item);
            kept.second = line.GetIsPurchOrd() ? 1 : line.GetIsSalesOrder() ? 2 : 0;
            break;
        case kShipVia:
            kept.first = place(ShipMethods, TargType::ShipVia);
            break;
        case kPayItem:
            kept.first = place(PayItems, TargType::PayItem);
            break;
        case kNamePayItem:
            kept.first = place(Names, TargType::Name);
            kept.second = place(PayItems, TargType::PayItem);
            break;
        case kItemType:
            kept.first = ItemKind(line.GetItem());
            break;
        case kTaxLine:
            kept.first = line.GetAccount().GetTaxLineID();
            break;
        case kBilledDate:
            kept.first = line.TryToUseBilledDate().GetYmd();
            break;
        case kDateDocument:
            kept.first = date;
            data.texts.push_back(line.GetDocument());
            break;
        case kNameKind:
            kept.first = line.GetName().GetKind();
            kept.second = place(Names, TargType::Name);
            break;
        case kTaxCode:
            kept.first = place(SalesTaxCodes, TargType::SalesTaxCode);
            break;
        case kReconcileDate:
            kept.first = ReconciliationGroup(line, criteria.crit.critReconTo);
            kept.second = line.GetAmount().IsNegative() ? 0 : 1;
            break;
        case kAccountType:
            kept.first = line.GetAccount().GetKind();
            kept.second = place(Accnts, TargType::Account);
            break;
        case kWorkersComp:
            kept.first = place(WorkersCompCodes, TargType::WorkersCompCode);
            break;
        case kMemo:
            data.texts.push_back(line.GetStrMemo());
            break;
        case kSite:
            kept.first = place(Sites, TargType::Site);
            break;
        case kBin:
            kept.first = place(Sites, TargType::Bin);
            break;
        default:
            break;  // by date, which is the first of the ties
    }
}

void SetTransNumber(TxListData& data, const ItemInTxListTag& row, std::uint32_t number) {
    if (IsByTransNumber(data.criteria)) data.lines[row.keySlot].second = std::int32_t(number);
}

bool ReadTransNumbers(TxListData& data) {
    if (!IsByTransNumber(data.criteria)) return true;
    std::unordered_map<std::uint32_t, std::uint32_t> numbers;
    std::vector<std::uint32_t> ids;
    for (const ItemInTxListTag& row : data.rows)
        if (numbers.try_emplace(row.TransactionId).second) ids.push_back(row.TransactionId);
    DBMgr::Statement read("SELECT id, number FROM trans WHERE id IN (SELECT value FROM json_each(?))");
    read.BindIds(1, ids);
    while (read.Step()) numbers[std::uint32_t(read.Int(0))] = std::uint32_t(read.Int(1));
    for (const ItemInTxListTag& row : data.rows) SetTransNumber(data, row, numbers[row.TransactionId]);
    return !read.Failed();
}

// Transactions get their ids in the order in which they are entered.
bool IsBefore(const TxListData& data, const ItemInTxListTag& a, const ItemInTxListTag& b) {
    const KeptLine &lineA = data.lines[a.keySlot], &lineB = data.lines[b.keySlot];
    int order = Sign(lineA.first, lineB.first);
    if (order == 0) order = Sign(lineA.second, lineB.second);
    if (order == 0 && !data.texts.empty())
        order = CompareTexts(data.criteria.SortKey1, data.texts[a.keySlot], data.texts[b.keySlot]);
    if (order != 0) return data.criteria.key1Descending ? order > 0 : order < 0;
    order = Sign(lineA.date, lineB.date);
    if (order == 0) order = Sign(a.TransactionId, b.TransactionId);
    if (order == 0) order = Sign(lineA.number, lineB.number);
    return order == 0 ? a.LineKind < b.LineKind : order < 0;
}

}  // namespace journal
