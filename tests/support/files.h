// Reading what a test has had written.
#pragma once
#include <filesystem>
#include <string>
#include <string_view>

// A new, empty folder for the length of a test.
class ScratchFolder {
public:
    ScratchFolder();
    ~ScratchFolder();
    ScratchFolder(const ScratchFolder&) = delete;
    ScratchFolder& operator=(const ScratchFolder&) = delete;

    const std::filesystem::path path;
};

// While it lives, no file of this process can be written beyond its first bytes.
class FullDisk {
public:
    FullDisk();
    ~FullDisk();
    FullDisk(const FullDisk&) = delete;
    FullDisk& operator=(const FullDisk&) = delete;

private:
    unsigned long before_ = 0;
};

std::string Contents(std::string_view file);            // empty when there is no such file
std::string CommandOutput(const std::string& command);  // of the shell
std::string TextOfPdf(const std::string& file);         // laid out as on the pages
long Occurrences(const std::string& text, const std::string& part);
