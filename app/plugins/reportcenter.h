// The report center's plug-in: its window, the record of opened reports, the dates of memorized ones in
// words.
#pragma once

void AddReportCenterEntries();
