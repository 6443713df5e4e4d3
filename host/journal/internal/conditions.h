// Conditions of a filter in the form in which every line is tested: plain numbers instead of amounts and
// dates.
#pragma once
#include "host/journal/internal/linereader.h"
#include "host/journal/txlist.h"

namespace journal {

// The list elements that a condition chooses, one of which a line must have. Null: it asks for something
// else.
const std::vector<std::int32_t>* RecordsOf(const TxCondition& condition);

// Lines of receivable and payable accounts have a balance of their own and need no source line for it.
bool TakesOnlyOpenAccounts(const TxCondition& condition);

class Conditions {
public:
    Conditions() = default;
    // The criteria are borrowed; without them sales taxes are not tested.
    explicit Conditions(std::span<const TxCondition> conditions, const TCritType* criteria = nullptr);
    Conditions(Conditions&&) = default;
    Conditions& operator=(Conditions&&) = default;

    bool Match(const TargType& line) const;

    // Some conditions look at what is kept beside the lines (LineExtras). MayMatch tests the others.
    Extras LookedAtExtras() const;
    bool MayMatch(const TargType& line) const;

    // The accounts of a transaction's other lines are tested where lines are found, not for each line again.
    void LeaveTransAccounts() { transAccountsTested = true; }

    // Parts of a line that the conditions look at, as bits of LineReader.
    std::uint8_t Parts() const;

    const std::vector<TxCondition>& Given() const { return given; }

private:
    struct Test {
        TxFact fact, orFact;
        TxTest test;
        int index;
        std::int32_t asOf;
        std::int64_t a, b;
        Util::TString textA, textB;
        const EdListCritSet* set;
        Extras extras;
    };
    bool Passes(const Test& test, const TargType& line) const;
    bool Passes(const Test& test, TxFact fact, const TargType& line) const;
    bool PassesText(const Test& test, const Util::TString& text) const;
    bool PassesNumber(const Test& test, TxFact fact, const TargType& line) const;

    std::vector<TxCondition> given;  // never changes its size: the tests point into it
    std::vector<Test> tests;
    const TCritType* criteria = nullptr;
    bool transAccountsTested = false;
};

}  // namespace journal
