// What the main window itself says.
#pragma once
#include "host/foundation/texts.h"

// At its bottom: says for some seconds that something was done which opens and closes no window. Headless
// nothing happens.
void TellInStatusLine(const Util::TString& text);

// In its middle, while no other window is open in it.
void SetTextOfEmptyFrame(const Util::TString& text);
