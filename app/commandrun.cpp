/*
 * Runs one command text and turns what became of it into a result and texts. RunCommand checks the
 * arguments, executes, lets pending messages run, and then weighs the answer, the front window,
 * unanswered forms and collected messages. With a window a nonnegative answer is enough; headless,
 * the command must also have done its work, which Unfinished decides.
 */
#include "app/commandrun.h"

#include "app/commandcheck.h"
#include "host/forms/unattended.h"
#include "host/output/outputfile.h"
#include "host/shell/companyfile.h"
#include "host/windows/dialogs.h"
#include "host/windows/messages.h"
#include "host/windows/window.h"
#include "output/reportexport.h"
#include "testsupport/exportreporttest.h"

namespace {

using Util::TString;

constexpr const char* kRefused = "%1 was refused or failed.";

// None: it has done its work. `isSilent`: no message told more.
std::optional<TString> Unfinished(const CCommandAndArgs& command, bool succeeded, bool opened,
                                  bool isSilent) {
    const CommandWork work = WorkOf(command);
    const bool unanswered = TakeUnansweredForm();
    if (succeeded && (work == CommandWork::Unattended || (work == CommandWork::OpensReport && opened)))
        return std::nullopt;
    // A message already told more, and RunCommand passes it on, so no cause is looked for here.
    if (!isSilent) return work == CommandWork::OpensReport ? "%1 opened no report." : kRefused;
    if (unanswered || work == CommandWork::InAWindow)
        return "%1 needs a window, in which somebody answers its questions.";
    if (!SystemIsOpen()) return "%1 needs a company file.";
    return work == CommandWork::OpensReport ? "%1 opened no report." : kRefused;
}

// Without a window paper becomes a PDF file, for whose name nobody was asked.
bool Prints(const CCommandAndArgs& command) {
    return std::ranges::any_of(std::array{"print", "Print_With_Grid", "Save_As_PDF"},
                               [&](const char* name) { return GlueCompare(name, command.Command()) == 0; });
}

}  // namespace

CommandOutcome RunCommand(const TString& text) {
    const CCommandAndArgs command(text);
    if (const TString objection = ObjectionTo(command); !objection.IsEmpty())
        return {CommandResult::WrongArguments, {text + ": " + objection}};
    // Read before the command runs: a different window in front afterwards is the sign that a
    // report opened.
    const HWND before = WMFrontWindow();
    // The result is dropped because it would tell of a form from before this command.
    TakeUnansweredForm();
    const MessageCollector messages;
    const std::int32_t answer = ExecuteCommand(command);
    const bool succeeded = answer >= 0;
    // Has to come before the front window and the messages are looked at, since both may still
    // change here.
    ProcessPendingMessages();
    // Who sees the program has read the messages, may have cancelled a question, and goes on working.
    if (!IsHeadless()) {
        if (succeeded) return {};
        return {CommandResult::Refused, {ParamString(kRefused, {text})}};
    }

    CommandOutcome outcome;
    // The order decides the result: a file that was not written gives NotWritten even if
    // Unfinished would also find a reason, and the printed file is named only when none of the
    // earlier cases applied.
    if (const int problems = ExportAllReports::TakeProblems()) {
        outcome.result = CommandResult::NotWritten;
        outcome.said = {Util::FormatText("%s: %d report(s) could not be written.", text, problems)};
    } else if (answer == kSheetNotWritten) {
        outcome.result = CommandResult::NotWritten;
        outcome.said = {ParamString(kRefused, {text})};
    } else if (const auto reason =
                   Unfinished(command, succeeded, WMFrontWindow() != before, messages.Messages().empty())) {
        outcome.result = CommandResult::Refused;
        outcome.said = {ParamString(*reason, {text})};
    } else if (Prints(command)) {
        outcome.said = {OutputFile::Last() + " was written."};
    }
    for (const ShownMessage& message : messages.Messages()) outcome.said.push_back(message.text);
    return outcome;
}
