// A long row of values most of which are blank: only the others take memory, with a few of their neighbours.
//
// Blank values need not all be alike. They may repeat in steps, as the cells of a report do whose columns
// stand in equal groups.
#pragma once
#include <array>
#include <cstdint>
#include <deque>
#include <vector>

#include "host/foundation/memory.h"

namespace Util {

// Where memory runs out, it throws std::bad_alloc.
template <class T>
class SparseArray {
public:
    SparseArray() = default;
    explicit SparseArray(std::size_t size, const T& blank = T()) : blanks(1, blank) { resize(size); }

    std::size_t size() const { return count; }
    bool empty() const { return count == 0; }
    void clear() { *this = SparseArray(); }
    void resize(std::size_t size) {
        const std::size_t needed = (size + kBlock - 1) / kBlock;
        if (needed > blockOf.size()) RequireMemory((needed - blockOf.size()) * sizeof(std::uint32_t));
        blockOf.resize(needed);
        count = size;
    }
    void emplace_back() { resize(count + 1); }

    bool IsBlank(std::size_t at) const { return blockOf[at / kBlock] == 0; }
    const T& operator[](std::size_t at) const {
        const std::uint32_t block = blockOf[at / kBlock];
        return block == 0 ? BlankAt(at) : blocks[block - 1][at % kBlock];
    }
    const T& BlankAt(std::size_t at) const { return blanks[at % blanks.size()]; }
    // For writing: the value is no longer blank. Reading is for constant arrays.
    T& operator[](std::size_t at) {
        std::uint32_t& block = blockOf[at / kBlock];
        if (block == 0) block = NewBlock(at - at % kBlock);
        return blocks[block - 1][at % kBlock];
    }

    // Every `step`th value from `first` on, whether blank or not.
    template <class Change>
    void ChangeEach(std::size_t first, std::size_t step, Change change) {
        ChangeBlanks(first, step, change);
        for (std::size_t i = 0; i < blockOf.size(); ++i) {
            if (blockOf[i] == 0) continue;
            Block& block = blocks[blockOf[i] - 1];
            const std::size_t start = i * kBlock % step;  // of the block, in its step
            for (std::size_t at = (first + step - start) % step; at < kBlock; at += step) change(block[at]);
        }
    }
    template <class Change>
    void ChangeBlanks(std::size_t first, std::size_t step, Change change) {
        const std::size_t known = blanks.size();
        if (known % step != 0)
            for (std::size_t i = known; i < known * step; ++i) blanks.push_back(T(blanks[i % known]));
        for (std::size_t i = first; i < blanks.size(); i += step) change(blanks[i]);
    }

private:
    static constexpr std::size_t kBlock = 4;
    using Block = std::array<T, kBlock>;

    std::uint32_t NewBlock(std::size_t start) {
        constexpr std::size_t kBetweenChecks = 1 << 16;
        if (!blocks.empty() && blocks.size() % kBetweenChecks == 0)
            RequireMemory(kBetweenChecks * sizeof(Block));
        Block& block = blocks.emplace_back();
        for (std::size_t i = 0; i < kBlock; ++i) block[i] = blanks[(start + i) % blanks.size()];
        return std::uint32_t(blocks.size());
    }

    std::size_t count = 0;
    std::vector<std::uint32_t> blockOf;  // from 1; 0: all of its values are blank
    std::deque<Block> blocks;            // references to values last
    std::vector<T> blanks = std::vector<T>(1);
};

}  // namespace Util
