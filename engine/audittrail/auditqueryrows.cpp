#include "engine/audittrail/auditqueryrows.h"

namespace {

using Header = AuditHeaderQueryRow::Record;
using Line = AuditLineItemQueryRow::Record;

// One row for each value: the column of the audit table, and where it goes.
template <class Record, class... Types>
using MemberOf = std::variant<Types Record::*...>;

struct HeaderField {
    std::uint32_t column;
    MemberOf<Header, unsigned, int, DateType32, TString, unsigned short, bool, TActionType> member;
};
const HeaderField kHeaderFields[] = {
    {1786, &Header::transactionId},
    {1357, &Header::revisionNum},
    {326, &Header::createdTimestamp},
    {1021, &Header::modTimestamp},
    {1784, &Header::transactionDate},
    {1776, &Header::transNum},
    {431, &Header::docNum},
    {1738, &Header::termsName},
    {1402, &Header::salesRepName},
    {1066, &Header::numItemTargets},
    {1453, &Header::shipDate},
    {1016, &Header::modUserName},
    {1015, &Header::modUserId},
    {727, &Header::isDeletion},
    {395, &Header::deleteTimestamp},
    {397, &Header::deleteUserName},
    {396, &Header::deleteUserId},
    {1790, &Header::transactionName},
    {915, &Header::lastAuditableAction},
};

struct LineField {
    std::uint32_t column;
    MemberOf<Line, unsigned, int, TString, BalType, DateType32, bool, char, TViewType, float> member;
};
const LineField kLineFields[] = {
    {1786, &Line::transactionId},
    {1357, &Line::revisionNum},
    {1678, &Line::targetLineNumber},
    {1677, &Line::targetId},
    {38, &Line::accountName},
    {253, &Line::className},
    {339, &Line::currencyCode},
    {431, &Line::docNum},
    {953, &Line::primaryName},
    {107, &Line::amount},
    {591, &Line::foreignAmount},
    {1295, &Line::quantity},
    {1833, &Line::unitPrice},
    {891, &Line::itemName},
    {1140, &Line::paymentMethodName},
    {437, &Line::dueDate},
    {841, &Line::isSourceTarget},
    {733, &Line::isDiscount},
    {256, &Line::clearedStatus},
    {794, &Line::isNoPost},
    {842, &Line::isSplit},
    {1490, &Line::siblingAccountName},
    {1801, &Line::transactionViewType},
    {199, &Line::billedDate},
    {992, &Line::memo},
    {550, &Line::exchangeRate},
    {1511, &Line::siteName},
    {1527, &Line::serialNumber},
    {1380, &Line::rsbName},
    {1825, &Line::unitAbbr},
};

template <class Fields>
std::vector<QueryField> FieldNumbers(std::uint32_t table, const Fields& fields) {
    std::vector<QueryField> numbers;
    for (const auto& field : fields) numbers.push_back(FieldOf(table, field.column));
    return numbers;
}

constexpr std::uint32_t kUsualHeaderColumns[] = {
    1786, 1357, 1776, 326, 1021, 1784, 431, 588, 1737, 1738, 1401, 1402, 1471, 1472, 1677, 1066,
    1453, 1015, 1016, 705, 714,  727,  395, 396, 397,  1783, 1799, 1785, 1792, 1791, 1790};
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

Header AuditHeaderQueryRow::GetRecord() const {
    Header record;
    for (const auto& [column, place] : kHeaderFields)
        std::visit([&, field = FieldOf(kTable, column)](auto member) { Get(field, record.*member); }, place);
    return record;
}

int AuditHeaderQueryRow::GetTransactionNameId() const {
    return GetNameId(FieldOf(kTable, 1791), FieldOf(kTable, 1783), FieldOf(kTable, 1799),
                     FieldOf(kTable, 1785), FieldOf(kTable, 1792));
}

std::vector<QueryField> AuditLineItemQueryRow::RecordFields() { return FieldNumbers(kTable, kLineFields); }

AuditLineItemQueryRow::AuditLineItemQueryRow() : QueryRow(UsualFields(kTable, kUsualLineColumns)) {}

Line AuditLineItemQueryRow::GetRecord() const {
    Line record;
    for (const auto& [column, place] : kLineFields)
        std::visit([&, field = FieldOf(kTable, column)](auto member) { Get(field, record.*member); }, place);
    return record;
}

int AuditLineItemQueryRow::GetPrimaryNameId() const {
    return GetNameId(FieldOf(kTable, 954), FieldOf(kTable, 951), FieldOf(kTable, 956), FieldOf(kTable, 952),
                     FieldOf(kTable, 955));
}
