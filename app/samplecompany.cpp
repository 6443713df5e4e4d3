#include "app/samplecompany.h"

#include "app/sample/shop.h"

void WriteSampleCompany(int scale) {
    CompanyWriter books;
    sample::AddLists(books);
    sample::AddTrade(books, scale);
    sample::AddStock(books);
    sample::AddPeople(books);
    sample::AddOccasions(books);
    sample::AddPayments(books);
    sample::AddTradeAbroad(books);
    sample::AddPlans(books);
    sample::AddMileage(books);
    sample::AddBookkeeping(books);
}

Util::Status CreateSampleCompany(const Util::TString& path, int scale) {
    return CreateFilledCompany(path, {.name = "Sample Company", .sample = true}, [scale] {
        WriteSampleCompany(scale);
        sample::AddMemorizedReports();
        sample::AddCommentedReport();
    });
}
