#pragma once
#include "engine/axes/rptaxis.h"
#include "host/output/printservice.h"
struct PendingLine {  // a body line that is held back
    unsigned height{};
    NodeCount row{};
    PrintLineLayout block;
    PrintLineValues line;
    bool held{};
    ReportTag* view{};
    std::vector<bool>* marks{};
};
struct PageBreakState {  // of one print job; a marked row starts a page
    PrintJobId jobID{};
    ReportTag* view{};
    std::vector<PendingLine> pending;
    int pendingHeight{};
    bool breaking{}, axisMode{};
    unsigned pageHeight{};
    AxisPageBreakInProc* pageBreakIn{};
    bool firstCall = true, keepTogether{}, groupPerPage{};
    int firstPendingRow{}, lastPendingRow{};
    std::vector<bool> rowMarks;
};
PageBreakState* PageBreakStateInit(PageBreakState*, PrintJobId job, ReportTag*);
// false: stop printing
bool PageBreakAddLine(PageBreakState*, const PrintLineValues&line, NodeCount row,
                      const PrintLineLayout&block),
    PageBreakFlushLines(PageBreakState*);
