/*
 * Resolves a node and an offset to a story offset on demand, and rewrites the pair when nodes
 * join, split or are cut out. An update leaves a position alone when its node is not concerned.
 * The updates for joined and extracted nodes still read the node that goes away, so they must run
 * before it is deleted.
 */
#include "text/nodes/NodePosition.h"

#include "text/nodes/Node.h"
#include "text/nodes/NodeUtils.h"

namespace qro_text {

namespace {

int SizeOf(const Node& node) {
    return static_cast<int>(node.GetSize());
}

}  // namespace

int NodePosition::GetPos() const {
    if (!node_)
        return offset_;
    const int start = NodeUtils::GetAbsStart(*node_);
    switch (offset_) {
        case NODE_START:
            return start;
        case NODE_END:
            return start + SizeOf(*node_);
        default:
            return start + offset_;
    }
}

void NodePosition::UpdateForNodeJoined(Node* absorbed, Node* survivor) {
    if (!node_)
        return;
    // The survivor has grown already, and the absorbed node still knows its length.
    const int seam = SizeOf(*survivor) - SizeOf(*absorbed);
    // Left as it is, NODE_END would slide behind the absorbed text. When 2 units absorb 3, the
    // sizes are 5 and 3, so the old end is pinned at 2.
    if (node_ == survivor && offset_ == NODE_END)
        offset_ = seam;
    if (node_ != absorbed)
        return;
    // With that seam of 2, offset 1 in the absorbed node becomes 3. NODE_END needs no change, as
    // both nodes now end at the same place.
    node_ = survivor;
    if (offset_ == NODE_START)
        offset_ = seam;
    else if (offset_ >= 0)
        offset_ += seam;
}

void NodePosition::UpdateForNodeJoinedMyLeft(Node* survivor, Node* absorbed) {
    if (!node_)
        return;
    const int seam = SizeOf(*absorbed);
    // The absorbed text now comes first, so numeric offsets in the survivor move right by its
    // length, while those in the absorbed node stay valid.
    if (node_ == survivor) {
        if (offset_ == NODE_START)
            offset_ = seam;
        else if (offset_ >= 0)
            offset_ += seam;
    } else if (node_ == absorbed) {
        node_ = survivor;
        if (offset_ == NODE_END)
            offset_ = seam;
    }
}

void NodePosition::UpdateForNodeSplitted(Node* node, Node* left, Node* right, bool closes) {
    if (!node_ || node_ != node)
        return;
    const int cut = SizeOf(*left);
    // Only an offset exactly at the cut depends on `closes`. With a cut at 3, offset 5 becomes 2
    // in the right node; NODE_END also goes right and stays a marker.
    if (offset_ == NODE_START || (offset_ >= 0 && (closes ? offset_ <= cut : offset_ < cut))) {
        node_ = left;
    } else {
        node_ = right;
        if (offset_ >= 0)
            offset_ -= cut;
    }
}

void NodePosition::UpdateForNodeExtracted(Node* removed, Node* following) {
    if (!node_ || node_ != removed)
        return;
    // Without a node to hold on to, the place where the removed one stood is kept.
    offset_ = following ? 0 : NodeUtils::GetAbsStart(*removed);
    node_ = following;
}

}  // namespace qro_text
