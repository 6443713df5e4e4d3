#include "host/foundation/memory.h"

#include <fstream>
#include <limits>
#include <new>
#include <string>

std::size_t Util::FreeMemory() {
    constexpr std::size_t kKilobyte = 1024;
    std::ifstream facts("/proc/meminfo");
    std::string name, unit;
    for (std::size_t amount = 0; facts >> name >> amount; std::getline(facts, unit))
        if (name == "MemAvailable:") return amount * kKilobyte;
    return std::numeric_limits<std::size_t>::max();
}

void Util::RequireMemory(std::size_t bytes) {
    constexpr std::size_t kSmall = 1 << 20;
    if (bytes > kSmall && bytes > FreeMemory()) throw std::bad_alloc();
}
