#include "host/forms/internal/formresource.h"

#include "host/foundation/asciitexts.h"
#include "host/foundation/status.h"
#include "host/foundation/stringresources.h"

namespace formresource {
namespace {

using Util::TString;

constexpr std::string_view kObjectKinds[] = {
    "text",  "link",      "button",  "picbutton", "menubutton", "viewbutton", "check",   "radio", "edit",
    "date",  "number",    "amount",  "time",      "pick",       "select",     "element", "list",  "table",
    "panel", "container", "picture", "tabs",      "tab",        "box",        "row"};
constexpr std::string_view kBlocks[] = {"tabs", "box", "row"};  // have lines of their own

bool IsOneOf(std::span<const std::string_view> words, std::string_view word) {
    return std::ranges::find(words, word) != words.end();
}

struct Token {
    std::string word;   // or the name before "="
    std::string value;  // behind "=", or the text in quotes
    bool isText = false, hasValue = false;
};

struct SourceLine {
    std::string file;
    int number = 0;
    std::vector<Token> tokens;
};

// Splits a line into words, texts and name=value.
class Tokenizer {
public:
    explicit Tokenizer(std::string_view itsText) : text(itsText) {}

    std::optional<std::vector<Token>> Run() {  // none: a text is not closed
        std::vector<Token> tokens;
        while (SkipBlanks()) {
            Token token;
            token.isText = text[at] == '"';
            if (!token.isText) {
                const std::size_t end = std::min(text.find_first_of(" \t=", at), text.size());
                token.word = text.substr(at, end - at);
                at = end;
                token.hasValue = at < text.size() && text[at] == '=';
                if (token.hasValue) ++at;
            }
            if ((token.isText || token.hasValue) && !TakeValue(token.value)) return std::nullopt;
            tokens.push_back(std::move(token));
        }
        return tokens;
    }

private:
    bool SkipBlanks() {
        while (at < text.size() && (text[at] == ' ' || text[at] == '\t' || text[at] == '\r')) ++at;
        return at < text.size();
    }

    bool TakeValue(std::string& value) {
        if (at >= text.size() || text[at] != '"') {
            const std::size_t end = std::min(text.find_first_of(" \t\r", at), text.size());
            value = text.substr(at, end - at);
            at = end;
            return true;
        }
        for (++at; at < text.size(); ++at) {
            if (text[at] == '"') return ++at, true;
            const bool escape = text[at] == '\\' && at + 1 < text.size();
            if (escape) ++at;
            value += escape && text[at] == 'n' ? '\n' : text[at];
        }
        return false;
    }

    std::string_view text;
    std::size_t at = 0;
};

struct Resources {
    std::map<short, Element> forms;
    std::map<short, std::vector<Element>> columns;
    std::map<short, std::vector<PickItem>> pickLists, menus;
    std::vector<TString> mistakes;
};

class Reader {
public:
    Resources Run() {
        const auto index = ReadResourceFile("forms/index.txt");
        for (const TString& file : (index ? *index : TString()).Tokenize("\r\n"))
            if (file[0] != '#') ReadFile(file);
        while (next < lines.size()) ReadEntry();
        return std::move(read);
    }

private:
    using Set = std::map<std::string, Element>;  // by number and by name

    void Mistake(const SourceLine& line, const std::string& what) {
        read.mistakes.push_back(Util::FormatText("%s, line %d: %s", line.file, line.number, what));
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "%s", read.mistakes.back());
    }

    void ReadFile(const TString& name) {
        const auto text = ReadResourceFile("forms/" + name);
        SourceLine line{name.c_str(), 0, {}};
        if (!text) return Mistake(line, "the file is missing");
        std::string_view rest = *text;
        while (!rest.empty()) {
            const std::size_t end = std::min(rest.find('\n'), rest.size());
            const std::string_view present = rest.substr(0, end);
            rest.remove_prefix(std::min(end + 1, rest.size()));
            ++line.number;
            auto tokens = Tokenizer(present).Run();
            if (!tokens) {
                Mistake(line, "the closing quote is missing");
            } else if (tokens->empty() || tokens->front().word.starts_with('#')) {
                continue;
            } else if (tokens->front().isText && !lines.empty()) {
                ContinueText(line, tokens->front().value);
            } else {
                line.tokens = std::move(*tokens);
                lines.push_back(line);
            }
        }
    }

    void ContinueText(const SourceLine& line, const std::string& more) {
        for (Token& token : lines.back().tokens) {
            if (!token.isText) continue;
            token.value += more;
            return;
        }
        Mistake(line, "there is no text to go on with");
    }

