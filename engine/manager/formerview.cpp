#include "engine/manager/internal/formerview.h"

#include "engine/manager/internal/manager.h"
#include "engine/report/questions.h"
#include "engine/report/txdict.h"
#include "engine/view/repview.h"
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

FormerView::FormerView(ReportDefTag* itsReport) : report(itsReport), canComeBack(made.contains(itsReport)) {
    if (!canComeBack) return;
    rowAxis = std::move(report->hRowAxis);
    colAxis = std::move(report->hColAxis);
    subColAxis = std::move(report->hSubColAxis);
    lists = std::move(report->txLists);
    auditTrail = std::move(report->pAuditTrailList);
    workFromEnd = std::move(report->m_pWorkFromEnd);
    prepayments = report->prepayments;
    if (auto* list = dynamic_cast<ListReportDefTag*>(report)) elements = std::move(list->hElfList);
    if (auto* mileage = dynamic_cast<CTripReportDef*>(report)) trips = std::move(mileage->m_pQuery);

    ReportTag* view = report->tree.hRV;
    tree.colCount = report->tree.colCount;
    tree.rowTitleColumns = report->tree.rowTitleColumns;
    tree.mainAxisType = report->tree.mainAxisType;
    tree.dateCrit = report->tree.dateCrit;
    tree.titleDateCrit = report->tree.titleDateCrit;
    tree.flags = report->tree.flags;
    cells = std::exchange(view->cells, CellArray());
    cellsPerRow = view->cellsPerRow;
    columns = std::move(view->cols);
    buildTime = view->buildTime;
    place = {view->firstRow, view->firstCol, view->curRow, view->curCol};
}

bool FormerView::PutBack() {
    const auto noted = made.find(report);
    if (noted == made.end()) return false;  // the user's rights have changed this moment
    const Settings& settings = noted->second;
    const bool sameFonts =
        std::ranges::equal(settings.values.format.fonts, report->format.fonts, RptFontsEqual);
    RptCloseAxesAndLists(report, false);
    Return(settings, report);
    report->hRowAxis = std::move(rowAxis);
    report->hColAxis = std::move(colAxis);
    report->hSubColAxis = std::move(subColAxis);
    report->txLists = std::move(lists);
    report->pAuditTrailList = std::move(auditTrail);
    report->m_pWorkFromEnd = std::move(workFromEnd);
    report->prepayments = std::move(prepayments);
    if (auto* list = dynamic_cast<ListReportDefTag*>(report)) list->hElfList = std::move(elements);
    if (auto* mileage = dynamic_cast<CTripReportDef*>(report)) mileage->m_pQuery = std::move(trips);

    ReportTag* view = report->tree.hRV;
    report->tree.colCount = tree.colCount;
    report->tree.rowTitleColumns = tree.rowTitleColumns;
    report->tree.mainAxisType = tree.mainAxisType;
    report->tree.dateCrit = tree.dateCrit;
    report->tree.titleDateCrit = tree.titleDateCrit;
    report->tree.flags = tree.flags;
    view->cells = std::move(cells);
    view->cellsPerRow = cellsPerRow;
    view->cols = std::move(columns);
    view->firstRow = place.firstRow;
    view->firstCol = place.firstCol;
    view->curRow = place.curRow;
    view->curCol = place.curCol;

    // Rows and columns only: no figure is worked out again.
    view->bits.Set(ViewBit::KeepLayout, sameFonts);
    const bool isShown = RefreshReport(view, {.rebuildRows = true, .relayout = true});
    view->bits.Set(ViewBit::KeepLayout, false);
    view->buildTime = buildTime;
    const bool isNewer =
        std::ranges::any_of(report->txLists, [](const auto& list) { return list && list->AnyTargsNewer(); });
    if (isShown && (isNewer || settings.books != BooksNow())) MarkAsOutOfDate(report);
    return isShown;
}
