// The titles of a report tree, an axis or a view: texts that are handed out as plain pointers, stay where
// they are however many follow, and are all dropped at once.
#pragma once
#include "engine/report/flagset.h"

class CReportStrings {
public:
    explicit CReportStrings(int reserve = 0);
    CReportStrings(const CReportStrings& other);
    CReportStrings& operator=(const CReportStrings& other);

    // The pool's copy of the text, valid until Clear or the pool's end.
    TString* AddString(const TString& text);
    // The same for an entry of the axis titles (string block 9450); an unknown entry gives an empty text.
    TString* LoadStringA(int id);
    // Drops every text; the room stays for the next ones.
    void Clear();

private:
    std::vector<std::unique_ptr<TString>> strings_;
};
