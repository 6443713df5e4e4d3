// Whole blocks of bytes as zlib streams. Both calls answer zlib's status: 0 is good.
#pragma once
#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

[[nodiscard]] int CompressBytes(std::span<const std::byte> plain, std::vector<std::byte>& packed);

// Fails unless the stream is whole, ends with its bytes and gives exactly `size` of them. Memory is taken for
// what really comes out, so a wrong size costs nothing.
[[nodiscard]] int UncompressBytes(std::span<const std::byte> packed, std::uint64_t size,
                                  std::vector<std::byte>& plain);
