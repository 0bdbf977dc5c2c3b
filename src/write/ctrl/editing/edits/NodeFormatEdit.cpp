#include "write/ctrl/editing/edits/NodeFormatEdit.h"

#include "text/nodes/Node.h"
#include "write/ctrl/editing/edits/NodeFormats.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// These hold other nodes, and are found by the whole range.
bool isComposite(int nodeType) {
    return nodeType >= qro_text::NODE_SECTION && nodeType <= qro_text::NODE_PARAGRAPH;
}

}  // namespace

NodeFormatEdit::NodeFormatEdit(WriteDocumentSession& session, const Range& range, int nodeType,
                               int oldFormat, int newFormat)
    : StoryEdit(session, range.storyId),
      range_(range),
      nodeType_(nodeType),
      oldFormat_(oldFormat),
      newFormat_(newFormat) {}

void NodeFormatEdit::SetFormat(int format) {
    const qro_write::Story* story = GetStory();
    if (!story)
        return;
    if (!isComposite(nodeType_))
        SetRunFormat(GetSession(), *story, range_.GetLow(), range_.GetHigh(), nodeType_, format);
    else if (qro_text::Node* node = qro_write_ctrl::GetNode(nodeType_, range_, *story))
        SetNodeFormat(GetSession(), *story, *node, format);
}

}  // namespace qro_write_ctrl
