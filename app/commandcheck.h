// What is known of a command before it runs, from the command line or out of a company file.
//
// Commands pass over arguments that they do not know or cannot read. Whoever typed one would get the figures
// of other dates than he asked for.
#pragma once

#include "host/shell/command.h"

// What is wrong with the arguments and how they are written; empty: nothing.
Util::TString ObjectionTo(const CCommandAndArgs& command);

CommandWork WorkOf(const CCommandAndArgs& command);

// Whether it does nothing but open a report or one of the centers. Windows that come back with a company file
// and entries of its icon bar may do no more: the file may be from somebody else.
bool OnlyOpensAWindow(const CCommandAndArgs& command);
