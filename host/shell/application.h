// The program as a whole: numbers that everybody shares, what the host asks of the engine, surroundings.
#pragma once

#include "host/shell/reporttype.h"
#include "host/windows/types.h"

namespace WzEnumerations {
enum AxisType : std::uint32_t {};  // the number of a kind of report axis

enum class ProgramFeatureBucket : std::uint32_t {  // areas of the program; permissions are given by area
    General = 0,
    Customers = 1,
    Vendors = 2,
    Banking = 3,
    Company = 6,
    Employees = 7,
    Items = 9,
    Inventory = 10
};
}  // namespace WzEnumerations
using namespace WzEnumerations;

class CAbstractEdListElement;  // host/lists

// What the host asks of the engine. app/ fills it before the first command; empty members are skipped.
struct EngineProcedures {
    std::function<bool(HWND, std::int32_t command, std::uint8_t flag)> menuCommand;  // true: done
    std::function<void()> prefsRead;  // a company file opened, its preferences are there
    std::function<WzEnumerations::ProgramFeatureBucket(WzEnumerations::StandardReportType)> reportArea;
    std::function<void(HWND parent)> classifyCash;  // the form that puts accounts into cash-flow sections
    std::function<void(const CAbstractEdListElement&, bool openBalance)> elementReport;  // from list windows
    std::function<void(const Util::TString& commandText)> runCommand;  // for windows below the command map
};
EngineProcedures& Engine();

bool IsSDKClient();  // no forms, no questions: true when the program runs without a screen

// Server mode is on only around one regeneration for printing. The scope restores the earlier state.
void SetServerMode(bool on);
bool IsServerMode();

namespace MultiInstanceSupport {  // there is only one window of the program: both always false
bool IsMIMode();
bool IsMyInstanceRestricted();
}  // namespace MultiInstanceSupport

// Messages about products and offers. There are none here: both return at once.
void DisplayBIOTM();
void InProductMessage(const char* name, const char* kind);

struct SystemMetricsTag {
    std::int32_t scrollBarWidth = 0, scrollBarHeight = 0;
    Util::TString decimalPoint, thousandsSeparator;  // one character each
    Util::TString currencySymbol;                    // of the home currency; "$" without a company
    std::int32_t barLayout = 2;       // 0 reduced, 1 narrow, 2 full button bars and sort controls
    std::int32_t combinedGraphs = 1;  // all graphs of an analyzer in one window
    std::int32_t cascadeOffset = 24;  // pixels
};
const SystemMetricsTag*
WZGetSystemMetrics();  // from the present settings; never null; valid until the next call

struct CWZSysVersion {  // shown as major.minor.release.build
    std::int32_t major, minor, build, release;
};
CWZSysVersion GetCurrentSystemVersion();

// Folders, with a separator at the end unless said otherwise.
Util::TString GetStartupDir();      // the program's own; "Components/..." lies below it
Util::TString WZDir_GetTempPath();  // this process's own temporary folder, removed at exit; empty: none
namespace CExternalFiles {
Util::TString GetDirectory(bool create);  // "<company file without ending> files/" beside the company file
}
