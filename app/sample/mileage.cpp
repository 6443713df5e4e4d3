// What the sample company's vehicles drive.
#include "app/sample/shop.h"
#include "host/business/mileagerates.h"

namespace sample {

void AddMileage(CompanyWriter& books) {
    books.Service("Delivery", 0.75, "Services");
    Require(SetMileageRates({{CreateDate(1, 1, FirstYear()), Bal2Qnty(Double2Bal(0.58, 0))},
                             {CreateDate(1, 1, ThisYear()), Bal2Qnty(Double2Bal(0.62, 0))}}),
            "The mileage rates");
    const std::int32_t thisMonth = DateToMonth(GetSystemDate());
    for (int year = FirstYear(); year <= ThisYear(); ++year) {
        for (int month = 1; month <= 12 && DateToMonth(CreateDate(1, month, year)) <= thisMonth; ++month) {
            const auto day = [&](int number) { return Past(CreateDate(number, month, year)); };
            const TripBilling billing =
                DateToMonth(CreateDate(1, month, year)) < thisMonth ? kTripBilled : kTripBillable;
            books.Trip("Pickup", day(2), 46, {.notes = "Plants from the nursery"});
            books.Trip("Van", day(6), 18 + month, {kKitchen, "Delivery", billing});
            books.Trip("Van", day(9), 12, {kGardener, "Delivery", billing});
            books.Trip("Van", day(13), 32, {kHotel, "Delivery", billing});
        }
    }
}

}  // namespace sample
