// One displayed row of a transaction report: typed cells by column id.
//
// The report kind fills a line, the view draws and prints it. A column that the line does not hold reads as
// an empty text.
#pragma once
#include "engine/report/flagset.h"
#include "engine/report/objectcache.h"
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"

// What a cell holds, and what a column's cells hold. The numbers are stored.
enum class TransCellKind {
    Text = 0,
    Date = 1,
    Amount = 2,
    Quantity = 3,
    Long = 4,
    Short = 5,
    QtyWithCents = 6,
    DateTime = 7,
    Cleared = 8,
    Checked = 9,
    ULong = 10,
    Duration = 11,
    TextRight = 12,
    UnitText = 13,
    DictBitmap = 16  // the name of a picture
};

struct TransCell {
    TransCellKind kind{};
    bool highlighted = false;
    std::variant<std::monostate, TString, BalType, DateType32, TimeType, std::int64_t> value;
};

class TransLine {
public:
    struct Column {
        int id;
        TransCell cell;
    };
    std::vector<const Column*> Columns() const;  // by ascending id
    void SetCell(int id, TransCell cell);        // its value must fit its kind

    // Each setter makes the cell or replaces its kind and value; a highlight stays.
    void SetText(int id, TString text);
    void SetTextRight(int id, TString text);
    void SetUnitText(int id, TString text);
    void SetDictBitmap(int id, TString name);
    void SetBlank(int id);
    void SetHighlight(int id);
    void SetAmt(int id, const BalType& amount);
    void SetQty(int id, const BalType& quantity);
    void SetQtyWithCents(int id, const BalType& quantity);
    void SetDate(int id, DateType32 date);
    void SetDateTime(int id, unsigned time);
    void SetDuration(int id, TimeType time);
    void SetLong(int id, int number);
    void SetULong(int id, unsigned number);
    void SetShort(int id, short number);
    void SetChecked(int id, std::uint8_t mark);
    void SetCleared(int id, short state);

    // False: the line has no cell of exactly that kind there, and the value stays as it was.
    bool GetText(int id, TString& text) const;
    bool GetTextRight(int id, TString& text) const;
    bool GetUnitText(int id, TString& text) const;
    bool GetDictBitmap(int id, TString& name) const;
    bool GetAmt(int id, BalType& amount) const;
    bool GetQty(int id, BalType& quantity) const;
    bool GetQtyWithCents(int id, BalType& quantity) const;
    bool GetDate(int id, DateType32& date) const;
    bool GetDateTime(int id, unsigned& time) const;
    bool GetDuration(int id, TimeType& time) const;
    bool GetLong(int id, int& number) const;
    bool GetULong(int id, unsigned& number) const;
    bool GetShort(int id, short& number) const;
    bool GetChecked(int id, bool& checked) const;
    bool GetCleared(int id, bool& cleared) const;
    // An empty text cell for a column that the line lacks.
    const TransCell& GetCell(int id) const;

    // Negates an amount, a quantity or a signed number; false: there is none.
    bool FlipSign(int id);

    // Font of the line (of FormatTAG::fonts) in place of its row's.
    short GetFontIndex() const { return fontIndex_; }
    void SetFontIndex(short index) { fontIndex_ = index; }
    bool UseFontIndex() const { return useFontIndex_; }
    void SetUseFontIndex(bool use) { useFontIndex_ = use; }

private:
    const TransCell* Find(int id) const;
    TransCell& Make(int id);  // or the one there is
    template <class T>
    void Set(int id, TransCellKind kind, T value);
    template <class T>
    bool Get(int id, TransCellKind kind, T& value) const;

    std::vector<Column> columns_;  // so few that looking through them is the fastest way to one
    short fontIndex_ = 0;
    bool useFontIndex_ = false;
};

// Built lines of a view, by display row and line kind.
using TransLineCache = Util::TObjectCache<TransLine, std::int32_t, std::uint8_t>;
