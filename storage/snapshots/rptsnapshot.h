// Commented reports: a report frozen with its data, and the comments on its cells.
#pragma once
#include "engine/definitions/rptdef.h"
#include "host/output/snapshotstore.h"
#include "host/windows/panels.h"

ReportDefTag* CreateSnapshot(ReportDefTag* report);  // null: none made
void SaveSnapshot(ReportDefTag* report);
void SaveAsNewSnapshot(ReportDefTag* report, const TString& name);
bool IsSnapshotAllowedForReportType(StandardReportType type);

class ReportSnapshotMgr {
public:
    static ReportSnapshotMgr* GetInstance();
    ReportDefTag* OpenSnapshot(int id, bool show);
    bool IsSnapshotOpen(int id);
    std::vector<ReportSnapshotMetadata> GetVisibleSnapshots();
    bool DeleteSnapshot(int id);
};
class ReportSnapshotView {
public:
    static ReportSnapshotView& Instance();
    void BringToFront();
};

// Measures how long a report takes to open; one for the process.
struct LoadTimer;
LoadTimer* LoadTimerInstance();
void LoadTimerStart(LoadTimer* timer);
bool LoadTimerStop(LoadTimer* timer);  // false: it was not running
unsigned LoadTimerElapsedMs(LoadTimer* timer);
void LoadTimerRelease();

// A comment on a cell: display row and column entry.
struct FootnoteRecord {
    int row = -1, col = -1, priority{};
    TString data;
    unsigned short createdUser{}, modifiedUser{};
    unsigned creationTimeStamp{}, modifiedTimeStamp{};
};
class CFootnoteDataModelStore {
public:
    int GetFootnoteCount() const;
    bool GetFootnote(int index, FootnoteRecord& record) const;
    bool HasChanges() const;
};
class FootnoteVisualCue : public CWnd {
public:
    static void CueRectForCell(const RECT& cell, RECT& marker);
    void ShowAtCell(const RECT& cell, int row, int column);
};
// The comment pane; answers its panel's calls.
class CFootnoteWnd : public CFootnoteHostContainer {
public:
    bool RepositionInReport(HWND report, HWND vertScrollBar, HWND horzScrollBar);
    void GetActiveCell(int& row, int& column) const;  // -1, -1: none
    void ResetActiveCell();
    void GetHeaderRect(RECT& rect) const;
    FootnoteVisualCue* GetVisualCue() const;

protected:
    bool OnCommentDelete(int index) override;
    bool OnCommentEdit(int index) override;
    bool OnCommentSelect(int index) override;
    bool OnCommentSave(int index, const Util::TString& text, int row, int column, bool edit,
                       Util::TString& byline) override;
    void OnNewCommentCancel() override;
};
class FootnotePane : public CFootnoteWnd {
public:
    explicit FootnotePane(ReportDefTag* report);
    ~FootnotePane();
    int Create(HWND parent);  // its width; 0: none was made
    CFootnoteDataModelStore store;
};
