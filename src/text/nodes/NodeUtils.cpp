/*
 * Answers where a node stands by climbing parent links, since a node stores its start relative to
 * its parent. The absolute start is the sum of those starts, and both the paragraph search and the
 * making of ranges rest on it. A range is made by looking up the runs at two story offsets and
 * turning these into offsets inside the runs.
 */
#include "text/nodes/NodeUtils.h"

#include <algorithm>
#include <ostream>

#include "base/characters/Utf8.h"
#include "text/nodes/NodeRange.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_text {

// A run that starts at 3 in a paragraph that starts at 10 below the root gives 13. Nothing is
// cached, so the starts on the way up must be up to date.
int NodeUtils::GetAbsStart(const Node& node) {
    int start = 0;
    // The root's own start means nothing.
    for (const Node* level = &node; level->GetParent(); level = level->GetParent())
        start += level->GetStart();
    return start;
}

// The ancestor's own start is left out. If the ancestor is not above the node, the climb runs to
// the end and counts the root's start, too.
int NodeUtils::GetAbsStart(const Node& ancestor, const Node& node) {
    int start = 0;
    for (const Node* level = &node; level && level != &ancestor; level = level->GetParent())
        start += level->GetStart();
    return start;
}

Node* NodeUtils::GetRootNode(Node& node) {
    Node* root = &node;
    while (root->GetParent())
        root = root->GetParent();
    return root;
}

const Node* NodeUtils::GetRootNode(const Node& node) {
    return GetRootNode(const_cast<Node&>(node));
}

CompositeNode* NodeUtils::GetTopNode(const Node& node) {
    // Top nodes are always composite.
    if (node.IsTop())
        return static_cast<CompositeNode*>(const_cast<Node*>(&node));
    CompositeNode* top = node.GetParent();
    while (top && !top->IsTop())
        top = top->GetParent();
    return top;
}

int NodeUtils::GetIndexInParent(const Node& node) {
    return node.GetParent() ? node.GetParent()->GetIndexOfChild(&node) : 0;
}

int NodeUtils::GetDepth(const Node* node) {
    int depth = 0;
    while ((node = node->GetParent()))
        ++depth;
    return depth;
}

CompositeNode* NodeUtils::GetParentMatchedType(int type, const Node* node) {
    CompositeNode* ancestor = node ? node->GetParent() : nullptr;
    while (ancestor && ancestor->GetNodeType() != type)
        ancestor = ancestor->GetParent();
    return ancestor;
}

bool NodeUtils::CheckAncestor(const Node* node, const CompositeNode* composite) {
    while (node && node != composite)
        node = node->GetParent();
    return node != nullptr;
}

int NodeUtils::SearchParagraphIndex(const qro_common::GapBuffer<ParagraphNode*>& paragraphs,
                                    const ParagraphNode& paragraph) {
    // The range search only finds a candidate. The comparison rejects a paragraph that is not in
    // the list but starts inside a listed one.
    const int index = SearchParagraphRangeIndex(paragraphs, GetAbsStart(paragraph));
    return index >= 0 && paragraphs[index] == &paragraph ? index : -1;
}

// Binary search for the first paragraph that starts behind the offset; the answer is the one
// before it. With starts 0, 5 and 9 and the offset 6 the search stops at index 2 and returns 1. An
// empty list, or an offset before the first start, gives -1.
int NodeUtils::SearchParagraphRangeIndex(const qro_common::GapBuffer<ParagraphNode*>& paragraphs,
                                         int offset) {
    int first = 0;
    int behind = paragraphs.Size();
    while (first < behind) {
        const int middle = first + (behind - first) / 2;
        if (GetAbsStart(*paragraphs[middle]) <= offset)
            first = middle + 1;
        else
            behind = middle;
    }
    return first - 1;
}

