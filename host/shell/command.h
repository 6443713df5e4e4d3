#pragma once
#include "host/lists/edlist.h"
#include "host/shell/appmsg.h"
class CArguments {  // ordered name/value texts; names match without regard to case
public:
    bool IsEmpty() const;
    bool Has(const Util::TString& name) const;
    // false: absent, out untouched
    bool GetString(const Util::TString& name, Util::TString& out) const;
    Util::TString GetString(const Util::TString& name) const;  // empty when absent
    // leading decimal digits, none = 0; false: absent
    bool GetLong(const Util::TString& name, std::int64_t& out) const;
    // replaces an earlier value
    void PutString(const Util::TString& name, const Util::TString& value);
    // also carries an address for a command that runs before the call returns
    void PutLong(const Util::TString& name, std::int64_t value);
    // writes GetExportableID() in decimal
    void PutEdListElem(const Util::TString& name, const CAbstractEdListElement&);
};

class CCommandAndArgs {
public:
    CCommandAndArgs(const Util::TString& text);                                        // whole command text
    CCommandAndArgs(const Util::TString& command, const Util::TString& argumentText);  // "&a=1&b=2"
    CCommandAndArgs(const Util::TString& command, const CArguments&);
    const Util::TString& Command() const;  // name without "wzw:"
    const CArguments& Arguments() const;
    // what menus and batch commands keep
    Util::TString ToText() const;
};
class WZCommandMap;
class WZCommand {
public:
    // texts from the menu table
    WZCommand(HINSTANCE module, const Util::TString& id);
    WZCommand(const Util::TString& name, const Util::TString& description,
              const Util::TString& arguments = {}, const Util::TString& note = {},
              const Util::TString& help = {},
              // access checks: "" or "IsUserAdmin"
              const Util::TString& mayShow = {}, const Util::TString& mayRun = {});
    virtual ~WZCommand();
    const Util::TString& Name() const;  // without "wzw:"
    // first non-empty of: menu table text, help, description, name
    virtual Util::TString VisibleName() const;
    virtual Util::TString HelpDescription() const;  // description, else help
    // < 0 = refused or failed
    virtual std::int32_t Execute(const CArguments&, const WZCommandMap*) const = 0;
    virtual std::int32_t ExecuteRestAPI(const CArguments&, const WZCommandMap*,
                                        // default: Execute, reply untouched
                                        const Util::TString& request, Util::TString& reply) const;
};

using CommandProcedure = std::function<std::int32_t(const CArguments&, const WZCommandMap*)>;
class WZGenericCommand : public WZCommand {
public:
    WZGenericCommand(HINSTANCE, const Util::TString& id, CommandProcedure);
};

class WZCommandMap {
public:
    // takes ownership until the program ends; a second command of one name is deleted and logged
    void Add(WZCommand*);
    const WZCommand* Find(const Util::TString& name) const;  // null: nobody offers it
    std::vector<const WZCommand*> All() const;               // in order of adding
};
extern WZCommandMap WZCommands;

std::int32_t ExecuteCommand(const CCommandAndArgs&);
std::int32_t ExecuteCommand(const Util::TString& name, const CArguments&);
// the same; both return after the command has ended
std::int32_t ExecuteCommandInCurrentContext(const CCommandAndArgs&);
std::int32_t ExecuteCommandInCurrentContext(const Util::TString& name, const CArguments&);
// behind "itemprice_customer_ask", below
std::int32_t CmdCreateItemPriceListingForACustomerReport(const CArguments&, const WZCommandMap*);
// through the AppMsg queue, after the current message
void ExecuteCommandDelayed(const Util::TString& commandText);
// runs command "new_budget"
class DelayedCreateNewBudget : public AppMsg {
public:
    void ProcessMsg() override;
};
// runs command "new_forecast"
class DelayedCreateNewForecast : public AppMsg {
public:
    void ProcessMsg() override;
};
class CWzxCommandsMgr {  // documents read by our own windows
public:
    static CWzxCommandsMgr* Instance();
    // 0 = document filled
    using Handler = std::function<std::int32_t(const CArguments&, std::string& document)>;
    // "wzx://ReportNavigator/Standard.xml", "wzx://Lists/Reports.xml"
    void Add(const Util::TString& url, Handler);
    std::int32_t Fetch(const Util::TString& url, std::string& document) const;  // unknown URL: 0x80004001
};
