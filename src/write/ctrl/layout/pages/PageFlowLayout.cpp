/*
 * Owns the pages of the body and the paragraphs kept from removed ones, and takes back the
 * completeness of the flow when pages go.
 */
#include "write/ctrl/layout/pages/PageFlowLayout.h"

#include "write/ctrl/layout/pages/KeptParagraphs.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/model/nodes/BodyNode.h"

namespace qro_write_ctrl {

PageFlowLayout::PageFlowLayout(qro_write::BodyNode& body)
    : CompositeLayout(1), body_(body), keptParagraphs_(std::make_unique<KeptParagraphs>()) {}

PageFlowLayout::~PageFlowLayout() = default;

qro_text::Node* PageFlowLayout::GetNode() const {
    return &body_;
}

void PageFlowLayout::RemoveChildren(int from) {
    keptParagraphs_->Clear();
    RemovePages(from);
}

// Paragraphs must be collected while their pages still exist.
void PageFlowLayout::RemoveChangedPages(int from) {
    for (int index = from; index >= 0 && index < GetChildCount(); ++index)
        keptParagraphs_->Collect(*GetPage(index));
    RemovePages(from);
}

// Removing from index 5 when there are 5 pages leaves complete_ as it was.
void PageFlowLayout::RemovePages(int from) {
    if (from < GetChildCount())
        complete_ = false;
    CompositeLayout::RemoveChildren(from);
}

PageLayout* PageFlowLayout::GetPage(int index) const {
    return static_cast<PageLayout*>(GetChild(index));
}

}  // namespace qro_write_ctrl
