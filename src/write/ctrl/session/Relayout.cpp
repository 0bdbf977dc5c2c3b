#include "write/ctrl/session/Relayout.h"

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/FooterNode.h"
#include "write/model/nodes/HeaderNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

namespace {

using qro_write::SectionProperties;

// Adds a story with one empty paragraph that stands in for a header or footer, and answers its id.
template <typename RootNode>
int addDummyStory(qro_write::Document& document, int type) {
    auto* story = new qro_write::Story(document.IncreaseLastStoryId(), type);
    document.AddStory(story);
    auto* root = static_cast<RootNode*>(story->GetRootNode());
    root->SetDummy(true);
    root->AppendChildNode(qro_text::NodeUtils::CreateParagraphNode(true, -1, -1));
    return story->GetId();
}

SectionProperties* getFirstSectionProperties(qro_write::Document& document) {
    qro_text::CompositeNode* body = document.GetMainStory()->GetRootNode();
    if (body->GetChildCount() == 0 ||
        body->GetChildNode(0)->GetNodeType() != qro_text::NODE_SECTION)
        return nullptr;
    auto* section = static_cast<qro_write::SectionNode*>(body->GetChildNode(0));
    if (!section->GetSectionProperties())
        section->SetSectionProperties(new SectionProperties);
    return section->GetSectionProperties();
}

}  // namespace

void CheckBackgroundLayouting(WriteDocumentSession* session) {
    session->GetLayoutThread().Stop();
    session->GetDrawingCacheRequester().Stop();
    session->WaitForWorkers(WriteDocumentSession::EXPORT);
}

CrossTableLayoutRef* GetCrossTableLayoutRef(const qro_ctrl::CompositeLayout& layout, bool first,
                                            bool acceptEnded) {
    using qro_ctrl::LayoutType;
    const qro_ctrl::CompositeLayout* container = &layout;
    qro_ctrl::AbstractLayout* child = nullptr;
    for (;;) {
        child = container->GetChild(first ? 0 : container->GetChildCount() - 1);
        if (!child)
            return nullptr;
        const int type = container->GetType();
        if (type != LayoutType::PAGE && type != LayoutType::SECTION)
            break;
        container = static_cast<qro_ctrl::CompositeLayout*>(child);
    }
    if (container->GetType() != LayoutType::COLUMN ||
        child->GetType() != LayoutType::CROSS_TABLE_REF)
        return nullptr;
    auto* table = static_cast<CrossTableLayoutRef*>(child);
    return acceptEnded || !table->IsComplete() ? table : nullptr;
}

void addDummyHeaderFooterIfNeeded(WriteDocumentSession& session) {
    if (session.IsStopRequested())
        return;
    qro_write::Document& document = *session.GetDocument();
    const int header = addDummyStory<qro_write::HeaderNode>(document, qro_text::NODE_HEADER);
    const int footer = addDummyStory<qro_write::FooterNode>(document, qro_text::NODE_FOOTER);
    SectionProperties* section = getFirstSectionProperties(document);
    if (!section)
        return;

    if (section->GetDefaultHeader() < 0)
        section->SetDefaultHeader(header);
    if (section->GetDefaultFooter() < 0)
        section->SetDefaultFooter(footer);
    if (document.GetDocProperties().GetEvenAndOddHeaders()) {
        if (section->GetEvenHeader() < 0)
            section->SetEvenHeader(header);
        if (section->GetEvenFooter() < 0)
            section->SetEvenFooter(footer);
    }
    if (section->GetTitlePage()) {
        if (section->GetFirstHeader() < 0)
            section->SetFirstHeader(header);
        if (section->GetFirstFooter() < 0)
            section->SetFirstFooter(footer);
    }
}

}  // namespace qro_write_ctrl
