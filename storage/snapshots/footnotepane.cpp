#include "storage/snapshots/footnotepane.h"

#include "engine/transactions/listcriteria.h"
#include "engine/view/repview.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/pictures.h"

namespace {

constexpr int kButtonId = 12500, kTabId = 12501, kCueId = 12502, kPaneId = 12503;
constexpr int kChevronsDown = 5229, kChevronsUp = 5230, kBubble = 5231, kHandCursor = 1005;
constexpr int kPaneHeight = 190, kLowestReportWithPane = 300, kTabIndent = 20;
constexpr int kCueWidth = 16, kCueHeight = 17;
constexpr COLORREF kPaper = 0xD7F4F7, kDarkerPaper = 0xC2EAEE, kBorder = 0x67C0C9, kGrey = 0xEFEFEF;

Picture Bitmap(int id) { return LoadPicture(HINSTANCE::Engine, PictureKind::Bitmap, id); }

// High contrast keeps the desktop's colours, on which its text can be read.
ZarnColor Ground(COLORREF color) {
    if (GlueIsHighContrastThemeOn()) return kZarnBackground;
    return CreateZarnColor(ColorRefToGlueColor(color), MonoColorType::Light);
}

void UsePen(GDrawDeviceType& device, COLORREF color) {
    device.SetFG(CreateZarnColor(ColorRefToGlueColor(color), MonoColorType::Dark));
}

}  // namespace

// ---- The marker

bool FootnoteVisualCue::CreateCue(HWND pane) {
    return CreateChild(GetParent(pane), {0, 0, kCueWidth, kCueHeight}, kCueId, kZarnBackground);
}

void FootnoteVisualCue::CueRectForCell(const RECT& cell, RECT& marker) {
    const int top = cell.top + std::max(3, (cell.bottom - cell.top - kCueHeight) / 2);
    marker = {cell.right - kCueHeight, top, cell.right, top + kCueHeight};
}

void FootnoteVisualCue::ShowAtCell(const RECT& cell, int row, int column) {
    RECT place;
    CueRectForCell(cell, place);
    place.right = place.left + kCueWidth;
    MoveWindow(GetSafeHwnd(), place);
    ShowWindow(GetSafeHwnd(), ShowMode::NoActivate);
    row_ = row;
    column_ = column;
    InvalidateRect(GetSafeHwnd(), nullptr);
}

bool FootnoteVisualCue::OnMessage(WindowsMessageTag message, std::uint64_t, std::int64_t, std::int64_t&) {
    switch (message) {
        case WM_PAINT:
            GDrawUpdateDevice(GetSafeHwnd()).DrawPicture(Bitmap(kBubble), {});
            return true;
        case WM_SETCURSOR:
            GCursorSetCursor(HINSTANCE::Engine, kHandCursor);
            return true;
        case WM_LBUTTONDOWN:
            ShowWindow(GetSafeHwnd(), ShowMode::Hide);
            if (controller) controller->OnAddCommentClick(row_, column_);
            return true;
        default:
            return false;
    }
}

// ---- The tab

bool CCustombutton::OnMessage(WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam,
                              std::int64_t& answer) {
    if (message != WM_ERASEBKGND) return CMFCButton::OnMessage(message, wParam, lParam, answer);
    paintGround(*ParamRecord<GDrawDeviceType>(lParam), GetClientRect(GetSafeHwnd()));
    return true;
}

bool FootnoteHeaderWindow::CreateHeader(HWND pane) {
    pane_ = pane;
    if (!CreateChild(GetParent(pane), {}, kTabId, kZarnBackground) || !CreateButton()) return false;
    ShowWindow(GetSafeHwnd(), ShowMode::NoActivate);
    return true;
}

