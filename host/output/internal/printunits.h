// Lengths of a print job. Callers count in units of 1/36000 inch; pages are drawn in dots of 1/1200 inch
// whatever the device, so that paper, preview and PDF break lines alike.
#pragma once
#include <cstdint>

inline constexpr int kUnitsPerInch = 36000, kDotsPerInch = 1200;
inline constexpr int kUnitsPerDot = kUnitsPerInch / kDotsPerInch;

inline double Dots(std::int64_t units) { return double(units) / kUnitsPerDot; }
