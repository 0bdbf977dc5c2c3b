/*
 * Makes small node trees by hand and checks them. BlockNode serves for the block levels from body
 * to cell: its type decides which children it takes directly and which levels it puts in between
 * for others. MakeParagraph and MakeTable build subtrees that already keep these rules,
 * GetLeafText reads a tree back as text, and FindInconsistency compares the parents, starts and
 * sizes in a tree with what its children add up to.
 */
#include "support/StoryNodes.h"

#include "text/nodes/ParagraphBreakNode.h"
#include "text/nodes/TextNode.h"

using namespace qro_text;

namespace test_support {

bool BlockNode::IsChild(const Node* node) const {
    const int type = node->GetNodeType();
    switch (type_) {
    case NODE_BODY: return type == NODE_SECTION;
    case NODE_TABLE: return type == NODE_ROW;
    case NODE_ROW: return type == NODE_CELL || type == NODE_ROW_BREAK;
    // Sections and cells end up here.
    default: return type == NODE_PARAGRAPH || type == NODE_TABLE;
    }
}

// Relies on the order of the type numbers: outside a body, sections and whatever is numbered below
// them are refused. A body takes everything but another body, at whatever depth. Null is refused.
bool BlockNode::IsContainable(const Node* node) const {
    return node && (type_ == NODE_BODY ? node->GetNodeType() != NODE_BODY
                                       : node->GetNodeType() > NODE_SECTION);
}

bool BlockNode::CanJoin(const Node* next) const {
    return type_ != NODE_ROW && type_ != NODE_CELL && CompositeNode::CanJoin(next);
}

bool BlockNode::AppendSelf(Node* node, NodeChangeListeners* listeners) {
    if (IsChild(node)) {
        AppendChildNode(node);
        return true;
    }
    // What doesn't fit gets the levels between.
    int between = NODE_SECTION;
    // Each level adds just the next one down. A paragraph for an empty table first gets a row, the
    // row then needs a cell, and the cell takes the paragraph as its child.
    if (type_ == NODE_TABLE)
        between = NODE_ROW;
    else if (type_ == NODE_ROW)
        between = NODE_CELL;
    else if (type_ != NODE_BODY)
        between = NODE_TABLE;
    // Without this check a leaf would get tables, rows and cells around it without end. It comes
    // before the new node is made, so a refusal leaves the tree as it was.
    if (node->IsLeaf() || (between == NODE_TABLE && node->GetNodeType() < NODE_ROW))
        return false;
    AppendChildNode(new BlockNode(between));
    return Append(node, listeners);
}

ParagraphNode* MakeParagraph(std::u16string_view text, bool complete, int runFormat) {
    auto* paragraph = new ParagraphNode(text.size() + 1, 2, 0);
    // Nodes count characters, while the characters themselves are in the paragraph's text, so both
    // must grow alike. A complete "ab" has a text node of 2 and a break, and 3 characters. Empty
    // text gets no node.
    if (!text.empty())
        paragraph->Append(new TextNode(text.size(), runFormat), nullptr);
    paragraph->GetText().InsertItems(text.data(), static_cast<int>(text.size()));
    if (complete) {
        paragraph->Append(new ParagraphBreakNode(runFormat), nullptr);
        paragraph->GetText().Append(ParagraphBreakNode::GetParagraphBreakCharacter());
    }
    return paragraph;
}

BlockNode* MakeTable(const std::vector<std::vector<std::u16string>>& rows) {
    auto* table = new BlockNode(NODE_TABLE);
    for (const auto& cells : rows) {
        auto* row = new BlockNode(NODE_ROW);
        for (const std::u16string& text : cells) {
            auto* cell = new BlockNode(NODE_CELL);
            cell->AppendChildNode(MakeParagraph(text, true));
            row->AppendChildNode(cell);
        }
        // The break is the row's last child and counts 1, so a row with the single cell "ab" has
        // size 3 + 1 = 4.
        row->AppendChildNode(new RowBreak);
        table->AppendChildNode(row);
    }
    return table;
}

std::u16string GetLeafText(const Node& node) {
    if (node.IsLeaf())
        return u"\n";
    const auto& composite = static_cast<const CompositeNode&>(node);
    std::u16string text;
    // Paragraphs are read whole, since going down to their leaves would turn each into a line
    // feed. The limit is the highest there is, so nothing is cut off.
    if (node.GetNodeType() == NODE_PARAGRAPH) {
        uint64_t remaining = UINT64_MAX;
        composite.FillContents(text, 0, remaining);
        return text;
    }
    for (int i = 0; i < composite.GetChildCount(); ++i)
        text += GetLeafText(*composite.GetChildNode(i));
    return text;
}

// Children must follow each other without gaps: with sizes 3 and 4 they start at 0 and 3, and the
// node has size 7. A child's subtree is checked before the node's own size, so the innermost fault
// is named first.
std::string FindInconsistency(const CompositeNode& node) {
    const std::string name = "node of type " + std::to_string(node.GetNodeType());
    uint64_t end = 0;
    for (int i = 0; i < node.GetChildCount(); ++i) {
        const Node* child = node.GetChildNode(i);
        const std::string childName = "child " + std::to_string(i) + " of " + name;
        if (child->GetParent() != &node)
            return childName + " has another parent";
        if (static_cast<uint64_t>(child->GetStart()) != end)
            return childName + " starts at " + std::to_string(child->GetStart()) + ", not at " +
                   std::to_string(end);
        // Leaves belong in paragraphs, with the row break as the one exception. This catches both
        // a stray leaf and a block inside a paragraph.
        const bool leafBelongs = node.GetNodeType() == NODE_PARAGRAPH ||
                                 child->GetNodeType() == NODE_ROW_BREAK;
        if (child->IsLeaf() != leafBelongs)
            return childName + " has type " + std::to_string(child->GetNodeType());
        if (!child->IsLeaf()) {
            const std::string below = FindInconsistency(static_cast<const CompositeNode&>(*child));
            if (!below.empty())
                return below;
        }
        end += child->GetSize();
    }
    if (node.GetSize() != end)
        return name + " has size " + std::to_string(node.GetSize()) + ", not " +
               std::to_string(end);
    if (node.GetNodeType() == NODE_PARAGRAPH) {
        const int length = static_cast<const ParagraphNode&>(node).GetText().Size();
        if (static_cast<uint64_t>(length) != end)
            return name + " has " + std::to_string(length) + " characters for size " +
                   std::to_string(end);
    }
    return {};
}

} // namespace test_support
