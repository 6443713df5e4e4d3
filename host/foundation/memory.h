// How much memory the machine has left.
#pragma once
#include <cstddef>

namespace Util {

// In bytes, without driving other programs out. Where the system does not tell: no limit.
std::size_t FreeMemory();

// Throws std::bad_alloc when there is less: the system promises more, and ends the program when it is used.
void RequireMemory(std::size_t bytes);

}  // namespace Util
