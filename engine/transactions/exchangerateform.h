// The exchange rates of a report in several currencies: one for each currency of an account, which the user
// may change in a form.
#pragma once
#include "engine/report/flagset.h"
#include "host/foundation/dates.h"
#include "host/foundation/texts.h"

class CExchangeRateForm {
public:
    CExchangeRateForm();                          // those of today
    explicit CExchangeRateForm(DateType32 asOf);  // those of that day
    virtual ~CExchangeRateForm();
    short ShowModal(bool okTitle);  // 51: OK; okTitle: the button says so too
    float GetRate(int currency);    // home currency for one unit; 1 for the home currency itself
    const std::map<int, float>& GetRates() const { return rates_; }
    void SetRate(int currency, float rate) { rates_[currency] = rate; }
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
