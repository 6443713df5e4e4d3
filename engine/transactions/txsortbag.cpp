#include "engine/transactions/txsortbag.h"

#include "engine/report/axiskinds.h"
#include "engine/report/txcolumns.h"
#include "engine/transactions/txsortkeys.h"
#include "host/journal/query.h"

namespace {

struct KeyOfSort {
    std::uint8_t first, last;  // sort keys as the criteria hold them
    std::int32_t kind, field;  // the others of a range follow one by one
};

constexpr KeyOfSort kStandardKeys[] = {
    {1, 1, kByColumn, kColDate},
    {2, 2, kByFixed, kFixedAccount},
    {3, 3, kByColumn, kColName},
    {4, 4, kByColumn, kColNum},
    {5, 5, kByColumn, kColDueDate},
    {6, 6, kByFixed, kFixedItem},
    {7, 7, kByColumn, kColClass},
    {8, 8, kByFixed, kFixedNameType},
    {9, 9, kByColumn, kColName},
    {11, 11, kByFixed, kFixedJournal},
    {14, 14, kByColumn, kColRep},
    {15, 15, kByColumn, kColTerms},
    {16, 16, kByColumn, kColPayMethod},
    {18, 18, kByFixed, kFixedItemOrders},
    {19, 19, kByColumn, kColVia},
    {20, 20, kByColumn, kColPayrollItem},
    {21, 21, kByFixed, kFixedItemType},
    {22, 22, kByColumn, kColTaxLine},
    {25, 25, kByFixed, kFixedDate},
    {35, 35, kByFixed, kFixedJobType},
    {36, 36, kByColumn, kColSalesTaxCode},
    {37, 37, kByFixed, kFixedNamePayItem},
    {40, 40, kByColumn, kColDate},
    {41, 41, kByColumn, kColAccountType},
    {44, 44, kByColumn, kColWCCode},
    {45, 45, kByColumn, kColOnlinePaymentType},
    {49, 49, kByColumn, kColSite},
    {50, 50, kByColumn, kColShipToCity},
    {51, 51, kByColumn, kColBin},
    {96, 96, kByColumn, kColUnit},
    {97, 98, kByColumn, kColForeignAmount},  // and the currency
    {99, 99, kByColumn, kColState},
    {100, 101, kByColumn, kColRealizedGain},  // and the realized amount
    {102, 102, kByColumn, kColAction},
    {103, 127, kByColumn, kColCustomField21},
    {128, 129, kByColumn, kColTransNum},  // and the type
    {130, 130, kByColumn, kColDate},
    {131, 131, kByColumn, kColNum},
    {132, 132, kByColumn, kColPONum},
    {133, 133, kByColumn, kColName},
    {134, 135, kByColumn, kColMemo},  // and the ship date
    {136, 138, kByColumn, kColFOB},   // via, terms
    {139, 139, kByColumn, kColDueDate},
    {140, 141, kByColumn, kColItem},     // and its description
    {142, 144, kByColumn, kColAccount},  // class, rep
    {145, 145, kByColumn, kColCleared},
    {146, 149, kByColumn, kColSplit},       // print, paid, payment method
    {150, 152, kByColumn, kColAging},       // open balance, quantity
    {153, 155, kByColumn, kColSalesPrice},  // debit, credit
    {156, 156, kByColumn, kColAmount},
    {158, 158, kByColumn, kColSourceName},
    {161, 161, kByColumn, kColModified},
    {175, 175, kByColumn, kColDelivDate},
    {177, 177, kByColumn, kColPayrollItem},
    {178, 178, kByColumn, kColWageBase},
    {179, 179, kByColumn, kColPaidAmount},
    {180, 180, kByColumn, kColOriginalAmount},
    {181, 182, kByColumn, kColQtyOnHand},       // on sales order
    {183, 185, kByColumn, kColExpirationDate},  // days left, value
    {187, 187, kByColumn, kColPrepaymentOpenBalance},
    {188, 190, kByColumn, kColFifoAging},  // days, acquisition amount
    {191, 210, kByColumn, kColCustomField1},
    {211, 211, kByColumn, kColBilledDate},
    {212, 212, kByColumn, kColPosting},
    {213, 213, kByColumn, kColPaidThrough},
    {214, 214, kByColumn, kColTaxableIncome},
    {215, 215, kByColumn, kColModifiedBy},
    {216, 216, kByColumn, kColBillingStatus},
    {217, 217, kByColumn, kColTipsWageBase},
    {218, 218, kByColumn, kColReceived},
    {219, 219, kByColumn, kColTaxID},
    {223, 224, kByColumn, kColTurnoverRatio},  // days
    {225, 225, kByColumn, kColQtyAvailable},
    {227, 227, kByColumn, kColNameAddress},
    {228, 231, kByColumn, kColNamePhone},  // fax, e-mail, account number
    {232, 235, kByColumn, kColNameCity},   // state, zip, contact
    {236, 236, kByColumn, kColSalesTaxCode},
    {237, 237, kByColumn, kColEstimateActive},
    {238, 240, kByColumn, kColTaxTableVersion},  // user edit, calculated amount
    {242, 242, kByColumn, kColSONum},
    {245, 246, kByColumn, kColAccountType},  // tax line
    {247, 247, kByColumn, kColCheckNum},
    {249, 249, kByColumn, kColInvoiced},
    {250, 251, kByColumn, kColNameStreet1},  // second line
    {252, 252, kByColumn, kColAdj},
};

// Stock reports have columns of their own, each sorted as the standard column of the same values. What is the
// same for all lines of an item has no key.
constexpr KeyOfSort kInventoryKeys[] = {
    {1, 1, kByColumn, kColDate},          {3, 3, kByColumn, kColName},
    {4, 4, kByColumn, kColNum},           {6, 6, kByFixed, kFixedItem},
    {7, 7, kByColumn, kColClass},         {8, 8, kByFixed, kFixedNameType},
    {18, 18, kByFixed, kFixedItemOrders}, {21, 21, kByFixed, kFixedItemType},
    {35, 35, kByFixed, kFixedJobType},    {40, 40, kByColumn, kColDate},
    {96, 96, kByColumn, kColUnit},        {129, 129, kByColumn, kColType},
    {130, 130, kByColumn, kColDate},      {131, 131, kByColumn, kColNum},
    {133, 133, kByColumn, kColName},      {134, 134, kByColumn, kColMemo},
    {140, 141, kByColumn, kColItem},      {143, 143, kByColumn, kColClass},
    {152, 152, kByColumn, kColQty},       {153, 153, kByColumn, kColSalesPrice},
    {156, 156, kByColumn, kColAmount},    {165, 165, kByColumn, kColItemCost},
    {166, 166, kByColumn, kColValue},     {174, 174, kByColumn, kColPOCost},
    {175, 175, kByColumn, kColDelivDate},
};

// A column or a fixed key; kind 0: the sort key has none.
std::pair<std::int32_t, std::int32_t> FindKey(std::span<const KeyOfSort> keys, std::uint8_t sortKey) {
    const auto found = std::ranges::find_if(
        keys, [&](const KeyOfSort& key) { return sortKey >= key.first && sortKey <= key.last; });
    if (found == keys.end()) return {0, 0};
    return {found->kind, found->field + sortKey - found->first};
}

bool IsAging(const ReportDefTag* report) {
    return report->rowAxisType == axis::kReceivablesAging || report->rowAxisType == axis::kPayablesAging;
}

// Texts of custom fields are read for many lines at once, after the list has all its rows.
constexpr std::size_t kLinesAtOnce = 16384;

class TransactionSortBag : public TxReportSortBag {
public:
    explicit TransactionSortBag(std::span<const KeyOfSort> itsKeys = kStandardKeys) : keys(itsKeys) {}
    void SetReport(ReportDefTag* reportOfBag) override { report = reportOfBag; }

