// The bookkeeper's notes on last year's profit and loss.
#include "app/sample/shop.h"
#include "engine/manager/creation.h"
#include "engine/view/repview.h"
#include "host/shell/reporttypes.h"
#include "storage/snapshots/rptsnapshot.h"

namespace {

void CommentOn(ReportDefTag& report, const char* rowTitle, const char* text) {
    const ReportTag& view = *report.tree.hRV;
    const auto row = std::ranges::find_if(view.rows, [&](const RowEntry& entry) {
        return entry.kind != RowKind::Title && entry.title && *entry.title == rowTitle;
    });
    if (row == view.rows.end()) return;
    FootnoteRecord comment{
        .row = int(row - view.rows.begin()), .col = int(view.cols.size()) - 1, .data = text};
    report.pFootnotes->store.AddFootnote(comment);
}

}  // namespace

void sample::AddCommentedReport() {
    if (!RptListFind(rpt::kProfitAndLoss) || !GetWZFrameWind()) return;  // the engine is not running
    const int year = GetSystemDate().GetYear() - 1;
    const DateCritTag dates{kCustomRange, kFiscalYear, CreateDate(1, 1, year), CreateDate(31, 12, year)};
    const OwnedReport live(WindowData<ReportDefTag>(
        OpenReport(rpt::kProfitAndLoss, {.dates = &dates, .hidden = true, .noToolbars = true})));
    TString name = Util::FormatText("Profit & Loss %d, reviewed", year);
    ReportDefTag* copy = live ? CloneReport(live.get()) : nullptr;
    if (!copy || !ShowSnapshot(copy, name, false))
        throw std::runtime_error("no commented report could be made");
    const OwnedReport frozen(copy);
    CommentOn(*frozen, "Total Income", "Agrees with the invoices and sales receipts of the year.");
    CommentOn(*frozen, "Net Income", "Before income tax. These are the figures that the bank was given.");
    const Util::Status stored =
        ReportSnapshotMgr::GetInstance()->AddNewSnapshot(name, rpt::kProfitAndLoss, dates, copy);
    if (!stored) throw std::runtime_error(stored.Text().c_str());
}
