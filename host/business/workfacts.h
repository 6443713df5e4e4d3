// Payroll, job and time: what the company file holds, and the honest answers for what does not exist here.
//
// Payroll items, payroll values of a line, estimates and job status are read truly. What would have to be
// calculated is blank, and a report that consists of it does not open: CheckForPayrollReportTxn says so.
#pragma once
#include "host/criteria/txcritedit.h"
#include "host/journal/transtypes.h"
#include "host/shell/application.h"

struct ReportDefTag;  // engine; only named here
class TargType;       // host/journal

// 1: the report does not exist here and the user was told; the caller opens nothing. 0: go on.
std::int32_t CheckForPayrollReportTxn(StandardReportType type, std::int32_t command);

// Among the paid-through dates of all lines; false: there are none.
bool GetEarliestPayrollDate(DateType32& out);
bool GetLatestPayrollDate(DateType32& out);

// What its invoices took over of an estimate, in money and in percent of its total; other types: blank.
BalType GetEstimateInvoicedAmount(std::uint32_t transactionId, TViewType type);
BalType GetEstimateInvoicedPercent(std::uint32_t transactionId, TViewType type);

struct CDispCalcPayrollTax {
    static bool DisplayCalcPayrollTax();  // false: there are no calculated payroll taxes
};

// Payroll reports of single states. isValidReport answers by number, because settings and filters are chosen
// by it; everything else is empty.
struct StateReportFactory {
    static bool isValidReport(StandardReportType type);
    static void Begin(ReportDefTag* report, StandardReportType type);
    static void End(StandardReportType type);
    static void GenerateStateRetirementReport(DateType32 from, DateType32 to, StandardReportType type);
    static void TrackStateTypeDetails(const char* text, StandardReportType type);
    static Util::TString GetLastName(std::uint32_t line, StandardReportType type);
    static Util::TString GetFirstName(std::uint32_t line, StandardReportType type);
    static Util::TString GetAccountNum(std::uint32_t line, StandardReportType type);
    static BalType GetPayrollItemAmount(std::uint32_t line, StandardReportType type);
};

// Changes of pay: none are known, so texts are empty and amounts blank.
struct CPayRaiseCalcHelper {
    static void Begin(ReportDefTag* report);
    static void End(ReportDefTag* report);
    static void GeneratePayChangeReportData(DateType32 from, DateType32 to);
    static bool isFirstTransactionRow(std::uint32_t transactionId, std::uint32_t line);
    static Util::TString GetPreviousRate(std::uint32_t line);
    static Util::TString GetPayChange(std::uint32_t line);
    static Util::TString GetRateComments(std::uint32_t line);
    static BalType GetCurrentRate(std::uint32_t line);
    static BalType GetTotalAmountPaid(std::uint32_t line);
};

// Insurance premiums by workers-compensation code: not calculated, so amounts and rates are blank.
struct WorkersCompCalcHelper {
    static void Begin(ReportDefTag* report);
    static void End(ReportDefTag* report);
    static bool IsWorkersCompReport(const ReportDefTag* report);  // false
    static void ListChanged(EdListTypeType list);
    static void MaybeSignalModFactorRefresh();
    static BalType GetOvertimePremium(const TargType& line);
    static BalType GetWCWages(const TargType& line);
    static BalType GetWCPremium(const TargType& line);
    static BalType GetWCAdjustedPremium(const TargType& line);
    static BalType GetWCRate(const TargType& line);
    static BalType GetModFactorRate(const TargType& line);
};

// What a definition of the job and time reports holds besides the common record. Settings, their pages and
// the stored form of commented reports read and write it.
enum TMRptFmtChoiceType : std::int32_t {};  // 0 to 4: how time is grouped
enum TQVStandardReportType : std::uint32_t {};
enum TQVKZoomTag : std::uint32_t {};
enum TargCostRevType : std::uint32_t {};
enum JobStatusType : std::uint32_t {};  // as the list of jobs keeps it

// Columns; any value but 0 is on. Stored in this order; those named free have no reader.
struct TQVCompareColTag {
    std::uint8_t showActCost;
    std::uint8_t showActRevenue;
    std::uint8_t showDollarDifference;
    std::uint8_t showPctDifference;
    std::uint8_t showQtySold;
    std::uint8_t showCost;
    std::uint8_t showSalesPrice;
    std::uint8_t showPctMarkup;
    std::uint8_t showPctMargin;
    std::uint8_t showPctActualMargin;
    std::uint8_t showEstCost;
    std::uint8_t showEstRevenue;
    std::uint8_t showCostDifference;
    std::uint8_t showCostPctDifference;
    std::uint8_t showPctComplete;
    std::uint8_t showEarnedRevenue;
    std::uint8_t showWIPDifference;
    std::uint8_t showRevenueDifference;
    std::uint8_t showRevenuePctDifference;
    std::uint8_t showBilled;
    std::uint8_t showUnbilled;
    std::uint8_t showNotBillable;
    std::uint8_t showEstimated;
    std::uint8_t free1;
    std::uint8_t free2;
};

struct JobTimeBlock {
    std::uint32_t free0 = 0;
    std::int16_t timeFmtPickID = -1;
    std::int8_t timeFmtChoice = 0;
    TQVCompareColTag columns{};
    TQVStandardReportType reportType{};
    TQVKZoomTag zoomTarget{};
    TargCostRevType costOrRevenue{};
    std::uint16_t free7 = 0;
    std::uint16_t free8 = 0;
    JobStatusType jobStatus{};
    bool free10 = false;
    std::unique_ptr<TActCritEditTag> actCrit;  // not stored
};
