#include "reports/special/mergeableaxis.h"

#include "engine/axes/nodebuilders.h"
#include "host/shell/reporttypes.h"

namespace {

constexpr NodeCount kNone = NODELINKPTR_NULL;

bool IsLeaf(const NodeTAG& node) { return node.firstChild == kNone; }
bool IsOther(const NodeTAG& node) { return node.bits2.Has(NodeBit2::OtherNode); }
bool IsAccount(const NodeTAG& node) {
    return node.nodeType == kAccountNode || node.nodeType == kAccountOtherNode;
}
TString TextOf(const LabelTAG& label) { return label.text ? *label.text : TString(); }

// No parent: the top level.
NodeCount FirstBelow(const NodeTreeTag& axis, NodeCount parent) {
    if (parent != kNone) return axis.nodes[parent].firstChild;
    return axis.nodes.empty() ? kNone : 0;
}

// ---- Copying

// An account's name, known when its company file is closed; the title is what that company's preferences
// show.
struct AccountName : NodeCustomData {
    explicit AccountName(TString itsName) : name(std::move(itsName)) {}
    TString name;
};

// What is neither account nor name follows them: "Other", net income, lines without an element.
constexpr int kBehindEntries = std::numeric_limits<int>::max();

int OrderKey(const NodeTAG& node) {
    const bool isEntry = node.dataType == kEntryNode && node.value.recNum != 0;
    if (isEntry && node.nodeType == kAccountNode) return int(CAccnt(node.value.recNum).GetType());
    if (isEntry && node.nodeType == kNameNode) return int(CName(node.value.recNum).GetType());
    return kBehindEntries;
}

const AccountName* NameOf(const NodeTAG& node) {
    return dynamic_cast<const AccountName*>(node.value.pCustom.get());
}

// A new last child of `parent` that is like `source`, with titles of its own.
NodeCount CopyNode(NodeTreeTag& axis, NodeCount parent, const NodeTAG& source) {
    const NodeCount index = AllocNode(&axis);
    NodeTAG& node = axis.nodes[index] = source;
    node.index = index;
    node.next = node.firstChild = node.lastChild = node.firstInfoLine = kNone;
    OwnTitles(axis, node);
    LinkNode(&axis, index, parent);
    return index;
}

// ---- Finding

bool SameText(const LabelTAG& a, const LabelTAG& b) {
    return a.text && b.text && Util::CompareStrings(*a.text, *b.text) == 0;
}

bool NodesMatch(const NodeTAG& a, const NodeTAG& b) {
    if (a.nodeType != b.nodeType) return false;
    const AccountName *from = NameOf(a), *to = NameOf(b);
    if (from && to) return Util::CompareStrings(from->name, to->name) == 0;
    const bool untitled = !a.title.text && !a.totalTitle.text && !b.title.text && !b.totalTitle.text;
    return untitled || SameText(a.title, b.title) || SameText(a.totalTitle, b.totalTitle);
}

NodeCount FindAmongChildren(const NodeTreeTag& axis, NodeCount parent, const NodeTAG& wanted) {
    NodeCount node = FirstBelow(axis, parent);
    while (node != kNone && !NodesMatch(wanted, axis.nodes[node])) node = axis.nodes[node].next;
    return node;
}

NodeCount FindInSubtree(const NodeTreeTag& axis, NodeCount parent, const NodeTAG& wanted) {
    for (NodeCount node = FirstBelow(axis, parent); node != kNone; node = axis.nodes[node].next) {
        if (NodesMatch(wanted, axis.nodes[node])) return node;
        if (const NodeCount below = FindInSubtree(axis, node, wanted); below != kNone) return below;
    }
    return kNone;
}

// The sections of a profit and loss lie deeper when any company has a gross profit or other income.
NodeCount FindMatch(const NodeTreeTag& combined, NodeCount parent, const NodeTAG& wanted) {
    const StandardReportType type = combined.hReport->stdReportType;
    const bool hasSections =
        type == rpt::kCombinedProfitAndLoss || type == rpt::kCombinedProfitAndLossByClass;
    return hasSections && !IsAccount(wanted) ? FindInSubtree(combined, parent, wanted)
                                             : FindAmongChildren(combined, parent, wanted);
}

NodeCount FindFlaggedChild(const NodeTreeTag& axis, NodeCount parent) {
    NodeCount node = FirstBelow(axis, parent);
    while (node != kNone && !IsOther(axis.nodes[node])) node = axis.nodes[node].next;
    return node;
}

// ---- Adding

// An account or name that gets its first sub-element needs a row for its total.
void GiveTotalTitle(NodeTreeTag* combined, NodeCount parent) {
    constexpr int kTotalOf = 4;
    NodeTAG& node = combined->nodes[parent];
    const bool isEntry = node.nodeType == kAccountNode || node.nodeType == kNameNode;
    if (!isEntry || !IsLeaf(node) || node.totalTitle.kind != kNoLabel) return;
    const bool titled = node.title.kind == kTextLabel && node.title.text;
    SetTitle(combined, node.totalTitle,
             titled ? ParamString(NodeTitle(kTotalOf), {*node.title.text}) : TString("Total"));
}

NodeCount AddLike(NodeTreeTag* combined, NodeCount parent, const NodeTAG& source, unsigned level) {
    if (parent != kNone) GiveTotalTitle(combined, parent);
    const NodeCount index = AllocTotalNode(combined, {.parent = parent,
                                                      .level = level,
                                                      .kind = source.nodeType,
                                                      .title = TextOf(source.title),
                                                      .totalTitle = TextOf(source.totalTitle),
                                                      .flip = source.flip});
    combined->nodes[index].value.pCustom = source.value.pCustom;
    return index;
}

unsigned CountBranch(NodeTreeTag* axis, NodeCount first) {
    unsigned sum = 0;
    for (NodeCount index = first; index != kNone; index = axis->nodes[index].next) {
        NodeTAG& node = axis->nodes[index];
        if (!IsLeaf(node)) node.txCount = CountBranch(axis, node.firstChild);
        sum += node.txCount;
    }
    return sum;
}

}  // namespace

