#pragma once
#include "engine/definitions/rptdef.h"
#include "host/forms/binder.h"
// owns a filter record; copies and compares it as a value
template <class Record>
class CritEditWrapper {
public:
    CritEditWrapper();
    CritEditWrapper(const CritEditWrapper&);
    explicit CritEditWrapper(const Record*);
    ~CritEditWrapper();
    CritEditWrapper& operator=(const CritEditWrapper&);
    bool operator==(const CritEditWrapper&) const;
    operator Record*() const;
    std::unique_ptr<Record> Release();
};
using CTCritEditWrapper = CritEditWrapper<TCritEditTag>;
using CTActCritEditWrapper = CritEditWrapper<TActCritEditTag>;
bool operator==(const WZFontTAG&, const WZFontTAG&);
enum ECalculateOpenBalances { kOpenBalancesNow, kOpenBalancesAtReportDate };
enum ENegativeNumbersFormat { kNegativeNormal, kNegativeInParentheses, kNegativeTrailingMinus };
namespace DDM {
enum class ReportPropertyTag : int {};
}  // namespace DDM

class CReportProperties {
public:
    static std::unique_ptr<CReportProperties> Create(ReportDefTag*), Create(StandardReportType),
        Create(FormatTAG*), Create(ReportDefTag*, DDM::ReportPropertyTag);
    // setting by setting
    virtual ~CReportProperties();
    virtual bool operator==(const CReportProperties&) const;
    virtual void Copy(const CReportProperties*);
    // null: free
    virtual const CReportProperties* GetDefaultReportProperties() const;
    ReportDefTag* GetReportHandle() const;
    virtual StandardReportType GetStandardReport() const;
    virtual ReportTypeTag GetReportType() const;
    virtual short GetCritDatePickID() const, GetColumnAxisPickID() const;
    virtual CReportStrings* GetReportStringsPtr() const;

