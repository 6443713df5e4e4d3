// Lines that are no longer what they were when they were reconciled.
#pragma once
#include "engine/transactions/translines.h"

bool ReconDiscReadTxList(ReportDefTag* report);
std::unique_ptr<TransLine> FillInReconDiscLine(TreeTAG* tree, TransFillTAG* fill);
std::unique_ptr<TransLine> FillInReconDiscFooter(TreeTAG* tree, TransFillTAG* fill, CellArray* cells);
