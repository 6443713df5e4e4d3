// Preferences as they are stored: texts by name, of the company and of the current user. All are read once
// when a company file opens; looking one up never touches the file.
#pragma once

#include "host/foundation/status.h"

namespace preferencestore {

enum class Scope : std::uint8_t { Company, User };

bool Read();  // of the open company file; false: it cannot be read
void Forget();
bool IsOpen();
bool IsStale();  // something was stored since Read, perhaps by another process

std::optional<Util::TString> Find(Scope scope, const Util::TString& name);

// The elements of a user's array, in order. Such an array has no single text beside it.
std::vector<Util::TString> FindArray(const Util::TString& name);

struct Change {
    Scope scope;
    Util::TString name, value;
};
Util::Status Store(const std::vector<Change>& changes);  // all or nothing
Util::Status StoreArray(const Util::TString& name, const std::vector<Util::TString>& values);

}  // namespace preferencestore
