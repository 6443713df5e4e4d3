#include "host/output/internal/workbookupdate.h"

#include <charconv>
#include <filesystem>
#include <regex>

#include "host/foundation/xml.h"
#include "host/output/internal/zippackage.h"

namespace {

const std::string kContentTypes = "[Content_Types].xml", kBook = "xl/workbook.xml";
const std::string kBookLinks = "xl/_rels/workbook.xml.rels", kStyles = "xl/styles.xml",
                  kChain = "xl/calcChain.xml";
constexpr const char* kNotRead = "The workbook cannot be read.";

std::string Escaped(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        escaped += c == '&' ? "&amp;" : c == '<' ? "&lt;" : c == '"' ? "&quot;" : std::string(1, c);
    }
    return escaped;
}

int NumberOf(const std::string& text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

bool InsertBefore(std::string& text, const std::string& mark, const std::string& addition) {
    const std::size_t at = text.rfind(mark);
    if (at == std::string::npos) return false;
    text.insert(at, addition);
    return true;
}

// Adds to every number of an attribute.
std::string Shifted(const std::string& text, const std::string& attribute, int by) {
    const std::regex pattern("(\\s" + attribute + "=\")(\\d+)(\")");
    std::string shifted;
    auto last = text.cbegin();
    for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match) {
        shifted.append(last, (*match)[0].first);
        shifted += (*match)[1].str() + std::to_string(NumberOf((*match)[2]) + by) + "\"";
        last = (*match)[0].second;
    }
    return shifted.append(last, text.cend());
}

// --- styles: lists of fonts, fills, borders and cell formats that refer to each other by number

struct StyleList {
    std::string inner;
    int count = 0;
};

StyleList ListOf(const std::string& styles, const std::string& name) {
    std::smatch found;
    const std::regex pattern("<" + name + "(\\s[^>]*)?>([\\s\\S]*?)</" + name + ">");
    if (!std::regex_search(styles, found, pattern)) return {};
    std::smatch count;
    const std::string attributes = found[1];
    const bool counted = std::regex_search(attributes, count, std::regex("count=\"(\\d+)\""));
    return {found[2], counted ? NumberOf(count[1]) : 0};
}

void AppendToList(std::string& styles, const std::string& name, const StyleList& old,
                  const StyleList& added) {
    if (added.inner.empty()) return;
    const std::string opening = "<" + name + " count=\"" + std::to_string(old.count + added.count) + "\">";
    const std::string whole = opening + old.inner + added.inner + "</" + name + ">";
    const std::size_t start = styles.find("<" + name), end = styles.find("</" + name + ">");
    if (start != std::string::npos && end != std::string::npos) {
        styles.replace(start, end + name.size() + 3 - start, whole);
    } else {
        InsertBefore(styles, "<fonts", whole);  // number formats come first
    }
}

int HighestNumberFormat(const std::string& styles) {
    constexpr int kLastBuiltIn = 163;
    int highest = kLastBuiltIn;
    const std::regex pattern("<numFmt [^>]*numFmtId=\"(\\d+)\"");
    for (std::sregex_iterator match(styles.begin(), styles.end(), pattern), end; match != end; ++match) {
        highest = std::max(highest, NumberOf((*match)[1]));
    }
    return highest;
}

// Number formats of one's own begin at 164; those of the sheet move behind those of the workbook.
std::string ShiftedFormats(const std::string& text, int by) {
    constexpr int kFirstOwn = 164;
    const std::regex pattern("numFmtId=\"(\\d+)\"");
    std::string shifted;
    auto last = text.cbegin();
    for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match) {
        const int number = NumberOf((*match)[1]);
        shifted.append(last, (*match)[0].first);
        shifted += "numFmtId=\"" + std::to_string(number >= kFirstOwn ? number + by : number) + "\"";
        last = (*match)[0].second;
    }
    return shifted.append(last, text.cend());
}

// Takes the sheet's looks into the workbook. Answers by how much the sheet's format numbers rise.
int MergeStyles(std::string& styles, const std::string& sheetStyles) {
    constexpr int kFirstOwn = 164;
    const int formatShift = HighestNumberFormat(styles) + 1 - kFirstOwn;
    const StyleList fonts = ListOf(styles, "fonts"), fills = ListOf(styles, "fills"),
                    borders = ListOf(styles, "borders"), looks = ListOf(styles, "cellXfs");
    StyleList newFormats = ListOf(sheetStyles, "numFmts"), newLooks = ListOf(sheetStyles, "cellXfs");
    newFormats.inner = ShiftedFormats(newFormats.inner, formatShift);
    newLooks.inner = ShiftedFormats(newLooks.inner, formatShift);
    newLooks.inner = Shifted(newLooks.inner, "fontId", fonts.count);
    newLooks.inner = Shifted(newLooks.inner, "fillId", fills.count);
    newLooks.inner = Shifted(newLooks.inner, "borderId", borders.count);
    AppendToList(styles, "fonts", fonts, ListOf(sheetStyles, "fonts"));
    AppendToList(styles, "fills", fills, ListOf(sheetStyles, "fills"));
    AppendToList(styles, "borders", borders, ListOf(sheetStyles, "borders"));
    AppendToList(styles, "cellXfs", looks, newLooks);
    AppendToList(styles, "numFmts", ListOf(styles, "numFmts"), newFormats);
    return looks.count;
}

// --- sheets

struct SheetEntry {
    Util::TString name;
    std::string part;
};

std::vector<SheetEntry> SheetsOf(const ZipPackage& package) {
    std::vector<SheetEntry> sheets;
    const std::optional<std::string> book = package.Content(kBook), links = package.Content(kBookLinks);
    Util::XmlDocument bookXml, linksXml;
    if (!book || !links || !bookXml.LoadXml(*book) || !linksXml.LoadXml(*links)) return sheets;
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
    for (const char* name : {"drawing", "legacyDrawing"}) {
        std::smatch found;
        if (std::regex_search(sheet, found, std::regex(std::string("<") + name + " [^>]*/>")))
            drawings += found[0];
    }
    return drawings;
}

bool AddSheet(ZipPackage& package, const Util::TString& name, const std::string& content) {
    std::optional<std::string> types = package.Content(kContentTypes), book = package.Content(kBook),
                               links = package.Content(kBookLinks);
    if (!types || !book || !links) return false;
    int number = 1;
    while (package.Has("xl/worksheets/sheet" + std::to_string(number) + ".xml")) ++number;
    const std::string part = "worksheets/sheet" + std::to_string(number) + ".xml";
    int sheetId = 0;
    const std::regex ids("sheetId=\"(\\d+)\"");
    for (std::sregex_iterator match(book->begin(), book->end(), ids), end; match != end; ++match) {
        sheetId = std::max(sheetId, NumberOf((*match)[1]));
    }
    const std::string link = "rIdReport" + std::to_string(number);
    const bool added = InsertBefore(*types, "</Types>",
                                    "<Override PartName=\"/xl/" + part +
                                        "\" ContentType=\"application/vnd.openxmlformats-"
                                        "officedocument.spreadsheetml.worksheet+xml\"/>") &&
                       InsertBefore(*links, "</Relationships>",
                                    "<Relationship Id=\"" + link +
                                        "\" Type=\"http://schemas.openxmlformats.org/officeDocument/"
                                        "2006/relationships/worksheet\" Target=\"" +
                                        part + "\"/>") &&
                       InsertBefore(*book, "</sheets>",
                                    "<sheet name=\"" + Escaped(name) + "\" sheetId=\"" +
                                        std::to_string(sheetId + 1) + "\" r:id=\"" + link + "\"/>");
    if (!added) return false;
    package.Put(kContentTypes, *types);
    package.Put(kBook, *book);
    package.Put(kBookLinks, *links);
    package.Put("xl/" + part, content);
    return true;
}

// The order of calculation is worked out anew when the file is opened.
void Recalculate(ZipPackage& package) {
    std::string types = package.Content(kContentTypes).value_or(""),
                book = package.Content(kBook).value_or(""), links = package.Content(kBookLinks).value_or("");
    types = std::regex_replace(types, std::regex("<Override [^>]*calcChain[^>]*/>"), "");
    links = std::regex_replace(links, std::regex("<Relationship [^>]*calcChain[^>]*/>"), "");
    book = std::regex_replace(book, std::regex("<calcPr[^>]*/>"), "<calcPr fullCalcOnLoad=\"1\"/>");
    if (book.find("<calcPr") == std::string::npos)
        InsertBefore(book, "</workbook>", "<calcPr fullCalcOnLoad=\"1\"/>");
    package.Put(kContentTypes, types);
    package.Put(kBookLinks, links);
    package.Put(kBook, book);
    package.Remove(kChain);
}

bool IsOpenElsewhere(const std::filesystem::path& path) {
    std::error_code error;
    const std::string name = path.filename().string();
    return std::filesystem::exists(path.parent_path() / (".~lock." + name + "#"), error) ||
           std::filesystem::exists(path.parent_path() / ("~$" + name), error);
}

Util::TString FreeName(const std::vector<SheetEntry>& sheets, const Util::TString& wanted) {
    Util::TString name = wanted.IsEmpty() ? Util::TString("Report") : wanted;
    const Util::TString base = name;
    const auto taken = [&](const SheetEntry& sheet) { return Util::CompareStrings(sheet.name, name) == 0; };
    for (int count = 2; std::any_of(sheets.begin(), sheets.end(), taken); ++count) {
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
                       const Util::TString& sheetName) {
    const std::optional<std::string> content = made.Content("xl/worksheets/sheet1.xml"),
                                     looks = made.Content(kStyles);
    std::optional<std::string> styles = package.Content(kStyles);
    const std::vector<SheetEntry> sheets = SheetsOf(package);
    if (!content || !looks || !styles || sheets.empty()) return kNotRead;
    const int shift = MergeStyles(*styles, *looks);
    std::string sheet = Shifted(Shifted(*content, "s", shift), "style", shift);
    package.Put(kStyles, *styles);
    Unselect(sheet);
    if (options.kind == kNewSheet) {
        return AddSheet(package, FreeName(sheets, sheetName), sheet) ? "" : kNotRead;
    }
    const auto old = std::find_if(sheets.begin(), sheets.end(), [&](const SheetEntry& entry) {
        return Util::CompareStrings(entry.name, options.sheetName) == 0;
    });
    if (old == sheets.end()) return Util::FormatText("It has no sheet \"%s\".", options.sheetName);
    InsertBefore(sheet, "</worksheet>", DrawingsOf(package.Content(old->part).value_or("")));
    package.Put(old->part, sheet);
    return {};
}

}  // namespace

Util::TString UpdateWorkbook(const ExportOptions& options, const Util::TString& sheetName,
                             const Util::TString& made) {
    ZipPackage package, sheet;
    const bool read = sheet.Read(made) && package.Read(options.path);
    std::error_code error;
    std::filesystem::remove(Util::ToPath(made), error);
    if (!read) return kNotRead;
    if (IsOpenElsewhere(Util::ToPath(options.path))) return "It is open in another program.";
    const Util::TString reason = PutSheet(package, sheet, options, sheetName);
    if (!reason.IsEmpty()) return reason;
    Recalculate(package);
    OutputFile::Writer file(options.path);
    return package.Write(file) && file.Commit() ? Util::TString() : file.Error();
}

std::vector<Util::TString> SheetNames(const Util::TString& path) {
    std::vector<Util::TString> names;
    ZipPackage package;
    if (!package.Read(path)) return names;
    for (const SheetEntry& sheet : SheetsOf(package)) names.push_back(sheet.name);
    return names;
}

Util::TString ExportIdOf(const Util::TString& path) {
    ZipPackage package;
    Util::XmlDocument properties;
    if (!package.Read(path) || !properties.LoadXml(package.Content("docProps/custom.xml").value_or("")))
        return {};
    for (const Util::XmlNode* property : properties.GetElementsByTagName("property")) {
        Util::TString name;
        if (property->Attribute("name", name) && name == "ReportExportId") return property->Text();
    }
    return {};
}
