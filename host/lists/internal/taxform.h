// The income-tax form that every company file comes with, as rows for its table.
#pragma once
#include <string>

namespace lists {
std::string StandardTaxFormSql();
}  // namespace lists
