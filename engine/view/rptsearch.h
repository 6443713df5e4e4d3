// The search in a report: which rows show a text.
//
// It compares with the very texts that are drawn (reporttext.h), so the user finds what he sees, separators
// and signs included. The text and the current hit are kept by the report; rows are display rows of its view.
#pragma once
#include "engine/report/rptdef.h"

inline constexpr int kNoSearchHit = 0x7FFFFFFF;

// `rows` becomes the hits from `first` to `last`.
void RptSearchFindAllRows(ReportTag* view, std::set<int>& rows, int first, int last,
                          Util::CaseSensitivity letterCase);

// The four walks give the hit in `row`. They report each row as a step of progress and end without a hit when
// the user cancels or a line cannot be read; the caller's ReadScope tells which.
class CRptSearch {
public:
    using Case = Util::CaseSensitivity;

    static bool FindFirstRowWithSubString(ReportTag* view, int& row, Case letterCase);
    // From the current hit, going round; without one both give the first hit.
    static bool FindNextRowWithSubString(ReportTag* view, int& row, Case letterCase);
    static bool FindPrevRowWithSubString(ReportTag* view, int& row, Case letterCase);
    // Backwards when `from` is the greater.
    static bool FindFirstRowWithSubStringForRange(ReportTag* view, int& row, int from, int to,
                                                  Case letterCase);

    // White space around `text` does not count, and an empty one never matches.
    static bool TextContainsSearchString(TString text, const TString& searched, Case letterCase);
};
