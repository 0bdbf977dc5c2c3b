#include "write/model/nodes/RowNode.h"

#include "text/nodes/ParagraphBreakNode.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write {

bool RowNode::IsChild(const Node* node) const {
    return node && (node->GetNodeType() == qro_text::NODE_CELL ||
                    node->GetNodeType() == qro_text::NODE_ROW_BREAK);
}

bool RowNode::IsContainable(const Node* node) const {
    return node && node->GetNodeType() > qro_text::NODE_SECTION;
}

bool RowNode::AppendSelf(Node* node, qro_text::NodeChangeListeners* listeners) {
    switch (node->GetNodeType()) {
        case qro_text::NODE_CELL:
        case qro_text::NODE_ROW_BREAK:
            AppendChildNode(node);
            return true;
        case qro_text::NODE_TABLE:
        case qro_text::NODE_PARAGRAPH:
            AppendChildNode(new CellNode(4, -1));
            return Append(node, listeners);
        case qro_text::NODE_ROW: {
            auto* cell = new CellNode(4, -1);
            cell->AppendChildNode(new TableNode(4, -1, nullptr, nullptr));
            AppendChildNode(cell);
            return Append(node, listeners);
        }
        default:
            return false;
    }
}

bool RowNode::InsertSelf(int, int, Node* node, qro_text::NodeChangeListeners*) {
    return node->GetNodeType() == qro_text::NODE_TABLE ||
           node->GetNodeType() == qro_text::NODE_PARAGRAPH;
}

void RowNode::FillContents(std::u16string& text, uint64_t start, uint64_t& remaining) const {
    CompositeNode::FillContents(text, start, remaining);
    if (remaining == 0)
        return;
    text += qro_text::ParagraphBreakNode::GetParagraphBreakCharacter();
    --remaining;
}

}  // namespace qro_write
