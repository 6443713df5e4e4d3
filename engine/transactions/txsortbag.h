// The sort bag of a transaction report: in which order its lines stand.
//
// The report asks for the bag of its kind, tells it the report and the columns to sort by, and hands it to
// the host's transaction list.
#pragma once
#include "engine/report/rptdef.h"
#include "host/criteria/sortbags.h"

enum class TxSortBagKind { Plain, Journal, PayChanges, Inventory };

class TxReportSortBag : public CTxSortBag {
public:
    virtual void SetReport(ReportDefTag* report) = 0;
    // By a key as the transaction criteria hold it. Stock reports have columns of their own.
    virtual void AddSort(const TxSortKey& by, bool descending) = 0;
    // By a fixed or a custom-field key.
    virtual void AddColumnSort(int keyKind, int field, bool descending) = 0;
};

std::unique_ptr<TxReportSortBag> MakeTxSortBag(TxSortBagKind kind);  // null: the list keeps its own order
