#include "host/output/internal/zippackage.h"

#include <zlib.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

constexpr std::uint32_t kLocalHeader = 0x04034b50, kDirectoryEntry = 0x02014b50, kDirectoryEnd = 0x06054b50;
constexpr std::size_t kLocalSize = 30, kEntrySize = 46, kEndSize = 22;
constexpr std::uint16_t kStored = 0, kDeflated = 8, kEncrypted = 1, kUtf8Names = 1 << 11;
constexpr std::uint16_t kFirstDay = 1 << 5 | 1;  // 1 January 1980

// Little-endian numbers at a place of the file; 0 outside of it.
class Reader {
public:
    explicit Reader(std::string_view itsBytes) : bytes(itsBytes) {}
    std::uint32_t Number(std::size_t at, int size) const {
        std::uint32_t number = 0;
        for (int i = size - 1; i >= 0 && at + std::size_t(size) <= bytes.size(); --i) {
            number = number << 8 | static_cast<unsigned char>(bytes[at + std::size_t(i)]);
        }
        return number;
    }
    std::uint16_t Short(std::size_t at) const { return std::uint16_t(Number(at, 2)); }
    std::uint32_t Long(std::size_t at) const { return Number(at, 4); }
    std::optional<std::string> Text(std::size_t at, std::size_t size) const {
        if (at > bytes.size() || size > bytes.size() - at) return std::nullopt;
        return std::string(bytes.substr(at, size));
    }

private:
    std::string_view bytes;
};

void Append(std::string& bytes, std::uint32_t number, int size) {
    for (int i = 0; i < size; ++i) bytes += char(number >> (8 * i) & 0xFF);
}

// Unpacks a part that may be too large to be held whole.
template <class Take>
void ForEachPiece(const std::string& packed, Take take) {
    std::string piece(64 * 1024, '\0');
    z_stream stream{};
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) return;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = uInt(packed.size());
    for (int result = Z_OK; result == Z_OK;) {
        stream.next_out = reinterpret_cast<Bytef*>(piece.data());
        stream.avail_out = uInt(piece.size());
        result = inflate(&stream, Z_NO_FLUSH);
        take(std::string_view(piece).substr(0, piece.size() - stream.avail_out));
    }
    inflateEnd(&stream);
}

std::pair<std::string, std::string> EndsOf(const std::string& packed) {
    constexpr std::size_t kEnd = 256;
    std::string head, tail;
    ForEachPiece(packed, [&](std::string_view piece) {
        tail += piece;
        if (head.empty()) head = tail.substr(0, kEnd);
        if (tail.size() > kEnd) tail.erase(0, tail.size() - kEnd);
    });
    return {head, tail};
}

std::optional<std::string> Inflate(const std::string& packed, std::uint32_t size) {
    constexpr std::uint32_t kLargest = 1u << 30;  // a part that claims more is not believed
    if (size > kLargest) return std::nullopt;
    std::string content(size, '\0');
    z_stream stream{};
    if (inflateInit2(&stream, -MAX_WBITS) != Z_OK) return std::nullopt;
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
    stream.avail_in = uInt(packed.size());
    stream.next_out = reinterpret_cast<Bytef*>(content.data());
    stream.avail_out = uInt(size);
    const int answer = inflate(&stream, Z_FINISH);
    const bool whole = answer == Z_STREAM_END && stream.total_out == size;
    inflateEnd(&stream);
    return whole ? std::optional(std::move(content)) : std::nullopt;
}

// Unless `flush` is Z_FINISH, further blocks may follow.
std::string Deflate(const std::string& content, int flush) {
    constexpr std::size_t kFlushMark = 16;
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, MAX_MEM_LEVEL, Z_DEFAULT_STRATEGY);
    std::string packed(deflateBound(&stream, content.size()) + kFlushMark, '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(content.data()));
    stream.avail_in = uInt(content.size());
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, flush);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::uint32_t Checksum(const std::string& content) {
    return std::uint32_t(crc32(0, reinterpret_cast<const Bytef*>(content.data()), uInt(content.size())));
}

}  // namespace

bool ZipPackage::Read(const Util::TString& path) {
    parts.clear();
    std::error_code error;
    if (!std::filesystem::is_regular_file(Util::ToPath(path), error)) return false;  // a pipe has no end
    std::stringstream whole;
    whole << std::ifstream(Util::ToPath(path), std::ios::binary).rdbuf();
    const std::string bytes = whole.str();
    const Reader file(bytes);
    const std::string endMark = {'P', 'K', 5, 6};
    const std::size_t end = bytes.rfind(endMark);
    if (end == std::string::npos || end + kEndSize > bytes.size()) return false;

    std::size_t entry = file.Long(end + 16), taken = 0;
    for (int left = file.Short(end + 10); left > 0; --left) {
        if (file.Long(entry) != kDirectoryEntry || (file.Short(entry + 8) & kEncrypted)) return false;
        Part part;
        part.method = file.Short(entry + 10);
        part.time = file.Short(entry + 12);
        part.date = file.Short(entry + 14);
        part.crc = file.Long(entry + 16);
        part.size = file.Long(entry + 24);
        const std::size_t nameSize = file.Short(entry + 28), local = file.Long(entry + 42);
        const std::optional<std::string> name = file.Text(entry + kEntrySize, nameSize);
        const std::size_t data = local + kLocalSize + file.Short(local + 26) + file.Short(local + 28);
        std::optional<std::string> packed = file.Text(data, file.Long(entry + 20));
        if (!name || !packed || file.Long(local) != kLocalHeader) return false;
        taken += packed->size();
        if (taken > bytes.size()) return false;  // many parts in one place would not fit into the memory
        part.name = *name;
        part.packed = std::move(*packed);
        parts.push_back(std::move(part));
        entry += kEntrySize + nameSize + file.Short(entry + 30) + file.Short(entry + 32);
    }
    return !parts.empty();
}

