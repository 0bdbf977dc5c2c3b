/*
 * Writes format indices into the nodes of a story and tells the session's layout changes which
 * text they touch. A single node is changed in place. For a stretch of text, the runs are first
 * cut at both ends so that none reaches beyond it, and equal neighbours are joined afterwards. The
 * old formats are overwritten, so a caller that records them must read them first.
 */
#include "write/ctrl/editing/edits/NodeFormats.h"

#include <set>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/RunNodeTracer.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::NodeUtils;
using qro_text::ParagraphNode;

namespace {

// The offset counts from the start of the story, the split from the start of the paragraph.
void splitRun(const qro_write::Story& story, int offset, qro_text::NodeChangeListeners& listeners) {
    if (ParagraphNode* paragraph = GetParagraphNode(story, offset))
        paragraph->SplitChildAt(offset - NodeUtils::GetAbsStart(*paragraph), &listeners);
}

void mergeRuns(ParagraphNode& paragraph, qro_text::NodeChangeListeners& listeners) {
    // After a join the index stays, since the merged run may equal the next one too: three equal
    // runs become one at index 0.
    for (int index = 0; index + 1 < paragraph.GetChildCount();) {
        if (paragraph.GetChildNode(index)->CanJoin(paragraph.GetChildNode(index + 1)))
            paragraph.ConfirmTextRunJoin(index, &listeners);
        else
            ++index;
    }
}

}  // namespace

void SetNodeFormat(WriteDocumentSession& session, const qro_write::Story& story, Node& node,
                   int format) {
    node.SetFormatIndex(format);
    const int start = NodeUtils::GetAbsStart(node);
    const int end = start + static_cast<int>(node.GetSize());
    if (!node.IsLeaf())
        ParagraphNumberingHandler(session).Register(story.GetId(), start, end - 1);
    session.GetLayoutChanges().Add(story.GetId(), start, end);
}

void SetRunFormat(WriteDocumentSession& session, const qro_write::Story& story, int start, int end,
                  int nodeType, int format) {
    if (end <= start)
        return;
    qro_text::NodeChangeListeners listeners;
    MakeNodeChangeListener(*session.GetDocument(), story, listeners);
    splitRun(story, start, listeners);
    splitRun(story, end, listeners);
    // Joining waits until the tracer is done, because it changes the children the tracer walks
    // over.
    std::set<ParagraphNode*> paragraphs;
    qro_text::RunNodeTracer tracer(*story.GetRootNode(), start, end);
    while (tracer.MoveNext()) {
        Node* run = tracer.GetNode();
        if (run->GetParent()->GetNodeType() != qro_text::NODE_PARAGRAPH)
            continue;
        if (nodeType == qro_text::NODE_NONE || run->GetNodeType() == nodeType)
            run->SetFormatIndex(format);
        // Runs of another type count as well, as the cuts may have split one of them.
        paragraphs.insert(static_cast<ParagraphNode*>(run->GetParent()));
    }
    for (ParagraphNode* paragraph : paragraphs)
        mergeRuns(*paragraph, listeners);
    session.GetLayoutChanges().Add(story.GetId(), start, end);
}

}  // namespace qro_write_ctrl
