// Puts a freshly written sheet into an existing workbook.
#pragma once
#include "host/output/internal/exporttarget.h"

struct WrittenSheet {
    Util::TString workbookId, sheetName;
};

// Takes the only sheet of the workbook `made`, which is removed, into the options' file: as a new sheet of
// its name, or in place of the one that the options name. Everything else in the file stays, save for the
// results of formulas, which are left to be computed from the new figures.
// Answers why it cannot be done, and then the file is as it was; empty: done, and `place` says where it is.
Util::TString UpdateWorkbook(const ExportOptions& options, const Util::TString& made, WrittenSheet& place);

// Names of the sheets in their order; empty when the file is no workbook.
std::vector<Util::TString> SheetNames(const Util::TString& path);

// Whether the workbook counts its days from 1904, as those from older Macs do, and not from 1900.
bool HasDaysFrom1904(const Util::TString& path);

// The id that a written workbook carries; empty: none.
Util::TString ExportIdOf(const Util::TString& path);
