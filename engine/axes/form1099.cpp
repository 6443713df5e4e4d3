// The 1099 reports: vendors by category of the information return.
#include "engine/axes/form1099.h"

#include "engine/axes/internal/axishelp.h"
#include "engine/transactions/rpttx.h"
#include "host/business/accountgroups.h"
#include "host/criteria/selections.h"

namespace {

constexpr int kUncategorized = 0xFFFF;
// TCritEditTag::categoryKZ
constexpr std::uint16_t kInNoCategory = 32000, kInAnyCategory = 32001, kUnrestricted = 32002;

NodeCount AddCategory(NodeTreeTag* tree, int category, const NodeHeading& title) {
    const NodeCount node =
        AllocTotalNode(tree, {.parent = 0, .level = 1, .kind = k1099CategoryNode, .title = title});
    tree->nodes[node].value.category = category;
    return node;
}

bool IsReported(const ReportDefTag* report, const T1099CategoryTag& category, BalType amount) {
    constexpr std::uint32_t kReversed = 4;
    if (report->form1099Kind != int(category.form)) return false;
    if (category.flags & kReversed) amount = -amount;
    return report->showBelowThreshold || !(amount < category.threshold);
}

std::vector<NodeCount> VendorsWithAmounts(ReportDefTag* report) {
    std::vector<NodeCount> vendors;
    if (!report->hRowAxis || !report->hColAxis || !report->hData) return vendors;
    for (const NodeTAG& row : report->hRowAxis->nodes) {
        const auto hasAmount = [&](const NodeTAG& column) {
            return !GetBalFromArray(report, *report->hData, row.index, column.index, 0).IsZero();
        };
        if (row.nodeType == kNameNode && std::ranges::any_of(report->hColAxis->nodes, hasAmount))
            vendors.push_back(row.index);
    }
    return vendors;
}

NodeCount ColumnOfCategory(const NodeTreeTag& columns, short category) {
    if (category < 0) return 0;  // the total
    const auto found = std::ranges::find_if(columns.nodes, [&](const NodeTAG& column) {
        return column.nodeType == k1099CategoryNode && column.value.category == category;
    });
    return found == columns.nodes.end() ? NODELINKPTR_NULL : found->index;
}

}  // namespace

bool Create1099CategoryAxis(NodeTreeTag* tree, const AxisDefTag*) {
    const ReportDefTag* report = tree->hReport;
    auto& manager = T1099ManagerType::GetManager();
    if (!manager.m_ReadCategoryList()) return false;
    AllocTotalNode(tree, {.kind = k1099RootNode, .totalTitle = 1});
    if (report->bits.Has(RptBit::CustomizeOnOpen) || report->critEdit.rootOnly) return true;
    if (manager.m_GetNumCategories() == 0) return false;

    // An account belongs to the first category that names it.
    auto& index = tree->hIndex;
    index.assign(GetAccntListPtr()->GetFileCount() + 1, NODELINKPTR_NULL);
    T1099CategoryTag category;
    for (int i = 0; manager.m_GetCategory(i, category); ++i) {
        const NodeCount node = AddCategory(tree, i, category.name);
        for (const std::int32_t account : category.accounts)
            if (index[account] == NODELINKPTR_NULL) index[account] = node;
    }
    std::ranges::replace(index, NODELINKPTR_NULL, AddCategory(tree, kUncategorized, 184));
    return true;
}

bool SetKZ1099CategoryAxis(TCritEditTag* criteria, NodeTreeTag* tree, NodeCount node) {
    const NodeTAG& n = tree->nodes[node];
    if (n.nodeType == k1099CategoryNode)
        criteria->categoryKZ =
            n.value.category == kUncategorized ? kInNoCategory : std::uint16_t(n.value.category);
    return true;
}

