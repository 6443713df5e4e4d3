// The message file: what numbered messages say, their buttons, and the answer of unattended runs.

#include "host/foundation/asciitexts.h"
#include "host/foundation/stringresources.h"
#include "host/windows/dialogs.h"

namespace {

struct Message {
    Util::TString title, text;
    std::vector<MsgText::Button> buttons;
    int unattended = MsgText::kOk;
};

std::string_view Trimmed(std::string_view text) {
    const auto first = text.find_first_not_of(" \t\r");
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

// The words between quotes; "\n" is a line break, any other character after "\" stands for itself.
Util::TString Unquoted(std::string_view value) {
    std::string words;
    for (std::size_t i = value.starts_with('"') ? 1 : 0; i < value.size() && value[i] != '"'; ++i) {
        if (value[i] == '\\' && i + 1 < value.size()) {
            ++i;
            words += value[i] == 'n' ? '\n' : value[i];
        } else {
            words += value[i];
        }
    }
    return Util::TString(words);
}

void ReadLine(Message& message, std::string_view key, std::string_view value) {
    constexpr std::string_view kButton = "button.";
    if (key == "title") message.title = Unquoted(value);
    if (key == "text") message.text = Unquoted(value);
    if (key == "unattended") message.unattended = LeadingNumber(value);
    if (key.starts_with(kButton)) {
        message.buttons.push_back({LeadingNumber(key.substr(kButton.size())), Unquoted(value)});
    }
}

std::map<int, Message> ReadMessages() {
    std::map<int, Message> messages;
    const std::optional<Util::TString> file = ReadResourceFile("messages.txt");
    if (!file) return messages;
    Message* current = nullptr;
    std::string_view rest = *file;
    while (!rest.empty()) {
        const std::string_view line = Trimmed(rest.substr(0, rest.find('\n')));
        rest.remove_prefix(std::min(rest.size(), std::min(rest.find('\n'), rest.size() - 1) + 1));
        const auto equals = line.find('=');
        if (line.starts_with('[')) {
            current = &messages[LeadingNumber(line.substr(1))];
        } else if (current && !line.starts_with(';') && equals != std::string_view::npos) {
            ReadLine(*current, Trimmed(line.substr(0, equals)), Trimmed(line.substr(equals + 1)));
        }
    }
    return messages;
}

const Message* FindMessage(int number) {
    static const std::map<int, Message> messages = ReadMessages();
    const auto found = messages.find(number);
    return found == messages.end() ? nullptr : &found->second;
}

}  // namespace

MsgText::MsgText(Util::TString finished) : pattern(std::move(finished)), unattended(kOk) {}
MsgText::MsgText(const char* finished) : pattern(finished), unattended(kOk) {}
MsgText::MsgText(HINSTANCE module, int block, int entry)
    : pattern(GetIndStringC(module, block, entry)), unattended(kOk) {}

MsgText::MsgText(int hostMessage) : unattended(kOk) {
    if (const Message* message = FindMessage(hostMessage)) {
        pattern = message->text;
        title = message->title;
        buttons = message->buttons;
        unattended = message->unattended;
        return;
    }
    for (const int block : {2000, 2001, 2003}) {
        if (pattern.IsEmpty()) pattern = GetWZWinString(block, hostMessage);
    }
}

MsgText& MsgText::Arg(const Util::TString& value) {
    args.push_back(value);
    return *this;
}

Util::TString MsgText::Text() const {
    Util::TString text = pattern;
    if (!args.empty()) text.FormatPositional(pattern, args);
    return text;
}
