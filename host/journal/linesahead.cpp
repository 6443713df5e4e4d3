#include "host/journal/internal/linesahead.h"

#include "host/journal/internal/connection.h"

namespace journal {
namespace {

bool IsUnchangedSince(std::int64_t version) {
    return DBMgr::Current() && DBMgr::Current()->sideReaders->FileVersion() == version;
}

bool ReadParts(const std::shared_ptr<DBMgr::Connection>& file, std::uint8_t parts,
               std::span<TargType> lines) {
    if (parts == 0) return true;
    std::vector<std::uint32_t> ids;
    std::vector<std::pair<std::uint32_t, TargType*>> places;  // a basis may count one line in several rows
    for (TargType& line : lines) {
        ids.push_back(line.GetThisTarg());
        places.emplace_back(line.GetThisTarg(), &line);
    }
    std::ranges::sort(places);
    const LineReader reader(parts);
    const std::string sql = "SELECT l.id, " + reader.Columns() + " FROM line l" + reader.Joins() +
                            " WHERE l.id IN (SELECT value FROM json_each(?)) ORDER BY l.id";
    DBMgr::Statement read(file, sql, ids);
    auto place = places.begin();
    while (read.Step()) {
        const auto id = std::uint32_t(read.Int(0));
        for (; place != places.end() && place->first < id; ++place) LineReader::SetGone(*place->second);
        for (; place != places.end() && place->first == id; ++place) reader.Take(read, *place->second, 1);
    }
    if (read.Failed()) return false;
    for (; place != places.end(); ++place) LineReader::SetGone(*place->second);
    return true;
}

}  // namespace

bool ReadWanted(const std::shared_ptr<DBMgr::Connection>& file, Wanted wanted, std::span<TargType> lines) {
    return ReadParts(file, wanted.parts, lines) && ReadExtras(file, wanted.extras, lines);
}

void LinesAhead::Ask(RowWindow&& window, Wanted wanted) {
    const std::shared_ptr<DBMgr::Connection>& main = DBMgr::Current();
    const std::optional<std::int64_t> version = main ? main->sideReaders->FileVersion() : std::nullopt;
    if (!version || (main->readDepth > 0 && main->versionAtBegin != version)) return;
    const std::uint32_t number = window.number;
    auto read = [readers = main->sideReaders, wanted, asked = std::move(window)]() mutable {
        const bool done =
            readers->Read([&](const auto& file) { return ReadWanted(file, wanted, asked.lines); });
        return done ? std::optional(std::move(asked)) : std::nullopt;
    };
    try {
        blocks.push_back({number, *version, std::async(std::launch::async, std::move(read))});
    } catch (const std::system_error&) {
        // No thread: the block is read when it is wanted.
    }
}

bool LinesAhead::IsAsked(std::uint32_t number) const {
    return std::ranges::any_of(blocks, [&](const Block& block) { return block.number == number; });
}

bool LinesAhead::Take(std::uint32_t number, RowWindow& window) {
    bool taken = false;
    for (auto block = blocks.begin(); block != blocks.end();) {
        if (block->number > number && block->number <= number + kMost) {
            ++block;
            continue;
        }
        std::optional<RowWindow> read = block->window.get();
        if (block->number == number && read && IsUnchangedSince(block->fileVersion)) {
            window = std::move(*read);
            taken = true;
        }
        block = blocks.erase(block);
    }
    return taken;
}

}  // namespace journal
