// Puts a freshly written sheet into an existing workbook.
#pragma once
#include "host/output/internal/exporttarget.h"

// Takes the only sheet of the workbook `made`, which is removed, into the options' file: as a new sheet of
// its name, or in place of the one that the options name. Everything else in the file stays byte for byte.
// Answers why it cannot be done, and then the file is as it was; empty: done.
Util::TString UpdateWorkbook(const ExportOptions& options, const Util::TString& made);

// Names of the sheets in their order; empty when the file is no workbook.
std::vector<Util::TString> SheetNames(const Util::TString& path);

// The custom property that a written workbook carries; empty: none.
Util::TString ExportIdOf(const Util::TString& path);
