#include "engine/transactions/txsortbag.h"

#include "engine/report/axiskinds.h"
#include "engine/report/txcolumns.h"
#include "engine/stock/internal/stockcells.h"
#include "engine/transactions/txsortkeys.h"
#include "host/criteria/linefields.h"
#include "host/foundation/progress.h"
#include "host/journal/query.h"

namespace {

struct KeyField {
    std::int32_t kind, field;  // kind 0: none
};

// The list's own orders, as keys of a bag.
struct OrderKey {
    TxSortKind order;
    KeyField key;
    bool inStock = false;  // stock reports have it, too
};
constexpr OrderKey kOrderKeys[] = {
    {TxSortKind::Date, {kByColumn, kColDate}, true},
    {TxSortKind::BilledDate, {kByFixed, kFixedDate}},
    {TxSortKind::DueDate, {kByColumn, kColDueDate}},
    {TxSortKind::Account, {kByFixed, kFixedAccount}},
    {TxSortKind::AccountType, {kByColumn, kColAccountType}},
    {TxSortKind::Name, {kByColumn, kColName}, true},
    {TxSortKind::NameDueDate, {kByColumn, kColName}},
    {TxSortKind::NamePayItem, {kByFixed, kFixedNamePayItem}},
    {TxSortKind::NameKind, {kByFixed, kFixedJobType}, true},
    {TxSortKind::NameType, {kByFixed, kFixedNameType}, true},
    {TxSortKind::Document, {kByColumn, kColNum}, true},
    {TxSortKind::Memo, {kByColumn, kColOnlinePaymentType}},
    {TxSortKind::Journal, {kByFixed, kFixedJournal}},
    {TxSortKind::Item, {kByFixed, kFixedItem}, true},
    {TxSortKind::ItemOrdersLast, {kByFixed, kFixedItemOrders}, true},
    {TxSortKind::ItemType, {kByFixed, kFixedItemType}, true},
    {TxSortKind::Site, {kByColumn, kColSite}},
    {TxSortKind::Bin, {kByColumn, kColBin}},
    {TxSortKind::Class, {kByColumn, kColClass}, true},
    {TxSortKind::SalesRep, {kByColumn, kColRep}},
    {TxSortKind::SalesTaxCode, {kByColumn, kColSalesTaxCode}},
    {TxSortKind::TaxLine, {kByColumn, kColTaxLine}},
    {TxSortKind::Terms, {kByColumn, kColTerms}},
    {TxSortKind::PaymentMethod, {kByColumn, kColPayMethod}},
    {TxSortKind::ShipVia, {kByColumn, kColVia}},
    {TxSortKind::ShipToCity, {kByColumn, kColShipToCity}},
    {TxSortKind::PayItem, {kByColumn, kColPayrollItem}},
    {TxSortKind::WorkersComp, {kByColumn, kColWCCode}},
};

// Stock reports have columns of their own, each sorted as the standard column of the same values. What is the
// same for all lines of an item has no key.
struct StockColumn {
    unsigned id;
    TxDictColTag sortsAs;
};
constexpr StockColumn kStockColumns[] = {
    {stock::kType, kColType},
    {stock::kDate, kColDate},
    {stock::kNum, kColNum},
    {stock::kName, kColName},
    {stock::kMemo, kColMemo},
    {stock::kItem, kColItem},
    {stock::kDescription, kColItemDescription},
    {stock::kClass, kColClass},
    {stock::kQty, kColQty},
    {stock::kUnit, kColUnit},
    {stock::kSalesPrice, kColSalesPrice},
    {stock::kAmount, kColAmount},
    {stock::kAvgCost, kColItemCost},
    {stock::kAssetValue, kColValue},
    {stock::kCost, kColPOCost},
    {stock::kDeliveryDate, kColDelivDate},
};

KeyField KeyOfColumn(unsigned id, bool inStock) {
    if (inStock) {
        const auto* found = std::ranges::find(kStockColumns, id, &StockColumn::id);
        return found == std::end(kStockColumns) ? KeyField() : KeyField{kByColumn, found->sortsAs};
    }
    const auto* found = std::ranges::find(txcolumns::kTable, id, &TxColumn::id);
    return found == std::end(txcolumns::kTable) ? KeyField() : KeyField{kByColumn, found->position};
}

KeyField FindKey(const TxSortKey& key, bool inStock) {
    if (key.kind == TxSortKind::Column) return KeyOfColumn(key.column, inStock);
    const auto* found = std::ranges::find(kOrderKeys, key.kind, &OrderKey::order);
    return found == std::end(kOrderKeys) || (inStock && !found->inStock) ? KeyField() : found->key;
}

bool IsAging(const ReportDefTag* report) {
    return report->rowAxisType == axis::kReceivablesAging || report->rowAxisType == axis::kPayablesAging;
}

// Texts of custom fields are read for many lines at once, after the list has all its rows.
constexpr std::size_t kLinesAtOnce = 16384;

class TransactionSortBag : public TxReportSortBag {
public:
    explicit TransactionSortBag(bool ofStock = false) : inStock(ofStock) {}
    void SetReport(ReportDefTag* reportOfBag) override { report = reportOfBag; }

    void AddSort(const TxSortKey& by, bool descending) override {
        KeyField key = FindKey(by, inStock);
        if (IsAging(report) && by.kind == TxSortKind::DueDate) key = {kByFixed, kFixedAgingDueDate};
        if (IsAging(report) && by.kind == TxSortKind::BilledDate) key = {kByFixed, kFixedAgingDate};
        if (key.kind != 0) AddColumnSort(key.kind, key.field, descending);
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
    void SetFetchNeedsForColumn(const TxSortKey& key, TCritType& criteria) override {
        const auto [kind, field] = FindKey(key, inStock);
        if (kind != kByColumn) return;
        if (field == kColMemo) criteria.ListNeeds.set(kMemoField);
        if (field == kColWageBase || field == kColTaxableIncome || field == kColTipsWageBase)
            criteria.ListNeeds.set(kWageBaseField);
        if (field == kColSerialOrLot) criteria.ListNeeds.set(kSerialOrLotField);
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
        Percent(0, false);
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

    const bool inStock;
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
            Percent(0, false);
        }
        inJournalOrder = false;
        list->sorted = false;
    }

    int CompareTx(const ItemInTxListTag& a, const ItemInTxListTag& b) override {
        return inJournalOrder ? 0 : TransactionSortBag::CompareTx(a, b);
    }

private:
    void CopyColumnKeys(std::span<std::byte> from, std::span<std::byte> to) {
        if (from.data() == to.data()) return;
        ForEachPart(to, [&](const CSort& sort, std::span<std::byte> part) {
            if (sort.component != kByFixed) std::ranges::copy(from.first(part.size()), part.begin());
            from = from.subspan(part.size());
        });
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
            return std::make_unique<TransactionSortBag>(true);
    }
    return nullptr;
}