MergeableAxis::MergeableAxis(const NodeTreeTag& source) {
    CopySubtree(kNone, source, FirstBelow(source, kNone));
}

void MergeableAxis::CopySubtree(NodeCount parent, const NodeTreeTag& source, NodeCount first) {
    std::multimap<int, const NodeTAG*> siblings;  // those of one key stay in their order
    for (NodeCount node = first; node != kNone; node = source.nodes[node].next)
        siblings.emplace(OrderKey(source.nodes[node]), &source.nodes[node]);
    for (const auto& [key, node] : siblings) {
        const NodeCount copied = CopyNode(copy_, parent, *node);
        const std::int32_t record = IsAccount(*node) ? node->value.recNum : 0;
        if (record != 0)
            copy_.nodes[copied].value.pCustom =
                std::make_shared<AccountName>(CAccnt(record).GetQualifiedName());
        CopySubtree(copied, source, node->firstChild);
    }
}

void MergeableAxis::MergeNode(NodeTreeTag* combined) {
    leaves_.clear();
    Hierarchy hierarchy;
    WalkAxis(combined, hierarchy, FirstBelow(copy_, kNone));
}

void MergeableAxis::WalkAxis(NodeTreeTag* combined, Hierarchy& hierarchy, NodeCount first) {
    if (!Util::Ops::Verify(first != kNone, "startNode != NODELINKPTR_NULL")) return;
    for (NodeCount node = first; node != kNone; node = Node(node).next) {
        hierarchy.push_back(&Node(node));
        if (IsLeaf(Node(node)))
            leaves_[node] = MergeBranch(combined, hierarchy);
        else
            WalkAxis(combined, hierarchy, Node(node).firstChild);
        hierarchy.pop_back();
    }
}

NodeCount MergeableAxis::MergeBranch(NodeTreeTag* combined, const Hierarchy& hierarchy) {
    if (!Util::Ops::Verify(!hierarchy.empty(), "hierarchy.size()")) return kNone;
    NodeCount parent = kNone;
    unsigned deeper = 0;  // by how much the parent is indented more than in the company's report
    for (const NodeTAG* source : hierarchy) {
        NodeCount index = FindMatch(*combined, parent, *source);
        if (index == kNone) index = AddLike(combined, parent, *source, source->level + deeper);
        NodeTAG& node = combined->nodes[index];
        // The totals of a cash flow depend on the last two.
        for (const NodeBit2 bit : {NodeBit2::OtherNode, NodeBit2::FormulaSubtracts, NodeBit2::SignedSum})
            node.bits2.Set(bit, source->bits2.Has(bit));
        node.txCount += source->txCount;
        deeper = node.level > source->level ? node.level - source->level : 0;
        parent = index;
    }
    return parent;
}

void MergeableAxis::FixUpCalcNodes(NodeTreeTag* combined) {
    for (auto& [leaf, target] : leaves_) {
        const NodeCount other = FindFlaggedChild(*combined, target);
        if (other == kNone) continue;
        target = other;
        combined->nodes[other].txCount += Node(leaf).txCount;
    }
    const auto targetOf = [this](NodeCount operand) {
        if (operand == kNone) return kNone;
        for (const auto& [leaf, target] : leaves_)
            if (Node(leaf).orderIndex == operand) return target;
        return NodeCount(0);
    };
    for (const auto& [leaf, target] : leaves_) {
        if (!IsCalcNode(leaf)) continue;
        combined->nodes[target].operandA = targetOf(Node(leaf).operandA);
        combined->nodes[target].operandB = targetOf(Node(leaf).operandB);
    }
}

void MergeableAxis::AppendTo(NodeTreeTag* combined, NodeCount root, const TString& company) {
    leaves_.clear();
    const auto first = NodeCount(combined->nodes.size());
    for (const NodeTAG& source : copy_.nodes) {
        const NodeCount index =
            CopyNode(*combined, source.parent == kNone ? root : first + source.parent, source);
        NodeTAG& node = combined->nodes[index];
        node.orderIndex = index;
        for (LabelTAG* label : {&node.title, &node.totalTitle})
            if (label->text) SetTitle(combined, *label, Util::FormatText("%s (%s)", *label->text, company));
        if (IsLeaf(source)) leaves_[source.index] = index;
    }
}

void RecountLines(NodeTreeTag* combined) { CountBranch(combined, FirstBelow(*combined, kNone)); }

void PutOthersLast(NodeTreeTag* combined) {
    auto& nodes = combined->nodes;
    for (NodeTAG& parent : nodes) {
        std::vector<NodeCount> children;
        for (NodeCount child = parent.firstChild; child != kNone; child = nodes[child].next)
            children.push_back(child);
        if (children.empty()) continue;
        std::ranges::stable_partition(children, [&](NodeCount child) { return !IsOther(nodes[child]); });
        NodeCount* link = &parent.firstChild;
        for (const NodeCount child : children) {
            *link = parent.lastChild = child;
            link = &nodes[child].next;
        }
        *link = kNone;
    }
}