    void ReadEntry() {
        const SourceLine& line = lines[next++];
        const std::string& word = line.tokens.front().word;
        if (word == "objects" && line.tokens.size() > 1) return ReadSet(line.tokens[1].word);
        const Element entry = ReadObject(line);
        if (word == "form" || word == "toolbar") {
            Element form = entry;
            const auto set = sets.find(entry.Text("objects").c_str());
            form.lines = ReadLines(set == sets.end() ? nullptr : &set->second);
            for (std::size_t i = 1; i < line.tokens.size(); ++i) {  // those that are alike stand there once
                const auto number = NumberIn(line.tokens[i].word);
                if (!number) break;
                form.id = short(*number);
                Store(line, read.forms, form.id, form);
            }
        } else if (word == "picklist" || word == "menu") {
            Store(line, word == "menu" ? read.menus : read.pickLists, entry.id, ReadItems());
        } else if (word == "columns" || word == "table") {
            std::vector<Element> columns;
            while (const SourceLine* column = NextInBlock()) {
                columns.push_back(ReadObject(*column, true));
            }
            Store(line, read.columns, entry.id, std::move(columns));
        } else {
            Mistake(line, "unknown entry " + word);
        }
    }

    template <class Entries, class Entry>
    void Store(const SourceLine& line, Entries& entries, short id, Entry entry) {
        if (!entries.try_emplace(id, std::move(entry)).second)
            Mistake(line, "number " + std::to_string(id) + " occurs twice");
    }

    // Null at the end of the block.
    const SourceLine* NextInBlock() {
        if (next >= lines.size()) return nullptr;
        const SourceLine& line = lines[next++];
        return line.tokens.front().word == "end" ? nullptr : &line;
    }

    std::vector<PickItem> ReadItems() {
        std::vector<PickItem> items;
        while (const SourceLine* line = NextInBlock()) {
            const auto id = NumberIn(line->tokens.front().word);
            if (!id || line->tokens.size() < 2)
                Mistake(*line, "a number and a text are wanted");
            else
                items.push_back({*id, TString(line->tokens[1].value)});
        }
        return items;
    }

    void ReadSet(const std::string& name) {
        Set& set = sets[name];
        while (const SourceLine* line = NextInBlock()) {
            Element element = ReadObject(*line);
            if (IsOneOf(kBlocks, element.kind)) element.lines = ReadLines(&set);
            const std::string key = element.name.empty() ? std::to_string(element.id) : element.name;
            if (!set.try_emplace(key, std::move(element)).second) Mistake(*line, key + " occurs twice");
        }
    }

    std::vector<Line> ReadLines(const Set* set) {
        std::vector<Line> rows;
        while (const SourceLine* line = NextInBlock()) {
            const std::string& word = line->tokens.front().word;
            if (!IsOneOf(kObjectKinds, word)) {
                rows.push_back(ReadReferences(*line, set));
                continue;
            }
            Element element = ReadObject(*line);
            if (IsOneOf(kBlocks, element.kind)) element.lines = ReadLines(set);
            rows.push_back({std::move(element)});
        }
        return rows;
    }

    // "1 18 16", or one with texts and attributes of its own: 3 "As of".
    Line ReadReferences(const SourceLine& line, const Set* set) {
        Line objects;
        for (const Token& token : line.tokens) {
            const bool isOwnPart = token.isText || token.hasValue;
            const auto found = set && !isOwnPart ? set->find(token.word) : Set::const_iterator();
            if (isOwnPart && !objects.empty())
                Add(objects.back(), token);
            else if (set && !isOwnPart && found != set->end())
                objects.push_back(found->second);
            else
                Mistake(line, "unknown object " + token.word);
        }
        return objects;
    }

    static void Add(Element& element, const Token& token) {
        if (token.isText)
            element.title = TString(token.value);
        else
            element.attributes[token.word] = token.value;
    }

    // columns: the line begins with the number, and its kind is a flag.
    static Element ReadObject(const SourceLine& line, bool isColumn = false) {
        Element element;
        bool named = isColumn;
        if (!isColumn) element.kind = line.tokens.front().word;
        for (std::size_t i = isColumn ? 0 : 1; i < line.tokens.size(); ++i) {
            const Token& token = line.tokens[i];
            const auto number = NumberIn(token.word);
            const bool isPlain = !token.isText && !token.hasValue;
            if (isPlain && number && i < 2) {
                element.id = static_cast<short>(*number);
                named = true;
            } else if (isPlain && !named && i == 1 && element.kind == "box") {
                element.name = token.word;
            } else {
                Add(element, token);
            }
        }
        return element;
    }

    std::vector<SourceLine> lines;
    std::size_t next = 0;
    std::map<std::string, Set> sets;
    Resources read;
};

const Resources& All() {
    static const Resources resources = Reader().Run();
    return resources;
}

template <class Entry>
const Entry* Find(const std::map<short, Entry>& entries, short id) {
    const auto found = entries.find(id);
    return found == entries.end() ? nullptr : &found->second;
}

}  // namespace

int Element::Number(const char* attribute, int absent) const {
    const auto found = attributes.find(attribute);
    return found == attributes.end() ? absent : NumberIn(found->second).value_or(absent);
}

TString Element::Text(const char* attribute) const {
    const auto found = attributes.find(attribute);
    return found == attributes.end() ? TString() : TString(found->second);
}

const Element* FindForm(short id) { return Find(All().forms, id); }
const std::vector<Element>* FindColumns(short id) { return Find(All().columns, id); }
const std::vector<PickItem>* FindPickList(short id) { return Find(All().pickLists, id); }
const std::vector<PickItem>* FindMenu(short id) { return Find(All().menus, id); }
const std::vector<TString>& Mistakes() { return All().mistakes; }

}  // namespace formresource
