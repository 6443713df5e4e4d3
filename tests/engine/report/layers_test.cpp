// What the linker cannot see: an include of a layer above for a type or an inline function alone.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>

namespace {

// From the bottom up; a file may include its own layer and those below it.
const std::vector<std::vector<std::string_view>> kLayers = {
    {"host/"},
    {"engine/report/"},
    {"engine/axes/", "engine/transactions/", "engine/audittrail/", "engine/stock/"},
    {"engine/view/"},
    {"engine/", "ui/", "storage/", "output/", "reports/", "testsupport/"},
};

std::size_t LayerOf(std::string_view path) {
    for (std::size_t layer = 0; layer < kLayers.size(); ++layer)
        for (std::string_view folder : kLayers[layer])
            if (path.starts_with(folder)) return layer;
    return kLayers.size();  // app
}

TEST(Layers, IncludeOnlyWhatIsBelowThem) {
    const std::regex include("#include \"([^\"]+/[^\"]+)\"");
    int read = 0;
    for (const char* top : {"host", "engine", "ui", "storage", "output", "reports", "testsupport"}) {
        for (const auto& file : std::filesystem::recursive_directory_iterator(top)) {
            const std::string path = file.path().string();
            if (!path.ends_with(".h") && !path.ends_with(".cpp")) continue;
            ++read;
            std::ifstream lines(path);
            std::smatch found;
            for (std::string line; std::getline(lines, line);) {
                if (!std::regex_search(line, found, include)) continue;
                EXPECT_LE(LayerOf(found[1].str()), LayerOf(path)) << path << " includes " << found[1];
            }
        }
    }
    EXPECT_GT(read, 500);
}

}  // namespace
