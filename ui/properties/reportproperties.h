// The settings of one report: read, checked, changed, observed, copied and compared in one place.
//
// An object is attached to a report, and then every accepted change is written into the report at once; or it
// works on a format block alone; or it is free and only holds values, as the working copy of the Modify
// Report dialog does. Create chooses the class of the report's family, which adds settings of its own.
//
// A setter answers below 0 when the value is refused, and then nothing changes. The five date settings hang
// together: a change of one tells the listeners of all, except the caller.
#pragma once
#include "engine/report/rptdef.h"
#include "host/forms/binder.h"
#include "ui/properties/critwrapper.h"

template <>
inline constexpr std::int32_t kFieldSize<WZFontTAG> = 96;

// Fonts are equal when they look and measure the same.
bool operator==(const WZFontTAG& a, const WZFontTAG& b);

enum ECalculateOpenBalances { kOpenBalancesNow, kOpenBalancesAtReportDate };
enum ENegativeNumbersFormat { kNegativeNormal, kNegativeInParentheses, kNegativeTrailingMinus };

namespace DDM {
enum class ReportPropertyTag : int {};  // numbers of the settings classes, see Create
}  // namespace DDM

// A transaction detail report whose lines are collapsed cannot total by class or by item: the user is told,
// and the answer is true.
bool RefuseTotalBy(const ReportDefTag* report, AxisType axis);

// What a class of a family adds to the settings of its bases.
struct FamilySettings {
    std::function<bool(const CReportProperties& a, const CReportProperties& b)> areEqual;
    std::function<void(CReportProperties& to, const CReportProperties& from)> copy;
};

class CReportProperties {
public:
    // For a report, for a report type (free), for a format block alone, and by the number of a settings
    // class.
    static std::unique_ptr<CReportProperties> Create(ReportDefTag* report);
    static std::unique_ptr<CReportProperties> Create(StandardReportType type);
    static std::unique_ptr<CReportProperties> Create(FormatTAG* format);
    static std::unique_ptr<CReportProperties> Create(ReportDefTag* report, DDM::ReportPropertyTag tag);

    explicit CReportProperties(ReportDefTag* report);  // null: free
    explicit CReportProperties(FormatTAG* format);
    virtual ~CReportProperties();
    // The twin speaks of the same report and has the same listeners. Working copies are made with Copy.
    CReportProperties(const CReportProperties&) = default;
    CReportProperties& operator=(const CReportProperties&) = default;

    // With what its family adds; an object of another family is different.
    virtual bool operator==(const CReportProperties& other) const;
    // Setting by setting, through the setters. A free object also takes over what report it speaks of.
    virtual void Copy(const CReportProperties* other);

    // What it speaks of.
    ReportDefTag* GetReportHandle() const { return report_; }     // null: not attached
    const CReportProperties* GetDefaultReportProperties() const;  // as the report was opened; may be null
    StandardReportType GetStandardReport() const { return standardReport_; }  // 9999: none
    ReportTypeTag GetReportType() const { return reportType_; }
    short GetCritDatePickID() const { return critDatePickID_; }  // pick lists; -1: none
    short GetColumnAxisPickID() const { return columnAxisPickID_; }
    CReportStrings* GetReportStringsPtr() const { return strings_; }  // the report's titles; null: none

    // Checks that several settings share. 0: accepted.
    virtual std::int32_t ValidateDate(const DateType32& date) const;
    std::int32_t ValidateAxis(const AxisType& axis) const;
    std::int32_t ValidateAxisNodeInclude(const AxisNodeIncludeTag& include) const;
    std::int32_t ValidateWZString(const TString& text) const;  // every text
    std::int32_t ValidateFont(const WZFontTAG& font) const;    // every font

