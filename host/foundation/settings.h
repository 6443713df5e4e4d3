// Settings: one file for everything that can be switched or set outside a company file.
//
// The file is halcyra/settings.ini in the user's configuration folder, or the one named on the command line.
// A value is looked for there, then among the program's own defaults, then the caller's fallback counts.
// Switches of features are ordinary keys of it: group and key are section and key, without regard to case.
#pragma once

#include "host/foundation/texts.h"

// The path of the settings file.
Util::TString GetWZDataIniFileName();

// `file`: another file of the same format; empty = the settings file.
Util::TString UtilGetPrivateProfileString(const char* section, const char* key, const char* fallback = "",
                                          std::size_t maxChars = Util::npos, const Util::TString& file = {});
int UtilGetPrivateProfileInt(const char* section, const char* key, int fallback,
                             const Util::TString& file = {});

// Keeps a choice that the program makes or the user makes in a window. Written at once. False: it cannot be
// written, and counts until the program ends. Who told the user that it is kept tells him so.
bool SetSetting(const char* section, const char* key, const Util::TString& value);

// Before a password is kept there: closes the file to others, and says so in its first line. It keeps its
// mode from then on. False: it cannot be written.
[[nodiscard]] bool MakeSettingsPrivate();

// The value that stands in the settings file now. Another program of this user may have changed it since this
// one began; empty: there is none.
Util::TString PresentSetting(const char* section, const char* key);

// Names the settings file (command line, tests) or, with the same path, has it read anew.
void UseSettingsFile(const Util::TString& path);

class KillSwitchHelper {  // never throws
public:
    // On: the value is 1, true, on or yes. The three are the same.
    static bool IsFeatureEnabled(const char* group, const char* key);
    static bool IsFeatureEnabledInVXC(const char* group, const char* key);
    static bool IsFeatureKeyExistAndEnabled(const char* group, const char* key);
    static Util::TString GetKeyValueFromVXC(const char* group, const char* key);
};

namespace FileSystem {
class VXC {  // never throws
public:
    static Util::TString GetValue(const char* key, const char* fallback = "");  // group "Features"
    static Util::TString GetValue2(const char* group, const char* key, const char* fallback = "");
    static bool IsFeatureEnabled(const char* name, bool& answer, int = 28,
                                 int = 0);  // true = known; answer: is it on
};
}  // namespace FileSystem

// Numbers and dates as users write them. Never taken from the system, so that reports look the same
// everywhere.
struct RegionalFormat {
    Util::TString decimalPoint, groupSeparator;
    enum Order { MonthDayYear, DayMonthYear, YearMonthDay } dateOrder;
    char dateSeparator;
    int firstDayOfWeek;                 // 0 Sunday ... 6
    Util::TString DatePicture() const;  // "mm/dd/yyyy"
};
const RegionalFormat& GetRegionalFormat();

enum class UserFolder { Config, Data, Cache };
Util::TString GetUserFolder(UserFolder folder);  // ends in "/", made when missing
