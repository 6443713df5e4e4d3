// A user's favourite reports and those he has opened, kept with his preferences in the company file.
//
// Both lists have the order in which reports came into them, and no limit. Nothing is held in memory: every
// call reads or writes the preference.
#pragma once
#include "host/foundation/status.h"

// One report in such a list.
class ReportEntity {
public:
    enum ReportType : std::int32_t {
        Memorized,  // id: its record number in the list of memorized reports
        Standard,   // id: the number of its type
        Industry    // id: the name of a template, two letters and a number
    };

    ReportEntity(const Util::TString& itsId, ReportType itsType, const Util::TString& itsGroupTitle,
                 std::uint32_t itsTimeStamp)
        : id(itsId), groupTitle(itsGroupTitle), type(itsType), timeStamp(itsTimeStamp) {}

    const Util::TString& GetReportID() const { return id; }
    void SetReportID(const Util::TString& text) { id = text; }
    const Util::TString& GetGroupTitle() const { return groupTitle; }  // an empty one is read back as a blank
    void SetGroupTitle(const Util::TString& text) { groupTitle = text; }
    ReportType GetReportType() const { return type; }
    void SetReportType(ReportType newType) { type = newType; }
    std::uint32_t GetTimeStamp() const { return timeStamp; }  // last opened; not stored of favourites
    void SetTimeStamp(std::uint32_t time) { timeStamp = time; }
    const Util::TString& GetReportTitle() const { return title; }
    void SetReportTitle(const Util::TString& text) { title = text; }

    bool IsSameReport(const ReportEntity& other) const { return id == other.id && type == other.type; }

private:
    Util::TString id, groupTitle;
    ReportType type;
    std::uint32_t timeStamp;
    Util::TString title;
};

class ReportFavoriteAndHistoryList {
public:
    enum ReportListType : std::int32_t { Favorites, History };
    using Entries = std::vector<ReportEntity>;

    // Appends the stored entries. A report comes once for each group title, or once in all. A damaged record
    // is a failure and leaves `entries` empty.
    [[nodiscard]] Util::Status GetReportList(ReportListType list, Entries& entries,
                                             bool ignoreGroupTitle) const;

    // Replaces the stored list; the menu of favourites follows. Entries without an id are left out.
    [[nodiscard]] Util::Status SetReportList(ReportListType list, const Entries& entries) const;

    // A new report goes to the end; one that is there takes only the time stamp. A list that cannot be read
    // stays as it is.
    [[nodiscard]] Util::Status AddOrModifyReportElement(ReportListType list, const ReportEntity& entry) const;

    // The first entry of that report whose group title fits; an empty title fits all. False: `found`
    // untouched.
    static bool FindReportEntity(const Entries& entries, const Util::TString& id,
                                 ReportEntity::ReportType type, const Util::TString& groupTitle,
                                 ReportEntity& found);
    static void Clear(Entries& entries) { entries.clear(); }
};
