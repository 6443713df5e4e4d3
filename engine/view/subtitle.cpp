#include "engine/view/subtitle.h"

#include "engine/transactions/listcriteria.h"

TString RptSubtitle(const ReportDefTag* report) {
    constexpr std::size_t kLongest = 79;  // as a frozen report keeps it
    const FormatTAG& format = report->format;
    TString subtitle;
    if (format.flags & kShowSubtitle)
        subtitle = format.subtitle.IsEmpty() ? format.defaultSubtitle : format.subtitle;
    if (!LeavesOutTransactions(report)) return subtitle;
    const TString note = "(only transactions this user may see)";
    if (subtitle.IsEmpty()) return note;
    return subtitle.LeftChars(kLongest - 1 - note.Length()) + " " + note;
}
