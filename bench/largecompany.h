// The company that the speed of reports is measured on.
#pragma once
#include "host/foundation/status.h"

// Makes the company file: a wholesaler with 200 customers, 40 items and 30 kinds of expenses, and at least a
// million transaction lines in 2023 and 2024.
Util::Status CreateLargeCompany(const Util::TString& path);
