// Which comparison columns a summary report has: those that the user asked for, and those that they are
// calculated from. The latter are filled like the others, but not shown.
#pragma once
#include "engine/report/rptdef.h"

CompareColTag WithOperandColumns(CompareColTag wanted);
