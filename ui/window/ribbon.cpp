#include "ui/window/ribbon.h"

#include "engine/report/regeneration.h"
#include "engine/report/reportkeys.h"
#include "host/foundation/settings.h"
#include "host/foundation/xml.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "ui/window/internal/layoutbar.h"
#include "ui/window/rptwind.h"

namespace {

using ControlId = std::pair<int, int>;
constexpr int kButtonBar = 0, kLayoutToolbar = 1;

struct Control {
    ControlId id;
    const char* name;
    const char* kind;
};
constexpr Control kControls[] = {
    {{0, 1}, "Customize", "LargeRibbonButton"},
    {{0, 2}, "Hide", "Button"},
    {{0, 3}, "Collapse", "Button"},
    {{0, 4}, "Print", "RibbonMenu"},
    {{0, 5}, "Memorize", "SmallRibbonButton"},
    {{0, 6}, "Refresh", "Button"},
    {{0, 7}, "Excel", "RibbonMenu"},
    {{0, 14}, "Email", "RibbonMenu"},
    {{0, 16}, "Share", "SmallRibbonButton"},
    {{0, 18}, "ReportSnapshot", "LargeRibbonButton"},
    {{0, 38}, "Zoom", "Combo"},
    {{1, 1}, "DateRange", "Combo"},
    {{1, 2}, "From", "DatePicker"},
    {{1, 3}, "To", "DatePicker"},
    {{1, 4}, "ShowColumns", "Combo"},
    {{1, 6}, "SortBy", "Combo"},
    {{1, 38}, "Zoom", "Combo"},
};

struct Group {
    const char* name;
    std::vector<ControlId> controls;
};
const Group kGroups[] = {
    {"DateFilterType1", {{1, 1}, {1, 2}, {1, 3}, {1, 4}, {1, 6}, {1, 38}}},
    {"ShareMemorize1", {{0, 16}, {0, 5}}},
    {"PrintEmail1", {{0, 4}, {0, 14}, {0, 7}}},
    {"Customize1", {{0, 1}}},
    {"SaveSnapshot1", {{0, 18}}},
    {"HeaderCollapse1", {{0, 6}, {0, 2}, {0, 3}}},
};

struct Filters {
    std::vector<StandardReportType> types;
    std::vector<const char*> names;
};
const Filters kFilters[] = {
    {{rpt::kProfitAndLoss, rpt::kProfitAndLossDetail}, {"Name", "Class", "Account", "Item"}},
    {{rpt::kBalanceSheet, rpt::kBalanceSheetDetail}, {"Class", "Account", "Item"}},
    {{rpt::kSalesByItemSummary}, {"Class", "Name", "Item"}},
    {{rpt::kReceivablesAgingSummary, rpt::kReceivablesAgingDetail},
     {"Name", "Customer Type", "Amount", "Due Date"}},
    {{rpt::kPayablesAgingSummary}, {"Name", "Vendor Type", "Amount"}},
    {{rpt::kTransactionDetailByAccount}, {"Name", "Account", "Transaction Type", "Memo"}},
    {{rpt::kGeneralLedger}, {"Account"}},
    {{rpt::kSalesByCustomerSummary, rpt::kSalesByCustomerDetail}, {"Name", "Class", "Customer Type", "Item"}},
    {{rpt::kOpenInvoices}, {"Name", "Amount", "Customer Type", "Aging"}},
    {{rpt::kUnpaidBillsDetail}, {"Name", "Amount", "Vendor Type", "Aging"}},
    {{rpt::kPayrollSummary}, {"Name", "Payroll Item", "Pay Period Begin Date", "Pay Period End Date"}},
    {{rpt::kJobProfitabilitySummary, rpt::kJobProfitabilityDetail}, {"Name", "Class", "Job Type", "Item"}},
};

TString YesNo(bool yes) { return yes ? "True" : "False"; }

// Read by the ribbon's owner.
CWZXMLBuilder::Attributes AttributesOf(ControlId id, FormObjTag* object, bool changed) {
    const auto control = std::ranges::find(kControls, id, &Control::id);
    const bool known = control != std::end(kControls);
    const std::uint32_t flags = FormObjGetFlags(object);
    CWZXMLBuilder::Attributes attributes = {{"Control-Type", known ? control->kind : ""},
                                            {"Enabled", YesNo((flags & kObjEnabled) != 0)},
                                            {"ObjectId", std::to_string(id.second)},
                                            {"Type", known ? control->name : ""},
                                            {"Visibility", YesNo((flags & kObjVisible) != 0)}};
    if (changed) attributes["Refresh"] = "True";
    return attributes;
}

void WriteControl(CWZXMLBuilder& xml, ControlId id, FormObjTag* object, bool changed) {
    CWZXMLBuilder::Attributes attributes = AttributesOf(id, object, changed);
    const FormObjKind kind = FormObjGetKind(object);
    const bool isButton = kind == FormObjKind::Button || kind == FormObjKind::MenuButton;
    const bool isDate = kind == FormObjKind::Edit && FormObjIsDate(object);
    if (!isButton && !isDate && kind != FormObjKind::List) return;
    if (isDate) attributes["Value"] = FormObjGetText(object);
    if (kind == FormObjKind::List) attributes["SelectedItem"] = std::to_string(FormObjGetChoice(object));
    xml.AddAggregate("Control", attributes);
    if (const PickListPtr list = kind == FormObjKind::List ? FormObjGetPickList(object) : nullptr) {
        for (const PickItem& item : list->items) {
            xml.AddAggregate("ComboItem", {{"Id", std::to_string(item.id)}});
            xml.AddText(item.text);
            xml.EndAggregate("ComboItem");
        }
    }
    xml.EndAggregate("Control");
}

void WriteFilterTab(CWZXMLBuilder& xml, int type) {
    xml.AddAggregate("Tab", {{"Name", "Filter"}});
    if (DDM::HasProperty(StandardReportType(type), DDM::ReportKeyTag::BasisInRibbon)) {
        xml.AddAggregate("Group", {{"Type", "ReportBasis"}});
        xml.EndAggregate("Group");
    }
    for (const Filters& filters : kFilters) {
        if (std::ranges::find(filters.types, type) == filters.types.end()) continue;
        xml.AddAggregate("Group", {{"Type", "KiroFilter"}});
        for (const char* name : filters.names) {
            xml.AddAggregate("Control", {{"Control-Type", "KiroFilter"}, {"Type", name}});
            xml.EndAggregate("Control");
        }
        xml.EndAggregate("Group");
    }
    xml.EndAggregate("Tab");
}

}  // namespace

