/*
 * Stores the cells of a report row by column id, and also reads the settings and writes the
 * statistics of the line caches. Setters go through Make, which finds or appends the column; typed
 * getters go through Get and Find, which answer only when the stored kind is the one asked for.
 * The kind thus tells which alternative of the variant a cell holds, and the typed setters keep
 * the two in step. In the cache part, Read and AppendToFile both look up their entries through
 * Setting.
 */
#include "engine/report/transline.h"

#include <fstream>

#include "host/foundation/platform.h"
#include "host/foundation/settings.h"

namespace {

// GetCell returns this by reference for an absent column, so it must live outside the line. Its
// value is an empty TString, as the kind Text requires.
const TransCell kNoCell{TransCellKind::Text, false, TString()};

}  // namespace

// ---- Setting

const TransCell* TransLine::Find(int id) const {
    const auto column = std::ranges::find(columns_, id, &Column::id);
    return column == columns_.end() ? nullptr : &column->cell;
}

// A new cell starts as Text with nothing in its variant, so the caller must fill it before it is
// read. The reference holds until another column is appended, which can move the cells.
TransCell& TransLine::Make(int id) {
    constexpr std::size_t kUsualColumns = 16;
    const auto column = std::ranges::find(columns_, id, &Column::id);
    if (column != columns_.end()) return column->cell;
    if (columns_.empty()) columns_.reserve(kUsualColumns);
    return columns_.emplace_back(id).cell;
}

template <class T>
void TransLine::Set(int id, TransCellKind kind, T value) {
    TransCell& cell = Make(id);
    cell.kind = kind;
    cell.value = std::move(value);
}

void TransLine::SetText(int id, TString text) { Set(id, TransCellKind::Text, std::move(text)); }
void TransLine::SetTextRight(int id, TString text) { Set(id, TransCellKind::TextRight, std::move(text)); }
void TransLine::SetUnitText(int id, TString text) { Set(id, TransCellKind::UnitText, std::move(text)); }
void TransLine::SetDictBitmap(int id, TString name) { Set(id, TransCellKind::DictBitmap, std::move(name)); }
void TransLine::SetBlank(int id) { SetText(id, {}); }
void TransLine::SetAmt(int id, const BalType& amount) { Set(id, TransCellKind::Amount, amount); }
void TransLine::SetQty(int id, const BalType& quantity) { Set(id, TransCellKind::Quantity, quantity); }
void TransLine::SetQtyWithCents(int id, const BalType& quantity) {
    Set(id, TransCellKind::QtyWithCents, quantity);
}
void TransLine::SetDate(int id, DateType32 date) { Set(id, TransCellKind::Date, date); }
void TransLine::SetDuration(int id, TimeType time) { Set(id, TransCellKind::Duration, time); }
// Whole numbers are widened to int64_t first, the alternative that Get reads them from; an
// unsigned 4294967295 stays positive that way.
void TransLine::SetDateTime(int id, unsigned time) { Set(id, TransCellKind::DateTime, std::int64_t{time}); }
void TransLine::SetLong(int id, int number) { Set(id, TransCellKind::Long, std::int64_t{number}); }
void TransLine::SetULong(int id, unsigned number) { Set(id, TransCellKind::ULong, std::int64_t{number}); }
void TransLine::SetShort(int id, short number) { Set(id, TransCellKind::Short, std::int64_t{number}); }
void TransLine::SetChecked(int id, std::uint8_t mark) { Set(id, TransCellKind::Checked, std::int64_t{mark}); }
void TransLine::SetCleared(int id, short state) { Set(id, TransCellKind::Cleared, std::int64_t{state}); }

void TransLine::SetCell(int id, TransCell cell) { Make(id) = std::move(cell); }

// The pointers lead into columns_, which is in order of creation; adding a column to the line can
// leave them dangling.
std::vector<const TransLine::Column*> TransLine::Columns() const {
    std::vector<const Column*> columns;
    columns.reserve(columns_.size());
    for (const Column& column : columns_) columns.push_back(&column);
    std::ranges::sort(columns, {}, &Column::id);
    return columns;
}

void TransLine::SetHighlight(int id) {
    // Make alone would leave a Text cell without a TString, on which GetText throws, so a missing
    // cell is blanked first.
    if (!Find(id)) SetBlank(id);
    Make(id).highlighted = true;
}

// ---- Asking

template <class T>
bool TransLine::Get(int id, TransCellKind kind, T& value) const {
    const TransCell* cell = Find(id);
    if (!cell || cell->kind != kind) return false;
    // The integer kinds share one stored type and are cast back to the caller's; for bool, a
    // stored mark of 2 reads as true and 0 as false.
    if constexpr (std::is_integral_v<T>) {
        value = static_cast<T>(std::get<std::int64_t>(cell->value));
    } else {
        value = std::get<T>(cell->value);
    }
    return true;
}

