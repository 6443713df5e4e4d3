// What somebody who reads a long list on and on wants of its lines, all of it read at once and in the order
// of the file. To look the lines up in the order of the list, which goes by account, item or name, takes
// several times as long: each of them lies on another page.
//
// Other threads read them, and nobody waits for that: until all are there, who reads on looks his lines up.
#pragma once
#include <atomic>
#include <future>

#include "host/journal/internal/txlistdata.h"

namespace journal {

class PackedLines {
public:
    // Begins to read. Of extras nothing is kept here, and the numbers are those of the list.
    PackedLines(const TxListData& list, std::uint8_t itsParts);
    ~PackedLines();
    PackedLines(const PackedLines&) = delete;
    PackedLines& operator=(const PackedLines&) = delete;

    // True: there is nothing to gain from reading these parts anew, even if they could not be read.
    bool Covers(std::uint8_t wanted) const { return (wanted & ~parts) == 0; }

    // False: they are not read yet, could not be, or the file has changed since.
    bool IsGood();

    // Adds the parts to the row's line; one that is gone is marked so.
    void Take(const ItemInTxListTag& row, TargType& line) const;

private:
    struct Place {
        std::uint32_t line, transaction;
        std::uint32_t slot;  // ItemInTxListTag::keySlot
    };
    struct Block {  // of lines that follow each other in the file, and their transactions
        std::uint32_t firstLine;
        std::span<const Place> places;  // until they are read
        std::string bytes;
    };
    static std::vector<Place> PlacesOf(const TxListData& list);
    void BeginReading();
    bool ReadShare(const std::shared_ptr<DBMgr::Connection>& file, std::size_t first);
    bool ReadBlock(const std::shared_ptr<DBMgr::Connection>& file, Block& block);

    const std::uint8_t parts;
    const LineReader lineReader, headerReader;  // of the parts that each line has, and each transaction
    const int lineColumns, headerColumns;
    std::vector<Block> blocks;
    std::vector<std::uint32_t> starts;  // of the lines in their block, by slot; 0: it is gone
    std::optional<std::int64_t> fileVersion;

    std::vector<Place> inFileOrder;  // until they are read
    std::vector<std::future<bool>> readings;
    std::atomic<bool> isGivenUp = false;
    bool isRead = false;
};

}  // namespace journal