// Offsets inside the runs are worked out from the top of the tree, so the root given here must
// have no parent. The range stays as it was when an offset is NO_POSITION or no run is found at
// the start.
void NodeUtils::MakeNodeRange(CompositeNode& root, int start, int end, NodeRange& range) {
    if (start == NodePosition::NO_POSITION || end == NodePosition::NO_POSITION)
        return;
    Node* startNode = root.GetChildNode(start, NODE_NONE);
    if (!startNode)
        return;
    const auto offsetIn = [](const Node& node, int offset) { return offset - GetAbsStart(node); };

    const int startOffset = offsetIn(*startNode, start);
    range.SetStartNode(startNode, startOffset == 0 ? +NodePosition::NODE_START : startOffset);
    // An empty range has both ends at the same place. Looking up end - 1 for it could anchor the
    // end in the run before.
    if (end == start) {
        range.SetEndNode(startNode, range.GetStartNodePos()->GetOffset());
        return;
    }

    // An end belongs to the run before it, so that text inserted there stays outside.
    end = std::min(end, static_cast<int>(root.GetSize()));
    // With runs of 3 and 2 characters, an end of 3 looks up offset 2, finds the first run and
    // becomes NODE_END there, not the start of the second run.
    Node* endNode = root.GetChildNode(end - 1, NODE_NONE);
    const int endOffset = endNode ? offsetIn(*endNode, end) : 0;
    const bool atNodeEnd = endNode && endOffset == static_cast<int>(endNode->GetSize());
    range.SetEndNode(endNode, atNodeEnd ? +NodePosition::NODE_END : endOffset);
}

NodeRange* NodeUtils::CreateNodeRange(CompositeNode& root, int start, int end) {
    auto* range = new NodeRange;
    MakeNodeRange(root, start, end, *range);
    return range;
}

const char* NodeUtils::GetNodeName(unsigned int type) {
    switch (type) {
        case NODE_TEXTBOX:
            return "NODE_TEXTBOX";
        case NODE_NUMBERING:
            return "NODE_NUMBERING";
        case NODE_NUMBERING_SPACE:
            return "NODE_NUMBERING_SPACE";
        case NODE_PARAGRAPH:
            return "NODE_PARAGRAPH";
        case NODE_TEXT:
            return "NODE_TEXT";
        case NODE_TAB:
            return "NODE_TAB";
        case NODE_LINE_BREAK:
            return "NODE_LINE_BREAK";
        case NODE_PARAGRAPH_BREAK:
            return "NODE_PARAGRAPH_BREAK";
        case NODE_COMPOSITE_CONTENT:
            return "NODE_COMPOSITE_CONTENT";
        case NODE_BINDATA:
            return "NODE_RUN_BINDATA";
        default:
            return "NODE_NONE";
    }
}

std::string NodeUtils::GetParagraphTextForDebug(const ParagraphNode& paragraph) {
    const qro_common::GapBuffer<char16_t>& buffer = paragraph.GetText();
    std::u16string text(static_cast<size_t>(buffer.Size()), u'\0');
    buffer.CopyTo(0, buffer.Size(), text.data());
    return qro_base::ToUtf8(text);
}

void NodeUtils::AppendIndent(std::ostream& out, int level) {
    for (int i = 0; i < level; ++i)
        out << "  ";
}

void NodeUtils::AppendChildNode(CompositeNode& parent, Node* node) {
    parent.AppendChildNode(node);
}

void NodeUtils::InsertChildNode(CompositeNode& parent, Node* node, int index) {
    parent.InsertChildNode(node, index);
}

void NodeUtils::InsertChildNode(CompositeNode& parent, CompositeNode& source, int first, int count,
                                int index) {
    parent.InsertChildNode(source, first, count, index);
}

void NodeUtils::UpdateSizeAndStartOfRightSideChildren(CompositeNode& node, int difference,
                                                      const Node* child, bool inclusive) {
    node.UpdateSizeAndStartOfRightSideChildren(difference, child, inclusive);
}

}  // namespace qro_text
