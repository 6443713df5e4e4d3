// What the report center remembers of each user: the tab he left it on and, of every tab, its view and the
// report that was selected or the words that were searched for.
//
// It is a small XML document in the user's preferences. Reading always succeeds: what is missing or damaged
// gives way to defaults.
#pragma once
#include "host/foundation/status.h"

namespace RPTCenter {
enum TabEnum : std::int32_t {
    TAB_STANDARD,
    TAB_MEMORIZED,
    TAB_FAVORITE,
    TAB_RECENT,
    TAB_SEARCH,
    TAB_SUGGESTED,
    TAB_INDUSTRY
};
enum ViewEnum : std::int32_t { VIEW_CAROUSAL, VIEW_DETAILS, VIEW_GRID };
}  // namespace RPTCenter

struct RPTCenterTab {
    RPTCenterTab() = default;
    RPTCenterTab(Util::TString itsId, Util::TString itsView, Util::TString reportId, Util::TString query);
    RPTCenterTab(RPTCenter::TabEnum tab, RPTCenter::ViewEnum itsView, Util::TString reportId,
                 Util::TString query);
    RPTCenter::TabEnum GetTabEnum() const;
    RPTCenter::ViewEnum GetViewEnum() const;
    bool operator==(const RPTCenterTab&) const = default;

    Util::TString id;  // "TAB_STANDARD" ...; others are carried along
    Util::TString view;
    Util::TString lastSelectedReportId;  // not stored of the search tab
    Util::TString lastSearchQuery;       // stored of the search tab only
};

class RPTCenterStateInfo {
public:
    using Tabs = std::vector<RPTCenterTab>;

    // Appends the stored tabs, then those of the seven known ones that are still missing. A text that is
    // given as active tab stays when none is stored.
    Util::Status GetReportCenterStateInfo(Util::TString& activeTab, Tabs& tabs) const;
    Util::Status GetReportCenterStateInfo(RPTCenter::TabEnum& activeTab, Tabs& tabs) const;

    // Tabs without an id are left out.
    [[nodiscard]] Util::Status SetReportCenterStateInfo(const Util::TString& activeTab,
                                                        const Tabs& tabs) const;
    [[nodiscard]] Util::Status SetReportCenterStateInfo(RPTCenter::TabEnum activeTab, const Tabs& tabs) const;

    // What is not known reads as the first tab or view, and is written as the first tab or as the grid.
    static Util::TString TabEnum2TabStr(RPTCenter::TabEnum tab);
    static RPTCenter::TabEnum TabStr2TabEnum(const Util::TString& text);
    static Util::TString ViewEnum2ViewStr(RPTCenter::ViewEnum view);
    static RPTCenter::ViewEnum ViewStr2ViewEnum(const Util::TString& text);

    // The name of a category of reports by its number, "1" to "13"; of any other text that of the first.
    static Util::TString GetIndustryReportStr(const Util::TString& code);
    static void ClearList(Tabs& tabs) { tabs.clear(); }
};
