// Lists as nodes, and the index from their records to these nodes.
#include "engine/axes/nodebuilders.h"
#include "host/foundation/platform.h"
#include "host/foundation/progress.h"

namespace {

constexpr std::size_t kLongList = 1000;  // the user sees progress from here on

// An element whose sub-elements are being added
struct OpenNode {
    int depth;                 // in the list
    NodeCount node;            // NODELINKPTR_NULL: the top level
    unsigned level, subLevel;  // of what comes below it
    bool hasSubElements{};
};

class OutlineWalk {
public:
    OutlineWalk(NodeTreeTag* tree, const OutlineNodes& what, OpenNode top)
        : tree_(tree), what_(what), path_{top} {}

    void Add(const CAbstractEdListElement& element) {
        const int depth = what_.flat ? 0 : element.GetSubLevel();
        CloseFrom(depth);
        if (what_.wants && !what_.wants(element)) return;

        OpenNode& above = path_.back();
        const NodeCount node = AllocListNode(tree_, element,
                                             {.parent = above.node,
                                              .level = above.level,
                                              .subLevel = above.subLevel,
                                              .kind = what_.kind,
                                              .qualifiedName = what_.flat,
                                              .show = what_.show});
        above.hasSubElements = true;
        if (above.node != NODELINKPTR_NULL) ++tree_->nodes[above.node].subCount;
        if (what_.added) what_.added(node, element);
        path_.push_back({depth, node, above.level + 1, above.subLevel + 1});
    }

    // Every element with sub-elements ends with the row for its own lines.
    void CloseFrom(int depth) {
        for (; path_.size() > 1 && path_.back().depth >= depth; path_.pop_back()) {
            NodeCount ownLines = path_.back().node;
            if (path_.back().hasSubElements)
                ownLines = AllocListNodeOther(tree_, ownLines, what_.otherKind, what_.list, what_.show);
            if (what_.ended) what_.ended(ownLines);
        }
    }

private:
    NodeTreeTag* tree_;
    const OutlineNodes& what_;
    std::vector<OpenNode> path_;
};

}  // namespace

std::vector<std::int32_t> RecordsOfView(EdListTypeType list, int view, EdListHideType hide) {
    std::vector<std::int32_t> records;
    EdListViewIter elements(EdListTypeToList(list), view, hide);
    records.reserve(elements.GetTotal());
    for (auto e = elements.First(); e.IsValid(); e = elements.Next()) records.push_back(e.GetRecNum());
    return records;
}

void AddOutlineNodes(NodeTreeTag* tree, NodeCount parent, unsigned level, unsigned subLevel,
                     const std::vector<std::int32_t>& records, const OutlineNodes& what) {
    std::optional<Working> progress;
    if (records.size() >= kLongList)
        progress.emplace(HINSTANCE::Engine, std::uint32_t(records.size()), texts::kProgress, 1);

    // Room for a long list is made once, and for the rows around it too.
    const std::size_t nodes = tree->nodes.size() + records.size();
    if (!what.wants && nodes > tree->nodes.capacity()) Util::ReserveToFill(tree->nodes, nodes + nodes / 2);

    OutlineWalk walk(tree, what, {-1, parent, level, subLevel});
    for (const std::int32_t record : records) {
        walk.Add(CAbstractEdListElement(what.list, record));
        if (progress) Percent(1, false);
    }
    walk.CloseFrom(0);
}

void BuildListIndex(NodeTreeTag* tree, const ListIndex& what) {
    tree->hIndex.assign(EdListTypeToList(what.list)->GetFileCount() + 1, NODELINKPTR_NULL);
    for (const NodeTAG& node : tree->nodes) {
        const bool isEntry = std::ranges::find(what.entries, node.nodeType) != what.entries.end();
        const bool stands = what.withParents || node.shape == NodeShape::Leaf;
        if (isEntry && stands && node.value.recNum != 0) tree->hIndex[node.value.recNum] = node.index;
        if (node.nodeType == what.none && node.shape != NodeShape::InfoLine) tree->hIndex[0] = node.index;
    }
}
