// Whether a changed entry of a list shows in a report.
#include "engine/axes/rptaxis.h"
#include "engine/manager/regeneration.h"
#include "engine/report/axiskinds.h"
#include "host/criteria/txcritedit.h"
#include "host/shell/reporttypes.h"

namespace {

// The kind of the changed entry before and now; 0 unknown. Names: type + 1, accounts: type + 1.
struct Kinds {
    unsigned before, now;
    bool Has(unsigned kind) const { return before == kind || now == kind; }
    bool HasAny(std::initializer_list<unsigned> kinds) const {
        return std::ranges::any_of(kinds, [this](unsigned kind) { return Has(kind); });
    }
};

constexpr unsigned kCustomers = 1, kVendors = 2, kEmployees = 3, kItemSites = 5;
enum ListNumber {
    kAccountList = 1,
    kNameList = 2,
    kItemList = 3,
    kCustomerTypes = 8,
    kVendorTypes = 9,
    kCategoryList = 38
};

// Axes that show names although their own list is another one.
struct NameAxis {
    int axis;
    std::initializer_list<unsigned> kinds;
    bool rowsOnly;
};
const NameAxis kNameAxes[] = {
    {103, {kCustomers, kVendors}, false},
    {104, {kCustomers, kVendors}, false},
    {99, {kEmployees}, true},
    {102, {kCustomers}, true},
    {107, {kCustomers, kItemSites}, true},
};
constexpr int kPayrollAxis = 102, kPayrollList = 27;

bool AxisUses(const NodeTreeTag* axis, int list, Kinds kinds, bool isRows) {
    if (!axis) return false;
    const int own = int(axis->listType);
    const unsigned subtype = unsigned(axis->listSubtype);
    if (own == list && (kinds.before == 0 || subtype == 0 || kinds.Has(subtype))) return true;
    if ((list == kCategoryList || list == kItemList) && AxisType(axis->axisID) == axis::kItemsByCategory)
        return true;
    if (isRows && list == kPayrollList && int(axis->axisID) == kPayrollAxis) return true;
    if (list != kNameList) return false;
    if (own == kVendorTypes && kinds.Has(kVendors)) return true;
    if (own == kCustomerTypes && kinds.Has(kCustomers)) return true;
    return std::ranges::any_of(kNameAxes, [&](const NameAxis& a) {
        return a.axis == int(axis->axisID) && (isRows || !a.rowsOnly) && kinds.HasAny(a.kinds);
    });
}

// Reports that show lists which none of their axes stand for.
struct ReportList {
    int type, list;
};
constexpr ReportList kReportLists[] = {{rpt::kPhysicalInventoryWorksheet, 23},
                                       {rpt::kPriceRulesByCustomer, 37},
                                       {rpt::kPriceListForCustomer, 37},
                                       {rpt::kItemPricesByPriceRule, 37},
                                       {rpt::kItemPriceList, 23},
                                       {rpt::kItemListing, 23},
                                       {rpt::kSalesTaxLiability, 24},
                                       {rpt::kIncomeTaxPreparation, kAccountList},
                                       {rpt::kSalesTaxRevenueSummary, kItemList},
                                       {rpt::kOpenPrepaymentsByCustomer, kAccountList}};

bool TypeUses(int type, int list, Kinds kinds, const CAbstractEdListElement& element) {
    const bool isListed = std::ranges::any_of(
        kReportLists, [&](const ReportList& r) { return r.type == type && r.list == list; });
    if (isListed) return true;
    const bool isGone = element.IsNotValid() || kinds.before == 0;
    if (type == rpt::kSalesTaxLiability && list == kItemList) return isGone || kinds.HasAny({10, 11});
    if (type != rpt::kCashFlowForecast || list != kAccountList) return false;
    return isGone || kinds.HasAny({1, 2, 6, 7}) ||
           CAccnt(element).IsSpecial(SpecialAccountTypeType::UndepositedFunds);
}

}  // namespace

bool RptAxesUseEdList(ReportDefTag* report, EdListTypeType list, std::uint8_t kindBefore,
                      std::uint8_t kindNow, const CAbstractEdListElement& element) {
    const Kinds kinds{kindBefore, kindNow};
    if (AxisUses(report->hRowAxis.get(), int(list), kinds, true)) return true;
    if (AxisUses(report->hColAxis.get(), int(list), kinds, false)) return true;
    if (TypeUses(int(report->stdReportType), int(list), kinds, element)) return true;
    return CritEditUsesEdList(report->critEdit, list, kindBefore, kindNow);
}
