// The window in which preferences are changed.
#pragma once

#include "host/foundation/texts.h"

// Opens the page and tab (7, 2: closing date; 6, 2: reports of the company) and returns after the window is
// closed. False without a screen.
bool DoPreferences(std::int32_t page, std::int32_t tab, std::int32_t = 0);

// What the button "Report Format..." opens. Without one there is no such button.
void SetReportFormatDialog(void (*open)());
