#include "write/ctrl/layout/ForgetNodes.h"

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/table/TableLayoutUpdater.h"
#include "write/model/Story.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;

namespace {

// Whether the layout of a table stays, but for the rows that the range touches. Notes and text
// boxes don't tell which pages show which of their rows.
bool keepsOtherRows(WriteDocumentView& view, const qro_write::TableNode& table, int start,
                    int end) {
    TableLayout* layout = view.GetTableLayouts().Find(&table);
    return layout &&
           qro_text::NodeUtils::GetRootNode(table)->GetNodeType() == qro_text::NODE_BODY &&
           TableLayoutUpdater(*layout).NoteChange(start, end);
}

}  // namespace

void ForgetTables(PagedSession& session, const CompositeNode& root, int start, int end) {
    if (root.GetNodeType() == qro_text::NODE_PARAGRAPH)
        return;
    if (root.GetNodeType() == qro_text::NODE_TABLE) {
        const auto& table = static_cast<const qro_write::TableNode&>(root);
        WriteDocumentView& view = *session.GetDocumentView();
        // Rows that stay are drawn with the tab stops that they were laid out with.
        if (!keepsOtherRows(view, table, start, end)) {
            view.GetTableLayouts().Remove(&table);
            view.GetTabsCacheManager().RemoveTable(table);
        }
    }
    for (int index = root.SearchChildIndex(start - 1); index < root.GetChildCount(); ++index) {
        const qro_text::Node* child = root.GetChildNode(index);
        if (child->GetStart() > end)
            break;
        if (!child->IsLeaf())
            ForgetTables(session, static_cast<const CompositeNode&>(*child),
                         start - child->GetStart(), end - child->GetStart());
    }
}

void ForgetStory(PagedSession& session, int storyId) {
    HeaderFooterInstanceManager& instances = *session.GetHeaderFooterInstanceManager();
    instances.RemoveHeaderFooterStoryIdInfo(storyId);
    instances.RemoveHeaderFooterPageStatus(storyId);
    session.RemoveNumberingContext(storyId);
    if (const qro_write::Story* story = session.GetDocument()->GetStory(storyId))
        ForgetTables(session, *story->GetRootNode());
}

}  // namespace qro_write_ctrl
