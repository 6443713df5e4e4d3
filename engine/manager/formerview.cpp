#include "engine/manager/internal/formerview.h"

#include "engine/manager/internal/manager.h"
#include "engine/report/questions.h"
#include "engine/report/txdict.h"
#include "engine/view/repview.h"
#include "host/foundation/memory.h"
#include "host/foundation/progress.h"
#include "host/journal/companydb.h"
#include "host/journal/filecheck.h"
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
    CTripCriteria tripFilter;
    std::uint64_t books = 0;  // the state of the company file that the figures come from
    bool inDoubt = false;     // it was not worked out
};

std::map<const ReportDefTag*, Settings> made;

std::uint64_t BooksNow() {
    const auto* file = DBMgr::DBManager::GetActiveFileMgr();
    return file ? file->GetChangeCount() : 0;
}

template <class T>
void Note(T& noted, const T& present) {
    noted = present;
}
template <class T>
void Note(std::optional<T>& noted, const std::unique_ptr<T>& present) {
    noted.reset();
    if (present) noted.emplace(*present);
}
template <class T>
void Return(const T& noted, T& present) {
    present = noted;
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

// Calls `pass` for each setting with its place in the report.
void ForEach(auto& settings, ReportDefTag* report, auto pass) {
    pass(settings.filter, report->critEdit);
    pass(settings.savedFilter, report->savedCritEdit);
    pass(settings.columns, report->hTransDict);
    pass(settings.chosenColumns, report->hMemTxDict);
    if (auto* list = dynamic_cast<ListReportDefTag*>(report)) {
        pass(settings.listFilter, list->pMemFilterBag);
        pass(settings.listOrder, list->pListReportSort);
    }
    if (auto* trips = dynamic_cast<CTripReportDef*>(report)) pass(settings.tripFilter, trips->m_tripCrit);
}

void Note(ReportDefTag* report, Settings& settings) {
    settings.values = *report;
    ForEach(settings, report, [](auto& noted, const auto& present) { Note(noted, present); });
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
    ForEach(settings, report, [](const auto& noted, auto& now) { Return(noted, now); });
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
    // It may have become so while the first messages of the report stood there.
    settings.inDoubt = !journal::DoubtOfFigures().IsEmpty() || report->bits.Has(RptBit::RegenPending);
}

bool RptWasMadeInDoubt(const ReportDefTag* report) {
    const auto found = made.find(report);
    return found != made.end() && found->second.inDoubt;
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

// Calls `pass` for each part with its place in the report.
void FormerView::ForEachPart(auto pass) {
    Contents& kept = *contents;
    pass(kept.rowAxis, report->hRowAxis);
    pass(kept.colAxis, report->hColAxis);
    pass(kept.subColAxis, report->hSubColAxis);
    pass(kept.lists, report->txLists);
    pass(kept.auditTrail, report->pAuditTrailList);
    pass(kept.workFromEnd, report->m_pWorkFromEnd);
    pass(kept.prepayments, report->prepayments);
    if (auto* list = dynamic_cast<ListReportDefTag*>(report)) pass(kept.elements, list->hElfList);
    if (auto* mileage = dynamic_cast<CTripReportDef*>(report)) pass(kept.trips, mileage->m_pQuery);

    TreeTAG& tree = report->tree;
    pass(kept.colCount, tree.colCount);
    pass(kept.rowTitleColumns, tree.rowTitleColumns);
    pass(kept.mainAxisType, tree.mainAxisType);
    pass(kept.dateCrit, tree.dateCrit);
    pass(kept.titleDateCrit, tree.titleDateCrit);
    pass(kept.flags, tree.flags);

    ReportTag* view = tree.hRV;
    pass(kept.cells, view->cells);
    pass(kept.cellsPerRow, view->cellsPerRow);
    pass(kept.columns, view->cols);
    pass(kept.firstRow, view->firstRow);
    pass(kept.firstCol, view->firstCol);
    pass(kept.curRow, view->curRow);
    pass(kept.curCol, view->curCol);
}

FormerView::FormerView(ReportDefTag* itsReport) : report(itsReport) {
    if (!made.contains(report)) return;
    box = SetProgressDisplay(nullptr);
    if (!box) return;  // nobody can cancel
    SetProgressDisplay(std::make_unique<Watch>(*this));
    contents.emplace();
    ForEachPart([](auto& kept, auto& shown) { kept = std::move(shown); });
    ReportTag* view = report->tree.hRV;
    view->cells.clear();
    contents->buildTime = view->buildTime;
    contents->windowTitle = WMGetTitle(report->hWnd);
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
    ForEachPart([](auto& kept, auto& shown) { shown = std::move(kept); });
    if (report->hWnd) WMSetTitle(report->hWnd, contents->windowTitle);

    // Rows and columns only: no figure is worked out again.
    ReportTag* view = report->tree.hRV;
    view->bits.Set(ViewBit::KeepLayout, sameFonts);
    const bool isShown = RefreshReport(view, {.rebuildRows = true, .relayout = true});
    view->bits.Set(ViewBit::KeepLayout, false);
    view->buildTime = contents->buildTime;
    const bool isNewer =
        std::ranges::any_of(report->txLists, [](const auto& list) { return list && list->AnyTargsNewer(); });
    if (isShown && (isNewer || settings.books != BooksNow())) MarkAsOutOfDate(report);
    return isShown;
}
