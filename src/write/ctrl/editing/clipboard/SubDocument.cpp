#include "write/ctrl/editing/clipboard/SubDocument.h"

#include <mutex>

#include "write/ctrl/editing/clipboard/AnchorPaste.h"
#include "write/ctrl/editing/clipboard/NoteMarks.h"
#include "write/ctrl/editing/clipboard/SelectionCopy.h"
#include "write/ctrl/editing/clipboard/StyleFlattening.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;

namespace {

constexpr int NO_ID = -1;

void fillBody(CompositeNode& body, const CompositeNode& content) {
    constexpr int BLOCK_CAPACITY = 1024;
    const std::unique_ptr<CompositeNode> copy(static_cast<CompositeNode*>(content.Clone()));
    if (copy->GetNodeType() == qro_text::NODE_BODY) {
        moveChildren(*copy, body);
        return;
    }
    const qro_write::SectionProperties page;
    auto section = std::make_unique<qro_write::SectionNode>(&page, BLOCK_CAPACITY, 0);
    moveChildren(*copy, *section);
    body.AppendChildNode(section.release());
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
    AnchorPaste(*session, clip, body, 0).Paste();
    settleMarks(*session, clip, body, 0, nullptr);
    session->LoadNumbering();
    return session;
}

std::unique_ptr<ClipContents> makeClipContents(qro_write::Document& document,
                                               const qro_write::Document& target) {
    convertStyleToFormat(document, target);
    const qro_write::Story& body = *document.GetMainStory();
    return copyText(document, body, 0, static_cast<int>(body.GetRootNode()->GetSize()));
}

}  // namespace qro_write_ctrl
