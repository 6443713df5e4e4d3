// Where a job is reached: what it has no address, person or number of its own for is its customer's.
#pragma once
#include "host/lists/elements.h"

// The nearest name that has an address: itself, or the one above.
CName NameWithAddress(CName name);

// One field of a name, such as &CName::GetPhone.
Util::TString ContactOf(CName name, Util::TString (CName::*field)() const);
