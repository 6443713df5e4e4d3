// Serial and lot numbers: the question which number a report is about, and the items that have numbers in
// stock.
#pragma once
#include "engine/report/rptdef.h"
#include "host/forms/form.h"
#include "host/lists/elements.h"

class TxnBySerialOrLotPreFilterForm : private CFormIF {
public:
    // Answers the button that closed the form; only with OK (51) are item and number written to the filter.
    short ShowModal(TCritEditTag* filter);
    void BuildSerialNumberDropDown();

private:
    bool OnCreate(FormWinTag* form) override;
    std::int64_t OnFormEvent(FormEventType event, short object, std::int64_t, std::int64_t) override;
    void OfferItems();
    void EnableButtons();

    CItem item_;
    TString number_;
    PickListPtr numbers_ = PickListNew();
    bool includeInactive_ = false;
};

class InvItemsWithSerialNumber {
public:
    // Null: the report is not one of the numbers in stock.
    static std::unique_ptr<InvItemsWithSerialNumber> Create(ReportDefTag* report);
    explicit InvItemsWithSerialNumber(const ReportDefTag* report) : report_(report) {}

    [[nodiscard]] bool FindInvItemsWithSerialNumber();        // false: the books could not be read
    void SetCurrentSite(std::int32_t site) { site_ = site; }  // or bin; counts in reports by site
    bool Contains(int item) const { return held_.contains({site_, item}); }
    bool HasItems() const { return !held_.empty(); }

private:
    const ReportDefTag* report_;
    std::int32_t site_ = 0;
    std::set<std::pair<std::int32_t, std::int32_t>> held_;  // site and item; not by site: site 0
};
