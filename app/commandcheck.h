// What the command line knows of a command before it runs it.
//
// Commands pass over arguments that they do not know or cannot read. Whoever typed one would get the figures
// of other dates than he asked for.
#pragma once

#include "host/shell/command.h"

// What is wrong with the arguments and how they are written; empty: nothing.
Util::TString ObjectionTo(const CCommandAndArgs& command);

enum class CommandWork {
    InAWindow,    // somebody has to see it: without a window there is nothing that it could do
    OpensReport,  // done only when a window has opened
    Unattended    // done where it says so
};
CommandWork WorkOf(const CCommandAndArgs& command);
