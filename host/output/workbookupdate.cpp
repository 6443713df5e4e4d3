#include "host/output/internal/workbookupdate.h"

#include <QXmlStreamReader>
#include <filesystem>

#include "host/foundation/asciitexts.h"
#include "host/foundation/folderlock.h"
#include "host/foundation/xml.h"
#include "host/journal/newfile.h"
#include "host/output/internal/workbookid.h"

namespace {

const std::string kBook = "xl/workbook.xml";
const std::string kBookLinks = "xl/_rels/workbook.xml.rels", kStyles = "xl/styles.xml",
                  kChain = "xl/calcChain.xml";
constexpr const char* kNotRead = "The workbook cannot be read.";

bool InsertBefore(std::string& text, const std::string& mark, const std::string& addition) {
    const std::size_t at = text.rfind(mark);
    if (at == std::string::npos) return false;
    text.insert(at, addition);
    return true;
}

// Gives an attribute other numbers wherever it stands.
std::string Renumbered(const std::string& text, const std::string& attribute,
                       const std::map<int, int>& numbers) {
    const std::string mark = " " + attribute + "=\"";
    std::string result;
    std::size_t done = 0;
    for (std::size_t at = text.find(mark); at != std::string::npos; at = text.find(mark, done)) {
        const std::size_t first = at + mark.size(), end = std::min(text.find('"', first), text.size());
        const bool inTag =
            text[std::min(text.find_first_of("<>", at), text.size() - 1)] == '>';  // not in a cell's text
        const auto changed = numbers.find(LeadingNumber(text.substr(first, end - first)));
        result.append(text, done, first - done);
        done = first;
        if (!inTag || changed == numbers.end()) continue;
        result += std::to_string(changed->second);
        done = end;
    }
    return result.append(text, done);
}

std::string AttributeOf(const std::string& element, const std::string& attribute) {
    const std::string mark = " " + attribute + "=\"";
    const std::size_t at = element.find(mark);
    if (at == std::string::npos) return {};
    const std::size_t first = at + mark.size();
    return element.substr(first, element.find('"', first) - first);
}

// The next element of that name without contents, from a place on; empty: there is none.
std::string_view NextElement(std::string_view text, std::string_view name, std::size_t from = 0) {
    const std::string start = "<" + std::string(name);
    for (std::size_t at = text.find(start, from); at != text.npos; at = text.find(start, at + 1)) {
        const std::size_t end = text.find('>', at);
        if (end == text.npos) return {};
        const std::string_view element = text.substr(at, end + 1 - at);
        if (element.ends_with("/>") && std::string_view(" \t\r\n/").find(element[start.size()]) != text.npos)
            return element;
    }
    return {};
}

// Without the elements of that name that have `mark` in them.
std::string Without(const std::string& text, std::string_view name, std::string_view mark) {
    std::string result;
    std::size_t done = 0;
    for (auto element = NextElement(text, name); !element.empty();) {
        const std::size_t at = std::size_t(element.data() - text.data()), end = at + element.size();
        const bool isMarked = element.find(mark) != element.npos;
        result.append(text, done, (isMarked ? at : end) - done);
        done = end;
        element = NextElement(text, name, end);
    }
    return result.append(text, done);
}

// --- styles: lists of fonts, fills, borders and cell formats that refer to each other by number

// One of these lists, its entries as they are written.
class StyleList {
public:
    StyleList(const std::string& styles, const std::string& itsName) : name(itsName) {
        const auto [start, end] = PlaceIn(styles);
        int depth = 0;
        for (std::size_t at = start, entry = 0; at < end; at = styles.find('<', at + 1)) {
            const std::size_t close = std::min(styles.find('>', at), end - 1);
            const bool closes = styles[at + 1] == '/';
            if (!closes && ++depth == 2) entry = at;
            if ((closes || styles[close - 1] == '/') && --depth == 1)
                entries.push_back(styles.substr(entry, close + 1 - entry));
        }
    }

    // The number of the entry, which is added unless it is there: a sheet may be replaced every day.
    int Take(const std::string& entry) {
        const auto at = std::ranges::find(entries, entry) - entries.begin();
        if (at == std::ssize(entries)) entries.push_back(entry);
        return int(at);
    }

    void WriteTo(std::string& styles) const {
        if (entries.empty()) return;
        std::string whole = "<" + name + " count=\"" + std::to_string(entries.size()) + "\">";
        for (const std::string& entry : entries) whole += entry;
        whole += "</" + name + ">";
        const auto [start, end] = PlaceIn(styles);
        if (start < end)
            styles.replace(start, end - start, whole);
        else if (name == "numFmts")
            InsertBefore(styles, "<fonts", whole);
    }

    std::vector<std::string> entries;

private:
    std::pair<std::size_t, std::size_t> PlaceIn(const std::string& styles) const {
        const std::size_t start = styles.find("<" + name), opened = styles.find('>', start);
        if (opened == std::string::npos) return {};
        if (styles[opened - 1] == '/') return {start, opened + 1};
        const std::string closing = "</" + name + ">";
        const std::size_t end = styles.find(closing, opened);
        if (end == std::string::npos) return {};
        return {start, end + closing.size()};
    }

    std::string name;
};

// Number formats carry their numbers with them; those of one's own begin at 164.
std::map<int, int> MergeNumberFormats(std::string& styles, const std::string& sheetStyles) {
    StyleList formats(styles, "numFmts");
    int highest = 163;
    std::map<std::string, int> known;
    for (const std::string& format : formats.entries) {
        const int number = known[AttributeOf(format, "formatCode")] =
            LeadingNumber(AttributeOf(format, "numFmtId"));
        highest = std::max(highest, number);
    }
    std::map<int, int> numbers;
    for (const std::string& format : StyleList(sheetStyles, "numFmts").entries) {
        const auto [entry, isNew] = known.try_emplace(AttributeOf(format, "formatCode"), highest + 1);
        numbers[LeadingNumber(AttributeOf(format, "numFmtId"))] = entry->second;
        if (!isNew) continue;
        formats.entries.push_back(Renumbered(format, "numFmtId", numbers));
        ++highest;
    }
    formats.WriteTo(styles);
    return numbers;
}

// Answers the numbers that the sheet's entries have in the workbook.
std::map<int, int> MergeList(std::string& styles, const std::string& sheetStyles, const std::string& name) {
    StyleList list(styles, name);
    std::map<int, int> numbers;
    for (const std::string& entry : StyleList(sheetStyles, name).entries)
        numbers.emplace(int(numbers.size()), list.Take(entry));
    list.WriteTo(styles);
    return numbers;
}

// Takes the sheet's looks into the workbook, and answers their numbers there.
std::map<int, int> MergeStyles(std::string& styles, std::string sheetStyles) {
    sheetStyles = Renumbered(sheetStyles, "numFmtId", MergeNumberFormats(styles, sheetStyles));
    for (const std::string part : {"font", "fill", "border"})
        sheetStyles = Renumbered(sheetStyles, part + "Id", MergeList(styles, sheetStyles, part + "s"));
    return MergeList(styles, sheetStyles, "cellXfs");
}

// --- sheets

struct SheetEntry {
    Util::TString name;
    std::string part;
};

std::vector<SheetEntry> SheetsOf(const ZipPackage& package) {
    std::vector<SheetEntry> sheets;
    Util::XmlDocument bookXml, linksXml;
    if (!package.LoadXml(kBook, bookXml) || !package.LoadXml(kBookLinks, linksXml)) return sheets;
    std::map<Util::TString, std::string> parts;
    for (const Util::XmlNode* link : linksXml.GetElementsByTagName("Relationship")) {
        Util::TString id, target;
        if (!link->Attribute("Id", id) || !link->Attribute("Target", target)) continue;
        const std::string path{std::string_view(target)};
        parts[id] = path.starts_with('/') ? path.substr(1) : "xl/" + path;
    }
    for (const Util::XmlNode* sheet : bookXml.GetElementsByTagName("sheet")) {
        Util::TString name, id;
        if (sheet->Attribute("name", name) && sheet->Attribute("r:id", id))
            sheets.push_back({name, parts[id]});
    }
    return sheets;
}

// Elements of the old sheet that name its charts and comments, so that they survive.
std::string DrawingsOf(const std::string& sheet) {
    std::string drawings;
    for (const char* name : {"drawing", "legacyDrawing"}) drawings += NextElement(sheet, name);
    return drawings;
}

// The name by which macros call a sheet, the colour of its tab and its protection are its user's.
void KeepProperties(const std::string& old, std::string& sheet) {
    const std::size_t start = std::min(old.find("<sheetPr"), old.size());
    const std::string codeName = AttributeOf(old.substr(start, old.find('>', start) - start), "codeName");
    const std::string_view own = "<sheetPr>";
    if (sheet.find(own) == std::string::npos)
        sheet.insert(sheet.find('>', sheet.find("<worksheet")) + 1, "<sheetPr></sheetPr>");
    sheet.replace(sheet.find(own), own.size(),
                  (codeName.empty() ? "<sheetPr>" : "<sheetPr codeName=\"" + codeName + "\">") +
                      std::string(NextElement(old, "tabColor")));
    constexpr std::string_view kEnd = "</sheetData>";
    if (const std::size_t end = sheet.rfind(kEnd); end != std::string::npos)
        sheet.insert(end + kEnd.size(), NextElement(old, "sheetProtection"));
}

bool AddSheet(ZipPackage& package, const Util::TString& name, const std::string& content) {
    std::optional<std::string> types = package.Content(kContentTypes), book = package.Content(kBook),
                               links = package.Content(kBookLinks);
    if (!types || !book || !links) return false;
    int number = 1;
    while (package.Has("xl/worksheets/sheet" + std::to_string(number) + ".xml")) ++number;
    const std::string part = "worksheets/sheet" + std::to_string(number) + ".xml";
    constexpr std::string_view kSheetId = "sheetId=\"";
    std::int64_t sheetId = 0;
    for (std::size_t at = book->find(kSheetId); at != std::string::npos; at = book->find(kSheetId, at + 1))
        sheetId = std::max<std::int64_t>(sheetId,
                                         LeadingNumber(std::string_view(*book).substr(at + kSheetId.size())));
    // Not every workbook declares "r" for all of its elements.
    const std::string declared =
        "xmlns:r=\"http://schemas.openxmlformats.org/officeDocument/2006/relationships\"";
    const std::string link = "rIdReport" + std::to_string(number);
    const bool added =
        InsertBefore(*types, "</Types>",
                     "<Override PartName=\"/xl/" + part +
                         "\" ContentType=\"application/vnd.openxmlformats-"
                         "officedocument.spreadsheetml.worksheet+xml\"/>") &&
        InsertBefore(*links, "</Relationships>",
                     "<Relationship Id=\"" + link +
                         "\" Type=\"http://schemas.openxmlformats.org/officeDocument/"
                         "2006/relationships/worksheet\" Target=\"" +
                         part + "\"/>") &&
        InsertBefore(*book, "</sheets>",
                     "<sheet " + declared + " name=\"" + Util::XmlEscaped(name) + "\" sheetId=\"" +
                         std::to_string(sheetId + 1) + "\" r:id=\"" + link + "\"/>");
    if (!added) return false;
    package.Put(kContentTypes, *types);
    package.Put(kBook, *book);
    package.Put(kBookLinks, *links);
    package.Put("xl/" + part, content);
    return true;
}

// Where what follows the sheets may be added: their names, then how the workbook calculates.
std::size_t EndOfSheets(const std::string& book) {
    std::size_t place = std::string::npos;
    for (const char* before :
         {"</sheets>", "</functionGroups>", "</externalReferences>", "</definedNames>"}) {
        if (const std::size_t at = book.rfind(before); at != std::string::npos)
            place = at + std::string_view(before).size();
    }
    return place;
}

// The names that a workbook gives to cells, each as it is written.
std::vector<std::string> CellNames(const std::string& book) {
    constexpr std::string_view kStart = "<definedName ", kEnd = "</definedName>";
    std::vector<std::string> names;
    for (std::size_t at = book.find(kStart); at != std::string::npos; at = book.find(kStart, at + 1)) {
        const std::size_t end = book.find(kEnd, at);
        if (end == std::string::npos) break;
        names.push_back(book.substr(at, end + kEnd.size() - at));
    }
    return names;
}

// The cells that a sheet's filter covers, those that are printed and those on top of each page have names in
// the workbook. They come with the report: those of a shorter one would leave out the last rows.
void TakeCellNames(ZipPackage& package, const ZipPackage& made, std::size_t place,
                   const Util::TString& sheet) {
    std::string book = package.Content(kBook).value_or(""), taken;
    const std::string number = std::to_string(place);
    for (const std::string& name : CellNames(book)) {
        const std::string meaning = AttributeOf(name, "name");
        if (AttributeOf(name, "localSheetId") == number &&
            (meaning == "_xlnm._FilterDatabase" || meaning.starts_with("_xlnm.Print_")))
            book.erase(book.find(name), name.size());
    }
    std::string quoted = "'";
    for (const char c : Util::XmlEscaped(std::string_view(sheet)))
        quoted += c == '\'' ? "''" : std::string(1, c);
    for (std::string name : CellNames(made.Content(kBook).value_or(""))) {
        const std::size_t cells = name.find('>') + 1, end = name.find("!$", cells);
        if (end == std::string::npos) continue;
        const std::string own = name.substr(cells, end + 2 - cells), there = quoted + "'!$";
        for (std::size_t at = cells; (at = name.find(own, at)) != std::string::npos; at += there.size())
            name.replace(at, own.size(),
                         there);  // titles on top and at the left are named one after the other
        taken += Renumbered(name, "localSheetId", {{0, int(place)}});
    }
    book = Without(book, "definedNames", "");  // an empty list
    if (!taken.empty() && !InsertBefore(book, "</definedNames>", taken)) {
        const std::size_t at = EndOfSheets(book);
        if (at == std::string::npos) return;
        book.insert(at, "<definedNames>" + taken + "</definedNames>");
    }
    package.Put(kBook, book);
}

// How the workbook calculates is its user's choice; only the wish to do it at once is added.
void AskToCalculate(std::string& book) {
    const std::string kWish = " fullCalcOnLoad=\"1\"";
    std::size_t settings = book.find("<calcPr");
    if (settings == std::string::npos) {
        settings = EndOfSheets(book);
        if (settings == std::string::npos) return;
        book.insert(settings, "<calcPr/>");
    }
    const std::size_t old = book.find(" fullCalcOnLoad=\"", settings), end = book.find('>', settings);
    if (old < end) book.erase(old, book.find('"', book.find('"', old) + 1) + 1 - old);
    book.insert(settings + std::string_view("<calcPr").size(), kWish);
}

bool HasOwnNames(const std::string& book) {
    constexpr std::string_view kName = "<definedName ", kBuiltIn = "_xlnm.";
    for (std::size_t at = book.find(kName); at != std::string::npos; at = book.find(kName, at + 1)) {
        if (!AttributeOf(book.substr(at, book.find('>', at) - at), "name").starts_with(kBuiltIn)) return true;
    }
    return false;
}

// Formulas keep the result that they had when the file was saved, and some programs go on showing it unless
// it is missing. A sheet whose formulas stay on it is as it was.
std::string WithoutOldResults(const std::string& sheet, bool hasNames) {
    std::string result;
    std::size_t done = 0;
    bool looksElsewhere = hasNames;
    for (std::size_t at = sheet.find("<f"); at != std::string::npos; at = sheet.find("<f", at + 1)) {
        const char next = sheet[std::min(at + 2, sheet.size() - 1)];
        if (next != ' ' && next != '>' && next != '/') continue;  // another element
        std::size_t end = sheet.find('>', at);
        if (end == std::string::npos) break;
        if (sheet[end - 1] != '/') end = std::min(sheet.find("</f>", end), sheet.size() - 4) + 3;
        looksElsewhere |= std::string_view(sheet).substr(at, end - at).find_first_of("![") !=
                          std::string_view::npos;  // a sheet or a table
        const std::size_t value = sheet.find_first_not_of(" \r\n\t", end + 1);
        if (value == std::string::npos || sheet.compare(value, 2, "<v") != 0) continue;
        const std::size_t close = sheet.find("</v>", value);
        if (close == std::string::npos) break;
        result.append(sheet, done, value - done);
        done = at = close + 4;
    }
    return looksElsewhere ? result.append(sheet, done) : sheet;
}

// The order of calculation is worked out anew when the file is opened.
void Recalculate(ZipPackage& package, const std::vector<SheetEntry>& others) {
    const bool hasNames = HasOwnNames(package.Content(kBook).value_or(""));
    for (const SheetEntry& sheet : others) {
        const std::string content = package.Content(sheet.part).value_or("");
        const std::string without = WithoutOldResults(content, hasNames);
        if (without.size() < content.size()) package.Put(sheet.part, without);
    }
    std::string types = package.Content(kContentTypes).value_or(""),
                book = package.Content(kBook).value_or(""), links = package.Content(kBookLinks).value_or("");
    types = Without(types, "Override", "calcChain");
    links = Without(links, "Relationship", "calcChain");
    AskToCalculate(book);
    package.Put(kContentTypes, types);
    package.Put(kBookLinks, links);
    package.Put(kBook, book);
    package.Remove(kChain);
}

// As strict as the programs that open it. What others have written has many forms, and a file that none of
// them can read any more would take all its sheets with it.
bool IsReadable(const ZipPackage& package, std::size_t sheetCount) {
    const std::vector<SheetEntry> sheets = SheetsOf(package);
    std::vector<std::string> parts = {kContentTypes, kBook, kBookLinks, kStyles};
    for (const SheetEntry& sheet : sheets) parts.push_back(sheet.part);
    for (const char* ofId : {"_rels/.rels", "docProps/custom.xml"}) {
        if (package.Has(ofId)) parts.push_back(ofId);
    }
    const bool areWhole = std::ranges::all_of(parts, [&](const std::string& part) {
        const std::optional<std::string> content = package.Content(part);
        if (!content) return false;
        QXmlStreamReader reader(QByteArray::fromRawData(content->data(), qsizetype(content->size())));
        while (!reader.atEnd()) reader.readNext();
        return !reader.hasError();
    });
    Util::XmlDocument book;
    const auto isThereOnce = [&](const char* list) { return book.GetElementsByTagName(list).size() <= 1; };
    // In another encoding or with a prefix the lists were not found, and the sheet names looks that none has.
    const std::string styles = package.Content(kStyles).value_or("");
    const bool hasLooks =
        std::ranges::all_of(std::array{"fonts", "fills", "borders", "cellXfs"},
                            [&](const char* list) { return !StyleList(styles, list).entries.empty(); });
    return areWhole && hasLooks && sheets.size() == sheetCount && package.LoadXml(kBook, book) &&
           isThereOnce("sheets") && isThereOnce("definedNames") && isThereOnce("calcPr");
}

Util::TString FreeName(const std::vector<SheetEntry>& sheets, const Util::TString& wanted) {
    Util::TString name = wanted.IsEmpty() ? Util::TString("Report") : wanted;
    const Util::TString base = name;
    const auto taken = [&](const SheetEntry& sheet) { return Util::CompareStrings(sheet.name, name) == 0; };
    for (int count = 2; std::ranges::any_of(sheets, taken); ++count) {
        name = base.LeftChars(26) + Util::FormatText(" (%d)", count);
    }
    return name;
}

// Beside the workbook's own selected sheet a second one would make a group, where what is typed goes into
// both.
void Unselect(std::string& sheet) {
    constexpr std::string_view kSelected = " tabSelected=\"1\"";
    if (const std::size_t at = sheet.find(kSelected); at != std::string::npos)
        sheet.erase(at, kSelected.size());
}

Util::TString PutSheet(ZipPackage& package, const ZipPackage& made, const ExportOptions& options,
                       Util::TString& name) {
    const std::optional<std::string> content = made.Content("xl/worksheets/sheet1.xml"),
                                     looks = made.Content(kStyles);
    std::optional<std::string> styles = package.Content(kStyles);
    std::vector<SheetEntry> sheets = SheetsOf(package);
    if (!content || !looks || !styles || sheets.empty() || !package.Content(kContentTypes)) return kNotRead;
    if (SheetsOf(made).size() > 1) return "The report is too long for one sheet.";
    const std::map<int, int> numbers = MergeStyles(*styles, *looks);
    std::string sheet = Renumbered(Renumbered(*content, "s", numbers), "style", numbers);
    package.Put(kStyles, *styles);
    Unselect(sheet);
    if (options.kind == kNewSheet) {
        name = FreeName(sheets, SheetsOf(made).at(0).name);
        Recalculate(package, sheets);
        if (!AddSheet(package, name, sheet)) return kNotRead;
        TakeCellNames(package, made, sheets.size(), name);
        return {};
    }
    const auto old = std::ranges::find_if(sheets, [&](const SheetEntry& entry) {
        return Util::CompareStrings(entry.name, options.sheetName) == 0;
    });
    if (old == sheets.end()) return Util::FormatText("It has no sheet \"%s\".", options.sheetName);
    const std::string before = package.Content(old->part).value_or("");
    InsertBefore(sheet, "</worksheet>", DrawingsOf(before));
    KeepProperties(before, sheet);
    package.Put(old->part, sheet);
    name = old->name;
    TakeCellNames(package, made, std::size_t(old - sheets.begin()), name);
    sheets.erase(old);
    Recalculate(package, sheets);
    return {};
}

}  // namespace

