// Sales tax: which taxes apply to a line, and what reports on them need.
#pragma once
#include "engine/axes/rptaxis.h"

enum LiabilityColumn : NodeCount { kTotalSales, kNonTaxable, kTaxable, kRate, kCollected, kPayable };

// What sales-tax reports need beside their lines; for all other reports nothing happens.
class CSalesTaxReportHelper {
public:
    static void Begin(ReportDefTag* report);
    static void End(ReportDefTag* report);
    static bool PostProcessSalesTaxRpts(ReportDefTag* report);  // false: the company file cannot be read
    static void AddToTargetVector(const TargType* line);
    static void CountWhenMany(ReportDefTag* report);  // so that not all sales wait in memory
    static bool IsSalesTaxReport(const ReportDefTag* report);
    // Whether one of the taxes that apply to the line is the one that the filter asks for.
    static bool AppliedSalesTaxInCrit(const TCritType& criteria, const TargType& line);
    static int GetNumberOfAppliedSalesTax(const TargType* line);
    // The line's own taxes come first. False, and no elements: it has not so many.
    static bool GetAppliedSalesTax(CItem& item, CName& vendor, int index, const TargType& line);
    // The row of that tax; NODELINKPTR_NULL: the line has not so many.
    static NodeCount FindTxInSalesTaxRevenueAxis(int index, NodeTreeTag* axis, const TargType& line);
    // Whether that tax makes the line taxable whatever its code says: only in a kind of sale that no company
    // file holds.
    static bool IsTaxableZarnTarget(int, const TargType&) { return false; }
};
