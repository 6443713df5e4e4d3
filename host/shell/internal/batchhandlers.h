// Between commands and their stored bytes.
#pragma once

#include "host/shell/batch.h"

namespace batchhandlers {

inline constexpr std::int32_t kCommandTextType = 43;  // stores nothing but a command text

std::vector<std::byte> StoredForm(BatchCommand& command);  // empty: nothing to store

std::vector<std::unique_ptr<BatchCommand>> OfferedCommands();  // one of each TBarHandler

// Null: nobody handles the type, or the bytes do not fit it.
std::unique_ptr<BatchCommand> FromStored(std::int32_t type, std::int16_t version,
                                         std::span<const std::byte> data);

}  // namespace batchhandlers
