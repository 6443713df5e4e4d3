// The chapters in which the sample company is written, and the names and dates that they share.
#pragma once

#include "app/companywriter.h"

namespace sample {

inline constexpr const char* kGardener = "Abel Gardens";
inline constexpr const char* kKitchen = "Abel Gardens:Kitchen Garden";
inline constexpr const char* kCafe = "Baker Cafe";
inline constexpr const char* kHotel = "Cole Hotel";
inline constexpr const char* kNursery = "Northside Nursery";
inline constexpr const char* kLandlord = "Harbor Property";

inline int ThisYear() { return GetSystemDate().GetYear(); }
inline int FirstYear() { return ThisYear() - 2; }

// A date as the writer takes it.
inline Util::TString Iso(DateType32 date) { return DMDateType(date).GetString(); }
// The same for what is to have happened already: today, if that day is still to come.
inline Util::TString Past(DateType32 date) { return Iso(std::min(date, GetSystemDate())); }

void AddLists(CompanyWriter& books);
void AddTrade(CompanyWriter& books, int scale);  // what is bought, sold and paid, month after month
void AddStock(CompanyWriter& books);             // sites, lots, an assembly, prices
void AddPeople(CompanyWriter& books);            // addresses, employees, things to do
void AddOccasions(CompanyWriter& books);         // returns, costs to pass on, wages, Forms 1099
void AddPayments(CompanyWriter& books);          // on the invoice, in advance, by card
void AddTradeAbroad(CompanyWriter& books);       // a sale in euros, paid in part
void AddPlans(CompanyWriter& books);             // budgets and a forecast
void AddBookkeeping(CompanyWriter& books);       // corrections, a reconciliation, the closing date
void AddMileage(CompanyWriter& books);           // vehicles, their trips and rates
void AddMemorizedReports();                      // the engine must have been started
void AddCommentedReport();                       // of what is written so far; none unless the engine runs

}  // namespace sample
