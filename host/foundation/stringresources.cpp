/*
 * Finds the texts that users see by module, block and entry. The first request for a module reads
 * its file through ReadResourceFile, parses it and keeps the result in a static table for the rest
 * of the run. FindBlock and FindText hand out pointers into that table, and the public functions
 * copy from there. ReadResourceFile asks for the settings' folder on each call, but a changed
 * folder no longer reaches modules that are already in the table.
 */
#include "host/foundation/stringresources.h"

#include <QtCore/QDir>
#include <QtCore/QResource>
#include <filesystem>

#include "host/foundation/helppages.h"
#include "host/foundation/internal/inifile.h"
#include "host/foundation/internal/stringfile.h"
#include "host/foundation/settings.h"
#include "host/foundation/status.h"

static void InitResources() { Q_INIT_RESOURCE(halcyra); }  // must stand outside all namespaces

namespace {

using Util::TString;

// Indexed by the value of HINSTANCE, so the order must follow that enum: Lists is 4 and finds
// lists.txt. The null at 0 belongs to None.
constexpr const char* kFiles[] = {nullptr,     "engine.txt",      "mainwindow.txt", "txnforms.txt",
                                  "lists.txt", "preferences.txt", "jobtime.txt"};
constexpr std::size_t kModules = std::size(kFiles);

using Block = std::map<int, TString>;
using Module = std::unordered_map<int, Block>;

Module ReadModule(const char* file) {
    Module module;
    const auto text = ReadResourceFile(TString("strings/") + file);
    // A file that could not be read is parsed as an empty text.
    const stringfile::Contents contents =
        stringfile::Read(text ? std::string_view(*text) : std::string_view());
    // Mistakes are only logged; the blocks that could be read are still used.
    for (const std::string& mistake : contents.mistakes)
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "Texts in %s: %s", file, mistake);
    // Copied into an ordered map, which gives GetStringEntries its ascending numbers.
    for (const auto& [number, entries] : contents.blocks)
        module[number] = Block(entries.begin(), entries.end());
    return module;
}

const Block* FindBlock(HINSTANCE instance, int block) {
    // A module is filled once and not changed afterwards, which keeps the pointers handed out
    // valid.
    static std::array<std::optional<Module>, kModules> modules;
    const auto index = static_cast<std::size_t>(instance);
    if (index >= kModules || !kFiles[index]) return nullptr;
    if (!modules[index]) modules[index] = ReadModule(kFiles[index]);
    const auto found = modules[index]->find(block);
    return found == modules[index]->end() ? nullptr : &found->second;
}

const TString* FindText(HINSTANCE instance, int block, int entry) {
    const Block* entries = FindBlock(instance, block);
    if (!entries) return nullptr;
    const auto found = entries->find(entry);
    return found == entries->end() ? nullptr : &found->second;
}

}  // namespace

HINSTANCE GetWZWinInstance() { return HINSTANCE::MainWindow; }
HINSTANCE GetTxnFormInstance() { return HINSTANCE::TransactionForms; }
HINSTANCE GetWZListsInstance() { return HINSTANCE::Lists; }
HINSTANCE GetTQVInstance() { return HINSTANCE::JobTime; }

TString GetIndStringC(HINSTANCE module, int block, int entry) {
    const TString* text = FindText(module, block, entry);
    return text ? *text : TString();
}

TString GetWZWinString(int block, int entry) { return GetIndStringC(GetWZWinInstance(), block, entry); }

std::vector<int> GetStringEntries(HINSTANCE module, int block) {
    std::vector<int> numbers;
    if (const Block* entries = FindBlock(module, block))
        for (const auto& [number, text] : *entries) numbers.push_back(number);
    return numbers;
}

std::optional<TString> ReadResourceFile(const TString& path) {
    // Runs InitResources once, on the first call, before a path under ":/" is read.
    static const bool ready = (InitResources(), true);
    static_cast<void>(ready);
    const TString folder = UtilGetPrivateProfileString("Resources", "Folder");
    std::optional<std::string> text;
    if (!folder.IsEmpty()) text = ReadWholeFile(folder + "/" + path);
    // Also reached when a folder is set but this file cannot be read from it, so a translation
    // need hold only the files it changes.
    if (!text) text = ReadWholeFile(":/" + path);
    return text ? std::optional(TString(*text)) : std::nullopt;
}

bool HasHelpPages() {
    const TString folder = UtilGetPrivateProfileString("Resources", "Folder");
    std::error_code error;
    return QDir(":/help").exists() ||
           (!folder.IsEmpty() && std::filesystem::is_directory(Util::ToPath(folder) / "help", error));
}

bool Util::TString::LoadStringA(HINSTANCE module, int block, int entry) {
    const TString* text = FindText(module, block, entry);
    if (!text) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "Text %d/%d of module %d is missing", block,
                       entry, module);
        return false;
    }
    *this = *text;
    return true;
}
