#include "host/business/notes.h"

#include "host/journal/companydb.h"

namespace DBCustomerNotes {

Util::Status DBCustomerNotesMgmt::Load(Util::TString& notes, std::int32_t name) {
    DBMgr::Statement row("SELECT notes FROM customer_note WHERE name_id = ?", name);
    const bool isThere = row.Step();
    if (row.Failed()) return Util::Status::GetFailed();
    notes = isThere ? row.Text(0) : Util::TString();
    return {};
}

Util::Status DBCustomerNotesMgmt::Add(std::int32_t name, const Util::TString& notes) {
    constexpr std::size_t kMostCharacters = 4095;
    DBMgr::Statement row(notes.IsEmpty()
                             ? "DELETE FROM customer_note WHERE name_id = ?"
                             : "INSERT OR REPLACE INTO customer_note (name_id, notes) VALUES (?, ?)",
                         name);
    if (!notes.IsEmpty()) row.Bind(2, notes.LeftChars(kMostCharacters));
    return row.Run() >= 0 ? Util::Status::GetSucceeded() : Util::Status::GetFailed();
}

}  // namespace DBCustomerNotes
