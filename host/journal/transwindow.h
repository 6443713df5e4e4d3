#pragma once
#include "host/forms/form.h"
#include "host/journal/documents.h"
// The transaction of a line, or by its id, in a read-only window with the tabs Lines, Journal (every posting
// line, debit and credit) and History (links, former versions). One window per transaction; false when it no
// longer exists.
bool EditTrans(std::uint32_t transactionId, std::uint32_t lineId, TViewType view = TViewType::ByTransaction);
// the same window at Journal
void TEditDoTransJournal(std::uint32_t lineId, TViewType);
// true for every type above 0
bool THistAvailable(TViewType);
bool DoTransHistory(std::uint32_t lineId, HWND owner, TViewType);  // at History
// Asks for account and statement date, puts them into the filter; false = cancelled. Headless: latest
// statement
class CReconReportUI {
public:
    static bool RunFromReport(TCritEditTag&);
};
class TXNConfirmUI : public TXNConfirm {
public:
    explicit TXNConfirmUI(FormWinTag* owner);
    bool Ask(const Util::TString&) override;
};
class SerialNumbersKiroViewDlg {
public:
    SerialNumbersKiroViewDlg(const CItem&, const CSite&);
    void DoModal();
};
class SerialOrLotNumberComboBox {
public:
    explicit SerialOrLotNumberComboBox(int kind);
    // numbers in stock or ever moved, sorted
    void PopulateDropdownForReport(const CItem&, PickListTag&);
};
// shows it
class CApplyPriceRuleDlg {
public:
    CApplyPriceRuleDlg(const CName&, std::int32_t priceRule, DateType32);
    void DoModal();
};
