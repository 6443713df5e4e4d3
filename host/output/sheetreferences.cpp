#include "host/output/internal/sheetreferences.h"

#include <QRegularExpression>
#include <QXmlStreamReader>
#include <unordered_map>

#include "host/foundation/qttexts.h"
#include "host/output/internal/sheetformulas.h"

namespace {

// ---- Titles

struct Line {               // a row, or a column
    std::size_t title = 0;  // with those that it stands under, as a hash
    int level = 0;          // a group begins below a line of a lower one, and ends above the next
    bool isPeriod = false;  // its title changes with the days
};

struct Titles {
    explicit Titles(const TitledSheet& sheet);
    int firstRow, firstColumn = 0;  // those before them hold the titles
    std::vector<Line> rows, columns;
};

QByteArray Bytes(const std::string& text) { return {text.data(), qsizetype(text.size())}; }

std::vector<QString> SharedTexts(const ZipPackage& book) {
    std::vector<QString> texts;
    QXmlStreamReader reader(Bytes(book.Content("xl/sharedStrings.xml").value_or("")));
    while (!reader.atEnd()) {
        if (reader.readNext() != QXmlStreamReader::StartElement) continue;
        if (reader.name() == u"si") texts.emplace_back();
        if (reader.name() == u"rPh") reader.skipCurrentElement();  // how it is spoken
        if (reader.name() == u"t" && !texts.empty()) texts.back() += reader.readElementText();
    }
    return texts;
}

// "F27", from 0.
std::pair<int, int> PlaceOf(QStringView cell) {
    constexpr int kLetters = 26;
    int column = 0;
    qsizetype letters = 0;
    for (; letters < cell.size() && cell[letters].isLetter(); ++letters)
        column = column * kLetters + cell[letters].toUpper().unicode() - 'A' + 1;
    return {cell.mid(letters).toInt() - 1, column - 1};
}

std::size_t Under(std::size_t above, const QString& title) { return qHash(title, above + 1); }

// Rows from top to bottom: those with a title, indented by their level, and lines without one.
class RowTitles {
public:
    RowTitles(std::vector<Line>& itsRows, int itsFirstColumn) : rows(itsRows), firstColumn(itsFirstColumn) {}

