// Which comparison columns a summary report has: those that the user asked for, and those that they are
// calculated from. The latter are filled like the others, but not shown.
#pragma once
#include "engine/report/rptdef.h"

CompareColTag WithOperandColumns(CompareColTag wanted);

// Orders have no costs yet. Where they count, these columns hold what was posted, for costs and margins to
// compare with; nobody sees them.
inline constexpr AxisNodeTag kPostedAmountNode{627}, kPostedQuantityNode{628};
