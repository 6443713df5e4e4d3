// What a report keeps with the rows of its list, beside their running balances.
#pragma once
#include "host/journal/txlist.h"

// ItemInTxListTag::RollupFlags: the row stands for several lines, and what they do not agree in.
enum RollupFlag : std::uint8_t {
    kRolledUp = 0x1,
    kNamesDiffer = 0x2,
    kMemosDiffer = 0x4,
    kClassesDiffer = 0x8,
    kSitesDiffer = 0x10
};

struct RptRowData : TxRowData {
    BalType originalAmount;  // of all lines that were rolled up
    // Links as they were when the list was made: dated open balances are worked out from them.
    std::shared_ptr<const LinkListTag> targLinks;
    std::shared_ptr<const LTransListTag> transLinks;
    bool linksSet = false;
    DateType32 paidDate;
    int daysToPay = 0;
};

// Null: the row has none, or belongs to the company's own inventory reports.
inline const RptRowData* RowData(const ItemInTxListTag* row) {
    return row ? dynamic_cast<const RptRowData*>(row->data.get()) : nullptr;
}
inline RptRowData& MakeRowData(ItemInTxListTag& row) {
    if (!row.data) row.data = std::make_unique<RptRowData>();
    return static_cast<RptRowData&>(*row.data);
}
