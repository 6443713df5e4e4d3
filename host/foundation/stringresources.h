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
HINSTANCE GetWZWinInstance();
HINSTANCE GetTxnFormInstance();
HINSTANCE GetWZListsInstance();
HINSTANCE GetTQVInstance();
// GetWZWRptInstance is the engine's and answers Engine; GetPREFSInstance is host/shell's

Util::TString GetIndStringC(HINSTANCE, int block, int entry);  // "" when missing; nothing is logged
// = GetIndStringC(GetWZWinInstance(), ...)
Util::TString GetWZWinString(int block, int entry);
std::vector<int> GetStringEntries(HINSTANCE, int block);  // numbers that exist, ascending
// any text below resources/, e.g. "menus/main.tsv"
std::optional<Util::TString> ReadResourceFile(const Util::TString& path);
