/*
 * Replaces the matches of the last search at once, within one EditScope, apart from those that
 * show a computed result. The ranges are copied out of FindContext and handed to MatchReplacement
 * together with a caret, which comes back with its place in the changed text. The search is then
 * reset to start from that caret, and listeners learn the outcome once the scope has closed.
 */
#include "write/ctrl/editing/text/ReplaceAll.h"

#include <vector>

#include "ctrl/actions/EventCodes.h"
#include "text/nodes/PlainText.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/text/MatchReplacement.h"
#include "write/ctrl/navigation/ComputedResults.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/story/FindContext.h"

namespace qro_write_ctrl {

using qro_ctrl::EventCode;

bool ReplaceAll::Run(const ActionRequest& request, const std::u16string& text) {
    WriteDocumentSession& session = request.session;
    FindContext* found = findReplaceableMatches(session);
    if (!found)
        return false;
    // Too much for the memory that every change has put aside, if the text is long.
    const size_t memory = static_cast<size_t>(found->GetTotal()) * text.size() * sizeof(char16_t);
    // For 1000 matches and a text of 50 units this asks for 1000 * 50 * 2 = 100000 bytes. An empty
    // text needs none, so the check is left out.
    if (memory > 0 && !request.HasMemory(memory))
        return false;
    request.Notify(EventCode::REPLACE_RESULT, 1);
    found = findReplaceableMatches(session);
    if (!found)
        return false;
    int total = 0;
    // Read before Reset, as it is reported at the very end.
    const int current = found->GetFindInfoItem().GetCurrentIndex();
    {
        EditScope scope(session, GetId());
        std::vector<Range> matches;
        for (const Range* match : found->GetAllFindRanges()) {
            if (!showsComputedResult(*session.GetDocument(), *match))
                matches.push_back(*match);
        }
        // Counts only what will be replaced, so it can be lower than the number of matches found.
        // It is read before the vector is moved away.
        total = static_cast<int>(matches.size());
        // The text may have been edited since the first search, which later ones go back to.
        Range caret = found->GetStartRange();
        if (!fitIntoStory(*session.GetDocument(), caret)) {
            caret = *session.GetSelection().GetFocusRange();
            fitIntoStory(*session.GetDocument(), caret);
        }
        MatchReplacement replacement(scope, std::move(matches), caret);
        if (!replacement.Replace(qro_text::unifyLineEnds(text)))
            return false;
        selectRange(session.GetSelection(), replacement.GetCaret());
        found->Reset(true);
        // Set after Reset, so that the new start stands whatever Reset clears.
        found->SetStartRange(replacement.GetCaret());
        scope.GetOptions().delayBackground = false;
        scope.Finish(request.listeners);
    }
    request.Notify(EventCode::SELECTION_CHANGED);
    request.Notify(EventCode::REPLACE_RESULT_COUNT, current, total);
    return true;
}

}  // namespace qro_write_ctrl
