// What the command line checks of a command before it runs it.
//
// Commands pass over arguments that they do not know or cannot read. Whoever typed one would get the figures
// of other dates than he asked for.
#pragma once

#include "host/shell/command.h"

// What is wrong with the arguments and how they are written; empty: nothing.
Util::TString ObjectionTo(const CCommandAndArgs& command);

// The command has done its work only when a window has opened.
bool OpensAReport(const CCommandAndArgs& command);
