// Reconciled statements, and what changed in them since.
//
// Each line is kept as it was when it was reconciled. A line that is no longer like that is a discrepancy;
// statements are dates, not records.
#pragma once
#include "host/foundation/callbacks.h"
#include "host/journal/transtypes.h"
#include "host/lists/elements.h"

class ReconDiscrepancy {
public:
    // How the line differs; the first that applies. The effect is what it does to the balance of the
    // statement.
    enum Change : std::int32_t { kAmount = 1, kUncleared = 2, kDate = 3, kAccount = 4, kDeleted = 5 };

    std::uint32_t GetTransactionId() const;  // 0: deleted
    // Which line of the account differs; 0: it is no longer there, but deleted or moved to another account.
    std::uint32_t GetLineId() const;
    BalType GetReconciledAmount() const;
    TViewType GetViewType() const;
    void GetChange(std::int32_t& change, BalType& effect) const;
    // 0 = known, else -1 and both unchanged.
    std::int32_t GetLastChange(Util::TString& userName, std::uint32_t& time) const;
    // As they were when reconciled; negative: empty.
    DateType32 GetDate() const;
    std::int32_t GetName(Util::TString& out) const;
    std::int32_t GetMemo(Util::TString& out) const;
    std::int32_t GetNumber(Util::TString& out) const;

    struct Facts {
        std::uint32_t transaction = 0, line = 0;
        TViewType view = TViewType::Any;
        DateType32 date;
        BalType amount;
        Util::TString name, memo, number;
        Change change = kDeleted;
        BalType effect;
        Util::TString changedBy;
        std::uint32_t changedAt = 0;  // 0 = not known
    };
    explicit ReconDiscrepancy(Facts facts);

private:
    Facts facts_;
};

struct ReconciledStatement {
    DateType32 date;
    std::vector<std::shared_ptr<const ReconDiscrepancy>> discrepancies;
};

namespace ReconciliationDiscrepancyTrackerAPI {
// Every statement date of the account, oldest first, also those without discrepancies. An account that was
// never reconciled: success, empty. A failure means that the company file could not be read.
Util::Status getAccountStatementIterator(const CAccnt& account, std::vector<ReconciledStatement>& statements);

// Payload of CNotify: a reconciled line of the account changed.
struct NotifyAccountChanged {
    std::int32_t accnt;
};
}  // namespace ReconciliationDiscrepancyTrackerAPI
