#pragma once
#include "host/foundation/callbacks.h"
struct CNotifyInitMod {};
struct CNotifyDataOpenSystem {
    Util::TString path;
};
struct CNotifySystemClosingDataSaved {};
struct CNotifyDataCloseSystem {};
struct CNotifyDataSystemClosed {};
struct CNotifyMenuClicked {
    Util::TString commandText;
};
struct CNotifyMenuClickedIsDone {};
class PrefsTag;  // preferences.h
struct CNotifyDataPrefsChanged {
    const PrefsTag* oldPrefs;
    const PrefsTag* newPrefs;
};
// engine -> host
struct CNotifyNudgeHighlighter {
    Util::TString eventName;
    std::int32_t value = 0;
    std::vector<Util::TString> list;
};
// engine -> host
struct CNotifyRefreshHelpRTL {
    Util::TString helpID;
    std::int32_t kind = 12;
};
