// Rows of the company file as bytes, for readings that keep hundreds of thousands of them: most columns of a
// line are empty and take one byte.
#pragma once
#include <bit>
#include <cstring>

#include "host/journal/internal/rows.h"

namespace journal {

// Appends to a row; the order of the calls is that of its columns.
class RowPacker {
public:
    explicit RowPacker(std::string& itsBytes) : bytes(itsBytes) {}
    void AddNull() { bytes += '\0'; }
    void Add(std::int64_t number) {  // in as few bytes as hold it and its sign
        const auto magnitude = std::uint64_t(number < 0 ? ~number : number);
        char column[1 + sizeof number] = {char(std::bit_width(magnitude) / 8 + 1)};
        std::memcpy(column + 1, &number, sizeof number);
        bytes.append(column, 1 + std::size_t(column[0]));
    }
    void Add(double number) { Add(std::bit_cast<std::int64_t>(number)); }
    void Add(std::string_view text);

private:
    std::string& bytes;
};

// A row again, asked like a DBMgr::Statement. It borrows the bytes.
class PackedRow {
public:
    // So many bytes must follow the last row; they are looked at for speed, and count for nothing.
    static constexpr std::size_t kBytesBehind = sizeof(std::int64_t);

    PackedRow(const char* bytes, int columns);

    bool IsNull(int col) const { return cells[std::size_t(col)].isNull; }
    std::int64_t Int(int col) const { return cells[std::size_t(col)].number; }
    double Real(int col) const { return std::bit_cast<double>(Int(col)); }
    Util::TString Text(int col) const {
        const Cell& cell = cells[std::size_t(col)];
        return std::string_view(cell.text, std::size_t(cell.number));
    }

private:
    struct Cell {
        std::int64_t number;  // of a text its length
        const char* text;
        bool isNull;
    };
    // All of a line, behind the place of its transaction; what there is of a transaction is less.
    static constexpr std::size_t kMostColumns = 1 + std::size_t(Line::Count) + std::size_t(LineText::Count);
    std::array<Cell, kMostColumns> cells;
};

}  // namespace journal
