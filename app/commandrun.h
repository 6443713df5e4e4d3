// Running a command for somebody who has only the exit code and the error output to go by.
#pragma once

#include "host/foundation/texts.h"

enum class CommandResult { Done, WrongArguments, Refused, NotWritten };

struct CommandOutcome {
    CommandResult result = CommandResult::Done;
    std::vector<Util::TString> said{};  // why not, and what would have stood in message boxes
};

// Without a window a command is done only when it has done its work: what has nothing to show for itself, or
// asked what nobody could answer, was refused.
CommandOutcome RunCommand(const Util::TString& text);
