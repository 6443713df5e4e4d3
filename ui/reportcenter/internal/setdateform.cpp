#include "ui/reportcenter/internal/setdateform.h"

#include "engine/axes/dateutils.h"
#include "engine/definitions/ddm.h"
#include "engine/definitions/standardreports.h"
#include "engine/manager/generation.h"
#include "engine/report/questions.h"
#include "host/shell/reporttypes.h"
#include "ui/customise/reportmodifierform.h"
#include "ui/properties/reportproperties.h"
#include "ui/reportcenter/internal/reporttitle.h"
#include "ui/window/layouttoolbars.h"

namespace {

constexpr short kForm = 2400;
constexpr short kModifyReportForm = 10000;
constexpr short kAllRanges = 1514;

enum Object : short { kClose = 52, kRange = 102, kFrom = 105, kTo = 106, kModify = 107, kOk = 108 };

bool BooksWereEverClosed() {
    const PrefsTag& preferences = PrefsTag::Current();
    return preferences.GetCurrentClosingDate() != DateType32() ||
           preferences.GetPreviousClosingDate() != DateType32();
}

void SetDates(ReportDefTag& report, const DateCritTag& dates) {
    ShownDates(report) = dates;
    if (report.bits2.Has(RptBit2::UsePaidThruDates)) SetDateInRptCrit(&report, dates);
}

void RememberSettings(ReportDefTag& report) {
    const std::unique_ptr<CReportProperties> present = CReportProperties::Create(&report);
    report.pInitialProperties = CReportProperties::Create(report.stdReportType);
    if (present && report.pInitialProperties) report.pInitialProperties->Copy(present.get());
}

void ShowObjects(FormMgrTag* objects, std::initializer_list<short> ids, bool shown) {
    for (const short id : ids) (shown ? FormMgrShowObj : FormMgrHideObj)(objects, id);
}

}  // namespace

void RptNavSetDateForm::ChooseObjects() {
    const StandardReportType type = request.type;
    const bool hasDates = IsGraphReport(type) || ContainsDateSetting(type);
    showRange = hasDates && !HasProperty(type, DDM::ReportKeyTag::NoDateRangeList);
    showFromTo = hasDates && !HasProperty(type, DDM::ReportKeyTag::NoFromToDates);
    mayModify = !HasProperty(type, DDM::ReportKeyTag::NoModifyReportButton) && !IsGraphReport(type);
    if (type == rpt::kClosingDateExceptions) mayModify = BooksWereEverClosed();
}

void RptNavSetDateForm::TakeOverPreview(ReportDefTag& preview) {
    if (preview.critDatePickID < 0) preview.critDatePickID = kAllRanges;
    if (!HasProperty(request.type, DDM::ReportKeyTag::StandardDateList))
        ranges = RptUtilGetPickIDHandle(short(preview.critDatePickID));
    dates = ShownDates(preview);
    if (IsGraphReport(request.type)) return;
    SetCalendarTypeString(ranges.get(), preview.calendarType);
    if (!preview.pInitialProperties) RememberSettings(preview);
}

bool RptNavSetDateForm::Prepare() {
    ChooseObjects();
    ranges = PickListIDLoadResource(kAllRanges);
    if (request.preview) TakeOverPreview(*request.preview);
    request.modified = request.dateSet = false;
    request.dates = dates;
    return showRange || showFromTo;
}

bool RptNavSetDateForm::Run() {
    short result = kClose;
    FormOptions options;
    options.proc = CFormIF::Proc;
    options.refCon = static_cast<CFormIF*>(this);
    options.result = &result;
    options.fields = {Field::Var(kRange, dates.range, ranges), Field::Var(kFrom, dates.from),
                      Field::Var(kTo, dates.to)};
    FormWinCreate(HINSTANCE::Engine, kForm, std::move(options));
    request.asked = true;
    return result == kOk || result == kModify;
}

bool RptNavSetDateForm::OnCreate(FormWinTag* form) {
    FormMgrTag* objects = FormWinGetFormMgr(form);
    ShowObjects(objects, {kFrom, kTo}, showFromTo);
    ShowObjects(objects, {kRange}, showRange);
    (mayModify ? FormMgrEnableObj : FormMgrDisableObj)(objects, kModify);
    for (const short date : {kFrom, kTo}) FormMgrAddObjFormat(objects, date, kMayBeEmpty);
    ShowDates();
    FormWinSetTitle(form, ParamString(FormWinGetTitle(form), {TitleOfReportType(request.type)}));
    return true;
}

void RptNavSetDateForm::ShowDates() {
    ExpandDateCrit(&dates);
    if (dates.range != stdreports::kCustomDates) datesOfRange = dates;
    FormWinRefreshObj(m_form, kRange);
    FODateRangeRefresh(FormWinGetFormMgr(m_form), kFrom, kTo);
}

// No date at the end means no limit, not the earliest day.
bool RptNavSetDateForm::PutDatesInOrder() {
    if (dates.to == DateType32() || dates.from <= dates.to) return false;
    const DateCritTag entered = dates;
    GiveWayToNewDate(dates, datesOfRange);
    if (dates.from <= dates.to) {
        // What gave way was not typed, and does so again.
        (dates.from != entered.from ? datesOfRange.from : datesOfRange.to) = dates.from;
        return true;
    }
    request.preview ? RptPutDatesInOrder(request.preview.get(), dates) : std::swap(dates.from, dates.to);
    return true;
}

void RptNavSetDateForm::HandOnDates() {
    if (request.preview) SetDates(*request.preview, dates);
    request.dates = dates;
    request.dateSet = true;
}

std::int64_t RptNavSetDateForm::OnFormEvent(FormEventType event, short objectId, std::int64_t, std::int64_t) {
    if (event == kObjChanged) OnObjectChanged(objectId);
    return 0;
}

void RptNavSetDateForm::OnObjectChanged(short objectId) {
    if (objectId != kRange && objectId != kFrom && objectId != kTo) return;
    if (objectId != kRange) dates.range = stdreports::kCustomDates;
    // Not after the first date: its partner is probably typed next.
    if (objectId == kTo) PutDatesInOrder();
    ShowDates();
    HandOnDates();
}

void RptNavSetDateForm::ModifyPreview() {
    const std::unique_ptr<CReportProperties> settings = CReportProperties::Create(request.preview.get());
    if (!settings) return;
    CReportModifierForm dialog(settings.get(), TitleOfReportType(request.type), kModifyReportForm, 0,
                               nullptr);
    if (!dialog.DisplayUI()) return;
    request.modified = true;
    dates = ShownDates(*request.preview);
    PutDatesInOrder();
    HandOnDates();
}

short RptNavSetDateForm::OnObjClick(short objectId) {
    if (objectId == kClose) return kClickDiscard;
    if (objectId != kOk && objectId != kModify) return kClickHandled;
    if (PutDatesInOrder()) HandOnDates();
    if (objectId == kOk) return kClickAccept;
    if (request.preview) ModifyPreview();
    ShowDates();
    return kClickHandled;
}