void Apply1099Thresholds(ReportDefTag* report) {
    const NodeTreeTag* subColumns = report->hSubColAxis.get();
    const auto subCount = subColumns ? NodeCount(subColumns->nodes.size()) : 1;
    T1099CategoryTag category;
    for (const NodeTAG& column : report->hColAxis->nodes) {
        if (column.nodeType != k1099CategoryNode || column.value.category == kUncategorized) continue;
        const bool known = T1099ManagerType::GetManager().m_GetCategory(column.value.category, category);
        if (!known || category.accounts.empty()) continue;
        for (const NodeTAG& row : report->hRowAxis->nodes)
            for (NodeCount sub = 0; sub < subCount; ++sub) {
                const BalType amount = GetBalFromArray(report, *report->hData, row.index, column.index, sub);
                if (!IsReported(report, category, amount))
                    SetBalInArray(report, *report->hData, refBalEmptyDollar, row.index, column.index, sub);
            }
    }
}

void Set1099ReportCrit(ReportDefTag* report, bool setAccounts, bool setVendors) {
    constexpr std::uint32_t kAllowedFor1099 = 39;
    TCritEditTag& filter = report->critEdit;
    if (setAccounts) {
        filter.categoryKZ = report->only1099Accounts ? kInAnyCategory : kUnrestricted;
        filter.critAccount.sel = report->only1099Accounts ? 0 : kAllowedFor1099;
    }
    if (!setVendors) return;
    Set1099VendorCrit(report);
    if (!report->only1099Vendors) filter.critName.active = 0;
}

void Set1099VendorCrit(ReportDefTag* report) {
    constexpr std::uint8_t kEligible = 3;  // a choice of its own beside active and inactive ones
    EdListCritTag& names = report->critEdit.critName;
    names.sel = criteria::kVendorNames;
    names.list = {};
    names.active = kEligible;
}

short Rpt1099VendorsToPrint(ReportDefTag* report) { return short(VendorsWithAmounts(report).size()); }

bool Rpt1099GetVendorInfo(ReportDefTag* report, short vendorIndex, short categoryIndex, CName* name,
                          BalType* amount) {
    const std::vector<NodeCount> vendors = VendorsWithAmounts(report);
    if (vendorIndex < 0 || vendorIndex >= std::ssize(vendors)) return false;
    const NodeCount row = vendors[std::size_t(vendorIndex)];
    const NodeCount column = ColumnOfCategory(*report->hColAxis, categoryIndex);
    if (column == NODELINKPTR_NULL) return false;
    if (name) *name = CName(report->hRowAxis->nodes[row].value.recNum);
    if (amount) *amount = GetBalFromArray(report, *report->hData, row, column, 0);
    return true;
}

void SelectReported1099(ReportDefTag* report, NodeCount row, NodeCount column, NodeCount subColumn,
                        TCritEditTag& cell) {
    if (report->colAxisTypeInUse != axis::k1099Categories || report->showBelowThreshold) return;
    const NodeCount compared = subColumn == NODELINKPTR_NULL ? 0 : subColumn;
    const auto& rows = report->hRowAxis->nodes;
    const auto& columns = report->hColAxis->nodes;
    std::vector<std::int32_t> vendors, accounts;
    for (const NodeTAG& vendor : rows) {
        if (vendor.nodeType != kNameNode || (rows[row].nodeType == kNameNode && vendor.index != row))
            continue;
        for (const NodeTAG& category : columns) {
            const bool isPart = category.nodeType == k1099CategoryNode &&
                                (category.index == column || columns[column].nodeType != k1099CategoryNode);
            if (!isPart ||
                GetBalFromArray(report, *report->hData, vendor.index, category.index, compared).IsZero())
                continue;
            const int number = category.value.category;
            const auto own = T1099ManagerType::GetManager().m_GetAccounts(
                number == kUncategorized ? std::int32_t{kInNoCategory} : number);
            vendors.push_back(vendor.value.recNum);
            accounts.insert(accounts.end(), own.begin(), own.end());
        }
    }
    cell.critName.sel = cell.critAccount.sel = criteria::kSet;
    cell.critName.list = EdListSelHandle(std::move(vendors));
    cell.critAccount.list = EdListSelHandle(std::move(accounts));
}
