// Mileage trips: what was driven, for whom, and what a mile counts.
//
// A trip counts on its end date. The mileage rate of that day gives the expense; the billing rate, taken from
// the price of the billing item when the trip is saved with another item, gives what the customer pays.
#pragma once
#include "host/criteria/memfilters.h"
#include "host/foundation/callbacks.h"
#include "host/lists/elements.h"

// One trip; a value.
class CTripRecord {
public:
    struct Fields {
        std::int32_t vehicle = 0;  // records, 0 = none
        std::int32_t customer = 0;
        std::int32_t item = 0;  // the service that is billed
        std::int32_t clas = 0;
        DateType32 start;
        DateType32 end;
        BalType odometerStart;  // quantities, blank = not entered
        BalType odometerEnd;
        BalType miles;
        BalType billingRate;       // for one mile; blank = not billed
        std::int32_t billing = 1;  // 1 not billable, 2 billable, 3 billed
        Util::TString notes;
    } f;

    std::int32_t GetRecNum() const;          // 0 = not saved yet
    Util::Status Load(std::int32_t recNum);  // fresh from the company file; negative when the trip is gone
    CAbstractEdListElement GetVehicle() const;
    CAbstractEdListElement GetBillingItem() const;
    CName GetCustomer() const;
    CClass GetClass() const;
    DateType32 GetStartDate() const;
    DateType32 GetEndDate() const;
    const BalType& GetStartOdometer() const;
    const BalType& GetEndOdometer() const;
    const BalType& GetTotalMiles() const;
    BalType GetTaxRate() const;    // mileage rate of the end date
    BalType GetTaxAmount() const;  // miles x rate, blank without a rate
    const BalType& GetBillingRate() const;
    BalType GetBillingAmount() const;  // miles x billing rate
    std::int32_t GetBillingStatus() const;
    const Util::TString& GetNotes() const;
    Util::Status Save();  // new or changed; then CNotifyDataTrip
    Util::Status Delete();

private:
    friend class CTripQuery;
    std::int32_t recNum_ = 0;
};

// What a mile counts for the tax return, by date.
class CTripRates {
public:
    static void Refresh();                    // reads the rates again when they changed
    static BalType GetRate(DateType32 date);  // the newest rate that begins up to the date; blank: none
    static Util::Status SetRate(DateType32 from, const BalType& rate);  // blank: removes it
};

// Filter of a mileage report; a new one selects every trip.
struct CTripCriteria {
    using enum EdListTypeType;
    DateCritTag dateCrit;  // end date of the trip
    EdListCritTag customerCrit{Names, 1};
    EdListCritTag vehicleCrit{Vehicles};
    EdListCritTag billingItemCrit{Items};
    EdListCritTag classCrit{Classes};
    std::uint8_t billing = 0;  // 0 any, else the billing status

    bool operator==(const CTripCriteria& other) const;
    void CopyFromEditedCrit(
        const CTripCriteria& edited);              // working copy: the date range is expanded for today
    void AndTheCrit(const CTripCriteria& other);   // trips that both let through
    bool IsAMatch(const CTripRecord& trip) const;  // only of a working copy
    bool WriteToTagBuf(UTagBufWriter& out) const;
    bool ReadFromTagBuf(UTagBufReader& in);                    // false: damaged, nothing changed
    void WriteToFilterBag(CMemorizableFilterBag& bag) const;   // one filter for each member that restricts
    void ReadFromFilterBag(const CMemorizableFilterBag& bag);  // a filter that is not there clears its member
};

// Trips in the order of the last Sort..., at first by end date. By the place of the customer or vehicle in
// its list, then end date, then record number; trips without one come first.
class CTripQueryResult {
public:
    std::size_t size() const;
    const CTripRecord& operator[](std::size_t i) const;
    void clear();
    void SortByCustomer();
    void SortByVehicle();
    std::size_t Insert(const CTripRecord& trip);  // at its place in the order; answers the place
    std::size_t Remove(
        const CTripRecord& trip);  // answers the former place, Util::npos when it was not there

private:
    friend class CTripQuery;
    enum class Order { Date, Customer, Vehicle };
    bool ComesBefore(const CTripRecord& a, const CTripRecord& b) const;
    void Sort(Order order);
    Order order_ = Order::Date;
    std::vector<CTripRecord> trips_;
};

// Owned by the report.
class CTripQuery {
public:
    explicit CTripQuery(const CTripCriteria& workingCopy);
    Util::Status Execute();
    CTripQueryResult& GetResult();

private:
    CTripCriteria criteria_;
    CTripQueryResult result_;
};

// False, out unchanged: no trips.
bool GetEarliestTripDate(DateType32& out);
bool GetLatestTripDate(DateType32& out);

// Payload; both trips are valid during the call only.
class CNotifyDataTrip {
public:
    enum Message : std::int32_t { kAdded = 0, kChanged = 1, kDeleted = 3, kReadAgain = 6 };
    CNotifyDataTrip(Message message, const CTripRecord* trip, const CTripRecord* original);
    std::int32_t GetMsg() const;
    const CTripRecord* GetTrip() const;          // as it is now; null after a deletion
    const CTripRecord* GetOriginalTrip() const;  // as it was; null for a new one

private:
    Message message_;
    const CTripRecord* trip_;
    const CTripRecord* original_;
};
