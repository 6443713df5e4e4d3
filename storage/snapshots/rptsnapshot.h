#pragma once
#include "engine/definitions/rptdef.h"
#include "host/windows/panels.h"
// null: none made
ReportDefTag* CreateSnapshot(ReportDefTag*);
ReportStep SaveSnapshot;
void SaveAsNewSnapshot(ReportDefTag*, const TString& name);
ReportTypeTest IsSnapshotAllowedForReportType;
// more:
class ReportSnapshotMgr {
public:
    static ReportSnapshotMgr* GetInstance();
    ReportDefTag* OpenSnapshot(int id, bool show);
    bool IsSnapshotOpen(int id), DeleteSnapshot(int id);
};
class ReportSnapshotView {
public:
    static ReportSnapshotView& Instance();
    void BringToFront();
};
// stop false: was not running
struct LoadTimer;
LoadTimer* LoadTimerInstance();
void LoadTimerStart(LoadTimer*), LoadTimerRelease();
bool LoadTimerStop(LoadTimer*);
unsigned LoadTimerElapsedMs(LoadTimer*);

// a comment on a cell: display row, column entry
struct FootnoteRecord {
    int row = -1, col = -1, priority{};
    TString data;
    unsigned short createdUser{}, modifiedUser{};
    unsigned creationTimeStamp{}, modifiedTimeStamp{};
};
// more:
class CFootnoteDataModelStore {
public:
    int GetFootnoteCount() const;
    bool GetFootnote(int index, FootnoteRecord&) const, HasChanges() const;
};
class FootnoteVisualCue : public CWnd {
public:
    static void CueRectForCell(const RECT& cell, RECT& marker);
    void ShowAtCell(const RECT& cell, int row, int column);
};
class CFootnoteWnd : public CFootnoteHostContainer {
public:  // the comment pane
    // -1, -1: none
    bool RepositionInReport(HWND report, HWND vertScrollBar, HWND horzScrollBar);
    void GetActiveCell(int&row, int&column) const, ResetActiveCell(), GetHeaderRect(RECT&) const;
    FootnoteVisualCue* GetVisualCue() const;
};  // answers its panel's call-backs
class FootnotePane : public CFootnoteWnd {
public:
    explicit FootnotePane(ReportDefTag*);
    ~FootnotePane();
    int Create(HWND parent);
    CFootnoteDataModelStore store;
};
