// The company that the speed of stock and list reports is measured on.
#pragma once
#include "host/foundation/status.h"

// Makes the company file: 20,000 stocked items, 20,000 customers, 20,000 vendors, and a million transaction
// lines in 2024.
Util::Status CreateStockCompany(const Util::TString& path);
