// The lines of the company's income-tax form, to which accounts are assigned.
//
// The form is a list of groups with lines. It feeds the tax-line axis, the tax-line column with its sort, and
// the pick list of the filter.
#pragma once
#include "host/lists/elements.h"

struct TaxLine {
    std::int16_t id;
    Util::TString name;  // at most 39 characters
    bool incomeExpense;  // line of the income statement
    bool asShown;        // amounts as they are (costs, assets); else negated
};

struct TaxLineGroup {
    Util::TString name;
    std::vector<TaxLine> lines;
};

class TaxIDList {
public:
    static bool SetUp();  // loads the form that the company chose; false: not readable
    const std::vector<TaxLineGroup>& GetGroups() const;  // in form order; a group may have no lines
    // The line's name; "Unassigned", "Obsolete", "Not tax related".
    Util::TString GetTaxString(std::int16_t id) const;
    // The account's line when the form has it. Else, for balance-sheet accounts / income and expense
    // accounts: 9901 / 9902 not assigned, 9911 / 9912 not on this form, 9921 / 9922 not tax related.
    std::int16_t GetDetailTaxID(const CAccnt& account) const;

private:
    friend TaxIDList* GetTaxIDPtr();
    friend void EdListUnloadAll();
    static TaxIDList& Instance();
    static void Unload();
    const TaxLine* Find(std::int32_t id) const;  // null: not on this form
    std::int32_t form_ = 0;                      // 0: nothing loaded
    std::vector<TaxLineGroup> groups_;
};
TaxIDList* GetTaxIDPtr();  // never null; loads itself when SetUp was not called
