#include "host/output/compression.h"

#define ZLIB_CONST
#include <zlib.h>

#include <algorithm>
#include <limits>
#include <memory>

int CompressBytes(std::span<const std::byte> plain, std::vector<std::byte>& packed) {
    uLongf size = compressBound(plain.size());
    packed.resize(size);
    const int status =
        compress2(reinterpret_cast<Bytef*>(packed.data()), &size,
                  reinterpret_cast<const Bytef*>(plain.data()), plain.size(), Z_DEFAULT_COMPRESSION);
    packed.resize(status == Z_OK ? size : 0);
    return status;
}

int UncompressBytes(std::span<const std::byte> packed, std::uint64_t size, std::vector<std::byte>& plain) {
    constexpr std::uint64_t kStep = 1 << 18;
    plain.clear();
    if (std::max<std::uint64_t>(packed.size(), size) > std::numeric_limits<uInt>::max()) return Z_BUF_ERROR;
    z_stream stream{};
    int status = inflateInit(&stream);
    if (status != Z_OK) return status;
    const std::unique_ptr<z_stream, int (*)(z_stream*)> ending(&stream, inflateEnd);
    stream.next_in = reinterpret_cast<const Bytef*>(packed.data());
    stream.avail_in = uInt(packed.size());
    while (status == Z_OK && plain.size() <= size) {
        const std::size_t done = plain.size();
        stream.avail_out =
            uInt(std::min(kStep, size + 1 - done));  // one more shows a stream that is too long
        plain.resize(done + stream.avail_out);
        stream.next_out = reinterpret_cast<Bytef*>(plain.data() + done);
        status = inflate(&stream, Z_NO_FLUSH);
        plain.resize(plain.size() - stream.avail_out);
    }
    if (status != Z_OK && status != Z_STREAM_END) return status;
    return status == Z_STREAM_END && stream.avail_in == 0 && plain.size() == size ? Z_OK : Z_BUF_ERROR;
}
