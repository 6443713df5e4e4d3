// The contents of a template file, read and written as a whole (docs/memorized-reports.md).
#pragma once
#include "storage/memorized/rptmem.h"

namespace memorized {

inline constexpr int kPlainVersion = 2, kSharedVersion = 34;

struct TemplateReport {
    TString name;
    Bytes image;
};

struct TemplateContents {
    int version = kPlainVersion;
    bool isGroup = false;
    TString groupName;
    std::vector<TemplateReport> reports;  // without a group exactly one
};

enum class TemplateFault { None, NotReadable, UnknownVersion };
// Every size has been checked, and every image has its header; the tags have not been looked at.
[[nodiscard]] TemplateFault ReadTemplateFile(const TString& path, TemplateContents& contents);
// False: what was there before is as it was.
[[nodiscard]] bool WriteTemplateFile(const TString& path, const TemplateContents& contents);

}  // namespace memorized
