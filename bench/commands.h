// The commands that are measured, each with the dates of the year 2024, and the plain queries beside them.
#pragma once

#include "host/foundation/texts.h"

struct BenchCommand {
    Util::TString name;
    Util::TString text;           // what is run
    const char* query = nullptr;  // reads the same lines and does nothing with them
};

// Every command that opens a report. `stock`: the queries are the stock company's.
std::vector<BenchCommand> AllReportCommands(bool stock);

// A name that is none of those is run as it stands.
BenchCommand CommandNamed(const Util::TString& name, bool stock);
