// Whether a report from another company can run with the features of this one.
#include "engine/report/reportkeys.h"
#include "engine/report/txdict.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "reports/lists/lrptmgr.h"
#include "storage/memorized/internal/tags.h"
#include "storage/memorized/rptimport.h"

namespace {

// What is told when something is missing; 0: nothing is.
using memorized::kCannotBeBuilt, memorized::kNeedsCurrencies, memorized::kNeedsCategories;
constexpr int kNeedsSites = 19275, kNeedsCurrenciesAndSites = 19276, kOlderStockReport = 19608;

// Currency and foreign balances of a list's entries: three fields in a row.
std::optional<int> FirstCurrencyField(StandardReportType type) {
    if (type == rpt::kAccountListing) return 22;
    if (rpt::IsOneOf(type, {rpt::kCustomerPhoneList, rpt::kCustomerContactList})) return 58;
    if (rpt::IsOneOf(type, {rpt::kVendorPhoneList, rpt::kVendorContactList})) return 53;
    return std::nullopt;
}

bool ListUsesCurrencies(ReportDefTag& report) {
    auto* list = dynamic_cast<ListReportDefTag*>(&report);
    const std::optional<int> first = FirstCurrencyField(report.stdReportType);
    if (!list || !first) return false;
    return std::ranges::any_of(std::array{*first, *first + 1, *first + 2}, [list](int field) {
        return DictFieldIsVisibleInReport(list, ComponentType::Own, field) ||
               (list->pMemFilterBag && list->pMemFilterBag->GetMemFilter(ComponentType::Own, field));
    });
}

bool HasLines(const ReportDefTag& report) {
    return std::ranges::count(std::array{RT_TRANS, RT_AUDIT, RT_HISTORY, RT_DETAIL}, report.reportType) != 0;
}

bool UsesCurrencies(ReportDefTag& report) {
    const TCritEditTag& filter = report.critEdit;
    const bool isFiltered = EdListCritIsActive(filter.critCurrency) ||
                            FilterMode(filter.critForeignAmount.mode) != FilterMode::Any;
    return ListUsesCurrencies(report) ||
           (isFiltered && (HasLines(report) || report.reportType == RT_SUMMARY)) ||
           HasProperty(&report, DDM::ReportKeyTag::ExchangeGains);
}

bool ShowsAnyOf(const ReportDefTag& report, std::initializer_list<unsigned> columnIds) {
    return std::ranges::any_of(report.hMemTxDict->entries, [&](const MemTxDictEntryTag& entry) {
        return entry.shown && std::ranges::count(columnIds, entry.id);
    });
}

int MissingForColumns(const ReportDefTag& report, short mode) {
    constexpr short kOfFirstVersion = 1;
    const std::initializer_list<unsigned> kCurrencyColumns = {142, 143, 144, 145, 146, 147, 148},
                                          kSiteColumns = {176, 187}, kCategoryColumn = {210},
                                          kMaximumColumn = {189};
    const PrefsTag& prefs = PrefsTag::Current();
    const bool currencies =
        !prefs.GetUseMultiCurrency() && HasLines(report) && ShowsAnyOf(report, kCurrencyColumns);
    const bool sites = !prefs.GetMultiSite() && ShowsAnyOf(report, kSiteColumns);
    if (sites && mode == kOfFirstVersion) return kCannotBeBuilt;
    if (currencies) return sites ? kNeedsCurrenciesAndSites : kNeedsCurrencies;
    if (!prefs.GetActivateCategories() && ShowsAnyOf(report, kCategoryColumn)) return kNeedsCategories;
    if (sites) return kNeedsSites;
    // Shortage reports open without that column, so it tells nothing of their age.
    const bool isStockStatus = HasProperty(&report, DDM::ReportKeyTag::StockBar) &&
                               !HasProperty(&report, DDM::ReportKeyTag::Shortage);
    return isStockStatus && !ShowsAnyOf(report, kMaximumColumn) ? kOlderStockReport : 0;
}

int Missing(ReportDefTag& report, short mode) {
    const PrefsTag& prefs = PrefsTag::Current();
    if (!prefs.GetUseMultiCurrency() && UsesCurrencies(report)) return kNeedsCurrencies;
    // The columns of a list have other ids.
    const bool hasColumns = report.hTransDict && report.hMemTxDict && report.reportType != RT_LIST;
    if (const int message = hasColumns ? MissingForColumns(report, mode) : 0) return message;
    return !prefs.GetMultiSite() && report.stdReportType == rpt::kInventorySiteListing ? kNeedsSites : 0;
}

}  // namespace

bool ValidateReportTemplate(ReportDefTag* report, short mode) {
    if (!report) return false;
    const int message = Missing(*report, mode);
    if (message != 0) WZActionMessageO(message);
    return message == 0;
}