    template <class T>
    using Getter = const T&() const;  // valid as long as the object
    // below 0: refused; the caller is not told of its own change
    template <class T>
    using Setter = std::int32_t(const T&, CBFunctor0 caller);
    template <class T>
    using Validator = std::int32_t(const T&) const;
    virtual Getter<ReportBasisTag> GetBasis;
    virtual Setter<ReportBasisTag> SetBasis;
    virtual Validator<ReportBasisTag> ValidateBasis;
    virtual Getter<DateCritTag> GetDateCrit;
    virtual Setter<DateCritTag> SetDateCrit;
    virtual Validator<DateCritTag> ValidateDateCrit;
    virtual Getter<signed char> GetDateRange;
    virtual Setter<signed char> SetDateRange;
    virtual Validator<signed char> ValidateDateRange;
    virtual Getter<CalendarTypeTag> GetCalendarType;
    virtual Setter<CalendarTypeTag> SetCalendarType;
    virtual Validator<CalendarTypeTag> ValidateCalendarType;
    virtual Getter<DateType32> GetFromDate, GetToDate;
    virtual Setter<DateType32> SetFromDate, SetToDate;
    virtual Validator<DateType32> ValidateDate;
    virtual void AdviseDateCrit(CBFunctor0), AdviseDateRange(CBFunctor0), AdviseCalendarType(CBFunctor0),
        AdviseFromDate(CBFunctor0), AdviseToDate(CBFunctor0);
    virtual void UnadviseDateCrit(CBFunctor0), UnadviseDateRange(CBFunctor0),
        UnadviseCalendarType(CBFunctor0), UnadviseFromDate(CBFunctor0), UnadviseToDate(CBFunctor0);
    virtual Getter<AxisType> GetRowAxis, GetColumnAxis;
    virtual Setter<AxisType> SetRowAxis, SetColumnAxis;
    virtual Validator<AxisType> ValidateAxis;
    virtual Getter<AxisNodeIncludeTag> GetIncludedRows, GetIncludedColumns;
    virtual Setter<AxisNodeIncludeTag> SetIncludedRows, SetIncludedColumns;
    virtual Validator<AxisNodeIncludeTag> ValidateAxisNodeInclude;
    virtual Getter<ECalculateOpenBalances> GetCalculateOpenBalances;
    virtual Setter<ECalculateOpenBalances> SetCalculateOpenBalances;
    virtual Validator<ECalculateOpenBalances> ValidateCalculateOpenBalances;
    virtual Getter<CTCritEditWrapper> GetTCritEdit;
    virtual Setter<CTCritEditWrapper> SetTCritEdit;
    virtual Validator<CTCritEditWrapper> ValidateTCritEdit;
    virtual Getter<bool> GetShowInTransCurrency, GetShowCompanyName, GetShowTitle, GetShowSubtitle,
        GetShowDate, GetShowTime, GetShowBasis, GetShowHeaderOnSubsequentPages, GetShowPageNumber,
        GetShowExtraFooterLine, GetShowFooterOnFirstPage, GetRedNegativeNumbers, GetDivideNumbersBy1000,
        GetNumbersWithoutCents, GetHideZeroAmounts, GetIsRSBHiddenOnDisplay, GetIsOnlyChildrenSelected,
        GetIsHideZeroQOHSelected, GetIsShowInactiveInvItemSelected, GetIsHideCategorySelected,
        GetIsHideZeroReorderSelected, GetIsOnAssembliesSelected;
    virtual Setter<bool> SetShowInTransCurrency, SetShowCompanyName, SetShowTitle, SetShowSubtitle,
        SetShowDate, SetShowTime, SetShowBasis, SetShowHeaderOnSubsequentPages, SetShowPageNumber,
        SetShowExtraFooterLine, SetShowFooterOnFirstPage, SetRedNegativeNumbers, SetDivideNumbersBy1000,
        SetNumbersWithoutCents, SetHideZeroAmounts, SetIsRSBHiddenOnDisplay, SetIsOnlyChildrenSelected,
        SetIsHideZeroQOHSelected, SetIsShowInactiveInvItemSelected, SetIsHideCategorySelected,
        SetIsHideZeroReorderSelected, SetIsOnAssembliesSelected;
    virtual bool GetIsRSBShownOnFilter() const;
    virtual void SetIsRSBShownOnFilter(bool);
    virtual Getter<TString> GetCompanyName, GetTitle, GetDefaultTitle, GetSubtitle, GetDefaultSubtitle,
        GetExtraFooterLine;
    virtual Validator<TString> ValidateWZString;
    virtual Setter<TString> SetCompanyName, SetTitle, SetDefaultTitle, SetSubtitle, SetDefaultSubtitle,
        SetExtraFooterLine;
    virtual Getter<DateFormatTag> GetDateFormatA;
    virtual Setter<DateFormatTag> SetDateFormat;
    virtual Validator<DateFormatTag> ValidateDateFormat;
    virtual Getter<short> GetPageNumberFormat, GetAlignment;
    virtual Setter<short> SetPageNumberFormat, SetAlignment;
    virtual Validator<short> ValidatePageNumberFormat, ValidateAlignment;
    virtual const WZFontTAG& GetSectionFont(short section) const;
    virtual std::int32_t SetSectionFont(short section, const WZFontTAG&);
    virtual Validator<WZFontTAG> ValidateFont;
    virtual Getter<WZFontTAG> GetColumnLabelsFont, GetRowLabelsFont, GetDataFont, GetTotalsFont,
        GetCompanyFont, GetTitleFont, GetSubtitleFont, GetDateFont, GetPageNumberFont, GetTransactionLineFont,
        GetTimeFont, GetBasisFont;
    virtual Setter<WZFontTAG> SetColumnLabelsFont, SetRowLabelsFont, SetDataFont, SetTotalsFont,
        SetCompanyFont, SetTitleFont, SetSubtitleFont, SetDateFont, SetPageNumberFont, SetTransactionLineFont,
        SetTimeFont, SetBasisFont;
    virtual Getter<ENegativeNumbersFormat> GetNegativeNumbersFormat;
    virtual Setter<ENegativeNumbersFormat> SetNegativeNumbersFormat;
    virtual Validator<ENegativeNumbersFormat> ValidateNegativeNumbersFormat;
    virtual Getter<int> GetSizeAllColumns;
    virtual Setter<int> SetSizeAllColumns;

    // a new FOBinder through the operations above; must not outlive this object
    using Binder = std::unique_ptr<FOBinderVoidStar>() const;
    // and so the other factories
    Binder BasisBinder, DateRangeBinder, FromDateBinder, ToDateBinder, ColumnAxisBinder;

protected:
    explicit CReportProperties(ReportDefTag* = nullptr);
    explicit CReportProperties(FormatTAG*);
};
