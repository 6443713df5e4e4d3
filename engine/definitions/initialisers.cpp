// What several initialisers need: selections of accounts, options by site, columns by basis.
#include "engine/definitions/initialisers.h"

#include "engine/definitions/ddm.h"
#include "engine/definitions/viewercallbacks.h"
#include "engine/report/axiskinds.h"
#include "engine/report/txcolumns.h"
#include "engine/report/usage.h"
#include "engine/transactions/exchangerateform.h"
#include "engine/transactions/rpttx.h"
#include "engine/transactions/typetests.h"
#include "host/criteria/selections.h"
#include "host/foundation/settings.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "ui/properties/reportproperties.h"

bool customizedFilterExtraction = false;

namespace {

bool shortageMenuLaunch = false;

enum class SiteOptions { None, Sites, SitesAndBins };

SiteOptions SiteOptionsOf(StandardReportType type) {
    if (!HasProperty(type, DDM::ReportKeyTag::BySite) && type != rpt::kPhysicalInventoryWorksheet)
        return SiteOptions::None;
    return HasProperty(type, DDM::ReportKeyTag::StockBar) ? SiteOptions::Sites : SiteOptions::SitesAndBins;
}

// Stock without a site is no site of its own.
void LeaveOutUnspecifiedSite(EdListCritTag& sites) {
    const CSite unspecified = CSite::FindSpecial(SpecialSiteKind::Unspecified, SpecialAction::LookUp);
    if (unspecified.IsNotValid()) return;
    const EdListCritSet chosen = EdListCritEditToCrit(sites);
    std::vector<std::int32_t> records;
    EdListViewIter iterator(GetSiteListPtr());
    for (CAbstractEdListElement site = iterator.First(); site.IsValid(); site = iterator.Next()) {
        if (site.GetRecNum() != unspecified.GetRecNum() && chosen.Has(site.GetRecNum())) {
            records.push_back(site.GetRecNum());
        }
    }
    sites.sel = criteria::kSet;
    sites.list = EdListSelHandle(std::move(records));
}

// All sites, as the type shows them. What the company's sites were when a report was made is kept as a list.
void SelectSitesOfType(ReportDefTag* def, SiteOptions options) {
    EdListCritTag& sites = def->critEdit.critSite;
    const bool onlyBins = def->stdReportType == rpt::kItemsByBinLocation;
    if (onlyBins) def->bits3.Set(RptBit3::OnlyBins);
    EdListCritClear(sites);
    EdListCritFilteredBySubLevel(sites, onlyBins ? 1 : 0, EdListTypeType::Sites, 0);
    if (options == SiteOptions::Sites) LeaveOutUnspecifiedSite(sites);
}

}  // namespace

bool SortLinesDescending(ReportDefTag* def, ReportDefTag*) {
    def->transColumnTotals.Set(TxTotalBit::SortDescending);
    return true;
}

bool ShowMovements(ReportDefTag* def, ReportDefTag*) {
    def->bits.Set(RptBit::BalanceReport, false);  // the report before may show balances
    return true;
}

bool WatchBalanceOfBooks(ReportDefTag* def, ReportDefTag*) {
    // With several currencies a balance sheet may be out by rounding.
    if (!def->clientCallback && !PrefsTag::Current().GetUseMultiCurrency()) {
        def->clientCallback = HandleRptMsgForBSOB;
    }
    return true;
}

void NestUnderCategories(ReportDefTag* def, const char* featureSwitch, const char* name) {
    if (!PrefsTag::Current().GetActivateCategories()) return;
    if (!KillSwitchHelper::IsFeatureEnabled("NestedView", featureSwitch)) return;
    def->rowAxisType = axis::kItemsByCategory;
    LogReportUsageEvent(kFeatureUsageEvent, "CATEGORIES", "REPORT_OPEN", name, "");
}

bool LeaveOutCostsWithoutInventory(ReportDefTag* def, ReportDefTag*) {
    def->critEdit.critSwitch1 = !PrefsTag::Current().GetInventory();
    return true;
}

bool RefuseWithoutData(const ReportDefTag* def, int text) {
    const TString words = GetIndStringC(HINSTANCE::Engine, texts::kWarnings, text);
    if (def->bits3.Has(RptBit3::Windowless)) {
        Util::Ops::Log(Util::Ops::kWarning, Util::Ops::kOrdinary, "%s", words);
    } else {
        MessageContextContainer().InfoMsgO(words);
    }
    return false;
}

