#include "host/shell/command.h"

#include <charconv>

#include "host/foundation/asciitexts.h"
#include "host/shell/internal/menurows.h"
#include "host/shell/preferences.h"
#include "host/shell/users.h"
#include "host/windows/dialogs.h"

namespace {

using Util::TString;

constexpr const char* kScheme = "wzw:";

// A command's name without the mark of default items and without its scheme.
TString BareName(const TString& text) {
    TString name = text.Left(1) == "*" ? text.Mid(1) : text;
    const TString scheme = kScheme;
    return GlueCompare(name.Mid(0, scheme.Length()), scheme) == 0 ? name.Mid(scheme.Length()) : name;
}

// No argument's name begins with a blank: in "ReportTitle=Profit & Loss" the & belongs to the text.
std::vector<TString> SplitArguments(const TString& text) {
    std::vector<TString> parts;
    for (const TString& part : text.Tokenize("&")) {
        if (part[0] == ' ' && !parts.empty())
            parts.back() += "&" + part;
        else
            parts.push_back(part);
    }
    return parts;
}

CArguments ParseArguments(const TString& text) {
    CArguments arguments;
    for (const TString& argument : SplitArguments(text)) {
        const std::size_t equals = argument.Find("=");
        const TString value = equals == Util::npos ? TString() : argument.Mid(equals + 1);
        arguments.PutString(DecodeURIComponent(argument.Mid(0, equals)), DecodeURIComponent(value));
    }
    return arguments;
}

// As EncodeURIComponent, but what addresses are made of stays readable.
TString Encode(const TString& text) {
    std::string out;
    for (const char c : std::string_view(text)) {
        if (c == '/' || c == ':' || c == ',')
            out += c;
        else
            out += std::string_view(EncodeURIComponent(TString(std::string_view(&c, 1))));
    }
    return TString(out);
}

bool IsAllowed(const WZCommand& command) {
    return command.MayRun() != "IsUserAdmin" || CurrentUserIsAdminUser();
}

std::int32_t Refuse(std::int32_t code, const MsgText& text) {
    WZInfoMsgO(text);
    return code;
}

}  // namespace

const CArguments::Argument* CArguments::Find(const TString& name) const {
    for (const Argument& argument : arguments)
        if (GlueCompare(argument.first, name) == 0) return &argument;
    return nullptr;
}

bool CArguments::Has(const TString& name) const { return Find(name) != nullptr; }

bool CArguments::GetString(const TString& name, TString& out) const {
    const Argument* argument = Find(name);
    if (argument) out = argument->second;
    return argument != nullptr;
}

TString CArguments::GetString(const TString& name) const {
    TString value;
    GetString(name, value);
    return value;
}

bool CArguments::GetLong(const TString& name, std::int64_t& out) const {
    const Argument* argument = Find(name);
    if (!argument) return false;
    const std::string_view digits = argument->second;
    out = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), out);
    return true;
}

void CArguments::PutString(const TString& name, const TString& value) {
    if (Argument* known = const_cast<Argument*>(Find(name)))
        known->second = value;
    else
        arguments.emplace_back(name, value);
}

void CArguments::PutLong(const TString& name, std::int64_t value) {
    PutString(name, Util::FormatText("%d", value));
}
void CArguments::PutEdListElem(const TString& name, const CAbstractEdListElement& element) {
    PutLong(name, element.GetExportableID());
}

CCommandAndArgs::CCommandAndArgs(const TString& text) {
    const std::size_t question = text.Find("?");
    command = BareName(text.Mid(0, question));
    if (question != Util::npos) arguments = ParseArguments(text.Mid(question + 1));
}

CCommandAndArgs::CCommandAndArgs(const TString& itsCommand, const TString& argumentText)
    : command(BareName(itsCommand)), arguments(ParseArguments(argumentText)) {}

CCommandAndArgs::CCommandAndArgs(const TString& itsCommand, const CArguments& itsArguments)
    : command(BareName(itsCommand)), arguments(itsArguments) {}

TString CCommandAndArgs::ToText() const {
    TString text = TString(kScheme) + command;
    const char* separator = "?";
    for (const auto& [name, value] : arguments.All()) {
        text += separator + Encode(name) + "=" + Encode(value);
        separator = "&";
    }
    return text;
}

WZCommand::WZCommand(HINSTANCE, const TString& id) : name(BareName(id)) {}

WZCommand::WZCommand(const TString& itsName, const TString& itsDescription, const TString&, const TString&,
                     const TString& itsHelp, const TString&, const TString& itMayRun)
    : name(BareName(itsName)), description(itsDescription), help(itsHelp), mayRun(itMayRun) {}

WZCommand::~WZCommand() = default;

TString WZCommand::VisibleName() const {
    for (const TString& text : {menurows::TextOf(name), help, description})
        if (!text.IsEmpty()) return text;
    return name;
}

