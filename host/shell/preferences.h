#pragma once
#include "host/foundation/collections.h"
#include "host/foundation/dates.h"
#include "host/foundation/status.h"
#include "host/lists/elements.h"
#include "host/windows/drawing.h"
// FormatTAG::flags; bits 0-1 state (1 = filled), 2-4 alignment, 5-7 page number style
enum FormatFlag : std::uint32_t {
    kShowCompanyName = 1u << 8,
    kShowTitle = 1u << 9,
    kShowSubtitle = 1u << 10,
    kShowDate = 1u << 11,
    kShowTime = 1u << 12,
    kShowBasis = 1u << 13,
    kShowExtraFooterLine = 1u << 14,
    kShowPageNumber = 1u << 15,
    // 18 to 21: the engine's own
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
    std::int16_t dateFormat = 0;  // DateFormatTag: 0 "12/31/01" ... 4 "December 31, 2001"
    Util::TString companyName, title, defaultTitle, subtitle, defaultSubtitle;  // at most 79 characters
    // characters 1-60 and 61-100 of one line
    Util::TString extraFooterLine, extraFooterLine2;
    std::uint16_t numberFlags = 0;
    // column labels, row labels, data, totals, company, title, subtitle, date, page number, transaction line,
    // time, basis
    std::array<WZFontTAG, 12> fonts;
    std::int32_t sizeAllColumns = 0;
};
// memorized reports keep this: tag 5
std::vector<std::uint8_t> PrefsRptFormatToDisk(const FormatTAG&);
// false: wrong version or length, target unchanged
bool PrefsDiskToRptFormat(std::span<const std::uint8_t>, FormatTAG&);
// most bytes a stored format can have
inline constexpr std::size_t PrefsRptFormatDiskSize = 2622;
class CMessageTemplateList {
public:
    struct Template {
        Util::TString subject, body;
        Util::TString GetSubjectLine() const { return subject; }
        Util::TString GetBodyText() const { return body; }
    };
    // 10 overdue, 11 almost due; other: null
    static std::unique_ptr<Template> LoadDefaultTemplate(std::int32_t id);
};
class PrefsTag {  // meanings and defaults: table below
public:
    static const PrefsTag& Current();  // the open company's record, or one with all defaults
    // any preference, by its stored name; false: no such name. Apply stores
    bool Set(const Util::TString& storedName, const Util::TString& value);
    // company
    Util::TString GetCompanyName() const, GetReportCompanyName() const;
    CCurrency GetHomeCurrency() const;
    std::int32_t GetFiscalBegin() const, GetTaxYearBegin() const, GetIncomeTaxForm() const,
        GetBrowserPlacement() const;
    bool GetUseMultiCurrency() const, GetIsAccntntCopy() const, GetAccntntCopyExists() const;
    void SetUseMultiCurrency(bool);
    // accounting
    bool GetUseANumbers() const, GetUseClasses() const;
    DateType32 GetCurrentClosingDate() const, GetPreviousClosingDate() const, GetCondenseUptoDate() const;
    std::uint32_t GetCurrentClosingDateTimeStamp() const, GetPreviousClosingDateTimeStamp() const;
    // reports
    bool GetCashBasis() const, GetAgeFromTxDate() const, GetRptFullMonth() const,
        IsReportDefaultFontFormatEnabled() const, GetReportsUseSSN() const;
    void SetCashBasis(bool);
    EdlistShowNameTag RptAccntShow() const, RptItemShow() const;
    std::int32_t GetReportLandscape() const;
    // edited in place by the format pages, stored by Apply
    FormatTAG& ReportFormat();
    const FormatTAG& ReportFormat() const;
    // sales, customers
    bool GetSalesOrderEnableFlag() const, GetSOPOLinkingAvailable() const, GetSOPOLinkingEnabled() const,
        GetPrePaymentPresent() const, GetUseEstimates() const, GetTrackMileagePref() const;
    std::int16_t GetRemindInvoiceDueDays() const, GetRemindInvoiceAlmostDueDays() const;
    // items, inventory
    bool GetInventory() const, GetEnhancedInventoryReceiving() const, GetAvailIsOnHandMinusOnSO() const,
        GetIncludeBuildsInQtyAvail() const, GetActivateCategoriesPrefVal() const,
        GetActivateCategories() const, GetMultiSite() const, GetRSB() const, GetSerialNumberTracking() const,
        GetLotNumberTracking() const, GetExpirationDateTracking() const, GetFIFO() const,
        CanShowAlternateVendorsUI() const, GetBarcodesAreOnPreference() const,
        IsItemProfitDetailEnhancementEnabled() const, IsCustomFieldEnhancementEnabled() const;
    std::int32_t GetUoMFeature() const;
    Util::TString GetSerialOrLotNumberStr() const;
    // sales tax, payroll (i 0 to 9)
    bool IsSalesTaxEnabled() const, CanEnableSalesTax() const;
    void SetSalesTaxEnabled(bool);
    CItem GetDefaultTaxItem() const;
    void SetDefaultTaxItem(const CItem&);
    std::int32_t GetTaxAppMeth() const, GetTaxCollected() const;
    CAccnt GetPRWage(int i) const, GetPRWH(int i) const, GetPRTax(int i) const;
    bool GetExcludeOvertimePremium() const;
    // user's own
    bool GetCustomizeOnStart() const, GetCollapsedDetail() const, GetGraphIn2D() const,
        GetGraphPatScr() const;
    std::int32_t GetRptRerun() const;
    void SetRptRerun(std::int32_t);
    // switches
    static void SetUsePurchaseDescription(bool);
    static bool GetUsePurchaseDescription();
    static bool IsPrePaymentFeatureEnabled(const char*feature),
        IsItemCategorisationFeatureEnabled(const char*feature);
    // any company preference, absent = empty
    Util::TString ReadDBPreferences(const Util::TString& name) const;
    // stores every difference in one transaction, then one CNotifyDataPrefsChanged
    void Apply(const PrefsTag& changed);
};
// null while no company file is open; the address stays the same while one is
PrefsTag* PrefGetPrefHandle();
// for companyfile.h
void RegisterPreferenceTables();
bool ReadPreferences();
void ForgetPreferences();
HINSTANCE GetPREFSInstance();  // module that holds form 10600
// counts of valid accounts; result their sum
std::int32_t CalcTotPRAccnts(std::int16_t* wages, std::int16_t* withholding, std::int16_t* taxes);
// over account record numbers; null: none
std::unique_ptr<WZBitMapTag> CreatePayrollAccntBits(bool wages, bool withholding, bool taxes);
namespace BarcodeReader {
bool GetBarcodesAreOnPreference();
}
// free texts by name, inside the company file; no company: failure, nothing changed
class DBPreferences {
public:
    // absent: value empty, success
    static Util::Status GetUserDBPreference(const Util::TString& name, Util::TString& value);
    static Util::Status SetUserDBPreference(const Util::TString& name, const Util::TString& value);
    static Util::Status GetUserDBPreferenceArray(const Util::TString& name,
                                                 std::vector<Util::TString>& values);
    static Util::Status SetUserDBPreferenceArray(const Util::TString& name,
                                                 const std::vector<Util::TString>& values);
    static Util::Status SetCompanyDBPreference(const Util::TString& name, const Util::TString& value);
    static bool GetStickyReportPreferenceBool(const Util::TString& name, const Util::TString& group,
                                              std::uint32_t reportType, bool absent);
    static void SetStickyReportPreferenceBool(const Util::TString& name, const Util::TString& group,
                                              std::uint32_t reportType, bool value);
};
