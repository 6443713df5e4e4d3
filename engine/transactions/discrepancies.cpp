#include "engine/transactions/internal/discrepancies.h"

#include "engine/report/txcolumns.h"
#include "engine/transactions/discrepancynodes.h"
#include "engine/transactions/gathering.h"
#include "engine/transactions/internal/comparison.h"
#include "engine/transactions/internal/linecolumns.h"
#include "host/journal/txlist.h"

namespace {

const ReconDiscrepancy* DiscrepancyOf(const NodeTAG& node) {
    const auto* data = dynamic_cast<const DiscrepancyNodeData*>(node.value.pCustom.get());
    return data ? data->discrepancy.get() : nullptr;
}

struct Change {
    std::int32_t kind = 0;
    BalType effect;
};
Change ChangeOf(const ReconDiscrepancy& discrepancy) {
    Change change;
    discrepancy.GetChange(change.kind, change.effect);
    return change;
}

constexpr const char* kChanges[] = {
    "None", "Amount", "Uncleared", "Different Date", "Account Changed", "Deleted", "Cannot determine"};
constexpr int kCannotDetermine = 6;

TString ChangeText(int kind) {
    return kind >= 0 && kind < int(std::size(kChanges)) ? kChanges[kind] : "Undefined";
}

// A line that no longer exists shows what it was when it was reconciled.
std::unique_ptr<TransLine> FillFromRecord(const ReconDiscrepancy* discrepancy) {
    auto line = std::make_unique<TransLine>();
    if (!discrepancy) return line;
    if (discrepancy->GetViewType() != TViewType::Any) {
        line->SetText(ColumnId(kColType), GetTransactionTypeName(discrepancy->GetViewType()));
    }
    TString user;
    std::uint32_t time = 0;
    if (discrepancy->GetLastChange(user, time) == 0) {
        line->SetText(ColumnId(kColModifiedBy), user);
        line->SetDateTime(ColumnId(kColModified), time);
    }
    line->SetDate(ColumnId(kColDate), discrepancy->GetDate());
    TString text;
    if (discrepancy->GetName(text) >= 0) line->SetText(ColumnId(kColName), text);
    if (discrepancy->GetMemo(text) >= 0) line->SetText(ColumnId(kColMemo), text);
    if (discrepancy->GetNumber(text) >= 0) line->SetText(ColumnId(kColNum), text);
    return line;
}

void AddChange(TransLine& line, const ReconDiscrepancy& discrepancy) {
    const Change change = ChangeOf(discrepancy);
    line.SetAmt(ColumnId(kColReconciledAmount), discrepancy.GetReconciledAmount());
    line.SetText(ColumnId(kColTypeOfChange), ChangeText(change.kind));
    if (change.kind >= 0 && change.kind < kCannotDetermine) {
        line.SetAmt(ColumnId(kColEffectOfChange), change.effect);
    } else {
        line.SetText(ColumnId(kColEffectOfChange), kChanges[kCannotDetermine]);
    }
}

BalType EffectBelow(const NodeTreeTag& rows, NodeCount node) {
    BalType sum;
    for (NodeCount child = rows.nodes[node].firstChild; child != NODELINKPTR_NULL;
         child = rows.nodes[child].next) {
        const ReconDiscrepancy* discrepancy = DiscrepancyOf(rows.nodes[child]);
        if (discrepancy && rows.nodes[child].txCount != 0) {  // else a filter hides it
            BalAddPtr(sum, ChangeOf(*discrepancy).effect);
        }
        BalAddPtr(sum, EffectBelow(rows, child));
    }
    return sum;
}

}  // namespace

bool ReconDiscReadTxList(ReportDefTag* report) {
    TxListTag* list = report->txLists[ReportDefTag::kMainList].get();
    if (!list) return false;
    SelectComparison(report, COMPARE_NONE, NODELINKPTR_NULL);
    return TxListRead(list, TransTxListReadProc, report, CName());
}

std::unique_ptr<TransLine> FillInReconDiscLine(TreeTAG* tree, TransFillTAG* fill) {
    const NodeTAG& node = tree->hReport->hRowAxis->nodes[fill->rowNode];
    const ReconDiscrepancy* discrepancy = DiscrepancyOf(node);
    std::unique_ptr<TransLine> line;
    if (node.bits2.Has(NodeBit2::OwnRecord)) {
        MakeUnselectable(tree, fill);
        line = FillFromRecord(discrepancy);
    } else {
        line = FillInTransLine(tree, fill);
    }
    if (line && discrepancy) AddChange(*line, *discrepancy);
    return line;
}

std::unique_ptr<TransLine> FillInReconDiscFooter(TreeTAG* tree, TransFillTAG* fill, CellArray* cells) {
    auto line = FillInTransFooter(tree, fill, cells);
    if (!line || !IsColumnShown(tree->hReport, kColEffectOfChange)) return line;
    const NodeTreeTag& rows = *tree->hReport->hRowAxis;
    const bool showsTotals = !rows.nodes[fill->rowNode].bits.Has(NodeBit::NoTotals);
    line->SetAmt(ColumnId(kColEffectOfChange),
                 showsTotals ? EffectBelow(rows, fill->rowNode) : refBalEmptyDollar);
    return line;
}
