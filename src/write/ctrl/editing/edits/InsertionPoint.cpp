#include "write/ctrl/editing/edits/InsertionPoint.h"

#include <utility>

#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

InsertionPoint::InsertionPoint(const qro_write::Document& document, const qro_write::Story& story,
                               int offset, int end)
    : offset_(offset) {
    Surroundings surroundings{AnnotationPlaces(document, story, offset, end),
                              NodeSeam(*story.GetRootNode(), offset, offset)};
    if (!surroundings.annotations.IsEmpty() || !surroundings.seam.IsEmpty())
        surroundings_ = std::make_unique<const Surroundings>(std::move(surroundings));
}

const AnnotationPlaces& InsertionPoint::GetAnnotations() const {
    static const AnnotationPlaces NONE;
    return surroundings_ ? surroundings_->annotations : NONE;
}

void InsertionPoint::Restore(WriteDocumentSession& session, const qro_write::Story& story) const {
    const qro_write::Document& document = *session.GetDocument();
    if (surroundings_) {
        qro_text::NodeChangeListeners listeners;
        MakeNodeChangeListener(document, story, listeners);
        surroundings_->seam.Restore(*story.GetRootNode(), &listeners);
        surroundings_->annotations.Restore(document, story);
    }
    ParagraphNumberingHandler(session).Register(story.GetId(), offset_, offset_);
}

}  // namespace qro_write_ctrl
