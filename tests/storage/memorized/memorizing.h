// What the tests of memorized reports and templates share.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/manager/creation.h"
#include "host/windows/dialogs.h"
#include "output/reportexport.h"
#include "storage/memorized/rptmem.h"
#include "tests/support/company.h"
#include "tests/support/shownreport.h"

inline constexpr FlagSet<StdRptFlag> kUnseen = {StdRptFlag::Hidden, StdRptFlag::NoModify,
                                                StdRptFlag::NoToolbars};

// Header, titles and every cell.
inline std::string AsShown(const ReportDefTag* report) {
    return report ? ReportAsXaml(report->tree.hRV).c_str() : "no report";
}

inline CMemRpt Memorized(const char* name) { return CMemRpt(EdListStringToItem(GetMemRptListPtr(), name)); }

inline CMemRpt Memorize(ReportDefTag* report, const char* name, const CMemRpt& group = {}) {
    report->format.title = name;
    EXPECT_TRUE(AddHReportToGroup(report, &group, true));
    return CMemRpt(report->memRptRecNum);
}

inline OwnedReport Recall(const CMemRpt& memorized) {
    return OwnedReport(RptMemGenerate(memorized, nullptr, kUnseen, false));
}

inline Bytes ImageOf(ReportDefTag* report) {
    return MemRptToDisk(RptMemNew(report, true, true).get(), false);
}

inline OwnedReport ReportFrom(const Bytes& image) {
    return OwnedReport(RptMemGenBuffer(-1, image, true, {}, nullptr, kUnseen));
}

// All that boxes have said, a line each.
inline std::string Said(const MessageCollector& messages) {
    std::string said;
    for (const ShownMessage& message : messages.Messages()) said += std::string(message.text) + "\n";
    return said;
}

// A folder that is empty at first and lasts as long as the test program.
inline std::filesystem::path NewFolder() {
    static int count = 0;
    const auto folder = Util::ToPath(WZDir_GetTempPath()) / ("files" + std::to_string(++count));
    std::filesystem::create_directories(folder);
    return folder;
}

// Before a company file is made, which then gets the tables of the output services too.
struct StartedEngine {
    StartedEngine() { StartEngineOnce(); }
};

// Two months of sales, of which the first is paid in the second. Today is 15 March 2024.
struct Shop : StartedEngine, Company {
    Shop() {
        Invoice("Abel", "2024-01-10", {{"Sales", 1000_usd}});
        Invoice("Baker", "2024-02-05", {{"Sales", 250_usd}});
        Payment("Abel", "2024-02-01", 1000);
    }
    Today today{"2024-03-15"};
};
