// The box in which several elements of a list are marked.
#pragma once
#include "host/criteria/listcrit.h"

// Begins with the present choice; the marked elements become the explicit set. Without a mark everything is
// selected. False: cancelled, nothing changed.
bool ChooseSeveral(EdListCritTag& selection,
                   const std::function<bool(const CAbstractEdListElement&)>& isOffered);
