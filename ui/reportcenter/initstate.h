// What the report center and the share window are to start with.
//
// A command sets the values just before it opens the window, whose content reads them. They stay until they
// are set again.
#pragma once
#include "host/foundation/texts.h"

class ReportCenterInitState {
public:
    ReportCenterInitState() = delete;

    static Util::TString GetActiveTabName() { return activeTab; }
    static void SetActiveTabName(Util::TString name) { activeTab = std::move(name); }

    static Util::TString GetActiveCatName() { return activeCategory; }
    static void SetActiveCatName(Util::TString name) { activeCategory = std::move(name); }

    // The group of reports that a user who has chosen none sees first.
    static Util::TString GetIsFirstTimeDefaultGroupName() { return defaultGroup; }
    static void SetIsFirstTimeDefaultGroupName(Util::TString name) { defaultGroup = std::move(name); }

    // No state of the report center is stored for this user.
    static bool GetIsFirstTimeUsingRptCenter() { return firstUse; }
    static void SetIsFirstTimeUsingRptCenter(bool first) { firstUse = first; }

    static Util::TString GetShareTemplateMetadata() { return templateMetadata; }
    static void SetShareTemplateMetadata(Util::TString xml) { templateMetadata = std::move(xml); }

private:
    static inline Util::TString activeTab, activeCategory, defaultGroup, templateMetadata;
    static inline bool firstUse = false;
};