std::int32_t WZCommand::ExecuteRestAPI(const CArguments& arguments, const WZCommandMap* map, const TString&,
                                       TString&) const {
    return Execute(arguments, map);
}

WZGenericCommand::WZGenericCommand(HINSTANCE module, const TString& id, CommandProcedure itsProcedure,
                                   CommandUse itsUse)
    : WZCommand(module, id), procedure(std::move(itsProcedure)), use(std::move(itsUse)) {}

std::int32_t WZGenericCommand::Execute(const CArguments& arguments, const WZCommandMap* map) const {
    return procedure(arguments, map);
}

WZCommandMap WZCommands;

void WZCommandMap::Add(WZCommand* command) {
    std::unique_ptr<WZCommand> owned(command);
    if (!Util::Ops::Verify(command != nullptr, "command != nullptr")) return;
    if (!byName.try_emplace(AsciiLower(command->Name()), command).second) {
        Util::Ops::Log(Util::Ops::kWarning, Util::Ops::kOrdinary, "Command %s is there already",
                       command->Name());
        return;
    }
    commands.push_back(std::move(owned));
}

const WZCommand* WZCommandMap::Find(const TString& name) const {
    const auto found = byName.find(AsciiLower(BareName(name)));
    return found == byName.end() ? nullptr : found->second;
}

std::vector<const WZCommand*> WZCommandMap::All() const {
    std::vector<const WZCommand*> all;
    for (const auto& command : commands) all.push_back(command.get());
    return all;
}

std::int32_t ExecuteCommand(const CCommandAndArgs& wanted) {
    RefreshPreferences();
    const WZCommand* command = WZCommands.Find(wanted.Command());
    if (!command) {
        const TString text = menurows::TextOf(wanted.Command());
        return Refuse(
            kCommandNotOffered,
            MsgText("%1 is not part of this program.").Arg(text.IsEmpty() ? wanted.Command() : text));
    }
    if (!IsAllowed(*command))
        return Refuse(kCommandNotAllowed, MsgText("You may not do this. Ask %1.").Arg(GetOwnerUserName()));
    try {
        TString reply;
        return command->ExecuteRestAPI(wanted.Arguments(), &WZCommands, {}, reply);
    } catch (const std::exception& error) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary, "Command %s failed: %s", wanted.Command(),
                       error.what());
        return Refuse(E_FAIL,
                      MsgText("%1 failed. The log of the program says more.").Arg(command->VisibleName()));
    }
}

std::int32_t ExecuteCommand(const TString& name, const CArguments& arguments) {
    return ExecuteCommand(CCommandAndArgs(name, arguments));
}
std::int32_t ExecuteCommandInCurrentContext(const CCommandAndArgs& command) {
    return ExecuteCommand(command);
}
std::int32_t ExecuteCommandInCurrentContext(const TString& name, const CArguments& arguments) {
    return ExecuteCommand(name, arguments);
}

namespace {

class DelayedCommand : public AppMsg {
public:
    explicit DelayedCommand(const TString& itsText) : text(itsText) {}
    void ProcessMsg() override { ExecuteCommand(CCommandAndArgs(text)); }

private:
    TString text;
};

}  // namespace

void ExecuteCommandDelayed(const TString& commandText) {
    new DelayedCommand(commandText);  // the queue owns it
}

std::int32_t CmdCreateItemPriceListingForACustomerReport(const CArguments& arguments, const WZCommandMap*) {
    return ExecuteCommand("itemprice_customer", arguments);
}

void DelayedCreateNewBudget::ProcessMsg() { ExecuteCommand("new_budget", CArguments()); }
void DelayedCreateNewForecast::ProcessMsg() { ExecuteCommand("new_forecast", CArguments()); }

CWzxCommandsMgr* CWzxCommandsMgr::Instance() {
    static CWzxCommandsMgr manager;
    return &manager;
}

void CWzxCommandsMgr::Add(const TString& url, Handler handler) { handlers[url] = std::move(handler); }

std::int32_t CWzxCommandsMgr::Fetch(const TString& url, std::string& document) const {
    const std::size_t question = url.Find("?");
    const auto found = handlers.find(url.Mid(0, question));
    if (found == handlers.end()) return kCommandNotOffered;
    const CArguments arguments =
        question == Util::npos ? CArguments() : ParseArguments(url.Mid(question + 1));
    return found->second(arguments, document);
}

void ShowHelpTopic(const TString& topic) {
    if (topic.IsEmpty()) return;
    CArguments arguments;
    arguments.PutString("action", "show");
    arguments.PutString("hapid", topic);
    arguments.PutString("scope", "topic");
    arguments.PutString("mode", "default");
    ExecuteCommand("wzhelp", arguments);
}
