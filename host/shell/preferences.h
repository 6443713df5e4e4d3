// Preferences of the company and its users, and the format that new reports begin with.
//
// PrefsTag is the whole record; its getters read memory. To change several preferences copy the record, set
// them and give it to Apply. A new preference needs a name, a row in preferences_table.cpp and a getter.
#pragma once

#include "host/foundation/collections.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"
#include "host/lists/elements.h"
#include "host/windows/drawing.h"

// FormatTAG::flags: bits 0-1 state (1 = filled), 2-4 alignment, 5-7 page number style, 18-21 the engine's
// own.
enum FormatFlag : std::uint32_t {
    kShowCompanyName = 1u << 8,
    kShowTitle = 1u << 9,
    kShowSubtitle = 1u << 10,
    kShowDate = 1u << 11,
    kShowTime = 1u << 12,
    kShowBasis = 1u << 13,
    kShowExtraFooterLine = 1u << 14,
    kShowPageNumber = 1u << 15,
    kHeaderOnLaterPages = 1u << 16,
    kFooterOnFirstPage = 1u << 17
};
enum NumberFlag : std::uint16_t {
    kNoCents = 1,
    kDivideBy1000 = 2,
    kTrailingMinus = 4,
    kParentheses = 8,
    kRedNegatives = 64,
    kHideZero = 128
};

struct FormatTAG {  // company default, copied whole into every new report
    std::uint32_t flags = 0x3FF01;
    std::int16_t dateFormat = 0;                                                // DateFormatTag
    Util::TString companyName, title, defaultTitle, subtitle, defaultSubtitle;  // at most 79 characters
    Util::TString extraFooterLine, extraFooterLine2;  // characters 1-60 and 61-100 of one line
    std::uint16_t numberFlags = 0;
    // Column labels, row labels, data, totals, company, title, subtitle, date, page number, transaction line,
    // time, basis.
    std::array<WZFontTAG, 12> fonts;
    std::int32_t sizeAllColumns = 0;
};

// The stored form, which memorized reports keep. Reading answers false for a wrong version or length and
// leaves the target unchanged.
std::vector<std::uint8_t> PrefsRptFormatToDisk(const FormatTAG& format);
bool PrefsDiskToRptFormat(std::span<const std::uint8_t> bytes, FormatTAG& format);
inline constexpr std::size_t PrefsRptFormatDiskSize = 2622;  // most bytes a stored format can have

class CMessageTemplateList {
public:
    struct Template {
        Util::TString subject, body;
        Util::TString GetSubjectLine() const { return subject; }
        Util::TString GetBodyText() const { return body; }
    };
    static std::unique_ptr<Template> LoadDefaultTemplate(
        std::int32_t id);  // 10 overdue, 11 almost due; other: null
};

enum class Preference : std::uint8_t;  // internal/preferencetable.h

class PrefsTag {
public:
    PrefsTag();  // all defaults

    static const PrefsTag& Current();  // the open company's record, or one with all defaults

    // Any preference, by its stored name: the getter without "Get". False: no such name. Apply stores.
    bool Set(const Util::TString& storedName, const Util::TString& value);

    // Company
    Util::TString GetCompanyName() const;
    Util::TString GetReportCompanyName() const;  // when not empty, used in report headers instead
    std::int32_t GetFiscalBegin() const;         // first months
    std::int32_t GetTaxYearBegin() const;
    std::int32_t GetIncomeTaxForm() const;  // 0 = no tax tracking
    std::int32_t GetBrowserPlacement() const;
    CCurrency GetHomeCurrency() const;
    bool GetUseMultiCurrency() const;
    void SetUseMultiCurrency(bool on);  // in memory only: for one report
    bool GetIsAccntntCopy() const;
    bool GetAccntntCopyExists() const;

    // Accounting
    bool GetUseANumbers() const;  // account numbers
    bool GetUseClasses() const;
    DateType32 GetCurrentClosingDate() const;
    DateType32 GetPreviousClosingDate() const;
    std::uint32_t GetCurrentClosingDateTimeStamp() const;
    std::uint32_t GetPreviousClosingDateTimeStamp() const;

    // Reports
    bool GetCashBasis() const;
    void SetCashBasis(bool on);                     // in memory only: for one report
    bool GetAgeFromTxDate() const;                  // else from the due date
    bool GetRptFullMonth() const;                   // new reports show the whole month, else month to date
    bool IsReportDefaultFontFormatEnabled() const;  // fonts of the theme
    bool GetReportsUseSSN() const;                  // social security numbers on employee rows
    EdlistShowNameTag RptAccntShow() const;
    EdlistShowNameTag RptItemShow() const;
    std::int32_t GetReportLandscape() const;      // 0 off, 1 on, 2 as the report says
    FormatTAG& ReportFormat() { return format; }  // edited in place, stored by Apply
    const FormatTAG& ReportFormat() const { return format; }

    // Sales and customers
    bool GetSalesOrderEnableFlag() const;
    bool GetSOPOLinkingAvailable() const;
    bool GetSOPOLinkingEnabled() const;
    bool GetPrePaymentPresent() const;
    bool GetUseEstimates() const;
    bool GetTrackMileagePref() const;
    std::int16_t GetRemindInvoiceDueDays() const;
    std::int16_t GetRemindInvoiceAlmostDueDays() const;

