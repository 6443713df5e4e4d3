// Web pages of the app shell's plug-ins, each in a window inside the main frame.
//
// The page itself is the work of the entry "LaunchBrowserMDI". Here the window is found again or made and
// placed, and the page is asked before it closes.
#pragma once
#include "host/foundation/status.h"
#include "host/windows/types.h"

// Answers of LaunchBrowserAsMDI when a value is missing.
inline constexpr HRESULT kBrowserUrlMissing = HRESULT(0x80042710);
inline constexpr HRESULT kBrowserTitleMissing = HRESULT(0x80042711);
inline constexpr HRESULT kBrowserMinWidthMissing = HRESULT(0x80042712);
inline constexpr HRESULT kBrowserMinHeightMissing = HRESULT(0x80042713);
inline constexpr HRESULT kBrowserInstanceIdMissing = HRESULT(0x80042714);
inline constexpr HRESULT kBrowserPluginIdMissing = HRESULT(0x80042715);

// `parameters` is a JSON object. It must have BrowserInstanceId, WindowTitle, PluginId, MinWidth, MinHeight
// and Url, and may have XOffset, YOffset, Width, Height, Center, BrowserSize, BringMDIWindowToTop and
// UniqueUrlSupported. S_OK: a window was made or brought forward. E_FAIL: no JSON, or nobody builds the page.
[[nodiscard]] HRESULT LaunchBrowserAsMDI(std::string parameters);

// Asks the page, and the user when the page has unsaved changes. False: the window stays.
bool CanCloseBrowserWindow(std::string browserInstanceId);

// A page's answer to that question: may it close, and what to ask the user otherwise.
std::pair<bool, std::string> ParseCanCloseJson(const std::string& answer);
bool DisplayMessageAndGetCanClose(const std::string& message);

// The window closes: later launches do not find it.
void ForgetBrowserWindow(const std::string& pluginId, HWND window, const std::string& uniqueUrl);
