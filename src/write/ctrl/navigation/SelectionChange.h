#pragma once

#include "base/NonCopyable.h"
#include "common/graphics/Point.h"
#include "write/ctrl/actions/DocumentAction.h"

namespace qro_write_ctrl {

// What the actions that select have in common. Whoever changes a selection holds the layout-tree
// mutex, and tells the host after it.

// Selects nothing.
void clearSelection(WriteSelection& selection);
// A word that the keyboard still composes isn't selected: puts the caret behind it. False without
// one.
bool leaveComposedWord(WriteSelection& selection);
// Selects this range and nothing else.
void selectRange(WriteSelection& selection, const Range& range,
                 WriteSelection::Type type = WriteSelection::TEXT);

// Puts the caret at the start of the body when nothing is selected, for commands that need a place
// to begin at. Answers whether it did.
bool startAtBody(WriteDocumentSession& session);

// The page that shows a position, for headers and footers from the one with the selection on; 0
// when none does.
int GetPageLayoutIndex(WriteDocumentSession& session, int storyId, int position);
// Puts a caret behind the last character of its story before it: a text always ends with a mark.
void keepCaretInStory(const qro_write::Document& document, Range& range);
// Brings a range that was kept while the text changed back into it. False when its story has gone.
bool fitIntoStory(const qro_write::Document& document, Range& range);
// Whether the selection is a caret.
bool isCaret(const WriteSelection& selection);

// Moves a caret on that has come to where typed text would be lost or not be seen: into what a
// field hides, or a page number in the shown copy of a header or footer.
void passClosedPlace(WriteDocumentSession& session, bool isBackward);

// The place in the page flow, in twips, that the view shows at one of its pixels.
qro_graphics::Point toPageFlow(const WriteDocumentView& view, float x, float y);

// Ends typing, and learns the formats at the new selection.
void endTyping(WriteDocumentSession& session);
// The same, and tells the host.
void finishSelecting(const ActionRequest& request);
// The same after shapes were selected, or else a caret. The id may be -1.
void finishSelectingShapes(const ActionRequest& request, int shapeId);

// Tells the host if another page shows the caret at the end of an action than at its start. Made
// and asked without a lock.
class VisiblePageChange : public qro_base::NonCopyable {
public:
    explicit VisiblePageChange(const ActionRequest& request)
        : request_(request), before_(GetPage(request.session)) {}

    // The page with the caret, or the first one in the view.
    int GetPageBefore() const { return before_; }
    void Notify() const;

private:
    static int GetPage(WriteDocumentSession& session);

    const ActionRequest& request_;
    const int before_;
};

}  // namespace qro_write_ctrl
