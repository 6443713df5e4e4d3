// The windows of a commented report's comments: the pane along its bottom, the tab that folds the pane, and
// the marker that offers a comment for the cell under the pointer. What the user does in them goes to the
// controller (footnotecontroller.h).
#pragma once
#include "host/journal/transtypes.h"
#include "host/shell/notifications.h"
#include "host/windows/drawing.h"
#include "host/windows/panels.h"
#include "storage/snapshots/footnotecontroller.h"

class FootnoteVisualCue : public CWnd {
public:
    bool CreateCue(HWND pane);
    static void CueRectForCell(const RECT& cell, RECT& marker);
    void ShowAtCell(const RECT& cell, int row, int column);

    IFootnoteController* controller = nullptr;

private:
    bool OnMessage(WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam,
                   std::int64_t& answer) override;
    int row_ = -1, column_ = -1;
};

// The tab's button, which lets the tab show through.
class CCustombutton : public CMFCButton {
public:
    std::function<void(GDrawDeviceType&, const RECT&)> paintGround;

private:
    bool OnMessage(WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam,
                   std::int64_t& answer) override;
};

class FootnoteHeaderWindow : public CWnd {
public:
    bool CreateHeader(HWND pane);
    bool PositionOverPane(const RECT& reportArea);
    void SetBarOnPane(int height) { barOnPane_ = height; }  // a scroll bar lies between tab and open pane
    void TogglePane();
    void FoldIfShown();
    void Unfold();
    void ShowCount(int count);   // and unfolds the pane
    void EnableHeader(bool on);  // off: grey, and the pane is folded
    RECT GetRectInReport() const;
    void GetTabExtent(int& left, int& right) const;  // in the pane, without the picture
    const TString& Title() const { return title_; }
    // The user opened the pane with the tab, and has it open since.
    bool WasOpenedByUser() const { return openedByUser_; }

    IFootnoteController* controller = nullptr;

private:
    bool OnMessage(WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam,
                   std::int64_t& answer) override;
    bool CreateButton();
    void SetCount(int count);
    void OnEraseBkgnd(GDrawDeviceType& device, const RECT& area) const;
    int PictureWidth() const;

    HWND pane_;
    CCustombutton button_;
    TString title_;
    RECT reportArea_;
    int barOnPane_ = 0;
    bool enabled_ = false, openedByUser_ = false;
};

class CFootnoteWnd : public CFootnoteHostContainer {
public:
    bool CreatePane(HWND report);
    // The scroll bars are those that are shown.
    bool RepositionInReport(HWND report, HWND vertScrollBar, HWND horzScrollBar);
    void SetController(IFootnoteController* controller);

    // The cell whose new comment is being written; -1, -1: none.
    void GetActiveCell(int& row, int& column) const;
    void ResetActiveCell();
    bool IsACommentInEditMode(bool tell) override;
    bool CreateNewComment(int row, int column) override;
    void UpdateComment(const TString& text, int index, int count);
    void UpdateCommentCount(int count);  // 0 folds the pane
    void SetHeaderCount(int count);

    void GetHeaderRect(RECT& rect) const;  // in the report's window
    // Null when the list of comments could not be made.
    FootnoteHeaderWindow* GetHeader() const { return header_.get(); }
    FootnoteVisualCue* GetVisualCue() const { return cue_.get(); }

    bool OnCommentDelete(int index) override;
    bool OnCommentEdit(int index) override;
    bool OnCommentSelect(int index) override;
    bool OnCommentSave(int index, const TString& text, int row, int column, bool edit,
                       TString& byline) override;
    void OnNewCommentCancel() override;

private:
    bool OnMessage(WindowsMessageTag, std::uint64_t wParam, std::int64_t lParam,
                   std::int64_t& answer) override;
    void OnEraseBkgnd(GDrawDeviceType& device) const;

    std::unique_ptr<FootnoteHeaderWindow> header_;
    std::unique_ptr<FootnoteVisualCue> cue_;
    IFootnoteController* controller_ = nullptr;
    int activeRow_ = -1, activeColumn_ = -1;
};

// The types of transactions that the user may see now; all of them, where nothing is hidden.
TViewBitset VisibleTypes();
bool AreVisible(const TViewBitset& types);  // none: whether he may see every type

// All that a commented report has for its comments. It closes the report when the user may no longer see what
// it was made of.
class FootnotePane : public CFootnoteWnd, public ShownComments, CNotify<CNotifyRightsChanged> {
public:
    explicit FootnotePane(ReportDefTag* report) : sink_(report) {}
    const CFootnoteDataModelStore& Store() const override { return store; }
    void GetActiveCell(int& row, int& column) const override { CFootnoteWnd::GetActiveCell(row, column); }
    int HeightInReport() const override;
    void HideMarker() override;
    bool Create(HWND parent);
    IFootnoteController* Controller() const { return handler_.get(); }  // null before Create
    bool HasComment(int row, int column) const;                         // also one that is being written

    CFootnoteDataModelStore store;
    const TViewBitset seenTypes = VisibleTypes();  // of transactions, by who froze or opened it

private:
    void Notify(const CNotifyRightsChanged*) override;
    CFootnoteNotification sink_;
    std::unique_ptr<IFootnoteController> handler_;
};

// Lays the report's pane, if it has one, along the bottom of its window.
void RptPlaceCommentPane(ReportDefTag* report);
// A comment is being written, and what is typed goes there.
bool RptIsTypingComment(const ReportDefTag* report);
// True: a comment is being written, and the user was asked to finish that first.
bool RptIsCommentUnfinished(const ReportDefTag* report);