void ReportToolbarContentProvider::Initialize(ReportDefTag* report) {
    report_ = report;
    objects_.clear();
    for (FormObjTag* object : ToolbarGetObjs(report->hButtonBar))
        objects_[{kButtonBar, FormObjGetID(object)}] = object;
    for (FormObjTag* object : ToolbarGetObjs(report->hLayoutToolbar))
        objects_[{kLayoutToolbar, FormObjGetID(object)}] = object;
}

void ReportToolbarContentProvider::Write(TString& text) const {
    CWZXMLBuilder xml;
    xml.AddStringElement("?xml version='1.0' encoding='utf-8'?");
    xml.AddAggregate("Ribbon");
    xml.AddAggregate("Tab", {{"Name", "Main"}});
    for (const Group& group : kGroups) {
        // A group is shown whole or not at all.
        if (!std::ranges::all_of(group.controls, [&](ControlId id) { return objects_.contains(id); }))
            continue;
        xml.AddAggregate("Group", {{"Type", group.name}});
        for (const ControlId& id : group.controls)
            WriteControl(xml, id, objects_.at(id), std::ranges::find(changed_, id) != changed_.end());
        xml.EndAggregate("Group");
    }
    xml.EndAggregate("Tab");
    WriteFilterTab(xml, int(report_->stdReportType));
    xml.EndAggregate("Ribbon");
    const TString debug = UtilGetPrivateProfileString("MISC", "ENABLEREPORTRIBBONDEBUGGING", "N", 1);
    if (debug == "Y" || debug == "y") xml.DebugDump();
    text = TString(std::string_view(xml.Buffer().GetBufferPointer(), xml.Buffer().GetBufferSize()));
}

