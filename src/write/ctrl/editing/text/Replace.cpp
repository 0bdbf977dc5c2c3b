/*
 * Replaces the selected match and moves on to the next one, in a single EditScope. Run asks
 * FindContext whether the selection is one of its matches; if so, replaceMatch changes the text
 * and takes the match off the list, and if not, the search is only set to the selection. Either
 * way VisitNext then picks the match to select. The position and the count are read inside the
 * scope but reported after it has closed.
 */
#include "write/ctrl/editing/text/Replace.h"

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/CompositeNode.h"
#include "text/nodes/PlainText.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/text/MatchReplacement.h"
#include "write/ctrl/navigation/ComputedResults.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/FindContext.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;

namespace {

// The size is turned into an int so that the difference of two sizes can be negative, as when a
// shorter text comes in.
int getStorySize(WriteDocumentSession& session, int storyId) {
    return static_cast<int>(session.GetDocument()->GetStory(storyId)->GetRootNode()->GetSize());
}

// Replaces the current match, and makes the place between its neighbours current.
bool replaceMatch(EditScope& scope, FindContext& found, const std::u16string& text, int direction) {
    WriteDocumentSession& session = scope.GetSession();
    const Range match = *session.GetSelection().GetFocusRange();
    const int index = found.GetFindInfoItem().GetCurrentIndex();
    const int before = getStorySize(session, match.storyId);
    MatchReplacement replacement(scope, {match}, found.GetStartRange());
    if (!replacement.Replace(text))
        return false;
    // Measured on the story rather than worked out from the two texts, so that it holds whatever
    // Replace did. With "horse" for "cat" in plain text it is 2.
    const int delta = getStorySize(session, match.storyId) - before;
    found.RemoveFindRange(index, direction, session.GetSelection(), match.GetLow(), delta);
    FindInfoItem& rest = found.GetFindInfoItem();
    const int next = rest.GetStoryId() == match.storyId ? index : 0;
    // VisitNext in Run still takes a step from here. After match 2 is replaced going forward, the
    // old match 3 has index 2, so the current one becomes 1 and the step leads to 2. Going
    // backward it stays 2, and the step leads to 1.
    rest.SetCurrentIndex(direction == FindContext::BACKWARD ? next : next - 1);
    return true;
}

}  // namespace

bool Replace::Run(const ActionRequest& request, const std::u16string& text, int direction) {
    WriteDocumentSession& session = request.session;
    if (!findReplaceableMatches(session))
        return false;
    request.Notify(EventCode::REPLACE_RESULT, 0);
    // Looked up again, so that no pointer from before the notification is used after it.
    FindContext* found = findReplaceableMatches(session);
    if (!found)
        return false;
    int current = 0;
    int count = 0;
    {
        EditScope scope(session, GetId());
        WriteSelection& selection = session.GetSelection();
        const Range focus = *selection.GetFocusRange();
        found->SetReplacing(true);
        // There are three cases: a selection that is no match only sets the place of the search, a
        // match within a computed result is left as it is, and any other is replaced. Only a
        // failed replacement ends the action here.
        if (!found->CheckFocusedRange(focus))
            found->SetFindInfoItem(*session.GetDocument(), focus, direction);
        else if (!showsComputedResult(*session.GetDocument(), focus) &&
                 !replaceMatch(scope, *found, qro_text::unifyLineEnds(text), direction))
            return false;
        FindInfoItem& matches = found->GetFindInfoItem();
        matches.VisitNext(direction == FindContext::BACKWARD);
        current = matches.GetCurrentIndex();
        count = matches.GetCount();
        const Range* match = matches.GetCurrentRange();
        Range next = match ? *match : found->GetStartRange();
        // Without a further match the start of the search is selected, which may no longer fit the
        // story. The former focus, fitted in turn, takes its place then.
        if (!fitIntoStory(*session.GetDocument(), next)) {
            next = focus;
            fitIntoStory(*session.GetDocument(), next);
        }
        selectRange(selection, next);
        found->SetLastSelectedRange(next);
        scope.GetOptions().delayBackground = false;
        scope.Finish(request.listeners);
    }
    request.Notify(EventCode::REPLACE_RESULT_COUNT, current, count);
    return true;
}

}  // namespace qro_write_ctrl
