/*
 * Keeps an ordered list of owned children with their starts and sizes, finds them by offset, and
 * adds, replaces, forgets and copies them. Lookups search the starts by halving and go down with
 * an offset made relative to the child. A change of size shifts the siblings behind it and then
 * climbs through the parents to the root. The shift is shared: children from firstShifted_ on are
 * marked as shifted by pendingShift_, so whatever changes the list must keep that border in step.
 * The silent methods leave sizes and starts to their caller.
 */
#include "text/nodes/CompositeNode.h"

#include <algorithm>
#include <climits>

#include "text/nodes/NodeEnd.h"

namespace qro_text {
namespace {

// A part of a child may come from several levels below it. A bare row or cell would be lost among
// paragraphs, and a bare paragraph would lose the pages of its section, so it is given the child's
// class again.
CompositeNode* CopyPart(const Node* child, int start, int length) {
    const auto* composite = static_cast<const CompositeNode*>(child);
    CompositeNode* part = composite->Copy(start, length);
    const int type = part->GetNodeType();
    // A paragraph cut out of a table stays bare, while one cut out of a section is wrapped in a
    // section again.
    if (type == child->GetNodeType() ||
        (type != NODE_ROW && type != NODE_CELL && child->GetNodeType() != NODE_SECTION))
        return part;
    auto* wrapper = static_cast<CompositeNode*>(child->Create());
    wrapper->Append(part, nullptr);
    return wrapper;
}

} // namespace

// Reads through the parent, so the node must have one.
int Node::GetPendingShift() const {
    return parent_->pendingShift_;
}

CompositeNode::CompositeNode(size_t capacity, int formatIndex)
    : Node(formatIndex), children_(capacity) {}

// The copied list first holds the other node's children and is then filled with clones. The border
// at the child count and a pending shift of 0 mean that no clone counts as shifted.
CompositeNode::CompositeNode(const CompositeNode& other)
    : Node(other), size_(other.size_), children_(other.children_),
      firstShifted_(children_.Size()) {
    for (int i = 0; i < children_.Size(); ++i) {
        children_[i] = children_[i]->Clone();
        children_[i]->SetParent(this);
    }
}

// Deletes whatever is still listed, so children handed to another node have to be forgotten here
// first.
CompositeNode::~CompositeNode() {
    for (int i = 0; i < children_.Size(); ++i)
        delete children_[i];
}

bool CompositeNode::CanJoin(const Node* next) const {
    return next && next->GetNodeType() == GetNodeType();
}

int CompositeNode::SearchChildIndex(int offset) const {
    if (offset < 1)
        return 0;
    int low = 0;
    int high = GetChildCount() - 1;
    while (low < high) {
        // Rounds up, since low = middle would otherwise loop forever once high is low + 1. Among
        // equal starts the last child wins: with starts 0, 5, 5, 9 and offset 5, middle is 2, then
        // 3, and the result is 2.
        const int middle = low + (high - low + 1) / 2;
        if (children_[middle]->GetStart() <= offset)
            low = middle;
        else
            high = middle - 1;
    }
    return low;
}

int CompositeNode::GetChildIndex(int offset) const {
    if (offset < 0 || static_cast<uint64_t>(offset) >= GetSize() || children_.IsEmpty())
        return -1;
    return SearchChildIndex(offset);
}

int CompositeNode::GetIndexOfChild(const Node* child) const {
    if (!child || children_.IsEmpty())
        return -1;
    const int start = child->GetStart();
    // The search lands on the last child with this start, so empty siblings that share it are
    // checked by walking back.
    for (int i = SearchChildIndex(start); i >= 0 && children_[i]->GetStart() == start; --i) {
        if (children_[i] == child)
            return i;
    }
    // Empty siblings in front of it, or starts that are being rewritten.
    for (int i = 0; i < children_.Size(); ++i) {
        if (children_[i] == child)
            return i;
    }
    return -1;
}

// Null for an index out of range, which lets callers ask for the neighbours of the first or last
// child without a test.
Node* CompositeNode::GetChildNode(int index) const {
    return index >= 0 && index < children_.Size() ? children_[index] : nullptr;
}

Node* CompositeNode::GetChildNode(int offset, int type, bool outermost) const {
    const CompositeNode* node = this;
    while (true) {
        Node* child = node->GetChildNode(node->GetChildIndex(offset));
        if (!child)
            return nullptr;
        if (!child->IsLeaf()) {
            if (outermost && child->GetNodeType() == type)
                return child;
            offset -= child->GetStart();
            node = static_cast<const CompositeNode*>(child);
            continue;
        }
        if (type == NODE_NONE || child->GetNodeType() == type)
            return child;
        if (outermost)
            return nullptr;
        // The climb doesn't stop at this node, so the result may be this node or one above it.
        Node* ancestor = child->GetParent();
        while (ancestor && ancestor->GetNodeType() != type)
            ancestor = ancestor->GetParent();
        return ancestor;
    }
}

int CompositeNode::GetChildSize(int index, int count) const {
    uint64_t size = 0;
    for (int i = index; i < index + count; ++i)
        size += children_[i]->GetSize();
    return static_cast<int>(size);
}

int CompositeNode::GetEndOfChildren() const {
    return children_.IsEmpty() ? 0 : GetEnd(*children_[children_.Size() - 1]);
}

void CompositeNode::UpdateStartOfRightSideChildren(int index, int delta) {
    if (delta == 0 || index >= children_.Size())
        return;
    // Starts are kept without their shift, which must leave them room.
    if (std::abs(pendingShift_) > MAX_PENDING_SHIFT) {
        // With the border behind the last child none is shifted any more, so the sum can start
        // again at 0.
        BeginShiftAt(children_.Size());
        pendingShift_ = 0;
    }
    // The border moves while the old shift still holds, because the children it passes are marked
    // against that value. With the border at 3, a shift of 4 and a delta of 2 at index 1, children
    // 2 and 1 become shifted and the shift then grows to 6 for them and those behind.
    BeginShiftAt(index);
    pendingShift_ += delta;
}

// Costs as much as the children between the old place and the new one: little for edits that follow
// each other up or down the text.
void CompositeNode::BeginShiftAt(int index) {
    while (firstShifted_ < index)
        children_[firstShifted_++]->SetShifted(false);
    while (firstShifted_ > index)
        children_[--firstShifted_]->SetShifted(true);
}

void CompositeNode::UpdateSizeAndStartOfRightSideChildren(int delta, int index) {
    if (delta == 0)
        return;
    UpdateStartOfRightSideChildren(index, delta);
    if (delta > 0)
        IncreaseSize(delta);
    else
        DecreaseSize(-delta);
    // In the parent this node keeps its start and only the siblings behind it move, hence not
    // inclusive.
    if (GetParent())
        GetParent()->UpdateSizeAndStartOfRightSideChildren(delta, this, false);
}

void CompositeNode::UpdateSizeAndStartOfRightSideChildren(int delta, const Node* child,
                                                          bool inclusive) {
    // By identity: an empty child starts where its next sibling does.
    int index = GetIndexOfChild(child);
    if (index < 0)
        index = SearchChildIndex(child->GetStart());
    // Without `inclusive` the child itself stays where it is and the shift begins at its next
    // sibling.
    UpdateSizeAndStartOfRightSideChildren(delta, inclusive ? index : index + 1);
}

bool CompositeNode::Append(Node* node, NodeChangeListeners* listeners) {
    if (!node)
        return false;
    CompositeNode* taker = this;
    while (!taker->IsChild(node)) {
        // A table stays beside the table before it instead of going down into its last cell.
        if (node->GetNodeType() == NODE_TABLE && taker->IsContentsParent())
            break;
        Node* last = taker->GetChildNode(taker->GetChildCount() - 1);
        if (!last || !last->IsContainable(node))
            break;
        // The cast relies on IsContainable being false for leaves.
        taker = static_cast<CompositeNode*>(last);
    }
    return taker->AppendSelf(node, listeners);
}

void CompositeNode::PlaceChild(Node* node, int index, int start) {
    InsertChildNodeSilently(node, index);
    node->SetStart(start);
}

void CompositeNode::DeleteChild(int index) {
    delete children_[index];
    ForgetChildren(index, 1);
}

void CompositeNode::AppendChildNode(Node* node) {
    PlaceChild(node, GetChildCount(), static_cast<int>(GetSize()));
    // The index lies behind the last child, so no sibling shifts and only the sizes up to the root
    // grow.
    UpdateSizeAndStartOfRightSideChildren(static_cast<int>(node->GetSize()), GetChildCount());
}

bool CompositeNode::PutChild(Node* node, int index) {
    if (!node || node->GetSize() == 0 || index < 0 || index > GetChildCount())
        return false;
    InsertChildNode(node, index);
    return true;
}

void CompositeNode::InsertChildNode(Node* node, int index) {
    const Node* next = GetChildNode(index);
    // The new child takes over the start of the one it pushes back. That one is at index + 1
    // afterwards, where the shift begins.
    PlaceChild(node, index, next ? next->GetStart() : GetEndOfChildren());
    UpdateSizeAndStartOfRightSideChildren(static_cast<int>(node->GetSize()), index + 1);
}

void CompositeNode::InsertChildNode(CompositeNode& source, int sourceIndex, int count, int index) {
    if (count <= 0)
        return;
    const Node* next = GetChildNode(index);
    // The moved children keep their distances. Put in front of a child that starts at 5, source
    // children starting at 20 and 26 get a shift of -15 and start at 5 and 11.
    const int shift = (next ? next->GetStart() : GetEndOfChildren()) -
                      source.children_[sourceIndex]->GetStart();
    InsertChildNodeSilently(source, sourceIndex, count, index);
    for (int i = index; i < index + count; ++i)
        children_[i]->SetStart(children_[i]->GetStart() + shift);
    UpdateSizeAndStartOfRightSideChildren(GetChildSize(index, count), index + count);
}

void CompositeNode::InsertChildNodeSilently(CompositeNode& source, int sourceIndex, int count,
                                            int index) {
    if (count <= 0)
        return;
    // New children count as unshifted, so those in front of them must be unshifted too. With the
    // border at 2 and three children going in at 4, the border first moves to 4 and then to 7,
    // where the old child 4 now is.
    if (index > firstShifted_)
        BeginShiftAt(index);
    // InsertItems is given no target index; the point set here decides where the items land.
    children_.SetPoint(index);
    children_.InsertItems(source.children_, sourceIndex, count);
    firstShifted_ += count;
    for (int i = index; i < index + count; ++i)
        children_[i]->SetParent(this);
}

void CompositeNode::InsertChildNodeSilently(Node* node, int index) {
    if (index > firstShifted_)
        BeginShiftAt(index);
    children_.Insert(index, node);
    ++firstShifted_;
    node->SetParent(this);
}

// The parent is set first because the pending shift is read through it, and the full start before
// the mark. No size is corrected, so a node of another size leaves that to the caller.
Node* CompositeNode::ReplaceChild(int index, Node* node) {
    Node* old = children_[index];
    node->SetParent(this);
    node->SetStart(old->GetStart());
    node->SetShifted(index >= firstShifted_);
    children_[index] = node;
    return old;
}

// Some may have been deleted already, or belong to another node.
void CompositeNode::ForgetChildren(int index, int count) {
    children_.Remove(index, count);
    // Forgotten children in front of the border pull it back, but not beyond the index: removing 3
    // at index 1 turns a border of 2 into 1, and one of 5 into 2.
    if (firstShifted_ > index)
        firstShifted_ = std::max(firstShifted_ - count, index);
}

void CompositeNode::EmptyChildren() {
    ForgetChildren(0, GetChildCount());
    SetSize(0);
}

CompositeNode* CompositeNode::Copy(int start, int length) const {
    const int end = start + length;
    const int first = GetChildIndex(start);
    const int last = GetChildIndex(end - 1);
    if (first < 0 || last < first)
        return nullptr;

    const Node* firstChild = children_[first];
    // A range strictly inside one child is copied further down, so the result can be of a lower
    // class than this node. The child must not be a leaf then.
    if (first == last && (start != firstChild->GetStart() || end != GetEnd(*firstChild))) {
        const auto* composite = static_cast<const CompositeNode*>(firstChild);
        return composite->Copy(start - firstChild->GetStart(), length);
    }

    auto* result = static_cast<CompositeNode*>(Create());
    for (int i = first; i <= last; ++i) {
        const Node* child = children_[i];
        // Clips the range to the child. For children from 0 to 10 and 10 to 25, a copy of 6 units
        // from 8 takes 2 from the first and 4 from the second.
        const int from = std::max(start, child->GetStart());
        const int to = std::min(end, GetEnd(*child));
        const bool whole = from == child->GetStart() && to == GetEnd(*child);
        Node* part =
            whole ? child->Clone() : CopyPart(child, from - child->GetStart(), to - from);
        result->Append(part, nullptr);
    }
    return result;
}

void CompositeNode::FillContents(std::u16string& text, uint64_t start, uint64_t& remaining) const {
    // The clamp keeps a 64-bit start from overflowing the int that the search takes.
    const int first = SearchChildIndex(static_cast<int>(std::min<uint64_t>(start, INT_MAX)));
    const Node* firstChild = GetChildNode(first);
    if (!firstChild || firstChild->IsLeaf())
        return;
    // Only the first child is entered in its middle; start becomes 0 for those behind it.
    start -= firstChild->GetStart();
    for (int i = first; i < children_.Size() && remaining > 0; ++i) {
        if (!children_[i]->IsLeaf())
            static_cast<const CompositeNode*>(children_[i])->FillContents(text, start, remaining);
        start = 0;
    }
}

} // namespace qro_text
