#pragma once
#include "host/foundation/texts.h"
using HRESULT = std::int32_t;  // COM-style answers of wizards, commands, exports
inline constexpr HRESULT S_OK = 0, E_FAIL = HRESULT(0x80004005), E_NOINTERFACE = HRESULT(0x80004002),
                         E_UNEXPECTED = HRESULT(0x8000FFFF), E_OUTOFMEMORY = HRESULT(0x8007000E),
                         E_INVALIDARG = HRESULT(0x80070057);

namespace Util {
// made by the compiler at the call: pass nothing, or std::source_location::current()
struct SourceContext {
    SourceContext(const std::source_location& at);
    const char* file;
    std::uint32_t line;
    const char* signature;
    TString Function() const;
};
// functions below end in "const SourceContext& = Here::current()"
using Here = std::source_location;

class Status {  // 0 or positive = succeeded, negative = failed
public:
    Status(std::int32_t code = 0, TString text = {});
    // 0, -1
    static Status GetSucceeded();
    static Status GetFailed();
    // -2, -3
    static Status GetAllocFailed();
    static Status GetNullPtrArg();
    // -4, -5; -7: company file busy (host/output)
    static Status GetInvalidArg();
    static Status GetIncomplete();
    // true = succeeded
    bool Succeeded() const;
    explicit operator bool() const;
    std::int32_t Code() const;
    const TString& Text() const;
    void SetAttribute(const TString& name, const TString& value);  // "DMExtendedError"
    std::optional<TString> Attribute(const TString& name) const;
};
// the newest failed status given to ReportStatus; succeeded when none
const Status& LastFailure();

// logs a failure, level 4
namespace LocalOps {
void ReportStatus(const Status&, const SourceContext& = Here::current());
}

// takes a text literal and remembers the place
struct LogText {
    const char* text;
    SourceContext where;
    LogText(const char* text, const std::source_location& at = Here::current());
};

namespace Ops {
enum LogLevel : int {
    kMetrics = 0,
    kTrace = 1,
    kInfo = 2,
    kWarning = 3,
    kError = 4,
    kUnexpected = 5,
    kCannotGoOn = 6
};
enum LogEvent : int { kAssertion = 4, kOrdinary = 5, kMetricsEvent = 6, kNavigator = 7 };
// cheap: one trace per drawn row asks it; true while a sink is set
bool IsLogOn(int level, int event = kOrdinary);
// format as in FormatText
template <class... A>
void Log(int level, int event, LogText format, const A&... args);
bool Verify(bool condition, const char* expression, const SourceContext& = Here::current());
}  // namespace Ops

struct LogLine {
    int level, event;
    TString text;
    const SourceContext& where;
};
using LogSink = std::function<void(const LogLine&)>;
// gets every line besides the file, whatever its level; answers the former one
LogSink SetLogSink(LogSink);
// host/windows: shows internal errors; none: log only
void SetErrorPresenter(std::function<void(const TString&)>);
}  // namespace Util

// Internal error: logged (level 5) with numbers and place; with showKind 1 also shown. Always returns.
// abortKind is only logged.
void ErrorHandler(int error, int detail, int abortKind = 0, int showKind = 1,
                  const Util::SourceContext& = Util::Here::current());
void MemFailContinue(const Util::SourceContext& = Util::Here::current());  // logs, returns
// logs, throws std::bad_alloc
[[noreturn]] void MemFailAbort(const Util::SourceContext& = Util::Here::current());
