// The form that assigns accounts to the sections of the cash-flow statement.
#pragma once
#include "host/windows/types.h"

// False: there are too many accounts.
bool DoCFReportAssignAccts(HWND parent);
