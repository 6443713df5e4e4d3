// What the standard reports are called.
#pragma once
#include "host/foundation/stringresources.h"
#include "host/shell/reporttype.h"

inline constexpr int kReportTitles = 3000;  // the engine's block of texts, by report type

// Empty for the types that have no title there.
inline Util::TString StandardTitleOf(rpt::Type type) {
    return GetIndStringC(HINSTANCE::Engine, kReportTitles, int(type));
}
