#pragma once
#include "host/foundation/status.h"
namespace DBCustomerNotes {
struct DBCustomerNotesMgmt {
    // none: "", success. Failure: notes unchanged; the caller must not store then
    static Util::Status Load(Util::TString& notes, std::int32_t name);
    // replaces them; at most 4095 characters are kept; "" removes them
    static Util::Status Add(std::int32_t name, const Util::TString& notes);
};
}  // namespace DBCustomerNotes