bool FootnoteHeaderWindow::CreateButton() {
    button_.paintGround = [this](GDrawDeviceType& device, const RECT& area) { OnEraseBkgnd(device, area); };
    if (!button_.Create(GetSafeHwnd(), {}, kButtonId, "Comments")) return false;
    button_.SetImage(Bitmap(kChevronsUp));
    button_.SetMouseCursor(HINSTANCE::Engine, kHandCursor);
    button_.Enable(false);
    SetCount(0);
    ShowWindow(button_.GetSafeHwnd(), ShowMode::NoActivate);
    return true;
}

void FootnoteHeaderWindow::SetCount(int count) {
    title_ = Util::FormatText("%s  (%d) ", "Comments", count);
    button_.SetTitle(title_);
    button_.SizeToContent();
    PositionOverPane(reportArea_);
}

bool FootnoteHeaderWindow::PositionOverPane(const RECT& reportArea) {
    if (!GetSafeHwnd() || !button_.GetSafeHwnd()) return false;
    reportArea_ = reportArea;
    const RECT size = GetClientRect(button_.GetSafeHwnd());
    const int left = reportArea.left + kTabIndent;
    const int bottom = reportArea.bottom - (IsWindowVisible(pane_) ? kPaneHeight + barOnPane_ : 0);
    MoveWindow(GetSafeHwnd(), {left, bottom - size.bottom, left + size.right, bottom});
    InvalidateRect(GetSafeHwnd(), nullptr, true);
    return true;
}

void FootnoteHeaderWindow::TogglePane() {
    const bool unfold = !IsWindowVisible(pane_);
    button_.SetImage(Bitmap(unfold ? kChevronsDown : kChevronsUp));
    openedByUser_ &= unfold;
    ShowWindow(pane_, unfold ? ShowMode::NoActivate : ShowMode::Hide);
    PositionOverPane(reportArea_);
    if (controller) controller->OnHeaderClick();
}

void FootnoteHeaderWindow::FoldIfShown() {
    if (IsWindowVisible(pane_)) TogglePane();
}

void FootnoteHeaderWindow::Unfold() {
    if (!IsWindowVisible(pane_)) TogglePane();
}

void FootnoteHeaderWindow::ShowCount(int count) {
    EnableHeader(true);
    Unfold();
    SetCount(count);
}

void FootnoteHeaderWindow::EnableHeader(bool on) {
    enabled_ = on;
    button_.Enable(on);
    if (!on) FoldIfShown();
}

RECT FootnoteHeaderWindow::GetRectInReport() const {
    return MapWindowRect(GetSafeHwnd(), GetParent(GetSafeHwnd()), GetClientRect(GetSafeHwnd()));
}

int FootnoteHeaderWindow::PictureWidth() const {
    return button_.GetImageWidth() + 2 * button_.GetImageHorzMargin();
}

void FootnoteHeaderWindow::GetTabExtent(int& left, int& right) const {
    left = kTabIndent;
    right = left + GetClientRect(GetSafeHwnd()).right - PictureWidth();
}

// The lower corners of its frame lie outside, so that it stands open on the pane.
void FootnoteHeaderWindow::OnEraseBkgnd(GDrawDeviceType& device, const RECT& area) const {
    constexpr int kCorner = 10, kBelow = 15;
    const int split = area.right - PictureWidth();
    device.FillRect({area.left, area.top, split, area.bottom}, Ground(enabled_ ? kPaper : kGrey));
    device.FillRect({split, area.top, area.right, area.bottom}, Ground(enabled_ ? kDarkerPaper : kGrey));
    UsePen(device, kBorder);
    device.Line({split, 0}, {split, area.bottom});
    device.FrameRoundRect({area.left, area.top, area.right, area.bottom + kBelow}, kCorner, kCorner, kBorder);
}

bool FootnoteHeaderWindow::OnMessage(WindowsMessageTag message, std::uint64_t wParam, std::int64_t,
                                     std::int64_t&) {
    if (message != WM_COMMAND || wParam != kButtonId) return false;
    openedByUser_ = !IsWindowVisible(pane_);
    TogglePane();
    return true;
}

