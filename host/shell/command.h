// Commands: everything the program can do, by name.
//
// A command has a text like an address: "wzw:pandl_standard?From=20240301&To=20240315". Menus, links, saved
// desktops and the command line keep such texts; the map of commands finds the object that does the work. Who
// can do something adds a command and nothing else changes; a command that nobody offers is refused openly.
#pragma once

#include "host/lists/edlist.h"
#include "host/shell/appmsg.h"

class CArguments {  // ordered name/value texts; names match without regard to case
public:
    bool IsEmpty() const { return arguments.empty(); }
    bool Has(const Util::TString& name) const;
    bool GetString(const Util::TString& name, Util::TString& out) const;  // false: absent, out untouched
    Util::TString GetString(const Util::TString& name) const;             // empty when absent
    bool GetLong(const Util::TString& name,
                 std::int64_t& out) const;  // leading digits, none = 0; false: absent

    // Each replaces an earlier value of the name.
    void PutString(const Util::TString& name, const Util::TString& value);
    void PutLong(const Util::TString& name,
                 std::int64_t value);  // also an address, for a command that runs at once
    void PutEdListElem(const Util::TString& name,
                       const CAbstractEdListElement& element);  // its exportable id

    using Argument = std::pair<Util::TString, Util::TString>;
    const std::vector<Argument>& All() const { return arguments; }

private:
    const Argument* Find(const Util::TString& name) const;
    std::vector<Argument> arguments;
};

class CCommandAndArgs {  // a command text taken apart
public:
    CCommandAndArgs(const Util::TString& text);
    CCommandAndArgs(const Util::TString& command, const Util::TString& argumentText);  // "&a=1&b=2"
    CCommandAndArgs(const Util::TString& command, const CArguments& arguments);

    const Util::TString& Command() const { return command; }  // the name without "wzw:"
    const CArguments& Arguments() const { return arguments; }
    Util::TString ToText() const;  // what menus and batch commands keep

private:
    Util::TString command;
    CArguments arguments;
};

class WZCommandMap;

enum class CommandWork {
    InAWindow,    // somebody has to see it: without a window there is nothing that it could do
    OpensReport,  // done only when a window has opened
    Unattended    // done where it says so
};

// How a command is called. It passes over arguments that it does not know; who types one is told.
struct CommandUse {
    CommandWork work = CommandWork::InAWindow;
    std::vector<const char*> arguments{};
    std::vector<std::vector<const char*>> needs{};  // one of each, when nobody can be asked for it
};

class WZCommand {
public:
    WZCommand(HINSTANCE module, const Util::TString& id);  // takes its texts from the menu table

    // mayShow and mayRun name a check of access: "" or "IsUserAdmin".
    WZCommand(const Util::TString& name, const Util::TString& description,
              const Util::TString& arguments = {}, const Util::TString& note = {},
              const Util::TString& help = {}, const Util::TString& mayShow = {},
              const Util::TString& mayRun = {});
    virtual ~WZCommand();
    WZCommand(const WZCommand&) = delete;
    WZCommand& operator=(const WZCommand&) = delete;

    const Util::TString& Name() const { return name; }  // without "wzw:"
    const Util::TString& MayRun() const { return mayRun; }
    virtual Util::TString VisibleName() const;  // the menu table's text, else help, description or name
    virtual CommandUse Use() const { return {}; }

    // Negative: refused or failed.
    virtual std::int32_t Execute(const CArguments& arguments, const WZCommandMap* map) const = 0;

    // The same with a request and a reply. As it stands it calls Execute and leaves the reply alone.
    virtual std::int32_t ExecuteRestAPI(const CArguments& arguments, const WZCommandMap* map,
                                        const Util::TString& request, Util::TString& reply) const;

private:
    Util::TString name, description, help, mayRun;
};

using CommandProcedure = std::function<std::int32_t(const CArguments&, const WZCommandMap*)>;

class WZGenericCommand : public WZCommand {  // a name with a procedure
public:
    WZGenericCommand(HINSTANCE module, const Util::TString& id, CommandProcedure procedure,
                     CommandUse use = {});
    CommandUse Use() const override { return use; }
    std::int32_t Execute(const CArguments& arguments, const WZCommandMap* map) const override;

private:
    CommandProcedure procedure;
    CommandUse use;
};

class WZCommandMap {
public:
    void Add(WZCommand* command);  // owns it from now on; a second command of one name is deleted and logged
    const WZCommand* Find(const Util::TString& name) const;  // null: nobody offers it
    std::vector<const WZCommand*> All() const;               // in order of adding

private:
    std::vector<std::unique_ptr<WZCommand>> commands;
    std::unordered_map<std::string, const WZCommand*> byName;  // lower case
};
extern WZCommandMap WZCommands;

// Both return after the command has ended. A command that nobody offers, that the user may not run or that
// fails is reported to the user and answered with a negative number.
std::int32_t ExecuteCommand(const CCommandAndArgs& command);
std::int32_t ExecuteCommand(const Util::TString& name, const CArguments& arguments);
std::int32_t ExecuteCommandInCurrentContext(const CCommandAndArgs& command);  // the same
std::int32_t ExecuteCommandInCurrentContext(const Util::TString& name, const CArguments& arguments);
void ExecuteCommandDelayed(const Util::TString& commandText);  // after the present message
void ShowHelpTopic(const Util::TString& topic);                // such as "HAP_RPT_SNAPSHOT"; empty: nothing

inline constexpr std::int32_t kCommandNotOffered = std::int32_t(0x80004001);
inline constexpr std::int32_t kCommandNotAllowed = std::int32_t(0x80070005);

// Behind "itemprice_customer_ask": runs the price list whose own form asks for the customer.
std::int32_t CmdCreateItemPriceListingForACustomerReport(const CArguments& arguments,
                                                         const WZCommandMap* map);

class DelayedCreateNewBudget : public AppMsg {  // runs command "new_budget"
public:
    void ProcessMsg() override;
};
class DelayedCreateNewForecast : public AppMsg {  // runs command "new_forecast"
public:
    void ProcessMsg() override;
};

class CWzxCommandsMgr {  // documents that our own windows read, by address: "wzx://Lists/Reports.xml"
public:
    static CWzxCommandsMgr* Instance();
    using Handler =
        std::function<std::int32_t(const CArguments&, std::string& document)>;  // 0 = document filled
    void Add(const Util::TString& url, Handler handler);
    std::int32_t Fetch(const Util::TString& url, std::string& document) const;  // unknown address: 0x80004001

private:
    std::map<Util::TString, Handler> handlers;
};
