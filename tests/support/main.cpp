// The main() of every test program. Tests never touch the user's own settings, log or data: they get folders
// of their own, which are removed at the end. Windows, fonts and drawing work in all of them, out of sight.
#include <gtest/gtest.h>

#include <cstdlib>

#include "host/business/services.h"
#include "host/foundation/settings.h"
#include "host/shell/companyfile.h"
#include "host/windows/window.h"
#include "tests/support/files.h"

// Under the sanitizers: the system's font library loses some memory for fonts whose names it cannot read.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    const ScratchFolder home;
    for (const char* variable : {"XDG_CONFIG_HOME", "XDG_DATA_HOME", "XDG_CACHE_HOME"})
        setenv(variable, home.path.c_str(), 1);
    UseSettingsFile({});
    const WindowSystem windows(argc, argv, true);
    StartShell();
    StartBusiness();
    const int result = RUN_ALL_TESTS();
    CompanyFile::Close(OpenMode::Silent);
    return result;
}
