// One line of a transaction report: its place among the rows of its node, and its share of all totals.
#pragma once
#include "engine/axes/rptaxis.h"
#include "host/journal/txlist.h"

// A line is read from the list that was just made. Lines come in the order of the list.
void PlaceReadLine(ReportDefTag* report, const TargType& line, std::uint32_t position, ItemInTxListTag& row);

// A line was added, deleted or changed while the report is open; the list already stands as it is afterwards.
// False: the report has to be gathered anew.
bool PlaceChangedLine(ReportDefTag* report, TxListTag& list, const TxListChange& change);

// The day on which the report's quantities are open; none: now.
DateType32 DayOfOpenQuantities(const ReportDefTag* report);

// What an order line still waited for on a day, or another line moves, in base units.
BalType OpenQuantityOf(const TargType& line, DateType32 asOf = {});

// What had come of an order line by a day, and what of it was invoiced, in base units. Of other lines: all.
BalType ReceivedQuantity(const TargType& line, DateType32 asOf);
BalType InvoicedQuantity(const TargType& line, DateType32 asOf);

// Its unit counts for the one that totals have in common. A quantity without a unit is one in base units, and
// has none in common with others.
bool HasCountedUnit(const TargType& line);