// ---- The pane

bool CFootnoteWnd::CreatePane(HWND report) {
    constexpr int kMargin = 14;
    const RECT area = GetClientRect(report);
    if (!CreateChild(report, {area.left, area.bottom - kPaneHeight, area.right, area.bottom}, kPaneId))
        return false;
    SetWindowMargin(kMargin, kMargin, 0, 0);
    if (!LoadWPFWindow()) return true;
    header_ = std::make_unique<FootnoteHeaderWindow>();
    cue_ = std::make_unique<FootnoteVisualCue>();
    cue_->CreateCue(GetSafeHwnd());
    return header_->CreateHeader(GetSafeHwnd());
}

bool CFootnoteWnd::RepositionInReport(HWND report, HWND vertScrollBar, HWND horzScrollBar) {
    if (!IsWindow(report) || !GetSafeHwnd() || !header_) return false;
    RECT area = GetClientRect(report);
    if (vertScrollBar) area.right -= ScrollBarThickness();
    if (horzScrollBar) area.bottom -= ScrollBarThickness();
    MoveWindow(GetSafeHwnd(), {area.left, area.bottom - kPaneHeight, area.right, area.bottom});
    const bool isTooLow = area.bottom < kLowestReportWithPane && !header_->WasOpenedByUser();
    if (isTooLow && IsWindowVisible(GetSafeHwnd()) && !IsACommentInEditMode(false)) {
        header_->FoldIfShown();  // which lays out the report again, and the folded pane with it
        return true;
    }
    ResizeWPFWindow();
    InvalidateRect(GetSafeHwnd(), nullptr);
    return header_->PositionOverPane(area);
}

void CFootnoteWnd::SetController(IFootnoteController* controller) {
    controller_ = controller;
    if (header_) header_->controller = controller;
    if (cue_) cue_->controller = controller;
}

// Whoever is told to finish a comment must see it.
bool CFootnoteWnd::IsACommentInEditMode(bool tell) {
    if (tell && header_ && CFootnoteHostContainer::IsACommentInEditMode(false)) header_->Unfold();
    return CFootnoteHostContainer::IsACommentInEditMode(tell);
}

void CFootnoteWnd::GetActiveCell(int& row, int& column) const {
    row = activeRow_;
    column = activeColumn_;
}

void CFootnoteWnd::ResetActiveCell() { activeRow_ = activeColumn_ = -1; }

bool CFootnoteWnd::CreateNewComment(int row, int column) {
    if (IsACommentInEditMode(true) || !CFootnoteHostContainer::CreateNewComment(row, column)) return false;
    activeRow_ = row;
    activeColumn_ = column;
    return true;
}

void CFootnoteWnd::UpdateComment(const TString& text, int index, int count) {
    SetHeaderCount(count);
    AddComment(text, index, {});
}

void CFootnoteWnd::UpdateCommentCount(int count) {
    SetHeaderCount(count);
    if (header_ && count == 0) header_->EnableHeader(false);
}

void CFootnoteWnd::SetHeaderCount(int count) {
    if (header_) header_->ShowCount(count);
}

void CFootnoteWnd::GetHeaderRect(RECT& rect) const { rect = header_ ? header_->GetRectInReport() : RECT{}; }

bool CFootnoteWnd::OnCommentDelete(int index) { return controller_ && controller_->OnDeleteComment(index); }
bool CFootnoteWnd::OnCommentEdit(int index) { return controller_ && controller_->OnEditCommentClick(index); }
bool CFootnoteWnd::OnCommentSelect(int index) { return controller_ && controller_->OnSelectComment(index); }

bool CFootnoteWnd::OnCommentSave(int index, const TString& text, int row, int column, bool edit,
                                 TString& byline) {
    FootnoteRecord comment{.row = row, .col = column, .data = text};
    if (!controller_ || !controller_->OnSaveComment(index, comment, edit)) return false;
    byline = FootnoteByline(comment);
    return true;
}

