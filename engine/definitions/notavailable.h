// What the system does not offer yet. The features behind such a call answer failure, and where a user
// asked for one, he is told so.
#pragma once
#include "host/foundation/texts.h"

// Tells the user, or the log of an unattended run, that `feature` is not available. Always false, so that a
// caller can return it as its failure.
bool TellNotAvailable(const Util::TString& feature);
