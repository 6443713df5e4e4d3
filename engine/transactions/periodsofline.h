// The periods of a summary in which something of one day counts.
#pragma once
#include "engine/axes/rptaxis.h"

// Each period holds all that was before it, too.
bool HoldsBalances(const ReportDefTag* report, const NodeTreeTag& dates);

// The periods after `own`, that of the line, in which it counts, too: a balance goes on through all of
// them; a year to date through those that its year reaches, and stands once in the total.
std::vector<NodeCount> LaterPeriods(const ReportDefTag* report, const NodeTreeTag& dates, NodeCount own,
                                    const TargType& line);

// Its own period and the later ones; none when the day is not on `dates`, the report's row or column axis.
std::vector<NodeCount> PeriodsOfLine(const ReportDefTag* report, NodeTreeTag& dates, const TargType& line);
