// Names as nodes.
#include "engine/axes/nodebuilders.h"

namespace {

void AddInfoLines(NodeTreeTag* tree, NodeCount node, const CName& name, unsigned options) {
    const auto add = [&](unsigned option, const TString& text) {
        if ((options & option) && !text.IsEmpty()) AllocInfoLine(tree, node, text);
    };
    add(kContactLines, name.GetContact());
    add(kPhoneLines, name.GetPhone());
    add(kContactLines, name.GetAltContact());
    add(kPhoneLines, name.GetAltPhone());
    const TString taxID = name.GetTaxID();
    add(kTaxIDLine, taxID.IsEmpty() ? NodeTitle(103) : taxID);
}

}  // namespace

void AddNameNodes(NodeTreeTag* tree, NodeCount parent, unsigned level, AxisNodeTag names,
                  unsigned infoOptions) {
    const int view = names == kPayeeRootNode ? 0 : int(names) - int(kCustomerRootNode) + 1;
    AddOutlineNodes(tree, parent, level, 0, RecordsOfView(EdListTypeType::Names, view),
                    {.list = EdListTypeType::Names,
                     .kind = kNameNode,
                     .otherKind = kNameOtherNode,
                     .added = [&](NodeCount node, const CAbstractEdListElement& name) {
                         if (infoOptions != 0) AddInfoLines(tree, node, CName(name), infoOptions);
                     }});
}

void AllocNameAxisIndex(NodeTreeTag* tree) {
    BuildListIndex(
        tree, {.list = EdListTypeType::Names, .entries = {kNameNode, kNameOtherNode}, .none = kNoNameNode});
}
