#include "tests/support/richcompany.h"

#include "app/samplecompany.h"

RichCompany::RichCompany() {
    Require(FillCompany([] { WriteSampleCompany(); }), "The sample company");
}
