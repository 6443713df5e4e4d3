// The currency of an account's row in the report of unrealized gains and losses.
#pragma once
#include "engine/axes/rptaxis.h"

struct UnrealGLCustomData : NodeCustomData {
    int currency = 0;  // 0: several
};

inline void SetRowCurrency(NodeTAG& row, int currency) {
    if (auto* known = dynamic_cast<UnrealGLCustomData*>(row.value.pCustom.get())) {
        if (known->currency != currency) known->currency = 0;
        return;
    }
    auto data = std::make_shared<UnrealGLCustomData>();
    data->currency = currency;
    row.value.pCustom = std::move(data);
}