void RptUpdateRibbon(RibbonHost* ribbon, std::vector<std::pair<int, int>> updates) {
    ReportDefTag* report = ribbon ? ribbon->Report() : nullptr;
    if (!report) return;
    ToolbarTag* const bars[] = {report->hButtonBar, report->hLayoutToolbar};
    for (const auto& [bar, object] : updates) ToolbarRefreshObj(bars[bar == kLayoutToolbar], short(object));
    ReportToolbarContentProvider content;
    content.Initialize(report);
    content.SetUpdates(std::move(updates));
    // The bars stay hidden beside a ribbon; their objects tell their state only while they are shown.
    TString text;
    for (ToolbarTag* bar : bars) ToolbarShow(bar);
    content.Write(text);
    for (ToolbarTag* bar : bars) ToolbarHide(bar);
    ribbon->Describe(text);
}

HWND DockBarToParentTop(RibbonHost* ribbon, HWND parent) {
    constexpr int kHeight = 93;
    if (!ribbon || !IsWindow(parent)) return {};
    RECT place = GetClientRect(parent);
    place.bottom = place.top + kHeight;
    MoveWindow(ribbon->Window(), place);
    ShowWindow(ribbon->Window(), ShowMode::NoActivate);
    ribbon->FitContent();
    return ribbon->Window();
}

namespace {

bool MayChange(const ReportDefTag* report) {
    return report && report->pRibbon && IsWindowStable(report->hWnd);
}

bool OffersColumns(const ReportDefTag* report, unsigned long axis) {
    ToolbarTag* bar = report->hLayoutToolbar;
    if (report->reportType != RT_SUMMARY || !ToolbarValidObjID(bar, layoutbar::kAxis)) return false;
    const PickListPtr offered = FormObjGetPickList(ToolbarGetObjHandle(bar, layoutbar::kAxis));
    return offered && std::ranges::count(offered->items, std::int32_t(axis), &PickItem::id) != 0;
}

void TypeDate(ReportDefTag* report, DateType32& date, int day, int month, int year, bool isTo) {
    if (!MayChange(report)) return;
    date = CreateDate(day, month, year);
    report->dateCrit.range = kCustomRange;
    RptUpdateRibbon(report->pRibbon, {{kLayoutToolbar, layoutbar::kDates}});
    report->bits.Set(RptBit::TypedDatePending);
    report->bits2.Set(RptBit2::TypedDateIsTo, isTo);
    PostRegenReport(report, true);
}

}  // namespace

int RibbonRptDateRange(ReportDefTag* report, unsigned long range) {
    if (!MayChange(report)) return 0;
    report->dateCrit.range = std::int8_t(range);
    ExpandDateCrit(&report->dateCrit);
    RptUpdateRibbon(report->pRibbon, {{kLayoutToolbar, layoutbar::kFrom}, {kLayoutToolbar, layoutbar::kTo}});
    if (range != kCustomRange) PostRegenReport(report, true);
    return 0;
}

int RibbonRptFromDate(ReportDefTag* report, int day, int month, int year) {
    if (report) TypeDate(report, report->dateCrit.from, day, month, year, false);
    return 0;
}
int RibbonRptToDate(ReportDefTag* report, int day, int month, int year) {
    if (report) TypeDate(report, report->dateCrit.to, day, month, year, true);
    return 0;
}

int RibbonRptKiroControlBasis(ReportDefTag* report, unsigned long basis) {
    if (!MayChange(report)) return 0;
    report->basis = ReportBasisTag(basis);
    PostRegenReport(report, true);
    return 0;
}

int RibbonRptShowColumns(ReportDefTag* report, unsigned long axis) {
    if (!MayChange(report) || !OffersColumns(report, axis)) return 0;
    report->colAxisType = AxisType(axis);
    if (!ValidateRowCol(report->rowAxisType, report->colAxisType)) {
        WarnOfSameHeadings();
        report->colAxisType = AxisType(0);
    }
    PostRegenReport(report, true);
    return 0;
}
