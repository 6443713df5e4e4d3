// Two readers of the settings: the switches of the group "UsabilityEnhancements", and whether measures follow
// the screen's resolution.
#pragma once
#include "host/foundation/texts.h"

struct ReportDefTag;

// Switches are read anew at every call.
class CUsabilityVXCHelper {
public:
    static bool IsFeatureEnabled(const char* key);
    static Util::TString GetValue(const char* key);
    // The feature is on, and either for all reports or for this one, which may be null.
    static bool IsFeatureEnabledForReport(const char* featureKey, const char* forAllKey, const char* listKey,
                                          const ReportDefTag* report);
    // The feature is on and the list, numbers parted by commas without blanks, has the type that the report
    // was asked for as.
    static bool IsFeatureEnabledForGTMReports(const char* featureKey, const char* listKey,
                                              const ReportDefTag* report);
};

// Converts between pixels of the screen and measures at 96 dots per inch, to the nearest whole number. With
// [DPI] BLOCKDPI=1 values stay as they are.
class CXTPDpi {
public:
    explicit CXTPDpi(int dotsPerInch);  // reads the switch
    int ScaleY(int measure) const;      // never smaller
    int UnscaleX(int pixels) const;
    int UnscaleY(int pixels) const { return UnscaleX(pixels); }

private:
    int dotsPerInch_;
};
// That of the screen, read once at its first use.
const CXTPDpi* XTPDpiHelper();
