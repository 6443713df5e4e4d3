// What the engine itself wants of the report center's plug-in: a note that a report was opened, and the words
// for the dates of a memorized report. Without the plug-in both do nothing.
#pragma once
#include "host/foundation/texts.h"
class CMemRpt;

class ReportBridgeWrapper {
public:
    static constexpr const char* s_SaveTimeStampAPIName = "SaveRPTViewedTimeStamp";
    static constexpr const char* s_GetMemRptDateRange = "GetDateRangeForMemRpt";
    using SaveTimeStampProc = void(bool isStandardReport, std::int32_t id);
    using DateRangeProc = Util::TString(const CMemRpt& memorized);

    static ReportBridgeWrapper& Instance();

    // id: the report type, or the record number of a memorized report in its list.
    void RecordOpenRptTimeStamp(bool isStandardReport, int id);
    Util::TString GetDateRangeForMemRpt(const CMemRpt& memorized);  // empty: not known

private:
    ReportBridgeWrapper();
};
