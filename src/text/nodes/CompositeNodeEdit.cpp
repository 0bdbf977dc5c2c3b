/*
 * Joins neighbouring nodes, splits a node in two and cuts ranges out, recursing along the edges of
 * the cut. Joining moves the children over and leaves the other node's list empty, so that it can
 * be deleted without them. Extract picks one of three ways, depending on whether the range is a
 * whole child, lies inside one or spans several. Each closes the gap in the starts, joins what now
 * meets where the classes allow it, and reduces only this node's own size.
 */
#include "text/nodes/CompositeNode.h"

#include <vector>

#include "text/nodes/NodeEnd.h"

// Joining, splitting and cutting out ranges.

namespace qro_text {
namespace {

// Cuts a part out of a child, as a node of the child's class. What comes from further down gets the
// levels between again: a bare row or cell would not fit beside the child's siblings.
CompositeNode* ExtractPart(Node* child, int start, int length, NodeChangeListeners* listeners) {
    // The path is noted before the cut, while the offset still leads to the right nodes. Extract
    // then tells in depth how many levels are lost, and they are rebuilt from the inside out: a
    // cell cut from a table with depth 2 gets a row from path[1], then a table from path[0].
    std::vector<CompositeNode*> path;
    int offset = start;
    for (Node* node = child; node && !node->IsLeaf();) {
        path.push_back(static_cast<CompositeNode*>(node));
        node = path.back()->GetChildNode(path.back()->SearchChildIndex(offset));
        offset -= node ? node->GetStart() : 0;
    }
    int depth = 0;
    CompositeNode* part = path.front()->Extract(start, length, depth, listeners);
    while (depth > 0) {
        auto* wrapper = static_cast<CompositeNode*>(path[--depth]->Create());
        wrapper->AppendChildNode(part);
        part = wrapper;
    }
    return part;
}

} // namespace

// Rebuilds the starts from the sizes, beginning at the end of the child in front of the index,
// whose own start and size must be right already.
void CompositeNode::UpdateStartsOfChildren(int index) {
    int start = index > 0 ? GetEnd(*children_[index - 1]) : 0;
    for (int i = index; i < children_.Size(); ++i) {
        children_[i]->SetStart(start);
        start += static_cast<int>(children_[i]->GetSize());
    }
}

void CompositeNode::Join(Node* next, NodeChangeListeners* listeners) {
    auto* right = static_cast<CompositeNode*>(next);
    const int seam = GetChildCount();
    Node* last = GetChildNode(seam - 1);
    Node* first = right->GetChildNode(0);
    int moved = 0;
    if (last && first && last->CanJoin(first)) {
        // The seam is joined first, since the starts rebuilt below depend on the grown size of the
        // last child. The deleted node is still listed on the right, but moved = 1 skips it and
        // ForgetChildren drops it unread.
        last->Join(first, listeners);
        delete first;
        moved = 1;
    }
    InsertChildNodeSilently(*right, moved, right->GetChildCount() - moved, seam);
    UpdateStartsOfChildren(seam);
    // The right node's size still counts the child that was joined, so it covers everything taken
    // over.
    IncreaseSize(static_cast<int>(right->GetSize()));
    right->ForgetChildren(0, right->GetChildCount());
}

void CompositeNode::JoinMyLeft(Node* previous, NodeChangeListeners* listeners) {
    auto* left = static_cast<CompositeNode*>(previous);
    int moved = left->GetChildCount();
    Node* last = left->GetChildNode(moved - 1);
    Node* first = GetChildNode(0);
    if (last && first && last->CanJoin(first)) {
        // Here the right-hand child survives and takes in the left one, so the last entry on the
        // left is left out of the move.
        first->JoinMyLeft(last, listeners);
        delete last;
        --moved;
    }
    InsertChildNodeSilently(*left, 0, moved, 0);
    // Everything moved back by the children put in front, so the starts are rebuilt from 0.
    UpdateStartsOfChildren(0);
    IncreaseSize(static_cast<int>(left->GetSize()));
    left->ForgetChildren(0, left->GetChildCount());
}

void CompositeNode::Split(int offset, Node* newNode, NodeChangeListeners* listeners) {
    auto* right = static_cast<CompositeNode*>(newNode);
    int firstMoved = SearchChildIndex(offset);
    Node* child = GetChildNode(firstMoved);
    if (!child)
        return;
    if (offset != child->GetStart()) {
        if (offset < GetEnd(*child)) {
            Node* part = child->Create();
            // A leaf is given the offset as this node counts it, a composite one relative to its
            // own start. For children from 0 to 5 and 5 to 12, a split at 8 cuts a composite
            // second child at 3.
            child->Split(child->IsLeaf() ? offset : offset - child->GetStart(), part, listeners);
            right->Append(part, listeners);
        }
        ++firstMoved;
    }
    // Appended runs may be absorbed and deleted; their entries here are dropped unread.
    for (int i = firstMoved; i < children_.Size(); ++i)
        right->Append(children_[i], listeners);
    ForgetChildren(firstMoved, GetChildCount() - firstMoved);
    right->SetStart(offset);
    // The right node must come in empty, as its whole size is taken off here.
    DecreaseSize(static_cast<int>(right->GetSize()));
}

CompositeNode* CompositeNode::Extract(int start, int length, int& depth,
                                      NodeChangeListeners* listeners) {
    if (length <= 0)
        return nullptr;
    const int first = GetChildIndex(start);
    // Looks up the last unit inside the range, because its end may already be the start of the
    // next child.
    const int last = GetChildIndex(start + length - 1);
    if (first < 0 || last < 0)
        return nullptr;
    if (first != last)
        return ExtractChildren(first, last, start, length, listeners);
    const Node& child = *children_[first];
    if (start == child.GetStart() && start + length == GetEnd(child))
        return ExtractChild(first, listeners);
    return ExtractInsideChild(first, start, length, depth, listeners);
}

CompositeNode* CompositeNode::ExtractChild(int index, NodeChangeListeners* listeners) {
    Node* child = children_[index];
    const int length = static_cast<int>(child->GetSize());
    // Once the child is forgotten, the index names its former right neighbour. With sizes 4, 3 and
    // 6, cutting out the second moves the third from 7 to 4, and a join makes one child of 10.
    ForgetChildren(index, 1);
    UpdateStartOfRightSideChildren(index, -length);

    Node* left = GetChildNode(index - 1);
    Node* right = GetChildNode(index);
    if (left && right && left->CanJoin(right)) {
        left->Join(right, listeners);
        DeleteChild(index);
    }
    DecreaseSize(length);

    auto* result = static_cast<CompositeNode*>(Create());
    result->Append(child, listeners);
    return result;
}

CompositeNode* CompositeNode::ExtractInsideChild(int index, int start, int length, int& depth,
                                                 NodeChangeListeners* listeners) {
    auto* child = static_cast<CompositeNode*>(children_[index]);
    // Neighbours that stand apart though they could have joined, as two tables in a row, stay so.
    const Node* neighbour = GetChildNode(index + 1);
    // Decided before the cut, which may change what the child ends with and so whether it can
    // join.
    const bool mayJoin =
        neighbour && start + length == GetEnd(*child) && !child->CanJoin(neighbour);
    ++depth;
    CompositeNode* piece = child->Extract(start - child->GetStart(), length, depth, listeners);
    UpdateStartOfRightSideChildren(index + 1, -length);

    Node* next = GetChildNode(index + 1);
    if (mayJoin && child->CanJoin(next)) {
        child->Join(next, listeners);
        DeleteChild(index + 1);
    }
    DecreaseSize(length);
    return piece;
}

CompositeNode* CompositeNode::ExtractChildren(int first, int last, int start, int length,
                                              NodeChangeListeners* listeners) {
    const int end = start + length;
    Node* head = children_[first];
    Node* tail = children_[last];
    // Both starts and both tests are taken before anything is cut, as cutting changes the sizes
    // they rest on.
    const int headStart = head->GetStart();
    const int tailStart = tail->GetStart();
    const bool headStays = start > headStart;
    const bool tailStays = end < GetEnd(*tail);

    auto* result = static_cast<CompositeNode*>(Create());
    if (headStays)
        result->Append(ExtractPart(head, start - headStart, GetEnd(*head) - start, listeners),
                       listeners);
    const int firstMoved = headStays ? first + 1 : first;
    const int firstKept = tailStays ? last : last + 1;
    // Children wholly inside the range move as they are. For three children of 10 and a range of
    // 20 units from 5, the head gives its last 5, the second moves whole and the tail gives its
    // first 5.
    for (int i = firstMoved; i < firstKept; ++i)
        result->Append(children_[i], listeners);
    if (tailStays)
        result->Append(ExtractPart(tail, 0, end - tailStart, listeners), listeners);
    ForgetChildren(firstMoved, firstKept - firstMoved);

    // The child behind the cut now meets the head.
    if (Node* next = GetChildNode(firstMoved)) {
        // The start is set outright, since a tail that lost its front doesn't move by the full
        // length: in that example it goes from 20 to 5, while a child behind it goes from 30 to
        // 10.
        next->SetStart(start);
        UpdateStartOfRightSideChildren(firstMoved + 1, -length);
        if (headStays && head->CanJoin(next)) {
            head->Join(next, listeners);
            DeleteChild(firstMoved);
        }
    }
    DecreaseSize(length);
    return result;
}

} // namespace qro_text
