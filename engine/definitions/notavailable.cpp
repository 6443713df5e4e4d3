#include "engine/definitions/notavailable.h"

#include "host/windows/dialogs.h"

bool TellNotAvailable(const Util::TString& feature) {
    WarnMsgO(MsgText("%1 is not available in this edition.").Arg(feature));
    return false;
}
