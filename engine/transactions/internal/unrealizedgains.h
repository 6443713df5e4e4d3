// What a row of the report of unrealized gains and losses holds in other currencies.
#pragma once
#include "engine/axes/rptaxis.h"

struct UnrealGLCustomData : NodeCustomData {
    struct Holding {
        BalType amount = refBalEmptyDollar;
        int lines = 0;
    };
    std::map<int, Holding> holdings;  // by currency

    int Currency() const { return holdings.size() == 1 ? holdings.begin()->first : 0; }  // 0: several
};

inline UnrealGLCustomData& HoldingsOf(NodeTAG& row) {
    auto data = std::dynamic_pointer_cast<UnrealGLCustomData>(row.value.pCustom);
    if (!data) row.value.pCustom = data = std::make_shared<UnrealGLCustomData>();
    return *data;
}
