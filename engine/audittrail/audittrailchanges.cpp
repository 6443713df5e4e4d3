// What changed from one version of a transaction to the next.
#include "engine/audittrail/audititems.h"
#include "engine/audittrail/audittrailreportdata.h"
#include "engine/report/makingreport.h"
#include "engine/report/txcolumns.h"
#include "engine/transactions/internal/linecolumns.h"
#include "host/foundation/progress.h"

namespace {

using Item = ReportTransactionLineItem;
using List = AuditTrailReportTransactionList;

template <auto Get>
bool Differ(Item& a, Item& b) {
    return !((a.*Get)() == (b.*Get)());
}
// Arguments go to both getters, so the two texts are fetched in the same form.
template <auto Get, auto... Arguments>
bool TextsDiffer(Item& a, Item& b) {
    return Util::CompareStrings((a.*Get)(Arguments...), (b.*Get)(Arguments...)) != 0;
}
bool RatesDiffer(Item& a, Item& b) { return !(a.GetRate(false) == b.GetRate(false)); }

// A field's place in kComparedFields is its bit number. Inserting one between others shifts the
// bits after it, and kNewLine has to follow: it leaves out bit 5 (type) and bits 22 to 24 (foreign
// amount, currency, exchange rate).
struct ComparedField {
    std::initializer_list<int> columns;  // compared while one of them is shown
    bool (*differs)(Item& newer, Item& older);
};

// In the order of the bits of TxnDataChangedFlags::changedFields.
const ComparedField kComparedFields[] = {
    {{kColDate}, Differ<&Item::GetDate>},
    {{kColModifiedBy}, TextsDiffer<&Item::GetLastEditUserName>},
    {{kColTerms}, TextsDiffer<&Item::GetTerms>},
    {{kColRep}, TextsDiffer<&Item::GetSalesRep, false>},
    {{kColShipDate}, Differ<&Item::GetShipDate>},
    {{kColType}, Differ<&Item::GetViewType>},
    {{kColNum}, TextsDiffer<&Item::GetDocument>},
    {{kColNum}, Differ<&Item::GetTransNum>},
    {{kColAccount}, TextsDiffer<&Item::GetAccountFullName>},
    {{kColClass}, TextsDiffer<&Item::GetClassName>},
    {{kColName}, TextsDiffer<&Item::GetName, true>},
    {{kColDebit, kColCredit, kColAmount}, Differ<&Item::GetAmount>},
    {{kColQty}, Differ<&Item::GetQuantity>},
    {{kColSalesPrice}, RatesDiffer},
    {{kColItem}, TextsDiffer<&Item::GetItemName>},
    {{kColPayMethod}, TextsDiffer<&Item::GetPaymentMethod>},
    {{kColDueDate}, Differ<&Item::GetDueDate>},
    {{kColSplit}, TextsDiffer<&Item::GetSplitAccountFullName>},
    {{kColPosting}, Differ<&Item::IsPosting>},
    {{kColBilledDate}, Differ<&Item::GetBilledDate>},
    {{kColMemo}, TextsDiffer<&Item::GetMemo, false>},
    {{kColMemo}, TextsDiffer<&Item::GetMemo, false>},
    {{kColForeignAmount}, Differ<&Item::GetForeignAmount>},
    {{kColCurrency}, TextsDiffer<&Item::GetCurrencyCode>},
    {{kColExchangeRate}, Differ<&Item::GetExchangeRate>},
    {{kColSite}, TextsDiffer<&Item::GetInventorySite>},
    {{kColSerialOrLot}, TextsDiffer<&Item::GetSerialNumber>},
    {{kColBin}, TextsDiffer<&Item::GetBinLocation>},
};
// Of a line that the version before did not have: all but type, currency and what hangs on it.
constexpr unsigned kNewLine = 0x0E3FFFDF;

// All lines of one version, as the report would show them.
struct Version {
    // The present version borrows its items from the transaction and must be gone before that
    // releases them. It has no header, and made stays empty.
    explicit Version(AuditTrailReportTransaction& present) {
        for (unsigned n = 0; n < present.GetLineItemCount(); ++n) items.push_back(present.GetLineItem(n));
        isDeleted = !items.empty() && items.front()->GetLastAuditableAction() == TActionType::Deleted;
    }
    Version(const AuditTrailReportData& data, AuditTrailReportData::TransactionHeader ofVersion)
        : header(std::make_unique<AuditTrailReportData::TransactionHeader>(std::move(ofVersion))),
          records(std::size_t(header->numItemTargets) + 1) {
        for (std::size_t n = 0; n < records.size(); ++n) {
            data.GetLineItem(header->transactionId, header->revisionNum, int(n), records[n]);
            made.push_back(CreateAuditTrailLineItem(*header, records[n]));
            items.push_back(made.back().get());
        }
    }

    // The present version counts as revision 0, and its changes are stored under that number.
    unsigned Revision() const { return header ? unsigned(header->revisionNum) : 0; }

