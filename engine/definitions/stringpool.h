#pragma once
#include "engine/definitions/flagset.h"
class CReportStrings {  // titles of a tree, an axis or a view, all dropped at once
public:
    explicit CReportStrings(int reserve = 0);
    CReportStrings(const CReportStrings&);
    // stay where they are until Clear; block 9450
    TString *AddString(const TString&), *LoadStringA(int id);
    void Clear();

private:
    std::vector<std::unique_ptr<TString>> strings_;
};
