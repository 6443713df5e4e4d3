// The columns, lines and totals of mileage details.
#include "engine/definitions/viewercallbacks.h"
#include "engine/report/regeneration.h"
#include "engine/report/txdict.h"
#include "engine/view/cellformulas.h"
#include "host/business/businessforms.h"
#include "host/business/mileagerates.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"
#include "reports/special/tripreports.h"
#include "ui/customise/displaypage.h"
#include "ui/window/layouttoolbars.h"

namespace DDM {
namespace {

using Detail = CTripDetailReport;
using Trip = const CTripRecord&;
using CellValue = decltype(TransCell::value);
using enum TransCellKind;

// Builds the mileage report that has a line per trip: its column dictionary, lines, group totals
// and drill-down. OnPopulate reads the trips into m_pQuery, sorts them, and counts those that have
// a row into the row tree and the sums in hData. The line and drill-down handlers later find a
// trip by adding an offset to its group's firstRow, so the query result and the tree's line
// indexes must stay in step. TripAdded and TripDeleted update both, in opposite order. The entries
// of kColumns, the Column enum and the dictionary are matched by position alone.
TString BillingStatusOf(Trip trip) {
    if (trip.GetBillingStatus() == kTripBilled) return "Billed";
    return trip.GetBillingStatus() == kTripBillable ? "Billable" : "Not Billable";
}

// Trips by vehicle are also for users who may not see customers.
TString CustomerOf(Trip trip) {
    const CName customer = trip.GetCustomer();
    // A customer who may not be offered leaves the cell empty; the line itself stays and still
    // counts in the totals.
    return MayBeOffered(customer) ? customer.GetQualifiedName() : TString();
}

// Makes the notes fit one line of the report. Each line break character is replaced one for one,
// so the text keeps its length after the cut, and a CR LF pair becomes two blanks.
TString NotesOf(Trip trip) {
    constexpr std::size_t kLongest = 99;
    std::string notes = trip.GetNotes().LeftChars(kLongest).c_str();
    std::ranges::replace_if(
        notes, [](char c) { return c == '\r' || c == '\n'; }, ' ');
    return TString(notes);
}

// What the dictionary needs to know of a column, and how its value is read from a trip. `kind` is
// handed on beside the value, so it must suit what `of` returns. The columns in kSummed must
// return a BalType, or std::get throws when a trip is counted.
struct TripColumn {
    int titleID;
    TransCellKind kind;
    int width;
    CellValue (*of)(Trip trip);
};
// By position.
// clang-format off
constexpr TripColumn kColumns[] = {
    { 11, Text,      3, [](Trip)   -> CellValue { return TString(); }},
    {450, Text,     20, [](Trip t) -> CellValue { return t.GetVehicle().GetName(); }},
    {451, Date,     16, [](Trip t) -> CellValue { return t.GetStartDate(); }},
    {452, Date,     14, [](Trip t) -> CellValue { return t.GetEndDate(); }},
    {453, Quantity, 14, [](Trip t) -> CellValue { return t.GetStartOdometer(); }},
    {454, Quantity, 14, [](Trip t) -> CellValue { return t.GetEndOdometer(); }},
    {455, Quantity, 14, [](Trip t) -> CellValue { return t.GetTotalMiles(); }},
    {456, Text,     15, [](Trip t) -> CellValue { return CustomerOf(t); }},
    { 24, Text,     15, [](Trip t) -> CellValue { return t.GetBillingItem().GetQualifiedName(); }},
    { 92, Text,     14, [](Trip t) -> CellValue { return BillingStatusOf(t); }},
    { 27, Text,     14, [](Trip t) -> CellValue { return t.GetClass().GetQualifiedName(); }},
    {291, Text,     20, [](Trip t) -> CellValue { return NotesOf(t); }},
    {457, Quantity, 20, [](Trip t) -> CellValue { return t.GetTaxRate(); }},
    {458, Amount,   23, [](Trip t) -> CellValue { return t.GetTaxAmount(); }},
    { 37, Quantity, 14, [](Trip t) -> CellValue { return t.GetBillingRate(); }},
    { 40, Amount,   14, [](Trip t) -> CellValue { return t.GetBillingAmount(); }},
};
// clang-format on

// The columns with totals, in the order of a group's cells.
constexpr int kSummed[] = {Detail::kTotalMiles, Detail::kMileageExpense, Detail::kAmount};

// Column IDs begin at 1 and positions at 0: kMargin, position 0, has ID 1, and kAmount, position
// 15, has ID 16.
int IdOf(int position) { return position + 1; }

// The ID comes from the number of columns before the new one is appended, so columns[position] and
// kColumns[position] describe the same column. This has to run before SetTripMemTxDict, which
// copies the IDs.
void DefineTripDict(ReportDefTag* report) {
    report->hTransDict = std::make_unique<TransDictTAG>();
    auto& columns = report->hTransDict->columns;
    for (const TripColumn& column : kColumns) {
        const auto id = TxDictIDTag(IdOf(int(columns.size())));
        columns.push_back(
            {.id = id, .kind = column.kind, .width = column.width, .titleID = column.titleID, .flags = {}});
    }
    columns[Detail::kMargin].flags.Set(TxColBit::NoTitleLine);
    // The flags are taken from the same list that OnGetTransFooter fills, so the columns marked
    // for a total are those that get one.
    for (int position : kSummed)
        columns[std::size_t(position)].flags.Add({TxColBit::TotalLine, TxColBit::LineAboveTotal});
}

// Makes an entry for every dictionary column, in dictionary order, so that a Column value can
// index them. The order of `shown` sets the places: {kStartDate, kTotalMiles} puts the date at 1
// and the miles at 2, though their positions are 2 and 6.
void SetTripMemTxDict(ReportDefTag* report, std::initializer_list<Detail::Column> shown) {
    report->hMemTxDict = std::make_unique<MemTxDictType>();
    auto& entries = report->hMemTxDict->entries;
    for (const TransColTAG& column : report->hTransDict->columns) entries.push_back({.id = column.id});
    int place = 0;
    for (Detail::Column position : shown) {
        entries[position].shown = true;
        entries[position].displayPosition = ++place;
    }
}

// Null: the report has no such line.
const CTripRecord* TripOfLine(const CTripReportDef* report, NodeCount row, NodeCount offset) {
    if (!Util::Ops::Verify(report->m_pQuery != nullptr, "hReport->m_pQuery != NULL")) return nullptr;
    const CTripQueryResult& trips = report->m_pQuery->GetResult();
    // firstRow is the index in the query result of the group's first line: with firstRow 7, offset
    // 2 means trips[9]. The pointer returned is to the query's own record, not to a copy.
    const std::size_t line = std::size_t(report->hRowAxis->nodes[row].firstRow) + offset;
    return line < trips.size() ? &trips[line] : nullptr;
}

}  // namespace

void CTripDetailReport::InitTripDetail(ReportDefTag* def, const ReportDefTag* prev, AxisType rows,
                                       const char* helpID, std::initializer_list<Column> shown) {
    InitTripReport(def, rows, helpID);
    def->reportType = RT_TRANS;
    def->bits.Set(RptBit::NoCollapseRows);
    def->bits2.Set(RptBit2::TxLayout);
    // The cast gives null both for no previous report and for one of another kind; the criteria
    // then stay as InitTripReport left them.
    if (const auto* source = dynamic_cast<const CTripReportDef*>(prev)) {
        // The filter taken over is m_zoomCrit, which belongs to the drill-down, and not the
        // source's own m_tripCrit. Its dates go into dateCrit too, so this must follow
        // InitTripReport, which sets a range of its own.
        TripReportOf(def)->m_tripCrit = source->m_zoomCrit;
        def->dateCrit = source->m_zoomCrit.dateCrit;
    }
    DefineTripDict(def);
    SetTripMemTxDict(def, shown);
}

ToolbarTag* CTripDetailReport::CreateToolbar(ReportDefTag* report) {
    return DoTxToolbarNoColNoSort2Dates(report);
}

std::unique_ptr<CReportProperties> CTripDetailReport::CreateProperties(ReportDefTag* report) {
    constexpr ReportPropertyTag kTripDetailSettings{32};
    return CReportProperties::Create(report, kTripDetailSettings);
}

std::unique_ptr<CReportModifierForm::CSubForm> CTripDetailReport::CreateDisplaySubForm(
    CReportModifierForm* form) {
    constexpr ReportDisplayTag kColumnsPage{10};
    constexpr short kForm = 10126;
    return CRMDisplay::Create(form, kColumnsPage, kForm);
}

MsgValue CTripDetailReport::OnCreateReport(ReportDefTag* report, MsgValue, MsgValue) {
    InstallClientCallback(report);
    return CreateTransDetailReport(&report->tree, report);
}

// The report keeps ownership of the dictionary; the caller gets a plain pointer.
MsgValue CTripDetailReport::OnGetTransDict(TreeTAG* tree, MsgValue, MsgValue) {
    constexpr short kColumnTitles = 7200;
    RecallTxDict(tree->hReport);
    AddTxDictStringsToTree(tree->hReport, HINSTANCE::Engine, kColumnTitles);
    return tree->hReport->hTransDict.get();
}

// ---- Trips and their groups

MsgValue CTripDetailReport::OnPopulate(TreeTAG* tree, MsgValue cells, MsgValue) {
    CTripReportDef* report = TripReportOf(tree->hReport);
    report->hData = cells.To<CellArray>();
    // A result of 1 reports that the trips could not be read; 0 means that the report is filled.
    if (!ReadTrips(report)) return 1;
    CTripQueryResult& trips = report->m_pQuery->GetResult();
    // Sorting must come before counting, since the index in the sorted result is the line number
    // given to the row tree.
    SortTrips(trips);
    for (NodeCount line = 0; line < trips.size(); ++line)
        AddTripToDetailAxis(report, trips[line], line, true);
    return 0;
}

// The line is counted at the trip's own node, while the sums are also carried up through its
// parents here. A trip of 12 miles in a group with one parent adds 12 to total 0 of both. The same
// walk with `add` false takes the values out again, so the trip passed must hold the values that
// were counted.
void CTripDetailReport::AddTripToDetailAxis(CTripReportDef* report, const CTripRecord& trip, NodeCount line,
                                            bool add) {
    NodeTreeTag& rows = *report->hRowAxis;
    const NodeCount node = FindTrip(rows, trip);
    if (node == NODELINKPTR_NULL) return;
    (add ? IncTxRefCount : DecTxRefCount)(&rows, node, line, nullptr);
    for (NodeCount total = 0; total < std::size(kSummed); ++total) {
        const BalType value = std::get<BalType>(kColumns[kSummed[total]].of(trip));
        for (NodeCount group = node; group != NODELINKPTR_NULL; group = rows.nodes[group].parent)
            (add ? AddBalToArray : SubBalFromArray)(report, *report->hData, value, group, total, 0);
    }
}

// The lines behind the trip move, even when it has no row itself.
void CTripDetailReport::TripAdded(CTripReportDef* report, const CTripRecord* trip, bool refresh) {
    if (!report->m_pQuery || !ShowsTrip(report, *trip)) return;
    const auto line = NodeCount(report->m_pQuery->GetResult().Insert(*trip));
    IncNodeRowIndexes(report->hRowAxis.get(), line);
    AddTripToDetailAxis(report, *trip, line, true);
    if (refresh) RecalcAndRefresh(report);
}

void CTripDetailReport::TripDeleted(CTripReportDef* report, const CTripRecord* trip, bool refresh) {
    if (!report->m_pQuery) return;
    // No filter is tested here: Remove gives npos for a trip that the report does not hold. The
    // index it returns is the line that the trip had, which the steps below still need.
    const std::size_t line = report->m_pQuery->GetResult().Remove(*trip);
    if (line == Util::npos) return;
    // The reverse of TripAdded: the trip leaves its group while the tree still has the old line
    // numbers, and the lines behind it move up afterwards.
    AddTripToDetailAxis(report, *trip, NodeCount(line), false);
    DecNodeRowIndexes(report->hRowAxis.get(), NodeCount(line));
    if (refresh) RecalcAndRefresh(report);
}

MsgValue CTripDetailReport::OnRecalcDone(TreeTAG* tree, MsgValue, MsgValue) {
    TxRecalcDone(tree->hReport);
    return 1;
}

// ---- Lines

MsgValue CTripDetailReport::OnGetTransLine(TreeTAG* tree, MsgValue request, MsgValue) {
    const TransFillTAG& fill = *request.To<TransFillTAG>();
    const CTripRecord* trip = TripOfLine(TripReportOf(tree->hReport), fill.rowNode, fill.lineOffset);
    if (!trip) return 0;
    auto line = std::make_unique<TransLine>();
    // Values are worked out for the shown columns alone, and each cell is stored under its ID
    // rather than its position.
    for (int position : ShownColumns(tree->hReport->hTransDict.get())) {
        const TripColumn& column = kColumns[position];
        line->SetCell(IdOf(position), {.kind = column.kind, .value = column.of(*trip)});
    }
    return line;
}

MsgValue CTripDetailReport::OnGetTransHeader(TreeTAG* tree, MsgValue request, MsgValue cells) {
    return FillInTransHeader(tree, request.To<TransFillTAG>(), cells.To<CellArray>());
}

MsgValue CTripDetailReport::OnGetTransFooter(TreeTAG* tree, MsgValue request, MsgValue cells) {
    ReportDefTag* report = tree->hReport;
    const NodeCount group = request.To<TransFillTAG>()->rowNode;
    auto line = std::make_unique<TransLine>();
    // A group without lines gets an empty footer instead of zeros.
    if (report->hRowAxis->nodes[group].firstRow == NODELINKPTR_NULL) return line;
    for (NodeCount total = 0; total < std::size(kSummed); ++total) {
        // AddTripToDetailAxis has already summed into the parents, so one read gives the total of
        // a group with all its subgroups. `total` counts along kSummed: 0 is miles, 1 the expense,
        // 2 the amount.
        const BalType sum = GetBalFromArray(report, *cells.To<CellArray>(), group, total, 0);
        line->SetCell(IdOf(kSummed[total]), {.kind = kColumns[kSummed[total]].kind, .value = sum});
    }
    return line;
}

MsgValue CTripDetailReport::OnGetTransLineFormula(TreeTAG* tree, MsgValue request, MsgValue renderer) {
    // The result column stands first, then its two factors: the expense is miles times mileage
    // rate, the amount is miles times sales price.
    constexpr ProductOfColumns kProducts[] = {{kMileageExpense, kTotalMiles, kMileageRate},
                                              {kAmount, kTotalMiles, kSalesPrice}};
    return ProductFormulas(tree, request.To<TransFillTAG>(), renderer.To<CReportDraw>(), kProducts);
}

MsgValue CTripDetailReport::OnGetTransFooterFormula(TreeTAG* tree, MsgValue request, MsgValue renderer) {
    return SumFormulas(tree, request.To<TransFillTAG>(), renderer.To<CReportDraw>(), kSummed);
}

// ---- Drilling down

MsgValue CTripDetailReport::OnKiroZoom(TreeTAG* tree, MsgValue cell, MsgValue) {
    DetailReportKiroZoom(TripReportOf(tree->hReport), *cell.To<KiroZoomInfo>());
    return 0;
}

void CTripDetailReport::DetailReportKiroZoom(CTripReportDef* report, const KiroZoomInfo& cell) {
    constexpr int kNothingFound = 5, kNoLongerExists = 921;
    // A null line means that the group was chosen and not a single trip. Its trips are opened in a
    // report, unless it has none to show.
    if (cell.line == NODELINKPTR_NULL) {
        if (GetTxRefCount(report->hRowAxis.get(), cell.row) == 0)
            return WarnMsgO({HINSTANCE::Engine, texts::kWarnings, kNothingFound});
        return DoTripKiroZoom(report, {.row = cell.row});
    }
    const CTripRecord* shown = TripOfLine(report, cell.row, cell.line);
    if (!shown) return;
    // The trip is loaded again by record number, so the form edits the stored record and not the
    // report's copy. If loading fails, the user is told and the report is regenerated, as its line
    // is out of date.
    if (CTripRecord stored; stored.Load(shown->GetRecNum())) {
        EditTrip(stored);
    } else {
        WarnMsgO(kNoLongerExists);
        PostRegenReport(report, true);
    }
}

}  // namespace DDM
