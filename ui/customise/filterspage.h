// The Filters page of Modify Report.
//
// Each visit sets the page's elements from the working copy's filter, and leaving writes them back;
// memorizable filters carry the values both ways. A page for another kind of filter record overrides the
// three operations that say which elements there are and where their values come from and go to.
#pragma once
#include "engine/report/reportkeys.h"
#include "host/criteria/filtercatalog.h"
#include "ui/customise/filteringui.h"
#include "ui/customise/reportmodifierform.h"

// Tells a dictionary of filters what the report's settings ask of it.
class CExtraAttrib {
public:
    explicit CExtraAttrib(CRMFilters* page) : page_(page) {}
    void SetExtraAttrib(CBaseTCritEditDictionary& dictionary) const;

private:
    CRMFilters* page_;
};

class CRMFilters : public CReportModifierForm::CSubForm {
public:
    enum Form : short { kFiltersForm = 10140, kListFiltersForm = 10141, kNoFiltersForm = 10142 };

    // The page of a report, and the page of that number for reports described by a class. Null: none.
    static std::unique_ptr<CRMFilters> Create(CReportModifierForm* dialog, const CReportProperties* settings);
    static std::unique_ptr<CRMFilters> Create(CReportModifierForm* dialog, DDM::FiltersPage page);
    static std::unique_ptr<CRMFilters> Create(CReportModifierForm* dialog, DDM::ReportFilterTag tag);

    explicit CRMFilters(CReportModifierForm* dialog, short subFormId = kFiltersForm,
                        FilterDictionary offered = FilterDictionary::General);
    void SetExtraAttrib(std::unique_ptr<CExtraAttrib> attributes);  // null is refused

    CFilteringUI* GetFilteringUI() { return &controller_; }
    int GetFilterIndex(const char* name) const;  // its row among the filters to choose from; -1: none
    short GetFilterUISelect() const { return filterSelect_; }
    void SetFilterUISelect(short row) { filterSelect_ = row; }
    short GetActiveFilterUISelect() const { return activeFilterSelect_; }  // -1: none

    void StartUI() override;
    void StartTab() override;
    void FinishTab() override;
    void DetachFormMgr() override;
    void ResetProperties() override;
    int GetHapID(TString* helpId) override;
    bool SetOffsets(SubFormTag* subForm) override;
    void ReInitSubForm() override;
    void OnDataChanged(short objectId) override;
    FormClickReturnType OnObjClick(short objectId, std::int64_t p1, std::int64_t p2, short* extra) override;
    std::int64_t OnEvent(FormMgrTag* manager, FormEventType event, FormObjTag* object, short objectId,
                         std::int64_t p1, std::int64_t p2) override;

protected:
    virtual void AddElements(IFilterElementSink& sink);
    virtual CMemorizableFilterBag ReadFilters() const;                // of the working copy
    virtual void WriteFilters(const CMemorizableFilterBag& filters);  // into it: the offered ones
    // What a user who may not see everything must leave as it is.
    virtual void LockSensitiveFilters();

private:
    class CReportFiltersUIClient : public CFilterUIClient {
    public:
        explicit CReportFiltersUIClient(CRMFilters& page) : page_(page) {}
        void CritHasChanged(FormWinTag* window) override;
        bool ShouldActionBeTaken(FormWinTag* window, FormObjActionTobeTakenTag action,
                                 short objectId) override;
        void OnCurrentChoiceChanged() override;

    private:
        CRMFilters& page_;
    };

    void AddWhatSettingsSay(CMemorizableFilterBag& filters);
    void ShowSelectedFilter();
    void ShowFormObjects(bool shown);
    void OnEditControlUpdate(const TString& typed);
    void RemoveSelectedFilter();
    void ShowHelpOfFilter() const;

    FilterDictionary offered_;
    std::unique_ptr<CExtraAttrib> extraAttrib_;
    CReportFiltersUIClient client_{*this};
    CFilteringUI controller_;
    short filterSelect_ = 0;
    short activeFilterSelect_ = -1;
    TString columnSearchString_;  // of the search box
    TString searchText_;          // as the lists were last searched
    // At the start of the visit: what the working copy held, and what the elements made of it.
    CMemorizableFilterBag stored_, shown_;
};

// Pages that differ only in the filters that they offer.
template <FilterDictionary D>
struct TRMFilters : CRMFilters {
    explicit TRMFilters(CReportModifierForm* dialog) : CRMFilters(dialog, kFiltersForm, D) {}
};
using CRMCategoryNoSerialFilters = TRMFilters<FilterDictionary::CategoryNoSerial>;
using CRMCategoryNoSiteNoSerialFilters = TRMFilters<FilterDictionary::CategoryNoSiteNoSerial>;
using CRMCustomTxnDetailFilters = TRMFilters<FilterDictionary::CustomTxnDetail>;
using CRMExpDateNoSiteFilters = TRMFilters<FilterDictionary::ExpDateNoSite>;
using CRMItemProfitReportFilters = TRMFilters<FilterDictionary::ItemProfit>;
using CRMNoInventorySiteFilters = TRMFilters<FilterDictionary::InventorySiteLabel>;
using CRMNoSerialFilters = TRMFilters<FilterDictionary::NoSerial>;
using CRMNoSiteNoSerialFilters = TRMFilters<FilterDictionary::NoSiteNoSerial>;
using CRMPrepaymentFilters = TRMFilters<FilterDictionary::Prepayment>;
using CRMSOPOLinkRptFilters = TRMFilters<FilterDictionary::SOPOLink>;
using CRMStockLotFilters = TRMFilters<FilterDictionary::StockLots>;
using CRMStateReportFilters = TRMFilters<FilterDictionary::State>;
using CRMTurnOverReportFilters = TRMFilters<FilterDictionary::TurnOver>;
using CRMTxnBySerialOrLotFilters = TRMFilters<FilterDictionary::TxnBySerialOrLot>;

// Of list reports: one filter for each field of the list.
class CRMListFilters : public CRMFilters {
public:
    explicit CRMListFilters(CReportModifierForm* dialog) : CRMFilters(dialog, kListFiltersForm) {}
    void ResetProperties() override;

protected:
    void AddElements(IFilterElementSink& sink) override;
    CMemorizableFilterBag ReadFilters() const override;
    void WriteFilters(const CMemorizableFilterBag& filters) override;
    void LockSensitiveFilters() override {}  // the fields of lists have numbers of their own
};

// Of time reports: the filter of their activities.
class CRMTimeFilters : public CRMFilters {
public:
    using CRMFilters::CRMFilters;
    void ResetProperties() override;

protected:
    void AddElements(IFilterElementSink& sink) override;
    CMemorizableFilterBag ReadFilters() const override;
    void WriteFilters(const CMemorizableFilterBag& filters) override;
};

// Only says that the report has no filters.
class CRMEmptyFilters : public CRMFilters {
public:
    explicit CRMEmptyFilters(CReportModifierForm* dialog) : CRMFilters(dialog, kNoFiltersForm) {}
    void StartUI() override {}
    void StartTab() override {}
    void FinishTab() override {}
    void ResetProperties() override {}
    bool SetOffsets(SubFormTag* subForm) override { return SubFormSetOffsets(subForm, GetSubFormID(), {}); }
};
