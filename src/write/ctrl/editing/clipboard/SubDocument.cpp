#include "write/ctrl/editing/clipboard/SubDocument.h"

#include <mutex>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/clipboard/AnchorPaste.h"
#include "write/ctrl/editing/clipboard/CopiedSections.h"
#include "write/ctrl/editing/clipboard/NoteMarks.h"
#include "write/ctrl/editing/clipboard/SelectionCopy.h"
#include "write/ctrl/editing/clipboard/StyleFlattening.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/KeptRange.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;

namespace {

constexpr int NO_ID = -1;

void fillBody(CompositeNode& body, const CompositeNode& content) {
    constexpr int BLOCK_CAPACITY = 1024;
    const std::unique_ptr<CompositeNode> copy(static_cast<CompositeNode*>(content.Clone()));
    if (copy->GetNodeType() == qro_text::NODE_BODY) {
        moveChildren(*copy, body);
        return;
    }
    const qro_write::SectionProperties page = getNoPages();
    auto section = std::make_unique<qro_write::SectionNode>(&page, BLOCK_CAPACITY, 0);
    moveChildren(*copy, *section);
    body.AppendChildNode(section.release());
}

bool endsWithMark(const CompositeNode& paragraph) {
    const int count = paragraph.GetChildCount();
    const int type =
        count > 0 ? paragraph.GetChildNode(count - 1)->GetNodeType() : qro_text::NODE_NONE;
    return type == qro_text::NODE_PARAGRAPH_BREAK || type == qro_text::NODE_SECTION_BREAK;
}

}  // namespace

std::unique_ptr<WriteDocumentSession> makeSubDocument(WriteDocumentSession& source,
                                                      const ClipContents& clip) {
    // Another thread may be zooming.
    std::unique_lock lock(source.GetLayoutTreeMutex());
    auto session = std::make_unique<WriteDocumentSession>(
        NO_ID, "", new qro_write::Document(*source.GetDocument(), false, false),
        source.GetNativeInterface());
    lock.unlock();
    session->SetStoragePath(source.GetStoragePath());
    qro_write::Story& body = *session->GetDocument()->GetMainStory();
    fillBody(*body.GetRootNode(), *clip.GetContent());
    if (clip.HoldsSeveralSections() && !clip.BeginsWithSection())
        markFirstPart(*body.GetRootNode());
    addCopiedHeaders(*session, clip);
    AnchorPaste(*session, clip, body, 0).Paste();
    settleMarks(*session, clip, body, 0, nullptr);
    for (const auto& [id, story] : session->GetDocument()->GetStories())
        qro_write::removeBindings(*story);
    session->LoadNumbering();
    return session;
}

void closeLastParagraph(qro_write::Document& document) {
    CompositeNode& body = *document.GetMainStory()->GetRootNode();
    auto* holder = static_cast<CompositeNode*>(body.GetChildNode(body.GetChildCount() - 1));
    if (qro_write::NodeUtils::IsSectionComplete(*holder)) {
        holder = static_cast<CompositeNode*>(holder->Create());
        body.AppendChildNode(holder);
    }
    CompositeNode& section = *holder;
    Node* last =
        section.GetChildCount() > 0 ? section.GetChildNode(section.GetChildCount() - 1) : nullptr;
    auto* paragraph = last && last->GetNodeType() == qro_text::NODE_PARAGRAPH
                          ? static_cast<qro_text::ParagraphNode*>(last)
                          : nullptr;
    if (paragraph && !endsWithMark(*paragraph))
        qro_text::NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, -1);
    else
        section.AppendChildNode(qro_text::NodeUtils::CreateParagraphNode(true, -1, -1));
}

std::unique_ptr<ClipContents> makeClipContents(qro_write::Document& document,
                                               const qro_write::Document& target, bool isClosed) {
    convertStyleToFormat(document, target);
    const qro_write::Story& body = *document.GetMainStory();
    const int size = static_cast<int>(body.GetRootNode()->GetSize()) - (isClosed ? 1 : 0);
    auto clip = copyText(document, body, 0, size);
    if (!clip)
        return nullptr;
    clip->SetFromElsewhere(true);
    findFirstPart(*clip);
    if (target.GetDocProperties().GetEvenAndOddHeaders() &&
        !document.GetDocProperties().GetEvenAndOddHeaders())
        showHeadersOnEvenPages(*clip);
    return clip;
}

}  // namespace qro_write_ctrl
