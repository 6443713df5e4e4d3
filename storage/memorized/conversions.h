// For the host application: conversions of stored memorized reports, when a company file goes to or comes
// from an earlier program.
#pragma once
#include "host/foundation/status.h"

// Gives the main filter of every memorized report its amount in six bytes. Stops at the first record that
// cannot be read, converted or written; those before it stay converted, and all can still be opened.
[[nodiscard]] Util::Status WriteLast6ByteMemRpt();

// Payroll transactions have more types than they once had: who chose the earlier type means the new ones too.
// Back: takes the new ones out again. True: `types` speaks of any of them.
bool ConvertPayrollViewBits(std::uint32_t& types, bool back);

enum class ELUpdateActionTag { UnknownLayout = 0, Changed = 1, Unchanged = 3 };
// The same in place on a stored main filter. Of the present layouts, which keep their types as a text, it
// only answers.
ELUpdateActionTag ConvertPayrollTransTypeCritFirstServerDb(std::span<std::uint8_t> mainFilter, bool back);
