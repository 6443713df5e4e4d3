// The texts that users see, by module, block and entry, and the other files that are compiled in.
//
// All of resources/ is part of the program. A file of the same name in the folder that the setting
// [Resources] Folder names replaces a built-in one whole: that is how translations work.
#pragma once

#include "host/foundation/texts.h"

enum class HINSTANCE : std::uint8_t {
    None,
    Engine,
    MainWindow,
    TransactionForms,
    Lists,
    Preferences,
    JobTime
};

// Blocks of the engine's texts that all its folders read.
namespace texts {
inline constexpr int kWarnings = 25000, kProgress = 25600;
}

HINSTANCE GetWZWinInstance();    // the main window's texts
HINSTANCE GetTxnFormInstance();  // those of transaction forms
HINSTANCE GetWZListsInstance();  // of lists
HINSTANCE GetTQVInstance();      // of job time

Util::TString GetIndStringC(HINSTANCE module, int block, int entry);  // "" when missing; nothing is logged
Util::TString GetWZWinString(int block, int entry);                   // of the main window
std::vector<int> GetStringEntries(HINSTANCE module, int block);       // numbers that exist, ascending

// Any text below resources/, such as "menus/main.tsv". None: there is no such file.
std::optional<Util::TString> ReadResourceFile(const Util::TString& path);
