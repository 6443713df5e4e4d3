// A long text that is packed while it is written, in the way of zip files.
//
// The spreadsheet library would keep the rows of a sheet in a temporary file until the end, and copy and pack
// them then in one go that cannot be cancelled. It gets the stream of a PackedText instead.
#pragma once
#include <zlib.h>

#include <cstdio>

#include "host/foundation/texts.h"

class PackedText {
public:
    // `expectedBytes`, packed: what outgrows them is copied, and takes twice the memory for a moment.
    explicit PackedText(std::size_t expectedBytes = 0);
    ~PackedText();
    PackedText(const PackedText&) = delete;
    PackedText& operator=(const PackedText&) = delete;

    // A stream for writing, null when there is none. Its owner closes it, while this object still lives.
    std::FILE* Open();

    // False: something was lost for want of memory. Nothing may be written any more.
    [[nodiscard]] bool End();

    // After End: complete blocks, behind which others may follow.
    std::string& Packed() { return packed; }
    std::uint32_t Checksum() const { return checksum; }
    std::uint64_t Size() const { return size; }  // unpacked

private:
    bool Add(const char* bytes, std::size_t count, int flush);
    z_stream stream{};
    std::string packed;
    std::uint32_t checksum = 0;
    std::uint64_t size = 0;
    bool isWhole = false;
};
