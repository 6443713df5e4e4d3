// What the host may learn about the use of memorized reports without opening a window.
#pragma once
#include "engine/manager/creation.h"
#include "storage/memorized/rptmem.h"

// rpt::kNoReportType: the record cannot be read.
StandardReportType DTMGetMemRptEnum(std::int64_t record, int size);

// Generates the report out of sight and answers the company's name, the titles of the shown columns, and that
// of the column it is sorted by (unchanged: none). Null: it cannot be made; a buffer never gives a report.
OwnedReport DTMMemorizedCustomRptFilters(int record, int size, const TString& name, TString& companyName,
                                         std::vector<TString>& columnTitles, TString& sortedBy,
                                         const DateCritTag* dates, FlagSet<StdRptFlag> flags, bool fromBuffer,
                                         const Bytes* buffer);

// Keeps the present time in the company file as that of the last memorizing. Failures are only logged.
void StoreTimeStampOfMemorizedReportsUsed();
