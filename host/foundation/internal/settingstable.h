// The keys of the settings file with their defaults and what they do.
#pragma once

#include <span>

namespace settings {

struct Row {
    const char* section;
    const char* key;
    const char* value;   // the default; empty = not set
    const char* effect;  // as a user reads it in the file
};

// Rows of one section stand together.
std::span<const Row> Table();

}  // namespace settings
