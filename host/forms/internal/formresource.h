// The resources behind forms: text files below resources/forms.
//
// One object or entry a line: a word, its number, texts in quotes, then name=value and flags. `#` begins a
// comment, `end` closes what holds lines, a line that begins with a quote goes on with the text above. Under
// objects=NAME numbers and names stand for the objects of that set, side by side.
#pragma once
#include "host/forms/picklist.h"

namespace formresource {

struct Element;
using Line = std::vector<Element>;  // side by side

struct Element {
    std::string kind;  // "button", "edit", "box" ...
    short id = 0;
    std::string name{};  // of a box in a set
    Util::TString title{};
    std::map<std::string, std::string> attributes{};  // flags have an empty value
    std::vector<Line> lines{};                        // of boxes, rows and tab controls

    bool Has(const char* attribute) const { return attributes.contains(attribute); }
    int Number(const char* attribute, int absent = 0) const;
    Util::TString Text(const char* attribute) const;
};

// Null: there is none of that number. Toolbars are forms, and tables are columns.
const Element* FindForm(short id);
const std::vector<Element>* FindColumns(short id);
const std::vector<PickItem>* FindPickList(short id);
const std::vector<PickItem>* FindMenu(short id);

const std::vector<Util::TString>& Mistakes();

}  // namespace formresource
