/*
 * Turns the one hyperlink at the focus into plain text, and keeps the caret or selection on the
 * same characters. The edges of the link are noted first, and removeHyperlink then reports where
 * its text ends, from which the new positions are worked out.
 */
#include "write/ctrl/editing/references/DeleteHyperlink.h"

#include <algorithm>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/references/Hyperlinks.h"
#include "write/ctrl/queries/HyperlinkQueries.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

bool DeleteHyperlink::CanEdit(const WriteDocumentSession& session) {
    return session.GetSelection().GetAllRanges().size() <= 1;
}

bool DeleteHyperlink::Edit(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Story* story = getFocusStory(session);
    if (!story)
        return false;
    const Range focus = *session.GetSelection().GetFocusRange();
    const auto links = findHyperlinks(*story, focus);
    // With no link or several, nothing is changed, yet the answer is true.
    if (links.size() != 1)
        return true;
    const int begin = links.front()->GetBeginPos();
    const int end = links.front()->GetEndPos();
    int textEnd = 0;
    if (!removeHyperlink(session, story->GetId(), begin, &scope.GetEdit(), textEnd))
        return false;
    // The caret, or what is selected, stays with its text.
    const auto follow = [=](int position) {
        // Say a link from 10 to 30 leaves its text ending at 20. Position 35 becomes 24, and 25
        // becomes 15, counted back from the end of the text. Position 12, in front of the visible
        // text, would give 2 and is held at 10.
        if (position > end)
            return textEnd + position - end - 1;
        return position <= begin ? position : std::max(textEnd - (end - position), begin);
    };
    WriteSelection& selection = session.GetSelection();
    // A selection that reaches past the link shrinks to a caret at its lower edge; others keep
    // both edges and their direction.
    if (!focus.IsEmpty() && end < focus.GetHigh())
        selection.SetCaret(focus.storyId, follow(focus.GetLow()));
    else
        selection.SetFocusEdges(follow(focus.start), follow(focus.end));
    scope.GetOptions().moveCaret = false;
    scope.NotifyLater(qro_ctrl::EventCode::HYPERLINK_REMOVED);
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl
