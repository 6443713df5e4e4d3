#include "host/journal/src/txlistdata.h"

namespace journal {
namespace {

constexpr std::uint8_t kDetails = LineReader::Details, kTexts = LineReader::Texts,
                       kHeader = LineReader::Header;

struct NeedRange {
    int first, last;
    std::uint8_t parts;
    bool extras = false;  // from the tables beside the lines
};

// What the numbers do not bring. Other needs fetch nothing more; nor do costs of goods (69), which every
// transaction report asks for and few look at: they are read when they are looked at.
constexpr NeedRange kNeeds[] = {
    {2, 2, kHeader, true},  // with the transaction's custom fields
    {4, 4, kHeader},       {9, 9, kTexts},
    {10, 10, kDetails},    {11, 13, kDetails},
    {15, 22, kHeader},     {24, 24, kDetails},
    {26, 26, kHeader},     {29, 29, kDetails | kHeader},
    {31, 32, kDetails},    {33, 33, 0, true},
    {34, 35, kDetails},    {36, 36, kHeader},
    {37, 37, 0, true},     {38, 38, kDetails},
    {40, 40, 0, true},     {41, 42, kDetails},
    {43, 43, 0, true},     {44, 44, kDetails},
    {45, 45, kHeader},     {46, 47, kDetails},
    {48, 49, 0, true},     {50, 50, kTexts},
    {54, 54, kHeader},     {59, 59, kHeader},
    {63, 65, kDetails},    {67, 67, kHeader},
    {70, 74, kHeader},     {109, 123, 0, true},
    {129, 130, kDetails},  {131, 131, kDetails, true},
    {132, 132, kDetails},  {145, 145, 0, true},
    {155, 166, kDetails},  {167, 167, 0, true},
    {169, 170, kTexts},    {193, 193, kHeader},
    {206, 217, kHeader},   {221, 221, 0, true},
    {224, 224, kHeader},   {225, 225, kDetails},
    {231, 233, kHeader},   {239, 239, kDetails},
    {242, 242, kDetails},  {243, 244, kHeader},
    {245, 245, 0, true},   {247, 247, kDetails},
    {248, 248, kHeader},
};

template <class Test>
bool AnyIn(const FetchNeeds& needs, const NeedRange& range, Test test) {
    for (int need = range.first; need <= range.last; ++need) {
        if (needs[std::size_t(need)] && test(range)) return true;
    }
    return false;
}

}  // namespace

std::uint8_t PartsOf(const FetchNeeds& needs) {
    std::uint8_t parts = 0;
    for (const NeedRange& range : kNeeds) {
        if (AnyIn(needs, range, [](const NeedRange&) { return true; })) parts |= range.parts;
    }
    return parts;
}

bool NeedsExtras(const FetchNeeds& needs) {
    return std::any_of(std::begin(kNeeds), std::end(kNeeds), [&](const NeedRange& range) {
        return AnyIn(needs, range, [](const NeedRange& found) { return found.extras; });
    });
}

}  // namespace journal
