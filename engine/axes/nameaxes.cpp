// Rows and columns by name: customers, vendors, employees, payees, and the types of customers and vendors.
#include "engine/axes/internal/listaxis.h"
#include "engine/transactions/detailaxes.h"
#include "host/criteria/namekinds.h"
#include "host/criteria/txcrit.h"
#include "host/shell/reporttypes.h"

namespace {

// Which names a line is asked for. Payee: whoever the transaction names, of any type.
enum NameSide : std::uint8_t { kPayee = 0, kCustomer = 1, kVendor = 2, kEmployee = 3 };

struct NameAxis {
    AxisType axisID;
    AxisNodeTag root;
    NameSide side;
};
constexpr NameAxis kNameAxes[] = {
    {axis::kCustomers, kCustomerRootNode, kCustomer},
    {axis::kReceivablesCustomers, kCustomerRootNode, kCustomer},
    {axis::kPrepayments, kCustomerRootNode, kCustomer},
    {axis::kVendors, kVendorRootNode, kVendor},
    {axis::kPayablesVendors, kVendorRootNode, kVendor},
    {axis::kEmployees, kEmployeeRootNode, kEmployee},
    {axis::kSelectedEmployees, kEmployeeRootNode, kPayee},
    {axis::kPayees, kPayeeRootNode, kPayee},
    {axis::kCustomerTypes, kNameTypeRootNode, kCustomer},
    {axis::kVendorTypes, kNameTypeRootNode, kVendor},
};
const NameAxis& RowOf(AxisType axisID) { return *std::ranges::find(kNameAxes, axisID, &NameAxis::axisID); }

// Names across names, such as customers by vendor: a line has one for each axis, but is handed out with one.
bool AreNamesCrossed(const ReportDefTag* report) {
    const auto isOfNames = [](AxisType axisID) {
        return std::ranges::find(kNameAxes, axisID, &NameAxis::axisID) != std::end(kNameAxes);
    };
    return report->reportType == RT_SUMMARY && isOfNames(report->colAxisType) &&
           isOfNames(report->rowAxisType);
}

void AddNames(NodeTreeTag* tree, const AxisDefTag* request, AxisNodeTag rootKind) {
    tree->listType = EdListTypeType::Names;
    tree->budgetType = kBudgetByName;
    if (rootKind == kCustomerRootNode || rootKind == kVendorRootNode) {
        const bool balances = tree->hReport->bits.Has(RptBit::BalanceReport);
        tree->otherCumulative = AxisTxRepTag(balances);
        tree->dateNeeds = AxisDateNeedsTag(balances);
    }
    const NodeCount root = AllocTotalNode(tree, {.kind = rootKind, .totalTitle = 1});
    AddNameNodes(tree, root, 1, rootKind, request->axisOptions);
    AddNoneNode(tree, request,
                {.parent = root, .level = 1, .kind = kNoNameNode, .title = 56, .totalTitle = 57});
}

EdListCritTag& TypeCriterion(TCritEditTag* criteria, AxisType axisID) {
    return axisID == axis::kCustomerTypes ? criteria->critCustType : criteria->critVendType;
}

// A cell of two names selects by both, each with its kind. The payee has to stand in the main criterion.
EdListCritTag& NamesOfCell(const NodeTreeTag* tree, TCritEditTag* criteria, NameSide kind) {
    const ReportDefTag* report = tree->hReport;
    const bool isBesidePayees =
        AreNamesCrossed(report) && tree->axisID != axis::kPayees &&
        (report->colAxisType == axis::kPayees || report->rowAxisType == axis::kPayees);
    NameKinds kinds = NameKindsOf(*criteria);
    const bool isOther = isBesidePayees || EdListCritIsActive(criteria->critName);
    (isOther ? kinds.ofOtherName : kinds.ofName) = kind;
    SetNameKinds(*criteria, kinds);
    return isOther ? criteria->critOtherName : criteria->critName;
}

bool SelectsNone(const EdListCritTag& names) {
    const EdListCritSet selected = EdListCritEditToCrit(names);
    return selected.blank && selected.records && selected.records->empty();
}

}  // namespace

bool CreateNameAxis(NodeTreeTag* tree, const AxisDefTag* request) {
    AddNames(tree, request, RowOf(request->axisID).root);
    AllocNameAxisIndex(tree);
    return true;
}

bool CreatePrepaymentAxis(NodeTreeTag* tree, const AxisDefTag* request) {
    AddNames(tree, request, kCustomerRootNode);
    tree->budgetType = kNoBudget;
    std::map<int, NodeCount> customers;  // one with jobs: the row for its own lines
    for (const NodeTAG& node : tree->nodes)
        if (node.nodeType == kNameNode || node.nodeType == kNameOtherNode)
            customers[node.value.recNum] = node.index;
    if (!AddPrepaymentsNodeToCustTree(tree, customers)) {
        Util::Ops::Log(Util::Ops::kError, Util::Ops::kOrdinary,
                       "PRPAY_ERROR::AddPrepaymentsNodeToCustTree Failed in %s", "CreatePrepaymentAxis");
        return false;
    }
    AllocNameAxisIndex(tree);
    return true;
}

