/*
 * Turns a kind with a number, a bookmark's name or the table of contents into a range; selecting
 * it is left to the caller. Sections, notes and comments are gathered into a list in text order,
 * while pages are taken from the layout. The relative modes are first converted into a number
 * counted from 1, using the caret's place, so that they end in the same clamped lookup as
 * GO_TO_NUMBER. If the caret is outside the body and its text boxes, the number is used as it is.
 */
#include "write/ctrl/navigation/GoToTarget.h"

#include <algorithm>
#include <vector>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/layout/query/NavigationParam.h"
#include "write/ctrl/navigation/MathRanges.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/queries/ContentsQueries.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/annotations/TextPlace.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write_ctrl {

using qro_write::TextPlace;

namespace {

// Expects start not to be behind end. An empty range has the same direction at both ends, as it is
// a single caret place; otherwise the end belongs to the text before it.
Range makeRange(const qro_write::Story& story, int start, int end) {
    return {story.GetId(),
            start,
            end,
            Range::FORWARD,
            start == end ? Range::FORWARD : Range::BACKWARD,
            -1,
            -1};
}

// What to select, and where it stands among the other targets.
struct Target {
    // The place comes from the low end, so a comment with a range is ordered by where the range
    // starts.
    Target(const qro_write::Story& story, const Range& selected)
        : range(selected),
          place(qro_write::FindTextPlace(*story.GetRootNode(), selected.GetLow())) {}

