#include "engine/manager/internal/formerview.h"

#include "engine/manager/internal/manager.h"
#include "engine/report/questions.h"
#include "engine/report/txdict.h"
#include "engine/view/repview.h"
#include "host/foundation/memory.h"
#include "host/foundation/progress.h"
#include "host/journal/companydb.h"
#include "host/journal/txlist.h"

namespace {

// Whatever its user can change in a report.
struct Settings {
    ReportDefValues values;
    TCritEditTag filter, savedFilter;
    std::optional<TransDictTAG> columns;
    std::optional<MemTxDictType> chosenColumns;
    std::optional<CMemorizableFilterBag> listFilter;
    std::optional<CListReportSortInfo> listOrder;
    std::optional<CTripCriteria> tripFilter;
    std::uint64_t books = 0;  // the state of the company file that the figures come from
};

std::map<const ReportDefTag*, Settings> made;

std::uint64_t BooksNow() {
    const auto* file = DBMgr::DBManager::GetActiveFileMgr();
    return file ? file->GetChangeCount() : 0;
}

template <class T, class Pointer>
void Note(std::optional<T>& noted, const Pointer& present) {
    noted.reset();
    if (present) noted.emplace(*present);
}
template <class T>
void Return(const std::optional<T>& noted, std::unique_ptr<T>& present) {
    if (!noted)
        present.reset();
    else if (present)
        *present = *noted;
    else
        present = std::make_unique<T>(*noted);
}

void Note(ReportDefTag* report, Settings& settings) {
    settings.values = *report;
    settings.filter = report->critEdit;
    settings.savedFilter = report->savedCritEdit;
    Note(settings.columns, report->hTransDict);
    Note(settings.chosenColumns, report->hMemTxDict);
    if (const auto* list = dynamic_cast<ListReportDefTag*>(report)) {
        Note(settings.listFilter, list->pMemFilterBag);
        Note(settings.listOrder, list->pListReportSort);
    }
    if (const auto* trips = dynamic_cast<CTripReportDef*>(report)) settings.tripFilter = trips->m_tripCrit;
}

void Return(const Settings& settings, ReportDefTag* report) {
    const ReportDefValues present = *report;
    static_cast<ReportDefValues&>(*report) = settings.values;
    // It may have been memorized since, and an export or a new size of the window go on.
    report->memRptRecNum = present.memRptRecNum;
    report->memRptModTime = present.memRptModTime;
    report->bits2.Set(RptBit2::Regenerating, present.bits2.Has(RptBit2::Regenerating));
    report->bits2.Set(RptBit2::UserSized, present.bits2.Has(RptBit2::UserSized));
    report->bits3.Set(RptBit3::Printing, present.bits3.Has(RptBit3::Printing));

    report->critEdit = settings.filter;
    report->savedCritEdit = settings.savedFilter;
    Return(settings.columns, report->hTransDict);
    Return(settings.chosenColumns, report->hMemTxDict);
    if (auto* list = dynamic_cast<ListReportDefTag*>(report)) {
        Return(settings.listFilter, list->pMemFilterBag);
        Return(settings.listOrder, list->pListReportSort);
    }
    if (auto* trips = dynamic_cast<CTripReportDef*>(report)) trips->m_tripCrit = *settings.tripFilter;
}

// The settings that decide which figures are shown are those that the figures were made with.
bool ShowsWhatWasMade(const ReportDefTag* report, const Settings& settings) {
    const ReportDefValues& then = settings.values;
    return report->dateCrit == then.dateCrit && report->enteredDateCrit == then.enteredDateCrit &&
           report->paidThruDateCrit == then.paidThruDateCrit && report->rowAxisType == then.rowAxisType &&
           report->colAxisType == then.colAxisType && report->subColAxisType == then.subColAxisType &&
           report->compareOptions == then.compareOptions && report->basis == then.basis &&
           report->calendarType == then.calendarType && report->critEdit == settings.filter;
}

// As when its user does not want to have a changed report made anew.
void MarkAsOutOfDate(ReportDefTag* report) {
    report->bits.Set(RptBit::RegenPending);
    report->bits2.Set(RptBit2::RegenDeferred);
    report->bits2.Set(RptBit2::RegenDeclined);
}

}  // namespace

void RptNoteAsMade(ReportDefTag* report) {
    if (!report->tree.hRV || report->snapshotKind != kLiveReport) return;
    Settings& settings = made[report];
    Note(report, settings);
    settings.books = BooksNow();
}

void RptNoteLooks(ReportDefTag* report) {
    const auto found = made.find(report);
    const bool waits = report->bits.Has(RptBit::RegenPending) || report->bits.Has(RptBit::RefreshPending) ||
                       report->bits.Has(RptBit::TypedDatePending);
    if (found != made.end() && !waits && ShowsWhatWasMade(report, found->second)) Note(report, found->second);
}

void RptForgetAsMade(const ReportDefTag* report) { made.erase(report); }

// The box in which the successor is made.
class FormerView::Watch : public ProgressDisplay {
public:
    explicit Watch(FormerView& itsView) : view(itsView) {}

