#include "ui/reportcenter/services.h"

#include "host/foundation/platform.h"
#include "host/foundation/settings.h"
#include "host/foundation/xml.h"
#include "host/shell/application.h"
#include "host/shell/companyfile.h"

using Util::TString;

namespace {

constexpr const char* kServiceSection = "Vorsile_Config";
constexpr std::size_t kLongestValue = 1000;

// In the order of the document. Their defaults stand in the table of the program's settings.
constexpr const char* kServiceKeys[] = {
    "CommunityVisible", "LuceneIndexVersion",          "PageSize",      "ReadOn",
    "RefreshInterval",  "UpdateDownloadCountOnServer", "WebserviceUrl", "WriteOn"};

// Answers the bytes written before the NUL.
std::size_t CopyCut(const TString& text, char* buffer, std::int64_t size) {
    if (!buffer || size <= 0) return 0;
    const TString cut = text.Mid(0, std::size_t(size - 1));
    std::copy_n(cut.c_str(), cut.Length() + 1, buffer);
    return cut.Length();
}

TString ServiceSetting(const char* key) {
    const TString file = GetStartupDir() + "Components/ReportCenter/VorsileConfig.dat";
    std::error_code error;
    const TString own = std::filesystem::exists(Util::ToPath(file), error)
                            ? UtilGetPrivateProfileString(kServiceSection, key, "", kLongestValue, file)
                            : TString();
    return own.IsEmpty() ? UtilGetPrivateProfileString(kServiceSection, key) : own;
}

}  // namespace

bool GetCurrentWZVersion(char* buffer, int size) {
    const CWZSysVersion version = GetCurrentSystemVersion();
    const TString text =
        Util::FormatText("%d.%d.%d.%d", version.major, version.minor, version.release, version.build);
    return CopyCut(text, buffer, size) > 0;
}

unsigned GetVorsileConfig(char* buffer, unsigned size) {
    CWZXMLBuilder xml;
    xml.AddAggregate("VorsileConfig");
    for (const char* key : kServiceKeys) xml.AddStringElement(key, ServiceSetting(key));
    xml.EndAggregate("VorsileConfig");
    const TString text = std::string_view(xml.Buffer().GetBufferPointer(), xml.Buffer().GetBufferSize());
    if (text.Length() < size) CopyCut(text, buffer, size);
    return unsigned(text.Length() + 1);
}

bool GetWZRDirectory(TString& folder, bool componentsFolder) {
    // Programs cannot write to the folders that all users share, so the user's own stands in for both.
    const TString base = Util::ReDirectFile::GetDirectoryFromId(0);
    if (componentsFolder) {
        folder = base + "Components/ReportCenter/ReportTemplates";
        return true;
    }
    folder = base + "Orvanta/Halcyra/ReportCenter";
    std::error_code error;
    if (!base.IsEmpty()) std::filesystem::create_directories(Util::ToPath(folder), error);
    return !base.IsEmpty() && !error;
}

bool GetUserIndustryPreference(char* buffer, int size) {
    TString industry;
    if (!CProfileManager::Create()->GetValue("Company.Industry", industry)) return false;
    CopyCut(industry, buffer, size);
    return true;
}
