// Which items of the main menu apply to a report window.
#include "engine/manager/internal/manager.h"
#include "engine/manager/module.h"
#include "engine/report/siblingproxies.h"
#include "engine/view/repview.h"
#include "host/windows/menus.h"
#include "host/windows/messages.h"
#include "output/repprint.h"
#include "storage/snapshots/rptsnapshot.h"
#include "ui/customise/reportsearch.h"

namespace {

enum MenuItem {
    kPrint = 107,
    kUndo = 119,
    kCut = 123,
    kCopy = 125,
    kPaste = 127,
    kFind = 135,
    kMemorize = 137,
    kTransactionHistory = 143,
    kTransactionJournal = 401,
    kHistoryReport = 479,
    kRefresh = 875,
    kSaveAsPdf = 1805,
    kPrintWithGrid = 6881,
    kMailSpreadsheet = 16251,
    kMailPdf = 16252,
    kNewWorksheet = 16254,
    kExistingWorksheet = 16255
};
constexpr short kPrintMenuOfToolbar = 19813;

TString ReportWord() {
    constexpr int kChangingTitles = 400, kReport = 121;
    return GetWZWinString(kChangingTitles, kReport);
}

bool PrintsWithGrid(const ReportDefTag* report) {
    return IsGridPrintingEnabledForAll() || IsGridPrintingEnabledForReport(report);
}

void SetFileMenu(const MenuStateRequest& request, const ReportDefTag* report) {
    constexpr int kPrintTitle = 200;
    MenuReplaceItem(request.menu, kPrint, kPrintTitle, ReportWord(), true);
    GetWprFunctions()->WprSetActivePrintKind(kPrintReports);
    for (const int item : {kPrint, kSaveAsPdf, kMailPdf}) GlueEnableMenuItem(request.menu, item, true);
    for (const int item : {kMailSpreadsheet, kNewWorksheet, kExistingWorksheet})
        GlueEnableMenuItem(request.menu, item, report->snapshotKind == kLiveReport);
    GlueEnableMenuItem(request.menu, kPrintWithGrid, PrintsWithGrid(report));
}

void SetEditMenu(const MenuStateRequest& request, const ReportDefTag* report) {
    constexpr int kRefreshTitle = 235;
    for (const int item : {kMemorize, kRefresh})
        GlueEnableMenuItem(request.menu, item, report->snapshotKind == kLiveReport);
    MenuReplaceItem(request.menu, kRefresh, kRefreshTitle, ReportWord(), request.replaceTitles);
}

// Items about the transaction on the current line.
void SetTransactionItems(const MenuStateRequest& request, const ReportDefTag* report) {
    constexpr ReportTypeTag kWithTransactions[] = {RT_TRANS,  RT_AUDIT,       RT_HISTORY,
                                                   RT_DETAIL, RT_DISCREPANCY, RT_INV_DETAIL};
    const ReportTag* view = report->tree.hRV;
    if (report->snapshotKind != kLiveReport) return;  // its lines lead to no transaction
    if (!view || std::ranges::find(kWithTransactions, report->reportType) == std::end(kWithTransactions))
        return;
    const bool isRow = view->curRow >= 0 && view->curRow < int(view->displayRows.size());
    const bool isLine =
        isRow && view->rows[view->displayRows[std::size_t(view->curRow)].entry].kind == RowKind::Lines;
    for (const int item : {kTransactionHistory, kTransactionJournal, kHistoryReport}) {
        GlueEnableMenuItem(request.menu, item, isLine);
    }
}

// Comments are texts that can be cut and pasted while one is being written.
void SetCommentItems(const MenuStateRequest& request, const ReportDefTag* report) {
    if (!report->pFootnotes) return;
    const bool isTyping = RptIsTypingComment(report);
    for (const int item : {kUndo, kCut, kCopy, kPaste}) GlueEnableMenuItem(request.menu, item, isTyping);
}

}  // namespace

void SetReportMenuState(HWND window, std::int64_t menu) {
    const auto* request = ParamRecord<const MenuStateRequest>(menu);
    const ReportDefTag* report = WindowData<ReportDefTag>(window);
    if (!request || request->skip || !report) return;
    const bool all = !request->menu;
    const bool isEdit = request->offset == MenuGetEditOffset();
    if (all || request->offset == MenuGetFileOffset()) SetFileMenu(*request, report);
    if (all || isEdit) SetEditMenu(*request, report);
    if (all || isEdit) GlueEnableMenuItem(request->menu, kFind, IsReportSearchEnabled(report));
    if (all || isEdit || request->offset == MenuGetReportsOffset()) {
        SetTransactionItems(*request, report);
        SetCommentItems(*request, report);
    }
    if (request->offset == kPrintMenuOfToolbar) {
        GlueEnableMenuItem(request->menu, kPrintWithGrid, PrintsWithGrid(report));
    }
}

void RptMgrSetMenuState() {
    constexpr int kCompanyIsOpen = 1, kOnlinePayments = 24, kCompanyIsOpenToo = 34;
    constexpr int kNeedCompany[] = {239, 1067, 283, 1083, 241, 251, 1021, 263, 259, 269, 433, 287, 279,  277,
                                    501, 493,  571, 573,  575, 577, 579,  581, 583, 585, 587, 589, 5219, 297};
    constexpr int kNotOffered = 315, kForecasts = 1539;
    for (const int command : kNeedCompany)
        SetConstrictor(FindSectionByWellKnownID(command), kCompanyIsOpen, 0, 2);
    EnableSection(FindSectionByWellKnownID(kNotOffered), false);
    for (const char* command : {"wzw:sf_online_payments", "wzw:open_authorizations"}) {
        SetConstrictor(FindSectionByCommand(command), kOnlinePayments, 0, 1);
    }
    SetConstrictor(FindSectionByWellKnownID(kForecasts), kCompanyIsOpenToo, 0, 1);
}
