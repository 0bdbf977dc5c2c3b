#pragma once

#include "ctrl/layout/CompositeLayout.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

class M2VParam;
class PageLayout;

// The pages of a document, below each other.
class PageFlowLayout final : public qro_ctrl::CompositeLayout {
public:
    // Around the pages, and half the gap between them.
    static constexpr float PADDING_SIZE = 100;
    static constexpr float PADDING_SIZE_X2 = 200;

    explicit PageFlowLayout(qro_write::BodyNode& body);

    PageFlowLayout* Clone() const override { return nullptr; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::PAGE_FLOW; }
    const char* GetName() const override { return "PageFlowLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }

    // The whole document: it may show any position.
    using CompositeLayout::Contains;
    bool Contains(qro_ctrl::M2VParam& /*param*/) override { return true; }
    // Asks the pages from the first one on.
    void ModelToView(qro_ctrl::M2VParam& param) override;
    // Asks the nearest page that shows the position, from a page on or back from it.
    void ModelToView(M2VParam& query, int startPage, bool forward);
    // That page; 0 when there is none.
    int GetPageIndexContains(M2VParam& query, int startPage, bool forward);

    // Null for an index without a page.
    PageLayout* GetPage(int index) const;

private:
    // -1 when no page shows the position.
    int FindPage(M2VParam& query, int startPage, bool forward) const;

    qro_write::BodyNode& body_;
    bool invalid_ = false;
};

}  // namespace qro_write_ctrl
