/*
 * Answers what is selected and where the caret stands, and moves the focus range for a host that
 * edits text by offsets. The small questions build on getFocusStory, which is null without a focus
 * range, so each has its own answer for that case. getRange and setRange belong together: what the
 * first tells for cells and tables, the second recognises when it comes back, and leaves the
 * selection as it is.
 */
#include "write/ctrl/queries/SelectionQueries.h"

#include <algorithm>
#include <mutex>

#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

// Typing goes on where a keyboard leaves the caret behind the word that it composes.
void followCaret(WriteDocumentSession& session, const Range& before) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const WriteSelection& selection = session.GetSelection();
    // Only the high edge counts. Going from 5..8 to 6..8 keeps the typing going, while 5..8 to
    // 5..9 ends it.
    if (selection.GetFocusRange()->GetHigh() != before.GetHigh())
        session.SetTyping(false);
    session.GetFormatContext().Refresh(*session.GetDocument(), selection);
}

}  // namespace

bool hasSelection(WriteDocumentSession& session) {
    const WriteSelection& selection = session.GetSelection();
    // Rests on the order of the enum: TABLE and the types numbered above it count, and they too
    // need a focus range that isn't empty.
    return selection.GetType() >= WriteSelection::TABLE && selection.GetFocusRange() &&
           !selection.GetFocusRange()->IsEmpty();
}

int getSelectionType(WriteDocumentSession& session) {
    return session.GetSelection().GetType();
}

bool isShapeSelected(WriteDocumentSession& session, int shapeId) {
    return containsShape(session.GetSelection(), shapeId);
}

qro_write::Story* getFocusStory(WriteDocumentSession& session) {
    const Range* focus = session.GetSelection().GetFocusRange();
    return focus ? session.GetDocument()->GetStory(focus->storyId) : nullptr;
}

int getStoryType(WriteDocumentSession& session) {
    const qro_write::Story* story = getFocusStory(session);
    return story ? story->GetType() : qro_text::NODE_BODY;
}

int getStoryLength(WriteDocumentSession& session) {
    // Without a focus range getFocusStory would give null, so the main story is measured instead.
    // A focus range whose story can't be found gives 0.
    const qro_write::Story* story = session.GetSelection().GetFocusRange()
                                        ? getFocusStory(session)
                                        : session.GetDocument()->GetMainStory();
    return story ? static_cast<int>(story->GetRootNode()->GetSize()) : 0;
}

bool isCaretInBody(WriteDocumentSession& session) {
    // The story is asked for first because getStoryType also answers with the body when there is
    // no focus range.
    return getFocusStory(session) && getStoryType(session) == qro_text::NODE_BODY;
}

bool isCaretInNote(WriteDocumentSession& session) {
    const int type = getStoryType(session);
    return type == qro_text::NODE_FOOTNOTE_STORY || type == qro_text::NODE_ENDNOTE_STORY;
}

bool isCaretInTable(WriteDocumentSession& session) {
    const qro_write::Story* story = getFocusStory(session);
    if (!story)
        return false;
    const Range& focus = *session.GetSelection().GetFocusRange();
    const auto findTable = [story](int offset) {
        return GetNode(*story, qro_text::NODE_TABLE, offset, true);
    };
    const qro_text::Node* table = findTable(focus.GetLow());
    // The high edge lies behind the last character, so a range from 10 to 20 is looked up at 10
    // and at 19. Both must give the same table node; two different tables don't count as one. An
    // empty range has no last character, and looking before it could leave the table.
    return table && (focus.IsEmpty() || findTable(focus.GetHigh() - 1) == table);
}

std::optional<Range> getRange(const WriteSelection& selection,
                              const qro_write::Document& document) {
    const Range* focus = selection.GetFocusRange();
    if (!focus)
        return std::nullopt;
    // A table answers with an empty range at its low edge. Other selections go on to the first
    // shown cell, and keep the focus range as it is when there is none.
    if (selection.GetType() == WriteSelection::TABLE)
        return Range(focus->storyId, focus->GetLow(), focus->GetLow(), Range::FORWARD,
                     Range::FORWARD, -1, -1);
    const qro_write::CellNode* cell = findFirstShownCell(selection, document);
    if (!cell)
        return *focus;
    Range start = getCellRange(focus->storyId, *cell);
    start.end = start.start;
    return start;
}

// The order matters: the old type and the told range are read first, cells then give way to a
// caret, and only after that are the edges set. False means that there is no story to select in.
bool setRange(WriteDocumentSession& session, int start, int end) {
    const bool hadNoFocus = startAtBody(session);
    if (!getFocusStory(session))
        return false;
    const int length = getStoryLength(session);
    // Offsets outside the story are pulled in rather than refused: in a story of length 10, -3 and
    // 40 become 0 and 10.
    start = std::clamp(start, 0, length);
    end = std::clamp(end, 0, length);
    WriteSelection& selection = session.GetSelection();
    const WriteSelection::Type type = selection.GetType();
    const bool hasCells = type != WriteSelection::TEXT && type != WriteSelection::SHAPES;
    const std::optional<Range> told = getRange(selection, *session.GetDocument());
    // Returns before anything is changed, so a host that sends back the range it was told doesn't
    // lose the selected cells.
    if (hasCells && told->start == start && told->end == end)
        return true;
    if (hasCells)
        selection.SetCaret(told->storyId, start);
    // Taken after cells have become a caret, so that the comparisons below start from a text
    // position.
    const Range before = *selection.GetFocusRange();
    if (type != WriteSelection::TEXT || start == end)
        selection.SetComposing(false);
    selection.ClearSelectionArea();
    // What a keyboard composes behind the last mark would come before it, and be doubled there.
    if (start == end)
        start = end = std::min(start, std::max(length - 1, 0));
    selection.SetFocusEdges(start, end);
    // The flag tells the direction: true when the caret went to before the old low edge.
    if (start == end)
        passClosedPlace(session, start < before.GetLow());
    const Range& focus = *selection.GetFocusRange();
    // Reads the edge from the focus range again, not from the parameter, as passing a closed place
    // comes between.
    selection.SetAdjacentPageIndex(GetPageLayoutIndex(session, focus.storyId, focus.end));
    // Leaving cells, or starting without a focus, ends the typing outright. A plain move lets
    // followCaret decide, and setting the same edges again does neither.
    if (hasCells || hadNoFocus)
        endTyping(session);
    else if (start != before.start || end != before.end)
        followCaret(session, before);
    return true;
}

bool changeRangeForInputOnShape(WriteDocumentSession& session) {
    WriteSelection& selection = session.GetSelection();
    const qro_write::Story* story = getFocusStory(session);
    if (selection.GetType() != WriteSelection::SHAPES || !story)
        return false;
    // The first of the selected ranges is used, or the focus range when the story has no list of
    // them. The format context is refreshed afterwards because it has to follow the new caret.
    const WriteSelection::Ranges* ranges = selection.GetRanges(selection.GetFocusRange()->storyId);
    const Range& shape = ranges ? **ranges->begin() : *selection.GetFocusRange();
    selection.SetCaret(story->GetId(), GetValidOffset(shape, false, *session.GetDocument()));
    session.GetFormatContext().Refresh(*session.GetDocument(), selection);
    return true;
}

}  // namespace qro_write_ctrl