    // Contents.
    const bool& GetShowInTransCurrency() const { return values_.showInTransCurrency; }
    std::int32_t SetShowInTransCurrency(const bool& on, CBFunctor0 caller = {});
    const ReportBasisTag& GetBasis() const { return values_.basis; }
    std::int32_t SetBasis(const ReportBasisTag& basis, CBFunctor0 caller = {});
    std::int32_t ValidateBasis(const ReportBasisTag& basis) const;
    const AxisType& GetRowAxis() const { return values_.rowAxis; }
    // An axis that the report refuses stays with the settings alone.
    std::int32_t SetRowAxis(const AxisType& axis, CBFunctor0 caller = {});
    const AxisType& GetColumnAxis() const { return values_.columnAxis; }
    std::int32_t SetColumnAxis(const AxisType& axis, CBFunctor0 caller = {});
    const AxisNodeIncludeTag& GetIncludedRows() const { return values_.includedRows; }
    std::int32_t SetIncludedRows(const AxisNodeIncludeTag& include, CBFunctor0 caller = {});
    const AxisNodeIncludeTag& GetIncludedColumns() const { return values_.includedColumns; }
    std::int32_t SetIncludedColumns(const AxisNodeIncludeTag& include, CBFunctor0 caller = {});
    const ECalculateOpenBalances& GetCalculateOpenBalances() const { return values_.openBalances; }
    std::int32_t SetCalculateOpenBalances(const ECalculateOpenBalances& when, CBFunctor0 caller = {});
    std::int32_t ValidateCalculateOpenBalances(const ECalculateOpenBalances& when) const;
    const CTCritEditWrapper& GetTCritEdit() const { return values_.critEdit; }
    // The filter brings the report's dates with it.
    virtual std::int32_t SetTCritEdit(const CTCritEditWrapper& filter, CBFunctor0 caller = {});
    std::int32_t ValidateTCritEdit(const CTCritEditWrapper& filter) const;  // every filter

    // Dates. A range code or a calendar works the two dates out; a date makes the range "Custom".
    const DateCritTag& GetDateCrit() const { return values_.dateCrit; }
    std::int32_t SetDateCrit(const DateCritTag& dates, CBFunctor0 caller = {});
    std::int32_t ValidateDateCrit(const DateCritTag& dates) const;
    const std::int8_t& GetDateRange() const { return values_.dateCrit.range; }
    std::int32_t SetDateRange(const std::int8_t& range, CBFunctor0 caller = {});
    virtual std::int32_t ValidateDateRange(const std::int8_t& range) const;
    const CalendarTypeTag& GetCalendarType() const { return values_.calendarType; }
    virtual std::int32_t SetCalendarType(const CalendarTypeTag& calendar, CBFunctor0 caller = {});
    std::int32_t ValidateCalendarType(const CalendarTypeTag& calendar) const;
    const DateType32& GetFromDate() const { return values_.dateCrit.from; }
    std::int32_t SetFromDate(const DateType32& date, CBFunctor0 caller = {});
    const DateType32& GetToDate() const { return values_.dateCrit.to; }
    std::int32_t SetToDate(const DateType32& date, CBFunctor0 caller = {});
    void AdviseDateCrit(CBFunctor0 listener) { dateCritSite_.Advise(listener); }
    void UnadviseDateCrit(CBFunctor0 listener) { dateCritSite_.Unadvise(listener); }
    void AdviseDateRange(CBFunctor0 listener) { dateRangeSite_.Advise(listener); }
    void UnadviseDateRange(CBFunctor0 listener) { dateRangeSite_.Unadvise(listener); }
    void AdviseCalendarType(CBFunctor0 listener) { calendarTypeSite_.Advise(listener); }
    void UnadviseCalendarType(CBFunctor0 listener) { calendarTypeSite_.Unadvise(listener); }
    void AdviseFromDate(CBFunctor0 listener) { fromDateSite_.Advise(listener); }
    void UnadviseFromDate(CBFunctor0 listener) { fromDateSite_.Unadvise(listener); }
    void AdviseToDate(CBFunctor0 listener) { toDateSite_.Advise(listener); }
    void UnadviseToDate(CBFunctor0 listener) { toDateSite_.Unadvise(listener); }

