// Why the company file did not take a change: for the message that tells of it.
#pragma once
#include "host/foundation/texts.h"

// For what SQL would have taken.
void NoteWriteFailure(const Util::TString& reason);

// A sentence on the last outermost transaction; empty when it was stored, or was given up by who began it.
Util::TString WriteFailure();

// A message with that sentence behind it, where there is one.
Util::TString WithWriteFailure(const Util::TString& message);
