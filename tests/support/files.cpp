/*
 * Gives tests folders that vanish with their object, a limit on file size that stands in for a
 * full disk, and ways to read back files, command output and PDF text.
 */
#include "tests/support/files.h"

#include <sys/resource.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <utility>

static std::filesystem::path NewFolder() {
    std::string name = (std::filesystem::temp_directory_path() / "halcyra-test-XXXXXX").string();
    if (!mkdtemp(name.data())) std::abort();
    return name;
}

ScratchFolder::ScratchFolder() : path(NewFolder()) {}

ScratchFolder::~ScratchFolder() {
    // With an error code remove_all reports failure without throwing, which a destructor must not
    // do.
    std::error_code error;
    std::filesystem::remove_all(path, error);
}

static unsigned long LimitFiles(unsigned long size) {
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // Only the soft limit changes, so the destructor may raise it again without privileges.
    const unsigned long before = std::exchange(limit.rlim_cur, size);
    setrlimit(RLIMIT_FSIZE, &limit);
    return before;
}

FullDisk::FullDisk() {
    // Otherwise the signal would end the process; ignored, the write fails with an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    before_ = LimitFiles(4);
}
FullDisk::~FullDisk() { LimitFiles(before_); }

std::string Contents(std::string_view file) {
    std::ifstream in(std::string(file), std::ios::binary);
    return {std::istreambuf_iterator<char>(in), {}};
}

std::string CommandOutput(const std::string& command) {
    std::string text;
    FILE* pipe = popen(command.c_str(), "r");
    for (int c; pipe && (c = std::fgetc(pipe)) != EOF;) text += char(c);
    if (pipe) pclose(pipe);
    return text;
}

std::string TextOfPdf(const std::string& file) {
    return CommandOutput("pdftotext -layout '" + file + "' - 2>/dev/null");
}

long Occurrences(const std::string& text, const std::string& part) {
    long count = 0;
    // Steps by one character, so overlapping finds count: "aa" occurs twice in "aaa".
    for (auto at = text.find(part); at != std::string::npos; at = text.find(part, at + 1)) ++count;
    return count;
}
