// The words and figures of printed cells.
#pragma once
#include "host/output/printservice.h"

struct PrintFormats {
    std::uint32_t options = 0;  // PrintOption bits of the job
    PR_INTNL_FMT_TYPE international;
};

// As it stands on paper; empty for an empty cell.
Util::TString PrintedText(const PrintValue& value, const PrintCell& cell, const PrintFormats& formats);

// Adds it as spreadsheets of this user read it: numbers without grouping and with a minus in front.
void AddPlainText(std::string& text, const PrintValue& value, const PrintCell& cell,
                  const PrintFormats& formats);

// The amount of a cell that holds one.
const BalType* AmountOf(const PrintValue& value);
