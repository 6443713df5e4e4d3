// Which pairs of a crossed axis have data: customers with their items, vendors with their jobs.
//
// All pairs together may be far too many. Then the report's transactions are read once before the tree is
// built, and only pairs that occur get a node.
#pragma once
#include "engine/axes/rptaxis.h"

class ReduceAxisNodes {
public:
    // True for axes made of what occurs: those that always are, and those with more than 10,000 pairs.
    static bool ReportWillReduceNodes(AxisType axisType, StandardReportType reportType);

    // Looks for the pairs when the axis is to be reduced. False: the transactions cannot be read.
    bool Setup(NodeTreeTag* tree);
    bool IsReduced() const { return reduced_; }
    // Without reduction every element and every pair counts as one with data.
    bool MajorHasData(std::int32_t major) const;
    bool PairHasData(std::int32_t major, std::int32_t minor) const;
    // The minor elements with data of a reduced axis, ascending by record.
    std::vector<std::int32_t> MinorsOf(std::int32_t major) const;

private:
    bool ReadTransactions(NodeTreeTag* tree);

    bool reduced_{};
    std::set<std::pair<std::int32_t, std::int32_t>> pairs_;
};
