// What happens when the user adds, edits, deletes or chooses a comment. The controller alone changes the
// comment store; its sink then brings the report's view up to date.
#pragma once
#include "engine/view/footnotemodel.h"
#include "host/foundation/callbacks.h"

class CFootnoteWnd;
struct ReportDefTag;

struct FootnoteNotificationData {
    enum Code { kAdded = 1, kDeleted, kHeaderClicked, kSelected, kEdited, kDropped, kDroppedAtOnce } code;
    int row = -1, column = -1;  // of kSelected
};

class CFootnoteNotification : public CNotify<FootnoteNotificationData> {
public:
    explicit CFootnoteNotification(ReportDefTag* report) : report_(report) {}
    void Notify(const FootnoteNotificationData* event) override;

private:
    ReportDefTag* report_;
};

class IFootnoteController {
public:
    virtual ~IFootnoteController() = default;
    virtual bool OnAddCommentClick(int row, int column) = 0;  // false: there is no room for another
    virtual bool OnEditCommentClick(int index) = 0;           // in a form of its own
    virtual bool OnDeleteComment(int index) = 0;
    virtual bool OnHeaderClick() = 0;
    virtual bool OnSelectComment(int index) = 0;
    virtual void SetNotificationSink(CFootnoteNotification* sink) = 0;
    virtual bool LoadComments() = 0;  // shows those of the store in the pane
    virtual bool OnSaveComment(int index, FootnoteRecord& record, bool edit) = 0;
    virtual bool IsEditingComment() = 0;  // and tells the user so
    virtual void OnNewCommentCancelled() = 0;
};

// Links itself into both; they must outlive it.
std::unique_ptr<IFootnoteController> MakeFootnoteController(CFootnoteWnd& pane,
                                                            CFootnoteDataModelStore& store);

// "Created by" or "Modified by" and the user.
TString FootnoteByline(const FootnoteRecord& comment);
