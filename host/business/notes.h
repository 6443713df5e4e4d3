// Customer notes: one text for each customer or job. The caller locks the name and calls CName::SetHasNotes.
#pragma once
#include "host/foundation/status.h"

namespace DBCustomerNotes {
struct DBCustomerNotesMgmt {
    // None: "", success. Failure: notes unchanged; the caller must not store then.
    static Util::Status Load(Util::TString& notes, std::int32_t name);
    // Replaces them; at most 4095 characters are kept; "" removes them.
    static Util::Status Add(std::int32_t name, const Util::TString& notes);
};
}  // namespace DBCustomerNotes