Util::TString UpdateWorkbook(const ExportOptions& options, const Util::TString& made, WrittenSheet& place) {
    ZipPackage package, sheet;
    const FolderLock lock(
        Util::ToPath(newfile::PlaceOf(options.path)));  // others may update its other sheets
    const bool read = sheet.Read(made) && package.Read(options.path);
    std::error_code error;
    std::filesystem::remove(Util::ToPath(made), error);
    if (!read) return kNotRead;
    OutputFile::Writer file(options.path, OutputFile::Replaces::Chosen);
    if (!file.Error().IsEmpty()) return file.Error();
    const std::size_t sheetCount = SheetsOf(package).size() + (options.kind == kNewSheet ? 1 : 0);
    const Util::TString reason = PutSheet(package, sheet, options, place.sheetName);
    if (!reason.IsEmpty()) return reason;
    place.workbookId = GiveWorkbookId(package);
    if (!IsReadable(package, sheetCount)) return "No sheet can be put into a workbook of this kind.";
    return package.Write(file) && file.Commit() ? Util::TString() : file.Error();
}

std::vector<Util::TString> SheetNames(const Util::TString& path) {
    std::vector<Util::TString> names;
    ZipPackage package;
    if (!package.Read(path)) return names;
    for (const SheetEntry& sheet : SheetsOf(package)) names.push_back(sheet.name);
    return names;
}

bool HasDaysFrom1904(const Util::TString& path) {
    ZipPackage package;
    Util::XmlDocument book;
    if (!package.Read(path) || !package.LoadXml(kBook, book)) return false;
    return std::ranges::any_of(book.GetElementsByTagName("workbookPr"), [](const Util::XmlNode* settings) {
        Util::TString answer;
        return settings->Attribute("date1904", answer) && (answer == "1" || answer == "true");
    });
}

Util::TString ExportIdOf(const Util::TString& path) {
    ZipPackage package;
    return package.Read(path) ? WorkbookIdOf(package) : Util::TString();
}
