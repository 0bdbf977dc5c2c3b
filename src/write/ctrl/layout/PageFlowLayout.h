/*
 * Ties the stack of pages to the body node it shows and keeps a flag that tells whether the layout
 * is out of date.
 */
#pragma once

#include "ctrl/CompositeLayout.h"
#include "write/model/BodyNode.h"

namespace qro_write_ctrl {

// The pages of a document, below each other.
class PageFlowLayout : public qro_ctrl::CompositeLayout {
public:
    // The space around each page, in twips.
    static constexpr float PADDING_SIZE = 100;
    // Both sides together; has to change along with PADDING_SIZE.
    static constexpr float PADDING_SIZE_X2 = 200;

    explicit PageFlowLayout(qro_write::BodyNode& body) : CompositeLayout(1), body_(body) {}

    // The copy refers to the same body and takes over the invalid flag; the caller owns it.
    PageFlowLayout* Clone() const override { return new PageFlowLayout(*this); }

    unsigned char GetType() const override { return qro_ctrl::LayoutType::PAGE_FLOW; }
    const char* GetName() const override { return "PageFlowLayout"; }
    qro_text::Node* GetNode() const override { return &body_; }

    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }

protected:
    PageFlowLayout(const PageFlowLayout&) = default;

private:
    // Not owned, so the body has to outlive this layout and its clones.
    qro_write::BodyNode& body_;
    bool invalid_ = false;
};

}  // namespace qro_write_ctrl
