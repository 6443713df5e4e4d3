/*
 * Turns the favourites and the history into arrays of text records in the user's preferences and
 * back. Each record holds type, id, time, group and title between semicolons; the two titles are
 * URI-encoded, so a semicolon within them can't split a record. Adding a report is a full cycle:
 * refresh the preferences, read the whole list, change one entry, write everything back.
 */
#include "ui/reportcenter/rptcenterfavoriteandhistorylist.h"

#include "host/shell/preferences.h"
#include "ui/reportcenter/favoritemenu.h"

using Util::Status;
using Util::TString;
using List = ReportFavoriteAndHistoryList;

namespace {

constexpr std::string_view kTypeCodes[] = {"M", "S", "I"};  // by ReportEntity::ReportType

// Empty: there is no such list.
TString GetPrefName(List::ReportListType list) {
    if (list == List::Favorites) return "ReportFavoriteList";
    return list == List::History ? "ReportHistoryList" : "";
}

// "S;7;1234567 ;group;title". Empty fields do not count when it is read, so a blank keeps their place.
TString FormatDBRecordString(const ReportEntity& entry, List::ReportListType list) {
    // The type indexes kTypeCodes, so a value outside it gives an empty record, which
    // SetReportList leaves out.
    const ReportEntity::ReportType type = entry.GetReportType();
    if (type < 0 || type >= std::ssize(kTypeCodes)) return {};
    const TString time = list == List::History ? Util::FormatText("%lu", entry.GetTimeStamp()) : TString();
    // The blank's own semicolon makes an extra empty field, which the reader drops. Standard
    // report 7 among the favourites without a group becomes "S;7; ; ;;title" and still reads as
    // five fields.
    const TString group =
        entry.GetGroupTitle().IsEmpty() ? " ;" : Util::EncodeURIComponent(entry.GetGroupTitle());
    return Util::FormatText("%s;%s;%s ;%s;%s", kTypeCodes[type], entry.GetReportID(), time, group,
                            Util::EncodeURIComponent(entry.GetReportTitle()));
}

std::optional<ReportEntity> ParseDBRecordString(const TString& record) {
    enum Field { kType, kId, kTime, kGroup, kTitle, kFields };
    std::vector<TString> fields = record.Tokenize(";");
    // Fills up missing fields, such as an empty title at the end, and cuts off surplus ones, so
    // each index below is valid.
    fields.resize(kFields);
    fields[kType].Trim();
    fields[kId].Trim();
    const auto* code = std::ranges::find(kTypeCodes, std::string_view(fields[kType]));
    if (code == std::end(kTypeCodes) || fields[kId].IsEmpty()) return std::nullopt;

    // The position of the code is the report type: "S" is at 1, which is Standard. The number ends
    // at the blank after it, and a time field of only a blank gives 0.
    ReportEntity entry(fields[kId], ReportEntity::ReportType(code - kTypeCodes),
                       Util::DecodeURIComponent(fields[kGroup]),
                       std::uint32_t(std::strtoul(fields[kTime].c_str(), nullptr, 10)));
    entry.SetReportTitle(Util::DecodeURIComponent(fields[kTitle]));
    return entry;
}

}  // namespace

Status List::GetReportList(ReportListType list, Entries& entries, bool ignoreGroupTitle) const {
    const TString name = GetPrefName(list);
    if (name.IsEmpty()) return Status::GetFailed();
    std::vector<TString> records;
    if (Status read = DBPreferences::GetUserDBPreferenceArray(name, records); !read) return read;

    for (const TString& record : records) {
        const std::optional<ReportEntity> entry = ParseDBRecordString(record);
        if (!entry) {
            // This also drops what the caller had in the list before the call.
            Clear(entries);
            return Status::GetFailed();
        }
        const TString& group = entry->GetGroupTitle();
        // With report 7 stored under groups A and B, both entries stay, but only the first when
        // group titles are ignored. Entries the caller passed in are compared too.
        const auto isRepeated = [&](const ReportEntity& known) {
            return known.IsSameReport(*entry) &&
                   (ignoreGroupTitle || group.IsEmpty() || group == known.GetGroupTitle());
        };
        if (std::ranges::none_of(entries, isRepeated)) entries.push_back(*entry);
    }
    return Status::GetSucceeded();
}

Status List::SetReportList(ReportListType list, const Entries& entries) const {
    const TString name = GetPrefName(list);
    if (name.IsEmpty()) return Status::GetFailed();
    std::vector<TString> records;
    for (const ReportEntity& entry : entries) {
        if (!Util::Ops::Verify(!entry.GetReportID().IsEmpty(), "!idStr.IsEmpty()")) continue;
        if (TString record = FormatDBRecordString(entry, list); !record.IsEmpty()) records.push_back(record);
    }
    Status stored = DBPreferences::SetUserDBPreferenceArray(name, records);
    // The menu is rebuilt even when storing failed; the status of the store is what the caller
    // gets.
    if (list == Favorites) RebuildFavoriteReportMenu();
    return stored;
}

Status List::AddOrModifyReportElement(ReportListType list, const ReportEntity& entry) const {
    RefreshPreferences();  // another program of this user may have added some
    Entries entries;
    // Stopping here keeps a list that could not be read from being overwritten by one holding just
    // the new entry.
    if (Status read = GetReportList(list, entries, false); !read) return read;
    // Compares id and type but not the group. A report stored under several groups has only its
    // first entry stamped, and one that comes with a new group title adds no entry.
    const auto known =
        std::ranges::find_if(entries, [&](const ReportEntity& stored) { return stored.IsSameReport(entry); });
    if (known == entries.end())
        entries.push_back(entry);
    else
        known->SetTimeStamp(entry.GetTimeStamp());
    return SetReportList(list, entries);
}

bool List::FindReportEntity(const Entries& entries, const TString& id, ReportEntity::ReportType type,
                            const TString& groupTitle, ReportEntity& found) {
    for (const ReportEntity& entry : entries) {
        const TString& group = entry.GetGroupTitle();
        if (entry.GetReportID() != id || entry.GetReportType() != type) continue;
        if (!group.IsEmpty() && !groupTitle.IsEmpty() && group != groupTitle) continue;
        found = entry;
        return true;
    }
    return false;
}
