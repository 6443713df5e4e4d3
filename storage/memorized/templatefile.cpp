#include "storage/memorized/internal/templatefile.h"

#include "host/journal/companydb.h"
#include "storage/memorized/internal/memorizing.h"
#include "storage/memorized/internal/tags.h"

using namespace memorized;
using DBMgr::IDBManager;

namespace {

constexpr std::uint32_t kSignature = 0x20010509;
constexpr std::int16_t kSingleReport = -1;  // in place of a group's count

struct FileHeader {
    std::array<std::byte, 20> bytes{};

    std::uint32_t Word(std::size_t index) const {
        SerializedRecordBuffer fields(bytes);
        std::uint32_t word = 0;
        fields.Skip(4 * index);
        fields >> word;
        return word;
    }
    int Version() const { return int(Word(0) >> 16); }
    bool IsSigned() const { return Word(1) == kSignature; }
    void SetVersion(int version) {
        SerializedRecordBuffer fields;
        fields << (std::uint32_t(version) << 16) << kSignature;
        std::ranges::copy(fields.Bytes(), bytes.begin());
    }
};

// Null: it is a template. Else what is wrong, in the words of the log.
const char* OpenSigned(IDBManager& file, const TString& path, bool write, FileHeader& header) {
    if (file.OpenFile(path, write) != 0) return "failed to open wzr file";
    if (file.ReadHeader(header.bytes) != 0) return "failed to get header info from wzr file";
    return header.IsSigned() ? nullptr : "wrong signature in the wzr file";
}

void LogVersionCall(const char* call, const TString& text) {
    Util::Ops::Log(Util::Ops::kMetrics, Util::Ops::kMetricsEvent, "%s: %s", call, text);
}

// Record 0 and the record before each report: a count or size, and a name.
struct Label {
    std::uint16_t number = 0;
    TString name;
};

[[nodiscard]] bool WriteLabel(IDBManager& file, std::uint32_t record, const Label& label) {
    SerializedRecordBuffer fields;
    fields << label.number;
    fields.WriteFixed(label.name, std::min(label.name.Length(), kLongestName) + 1);
    return DBRecord(&file, kRecordTable, record).Write(fields.Bytes()) == kRecordDone;
}

std::optional<Label> ReadLabel(IDBManager& file, std::uint32_t record) {
    std::vector<std::byte> bytes;
    if (DBRecord(&file, kRecordTable, record).Read(bytes) != kRecordDone) return std::nullopt;
    SerializedRecordBuffer fields(bytes);
    Label label;
    fields >> label.number;
    label.name = fields.ReadFixed(fields.Remaining()).Mid(0, kLongestName);
    return fields.Good() ? std::optional(label) : std::nullopt;
}

// Reports are numbered from 1.
std::optional<TemplateReport> ReadReport(IDBManager& file, std::uint32_t number) {
    const std::optional<Label> label = ReadLabel(file, 2 * number - 1);
    if (!label || label->number < kMemRptHeaderSize + kTagHeaderSize || label->number > kMemRptMostBytes)
        return std::nullopt;
    std::vector<std::byte> bytes;
    if (DBRecord(&file, kRecordTable, 2 * number).Read(bytes) != kRecordDone || bytes.size() != label->number)
        return std::nullopt;
    return TemplateReport{label->name, {ViewOf(bytes).begin(), ViewOf(bytes).end()}};
}

[[nodiscard]] bool WriteReport(IDBManager& file, std::uint32_t number, const TemplateReport& report) {
    return WriteLabel(file, 2 * number - 1, {std::uint16_t(report.image.size()), report.name}) &&
           DBRecord(&file, kRecordTable, 2 * number).Write(std::as_bytes(ByteView(report.image))) ==
               kRecordDone;
}

}  // namespace

TemplateFault memorized::ReadTemplateFile(const TString& path, TemplateContents& contents) {
    IDBManager file;
    FileHeader header;
    if (OpenSigned(file, path, false, header)) return TemplateFault::NotReadable;
    // Version 1 has list entries in a form that no company file of this program has.
    contents.version = header.Version();
    if (contents.version < kPlainVersion || contents.version > kSharedVersion)
        return TemplateFault::UnknownVersion;

    const std::optional<Label> first = ReadLabel(file, 0);
    if (!first || std::int16_t(first->number) < kSingleReport) return TemplateFault::NotReadable;
    contents.isGroup = std::int16_t(first->number) != kSingleReport;
    contents.groupName = first->name;
    const std::uint32_t count = contents.isGroup ? first->number : 1;
    for (std::uint32_t number = 1; number <= count; ++number) {
        std::optional<TemplateReport> report = ReadReport(file, number);
        if (!report) return TemplateFault::NotReadable;
        contents.reports.push_back(std::move(*report));
    }
    return TemplateFault::None;
}

bool memorized::WriteTemplateFile(const TString& path, const TemplateContents& contents) {
    IDBManager file;
    const auto count = contents.isGroup ? std::int16_t(contents.reports.size()) : kSingleReport;
    if (file.CreateFile(path) != 0 || !WriteLabel(file, 0, {std::uint16_t(count), contents.groupName}))
        return false;
    std::uint32_t number = 0;
    for (const TemplateReport& report : contents.reports) {
        if (!WriteReport(file, ++number, report)) return false;
    }
    FileHeader header;
    header.SetVersion(contents.version);
    return file.WriteHeader(header.bytes) == 0 && file.Commit() == 0;
}

bool IsValidWZRFile(const TString& path) {
    IDBManager file;
    FileHeader header;
    return OpenSigned(file, path, false, header) == nullptr;
}

int GetVersionInWZRFile(const TString& path) {
    IDBManager file;
    FileHeader header;
    const char* fault = OpenSigned(file, path, false, header);
    if (fault) LogVersionCall("getversioninwzrfile", fault);
    return fault ? 0 : header.Version();
}

bool UpdateVersionInWZRFile(const TString& path) {
    constexpr const char* kCall = "updateversioninwzrfile";
    IDBManager file;
    FileHeader header;
    if (const char* fault = OpenSigned(file, path, true, header)) {
        LogVersionCall(kCall, fault);
        return false;
    }
    if (header.Version() >= kSharedVersion) {
        LogVersionCall(kCall, "some problem with the version, please check the file " + path);
        return true;
    }
    header.SetVersion(kSharedVersion);
    return file.WriteHeader(header.bytes) == 0 && file.Commit() == 0;
}
