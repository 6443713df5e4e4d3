// All preferences, a row each: name, scope, standard value, and how the preferences window shows it.
#include "host/shell/internal/preferencetable.h"

namespace {

using enum Preference;
constexpr auto kText = PreferenceEditor::Text;
constexpr auto kNumber = PreferenceEditor::Number;
constexpr auto kCompany = preferencestore::Scope::Company;
constexpr auto kUser = preferencestore::Scope::User;

constexpr const char* kMonths =
    "|January|February|March|April|May|June|July|August|September|October|November|December";
constexpr const char* kShownNames = "Name only|Description only|Name and description";

// clang-format off
constexpr PreferenceRow kRows[] = {
    {CompanyName,                "CompanyName",                kCompany, "",  1, 1, "Company name", nullptr, 1, kText},
    {ReportCompanyName,          "ReportCompanyName",          kCompany, "",  1, 1, "Name in report headers, when it is another one", nullptr, 1, kText},
    {Industry,                   "Company.Industry",           kCompany, "",  1, 1, "Line of business, such as Retail or Nonprofit", nullptr, 1, kText},
    {FiscalBegin,                "FiscalBegin",                kCompany, "1", 1, 1, "First month of the fiscal year", kMonths},
    {TaxYearBegin,               "TaxYearBegin",               kCompany, "1", 1, 1, "First month of the tax year", kMonths},
    {IncomeTaxForm,              "IncomeTaxForm",              kCompany, "1", 1, 1, "Income tax form", "None|General business return"},
    {UseMultiCurrency,           "UseMultiCurrency",           kCompany, "0", 1, 1, "Several currencies"},
    {AccntntCopyExists,          "AccntntCopyExists",          kCompany, "0", 0, 0, ""},
    {BrowserPlacement,           "BrowserPlacement",           kCompany, "0", 0, 0, ""},

    {UseANumbers,                "UseANumbers",                kCompany, "0", 7, 1, "Account numbers"},
    {UseClasses,                 "UseClasses",                 kCompany, "0", 7, 1, "Classes"},
    {CondenseUptoDate,           "CondenseUptoDate",           kCompany, "0", 0, 0, ""},

    {CashBasis,                  "CashBasis",                  kCompany, "0", 6, 2, "Basis of summary reports", "Accrual|Cash"},
    {AgeFromTxDate,              "AgeFromTxDate",              kCompany, "0", 6, 2, "Aging reports count from", "Due date|Transaction date"},
    {RptFullMonth,               "RptFullMonth",               kCompany, "0", 6, 2, "New reports show the whole month"},
    {RptAccntShow,               "RptAccntShow",               kCompany, "0", 6, 2, "Accounts are shown by", kShownNames},
    {RptItemShow,                "RptItemShow",                kCompany, "0", 6, 2, "Items are shown by", kShownNames},
    {ReportLandscape,            "ReportLandscape",            kCompany, "2", 6, 2, "Printed in landscape", "Never|Always|As the report says"},
    {IsReportDefaultFontFormatEnabled, "IsReportDefaultFontFormatEnabled", kCompany, "0", 6, 2, "Fonts of the theme"},
    {ReportsUseSSN,              "ReportsUseSSN",              kCompany, "0", 6, 2, "Social security numbers on employee rows"},

    {SalesOrderEnableFlag,       "SalesOrderEnableFlag",       kCompany, "0", 2, 1, "Sales orders"},
    {SOPOLinkingEnabled,         "SOPOLinkingEnabled",         kCompany, "1", 2, 1, "Link purchase orders to sales orders"},
    {PrePaymentPresent,          "PrePaymentPresent",          kCompany, "0", 2, 1, "Prepayments"},
    {UseEstimates,               "UseEstimates",               kCompany, "1", 2, 1, "Estimates"},
    {RemindInvoiceDueDays,       "RemindInvoiceDueDays",       kCompany, "0", 2, 1, "Remind of overdue invoices after days", nullptr, 1, kNumber},
    {RemindInvoiceAlmostDueDays, "RemindInvoiceAlmostDueDays", kCompany, "5", 2, 1, "Remind of invoices due within days", nullptr, 1, kNumber},
    {TrackMileagePref,           "TrackMileagePref",           kCompany, "0", 0, 0, ""},

    {Inventory,                  "Inventory",                  kCompany, "0", 4, 1, "Inventory and purchase orders"},
    {AvailIsOnHandMinusOnSO,     "AvailIsOnHandMinusOnSO",     kCompany, "1", 4, 1, "Quantity on sales orders is not available"},
    {IncludeBuildsInQtyAvail,    "IncludeBuildsInQtyAvail",    kCompany, "1", 4, 1, "Quantity needed for pending builds is not available"},
    {ActivateCategoriesPrefVal,  "ActivateCategoriesPrefVal",  kCompany, "0", 4, 1, "Item categories"},
    {UoMFeature,                 "UoMFeature",                 kCompany, "0", 4, 1, "Units of measure", "None|One for each item|Several for each item"},
    {MultiSite,                  "MultiSite",                  kCompany, "0", 4, 1, "Several inventory sites"},
    {RSB,                        "RSB",                        kCompany, "0", 4, 1, "Bins inside sites"},
    {SerialNumberTracking,       "SerialNumberTracking",       kCompany, "0", 4, 1, "Serial numbers"},
    {LotNumberTracking,          "LotNumberTracking",          kCompany, "0", 4, 1, "Lot numbers"},
    {ExpirationDateTracking,     "ExpirationDateTracking",     kCompany, "0", 4, 1, "Expiry dates"},
    {FIFO,                       "FIFO",                       kCompany, "0", 4, 1, "FIFO cost in place of average cost"},
    {CanShowAlternateVendorsUI,  "CanShowAlternateVendorsUI",  kCompany, "0", 4, 1, "Alternate vendors"},
    {BarcodesAreOnPreference,    "BarcodesAreOnPreference",    kCompany, "0", 4, 1, "Barcodes"},
    {IsItemProfitDetailEnhancementEnabled, "IsItemProfitDetailEnhancementEnabled", kCompany, "0", 0, 0, ""},
    {IsCustomFieldEnhancementEnabled, "IsCustomFieldEnhancementEnabled", kCompany, "1", 0, 0, ""},

    {IsSalesTaxEnabled,          "IsSalesTaxEnabled",          kCompany, "0", 5, 1, "Sales tax"},
    {CanEnableSalesTax,          "CanEnableSalesTax",          kCompany, "1", 0, 0, ""},
    {DefaultTaxItem,             "DefaultTaxItem",             kCompany, "0", 0, 0, ""},
    {TaxAppMeth,                 "TaxAppMeth",                 kCompany, "1", 5, 1, "Sales tax is owed", "When payment is received|When invoiced"},
    {TaxCollected,               "TaxCollected",               kCompany, "2", 5, 1, "Sales tax is paid", "Yearly|Quarterly|Monthly"},

    {PRWage,                     "PRWage",                     kCompany, "0", 8, 1, "Wages", nullptr, 10, PreferenceEditor::ResultAccounts},
    {PRWH,                       "PRWH",                       kCompany, "0", 8, 1, "Withheld from wages", nullptr, 10, PreferenceEditor::BalanceAccounts},
    {PRTax,                      "PRTax",                      kCompany, "0", 8, 1, "The employer's payroll taxes", nullptr, 10, PreferenceEditor::ResultAccounts},
    {ExcludeOvertimePremium,     "ExcludeOvertimePremium",     kCompany, "0", 0, 0, ""},

    {CustomizeOnStart,           "CustomizeOnStart",           kUser,    "0", 6, 1, "Modify Report opens with each new report"},
    {RptRerun,                   "RptRerun",                   kUser,    "0", 6, 1, "When a report needs to be refreshed", "Ask me|Refresh|Leave it"},
    {CollapsedDetail,            "CollapsedDetail",            kUser,    "0", 6, 1, "Detail reports open condensed"},
    {GraphIn2D,                  "GraphIn2D",                  kUser,    "0", 6, 1, "Flat graphs"},
    {GraphPatScr,                "GraphPatScr",                kUser,    "0", 6, 1, "Patterns instead of colors in graphs"},
};
// clang-format on

std::array<PreferencePlace, kPreferenceCount> MakePlaces() {
    std::array<PreferencePlace, kPreferenceCount> places;
    for (const PreferenceRow& row : kRows) {
        for (int i = 0; i < row.count; ++i) {
            PreferencePlace& place =
                places[static_cast<std::size_t>(row.preference) + static_cast<std::size_t>(i)];
            place.row = &row;
            place.storedName =
                row.count == 1 ? Util::TString(row.storedName) : Util::FormatText("%s.%d", row.storedName, i);
        }
    }
    return places;
}

}  // namespace

std::span<const PreferenceRow> PreferenceTable() { return kRows; }

const PreferencePlace& PlaceOf(Preference preference) {
    static const std::array<PreferencePlace, kPreferenceCount> places = MakePlaces();
    return places[static_cast<std::size_t>(preference)];
}