void CFootnoteWnd::OnNewCommentCancel() {
    if (controller_) controller_->OnNewCommentCancelled();
}

void CFootnoteWnd::OnEraseBkgnd(GDrawDeviceType& device) const {
    const RECT area = GetClientRect(GetSafeHwnd());
    device.FillRect(area, Ground(kPaper));
    UsePen(device, kBorder);
    device.FrameRect(area);
    if (!header_) return;
    int left = 0, right = 0;
    header_->GetTabExtent(left, right);
    device.FillRect({left + 1, 0, right, 2}, Ground(kPaper));  // opens the frame below the tab
}

bool CFootnoteWnd::OnMessage(WindowsMessageTag message, std::uint64_t wParam, std::int64_t lParam,
                             std::int64_t& answer) {
    if (message != WM_ERASEBKGND) return CFootnoteHostContainer::OnMessage(message, wParam, lParam, answer);
    OnEraseBkgnd(*ParamRecord<GDrawDeviceType>(lParam));
    return true;
}

// ---- Of a report

TViewBitset VisibleTypes() {
    const TViewBitset* permitted = PermittedTransactionTypes();
    return permitted && permitted->any() ? *permitted : ~TViewBitset();
}

bool AreVisible(const TViewBitset& types) { return ForbiddenTypes(types).none(); }

void FootnotePane::Notify(const CNotifyRightsChanged*) {
    if (!AreVisible(seenTypes)) GluePostMessage(GetParent(GetSafeHwnd()), WM_CLOSE);
}

bool FootnotePane::Create(HWND parent) {
    if (!CreatePane(parent)) return false;
    handler_ = MakeFootnoteController(*this, store);
    handler_->SetNotificationSink(&sink_);
    return true;
}

bool FootnotePane::HasComment(int row, int column) const {
    FootnoteRecord comment;
    GetActiveCell(comment.row, comment.col);
    for (int next = 0; comment.row != row || comment.col != column; ++next)
        if (!store.GetFootnote(next, comment)) return false;
    return true;
}

// The view ends above a pane that is shown, and its scroll bars with it.
void RptPlaceCommentPane(ReportDefTag* report) {
    const ReportTag* view = report->tree.hRV;
    if (!report->pFootnotes || !view) return;
    const bool isFolded = !IsWindowVisible(report->pFootnotes->GetSafeHwnd());
    const auto beside = [&](ViewBit shown, ScrollBarTag* bar) {
        return isFolded && view->bits.Has(shown) ? ScrollBarGetWindow(bar) : HWND();
    };
    if (FootnoteHeaderWindow* tab = report->pFootnotes->GetHeader())
        tab->SetBarOnPane(view->bits.Has(ViewBit::HScrollShown) ? ScrollBarThickness() : 0);
    report->pFootnotes->RepositionInReport(report->hWnd, beside(ViewBit::VScrollShown, view->vScroll),
                                           beside(ViewBit::HScrollShown, view->hScroll));
}

bool RptIsTypingComment(const ReportDefTag* report) {
    FootnotePane* pane = report->pFootnotes.get();
    return pane && pane->IsWpfWindowFocused() && pane->IsACommentInEditMode(false);
}

bool RptIsCommentUnfinished(const ReportDefTag* report) {
    IFootnoteController* controller = report->pFootnotes ? report->pFootnotes->Controller() : nullptr;
    return controller && controller->IsEditingComment();
}

int FootnotePane::HeightInReport() const {
    if (!IsWindowVisible(GetSafeHwnd())) return 0;
    const RECT area = GetClientRect(GetSafeHwnd());
    return area.bottom - area.top;
}

void FootnotePane::HideMarker() {
    if (const FootnoteVisualCue* marker = GetVisualCue()) ShowWindow(marker->GetSafeHwnd(), ShowMode::Hide);
}
