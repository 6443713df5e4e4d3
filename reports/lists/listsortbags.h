// The order of a list report. The host sorts by a field's value; these bags know the fields that sort by
// something else: a code by its name, an amount by its size.
#pragma once
#include "engine/report/rptdef.h"
#include "host/criteria/sortbags.h"

class CListReportSortBag : public CSortBag {
public:
    void SetReport(ReportDefTag* report) { report_ = report; }  // before the first key is added
    ReportDefTag* GetReport() const { return report_; }

protected:
    std::unique_ptr<CSort> CreateSort(const DictEntryTag& entry, ComponentType component,
                                      bool descending) override;

private:
    ReportDefTag* report_ = nullptr;
};

class CPayrollListReportSortBag : public CListReportSortBag {
protected:
    std::unique_ptr<CSort> CreateSort(const DictEntryTag& entry, ComponentType component,
                                      bool descending) override;
};

// Of job and time reports.
class CTqvListReportSortBag : public CListReportSortBag {
protected:
    std::unique_ptr<CSort> CreateSort(const DictEntryTag& entry, ComponentType component,
                                      bool descending) override;
};

// The bag for the report's choice; null: the list keeps its own order.
std::unique_ptr<CListReportSortBag> MakeListSortBag(ListReportDefTag* report);
