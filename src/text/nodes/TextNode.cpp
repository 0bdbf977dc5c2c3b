#include "text/nodes/TextNode.h"

namespace qro_text {

bool TextNode::CanJoin(const Node* next) const {
    // The usage keeps the text of an equation out of ordinary runs.
    return next && next->GetNodeType() == GetNodeType() &&
           next->GetFormatIndex() == GetFormatIndex() && next->GetUsage() == GetUsage();
}

void TextNode::Join(Node* next, NodeChangeListeners* listeners) {
    size_ += next->GetSize();
    if (!listeners)
        return;
    for (INodeChangeListener* listener : *listeners)
        listener->OnNodeJoined(next, this);
}

void TextNode::JoinMyLeft(Node* left, NodeChangeListeners* listeners) {
    size_ += left->GetSize();
    if (!listeners)
        return;
    for (INodeChangeListener* listener : *listeners)
        listener->OnNodeJoinedMyLeft(this, left);
}

void TextNode::Split(int position, Node* right, NodeChangeListeners* listeners) {
    const int kept = position - GetStart();
    right->SetStart(position);
    right->SetSize(size_ - kept);
    size_ = kept;
    if (!listeners)
        return;
    for (INodeChangeListener* listener : *listeners)
        listener->OnNodeSplitted(this, this, right);
}

} // namespace qro_text
