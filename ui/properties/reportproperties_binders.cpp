// Binds the fields of forms to the settings that all reports have.
#include "ui/properties/bindings.h"

using BinderPtr = CReportProperties::BinderPtr;
using Settings = CReportProperties;
using properties::Bind;

BinderPtr CReportProperties::AlignmentBinder() {
    return Bind(this, &Settings::GetAlignment, &Settings::SetAlignment, &Settings::ValidateAlignment);
}
BinderPtr CReportProperties::BasisBinder() {
    return Bind(this, &Settings::GetBasis, &Settings::SetBasis, &Settings::ValidateBasis);
}
BinderPtr CReportProperties::BasisFontBinder() {
    return Bind(this, &Settings::GetBasisFont, &Settings::SetBasisFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::CalculateOpenBalancesBinder() {
    return Bind(this, &Settings::GetCalculateOpenBalances, &Settings::SetCalculateOpenBalances,
                &Settings::ValidateCalculateOpenBalances);
}
BinderPtr CReportProperties::CalendarTypeBinder() {
    return Bind(this, &Settings::GetCalendarType, &Settings::SetCalendarType, &Settings::ValidateCalendarType,
                &Settings::AdviseCalendarType, &Settings::UnadviseCalendarType);
}
BinderPtr CReportProperties::ColumnAxisBinder() {
    return Bind(this, &Settings::GetColumnAxis, &Settings::SetColumnAxis, &Settings::ValidateAxis);
}
BinderPtr CReportProperties::ColumnLabelsFontBinder() {
    return Bind(this, &Settings::GetColumnLabelsFont, &Settings::SetColumnLabelsFont,
                &Settings::ValidateFont);
}
BinderPtr CReportProperties::CompanyFontBinder() {
    return Bind(this, &Settings::GetCompanyFont, &Settings::SetCompanyFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::CompanyNameBinder() {
    return Bind(this, &Settings::GetCompanyName, &Settings::SetCompanyName, &Settings::ValidateWZString);
}
BinderPtr CReportProperties::DataFontBinder() {
    return Bind(this, &Settings::GetDataFont, &Settings::SetDataFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::DateCritBinder() {
    return Bind(this, &Settings::GetDateCrit, &Settings::SetDateCrit, &Settings::ValidateDateCrit,
                &Settings::AdviseDateCrit, &Settings::UnadviseDateCrit);
}
BinderPtr CReportProperties::DateFontBinder() {
    return Bind(this, &Settings::GetDateFont, &Settings::SetDateFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::DateFormatBinder() {
    return Bind(this, &Settings::GetDateFormatA, &Settings::SetDateFormat, &Settings::ValidateDateFormat);
}
BinderPtr CReportProperties::DateRangeBinder() {
    return Bind(this, &Settings::GetDateRange, &Settings::SetDateRange, &Settings::ValidateDateRange,
                &Settings::AdviseDateRange, &Settings::UnadviseDateRange);
}
BinderPtr CReportProperties::DefaultSubtitleBinder() {
    return Bind(this, &Settings::GetDefaultSubtitle, &Settings::SetDefaultSubtitle,
                &Settings::ValidateWZString);
}
BinderPtr CReportProperties::DefaultTitleBinder() {
    return Bind(this, &Settings::GetDefaultTitle, &Settings::SetDefaultTitle, &Settings::ValidateWZString);
}
BinderPtr CReportProperties::DivideNumbersBy1000Binder() {
    return Bind(this, &Settings::GetDivideNumbersBy1000, &Settings::SetDivideNumbersBy1000);
}
BinderPtr CReportProperties::ExtraFooterLineBinder() {
    return Bind(this, &Settings::GetExtraFooterLine, &Settings::SetExtraFooterLine,
                &Settings::ValidateWZString);
}
BinderPtr CReportProperties::FromDateBinder() {
    return Bind(this, &Settings::GetFromDate, &Settings::SetFromDate, &Settings::ValidateDate,
                &Settings::AdviseFromDate, &Settings::UnadviseFromDate);
}
BinderPtr CReportProperties::HideCategorySelected() {
    return Bind(this, &Settings::GetIsHideCategorySelected, &Settings::SetIsHideCategorySelected);
}
BinderPtr CReportProperties::HideZeroAmountsBinder() {
    return Bind(this, &Settings::GetHideZeroAmounts, &Settings::SetHideZeroAmounts);
}
BinderPtr CReportProperties::HideZeroQOHSelected() {
    return Bind(this, &Settings::GetIsHideZeroQOHSelected, &Settings::SetIsHideZeroQOHSelected);
}
BinderPtr CReportProperties::HideZeroReorderSelected() {
    return Bind(this, &Settings::GetIsHideZeroReorderSelected, &Settings::SetIsHideZeroReorderSelected);
}
BinderPtr CReportProperties::IncludedColumnsBinder() {
    return Bind(this, &Settings::GetIncludedColumns, &Settings::SetIncludedColumns,
                &Settings::ValidateAxisNodeInclude);
}
BinderPtr CReportProperties::IncludedRowsBinder() {
    return Bind(this, &Settings::GetIncludedRows, &Settings::SetIncludedRows,
                &Settings::ValidateAxisNodeInclude);
}
BinderPtr CReportProperties::NegativeNumbersFormatBinder() {
    return Bind(this, &Settings::GetNegativeNumbersFormat, &Settings::SetNegativeNumbersFormat,
                &Settings::ValidateNegativeNumbersFormat);
}
BinderPtr CReportProperties::NumbersWithoutCentsBinder() {
    return Bind(this, &Settings::GetNumbersWithoutCents, &Settings::SetNumbersWithoutCents);
}
BinderPtr CReportProperties::OnAssembliesSelected() {
    return Bind(this, &Settings::GetIsOnAssembliesSelected, &Settings::SetIsOnAssembliesSelected);
}
BinderPtr CReportProperties::OnlyChildrenSelected() {
    return Bind(this, &Settings::GetIsOnlyChildrenSelected, &Settings::SetIsOnlyChildrenSelected);
}
BinderPtr CReportProperties::PageNumberFontBinder() {
    return Bind(this, &Settings::GetPageNumberFont, &Settings::SetPageNumberFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::PageNumberFormatBinder() {
    return Bind(this, &Settings::GetPageNumberFormat, &Settings::SetPageNumberFormat,
                &Settings::ValidatePageNumberFormat);
}
BinderPtr CReportProperties::RSBHiddenOnDisplayBinder() {
    return Bind(this, &Settings::GetIsRSBHiddenOnDisplay, &Settings::SetIsRSBHiddenOnDisplay);
}
BinderPtr CReportProperties::RedNegativeNumbersBinder() {
    return Bind(this, &Settings::GetRedNegativeNumbers, &Settings::SetRedNegativeNumbers);
}
BinderPtr CReportProperties::RowAxisBinder() {
    return Bind(this, &Settings::GetRowAxis, &Settings::SetRowAxis, &Settings::ValidateAxis);
}
BinderPtr CReportProperties::RowLabelsFontBinder() {
    return Bind(this, &Settings::GetRowLabelsFont, &Settings::SetRowLabelsFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::ShowBasisBinder() {
    return Bind(this, &Settings::GetShowBasis, &Settings::SetShowBasis);
}
BinderPtr CReportProperties::ShowCompanyNameBinder() {
    return Bind(this, &Settings::GetShowCompanyName, &Settings::SetShowCompanyName);
}
BinderPtr CReportProperties::ShowDateBinder() {
    return Bind(this, &Settings::GetShowDate, &Settings::SetShowDate);
}
BinderPtr CReportProperties::ShowExtraFooterLineBinder() {
    return Bind(this, &Settings::GetShowExtraFooterLine, &Settings::SetShowExtraFooterLine);
}
BinderPtr CReportProperties::ShowFooterOnFirstPageBinder() {
    return Bind(this, &Settings::GetShowFooterOnFirstPage, &Settings::SetShowFooterOnFirstPage);
}
BinderPtr CReportProperties::ShowHeaderOnSubsequentPagesBinder() {
    return Bind(this, &Settings::GetShowHeaderOnSubsequentPages, &Settings::SetShowHeaderOnSubsequentPages);
}
BinderPtr CReportProperties::ShowInTransCurrencyBinder() {
    return Bind(this, &Settings::GetShowInTransCurrency, &Settings::SetShowInTransCurrency);
}
BinderPtr CReportProperties::ShowInactiveInvItemSelected() {
    return Bind(this, &Settings::GetIsShowInactiveInvItemSelected,
                &Settings::SetIsShowInactiveInvItemSelected);
}
BinderPtr CReportProperties::ShowPageNumberBinder() {
    return Bind(this, &Settings::GetShowPageNumber, &Settings::SetShowPageNumber);
}
BinderPtr CReportProperties::ShowSubtitleBinder() {
    return Bind(this, &Settings::GetShowSubtitle, &Settings::SetShowSubtitle);
}
BinderPtr CReportProperties::ShowTimeBinder() {
    return Bind(this, &Settings::GetShowTime, &Settings::SetShowTime);
}
BinderPtr CReportProperties::ShowTitleBinder() {
    return Bind(this, &Settings::GetShowTitle, &Settings::SetShowTitle);
}
BinderPtr CReportProperties::SizeAllColumnsBinder() {
    return Bind(this, &Settings::GetSizeAllColumns, &Settings::SetSizeAllColumns);
}
BinderPtr CReportProperties::SubtitleBinder() {
    return Bind(this, &Settings::GetSubtitle, &Settings::SetSubtitle, &Settings::ValidateWZString);
}
BinderPtr CReportProperties::SubtitleFontBinder() {
    return Bind(this, &Settings::GetSubtitleFont, &Settings::SetSubtitleFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::TCritEditBinder() {
    return Bind(this, &Settings::GetTCritEdit, &Settings::SetTCritEdit, &Settings::ValidateTCritEdit);
}
BinderPtr CReportProperties::TimeFontBinder() {
    return Bind(this, &Settings::GetTimeFont, &Settings::SetTimeFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::TitleBinder() {
    return Bind(this, &Settings::GetTitle, &Settings::SetTitle, &Settings::ValidateWZString);
}
BinderPtr CReportProperties::TitleFontBinder() {
    return Bind(this, &Settings::GetTitleFont, &Settings::SetTitleFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::ToDateBinder() {
    return Bind(this, &Settings::GetToDate, &Settings::SetToDate, &Settings::ValidateDate,
                &Settings::AdviseToDate, &Settings::UnadviseToDate);
}
BinderPtr CReportProperties::TotalsFontBinder() {
    return Bind(this, &Settings::GetTotalsFont, &Settings::SetTotalsFont, &Settings::ValidateFont);
}
BinderPtr CReportProperties::TransactionLineFontBinder() {
    return Bind(this, &Settings::GetTransactionLineFont, &Settings::SetTransactionLineFont,
                &Settings::ValidateFont);
}
