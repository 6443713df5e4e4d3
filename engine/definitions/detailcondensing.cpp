// Merged detail reports: one line for all lines of a transaction on one account. Columns that say something
// about a single line are taken away meanwhile.
#include "engine/definitions/initialisers.h"
#include "engine/report/txcolumns.h"
#include "host/windows/dialogs.h"
#include "ui/properties/transactionproperties.h"

namespace {

bool SaysOneLine(TxDictColTag column) {
    return IsCustomFieldCol(column) || (txcolumns::kTable[column].flags & txcolumns::kOneLine) != 0;
}

template <class Step>
void ForLineColumns(TransDictTAG& dict, Step step) {
    for (int i = 0; i < int(dict.columns.size()); ++i) {
        if (SaysOneLine(TxDictColTag(i))) step(TxDictColTag(i), dict.columns[std::size_t(i)]);
    }
}

}  // namespace

void SetCondensedDetail(ReportDefTag* def, int mode) {
    constexpr int kByTaxLine = 2;  // a row for each account, which single lines without a date would not tell
    const bool wanted = mode == kByTaxLine || PrefsTag::Current().GetCollapsedDetail();
    def->bits3.Set(RptBit3::DetailCondensed, wanted && !def->bits3.Has(RptBit3::FromMemorized));
    if (!wanted) return;
    def->bits3.Set(RptBit3::CanCondense);
    def->bits.Add({RptBit::RegenOnAdded, RptBit::RegenOnDeleted, RptBit::RegenOnChanged});
    if (def->bits3.Has(RptBit3::FromClassBalanceSheet)) {  // its lines must keep their classes apart
        def->bits3.Set(RptBit3::CanCondense, false);
        def->bits3.Set(RptBit3::DetailCondensed, false);
        def->bits.Set(RptBit::NoCollapseRows);
        return;
    }
    def->condenseMode = mode;
    def->bits.Set(RptBit::NoCollapseRows, mode == kByTaxLine);
}

bool MaybeDisplayDetailReportCondensingMessage(ReportDefTag* def) {
    constexpr int kLinesAreMerged = 2185;
    if (PrefsTag::Current().GetCollapsedDetail() && !OneTimeMessageAsked(kLinesAreMerged)) {
        OneTimeMessage(kLinesAreMerged);
        def->bits3.Set(RptBit3::CondenseAsked);
    }
    return true;
}

void ApplyCondensedDetail(ReportDefTag* report) {
    if (PrefsTag::Current().GetCollapsedDetail()) RptCondenseDetailColumns(report, false);
}

bool RptCondensedColumnsShown(ReportDefTag* report) { return RptCondenseDetailColumns(report, true); }

bool RptCondenseDetailColumns(ReportDefTag* report, bool queryOnly) {
    if (!report->hTransDict) return false;
    TransDictTAG& dict = *report->hTransDict;
    if (!report->bits3.Has(RptBit3::DetailCondensed)) {
        // Only what merging took away comes back, not what the company cannot have.
        if (!queryOnly) {
            ForLineColumns(dict, [](TxDictColTag position, TransColTAG& column) {
                column.flags.Set(TxColBit::Unavailable, !IsOfferedByCompany(position));
            });
        }
        return false;
    }
    bool anyShown = false;
    ForLineColumns(dict,
                   [&](TxDictColTag, TransColTAG& column) { anyShown |= column.flags.Has(TxColBit::Shown); });
    if (queryOnly) return anyShown;
    ForLineColumns(dict, [&](TxDictColTag position, TransColTAG& column) {
        MarkColumnAsInvisible(position, &dict, report);
        column.flags.Set(TxColBit::Unavailable);
    });
    // The user changed nothing.
    if (auto* settings = dynamic_cast<CRPTransaction*>(report->pInitialProperties.get()))
        settings->ResetColumns(report);
    return anyShown;
}