    void Show(const TString& itsTitle, const TString& itsText, bool canCancel) override {
        title = itsTitle;
        text = itsText;
        view.box->Show(title, text, canCancel && view.CanComeBack());
    }
    bool Step(double share) override {
        constexpr std::size_t kRoom = 64 << 20;  // a million lines take five times as much
        const bool isPressed = !view.box->Step(share);
        isCancelled = isCancelled || (isPressed && view.CanComeBack());
        if (!isCancelled && view.CanComeBack() && Util::UsedMemory() > usedBefore + kRoom) {
            view.contents.reset();
            view.box->Show(title, text, false);
        }
        return !isCancelled;
    }
    void Hide() override { view.box->Hide(); }
    void StatusText(const TString& itsText) override { view.box->StatusText(itsText); }

private:
    FormerView& view;
    TString title, text;
    const std::size_t usedBefore = Util::UsedMemory();
    bool isCancelled = false;
};

FormerView::FormerView(ReportDefTag* itsReport) : report(itsReport) {
    if (!made.contains(report)) return;
    box = SetProgressDisplay(nullptr);
    if (!box) return;  // nobody can cancel
    SetProgressDisplay(std::make_unique<Watch>(*this));
    Contents& kept = contents.emplace();
    kept.rowAxis = std::move(report->hRowAxis);
    kept.colAxis = std::move(report->hColAxis);
    kept.subColAxis = std::move(report->hSubColAxis);
    kept.lists = std::move(report->txLists);
    kept.auditTrail = std::move(report->pAuditTrailList);
    kept.workFromEnd = std::move(report->m_pWorkFromEnd);
    kept.prepayments = report->prepayments;
    if (auto* list = dynamic_cast<ListReportDefTag*>(report)) kept.elements = std::move(list->hElfList);
    if (auto* mileage = dynamic_cast<CTripReportDef*>(report)) kept.trips = std::move(mileage->m_pQuery);

    ReportTag* view = report->tree.hRV;
    kept.tree.colCount = report->tree.colCount;
    kept.tree.rowTitleColumns = report->tree.rowTitleColumns;
    kept.tree.mainAxisType = report->tree.mainAxisType;
    kept.tree.dateCrit = report->tree.dateCrit;
    kept.tree.titleDateCrit = report->tree.titleDateCrit;
    kept.tree.flags = report->tree.flags;
    kept.cells = std::exchange(view->cells, CellArray());
    kept.cellsPerRow = view->cellsPerRow;
    kept.columns = std::move(view->cols);
    kept.buildTime = view->buildTime;
    kept.place = {view->firstRow, view->firstCol, view->curRow, view->curCol};
    kept.windowTitle = WMGetTitle(report->hWnd);
    // Rows are found anew in any case.
    std::ignore = std::exchange(view->rows, {});
    std::ignore = std::exchange(view->displayRows, {});
}

FormerView::~FormerView() {
    if (!box) return;
    SetProgressDisplay(nullptr);
    SetProgressDisplay(std::move(box));
}

bool FormerView::PutBack() {
    const auto noted = made.find(report);
    if (noted == made.end() || !contents) return false;  // the user's rights have changed this moment
    const Settings& settings = noted->second;
    const bool sameFonts =
        std::ranges::equal(settings.values.format.fonts, report->format.fonts, RptFontsEqual);
    RptCloseAxesAndLists(report, false);
    Return(settings, report);
    report->hRowAxis = std::move(contents->rowAxis);
    report->hColAxis = std::move(contents->colAxis);
    report->hSubColAxis = std::move(contents->subColAxis);
    report->txLists = std::move(contents->lists);
    report->pAuditTrailList = std::move(contents->auditTrail);
    report->m_pWorkFromEnd = std::move(contents->workFromEnd);
    report->prepayments = std::move(contents->prepayments);
    if (auto* list = dynamic_cast<ListReportDefTag*>(report)) list->hElfList = std::move(contents->elements);
    if (auto* mileage = dynamic_cast<CTripReportDef*>(report)) mileage->m_pQuery = std::move(contents->trips);

    ReportTag* view = report->tree.hRV;
    report->tree.colCount = contents->tree.colCount;
    report->tree.rowTitleColumns = contents->tree.rowTitleColumns;
    report->tree.mainAxisType = contents->tree.mainAxisType;
    report->tree.dateCrit = contents->tree.dateCrit;
    report->tree.titleDateCrit = contents->tree.titleDateCrit;
    report->tree.flags = contents->tree.flags;
    view->cells = std::move(contents->cells);
    view->cellsPerRow = contents->cellsPerRow;
    view->cols = std::move(contents->columns);
    view->firstRow = contents->place.firstRow;
    view->firstCol = contents->place.firstCol;
    view->curRow = contents->place.curRow;
    view->curCol = contents->place.curCol;

    if (report->hWnd) WMSetTitle(report->hWnd, contents->windowTitle);

    // Rows and columns only: no figure is worked out again.
    view->bits.Set(ViewBit::KeepLayout, sameFonts);
    const bool isShown = RefreshReport(view, {.rebuildRows = true, .relayout = true});
    view->bits.Set(ViewBit::KeepLayout, false);
    view->buildTime = contents->buildTime;
    const bool isNewer =
        std::ranges::any_of(report->txLists, [](const auto& list) { return list && list->AnyTargsNewer(); });
    if (isShown && (isNewer || settings.books != BooksNow())) MarkAsOutOfDate(report);
    return isShown;
}
