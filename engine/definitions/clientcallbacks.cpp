// What single report types do when their view opens, is filled, or is asked for what is behind an amount.
#include "engine/definitions/viewercallbacks.h"
#include "engine/report/reporttitle.h"
#include "host/foundation/settings.h"
#include "host/journal/inventory.h"
#include "host/journal/transwindow.h"
#include "host/lists/listui.h"
#include "host/shell/reporttitles.h"
#include "host/shell/reporttypes.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"
#include "reports/lists/lrptmgr.h"
#include "ui/reportcenter/pluginbridge.h"

namespace {

// ---- Balance sheets

using AmountInRow = BalType(ReportDefTag* report, NodeCount row, NodeCount column);

BalType SummaryAmount(ReportDefTag* report, NodeCount row, NodeCount column) {
    return GetBalFromArray(report, *report->hData, row, column, 0);
}
// Of a report with lines: what there was before the period, and what it changed.
BalType ClosingBalance(ReportDefTag* report, NodeCount row, NodeCount) {
    return BalAdd((*report->hData)[row * kTransCellsPerRow].amount,
                  (*report->hData)[row * kTransCellsPerRow + 1].amount);
}

bool ShowsAllAccounts(const ReportDefTag* report) {
    return report->tree.hRV && report->hData && report->hRowAxis && !report->hRowAxis->nodes.empty() &&
           report->critEdit.critAccount.sel == 0;
}

}  // namespace

// Total assets must equal total liabilities and equity, the second top row, in every column.
bool IsBalanceSheetOutOfBalance(const ReportDefTag* asked) {
    auto* report = const_cast<ReportDefTag*>(asked);  // reading its cells changes nothing
    if (!ShowsAllAccounts(report) || (IsSDKClient() && IsServerMode())) return false;

    const auto& rows = report->hRowAxis->nodes;
    const NodeCount other = rows.front().next;
    if (other >= rows.size() || rows[other].nodeType != kLiabilitiesAndEquityNode) return false;

    const bool isSummary =
        rpt::IsOneOf(report->stdReportType,
                     {rpt::kBalanceSheet, rpt::kBalanceSheetPrevYearComparison, rpt::kSummaryBalanceSheet});
    if (!isSummary && report->stdReportType != rpt::kBalanceSheetDetail) return false;
    AmountInRow* const amount = isSummary ? SummaryAmount : ClosingBalance;
    const NodeCount columns = isSummary ? NodeCount(report->hColAxis->nodes.size()) : 1;
    for (NodeCount column = 0; column < columns; ++column) {
        if (BalAbsCompare(amount(report, 0, column), amount(report, other, column)) != 0) return true;
    }
    return false;
}

namespace {

constexpr int kReportTitlesBins = 3004;

ItemInTxListTag* RowOf(ReportDefTag* report, MsgValue row) {
    TxListTag* list = report->txLists[ReportDefTag::kMainList].get();
    const auto index = std::uint32_t(std::int64_t(row));
    return list && index < list->Count() ? &list->GetItem(index) : nullptr;
}

template <class Data>
const Data* DataOf(ReportDefTag* report, MsgValue row) {
    const ItemInTxListTag* item = RowOf(report, row);
    return item ? dynamic_cast<const Data*>(item->data.get()) : nullptr;
}

// No report opens behind the amount.
void SetHandled(MsgValue handled) { *handled.To<bool>() = true; }

void EditPriceRule(int record) { EdListDoEdit(CPriceRule(record)); }

struct FifoLink {
    std::uint32_t line;
    TViewType view;
};
// What was bought and what it was used for, as far as both are known.
std::vector<FifoLink> LinksOf(const FifoRow& row) {
    constexpr std::uint32_t kUnknown = 0xFFFFFFFF;
    std::vector<FifoLink> links;
    for (const FifoLink& link : {FifoLink{row.acqLine, row.acqView}, FifoLink{row.disbLine, row.disbView}}) {
        if (link.line != 0 && link.line != kUnknown) links.push_back(link);
    }
    return links;
}

// Items have their prices in the home currency, which is not what this customer takes them for.
TString CurrencyOfPrices(const CName& customer) {
    const bool isAbroad = !customer.GetCurrency().IsHomeCurrency();
    return isAbroad && PrefsTag::Current().GetUseMultiCurrency() ? " (" + CCurrency::GetHome().GetCode() + ")"
                                                                 : TString();
}

void PutCustomerIntoTitle(ReportDefTag* report) {
    constexpr std::size_t kLongestTitle = 79;
    const CName customer(EdListCritGetOne(report->critEdit.critName));
    if (!customer.IsValid()) return;
    const TString title = StandardTitleOf(report->stdReportType) + customer.GetQualifiedName(),
                  currency = CurrencyOfPrices(customer);
    report->format.defaultTitle = title.LeftChars(kLongestTitle - currency.Length()) + currency;
    WMSetTitle(report->hWnd, TitleInForce(report));  // a title of the user's own stays
}

// The customer of the report's filter, or the first of several.
CName CustomerOf(const ReportDefTag* report) {
    const EdListCritTag& names = report->critEdit.critName;
    if (const int one = EdListCritGetOne(names)) return CName(one);
    return CName(names.list.IsNull() ? 0 : names.list.GetFirst());
}

void ShowPriceRule(ReportDefTag* report, MsgValue row) {
    const CName customer = CustomerOf(report);
    const auto* price = DataOf<ItemPriceRow>(report, row);
    if (customer.IsValid() && price)
        CApplyPriceRuleDlg(customer, price->priceRule, report->dateCrit.to).DoModal();
}

bool ChecksBalance() { return UtilGetPrivateProfileInt("MISC", "CheckForBSOB", 1) == 1; }

}  // namespace

