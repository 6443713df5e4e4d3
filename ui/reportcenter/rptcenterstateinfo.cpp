/*
 * Keeps the report center's tabs as an XML text in one user preference. Reading goes from the
 * preference through the XML document to the list of tabs, logs what it can't use, and then fills
 * the gaps with defaults, so callers get a complete set even after a failure. Writing builds the
 * whole text first and stores it only when that succeeded. Names and enumeration values are
 * matched by their position in the name tables, so table and enumeration must change together. The
 * flag for first-time use is raised by an empty preference and lowered by a successful store.
 */
#include "ui/reportcenter/rptcenterstateinfo.h"

#include "host/foundation/xml.h"
#include "host/shell/preferences.h"
#include "ui/reportcenter/initstate.h"

using namespace RPTCenter;
using Util::Status;
using Util::TString;
using Tabs = RPTCenterStateInfo::Tabs;

namespace {

constexpr const char* kPreference = "RPTCENTER.STATEINFO";

// In the order of their enumerations.
constexpr std::string_view kTabNames[] = {"TAB_STANDARD", "TAB_MEMORIZED", "TAB_FAVORITE", "TAB_RECENT",
                                          "TAB_SEARCH",   "TAB_SUGGESTED", "TAB_INDUSTRY"};
constexpr std::string_view kViewNames[] = {"VIEW_CAROUSAL", "VIEW_DETAILS", "VIEW_GRID"};

// The order in which missing tabs are appended. It differs from the enumeration, with recent
// before favorite and suggested before search, and must name every tab that is to appear by
// default.
constexpr TabEnum kDefaultOrder[] = {TAB_STANDARD,  TAB_MEMORIZED, TAB_RECENT,  TAB_FAVORITE,
                                     TAB_SUGGESTED, TAB_SEARCH,    TAB_INDUSTRY};

// From number 1 on.
// clang-format off
constexpr const char* kCategories[] = {
    "Company & Financial", "Customers & Receivables", "Sales", "Jobs, Time & Mileage", "Vendors & Payables",
    "Purchases", "Inventory", "Employee & Payroll", "Banking", "Accountant & Taxes", "List", "Shared",
    "Budgets & Forecasts"};
// clang-format on

std::optional<std::int32_t> PlaceAmong(std::span<const std::string_view> names, std::string_view text) {
    // The match is exact, including case. "TAB_RECENT" among the tab names gives 3, which is the
    // value of TAB_RECENT; an unknown text gives nothing, and each caller picks its own fallback.
    const auto found = std::ranges::find(names, text);
    return found == names.end() ? std::nullopt : std::optional(std::int32_t(found - names.begin()));
}

// Always false, so that a caller can return it as its failure.
bool Complain(Util::LogText text) {
    Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, text);
    return false;
}

// Of what a user did in a tab only one thing is kept.
struct KeptText {
    // The attribute name and the member it belongs to, held together so that writing and reading
    // can't disagree about them.
    const char* attribute;
    TString RPTCenterTab::*member;
};
// Decides by the tab's id, so the id must be set before this is called. Tabs with unknown ids keep
// a selected report.
KeptText KeptOf(const RPTCenterTab& tab) {
    if (tab.id == kTabNames[TAB_SEARCH]) return {"LastSearchQuery", &RPTCenterTab::lastSearchQuery};
    return {"LastSelectedReportId", &RPTCenterTab::lastSelectedReportId};
}

// ---- Writing

void AddReportTabToXmlDom(CWZXMLBuilder& xml, const RPTCenterTab& tab) {
    // A tab without an id would be skipped on reading anyway. Failures in here are only logged:
    // the document goes on with the next tab.
    if (!Util::Ops::Verify(!tab.id.IsEmpty(), "!tab->id.IsEmpty()")) return;
    const KeptText kept = KeptOf(tab);
    const CWZXMLBuilder::Attributes attributes{
        {"ID", tab.id}, {kept.attribute, Util::EncodeURIComponent(tab.*kept.member)}, {"View", tab.view}};
    // The end is written only for a node that was begun; otherwise it would not match the node
    // that is open at that point.
    if (xml.AddAggregate("ReportTab", attributes) < 0)
        Complain("Generate StateInfo XML - ReportTab node: Fail at adding ReportTab node and its attributes");
    else if (xml.EndAggregate("ReportTab") < 0)
        Complain("Generate StateInfo XML: Fail at end ReportTab node");
}

