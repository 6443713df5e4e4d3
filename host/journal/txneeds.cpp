// Which parts of a line a transaction list must read for what its reader needs.
#include "host/journal/internal/txlistdata.h"

namespace journal {
namespace {

constexpr std::uint8_t kDetails = LineReader::Details, kTexts = LineReader::Texts,
                       kHeader = LineReader::Header, kSource = LineReader::Source, kOther = LineReader::Other,
                       kTitle = LineReader::Title;

constexpr Extras kAll = Extras::All;

struct NeedRange {
    int first, last;
    std::uint8_t parts;
    Extras extras = Extras::None;  // from the tables beside the lines
};

// What the numbers do not bring. Other needs fetch nothing more; nor do costs of goods (69), which every
// transaction report asks for and few look at: they are read when they are looked at.
constexpr NeedRange kNeeds[] = {
    {4, 4, kTitle},
    {9, 9, kTexts},
    {10, 10, kDetails},
    {11, 12, kDetails},
    {13, 13, kOther},
    {15, 22, kHeader},
    {24, 24, kDetails},
    {26, 26, kTitle},
    {29, 29, kDetails | kHeader},
    {31, 32, kDetails},
    {33, 33, 0, kAll},
    {34, 35, kDetails},
    {36, 36, kHeader},
    {37, 37, 0, kAll},
    {38, 38, kDetails},
    {40, 40, 0, kAll},
    {41, 42, kDetails},
    {43, 43, 0, kAll},
    {44, 44, kDetails},
    {45, 45, kHeader},
    {46, 47, kDetails},
    {48, 49, 0, kAll},
    {50, 50, kTexts},
    {54, 54, kHeader},
    {59, 59, kOther | kSource},
    {63, 64, kDetails},
    {65, 65, kDetails | kSource},
    {67, 67, kTitle},
    {70, 74, kTitle},
    {109, 123, 0, kAll},
    {129, 130, kDetails},
    {131, 131, kDetails, Extras::Applied},
    {132, 132, kDetails},
    {145, 145, 0, kAll},
    {155, 166, kDetails},
    {167, 167, 0, kAll},
    {169, 170, kTexts},
    {193, 193, kTitle},
    {206, 206, kTitle},
    {207, 208, kHeader},
    {209, 209, kSource},
    {210, 216, kHeader},
    {217, 217, kTitle},
    {221, 221, 0, kAll},
    {224, 224, kTitle},
    {225, 225, kDetails},
    {231, 233, kTitle},
    {239, 239, kDetails},
    {242, 242, kDetails},
    {243, 244, kHeader},
    {245, 245, 0, kAll},
    {247, 247, kDetails},
    {248, 248, kHeader},
};

bool AnyIn(const FetchNeeds& needs, const NeedRange& range) {
    for (int need = range.first; need <= range.last; ++need) {
        if (needs[std::size_t(need)]) return true;
    }
    return false;
}

}  // namespace

std::uint8_t PartsOf(const FetchNeeds& needs) {
    std::uint8_t parts = 0;
    for (const NeedRange& range : kNeeds) {
        if (AnyIn(needs, range)) parts |= range.parts;
    }
    return parts;
}

Extras ExtrasOf(const FetchNeeds& needs) {
    Extras extras = Extras::None;
    for (const NeedRange& range : kNeeds) {
        if (AnyIn(needs, range)) extras = std::max(extras, range.extras);
    }
    return extras;
}

}  // namespace journal
