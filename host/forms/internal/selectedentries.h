// The box in which several elements of a list are marked.
#pragma once
#include "host/criteria/listcrit.h"

// The entries of a list that a field offers. Those out of use stand behind the others and say so: a report
// shows them as long as they have transactions.
std::vector<CAbstractEdListElement> EntriesToChoose(EdListTypeType list, std::int32_t view,
                                                    bool withInactive);
Util::TString InactiveEntryText(const CAbstractEdListElement& entry);

// Begins with the present choice; the marked elements become the explicit set. Without a mark everything is
// selected. False: cancelled, nothing changed.
bool ChooseSeveral(EdListCritTag& selection,
                   const std::function<bool(const CAbstractEdListElement&)>& isOffered);
