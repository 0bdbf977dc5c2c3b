/*
 * Builds a flow of empty pages by hand, so that a test decides the size of each page itself. A
 * call holds the layout tree's lock for its whole length, makes the flow if the view has none yet,
 * and then stacks one page below the height reached so far.
 */
#pragma once

#include <algorithm>

#include "support/TestReaders.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/nodes/BodyNode.h"

// Pages without content, for tests that only care where pages lie.
namespace test_pages {

// Adds a page below the last one, as layout does.
inline void addPage(qro_write_ctrl::WriteDocumentSession& session, float width, float height) {
    using qro_write_ctrl::PageFlowLayout;
    test_support::StartTestReaders();
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    qro_write_ctrl::WriteDocumentView& view = *session.GetDocumentView();
    auto& body =
        static_cast<qro_write::BodyNode&>(*session.GetDocument()->GetMainStory()->GetRootNode());
    if (!view.GetPageFlowLayout())
        view.SetPageFlowLayout(new PageFlowLayout(body));
    PageFlowLayout& flow = *view.GetPageFlowLayout();
    // After a call the flow ends one padding below its last page, so the next page starts two
    // paddings below that one.
    const float y = flow.GetHeight() + PageFlowLayout::PADDING_SIZE;
    auto* page = new qro_write_ctrl::PageLayout(body, false, false, false);
    page->SetBounds({100, y, width, height});
    flow.AddChild(page);
    flow.SetWidth(std::max(flow.GetWidth(), width + PageFlowLayout::PADDING_SIZE_X2));
    flow.SetHeight(y + height + PageFlowLayout::PADDING_SIZE);
}

}  // namespace test_pages
