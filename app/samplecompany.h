// The sample company, with something for every report: a garden shop in its third year.
//
// Customers with jobs, two classes, sales reps, sales tax, stock, estimates and orders, part payments,
// credits, a euro account, reconciled statements, budgets, a forecast and a closing date. Its books begin in
// January of the year before last and end today.
#pragma once

#include "host/foundation/status.h"

// Makes the company file. `scale` repeats the business of every month so many times, for trying large
// companies. An existing file is refused.
Util::Status CreateSampleCompany(const Util::TString& path, int scale = 1);

// Writes the same into the open company file, which is empty; for FillCompany.
void WriteSampleCompany(int scale = 1);
