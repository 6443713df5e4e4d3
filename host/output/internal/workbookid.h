// The id by which a workbook is known again, whatever its file is called: a custom property that spreadsheet
// programs keep.
#pragma once
#include "host/output/internal/zippackage.h"

inline constexpr const char* kContentTypes = "[Content_Types].xml";  // names the package's parts
inline constexpr const char* kWorkbookIdProperty = "ReportExportId";

// Empty: it has none.
Util::TString WorkbookIdOf(const ZipPackage& package);

// A workbook from elsewhere gets one.
Util::TString GiveWorkbookId(ZipPackage& package);
