#pragma once

#include <algorithm>

#include "write/ctrl/WriteDocumentSession.h"
#include "write/ctrl/layout/PageFlowLayout.h"
#include "write/model/BodyNode.h"
#include "write/model/Story.h"

// Pages without content, for tests that only care where pages lie.
namespace test_pages {

class Page : public qro_ctrl::AbstractLayout {
public:
    Page(float y, float width, float height) { SetBounds({100, y, width, height}); }

    Page* Clone() const override { return new Page(GetY(), GetWidth(), GetHeight()); }
    int GetPos() const override { return 0; }
    int GetSize() const override { return 0; }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::PAGE; }
    const char* GetName() const override { return "Page"; }
};

// Adds a page below the last one, as layout does.
inline void addPage(qro_write_ctrl::WriteDocumentSession& session, float width, float height) {
    using qro_write_ctrl::PageFlowLayout;
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    qro_write_ctrl::WriteDocumentView& view = *session.GetDocumentView();
    if (!view.GetPageFlowLayout()) {
        qro_text::CompositeNode* body = session.GetDocument()->GetMainStory()->GetRootNode();
        view.SetPageFlowLayout(new PageFlowLayout(static_cast<qro_write::BodyNode&>(*body)));
    }
    PageFlowLayout& flow = *view.GetPageFlowLayout();
    const float y = flow.GetHeight() + PageFlowLayout::PADDING_SIZE;
    flow.AddChild(new Page(y, width, height));
    flow.SetWidth(std::max(flow.GetWidth(), width + PageFlowLayout::PADDING_SIZE_X2));
    flow.SetHeight(y + height + PageFlowLayout::PADDING_SIZE);
}

}  // namespace test_pages
