// Folded lines: whoever only adds lines up gets those that differ in nothing he looks at as one sum.
#pragma once
#include "host/journal/internal/linereader.h"
#include "host/journal/txlist.h"

namespace journal {

using ClassParts = std::map<std::int32_t, std::int64_t>;  // cents by class, 0 = none

// How an amount with which a line counts is shared out over classes; holds until the next is asked for. Null:
// all of it is of the line's class. settledBy: of a share that counts on a cash basis, else 0.
using ClassDivision =
    std::function<const ClassParts*(std::uint32_t line, std::uint32_t settledBy, std::int64_t amount)>;

// What is known of a folded line besides its amount.
struct Folding {
    std::vector<Line> by;  // tells the sums apart; in the order of the index of sums, as far as that goes
    std::vector<Trans> byHeader;  // likewise, of their transactions
    bool quantities = false;      // are added up, too
    ClassDivision divide = {};  // before amounts are added up, by class and without quantities; may be empty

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
    // quantity and kOfQuantity, or the line and who settled it.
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
    bool AddDivided(const DBMgr::Statement& row, int col, Key key);
    const Folding& folding;
    const std::function<void(TargType&)> sink;
    std::unordered_map<Key, Sum, Hash> sums;
    TargType line;
};

}  // namespace journal
