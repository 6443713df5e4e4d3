// "Set Date Range": asks for a report's dates before it opens, and leads to Modify Report on a preview of it.
#pragma once
#include "engine/manager/creation.h"
#include "host/forms/form.h"

// One report that is to be opened by its number.
struct RptNavRequest {
    DateCritTag dates;
    StandardReportType type{};
    OwnedReport preview;    // without a window; only for users who are asked first
    bool asked = false;     // the form was shown
    bool modified = false;  // the preview was changed in Modify Report
    bool dateSet = false;   // `dates` count; else the report has its own
};

class RptNavSetDateForm : private CFormIF {
public:
    explicit RptNavSetDateForm(RptNavRequest& itsRequest) : request(itsRequest), dates(itsRequest.dates) {}

    // Finds out what can be asked about this report. False: nothing, the form is not to be run.
    bool Prepare();

    // What the user chooses goes into the request. False: he wants no report.
    [[nodiscard]] bool Run();

private:
    bool OnCreate(FormWinTag* form) override;
    short OnObjClick(short objectId) override;
    std::int64_t OnFormEvent(FormEventType event, short objectId, std::int64_t, std::int64_t) override;

    void ChooseObjects();
    void TakeOverPreview(ReportDefTag& preview);
    void OnObjectChanged(short objectId);
    void ModifyPreview();
    bool PutDatesInOrder();  // true: they were not
    void HandOnDates();
    void ShowDates();

    RptNavRequest& request;
    DateCritTag dates;         // as shown
    DateCritTag datesOfRange;  // before others were typed
    PickListPtr ranges;
    bool showRange = false, showFromTo = false, mayModify = false;
};