    void AddSortForColumn(std::uint8_t sortKey, bool descending) override {
        constexpr std::uint8_t kDueDateKey = 5, kBilledDateKey = 25;
        auto [kind, field] = FindKey(keys, sortKey);
        if (IsAging(report) && sortKey == kDueDateKey)
            std::tie(kind, field) = std::pair(kByFixed, std::int32_t(kFixedAgingDueDate));
        if (IsAging(report) && sortKey == kBilledDateKey)
            std::tie(kind, field) = std::pair(kByFixed, std::int32_t(kFixedAgingDate));
        if (kind != 0) AddColumnSort(kind, field, descending);
    }

    void AddColumnSort(int keyKind, int field, bool descending) override {
        Add(MakeColumnSort(report, keyKind, field, descending));
    }

    std::uint16_t GetKeySize() const override {
        std::size_t size = 0;
        for (std::size_t i = 0; i < Count(); ++i) size += SortKeySize(Get(i).component, Get(i).field);
        return std::uint16_t(size);
    }

    // The list orders equal rows by date, transaction and line.
    int CompareTx(const ItemInTxListTag& a, const ItemInTxListTag& b) override {
        const std::byte* first = GetTxList()->SortKey(a).data();
        const std::byte* second = GetTxList()->SortKey(b).data();
        for (std::size_t i = 0; i < Count(); ++i) {
            if (const int order = Get(i).Compare(first, second); order != 0) return order;
            const std::uint16_t size = SortKeySize(Get(i).component, Get(i).field);
            first += size;
            second += size;
        }
        return 0;
    }

    void BuildKey(ItemInTxListTag& row, const TargType& line) override {
        std::span<std::byte> area = GetTxList()->SortKey(row);
        std::ranges::fill(area, std::byte{0});
        ForEachPart(area, [&](const CSort& sort, std::span<std::byte> part) {
            WriteSortKey(part, sort.component, sort.field, report, row, line);
        });
    }

