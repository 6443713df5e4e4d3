// The export harness: writes reports to files, so that the output of two builds can be compared.
//
// "wzw:ExportAllReports" walks through the report numbers and writes XML into the company's folder of
// external files. The two configuration runs take their reports from a text file and write beside it. One
// line is one report; lines that begin with "//" and those of a single character are passed over:
//
//     number[,CSV|EXCEL|PDF|DISPLAY|XML[,DATEFILTER[,date range[,from,to]]]]
//     0,excel,DATEFILTER,13,1/1/2024,12/31/2024
//
// Each run keeps "ReportLog.txt" in the folder that it writes to.
#pragma once
#include "host/shell/command.h"
#include "host/shell/notifications.h"

// For administrators. Answers at once; the reports follow one for each turn of the event loop. The argument
// "Reports" selects by numbers and ranges, "1-5,8"; without it all from 0 to 432 are taken.
class ExportAllReports : public WZCommand {
public:
    ExportAllReports();
    CommandUse Use() const override { return {CommandWork::Unattended, {"Reports"}}; }
    std::int32_t Execute(const CArguments& arguments, const WZCommandMap* map) const override;
    // How many reports of the last run have failed since this was last asked.
    static int TakeProblems();
};

// Both ask for the configuration file unless one is given, and tell the user how many reports succeeded.
// Negative: not all did, or there was no file. They are commands of the same names, with the argument "File".
//
// Exports the reports; those that do not offer cash and accrual basis count as failed.
[[nodiscard]] HRESULT ExportReportsForTest(const Util::TString& file = {});
// Exports each report together with a commented copy of it that was stored and read again.
[[nodiscard]] HRESULT ExportReportSnapshotsForTest(const Util::TString& file = {});

// Adds the three commands when the modules have started.
class ExportReportTestInitMod : public CNotify<CNotifyInitMod> {
    void Notify(const CNotifyInitMod*) override;
};
