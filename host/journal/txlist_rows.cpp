#include "host/journal/src/txlistdata.h"

using journal::LineReader;
using journal::RowWindow;
using journal::TxListData;

namespace journal {

void ForgetLines(TxListData& data) {
    data.windows.clear();
    data.itemStates.clear();
}

ItemInTxListTag& AppendRow(TxListTag& list, const TargType& line, bool countedAnew) {
    TxListData& data = list.Data();
    const LineRow& values = LineReader::Values(line);
    ItemInTxListTag& row = data.rows.emplace_back();
    row.TargetRecNum = line.GetThisTarg();
    row.TransactionId = line.GetMaster();
    row.ViewType = line.GetView();
    row.RowAccount = line.GetRec(TargType::Account);
    row.LineKind = std::uint8_t(line.GetLineKind());
    row.Amount = line.GetAmount();
    row.ForeignAmount = line.GetForeignAmount();
    row.keySlot = std::uint32_t(data.orders.size());
    if (countedAnew) {
        row.countedAs = std::make_unique<CountedAs>(
            CountedAs{values[Line::Amount], values[Line::ForeignAmount], values[Line::Quantity],
                      std::int32_t(values[Line::Date]), std::int32_t(values[Line::Class])});
    }
    data.orders.push_back(OrderOf(data.criteria, line));
    if (data.sortBag) {
        data.keys.resize(data.keys.size() + data.keySize);
        data.sortBag->BuildKey(row, line);
    }
    return row;
}

}  // namespace journal

