/*
 * Keeps a range as two separately owned positions and resolves them to story offsets each time
 * they are asked for, so comparisons reflect the tree as it stands. A missing position is a null
 * pointer inside and NO_POSITION outside; MakePosition and the getters translate between the two.
 * Tree changes are passed to both positions, which may lie in different nodes, and each decides
 * whether it is concerned.
 */
#include "text/nodes/NodeRange.h"

#include <algorithm>
#include <tuple>

namespace qro_text {

namespace {

std::unique_ptr<NodePosition> MakePosition(Node* node, int offset) {
    return offset == NodePosition::NO_POSITION ? nullptr
                                               : std::make_unique<NodePosition>(node, offset);
}

std::unique_ptr<NodePosition> CloneOf(const std::unique_ptr<NodePosition>& position) {
    return std::unique_ptr<NodePosition>(position ? position->Clone() : nullptr);
}

}  // namespace

NodeRange::NodeRange(Node* node)
    : NodeRange(node, NodePosition::NODE_START, node, NodePosition::NODE_START) {}

NodeRange::NodeRange(Node* node, bool startOnly)
    : NodeRange(node, NodePosition::NODE_START, node,
                startOnly ? NodePosition::NO_POSITION : NodePosition::NODE_END) {}

NodeRange::NodeRange(Node* node, int offset, bool startOnly)
    : NodeRange(node, offset, node, startOnly ? NodePosition::NO_POSITION : offset) {}

NodeRange::NodeRange(Node* node, int startOffset, int endOffset)
    : NodeRange(node, startOffset, node, endOffset) {}

NodeRange::NodeRange(Node* startNode, int startOffset, Node* endNode, int endOffset)
    : start_(MakePosition(startNode, startOffset)), end_(MakePosition(endNode, endOffset)) {}

NodeRange::NodeRange(const NodeRange& other)
    : Clonable(other), start_(CloneOf(other.start_)), end_(CloneOf(other.end_)) {}

// Assigning an empty range therefore changes nothing; call RemoveRange first for an exact copy.
// The clone is made before the old position is released, so self-assignment works.
NodeRange& NodeRange::operator=(const NodeRange& other) {
    if (other.start_)
        start_ = CloneOf(other.start_);
    if (other.end_)
        end_ = CloneOf(other.end_);
    return *this;
}

int NodeRange::GetStart() const {
    return start_ ? start_->GetPos() : NodePosition::NO_POSITION;
}

int NodeRange::GetEnd() const {
    return end_ ? end_->GetPos() : NodePosition::NO_POSITION;
}

int NodeRange::GetSize() const {
    return std::max(GetEnd() - GetStart(), 0);
}

// Passing the position already held must do nothing: reset would delete it and keep the dangling
// pointer.
void NodeRange::SetStartNodePos(NodePosition* position) {
    if (position != start_.get())
        start_.reset(position);
}

void NodeRange::SetEndNodePos(NodePosition* position) {
    if (position != end_.get())
        end_.reset(position);
}

// An offset of NO_POSITION clears the start, whatever the node.
void NodeRange::SetStartNode(Node* node, int offset) {
    start_ = MakePosition(node, offset);
}

void NodeRange::SetEndNode(Node* node, int offset) {
    end_ = MakePosition(node, offset);
}

void NodeRange::RemoveRange() {
    RemoveStartNode();
    RemoveEndNode();
}

Node* NodeRange::GetStartNode() const {
    return start_ ? start_->GetNode() : nullptr;
}

Node* NodeRange::GetEndNode() const {
    return end_ ? end_->GetNode() : GetStartNode();
}

bool NodeRange::operator==(const NodeRange& other) const {
    return GetStart() == other.GetStart() && GetEnd() == other.GetEnd();
}

// Orders by start, then by end. A missing position counts as -3 and so sorts ahead of offsets from
// 0 up.
bool NodeRange::operator<(const NodeRange& other) const {
    return std::make_tuple(GetStart(), GetEnd()) <
           std::make_tuple(other.GetStart(), other.GetEnd());
}

bool NodeRange::Intersects(const NodeRange& other) const {
    // A missing position counts as its partner.
    const auto offsetsOf = [](const NodeRange& range) {
        int start = range.GetStart();
        int end = range.GetEnd();
        // A range with only an end at 4 becomes 4 to 4. With both missing, both values stay
        // NO_POSITION, so two such ranges intersect by their equal starts.
        if (start == NodePosition::NO_POSITION)
            start = end;
        if (end == NodePosition::NO_POSITION)
            end = start;
        return std::pair(start, end);
    };
    const auto [start, end] = offsetsOf(*this);
    const auto [otherStart, otherEnd] = offsetsOf(other);
    // Must come before the touch test, which would otherwise reject a caret at 3 against 3 to 7,
    // because its end equals the other start.
    if (start == otherStart)
        return true;
    // 0 to 3 and 3 to 5 only touch. A caret at 6 against 2 to 6 is turned away here too.
    if (start == otherEnd || end == otherStart)
        return false;
    // A caret at 4 lies inside 2 to 6, since 4 is below 6 and above 2.
    return end == otherEnd || (start < otherEnd && end > otherStart);
}

void NodeRange::UpdateForNodeJoined(Node* absorbed, Node* survivor) {
    for (NodePosition* position : {start_.get(), end_.get()}) {
        if (position)
            position->UpdateForNodeJoined(absorbed, survivor);
    }
}

void NodeRange::UpdateForNodeJoinedMyLeft(Node* survivor, Node* absorbed) {
    for (NodePosition* position : {start_.get(), end_.get()}) {
        if (position)
            position->UpdateForNodeJoinedMyLeft(survivor, absorbed);
    }
}

void NodeRange::UpdateForNodeSplitted(Node* node, Node* left, Node* right) {
    // Text that comes in at the cut is not part of what ends there. An empty range stays whole.
    const bool isEmpty = start_ && end_ && start_->GetNode() == end_->GetNode() &&
                         start_->GetOffset() == end_->GetOffset();
    // isEmpty has to be worked out before this call, which may already move the start to another
    // node. With a cut at 5, the start of 5 to 8 goes right and becomes 0, but a caret at 5 keeps
    // both positions on the left.
    if (start_)
        start_->UpdateForNodeSplitted(node, left, right, isEmpty);
    // The end of 2 to 5 stays on the left at a cut at 5, so the range does not grow over text
    // inserted there.
    if (end_)
        end_->UpdateForNodeSplitted(node, left, right, true);
}

void NodeRange::UpdateForNodeExtracted(Node* removed, Node* following) {
    for (NodePosition* position : {start_.get(), end_.get()}) {
        if (position)
            position->UpdateForNodeExtracted(removed, following);
    }
}

}  // namespace qro_text
