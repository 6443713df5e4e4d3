// Balances computed backwards from today's: a balance sheet then reads only what came after its date.
#pragma once
#include "engine/axes/rptaxis.h"
#include "host/journal/txlist.h"

// Decides whether the report is worked out that way (RptBit3::WorkFromEnd).
void RptStartWorkFromEnd(ReportDefTag* report);

class CWorkFromEndHelper {
public:
    void AdjustCrit(ReportDefTag* report, TCritType* filter, TxListProc listProc,
                    const TxBasisFilter* clientProc, TxListProc filterProc);
    void AddAccntBalances(ReportDefTag* report);
    NodeCount FindTxInAcctAxis(NodeTreeTag* axis, NodeCount columnNode, const TargType* line,
                               const MasterType* transaction, bool* reFind);
};