void CoverClosedDates(ReportDefTag* def) {
    const PrefsTag& prefs = PrefsTag::Current();
    const bool isSet = !prefs.GetCurrentClosingDate().IsZero();
    const std::uint32_t setAt =
        isSet ? prefs.GetCurrentClosingDateTimeStamp() : prefs.GetPreviousClosingDateTimeStamp();
    def->dateCrit.range = kCustomRange;
    def->dateCrit.to = isSet ? prefs.GetCurrentClosingDate() : prefs.GetPreviousClosingDate();
    def->enteredDateCrit = {.range = kCustomRange,
                            .calendar = def->dateCrit.calendar,
                            .from = DateAndTimeToDate(setAt),
                            .to = HighDate()};
}

void SetupSiteReportOptions(ReportDefTag* def) {
    const SiteOptions options = SiteOptionsOf(def->stdReportType);
    def->bits3.Set(RptBit3::BinsOnFilter, options == SiteOptions::SitesAndBins);
    def->bits3.Set(RptBit3::BinsOnDisplay, options != SiteOptions::None);
    if (options == SiteOptions::None) return;
    SelectSitesOfType(def, options);
}

bool HasSitesOfItsType(const ReportDefTag* def) {
    return SiteOptionsOf(def->stdReportType) != SiteOptions::None &&
           EdListCritCompare(def->critEdit.critSite, def->savedCritEdit.critSite);
}

void FollowSites(ReportDefTag* def) {
    constexpr unsigned kAllSites = 0;
    const SiteOptions options = SiteOptionsOf(def->stdReportType);
    const bool chosen = def->critEdit.critSite.sel == kAllSites && options != SiteOptions::None;
    if (!chosen && !HasSitesOfItsType(def)) return;
    SelectSitesOfType(def, options);
    def->savedCritEdit.critSite = def->critEdit.critSite;
}

TString GetUnrealGALRptFooter(ReportDefTag* def) {
    TString rates;
    if (def->pExchangeRateForm) def->pExchangeRateForm->GetRatesText(rates);
    return rates;
}

void RptSetShortageMenuLaunch(bool on) { shortageMenuLaunch = on; }
bool IsShortageMenuLaunch() { return shortageMenuLaunch; }

bool IsAsItWasOpened(ReportDefTag* report) {
    if (!report->pInitialProperties) return true;
    const auto present = CReportProperties::Create(report);
    // These the program words by itself, with the names that accounts and customers have now.
    report->pInitialProperties->SetDefaultTitle(report->format.defaultTitle);
    report->pInitialProperties->SetDefaultSubtitle(report->format.defaultSubtitle);
    return !present || *present == *report->pInitialProperties;
}

OwnChanges::OwnChanges(ReportDefTag* report)
    : report_(report->pInitialProperties && IsAsItWasOpened(report) ? report : nullptr) {}

OwnChanges::~OwnChanges() {
    if (report_ && GlueValidHandle(report_)) SetDefaultPropertiesToCurrentProperties(report_);
}

void SetDefaultPropertiesToCurrentProperties(ReportDefTag* report) {
    if (!report->pInitialProperties) return;
    if (const auto present = CReportProperties::Create(report))
        report->pInitialProperties->Copy(present.get());
}

void FixUpTxDictForBasis(ReportDefTag* report) {
    constexpr int kAmount = 40, kAdjustedAmount = 99, kPaidAmount = 74;
    if (report->reportType != RT_TRANS || !report->hTransDict || !report->hMemTxDict) return;
    TransDictTAG& dict = *report->hTransDict;
    if (dict.columns.size() < kTxColumnCount) return;  // trips have columns of their own, and no basis
    int& amountTitle = dict.columns[kColAmount].titleID;
    const bool fullAmounts = report->basis == kAccrualBasis && !report->cashFlowStatement;
    if (fullAmounts && amountTitle == kPaidAmount) amountTitle = kAmount;  // it was on cash basis before
    // Income tax preparation chooses its columns when it is made, and knows its stored basis only later.
    const bool wasMade = !report->bits3.Has(RptBit3::FromMemorized);
    const bool ownColumns = report->stdReportType == rpt::kIncomeTaxPreparation && wasMade;
    if (!fullAmounts && !ownColumns) {
        if (!report->bits3.Has(RptBit3::FromMemorized)) {
            MarkColumnAsVisibleInMemTxDict(kColOriginalAmount, report->hMemTxDict.get());
        }
        dict.columns[kColOriginalAmount].flags.Set(TxColBit::Unavailable, false);
        amountTitle = report->cashFlowStatement ? kAdjustedAmount : kPaidAmount;
    }
    // On cash basis the amount is what was paid.
    TransColTAG& paid = dict.columns[kColPaidAmount];
    if (report->basis == kCashBasis && paid.flags.Has(TxColBit::Shown)) {
        paid.flags.Set(TxColBit::Shown, false);
        dict.columns[kColAmount].flags.Set(TxColBit::Shown);
        dict.columns[kColAmount].displayPosition = std::exchange(paid.displayPosition, 0);
    }
}
