#include "host/forms/src/selectedentries.h"
bool ChooseSeveral(EdListCritTag&, const std::function<bool(const CAbstractEdListElement&)>&) {
    return false;
}
