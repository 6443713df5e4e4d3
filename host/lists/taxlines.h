#pragma once
#include "host/lists/elements.h"
// at most 39 characters
struct TaxLine {
    std::int16_t id;
    Util::TString name;
    bool incomeExpense;  // income statement line
    // amounts as they are (costs, assets); else negated
    bool asShown;
};
struct TaxLineGroup {
    Util::TString name;
    std::vector<TaxLine> lines;
};
class TaxIDList {
public:
    // loads the form of ListFeatures::taxForm; false: not readable
    static bool SetUp();
    const std::vector<TaxLineGroup>& GetGroups() const;  // in form order; a group may have no lines
    // line name; "Unassigned", "Obsolete", "Not tax related"
    Util::TString GetTaxString(std::int16_t id) const;
    std::int16_t GetDetailTaxID(const CAccnt& account) const;
};
// never null; loads itself when SetUp was not called
TaxIDList* GetTaxIDPtr();
