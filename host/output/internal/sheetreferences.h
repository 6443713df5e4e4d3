// What reads a report's sheet from elsewhere in its workbook: formulas on other sheets, names, charts. They
// name cells by their place, and in next month's report the same totals have other places.
#pragma once
#include "host/output/internal/zippackage.h"

struct TitledSheet {
    const ZipPackage& book;
    std::string part;
    int firstTitles = 0, lastTitles = 0;  // the rows with the titles of its columns, from 1; 0: unknown
};

// Leads what reads the sheet of that name to where the rows and columns with the same titles stand now. A
// reference to one that is gone becomes "#REF!", as if its user had deleted it.
void FollowTitles(ZipPackage& book, const Util::TString& sheet, const TitledSheet& before,
                  const TitledSheet& now);
