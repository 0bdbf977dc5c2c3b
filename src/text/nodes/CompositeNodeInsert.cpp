#include "text/nodes/CompositeNode.h"

#include "text/nodes/NodeEnd.h"

// Putting the children of one node into the tree of another.

namespace qro_text {
namespace {

// Takes a child out of the source, which keeps a clone in its place.
Node* TakeChild(CompositeNode& source, int index) {
    return source.ReplaceChild(index, source.GetChildNode(index)->Clone());
}

// A place in the tree: a node and an offset in it.
struct Target {
    CompositeNode* node;
    int offset;

    // Goes down to the child at the offset; false when that is no composite node.
    bool Descend() {
        Node* child = node->GetChildNode(node->SearchChildIndex(offset));
        if (!child || child->IsLeaf())
            return false;
        offset -= child->GetStart();
        node = static_cast<CompositeNode*>(child);
        return true;
    }
};

// The nearest node around the offset that holds paragraphs; null when there is none below root.
Target FindContentsParent(CompositeNode* root, int offset) {
    Target target{root, offset};
    while (target.Descend()) {
    }
    while (!target.node->IsContentsParent()) {
        if (target.node == root)
            return {nullptr, 0};
        target.offset += target.node->GetStart();
        target.node = target.node->GetParent();
    }
    return target;
}

} // namespace

bool CompositeNode::Insert(int offset, CompositeNode* source, int depth,
                           NodeChangeListeners* listeners) {
    if (!source || source->GetChildCount() == 0)
        return false;
    Target target{this, offset};
    if (depth == -1) {
        target = FindContentsParent(this, offset);
        if (!target.node)
            return false;
    }
    for (int level = 0; level < depth; ++level) {
        if (!target.Descend())
            return false;
    }
    // Paragraphs take runs only, and only a paragraph has them.
    if ((target.node->GetNodeType() == NODE_PARAGRAPH) !=
        (source->GetNodeType() == NODE_PARAGRAPH))
        return false;

    target.node->InsertContents(target.offset, *source, listeners);
    return true;
}

void CompositeNode::InsertContents(int offset, CompositeNode& source,
                                   NodeChangeListeners* listeners, bool leftSurvives) {
    const int size = static_cast<int>(source.GetSize());
    if (GetParent())
        GetParent()->UpdateSizeAndStartOfRightSideChildren(size, this, false);
    if (leftSurvives && GetNodeType() != NODE_PARAGRAPH) {
        SplitChildAt(offset, listeners);
        const int index = offset < GetEndOfChildren() ? SearchChildIndex(offset) : GetChildCount();
        InsertAtBoundary(index, &source, false, listeners);
    } else {
        InsertInner(offset, &source, listeners);
    }
    IncreaseSize(size);
}

void CompositeNode::InsertInner(int offset, CompositeNode* source, NodeChangeListeners* listeners) {
    if (offset <= 0)
        InsertAtBoundary(0, source, true, listeners);
    else
        InsertBetweenChildren(offset, source, listeners);
}

void CompositeNode::InsertBetweenChildren(int offset, CompositeNode* source,
                                          NodeChangeListeners* listeners) {
    if (offset >= GetEndOfChildren()) {
        InsertAtBoundary(GetChildCount(), source, true, listeners);
        return;
    }
    const int index = SearchChildIndex(offset);
    Node* child = children_[index];
    if (offset == child->GetStart()) {
        InsertAtBoundary(index, source, true, listeners);
        return;
    }
    SplitChildAt(offset, listeners);
    InsertAtBoundary(index + 1, source, false, listeners);
}

void CompositeNode::SplitChildAt(int offset, NodeChangeListeners* listeners) {
    const int index = SearchChildIndex(offset);
    Node* child = GetChildNode(index);
    if (!child || offset <= child->GetStart() || offset >= GetEnd(*child))
        return;
    Node* rest = child->Create();
    child->Split(child->IsLeaf() ? offset : offset - child->GetStart(), rest, listeners);
    PlaceChild(rest, index + 1, offset);
}

// Places the source's children in front of the child at `index`. Where they meet their new
// neighbours, nodes merge when the left one may absorb the right one; of the last of them and the
// child behind them, `nextSurvives` tells which one stays.
void CompositeNode::InsertAtBoundary(int index, CompositeNode* source, bool nextSurvives,
                                     NodeChangeListeners* listeners) {
    const int size = static_cast<int>(source->GetSize());
    Node* last = GetChildNode(index - 1);
    Node* next = GetChildNode(index);
    int end = next ? next->GetStart() : GetEndOfChildren();
    for (int i = 0; i < source->GetChildCount(); ++i) {
        Node* node = TakeChild(*source, i);
        const int nodeSize = static_cast<int>(node->GetSize());
        if (i == 0 && last && last->CanJoin(node)) {
            last->Join(node, listeners);
            delete node;
        } else {
            PlaceChild(node, index++, end);
            last = node;
        }
        end += nodeSize;
    }

    if (next && last->CanJoin(next)) {
        if (nextSurvives) {
            next->SetStart(last->GetStart());
            next->JoinMyLeft(last, listeners);
            DeleteChild(index - 1);
        } else {
            last->Join(next, listeners);
            DeleteChild(index);
        }
    }
    UpdateStartOfRightSideChildren(index, size);
}

void CompositeNode::InsertChildNode(int index, Node* node, NodeChangeListeners* listeners) {
    const int size = static_cast<int>(node->GetSize());
    if (node->GetNodeType() == GetNodeType()) {
        auto* source = static_cast<CompositeNode*>(node);
        if (source->GetChildCount() == 0)
            return;
        const Node* next = GetChildNode(index);
        InsertInner(next ? next->GetStart() : GetEndOfChildren(), source, listeners);
        UpdateSizeAndStartOfRightSideChildren(size, GetChildCount());
        return;
    }

    Node* copy = node->Clone();
    copy->SetParent(this);
    Node* previous = GetChildNode(index - 1);
    if (previous && previous->CanJoin(copy)) {
        previous->Join(copy, listeners);
        delete copy;
        UpdateSizeAndStartOfRightSideChildren(size, index);
        return;
    }
    Node* next = GetChildNode(index);
    if (next && copy->CanJoin(next)) {
        ReplaceChild(index, copy);
        copy->Join(next, listeners);
        delete next;
    } else {
        PlaceChild(copy, index, next ? next->GetStart() : GetEndOfChildren());
    }
    UpdateSizeAndStartOfRightSideChildren(size, index + 1);
}

} // namespace qro_text
