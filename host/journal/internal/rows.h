// Rows of the company file's tables `trans` and `line` in memory, as they are stored: cents,
// hundred-thousandths, yyyymmdd, record numbers. Whoever reads, writes, compares or copies a row walks the
// columns; their names stand once, in the tables below.
#pragma once
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"

namespace journal {

// NULL of a column that holds an amount or a quantity. In all other columns NULL is 0.
inline constexpr std::int64_t kBlank = std::numeric_limits<std::int64_t>::min();

enum class Line : std::uint8_t {
    // Every reading brings these
    Id,
    Trans,
    No,
    Kind,
    View,
    Date,
    Posting,
    Account,
    Amount,
    ForeignAmount,
    Quantity,
    Name,
    SourceName,
    Class,
    Item,
    // Details: only when somebody needs one of them
    Of,
    Other,
    TaxCode,
    PayMeth,
    PayItem,
    Unit,
    Site,
    Bin,
    Rep,
    WcCode,
    UnitPrice,
    PriceIsPercent,
    OnHand,
    OnPurchaseOrder,
    OnSalesOrder,
    ForBuilds,
    OpenAmount,
    OpenForeign,
    OpenQuantity,
    ClosedQuantity,
    Cleared,
    ReconcileDate,
    DueDate,
    BilledDate,
    ThruDate,
    TransTax,
    GroupEnd,
    Overridden,
    Billing,
    Count
};

inline constexpr std::size_t kNumberColumns = std::size_t(Line::Of);  // those that every reading brings

enum class LineText : std::uint8_t { Memo, Other2, Other3, Count };

enum class Trans : std::uint8_t {
    Id,
    View,
    Number,
    Date,
    DueDate,
    Terms,
    Rep,
    ShipVia,
    ShipDate,
    ShipTo,
    Style,
    Currency,
    Posting,
    ToPrint,
    Inactive,
    FinanceCharge,
    Adjusting,
    PayBegin,
    PayEnd,
    TaxTable,
    Created,
    Modified,
    ModifiedBy,
    LastAction,
    WriteCount,
    Count
};

enum class TransText : std::uint8_t { DocNumber, RefDoc, SoDoc, Fob, ShipTo, Count };

// How the NULL of a column is kept, and whether its value has a meaning of its own.
enum class Null : std::uint8_t {
    Never,  // NOT NULL
    Zero,   // a record number or a date: 0
    Blank   // an amount or a quantity: kBlank
};

struct Column {
    const char* name;
    Null null;
};

// In the order of the enumerations.
extern const std::array<Column, std::size_t(Line::Count)> kLineColumns;
extern const std::array<Column, std::size_t(Trans::Count)> kTransColumns;
extern const std::array<const char*, std::size_t(LineText::Count)> kLineTexts;
extern const std::array<const char*, std::size_t(TransText::Count)> kTransTexts;

// The statement that writes a row, new or changed: numbers first, then texts, then `others`.
std::string WriteRowSql(const char* table, std::span<const Column> numbers,
                        std::span<const char* const> texts, std::initializer_list<const char*> others = {});

template <class NumberColumn, class TextColumn>
struct Row {
    std::int64_t& operator[](NumberColumn column) { return numbers[std::size_t(column)]; }
    std::int64_t operator[](NumberColumn column) const { return numbers[std::size_t(column)]; }
    Util::TString& operator[](TextColumn column) { return texts[std::size_t(column)]; }
    const Util::TString& operator[](TextColumn column) const { return texts[std::size_t(column)]; }
    bool operator==(const Row&) const = default;

    std::array<std::int64_t, std::size_t(NumberColumn::Count)> numbers{};
    std::array<Util::TString, std::size_t(TextColumn::Count)> texts;
};

struct LineRow : Row<Line, LineText> {
    LineRow();  // all amounts and quantities blank, not billable
    bool operator==(const LineRow&) const = default;
};

struct TransRow : Row<Trans, TransText> {
    double exchangeRate = 1;
    bool operator==(const TransRow&) const = default;
};

// What lines show of their transaction's source line.
struct SourceRow {
    std::int64_t name = 0, openAmount = kBlank;
    bool split = false;
    Util::TString memo;
};

BalType Money(std::int64_t cents);     // kBlank: refBalEmptyDollar
BalType Quantity(std::int64_t units);  // kBlank: refBalEmptyQty
std::int64_t Cents(const BalType& amount);
std::int64_t Units(const BalType& quantity);

// a x n / b, rounded half away from zero; b is not 0.
std::int64_t Scale(std::int64_t a, std::int64_t n, std::int64_t b);

inline std::int64_t OrZero(std::int64_t value) { return value == kBlank ? 0 : value; }
inline std::optional<std::int64_t> UnlessBlank(std::int64_t value) {
    return value == kBlank ? std::nullopt : std::optional(value);
}

}  // namespace journal
