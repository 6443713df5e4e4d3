// What counts in a report on cash basis, and in a statement of cash flows.
#include "host/journal/internal/reading.h"

namespace journal {

namespace {

// Documents that wait for money count through their shares, all else counts on its own date. What is pending
// waits for nothing yet.
class CashBasis : public TxBasisFilter {
public:
    bool Read(const Reading& reading, const LineSink& sink) const override {
        return ReadSelected(reading, " AND (l.view NOT IN {owed} OR l.posting = 0)", sink) &&
               ReadSelectedShares(reading, "", sink);
    }
};

// What the cash accounts held before the period, and what moved on all other accounts during it.
class CashFlow : public TxBasisFilter {
public:
    bool Read(const Reading& reading, const LineSink& sink) const override {
        const std::int64_t from = DatesOf(reading.conditions).from;
        const Conditions sinceEver(WithoutStart(reading.conditions.Given()), &reading.criteria);
        const Reading whole{.criteria = reading.criteria,
                            .conditions = sinceEver,
                            .parts = reading.parts,
                            .folded = reading.folded,
                            .grouped = reading.grouped};
        return ReadSelected(whole, "", [&](TargType& line, const TargExtra& extra) {
            const bool isBefore = LineReader::Values(line)[Line::Date] < from;
            if (IsCash(line.GetAccount()) == isBefore) sink(line, extra);
        });
    }

private:
    static bool IsCash(const CAccnt& account) {
        return (account.IsValid() && account.GetType() == AccntTypeType::Bank) ||
               account.IsSpecial(SpecialAccountTypeType::UndepositedFunds);
    }

    static std::vector<TxCondition> WithoutStart(std::vector<TxCondition> conditions) {
        std::erase_if(conditions, [](const TxCondition& condition) {
            return condition.fact == TxFact::Date && condition.test == TxTest::AtLeast;
        });
        for (TxCondition& condition : conditions) {
            if (condition.fact == TxFact::Date && condition.test == TxTest::Between) {
                condition.test = TxTest::AtMost;
                condition.a = condition.b;
            }
        }
        return conditions;
    }
};

const CashBasis cashBasis;
const CashFlow cashFlow;

}  // namespace
}  // namespace journal

const TxBasisFilter& CashBasisFilterProc = journal::cashBasis;
const TxBasisFilter& CashFlowFilterProc = journal::cashFlow;
