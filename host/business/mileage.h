#pragma once
#include "host/criteria/memfilters.h"
#include "host/foundation/callbacks.h"
#include "host/lists/elements.h"
class CTripRecord {  // one trip; a value
public:
    struct Fields {
        // record numbers, 0 = none. item: the service that is billed
        std::int32_t vehicle = 0, customer = 0, item = 0, clas = 0;
        DateType32 start, end;  // a trip counts on its end date
        // quantities, blank = not entered
        BalType odometerStart, odometerEnd, miles;
        BalType billingRate;       // for one mile; blank = not billed
        std::int32_t billing = 1;  // 1 not billable, 2 billable, 3 billed
        Util::TString notes;
    } f;
    std::int32_t GetRecNum() const;  // 0 = not saved yet
    // fresh from the company file; negative when the trip is gone
    Util::Status Load(std::int32_t recNum);
    CAbstractEdListElement GetVehicle() const, GetBillingItem() const;
    CName GetCustomer() const;
    CClass GetClass() const;
    DateType32 GetStartDate() const, GetEndDate() const;
    const BalType& GetStartOdometer() const;
    const BalType& GetEndOdometer() const;
    const BalType& GetTotalMiles() const;
    // mileage rate of the end date; miles x rate
    BalType GetTaxRate() const, GetTaxAmount() const;
    // miles x billing rate
    const BalType& GetBillingRate() const;
    BalType GetBillingAmount() const;
    std::int32_t GetBillingStatus() const;
    const Util::TString& GetNotes() const;
    Util::Status Save();  // new or changed; then CNotifyDataTrip
    Util::Status Delete();
};

class CTripRates {
public:                     // what a mile counts for the tax return, by date
    static void Refresh();  // reads the rates again when they changed
    // quantity; the newest rate that begins up to the date, blank when there is none
    static BalType GetRate(DateType32);
    // blank: removes it
    static Util::Status SetRate(DateType32 from, const BalType& rate);
};

struct CTripCriteria {  // filter of a mileage report; a new one selects every trip
    using enum EdListTypeType;
    DateCritTag dateCrit;  // end date of the trip
    EdListCritTag customerCrit{Names, 1}, vehicleCrit{Vehicles}, billingItemCrit{Items}, classCrit{Classes};
    std::uint8_t billing = 0;  // 0 any, else the billing status
    bool operator==(const CTripCriteria&) const;
    // working copy: the date range is expanded for today
    void CopyFromEditedCrit(const CTripCriteria& edited);
    // trips that both let through
    void AndTheCrit(const CTripCriteria& other);
    bool IsAMatch(const CTripRecord&) const;  // only of a working copy
    // false: damaged, nothing changed
    bool WriteToTagBuf(UTagBufWriter&) const;
    bool ReadFromTagBuf(UTagBufReader&);
    // one filter for each member that restricts
    void WriteToFilterBag(CMemorizableFilterBag&) const;
    // a filter that is not there clears its member
    void ReadFromFilterBag(const CMemorizableFilterBag&);
};

// trips in the order of the last Sort..., at first by end date
class CTripQueryResult {
public:
    std::size_t size() const;
    const CTripRecord& operator[](std::size_t) const;
    void clear();
    void SortByCustomer();
    void SortByVehicle();
    std::size_t Insert(const CTripRecord&);  // at its place in the order; answers the place
    // by record number; answers the former place, Util::npos when it was not there
    std::size_t Remove(const CTripRecord&);
};
class CTripQuery {  // owned by the report
public:
    explicit CTripQuery(const CTripCriteria& workingCopy);
    Util::Status Execute();
    CTripQueryResult& GetResult();
};
// false, out unchanged: no trips
bool GetEarliestTripDate(DateType32& out);
bool GetLatestTripDate(DateType32& out);

class CNotifyDataTrip {  // payload; both pointers are valid during the call only
public:
    // 0 added, 1 changed, 3 deleted, 6 read everything again; no others are sent
    std::int32_t GetMsg() const;
    const CTripRecord* GetTrip() const;  // as it is now; null after a deletion
    // as it was; null for a new one
    const CTripRecord* GetOriginalTrip() const;
};
