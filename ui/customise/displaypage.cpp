/*
 * Runs the display page of the report dialog, where dates, basis, column axis and advanced options
 * are set. Tables of options tie the form's objects to the settings, and binding, reverting and
 * looking up a binder all go through the same list. The page edits the dialog's working copy,
 * while the advanced form edits a further copy that is taken over only on OK. Between StartUI and
 * FinishUI a changed date range calls back to renew the help lines, which also depend on the
 * calendar type.
 */
#include "ui/customise/displaypage.h"

#include "engine/axes/dateutils.h"
#include "engine/definitions/ddm.h"
#include "host/windows/dialogs.h"
#include "ui/customise/summarypages.h"
#include "ui/window/rptwind.h"

using namespace displayobjects;
using namespace pageoptions;

namespace {

using P = CReportProperties;

PickListPtr ReportDateRanges(const P& settings) {
    constexpr short kExpiryRanges = 1601;
    const bool isByExpiry = HasProperty(settings.GetStandardReport(), DDM::ReportKeyTag::ByExpiry);
    return isByExpiry ? RptUtilGetPickIDHandle(kExpiryRanges) : AllDateRanges(settings);
}

// The Reverted entries name no form object. They are in the table so that ResetProperties also
// covers settings that have no field of their own here.
constexpr Option kDisplayOptions[] = {
    Setting<&P::BasisBinder, &P::GetBasis, &P::SetBasis>({kAccrual, kCash}),
    Shown<&P::DateRangeBinder>({kDates}, ReportDateRanges),
    Shown<&P::FromDateBinder>({kFrom}),
    Shown<&P::ToDateBinder>({kTo}),
    Reverted<&P::GetDateCrit, &P::SetDateCrit>(),
    Reverted<&P::GetRowAxis, &P::SetRowAxis>(),
    Setting<&P::ColumnAxisBinder, &P::GetColumnAxis, &P::SetColumnAxis>({kColumnAxis}, ColumnAxes),
    Reverted<&P::GetIncludedRows, &P::SetIncludedRows>(),
    Reverted<&P::GetIncludedColumns, &P::SetIncludedColumns>(),
    Reverted<&P::GetCalculateOpenBalances, &P::SetCalculateOpenBalances>(),
};

// Used only by the advanced form. ResetProperties does not read this table, which is why included
// rows, included columns and open balances also have Reverted entries above.
constexpr Option kAdvancedOptions[] = {
    Shown<&P::IncludedRowsBinder>({10300, 10301, 10302}),
    Shown<&P::IncludedColumnsBinder>({10303, 10304, 10305}),
    Shown<&P::CalendarTypeBinder>({10306, 10307, 10308}),
    Shown<&P::CalculateOpenBalancesBinder>({10309, 10310}),
    Switch<&CRPBudget::GetShowOnlyBudgetedRows, &CRPBudget::SetShowOnlyBudgetedRows>(
        CRMDisplay::CAdvancedForm::kOnlyBudgeted),
};

// The date ranges that a page may have.
struct DateGroup {
    // Numbers of form objects: the pick list, its two dates and the line of help text.
    short ranges, from, to, help;
};
// A page need not have all three groups: where BinderOf finds nothing for the pick list, the group
// is passed over.
constexpr DateGroup kDateGroups[] = {{kDates, kFrom, kTo, kDatesHelp},
                                     {kEnteredDates, kEnteredFrom, kEnteredTo, kEnteredHelp},
                                     {kPaidDates, kPaidFrom, kPaidTo, kPaidHelp}};

// The string blocks of help lines, and the ranges in the order of their lines.
constexpr std::pair<CalendarTypeTag, int> kHelpBlocks[] = {
    {kFiscalYear, 26000}, {kCalendarYear, 26001}, {kTaxYear, 26002}};
constexpr std::int64_t kRangesOfHelp[] = {0, 1,  2,  19, 3,  20, 4,  21, 5,  6,  7,  8,  22,
                                          9, 23, 10, 24, 11, 12, 14, 15, 16, 17, 18, 13, 56};

// Only for binders whose field holds a 64-bit integer; std::get throws for any other kind.
std::int64_t NumberIn(const FOBinderVoidStar& binder) { return std::get<std::int64_t>(binder.GetField()); }

// Budget and Forecast share a form, so the form's number alone cannot tell them apart. 0 means
// that there is no advanced form.
short AdvancedFormOf(ReportAdvancedFormTag kind) {
    using Form = CRMDisplay::CAdvancedForm;
    switch (kind) {
        case ReportAdvancedFormTag::General:
            return Form::kGeneral;
        case ReportAdvancedFormTag::Transaction:
            return Form::kTransaction;
        case ReportAdvancedFormTag::Aging:
            return Form::kAging;
        case ReportAdvancedFormTag::IncludeOnly:
            return Form::kIncludeOnly;
        case ReportAdvancedFormTag::Budget:
        case ReportAdvancedFormTag::Forecast:
            return Form::kBudget;
    }
    return 0;
}

}  // namespace

