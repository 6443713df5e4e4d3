/*
 * Answers the dialogs of reports through a form driver and judges whether a window shows any data.
 * The driver is installed for the life of a SampleUser, and the former one is put back at its end.
 * ShowsRows looks at graphs first and at report rows otherwise.
 */
#include "tests/support/sampleuser.h"

#include "engine/view/reporttext.h"
#include "engine/view/repview.h"
#include "host/foundation/settings.h"
#include "ui/graphs/internal/analyzer.h"

namespace {

constexpr short kOk = 51, kAccount = 5101, kItem = 1032, kLot = 1033, kPriceLevel = 103;
constexpr std::pair<short, const char*> kAnswers[] = {
    {kAccount, "Checking"}, {kItem, "Herb Seeds"}, {kLot, "H-101"}, {kPriceLevel, "Trade"}};

bool HasRows(ReportTag* view) {
    for (int row = 0; row < int(view->displayRows.size()); ++row) {
        const RowEntry& entry = view->rows[view->displayRows[row].entry];
        if (entry.kind == RowKind::Title) continue;
        // In a transaction or list line any digit or vowel counts, even a zero. Other rows need a
        // digit from 1 to 9, so a total of 0.00 is not data.
        const char* wanted = entry.kind == RowKind::Lines ? "0123456789aeiou" : "123456789";
        for (int column = int(view->tree->rowTitleColumns); column < int(view->cols.size()); ++column) {
            if (std::strpbrk(RptCellText(view, row, column).c_str(), wanted)) return true;
        }
    }
    return false;
}

}  // namespace

SampleUser::SampleUser() : former_(SetFormDriver([](FormWinTag* form) { Answer(FormWinGetFormMgr(form)); })) {
    SetSetting("OnlinePayments", "Prefix2", "Card payment");
}

SampleUser::~SampleUser() {
    SetSetting("OnlinePayments", "Prefix2", "");
    SetFormDriver(former_);
}

void SampleUser::Answer(FormMgrTag* dialog) {
    // Every dialog is offered all four answers, whatever it asks for, and OK must come after them.
    for (const auto& [field, text] : kAnswers) FormUserEnters(dialog, field, text);
    FormUserClicks(dialog, kOk);
}

bool ShowsRows(HWND window) {
    if (const auto* analyzer = WindowData<graphs::CAnalyzer>(window))
        return std::ranges::none_of(analyzer->graphs, &graphs::CGraph::noData);
    const auto* report = WindowData<ReportDefTag>(window);
    return report && HasRows(report->tree.hRV);
}
