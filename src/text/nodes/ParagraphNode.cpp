/*
 * Keeps a paragraph in two parallel forms: a list of runs with sizes and formats, and one buffer
 * with the characters. The run sizes have to add up to the length of the buffer. Joining,
 * splitting, copying and extracting paragraphs handle both, while SplitRun, ConfirmTextRunJoin and
 * the insertion of runs work on the list alone and leave the text to the caller.
 */
#include "text/nodes/ParagraphNode.h"

#include "text/nodes/NodeEnd.h"
#include "text/nodes/NodeUtils.h"

namespace qro_text {

ParagraphNode::ParagraphNode(size_t charCapacity, size_t childCapacity, int formatIndex)
    : CompositeNode(childCapacity, formatIndex), text_(charCapacity) {}

ParagraphNode* ParagraphNode::Create() const {
    return new ParagraphNode(1, 2, GetFormatIndex());
}

bool ParagraphNode::IsChild(const Node* node) const {
    return node && node->IsLeaf();
}

bool ParagraphNode::IsContainable(const Node* node) const {
    return node && node->IsLeaf();
}

bool ParagraphNode::CanJoin(const Node* next) const {
    // The end of a section closes its paragraph, too.
    const Node* last = GetChildNode(GetChildCount() - 1);
    return CompositeNode::CanJoin(next) && !NodeUtils::IsParagraphComplete(*this) &&
           !(last && last->GetNodeType() == NODE_SECTION_BREAK);
}

// 0 stands for a run at the start, 2 for one that ends where the paragraph ends, 1 for the others.
// A sole run gives 0, as the start is tested first.
int ParagraphNode::GetPosition(const Node& child) const {
    if (child.GetStart() == 0)
        return 0;
    return static_cast<uint64_t>(GetEnd(child)) == GetSize() ? 2 : 1;
}

// Appends what it has and lowers remaining by as much: with 5 characters, a start of 3 and 10
// remaining, it appends 2 and leaves 8. The early return also keeps the unsigned length - start
// from wrapping.
void ParagraphNode::FillContents(std::u16string& text, uint64_t start, uint64_t& remaining) const {
    const uint64_t length = text_.Size();
    if (start >= length)
        return;
    const uint64_t count = std::min(remaining, length - start);
    const size_t end = text.size();
    text.resize(end + count);
    text_.CopyTo(static_cast<int>(start), static_cast<int>(count), text.data() + end);
    remaining -= count;
}

// A node that joins the last run is deleted here, so the caller must not use its pointer
// afterwards. A refused node stays the caller's. The text is not touched.
bool ParagraphNode::AppendSelf(Node* node, NodeChangeListeners* listeners) {
    if (!IsChild(node))
        return false;
    Node* last = GetChildNode(GetChildCount() - 1);
    if (!last || !last->CanJoin(node)) {
        AppendChildNode(node);
        return true;
    }
    const int size = static_cast<int>(node->GetSize());
    last->Join(node, listeners);
    delete node;
    UpdateSizeAndStartOfRightSideChildren(size, GetChildCount());
    return true;
}

bool ParagraphNode::InsertSelf(int, int, Node*, NodeChangeListeners*) {
    return false;
}

void ParagraphNode::Join(Node* next, NodeChangeListeners* listeners) {
    CompositeNode::Join(next, listeners);
    const auto& nextText = static_cast<const ParagraphNode*>(next)->text_;
    text_.SetPoint(text_.Size());
    text_.InsertItems(nextText, 0, nextText.Size());
}

void ParagraphNode::JoinMyLeft(Node* left, NodeChangeListeners* listeners) {
    CompositeNode::JoinMyLeft(left, listeners);
    const auto& leftText = static_cast<const ParagraphNode*>(left)->text_;
    text_.SetPoint(0);
    text_.InsertItems(leftText, 0, leftText.Size());
}

void ParagraphNode::Split(int position, Node* right, NodeChangeListeners* listeners) {
    CompositeNode::Split(position, right, listeners);
    // The base class has moved the runs by now, so the size of the right half tells how many
    // characters must follow them.
    const int moved = static_cast<int>(right->GetSize());
    auto& rightText = static_cast<ParagraphNode*>(right)->text_;
    rightText.SetPoint(0);
    rightText.InsertItems(text_, position, moved);
    DeleteText(position, moved);
}

void ParagraphNode::InsertInner(int position, CompositeNode* other,
                                NodeChangeListeners* listeners) {
    CompositeNode::InsertInner(position, other, listeners);
    text_.SetPoint(position);
    text_.InsertItems(static_cast<const ParagraphNode*>(other)->text_, 0,
                      static_cast<int>(other->GetSize()));
}

ParagraphNode* ParagraphNode::Copy(int start, int length) const {
    const int end = start + length;
    const int first = GetChildIndex(start);
    const int last = GetChildIndex(end - 1);
    ParagraphNode* result = Create();
    if (first < 0 || last < first)
        return result;
    for (int i = first; i <= last; ++i) {
        const Node* run = GetChildNode(i);
        // Only the overlap with the range is kept: from two runs of 3, a start of 2 and a length
        // of 3 take 1 and 2 characters.
        const int size = std::min(end, GetEnd(*run)) - std::max(start, run->GetStart());
        Node* copy = run->Clone();
        copy->SetSize(size);
        result->Append(copy, nullptr);
    }
    result->text_.InsertItems(text_, start, length);
    return result;
}

// Cuts the runs at both ends so that the piece consists of whole runs. Taking 2 characters at 2
// from abcdef returns cd, and ab and ef are joined again if they can be. Null means that the
// length was not positive or an end lay outside the runs; nothing has changed then.
ParagraphNode* ParagraphNode::Extract(int start, int length, int&, NodeChangeListeners* listeners) {
    const int end = start + length;
    if (length <= 0 || GetChildIndex(start) < 0 || GetChildIndex(end - 1) < 0)
        return nullptr;
    // Positions in front of the piece and behind it must not leave with its runs.
    SplitRun(start, listeners);
    SplitRun(end, listeners);
    const int first = SearchChildIndex(start);
    const int behind = SearchChildIndex(end - 1) + 1;
    // Listeners are told while the runs are still in place, last run first. The following node is
    // null when the piece reaches the end.
    if (listeners) {
        Node* following = GetChildNode(behind);
        for (int i = behind - 1; i >= first; --i) {
            for (INodeChangeListener* listener : *listeners)
                listener->OnNodeExtracted(GetChildNode(i), following);
        }
    }

    ParagraphNode* result = Create();
    // Appending may join a run and delete it, so the old list must not be read for these runs
    // again before ForgetChildren drops them.
    for (int i = first; i < behind; ++i)
        result->Append(GetChildNode(i), listeners);
    result->text_.InsertItems(text_, start, length);
    ForgetChildren(first, behind - first);
    UpdateStartOfRightSideChildren(first, -length);
    DeleteText(start, length);
    DecreaseSize(length);

    Node* left = GetChildNode(first - 1);
    Node* right = GetChildNode(first);
    if (left && right && left->CanJoin(right)) {
        left->Join(right, listeners);
        DeleteChild(first);
    }
    return result;
}

void ParagraphNode::InsertRun(ParagraphNode& source, int position,
                              NodeChangeListeners* listeners) {
    _InsertRuns(source, 0, 1, position, listeners);
}

void ParagraphNode::InsertRuns(ParagraphNode& source, int first, int count, int position,
                               NodeChangeListeners* listeners) {
    _InsertRuns(source, first, count, position, listeners);
}

// The position must be a run boundary, as SplitRun leaves it, and the characters are the caller's
// to insert. The first run may join the left neighbour and the last one the right; only the rest
// become children. Joined runs are deleted here while the source still lists them.
void ParagraphNode::_InsertRuns(ParagraphNode& source, int first, int count, int position,
                                NodeChangeListeners* listeners) {
    if (count <= 0)
        return;
    const int total = source.GetChildSize(first, count);
    const int index = SearchChildIndex(position);
    Node* next = GetChildNode(index);
    Node* left = GetChildNode(index - 1);
    // The last run never takes anything in.
    Node* right = next && GetPosition(*next) != 2 ? next : nullptr;

    int end = first + count;
    int start = position;
    if (left && left->CanJoin(source.GetChildNode(first))) {
        start += source.GetChildSize(first, 1);
        left->Join(source.GetChildNode(first), listeners);
        delete source.GetChildNode(first++);
        // Nothing stands between the old neighbours any more.
        if (first == end && right && left->CanJoin(right)) {
            left->Join(right, listeners);
            DeleteChild(index);
        }
    }
    const bool intoRight =
        first < end && right && right->CanJoin(source.GetChildNode(end - 1));
    if (intoRight) {
        right->JoinMyLeft(source.GetChildNode(end - 1), listeners);
        delete source.GetChildNode(--end);
    }

    InsertChildNodeSilently(source, first, end - first, index);
    int following = index + end - first;
    for (int i = index; i < following; ++i) {
        GetChildNode(i)->SetStart(start);
        start += GetChildSize(i, 1);
    }
    // The right neighbour has grown to the left, so it begins where the last placed run ends and
    // must not be shifted as well. At position 4, with runs of 2 and 3 of which the second joined
    // it, it starts at 6, and what follows moves by 5.
    if (intoRight)
        GetChildNode(following++)->SetStart(start);
    UpdateSizeAndStartOfRightSideChildren(total, following);
}

void ParagraphNode::InsertRunsDirectly(ParagraphNode& source, int first, int count, int,
                                       NodeChangeListeners*) {
    InsertChildNode(source, first, count, 0);
}

// A run from 3 to 8 cut at 5 becomes 3 to 5 and 5 to 8. A position on a boundary cuts nothing, so
// a run of one character is never split.
bool ParagraphNode::SplitRun(int position, NodeChangeListeners* listeners) {
    const int index = SearchChildIndex(position);
    Node* run = GetChildNode(index);
    if (!run || position <= run->GetStart() || position >= GetEnd(*run))
        return false;
    Node* right = run->Create();
    PlaceChild(right, index + 1, position);
    run->Split(position, right, listeners);
    return true;
}

void ParagraphNode::DeleteText(int start, int count) {
    if (start <= text_.Size())
        text_.Remove(start, count);
}

void ParagraphNode::ConfirmTextRunJoin(int index, NodeChangeListeners* listeners) {
    Node* run = GetChildNode(index);
    if (!run)
        return;
    // The right side comes first, because joining to the left deletes the run itself and leaves
    // its pointer dead.
    Node* right = GetChildNode(index + 1);
    if (right && run->CanJoin(right)) {
        run->Join(right, listeners);
        DeleteChild(index + 1);
    }
    Node* left = GetChildNode(index - 1);
    if (left && left->CanJoin(run)) {
        left->Join(run, listeners);
        DeleteChild(index);
    }
}

} // namespace qro_text