void CustomTransDetailRptMsgProc(ReportDefTag* report, RptMsgTag message, MsgValue a, MsgValue) {
    constexpr int kTypesLeftOut = 2409;
    if (message != RptMsgTag::ViewerCreated) return;
    const bool* show = a.To<bool>();
    const TViewBitset* permitted = PermittedTransactionTypes();
    if (show && *show && permitted && permitted->any()) OneTimeMessage(kTypesLeftOut);
    report->bits2.Set(RptBit2::TellListCreated);
}

// Both transactions behind a row open, one after the other.
void FifoRptMsgProc(ReportDefTag* report, RptMsgTag message, MsgValue a, MsgValue b) {
    if (message != RptMsgTag::HowManyToOpen && message != RptMsgTag::OpenTransaction) return;
    const auto* data = DataOf<FifoRow>(report, a);
    const std::vector<FifoLink> links = data ? LinksOf(*data) : std::vector<FifoLink>();
    if (message == RptMsgTag::HowManyToOpen) {
        *b.To<short>() = short(links.size());
    } else if (const auto which = std::size_t(std::int64_t(b)); which < links.size()) {
        RowOf(report, a)->TargetRecNum = links[which].line;
        RowOf(report, a)->ViewType = links[which].view;
    }
}

void ItemPriceByCustomerRptMsgProc(ReportDefTag* report, RptMsgTag message, MsgValue a, MsgValue b) {
    if (message == RptMsgTag::CellsPopulated) PutCustomerIntoTitle(report);
    if (message != RptMsgTag::KiroZoom) return;
    ShowPriceRule(report, a);
    SetHandled(b);
}

void ItemPriceRuleRptMsgProc(ReportDefTag* report, RptMsgTag message, MsgValue a, MsgValue b) {
    if (message != RptMsgTag::KiroZoom) return;
    const NodeCount column = a.To<NodeCount>()[1];
    if (report->hColAxis && column < report->hColAxis->nodes.size()) {
        EditPriceRule(report->hColAxis->nodes[column].value.recNum);
    }
    SetHandled(b);
}

void PriceRuleRptMsgProc(ReportDefTag* report, RptMsgTag message, MsgValue a, MsgValue b) {
    if (message != RptMsgTag::KiroZoom) return;
    if (const auto* rule = DataOf<PriceRuleRow>(report, a)) EditPriceRule(rule->priceRule);
    SetHandled(b);
}

void SOtoPORptMsgProc(ReportDefTag* report, RptMsgTag message, MsgValue a, MsgValue b) {
    if (message != RptMsgTag::KiroZoom) return;
    const auto* link = DataOf<OrderLinkRow>(report, a);
    if (link && TargType::TargExists(link->poLine)) EditTrans(0, link->poLine);
    SetHandled(b);
}

void TurnOverRptMsgProc(ReportDefTag* report, RptMsgTag message, MsgValue a, MsgValue b) {
    if (message != RptMsgTag::KiroZoom) return;
    if (const auto* turnover = DataOf<TurnoverRow>(report, a)) EdListDoEdit(CItem(turnover->item));
    SetHandled(b);
}

void SiteTitleRptMsgProc(ReportDefTag* report, RptMsgTag message, MsgValue, MsgValue) {
    if (message == RptMsgTag::CellsPopulated) RefreshReportTitleWithSiteAndLocationName(report);
}

void RefreshReportTitleWithSiteAndLocationName(ReportDefTag* report) {
    if (!Util::Ops::Verify(report != nullptr, "hReport != NULL")) return;
    const int block = report->bits3.Has(RptBit3::OnlyBins) ? kReportTitlesBins : kReportTitles;
    report->format.defaultTitle = GetIndStringC(HINSTANCE::Engine, block, int(report->stdReportType));
}

// The host's own window over the same payments follows.
void WZReport1099UpdateProc(ReportDefTag*, RptMsgTag message, MsgValue, MsgValue) {
    if (message == RptMsgTag::DataChanged) plugin::Call<>(plugin::kBridge, "RefreshReportData");
}

void HandleRptMsgForBSOB(ReportDefTag* report, RptMsgTag message, MsgValue, MsgValue) {
    constexpr int kOutOfBalance = 19620, kCashBasisOutOfBalance = 2620;
    if (message != RptMsgTag::ViewerCreated && message != RptMsgTag::AfterRegen) return;
    if (!ChecksBalance() || !IsBalanceSheetOutOfBalance(report)) return;
    if (report->basis == kCashBasis) {
        OneTimeMessage(kCashBasisOutOfBalance);
    } else {
        WZActionMessageO(kOutOfBalance);
    }
    Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "VRI: Balance Sheet Out Of Balance");
}
