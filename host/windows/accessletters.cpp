#include "host/windows/internal/accessletters.h"

#include <set>

namespace {

constexpr QChar kMark = u'&';

// Place of the mark, -1 when there is none. "&&" is the sign itself.
qsizetype MarkIn(const QString& text) {
    for (qsizetype i = 0; i + 1 < text.size(); ++i) {
        if (text[i] != kMark) continue;
        if (text[i + 1] != kMark) return i;
        ++i;
    }
    return -1;
}

qsizetype FreeLetterIn(const QString& text, const std::set<QChar>& taken) {
    for (const bool onlyFirst : {true, false}) {
        for (qsizetype i = 0; i < text.size(); ++i) {
            const bool isFirst = i == 0 || !text[i - 1].isLetterOrNumber();
            if (text[i].isLetter() && (isFirst || !onlyFirst) && !taken.contains(text[i].toUpper())) return i;
        }
    }
    return -1;
}

}  // namespace

void GiveAccessLetters(std::vector<QString>& texts) {
    std::set<QChar> taken;
    std::vector<QString*> without;
    for (QString& text : texts) {
        const qsizetype mark = MarkIn(text);
        if (mark >= 0 && taken.insert(text[mark + 1].toUpper()).second) continue;
        if (mark >= 0) text.remove(mark, 1);
        without.push_back(&text);
    }
    for (QString* text : without) {
        const qsizetype letter = FreeLetterIn(*text, taken);
        if (letter < 0) continue;
        taken.insert((*text)[letter].toUpper());
        text->insert(letter, kMark);
    }
}
