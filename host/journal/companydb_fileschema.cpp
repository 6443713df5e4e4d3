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

// With the bracket that closes the first one.
std::span<const std::string> Bracketed(std::span<const std::string> tokens) {
    int depth = 0;
    for (std::size_t i = 0; i < tokens.size(); ++i) {
        depth += (tokens[i] == "(") - (tokens[i] == ")");
        if (depth == 0) return tokens.first(i + 1);
    }
    return tokens;
}

// Compares columns with one another and with values, and neither calls nor makes anything.
bool OnlyCompares(std::span<const std::string> tokens) {
    constexpr std::string_view kSigns = "(),.=<>!", kCostly[] = {"like", "glob", "match", "regexp"},
                               kBeforeBracket[] = {"in", "and", "or", "not", "where", "ifnull"};
    for (std::size_t i = 0; i < tokens.size(); ++i) {
        const std::string& token = tokens[i];
        const char next = i + 1 < tokens.size() ? tokens[i + 1][0] : ' ';
        const bool isSign = token.size() == 1 && token != "_" && std::ispunct(token[0]) != 0;
        const bool isKnown =
            !isSign ? next != '(' || std::ranges::count(kBeforeBracket, token) != 0
                    : kSigns.find(token) != kSigns.npos || (token == "-" && std::isdigit(next) != 0);
        if (!isKnown || std::ranges::count(kCostly, token) != 0) return false;
    }
    return true;
}

// The column that is computed, or that has such a rule ("check", "default") in which something is; of a rule
// for the whole table its first word. Empty: there is none.
std::string ComputingColumn(const Tokens& table, const std::vector<std::string_view>& rules) {
    int depth = 0;
    std::string column;
    for (std::size_t i = 1; i + 1 < table.size(); ++i) {
        const std::string &token = table[i], &before = table[i - 1];
        if (depth == 1 && (before == "(" || before == ",")) column = token;
        depth += (token == "(") - (token == ")");
        if (table[i + 1] != "(") continue;
        const bool isRule = std::ranges::count(rules, token) != 0;
        if (token == "as" || (isRule && !OnlyCompares(Bracketed(std::span(table).subspan(i + 1)))))
            return column;
    }
    return {};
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

Util::TString FileSchema::ComputingPart() const {
    const auto partOf = [](const std::string& table, const std::string& part) {
        return Util::TString(part + " in its table " + table);
    };
    std::set<std::string> reached;  // that saving reads or writes
    for (const Entry& table : entries_) {
        if (table.type != "table") continue;
        const Tokens text = TokensOf(table.text);
        const bool isOwn = IsOwn(table), follows = Has(text, "references");  // what becomes of others' rows
        if (!isOwn && !follows) continue;
        reached.insert(table.name);
        if (isOwn && text.size() > 1 && text[1] == "virtual") return partOf(table.name, text[1]);
        std::vector<std::string_view> rules;
        if (isOwn || Has(text, "set") || Has(text, "update")) rules.push_back("check");
        if (isOwn || HasBoth(text, "set", "default")) rules.push_back("default");
        if (const std::string column = ComputingColumn(text, rules); !column.empty())
            return partOf(table.name, column);
    }
    for (const Entry& index : entries_) {
        if (index.type != "index" || !reached.contains(index.table)) continue;
        const Tokens text = TokensOf(index.text);
        if (!OnlyCompares({std::ranges::find(text, "("), text.end()})) return partOf(index.table, index.name);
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
            areOthersPlain = areOthersPlain && ComputingColumn(text, {"check"}).empty();
    }
    return areOthersPlain ? std::vector<std::string>{"1"} : own;
}

}  // namespace DBMgr
