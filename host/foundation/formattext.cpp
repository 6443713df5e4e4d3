// The directives of FormatText.
#include <cstdio>

#include "host/foundation/internal/utf8.h"
#include "host/foundation/texts.h"

namespace Util {
namespace {

constexpr int kMostColumns = 1000;  // of one directive; more is a mistake in the format

struct Directive {
    std::string flags;
    int width = 0;
    int precision = -1;
    char kind = '\0';
};

class Formatter {
public:
    Formatter(const char* text, std::span<const FormatArgument> arguments)
        : format(text ? text : ""), args(arguments) {}

    std::string Run() {
        while (at < format.size()) {
            const char c = format[at++];
            if (c != '%')
                out += c;
            else if (at < format.size() && format[at] == '%')
                out += format[at++];
            else
                Print(ReadDirective());
        }
        return std::move(out);
    }

private:
    char Peek() const { return at < format.size() ? format[at] : '\0'; }
    const FormatArgument* NextArgument() { return used < args.size() ? &args[used++] : nullptr; }

    int ReadNumber() {
        if (Peek() == '*') {
            ++at;
            const FormatArgument* argument = NextArgument();
            const auto* number = argument ? std::get_if<FormatArgument::Number>(&argument->value) : nullptr;
            return number ? static_cast<int>(
                                std::clamp<std::int64_t>(number->asSigned, -kMostColumns, kMostColumns))
                          : 0;
        }
        int value = 0;
        while (Peek() >= '0' && Peek() <= '9')
            value = std::min(value * 10 + (format[at++] - '0'), kMostColumns);
        return value;
    }

    Directive ReadDirective() {
        Directive directive;
        while (Peek() != '\0' && std::string_view("-+ 0#").find(Peek()) != npos)
            directive.flags += format[at++];
        directive.width = ReadNumber();
        if (directive.width < 0) {
            directive.flags += '-';
            directive.width = -directive.width;
        }
        if (Peek() == '.') {
            ++at;
            directive.precision = ReadNumber();
        }
        while (Peek() != '\0' && std::string_view("hljztL").find(Peek()) != npos) ++at;
        if (at < format.size()) directive.kind = format[at++];
        return directive;
    }

    // printf itself does numbers; the directive is rebuilt for the type that is really there.
    template <class T>
    void PrintNumber(const Directive& directive, const char* length, T number) {
        const std::string spec = "%" + directive.flags + "*.*" + length + directive.kind;
        const int size =
            std::snprintf(nullptr, 0, spec.c_str(), directive.width, directive.precision, number);
        if (size <= 0) return;
        std::string text(static_cast<std::size_t>(size) + 1, '\0');
        std::snprintf(text.data(), text.size(), spec.c_str(), directive.width, directive.precision, number);
        text.pop_back();
        out += text;
    }

    void PrintText(const Directive& directive, std::string_view text) {
        if (directive.precision >= 0)
            text = text.substr(0, utf8::BorderBefore(text, static_cast<std::size_t>(directive.precision)));
        const std::size_t length = directive.width > 0 ? TString(text).CharCount() : 0;
        const auto width = static_cast<std::size_t>(directive.width);
        const std::string padding(width > length ? width - length : 0, ' ');
        const bool left = directive.flags.find('-') != std::string::npos;
        if (!left) out += padding;
        out += text;
        if (left) out += padding;
    }

    void Print(const Directive& directive) {
        const FormatArgument* argument = NextArgument();
        if (!argument) {
            out += '?';
            return;
        }
        const auto* number = std::get_if<FormatArgument::Number>(&argument->value);
        const auto* fraction = std::get_if<double>(&argument->value);
        const auto* text = std::get_if<std::string_view>(&argument->value);
        const auto isKind = [&](std::string_view kinds) {
            return directive.kind != '\0' && kinds.find(directive.kind) != npos;
        };
        if (number && isKind("di")) {
            PrintNumber(directive, "ll", static_cast<long long>(number->asSigned));
        } else if (number && isKind("uxX")) {
            PrintNumber(directive, "ll", static_cast<unsigned long long>(number->asUnsigned));
        } else if (number && isKind("c")) {
            std::string character;
            utf8::Append(character, static_cast<char32_t>(number->asUnsigned));
            PrintText(directive, character);
        } else if (fraction && isKind("fFgGeE")) {
            PrintNumber(directive, "", *fraction);
        } else if (text && isKind("s")) {
            PrintText(directive, *text);
        } else {
            out += '?';
        }
    }

    std::string_view format;
    std::span<const FormatArgument> args;
    std::size_t at = 0;
    std::size_t used = 0;
    std::string out;
};

}  // namespace

TString FormatArguments(const char* format, std::span<const FormatArgument> args) {
    return TString(std::string_view(Formatter(format, args).Run()));
}

}  // namespace Util
