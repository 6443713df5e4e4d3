#include "host/output/internal/packedtext.h"

PackedText::PackedText(std::size_t expectedBytes) {
    packed.reserve(expectedBytes);
    isWhole = deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, MAX_MEM_LEVEL,
                           Z_DEFAULT_STRATEGY) == Z_OK;
}

PackedText::~PackedText() { deflateEnd(&stream); }

std::FILE* PackedText::Open() {
    cookie_io_functions_t calls{};
    calls.write = [](void* self, const char* bytes, std::size_t count) -> ssize_t {
        return static_cast<PackedText*>(self)->Add(bytes, count, Z_NO_FLUSH) ? ssize_t(count) : 0;
    };
    return fopencookie(this, "w", calls);
}

bool PackedText::Add(const char* bytes, std::size_t count, int flush) {
    if (!isWhole) return false;
    char piece[16 * 1024];
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes));
    stream.avail_in = uInt(count);
    try {
        do {
            stream.next_out = reinterpret_cast<Bytef*>(piece);
            stream.avail_out = sizeof piece;
            deflate(&stream, flush);
            packed.append(piece, sizeof piece - stream.avail_out);
        } while (stream.avail_out == 0);
    } catch (const std::bad_alloc&) {  // the caller is written in C
        isWhole = false;
        return false;
    }
    checksum = std::uint32_t(crc32(checksum, reinterpret_cast<const Bytef*>(bytes), uInt(count)));
    size += count;
    return true;
}

bool PackedText::End() { return Add("", 0, Z_FULL_FLUSH); }
