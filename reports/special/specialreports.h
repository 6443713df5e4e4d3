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

private:
    ReportDefTag* report_;
};

// What sales-tax reports need beside their lines; for all other reports nothing happens.
class CSalesTaxReportHelper {
public:
    static void Begin(ReportDefTag* report);
    static void End(ReportDefTag* report);
    static bool PostProcessSalesTaxRpts(ReportDefTag* report);  // false: the company file cannot be read
    static void AddToTargetVector(const TargType* line);
    static void CountWhenMany(ReportDefTag* report);  // so that not all sales wait in memory
    static bool IsSalesTaxReport(const ReportDefTag* report);
    // Whether one of the taxes that apply to the line is the one that the filter asks for.
    static bool AppliedSalesTaxInCrit(const TCritType& criteria, const TargType& line);
    static int GetNumberOfAppliedSalesTax(const TargType* line);
    // The line's own taxes come first. False, and no elements: it has not so many.
    static bool GetAppliedSalesTax(CItem& item, CName& vendor, int index, const TargType& line);
    // The row of that tax; NODELINKPTR_NULL: the line has not so many.
    static NodeCount FindTxInSalesTaxRevenueAxis(int index, NodeTreeTag* axis, const TargType& line);
    // Whether that tax makes the line taxable whatever its code says: only in a kind of sale that no company
    // file holds.
    static bool IsTaxableZarnTarget(int, const TargType&) { return false; }
};

// The exchange rates of a report in several currencies: one for each currency of an account, which the user
// may change in a form.
class CExchangeRateForm {
public:
    CExchangeRateForm();                          // those of today
    explicit CExchangeRateForm(DateType32 asOf);  // those of that day
    virtual ~CExchangeRateForm();
    short ShowModal(bool okTitle);  // 51: OK; okTitle: the button says so too
    float GetRate(int currency);    // home currency for one unit; 1 for the home currency itself
    void GetRatesText(TString& text) const;
    void CopyFrom(const CExchangeRateForm& other);
    bool IsEqual(const CExchangeRateForm& other) const;  // the same currencies at the same rates
    DateType32 GetAsOfDate() const;
    std::int32_t SetAsOfDate(DateType32 date);  // below 0: no date, unchanged
    std::int32_t ValidateAsOfDate(DateType32 date) const;
    void LoadRates();  // anew, as of the date

private:
    std::map<int, float> rates_;  // by currency
    DateType32 asOfDate_;
};
