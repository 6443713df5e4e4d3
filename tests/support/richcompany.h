// The sample company as a test's company: it has something for every report. Today is 15 March 2024.
#pragma once
#include "tests/support/company.h"

class RichCompany : public Company {
public:
    RichCompany();

private:
    Today today_{"2024-03-15"};
};
