#include "host/journal/internal/folding.h"

#include "host/criteria/linefields.h"
#include "host/journal/internal/derived.h"

namespace journal {
namespace {

constexpr Line kFoldedBy[] = {Line::Date, Line::Account, Line::Class, Line::Name, Line::SourceName,
                              Line::Item, Line::Kind,    Line::View,  Line::Rep};
constexpr Trans kFoldedByHeader[] = {Trans::Rep, Trans::Adjusting};

struct Columns {
    std::bitset<std::size_t(Line::Count)> line;
    std::bitset<std::size_t(Trans::Count)> header;
};

// The columns that tell what somebody asks of a line. What is not here is not known of a sum.
template <class Question>
struct Answer {
    Question question;
    std::initializer_list<Line> columns;
    std::initializer_list<Trans> ofHeader = {};
};

const Answer<LineField> kAnswersToReaders[] = {
    {kDateField, {Line::Date}},
    {kAccountField, {Line::Account}},
    {kClassField, {Line::Class}},
    {kNameField, {Line::Name}},
    {kSourceNameField, {Line::SourceName}},
    {kItemField, {Line::Item}},
    {kLineKindField, {Line::Kind}},
    {kTypeField, {Line::View}},
    {kIsSaleField, {Line::Item, Line::View}},
    {kRealQuantityField, {Line::Item}},
    {kAmountField, {}},
    {kHomeAmountField, {}},
    {kPermissionTypeField, {}},
    {kSalesRepField, {Line::Rep, Line::View}, {Trans::Rep}},
    {kAdjustingField, {}, {Trans::Adjusting}},
};

const Answer<TxFact> kAnswersToFilters[] = {
    {TxFact::None, {}},
    {TxFact::Posting, {}},
    {TxFact::Date, {Line::Date}},
    {TxFact::Account, {Line::Account}},
    {TxFact::Class, {Line::Class}},
    {TxFact::Name, {Line::Name}},
    {TxFact::SourceName, {Line::SourceName}},
    {TxFact::Payee, {Line::Name, Line::SourceName}},
    {TxFact::Item, {Line::Item}},
    {TxFact::LineKind, {Line::Kind}},
    {TxFact::Type, {Line::View}},
    {TxFact::Side, {Line::Item, Line::View}},
};

template <class Question, std::size_t Count>
bool Ask(const Answer<Question> (&answers)[Count], Question question, Columns& by) {
    const auto* found = std::ranges::find(answers, question, &Answer<Question>::question);
    if (found == std::end(answers)) return false;
    for (const Line column : found->columns) by.line.set(std::size_t(column));
    for (const Trans column : found->ofHeader) by.header.set(std::size_t(column));
    return true;
}

bool WantsPosting(const TxCondition& condition) {
    const auto* posting = std::get_if<std::int64_t>(&condition.a);
    return condition.fact == TxFact::Posting && condition.test == TxTest::Equal && posting && *posting == 1;
}

// The database leaves out the other days itself.
bool IsSpanOfDays(const TxCondition& condition) {
    constexpr TxTest kSpans[] = {TxTest::Between, TxTest::AtLeast, TxTest::AtMost, TxTest::Equal};
    return condition.fact == TxFact::Date && condition.orFact == TxFact::None &&
           std::ranges::count(kSpans, condition.test) != 0;
}

bool AskForFilter(std::span<const TxCondition> conditions, Columns& by) {
    return std::ranges::any_of(conditions, WantsPosting) &&
           std::ranges::all_of(conditions, [&](const TxCondition& condition) {
               return IsSpanOfDays(condition) || (Ask(kAnswersToFilters, condition.fact, by) &&
                                                  Ask(kAnswersToFilters, condition.orFact, by));
           });
}

bool AskForReader(const FetchNeeds& needs, Columns& by) {
    for (std::size_t field = 0; field < needs.size(); ++field) {
        if (needs[field] && !Ask(kAnswersToReaders, LineField(field), by)) return false;
    }
    return true;
}

void AddUp(std::int64_t& sum, std::int64_t value) {
    if (value != kBlank) sum = OrZero(sum) + value;
}

}  // namespace

std::optional<Folding> FoldingFor(const TCritType& criteria, std::span<const TxCondition> conditions) {
    const FetchNeeds needs = criteria.TargetNeeds | criteria.ListNeeds;
    Columns by;
    if (!AskForFilter(conditions, by) || !AskForReader(needs, by)) return std::nullopt;
    if (needs[kNameField] && (criteria.dupSourceName || criteria.payeeNames))
        by.line.set(std::size_t(Line::SourceName));
    Folding folding{.by = {}, .byHeader = {}, .quantities = needs[kRealQuantityField]};
    for (const Line column : kFoldedBy) {
        if (by.line[std::size_t(column)]) folding.by.push_back(column);
    }
    for (const Trans column : kFoldedByHeader) {
        if (by.header[std::size_t(column)]) folding.byHeader.push_back(column);
    }
    // The index goes by date, and the database adds up itself what follows each other there.
    const bool comesByDate = by.line[std::size_t(Line::Account)] && folding.IsInIndexOfSums();
    if (comesByDate && !by.line[std::size_t(Line::Date)]) folding.by.insert(folding.by.begin(), Line::Date);
    return folding;
}

bool Folding::IsInIndexOfSums() const {
    constexpr Line kColumns[] = {Line::Date, Line::Account, Line::Class, Line::Name, Line::View};
    return !quantities && byHeader.empty() &&
           std::ranges::all_of(by, [&](Line column) { return std::ranges::count(kColumns, column) != 0; });
}

LineSums::LineSums(const Folding& by, std::int64_t day, std::function<void(TargType&)> takesSums)
    : folding(by), sink(std::move(takesSums)) {
    LineReader::SetFolded(line);
    LineReader::Values(line)[Line::Date] = day;
}

std::size_t LineSums::Hash::operator()(const Key& key) const {
    return std::hash<std::string_view>()({reinterpret_cast<const char*>(key.data()), sizeof key});
}

// False: it is all of the line's class.
bool LineSums::AddDivided(const DBMgr::Statement& row, int col, Key key) {
    const ClassParts* parts =
        folding.divide(std::uint32_t(row.Int(col + 1)), std::uint32_t(row.Int(col + 2)), row.Int(col));
    if (!parts) return false;
    std::int32_t& element = key[std::size_t(std::ranges::find(folding.by, Line::Class) - folding.by.begin())];
    for (const auto& [part, share] : *parts) {
        if (share == 0 && parts->size() > 1) continue;
        element = part;
        AddUp(sums[key].amount, share);
    }
    return true;
}

void LineSums::Add(const DBMgr::Statement& row) {
    constexpr std::size_t kMost = 100'000;
    if (sums.size() >= kMost) HandOn();
    LineRow& values = LineReader::Values(line);
    Key key{};
    int col = 0;
    for (const Line column : folding.by) {
        values[column] = row.Int(col);
        key[std::size_t(col++)] = std::int32_t(values[column]);
    }
    for (std::size_t i = 0; i < folding.byHeader.size(); ++i, ++col)
        key[std::size_t(col)] = std::int32_t(row.Int(col));
    if (folding.divide && AddDivided(row, col, key)) return;
    Sum& sum = sums[key];
    values[Line::Amount] = ValueOrBlank(row, col++);
    AddUp(sum.amount, values[Line::Amount]);
    if (folding.quantities) {
        values[Line::Quantity] = ValueOrBlank(row, col);
        values[Line::UnitPrice] = ValueOrBlank(row, col + 1);
        values[Line::PriceIsPercent] = row.Int(col + 2);
        values[Line::Unit] = row.Int(col + 3);
        AddUp(sum.quantity, RealQuantity(values));
    }
}

void LineSums::HandOn() {
    LineRow& values = LineReader::Values(line);
    values[Line::Posting] = 1;
    values[Line::No] = 1;
    values[Line::UnitPrice] = kBlank;  // the quantity says it all
    for (const auto& [key, sum] : sums) {
        for (std::size_t i = 0; i < folding.by.size(); ++i) values[folding.by[i]] = key[i];
        for (std::size_t i = 0; i < folding.byHeader.size(); ++i)
            LineReader::HeaderValues(line)[folding.byHeader[i]] = key[folding.by.size() + i];
        values[Line::Quantity] = sum.quantity;
        LineReader::SetAmount(line, sum.amount);
        sink(line);
    }
    sums.clear();
}

}  // namespace journal
