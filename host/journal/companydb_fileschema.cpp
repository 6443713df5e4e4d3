#include "host/foundation/asciitexts.h"
#include "host/journal/internal/fileschema.h"

namespace DBMgr {
namespace {

using Tokens = std::vector<std::string>;  // words, signs, and what stands in quotes, in small letters

// The end of the blank or comment at the start of `text`; 0 when there is none.
std::size_t BlankLength(std::string_view text) {
    const auto through = [&](std::string_view end) {
        const std::size_t at = text.find(end, 2);
        return at == text.npos ? text.size() : at + end.size();
    };
    if (text.starts_with("--")) return through("\n");
    if (text.starts_with("/*")) return through("*/");
    if (text.starts_with("\xEF\xBB\xBF")) return 3;
    return static_cast<unsigned char>(text[0]) <= ' ';
}

// Of a name or text in quotes, in which two of them stand for one.
std::size_t QuotedLength(std::string_view text) {
    const char end = text[0] == '[' ? ']' : text[0];
    std::size_t at = text.find(end, 1);
    while (end != ']' && at != text.npos && text.substr(at + 1).starts_with(end)) at = text.find(end, at + 2);
    return at == text.npos ? text.size() : at + 1;
}

Tokens TokensOf(std::string_view text) {
    constexpr std::string_view kQuotes = "'\"`[";
    const auto isInWord = [](char c) { return c < 0 || c == '_' || c == '$' || std::isalnum(c) != 0; };
    Tokens tokens;
    while (!text.empty()) {
        std::size_t length = BlankLength(text);
        if (length == 0) {
            length = 1;
            if (kQuotes.find(text[0]) != kQuotes.npos)
                length = QuotedLength(text);
            else if (isInWord(text[0]))
                length = std::size_t(std::ranges::find_if_not(text, isInWord) - text.begin());
            tokens.push_back(AsciiLower(text.substr(0, length)));
        }
        text.remove_prefix(length);
    }
    return tokens;
}

bool Has(const Tokens& tokens, std::string_view word) { return std::ranges::count(tokens, word) != 0; }
bool HasBoth(const Tokens& tokens, std::string_view word, std::string_view next) {
    const std::string_view both[] = {word, next};
    return !std::ranges::search(tokens, both).empty();
}

// What stands between the commas of CREATE TABLE name (...): columns and rules.
std::set<Tokens> DefinitionsIn(const Tokens& table) {
    std::set<Tokens> definitions;
    Tokens present;
    int depth = 0;
    for (const std::string& token : table) {
        depth -= token == ")";
        const bool ends = depth == 0 || (depth == 1 && token == ",");
        if (ends && !present.empty()) definitions.insert(std::exchange(present, {}));
        if (depth == 0 && token == ")") break;
        if (!ends) present.push_back(token);
        depth += token == "(";
    }
    return definitions;
}

// In its brackets stand names and numbers alone, as in DECIMAL(10, 2), REFERENCES trans(id) and the columns
// of an index: nothing is computed.
bool IsPlain(const Tokens& tokens) {
    constexpr std::string_view kOrders[] = {"asc", "desc", "collate"};
    int depth = 0;
    std::string_view before;
    for (const std::string& token : tokens) {
        const bool isSign = token.size() == 1 && std::ispunct(token[0]) != 0 && token != "_";
        const bool isName = before == "(" || before == "," || before == "collate";
        depth -= token == ")";
        if (depth > 0 && token != "," && (isSign || (!isName && !std::ranges::count(kOrders, token))))
            return false;
        depth += token == "(";
        before = token;
    }
    return !Has(tokens, "where");
}

}  // namespace

FileSchema::FileSchema(Connection& connection, std::vector<std::string_view> made, int& result)
    : made_(std::move(made)) {
    sqlite3_stmt* rows = nullptr;
    if (result == SQLITE_OK)
        result = sqlite3_prepare_v2(connection.db, "SELECT type, name, tbl_name, sql FROM sqlite_schema", -1,
                                    &rows, nullptr);
    // The database takes these texts up to their first zero byte and in any case, so a "Trigger\0" is one for
    // it, too.
    const auto text = [&](int column) {
        const unsigned char* bytes = sqlite3_column_text(rows, column);
        return std::string(bytes ? reinterpret_cast<const char*>(bytes) : "");
    };
    while (result == SQLITE_OK && sqlite3_step(rows) == SQLITE_ROW)
        entries_.push_back({AsciiLower(text(0)), AsciiLower(text(1)), AsciiLower(text(2)), text(3)});
    sqlite3_finalize(rows);
}

bool FileSchema::IsMade(const std::string& text) const {
    return std::ranges::any_of(made_, [&](std::string_view step) { return step.find(text) != step.npos; });
}

bool FileSchema::IsOwn(const Entry& table) const {
    return table.name == "schema_part" || IsMade("CREATE TABLE " + table.name + " (");
}

bool FileSchema::HasSubstitutes() const {
    return std::ranges::any_of(entries_, [&](const Entry& view) {
        return view.type == "view" &&
               (IsOwn(view) || (IsMade("CREATE VIEW " + view.name + " ") && !IsMade(view.text)));
    });
}

// As the program made it, at most with further plain columns.
bool FileSchema::IsAsMade(const Entry& table) const {
    std::set<Tokens> made;
    for (const std::string_view step : made_) {
        const std::size_t at = step.find("CREATE TABLE " + table.name + " (");
        if (at == step.npos) continue;
        const std::size_t next = std::min(step.find("\nCREATE ", at), step.size());
        made.merge(DefinitionsIn(TokensOf(step.substr(at, next - at))));
    }
    const Tokens text = TokensOf(table.text);
    return !Has(text, "virtual") && std::ranges::all_of(DefinitionsIn(text), [&](const Tokens& definition) {
        return made.contains(definition) || IsPlain(definition);
    });
}

Util::TString FileSchema::ComputingTable() const {
    std::set<std::string> reached;  // that saving reads or writes
    for (const Entry& table : entries_) {
        if (table.type != "table") continue;
        const Tokens text = TokensOf(table.text);
        const bool isOwn = IsOwn(table), follows = Has(text, "references");  // what becomes of others' rows
        if (isOwn || follows) reached.insert(table.name);
        const bool isChanged = Has(text, "set") || Has(text, "update");
        const bool computes = HasBoth(text, "as", "(") || (isChanged && HasBoth(text, "check", "(")) ||
                              (HasBoth(text, "set", "default") && HasBoth(text, "default", "("));
        if (isOwn ? !IsAsMade(table) : follows && computes) return Util::TString(table.name);
    }
    for (const Entry& index : entries_) {
        if (index.type == "index" && reached.contains(index.table) && !IsMade(index.text) &&
            !IsPlain(TokensOf(index.text)))
            return Util::TString(index.table);
    }
    return {};
}

Util::TString FileSchema::ForeignTrigger() const {
    const auto found = std::ranges::find_if(
        entries_, [&](const Entry& entry) { return entry.type == "trigger" && !IsMade(entry.text); });
    return found == entries_.end() ? Util::TString() : Util::TString(found->name);
}

std::vector<std::string> FileSchema::Checkable() const {
    std::vector<std::string> own;
    bool areOthersPlain = true;
    for (const Entry& table : entries_) {
        if (table.type != "table") continue;
        const Tokens text = TokensOf(table.text);
        if (IsOwn(table))
            own.push_back(table.name);
        else
            areOthersPlain = areOthersPlain && !HasBoth(text, "as", "(") && !HasBoth(text, "check", "(");
    }
    return areOthersPlain ? std::vector<std::string>{"1"} : own;
}

}  // namespace DBMgr
