// Unattended use: someone who answers message boxes in the user's place.
#pragma once
#include "host/foundation/texts.h"

// Gets the text of a box and the answer that it has without a user, and gives the one that counts.
using MessageDriver = std::function<int(const Util::TString& text, int unattended)>;
MessageDriver SetMessageDriver(MessageDriver driver);  // answers the former one
