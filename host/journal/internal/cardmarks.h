// Payments that a card company reports, told by the first word of their number.
#pragma once
#include "host/foundation/texts.h"

namespace journal {

// The number begins with one of the words of the setting [1099] CardMarks.
bool IsCardPayment(const Util::TString& documentNumber);

}  // namespace journal
