// What axis types say about filters: the node of a drill-down, and the fields they read of a line.
#pragma once
#include "engine/axes/axisfuncs.h"
#include "engine/axes/nodebuilders.h"
#include "engine/report/reportkeys.h"
#include "host/criteria/linefields.h"

// How the element of a node narrows its criterion: with its sub-elements, or alone.
enum DrillDepth { kWithSubElements, kAlone };

// Lines of the node's element. A node without a record stands for lines without an element.
void SelectElement(EdListCritTag& criterion, const NodeTAG& node, DrillDepth depth = kWithSubElements);
void SelectNone(EdListCritTag& criterion);  // lines without an element
void SelectPeriod(DateCritTag& criterion, const RVDateRangeTag& period);

// inList: for selecting and sorting; inLines: in the lines handed to FindTxIn.
void NeedFields(TCritType* criteria, std::initializer_list<LineField> inList,
                std::initializer_list<LineField> inLines);

// The axis lists accounts, and finds its budgets by them.
void SetAccountHeader(NodeTreeTag* tree);
