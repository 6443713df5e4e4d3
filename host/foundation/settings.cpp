/*
 * Looks up settings, keeps changed ones, and derives the formats of numbers and dates from them.
 * Look asks the parsed file in current, then the table of defaults; if both have nothing, the
 * caller's fallback counts. The formats are worked out once and kept in region, so SetSetting
 * drops region, and UseSettingsFile drops both. SetSetting and MakeSettingsPrivate hold a
 * FolderLock while they read the file and write it back.
 */
#include "host/foundation/settings.h"

#include <QtCore/QStandardPaths>
#include <charconv>

#include "host/foundation/folderlock.h"
#include "host/foundation/internal/inifile.h"
#include "host/foundation/internal/logfile.h"
#include "host/foundation/internal/settingstable.h"
#include "host/foundation/status.h"

namespace {

using Util::TString;

TString namedPath;  // from the command line

// The text of a first settings file: every key as a comment, so that users find what they can change.
std::string DefaultText() {
    std::string text = "; Settings of Halcyra reports. Take the ; away from a line to change its value.\n";
    std::string_view section;
    for (const settings::Row& row : settings::Table()) {
        // A heading is written whenever the section changes, so the rows of a section must stand
        // together in the table or its heading comes twice.
        if (section != row.section) text += "\n[" + std::string(row.section) + "]\n";
        section = row.section;
        text += std::string("; ") + row.effect + "\n;" + row.key + " = " + row.value + "\n";
    }
    return text;
}

std::optional<TString> DefaultValue(std::string_view section, std::string_view key) {
    // Parsed once, at the first look-up that the settings file does not answer. Rows with an empty
    // value are left out, so that the caller's fallback can count for them.
    static const IniFile defaults = [] {
        IniFile file;
        std::string text;
        for (const settings::Row& row : settings::Table())
            if (*row.value)
                text += std::string("[") + row.section + "]\n" + row.key + " = " + row.value + "\n";
        return IniFile(text);
    }();
    return defaults.Find(section, key);
}

bool IsThere(const TString& path) {
    std::error_code unknown;
    // An error counts as "there": a file that cannot be examined must not be taken for a missing
    // one and written over.
    return std::filesystem::exists(Util::ToPath(path), unknown) || unknown;
}

IniFile ReadSettings() {
    const TString path = GetWZDataIniFileName();
    if (const auto text = ReadWholeFile(path)) return IniFile(*text);
    // Only the usual file is created. A path that was named is left alone when nothing is there,
    // and a file that exists but cannot be read is not replaced.
    if (namedPath.IsEmpty() && !IsThere(path)) WriteWholeFile(path, DefaultText());
    // Holds only headings and comments, so look-ups go on to DefaultValue.
    return IniFile(DefaultText());
}

// The settings file, read at the first look-up.
std::optional<IniFile> current;
IniFile& Current() {
    if (!current) current = ReadSettings();
    return *current;
}

std::optional<TString> Look(const char* section, const char* key, const TString& file) {
    if (!file.IsEmpty() && file != GetWZDataIniFileName()) {
        // Another file is read anew at each look-up, and the program's defaults do not count for
        // it: a missing key leads straight to the caller's fallback.
        const auto text = ReadWholeFile(file);
        return text ? IniFile(*text).Find(section, key) : std::nullopt;
    }
    if (auto value = Current().Find(section, key)) return value;
    return DefaultValue(section, key);
}

bool IsOn(const std::optional<TString>& value) {
    // A missing value is off, and so is any word that is not in the list.
    if (!value) return false;
    for (const char* on : {"1", "true", "on", "yes"})
        if (GlueCompare(*value, on) == 0) return true;
    return false;
}

char OneCharacter(const TString& text, char fallback) { return text.Length() == 1 ? text[0] : fallback; }

std::optional<RegionalFormat> region;

// Between digits, anything else would be taken for a part of the number.
bool MayStandInNumbers(const TString& text) {
    constexpr std::string_view kKnown[] = {".", ",", "'", "\u2019", "\u00a0", "\u202f"};
    return std::ranges::count(kKnown, std::string_view(text)) != 0;
}

RegionalFormat ReadRegionalFormat() {
    const auto text = [](const char* key) { return UtilGetPrivateProfileString("Format", key); };
    RegionalFormat format;
    format.decimalPoint = text("DecimalPoint");
    // The decimal point is settled first, because the group separator is judged against it.
    if (!MayStandInNumbers(format.decimalPoint)) format.decimalPoint = ".";
    format.groupSeparator = text("GroupSeparator");  // empty: no groups
    const bool isKnown = format.groupSeparator.IsEmpty() || MayStandInNumbers(format.groupSeparator);
    // The two must differ, or numbers could not be read. With "," for both, groups get "."; an
    // unknown separator beside a decimal point "." becomes ",".
    if (!isKnown || format.groupSeparator == format.decimalPoint)
        format.groupSeparator = format.decimalPoint == "," ? "." : ",";
    format.dateOrder = RegionalFormat::MonthDayYear;
    if (GlueCompare(text("DateOrder"), "DMY") == 0) format.dateOrder = RegionalFormat::DayMonthYear;
    if (GlueCompare(text("DateOrder"), "YMD") == 0) format.dateOrder = RegionalFormat::YearMonthDay;
    format.dateSeparator = OneCharacter(text("DateSeparator"), '/');
    // A number out of range goes to the nearer end: 9 becomes 6.
    format.firstDayOfWeek = std::clamp(UtilGetPrivateProfileInt("Format", "FirstDayOfWeek", 0), 0, 6);
    return format;
}

}  // namespace

