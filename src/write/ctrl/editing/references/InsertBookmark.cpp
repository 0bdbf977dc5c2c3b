/*
 * Gives a name to the focus range in its own story, holding both ends before the mark that closes
 * the story. It fails only without a story or a name.
 */
#include "write/ctrl/editing/references/InsertBookmark.h"

#include <algorithm>

#include "write/ctrl/editing/references/Bookmarks.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

bool InsertBookmark::Edit(EditScope& scope, const std::u16string& name) {
    scope.GetOptions().keepsPages = true;
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    const Range& focus = *session.GetSelection().GetFocusRange();
    const qro_write::Story* story = document.GetStory(focus.storyId);
    if (!story || name.empty())
        return false;
    // The mark that ends the story stays outside.
    const int last = static_cast<int>(story->GetRootNode()->GetSize()) - 1;
    // With ten positions in the story `last` is 9, so a selection from 4 to 10 is kept as 4 to 9.
    // A bare caret gives two equal ends.
    insertBookmark(session,
                   {story->GetId(), -1, -1, std::min(focus.GetLow(), last),
                    std::min(focus.GetHigh(), last), name},
                   &scope.GetEdit());
    return true;
}

}  // namespace qro_write_ctrl
