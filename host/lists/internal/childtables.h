// The tables that belong to elements: addresses of names, tax groups and vendors of items, prices of price
// levels, scopes of price rules. Readers fill all records of a list, writers store what one element has now.
#pragma once
#include "host/lists/internal/records.h"

namespace lists {

using Records = std::vector<std::shared_ptr<ElementRecord>>;  // by record number; null = never given

void ReadAddresses(Records& names);
bool WriteAddresses(ElementRecord& name);
void ReadItemTables(Records& items);
bool WriteItemTables(ElementRecord& item);
void ReadLevelPrices(Records& levels);
bool WriteLevelPrices(ElementRecord& level);
void ReadRuleScopes(Records& rules);
bool WriteRuleScopes(ElementRecord& rule);
void ReadExtraFields(EdListTypeType list, Records& records);
bool WriteExtraFields(EdListTypeType list, const ElementRecord& record);

}  // namespace lists
