// Processing several reports is not offered yet.
#include "engine/definitions/notavailable.h"
#include "storage/memorized/rptmem.h"

void RptMemProcessBatch(const CMemRpt&) { TellNotAvailable("Process Multiple Reports"); }
