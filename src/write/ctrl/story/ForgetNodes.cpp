/*
 * Drops what a session and its view remember about parts of a document. ForgetTables walks down a
 * node tree and removes the layout and the tab cache of the tables it meets in a range;
 * ForgetStory clears what is kept by story id and then sends the story's tree through the same
 * walk.
 */
#include "write/ctrl/story/ForgetNodes.h"

#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;

void ForgetTables(WriteDocumentSession& session, const CompositeNode& root, int start, int end) {
    // The walk ends at paragraphs and doesn't look inside them.
    if (root.GetNodeType() == qro_text::NODE_PARAGRAPH)
        return;
    if (root.GetNodeType() == qro_text::NODE_TABLE) {
        const auto& table = static_cast<const qro_write::TableNode&>(root);
        WriteDocumentView& view = *session.GetDocumentView();
        view.GetTableLayouts().Remove(&table);
        view.GetTabsCacheManager().RemoveTable(table);
    }
    for (int index = root.SearchChildIndex(start - 1); index < root.GetChildCount(); ++index) {
        const qro_text::Node* child = root.GetChildNode(index);
        if (child->GetStart() > end)
            break;
        // Positions count from the start of the parent, so the range is shifted on the way down:
        // 10 to 15 becomes 2 to 7 in a child that starts at 8.
        if (!child->IsLeaf())
            ForgetTables(session, static_cast<const CompositeNode&>(*child),
                         start - child->GetStart(), end - child->GetStart());
    }
}

void ForgetStory(WriteDocumentSession& session, int storyId) {
    HeaderFooterInstanceManager& instances = *session.GetHeaderFooterInstanceManager();
    instances.RemoveHeaderFooterStoryIdInfo(storyId);
    instances.RemoveHeaderFooterPageStatus(storyId);
    session.RemoveNumberingContext(storyId);
    if (const qro_write::Story* story = session.GetDocument()->GetStory(storyId))
        ForgetTables(session, *story->GetRootNode());
}

}  // namespace qro_write_ctrl
