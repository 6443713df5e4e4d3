#include "host/output/internal/missingletters.h"

#include <QFontDatabase>
#include <QGlyphRun>
#include <QRawFont>
#include <QTextLayout>

#include "host/foundation/qttexts.h"

namespace {

struct Script {
    QChar::Script script;
    QFontDatabase::WritingSystem named;
};
constexpr Script kScripts[] = {
    {QChar::Script_Greek, QFontDatabase::Greek},       {QChar::Script_Cyrillic, QFontDatabase::Cyrillic},
    {QChar::Script_Armenian, QFontDatabase::Armenian}, {QChar::Script_Hebrew, QFontDatabase::Hebrew},
    {QChar::Script_Arabic, QFontDatabase::Arabic},     {QChar::Script_Devanagari, QFontDatabase::Devanagari},
    {QChar::Script_Bengali, QFontDatabase::Bengali},   {QChar::Script_Gurmukhi, QFontDatabase::Gurmukhi},
    {QChar::Script_Gujarati, QFontDatabase::Gujarati}, {QChar::Script_Tamil, QFontDatabase::Tamil},
    {QChar::Script_Telugu, QFontDatabase::Telugu},     {QChar::Script_Thai, QFontDatabase::Thai},
    {QChar::Script_Georgian, QFontDatabase::Georgian}, {QChar::Script_Han, QFontDatabase::SimplifiedChinese},
    {QChar::Script_Hiragana, QFontDatabase::Japanese}, {QChar::Script_Katakana, QFontDatabase::Japanese},
    {QChar::Script_Hangul, QFontDatabase::Korean}};

Util::TString NameOf(char32_t letter) {
    if (QChar::script(letter) == QChar::Script_Han) return "Chinese or Japanese";
    const auto found = std::ranges::find(kScripts, QChar::script(letter), &Script::script);
    return found == std::end(kScripts) ? Util::FormatText("U+%04X", unsigned(letter))
                                       : FromQt(QFontDatabase::writingSystemName(found->named));
}

// For a letter that its font lacks stands glyph 0. Where no font knows the script, a stand-in without any
// tables draws glyph 1, a bar, for all of it.
bool IsMissing(const QGlyphRun& run) {
    const QList<quint32> glyphs = run.glyphIndexes();
    return glyphs.contains(0) || (glyphs.contains(1) && run.rawFont().fontTable("cmap").isEmpty());
}

// Whatever font stands in for the usual one.
bool CanBeDrawn(char32_t letter) {
    QTextLayout layout(QString::fromUcs4(&letter, 1), QFont("Arial"));
    layout.beginLayout();
    layout.createLine();
    layout.endLayout();
    return std::ranges::none_of(layout.glyphRuns(), IsMissing);
}

}  // namespace

void MissingLetters::LookFor(const Util::TString& text) {
    const auto isPlain = [](char c) { return static_cast<unsigned char>(c) < 0x80; };
    if (std::ranges::all_of(std::string_view(text), isPlain)) return;
    for (const char32_t letter : ToQt(text).toUcs4()) {
        if (QChar::isLetterOrNumber(letter) && seen.insert(letter).second && !CanBeDrawn(letter))
            scripts.insert(NameOf(letter));
    }
}

Util::TString MissingLetters::Scripts() const {
    Util::TString names;
    for (const Util::TString& name : scripts) names += (names.IsEmpty() ? "" : ", ") + name;
    return names;
}
