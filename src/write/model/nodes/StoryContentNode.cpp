#include "write/model/nodes/StoryContentNode.h"

#include "write/model/nodes/NodeUtils.h"

namespace qro_write {

bool StoryContentNode::IsChild(const Node* node) const {
    return node && (node->GetNodeType() == qro_text::NODE_PARAGRAPH ||
                    node->GetNodeType() == qro_text::NODE_TABLE);
}

bool StoryContentNode::IsContainable(const Node* node) const {
    return node && node->GetNodeType() > qro_text::NODE_SECTION;
}

bool StoryContentNode::AppendSelf(Node* node, qro_text::NodeChangeListeners*) {
    return NodeUtils::AppendSelfOfStoryNode(*this, node);
}

bool StoryContentNode::InsertSelf(int childIndex, int position, Node* node,
                                  qro_text::NodeChangeListeners*) {
    return NodeUtils::InsertSelfOfStoryNode(*this, node, childIndex, position);
}

}  // namespace qro_write
