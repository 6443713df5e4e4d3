#include "host/journal/internal/packedlines.h"

#include "host/journal/internal/packedrow.h"
#include "host/journal/internal/sidereaders.h"

namespace journal {
namespace {

using File = std::shared_ptr<DBMgr::Connection>;

constexpr std::size_t kThreads = DBMgr::SideReaders::kForOneList;
constexpr std::uint8_t kOfTransaction = LineReader::Header | LineReader::Title | LineReader::Source;

// Behind the id, which is the row's first column.
void Pack(const DBMgr::Statement& row, std::string_view kinds, std::string& bytes) {
    RowPacker packer(bytes);
    int col = 1;
    for (const char kind : kinds) {
        const std::string_view text = kind == 't' ? row.View(col) : std::string_view();
        if (!text.empty())
            packer.Add(text);
        else if (kind == 't' || row.IsNull(col))
            packer.AddNull();
        else if (kind == 'r')
            packer.Add(row.Real(col));
        else
            packer.Add(row.Int(col));
        ++col;
    }
}

std::string SelectOf(const char* id, const LineReader& reader, const std::string& from) {
    const std::string columns = reader.Columns();
    return std::string("SELECT ") + id + (columns.empty() ? "" : ", ") + columns + " FROM " + from;
}

}  // namespace

PackedLines::PackedLines(const TxListData& list, std::uint8_t itsParts)
    : parts(itsParts),
      lineReader(std::uint8_t(parts & ~kOfTransaction)),
      headerReader(std::uint8_t(parts & kOfTransaction)),
      lineColumns(lineReader.ColumnCount()),
      headerColumns(headerReader.ColumnCount()),
      starts(list.lines.size()) {
    const File& main = DBMgr::Current();
    fileVersion = main->sideReaders->FileVersion();
    if (!fileVersion || (main->readDepth > 0 && main->versionAtBegin != fileVersion)) return;
    inFileOrder = PlacesOf(list);
    BeginReading();
}

PackedLines::~PackedLines() {
    isGivenUp = true;
    for (const std::future<bool>& reading : readings) reading.wait();
}

bool PackedLines::IsGood() {
    using namespace std::chrono_literals;
    const auto isOver = [](const std::future<bool>& each) {
        return each.wait_for(0s) == std::future_status::ready;
    };
    if (!readings.empty() && std::ranges::all_of(readings, isOver)) {
        isRead = !isGivenUp && std::ranges::all_of(readings, &std::future<bool>::get);
        readings.clear();
        inFileOrder = {};
    }
    return isRead && DBMgr::Current() && DBMgr::Current()->sideReaders->FileVersion() == fileVersion;
}

// In the order of the file. Mostly the list has read its lines in it.
std::vector<PackedLines::Place> PackedLines::PlacesOf(const TxListData& list) {
    std::vector<Place> places(list.lines.size());
    for (const ItemInTxListTag& row : list.rows)
        places[row.keySlot] = {row.TargetRecNum, row.TransactionId, row.keySlot};
    std::erase_if(places, [](const Place& place) { return place.line == 0; });
    if (!std::ranges::is_sorted(places, {}, &Place::line)) std::ranges::sort(places, {}, &Place::line);
    return places;
}

void PackedLines::BeginReading() {
    constexpr std::size_t kTogether = 4096;
    std::span<const Place> left = inFileOrder;
    while (!left.empty()) {
        std::size_t count = std::min(left.size(), kTogether);
        while (count < left.size() && left[count].line == left[count - 1].line) ++count;  // rows of one line
        blocks.push_back({left.front().line, left.first(count), {}});
        // Here, because what a thread itself takes for long is not given back to the system.
        blocks.back().bytes.reserve(count * std::size_t(8 + 3 * (lineColumns + headerColumns)));
        left = left.subspan(count);
    }
    try {
        for (std::size_t first = 0; first < std::min(kThreads, blocks.size()); ++first) {
            const auto share = [this, first, readers = DBMgr::Current()->sideReaders] {
                return readers->Read([&](const File& file) { return ReadShare(file, first); });
            };
            readings.push_back(std::async(std::launch::async, share));
        }
    } catch (const std::system_error&) {
        isGivenUp = true;  // no thread
    }
}

// Each thread takes every so many blocks, so that all of them are busy to the end.
bool PackedLines::ReadShare(const File& file, std::size_t first) {
    for (std::size_t i = first; i < blocks.size(); i += kThreads)
        if (isGivenUp || !ReadBlock(file, blocks[i])) return false;
    return true;
}

bool PackedLines::ReadBlock(const File& file, Block& block) {
    const std::span<const Place> places = block.places;
    std::string& bytes = block.bytes;
    const std::vector<std::uint32_t> lines = DistinctIds(places, &Place::line);
    const std::vector<std::uint32_t> transactions = DistinctIds(places, &Place::transaction);
    const auto indexOf = [&](std::uint32_t transaction) {
        return std::size_t(std::ranges::lower_bound(transactions, transaction) - transactions.begin());
    };
    bytes += '\0';  // nothing starts at 0

    std::vector<std::uint32_t> headers(transactions.size());
    if (headerColumns > 0) {
        std::string from = "trans t";
        if (parts & LineReader::Source)
            from += " LEFT JOIN line s ON s.trans_id = t.id AND s.line_no = 0 AND s.kind = 0";
        const auto take = [&, kinds = headerReader.Kinds()](std::uint32_t id, const DBMgr::Statement& row) {
            headers[indexOf(id)] = std::uint32_t(bytes.size());
            Pack(row, kinds, bytes);
        };
        if (!ReadByIds(file, SelectOf("t.id", headerReader, from), "t.id", transactions, take)) return false;
    }

    auto place = places.begin();
    const auto take = [&, kinds = lineReader.Kinds()](std::uint32_t id, const DBMgr::Statement& row) {
        while (place->line < id) ++place;
        const auto start = std::uint32_t(bytes.size());
        RowPacker(bytes).Add(std::int64_t{headers[indexOf(place->transaction)]});
        Pack(row, kinds, bytes);
        for (; place != places.end() && place->line == id; ++place) starts[place->slot] = start;
    };
    if (!ReadByIds(file, SelectOf("l.id", lineReader, "line l NOT INDEXED"), "l.id", lines, take))
        return false;
    bytes.append(PackedRow::kBytesBehind, '\0');
    return true;
}

void PackedLines::Take(const ItemInTxListTag& row, TargType& line) const {
    const std::uint32_t start = starts[row.keySlot];
    if (start == 0) return LineReader::SetGone(line);
    const auto behind = std::ranges::upper_bound(blocks, row.TargetRecNum, {}, &Block::firstLine);
    const char* bytes = std::prev(behind)->bytes.data();
    const PackedRow ofLine(bytes + start, 1 + lineColumns);
    lineReader.Take(ofLine, line, 1);
    if (const std::int64_t header = ofLine.Int(0))
        headerReader.Take(PackedRow(bytes + header, headerColumns), line);
}

}  // namespace journal
