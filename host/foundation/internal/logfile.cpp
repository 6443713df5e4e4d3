#include "host/foundation/internal/logfile.h"

#include <chrono>
#include <cstdio>
#include <ctime>

#include "host/foundation/asciitexts.h"
#include "host/foundation/settings.h"

namespace logfile {
namespace {

constexpr long kGreatestSize = 5 * 1024 * 1024;

struct FileCloser {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using File = std::unique_ptr<std::FILE, FileCloser>;

std::optional<Choice> chosen;
File file;

Choice ReadChoices() {
    Choice choice;
    choice.leastLevel = UtilGetPrivateProfileInt("Log", "Level", choice.leastLevel);
    choice.metrics = UtilGetPrivateProfileInt("Log", "Metrics", 1) != 0;
    choice.toStderr = UtilGetPrivateProfileInt("Log", "ToStderr", 0) != 0;
    return choice;
}

std::string TimeNow() {
    using namespace std::chrono;
    const auto now = system_clock::now();
    const std::time_t seconds = system_clock::to_time_t(now);
    const auto milliseconds = duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count() % 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    char text[40];
    const std::size_t length = std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &local);
    std::snprintf(text + length, sizeof text - length, ".%03d", static_cast<int>(milliseconds));
    return text;
}

// Every line break becomes " | ", so that an entry stays one line.
std::string OneLine(std::string_view text) {
    std::string line;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\r' && i + 1 < text.size() && text[i + 1] == '\n') ++i;
        if (text[i] == '\r' || text[i] == '\n')
            line += " | ";
        else
            line += text[i];
    }
    return Printable(line);
}

// Opens the file when needed; a full one makes room for a new one first.
std::FILE* OpenFile() {
    if (file && std::ftell(file.get()) < kGreatestSize) return file.get();
    const Util::TString folder = GetUserFolder(UserFolder::Data);
    const auto path = Util::ToPath(folder + "halcyra.log");
    file.reset();
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    if (!error && size >= static_cast<std::uintmax_t>(kGreatestSize))
        std::filesystem::rename(path, Util::ToPath(folder + "halcyra.old.log"), error);
    file.reset(std::fopen(path.c_str(), "ab"));
    if (file) std::fseek(file.get(), 0, SEEK_END);
    return file.get();
}

}  // namespace

const Choice& Choices() {
    if (!chosen) {
        chosen = Choice{};  // what is logged while the settings are being read
        chosen = ReadChoices();
    }
    return *chosen;
}

void Forget() {
    chosen.reset();
    file.reset();
}

void Append(const Util::LogLine& line) {
    const std::string_view path = line.where.file;
    const std::string_view name = path.substr(path.rfind('/') + 1);
    const std::string entry = TimeNow() + ' ' + std::to_string(line.level) + ' ' +
                              std::to_string(line.event) + ' ' + std::string(name) + ':' +
                              std::to_string(line.where.line) + ' ' + OneLine(line.text) + '\n';
    if (std::FILE* out = OpenFile()) {
        std::fwrite(entry.data(), 1, entry.size(), out);
        std::fflush(out);
    }
    if (Choices().toStderr) std::fwrite(entry.data(), 1, entry.size(), stderr);
}

}  // namespace logfile
