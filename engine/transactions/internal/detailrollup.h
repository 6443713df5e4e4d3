// Condensed detail: lines that say the same for the reader share one row of the list while it is made.
#pragma once
#include "engine/report/rptdef.h"
#include "host/journal/txlist.h"

// True: the report shows such rows.
bool IsCondensed(const ReportDefTag* report);

// Rolls lines up as long as it lives; the list procedure tells `RememberRow` which lines got a row. One list
// is made at a time.
class DetailRollup {
public:
    DetailRollup(const ReportDefTag* report, TCritType* criteria, TxListProc reportFilter);
    ~DetailRollup();
    DetailRollup(const DetailRollup&) = delete;
    DetailRollup& operator=(const DetailRollup&) = delete;
    static void RememberRow(const TxListChange& read);
};

// Takes the place of the report's own filter, which it asks first, while a DetailRollup lives.
std::int64_t RollupClientFilterProc(TxListTag& list, TxListProcMsgTag message, TxListChange& change);
