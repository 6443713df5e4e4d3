// Fonts: from the record that reports store to a face of this system.
#include <QApplication>
#include <QFontDatabase>
#include <QFontMetrics>

#include "host/windows/drawing.h"
#include "host/windows/internal/fontaccess.h"
#include "host/windows/qtbridge.h"
#include "host/windows/window.h"

namespace {

// The face itself when it is installed; else one with the same widths as the usual office faces.
QString InstalledFace(const Util::TString& wanted) {
    static std::map<Util::TString, QString> known;
    const auto found = known.find(wanted);
    if (found != known.end()) return found->second;
    const QString face = QString::fromUtf8(wanted.c_str());
    const QString standIn = "Liberation Sans";
    const QString answer = !wanted.IsEmpty() && QFontDatabase::hasFamily(face) ? face
                           : QFontDatabase::hasFamily(standIn)                 ? standIn
                                                               : QApplication::font().family();
    return known.emplace(wanted, answer).first->second;
}

// The largest em size whose lines are not higher than wanted.
int EmOfLineHeight(QFont font, int lineHeight) {
    for (int em = std::max(lineHeight, 1); em > 1; --em) {
        font.setPixelSize(em);
        const QFontMetrics metrics(font);
        if (metrics.ascent() + metrics.descent() <= lineHeight) return em;
    }
    return 1;
}

LOGFONTA InterfaceFont(int weight) {
    constexpr int kPoints = 9;
    const int points = QApplication::font().pointSize();
    LOGFONTA font;
    font.lfHeight = -(points > 0 ? points : kPoints);
    font.lfWeight = weight;
    font.lfFaceName = Util::TString(QApplication::font().family().toStdString());
    return font;
}

}  // namespace

const LOGFONTA* FontAccess::Record(const HFONT& font) { return font.record.get(); }

HFONT FontAccess::Make(const LOGFONTA& record) {
    HFONT font;
    font.record = std::make_shared<const LOGFONTA>(record);
    return font;
}

bool HFONT::operator==(const HFONT& other) const {
    return record == other.record || (record && other.record && *record == *other.record);
}

QFont FontAtDpi(const LOGFONTA& record, double dotsPerInch) {
    constexpr double kPointsPerInch = 72;
    QFont font(InstalledFace(record.lfFaceName));
    font.setWeight(QFont::Weight(std::clamp<int>(record.lfWeight, 1, 1000)));
    font.setItalic(record.lfItalic != 0);
    font.setUnderline(record.lfUnderline != 0);
    font.setStrikeOut(record.lfStrikeOut != 0);
    if (record.lfHeight > 0) {
        font.setPixelSize(EmOfLineHeight(font, record.lfHeight));
    } else {
        const int points = record.lfHeight < 0 ? -record.lfHeight : 10;
        font.setPixelSize(std::max(1, qRound(points * dotsPerInch / kPointsPerInch)));
    }
    return font;
}

QFont QFontOf(const HFONT& font) {
    const LOGFONTA* record = FontAccess::Record(font ? font : GDrawDefaultFont());
    return FontAtDpi(*record, GetScreenDpi());
}

HFONT GDrawCreateFont(const LOGFONTA& record) { return FontAccess::Make(record); }

HFONT GDrawDefaultFont() {
    static const HFONT font = GDrawCreateFont(InterfaceFont(LOGFONTA{}.lfWeight));
    return font;
}

Util::TString GetPlainFontFace() { return FontAccess::Record(GDrawDefaultFont())->lfFaceName; }

short GetFontMetricsPlain() { return short(QFontMetrics(QFontOf(GDrawDefaultFont())).lineSpacing()); }

PRLogfont LogfontToPRLogfont(const LOGFONTA& font) { return font; }
LOGFONTA PRLogfontToLogfont(const PRLogfont& font) { return font; }
