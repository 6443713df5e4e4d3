// Reads lines that will soon be wanted while those before them are looked at: each block on a thread and over
// a connection of its own.
#pragma once
#include <future>

#include "host/journal/internal/txlistdata.h"

namespace journal {

// Adds parts to lines that know their ids; lines that are gone are marked so. False: the file could not be
// read.
bool ReadParts(const std::shared_ptr<DBMgr::Connection>& file, std::uint8_t parts, std::span<TargType> lines);

class LinesAhead {
public:
    static constexpr std::uint32_t kMost = 4;  // one by one they take longer than being written

    void Ask(RowWindow&& window, std::uint8_t parts);
    bool IsAsked(std::uint32_t number) const;
    // False: it was not asked for, or could not be read. Blocks that are not among the next ones go.
    bool Take(std::uint32_t number, RowWindow& window);

private:
    struct Block {
        std::uint32_t number;
        std::shared_ptr<DBMgr::Connection> file;
        std::future<std::optional<RowWindow>> window;
    };
    std::shared_ptr<DBMgr::Connection> Connect();

    std::vector<std::shared_ptr<DBMgr::Connection>> idle;
    std::vector<Block> blocks;  // last: a block that is still being read needs its connection
};

}  // namespace journal
