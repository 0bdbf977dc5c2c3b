#include "write/ctrl/editing/edits/InsertionPoint.h"

#include "write/ctrl/numbering/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

InsertionPoint::InsertionPoint(const qro_write::Document& document, const qro_write::Story& story,
                               int offset)
    : offset_(offset),
      annotations_(document, story, offset, offset),
      seam_(*story.GetRootNode(), offset, offset) {}

void InsertionPoint::Restore(WriteDocumentSession& session, const qro_write::Story& story) const {
    const qro_write::Document& document = *session.GetDocument();
    qro_text::NodeChangeListeners listeners;
    MakeNodeChangeListener(document, story, listeners);
    seam_.Restore(*story.GetRootNode(), &listeners);
    annotations_.Restore(document, story);
    ParagraphNumberingHandler(session).Register(story.GetId(), offset_, offset_);
}

}  // namespace qro_write_ctrl
