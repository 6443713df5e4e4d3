// Writes transactions. Documents, deletions and marks of reconciliations all come through here, so that
// former versions, derived values and notices can never be forgotten.
#pragma once
#include "host/foundation/status.h"
#include "host/journal/internal/derived.h"

namespace journal {

// One transaction pays, or carries out, part of a line of another.
struct Settlement {
    LinkTypeType type{};
    std::uint32_t openLine = 0;  // the line that is settled
    std::size_t byLine = 0;      // index of the settling line in Entry::lines
    std::int64_t amount = 0;     // with the sign of the settled line
    std::int64_t foreign = kBlank;
    std::int64_t quantity = kBlank;  // of order lines
};

// So many pieces of a line have this serial or lot number.
struct NumberedPieces {
    std::size_t line = 0;  // index in Entry::lines
    Util::TString number;
    std::int64_t quantity = 0;
    DateType32 expires;
};

// What somebody entered: the header, the source line and the detail lines, and what they settle.
struct Entry {
    TransRow header;
    std::vector<LineRow> lines;  // a line with an id keeps it
    std::vector<Settlement> settlements;
    std::vector<NumberedPieces> numbers;  // lines that have none here keep theirs
};

// False: there is no such transaction. Settlements are those that it makes, not those it received.
bool ReadEntry(std::uint32_t transaction, Entry& into);

// Stores a new transaction (id 0) or the next version of one, and fills in the ids. Refused, and nothing
// changed, when the lines do not add up to zero or the file cannot be written.
Util::Status Save(Entry& entry, TActionType action);

// Removes a transaction with its links; its last version stays in the audit tables.
Util::Status Delete(std::uint32_t transaction);

// Keeps the present version of a transaction for the audit trail, before it is changed.
void KeepVersion(const Entry& entry, bool isDeletion, bool closingException);

}  // namespace journal
