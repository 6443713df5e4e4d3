// Exchange rates count with the decimals that a float surely holds, which makes six or seven digits.
#pragma once
#include "host/foundation/texts.h"

int DecimalsOfRate(float rate);
Util::TString Rate2String(float rate);  // trailing zeros dropped: "0.0063478"
