// The sample company: a small shop with a customer who pays and a vendor who is paid every month.
#pragma once

#include "host/foundation/status.h"

// Makes the company file and fills it from January of last year up to today. `scale` repeats every
// transaction so many times, for trying large companies. An existing file is refused.
Util::Status CreateSampleCompany(const Util::TString& path, int scale = 1);
