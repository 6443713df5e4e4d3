#include "host/lists/internal/listdefs.h"

#include "host/lists/internal/childtables.h"

namespace lists {
namespace {

using enum EdListTypeType;
using enum ColumnForm;

template <class R>
std::shared_ptr<ElementRecord> Make() {
    return std::make_shared<R>();
}

constexpr const char* kByParent = "ifnull(parent_id, 0), name COLLATE NOCASE";
constexpr const char* kByName = "name COLLATE NOCASE";

// A list that knows nothing but names.
ListDef NamesOnly(EdListTypeType type, const char* table, bool hasParents) {
    return {type, table, hasParents, nullptr, hasParents ? kByParent : kByName, Make<ElementRecord>, {}};
}

ListDef Accounts() {
    using R = AccntRecord;
    return {Accnts,
            "account",
            true,
            "type",
            kByParent,
            Make<R>,
            {{"number", At(&R::number)},
             {"description", At(&R::description)},
             {"currency_id", At(&R::currency), Reference, Currencies, "NULL: home currency"},
             {"tax_line", At(&R::taxLine), Nullable, None, "NULL not assigned, 0 not tax related"},
             {"special_kind", At(&R::specialKind), Reference, None,
              "accounts that the program finds by itself; NULL for all others"}}};
}

ListDef NameList() {
    using R = NameRecord;
    return {Names,
            "name",
            true,
            "type",
            kByParent,
            Make<R>,
            {{"print_as", At(&R::printAs)},
             {"company", At(&R::company)},
             {"title", At(&R::title)},
             {"first_name", At(&R::firstName)},
             {"middle_name", At(&R::middleName)},
             {"last_name", At(&R::lastName)},
             {"contact", At(&R::contact)},
             {"alt_contact", At(&R::altContact)},
             {"phone", At(&R::phone)},
             {"alt_phone", At(&R::altPhone)},
             {"fax", At(&R::fax)},
             {"email", At(&R::email)},
             {"account_no", At(&R::accountNumber)},
             {"tax_id", At(&R::taxId)},
             {"send_method", At(&R::sendMethod), Plain, None, "0 none, 1 e-mail, 2 mail"},
             {"is_1099", At(&R::is1099)},
             {"has_notes", At(&R::hasNotes)},
             {"currency_id", At(&R::currency), Reference, Currencies},
             {"terms_id", At(&R::terms), Reference, Terms},
             {"rep_id", At(&R::rep), Reference, SalesReps},
             {"customer_type_id", At(&R::customerType), Reference, CustomerTypes},
             {"vendor_type_id", At(&R::vendorType), Reference, VendorTypes},
             {"job_type_id", At(&R::jobType), Reference, JobTypes},
             {"job_status", At(&R::jobStatus)},
             {"tax_code_id", At(&R::taxCode), Reference, SalesTaxCodes},
             {"tax_item_id", At(&R::taxItem), Reference, Items}},
            ReadAddresses,
            WriteAddresses};
}

ListDef ItemList() {
    using R = ItemRecord;
    return {
        Items,
        "item",
        true,
        "type",
        kByParent,
        Make<R>,
        {{"description", At(&R::description)},
         {"purchase_description", At(&R::purchaseDescription)},
         {"has_purchase_info", At(&R::hasPurchaseInfo), Plain, None, "cost and expense account of its own"},
         {"sales_price", At(&R::salesPrice), Price},
         {"price_is_percent", At(&R::priceIsPercent)},
         {"unit_cost", At(&R::unitCost), Price},
         {"income_id", At(&R::incomeAccnt), Reference, Accnts},
         {"cogs_id", At(&R::cogsAccnt), Reference, Accnts},
         {"asset_id", At(&R::assetAccnt), Reference, Accnts},
         {"vendor_id", At(&R::vendor), Reference, Names},
         {"tax_agency_id", At(&R::taxAgency), Reference, Names},
         {"tax_code_id", At(&R::taxCode), Reference, SalesTaxCodes},
         {"category_id", At(&R::category), Reference, Categories},
         {"unit_set_id", At(&R::unitSet), Reference, Units},
         {"reorder_min", At(&R::reorderMin), Quantity},
         {"reorder_max", At(&R::reorderMax), Quantity},
         {"build_min", At(&R::buildMin), Quantity},
         {"build_max", At(&R::buildMax), Quantity},
         {"barcode", At(&R::barcode)}},
        ReadItemTables,
        WriteItemTables};
}

ListDef SiteList() {
    return {Sites,
            "site",
            true,
            nullptr,
            kByParent,
            Make<SiteRecord>,
            {{"special_kind", At(&SiteRecord::specialKind), Plain, None,
              "1 the unspecified site, 3 \"no bin\"; bins have a parent"}}};
}

ListDef ItemSiteList() {
    using R = ItemSiteRecord;
    return {ItemSites,
            "item_site",
            false,
            nullptr,
            nullptr,
            Make<R>,
            {{"item_id", At(&R::item), Reference, Items},
             {"site_id", At(&R::site), Reference, Sites},
             {"reorder_min", At(&R::reorderMin), Quantity},
             {"reorder_max", At(&R::reorderMax), Quantity},
             {"build_min", At(&R::buildMin), Quantity},
             {"build_max", At(&R::buildMax), Quantity}}};
}

ListDef UnitList() {
    using R = UnitRecord;
    return {Units,
            "unit",
            true,
            nullptr,
            kByParent,
            Make<R>,
            {{"abbreviation", At(&R::abbreviation)},
             {"factor", At(&R::factor), Plain, None, "base units in one of this unit"},
             {"type", At(&R::type)},
             {"purchase_id", At(&R::purchaseUnit), Reference, Units, "of a set (no parent): its usual units"},
             {"sales_id", At(&R::salesUnit), Reference, Units},
             {"shipping_id", At(&R::shippingUnit), Reference, Units}}};
}

ListDef CurrencyList() {
    using R = CurrencyRecord;
    return {Currencies,
            "currency",
            false,
            nullptr,
            kByName,
            Make<R>,
            {{"code", At(&R::code)}, {"is_home", At(&R::isHome)}}};
}

ListDef TermList() {
    using R = TermRecord;
    return {Terms,
            "terms",
            false,
            nullptr,
            kByName,
            Make<R>,
            {{"type", At(&R::type), Plain, None, "0 days after the date, 1 a day of the month"},
             {"due_days", At(&R::dueDays)},
             {"discount_days", At(&R::discountDays)},
             {"discount_percent", At(&R::discountPercent), Price},
             {"min_days", At(&R::minDays)}}};
}

ListDef SalesRepList() {
    return {SalesReps,
            "sales_rep",
            false,
            nullptr,
            kByName,
            Make<SalesRepRecord>,
            {{"name_id", At(&SalesRepRecord::nameEntry), Reference, Names, "name: the initials"}}};
}

ListDef SalesTaxCodeList() {
    return {SalesTaxCodes,
            "sales_tax_code",
            false,
            nullptr,
            kByName,
            Make<SalesTaxCodeRecord>,
            {{"is_taxable", At(&SalesTaxCodeRecord::isTaxable)}}};
}

ListDef WorkersCompList() {
    return {WorkersCompCodes,
            "workers_comp_code",
            false,
            nullptr,
            kByName,
            Make<WorkersCompRecord>,
            {{"description", At(&WorkersCompRecord::description)}}};
}

ListDef PriceLevelList() {
    return {PriceLevels,
            "price_level",
            false,
            nullptr,
            kByName,
            Make<PriceLevelRecord>,
            {{"percent", At(&PriceLevelRecord::percent), Price, None, "NULL: prices for each item"}},
            ReadLevelPrices,
            WriteLevelPrices};
}

ListDef PriceRuleList() {
    using R = PriceRuleRecord;
    return {PriceRules,
            "price_rule",
            false,
            nullptr,
            kByName,
            Make<R>,
            {{"description", At(&R::description)},
             {"start_date", At(&R::start)},
             {"end_date", At(&R::end)},
             {"kind", At(&R::change), Plain, None, "0 percentage off, 1 amount off, 2 fixed price"},
             {"value", At(&R::value), Price}},
            ReadRuleScopes,
            WriteRuleScopes};
}

ListDef PayItemList() {
    using R = PayItemRecord;
    return {PayItems,
            "pay_item",
            false,
            "type",
            kByName,
            Make<R>,
            {{"rate", At(&R::rate), Price},
             {"rate_is_percent", At(&R::rateIsPercent)},
             {"annual_limit", At(&R::annualLimit), Money},
             {"expense_id", At(&R::expenseAccnt), Reference, Accnts},
             {"liability_id", At(&R::liabilityAccnt), Reference, Accnts},
             {"tax_tracking", At(&R::taxTracking)},
             {"payment_schedule", At(&R::paymentSchedule)}}};
}

ListDef MemRptList() {
    using R = MemRptRecord;
    return {
        MemRpts,
        "mem_report",
        true,
        nullptr,
        kByParent,
        Make<R>,
        {{"is_group", At(&R::isGroup)},
         {"record_no", At(&R::storedRecord), Plain, None, "the stored report, table 27 of the keyed records"},
         {"record_size", At(&R::storedSize)},
         {"is_shared", At(&R::isShared)}}};
}

ListDef MemTransList() {
    using R = MemTransRecord;
    return {MemTrans,
            "mem_transaction",
            true,
            nullptr,
            kByParent,
            Make<R>,
            {{"type", At(&R::type)},
             {"account_id", At(&R::account), Reference, Accnts},
             {"amount", At(&R::amount), Money},
             {"frequency", At(&R::frequency)},
             {"is_automatic", At(&R::isAutomatic)},
             {"next_date", At(&R::nextDate)}}};
}

ListDef ToDoList() {
    using R = ToDoRecord;
    return {ToDoNotes,
            "todo_note",
            false,
            nullptr,
            nullptr,
            Make<R>,
            {{"with_id", At(&R::with), Reference, Names, "name: the note's text"},
             {"date", At(&R::date)},
             {"type", At(&R::type)},
             {"priority", At(&R::priority)},
             {"status", At(&R::status)}}};
}

}  // namespace

const std::vector<ListDef>& ListDefs() {
    static const std::vector<ListDef> defs = {
        Accounts(),
        NameList(),
        ItemList(),
        NamesOnly(Classes, "class", true),
        TermList(),
        NamesOnly(ShipMethods, "ship_method", false),
        NamesOnly(CustomerTypes, "customer_type", true),
        NamesOnly(VendorTypes, "vendor_type", true),
        NamesOnly(PayMethods, "pay_method", false),
        MemTransList(),
        MemRptList(),
        PayItemList(),
        ToDoList(),
        NamesOnly(JobTypes, "job_type", true),
        SalesRepList(),
        PriceLevelList(),
        SalesTaxCodeList(),
        NamesOnly(Vehicles, "vehicle", false),
        WorkersCompList(),
        UnitList(),
        CurrencyList(),
        SiteList(),
        PriceRuleList(),
        NamesOnly(Categories, "category", true),
        NamesOnly(CustomStyles, "custom_style", false),
        ItemSiteList(),
    };
    return defs;
}

const ListDef* FindListDef(EdListTypeType type) {
    for (const ListDef& def : ListDefs()) {
        if (def.type == type) return &def;
    }
    return nullptr;
}

namespace {

struct Binder {
    DBMgr::Statement& statement;
    int index;
    ColumnForm form;