    // The order of these members matters: records takes its size from header, and on destruction
    // the made items go before the records and the header.
    std::unique_ptr<AuditTrailReportData::TransactionHeader> header;  // lines borrow it
    std::vector<AuditTrailReportData::TransactionLineItem> records;
    std::vector<std::unique_ptr<Item>> made;
    std::vector<Item*> items;
    bool isDeleted = false;
};

// Example: compared is 0x801, that is date (bit 0) and amount (bit 11). If just the amount
// differs, the result is 0x800. Fields outside the mask are not even fetched.
unsigned ChangedFields(unsigned compared, Item& newer, Item& older) {
    unsigned changed = 0;
    for (std::size_t bit = 0; bit < std::size(kComparedFields); ++bit) {
        if ((compared >> bit & 1u) != 0 && kComparedFields[bit].differs(newer, older)) changed |= 1u << bit;
    }
    return changed;
}

// The same line in the older version, first at the same place; null: it is new.
Item* FindLine(const Version& older, std::size_t place, unsigned target) {
    // Lines mostly keep their place, so this saves the search; the search then finds a line that
    // moved.
    if (place < older.items.size() && older.items[place]->GetTargetId() == target) return older.items[place];
    const auto found =
        std::ranges::find_if(older.items, [&](Item* item) { return item->GetTargetId() == target; });
    return found == older.items.end() ? nullptr : *found;
}

bool WasThere(const Version& older, std::size_t place, Item& line) {
    return place < older.items.size() && older.items[place]->GetTargetId() == line.GetTargetId();
}

std::vector<List::TxnDataChangedFlags> CompareVersions(const List::TxnDataChangedFlags& criteria, unsigned id,
                                                       const Version& newer, const Version& older) {
    std::vector<List::TxnDataChangedFlags> records;
    // Counts lines whose target is not at the same place in the older version. Of 4 lines, 3 or 4
    // moved means comparing by place, while 2 moved leaves the comparison by id. Where places are
    // compared, lines beyond the end of the older version keep their result by id.
    std::size_t moved = 0;
    for (std::size_t n = 0; n < newer.items.size(); ++n) {
        Item& line = *newer.items[n];
        moved += !WasThere(older, n, line);
        Item* former = FindLine(older, n, line.GetTargetId());
        List::TxnDataChangedFlags record{id, newer.Revision(), unsigned(n)};
        record.changedFields = former ? ChangedFields(criteria.changedFields, line, *former) : kNewLine;
        records.push_back(record);
    }
    // Lines that all have new ids were rewritten as a whole: then the place says what belongs together.
    if (!records.empty() && moved + 1 >= newer.items.size()) {
        for (std::size_t n = 0; n < std::min(records.size(), older.items.size()); ++n)
            records[n].changedFields =
                ChangedFields(criteria.changedFields, *newer.items[n], *older.items[n]);
    } else if (!records.empty() && criteria.linesRemoved && !newer.isDeleted &&
               newer.items.size() < older.items.size()) {
        // The removal is noted on the first line, as the lost lines have no row in the newer
        // version. With 7 lines before and 5 now, removedLines is 2.
        records.front().linesRemoved = true;
        records.front().removedLines = unsigned(older.items.size() - newer.items.size());
    }
    return records;
}

}  // namespace

// Turns the shown columns into the mask for the comparison. Showing the number and the amount
// gives bits 6, 7 and 11, or 0x8C0. Removed lines are looked for whatever is shown.
void AuditTrailReportTransactionList::BuildTxnDataChangedFlags(ReportDefTag* report,
                                                               TxnDataChangedFlags& criteria) {
    criteria = {};
    criteria.linesRemoved = true;
    for (std::size_t bit = 0; bit < std::size(kComparedFields); ++bit) {
        if (std::ranges::any_of(kComparedFields[bit].columns,
                                [&](int column) { return IsColumnShown(report, column); }))
            criteria.changedFields |= 1u << bit;
    }
}

bool AuditTrailReportTransactionList::WalkTxnAndSetTxnDataChangedFlags(const TxnDataChangedFlags& criteria) {
    const auto wanted = std::pair(criteria.linesRemoved, criteria.changedFields);
    const int options = compared ? 0 : int(kProgressCancel);  // a trail that stands is not given up any more
    // The same wish as last time needs no second walk, since its records are still in changes.
    if (std::exchange(compared, wanted) == wanted) return true;
    const MakingReport progress(GetTransactionCount(), options);
    for (AuditTrailReportTransaction& transaction : transactions) {
        if (!Percent(1, false)) return false;
        const unsigned id = transaction.GetTransactionId();
        if (!AuditDataExistsForTransaction(id)) continue;
        auto newer = std::make_unique<Version>(transaction);
        TransactionHeader header;
        // Goes back in time, comparing neighbours. With former revisions 3, 2 and 1 the pairs are
        // present and 3, 3 and 2, 2 and 1, and the records are stored under 0, 3 and 2. The oldest
        // version gets no record, having nothing before it.
        for (bool found = GetLatestRevision(id, header); found;
             found = GetPreviousRevision(id, header.revisionNum, header)) {
            auto older = std::make_unique<Version>(*this, header);
            for (const TxnDataChangedFlags& record : CompareVersions(criteria, id, *newer, *older))
                changes[{record.transactionId, int(record.revision), int(record.line)}] = record;
            newer = std::move(older);
        }
        // Without a former version, newer is still the present one and points to the items that
        // are released next.
        newer.reset();
        transaction.ReleaseAllLineItems();
    }
    return true;
}

// False leaves record untouched. That is the normal answer for a line of the oldest version.
bool AuditTrailReportTransactionList::FindKeyedRecord(unsigned id, int revision, int line,
                                                      TxnDataChangedFlags& record) {
    const auto found = changes.find({id, revision, line});
    if (found != changes.end()) record = found->second;
    return found != changes.end();
}
