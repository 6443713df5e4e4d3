#pragma once
#include "host/windows/types.h"
namespace WzEnumerations {
enum StandardReportType : std::uint32_t {};  // any number: hold numbers and titles
enum AxisType : std::uint32_t {};            // numbers
enum class ProgramFeatureBucket : std::uint32_t {
    General = 0,
    Customers = 1,
    Vendors = 2,
    Banking = 3,
    Company = 6,
    // also the areas of users.h; 3 defined here
    Employees = 7,
    Items = 9,
    Inventory = 10
};
}  // namespace WzEnumerations
using namespace WzEnumerations;
class CAbstractEdListElement;  // host/lists

// what the host asks of the engine; app/ fills it before the first command; empty members are skipped
struct EngineProcedures {
    // RptMgrDoCommand, then GraphDoCommand
    std::function<bool(HWND, std::int32_t command, std::uint8_t flag)> menuCommand;
    // ReportInitPostPrefsRead
    std::function<void()> prefsRead;
    // catalogue row or class definition
    std::function<WzEnumerations::ProgramFeatureBucket(WzEnumerations::StandardReportType)> reportArea;
    // DoCFReportAssignAccts
    std::function<void(HWND parent)> classifyCash;
    // RptKiro or RptKiroBal, type 23: "report on this entry" of list windows
    std::function<void(const CAbstractEdListElement&, bool openBalance)> elementReport;
};
EngineProcedures& Engine();

bool IsSDKClient();           // = IsHeadless(): no forms, no questions
void SetServerMode(bool on);  // on only around one regeneration for printing
bool IsServerMode();
// preferred: restores the earlier state on every way out
struct ServerModeScope {
    ServerModeScope();
    ~ServerModeScope();
};
// both always false
namespace MultiInstanceSupport {
bool IsMIMode();
bool IsMyInstanceRestricted();
}  // namespace MultiInstanceSupport
void DisplayBIOTM();                                        // nothing to say here; returns at once
void InProductMessage(const char* name, const char* kind);  // the same

// filled at each call of WZGetSystemMetrics from the present settings
struct SystemMetricsTag {
    std::int32_t scrollBarWidth, scrollBarHeight;    // ScrollBarThickness() of host/windows
    Util::TString decimalPoint, thousandsSeparator;  // one character each
    Util::TString currencySymbol;                    // of the home currency; "$" without a company
    // 0 reduced, 1 narrow, 2 full button bars and sort controls
    std::int32_t barLayout = 2;
    std::int32_t combinedGraphs = 1;  // all graphs of an analyzer in one window
    std::int32_t cascadeOffset = 24;  // pixels
};
const SystemMetricsTag* WZGetSystemMetrics();  // never null; valid until the next call

// shown as major.minor.release.build
struct CWZSysVersion {
    std::int32_t first, major, minor, build, fifth, release;
};
CWZSysVersion GetCurrentSystemVersion();

// the program's resources, with separator; "Components/..." lies below it
Util::TString GetStartupDir();
// this process's own temporary folder, with separator; removed at exit; empty: none
Util::TString WZDir_GetTempPath();
Util::TString WZDir_GetCurrent();  // without separator
// "<company file without ending> files/" beside the company file
namespace CExternalFiles {
Util::TString GetDirectory(bool create);
}