CRMDisplay::CRMDisplay(CReportModifierForm* dialog, short subFormId) : CSubForm(dialog, subFormId) {
    Offer(kDisplayOptions);
}

// Adds to what is there, so the options from the constructor come before those offered later.
void CRMDisplay::Offer(std::span<const Option> options) {
    options_.insert(options_.end(), options.begin(), options.end());
}

BinderPtr CRMDisplay::BinderOf(short object) const {
    return pageoptions::BinderOf(options_, object, *GetWorkingCopy());
}

bool CRMDisplay::SetOffsets(SubFormTag* subForm) {
    std::vector<Field> fields = FieldsOf(options_, *GetWorkingCopy());
    AddOwnFields(fields);
    return SubFormSetOffsets(subForm, GetSubFormID(), std::move(fields));
}

void CRMDisplay::ResetProperties() { pageoptions::Revert(options_, *GetWorkingCopy()); }

bool CRMDisplay::Validate() {
    const P& settings = *GetWorkingCopy();
    // Only where the user has a choice: many reports have no use for one of their axes.
    const bool canChoose = FormMgrGetObjHandle(GetFormMgr(), kColumnAxis) != nullptr;
    if (!canChoose || ValidateRowCol(settings.GetRowAxis(), settings.GetColumnAxis())) return true;
    WarnOfSameHeadings();
    return false;
}

int CRMDisplay::GetHapID(TString* helpId) {
    *helpId = "HAP_MODIFY_REPORT_DISPLAY_OPTIONS";
    return 1;
}

// ---- Check boxes that need another

bool CRMDisplay::IsOn(short object) const {
    // An object without a binder counts as off, so whatever needs it gets disabled.
    const BinderPtr binder = BinderOf(object);
    return binder && NumberIn(*binder) != 0;
}

// Forbidding also sets the value to 0, so that a disabled box leaves no setting on. Allowing it
// again only enables the box and does not bring the old value back.
void CRMDisplay::Allow(short object, bool isAllowed) {
    if (isAllowed) return FormMgrEnableObj(GetFormMgr(), object);
    if (const BinderPtr binder = BinderOf(object)) binder->SetField(std::int64_t(0), {});
    FormMgrDisableObj(GetFormMgr(), object);
    FormMgrRefreshObj(GetFormMgr(), object);
}

// One pass in list order. If B needs A and C needs B, B must come before C: B is then already
// cleared when C is checked.
void CRMDisplay::UpdateDependentOptions() {
    for (const Option& option : options_) {
        if (option.needs != 0) Allow(option.objects.front(), IsOn(option.needs));
    }
}

// ---- Date ranges

void CRMDisplay::StartUI() {
    for (const DateGroup& group : kDateGroups) {
        if (const BinderPtr range = BinderOf(group.ranges))
            range->Advise(CBFunctor0(this, &CRMDisplay::DateRangeHasChanged));
    }
}

// Takes back each callback that StartUI registered. The functor holds `this`, so none may remain
// registered once the page is gone.
void CRMDisplay::FinishUI() {
    for (const DateGroup& group : kDateGroups) {
        if (const BinderPtr range = BinderOf(group.ranges))
            range->Unadvise(CBFunctor0(this, &CRMDisplay::DateRangeHasChanged));
    }
}

void CRMDisplay::InitializeFields() {
    for (const DateGroup& group : kDateGroups) {
        for (short date : {group.from, group.to}) FormMgrSetObjFormat(GetFormMgr(), date, kMayBeEmpty);
    }
    // No range has changed yet, so the help lines are filled here for the first time.
    DateRangeHasChanged();
}

// For a fiscal year and range 20, which is at position 5, the answer is block 26000 and index 6,
// as the lines count from 1. On false, both outputs are left untouched.
bool CRMDisplay::LookupDateHelpStringID(std::int64_t range, int* block, int* index) const {
    const auto* texts = std::ranges::find(kHelpBlocks, GetWorkingCopy()->GetCalendarType(),
                                          [](const auto& each) { return each.first; });
    const auto* line = std::ranges::find(kRangesOfHelp, range);
    if (texts == std::end(kHelpBlocks) || line == std::end(kRangesOfHelp)) return false;
    *block = texts->second;
    *index = int(line - kRangesOfHelp) + 1;
    return true;
}

