// What axis types say about filters: the node of a drill-down, and the fields they read of a line.
#pragma once
#include "engine/axes/axisfuncs.h"
#include "engine/axes/nodebuilders.h"
#include "engine/report/reportkeys.h"

// How the element of a node narrows its criterion: with its sub-elements, or alone.
enum DrillDepth { kWithSubElements, kAlone };

// Lines of the node's element. A node without a record stands for lines without an element.
void SelectElement(EdListCritTag& criterion, const NodeTAG& node, DrillDepth depth = kWithSubElements);
void SelectNone(EdListCritTag& criterion);  // lines without an element
void SelectPeriod(DateCritTag& criterion, const RVDateRangeTag& period);

enum LineField {  // fetch needs
    kDateField = 0,
    kAccountField = 1,
    kTransactionField = 2,
    kClassField = 3,
    kNameField = 5,
    kAmountField = 6,
    kQuantityField = 7,
    kItemField = 8,
    kMemoField = 9,
    kDueDateField = 10,
    kUnitQuantityField = 11,
    kOpenBalanceField = 12,
    kSourceNameField = 14,
    kShipToField = 17,
    kTermsField = 19,
    kSalesRepField = 20,
    kShipViaField = 21,
    kPaymentMethodField = 24,
    kTypeField = 25,
    kUnitPriceField = 31,
    kBilledDateField = 34,
    kThruDateField = 35,
    kSalesTaxCodeField = 41,
    kReconcileDateField = 44,
    kClearedField = 46,
    kIsPurchaseOrderField = 55,
    kIsSalesOrderField = 56,
    kUsesBilledDateField = 63,
    kPreferredVendorField = 127,
    kAdjustingField = 217,
    kUnitField = 225,
    kSiteField = 239,
    kSerialOrLotField = 245,
    kBinField = 247
};
// inList: for selecting and sorting; inLines: in the lines handed to FindTxIn. Lists may sum lines that
// differ in nothing asked for here, so ask for no more than is read.
void NeedFields(TCritType* criteria, std::initializer_list<LineField> inList,
                std::initializer_list<LineField> inLines);

// The axis lists accounts, and finds its budgets by them.
void SetAccountHeader(NodeTreeTag* tree);
