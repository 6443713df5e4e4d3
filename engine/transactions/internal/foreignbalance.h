// Balances in foreign currency. Each row of a report has one, as long as all its lines agree on the currency.
#pragma once
#include "engine/report/rptdef.h"
#include "engine/transactions/internal/totalcells.h"

class CAccnt;
class TargType;

// What a line on the account adds to such a balance: an account in home currency is kept in that, whatever
// the currency of the document. What customers and vendors owe stays in the currency of their documents.
BalType InBalanceCurrency(const CAccnt& account, const BalType& home, const BalType& foreign);

bool ShowsForeignBalances(const ReportDefTag* report);
// Counts the line's currency in the total of the row and of everything above it: `total` is kBalanceCurrency
// or kOpenBalanceCurrency.
void NoteCurrency(ReportDefTag* report, NodeCount row, TotalCell total, const TargType& line);
// The row's balance holds that of another row, too.
void NoteCurrencyOf(ReportDefTag* report, NodeCount row, NodeCount other, TotalCell total);
bool HasSeveralCurrencies(const ReportDefTag* report, const NodeTAG& row, TotalCell total);
