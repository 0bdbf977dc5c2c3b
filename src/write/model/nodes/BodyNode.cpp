/*
 * Sorts nodes that are added to the body: a section becomes a direct child, while a table, row,
 * cell or paragraph first gets a new section.
 */
#include "write/model/nodes/BodyNode.h"

#include "write/model/nodes/NodeUtils.h"

namespace qro_write {

bool BodyNode::AppendSelf(Node* node, qro_text::NodeChangeListeners* listeners) {
    switch (node->GetNodeType()) {
        case qro_text::NODE_SECTION:
            AppendChildNode(node);
            return true;
        case qro_text::NODE_TABLE:
        case qro_text::NODE_ROW:
        case qro_text::NODE_CELL:
        case qro_text::NODE_PARAGRAPH:
            // The section has to be there before the node is appended again, as the body has no
            // other children.
            return NodeUtils::AddDefaultSectionNode(this) && Append(node, listeners);
        default:
            return false;
    }
}

bool BodyNode::InsertSelf(int childIndex, int, Node* node, qro_text::NodeChangeListeners*) {
    if (node->IsLeaf() || node->GetNodeType() == qro_text::NODE_BODY)
        return false;
    InsertChildNode(node, childIndex);
    return true;
}

}  // namespace qro_write
