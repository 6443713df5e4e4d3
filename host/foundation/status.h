// What went well and what did not: results, the log, checks, internal errors.
//
// Errors are answers. A function that can fail returns a Status; who gets one either passes it on or reports
// it. The log is the file halcyra.log in the user's data folder, one line an entry; a log call never throws
// and never fails its caller. Functions that end in `SourceContext` learn by themselves where they were
// called.
#pragma once

#include "host/foundation/texts.h"

// Answers of wizards, commands and exports: negative = failed.
using HRESULT = std::int32_t;
inline constexpr HRESULT S_OK = 0;
inline constexpr HRESULT E_FAIL = HRESULT(0x80004005);
inline constexpr HRESULT E_NOINTERFACE = HRESULT(0x80004002);
inline constexpr HRESULT E_UNEXPECTED = HRESULT(0x8000FFFF);
inline constexpr HRESULT E_INVALIDARG = HRESULT(0x80070057);

namespace Util {

using Here = std::source_location;

// A place in the program. Made by the compiler at the call: pass nothing, or Here::current().
struct SourceContext {
    SourceContext(const std::source_location& at);
    const char* file;
    std::uint32_t line;
    const char* signature;
    TString Function() const;  // the name without type and arguments
};

class [[nodiscard]] Status {  // 0 or positive = succeeded, negative = failed
public:
    Status(std::int32_t code = 0, TString text = {});

    static Status GetSucceeded();    // 0
    static Status GetFailed();       // -1
    static Status GetAllocFailed();  // -2
    static Status GetNullPtrArg();   // -3
    static Status GetInvalidArg();   // -4
    static Status GetIncomplete();   // -5

    bool Succeeded() const;
    explicit operator bool() const;  // true = succeeded
    std::int32_t Code() const;
    const TString& Text() const;

    // Further facts about a failure, such as "DMExtendedError".
    void SetAttribute(const TString& name, const TString& value);
    std::optional<TString> Attribute(const TString& name) const;

private:
    std::int32_t code;
    TString text;
    std::map<TString, TString> attributes;
};

// The answer of a setter that changes only a draft. It may be left unread: a draft that cannot be changed
// cannot be saved or run either, and that answer counts.
struct DraftStatus : Status {
    DraftStatus(const Status& status = {}) : Status(status) {}
};

// The newest failed status given to ReportStatus; succeeded when there was none.
const Status& LastFailure();

namespace LocalOps {
// Logs a failure (level 4); a status that succeeded is ignored.
void ReportStatus(const Status& status, const SourceContext& where = Here::current());
}  // namespace LocalOps

// The format of a log line: takes a text literal and remembers the place.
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

// Whether such a line goes anywhere. Cheap enough to be asked for every drawn row.
bool IsLogOn(int level, int event = kOrdinary);

// Writes a line that is formatted already.
void WriteLog(int level, int event, const TString& text, const SourceContext& where);

// The format's directives are those of FormatText.
template <class... A>
void Log(int level, int event, LogText format, const A&... args) {
    if (IsLogOn(level, event)) WriteLog(level, event, FormatText(format.text, args...), format.where);
}

// Answers the condition. False is logged (level 5, event 4), and nothing stops.
bool Verify(bool condition, const char* expression, const SourceContext& where = Here::current());

}  // namespace Ops

struct LogLine {
    int level, event;
    TString text;
    const SourceContext& where;
};
using LogSink = std::function<void(const LogLine&)>;

// The sink gets every line besides the file, whatever its level. Answers the former one.
LogSink SetLogSink(LogSink sink);

// Who shows internal errors to the user. Without one they only go to the log.
void SetErrorPresenter(std::function<void(const TString&)> presenter);

}  // namespace Util

// Internal error: logged (level 5) with its numbers and place; with showKind 1 also shown. Always returns.
// abortKind is only logged.
void ErrorHandler(int error, int detail, int abortKind = 0, int showKind = 1,
                  const Util::SourceContext& where = Util::Here::current());

// Out of memory: logs it and returns.
void MemFailContinue(const Util::SourceContext& where = Util::Here::current());
