// One pass over the company file for a transaction list: one statement, narrowed by one index, its lines
// tested in memory.
#pragma once
#include "host/journal/internal/conditions.h"
#include "host/journal/internal/folding.h"
#include "host/journal/internal/linereader.h"
#include "host/journal/txfilters.h"

namespace journal {

// What a pass reads.
struct Reading {
    const TCritType& criteria;
    const Conditions& conditions;
    std::uint8_t parts;  // of LineReader
    std::optional<Folding> folded = {};
    bool grouped = false;                    // the lines of a transaction arrive together
    Extras extras = Extras::None;            // what of them arrives with the lines
    const EdListCritSet* classes = nullptr;  // tested on the lines that a basis filter made
};

// Hands the lines that meet the conditions, and the further SQL condition (may be ""), to the sink, each on
// its own date. False: the file could not be read.
bool ReadSelected(const Reading& reading, const char* condition, const LineSink& sink);

// The same for shares of settled documents, each on the date of the settlement.
bool ReadSelectedShares(const Reading& reading, const char* condition, const LineSink& sink);

// Range of a date condition, as yyyymmdd; open ends are 0 and 99991231.
struct DateSpan {
    std::int64_t from = 0, to = 99991231;
};
DateSpan DatesOf(const Conditions& conditions);

}  // namespace journal
