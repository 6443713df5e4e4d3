// What the sources of memorized reports and templates share.
#pragma once
#include "engine/manager/creation.h"
#include "host/lists/listedit.h"
#include "storage/memorized/rptmem.h"

namespace memorized {

inline constexpr std::uint16_t kRecordTable = 27;  // of the company file and of templates
inline constexpr int kRecordDone = 100;            // what the host answers for a record
inline constexpr std::size_t kLongestName = 79;    // bytes

template <class... A>
void LogError(Util::LogText format, const A&... args) {
    Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, format, args...);
}
void LogDamagedReport(const TString& name);
void TellReportIsDamaged();

inline ByteView BodyOf(ByteView image) { return image.subspan(kMemRptHeaderSize); }
Bytes ImageOf(const CMemRpt& memorized);  // as RptMemReadFromDisk

// Whether its accounts are others than those the type has by itself.
bool HasChangedAccountFilter(const ReportDefTag& report);

// The stored settings on a new definition that nobody is to see, whatever the user's rights. Null: they
// cannot be read. `told` as for BuildReportFromMemorizedBuf.
OwnedReport DefinitionOf(ByteView image, bool* told);
// The report with its axes, but without a window, and in `books` what RptDoReport answers. Null: none.
// `tellDamage`: else a damaged record is refused without a word.
OwnedReport GenerateFromImage(ByteView image, const TString& name, const DateCritTag* dates,
                              FlagSet<StdRptFlag> flags, std::unique_ptr<ReadScope>& books,
                              bool tellDamage = true);
// What a screen reader is to say for the report's window.
TString SpokenName(const TString& name);

// A single report as a template file. False: told to the user, as ExportReportTemplate does.
[[nodiscard]] bool ExportImageAsTemplate(const TString& path, const TString& name, const Bytes& image,
                                         int templateKind, bool quiet);
// Whether a filter or a column stands for particular entries, transactions or custom fields of this company.
bool NamesListEntries(const ReportDefTag& report);
// The stored report shows prices of a level, also of one that this company does not have: reading it passes
// over that column.
bool StoresPriceLevel(ByteView body);

// The list of memorized reports, kept from other users while this lives. A refusal is told soon after.
class ListLock {
public:
    ListLock();
    ~ListLock();
    ListLock(const ListLock&) = delete;
    ListLock& operator=(const ListLock&) = delete;
    explicit operator bool() const { return isHeld_; }

private:
    bool isHeld_ = false;
};

// In list order: each group is followed by its members.
std::vector<CMemRpt> AllElements();
std::vector<CMemRpt> MembersOf(const CMemRpt& group);

}  // namespace memorized