    // Items and inventory
    bool GetInventory() const;
    bool GetEnhancedInventoryReceiving() const;  // not offered here
    bool GetAvailIsOnHandMinusOnSO() const;
    bool GetIncludeBuildsInQtyAvail() const;
    bool GetActivateCategoriesPrefVal() const;  // the stored value
    bool GetActivateCategories() const;         // ... with inventory on
    bool GetMultiSite() const;
    bool GetRSB() const;  // bins, only with sites
    bool GetSerialNumberTracking() const;
    bool GetLotNumberTracking() const;  // at most one of the two
    bool GetExpirationDateTracking() const;
    bool GetFIFO() const;
    bool CanShowAlternateVendorsUI() const;
    bool GetBarcodesAreOnPreference() const;
    bool IsItemProfitDetailEnhancementEnabled() const;
    bool IsCustomFieldEnhancementEnabled() const;
    std::int32_t GetUoMFeature() const;             // units of measure: 0 off, 1 one for each item, 2 several
    Util::TString GetSerialOrLotNumberStr() const;  // "Lot Number" with lots, else "Serial Number"

    // Sales tax
    bool IsSalesTaxEnabled() const;
    void SetSalesTaxEnabled(bool on);
    bool CanEnableSalesTax() const;
    CItem GetDefaultTaxItem() const;
    void SetDefaultTaxItem(const CItem& item);
    std::int32_t GetTaxAppMeth() const;    // 0 = tax is owed when paid, else when invoiced
    std::int32_t GetTaxCollected() const;  // 0 yearly, 1 quarterly, 2 monthly, other: none

    // Payroll accounts, i from 0 to 9. A company has payroll when any of them is valid.
    CAccnt GetPRWage(int i) const;
    CAccnt GetPRWH(int i) const;
    CAccnt GetPRTax(int i) const;
    bool GetExcludeOvertimePremium() const;

    // The user's own
    bool GetCustomizeOnStart() const;  // Modify Report opens with each new report
    bool GetCollapsedDetail() const;   // detail reports open condensed
    bool GetGraphIn2D() const;
    bool GetGraphPatScr() const;       // patterns instead of colours
    std::int32_t GetRptRerun() const;  // stale reports: 0 ask, 1 refresh, 2 leave
    void SetRptRerun(std::int32_t choice);

    // Switches of the settings file, by name.
    static bool IsPrePaymentFeatureEnabled(const char* feature);
    static bool IsItemCategorisationFeatureEnabled(const char* feature);

    Util::TString ReadDBPreferences(
        const Util::TString& name) const;  // any company preference, absent = empty

    // Stores every difference in one transaction, then one CNotifyDataPrefsChanged. What cannot be stored
    // does not change.
    void Apply(const PrefsTag& changed);

    Util::TString Value(Preference preference) const;

private:
    friend bool ReadPreferences(bool multiUser);
    friend void RefreshPreferences();
    static PrefsTag ReadStored();
    std::int64_t Number(Preference preference, int offset = 0) const;
    void Put(Preference preference, const Util::TString& value);
    void Change(Preference preference,
                const Util::TString& value);  // stores at once when this is the open record

    struct Entry {
        Util::TString text;
        std::int64_t number = 0;  // the text as a number
    };
    std::vector<Entry> entries;  // by Preference
    FormatTAG format;
};

// Null while no company file is open; the address stays the same while one is.
PrefsTag* PrefGetPrefHandle();

// For companyfile.h.
void RegisterPreferenceTables();
bool ReadPreferences(bool multiUser);  // of the open company file and the current user
void RefreshPreferences();             // when another process changed some; tells everybody
void ForgetPreferences();

HINSTANCE GetPREFSInstance();  // the module of the preferences' texts and forms

// The accounts that the company has set of one kind: GetPRWage, GetPRWH or GetPRTax.
std::vector<CAccnt> PayrollAccounts(CAccnt (PrefsTag::*getter)(int) const);

struct PayrollAccountKinds {
    bool wages = false;        // gross pay
    bool withholding = false;  // kept back from it
    bool taxes = false;        // of the employer
};
// Their record numbers; null: none.
std::unique_ptr<WZBitMapTag> CreatePayrollAccntBits(PayrollAccountKinds which);

namespace BarcodeReader {
bool GetBarcodesAreOnPreference();
}

// Free texts by name, inside the company file. Without a company: failure, nothing changed.
class DBPreferences {
public:
    static Util::Status GetUserDBPreference(const Util::TString& name,
                                            Util::TString& value);  // absent: empty, success
    static Util::Status SetUserDBPreference(const Util::TString& name, const Util::TString& value);
    static Util::Status GetUserDBPreferenceArray(const Util::TString& name,
                                                 std::vector<Util::TString>& values);
    static Util::Status SetUserDBPreferenceArray(const Util::TString& name,
                                                 const std::vector<Util::TString>& values);
    static Util::Status SetCompanyDBPreference(const Util::TString& name, const Util::TString& value);

    // What a user chose for one type of report, kept by group and name.
    static bool GetStickyReportPreferenceBool(const Util::TString& name, const Util::TString& group,
                                              std::uint32_t reportType, bool absent);
    static void SetStickyReportPreferenceBool(const Util::TString& name, const Util::TString& group,
                                              std::uint32_t reportType, bool value);
};
