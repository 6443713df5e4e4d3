// How a journal saves memory: it has a row for each transaction, and shows few of the totals that a row of
// transactions may have.
//
// Each row begins with cells of its own for these few; one blank set serves all rows for the others. The
// first write to one of these gives every row all its cells. cellarray.h finds a cell in either form.
#pragma once
#include "engine/transactions/cellarray.h"

// How many cells the array of a report starts with, of whatever kind it is.
std::size_t CellsAtFirst(const ReportDefTag* report, std::size_t rowNodes, std::size_t cellsPerRow);

// Gives every row all its cells, in the order in which other reports have them. Ends all references to cells.
void UnshareCells(const ReportDefTag* report, CellArray& cells);

// A cell that is only read: GetCellInArray would have to expect a write.
const CellTypeTag& CellToRead(const ReportDefTag* report, const CellArray& cells, NodeCount row,
                              NodeCount column, NodeCount subColumn);
