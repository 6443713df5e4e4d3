// What the program is asked to do when it starts.
#pragma once

#include "host/foundation/dates.h"

struct CommandLine {
    // Done in the order in which they are given.
    struct Step {
        enum Kind { Run, Export, RunSchedules } kind;
        Util::TString text;  // command text, file
    };
    std::vector<Step> steps;

    bool help = false;
    bool headless = false;
    bool listCommands = false;
    bool multiUser = false;
    Util::TString user;
    Util::TString settings;  // file; empty = the user's own
    DateType32 today;        // no date: follow the clock
    Util::TString companyFile;
    Util::TString newCompany;  // file of an empty company to make
    Util::TString newSample;   // file of a sample company to make
    int scale = 1;
};

extern const char* const kUsage;

// None: it cannot be understood; mistake says why.
std::optional<CommandLine> ParseCommandLine(std::span<const char* const> arguments, Util::TString& mistake);
