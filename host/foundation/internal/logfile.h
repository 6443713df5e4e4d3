// The file behind the log.
#pragma once

#include "host/foundation/status.h"

namespace logfile {

// What the settings say about the log. Read at the first line, again after Forget.
struct Choice {
    int leastLevel = Util::Ops::kInfo;
    bool metrics = true;
    bool toStderr = false;
};
const Choice& Choices();
void Forget();  // the settings file changed

// Appends one line. A file that cannot be written is no reason to fail.
void Append(const Util::LogLine& line);

}  // namespace logfile
