/*
 * Reads rows of the audit header and line tables into records. Two field tables pair each column
 * number with the record member it fills, and both the list of columns to select and the reading
 * of a row run over them, so the two can't drift apart. A new member of a record therefore needs
 * one entry here. The default constructors select by separate lists, which add the ids that the
 * records lack and must be kept up by hand.
 */
#include "engine/audittrail/auditqueryrows.h"

namespace {

using HeaderRecord = AuditHeaderQueryRow::Record;
using LineRecord = AuditLineItemQueryRow::Record;

// One row for each value: the column of the audit table, and where it goes.
template <class Record, class... Types>
using MemberOf = std::variant<Types Record::*...>;

// The member pointer can have any type in the list. A record member of another type needs that
// type added here, and a matching Get of the base class.
struct HeaderField {
    std::uint32_t column;
    MemberOf<HeaderRecord, unsigned, int, DateType32, TString, unsigned short, bool, TActionType> member;
};
// The compiler checks the type of a member but not whether the column belongs to it: two text
// columns swapped here would compile and fill each other's members.
const HeaderField kHeaderFields[] = {
    {1786, &HeaderRecord::transactionId},
    {1357, &HeaderRecord::revisionNum},
    {326, &HeaderRecord::createdTimestamp},
    {1021, &HeaderRecord::modTimestamp},
    {1784, &HeaderRecord::transactionDate},
    {1776, &HeaderRecord::transNum},
    {431, &HeaderRecord::docNum},
    {1738, &HeaderRecord::termsName},
    {1402, &HeaderRecord::salesRepName},
    {1066, &HeaderRecord::numItemTargets},
    {1453, &HeaderRecord::shipDate},
    {1016, &HeaderRecord::modUserName},
    {1015, &HeaderRecord::modUserId},
    {727, &HeaderRecord::isDeletion},
    {395, &HeaderRecord::deleteTimestamp},
    {397, &HeaderRecord::deleteUserName},
    {396, &HeaderRecord::deleteUserId},
    {1790, &HeaderRecord::transactionName},
    {915, &HeaderRecord::lastAuditableAction},
};

struct LineMember {
    std::uint32_t column;
    MemberOf<LineRecord, unsigned, int, TString, BalType, DateType32, bool, char, TViewType, float> member;
};
// Some column numbers also occur in the header fields, such as 1786, 1357 and 431. The table
// number passed to FieldOf keeps them apart.
const LineMember kLineFields[] = {
    {1786, &LineRecord::transactionId},
    {1357, &LineRecord::revisionNum},
    {1678, &LineRecord::targetLineNumber},
    {1677, &LineRecord::targetId},
    {38, &LineRecord::accountName},
    {253, &LineRecord::className},
    {339, &LineRecord::currencyCode},
    {431, &LineRecord::docNum},
    {953, &LineRecord::primaryName},
    {107, &LineRecord::amount},
    {591, &LineRecord::foreignAmount},
    {1295, &LineRecord::quantity},
    {1833, &LineRecord::unitPrice},
    {891, &LineRecord::itemName},
    {1140, &LineRecord::paymentMethodName},
    {437, &LineRecord::dueDate},
    {841, &LineRecord::isSourceTarget},
    {733, &LineRecord::isDiscount},
    {256, &LineRecord::clearedStatus},
    {794, &LineRecord::isNoPost},
    {842, &LineRecord::isSplit},
    {1490, &LineRecord::siblingAccountName},
    {1801, &LineRecord::transactionViewType},
    {199, &LineRecord::billedDate},
    {992, &LineRecord::memo},
    {550, &LineRecord::exchangeRate},
    {1511, &LineRecord::siteName},
    {1527, &LineRecord::serialNumber},
    {1380, &LineRecord::rsbName},
    {1825, &LineRecord::unitAbbr},
};

// Works for both field tables, as it needs nothing but their column numbers, and keeps their
// order.
template <class Fields>
std::vector<QueryField> FieldNumbers(std::uint32_t table, const Fields& fields) {
    std::vector<QueryField> numbers;
    for (const auto& field : fields) numbers.push_back(FieldOf(table, field.column));
    return numbers;
}

// Not quite a superset of the record's columns: 915, the last auditable action, is not here. A row
// that needs it has to be made with a list of fields that includes it.
constexpr std::uint32_t kUsualHeaderColumns[] = {
    1786, 1357, 1776, 326, 1021, 1784, 431, 588, 1737, 1738, 1401, 1402, 1471, 1472, 1677, 1066,
    1453, 1015, 1016, 705, 714,  727,  395, 396, 397,  1783, 1799, 1785, 1792, 1791, 1790};
// The site name, 1511, and column 1380 are in the record but not in this list, so they too must be
// asked for explicitly.
constexpr std::uint32_t kUsualLineColumns[] = {
    1786, 1357, 1678, 1677, 37,   38,  252,  253,  431,  951, 956, 952, 955, 954, 953,  107,  110,
    1295, 1300, 1833, 1835, 1834, 889, 891,  1139, 1140, 437, 841, 733, 256, 794, 842,  866,  760,
    705,  714,  1489, 1490, 1801, 199, 1015, 1016, 992,  340, 550, 591, 592, 339, 1510, 1527, 1825};

std::vector<QueryField> UsualFields(std::uint32_t table, std::span<const std::uint32_t> columns) {
    std::vector<QueryField> fields;
    for (const std::uint32_t column : columns) fields.push_back(FieldOf(table, column));
    return fields;
}

}  // namespace

std::vector<QueryField> AuditHeaderQueryRow::RecordFields() { return FieldNumbers(kTable, kHeaderFields); }

AuditHeaderQueryRow::AuditHeaderQueryRow() : QueryRow(UsualFields(kTable, kUsualHeaderColumns)) {}

HeaderRecord AuditHeaderQueryRow::GetRecord() const {
    HeaderRecord record;
    // The visit picks the Get that suits the type of each member, so one loop serves numbers,
    // dates, texts and marks alike.
    for (const auto& [column, place] : kHeaderFields)
        std::visit([&, field = FieldOf(kTable, column)](auto member) { Get(field, record.*member); }, place);
    return record;
}

// The column of the name's type goes first, the same one that GetTransactionNameType reads, and
// then four more. RecordFields selects none of the five, so a row made from that list alone can't
// answer this.
int AuditHeaderQueryRow::GetTransactionNameId() const {
    return GetNameId(FieldOf(kTable, 1791), FieldOf(kTable, 1783), FieldOf(kTable, 1799),
                     FieldOf(kTable, 1785), FieldOf(kTable, 1792));
}

std::vector<QueryField> AuditLineItemQueryRow::RecordFields() { return FieldNumbers(kTable, kLineFields); }

AuditLineItemQueryRow::AuditLineItemQueryRow() : QueryRow(UsualFields(kTable, kUsualLineColumns)) {}

LineRecord AuditLineItemQueryRow::GetRecord() const {
    LineRecord record;
    for (const auto& [column, place] : kLineFields)
        std::visit([&, field = FieldOf(kTable, column)](auto member) { Get(field, record.*member); }, place);
    return record;
}

// Same order as for the header: the type's column first, then four others, none of them in
// RecordFields.
int AuditLineItemQueryRow::GetPrimaryNameId() const {
    return GetNameId(FieldOf(kTable, 954), FieldOf(kTable, 951), FieldOf(kTable, 956), FieldOf(kTable, 952),
                     FieldOf(kTable, 955));
}
