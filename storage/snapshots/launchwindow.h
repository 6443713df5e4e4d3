// The window "Commented Reports": the stored ones that the user may see, to display, print, send, rename or
// delete. There is at most one; it follows every change of the stored reports.
#pragma once
#include "host/forms/rowlist.h"
#include "host/shell/command.h"
#include "storage/snapshots/rptsnapshot.h"

struct MenuStateRequest;

struct SnapshotListRow {
    TString name, createdDate, creator;
    std::int32_t id = 0;
    std::uint32_t createdTime = 0;
};

class ReportSnapshotView : CNotify<CNotifyReportSnapshot>, CNotify<CNotifyRightsChanged> {
public:
    static ReportSnapshotView& Instance();  // opens the window when there is none; good until it closes
    void BringToFront();

    FormWinTag* Form() const { return form_; }
    const std::vector<SnapshotListRow>& Rows() const { return rows_; }
    const SnapshotListRow* Selected() const;  // null: none
    void OnHeaderClick(short column);

private:
    ReportSnapshotView() = default;
    static std::int64_t FormProc(FormWinTag*, FormEventType, FormObjTag*, short objectId, std::int64_t p1,
                                 std::int64_t p2);
    void Notify(const CNotifyReportSnapshot* changed) override { ReadAgain(changed->id); }
    void Notify(const CNotifyRightsChanged*) override { ReadAgain(0); }
    void ReadAgain(std::int32_t changed);  // selects that one, if there is one

    void Open();
    void OnCreate(FormWinTag* form);
    void LoadRows();
    void SortRows(std::int32_t idToSelect);
    void SelectRowById(std::int32_t id);
    std::int32_t SelectedId() const;
    short GetSelection() const { return selected_; }
    std::int32_t SetSelection(const short& row, CBFunctor0);
    std::int64_t GetRowCount() const { return std::int64_t(rows_.size()); }
    void GetRowTexts(ListRowRequest& request) const;
    void EnableButtons();
    void OnInitMenu(const MenuStateRequest& request) const;
    bool OnDoMenuCommand(short command);
    void OnButton(short button);
    void OnRowActivate();
    ReportDefTag* OpenSelected(bool show);
    void OpenFor(const char* action, void (*use)(ReportDefTag*));

    FormWinTag* form_ = nullptr;
    short selected_ = -1;
    std::vector<SnapshotListRow> rows_;
};

// The command that brings the window to the front.
class WZReportSnapshotLaunch : public WZCommand {
public:
    WZReportSnapshotLaunch(HINSTANCE module, const TString& id) : WZCommand(module, id) {}
    std::int32_t Execute(const CArguments&, const WZCommandMap*) const override;
};
