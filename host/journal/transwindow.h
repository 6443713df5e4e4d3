// What the user sees of transactions outside of reports: one read-only window for each transaction, and a few
// small dialogs.
#pragma once
#include "host/forms/form.h"
#include "host/journal/documents.h"

// Opens the window of a transaction, named by its id or by one of its lines, or brings it to the front. It
// shows the lines, every posting with debit and credit, and what it is linked with and was before. A user who
// may not see it is told so. False: it no longer exists.
bool EditTrans(std::uint32_t transactionId, std::uint32_t lineId, TViewType view = TViewType::ByTransaction);
void TEditDoTransJournal(std::uint32_t lineId, TViewType view);         // the same, at the postings
bool DoTransHistory(std::uint32_t lineId, HWND owner, TViewType view);  // the same, at the history
bool THistAvailable(TViewType view);                                    // every real type has one

// Asks for an account and one of its statement dates and puts both into the filter; false: cancelled, or
// nothing was ever reconciled. Without a user the latest statement is taken.
class CReconReportUI {
public:
    static bool RunFromReport(TCritEditTag& filter);
};

// Asks the user what a document asks while it is saved.
class TXNConfirmUI : public TXNConfirm {
public:
    explicit TXNConfirmUI(FormWinTag* owner);
    bool Ask(const Util::TString& question) override;
};

// The serial or lot numbers of an item that are in stock at a site.
class SerialNumbersKiroViewDlg {
public:
    SerialNumbersKiroViewDlg(const CItem& item, const CSite& site);
    void DoModal();

private:
    CItem item;
    CSite site;
};

class SerialOrLotNumberComboBox {
public:
    explicit SerialOrLotNumberComboBox(int kind);
    // Every number of the item that was ever moved, sorted.
    void PopulateDropdownForReport(const CItem& item, PickListTag& list);
};

// Shows a price rule as it applies to a customer on a day.
class CApplyPriceRuleDlg {
public:
    CApplyPriceRuleDlg(const CName& customer, std::int32_t priceRule, DateType32 date);
    void DoModal();

private:
    CName customer;
    std::int32_t rule;
    DateType32 day;
};
