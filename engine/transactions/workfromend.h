// Balances computed backwards from today's: the report then reads only what came after its date.
//
// The figures are the same as those of the ordinary way. That holds while every line counts with its amount,
// so the filter may select accounts and dates only.
#pragma once
#include "engine/axes/rptaxis.h"
#include "host/journal/txlist.h"

// Decides whether the report is worked out that way (RptBit3::WorkFromEnd).
void RptStartWorkFromEnd(ReportDefTag* report);

class CWorkFromEndHelper : CNotify<CNotifyDataTransChanged> {
public:
    explicit CWorkFromEndHelper(ReportDefTag* report) : report_(report) {}

    void AdjustCrit(ReportDefTag* report, TCritType* filter, TxListProc listProc,
                    const TxBasisFilter* clientProc, TxListProc filterProc);
    void AddAccntBalances(ReportDefTag* report);
    // Where a line is taken off. Income and expenses leave retained earnings, and with `reFind` still set the
    // answer to the next call is the row of their own to which the line is added.
    NodeCount FindTxInAcctAxis(NodeTreeTag* axis, NodeCount columnNode, const TargType* line,
                               const MasterType* transaction, bool* reFind);

private:
    void Notify(const CNotifyDataTransChanged* change) override;

    ReportDefTag* report_;
};
