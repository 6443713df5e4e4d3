// What is told to everybody when company files open and close, menus are used or preferences change.
//
// Derive from CNotify<Payload> (host/foundation) to hear of it. All are sent at once, after the change is
// stored.
#pragma once

#include "host/foundation/callbacks.h"

struct CNotifyInitMod {};  // once, when all modules are initialised: time to add commands

struct CNotifyDataOpenSystem {  // a company file is open
    Util::TString path;
};

// Closing, in this order: all data are written; lists and preferences are about to go; nothing is open.
struct CNotifySystemClosingDataSaved {};
struct CNotifyDataCloseSystem {};
struct CNotifyDataSystemClosed {};

// Before and after a command from a menu or the icon bar.
struct CNotifyMenuClicked {};
struct CNotifyMenuClickedIsDone {};

class PrefsTag;                   // preferences.h
struct CNotifyDataPrefsChanged {  // once for each saved change, also of a user's own preferences
    const PrefsTag* oldPrefs;
    const PrefsTag* newPrefs;
};

struct CNotifyRightsChanged {};  // who is at work may see more or less than before

// Sent by the engine.
struct CNotifyNudgeHighlighter {  // something happened that the usage log wants to know
    Util::TString eventName;
    std::int32_t value = 0;
    std::vector<Util::TString> list;
};
struct CNotifyRefreshHelpRTL {  // another help topic fits now
    Util::TString helpID;
    std::int32_t kind = 12;
};
