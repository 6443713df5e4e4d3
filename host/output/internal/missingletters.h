// Letters that no font of this machine has. They come out as boxes or bars, and nobody may look at a file
// that is mailed or written by schedule.
#pragma once
#include "host/foundation/texts.h"

class MissingLetters {
public:
    void LookFor(const Util::TString& text);

    // "Arabic, Devanagari"; empty: all could be drawn.
    Util::TString Scripts() const;

private:
    std::set<char32_t> seen;
    std::set<Util::TString> scripts;
};
