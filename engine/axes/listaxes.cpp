// Rows and columns by an element that the line itself names: class, terms, sales rep ...
#include "engine/axes/internal/listaxis.h"

namespace {

using enum EdListTypeType;
constexpr AxisNodeTag kNoOther{};  // lists without sub-elements

// clang-format off
constexpr ListAxis kListAxes[] = {
    {axis::kClasses,         Classes,       kClassRootNode,          kClassNode,          kClassOtherNode, kNoClassNode,          58,  kBudgetByClass},
    {axis::kPaymentMethods,  PayMethods,    kPaymentMethodRootNode,  kPaymentMethodNode,  kNoOther,        kNoPaymentMethodNode,  80},
    {axis::kTerms,           Terms,         kTermsRootNode,          kTermsNode,          kNoOther,        kNoTermsNode,          82},
    {axis::kShippingMethods, ShipMethods,   kShippingMethodRootNode, kShippingMethodNode, kNoOther,        kNoShippingMethodNode, 78},
    {axis::kVehicles,        Vehicles,      kVehicleRootNode,        kVehicleNode,        kNoOther,        kNoVehicleNode,        348},
    {axis::kSalesReps,       SalesReps,     kSalesRepRootNode,       kSalesRepNode,       kNoOther,        kNoSalesRepNode,       319},
    {axis::kSalesTaxCodes,   SalesTaxCodes, kSalesTaxCodeRootNode,   kSalesTaxCodeNode,   kNoOther,        kNoSalesTaxCodeNode,   410, kNoBudget, EdlistShowNameTag::Description},
    {axis::kPriceRules,      PriceRules,    kPriceRuleRootNode,      kPriceRuleNode,      kNoOther,        kNoPriceRuleNode,      412, kNoBudget, EdlistShowNameTag::Name, NodeFlipType::Never},
};
// clang-format on

}  // namespace

void AddNoneNode(NodeTreeTag* tree, const AxisDefTag* request, const TotalNode& row) {
    if (!request->noNoneNode) AllocTotalNode(tree, row);
}

void BuildListAxis(NodeTreeTag* tree, const AxisDefTag* request, const ListAxis& what) {
    tree->listType = what.list;
    tree->budgetType = what.budgetType;
    const NodeCount root = AllocTotalNode(tree, {.kind = what.root, .totalTitle = 1, .flip = what.flip});
    AddOutlineNodes(tree, root, 1, 0, RecordsOfView(what.list),
                    {.list = what.list, .kind = what.entry, .otherKind = what.other, .show = what.show});
    AddNoneNode(tree, request,
                {.parent = root,
                 .level = 1,
                 .kind = what.none,
                 .title = what.noneTitle,
                 .totalTitle = what.noneTitle + 1});
    // Classes: a parent's own lines belong to its "Other" row.
    BuildListIndex(tree, {.list = what.list, .entries = {what.entry, what.other}, .none = what.none});
}

bool CreateListAxis(NodeTreeTag* tree, const AxisDefTag* request) {
    BuildListAxis(tree, request, *std::ranges::find(kListAxes, request->axisID, &ListAxis::axisID));
    for (NodeTAG& node : tree->nodes)
        if (node.nodeType == kPriceRuleNode) node.bits2.Set(NodeBit2::QuantityCells);
    return true;
}

void SelectListNode(EdListCritTag& criterion, const NodeTAG& node) {
    if (node.parent == NODELINKPTR_NULL) return;  // the root selects everything
    SelectElement(criterion, node, node.bits2.Has(NodeBit2::OtherNode) ? kAlone : kWithSubElements);
}

// Mileage reports have trips for lines.
NodeCount FindTripInVehicleAxis(const NodeTreeTag* tree, const CTripRecord& trip) {
    return NodeOfRecord(tree, trip.GetVehicle().GetRecNum());
}

bool SetKZVehicleAxis(TCritEditTag*, NodeTreeTag* tree, NodeCount node) {
    auto* report = dynamic_cast<CTripReportDef*>(tree->hReport);
    if (!report) return false;  // transactions name no vehicle
    EdListCritClear(report->m_zoomCrit.vehicleCrit);
    SelectListNode(report->m_zoomCrit.vehicleCrit, tree->nodes[node]);
    return true;
}

// Price rules are no field of a line; the caller knows them.
NodeCount FindTxInPriceRuleAxis(NodeTreeTag* tree, NodeCount, const TargType*, NodeCount listRow,
                                const MasterType*, bool*) {
    return NodeOfRecord(tree, std::int32_t(listRow));
}
