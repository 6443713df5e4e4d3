// Two assignments of accounts: to the sections of the statement of cash flows, and to the boxes of the
// information returns (Forms 1099). Reports ask them while they build their axes.
#pragma once
#include "host/foundation/callbacks.h"
#include "host/lists/elements.h"

enum class CashFlowSection : std::int32_t { None = 0, Operating = 1, Investing = 2, Financing = 3 };

// Without an assignment the type of an account decides: receivables, payables, credit cards and other current
// assets and liabilities are operating, fixed and other assets investing, long-term liabilities and equity
// financing. Cash, income and expense accounts have no section. Only differences from that rule are stored,
// so a new account is in a section at once.
class TCashFlowManagerType {
public:
    static TCashFlowManagerType& GetManager();
    bool m_ReadSectionList();  // false: no company file is open. Reads only when something changed
    // Account records in the order of the chart of accounts.
    const std::vector<std::int32_t>& m_GetSection(CashFlowSection section) const;
    CashFlowSection m_GetSectionIDByAccnt(const CAccnt& account) const;

    // A new assignment, in memory until it is written: add account after account, write.
    void m_AddAccountToSection(CashFlowSection section, std::int32_t accnt);  // an account has one section
    Util::Status m_WriteSectionList();  // stores, then one CNotifyDataCashFlowSectionChanged

private:
    std::array<std::vector<std::int32_t>, 4> sections_;
};
struct CNotifyDataCashFlowSectionChanged {};

enum class Form1099TypeTag : std::int32_t { MISC = 0, NEC = 1 };  // stored

// A box of the information return.
struct T1099CategoryTag {
    Util::TString name;       // column title
    BalType threshold;        // amounts below it are not reported
    std::uint32_t flags = 0;  // 4: the sign is reversed, for tax withheld is a credit
    Form1099TypeTag form = Form1099TypeTag::MISC;
    std::vector<std::int32_t> accounts;  // ascending; empty = no account criterion
};

class T1099ManagerType {
public:
    static T1099ManagerType& GetManager();
    bool m_ReadCategoryList();  // false: no company file is open
    std::int16_t m_GetNumCategories() const;
    bool m_GetCategory(std::int32_t index,
                       T1099CategoryTag& out) const;  // false: no such index, out unchanged
    // Ascending. 32001 = of all categories together, 32000 = all other accounts.
    std::vector<std::int32_t> m_GetAccounts(std::int32_t index) const;
    // An account taken here leaves its former category. Stores, then CNotifyData1099CategoryChanged.
    Util::Status m_SaveCategory(std::int32_t index, const T1099CategoryTag& category);
};
struct CNotifyData1099CategoryChanged {};

// Corrects a range for the 1099 summary, whose boxes exist since 2020: one that begins earlier, or nowhere,
// becomes custom from 1 January 2020; an end before that day becomes 31 December 2020. False: it was
// corrected.
bool CheckDateRangeValid(DateCritTag& range, Form1099TypeTag form);
