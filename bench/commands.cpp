#include "bench/commands.h"

#include <regex>

#include "engine/definitions/ddm.h"
#include "engine/manager/reportcommands.h"
#include "engine/report/questions.h"
#include "host/shell/menutable.h"

namespace {

struct PlainQuery {
    const char* command;
    const char* query;
};

constexpr const char* kLines =
    "SELECT t.view, t.number, t.doc_number, l.date, l.account_id, l.other_id, l.name_id, l.memo, l.amount"
    " FROM line l JOIN trans t ON t.id = l.trans_id WHERE l.posting = 1"
    " AND l.date BETWEEN 20240101 AND 20241231 ORDER BY l.date, t.number, l.line_no";

constexpr const char* kByTransaction =
    "SELECT t.view, t.number, t.doc_number, t.modified_by, l.date, l.account_id, l.name_id, l.memo, l.amount"
    " FROM trans t JOIN line l ON l.trans_id = t.id WHERE l.posting = 1"
    " AND l.date BETWEEN 20240101 AND 20241231 ORDER BY t.number, l.line_no";
constexpr const char* kTrail =  // its dates are those of entry
    "SELECT t.view, t.number, t.doc_number, t.modified_by, l.date, l.account_id, l.name_id, l.memo, l.amount"
    " FROM trans t JOIN line l ON l.trans_id = t.id ORDER BY t.number, l.line_no";
constexpr const char* kHeads =
    "SELECT t.view, t.date, t.doc_number, l.account_id, l.other_id, l.source_name_id, l.memo, l.amount"
    " FROM trans t JOIN line l ON l.trans_id = t.id AND l.line_no = 0 AND l.kind = 0"
    " WHERE t.posting = 1 AND t.date BETWEEN 20240101 AND 20241231 ORDER BY t.date, t.number";

// The accounts of types 10 to 14 make the result.
constexpr const char* kResults =
    "SELECT account_id, amount FROM line WHERE posting = 1 AND date BETWEEN 20240101 AND 20241231"
    " AND +account_id IN (SELECT id FROM account WHERE type BETWEEN 10 AND 14)";
constexpr const char* kResultsByClass =
    "SELECT account_id, class_id, amount FROM line WHERE posting = 1 AND date BETWEEN 20240101 AND 20241231"
    " AND +account_id IN (SELECT id FROM account WHERE type BETWEEN 10 AND 14)";
constexpr const char* kBalances =
    "SELECT date, account_id, amount FROM line WHERE posting = 1 AND date BETWEEN 0 AND 20241231";
constexpr const char* kBalancesByClass =
    "SELECT date, account_id, class_id, amount FROM line WHERE posting = 1 AND date BETWEEN 0 AND 20241231";
constexpr const char* kBalancesAndAdjustments =
    "SELECT l.date, l.account_id, t.adjusting, l.amount FROM line l NOT INDEXED"
    " JOIN trans t ON t.id = l.trans_id WHERE l.posting = 1 AND l.date BETWEEN 0 AND 20241231";

// These read on through the whole file: to look up a year's lines by their date would take longer. The types
// of transactions are those of sales; kind 1 are stock lines.
constexpr const char* kResultsByName =
    "SELECT account_id, name_id, source_name_id, amount FROM line NOT INDEXED"
    " WHERE posting = 1 AND date BETWEEN 20240101 AND 20241231"
    " AND account_id IN (SELECT id FROM account WHERE type BETWEEN 10 AND 14)";
constexpr const char* kSales =
    "SELECT item_id, name_id, source_name_id, amount FROM line NOT INDEXED"
    " WHERE posting = 1 AND date BETWEEN 20240101 AND 20241231"
    " AND item_id IS NOT NULL AND view IN (4, 5, 6, 25) AND kind = 0";
constexpr const char* kSalesAndCosts =
    "SELECT item_id, kind, quantity, amount FROM line NOT INDEXED"
    " WHERE posting = 1 AND date BETWEEN 20240101 AND 20241231"
    " AND item_id IS NOT NULL AND view IN (4, 5, 6, 25) AND kind <> 1";
constexpr const char* kSalesByRep =
    "SELECT t.rep_id, l.amount FROM line l NOT INDEXED JOIN trans t ON t.id = l.trans_id"
    " WHERE l.posting = 1 AND l.date BETWEEN 20240101 AND 20241231"
    " AND l.item_id IS NOT NULL AND l.view IN (4, 5, 6, 25) AND l.kind = 0";

constexpr const char* kReceivables =  // what is open of them
    "SELECT date, due_date, billed_date, name_id, source_name_id, open_amount FROM line"
    " WHERE account_id IN (SELECT id FROM account WHERE type = 1) AND open_amount <> 0 AND posting = 1"
    " AND date <= 20241231";

constexpr PlainQuery kQueries[] = {
    {"pandl_standard", kResults},
    {"pandl_class", kResultsByClass},
    {"pandl_job", kResultsByName},
    {"bs_standard", kBalances},
    {"bs_summary", kBalances},
    {"trial_balance", kBalances},
    {"adjusted_trial_balance", kBalancesAndAdjustments},
    {"bs_by_class", kBalancesByClass},
    {"income_tax_prep", kResults},
    {"ar_agingsummary", kReceivables},
    {"sales_customer_summary", kSales},
    {"sales_item_summary", kSalesAndCosts},
    {"sales_sales_rep_summary", kSalesByRep},
    {"general_ledger", kLines},
    {"trans_det_by_acct", kLines},
    {"rpt_custom_detail", kLines},
    {"journal", kByTransaction},
    {"audit_trail", kTrail},
    {"trans_by_date", kHeads},
};

constexpr const char* kMovements =
    "SELECT date, item_id, quantity, amount FROM line NOT INDEXED WHERE item_id IS NOT NULL AND date <= "
    "20241231";

constexpr PlainQuery kStockQueries[] = {
    {"inventory_valuesummary", kMovements},
    {"inventory_statusbyitem", kMovements},
    {"inventory_valuedetail",
     "SELECT t.view, t.doc_number, l.date, l.item_id, l.source_name_id, l.on_hand, l.amount"
     " FROM movement l JOIN trans t ON t.id = l.trans_id WHERE l.date BETWEEN 20240101 AND 20241231"
     " ORDER BY l.item_id, l.date, t.number"},
    {"customer_contact", "SELECT id, name, contact, phone FROM name WHERE type = 0 ORDER BY name"},
    {"item_listing", "SELECT id, name, description, sales_price FROM item ORDER BY name"},
};

const char* QueryOf(const TString& name, bool stock) {
    for (const PlainQuery& row : kQueries)
        if (name == row.command) return row.query;
    if (!stock) return nullptr;
    for (const PlainQuery& row : kStockQueries)
        if (name == row.command) return row.query;
    return nullptr;
}

TString ByNumber(StandardReportType type) {
    constexpr const char* kYear =
        "&defaultdaterangeid=13&calendartype=1&defaultdaterangelow=2024/1/1&defaultdaterangehigh=2024/12/31";
    return Util::FormatText("stdreport_byid?ID=%d%s", type, ContainsDateSetting(type) ? kYear : "");
}

// The commands of class-based definitions take no dates, so their reports are opened by number.
TString WithTheYear(const ReportOpeningCommand& command) {
    const TString dated = command.Name() + "?From=2024/1/1&To=2024/12/31";
    if (command.ObjectionTo(CCommandAndArgs(dated).Arguments()).IsEmpty()) return dated;
    for (unsigned number = 0; number < rpt::kNoReportType; ++number) {
        const auto type = StandardReportType(number);
        const auto* definition = DDM::ReportDefinitionManager::Instance().GetReportDefinition(type);
        if (definition && CCommandAndArgs(definition->GetCommandName()).Command() == command.Name())
            return ByNumber(type);
    }
    return command.Name();
}

// Some entries of the menus have no command of their own.
void AddNumberedReports(std::vector<BenchCommand>& commands) {
    TString catalogue;
    ACE::AccessPointList::FindByID("REPORTS_NAVIGATOR")->Render(catalogue);
    const std::string text = catalogue.c_str();
    const std::regex numbered("stdreport_byid\\?ID=(\\d+)");
    for (std::sregex_iterator i(text.begin(), text.end(), numbered), end; i != end; ++i)
        commands.push_back({i->str(), ByNumber(StandardReportType(std::stoi((*i)[1])))});
}

}  // namespace

std::vector<BenchCommand> AllReportCommands(bool stock) {
    std::vector<BenchCommand> commands;
    for (const WZCommand* command : WZCommands.All()) {
        if (const auto* opening = dynamic_cast<const ReportOpeningCommand*>(command))
            commands.push_back({command->Name(), WithTheYear(*opening), QueryOf(command->Name(), stock)});
    }
    AddNumberedReports(commands);
    for (const TString name : {"general_ledger", "audit_trail"})
        commands.push_back({name + "_all_dates", name + "?From=1900/1/1&To=2024/12/31"});
    return commands;
}

BenchCommand CommandNamed(const TString& name, bool stock) {
    const std::vector<BenchCommand> commands = AllReportCommands(stock);
    const auto found = std::ranges::find(commands, name, &BenchCommand::name);
    return found != commands.end() ? *found : BenchCommand{name, name};
}
