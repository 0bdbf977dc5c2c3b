/*
 * Turns a request for a link into changes of the story and then places the caret. A new link is
 * either wrapped around the selected text, or gets its own text, which replaces plain words in
 * place and anything else after a removal. A change rebuilds the one selected link. Fields are
 * looked up again by position after a change, because the old field object may be gone by then.
 */
#include "write/ctrl/editing/references/HyperlinkPlacement.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/InsertedLook.h"
#include "write/ctrl/editing/references/FieldInsertion.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/fields/FieldNodes.h"
#include "write/ctrl/queries/HyperlinkQueries.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

namespace {

int getSize(const qro_write::Story& story) {
    return static_cast<int>(story.GetRootNode()->GetSize());
}

void putCaret(EditScope& scope, const qro_write::Story& story, int position) {
    // The caret can't go past the last node: in a story of 50 nodes, 50 becomes 49.
    scope.GetSession().GetSelection().SetCaret(story.GetId(),
                                               std::min(position, getSize(story) - 1));
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
}

}  // namespace

bool placeHyperlink(EditScope& scope, const HyperlinkRequest& request) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Story* story = getFocusStory(session);
    if (!story || request.target.IsEmpty())
        return false;
    const Range focus = *session.GetSelection().GetFocusRange();
    // The marks and the instruction lengthen the story, but not what follows the link. With 50
    // nodes and the link ending at 20, 30 stand behind; 15 more nodes put the caret at 65 - 30 =
    // 35.
    const int behind = getSize(*story) - getHyperlinkEnd(*story->GetRootNode(), focus);
    if (request.keepText && !focus.IsEmpty()) {
        if (!insertHyperlinkFieldAtSelection(session, focus, request.target, &scope.GetEdit()))
            return false;
        putCaret(scope, *story, getSize(*story) - behind);
        return true;
    }
    // A link that shows nothing could never be found again.
    const std::u16string& text = request.text.empty() ? request.target.GetName() : request.text;
    Range words = focus;
    words.start = focus.GetLow();
    words.end = getHyperlinkEnd(*story->GetRootNode(), focus);
    // The range may grow here, so this comes before the question whether it holds only words.
    if (!words.IsEmpty())
        keepCharactersWhole(words, *session.GetDocument());
    if (hasOnlyWords(*story, words)) {
        if (!replaceLinkedWords(session, words, text, &scope.GetEdit()) ||
            !insertHyperlinkFieldAtSelection(session, words, request.target, &scope.GetEdit()))
            return false;
        // The words cut no field, so the link begins right at their start, and the caret goes one
        // behind its end mark.
        putCaret(scope, *story, findFieldAt(*story, words.start)->GetEndPos() + 1);
        return true;
    }
    const int start = removeSelectedText(scope, *story);
    // A start of -1 stops here, before a look is sought at that place.
    if (start < 0 ||
        !insertHyperlinkField(session, story->GetId(), start, request.target, text,
                              findInsertedLook(session, *story, start), &scope.GetEdit()))
        return false;
    putCaret(scope, *story, findFieldAt(*story, start)->GetEndPos() + 1);
    return true;
}

bool changeSelectedHyperlink(EditScope& scope, const HyperlinkRequest& request) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Story* story = getFocusStory(session);
    if (!story || request.target.IsEmpty())
        return false;
    const auto links = findHyperlinks(*story, *session.GetSelection().GetFocusRange());
    // There is nothing to change then, which is no failure.
    if (links.size() != 1)
        return true;
    // All that is needed of the old link is read before the update, which takes its field apart.
    const int begin = links.front()->GetBeginPos();
    const int low = session.GetSelection().GetFocusRange()->GetLow();
    const bool isInText = low > links.front()->GetSeparatorPos();
    // A caret in the shown text moves with the length of the instruction. With 80 nodes and the
    // caret at 40, an instruction longer by 6 puts it at 86 - 40 = 46. Elsewhere it keeps its
    // position.
    const int behind = getSize(*story) - low;
    // An empty text tells the update to leave the shown words alone.
    const std::u16string text = request.keepText ? std::u16string() : request.text;
    if (!updateHyperlinkField(session, story->GetId(), *links.front(), request.target, text,
                              &scope.GetEdit()))
        return false;
    // The caret stays at its character, or stands at the end of a new text.
    if (!text.empty())
        putCaret(scope, *story, findFieldAt(*story, begin)->GetEndPos());
    else
        putCaret(scope, *story, isInText ? getSize(*story) - behind : low);
    return true;
}

}  // namespace qro_write_ctrl
