#include "host/foundation/internal/stringfile.h"

#include <charconv>
#include <optional>

namespace stringfile {
namespace {

constexpr std::string_view kBlanks = " \t\r";

std::string_view WithoutBlanks(std::string_view text) {
    const std::size_t first = text.find_first_not_of(kBlanks);
    return first == std::string_view::npos ? std::string_view() : text.substr(first);
}

bool IsEndOrComment(std::string_view rest) {
    rest = WithoutBlanks(rest);
    return rest.empty() || rest.front() == ';';
}

// The number in front, which is taken off the line.
std::optional<int> TakeNumber(std::string_view& line) {
    int number = 0;
    const auto [end, error] = std::from_chars(line.data(), line.data() + line.size(), number);
    if (error != std::errc()) return std::nullopt;
    line.remove_prefix(static_cast<std::size_t>(end - line.data()));
    return number;
}

class Reader {
public:
    Contents Run(std::string_view text) {
        while (!text.empty()) {
            const std::size_t end = text.find('\n');
            ++lineNumber;
            ReadLine(text.substr(0, end));
            text = end == std::string_view::npos ? std::string_view() : text.substr(end + 1);
        }
        return std::move(contents);
    }

private:
    void Mistake(const std::string& what) {
        contents.mistakes.push_back("line " + std::to_string(lineNumber) + ": " + what);
    }

    void ReadLine(std::string_view line) {
        if (IsEndOrComment(line)) return;
        line = WithoutBlanks(line);
        if (line.front() == '[')
            ReadBlock(line.substr(1));
        else
            ReadEntry(line);
    }

    void ReadBlock(std::string_view line) {
        const std::optional<int> number = TakeNumber(line);
        if (!number || !line.starts_with(']') || !IsEndOrComment(line.substr(1)))
            return Mistake("not a block");
        const auto [place, isNew] = contents.blocks.try_emplace(*number);
        if (!isNew) Mistake("block " + std::to_string(*number) + " occurs twice");
        block = &place->second;
    }

    void ReadEntry(std::string_view line) {
        const std::optional<int> number = TakeNumber(line);
        line = WithoutBlanks(line);
        if (!number || !line.starts_with('=')) return Mistake("not an entry");
        line = WithoutBlanks(line.substr(1));
        if (!line.starts_with('"')) return Mistake("the text must stand in quotes");
        const std::optional<std::string> text = TakeText(line);
        if (!text) return;
        if (!IsEndOrComment(line)) return Mistake("something follows the text");
        if (!block) return Mistake("an entry before the first block");
        if (!block->try_emplace(*number, *text).second)
            Mistake("entry " + std::to_string(*number) + " occurs twice");
    }

    std::optional<std::string> TakeText(std::string_view& line) {
        constexpr std::string_view kEscapes = "nt\"\\", kMeanings = "\n\t\"\\";
        std::string text;
        for (std::size_t i = 1; i < line.size(); ++i) {
            if (line[i] == '"') {
                line.remove_prefix(i + 1);
                return text;
            }
            if (line[i] != '\\') {
                text += line[i];
                continue;
            }
            const std::size_t escape = ++i < line.size() ? kEscapes.find(line[i]) : std::string_view::npos;
            if (escape == std::string_view::npos) {
                Mistake("unknown escape");
                return std::nullopt;
            }
            text += kMeanings[escape];
        }
        Mistake("the closing quote is missing");
        return std::nullopt;
    }

    Contents contents;
    Block* block = nullptr;
    int lineNumber = 0;
};

}  // namespace

Contents Read(std::string_view text) { return Reader().Run(text); }

}  // namespace stringfile
