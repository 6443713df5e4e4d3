#pragma once
#include "host/foundation/callbacks.h"
#include "host/journal/transtypes.h"
#include "host/lists/elements.h"
class ReconDiscrepancy {  // a reconciled line that is no longer what it was
public:
    std::int32_t GetKind() const;            // 2: the line still exists; 0: it was deleted
    std::uint32_t GetTransactionId() const;  // 0: deleted, so the row has no transaction line
    BalType GetReconciledAmount() const;
    TViewType GetViewType() const;
    void GetChange(std::int32_t& change, BalType& effect) const;  // table below
    // 0 = known, else -1 and both unchanged
    std::int32_t GetLastChange(Util::TString& userName, std::uint32_t& time) const;
    DateType32 GetDate() const;  // date, name, memo, number: as they were when reconciled
    // negative: empty
    std::int32_t GetName(Util::TString&) const, GetMemo(Util::TString&) const,
        GetNumber(Util::TString&) const;
};
struct ReconciledStatement {
    DateType32 date;
    std::vector<std::shared_ptr<const ReconDiscrepancy>> discrepancies;
};

namespace ReconciliationDiscrepancyTrackerAPI {
// Every statement date of the account, oldest first, also those without discrepancies. An account that was
// never reconciled: success, empty. A failure means that the company file could not be read.
Util::Status getAccountStatementIterator(const CAccnt& account, std::vector<ReconciledStatement>& statements);
// payload of CNotify: a reconciled line of the account changed
struct NotifyAccountChanged {
    std::int32_t accnt;
};
}  // namespace ReconciliationDiscrepancyTrackerAPI

// Marks the lines as reconciled on that statement and keeps them as they are now; one write transaction, all
// or nothing. Lines of other accounts or already reconciled on another statement are refused. For the sample
// company and tests.
Util::Status ReconcileStatement(const CAccnt& account, DateType32 statementDate,
                                std::span<const std::uint32_t> lineIds);
