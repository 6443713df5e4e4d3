// Which sheets of spreadsheets the program has written, and from which memorized report, kept in the company
// file, so that a sheet can be written anew from its own report. The record is empty for a report that cannot
// be memorized.
#pragma once
#include "host/output/internal/workbookupdate.h"

// Failing to keep it is logged and fails nothing else.
void RememberExport(const WrittenSheet& place, const std::vector<std::byte>& record);
// False: the program has not written the sheet.
bool FindExport(const Util::TString& workbookId, const Util::TString& sheetName,
                std::vector<std::byte>& record);

// The sheet that a new export of this report is likely to replace: one that shows it, else one with its
// title. -1: there is none.
int SheetOfReport(const Util::TString& workbookId, const std::vector<Util::TString>& sheets,
                  std::int32_t reportType, const Util::TString& title);
