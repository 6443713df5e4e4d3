// What a line is sorted by in each of its columns: the table in linecolumns.cpp names these rules.
#pragma once
#include "engine/transactions/lineitem.h"
#include "host/journal/inventory.h"

enum class SortForm : std::uint8_t {
    Unsorted,
    AsByte,
    AsShort,
    AsLong,
    AsULong,
    AsUser,
    AsDate,
    AsAmount,
    AsText,
    AsDocument,
    AsTransType,
    AsPosting,
    AsElement,    // by its place in the list
    AsDescribed,  // by the name that the report shows
};

using ColumnValue = std::variant<std::monostate, std::uint8_t, std::int16_t, std::uint16_t, std::int32_t,
                                 std::uint32_t, DateType32, BalType, TString>;

// What a rule may ask.
struct SortedLine {
    ReportDefTag* report;
    const ItemInTxListTag& row;
    const TargType& line;
    ReportTransactionLineItem& item;
};

struct SortKey {
    SortForm form = SortForm::Unsorted;
    ColumnValue (*value)(const SortedLine& from) = nullptr;
    std::uint16_t size = 0;  // of texts
    EdListTypeType list{};
};

const SortKey* SortKeyOf(std::int32_t column);  // by position; null: nobody sorts by it

namespace sortby {

using Rule = ColumnValue(const SortedLine& from);

BalType Signed(const SortedLine& from, const BalType& amount);  // as the report shows it

template <auto Get>
ColumnValue Of(const SortedLine& from) {
    return (from.item.*Get)();
}
template <auto Get>
ColumnValue SignedOf(const SortedLine& from) {
    return Signed(from, (from.item.*Get)());
}
template <auto Get>
ColumnValue QuantityOf(const SortedLine& from) {  // the main line of a transaction has none
    return from.item.IsSourceTarget() ? ColumnValue() : Signed(from, Bal2Qnty((from.item.*Get)()));
}
template <auto Get>
ColumnValue Mark(const SortedLine& from) {
    return std::uint8_t((from.item.*Get)());
}
template <TargType::Ref Entry>
ColumnValue Record(const SortedLine& from) {
    return from.line.GetRec(Entry);
}
template <int N>
ColumnValue Street(const SortedLine& from) {
    return from.item.GetNameStreet(N);
}
// Of rows that the company's inventory queries filled.
template <class Row, auto Member>
ColumnValue OfRow(const SortedLine& from) {
    const auto* row = dynamic_cast<const Row*>(from.row.data.get());
    return row ? ColumnValue(row->*Member) : ColumnValue();
}

Rule Type, Number, Name, Memo, DueDate, DeliveryDate, ItemDescription, SplitAccount, Print, UserEdit,
    OnlinePaymentType, Aging, Price, Unit, Credit, Amount, EstimateActive, TaxLine, PrepaymentBalance,
    ShipToCity, Quantity, Backordered, Expiry, StockValue, AverageCost, PurchaseCost;

}  // namespace sortby