bool TransLine::GetText(int id, TString& text) const { return Get(id, TransCellKind::Text, text); }
bool TransLine::GetTextRight(int id, TString& text) const { return Get(id, TransCellKind::TextRight, text); }
bool TransLine::GetUnitText(int id, TString& text) const { return Get(id, TransCellKind::UnitText, text); }
bool TransLine::GetDictBitmap(int id, TString& name) const {
    return Get(id, TransCellKind::DictBitmap, name);
}
bool TransLine::GetAmt(int id, BalType& amount) const { return Get(id, TransCellKind::Amount, amount); }
bool TransLine::GetQty(int id, BalType& quantity) const { return Get(id, TransCellKind::Quantity, quantity); }
bool TransLine::GetQtyWithCents(int id, BalType& quantity) const {
    return Get(id, TransCellKind::QtyWithCents, quantity);
}
bool TransLine::GetDate(int id, DateType32& date) const { return Get(id, TransCellKind::Date, date); }
bool TransLine::GetDateTime(int id, unsigned& time) const { return Get(id, TransCellKind::DateTime, time); }
bool TransLine::GetDuration(int id, TimeType& time) const { return Get(id, TransCellKind::Duration, time); }
bool TransLine::GetLong(int id, int& number) const { return Get(id, TransCellKind::Long, number); }
bool TransLine::GetULong(int id, unsigned& number) const { return Get(id, TransCellKind::ULong, number); }
bool TransLine::GetShort(int id, short& number) const { return Get(id, TransCellKind::Short, number); }
bool TransLine::GetChecked(int id, bool& checked) const { return Get(id, TransCellKind::Checked, checked); }
bool TransLine::GetCleared(int id, bool& cleared) const { return Get(id, TransCellKind::Cleared, cleared); }

const TransCell& TransLine::GetCell(int id) const {
    const TransCell* cell = Find(id);
    return cell ? *cell : kNoCell;
}

bool TransLine::FlipSign(int id) {
    if (!Find(id)) return false;
    TransCell& cell = Make(id);
    // Amount, Quantity and QtyWithCents all hold a BalType, so the value decides here and the kind
    // need not be asked.
    if (auto* amount = std::get_if<BalType>(&cell.value)) {
        *amount = -*amount;
        return true;
    }
    // Marks, times of kind DateTime and unsigned numbers are stored as int64_t too and must not be
    // negated, so only the kind can single out a signed number.
    if (cell.kind != TransCellKind::Long && cell.kind != TransCellKind::Short) return false;
    auto& number = std::get<std::int64_t>(cell.value);
    number = -number;
    return true;
}

// ---- Settings of the line caches

namespace Util {

namespace {

constexpr const char* kSection = "debugging";

// The cache's own key counts before the one of all caches.
TString Setting(const char* key, const TString& cacheName) {
    // For key Cache_On and a cache named Lines, Cache_On_Lines is tried first; an empty entry
    // counts as absent and falls back to Cache_On.
    const TString own = UtilGetPrivateProfileString(kSection, (TString(key) + "_" + cacheName).c_str());
    return own.IsEmpty() ? UtilGetPrivateProfileString(kSection, key) : own;
}

}  // namespace

CacheSettings CacheSettings::Read(const TString& cacheName) {
    CacheSettings settings;
    if (const TString text = Setting("Cache_Horizon", cacheName); !text.IsEmpty()) {
        settings.horizon = std::atof(text.c_str());
    }
    if (const TString text = Setting("Cache_MaxSize", cacheName); !text.IsEmpty()) {
        // A negative size becomes 0 before the cast; -5 would otherwise turn into 4294967291.
        settings.maxSize = unsigned(std::max(0, std::atoi(text.c_str())));
    }
    if (const TString text = Setting("Cache_On", cacheName); !text.IsEmpty()) {
        // Text that does not start with a number reads as 0 and so turns the cache off.
        settings.on = std::atoi(text.c_str()) != 0;
    }
    return settings;
}

void CacheStatistics::AppendToFile() const {
    const TString path = Setting("Cache_Path", name);
    if (path.IsEmpty()) return;
    std::ofstream file(ToPath(path), std::ios::app);
    file << "Stats for Cache: " << name.c_str() << "\nTime Horizon = " << horizon << "\nHits  = " << hits
         << "\nInserts =" << inserts << "\nRetrieves =" << retrieves
         << "\nNumber of conflicts = " << conflicts << "\n\n";
    // Flushing forces buffered text out, so a failed write shows here as well as a failed open.
    if (!file.flush()) Ops::Log(Ops::kWarning, Ops::kOrdinary, "%s cannot be written", path);
}

}  // namespace Util
