/*
 * Keeps the menu of favourite reports in step with the stored list. Fill rebuilds it from nothing,
 * and a notice about a memorized report leads either to such a rebuild or to the removal of one
 * item. The object remembers the ids that removal needs. One global pointer holds the current
 * menu, and the three functions at the end make, drop or refill it.
 */
#include "ui/reportcenter/favoritemenu.h"

#include "host/foundation/callbacks.h"
#include "host/lists/elements.h"
#include "host/lists/listedit.h"
#include "host/shell/command.h"
#include "host/windows/menus.h"
#include "ui/reportcenter/internal/reporttitle.h"
#include "ui/reportcenter/rptcenterfavoriteandhistorylist.h"

using Util::TString;

namespace {

std::int32_t NumberOf(const ReportEntity& entry) {
    return std::int32_t(std::strtol(entry.GetReportID().c_str(), nullptr, 10));
}

TString FavoriteReportMenuLabel(const ReportEntity& entry) {
    if (entry.GetReportType() == ReportEntity::Memorized) return CMemRpt(NumberOf(entry)).GetName();
    if (entry.GetReportType() == ReportEntity::Industry) return entry.GetReportTitle();
    // Some types have no title, or only its beginning; the report center had a name for them.
    const TString title = TitleOfReportType(StandardReportType(NumberOf(entry)));
    // A title that ends in a space is only a beginning. The entry's own title then takes its
    // place, but if that is empty the beginning is still used; "Unknown Name" appears only when
    // both are empty.
    const bool isWhole = !title.IsEmpty() && !std::string_view(title).ends_with(' ');
    if (!isWhole && !entry.GetReportTitle().IsEmpty()) return entry.GetReportTitle();
    return title.IsEmpty() ? "Unknown Name" : title;
}

TString CommandOf(const ReportEntity& entry) {
    const bool memorized = entry.GetReportType() == ReportEntity::Memorized;
    CArguments arguments;
    if (memorized)
        arguments.PutEdListElem("RecordNumber", CMemRpt(NumberOf(entry)));
    else
        arguments.PutString("id", entry.GetReportID());
    arguments.PutString("origin", "reportnavmenu");
    return CCommandAndArgs(memorized ? "wzw:memorized_rpt" : "wzw:stdreport_byid", arguments).ToText();
}

class CFavoriteReportMenu : CNotify<CNotifyDataEdListElementForUI> {
public:
    CFavoriteReportMenu() { Fill(); }

    void Fill() {
        RemoveAll();
        ReportFavoriteAndHistoryList::Entries favorites;
        const ReportFavoriteAndHistoryList lists;
        Util::LocalOps::ReportStatus(
            lists.GetReportList(ReportFavoriteAndHistoryList::Favorites, favorites, true));
        for (const ReportEntity& entry : favorites) Add(entry);
        // Decided by the items, not by the favourites: Add may have skipped them all.
        ShowSection(submenu, !items.empty());
    }

    void RemoveAll() {
        for (const Item& item : items) RemoveMenuItem(itemSection, item.id);
        items.clear();
        ShowSection(submenu, false);
    }

private:
    struct Item {
        std::uint32_t id;
        std::int32_t memorized;  // its record number; 0: another kind of report
    };

    void Add(const ReportEntity& entry) {
        const bool memorized = entry.GetReportType() == ReportEntity::Memorized;
        if (const CMemRpt report(NumberOf(entry)); memorized && (report.IsNotValid() || report.GetIsHidden()))
            return;
        const TString path = MakeFavoriteReportMenuPath(FavoriteReportMenuLabel(entry));
        items.push_back(
            {AddMenuItem(path, CommandOf(entry), itemSection, 1), memorized ? NumberOf(entry) : 0});
    }

    TString MakeFavoriteReportMenuPath(std::string_view label) {
        // The counter is not reset on a refill, so equal labels get different paths, such as
        // /FavoriteReports0/Sales and /FavoriteReports1/Sales. An & in a label is doubled because
        // a single one would mark the access key: "P&L" becomes "P&&L".
        TString path = Util::FormatText("/FavoriteReports%u/", pathCounter++);
        for (const char& c : label) path += c == '&' ? "&&" : std::string_view(&c, 1);
        return path;
    }

    // The stored list keeps the entry.
    void RemoveItemOf(std::int32_t memorized) {
        const auto item = std::ranges::find(items, memorized, &Item::memorized);
        // 0 stands for all the other kinds of report, so it must not match an item here.
        if (memorized == 0 || item == items.end()) return;
        RemoveMenuItem(itemSection, item->id);
        items.erase(item);
        ShowSection(submenu, !items.empty());
    }

    void Notify(const CNotifyDataEdListElementForUI* change) override {
        if (change->list != EdListTypeType::MemRpts) return;
        // A saved report may have a new name or be hidden now, so the whole menu is built again.
        if (change->action == EdListAction::Saved || change->action == EdListAction::Reloaded) Fill();
        if (change->action == EdListAction::Gone) RemoveItemOf(change->element.GetRecNum());
    }

    // Initialised here because Fill already needs them in the constructor's body.
    MenuSection submenu = FindSection("Favorite Reports");
    MenuSection itemSection = FindSection("FavoriteReports/ListItems");
    std::vector<Item> items;
    std::uint32_t pathCounter = 0;
};

std::unique_ptr<CFavoriteReportMenu> menu;

}  // namespace

void CreateFavoriteReportMenu() {
    DestroyFavoriteReportMenu();
    menu = std::make_unique<CFavoriteReportMenu>();
}

void DestroyFavoriteReportMenu() {
    // Dropping the object does not take its items out of the menu section, so RemoveAll must come
    // first, while their ids are still known.
    if (menu) menu->RemoveAll();
    menu.reset();
}

void RebuildFavoriteReportMenu() {
    if (menu) menu->Fill();
}
