// What the builders, the events and the ribbon of layout toolbars share.
//
// A number means the same setting on every toolbar.
#pragma once
#include "engine/report/rptdef.h"
#include "host/forms/toolbar.h"

namespace layoutbar {

enum Object : short {
    kDates = 1,
    kFrom = 2,
    kTo = 3,
    kAxis = 4,  // columns of summary reports, "total by" of the others
    kSortLabel = 5,
    kSortBy = 6,
    kSortDirection = 7,
    kPeriods = 8,
    kDelayReceipts = 9,
    kAgingInterval = 10,
    kAgingThrough = 11,
    kPastDue = 12,
    kPaidDates = 13,
    kPaidFrom = 14,
    kPaidTo = 15,
    kEnteredDates = 16,
    kEnteredFrom = 17,
    kEnteredTo = 18,
    kVendors1099 = 19,
    kAccounts1099 = 20,
    kThresholds1099 = 21,
    kOpenOrders = 22,
    kChooseNumber = 27,
    kUseAvailable = 28,
    kHideZeroQuantity = 29,
    kUsedByReports = 32,
    kInactiveItems = 33,
    kForm1099 = 34,
    kState = 37,
    kZoom = 38,
    kZoomLabel = 39,
    kHideCategory = 41,
    kInformation = 42,
    kPayrollItem = 3537,
    kEmployee = 3539,
    kItem = 3541,
    kSite = 3553
};

// The toolbars whose events differ from each other. Everything else is common to all.
enum class Kind {
    Transactions,
    Summary,
    TotalBy,
    Aging,
    Forecast,
    Collections,
    Form1099,
    Stock  // expiration dates and lot numbers
};

struct Event {
    ToolbarTag* bar;
    ReportDefTag* report;
    FormEventType type;
    short object;
    std::int64_t p1, p2;
};
std::int64_t Handle(Kind kind, const Event& event);

template <Kind kind>
std::int64_t Procedure(ToolbarTag* bar, FormEventType type, FormObjTag*, short object, std::int64_t p1,
                       std::int64_t p2) {
    auto* report = static_cast<ReportDefTag*>(ToolbarGetRefCon(bar));
    return report ? Handle(kind, {bar, report, type, object, p1, p2}) : 0;
}

// Lets the bar's site selector, if it has one, offer bins only when the report shows them.
void FilterSites(ToolbarTag* bar, const ReportDefTag* report);

// Summary reports sort by their total, the others by a column.
bool SortsAsSummary(const ReportDefTag* report);

}  // namespace layoutbar

inline constexpr ToolbarProc TxLayoutToolbarProc = layoutbar::Procedure<layoutbar::Kind::Transactions>;
inline constexpr ToolbarProc SmryToolbarProc = layoutbar::Procedure<layoutbar::Kind::Summary>;
inline constexpr ToolbarProc GenericTxToolbarProc = layoutbar::Procedure<layoutbar::Kind::TotalBy>;
inline constexpr ToolbarProc AgingToolbarProc = layoutbar::Procedure<layoutbar::Kind::Aging>;
inline constexpr ToolbarProc CFFToolbarProc = layoutbar::Procedure<layoutbar::Kind::Forecast>;
inline constexpr ToolbarProc CollectToolbarProc = layoutbar::Procedure<layoutbar::Kind::Collections>;
inline constexpr ToolbarProc Tx1099ToolbarProc = layoutbar::Procedure<layoutbar::Kind::Form1099>;
inline constexpr ToolbarProc InvFilterToolbarProc = layoutbar::Procedure<layoutbar::Kind::Stock>;
