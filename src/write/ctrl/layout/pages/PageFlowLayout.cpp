#include "write/ctrl/layout/pages/PageFlowLayout.h"

#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/model/nodes/BodyNode.h"

namespace qro_write_ctrl {

PageFlowLayout::PageFlowLayout(qro_write::BodyNode& body) : CompositeLayout(1), body_(body) {}

qro_text::Node* PageFlowLayout::GetNode() const {
    return &body_;
}

void PageFlowLayout::RemoveChildren(int from) {
    if (from < GetChildCount())
        complete_ = false;
    CompositeLayout::RemoveChildren(from);
}

PageLayout* PageFlowLayout::GetPage(int index) const {
    return static_cast<PageLayout*>(GetChild(index));
}

}  // namespace qro_write_ctrl
