// What detail reports know about the line behind a node without reading it again.
#pragma once
#include "engine/axes/rptaxis.h"
#include "host/journal/transtypes.h"

struct RDNodeCache : NodeCustomData {
    BalType amount = refBalEmptyDollar;
    // What of the line applies to the transaction above it; of a prepayment: what is still open.
    BalType paidAmount = refBalEmptyDollar;
    TViewType viewType{};  // Payment: the node is a prepayment
    bool isFirst{};        // of the lines of one linked transaction
    bool negated{};        // its amounts are shown with the other sign
    TString name;          // account of an order or estimate that was prepaid
};

// The cache of a new node.
inline RDNodeCache& MakeCache(NodeTAG& node) {
    auto cache = std::make_shared<RDNodeCache>();
    RDNodeCache& made = *cache;
    node.value.pCustom = std::move(cache);
    return made;
}
inline RDNodeCache* CacheOf(const NodeTAG& node) {
    return dynamic_cast<RDNodeCache*>(node.value.pCustom.get());
}
