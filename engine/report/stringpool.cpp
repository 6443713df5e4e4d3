/*
 * Keeps each text in its own heap allocation, so growth of the vector moves the owners but not the
 * texts whose pointers callers hold.
 */
#include "engine/report/stringpool.h"

#include "host/foundation/stringresources.h"

namespace {
constexpr int kAxisTitles = 9450;
}

CReportStrings::CReportStrings(int reserve) {
    if (reserve > 0) strings_.reserve(std::size_t(reserve));
}

CReportStrings::CReportStrings(const CReportStrings& other) { *this = other; }

CReportStrings& CReportStrings::operator=(const CReportStrings& other) {
    // Without this test, assigning a pool to itself would clear its texts before copying them.
    if (this == &other) return *this;
    Clear();
    for (const auto& text : other.strings_) AddString(*text);
    return *this;
}

TString* CReportStrings::AddString(const TString& text) {
    return strings_.emplace_back(std::make_unique<TString>(text)).get();
}

TString* CReportStrings::LoadStringA(int id) {
    return AddString(GetIndStringC(HINSTANCE::Engine, kAxisTitles, id));
}

void CReportStrings::Clear() { strings_.clear(); }
