// Files of sections and keys: [section], key = value, comments behind ; or #.
#pragma once

#include "host/foundation/texts.h"

// One such file in memory. Sections and keys match without regard to case; the first of two equal keys
// counts.
class IniFile {
public:
    IniFile() = default;
    explicit IniFile(const std::string& text);

    std::optional<Util::TString> Find(std::string_view section, std::string_view key) const;

    // Changes the line of the key or adds one at the end of its section. Comments stay as they are.
    void Set(std::string_view section, std::string_view key, std::string_view value);
    std::string Text() const;

private:
    void Index();

    std::vector<std::string> lines;
    struct Entry {
        Util::TString value;
        std::size_t line;
    };
    std::unordered_map<std::string, Entry> entries;
    std::unordered_map<std::string, std::size_t> sectionEnds;  // the line behind a section's last one
};

std::optional<std::string> ReadWholeFile(const Util::TString& path);      // none: it cannot be read
bool WriteWholeFile(const Util::TString& path, const std::string& text);  // the old file stays when it fails
