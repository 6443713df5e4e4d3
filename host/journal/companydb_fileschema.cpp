#include "host/foundation/asciitexts.h"
#include "host/journal/internal/fileschema.h"

namespace DBMgr {
namespace {

struct Token {
    enum Kind { Word, Quoted, Value, Sign } kind;
    std::string text;  // words in small letters
    bool Is(std::string_view word) const { return kind != Quoted && kind != Value && text == word; }
};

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

std::vector<Token> TokensOf(std::string_view text) {
    const auto isInWord = [](char c) { return c < 0 || c == '_' || c == '$' || std::isalnum(c) != 0; };
    std::vector<Token> tokens;
    while (!text.empty()) {
        std::size_t length = BlankLength(text);
        if (length == 0) {
            Token::Kind kind = Token::Sign;
            length = 1;
            if (std::string_view("'\"`[").find(text[0]) != std::string_view::npos) {
                kind = text[0] == '\'' ? Token::Value : Token::Quoted;
                length = QuotedLength(text);
            } else if (isInWord(text[0])) {
                kind = std::isdigit(text[0]) ? Token::Value : Token::Word;
                length = std::size_t(std::ranges::find_if_not(text, isInWord) - text.begin());
            }
            tokens.push_back({kind, AsciiLower(text.substr(0, length))});
        }
        text.remove_prefix(length);
    }
    return tokens;
}

using Tokens = std::span<const Token>;

// From the bracket at the start to the one that closes it.
Tokens Bracketed(Tokens tokens) {
    int depth = 0;
    for (std::size_t i = 0; i < tokens.size(); ++i) {
        depth += tokens[i].Is("(") - tokens[i].Is(")");
        if (depth == 0) return tokens.first(i + 1);
    }
    return tokens;
}

std::size_t Find(Tokens tokens, std::string_view word) {
    return std::size_t(std::ranges::find_if(tokens, [&](const Token& t) { return t.Is(word); }) -
                       tokens.begin());
}
bool Has(Tokens tokens, std::string_view word) { return Find(tokens, word) < tokens.size(); }

// Compares columns with one another and with values, and neither joins nor makes any.
bool OnlyCompares(Tokens tokens) {
    constexpr std::string_view kSigns = "(),.=<>!", kCostly[] = {"like", "glob", "match", "regexp"},
                               kBeforeBracket[] = {"in", "and", "or", "not", "where", "ifnull"};
    const auto isIn = [](const Token& token, std::span<const std::string_view> words) {
        return std::ranges::any_of(words, [&](std::string_view word) { return token.Is(word); });
    };
    for (std::size_t i = 0; i < tokens.size(); ++i) {
        const Token& token = tokens[i];
        const Token next = i + 1 < tokens.size() ? tokens[i + 1] : Token{Token::Sign, {}};
        const bool isCalled = (token.kind == Token::Word || token.kind == Token::Quoted) && next.Is("("),
                   isMinus = token.Is("-") && next.kind == Token::Value;
        if ((isCalled && !isIn(token, kBeforeBracket)) || isIn(token, kCostly) ||
            (token.kind == Token::Sign && kSigns.find(token.text) == kSigns.npos && !isMinus))
            return false;
    }
    return true;
}

// Columns can be computed from one another, so that few of them take for ever.
bool HasComputedColumns(Tokens table) { return Has(table, "as"); }

bool HasCostlyRules(Tokens table, std::string_view rule) {
    for (std::size_t i = 0; i + 1 < table.size(); ++i) {
        if (table[i].Is(rule) && table[i + 1].Is("(") && !OnlyCompares(Bracketed(table.subspan(i + 1))))
            return true;
    }
    return false;
}

// ON DELETE SET DEFAULT
bool GoesBackToDefaults(Tokens table) {
    return std::ranges::adjacent_find(table, [](const Token& one, const Token& next) {
               return one.Is("set") && next.Is("default");
           }) != table.end();
}

// CREATE INDEX name ON table (columns) WHERE condition
bool IsCostlyIndex(Tokens index) { return !OnlyCompares(index.subspan(Find(index, "("))); }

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

Util::TString FileSchema::ComputingTable() const {
    std::set<std::string> reached;  // that saving reads or writes
    for (const Entry& table : entries_) {
        if (table.type != "table") continue;
        const std::vector<Token> text = TokensOf(table.text);
        const bool isOwn = IsOwn(table),
                   follows = Has(text, "references");  // what becomes of other tables' rows
        const bool isChanged = isOwn || (follows && (Has(text, "set") || Has(text, "update")));
        if (isOwn || follows) reached.insert(table.name);
        const bool usesDefaults = isOwn || (follows && GoesBackToDefaults(text));
        if ((isOwn && Has(text, "virtual")) || ((isOwn || follows) && HasComputedColumns(text)) ||
            (isChanged && HasCostlyRules(text, "check")) || (usesDefaults && HasCostlyRules(text, "default")))
            return Util::TString(table.name);
    }
    for (const Entry& index : entries_) {
        if (index.type == "index" && reached.contains(index.table) && IsCostlyIndex(TokensOf(index.text)))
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
    bool areAllPlain = true;
    for (const Entry& table : entries_) {
        if (table.type != "table") continue;
        const std::vector<Token> text = TokensOf(table.text);
        areAllPlain = areAllPlain && !HasComputedColumns(text) && !HasCostlyRules(text, "check");
        if (IsOwn(table)) own.push_back(table.name);
    }
    return areAllPlain ? std::vector<std::string>{"1"} : own;
}

}  // namespace DBMgr
