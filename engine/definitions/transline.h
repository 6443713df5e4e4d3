#pragma once
#include "engine/definitions/flagset.h"
#include "host/foundation/amounts.h"
#include "host/foundation/dates.h"
// a bitmap is its name
enum class TransCellKind {
    Text,
    Date,
    Amount,
    Quantity,
    Long,
    Short,
    QtyWithCents,
    DateTime,
    Cleared,
    Checked,
    ULong,
    Duration,
    TextRight,
    UnitText,
    DictBitmap = 16
};
struct TransCell {
    TransCellKind kind{};
    bool highlighted{};
    std::variant<std::monostate, TString, BalType, DateType32, TimeType, std::int64_t> value;
};
class TransLine {  // one displayed row: cells by column id
public:
    void SetText(int id, const TString&), SetTextRight(int id, const TString&),
        SetUnitText(int id, const TString&), SetDictBitmap(int id, const TString&), SetBlank(int id),
        SetHighlight(int id);
    void SetAmt(int id, const BalType&), SetQty(int id, const BalType&),
        SetQtyWithCents(int id, const BalType&), SetDate(int id, DateType32), SetDateTime(int id, unsigned),
        SetDuration(int id, TimeType);
    void SetLong(int id, int), SetULong(int id, unsigned), SetShort(int id, short),
        SetChecked(int id, std::uint8_t mark), SetCleared(int id, short state);
    // false: no cell of exactly that kind, the value stays
    bool GetText(int id, TString&) const, GetTextRight(int id, TString&) const,
        GetUnitText(int id, TString&) const, GetDictBitmap(int id, TString&) const;
    bool GetAmt(int id, BalType&) const, GetQty(int id, BalType&) const,
        GetQtyWithCents(int id, BalType&) const, GetDate(int id, DateType32&) const,
        GetDateTime(int id, unsigned&) const, GetDuration(int id, TimeType&) const;
    bool GetLong(int id, int&) const, GetULong(int id, unsigned&) const, GetShort(int id, short&) const,
        GetChecked(int id, bool&) const, GetCleared(int id, bool&) const;
    const TransCell& GetCell(int id) const;  // an empty text cell for columns it lacks
    bool FlipSign(int id);
    const std::map<int, TransCell>& Cells() const;  // for frozen copies
    // of FormatTAG::fonts, in place of its row's
    short GetFontIndex() const;
    void SetFontIndex(short);
    bool UseFontIndex() const;
    void SetUseFontIndex(bool);
};
namespace Util {
template <class T, class Key, class SubKey>
class TObjectCache {  // drops entries by age and by count
public:
    TObjectCache(double horizonSeconds, const TString& name, unsigned maxSize);  // 0: no limit
    bool Retrieve(Key, SubKey, T*& object);               // false: not there, or off; the cache keeps it
    bool Store(Key, SubKey, std::unique_ptr<T>& object);  // false: off, it stays the caller's
    // Purge after maxSize has changed
    bool ClearHelper(Key, SubKey, std::unique_ptr<T>* removed = nullptr);
    void Clear(), Purge();
    unsigned maxSize;
    bool touchOnRetrieve{}, horizonFromSettings{}, maxSizeFromSettings{}, onFromSettings{};
};
}  // namespace Util
// by display row and line kind
using TransLineCache = Util::TObjectCache<TransLine, std::int32_t, std::uint8_t>;