// A range without a help line leaves the title as it was.
void CRMDisplay::DateRangeHasChanged() {
    if (!GetFormMgr()) return;
    for (const DateGroup& group : kDateGroups) {
        const BinderPtr range = BinderOf(group.ranges);
        int block = 0, index = 0;
        if (range && LookupDateHelpStringID(NumberIn(*range), &block, &index))
            FormMgrSetObjTitle(GetFormMgr(), group.help, GetIndStringC(HINSTANCE::Engine, block, index));
    }
}

// ---- Advanced Options

FormClickReturnType CRMDisplay::OnObjClick(short objectId, std::int64_t p1, std::int64_t p2, short* extra) {
    if (objectId == kAdvanced) {
        ShowAdvancedOptions();
        return kClickOrdinary;
    }
    const FormClickReturnType answer = CSubForm::OnObjClick(objectId, p1, p2, extra);
    // Comes after the base class has handled the click, because the texts are built from the
    // calendar type then in the working copy.
    if (objectId == kRevert) CalendarHasChanged();
    return answer;
}

std::unique_ptr<CRMDisplay::CAdvancedForm> CRMDisplay::CreateAdvancedForm() {
    P* settings = GetWorkingCopy();
    const StandardReportType type = settings->GetStandardReport();
    // The page's own form number is only the fallback: where the report type has a definition,
    // that decides both the form and whether it is a forecast.
    auto formId = short(GetAdvancedFormID());
    bool isForecast = dynamic_cast<CRMForecastDisplay*>(this) != nullptr;
    if (const auto* definition = DDM::DefinitionOf(type)) {
        const ReportAdvancedFormTag kind = definition->GetAdvancedFormType(this);
        formId = AdvancedFormOf(kind);
        isForecast = kind == ReportAdvancedFormTag::Forecast;
    }
    if (formId == 0) return nullptr;
    if (isForecast) return std::make_unique<CRMForecastDisplay::CAdvancedForm>(settings, formId);
    return std::make_unique<CAdvancedForm>(settings, formId);
}

void CRMDisplay::ShowAdvancedOptions() {
    const std::unique_ptr<CAdvancedForm> form = CreateAdvancedForm();
    if (form && form->DisplayUI()) CalendarHasChanged();
}

void CRMDisplay::CalendarHasChanged() {
    // The names of the ranges depend on the calendar type, and so do the help lines, which are
    // renewed last.
    for (const DateGroup& group : kDateGroups) {
        if (const PickListPtr ranges = FormObjGetPickList(FormMgrGetObjHandle(GetFormMgr(), group.ranges)))
            SetCalendarTypeString(ranges.get(), GetWorkingCopy()->GetCalendarType());
        FormMgrRefreshObj(GetFormMgr(), group.ranges);
    }
    DateRangeHasChanged();
}

bool CRMDisplay::CAdvancedForm::DisplayUI() {
    // The form's fields are bound to this copy, so closing it with anything but OK leaves the
    // page's settings unchanged.
    const std::unique_ptr<P> edited = P::Create(settings_->GetStandardReport());
    edited->Copy(settings_);
    short closedBy = -1;
    FormOptions options;
    options.proc = Proc;
    options.refCon = static_cast<CFormIF*>(this);
    options.result = &closedBy;
    options.fields = FieldsOf(kAdvancedOptions, *edited);
    // The form must be finished when this returns: it writes to `closedBy` and `edited`, which are
    // local, and the result is read right away.
    FormWinCreate(HINSTANCE::Engine, formId_, std::move(options));
    if (closedBy == kFormOk) settings_->Copy(edited.get());
    return closedBy == kFormOk;
}

// Works back from the page's form number to a kind. Forecast is never answered, since its form is
// found as Budget; a number that matches none of the three gives General.
ReportAdvancedFormTag DDM::ReportDefinitionTemplate::GetAdvancedFormType(CRMDisplay* page) const {
    using enum ReportAdvancedFormTag;
    const int formId = page ? page->GetAdvancedFormID() : 0;
    for (ReportAdvancedFormTag kind : {Transaction, Budget, Aging}) {
        if (AdvancedFormOf(kind) == formId) return kind;
    }
    return General;
}
