#include "engine/transactions/internal/summarytexts.h"

#include "engine/transactions/exchangerateform.h"
#include "engine/transactions/internal/cellsteps.h"
#include "engine/transactions/internal/unrealizedgains.h"
#include "host/foundation/rates.h"

void WriteCurrencyText(ReportDefTag* report, NodeCount row, NodeCount column, TString& text) {
    if (report->colAxisType != axis::kUnrealizedGainColumns) return;
    const NodeTAG& account = report->hRowAxis->nodes[row];
    const auto* data = dynamic_cast<const UnrealGLCustomData*>(account.value.pCustom.get());
    if (!data || account.dataType != kEntryNode) return;
    if (data->Currency() == 0) {
        text.Empty();
        return;
    }
    const CCurrency currency(data->Currency());
    if (!currency.IsValid() || currency.IsHomeCurrency()) return;
    const AxisNodeTag kind = report->hColAxis->nodes[column].nodeType;
    if (kind == kCurrencyNode) text = currency.GetCode();
    if (kind == kExchangeRateNode && report->pExchangeRateForm) {
        text = Rate2String(report->pExchangeRateForm->GetRate(data->Currency()));
    }
}

void SubtractFirstAgingColumn(ReportDefTag* report) {
    if (report->hColAxis->nodes.size() < 2) return;
    for (NodeCount row = 0; row < report->hRowAxis->nodes.size(); ++row) {
        const BalType aged = GetBalFromArray(report, *report->hData, row, 1, 0);
        if ((aged.GetMbits() & (kBalOverflow | kBalBlank)) != 0) continue;
        SubBalFromArray(report, *report->hData, aged, row, 0, 0);
        GetCellInArray(report, *report->hData, row, 0, 0)->amount.SetKind(0);  // what is left is money
    }
}
