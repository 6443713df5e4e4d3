#pragma once
#include "host/foundation/callbacks.h"
#include "host/lists/elements.h"
enum class CashFlowSection : std::int32_t { None = 0, Operating = 1, Investing = 2, Financing = 3 };
class TCashFlowManagerType {  // the statement of cash flows
public:
    static TCashFlowManagerType& GetManager();
    // false: no company file is open. Reads only when something changed
    bool m_ReadSectionList();
    // account records in the order of the chart of accounts
    const std::vector<std::int32_t>& m_GetSection(CashFlowSection) const;
    CashFlowSection m_GetSectionIDByAccnt(const CAccnt&) const;
    // A new assignment, in memory until m_WriteSectionList: empty everything, add account after account,
    // write
    void m_CleanUpSectionArray(std::uint8_t = 1);
    // moves an account that is in another section
    void m_AddAccountToSection(CashFlowSection, std::int32_t accnt);
    // stores, then one CNotifyDataCashFlowSectionChanged. The engine calls it at the end
    Util::Status m_WriteSectionList();
};  // of CashFlowFormTag::SaveSections
struct CNotifyDataCashFlowSectionChanged {};

enum class Form1099TypeTag : std::int32_t { MISC = 0, NEC = 1 };  // stored
struct T1099CategoryTag {                                         // a box of the information return
    Util::TString name;                                           // column title
    BalType threshold;                                            // amounts below it are not reported
    // 4: compared with reversed sign (tax withheld is a credit)
    std::uint32_t flags = 0;
    Form1099TypeTag form = Form1099TypeTag::MISC;
    std::vector<std::int32_t> accounts;  // ascending; empty = no account criterion
    bool HasAccount(std::int32_t accnt) const;
};
class T1099ManagerType {
public:
    static T1099ManagerType& GetManager();
    bool m_ReadCategoryList();  // false: no company file is open
    std::int16_t m_GetNumCategories() const;
    // false: no such index, out unchanged
    bool m_GetCategory(std::int32_t index, T1099CategoryTag& out) const;
    // ascending; 32001 = of all categories together,
    std::vector<std::int32_t> m_GetAccounts(std::int32_t index) const;
    // 32000 = all other accounts: categoryKZ of host/criteria
    // an account taken here leaves its former category.
    Util::Status m_SaveCategory(std::int32_t index, const T1099CategoryTag&);
};  // Stores, then CNotifyData1099CategoryChanged
struct CNotifyData1099CategoryChanged {};
// Corrects a range for the 1099 summary: one that begins before 1 January 2020, or nowhere, becomes custom
// (13) from that day; an end before that day becomes 31 December 2020. false: it was corrected.
bool CheckDateRangeValid(DateCritTag& range, Form1099TypeTag form);
