// A measured company has a small year again and again. In real books, though, numbers rise with the dates,
// and the lines of a day stand together in the file: so the transactions are taken out of it, multiplied, and
// written in that order.
#pragma once

namespace bydate {

// Moves all transactions into the temporary tables all_trans, all_line, all_line_lot and all_link.
void TakeOut();

// Writes them, numbered by date.
void PutBack();

// Throws when the statement is refused.
void Execute(const char* change);

// Once for each of those tables; its name without "all_" takes the place of the first and second %s.
void ExecuteForEach(const char* change);

}  // namespace bydate