const ZipPackage::Part* ZipPackage::Find(const std::string& name) const {
    const auto found = std::ranges::find(parts, name, &Part::name);
    return found == parts.end() ? nullptr : &*found;
}

std::optional<std::string> ZipPackage::Content(const std::string& name) const {
    const Part* part = Find(name);
    if (!part) return std::nullopt;
    const std::optional<std::string> content = part->method == kStored     ? std::optional(part->packed)
                                               : part->method == kDeflated ? Inflate(part->packed, part->size)
                                                                           : std::nullopt;
    return content && Checksum(*content) == part->crc ? content : std::nullopt;
}

bool ZipPackage::LoadXml(const std::string& name, Util::XmlDocument& document) const {
    constexpr std::uint32_t kLargest = 16u << 20;
    const Part* part = Find(name);
    const std::optional<std::string> content = part && part->size <= kLargest ? Content(name) : std::nullopt;
    return content && document.LoadXml(*content);
}

bool ZipPackage::HoldsWholeXml() const {
    return std::ranges::all_of(parts, [](const Part& part) {
        const auto [head, tail] =
            part.method == kDeflated ? EndsOf(part.packed) : std::pair(part.packed, part.packed);
        const std::size_t start = head.find('<', 1) + 1;  // behind the declaration
        const std::string root = head.substr(start, head.find_first_of(" >", start) - start);
        return start != 0 && tail.find("</" + root + ">") != std::string::npos;
    });
}

bool ZipPackage::Insert(const std::string& name, std::string_view mark, PackedText& text) {
    const std::optional<std::string> content = Content(name);
    const std::size_t at = content ? content->find(mark) : std::string::npos;
    if (at == std::string::npos) return false;
    const std::string head = content->substr(0, at + mark.size()), tail = content->substr(head.size());
    const std::uint64_t size = content->size() + text.Size();
    if (size > std::numeric_limits<std::uint32_t>::max()) return false;
    Part& part = parts[std::size_t(Find(name) - parts.data())];
    part.method = kDeflated;
    part.crc = std::uint32_t(crc32_combine(Checksum(head), text.Checksum(), z_off_t(text.Size())));
    part.crc = std::uint32_t(crc32_combine(part.crc, Checksum(tail), z_off_t(tail.size())));
    part.size = std::uint32_t(size);
    part.packed = std::move(text.Packed());
    part.packed.insert(0, Deflate(head, Z_FULL_FLUSH));
    part.packed += Deflate(tail, Z_FINISH);
    return true;
}

void ZipPackage::Put(const std::string& name, const std::string& content) {
    Part part;
    part.name = name;
    part.method = kDeflated;
    part.date = kFirstDay;
    part.crc = Checksum(content);
    part.size = std::uint32_t(content.size());
    part.packed = Deflate(content, Z_FINISH);
    const Part* known = Find(name);
    if (known) {
        parts[std::size_t(known - parts.data())] = std::move(part);
    } else {
        parts.push_back(std::move(part));
    }
}

void ZipPackage::Remove(const std::string& name) {
    std::erase_if(parts, [&](const Part& part) { return part.name == name; });
}

bool ZipPackage::Write(OutputFile::Writer& file) const {
    std::string directory;
    std::uint32_t offset = 0;
    for (const Part& part : parts) {
        std::string common;  // what the part's own header and the directory tell alike
        Append(common, 20, 2);
        Append(common, kUtf8Names, 2);
        Append(common, part.method, 2);
        Append(common, part.time, 2);
        Append(common, part.date, 2);
        Append(common, part.crc, 4);
        Append(common, std::uint32_t(part.packed.size()), 4);
        Append(common, part.size, 4);
        Append(common, std::uint32_t(part.name.size()), 2);
        Append(common, 0, 2);

        std::string local;
        Append(local, kLocalHeader, 4);
        local += common + part.name;
        if (!file.Write(local) || !file.Write(part.packed)) return false;

        Append(directory, kDirectoryEntry, 4);
        Append(directory, 20, 2);
        directory += common;
        Append(directory, 0, 2);  // comment
        Append(directory, 0, 4);  // disk and kind of content
        Append(directory, 0, 4);
        Append(directory, offset, 4);
        directory += part.name;
        offset += std::uint32_t(local.size() + part.packed.size());
    }
    std::string end;
    Append(end, kDirectoryEnd, 4);
    Append(end, 0, 4);
    Append(end, std::uint32_t(parts.size()), 2);
    Append(end, std::uint32_t(parts.size()), 2);
    Append(end, std::uint32_t(directory.size()), 4);
    Append(end, offset, 4);
    Append(end, 0, 2);
    return file.Write(directory) && file.Write(end);
}