namespace {

constexpr std::uint32_t kWindowRows = 512;
constexpr std::size_t kKeptWindows = 8;

std::vector<std::uint32_t> IdsOf(const TxListData& data, std::uint32_t first) {
    std::vector<std::uint32_t> ids;
    for (std::size_t i = first; i < std::min<std::size_t>(first + kWindowRows, data.rows.size()); ++i)
        ids.push_back(data.rows[i].TargetRecNum);
    return ids;
}

// What is read of lines at once; the rest is read when somebody looks at it.
struct Wanted {
    std::uint8_t parts;
    bool extras;
};

std::unordered_map<std::uint32_t, TargType> ReadLines(std::span<const std::uint32_t> ids, Wanted wanted) {
    const LineReader reader(wanted.parts);
    const std::string sql = "SELECT " + reader.Columns() + " FROM line l" + reader.Joins() +
                            " WHERE l.id IN (SELECT value FROM json_each(?))";
    DBMgr::Statement read(sql.c_str());
    read.BindIds(1, ids);
    std::unordered_map<std::uint32_t, TargType> lines;
    while (read.Step()) reader.Take(read, lines[std::uint32_t(read.Int(0))]);
    if (wanted.extras) {
        for (auto& [id, extras] : journal::ReadExtras(ids)) {
            if (const auto found = lines.find(id); found != lines.end())
                LineReader::SetExtras(found->second, std::move(extras));
        }
    }
    return lines;
}

// The line as the list's basis counts it.
void CountAs(TargType& line, const journal::CountedAs& as) {
    journal::LineRow& values = LineReader::Values(line);
    values[journal::Line::Date] = as.date;
    values[journal::Line::Class] = as.classRec;
    values[journal::Line::ForeignAmount] = as.foreignAmount;
    values[journal::Line::Quantity] = as.quantity;
    LineReader::SetAmount(line, as.amount);
    LineReader::SetCashBasis(line);
}

TargType GoneLine(const ItemInTxListTag& row) {
    TargType line;
    line.SetThisTarg(row.TargetRecNum);
    line.SetMaster(row.TransactionId);
    line.SetView(row.ViewType);
    if (row.TargetRecNum != 0) LineReader::SetDeleted(line);
    return line;
}

// ---- What there is of an item after each of its movements

using journal::ItemState;

bool IsSortedByItem(const TCritType& criteria) {
    constexpr std::uint8_t kItem = 6, kItemOrdersLast = 18;
    return criteria.SortKey1 == kItem || criteria.SortKey1 == kItemOrdersLast;
}

ItemState TakeState(const DBMgr::Statement& read, int first) {
    return {read.Int(first), read.Int(first + 1), read.Int(first + 2), read.Int(first + 3)};
}

void Add(ItemState& state, const ItemState& more) {
    state.onHand += more.onHand;
    state.value += more.value;
    state.onPurchaseOrder += more.onPurchaseOrder;
    state.onSalesOrder += more.onSalesOrder;
}

// By item, before the first day of the list.
std::unordered_map<std::int64_t, ItemState> ReadOpeningStates(DateType32 from) {
    DBMgr::Statement read(R"(
        SELECT item_id, sum(on_hand), sum(iif(on_hand IS NULL, 0, amount)), sum(on_po), sum(on_so) FROM line
        WHERE item_id IS NOT NULL AND date < ? GROUP BY item_id)");
    read.Bind(1, std::int64_t{from.GetYmd()});
    std::unordered_map<std::int64_t, ItemState> states;
    while (read.Step()) states[read.Int(0)] = TakeState(read, 1);
    return states;
}

void ReadItemStates(TxListData& data) {
    std::vector<std::uint32_t> ids;
    for (const ItemInTxListTag& row : data.rows) ids.push_back(row.TargetRecNum);
    DBMgr::Statement read(R"(
        SELECT id, item_id, coalesce(on_hand, 0), iif(on_hand IS NULL, 0, amount), coalesce(on_po, 0),
          coalesce(on_so, 0) FROM line WHERE id IN (SELECT value FROM json_each(?)))");
    read.BindIds(1, ids);
    std::unordered_map<std::uint32_t, std::pair<std::int64_t, ItemState>> moves;
    while (read.Step()) moves[std::uint32_t(read.Int(0))] = {read.Int(1), TakeState(read, 2)};

    std::unordered_map<std::int64_t, ItemState> states = ReadOpeningStates(data.criteria.From);
    for (const std::uint32_t id : ids) {
        const auto& [item, move] = moves[id];
        Add(states[item], move);
        data.itemStates.push_back(std::make_shared<const ItemState>(states[item]));
    }
}

RowWindow ReadWindow(TxListData& data, std::uint32_t number, Wanted wanted) {
    if (IsSortedByItem(data.criteria) && data.itemStates.empty()) ReadItemStates(data);
    RowWindow window{number, {}, {}};
    const std::vector<std::uint32_t> ids = IdsOf(data, number * kWindowRows);
    std::unordered_map<std::uint32_t, TargType> lines = ReadLines(ids, wanted);
    const bool eachOnce = lines.size() == ids.size();  // a basis may count one line in several rows
    window.lines.reserve(ids.size());
    window.extras.reserve(ids.size());
    for (std::size_t i = 0; i < ids.size(); ++i) {
        const ItemInTxListTag& row = data.rows[std::size_t(number) * kWindowRows + i];
        const auto found = lines.find(ids[i]);
        TargType line = found == lines.end() ? GoneLine(row)
                        : eachOnce           ? std::move(found->second)
                                             : found->second;
        window.extras.push_back({line.GetAmount()});
        if (row.countedAs && found != lines.end()) CountAs(line, *row.countedAs);
        LineReader::SetShownName(line, data.names.ShownName(line));
        if (!data.itemStates.empty())
            LineReader::SetItemState(line, data.itemStates[std::size_t(number) * kWindowRows + i]);
        window.lines.push_back(std::move(line));
    }
    return window;
}

const RowWindow& WindowOf(TxListData& data, std::uint32_t position) {
    const std::uint32_t number = position / kWindowRows;
    const auto found = std::find_if(data.windows.begin(), data.windows.end(),
                                    [&](const RowWindow& window) { return window.number == number; });
    if (found == data.windows.begin() && found != data.windows.end()) return *found;
    const Wanted forScreen = {LineReader::All,
                              journal::ExtrasOf(data.criteria.TargetNeeds) != journal::Extras::None};
    RowWindow window = found == data.windows.end() ? ReadWindow(data, number, forScreen) : std::move(*found);
    if (found != data.windows.end()) data.windows.erase(found);
    data.windows.push_front(std::move(window));
    if (data.windows.size() > kKeptWindows) data.windows.pop_back();
    return data.windows.front();
}

void TellBeforeRead(TxListTag& list, std::uint32_t position, TargType& line) {
    if (!list.Data().listProc) return;
    TxListChange change;
    change.newLine = &line;
    change.row = &list.GetItem(position);
    change.newPos = position;
    change.recNum = line.GetThisTarg();
    list.Data().listProc(list, TxListProcMsgTag::BeforeLineRead, change);
}

// Whoever reads a long list through looks at little of each line. What he looked at in one window is read at
// once for the next.
bool ReadThrough(TxListTag& list, TxListReadProc proc, void* refCon, const CName& emptyName) {
    Wanted wanted = {LineReader::Numbers, false};
    for (std::uint32_t first = 0; first < list.Count(); first += kWindowRows) {
        RowWindow window = ReadWindow(list.Data(), first / kWindowRows, wanted);
        for (std::uint32_t i = 0; i < window.lines.size(); ++i) {
            TargType& line = window.lines[i];
            TellBeforeRead(list, first + i, line);
            if (!proc(first + i, list.GetItem(first + i), refCon, emptyName, line)) return false;
            if (line.GetIsDeleted()) continue;
            wanted.parts |= LineReader::PartsIn(line);
            wanted.extras |= LineReader::HasExtras(line);
        }
    }
    return true;
}

}  // namespace

bool TxListTargRead(TxListTag* list, std::uint32_t position, TargType& line, TargExtra* extra) {
    if (!list || position >= list->Count()) return false;
    const RowWindow& window = WindowOf(list->Data(), position);
    line = window.lines[position % kWindowRows];
    if (extra) *extra = window.extras[position % kWindowRows];
    TellBeforeRead(*list, position, line);
    return true;
}

bool TxListRead(TxListTag* list, TxListReadProc proc, void* refCon, const CName& emptyName) {
    const journal::NoticePause pause;
    if (list && list->Count() > kWindowRows * kKeptWindows)
        return ReadThrough(*list, proc, refCon, emptyName);
    TargType line;  // of a short one the windows are kept for the screen
    for (std::uint32_t position = 0; list && position < list->Count(); ++position) {
        TxListTargRead(list, position, line);
        if (!proc(position, list->GetItem(position), refCon, emptyName, line)) return false;
    }
    return true;
}
