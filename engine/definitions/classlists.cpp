// The report types over the company's lists that are described by a class.
#include "engine/axes/drilldown.h"
#include "engine/definitions/ddmbases.h"
#include "engine/definitions/internal/classreports.h"
#include "host/lists/listui.h"
#include "host/shell/reporttypes.h"
#include "reports/lists/lrptdefs.h"
#include "reports/lists/lrptmgr.h"
#include "ui/properties/reportproperties.h"

namespace DDM {
namespace {

class TableListReport : public ListCallback {
public:
    explicit TableListReport(const ListReport& row) : row_(row) { SetKeys(row.options.keys); }
    StandardReportType GetReportType() const override { return row_.type; }
    ProgramFeatureBucket GetFeatureBucket() const override { return row_.area; }
    TString GetCommandName() const override { return row_.command; }
    bool InitReportDef(ReportDefTag* def, ReportDefTag*) override {
        def->reportType = RT_LIST;
        return FillListReport(static_cast<ListReportDefTag*>(def), row_);
    }

private:
    const ListReport& row_;
};

// Units are edited in their set.
class UOMUnitListing : public TableListReport {
public:
    using TableListReport::TableListReport;
    MsgValue OnKiroZoom(TreeTAG* tree, MsgValue cell, MsgValue) override {
        using Util::Ops::Verify;
        const auto* request = cell.To<KiroZoomInfo>();
        if (!Verify(tree != nullptr, "pTree != 0") || !Verify(request != nullptr, "pKiroZoomInfo != 0") ||
            !Verify(tree->hReport != nullptr, "hReport != 0"))
            return 0;
        const auto unit =
            ListReportElementOfRow(static_cast<ListReportDefTag*>(tree->hReport), request->line);
        if (unit.GetParent().IsValid()) EdListDoEdit(unit.GetParent());
        return 0;
    }
};

// Opens the last reconciliation through the host; it has no report of its own.
class ReconciliationReports : public ReportDefinitionTemplate {
public:
    ReconciliationReports() {
        using enum ReportKeyTag;
        for (ReportKeyTag key : {OpensThroughCommand, NoDateRangeList, NoFromToDates, NoModifyReportButton}) {
            SetBooleanProperty(key, true);
        }
        constexpr int kKeysForHost[] = {10, 11, 34};  // the engine never asks for them
        for (const int key : kKeysForHost) SetBooleanProperty(ReportKeyTag(key), true);
    }
    StandardReportType GetReportType() const override { return rpt::kReconciliationLauncher; }
    std::uint8_t GetTreeType() const override { return 0xFF; }
    bool InitReportDef(ReportDefTag*, ReportDefTag*) override { return false; }
    ToolbarTag* CreateToolbar(ReportDefTag*) override { return nullptr; }
    ProgramFeatureBucket GetFeatureBucket() const override { return ProgramFeatureBucket::Company; }
    TString GetCommandName() const override { return {}; }
    bool InvokeReport() override {
        return ExecuteCommandInCurrentContext(CCommandAndArgs("prev_recon_report")) >= 0;
    }
    std::unique_ptr<CReportProperties> CreateProperties(ReportDefTag*) override { return nullptr; }
    std::unique_ptr<CReportModifierForm::CSubForm> CreateDisplaySubForm(CReportModifierForm*) override {
        return nullptr;
    }
    std::unique_ptr<CReportModifierForm::CSubForm> CreateFiltersSubForm(CReportModifierForm*) override {
        return nullptr;
    }
};

}  // namespace

void AddListReports(ReportDefinitionManager& manager) {
    for (const ListReport& row : ClassLists()) {
        std::unique_ptr<ReportDefinitionTemplate> definition = row.type == rpt::kUnitSetsWithRelatedUnits
                                                                   ? std::make_unique<UOMUnitListing>(row)
                                                                   : std::make_unique<TableListReport>(row);
        manager.RegisterReport(definition);
    }
    std::unique_ptr<ReportDefinitionTemplate> launcher = std::make_unique<ReconciliationReports>();
    manager.RegisterReport(launcher);
}

}  // namespace DDM
