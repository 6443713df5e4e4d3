#include "host/output/usagelog.h"

#include <filesystem>
#include <fstream>

#include "host/foundation/callbacks.h"
#include "host/foundation/dates.h"
#include "host/foundation/settings.h"
#include "host/output/internal/services.h"
#include "host/windows/window.h"

namespace {

constexpr std::uintmax_t kLargestLog = 1'000'000;  // bytes; then a new one begins and the last is kept

// A line of the log holds one record: line breaks in its text become blanks.
void WriteLine(const Util::TString& text) {
    const std::filesystem::path folder = Util::ToPath(GetUserFolder(UserFolder::Data));
    const std::filesystem::path file = folder / "usage.log";
    std::error_code error;
    if (const std::uintmax_t size = std::filesystem::file_size(file, error); !error && size >= kLargestLog) {
        std::filesystem::rename(file, folder / "usage.old.log", error);
    }
    std::ofstream log(file, std::ios::app);
    log << DateAndTimeToString(GetWZSystemTime(), 2).c_str() << ' ' << ConvertCRLFToSpaces(text).c_str()
        << '\n';
}

class FileLogger : public UsageLogger {
public:
    void LogTrackingPair(TrackingPair operation, std::uint32_t first, std::uint32_t second) override {
        WriteLine(Util::FormatText("pair %u %u %u", std::uint32_t(operation), first, second));
    }
    void LogTrackingEvent(std::uint32_t eventId, const Util::TString& text) override {
        WriteLine(Util::FormatText("event %u %s", eventId, text));
    }
};

class Tracking : public Tracking_FunctionsInterface {
public:
    UsageLogger* TrackingGetUsageLogger() override {
        return UtilGetPrivateProfileInt("UsageLog", "On", 0) == 1 ? &logger : nullptr;
    }

private:
    FileLogger logger;
};

}  // namespace

std::shared_ptr<Tracking_FunctionsInterface> MakeTracking() { return std::make_shared<Tracking>(); }

void LogUserAction::Form(HWND window, std::int32_t kind, const char* title) {
    if (UtilGetPrivateProfileInt("UsageLog", "On", 0) != 1) return;
    WriteLine(Util::FormatText("window %d %s", kind, title ? Util::TString(title) : WMGetTitle(window)));
}
