// Settings of transaction and list reports: their columns, and how their lines are sorted.
//
// The columns are copies with titles of their own, so they stay good when the report is computed anew or
// closed. A column has its id plus 6 as sort key.
#pragma once
#include "engine/report/txdict.h"
#include "ui/properties/reportproperties.h"

class CRPTransaction : public virtual CReportProperties {
public:
    explicit CRPTransaction(ReportDefTag* report);
    CRPTransaction(const CRPTransaction&) = delete;  // the columns point into its own titles
    CRPTransaction& operator=(const CRPTransaction&) = delete;

    void ResetColumns(ReportDefTag* report);  // takes over that report's columns; only the copies change
    int GetColumnCount() const { return int(columns_.size()); }
    const TransColTAG& GetColumn(int index) const;  // from 0; outside: the first one
    std::int32_t SetColumn(int index, const TransColTAG& column, CBFunctor0 caller = {});
    std::int32_t ValidateColumn(const TransColTAG& column) const;  // every column

    const TxRptSortByTag& GetSortBy() const { return sortBy_; }
    virtual std::int32_t SetSortBy(const TxRptSortByTag& key, CBFunctor0 caller = {});
    virtual std::int32_t ValidateSortBy(const TxRptSortByTag& key) const;
    const TxRptSortByTag& GetDefaultSortBy() const { return defaultSortBy_; }
    virtual std::int32_t SetDefaultSortBy(const TxRptSortByTag& key, CBFunctor0 caller = {});
    virtual std::int32_t ValidateDefaultSortBy(const TxRptSortByTag& key) const;
    const bool& GetSortOrder() const { return isDescending_; }
    virtual std::int32_t SetSortOrder(const bool& isDescending, CBFunctor0 caller = {});

    BinderPtr SortByBinder();
    BinderPtr SortOrderBinder();

protected:
    // Words the column's title again: a custom field may have another label, the company another currency.
    virtual void RefreshColumnTitle(int index);
    void RefreshColumnTitle(int index, HINSTANCE module, short titleBlock);

private:
    bool HasEqualOwn(const CRPTransaction& other) const;
    void CopyOwn(const CRPTransaction& other);
    void StoreColumn(TransColTAG& place, const TransColTAG& column);

    std::vector<TransColTAG> columns_;
    int letterWidth_ = 0;  // of the lines when the columns were taken: their widths follow the zoom
    CReportStrings titles_;
    TxRptSortByTag sortBy_{};
    TxRptSortByTag defaultSortBy_{};
    bool isDescending_ = false;
};

class CRPTransactionHistory : public virtual CRPTransaction {
public:
    explicit CRPTransactionHistory(ReportDefTag* report);

    const bool& GetShowDetail() const { return showDetail_; }
    std::int32_t SetShowDetail(const bool& on, CBFunctor0 caller = {});
    BinderPtr ShowDetailBinder();

private:
    bool showDetail_ = true;
};

// Income tax preparation: always sorted by account type, ascending, whatever is asked.
class CRPIncomeTaxPrep : public virtual CRPTransaction {
public:
    explicit CRPIncomeTaxPrep(ReportDefTag* report);
    bool operator==(const CReportProperties& other) const override;
    void Copy(const CReportProperties* other) override;

private:
    void FixSort();
};

// List reports: columns are fields of the list's dictionary, the filter is a bag of them.
class CRPList : public virtual CRPTransaction {
public:
    explicit CRPList(ReportDefTag* report);  // a ListReportDefTag, or null

    // Keys are run-time ids of fields; 0 and -1 are the list's own order, which is also the only default.
    std::int32_t SetSortBy(const TxRptSortByTag& key, CBFunctor0 caller = {}) override;
    std::int32_t ValidateSortBy(const TxRptSortByTag& key) const override;
    std::int32_t SetDefaultSortBy(const TxRptSortByTag& key, CBFunctor0 caller = {}) override;
    std::int32_t ValidateDefaultSortBy(const TxRptSortByTag& key) const override;
    std::int32_t SetSortOrder(const bool& isDescending, CBFunctor0 caller = {}) override;

    CElDictionary* GetElDictionary() const { return dictionary_; }
    const CMemorizableFilterBag& GetFilterBag() const { return filters_; }
    std::int32_t SetFilterBag(const CMemorizableFilterBag& filters, CBFunctor0 caller = {});
    std::int32_t ValidateFilterBag(const CMemorizableFilterBag& filters) const;  // every bag
    // New hires and terminated employees have the range of their date filter as subtitle. False: another
    // list.
    bool UpdateSubtitleFromFilters(const CMemorizableFilterBag& filters);
    short GetListVariant() const { return variant_; }  // names: 1 customers, 2 vendors, 3 employees, 4 others

protected:
    void RefreshColumnTitle(int index) override;  // titles stay as they were built

private:
    bool HasEqualOwn(const CRPList& other) const;
    void CopyOwn(const CRPList& other);
    ListReportDefTag* list_;
    CElDictionary* dictionary_ = nullptr;
    CMemorizableFilterBag filters_;
    short variant_ = 0;
};
