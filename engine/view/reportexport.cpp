#include "engine/view/reportexport.h"

#include "host/output/outputfile.h"
#include "output/repprint.h"

// Printing answers true also for a report whose rows were not printed: only the file tells.
HRESULT ExportReportToCSV(ReportTag* view) {
    const bool printed = RepViewPrint(view, kPrintCSV);
    return printed && !OutputFile::Last().IsEmpty() ? S_OK : E_FAIL;
}