// The builder reports failure by a negative number. The text is assigned only after both outer
// nodes are closed, so on failure the caller's text is unchanged.
bool GenerateXmlStateInfoFromReportTabList(TString& text, const TString& activeTab, const Tabs& tabs) {
    CWZXMLBuilder xml;
    if (xml.AddAggregate("StateInfo") < 0)
        return Complain("Generate StateInfo XML: Fail at adding StateInfo node");
    if (xml.AddAggregate("ReportTabs", {{"ActiveTab", activeTab}}) < 0)
        return Complain("Generate StateInfo XML: Fail at adding ReportTabs node and attribute");
    for (const RPTCenterTab& tab : tabs) AddReportTabToXmlDom(xml, tab);
    if (xml.EndAggregate("ReportTabs") < 0)
        return Complain("Generate StateInfo XML: Fail at end ReportTabs node");
    if (xml.EndAggregate("StateInfo") < 0)
        return Complain("Generate StateInfo XML: Fail at end StateInfo node");
    // Takes the buffer by its size and doesn't rely on a terminating zero.
    text = std::string_view(xml.Buffer().GetBufferPointer(), xml.Buffer().GetBufferSize());
    return true;
}

// ---- Reading

TString GetAttrValue(const Util::XmlNode& node, const char* name) {
    // Drops the answer whether the attribute was there, so callers see only the text.
    TString value;
    node.Attribute(name, value);
    return value;
}

// A node without an ID is skipped and makes the result false, but the nodes after it are still
// read. Nodes that repeat an ID are all appended.
bool ParseReportTabsNodeList(const std::vector<Util::XmlNode>& nodes, Tabs& tabs) {
    bool allRead = true;
    for (const Util::XmlNode& node : nodes) {
        RPTCenterTab tab;
        if (!node.Attribute("ID", tab.id)) {
            allRead = Complain("Fail to read attributes from XMLObj or no attribute exists.");
            continue;
        }
        // An unknown view is not taken over. The member stays empty, and GetViewEnum then gives
        // VIEW_CAROUSAL, whereas a tab that is missing altogether is added with the grid.
        if (const TString view = GetAttrValue(node, "View"); PlaceAmong(kViewNames, view)) tab.view = view;
        // Depends on the ID read above.
        const KeptText kept = KeptOf(tab);
        tab.*kept.member = Util::DecodeURIComponent(GetAttrValue(node, kept.attribute));
        tabs.push_back(std::move(tab));
    }
    return allRead;
}

void ReadTabs(const Util::XmlNode& reportTabs, TString& activeTab, Tabs& tabs) {
    const TString stored = GetAttrValue(reportTabs, "ActiveTab");
    // Only one of the seven known names is accepted. Otherwise activeTab keeps what the caller put
    // in, and SetupDefaultStateInfoValues replaces it only if it is empty.
    if (PlaceAmong(kTabNames, stored)) {
        activeTab = stored;
    } else {
        Complain(
            "Parse StateInfo XML: Fail to set ActiveReportTab as the ReportTabID in the xml does not match "
            "the "
            "pre-define report tab list.");
    }
    if (!ParseReportTabsNodeList(reportTabs.Children(), tabs))
        Complain("Parse StateInfo XML: Fail to parse ReportTabs node list while parsing pref XML string.");
}

void ReadXmlStateInfoIntoReportTabList(TString& activeTab, Tabs& tabs) {
    TString text;
    const Status read = DBPreferences::GetUserDBPreference(kPreference, text);
    if (!read) Complain("Parse StateInfo XML: Fail to read StateInfo from DB");
    // The text alone decides about first-time use; the status is looked at only afterwards.
    if (text.IsEmpty()) ReportCenterInitState::SetIsFirstTimeUsingRptCenter(true);
    if (text.IsEmpty() || !read) return;

    Util::XmlDocument document;
    if (!document.LoadXml(text)) {
        Complain("Fail to load the XML string into XML DOM object.");
        Complain("Parse StateInfo XML: Fail to load StateInfo XML into DOM");
        return;
    }
    const std::vector<const Util::XmlNode*> roots = document.GetElementsByTagName("StateInfo");
    // An empty StateInfo node has to be caught here, because the first child is used below.
    if (roots.empty() || roots.front()->Children().empty()) {
        Complain(
            "Parse StateInfo XML: Report Center StateInfo xml structure is not recongized. There are error "
            "while "
            "parsing it.");
        return;
    }
    // Takes the first child to be the node of the tabs, without looking at its name, so the writer
    // must keep that node first.
    ReadTabs(roots.front()->Children().front(), activeTab, tabs);
}

