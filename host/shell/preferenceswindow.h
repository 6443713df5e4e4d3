#pragma once
#include "host/foundation/texts.h"
// modal; false headless. (7,2) closing date, (6,2) reports of the company
bool DoPreferences(std::int32_t page, std::int32_t tab, std::int32_t = 0);
