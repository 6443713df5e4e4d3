/*
 * Carries the results of calls and reports trouble. ReportStatus, Verify, ErrorHandler and
 * MemFailContinue all end in Ops::WriteLog, which gives a line to the log file if its level or
 * event is chosen there, and to the sink if one is set. The last failure, the sink and the
 * presenter are shared by the whole program. A sink may log in its turn without being called
 * again.
 */
#include "host/foundation/status.h"

#include <new>

#include "host/foundation/internal/logfile.h"

namespace Util {
namespace {

Status lastFailure;
LogSink sink;
std::function<void(const TString&)> errorPresenter;
bool writing = false;  // a line is on its way: what is logged meanwhile goes to the file only

bool IsWrittenToFile(int level, int event) {
    const logfile::Choice& choice = logfile::Choices();
    // Metrics have a switch of their own; their level does not matter.
    return event == Ops::kMetricsEvent ? choice.metrics : level >= choice.leastLevel;
}

struct WritingScope {
    WritingScope() { writing = true; }
    // Runs also when the sink throws. Otherwise the flag would stay set and no later line would
    // reach the sink.
    ~WritingScope() { writing = false; }
};

}  // namespace

SourceContext::SourceContext(const std::source_location& at)
    : file(at.file_name()), line(at.line()), signature(at.function_name()) {}

TString SourceContext::Function() const {
    std::string_view name = signature;
    // "bool Util::Ops::Verify(bool)" is cut at the parenthesis, then after the last blank, which
    // leaves "Util::Ops::Verify".
    name = name.substr(0, name.find('('));
    const std::size_t type = name.rfind(' ');
    return TString(type == npos ? name : name.substr(type + 1));
}

Status::Status(std::int32_t statusCode, TString statusText) : code(statusCode), text(std::move(statusText)) {}
Status Status::GetSucceeded() { return Status(0); }
Status Status::GetFailed() { return Status(-1); }
Status Status::GetAllocFailed() { return Status(-2); }
Status Status::GetNullPtrArg() { return Status(-3); }
Status Status::GetInvalidArg() { return Status(-4); }
Status Status::GetIncomplete() { return Status(-5); }
// Zero and positive codes are successes, negative ones failures.
bool Status::Succeeded() const { return code >= 0; }
Status::operator bool() const { return Succeeded(); }
std::int32_t Status::Code() const { return code; }
const TString& Status::Text() const { return text; }
void Status::SetAttribute(const TString& name, const TString& value) { attributes[name] = value; }

std::optional<TString> Status::Attribute(const TString& name) const {
    const auto found = attributes.find(name);
    return found == attributes.end() ? std::nullopt : std::optional(found->second);
}

const Status& LastFailure() { return lastFailure; }

void LocalOps::ReportStatus(const Status& status, const SourceContext& where) {
    // A success leaves lastFailure alone, so LastFailure may tell of a call long past.
    if (status.Succeeded()) return;
    lastFailure = status;
    Ops::WriteLog(Ops::kError, Ops::kOrdinary,
                  FormatText("%s failed (%d) %s", where.Function(), status.Code(), status.Text()), where);
}

LogText::LogText(const char* literal, const std::source_location& at) : text(literal), where(at) {}

// With a sink set, every line is wanted, whatever the choices for the file say.
bool Ops::IsLogOn(int level, int event) { return sink || IsWrittenToFile(level, event); }

void Ops::WriteLog(int level, int event, const TString& text, const SourceContext& where) {
    try {
        const LogLine line{level, event, text, where};
        // Stands before the test of writing, so that lines logged from inside the sink still reach
        // the file.
        if (IsWrittenToFile(level, event)) logfile::Append(line);
        if (!sink || writing) return;
        const WritingScope scope;
        const LogSink current = sink;  // a sink may replace itself
        current(line);
    } catch (...) {
        // The log never fails its caller.
    }
}

bool Ops::Verify(bool condition, const char* expression, const SourceContext& where) {
    // Logs and goes on; the caller has to act on the answer.
    if (!condition) WriteLog(kUnexpected, kAssertion, FormatText("%s is not true", expression), where);
    return condition;
}

// Answers the sink before, so that a caller can put it back later.
LogSink SetLogSink(LogSink newSink) { return std::exchange(sink, std::move(newSink)); }

void SetErrorPresenter(std::function<void(const TString&)> presenter) {
    errorPresenter = std::move(presenter);
}

}  // namespace Util

void ErrorHandler(int error, int detail, int abortKind, int showKind, const Util::SourceContext& where) {
    Util::Ops::WriteLog(Util::Ops::kUnexpected, Util::Ops::kOrdinary,
                        Util::FormatText("internal error %d, %d (abort %d)", error, detail, abortKind),
                        where);
    // The line is logged in any case; the user sees a message only for showKind 1 and with a
    // presenter set.
    if (showKind != 1 || !Util::errorPresenter) return;
    Util::errorPresenter(Util::FormatText(
        "An internal error occurred (%d, %d). Figures on the screen may be incomplete.", error, detail));
}

void MemFailContinue(const Util::SourceContext& where) {
    // Returns after logging, so the caller carries on without the memory.
    Util::Ops::WriteLog(Util::Ops::kUnexpected, Util::Ops::kOrdinary, "out of memory", where);
}
