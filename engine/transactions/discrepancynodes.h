// The link between the rows of the discrepancy report and what the reconciliation knows of them.
#pragma once
#include "engine/axes/rptaxis.h"
#include "host/business/reconciliation.h"

// NodeValueTag::pCustom of a row that stands for one discrepancy; its axis sets it.
struct DiscrepancyNodeData : NodeCustomData {
    std::shared_ptr<const ReconDiscrepancy> discrepancy;
};
