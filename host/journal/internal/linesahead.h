// Reads lines with their extras (amounts applied, serial numbers, custom fields) while those before them are
// looked at: each block on a thread of its own. Without extras, PackedLines has them. A block counts only
// when it shows the same state of the books as the report that waits for it.
#pragma once
#include <future>

#include "host/journal/internal/sidereaders.h"
#include "host/journal/internal/txlistdata.h"

namespace journal {

// Adds what is wanted to lines that know their ids; lines that are gone are marked so. False: the file could
// not be read.
[[nodiscard]] bool ReadWanted(const std::shared_ptr<DBMgr::Connection>& file, Wanted wanted,
                              std::span<TargType> lines);

class LinesAhead {
public:
    static constexpr std::uint32_t kMost = DBMgr::SideReaders::kForOneList;

    void Ask(RowWindow&& window, Wanted wanted);
    bool IsAsked(std::uint32_t number) const;
    // False: it was not asked for, could not be read, or the file has changed since. Blocks that are not
    // among the next ones go.
    bool Take(std::uint32_t number, RowWindow& window);

private:
    struct Block {
        std::uint32_t number;
        std::int64_t fileVersion;  // before it, and before the reading that it belongs to
        std::future<std::optional<RowWindow>> window;
    };
    std::vector<Block> blocks;
};

}  // namespace journal
