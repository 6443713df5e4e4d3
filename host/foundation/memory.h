// How much memory the machine has left.
#pragma once
#include <cstddef>

namespace Util {

// In bytes, without driving other programs out. Where the system does not tell: no limit.
std::size_t FreeMemory();

}  // namespace Util
