// What cannot depend on how a report is shown.
#include <gtest/gtest.h>

#include "host/windows/messages.h"
#include "tests/support/company.h"
#include "tests/support/openreport.h"
#include "ui/properties/reportproperties.h"
#include "ui/window/regeneration.h"

namespace {

constexpr int kSalesByCustomer = 43, kSalesByCustomerDetail = 44;

// As the user sets it: the report is computed anew.
void Set(const OpenReport& open, const std::function<void(CReportProperties&)>& change) {
    change(*CReportProperties::Create(open.report));
    // The request is posted, not carried out on the spot, so the pending messages have to be
    // processed before a test reads the report again.
    PostRegenReport(open.report, true);
    ProcessPendingMessages();
}

class ShownReports : public testing::Test {
protected:
    Company company;
};

TEST_F(ShownReports, GainRowsWithTheirFirstLines) {
    company.Name("Baker", NameTypeType::Customer);
    company.Invoice("Abel", "2024-01-10", {{"Sales", 70}});
    const OpenReport sales(kSalesByCustomer, "2024-01-01", "2024-01-31");
    // Baker has no line when the report is opened, and nothing here asks for a redraw, so
    // processing the messages has to bring in the new row and raise the total from 70.00 to
    // 100.00.
    company.Invoice("Baker", "2024-01-11", {{"Sales", 30}});
    ProcessPendingMessages();
    EXPECT_EQ(sales.Text(), "  Abel | 70.00\n  Baker | 30.00\nTOTAL | 100.00\n");
}

TEST_F(ShownReports, NameFullAmountsAsSuchAfterCashBasis) {
    const OpenReport sales(kSalesByCustomerDetail, "2024-01-01", "2024-01-31");
    // Kept from before the first change, so that the last check tells whether going to cash basis
    // and back leaves a trace.
    const std::string titles = sales.Titles();
    Set(sales, [](CReportProperties& settings) { settings.SetBasis(kCashBasis); });
    EXPECT_NE(sales.Titles().find("Paid Amount"), std::string::npos);
    Set(sales, [](CReportProperties& settings) { settings.SetBasis(kAccrualBasis); });
    EXPECT_EQ(sales.Titles(), titles);
}

}  // namespace
