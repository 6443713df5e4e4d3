// The form in which the user ticks several transaction types.
#pragma once
#include "host/forms/picklist.h"
#include "host/journal/transtypes.h"
#include "host/windows/types.h"

// Offers the items that follow the list's heading, with those of `ticked` marked. Answers the offered types
// that were ticked at OK; none when the form was cancelled.
std::optional<TViewBitset> AskForSeveralTypes(HWND parent, const PickListTag& choices,
                                              const TViewBitset& ticked);
