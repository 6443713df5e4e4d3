// Rows in two levels by what lines name together: vendors with their jobs, jobs with their vendors, customers
// with their items.
#include "engine/axes/internal/itemnodes.h"
#include "engine/axes/nodereducer.h"
#include "engine/report/reportkeys.h"
#include "host/criteria/selections.h"
#include "host/criteria/txcrit.h"
#include "host/foundation/progress.h"
#include "host/shell/reporttypes.h"

namespace {

constexpr int kCustomerView = 1, kVendorView = 2;  // of the name list

void SetHeader(NodeTreeTag* tree) {
    tree->budgetType = kBudgetByName;
    tree->listType = EdListTypeType::Names;
}

// Names beside each other, whatever their depth, so they need the names above them
void AddFlatNames(NodeTreeTag* tree, NodeCount parent, unsigned level, AxisNodeTag kind,
                  const std::vector<std::int32_t>& names) {
    for (const std::int32_t record : names) {
        AllocListNode(
            tree, CName(record),
            {.parent = parent, .level = level, .subLevel = level, .kind = kind, .qualifiedName = true});
        ++tree->nodes[parent].subCount;
    }
}

void AddMajorNames(NodeTreeTag* tree, AxisNodeTag kind, int view, const ReduceAxisNodes& pairs) {
    auto names = RecordsOfView(EdListTypeType::Names, view);
    std::erase_if(names, [&](std::int32_t name) { return !pairs.MajorHasData(name); });
    AddFlatNames(tree, 0, 1, kind, names);
}

bool CreateNamePairAxis(NodeTreeTag* tree, AxisNodeTag root, AxisNodeTag major, int majorView,
                        int minorView) {
    SetHeader(tree);
    const bool balances = tree->hReport->bits.Has(RptBit::BalanceReport);
    tree->otherCumulative = AxisTxRepTag(balances);
    tree->dateNeeds = AxisDateNeedsTag(balances);
    AllocTotalNode(tree, {.kind = root, .totalTitle = 1});
    ReduceAxisNodes pairs;
    if (!pairs.Setup(tree)) return false;
    AddMajorNames(tree, major, majorView, pairs);

    const auto partners = RecordsOfView(EdListTypeType::Names, minorView);
    for (NodeCount node = 1, majors = NodeCount(tree->nodes.size()); node < majors; ++node) {
        const std::int32_t record = tree->nodes[node].value.recNum;
        auto names = partners;
        std::erase_if(names, [&](std::int32_t name) { return !pairs.PairHasData(record, name); });
        const auto first = tree->nodes.size();
        AddFlatNames(tree, node, 2, kNameNode, names);
        AddListNodeFooter(tree, node);
        for (auto i = first; i < tree->nodes.size(); ++i)
            tree->pairIndex[PairKey(record, tree->nodes[i].value.recNum)] = NodeCount(i);
    }
    return true;
}

// The vendor stands on the transaction, the job on its line.
bool SetKZNamePair(TCritEditTag* criteria, const NodeTreeTag* tree, NodeCount node, EdListCritTag& major,
                   EdListCritTag& minor, StandardReportType allVendorsReport) {
    const NodeTAG& n = tree->nodes[node];
    if (n.parent == NODELINKPTR_NULL) {
        if (tree->hReport->stdReportType == allVendorsReport)
            criteria->critJobCost.sel = criteria::kVendorNames;
    } else if (n.nodeType == kNameNode) {
        SelectElement(major, tree->nodes[n.parent], kAlone);
        SelectElement(minor, n, kAlone);
    } else {
        SelectElement(major, n, kAlone);
    }
    return true;
}

}  // namespace

bool CreateVendorByJobAxis(NodeTreeTag* tree, const AxisDefTag*) {
    return CreateNamePairAxis(tree, kVendorThenJobRootNode, kVendorWithJobsNode, kVendorView, kCustomerView);
}

bool CreateJobByVendorAxis(NodeTreeTag* tree, const AxisDefTag*) {
    return CreateNamePairAxis(tree, kJobThenVendorRootNode, kJobWithVendorsNode, kCustomerView, kVendorView);
}

bool SetKZVendorByJobAxis(TCritEditTag* criteria, NodeTreeTag* tree, NodeCount node) {
    return SetKZNamePair(criteria, tree, node, criteria->critJobCost, criteria->critJob,
                         rpt::kJobCostsByVendorAndJobDetail);
}

bool SetKZJobByVendorAxis(TCritEditTag* criteria, NodeTreeTag* tree, NodeCount node) {
    return SetKZNamePair(criteria, tree, node, criteria->critJob, criteria->critJobCost,
                         rpt::kJobCostsByJobAndVendorDetail);
}

void SetTCritJobByVendorAxis(NodeTreeTag*, TCritType* criteria) {
    NeedFields(criteria, {kDateField}, {kNameField, kSourceNameField});
    criteria->dupSourceName = false;  // both names are wanted, each for itself
}

bool CreateCustomerByItemAxis(NodeTreeTag* tree, const AxisDefTag*) {
    const std::span groups = std::span(kItemGroupOrder).first<8>();  // all but payments
    SetHeader(tree);
    AllocTotalNode(tree, {.kind = kItemsByCustomerRootNode, .totalTitle = 1});
    ReduceAxisNodes pairs;
    if (!pairs.Setup(tree)) return false;
    AddMajorNames(tree, kNameNode, kCustomerView, pairs);

    const auto customers = NodeCount(tree->nodes.size());
    const auto allItems = RecordsOfView(EdListTypeType::Items);
    Working progress(HINSTANCE::Engine, customers, texts::kProgress, 1);
    for (NodeCount node = 1; node < customers; ++node) {
        const std::int32_t customer = tree->nodes[node].value.recNum;
        const auto first = tree->nodes.size();
        AddItemGroups(tree, {.parent = node, .level = 2, .itemSubLevel = 1, .groups = groups},
                      pairs.IsReduced() ? WithParentItems(pairs.MinorsOf(customer)) : allItems);
        AddListNodeFooter(tree, node);
        // A parent item's own lines belong to its "Other" row, which comes later.
        for (auto i = first; i < tree->nodes.size(); ++i)
            if (tree->nodes[i].value.recNum != 0)
                tree->pairIndex[PairKey(customer, tree->nodes[i].value.recNum)] = NodeCount(i);
        Percent(1, false);
    }
    return true;
}

bool SetKZCustomerByItemAxis(TCritEditTag* criteria, NodeTreeTag* tree, NodeCount node) {
    const NodeTAG& n = tree->nodes[node];
    if (n.parent == NODELINKPTR_NULL) {
        criteria->critItem.flags.nonBlank = HasProperty(tree->hReport, DDM::ReportKeyTag::ItemsOfJobs);
        return true;
    }
    SetKZItemAxis(criteria, tree, node);
    const NodeCount customer = n.nodeType == kNameNode ? node : FindAncestor(tree, node, {kNameNode});
    SelectElement(criteria->critName, tree->nodes[customer], kAlone);
    return true;
}

void SetTCritCustomerByItemAxis(NodeTreeTag*, TCritType* criteria) {
    NeedFields(criteria, {kNameField, kItemField}, {kNameField, kItemField});
    criteria->dupSourceName = false;  // what was bought for nobody is no customer's
}
