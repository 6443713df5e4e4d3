// What the host's printing of the forms 1099 reads from a generated 1099 summary.
//
// Only vendors with an amount count; they are numbered from 0 in the order of their rows.
#pragma once
#include "engine/report/rptdef.h"

inline constexpr short kAll1099Categories = -1;

short Rpt1099VendorsToPrint(ReportDefTag* report);
// Name and amount may be null. False: there is no such vendor or category.
bool Rpt1099GetVendorInfo(ReportDefTag* report, short vendorIndex, short categoryIndex, CName* name,
                          BalType* amount);

// Amounts below their threshold are no part of a total: chooses the vendors and accounts of those that are.
void SelectReported1099(ReportDefTag* report, NodeCount row, NodeCount column, NodeCount subColumn,
                        TCritEditTag& cell);
