/*
 * Inserts text, runs, paragraphs and whole contents into existing paragraphs and their containers.
 * Paragraphs are cut and merged by moving runs between lists of children and the matching
 * characters between text buffers. The silent moves leave starts and sizes alone, so the code
 * around them has to correct these. A node that has moved must also be dropped from its old list
 * before the owner of that list is deleted.
 */
#include "text/nodes/NodeUtils.h"

#include <memory>

#include "text/nodes/ContentNode.h"
#include "text/nodes/NodeEnd.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextNode.h"

namespace qro_text {

namespace {

ParagraphNode* AsParagraph(Node* node) {
    const bool isParagraph = node && node->GetNodeType() == NODE_PARAGRAPH;
    return isParagraph ? static_cast<ParagraphNode*>(node) : nullptr;
}

// Moves the first children of a paragraph to the front of another. Their parent is set; starts and
// sizes are the caller's to correct.
void MoveChildrenToFront(ParagraphNode& from, int count, ParagraphNode& to) {
    to.InsertChildNodeSilently(from, 0, count, 0);
    from.ForgetChildren(0, count);
}

void MoveTextToFront(ParagraphNode& from, int length, ParagraphNode& to) {
    NodeUtils::InsertTextIntoParagraph(from.GetText(), 0, length, to, 0);
    from.DeleteText(0, length);
}

// The size and the starts inside the container after children were placed from the index on, and
// everything above it.
void AccountForInsertedChildren(CompositeNode& container, int index, int size) {
    // The starts are rebuilt rather than shifted, because the paragraph behind the inserted ones
    // may have changed its size as well.
    NodeUtils::ResetChildrenStart(container, index, container.GetChildCount() - index);
    container.IncreaseSize(size);
    if (CompositeNode* parent = container.GetParent())
        parent->UpdateSizeAndStartOfRightSideChildren(size, &container, false);
}

}  // namespace

void NodeUtils::InsertTextIntoParagraph(const qro_common::GapBuffer<char16_t>& source,
                                        int sourceStart, int length, ParagraphNode& target,
                                        int offset) {
    target.GetText().SetPoint(offset);
    target.GetText().InsertItems(source, sourceStart, length);
}

// The whole text goes in first; then the run at the offset is cut so that the new runs fit between
// two old ones. Runs that join a neighbour are deleted in _InsertRuns while the source still lists
// them, so the source's children must not be read afterwards.
void NodeUtils::InsertRunIntoParagraph(ParagraphNode& target, ParagraphNode& source, int offset,
                                       NodeChangeListeners* listeners) {
    InsertTextIntoParagraph(source.GetText(), 0, source.GetText().Size(), target, offset);
    target.SplitRun(offset, listeners);

    const int count = source.GetChildCount();
    // A sole child after the cut, such as the mark of an empty paragraph, stays behind the new
    // runs, and nothing is joined to it.
    if (target.GetChildCount() == 1)
        target.InsertRunsDirectly(source, 0, count, offset, listeners);
    else if (count == 1)
        target.InsertRun(source, offset, listeners);
    else
        target._InsertRuns(source, 0, count, offset, listeners);
}

bool NodeUtils::SplitParagraphRun(ParagraphNode& paragraph, int offset,
                                  NodeChangeListeners* listeners) {
    return paragraph.SplitRun(offset, listeners);
}

bool NodeUtils::ConfirmParagraphTextRunSplitted(ParagraphNode& paragraph, int offset,
                                                NodeChangeListeners* listeners) {
    return paragraph.SplitRun(offset, listeners);
}

void NodeUtils::InsertTextNode(ParagraphNode& paragraph, int index, TextNode* run) {
    if (index >= 0)
        paragraph.InsertChildNodeSilently(run, index);
}

void NodeUtils::ClearTextNode(ParagraphNode& paragraph, int index) {
    if (index >= 0)
        paragraph.ForgetChildren(index, 1);
}

// Cutting abcd plus mark at 2 leaves ab plus a new mark at the index and cd plus the old mark
// behind it, so 5 characters have become 6.
void NodeUtils::SplitParagraph(CompositeNode& container, int index, ParagraphNode& paragraph,
                               int offset, NodeChangeListeners* listeners) {
    ParagraphNode* left = paragraph.Create();
    _MoveLeftSideRunsForSplittedParagraphInserting(left, &paragraph, offset, listeners);
    AppendParagraphBreakNode(*left, nullptr, 0);
    container.InsertChildNodeSilently(left, index);
}

void NodeUtils::_MoveLeftSideRunsForSplittedParagraphInserting(ParagraphNode* receiver,
                                                               ParagraphNode* target, int offset,
                                                               NodeChangeListeners* listeners) {
    // The cut puts a run boundary at the offset, so that whole runs can move. For runs of 4 and 1
    // and the offset 2 the sizes become 2, 2 and 1; one run moves, and the starts 2 and 4 of the
    // others become 0 and 2.
    target->SplitRun(offset, listeners);
    const int count = target->SearchChildIndex(offset);
    const int size = target->GetChildSize(0, count);

    MoveChildrenToFront(*target, count, *receiver);
    UpdateChildrenStart(*receiver, count, receiver->GetChildCount() - count, size);
    receiver->IncreaseSize(size);
    UpdateChildrenStart(*target, 0, target->GetChildCount(), -size);
    target->DecreaseSize(size);
    MoveTextToFront(*target, offset, *receiver);

    // The child at count was the receiver's first run and now touches the last moved one. A
    // receiver that was empty has no such child, and nothing happens.
    receiver->ConfirmTextRunJoin(count, listeners);
}

void NodeUtils::MoveIncompleteParagraphRunsIntoStartOfParagraph(ParagraphNode* incomplete,
                                                                ParagraphNode* next,
                                                                NodeChangeListeners* listeners) {
    const int count = incomplete->GetChildCount();
    const int size = static_cast<int>(incomplete->GetSize());

    next->InsertChildNodeSilently(*incomplete, 0, count, 0);
    next->IncreaseSize(size);
    ResetChildrenStart(*next, count, next->GetChildCount() - count);
    MoveTextToFront(*incomplete, size, *next);

    next->ConfirmTextRunJoin(count, listeners);
}

void NodeUtils::InsertParagraphIntoParent(CompositeNode& container, ParagraphNode* paragraph,
                                          int index, int offset, NodeChangeListeners* listeners) {
    if (!paragraph)
        return;
    ParagraphNode* target = AsParagraph(container.GetChildNode(index));
    const int inside = target ? offset - target->GetStart() : 0;

    if (target && !IsParagraphComplete(*paragraph)) {
        InsertRunIntoParagraph(*target, *paragraph, inside, listeners);
        paragraph->EmptyChildren();
        delete paragraph;
    } else if (inside <= 0) {
        container.InsertChildNode(paragraph, index);
    } else {
        // Read before the front of the target moves in, as those characters were in the container
        // already. X plus mark inserted at 2 into abcd plus mark gives abX and cd, each with a
        // mark, and the container grows by 2, not 4.
        const int size = static_cast<int>(paragraph->GetSize());
        _MoveLeftSideRunsForSplittedParagraphInserting(paragraph, target, inside, listeners);
        container.InsertChildNodeSilently(paragraph, index);
        AccountForInsertedChildren(container, index, size);
    }
}

void NodeUtils::InsertContentIntoParent(CompositeNode& container, ContentNode* content, int index,
                                        int offset, NodeChangeListeners* listeners) {
    const int count = content->GetChildCount();
    if (count < 1)
        return;
    const std::unique_ptr<ContentNode> owned(content);

    ParagraphNode* first = AsParagraph(content->GetChildNode(0));
    if (count == 1 && first) {
        // Without this the owned content would delete the paragraph that is being handed on.
        content->EmptyChildren();
        InsertParagraphIntoParent(container, first, index, offset, listeners);
        return;
    }

    ParagraphNode* target = AsParagraph(container.GetChildNode(index));
    ParagraphNode* last = AsParagraph(content->GetChildNode(count - 1));
    // A single paragraph was dealt with above, so first and last are different nodes here.
    // Inserting X plus mark and an open Y at 2 into abcd plus mark turns the first into abX and
    // merges the last into the target as Ycd, both with marks: 5 and 3 characters make 8.
    const bool mergesLast = target && last && !IsParagraphComplete(*last);
    const bool cutsTarget = target && first && offset > target->GetStart();
    const int size = static_cast<int>(content->GetSize());

    // What stands before the offset now begins the first inserted paragraph.
    if (cutsTarget)
        _MoveLeftSideRunsForSplittedParagraphInserting(first, target, offset - target->GetStart(),
                                                       listeners);
    container.InsertChildNodeSilently(*content, 0, mergesLast ? count - 1 : count, index);
    content->EmptyChildren();
    // An incomplete last paragraph begins what stands behind the offset.
    if (mergesLast) {
        MoveIncompleteParagraphRunsIntoStartOfParagraph(last, target, listeners);
        last->EmptyChildren();
        delete last;
    }
    AccountForInsertedChildren(container, index, size);
}

void NodeUtils::UpdateChildrenStart(CompositeNode& node, int first, int count, int difference) {
    if (difference == 0)
        return;
    for (int index = first; index < first + count; ++index) {
        Node* child = node.GetChildNode(index);
        child->SetStart(child->GetStart() + difference);
    }
}

// The child before the first gives the starting point; at index 0 there is none, and counting
// begins at 0. Behind a child that ends at 5, sizes of 3 and 2 get the starts 5 and 8.
void NodeUtils::ResetChildrenStart(CompositeNode& node, int first, int count) {
    int start = 0;
    if (const Node* previous = node.GetChildNode(first - 1))
        start = GetEnd(*previous);
    for (int index = first; index < first + count; ++index) {
        Node* child = node.GetChildNode(index);
        child->SetStart(start);
        start += static_cast<int>(child->GetSize());
    }
}

}  // namespace qro_text
