// Row axes that are built from transactions instead of lists: check and deposit detail, the history of one
// transaction, tax lines, open prepayments.
#pragma once
#include "engine/axes/rptaxis.h"

AxisCreateProc CreateDetailAxis;
AxisCreateProc CreateTransHistoryAxis;

AxisCreateProc CreateTaxIDAxis;
AxisFindTxInProc FindTxInTaxIDAxis;
AxisFindTxInProc FindTxInTaxAccntKZAxis;
AxisSetKZProc SetKZTaxIDAxis;
bool IsIncomeTaxLine(const NodeTAG& row);  // of income and expenses, not of balances

// customers: the node of each customer by record number. False: a prepayment has no place, the user was told.
bool AddPrepaymentsNodeToCustTree(NodeTreeTag* axis, const std::map<int, NodeCount>& customers);
