/*
 * Checks trips from storing to querying: what a trip is worth for tax and for billing, when it is
 * refused, and which trips a query finds. The fixture makes two vehicles first, since a trip
 * refers to its vehicle by record number, and a helper saves trips in January 2024. The tax amount
 * is worked out from the fields a trip holds at that moment, so a test can change one and ask
 * again.
 */
#include "host/business/mileage.h"

#include "host/business/closingdate.h"
#include "host/business/services.h"
#include "host/journal/openbalance.h"
#include "tests/support/companylists.h"

namespace {

class Mileage : public CompanyLists {
protected:
    void SetUp() override {
        RegisterListTables();
        RegisterJournalTables();
        RegisterCompanyFacts();
        StartBusiness();
        CompanyLists::SetUp();
        truck = Vehicle("Truck");
        car = Vehicle("Car");
    }
    static std::int32_t Vehicle(const char* name) {
        CAbstractEdListElement vehicle(EdListTypeType::Vehicles, kNewElement);
        vehicle.SetName(name);
        EXPECT_TRUE(vehicle.WriteToDisk());
        return vehicle.GetRecNum();
    }
    static CTripRecord Trip(std::int32_t vehicle, int day, std::int64_t miles) {
        CTripRecord trip;
        trip.f.vehicle = vehicle;
        trip.f.end = CreateDate(day, 1, 2024);
        trip.f.miles = QntyCreate(0, miles);
        EXPECT_TRUE(trip.Save());
        return trip;
    }
    std::int32_t truck = 0, car = 0;
};

TEST_F(Mileage, CountsMilesAtTheRateOfTheirDay) {
    // 50 of 100 makes a rate of 0.50, so 100 miles give 50.00.
    ASSERT_TRUE(CTripRates::SetRate(CreateDate(1, 1, 2024), QntyCreate(0, 0, 50, 100)));
    EXPECT_EQ(Trip(truck, 5, 100).GetTaxAmount(), BalCreate(0, 50, 0));
    CTripRecord before = Trip(truck, 5, 10);
    // This is the day before the first rate, where the trip has no amount at all, rather than
    // zero.
    before.f.end = CreateDate(31, 12, 2023);
    EXPECT_TRUE(before.GetTaxAmount().GetMbits() & kBalNoValue);

    CItem delivery = Item("Delivery", ItemTypeType::Service);
    delivery.SetSalesPrice(BalCreate(0, 0, 60));
    ASSERT_TRUE(delivery.WriteToDisk());
    CTripRecord trip = Trip(truck, 6, 30);
    trip.f.item = delivery.GetRecNum();
    ASSERT_TRUE(trip.Save());
    EXPECT_EQ(trip.GetBillingAmount(), BalCreate(0, 18, 0));
}

// Somebody else deletes it while the form is open. Reports on vehicles would lack the miles.
TEST_F(Mileage, IsNotStoredForADeletedVehicle) {
    CTripRecord stored = Trip(truck, 5, 100), made;
    ASSERT_EQ(DBMgr::Statement("UPDATE vehicle SET is_deleted = 1 WHERE name = 'Car'").Run(), 1);
    made.f = stored.f;
    // One trip has a record already and the other is new, so both ways of saving have to notice
    // the deleted vehicle.
    for (CTripRecord* trip : {&stored, &made}) {
        trip->f.vehicle = car;
        EXPECT_EQ(trip->Save().Text(), "\"Car\" was deleted. Choose another entry.");
    }
}

// Car sorts before Truck, though it was made later, and the truck's own trips follow by date, day
// 2 before day 8.
TEST_F(Mileage, QueriesSelectAndOrderTrips) {
    Trip(truck, 8, 100);
    Trip(car, 9, 20);
    const CTripRecord early = Trip(truck, 2, 50);
    CTripQuery query{CTripCriteria()};
    ASSERT_TRUE(query.Execute());
    query.GetResult().SortByVehicle();
    ASSERT_EQ(query.GetResult().size(), 3u);
    EXPECT_EQ(query.GetResult()[0].f.vehicle, car);
    EXPECT_EQ(query.GetResult()[1].GetRecNum(), early.GetRecNum());
    EXPECT_EQ(query.GetResult().Remove(early), 1u);
    EXPECT_EQ(query.GetResult().Insert(early), 1u);

    CTripCriteria january;
    january.dateCrit = {13, 0, CreateDate(5, 1, 2024), CreateDate(31, 1, 2024)};
    // Of the three trips, day 2 is too early and day 9 belongs to the car, which leaves day 8.
    EdListCritSetOne(january.vehicleCrit, truck);
    CTripQuery few{january};
    ASSERT_TRUE(few.Execute());
    EXPECT_EQ(few.GetResult().size(), 1u);

    UTagBufWriter out;
    ASSERT_TRUE(january.WriteToTagBuf(out));
    CTripCriteria read;
    UTagBufReader in(out.Bytes());
    ASSERT_TRUE(read.ReadFromTagBuf(in));
    EXPECT_TRUE(read == january);
}

}  // namespace
