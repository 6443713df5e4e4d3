// Nodes of reports that show what is behind each transaction: one for the transaction, a group beside it, and
// in the group a node for each of its lines and of the lines linked to it.
#pragma once
#include "engine/transactions/internal/linkinfo.h"
#include "engine/transactions/internal/nodecache.h"
#include "host/journal/txlist.h"

// Title strings of these rows.
enum DetailTitle { kTotalTitle = 1, kBlankTitle = 95 };

NodeCount AddDetailRoot(NodeTreeTag* axis, bool withTotalTitle = false);

// A line below a group; row: the transaction's row in the list.
NodeCount AddLineNode(NodeTreeTag* axis, NodeCount group, std::uint32_t line, std::uint32_t row);

// Nothing that a customer or vendor would call a line: subtotals, tax groups, ends of groups.
bool IsReportableItem(const CItem& item);

bool OpensEmpty(const ReportDefTag* report);

constexpr int kLooking = 1;