// Must run after reading, as it adds only what is not there. If just TAB_SEARCH and TAB_STANDARD
// were stored, they stay in front in that order, followed by memorized, recent, favorite,
// suggested and industry.
void SetupDefaultStateInfoValues(TString& activeTab, Tabs& tabs) {
    if (activeTab.IsEmpty()) activeTab = kTabNames[TAB_STANDARD];
    for (const TabEnum tab : kDefaultOrder) {
        const auto isThatTab = [tab](const RPTCenterTab& known) { return known.id == kTabNames[tab]; };
        if (std::ranges::none_of(tabs, isThatTab)) tabs.emplace_back(tab, VIEW_GRID, TString(), TString());
    }
}

}  // namespace

RPTCenterTab::RPTCenterTab(TString itsId, TString itsView, TString reportId, TString query)
    : id(std::move(itsId)),
      view(std::move(itsView)),
      lastSelectedReportId(std::move(reportId)),
      lastSearchQuery(std::move(query)) {}

// Turns the values into names first, so a value out of range becomes the name of the fallback and
// not an invalid id.
RPTCenterTab::RPTCenterTab(TabEnum tab, ViewEnum itsView, TString reportId, TString query)
    : RPTCenterTab(RPTCenterStateInfo::TabEnum2TabStr(tab), RPTCenterStateInfo::ViewEnum2ViewStr(itsView),
                   std::move(reportId), std::move(query)) {}

// An unknown id also gives TAB_STANDARD, so compare the id itself where the two must be told
// apart.
TabEnum RPTCenterTab::GetTabEnum() const { return RPTCenterStateInfo::TabStr2TabEnum(id); }
ViewEnum RPTCenterTab::GetViewEnum() const { return RPTCenterStateInfo::ViewStr2ViewEnum(view); }

// Failures while reading are logged and not returned; the status is success in every case.
Status RPTCenterStateInfo::GetReportCenterStateInfo(TString& activeTab, Tabs& tabs) const {
    ReadXmlStateInfoIntoReportTabList(activeTab, tabs);
    SetupDefaultStateInfoValues(activeTab, tabs);
    return Status::GetSucceeded();
}

Status RPTCenterStateInfo::GetReportCenterStateInfo(TabEnum& activeTab, Tabs& tabs) const {
    // Starts out empty, so unlike the text version this one ignores the value the caller passed in
    // and falls back to TAB_STANDARD.
    TString name;
    Status status = GetReportCenterStateInfo(name, tabs);
    activeTab = TabStr2TabEnum(name);
    return status;
}

Status RPTCenterStateInfo::SetReportCenterStateInfo(const TString& activeTab, const Tabs& tabs) const {
    TString text;
    // A text that could not be completed ends here, before the stored one is touched.
    if (!GenerateXmlStateInfoFromReportTabList(text, activeTab, tabs)) {
        Complain("Fail to generate report center xml StateInfo string");
        return Status::GetFailed();
    }
    Status stored = DBPreferences::SetUserDBPreference(kPreference, text);
    if (stored)
        ReportCenterInitState::SetIsFirstTimeUsingRptCenter(false);
    else
        Complain("Fail to write report center xml StateInfo string to DB");
    return stored;
}

Status RPTCenterStateInfo::SetReportCenterStateInfo(TabEnum activeTab, const Tabs& tabs) const {
    return SetReportCenterStateInfo(TabEnum2TabStr(activeTab), tabs);
}

TString RPTCenterStateInfo::TabEnum2TabStr(TabEnum tab) {
    // The enumeration can hold any 32-bit number, so both ends are checked before it is used as an
    // index.
    return kTabNames[tab >= 0 && tab < std::ssize(kTabNames) ? tab : TAB_STANDARD];
}
TabEnum RPTCenterStateInfo::TabStr2TabEnum(const TString& text) {
    return TabEnum(PlaceAmong(kTabNames, text).value_or(TAB_STANDARD));
}
TString RPTCenterStateInfo::ViewEnum2ViewStr(ViewEnum view) {
    // A value such as 9 is written as "VIEW_GRID" and so comes back as the grid, not as 9.
    return kViewNames[view >= 0 && view < std::ssize(kViewNames) ? view : VIEW_GRID];
}
ViewEnum RPTCenterStateInfo::ViewStr2ViewEnum(const TString& text) {
    return ViewEnum(PlaceAmong(kViewNames, text).value_or(VIEW_CAROUSAL));
}

TString RPTCenterStateInfo::GetIndustryReportStr(const TString& code) {
    // Conversion stops at the first character that is not a digit, so "5x" counts as 5; a text
    // without a leading number gives 0.
    const long number = std::strtol(code.c_str(), nullptr, 10);
    // Numbers start at 1 and the table at 0: "5" takes index 4, "Vendors & Payables", and "13" the
    // last name. "0" and "14" fall back to "Company & Financial".
    return kCategories[number >= 1 && number <= std::ssize(kCategories) ? number - 1 : 0];
}
