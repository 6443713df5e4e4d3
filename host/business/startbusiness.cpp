// The tables of budgets, trips, mileage and exchange rates and customer notes, and what the business layer
// registers at start.
#include "host/business/accountgroups.h"
#include "host/business/budgets.h"
#include "host/business/closingdate.h"
#include "host/business/internal/factstore.h"
#include "host/business/mileagerates.h"
#include "host/business/reconciliation.h"
#include "host/business/services.h"
#include "host/journal/otherprograms.h"
#include "host/journal/txlist.h"
#include "host/shell/notifications.h"

namespace {

constexpr const char* kTables = R"(
CREATE TABLE budget (
  id INTEGER PRIMARY KEY,               -- year * 65536 + axis * 64 + kind
  name TEXT NOT NULL, saved_at INTEGER NOT NULL DEFAULT 0);
CREATE TABLE budget_amount (
  family INTEGER NOT NULL,              -- axis * 64 + kind: the same in all years
  month INTEGER NOT NULL,               -- yyyymm, calendar month; a month belongs to one fiscal year only
  account_id INTEGER NOT NULL REFERENCES account(id),
  class_id INTEGER NOT NULL DEFAULT 0, name_id INTEGER NOT NULL DEFAULT 0,  -- 0 = none
  amount INTEGER NOT NULL,              -- debits positive, as line.amount: an income is negative
  PRIMARY KEY (family, month, account_id, class_id, name_id)) WITHOUT ROWID;
CREATE TABLE trip (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  vehicle_id INTEGER REFERENCES vehicle(id), customer_id INTEGER REFERENCES name(id),
  item_id INTEGER REFERENCES item(id), class_id INTEGER REFERENCES class(id),
  start_date INTEGER, end_date INTEGER NOT NULL,
  odometer_start INTEGER, odometer_end INTEGER, miles INTEGER NOT NULL,
  billing_rate INTEGER, billing INTEGER NOT NULL DEFAULT 1,       -- 1 not billable, 2 billable, 3 billed
  notes TEXT NOT NULL DEFAULT '');
CREATE INDEX trip_date ON trip(end_date);
CREATE TABLE mileage_rate (from_date INTEGER PRIMARY KEY, rate INTEGER NOT NULL);
CREATE TABLE exchange_rate (            -- home currency for one unit
  currency_id INTEGER NOT NULL REFERENCES currency(id), date INTEGER NOT NULL, rate REAL NOT NULL CHECK (rate > 0),
  PRIMARY KEY (currency_id, date)) WITHOUT ROWID;
CREATE TABLE customer_note (name_id INTEGER PRIMARY KEY REFERENCES name(id), notes TEXT NOT NULL);
CREATE INDEX trans_currency ON trans(currency_id, date) WHERE currency_id IS NOT NULL;
CREATE INDEX reconciled_account ON reconciled_line(account_id, statement_date);
CREATE INDEX reconciled_trans ON reconciled_line(trans_id);
)";

std::vector<std::uint32_t> BudgetNumbers() {
    return DBMgr::Statement("SELECT id FROM budget ORDER BY id").ReadIds();
}

// What another program has changed is told like a change of one's own.
template <class Change>
void TellAll() {
    CNotify<Change>::NotifyAll(Change{});
}
void TellClosingDate() {
    const ClosingDateState& state = GetClosingDateState();
    CNotify<CNotifyClosingDateChanged>::NotifyAll({state.previous, state.current});
}
constexpr std::pair<const char*, void (*)()> kStores[] = {
    {"budget", TellAll<CNotifyDataBudgetChanged>},
    {"cash_flow_account", TellAll<CNotifyDataCashFlowSectionChanged>},
    {"closing_date", TellClosingDate},
    {"mileage_rate", TellAll<CNotifyMileageOutOfDate>},
    {"tax1099_category", TellAll<CNotifyData1099CategoryChanged>},
    {"trip", TellAll<CNotifyMileageOutOfDate>},
};

// A change of a transaction may touch statements that were reconciled.
class ReconciledLineListener : CNotify<CNotifyDataTransChanged> {
    void Notify(const CNotifyDataTransChanged* change) override {
        constexpr int kStored = 2;
        using ReconciliationDiscrepancyTrackerAPI::NotifyAccountChanged;
        if (change->action != kStored) return;
        std::vector<std::int32_t> accounts;
        DBMgr::Statement rows("SELECT DISTINCT account_id FROM reconciled_line WHERE trans_id = ?",
                              change->transactionId);
        while (rows.Step()) accounts.push_back(std::int32_t(rows.Int(0)));
        for (std::int32_t account : accounts)
            CNotify<NotifyAccountChanged>::NotifyAll(NotifyAccountChanged{account});
    }
};

}  // namespace

void StartBusiness() {
    constexpr std::uint16_t kBudgetHeaders = 337;
    static const std::string schema =
        kTables + facts::VersionTriggers("budget", {"budget", "budget_amount"}) +
        facts::VersionTriggers("mileage_rate", {"mileage_rate"}) + facts::VersionTriggers("trip", {"trip"}) +
        facts::VersionTriggers("exchange_rate", {"exchange_rate"});
    constexpr int kVersion = 3;
    DBMgr::DBManager::RegisterSchema("business", {schema.c_str()}, kVersion);
    for (const auto& [store, tell] : kStores) FollowStore(store, tell);
    DBKey::RegisterSource(kBudgetHeaders, BudgetNumbers);
    static const ReconciledLineListener reconciled;
}
