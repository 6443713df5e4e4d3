// The body of a memorized report: tagged records, and the one table that says what each tag carries.
#pragma once
#include "storage/memorized/internal/payload.h"

namespace memorized {

// Tags that somebody besides the table looks at.
enum TagNumber : std::int16_t {
    kEndTag = 0,
    kLayoutTag = 1,
    kMainFilterTag = 18,
    kPaidThroughTag = 53,
    kPresentVersionTag = 81,
    kDayOfOpenBalancesTag = 127
};
// What is told when a report cannot be taken over.
inline constexpr int kCannotBeBuilt = 15042, kNeedsCurrencies = 15235, kNeedsCategories = 19279;

inline constexpr std::size_t kTagHeaderSize = 6;
inline constexpr std::size_t kMainFilterSize = 322, kShortAmountFilterSize = 320;

struct StoredTag {
    std::int16_t tag;
    ByteView payload;
};
// The tags before the end tag; they point into the body. Nothing: damaged.
std::optional<std::vector<StoredTag>> SplitTags(ByteView body);
// False: too long for a tag.
[[nodiscard]] bool AddMemRptTag(Bytes& body, std::int16_t tag, ByteView payload);

// What the tags speak of.
struct Settings {
    explicit Settings(ReportDefTag& itsReport) : report(itsReport), filter(itsReport.critEdit) {}
    ReportDefTag& report;
    TCritEditTag& filter;
    // Written from the report or from the print service's defaults; read into the report.
    FlagSet<RptBit2> printOptions = report.bits2;
    int pagesWide = report.pagesWide;
};
using TagContents = void(Payload& payload, Settings& settings);

enum class TagUse {
    Stored,
    AnyLength,  // the same; with a wrong length it is passed over without complaint
    OnlyRead    // of earlier versions
};
inline constexpr std::size_t kOwnLength = 0xFFFFFFFF;  // the contents know it

struct TagRow {
    std::int16_t tag;
    std::size_t length;
    TagContents* contents;
    ReportTest* applies = nullptr;  // else it is neither written nor read; null: always
    TagUse use = TagUse::Stored;
    std::size_t earlierLength = 0;  // also accepted: the same fields, but fewer or shorter at the end
};
std::span<const TagRow> TagTable();  // in the order of writing

// ---- Contents that take more than a few lines

TagContents LayoutContents;
TagContents MainFilterContents;
TagContents FormatContents;
TagContents ColumnsContents;
TagContents EarlierColumnsContents;
TagContents ListColumnsContents;
TagContents ListFiltersContents;
TagContents ListOrderContents;
TagContents OwnContents;  // what the report's procedure stores
void ListSelectionContents(Payload& payload, EdListCritTag& selection);

// The amount of the main filter in six bytes: its marks, and its hundredths in 40 bits.
struct BalTypeLegacy_6Bytes {
    static constexpr std::size_t kSize = 6;
    // False, and nothing is written: it does not fit.
    [[nodiscard]] static bool Write(SerializedRecordBuffer& out, const BalType& amount);
    static BalType Read(SerializedRecordBuffer& in);
};

}  // namespace memorized