    // Header and footer. Texts are cut at 79 bytes, the extra footer line at 100 characters.
    const bool& GetShowCompanyName() const { return values_.showCompanyName; }
    std::int32_t SetShowCompanyName(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowTitle() const { return values_.showTitle; }
    std::int32_t SetShowTitle(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowSubtitle() const { return values_.showSubtitle; }
    std::int32_t SetShowSubtitle(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowDate() const { return values_.showDate; }
    std::int32_t SetShowDate(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowTime() const { return values_.showTime; }
    std::int32_t SetShowTime(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowBasis() const { return values_.showBasis; }
    std::int32_t SetShowBasis(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowHeaderOnSubsequentPages() const { return values_.showHeaderOnSubsequentPages; }
    std::int32_t SetShowHeaderOnSubsequentPages(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowPageNumber() const { return values_.showPageNumber; }
    std::int32_t SetShowPageNumber(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowExtraFooterLine() const { return values_.showExtraFooterLine; }
    std::int32_t SetShowExtraFooterLine(const bool& on, CBFunctor0 caller = {});
    const bool& GetShowFooterOnFirstPage() const { return values_.showFooterOnFirstPage; }
    std::int32_t SetShowFooterOnFirstPage(const bool& on, CBFunctor0 caller = {});
    const TString& GetCompanyName() const { return values_.companyName; }
    std::int32_t SetCompanyName(const TString& text, CBFunctor0 caller = {});
    const TString& GetTitle() const { return values_.title; }
    std::int32_t SetTitle(const TString& text, CBFunctor0 caller = {});
    const TString& GetDefaultTitle() const { return values_.defaultTitle; }
    std::int32_t SetDefaultTitle(const TString& text, CBFunctor0 caller = {});
    const TString& GetSubtitle() const { return values_.subtitle; }
    std::int32_t SetSubtitle(const TString& text, CBFunctor0 caller = {});
    const TString& GetDefaultSubtitle() const { return values_.defaultSubtitle; }
    std::int32_t SetDefaultSubtitle(const TString& text, CBFunctor0 caller = {});
    const TString& GetExtraFooterLine() const { return values_.extraFooterLine; }
    std::int32_t SetExtraFooterLine(const TString& text, CBFunctor0 caller = {});
    const DateFormatTag& GetDateFormatA() const { return values_.dateFormat; }
    std::int32_t SetDateFormat(const DateFormatTag& format, CBFunctor0 caller = {});
    std::int32_t ValidateDateFormat(const DateFormatTag& format) const;
    const short& GetPageNumberFormat() const { return values_.pageNumberFormat; }
    std::int32_t SetPageNumberFormat(const short& format, CBFunctor0 caller = {});
    std::int32_t ValidatePageNumberFormat(const short& format) const;
    const short& GetAlignment() const { return values_.alignment; }
    std::int32_t SetAlignment(const short& alignment, CBFunctor0 caller = {});
    std::int32_t ValidateAlignment(const short& alignment) const;

    // Fonts of the twelve sections; another number reads the column labels and is refused when set.
    const WZFontTAG& GetSectionFont(short section) const;
    std::int32_t SetSectionFont(short section, const WZFontTAG& font);
    const WZFontTAG& GetColumnLabelsFont() const { return values_.fonts[0]; }
    std::int32_t SetColumnLabelsFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetRowLabelsFont() const { return values_.fonts[1]; }
    std::int32_t SetRowLabelsFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetDataFont() const { return values_.fonts[2]; }
    std::int32_t SetDataFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetTotalsFont() const { return values_.fonts[3]; }
    std::int32_t SetTotalsFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetCompanyFont() const { return values_.fonts[4]; }
    std::int32_t SetCompanyFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetTitleFont() const { return values_.fonts[5]; }
    std::int32_t SetTitleFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetSubtitleFont() const { return values_.fonts[6]; }
    std::int32_t SetSubtitleFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetDateFont() const { return values_.fonts[7]; }
    std::int32_t SetDateFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetPageNumberFont() const { return values_.fonts[8]; }
    std::int32_t SetPageNumberFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetTransactionLineFont() const { return values_.fonts[9]; }
    std::int32_t SetTransactionLineFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetTimeFont() const { return values_.fonts[10]; }
    std::int32_t SetTimeFont(const WZFontTAG& font, CBFunctor0 caller = {});
    const WZFontTAG& GetBasisFont() const { return values_.fonts[11]; }
    std::int32_t SetBasisFont(const WZFontTAG& font, CBFunctor0 caller = {});

    // Numbers.
    const ENegativeNumbersFormat& GetNegativeNumbersFormat() const { return values_.negativeNumbersFormat; }
    std::int32_t SetNegativeNumbersFormat(const ENegativeNumbersFormat& format, CBFunctor0 caller = {});
    std::int32_t ValidateNegativeNumbersFormat(const ENegativeNumbersFormat& format) const;
    const bool& GetRedNegativeNumbers() const { return values_.redNegativeNumbers; }
    std::int32_t SetRedNegativeNumbers(const bool& on, CBFunctor0 caller = {});
    const bool& GetDivideNumbersBy1000() const { return values_.divideNumbersBy1000; }
    std::int32_t SetDivideNumbersBy1000(const bool& on, CBFunctor0 caller = {});
    const bool& GetNumbersWithoutCents() const { return values_.numbersWithoutCents; }
    std::int32_t SetNumbersWithoutCents(const bool& on, CBFunctor0 caller = {});
    const bool& GetHideZeroAmounts() const { return values_.hideZeroAmounts; }
    std::int32_t SetHideZeroAmounts(const bool& on, CBFunctor0 caller = {});
    const int& GetSizeAllColumns() const { return values_.sizeAllColumns; }
    std::int32_t SetSizeAllColumns(const int& width, CBFunctor0 caller = {});

    // Inventory reports.
    bool GetIsRSBShownOnFilter() const { return values_.isRSBShownOnFilter; }
    void SetIsRSBShownOnFilter(bool on);
    const bool& GetIsRSBHiddenOnDisplay() const { return values_.isRSBHiddenOnDisplay; }
    std::int32_t SetIsRSBHiddenOnDisplay(const bool& on, CBFunctor0 caller = {});
    const bool& GetIsOnlyChildrenSelected() const { return values_.isOnlyChildrenSelected; }
    std::int32_t SetIsOnlyChildrenSelected(const bool& on, CBFunctor0 caller = {});
    const bool& GetIsHideZeroQOHSelected() const { return values_.isHideZeroQOHSelected; }
    std::int32_t SetIsHideZeroQOHSelected(const bool& on, CBFunctor0 caller = {});
    const bool& GetIsShowInactiveInvItemSelected() const { return values_.isShowInactiveInvItemSelected; }
    std::int32_t SetIsShowInactiveInvItemSelected(const bool& on, CBFunctor0 caller = {});
    const bool& GetIsHideCategorySelected() const { return values_.isHideCategorySelected; }
    std::int32_t SetIsHideCategorySelected(const bool& on, CBFunctor0 caller = {});
    const bool& GetIsHideZeroReorderSelected() const { return values_.isHideZeroReorderSelected; }
    std::int32_t SetIsHideZeroReorderSelected(const bool& on, CBFunctor0 caller = {});
    const bool& GetIsOnAssembliesSelected() const { return values_.isOnAssembliesSelected; }
    std::int32_t SetIsOnAssembliesSelected(const bool& on, CBFunctor0 caller = {});

    // Each makes a new binder of a form field to the setting of that name.
    using BinderPtr = std::unique_ptr<FOBinderVoidStar>;
    BinderPtr AlignmentBinder();
    BinderPtr BasisBinder();
    BinderPtr BasisFontBinder();
    BinderPtr CalculateOpenBalancesBinder();
    BinderPtr CalendarTypeBinder();
    BinderPtr ColumnAxisBinder();
    BinderPtr ColumnLabelsFontBinder();
    BinderPtr CompanyFontBinder();
    BinderPtr CompanyNameBinder();
    BinderPtr DataFontBinder();
    BinderPtr DateCritBinder();
    BinderPtr DateFontBinder();
    BinderPtr DateFormatBinder();
    BinderPtr DateRangeBinder();
    BinderPtr DefaultSubtitleBinder();
    BinderPtr DefaultTitleBinder();
    BinderPtr DivideNumbersBy1000Binder();
    BinderPtr ExtraFooterLineBinder();
    BinderPtr FromDateBinder();
    BinderPtr HideCategorySelected();
    BinderPtr HideZeroAmountsBinder();
    BinderPtr HideZeroQOHSelected();
    BinderPtr HideZeroReorderSelected();
    BinderPtr IncludedColumnsBinder();
    BinderPtr IncludedRowsBinder();
    BinderPtr NegativeNumbersFormatBinder();
    BinderPtr NumbersWithoutCentsBinder();
    BinderPtr OnAssembliesSelected();
    BinderPtr OnlyChildrenSelected();
    BinderPtr PageNumberFontBinder();
    BinderPtr PageNumberFormatBinder();
    BinderPtr RSBHiddenOnDisplayBinder();
    BinderPtr RedNegativeNumbersBinder();
    BinderPtr RowAxisBinder();
    BinderPtr RowLabelsFontBinder();
    BinderPtr ShowBasisBinder();
    BinderPtr ShowCompanyNameBinder();
    BinderPtr ShowDateBinder();
    BinderPtr ShowExtraFooterLineBinder();
    BinderPtr ShowFooterOnFirstPageBinder();
    BinderPtr ShowHeaderOnSubsequentPagesBinder();
    BinderPtr ShowInTransCurrencyBinder();
    BinderPtr ShowInactiveInvItemSelected();
    BinderPtr ShowPageNumberBinder();
    BinderPtr ShowSubtitleBinder();
    BinderPtr ShowTimeBinder();
    BinderPtr ShowTitleBinder();
    BinderPtr SizeAllColumnsBinder();
    BinderPtr SubtitleBinder();
    BinderPtr SubtitleFontBinder();
    BinderPtr TCritEditBinder();
    BinderPtr TimeFontBinder();
    BinderPtr TitleBinder();
    BinderPtr TitleFontBinder();
    BinderPtr ToDateBinder();
    BinderPtr TotalsFontBinder();
    BinderPtr TransactionLineFontBinder();

protected:
    std::vector<FamilySettings> own_;  // each constructor adds those of its class

    // Writes an accepted value into the attached report, then keeps it. status: what the check answered.
    template <class T, class Owner, class Field>
    std::int32_t Store(std::int32_t status, T& kept, const T& value, Field Owner::*inReport) {
        if (status < 0) return status;
        if (report_) report_->*inReport = Field(value);
        kept = value;
        return status;
    }
    template <class Flag>
    std::int32_t StoreFlag(bool& kept, bool value, FlagSet<Flag> ReportDefValues::*flags, Flag flag,
                           bool isInverted = false) {
        if (report_) (report_->*flags).Set(flag, value != isInverted);
        kept = value;
        return 0;
    }

private:
    struct Values {
        bool showInTransCurrency = false;
        ReportBasisTag basis{};
        DateCritTag dateCrit;
        CalendarTypeTag calendarType{};
        AxisType rowAxis{};
        AxisType columnAxis{};
        AxisNodeIncludeTag includedRows = kIncludeActive;
        AxisNodeIncludeTag includedColumns = kIncludeActive;
        ECalculateOpenBalances openBalances = kOpenBalancesNow;
        CTCritEditWrapper critEdit;
        bool showCompanyName = true;
        bool showTitle = true;
        bool showSubtitle = true;
        bool showDate = true;
        bool showTime = true;
        bool showBasis = true;
        bool showHeaderOnSubsequentPages = true;
        bool showPageNumber = true;
        bool showExtraFooterLine = true;
        bool showFooterOnFirstPage = true;
        TString companyName;
        TString title;
        TString defaultTitle;
        TString subtitle;
        TString defaultSubtitle;
        TString extraFooterLine;
        DateFormatTag dateFormat{};
        short pageNumberFormat = 0;
        short alignment = 0;
        std::array<WZFontTAG, 12> fonts;
        ENegativeNumbersFormat negativeNumbersFormat = kNegativeNormal;
        bool redNegativeNumbers = false;
        bool divideNumbersBy1000 = false;
        bool numbersWithoutCents = false;
        bool hideZeroAmounts = true;
        int sizeAllColumns = 0;
        bool isRSBShownOnFilter = false;
        bool isRSBHiddenOnDisplay = false;
        bool isOnlyChildrenSelected = false;
        bool isHideZeroQOHSelected = false;
        bool isShowInactiveInvItemSelected = false;
        bool isHideCategorySelected = false;
        bool isHideZeroReorderSelected = false;
        bool isOnAssembliesSelected = false;
    };

    void ReadReport(const ReportDefTag& report);
    void ReadFormat(const FormatTAG& format);
    std::int32_t StoreHeaderFlag(bool& kept, bool on, FormatFlag flag);
    std::int32_t StoreNumberFlag(bool& kept, bool on, NumberFlag flag);
    std::int32_t StoreHeaderChoice(std::int32_t status, short& kept, short value, int firstBit);
    std::int32_t StoreText(TString& kept, const TString& text, TString FormatTAG::*inFormat);
    std::int32_t StoreFont(std::size_t section, const WZFontTAG& font);
    void DatesChanged(const CBFunctor0& caller);

    ReportDefTag* report_ = nullptr;
    FormatTAG* format_ = nullptr;
    StandardReportType standardReport_{rpt::kNoReportType};
    ReportTypeTag reportType_ = RT_NONE;
    short critDatePickID_ = -1;
    short columnAxisPickID_ = -1;
    CReportStrings* strings_ = nullptr;
    const CReportProperties* savedSettings_ = nullptr;
    Values values_;
    CSimpleAdvisorSite dateCritSite_;
    CSimpleAdvisorSite dateRangeSite_;
    CSimpleAdvisorSite calendarTypeSite_;
    CSimpleAdvisorSite fromDateSite_;
    CSimpleAdvisorSite toDateSite_;
};
