// Reports with sources of their own: trips, several company files together, sales tax, exchange rates.
#pragma once
#include "engine/axes/rptaxis.h"
class CArguments;
class WZCommandMap;

bool IsTripReport(const ReportDefTag* report);
// Keeps a mileage report current.
class CRptTripHandler : public CNotify<CNotifyDataTrip> {
public:
    explicit CRptTripHandler(ReportDefTag* report);
    void Notify(const CNotifyDataTrip* change) override;
};

namespace ConsolidatedReport {
ReportInitProc CreateProc;
AxisCreateProc RowAxisProc;
AxisCreateProc ColAxisProc;
AxisCreateProc SubcolAxisProc;
}  // namespace ConsolidatedReport
RTCallBackProc ConsolidatedReportViewerProc;
int ConsolidateReportsCmd(const CArguments& arguments,
                          const WZCommandMap* map);  // below 0: refused or failed

// What sales-tax reports need beside their lines; for all other reports nothing happens.
class CSalesTaxReportHelper {
public:
    static void Begin(ReportDefTag* report);
    static void End(ReportDefTag* report);
    static bool PostProcessSalesTaxRpts(ReportDefTag* report);  // false: the company file cannot be read
    static void AddToSalesTaxRevenueList(unsigned transactionId);
    static void AddToTargetVector(const TargType* line);
    static bool IsSalesTaxReport(const ReportDefTag* report);
};

// The exchange rates of a report in several currencies.
class CExchangeRateForm {
public:
    CExchangeRateForm();
    explicit CExchangeRateForm(DateType32 asOf);
    virtual ~CExchangeRateForm();
    short ShowModal(bool okTitle);  // 51: OK
    float GetRate(int currency);
    void GetRatesText(TString& text) const;
    void CopyFrom(const CExchangeRateForm& other);
    bool IsEqual(const CExchangeRateForm& other) const;
    DateType32 GetAsOfDate() const;
    std::int32_t SetAsOfDate(DateType32 date);
    std::int32_t ValidateAsOfDate(DateType32 date) const;

private:
    DateType32 asOfDate_;
};
