// What a line's unit cost: a piece, a dozen or a carton.
#pragma once
#include "host/journal/transaction.h"

// The line's price for so much of its item. With a unit that is not valid, for one of its base unit. May be
// marked as a percentage.
BalType PriceIn(const TargType& line, const CUnit& unit);
