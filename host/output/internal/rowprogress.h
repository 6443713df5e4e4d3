// Progress of a file that is being written.
#pragma once
#include "host/foundation/progress.h"

// Counts the rows for whoever shows how far the file has come.
template <class Writer>
class CountingRows : public Writer {
public:
    bool AfterSummaryRow(std::int32_t, bool inBody) override { return !inBody || Percent(1, false); }
    bool AfterTxRow(std::int32_t, std::int32_t) override { return Percent(1, false); }
};
