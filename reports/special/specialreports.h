#pragma once
#include "engine/axes/rptaxis.h"
class CArguments;
class WZCommandMap;
ReportTest IsTripReport;
class CRptTripHandler : public CNotify<CNotifyDataTrip> {
public:
    explicit CRptTripHandler(ReportDefTag*);
    void Notify(const CNotifyDataTrip*) override;
};
namespace ConsolidatedReport {
ReportInitProc CreateProc;
AxisCreateProc RowAxisProc, ColAxisProc, SubcolAxisProc;
}  // namespace ConsolidatedReport
RTCallBackProc ConsolidatedReportViewerProc;
int ConsolidateReportsCmd(const CArguments&, const WZCommandMap*);
class CSalesTaxReportHelper {
public:  // sales-tax reports; others: nothing
    static void Begin(ReportDefTag*), End(ReportDefTag*), PostProcessSalesTaxRpts(ReportDefTag*),
        AddToSalesTaxRevenueList(unsigned transactionId), AddToTargetVector(const TargType*);
    static bool IsSalesTaxReport(const ReportDefTag*),
        AppliedSalesTaxInCrit(const TCritType*, const TargType*);
};
class CExchangeRateForm {
public:
    // 51: OK
    CExchangeRateForm();
    explicit CExchangeRateForm(DateType32 asOf);
    virtual ~CExchangeRateForm();
    short ShowModal(bool okTitle);
    float GetRate(int currency);
    void GetRatesText(TString&) const, CopyFrom(const CExchangeRateForm&);
    bool IsEqual(const CExchangeRateForm&) const;
    DateType32 GetAsOfDate() const;
    std::int32_t SetAsOfDate(DateType32), ValidateAsOfDate(DateType32) const;
};
