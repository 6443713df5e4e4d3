#include "engine/definitions/ddmbases.h"

#include "engine/definitions/catalogue.h"
#include "ui/customise/displaypage.h"
#include "ui/customise/filterspage.h"
#include "ui/properties/reportproperties.h"

namespace DDM {

KindCallback::KindCallback(ReportTypeTag kind)
    : kind_(*std::ranges::find(ReportKindTable, kind, &ReportCallBackFuncTag::reportKind)) {}

std::uint8_t KindCallback::GetTreeType() const { return std::uint8_t(kind_.treeKind); }

using Tree = TreeTAG*;
using enum ReportMsgTag;
MsgValue KindCallback::OnGetTransDict(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, GetTransDict, a, b);
}
MsgValue KindCallback::OnGetTransLine(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, GetTransLine, a, b);
}
MsgValue KindCallback::OnPopulate(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, Populate, a, b);
}
MsgValue KindCallback::OnGetRowHeaders(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, GetRowHeaders, a, b);
}
MsgValue KindCallback::OnGetTransHeader(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, GetTransHeader, a, b);
}
MsgValue KindCallback::OnGetTransFooter(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, GetTransFooter, a, b);
}
MsgValue KindCallback::OnKiroZoom(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, KiroZoom, a, b);
}
MsgValue KindCallback::OnRecalcStart(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, RecalcStart, a, b);
}
MsgValue KindCallback::OnRecalcDone(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, RecalcDone, a, b);
}
MsgValue KindCallback::OnDestroy(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, Destroy, a, b);
}
MsgValue KindCallback::OnIsStable(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, IsStable, a, b);
}
MsgValue KindCallback::OnFixUpRowParents(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, FixUpRowParents, a, b);
}
MsgValue KindCallback::OnGetTransLineFormula(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, GetTransLineFormula, a, b);
}
MsgValue KindCallback::OnGetTransFooterFormula(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, GetTransFooterFormula, a, b);
}
MsgValue KindCallback::OnGetColWidth(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, GetColWidth, a, b);
}
MsgValue KindCallback::OnIsEdListReport(Tree t, MsgValue a, MsgValue b) {
    return kind_.callBackProc(t, IsEdListReport, a, b);
}
MsgValue KindCallback::OnCreateReport(ReportDefTag* report, MsgValue a, MsgValue b) {
    return kind_.reportProc(report, RptProcMsgTag::CreateReport, a, b);
}

// ---- Lists

namespace {
constexpr ReportPropertyTag kListSettings{3};
constexpr ReportDisplayTag kColumnsPage{10};
constexpr ReportFilterTag kListFilters{2};
constexpr short kColumnsForm = 10124;
}  // namespace

ToolbarTag* ListCallback::CreateToolbar(ReportDefTag*) { return nullptr; }
ReportDefSize ListCallback::GetReportDefSize() const { return ReportDefSize::ListReportDefTag; }
std::unique_ptr<CReportProperties> ListCallback::CreateProperties(ReportDefTag* report) {
    return CReportProperties::Create(report, kListSettings);
}
std::unique_ptr<CReportModifierForm::CSubForm> ListCallback::CreateDisplaySubForm(CReportModifierForm* form) {
    return CRMDisplay::Create(form, kColumnsPage, kColumnsForm);
}
std::unique_ptr<CReportModifierForm::CSubForm> ListCallback::CreateFiltersSubForm(CReportModifierForm* form) {
    return CRMFilters::Create(form, kListFilters);
}

}  // namespace DDM
