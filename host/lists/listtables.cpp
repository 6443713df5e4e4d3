// The tables of all lists, and the triggers that count their changes.
#include "host/lists/internal/listdefs.h"
#include "host/lists/internal/taxform.h"
#include "host/lists/listproviders.h"

namespace {

using lists::Column;
using lists::ColumnForm;
using lists::ElementRecord;
using lists::ListDef;

// Tables beside those of the elements.
constexpr const char* kOtherTables = R"(
CREATE UNIQUE INDEX account_special ON account(special_kind);
CREATE UNIQUE INDEX item_site_place ON item_site(item_id, site_id);
-- Addresses of names. kind: 0 main (bill to), 1 shipping (ship to, ship from), of which there may be several
CREATE TABLE address (id INTEGER PRIMARY KEY,
  name_id INTEGER NOT NULL REFERENCES name(id),
  kind INTEGER NOT NULL DEFAULT 0,
  street1 TEXT NOT NULL DEFAULT '',
  street2 TEXT NOT NULL DEFAULT '',
  street3 TEXT NOT NULL DEFAULT '',
  city TEXT NOT NULL DEFAULT '',
  state TEXT NOT NULL DEFAULT '',
  zip TEXT NOT NULL DEFAULT '',
  country TEXT NOT NULL DEFAULT '',
  is_default INTEGER NOT NULL DEFAULT 0);
CREATE INDEX address_name ON address(name_id);
CREATE TABLE item_vendor (              -- further vendors of an item
  item_id INTEGER REFERENCES item(id), vendor_id INTEGER REFERENCES name(id), PRIMARY KEY (item_id, vendor_id));
CREATE TABLE tax_group_item (           -- the sales-tax items of a sales-tax group
  group_id INTEGER REFERENCES item(id), item_id INTEGER REFERENCES item(id), PRIMARY KEY (group_id, item_id));
CREATE TABLE price_level_item (
  level_id INTEGER REFERENCES price_level(id), item_id INTEGER REFERENCES item(id), price INTEGER,
  PRIMARY KEY (level_id, item_id));
CREATE TABLE price_rule_for (           -- list 2 names or 8 customer types; 3 items or 38 categories
  rule_id INTEGER REFERENCES price_rule(id), list_type INTEGER, element_id INTEGER,
  PRIMARY KEY (rule_id, list_type, element_id));
CREATE TABLE element_field (            -- custom fields, and fields that only lists show
  list_type INTEGER, element_id INTEGER, component INTEGER, field INTEGER, value TEXT NOT NULL DEFAULT '',
  PRIMARY KEY (list_type, element_id, component, field)) WITHOUT ROWID;
CREATE TABLE custom_field (             -- definitions: 0 to 29 of names, 30 to 44 of items; choices: one a line
  idx INTEGER PRIMARY KEY,
  name TEXT NOT NULL DEFAULT '',
  for_customers INTEGER NOT NULL DEFAULT 0,
  for_vendors INTEGER NOT NULL DEFAULT 0,
  for_employees INTEGER NOT NULL DEFAULT 0,
  type INTEGER NOT NULL DEFAULT 0,
  choices TEXT NOT NULL DEFAULT '',
  pattern TEXT NOT NULL DEFAULT '',
  is_required INTEGER NOT NULL DEFAULT 0);
CREATE TABLE tax_line (                 -- the lines of the income-tax forms
  form INTEGER, id INTEGER, position INTEGER,
  group_name TEXT NOT NULL DEFAULT '',
  name TEXT NOT NULL DEFAULT '',
  income_expense INTEGER NOT NULL DEFAULT 0,
  as_shown INTEGER NOT NULL DEFAULT 0,
  PRIMARY KEY (form, id));
CREATE TABLE list_state (list_type INTEGER PRIMARY KEY, version INTEGER NOT NULL);  -- counted up by triggers
)";

struct OwnedTable {
    const char* table;
    EdListTypeType list;  // whose version it raises
};
constexpr OwnedTable kOwnedTables[] = {{"address", EdListTypeType::Names},
                                       {"item_vendor", EdListTypeType::Items},
                                       {"tax_group_item", EdListTypeType::Items},
                                       {"price_level_item", EdListTypeType::PriceLevels},
                                       {"price_rule_for", EdListTypeType::PriceRules}};

