// The report types over the company's lists that are described by a class. A row names the list, which of its
// elements the report shows, and the fields that become its columns.
#include "engine/axes/drilldown.h"
#include "engine/definitions/ddmbases.h"
#include "engine/definitions/internal/classreports.h"
#include "engine/definitions/typepages.h"
#include "host/lists/eldictionary.h"
#include "host/lists/listui.h"
#include "reports/lists/lrptmgr.h"
#include "ui/properties/reportproperties.h"

namespace DDM {
namespace {

using enum ComponentType;
using Area = ProgramFeatureBucket;

constexpr EdListTypeType kNames = EdListTypeType::Names, kItems = EdListTypeType::Items,
                         kUnits = EdListTypeType::Units;

// Only elements whose own field has this value; or whose field 2 lies in a fixed selection of items.
struct ElementFilter {
    enum Kind { None, Value, ItemSelection } kind = None;
    int field = 0;
    int value = 0;
};
constexpr ElementFilter ValueOf(int field, int value) { return {ElementFilter::Value, field, value}; }
constexpr ElementFilter kActive = ValueOf(1, 0);
constexpr ElementFilter ItemsOf(int selection) { return {ElementFilter::ItemSelection, 2, selection}; }

struct Column {
    ComponentType component = Own;
    int field = 0;  // 0: none
    float width = 1.0f;
};

struct ListReport {
    StandardReportType type;
    EdListTypeType list;
    short subtype;
    ElementFilter filters[2];
    Column columns[7];
    const char* command;
    const char* helpID;
    ProgramFeatureBucket area;
    Keys keys = {};
    bool landscape = false;
};

// clang-format off
constexpr ListReport kListReports[] = {
    // Project Status
    {rpt::kProjectStatus, kNames, 1, {kActive}, {{Own, 2}, {Job, 1}, {Job, 3}, {Job, 4}, {Job, 5}, {Job, 6}, {Job, 7}},
     "project_status", "HAP_REPORT_LIST_PROJECT_STATUS", Area::Company, kDatedBasisNoRibbon},
    // Project Contact List
    {rpt::kProjectContactList, kNames, 1, {kActive}, {{Own, 2}, {Own, 22}, {Own, 15}, {Own, 12}, {Own, 14}, {Own, 49}, {Own, 5}},
     "project_contact", "HAP_REPORT_LIST_PROJECT_CONTACT", Area::Customers, {}, true},
    // Fixed Asset Listing
    {rpt::kFixedAssetListing, kItems, 0, {ItemsOf(13), kActive},
     {{Own, 2, 0.75f}, {Own, 30, 1.5f}, {Own, 28, 1.6f}, {Own, 10, 0.5f}, {Own, 7, 0.7f}, {Own, 13, 0.8f}},
     "item_fixedasset", "HAP_REPORT_FIXED_ASSET_LIST", Area::Items, {ReportKeyTag::BasisInRibbon}},
    // Unit of Measure Set Listing
    {rpt::kUnitOfMeasureSetListing, kUnits, 0, {ValueOf(17, 1), kActive}, {{Own, 2}, {Own, 8}, {Own, 9}, {Own, 10}, {Own, 11}},
     "uom_set_listing", "HAP_REPORTS_STDREP_LIST_UOM_SETS", Area::Company},
    // U/M Sets with Related Units
    {rpt::kUnitSetsWithRelatedUnits, kUnits, 1, {ValueOf(17, 0), ValueOf(18, 0)}, {{Own, 13}, {Own, 15}, {Own, 16}},
     "uom_unit_listing", "HAP_REPORTS_STDREP_LIST_UOM_UNITS", Area::Company},
    // Items with Units of Measure: with one unit an item
    {rpt::kItemsWithUnitsOfMeasure, kItems, 0, {kActive, ItemsOf(8)}, {{Own, 2}, {Own, 39}},
     "items_by_uom_listing", "HAP_REPORTS_STDREP_LIST_ITEM_BY_UOM_SET", Area::Company},
    // Sales Tax Item Listing
    {rpt::kSalesTaxItemListing, kItems, 0, {ItemsOf(9), kActive}, {{Own, 5}, {Own, 2}, {Own, 18}, {Own, 4}, {Own, 9}},
     "sales_tax_itemlist_report", "HAP_REPORTS_STDREP_SALESTAX_ITEM_LIST", Area::Customers},
};
// clang-format on
// With several units an item: its set, and the units of its own.
constexpr Column kSeveralUnits[7] = {{Own, 2}, {Own, 40}, {Own, 41}, {Own, 42}, {Own, 43}, {Own, 44}};

std::span<const Column> ColumnsOf(const ListReport& row) {
    return row.type == rpt::kItemsWithUnitsOfMeasure && UOMSetColumnIsEnabled() ? kSeveralUnits : row.columns;
}

void AddFilter(CMemorizableFilterBag& bag, const ElementFilter& filter) {
    if (filter.kind == ElementFilter::Value) {
        bag.Add(std::make_unique<CLongMemorizableFilter>(Own, filter.field, filter.value));
    } else if (filter.kind == ElementFilter::ItemSelection) {
        bag.Add(std::make_unique<CEdListMemorizableFilter>(Own, filter.field, kItems, std::uint16_t{0},
                                                           std::uint32_t(filter.value)));
    }
}

bool SetColumns(ListReportDefTag* def, std::span<const Column> columns) {
    constexpr int kMargin = 0;
    std::vector<int> fields = {kMargin};
    for (const Column& column : columns) {
        if (column.field == 0) break;
        fields.push_back(def->pElDictionary->GetRunTimeFieldId(column.component, column.field));
        if (!ModColWidthListRptTransDict(def, fields.back(), column.width)) return false;
    }
    return SetMemEdListDict(def, fields);
}

class TableListReport : public ListCallback {
public:
    explicit TableListReport(const ListReport& row) : row_(row) { SetKeys(row.keys); }
    StandardReportType GetReportType() const override { return row_.type; }
    ProgramFeatureBucket GetFeatureBucket() const override { return row_.area; }
    TString GetCommandName() const override { return row_.command; }
    bool InitReportDef(ReportDefTag* report, ReportDefTag*) override {
        auto* def = static_cast<ListReportDefTag*>(report);
        def->reportType = RT_LIST;
        CreateListReport(def, row_.list, row_.subtype);
        if (row_.landscape) def->bits2.Set(RptBit2::Landscape);
        for (const ElementFilter& filter : row_.filters) AddFilter(*def->pMemFilterBag, filter);
        def->helpID = row_.helpID;
        const std::span<const Column> columns = ColumnsOf(row_);
        if (row_.type == rpt::kItemsWithUnitsOfMeasure) {
            SetListSortBy(def, def->pElDictionary->GetRunTimeFieldId(Own, columns[1].field), false);
        }
        return DefineListReportTransDict(def) != nullptr && SetColumns(def, columns);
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
    for (const ListReport& row : kListReports) {
        std::unique_ptr<ReportDefinitionTemplate> definition = row.type == rpt::kUnitSetsWithRelatedUnits
                                                                   ? std::make_unique<UOMUnitListing>(row)
                                                                   : std::make_unique<TableListReport>(row);
        manager.RegisterReport(definition);
    }
    std::unique_ptr<ReportDefinitionTemplate> launcher = std::make_unique<ReconciliationReports>();
    manager.RegisterReport(launcher);
}

}  // namespace DDM
