// The box that is shown while a report is made.
#pragma once
#include "host/foundation/progress.h"

struct MakingReport : Working {
    explicit MakingReport(std::uint32_t steps = 0, int options = kProgressCancel)
        : Working(HINSTANCE::Engine, steps, texts::kProgress, kBuildingReport, options) {}

private:
    static constexpr int kBuildingReport = 7;
};
