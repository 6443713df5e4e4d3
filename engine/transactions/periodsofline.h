// The periods of a summary in which something of one day counts.
#pragma once
#include "engine/axes/rptaxis.h"

// Its own period first; none when the day is not on `dates`, the report's row or column axis. A running
// balance goes on through all later periods; a year to date through those of its year, and stands once in the
// total.
std::vector<NodeCount> PeriodsOfLine(const ReportDefTag* report, NodeTreeTag& dates, const TargType& line);
