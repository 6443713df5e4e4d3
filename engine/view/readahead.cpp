// Lines of a transaction report that the user may scroll to next, built while the program is idle.
#include "engine/view/idlereading.h"
#include "engine/view/internal/viewaxes.h"
#include "engine/view/internal/viewlayout.h"
#include "engine/view/repdraw.h"
#include "host/journal/readscope.h"

namespace {

// Takes rows below and above the page in turn, nearest first.
class ReadAhead {
public:
    explicit ReadAhead(ReportTag* view) : view_(view), count_(int(view->displayRows.size())) {
        HowManyShown(view);
        const bool isNew = view->firstReadAheadRow == kNothingReadAhead;
        above_ = isNew ? view->firstRow - 1 : view->firstReadAheadRow;
        below_ = isNew ? std::min(view->endRow, count_ - 1) + 1 : view->lastReadAheadRow;
        budget_ = view->readAheadCount >= 0 ? view->readAheadCount
                                            : std::min(int(view->readAhead->maxSize), count_);
    }

    // True: interrupted, there is more to do.
    bool Run() {
        bool interrupted = false;
        while (budget_ > 0 && !interrupted) {
            const std::optional<int> row = NextRow();
            if (!row) break;
            if (!Wants(*row)) continue;
            if (!reading_) reading_.emplace();
            if (!Util::Ops::Verify(reading_->IsSound(), "locked")) break;
            Read(*row);
            interrupted = budget_ > 0 && RptReadAheadManager::Instance().ShouldYield();
        }
        // After a failure the lines are read again when they are drawn, and the user is told then.
        if (reading_ && !reading_->End()) {
            for (const int row : read_) view_->readAhead->ClearHelper(row, 0);
            interrupted = false;
        }
        view_->firstReadAheadRow = interrupted ? above_ : kNothingReadAhead;
        view_->lastReadAheadRow = interrupted ? below_ : kNothingReadAhead;
        view_->readAheadCount = interrupted ? budget_ : -1;
        Util::Ops::Log(Util::Ops::kInfo, Util::Ops::kOrdinary, "RepViewReadAhead() read %d rows before %s",
                       int(read_.size()), interrupted ? "being interrupted" : "finishing");
        if (!interrupted) RptReadAheadManager::Instance().RemoveReport(view_);
        return interrupted;
    }

private:
    std::optional<int> NextRow() {
        takeBelow_ = !takeBelow_;
        if (below_ >= count_ && above_ < 0) return std::nullopt;
        return (takeBelow_ && below_ < count_) || above_ < 0 ? below_++ : above_--;
    }

    bool Wants(int row) {
        if (EntryOf(view_, row).kind != RowKind::Lines) {
            TraceRow("RepViewReadAhead(): (hRV=0x%08x) row %d not read ahead because it is not a transline",
                     view_, row);
            return false;
        }
        TransLine* line = nullptr;
        const bool isBehind = view_->readBehind->Retrieve(row, 0, line);
        if (!isBehind && !view_->readAhead->Retrieve(row, 0, line)) return true;
        TraceRow("RepViewReadAhead(): (hRV=0x%08x) row %d was already in the %s cache", view_, row,
                 isBehind ? "read-behind" : "read-ahead");
        if (!isBehind) --budget_;
        return false;
    }

    void Read(int row) {
        TransFillTAG request = RptLineRequest(view_, row);
        std::unique_ptr<TransLine> line = RptFetchLine(view_, request, &renderer_);
        if (!line)
            return TraceRow("RepViewReadAhead() (hRV=0x%08x) didn't read row %d because it was NULL", view_,
                            row);
        TraceRow("RepViewReadAhead() (hRV=0x%08x) read row %d into read-ahead cache", view_, row);
        view_->readAhead->Store(row, 0, line);
        read_.push_back(row);
        --budget_;
    }

    ReportTag* view_;
    CReportDrawFakeScreen renderer_;
    int count_, above_, below_, budget_;
    bool takeBelow_ = false;
    std::optional<ReadScope> reading_;  // from the first line that is read
    std::vector<int> read_;
};

}  // namespace

bool RepViewReadAhead(ReportTag* view) {
    if (!Util::Ops::Verify(HasTransColumns(view->tree), "ReportTypeMightReadAhead(hRV)")) return false;
    if (!view->readAhead || !view->readBehind) return false;
    return !IsCommentedReport(ReportOf(view)) && ReadAhead(view).Run();
}
