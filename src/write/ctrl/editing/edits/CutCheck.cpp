/*
 * Decides from the tree, without changing it, whether a stretch can leave a story. CanCut checks
 * the bounds first, then that tables stay whole, that a paragraph without its mark can join
 * another, and that no equation is cut. Offsets are half-open: the unit at the end stays.
 */
#include "write/ctrl/editing/edits/CutCheck.h"

#include <algorithm>

#include "math/ctrl/MathUtils.h"
#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;

namespace {

int getSize(const Node& node) {
    return static_cast<int>(node.GetSize());
}

CompositeNode* getParagraph(const CompositeNode& root, int offset) {
    const Node* leaf = root.GetChildNode(offset, qro_text::NODE_NONE);
    CompositeNode* parent = leaf ? leaf->GetParent() : nullptr;
    return parent && parent->GetNodeType() == qro_text::NODE_PARAGRAPH ? parent : nullptr;
}

// Whether a paragraph of the container ends at the offset.
bool endsWithParagraph(const CompositeNode& container, int offset) {
    const Node* leaf = container.GetChildNode(offset - 1, qro_text::NODE_NONE);
    return leaf && leaf->GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK &&
           NodeUtils::GetTopNode(*leaf) == NodeUtils::GetTopNode(container);
}

// Rows and cells are taken as a whole, or something inside a single one is. Offsets count from the
// start of the node.
bool keepsTables(const CompositeNode& node, int start, int end) {
    // For a cell from 20 to 30, a cut from 15 to 25 gives -5 and 5: it crosses the start of the
    // cell and is refused. Children that are untouched or wholly covered are passed over.
    for (int index = node.SearchChildIndex(start); index < node.GetChildCount(); ++index) {
        const Node* child = node.GetChildNode(index);
        const int from = start - child->GetStart();
        const int to = end - child->GetStart();
        const int size = getSize(*child);
        if (to <= 0)
            break;
        if (child->IsLeaf() || from >= size || (from <= 0 && to >= size))
            continue;
        const auto& part = static_cast<const CompositeNode&>(*child);
        const int type = child->GetNodeType();
        if ((type == qro_text::NODE_ROW || type == qro_text::NODE_CELL) && (from < 0 || to > size))
            return false;
        // The last unit of a row is its end.
        if (type == qro_text::NODE_ROW && (to == size || (from == 0 && to == size - 1)))
            return false;
        // Whole cells were passed over above, so some text stays in front, and a paragraph mark
        // must be its last unit.
        if (type == qro_text::NODE_CELL && to == size && !endsWithParagraph(part, from))
            return false;
        if (type != qro_text::NODE_PARAGRAPH && !keepsTables(part, from, to))
            return false;
    }
    return true;
}

bool keepsParagraph(const CompositeNode& root, int start, int end) {
    const CompositeNode* first = getParagraph(root, start);
    if (!first)
        return true;
    const int paragraphStart = NodeUtils::GetAbsStart(*first);
    // Nothing is left to join when the cut begins with the paragraph, or when the mark stays. In a
    // paragraph from 10 to 20, a cut from 12 to 20 leaves two units, which need the paragraph at
    // 20.
    if (start == paragraphStart || end < paragraphStart + getSize(*first))
        return true;
    const CompositeNode* next = getParagraph(root, end);
    if (!next)
        return false;
    const CompositeNode* container = first->GetParent();
    const CompositeNode* nextContainer = next->GetParent();
    return container == nextContainer || (container->GetNodeType() == qro_text::NODE_SECTION &&
                                          nextContainer->GetNodeType() == qro_text::NODE_SECTION);
}

}  // namespace

bool CanCut(const CompositeNode& root, int start, int end) {
    const int size = getSize(root);
    if (start < 0 || end <= start || end > size || (start == 0 && end == size))
        return false;
    // The whole story was refused above, so there is text before the start here.
    if (end == size && !endsWithParagraph(root, start))
        return false;
    return keepsTables(root, start, end) && keepsParagraph(root, start, end) &&
           !qro_math_ctrl::MathUtils::CutsContainer(root, start, end);
}

}  // namespace qro_write_ctrl
