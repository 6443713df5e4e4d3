#include "host/shell/application.h"

#include <QtCore/QCoreApplication>
#include <QtCore/QTemporaryDir>

#include "host/foundation/settings.h"
#include "host/journal/companydb.h"
#include "host/lists/elements.h"
#include "host/windows/controls.h"
#include "host/windows/window.h"

namespace {

using Util::TString;

constexpr CWZSysVersion kVersion{1, 0, 0, 1};

bool serverMode = false;

TString CurrencySymbol() {
    constexpr std::array<std::pair<const char*, const char*>, 8> kSymbols{{{"", "$"},
                                                                           {"USD", "$"},
                                                                           {"CAD", "$"},
                                                                           {"AUD", "$"},
                                                                           {"EUR", "€"},
                                                                           {"GBP", "£"},
                                                                           {"JPY", "¥"},
                                                                           {"CNY", "¥"}}};
    const TString code = DBMgr::DBManager::GetActiveFileMgr() ? CCurrency::GetHome().GetCode() : TString();
    for (const auto& [known, symbol] : kSymbols)
        if (code == known) return symbol;
    return code;
}

}  // namespace

EngineProcedures& Engine() {
    static EngineProcedures procedures;
    return procedures;
}

bool IsSDKClient() { return IsHeadless(); }

void SetServerMode(bool on) { serverMode = on; }
bool IsServerMode() { return serverMode; }

bool MultiInstanceSupport::IsMIMode() { return false; }
bool MultiInstanceSupport::IsMyInstanceRestricted() { return false; }
void DisplayBIOTM() {}
void InProductMessage(const char*, const char*) {}

const SystemMetricsTag* WZGetSystemMetrics() {
    static SystemMetricsTag metrics;
    const RegionalFormat& region = GetRegionalFormat();
    metrics.scrollBarWidth = metrics.scrollBarHeight = ScrollBarThickness();
    metrics.decimalPoint = region.decimalPoint;
    metrics.thousandsSeparator = region.groupSeparator;
    metrics.currencySymbol = CurrencySymbol();
    metrics.combinedGraphs = UtilGetPrivateProfileInt("Appearance", "CombinedGraphs", 1) != 0;
    return &metrics;
}

CWZSysVersion GetCurrentSystemVersion() { return kVersion; }

TString GetStartupDir() { return TString(QCoreApplication::applicationDirPath().toStdString()) + "/"; }

TString WZDir_GetTempPath() {
    static std::optional<QTemporaryDir> folder;
    std::error_code error;  // many systems clear away what has lain there for some days
    if (!folder || !std::filesystem::exists(Util::ToPath(folder->path().toStdString()), error))
        folder.emplace();
    return folder->isValid() ? TString(folder->path().toStdString()) + "/" : TString();
}

TString CExternalFiles::GetDirectory(bool create) {
    const DBMgr::DBManager* file = DBMgr::DBManager::GetActiveFileMgr();
    if (!file) return {};
    std::filesystem::path folder = Util::ToPath(file->GetPath()).replace_extension();
    folder += " files/";
    std::error_code error;
    if (create) std::filesystem::create_directories(folder, error);
    return error ? TString() : TString(folder.string());
}