TString GetWZDataIniFileName() {
    return namedPath.IsEmpty() ? GetUserFolder(UserFolder::Config) + "settings.ini" : namedPath;
}

TString UtilGetPrivateProfileString(const char* section, const char* key, const char* fallback,
                                    std::size_t maxChars, const TString& file) {
    const TString value = Look(section, key, file).value_or(fallback);
    return maxChars == Util::npos ? value : value.LeftChars(maxChars);
}

int UtilGetPrivateProfileInt(const char* section, const char* key, int fallback, const TString& file) {
    const auto value = Look(section, key, file);
    if (!value) return fallback;
    const std::string_view digits = *value;
    int number = fallback;
    // Leaves number as it is when the text does not begin with a number or the number is too
    // large. With fallback 3, "12 pt" gives 12, while "x" and "99999999999" give 3.
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}

bool SetSetting(const char* section, const char* key, const TString& value) {
    // Changed in memory first, so the value counts in this run even if writing fails below.
    Current().Set(section, key, value);
    region.reset();
    // What another program has written since this one has read the file stays.
    const TString path = GetWZDataIniFileName();
    // Held from reading to writing, so that another holder of the lock cannot change the file in
    // between and lose its change.
    const FolderLock lock(Util::ToPath(path));
    const std::optional<std::string> present = ReadWholeFile(path);
    IniFile file = present ? IniFile(*present) : Current();
    file.Set(section, key, value);
    // A file that is there but could not be read is not overwritten; that would put this program's
    // picture of it in place of its real contents.
    if ((present || !IsThere(path)) && WriteWholeFile(path, file.Text())) return true;
    Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "The settings file %s cannot be written", path);
    return false;
}

bool MakeSettingsPrivate() {
    constexpr std::string_view kFirstLine =
        "; Keep this file to yourself: it holds the passwords of scheduled PDF files as they are.\n";
    const TString path = GetWZDataIniFileName();
    const FolderLock lock(Util::ToPath(path));
    std::string text = ReadWholeFile(path).value_or(Current().Text());
    // Tested first, so that repeated calls do not pile up the same line.
    if (!text.starts_with(kFirstLine)) text.insert(0, kFirstLine);
    using std::filesystem::perms;
    std::error_code error;
    if (!WriteWholeFile(path, text)) return false;
    // Comes after the write, as the file may not exist before it. The owner's rights to read and
    // write replace all others.
    std::filesystem::permissions(Util::ToPath(path), perms::owner_read | perms::owner_write, error);
    return !error;
}

TString PresentSetting(const char* section, const char* key) {
    // Goes past current to the disk and does not ask the defaults, so a key that only the table
    // knows gives "".
    const std::optional<std::string> text = ReadWholeFile(GetWZDataIniFileName());
    return text ? IniFile(*text).Find(section, key).value_or(TString()) : TString();
}

void UseSettingsFile(const TString& path) {
    namedPath = path;
    // The new file is read at the next look-up, not here.
    current.reset();
    region.reset();
    logfile::Forget();
}

bool KillSwitchHelper::IsFeatureEnabled(const char* group, const char* key) {
    return IsOn(Look(group, key, {}));
}
bool KillSwitchHelper::IsFeatureEnabledInVXC(const char* group, const char* key) {
    return IsFeatureEnabled(group, key);
}
bool KillSwitchHelper::IsFeatureKeyExistAndEnabled(const char* group, const char* key) {
    return IsFeatureEnabled(group, key);
}
TString KillSwitchHelper::GetKeyValueFromVXC(const char* group, const char* key) {
    return UtilGetPrivateProfileString(group, key);
}

namespace FileSystem {
TString VXC::GetValue(const char* key, const char* fallback) { return GetValue2("Features", key, fallback); }
TString VXC::GetValue2(const char* group, const char* key, const char* fallback) {
    return UtilGetPrivateProfileString(group, key, fallback);
}
bool VXC::IsFeatureEnabled(const char* name, bool& answer, int, int) {
    const auto value = Look("Features", name, {});
    // Set in either case: a name that neither the file nor the defaults know gives false here and
    // false as the result.
    answer = IsOn(value);
    return value.has_value();
}
}  // namespace FileSystem

TString RegionalFormat::DatePicture() const {
    // The length is given because a single char has no NUL after it. With '.' and DayMonthYear the
    // picture is "dd.mm.yyyy".
    const TString separator(std::string_view(&dateSeparator, 1));
    const auto join = [&](const char* a, const char* b, const char* c) {
        return TString(a) + separator + b + separator + c;
    };
    if (dateOrder == DayMonthYear) return join("dd", "mm", "yyyy");
    return dateOrder == YearMonthDay ? join("yyyy", "mm", "dd") : join("mm", "dd", "yyyy");
}

const RegionalFormat& GetRegionalFormat() {
    // The reference points into region, which SetSetting and UseSettingsFile empty. Do not hold it
    // across a call of either.
    if (!region) region = ReadRegionalFormat();
    return *region;
}

TString GetUserFolder(UserFolder folder) {
    // Indexed by UserFolder, so the order must match Config, Data, Cache.
    constexpr QStandardPaths::StandardLocation kPlaces[] = {QStandardPaths::GenericConfigLocation,
                                                            QStandardPaths::GenericDataLocation,
                                                            QStandardPaths::GenericCacheLocation};
    const QString place = QStandardPaths::writableLocation(kPlaces[static_cast<int>(folder)]);
    const TString path = TString(place.toStdString()) + "/halcyra/";
    std::error_code error;
    std::filesystem::create_directories(Util::ToPath(path), error);  // who writes there notices a failure
    return path;
}
