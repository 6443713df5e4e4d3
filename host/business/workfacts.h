#pragma once
#include "host/criteria/txcritedit.h"
#include "host/journal/transtypes.h"
#include "host/shell/application.h"
struct ReportDefTag;  // engine; only named here
class TargType;       // host/journal

// 1: the report does not exist here and the user was told; the caller opens nothing. 0: go on. command is not
// read.
std::int32_t CheckForPayrollReportTxn(StandardReportType type, std::int32_t command);

// paid-through dates of all lines; false: none
bool GetEarliestPayrollDate(DateType32& out);
bool GetLatestPayrollDate(DateType32& out);
// of an estimate: what its invoices took over; others: blank
BalType GetEstimateInvoicedAmount(std::uint32_t transactionId, TViewType);
// the same as a percentage of its total
BalType GetEstimateInvoicedPercent(std::uint32_t transactionId, TViewType);
// string block 7104 of the lists module; 0: ""
Util::TString JobStatusGetStatusString(std::int32_t status);
// block 7107
struct LiabilityPayment {
    static Util::TString NameForPaymentScheduleType(std::int32_t type);
};
// block 7106
struct CW2TrackTypeList {
    Util::TString GetW2NameForType(std::int32_t type) const;
};

// false: there are no calculated payroll taxes
struct CDispCalcPayrollTax {
    static bool DisplayCalcPayrollTax();
};

struct StateReportFactory {  // payroll reports of single states
    // true for the 52 numbers 425 to 427 and 434 to 482
    static bool isValidReport(StandardReportType);
    // nothing
    static void Begin(ReportDefTag*, StandardReportType);
    static void End(StandardReportType);
    // nothing
    static void GenerateStateRetirementReport(DateType32 from, DateType32 to, StandardReportType);
    // nothing
    static void TrackStateTypeDetails(const char* text, StandardReportType);
    static Util::TString GetLastName(std::uint32_t line, StandardReportType),
        GetFirstName(std::uint32_t line, StandardReportType),
        // ""
        GetAccountNum(std::uint32_t line, StandardReportType);
    // refBalEmptyDollar
    static BalType GetPayrollItemAmount(std::uint32_t line, StandardReportType);
};
struct CPayRaiseCalcHelper {  // changes of pay
    static void Begin(ReportDefTag*);
    static void End(ReportDefTag*);
    static void GeneratePayChangeReportData(DateType32 from, DateType32 to);
    // false
    static bool isFirstTransactionRow(std::uint32_t transactionId, std::uint32_t line);
    // ""
    static Util::TString GetPreviousRate(std::uint32_t line), GetPayChange(std::uint32_t line),
        GetRateComments(std::uint32_t line);
    // refBalEmptyDollar
    static BalType GetCurrentRate(std::uint32_t line), GetTotalAmountPaid(std::uint32_t line);
};
struct WorkersCompCalcHelper {  // insurance premiums by workers-compensation code
    static void Begin(ReportDefTag*);
    static void End(ReportDefTag*);
    static bool IsWorkersCompReport(const ReportDefTag*);  // false
    // nothing
    static void ListChanged(EdListTypeType);
    static void MaybeSignalModFactorRefresh();
    static BalType GetOvertimePremium(const TargType&), GetWCWages(const TargType&),
        GetWCPremium(const TargType&),
        GetWCAdjustedPremium(const TargType&);  // refBalEmptyDollar
    // refBalEmptyQty
    static BalType GetWCRate(const TargType&), GetModFactorRate(const TargType&);
};
// never made, see IsWorkersCompReport
struct CRptModFactorHandler {
    explicit CRptModFactorHandler(ReportDefTag*) {}
};

// What a definition of types 120 to 200 holds besides the common record. Settings classes, their pages and
// the stored form of commented reports read and write it; the engine's definition has a std::unique_ptr to
// one.
enum TMRptFmtChoiceType : std::int32_t {};  // 0 to 4: how time is grouped
enum TQVStandardReportType : std::uint32_t {};
enum TQVKZoomTag : std::uint32_t {};
enum TargCostRevType : std::uint32_t {};
enum JobStatusType : std::uint32_t {};  // as JobStatusGetStatusString
struct TQVCompareColTag {
    std::uint8_t  // 25 switches, stored in this order; any value but 0 is on
        showActCost,
        showActRevenue, showDollarDifference, showPctDifference, showQtySold, showCost, showSalesPrice,
        showPctMarkup, showPctMargin, showPctActualMargin, showEstCost, showEstRevenue, showCostDifference,
        showCostPctDifference, showPctComplete, showEarnedRevenue, showWIPDifference, showRevenueDifference,
        showRevenuePctDifference, showBilled, showUnbilled, showNotBillable, showEstimated, free1, free2;
};
struct JobTimeBlock {  // those named free have no reader
    std::uint32_t free0 = 0;
    std::int16_t timeFmtPickID = -1;
    std::int8_t timeFmtChoice = 0;
    TQVCompareColTag columns{};
    TQVStandardReportType reportType{};
    TQVKZoomTag zoomTarget{};
    TargCostRevType costOrRevenue{};
    std::uint16_t free7 = 0, free8 = 0;
    JobStatusType jobStatus{};
    bool free10 = false;
    std::unique_ptr<TActCritEditTag> actCrit;  // not stored
};