// The index leads from a name straight to the node of its type.
bool CreateNameTypeAxis(NodeTreeTag* tree, const AxisDefTag* request) {
    const bool customers = request->axisID == axis::kCustomerTypes;
    BuildListAxis(tree, request,
                  {.axisID = request->axisID,
                   .list = customers ? EdListTypeType::CustomerTypes : EdListTypeType::VendorTypes,
                   .root = kNameTypeRootNode,
                   .entry = kNameTypeNode,
                   .other = kNameTypeOtherNode,
                   .none = kNoNameTypeNode,
                   .noneTitle = 131});
    std::vector<NodeCount> byName(GetNameListPtr()->GetFileCount() + 1, NODELINKPTR_NULL);
    for (const std::int32_t record : RecordsOfView(EdListTypeType::Names, customers ? 1 : 2)) {
        const CName name(record);
        const auto type = customers ? name.GetCustomerType() : name.GetVendorType();
        byName[record] = NodeOfRecord(tree, type.GetRecNum());
    }
    tree->hIndex = std::move(byName);
    return true;
}

// Names of other types have no node; a line that has only such ones counts as one without a name.
NodeCount FindTxInNameAxis(NodeTreeTag* tree, NodeCount, const TargType* line, NodeCount, const MasterType*,
                           bool*) {
    if (!AreNamesCrossed(tree->hReport)) return NodeOfRecord(tree, line->GetRec(TargType::Name));
    std::array names = {line->GetOwnName().GetRecNum(), line->GetRec(TargType::SourceName)};
    if (RowOf(tree->axisID).side == kPayee) std::ranges::reverse(names);
    for (const std::int32_t name : names) {
        const NodeCount node = name == 0 ? NODELINKPTR_NULL : NodeOfRecord(tree, name);
        if (node != NODELINKPTR_NULL) return node;
    }
    return NodeOfRecord(tree, 0);
}

bool SetKZNameAxis(TCritEditTag* criteria, NodeTreeTag* tree, NodeCount node) {
    const NodeTAG& n = tree->nodes[node];
    const bool isTotal = n.parent == NODELINKPTR_NULL;
    // It holds the lines of every name, and those without one.
    if (isTotal && (n.nodeType == kPayeeRootNode || !tree->hReport->bits.Has(RptBit::NoNoneNode)))
        return true;
    // Lines without any name have no customer either: the report's own filter says more.
    const TCritEditTag& filter = tree->hReport->critEdit;
    const bool lacksAnyName = filter.nameTypeKZ == kPayee && SelectsNone(filter.critName);
    EdListCritTag& names = NamesOfCell(tree, criteria, lacksAnyName ? kPayee : RowOf(tree->axisID).side);
    if (isTotal)
        names.sel = n.nodeType - kCustomerRootNode + 3;  // all customers, vendors or employees
    else
        SelectListNode(names, n);
    if (tree->axisID == axis::kPayees) criteria->payeeKZ = 1;
    return true;
}

bool SetKZNameTypeAxis(TCritEditTag* criteria, NodeTreeTag* tree, NodeCount node) {
    // Also behind the row without a type stand customers or vendors alone.
    const NameSide side = RowOf(tree->axisID).side;
    NamesOfCell(tree, criteria, side).sel = side + 2;
    SelectListNode(TypeCriterion(criteria, tree->axisID), tree->nodes[node]);
    return true;
}

void SetTCritNameAxis(NodeTreeTag* tree, TCritType* criteria) {
    // Reports on one customer or vendor show its lines under whatever name they have.
    const StandardReportType type = tree->hReport->stdReportType;
    const NameSide side = RowOf(tree->axisID).side;
    NeedFields(criteria, {kNameField}, {kNameField});
    if (side == kEmployee || AreNamesCrossed(tree->hReport))
        NeedFields(criteria, {kSourceNameField}, {kSourceNameField});
    const bool ownReport = (type == rpt::kCustomerKiroReport && tree->axisID == axis::kCustomers) ||
                           (type == rpt::kVendorKiroReport && tree->axisID == axis::kVendors);
    if (ownReport) return;
    criteria->dupSourceName = true;
    if (side == kPayee)
        criteria->payeeNames = true;
    else
        criteria->nameTypeFilter = side;
}

void SetTCritPrepaymentAxis(NodeTreeTag* tree, TCritType* criteria) {
    SetTCritNameAxis(tree, criteria);
    NeedFields(criteria, {kAmountField}, {kTransactionField});
}