struct TypeOfColumn {
    const Column& column;

    std::string operator()(std::int32_t ElementRecord::*) const {
        if (column.form == ColumnForm::Plain) return "INTEGER NOT NULL DEFAULT 0";
        const ListDef* target = lists::FindListDef(column.target);
        return target ? std::string("INTEGER REFERENCES ") + target->table + "(id)" : "INTEGER";
    }
    std::string operator()(bool ElementRecord::*) const { return "INTEGER NOT NULL DEFAULT 0"; }
    std::string operator()(double ElementRecord::*) const { return "REAL NOT NULL DEFAULT 1"; }
    std::string operator()(Util::TString ElementRecord::*) const { return "TEXT NOT NULL DEFAULT ''"; }
    std::string operator()(BalType ElementRecord::*) const { return "INTEGER"; }
    std::string operator()(DateType32 ElementRecord::*) const { return "INTEGER"; }
};

std::string Definition(const Column& column) {
    return std::string(column.name) + " " + std::visit(TypeOfColumn{column}, column.member);
}

std::string ElementTable(const ListDef& def) {
    const std::string table = def.table;
    std::string sql = "CREATE TABLE " + table + " (\n";
    const auto add = [&](const std::string& definition, const char* note = "") {
        sql += "  " + definition + ",";
        if (*note) sql += "  -- " + std::string(note);
        sql += "\n";
    };
    add("id INTEGER PRIMARY KEY", "record number, never used again");
    add("name TEXT NOT NULL DEFAULT ''", "own name, without parents");
    if (def.hasParents) add("parent_id INTEGER REFERENCES " + table + "(id)");
    if (def.kindColumn) add(def.kindColumn + std::string(" INTEGER NOT NULL"));
    for (const Column& column : def.columns) add(Definition(column), column.note);
    add("is_active INTEGER NOT NULL DEFAULT 1");
    add("is_deleted INTEGER NOT NULL DEFAULT 0", "a deleted element keeps its row");
    sql += "  modified_at INTEGER NOT NULL DEFAULT 0);\n";
    if (def.uniqueNames) {
        sql += "CREATE UNIQUE INDEX " + table + "_name ON " + table + "(" + def.uniqueNames +
               ") WHERE is_deleted = 0;\n";
    }
    return sql;
}

// Changes by other tools raise the version too.
std::string VersionTriggers(const std::string& table, const std::string& listOfNew,
                            const std::string& listOfOld) {
    std::string sql;
    for (const char* event : {"insert", "update", "delete"}) {
        const std::string& list = std::string_view(event) == "delete" ? listOfOld : listOfNew;
        sql += "CREATE TRIGGER " + table + "_" + event + " AFTER " + event + " ON " + table +
               " BEGIN INSERT INTO list_state VALUES (" + list +
               ", 1) ON CONFLICT (list_type) DO UPDATE SET version = version + 1; END;\n";
    }
    return sql;
}

std::string VersionTriggers(const char* table, EdListTypeType list) {
    const std::string number = std::to_string(std::int32_t(list));
    return VersionTriggers(table, number, number);
}

std::string Schema() {
    std::string sql;
    for (const ListDef& def : lists::ListDefs()) sql += ElementTable(def);
    sql += kOtherTables;
    for (const ListDef& def : lists::ListDefs()) sql += VersionTriggers(def.table, def.type);
    for (const OwnedTable& owned : kOwnedTables) sql += VersionTriggers(owned.table, owned.list);
    sql += VersionTriggers("element_field", "new.list_type", "old.list_type");
    return sql + lists::StandardTaxFormSql();
}

}  // namespace

void RegisterListTables() {
    static const std::string schema = Schema();
    DBMgr::DBManager::RegisterSchema("lists", {schema.c_str()});
}

bool AddListColumns() {
    for (const ListDef& def : lists::ListDefs()) {
        for (const Column& column : def.columns) {
            DBMgr::Statement known("SELECT 1 FROM pragma_table_info(?) WHERE name = ?",
                                   Util::TString(def.table), Util::TString(column.name));
            if (known.Step()) continue;
            DBMgr::Statement add(std::string("ALTER TABLE ") + def.table + " ADD COLUMN " +
                                 Definition(column));
            if (known.Failed() || add.Run() < 0) return false;
        }
    }
    return true;
}
