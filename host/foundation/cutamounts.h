// Quotients and products that are rounded where they are shown.
//
// An amount has five places, most are shown with one or two. Rounded twice, a share of 1.44999 % would first
// become 1.45 and then 1.5. Cut at the fifth place it stays below the half.
#pragma once
#include "host/foundation/amounts.h"

BalType BalScaleCut(const BalType& a, std::int64_t n, const BalType& b);  // BalScale: a x n / b
BalType BalMultiplyCut(const BalType& a, const BalType& b);
BalType BalDivideCut(const BalType& a, const BalType& b);
