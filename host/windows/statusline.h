// The line at the bottom of the main window.
#pragma once
#include "host/foundation/texts.h"

// Says for some seconds that something was done which opens and closes no window. Headless nothing happens.
void TellInStatusLine(const Util::TString& text);
