/*
 * Works out the results of fields, both for those that stand in a stretch of a story and for one
 * that is just being inserted. The pages are laid out before each update, since results can depend
 * on them. An update can change the length of the story, so places behind it are remembered by
 * their distance from the end of the story.
 */
#include "write/ctrl/editing/references/FieldUpdate.h"

#include <algorithm>

#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldUpdater.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/session/AllPages.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

namespace {

// A field counts even when it only partly lies in the stretch.
bool holdsPageReference(const qro_write::Story& story, const TextStretch& stretch) {
    const auto fields =
        story.GetFieldManager().FindIntersectedFields(stretch.start, stretch.end - stretch.start);
    return fields && std::any_of(fields->begin(), fields->end(), [](const qro_write::Field* field) {
               return field->GetType() == FieldType::PAGEREF;
           });
}

}  // namespace

std::optional<TextStretch> updateFields(EditScope& scope, int storyId, TextStretch stretch,
                                        bool onlyPageReferences) {
    WriteDocumentSession& session = scope.GetSession();
    FieldContext context(session, storyId);
    const qro_write::Story* story = context.GetStory();
    if (!story)
        return std::nullopt;
    context.edit = &scope.GetEdit();
    if (story->GetType() != qro_text::NODE_BODY)
        context.SetPageNumber(session.GetSelection().GetAdjacentPageIndex());
    const auto getSize = [story] { return static_cast<int>(story->GetRootNode()->GetSize()); };

    std::optional<TextStretch> updated;
    // New results may move the text that page references point to.
    for (const bool onlyPages : {onlyPageReferences, true}) {
        FieldUpdater updater(*session.GetDocument());
        updater.ResolveFields(storyId, stretch.start, stretch.end - stretch.start);
        if (updater.GetResolvedBegin() < 0)
            break;
        layOutAllPages(session);
        // With 100 nodes and the fields ending at 40, 60 stand behind. If the results grow by 5
        // nodes, the fields end at 105 - 60 = 45.
        const int behind = getSize() - updater.GetResolvedEnd();
        context.onlyPageReferences = onlyPages;
        if (!updater.Update(context))
            break;
        // The next round looks at the stretch as it stands now. If that round can't update, the
        // answer of this one remains.
        stretch = {updater.GetResolvedBegin(), getSize() - behind};
        updated = stretch;
        if (onlyPages || !holdsPageReference(*story, stretch))
            break;
    }
    return updated;
}

bool insertUpdatedField(EditScope& scope, const NewField& field) {
    WriteDocumentSession& session = scope.GetSession();
    if (session.GetSelection().GetType() != WriteSelection::TEXT || !insertField(scope, field))
        return false;
    // The caret stands behind the new field.
    const Range caret = *session.GetSelection().GetFocusRange();
    const qro_write::Story& story = *session.GetDocument()->GetStory(caret.storyId);
    const auto getSize = [&story] { return static_cast<int>(story.GetRootNode()->GetSize()); };
    const int behind = getSize() - caret.start;
    layOutAllPages(session);
    FieldContext context(session, caret.storyId);
    context.edit = &scope.GetEdit();
    FieldUpdater updater(*session.GetDocument());
    // The node before the caret is the last one of the new field, so the innermost field there is
    // the new one, even inside another field.
    updater.RegisterField(story.GetFieldManager().FindInnerField(caret.start - 1));
    updater.Update(context);
    // The result may have another length now, so the caret is counted from the end again. The
    // field stays, and the answer is true, whatever the update came to.
    session.GetSelection().SetCaret(caret.storyId, getSize() - behind);
    return true;
}

}  // namespace qro_write_ctrl