    void operator()(std::int32_t value) const {
        const bool isNone = (form == Reference && value == 0) || (form == Nullable && value < 0);
        isNone ? statement.BindNull(index) : statement.Bind(index, std::int64_t{value});
    }
    void operator()(bool value) const { statement.Bind(index, std::int64_t{value}); }
    void operator()(double value) const { statement.Bind(index, value); }
    void operator()(const Util::TString& value) const { statement.Bind(index, value); }
    void operator()(DateType32 value) const { statement.Bind(index, value); }
    void operator()(const BalType& value) const {
        form == Money ? statement.BindMoney(index, value) : statement.BindQuantity(index, value);
    }
};

struct Reader {
    const DBMgr::Statement& statement;
    int index;
    ColumnForm form;

    void operator()(std::int32_t& value) const {
        value = form == Nullable && statement.IsNull(index) ? -1 : std::int32_t(statement.Int(index));
    }
    void operator()(bool& value) const { value = statement.Int(index) != 0; }
    void operator()(double& value) const { value = statement.Real(index); }
    void operator()(Util::TString& value) const { value = statement.Text(index); }
    void operator()(DateType32& value) const { value = statement.Date(index); }
    void operator()(BalType& value) const {
        value = form == Money ? statement.Money(index) : statement.Quantity(index);
        if (form == Price) value.SetKind(0);
    }
};

}  // namespace

void BindColumn(DBMgr::Statement& statement, int index, const Column& column, const ElementRecord& record) {
    std::visit([&](auto member) { Binder{statement, index, column.form}(record.*member); }, column.member);
}

void MakeQuantity(const Column& column, ElementRecord& record) {
    if (column.form != Quantity) return;
    std::visit(
        [&](auto member) {
            if constexpr (std::is_same_v<std::remove_reference_t<decltype(record.*member)>, BalType>)
                record.*member = Bal2Qnty(record.*member);
        },
        column.member);
}

void ReadColumn(const DBMgr::Statement& statement, int index, const Column& column, ElementRecord& record) {
    std::visit([&](auto member) { Reader{statement, index, column.form}(record.*member); }, column.member);
}

bool HaveSameColumns(const ListDef& def, const ElementRecord& a, const ElementRecord& b) {
    if (a.name != b.name || a.parent != b.parent || a.kind != b.kind || a.isActive != b.isActive ||
        a.isDeleted != b.isDeleted || a.modTime != b.modTime || a.extra != b.extra)
        return false;
    return std::all_of(def.columns.begin(), def.columns.end(), [&](const Column& column) {
        return std::visit([&](auto member) { return a.*member == b.*member; }, column.member);
    });
}

}  // namespace lists
