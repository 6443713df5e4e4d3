#include "host/journal/src/txlistdata.h"

using journal::LineReader;
using journal::RowWindow;
using journal::TxListData;

namespace journal {

void ForgetLines(TxListData& data) {
    data.windows.clear();
    data.itemStates.clear();
    data.linesHold = false;
}

ItemInTxListTag& AppendRow(TxListTag& list, const TargType& line, const TargExtra* entered) {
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
    row.keySlot = std::uint32_t(data.lines.size());
    if (entered) {
        row.countedAs = std::make_unique<CountedAs>(
            CountedAs{values[Line::Amount], values[Line::ForeignAmount], values[Line::Quantity],
                      std::int32_t(values[Line::Date]), std::int32_t(values[Line::Class])});
    }
    KeptLine& kept = data.lines.emplace_back();
    std::copy_n(values.numbers.begin(), kNumberColumns, kept.numbers.begin());
    kept.originalAmount = entered ? Cents(entered->originalAmount) : values[Line::Amount];
    SetPlace(kept, data.criteria, line);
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

// What is read of lines at once; the rest is read when somebody looks at it.
struct Wanted {
    std::uint8_t parts;
    bool extras;
};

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

// The lines of several rows, one after the other.
class WindowReader {
public:
    WindowReader(TxListData& itsData, RowWindow& itsWindow) : data(itsData), window(itsWindow) {
        const std::size_t first = std::size_t(window.number) * kWindowRows;
        rows =
            std::span(data.rows).subspan(first, std::min<std::size_t>(kWindowRows, data.rows.size() - first));
        window.lines.resize(rows.size());
        window.extras.resize(rows.size());
    }

    void Read(Wanted wanted) {
        if (data.linesHold) {
            TakeKept();
            wanted.parts &= std::uint8_t(~LineReader::Numbers);
        } else {
            wanted.parts |= LineReader::Numbers;
        }
        if (wanted.parts) ReadParts(wanted.parts);
        if (wanted.extras) ReadExtras();
        for (std::size_t i = 0; i < rows.size(); ++i)
            LineReader::SetShownName(window.lines[i], data.names.ShownName(window.lines[i]));
    }

private:
    void TakeKept() {
        for (std::size_t i = 0; i < rows.size(); ++i) {
            const journal::KeptLine& kept = data.lines[rows[i].keySlot];
            LineReader::SetNumbers(window.lines[i], kept.numbers);
            window.extras[i] = {journal::Money(kept.originalAmount)};
            if (rows[i].countedAs) LineReader::SetCashBasis(window.lines[i]);
        }
    }

    // By line id; a basis may count one line in several rows.
    using Place = std::pair<std::uint32_t, std::size_t>;

    void ReadParts(std::uint8_t parts) {
        std::vector<Place> places;
        for (std::size_t i = 0; i < rows.size(); ++i) places.emplace_back(rows[i].TargetRecNum, i);
        std::ranges::sort(places);
        const LineReader reader(parts);
        const std::string sql = "SELECT l.id, " + reader.Columns() + " FROM line l" + reader.Joins() +
                                " WHERE l.id IN (SELECT value FROM json_each(?)) ORDER BY l.id";
        DBMgr::Statement read(sql.c_str());
        read.BindIds(1, Ids());
        auto place = places.begin();
        while (read.Step()) {
            const auto id = std::uint32_t(read.Int(0));
            for (; place != places.end() && place->first < id; ++place) SetGone(place->second);
            for (; place != places.end() && place->first == id; ++place) Take(reader, read, place->second);
        }
        for (; place != places.end(); ++place) SetGone(place->second);
    }

    void Take(const LineReader& reader, const DBMgr::Statement& read, std::size_t i) {
        reader.Take(read, window.lines[i], 1);
        if (data.linesHold) return;
        window.extras[i] = {window.lines[i].GetAmount()};
        if (rows[i].countedAs) CountAs(window.lines[i], *rows[i].countedAs);
    }

    void SetGone(std::size_t i) {
        window.lines[i] = GoneLine(rows[i]);
        window.extras[i] = {window.lines[i].GetAmount()};
    }

    void ReadExtras() {
        const auto extras = journal::ReadExtras(Ids());
        for (std::size_t i = 0; i < rows.size(); ++i) {
            if (!window.lines[i].GetIsDeleted())
                LineReader::SetExtras(window.lines[i], extras.at(rows[i].TargetRecNum));
        }
    }

    std::vector<std::uint32_t> Ids() const {
        std::vector<std::uint32_t> ids;
        for (const ItemInTxListTag& row : rows) ids.push_back(row.TargetRecNum);
        return ids;
    }

    TxListData& data;
    RowWindow& window;
    std::span<const ItemInTxListTag> rows;
};

void ReadWindow(TxListData& data, std::uint32_t number, Wanted wanted, RowWindow& window) {
    window.number = number;
    WindowReader(data, window).Read(wanted);
    if (!IsSortedByItem(data.criteria)) return;
    if (data.itemStates.empty()) ReadItemStates(data);
    for (std::size_t i = 0; i < window.lines.size(); ++i)
        LineReader::SetItemState(window.lines[i], data.itemStates[std::size_t(number) * kWindowRows + i]);
}

const RowWindow& WindowOf(TxListData& data, std::uint32_t position) {
    const std::uint32_t number = position / kWindowRows;
    const auto found = std::find_if(data.windows.begin(), data.windows.end(),
                                    [&](const RowWindow& window) { return window.number == number; });
    if (found == data.windows.begin() && found != data.windows.end()) return *found;
    RowWindow window;
    if (found != data.windows.end()) {
        window = std::move(*found);
        data.windows.erase(found);
    } else {
        if (data.windows.size() == kKeptWindows) {  // its lines are used again
            window = std::move(data.windows.back());
            data.windows.pop_back();
        }
        const FetchNeeds needs = data.criteria.TargetNeeds | data.criteria.ListNeeds;
        data.shownParts |= journal::PartsOf(needs) | LineReader::TakeMissed();
        const bool extras = journal::ExtrasOf(data.criteria.TargetNeeds) != journal::Extras::None;
        ReadWindow(data, number, {data.shownParts, extras}, window);
    }
    data.windows.push_front(std::move(window));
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
    RowWindow window;
    for (std::uint32_t first = 0; first < list.Count(); first += kWindowRows) {
        ReadWindow(list.Data(), first / kWindowRows, wanted, window);
        LineReader::TakeMissed();
        for (std::uint32_t i = 0; i < window.lines.size(); ++i) {
            TargType& line = window.lines[i];
            TellBeforeRead(list, first + i, line);
            if (!proc(first + i, list.GetItem(first + i), refCon, emptyName, line)) return false;
            wanted.extras |= !line.GetIsDeleted() && LineReader::HasExtras(line);
        }
        wanted.parts |= LineReader::TakeMissed();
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
