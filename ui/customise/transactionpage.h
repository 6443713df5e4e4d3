// The Display page of transaction and list reports: which columns are shown, and how lines are totalled and
// sorted.
//
// The list of columns can be narrowed by a search text and ordered by its headers; a row stands for a
// column's place in the report's dictionary. Every tick goes into the working copy at once.
#pragma once
#include "ui/customise/displaypage.h"
#include "ui/properties/transactionproperties.h"

struct ListRowRequest;

class CRMTransactionDisplay : public CRMDisplay {
public:
    static constexpr short kColumnList = 10253, kColumnSearch = 10314;  // objects
    static constexpr short kCheckHeader = 24502, kTitleHeader = 24503;  // of the list

    CRMTransactionDisplay(CReportModifierForm* dialog, short subFormId);
    void StartUI() override;
    bool Validate() override;  // at least one column
    void FinishUI() override;
    void ResetProperties() override;
    void OnHeaderClick(int headerId) override;
    void OnDataChanged(short objectId) override;
    std::int64_t OnEvent(FormMgrTag* manager, FormEventType event, FormObjTag* object, short objectId,
                         std::int64_t p1, std::int64_t p2) override;
    int GetAdvancedFormID() const override;

    // On cash basis "Amount" is "Paid Amount" and has "Original Amount" beside it. Both work without a form,
    // and leave reports alone that have no such columns.
    void OnSelectAccrualBasis();
    void OnSelectCashBasis();

protected:
    void AddOwnFields(std::vector<Field>& fields) override;

private:
    enum class Order { None, ByCheck, ByTitle };

    CRPTransaction* Settings() const;  // null is reported as an internal error

    // The list.
    void SetupColumnListMap();
    void FilterColumnList();
    void SortColumnList();
    void ShowColumnList();
    void SetColumnListHeaderPicture(int bitmap);
    void OnEditControlUpdate();
    void OnGetString(ListRowRequest& request) const;
    void OnClickInElement(std::int64_t row, bool isPress);

    // The columns.
    void MakeColumnVisible(int index);
    void MakeColumnInvisible(int index);
    void SetBasisColumns(bool isCash);
    void ResetSortForTotals();
    void PopulateSortingPickList();

    std::vector<int> offered_;  // columns that the report can show
    std::vector<int> rows_;     // those of them that the list has now, in its order
    int selectedRow_ = -1;
    TString searchText_;  // in the search box
    TString filteredBy_;  // what the list follows
    Order order_ = Order::None;
    bool isDescending_ = false;
    bool dragShows_ = false;  // what the press did; further rows follow it while the button is held
    bool columnsChanged_ = false;
    PickListPtr sortList_ = PickListNew();
};

class CRMTransactionHistoryDisplay : public CRMTransactionDisplay {
public:
    CRMTransactionHistoryDisplay(CReportModifierForm* dialog, short subFormId);
};

// With the days on which transactions were entered or last modified.
class CRMAuditTrailDisplay : public CRMTransactionDisplay {
public:
    CRMAuditTrailDisplay(CReportModifierForm* dialog, short subFormId);
};

// "Paid Through" in place of the report's dates.
class CRMPayrollLiabilitiesDetailDisplay : public CRMTransactionDisplay {
public:
    CRMPayrollLiabilitiesDetailDisplay(CReportModifierForm* dialog, short subFormId);
};
