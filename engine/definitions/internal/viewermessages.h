// Viewer callbacks as tables: what a kind of report answers to each message, and which kind it is like.
#pragma once
#include "engine/report/rptdef.h"

using ViewerHandler = MsgValue(TreeTAG* tree, MsgValue a, MsgValue b);

struct ViewerAnswer {
    ReportMsgTag message;
    ViewerHandler* handler;
};
struct ViewerKind {
    const ViewerKind* like;  // answers what this kind does not; null: such messages are answered with 0
    std::initializer_list<ViewerAnswer> answers;
};
MsgValue AnswerViewer(const ViewerKind& kind, TreeTAG* tree, ReportMsgTag message, MsgValue a, MsgValue b);

// Transaction reports; others are like them.
extern const ViewerKind kTransactionViewer;

// Remembers the view's cells and answers for a gathering: 0 gathered, 1 failed.
template <bool (*Gather)(ReportDefTag*)>
MsgValue FillCells(TreeTAG* tree, MsgValue cells, MsgValue) {
    tree->hReport->hData = cells.To<CellArray>();
    return Gather(tree->hReport) ? 0 : 1;
}
