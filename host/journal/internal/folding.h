// Folded lines: whoever only adds lines up gets those that differ in nothing he looks at as one sum.
#pragma once
#include "host/journal/internal/linereader.h"
#include "host/journal/txlist.h"

namespace journal {

// What is known of a folded line besides its amount.
struct Folding {
    std::vector<Line> by;  // tells the sums apart; in the order of the index of sums, as far as that goes
    std::vector<Trans> byHeader;  // likewise, of their transactions
    bool quantities = false;      // are added up, too

    bool IsInIndexOfSums() const;  // all that is read
};

// None: somebody who reads or selects lines so could tell a sum from its lines.
std::optional<Folding> FoldingFor(const TCritType& criteria, std::span<const TxCondition> conditions);

// Adds up lines, or sums of them, and hands on the sums: each at once, or in a few parts when there are many.
class LineSums {
public:
    // The sink gets the same line again and again. Where the date does not tell the sums apart, all have
    // `day`.
    LineSums(const Folding& folding, std::int64_t day, std::function<void(TargType& line)> sink);

    // A row has the columns of the folding, first those of lines, the amount and, where they are wanted, the
    // quantity and kOfQuantity.
    void Add(const DBMgr::Statement& row);
    static constexpr const char* kOfQuantity = ", l.unit_price, l.price_is_percent, l.unit_id";

    void HandOn();  // what was not yet

private:
    using Key = std::array<std::int32_t, 11>;  // the values of Folding::by and byHeader
    struct Hash {
        std::size_t operator()(const Key& key) const;
    };
    struct Sum {
        std::int64_t amount = kBlank, quantity = kBlank;
    };
    const Folding& folding;
    const std::function<void(TargType&)> sink;
    std::unordered_map<Key, Sum, Hash> sums;
    TargType line;
};

}  // namespace journal