    Range range;
    TextPlace place;
};

// A comment without a range of its own stands at its mark.
Range getCommentRange(const qro_write::Story& story, const qro_write::Comment& comment) {
    // Either end can be missing by itself, and the mark replaces it. The mark may then lie on the
    // wrong side, hence the min and max: with no start, a mark at 40 and an end at 25, the range
    // is 25 to 40.
    const int start =
        comment.GetRange().GetStart() < 0 ? comment.GetPos() : comment.GetRange().GetStart();
    const int end =
        comment.GetRange().GetEnd() < 0 ? comment.GetPos() : comment.GetRange().GetEnd();
    return makeRange(story, std::min(start, end), std::max(start, end));
}

// The targets of a kind other than pages, in the order of the text. Notes and comments may stand in
// text boxes.
std::vector<Target> findTargets(WriteDocumentSession& session, GoToKind kind) {
    // Nothing is sorted here. The order is that of the sections in the tree and of the managers'
    // lists, and countFromCaret depends on it.
    const qro_write::Document& document = *session.GetDocument();
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    std::vector<Target> targets;
    const auto addNotes = [&](const qro_write::NoteManager::NoteList& notes) {
        for (const qro_write::Note* note : notes) {
            // The story is found through the root above the note's reference, as that may be in a
            // text box. A note whose root belongs to no story is left out and so isn't counted.
            const qro_write::Story* story =
                document.GetStory(*qro_text::NodeUtils::GetRootNode(*note->GetNoteRefNode()));
            if (story)
                targets.emplace_back(*story, makeRange(*story, note->GetPos(), note->GetPos()));
        }
    };
    switch (kind) {
        case GoToKind::SECTION:
            for (int index = 0; index < body.GetRootNode()->GetChildCount(); ++index) {
                const int start = body.GetRootNode()->GetChildNode(index)->GetStart();
                targets.emplace_back(body, makeRange(body, start, start));
            }
            break;
        case GoToKind::FOOTNOTE:
            addNotes(document.GetNoteManager().GetFootNotes());
            break;
        case GoToKind::ENDNOTE:
            addNotes(document.GetNoteManager().GetEndNotes());
            break;
        case GoToKind::COMMENT:
            for (const qro_write::Comment* comment : document.GetCommentManager().GetComments()) {
                const qro_text::Node* root = comment->GetCommentedRoot();
                if (const qro_write::Story* story = root ? document.GetStory(*root) : nullptr)
                    targets.emplace_back(*story, getCommentRange(*story, *comment));
            }
            break;
        // Other kinds leave the list empty, which findGoToTarget answers with nothing.
        default:
            break;
    }
    return targets;
}

// Where the selection ends; nothing outside of the body and its text boxes, from where numbers
// aren't counted.
std::optional<TextPlace> findCaretInBody(WriteDocumentSession& session) {
    const Range& focus = *session.GetSelection().GetFocusRange();
    const qro_write::Story* story = session.GetDocument()->GetStory(focus.storyId);
    if (!story)
        return std::nullopt;
    const qro_text::CompositeNode& root = *story->GetRootNode();
    // A text box is judged by where its outermost anchor stands: one in the body passes, one in a
    // header doesn't.
    const qro_text::Node& outermost = *qro_write::GetOutermostAnchor(root);
    if (qro_text::NodeUtils::GetRootNode(outermost)->GetNodeType() != qro_text::NODE_BODY)
        return std::nullopt;
    return qro_write::FindTextPlace(root, focus.GetHigh() - CheckEOR(root, focus.GetHigh()));
}

// How far to go from the caret; never further than there are targets.
int getDistance(int number, int mode, int targetCount) {
    // Clamped before the sign is turned, since the lowest int can't be negated, and so that the
    // sums of the callers stay small. With 5 targets, 100 back becomes -5. A negative number goes
    // the other way.
    const int steps = std::clamp(number, -targetCount, targetCount);
    return mode == GO_TO_NEXT ? steps : -steps;
}

// The number of a target that is counted from the caret.
int countFromCaret(const TextPlace& caret, GoToKind kind, const std::vector<Target>& targets,
                   int number, int mode) {
    const int distance = getDistance(number, mode, static_cast<int>(targets.size()));
    const auto countUntil = [&](auto isBehind) {
        return static_cast<int>(std::ranges::find_if(targets, isBehind) - targets.begin());
    };
    // The last target at or before the caret counts as the current one. With sections at 0, 100
    // and 200 and the caret at 150, two are counted: one further is 2 + 1, the section at 200, and
    // one back is 2 - 1, the section at 0.
    if (kind != GoToKind::COMMENT) {
        return countUntil([&caret](const Target& target) { return target.place > caret; }) +
               distance;
    }
    // Here only the comments before the caret are counted, and the one at the caret is added
    // below. With comments at 10, 30 and 50 and the caret at 30, before is 1: one further gives 1
    // + 1 + 1, the third, and one back 1 - 1 + 1, the first. Between two comments, at 20, going
    // back adds 1 too, so one back is the comment at 10 and not the one before it; going on adds
    // nothing, and 1 + 1 is the one at 30.
    const int before =
        countUntil([&caret](const Target& target) { return target.place >= caret; });
    const bool isExact =
        before < static_cast<int>(targets.size()) && targets[before].place == caret;
    const bool isBetween = before < static_cast<int>(targets.size()) && !isExact;
    return before + distance + (isExact || (isBetween && mode == GO_TO_PREVIOUS) ? 1 : 0);
}

// The first place for a caret on a page, which may lie in the middle of a table.
std::optional<Range> findPage(WriteDocumentSession& session, int number, int mode) {
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    PageFlowLayout& pages = *session.GetDocumentView()->GetPageFlowLayout();
    const int count = pages.GetChildCount();
    if (count == 0)
        return std::nullopt;
    const auto caret = mode == GO_TO_NUMBER ? std::nullopt : findCaretInBody(session);
    if (caret) {
        // The front of the place is the position in the body, so a caret in a text box counts as
        // being on the page of its anchor. At page index 4, two further is 4 + 1 + 2, page 7,
        // whose index is 6.
        number = GetPageLayoutIndex(session, body.GetId(), caret->front()) + 1 +
                 getDistance(number, mode, count);
    }
    int index = std::clamp(number, 1, count) - 1;
    // A blank page leads on to the one behind it. On the way back that is where the caret stands.
    const int step = caret && mode != GO_TO_NEXT ? -1 : 1;
    // Stops at the first or last page even if that one is blank, so index stays valid.
    while (index + step >= 0 && index + step < count &&
           pages.GetPage(index)->HasFlag(PageLayout::BLANK))
        index += step;
    NavigationParam start(session, makeRange(body, 0, 0), qro_ctrl::NAVIGATION_PAGE_DOWN, false);
    // The result counts only if it lies in the body, since the range returned is meant for the
    // main story.
    pages.GetBeginPosition(start, index);
    if (start.IsSuccess() && start.resultRange.storyId == body.GetId())
        return start.resultRange;
    // It holds nothing but the rest of a note.
    const int last = static_cast<int>(body.GetRootNode()->GetSize()) - 1;
    // The page's position may lie behind the last one in the body, so it is capped there: in a
    // body of size 500, the highest is 499.
    const int position = std::min(pages.GetPage(index)->GetPos(), last);
    return makeRange(body, position, position);
}

}  // namespace

