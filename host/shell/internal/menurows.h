// The menu table: resources/menus/main.tsv.
#pragma once

#include "host/foundation/texts.h"

namespace menurows {

struct Row {
    Util::TString path;  // "Reports/Banking"; "-": only gives the command its text
    Util::TString
        command;  // name with arguments, "#number", "@name" (a section that is filled later), "-" (a line)
    std::int32_t number = 0;   // menu command, 0 = none
    std::int32_t report = -1;  // report type, -1 = none
    Util::TString text;        // of a report: its title; empty when only the command knows it
    Util::TString shortcut;
};

const std::vector<Row>& All();  // in the order of the file
Util::TString TextOf(
    const Util::TString& command);  // of the command without arguments, letter marks taken out; "" = none
const Row* FindNumber(std::int32_t number);

}  // namespace menurows
