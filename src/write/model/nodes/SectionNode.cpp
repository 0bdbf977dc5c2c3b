#include "write/model/nodes/SectionNode.h"

#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write {

SectionNode::SectionNode(size_t capacity, int formatIndex)
    : SectionNode(nullptr, capacity, formatIndex) {}

SectionNode::SectionNode(const SectionProperties* properties, size_t capacity, int formatIndex)
    : StoryContentNode(capacity, formatIndex),
      properties_(properties ? new SectionProperties(*properties) : nullptr) {}

SectionNode::SectionNode(const SectionNode& other)
    : StoryContentNode(other),
      properties_(other.properties_ ? new SectionProperties(*other.properties_) : nullptr) {}

SectionNode::~SectionNode() = default;

SectionNode* SectionNode::Create() const {
    return new SectionNode(properties_.get(), 16, GetFormatIndex());
}

bool SectionNode::CanJoin(const Node*) const {
    return !NodeUtils::IsSectionComplete(*this);
}

bool SectionNode::InsertSelf(int childIndex, int position, Node* node,
                             qro_text::NodeChangeListeners* listeners) {
    switch (node->GetNodeType()) {
        case qro_text::NODE_PARAGRAPH:
            NodeUtils::InsertParagraphIntoParent(*this, static_cast<qro_text::ParagraphNode*>(node),
                                                 childIndex, position, listeners);
            break;
        case qro_text::NODE_COMPOSITE_CONTENT:
            NodeUtils::InsertContentIntoParent(*this, static_cast<qro_text::ContentNode*>(node),
                                               childIndex, position, listeners);
            break;
        case qro_text::NODE_TABLE:
            NodeUtils::InsertTableIntoParent(*this, static_cast<TableNode*>(node), childIndex,
                                             position, listeners);
            break;
        default:
            break;
    }
    return false;
}

void SectionNode::SetSectionProperties(SectionProperties* properties) {
    if (properties != properties_.get())
        properties_.reset(properties);
}

}  // namespace qro_write