std::optional<Range> findGoToTarget(WriteDocumentSession& session, GoToKind kind, int number,
                                    int mode) {
    if (kind == GoToKind::PAGE)
        return findPage(session, number, mode);
    const std::vector<Target> targets = findTargets(session, kind);
    if (targets.empty())
        return std::nullopt;
    const auto caret = mode == GO_TO_NUMBER ? std::nullopt : findCaretInBody(session);
    if (caret)
        number = countFromCaret(*caret, kind, targets, number, mode);
    // The list isn't empty here, which clamp needs, as its upper bound must not be below 1.
    Range target = targets[std::clamp(number, 1, static_cast<int>(targets.size())) - 1].range;
    // Only comments can cover text; the other targets are empty ranges.
    if (kind == GoToKind::COMMENT)
        ExcludeMathRangeForSelectionRange(target, *session.GetDocument());
    return target;
}

// The first story that has a bookmark of this name wins; stories without bookmarks are passed
// over.
std::optional<NamedPlace> findBookmarkPlace(WriteDocumentSession& session,
                                            const std::u16string& name) {
    const qro_write::Document& document = *session.GetDocument();
    for (const qro_write::Story* story : document.GetOriginalStories()) {
        const qro_write::BookmarkManager* bookmarks = story->GetBookmarkManager();
        const qro_write::Bookmark* bookmark = bookmarks ? bookmarks->Find(name) : nullptr;
        if (!bookmark)
            continue;
        Range range =
            makeRange(*story, bookmark->GetRange().GetStart(), bookmark->GetRange().GetEnd());
        ExcludeMathRangeForSelectionRange(range, document);
        // Made anew because the bounds may have changed: start has to be the low end for the
        // checks below, and the directions depend on whether the range is empty.
        range = makeRange(*story, range.GetLow(), range.GetHigh());
        const qro_text::Node* leaf =
            story->GetRootNode()->GetChildNode(range.start, qro_text::NODE_NONE);
        // A bookmark over exactly one position, held by a shape, selects the shape itself instead
        // of text.
        const bool isShape =
            range.end - range.start == 1 && leaf && leaf->GetNodeType() == qro_text::NODE_SHAPE;
        return NamedPlace{range, isShape ? WriteSelection::SHAPES : WriteSelection::TEXT};
    }
    return std::nullopt;
}

std::optional<NamedPlace> findContentsPlace(WriteDocumentSession& session, bool atSelection) {
    const qro_write::Field* contents = getTOC(session, atSelection);
    if (!contents)
        return std::nullopt;
    // The field's positions are taken as positions in the main story.
    return NamedPlace{makeRange(*session.GetDocument()->GetMainStory(), contents->GetBeginPos(),
                                contents->GetEndPos()),
                      WriteSelection::TEXT};
}

}  // namespace qro_write_ctrl
