// Every preference with its stored name, its default and its place in the preferences window.
#pragma once

#include "host/shell/internal/preferencestore.h"
#include "host/shell/preferences.h"

enum class Preference : std::uint8_t {
    CompanyName,
    ReportCompanyName,
    Industry,
    FiscalBegin,
    TaxYearBegin,
    IncomeTaxForm,
    UseMultiCurrency,
    AccntntCopyExists,
    BrowserPlacement,
    UseANumbers,
    UseClasses,
    CondenseUptoDate,
    CashBasis,
    AgeFromTxDate,
    RptFullMonth,
    RptAccntShow,
    RptItemShow,
    ReportLandscape,
    IsReportDefaultFontFormatEnabled,
    ReportsUseSSN,
    SalesOrderEnableFlag,
    SOPOLinkingEnabled,
    PrePaymentPresent,
    UseEstimates,
    RemindInvoiceDueDays,
    RemindInvoiceAlmostDueDays,
    TrackMileagePref,
    Inventory,
    AvailIsOnHandMinusOnSO,
    IncludeBuildsInQtyAvail,
    ActivateCategoriesPrefVal,
    UoMFeature,
    MultiSite,
    RSB,
    SerialNumberTracking,
    LotNumberTracking,
    ExpirationDateTracking,
    FIFO,
    CanShowAlternateVendorsUI,
    BarcodesAreOnPreference,
    IsItemProfitDetailEnhancementEnabled,
    IsCustomFieldEnhancementEnabled,
    IsSalesTaxEnabled,
    CanEnableSalesTax,
    DefaultTaxItem,
    TaxAppMeth,
    TaxCollected,
    PRWage,  // ten accounts each
    PRWH = PRWage + 10,
    PRTax = PRWH + 10,
    ExcludeOvertimePremium = PRTax + 10,
    CustomizeOnStart,
    RptRerun,
    CollapsedDetail,
    GraphIn2D,
    GraphPatScr,
    Count
};
inline constexpr std::size_t kPreferenceCount = static_cast<std::size_t>(Preference::Count);

enum class PreferenceEditor : std::uint8_t { CheckBox, Text, Number, ResultAccounts, BalanceAccounts };

struct PreferenceRow {
    Preference preference;
    const char* storedName;
    preferencestore::Scope scope;
    const char* absent;  // the default
    int page, tab;       // in the preferences window; page 0: not shown there
    const char* text;
    const char* choices = nullptr;  // separated by |, numbered from 0
    int count = 1;                  // several of a kind: the stored names end in ".0", ".1" ...
    PreferenceEditor editor = PreferenceEditor::CheckBox;  // when there are no choices
};
std::span<const PreferenceRow> PreferenceTable();

struct PreferencePlace {
    const PreferenceRow* row;
    Util::TString storedName;
};
const PreferencePlace& PlaceOf(Preference preference);

inline constexpr const char* kFormatName =
    "REPORT.FORMAT";  // stored name of the report format, in hexadecimal