    // Memos lie apart from the numbers of a line, and so does what payroll and stock add to it.
    void SetFetchNeedsForColumn(std::uint8_t sortKey, TCritType& criteria) override {
        constexpr std::size_t kMemoNeed = 9, kWageNeed = 33, kNumbersNeed = 245;
        const auto [kind, field] = FindKey(keys, sortKey);
        if (kind != kByColumn) return;
        if (field == kColMemo) criteria.ListNeeds.set(kMemoNeed);
        if (field == kColWageBase || field == kColTaxableIncome || field == kColTipsWageBase)
            criteria.ListNeeds.set(kWageNeed);
        if (field == kColSerialOrLot) criteria.ListNeeds.set(kNumbersNeed);
    }

    bool PrepareCaches() override {
        for (std::size_t i = 0; i < Count(); ++i) {
            if (IsCustomField(Get(i))) return true;
        }
        return false;
    }

    void FillKeysFromCaches() override {
        TxListTag* list = GetTxList();
        for (std::uint32_t first = 0; first < list->Count(); first += kLinesAtOnce)
            FillCustomFields(first, std::min<std::uint32_t>(first + kLinesAtOnce, list->Count()));
    }

protected:
    template <class Do>
    void ForEachPart(std::span<std::byte> area, Do act) {
        for (std::size_t i = 0; i < Count(); ++i) {
            const std::uint16_t size = SortKeySize(Get(i).component, Get(i).field);
            act(Get(i), area.first(size));
            area = area.subspan(size);
        }
    }

private:
    static bool IsCustomField(const CSort& sort) {
        return sort.component == kByColumn && CustomFieldOfColumn(sort.field) >= 0;
    }

    void FillCustomFields(std::uint32_t first, std::uint32_t last) {
        std::vector<std::uint32_t> lines;
        for (std::uint32_t i = first; i < last; ++i) lines.push_back(GetTxList()->GetItem(i).TargetRecNum);
        std::map<std::int32_t, std::unordered_map<std::uint32_t, TString>> texts;
        for (std::size_t i = 0; i < Count(); ++i) {
            if (IsCustomField(Get(i)))
                texts[Get(i).field] = CustomFieldTexts(lines, CustomFieldOfColumn(Get(i).field));
        }
        for (std::uint32_t i = first; i < last; ++i) {
            const ItemInTxListTag& row = GetTxList()->GetItem(i);
            ForEachPart(GetTxList()->SortKey(row), [&](const CSort& sort, std::span<std::byte> part) {
                if (IsCustomField(sort)) SortKeyPut(part, texts[sort.field][row.TargetRecNum]);
            });
        }
    }

    std::span<const KeyOfSort> keys;
    ReportDefTag* report = nullptr;
};

// Whole transactions are ordered by their first line, and their lines stay together.
class JournalSortBag : public TransactionSortBag {
public:
    bool DynamicUpdatesPermitted() const override { return false; }
    bool PrepareCaches() override { return true; }

    void FillKeysFromCaches() override {
        TransactionSortBag::FillKeysFromCaches();
        TxListTag* list = GetTxList();
        SortTxList(list);
        std::unordered_map<std::uint32_t, const ItemInTxListTag*> firstLines;
        for (std::uint32_t i = 0; i < list->Count(); ++i) {
            const ItemInTxListTag& row = list->GetItem(i);
            const auto first = firstLines.try_emplace(row.TransactionId, &row).first;
            CopyColumnKeys(list->SortKey(*first->second), list->SortKey(row));
        }
        inJournalOrder = false;
        list->sorted = false;
    }

    int CompareTx(const ItemInTxListTag& a, const ItemInTxListTag& b) override {
        return inJournalOrder ? 0 : TransactionSortBag::CompareTx(a, b);
    }

private:
    void CopyColumnKeys(std::span<std::byte> from, std::span<std::byte> to) {
        for (std::size_t i = 0; i < Count(); ++i) {
            const std::uint16_t size = SortKeySize(Get(i).component, Get(i).field);
            if (Get(i).component != kByFixed && from.data() != to.data())
                std::ranges::copy(from.first(size), to.begin());
            from = from.subspan(size);
            to = to.subspan(size);
        }
    }

    bool inJournalOrder = true;  // first by the list's own order: date, transaction, line
};

}  // namespace

std::unique_ptr<TxReportSortBag> MakeTxSortBag(TxSortBagKind kind) {
    switch (kind) {
        case TxSortBagKind::Plain:
            return std::make_unique<TransactionSortBag>();
        case TxSortBagKind::Journal:
        case TxSortBagKind::PayChanges:
            return std::make_unique<JournalSortBag>();
        case TxSortBagKind::Inventory:
            return std::make_unique<TransactionSortBag>(kInventoryKeys);
    }
    return nullptr;
}
