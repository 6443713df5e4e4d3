// Without a screen the editor of a list element only says in the log that it was asked for.
#pragma once
#include <string>

#include "host/foundation/status.h"

// Collects, while it lives, the quoted names of the elements whose editor was asked for.
class EditedElements {
public:
    EditedElements() = default;
    EditedElements(const EditedElements&) = delete;
    ~EditedElements() { Util::SetLogSink(former_); }

    mutable std::string names;

private:
    Util::LogSink former_ = Util::SetLogSink([this](const Util::LogLine& line) {
        const std::string text = line.text.c_str();
        const std::size_t end = text.find(" is not edited without a screen");
        if (end != std::string::npos) names += text.substr(0, end);
    });
};
