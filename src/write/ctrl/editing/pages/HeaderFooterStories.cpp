/*
 * Makes the stories for headers and footers, and moves the caret into them. The document takes
 * over the new story, and the story's root takes over the paragraph, while the edit records the
 * story only by its id.
 */
#include "write/ctrl/editing/pages/HeaderFooterStories.h"

#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/AddStoryEdit.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

int addHeaderFooter(EditScope& scope, int type,
                    std::unique_ptr<qro_text::ParagraphNode> paragraph) {
    return addHeaderFooter(scope.GetSession(), type, std::move(paragraph), &scope.GetEdit());
}

int addHeaderFooter(WriteDocumentSession& session, int type,
                    std::unique_ptr<qro_text::ParagraphNode> paragraph,
                    qro_ctrl::CompoundEdit* edit) {
    qro_write::Document& document = *session.GetDocument();
    auto story = std::make_unique<qro_write::Story>(document.IncreaseLastStoryId(), type);
    const int id = story->GetId();
    story->GetRootNode()->AppendChildNode(paragraph.release());
    document.AddStory(story.release());
    if (edit)
        edit->AddEdit(new AddStoryEdit(session, id));
    return id;
}

void enterHeaderFooter(WriteDocumentSession& session, int storyId, int position) {
    WriteSelection& selection = session.GetSelection();
    // Going from one header to another must not overwrite the saved selection, which is the one
    // from the text. It has to be saved before the ranges are cleared, or there would be nothing
    // to go back to.
    if (!IsInHeaderFooter(session))
        session.GetSavedSelection() = selection;
    selection.ClearAllRanges();
    selection.ClearSelectionArea();
    selection.SetType(WriteSelection::TEXT);
    selection.SetHeaderFooterEditing(true);
    selection.AddRange(
        new Range(storyId, position, position, Range::FORWARD, Range::FORWARD, -1, -1), true);
}

}  // namespace qro_write_ctrl
