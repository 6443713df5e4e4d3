#include "host/lists/contacts.h"

CName NameWithAddress(CName name) {
    CName nearest = name;
    while (nearest.GetAddressLine(1).IsEmpty() && nearest.GetSubLevel() > 0)
        nearest = CName(nearest.GetParent());
    return nearest.GetAddressLine(1).IsEmpty() ? name : nearest;
}

Util::TString ContactOf(CName name, Util::TString (CName::*field)() const) {
    Util::TString text = (name.*field)();
    while (text.IsEmpty() && name.GetSubLevel() > 0) {
        name = CName(name.GetParent());
        text = (name.*field)();
    }
    return text;
}
