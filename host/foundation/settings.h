#pragma once
#include "host/foundation/texts.h"
// debug, report, DPI and contributed-reports settings.
// both: its path
Util::TString GetWZDataIniFileName();
Util::TString GetWZDebugIniFileName();
Util::TString UtilGetPrivateProfileString(const char* section, const char* key, const char* fallback = "",
                                          std::size_t maxChars = Util::npos, const Util::TString& file = {});
int UtilGetPrivateProfileInt(const char* section, const char* key, int fallback,
                             const Util::TString& file = {});
// host only: kept choices; written at once
void SetSetting(const char* section, const char* key, const Util::TString& value);
// command line and tests, before the first look-up or to read anew
void UseSettingsFile(const Util::TString& path);

class KillSwitchHelper {  // never throws
public:
    static KillSwitchHelper& getInstance();
    // value is 1, true, on or yes
    static bool IsFeatureEnabled(const char* group, const char* key);
    static bool IsFeatureEnabledInVXC(const char* group, const char* key);        // the same
    static bool IsFeatureKeyExistAndEnabled(const char* group, const char* key);  // the same
    static Util::TString GetKeyValueFromVXC(const char* group, const char* key);
};
namespace FileSystem {
class VXC {
public:                                                                         // never throws
    static Util::TString GetValue(const char* key, const char* fallback = "");  // group "Features"
    static Util::TString GetValue2(const char* group, const char* key, const char* fallback = "");
    // true = known; answer = is it on
    static bool IsFeatureEnabled(const char* name, bool& answer, int = 28, int = 0);
};
}  // namespace FileSystem

struct RegionalFormat {  // numbers and dates as users write them
    Util::TString decimalPoint, groupSeparator;
    enum Order { MonthDayYear, DayMonthYear, YearMonthDay } dateOrder;
    char dateSeparator;
    int firstDayOfWeek;                 // 0 Sunday ... 6
    Util::TString DatePicture() const;  // "mm/dd/yyyy"
};
const RegionalFormat& GetRegionalFormat();

enum class UserFolder { Config, Data, Cache };
Util::TString GetUserFolder(UserFolder);  // ends in "/", made when missing
