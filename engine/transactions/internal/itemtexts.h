// Texts that several kinds of line items answer.
#pragma once
#include "host/foundation/stringresources.h"

namespace itemtexts {
inline constexpr int kBlock = 7200;
inline Util::TString Latest() { return GetIndStringC(HINSTANCE::Engine, kBlock, 188); }
inline Util::TString Prior() { return GetIndStringC(HINSTANCE::Engine, kBlock, 189); }
inline Util::TString Deleted() { return GetIndStringC(HINSTANCE::Engine, kBlock, 201); }
inline Util::TString Split() { return GetIndStringC(HINSTANCE::Engine, kBlock, 42); }
inline constexpr const char* kMultiple = "-MULTIPLE-";  // lines of one row that do not agree
}  // namespace itemtexts