    void Add(int row, int column, const QString& text) {
        const bool isNew = std::size_t(row) >= rows.size();
        if (isNew) rows.resize(std::size_t(row) + 1, {.level = std::max(firstColumn, 1)});
        Line& line = rows[std::size_t(row)];
        if (isNew && column < std::max(firstColumn, 1)) {
            while (!above.empty() && above.back().level >= column) above.pop_back();
            line = {Under(above.empty() ? 0 : above.back().title, text), column};
            above.push_back(line);
        } else if (line.level == std::max(firstColumn, 1)) {  // told apart by all that stands in it
            line.title = Under(line.title ? line.title : above.empty() ? 0 : above.back().title, text);
        }
    }

private:
    std::vector<Line>& rows;
    std::vector<Line> above;
    int firstColumn;
};

Titles::Titles(const TitledSheet& sheet) : firstRow(sheet.lastTitles) {
    const std::vector<QString> shared = SharedTexts(sheet.book);
    static const QRegularExpression kTotal("^(\\d+ )? *total\\b", QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression kPeriod(R"(\b(Jan|Feb|Mar|Apr|May|Jun|Jul|Aug|Sep|Oct|Nov|Dec)\b.*\d)");
    std::map<int, std::map<int, QString>> titles;  // of columns, by row
    int groupRows = firstRow;                      // those below differ within a group
    std::optional<RowTitles> body;
    std::pair<int, int> place;
    bool isShared = false;
    QXmlStreamReader reader(Bytes(sheet.book.Content(sheet.part).value_or("")));
    while (!reader.atEnd()) {
        if (reader.readNext() != QXmlStreamReader::StartElement) continue;
        if (reader.name() == u"c") {
            place = PlaceOf(reader.attributes().value("r"));
            isShared = reader.attributes().value("t") == u"s";
        } else if (reader.name() == u"mergeCell") {  // a title over several columns, such as a month
            const QString cells = reader.attributes().value("ref").toString();
            const auto [row, first] = PlaceOf(cells.section(':', 0, 0));
            if (row >= firstRow) continue;
            groupRows = row + 1;
            const QString title = titles[first][row];
            for (int i = 0; first + i <= PlaceOf(cells.section(':', 1)).second; ++i) {
                titles[first + i][row] = title;
                titles[first + i][-1] = QString::number(i);
            }
        } else if (reader.name() == u"t" || (isShared && reader.name() == u"v")) {
            QString text = reader.readElementText();
            if (isShared) text = text.toUInt() < shared.size() ? shared[text.toUInt()] : QString();
            const auto [row, column] = place;
            if (row >= firstRow) {
                if (!body) body.emplace(rows, firstColumn = titles.empty() ? 0 : titles.begin()->first);
                body->Add(row - firstRow, column, text);
            } else if (row + 1 >= sheet.firstTitles) {
                titles[column][row] = text;
            }
        }
    }
    for (const auto& [column, lines] : titles) {
        if (column < firstColumn) continue;
        QString title;
        for (const auto& [row, text] : lines)
            if (row < groupRows) title += text + ' ';
        const bool isTotal = title.contains(kTotal);
        columns.resize(std::size_t(column - firstColumn));
        columns.push_back({qHash(title), isTotal ? 0 : 1, title.contains(kPeriod)});
    }
}

// ---- Places

// Where the rows, or the columns, stand now; from 0.
class Moves {
public:
    Moves(int itsFirst, const std::vector<Line>& before, int firstNow, const std::vector<Line>& now)
        : first(itsFirst), added(firstNow + int(now.size()) - itsFirst - int(before.size())), lines(before) {
        const auto changedOnlyDays = [](const Line& a, const Line& b) {
            return a.title == b.title || (a.isPeriod && b.isPeriod);
        };
        std::unordered_map<std::size_t, std::deque<int>> places;
        for (std::size_t i = 0; i < now.size(); ++i) places[now[i].title].push_back(firstNow + int(i));
        const bool isSame = std::ranges::equal(before, now, changedOnlyDays);
        for (std::size_t i = 0; i < before.size(); ++i) {
            std::deque<int>& left = places[before[i].title];
            to.push_back(isSame ? firstNow + int(i) : left.empty() ? kGone : left.front());
            if (!left.empty()) left.pop_front();
        }
        // "Jun 1 - 20, 24" has become "Jun 24".
        for (std::size_t i = 0; i < to.size(); ++i) {
            const int next = i ? to[i - 1] + 1 : firstNow;
            const auto at = std::size_t(next - firstNow);
            if (to[i] == kGone && next > 0 && at < now.size() && before[i].isPeriod && now[at].isPeriod &&
                !std::ranges::count(to, next))
                to[i] = next;
        }
    }

    // False: none of them is left.
    bool Follow(int& from, int& last) const {
        const bool isOne = from == last;
        const bool fromTop = !isOne && LevelAt(from - 1) < LevelAt(from),
                   toBottom = !isOne && LevelAt(last + 1) < LevelAt(last);
        const int above = From(from - 1), below = From(last + 1);
        while (from < last && From(from) == kGone) ++from;
        while (from < last && From(last) == kGone) --last;
        if (From(from) == kGone) return false;
        // What is new in a group counts in the sum over all of it.
        const int a = fromTop && above != kGone ? above + 1 : From(from);
        const int b = toBottom && below != kGone ? below - 1 : From(last);
        from = std::min(a, b);
        last = std::max(a, b);
        return true;
    }

    int LevelAt(int old) const {
        const int line = old - first;
        return line < 0 || line >= int(lines.size()) ? -1 : lines[std::size_t(line)].level;
    }
    std::size_t Count() const { return lines.size(); }

private:
    static constexpr int kGone = -2;

    int From(int old) const {
        const int line = old - first;
        return line < 0 ? old : line >= int(to.size()) ? old + added : to[std::size_t(line)];
    }

    const int first, added;
    const std::vector<Line> lines;
    std::vector<int> to;
};

// ---- References

// One end of a reference; of whole rows or columns one of the two is missing.
struct Corner {
    explicit Corner(const QString& text) {
        static const QRegularExpression kParts("^(\\$?)([A-Za-z]*)(\\$?)(\\d*)$");
        const QRegularExpressionMatch parts = kParts.match(text);
        columnSign = parts.captured(1);
        rowSign = parts.captured(3);
        std::tie(row, column) = PlaceOf(QString(parts.captured(2) + parts.captured(4)));
    }
    QString Text() const {
        constexpr int kLastRow = 1'048'575, kLastColumn = 16'383;
        const std::string letters = CellName(0, std::min(column, kLastColumn));
        return columnSign + QString::fromStdString(letters).chopped(1) + rowSign +
               (row < 0 ? QString() : QString::number(std::min(row, kLastRow) + 1));
    }
    QString columnSign, rowSign;
    int row, column;  // from 0; -1: missing
};

// Hands all references of a formula to `change`: the sheet they name, as it is written, and both ends. False:
// what they named is gone.
template <class Change>
QString WithReferences(const QString& formula, const Change& change) {
    // Texts, references, and what only looks like one: other names.
    static const QRegularExpression kTokens(
        R"re("[^"]*"|(?<!:)((?:'(?:[^']|'')*'|[^\s!'"(),;:+\-*/^&=<>{}%]+)!)?)re"
        R"re((\$?[A-Za-z]{1,3}\$?\d+(?::\$?[A-Za-z]{1,3}\$?\d+)?|\$?[A-Za-z]{1,3}:\$?[A-Za-z]{1,3}|\$?\d+:\$?\d+))re"
        R"re((?![\w.(!])|'(?:[^']|'')*'|[\w.]+)re",
        QRegularExpression::UseUnicodePropertiesOption);
    QString result;
    qsizetype done = 0;
    for (const QRegularExpressionMatch& token : kTokens.globalMatch(formula)) {
        if (!token.hasCaptured(2)) continue;
        const QStringList ends = token.captured(2).split(':');
        Corner from(ends.first()), last(ends.last());
        result += formula.mid(done, token.capturedStart() - done);
        done = token.capturedEnd();
        const bool isThere = change(token.captured(1).chopped(token.capturedLength(1) > 0), from, last);
        result += !isThere          ? QString("#REF!")
                  : ends.size() > 1 ? token.captured(1) + from.Text() + ':' + last.Text()
                                    : token.captured(1) + from.Text();
    }
    return result + formula.mid(done);
}

QString Unescaped(const QString& text) {
    QXmlStreamReader reader("<f>" + text + "</f>");
    reader.readNextStartElement();
    return reader.readElementText();
}

QString Moved(const QString& formula, int down, int across) {
    return WithReferences(formula, [=](const QString&, Corner& from, Corner& last) {
        for (Corner* corner : {&from, &last}) {
            if (corner->row >= 0 && corner->rowSign.isEmpty()) corner->row += down;
            if (corner->column >= 0 && corner->columnSign.isEmpty()) corner->column += across;
        }
        return true;
    });
}

class References {
public:
    References(const Util::TString& itsSheet, const Titles& before, const Titles& now)
        : sheet(ToQt(itsSheet)),
          rows(before.firstRow, before.rows, now.firstRow, now.rows),
          columns(before.firstColumn, before.columns, now.firstColumn, now.columns),
          firstColumn(before.firstColumn) {}

    // A sheet that repeats the report line by line, with its titles, is right as it stands.
    QString InPart(const QString& part) const {
        std::set<int> repeated;
        WithFormulas(part, [&](const Corner& from, const Corner& last) {
            const bool isTitle = from.column < firstColumn || rows.LevelAt(from.row) >= firstColumn;
            if (isTitle && from.row == last.row && rows.LevelAt(from.row) >= 0) repeated.insert(from.row);
            return true;
        });
        if (repeated.size() > rows.Count() / 3) return part;
        const auto follow = [this](Corner& from, Corner& last) {
            return (from.row < 0 || rows.Follow(from.row, last.row)) &&
                   (from.column < 0 || columns.Follow(from.column, last.column));
        };
        QString followed = WithFormulas(part, follow);
        // The lines that a pivot table sums up.
        static const QRegularExpression kSource("<worksheetSource\\b[^>]*>"),
            kCells("\\bref=\"([^\":]+):([^\":]+)\""), kSheet("\\bsheet=\"([^\"]*)\"");
        const QRegularExpressionMatch source = kSource.match(followed);
        const QRegularExpressionMatch cells = kCells.match(source.captured());
        if (!cells.hasMatch() || Unescaped(kSheet.match(source.captured()).captured(1)) != sheet)
            return followed;
        Corner from(cells.captured(1)), last(cells.captured(2));
        if (follow(from, last))
            followed.replace(source.capturedStart() + cells.capturedStart(1),
                             cells.capturedEnd(2) - cells.capturedStart(1), from.Text() + ':' + last.Text());
        return followed;
    }

private:
    // Hands the references to the sheet to `change`. Formulas that a spreadsheet keeps once for several cells
    // are written out, as their rows may go different ways.
    template <class Change>
    QString WithFormulas(const QString& part, const Change& change) const {
        static const QRegularExpression kFormulas(
            R"re((?:<c\b[^>]*\br="([A-Z]+\d+)"[^>]*>\s*)?)re"
            R"re(<((?:\w+:)?(?:f|formula[12]?|definedName))\b([^>]*?)(?:/>|>([^<]*)</\2>))re");
        static const QRegularExpression kShared("\\bsi=\"(\\d+)\"");
        std::map<QString, std::pair<QString, std::pair<int, int>>> shared;  // formula and cell
        QString result;
        qsizetype done = 0;
        for (const QRegularExpressionMatch& match : kFormulas.globalMatch(part)) {
            QString formula = Unescaped(match.captured(4)), start = match.captured(2) + match.captured(3);
            if (const auto number = kShared.match(match.captured(3)); number.hasMatch()) {
                const std::pair<int, int> cell = PlaceOf(match.capturedView(1));
                if (!formula.isEmpty()) shared[number.captured(1)] = {formula, cell};
                const auto& [first, place] = shared[number.captured(1)];
                formula = Moved(first, cell.first - place.first, cell.second - place.second);
                start = match.captured(2);
            }
            if (!formula.contains('!') || !formula.contains(QString(sheet).replace("'", "''"))) continue;
            formula = WithReferences(formula, [&](QString named, Corner& from, Corner& last) {
                if (named.startsWith('\'')) named = named.sliced(1).chopped(1).replace("''", "'");
                return named != sheet || change(from, last);
            });
            result += part.mid(done, match.capturedStart(2) - done) + start + '>' + formula.toHtmlEscaped() +
                      "</" + match.captured(2) + '>';
            done = match.capturedEnd();
        }
        return result + part.mid(done);
    }

    const QString sheet;
    const Moves rows, columns;
    const int firstColumn;
};

}  // namespace

void FollowTitles(ZipPackage& book, const Util::TString& sheet, const TitledSheet& before,
                  const TitledSheet& now) {
    const std::string name = ToQt(sheet).section('\'', 0, 0).toHtmlEscaped().toStdString();
    std::map<std::string, QString> readers;
    for (const std::string& part : book.Names()) {
        const std::string content = part == before.part ? "" : book.Content(part).value_or("");
        const bool mayRead = content.find('!') != content.npos || part.starts_with("xl/pivotCache/");
        if (part.ends_with(".xml") && mayRead && content.find(name) != content.npos)
            readers[part] = QString::fromStdString(content);
    }
    if (readers.empty() || before.lastTitles == 0 || now.lastTitles == 0) return;
    const Titles were(before), are(now);
    if (were.rows.empty() || are.rows.empty()) return;
    const References references(sheet, were, are);
    for (const auto& [part, content] : readers) {
        const QString followed = references.InPart(content);
        if (followed != content) book.Put(part, followed.toStdString());
    }
}
