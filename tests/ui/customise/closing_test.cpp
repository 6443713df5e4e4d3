// Closing a report offers to memorize it, but only when something was changed that would be memorized.
#include <gtest/gtest.h>

#include "engine/definitions/ddm.h"
#include "engine/manager/creation.h"
#include "engine/manager/filterbarswitches.h"
#include "engine/manager/generation.h"
#include "engine/report/questions.h"
#include "engine/report/txdict.h"
#include "host/business/closingdate.h"
#include "host/shell/reporttypes.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "storage/memorized/rptmem.h"
#include "tests/support/richcompany.h"
#include "tests/support/shownreport.h"
#include "ui/customise/filterbar.h"
#include "ui/properties/reportproperties.h"
#include "ui/window/viewinput.h"

namespace {

bool LooksChanged(ReportDefTag* report) {
    return !(*CReportProperties::Create(report) == *report->pInitialProperties);
}

void SetBasis(ReportDefTag* report, ReportBasisTag basis) {
    FilterListRibbonBarMgr::ApplyReportBasis(report, basis);
    RptReGen(report);
}

void Zoom(ReportDefTag* report, int steps) {
    for (int i = 0; i < std::abs(steps); ++i) {
        RptZoomStep(report, steps > 0, "Test");
        ProcessPendingMessages();
    }
}

OwnedReport Open(StandardReportType type) {
    return OwnedReport(
        WindowData<ReportDefTag>(OpenReport(type, {.hidden = true, .noModify = true, .noToolbars = true})));
}

}  // namespace

TEST(ClosingAReport, LookingAtItIsNoChangeOfIt) {
    StartEngineOnce();
    RichCompany company;
    int opened = 0;
    for (auto type = StandardReportType(0); type < 500; type = StandardReportType(type + 1)) {
        const bool isKnown =
            RptListFind(type) || DDM::ReportDefinitionManager::Instance().GetReportDefinition(type);
        if (!isKnown || IsGraphReport(type)) continue;
        const MessageCollector unheard;
        const OwnedReport owned = Open(type);
        ReportDefTag* report = owned.get();
        if (!report || !report->pInitialProperties || report->reportType == RT_CONSOLIDATED) continue;
        ++opened;
        EXPECT_FALSE(LooksChanged(report)) << "opened: " << type;
        Zoom(report, 2);
        EXPECT_FALSE(LooksChanged(report)) << "enlarged: " << type;
        Zoom(report, -2);
        if (report->basis != kNoBasis && RptSupportsBasisToggle(report)) {
            const ReportBasisTag basis = report->basis;
            SetBasis(report, basis == kCashBasis ? kAccrualBasis : kCashBasis);
            SetBasis(report, basis);
            EXPECT_FALSE(LooksChanged(report)) << "on the other basis and back: " << type;
        }
        const Today later("2024-04-16");
        RptReGen(report);
        EXPECT_FALSE(LooksChanged(report)) << "on a later day: " << type;
        const bool isOdd = opened % 2 == 1;  // other settings than the company had when it was opened
        const std::tuple<const char*, std::function<void()>> kChanges[] = {
            {"fiscal year",
             [&] {
                 company.Prefer({{"FiscalBegin", isOdd ? "10" : "1"}});
             }},
            {"basis",
             [&] {
                 company.Prefer({{"CashBasis", isOdd ? "1" : "0"}});
             }},
            {"closing date",
             [&] { EXPECT_TRUE(SetClosingDate(Day(isOdd ? "2024-02-29" : "2023-12-31"), "Ann")); }}};
        for (const auto& [what, change] : kChanges) {
            change();
            ProcessPendingMessages();
            RptReGen(report);
            EXPECT_FALSE(LooksChanged(report)) << "with another " << what << ": " << type;
        }
    }
    EXPECT_GT(opened, 150);
}

TEST(ClosingAReport, ZoomingAsOftenAsOneLikesIsNoChangeButANarrowerColumnIs) {
    StartEngineOnce();
    RichCompany company;
    const OwnedReport report = Open(rpt::kGeneralLedger);
    for (const int steps : {5, -7, 4, -3, 6, -5, 2}) Zoom(report.get(), steps);
    EXPECT_FALSE(LooksChanged(report.get()));
    for (TransColTAG& column : report->hTransDict->columns) {
        column.auxValue -= 15;
        column.flags.Set(TxColBit::OwnWidth);
    }
    EXPECT_TRUE(LooksChanged(report.get()));
}

TEST(ClosingAReport, ZoomingIsNoChangeOfOneThatWasMemorizedBeforeItWasShown) {
    StartEngineOnce();
    RichCompany company;
    const OwnedReport unseen = RptCreateHReport(rpt::kSalesByCustomerDetail, nullptr, nullptr, nullptr, {});
    RecallTxDict(unseen.get());
    ASSERT_TRUE(AddHReportToGroup(unseen.get(), nullptr, false));
    const MessageCollector said;
    using enum StdRptFlag;
    const FlagSet<StdRptFlag> hidden = {Hidden, NoModify, NoToolbars};
    const OwnedReport report(RptMemGenerate(CMemRpt(unseen->memRptRecNum), nullptr, hidden, false));
    ASSERT_TRUE(report) << (said.Messages().empty() ? "nothing" : said.Messages()[0].text.c_str());
    for (const int steps : {1, -2, 3}) {
        Zoom(report.get(), steps);
        EXPECT_FALSE(LooksChanged(report.get())) << steps;
    }
}
