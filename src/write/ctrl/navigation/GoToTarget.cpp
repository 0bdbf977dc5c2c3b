#include "write/ctrl/navigation/GoToTarget.h"

#include <algorithm>
#include <vector>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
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

namespace qro_write_ctrl {

namespace {

Range makeRange(const qro_write::Story& story, int start, int end) {
    return {story.GetId(),
            start,
            end,
            Range::FORWARD,
            start == end ? Range::FORWARD : Range::BACKWARD,
            -1,
            -1};
}

// A comment without a range of its own stands at its mark.
Range getCommentRange(const qro_write::Story& body, const qro_write::Comment& comment) {
    const int start =
        comment.GetRange().GetStart() < 0 ? comment.GetPos() : comment.GetRange().GetStart();
    const int end =
        comment.GetRange().GetEnd() < 0 ? comment.GetPos() : comment.GetRange().GetEnd();
    return makeRange(body, std::min(start, end), std::max(start, end));
}

// The targets of a kind, in the order of the text.
std::vector<Range> findTargets(WriteDocumentSession& session, GoToKind kind) {
    const qro_write::Document& document = *session.GetDocument();
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    std::vector<Range> targets;
    // A last page may hold nothing but the rest of a note.
    const int last = static_cast<int>(body.GetRootNode()->GetSize()) - 1;
    const auto add = [&](int position) {
        position = std::min(position, last);
        targets.push_back(makeRange(body, position, position));
    };
    switch (kind) {
        case GoToKind::PAGE: {
            const PageFlowLayout& pages = *session.GetDocumentView()->GetPageFlowLayout();
            for (int index = pages.GetChildCount() - 1; index >= 0; --index) {
                const PageLayout& page = *pages.GetPage(index);
                // A blank page leads on to the one behind it.
                if (page.HasFlag(PageLayout::BLANK) && !targets.empty())
                    targets.push_back(targets.back());
                else
                    add(page.GetPos());
            }
            std::ranges::reverse(targets);
            break;
        }
        case GoToKind::SECTION:
            for (int index = 0; index < body.GetRootNode()->GetChildCount(); ++index)
                add(body.GetRootNode()->GetChildNode(index)->GetStart());
            break;
        case GoToKind::FOOTNOTE:
            for (const qro_write::Note* note : document.GetNoteManager().GetFootNotes())
                add(note->GetPos());
            break;
        case GoToKind::ENDNOTE:
            for (const qro_write::Note* note : document.GetNoteManager().GetEndNotes())
                add(note->GetPos());
            break;
        case GoToKind::COMMENT:
            for (const qro_write::Comment* comment : document.GetCommentManager().GetComments())
                targets.push_back(getCommentRange(body, *comment));
            break;
        default:
            break;
    }
    return targets;
}

// The number of a target that is counted from the caret.
int countFromCaret(WriteDocumentSession& session, GoToKind kind, const std::vector<Range>& targets,
                   int number, int mode) {
    const Range& focus = *session.GetSelection().GetFocusRange();
    const qro_write::Story* story = session.GetDocument()->GetStory(focus.storyId);
    if (!story || story->GetType() != qro_text::NODE_BODY)
        return number;
    const bool isAtEnd = CheckEOR(*story->GetRootNode(), focus.GetHigh());
    const int position = focus.GetHigh() - (isAtEnd ? 1 : 0);
    const auto farthest = static_cast<int>(targets.size());
    const int steps = std::clamp(number, -farthest, farthest);
    const int distance = mode == GO_TO_NEXT ? steps : -steps;
    const auto countUntil = [&](auto isBehind) {
        return static_cast<int>(std::ranges::find_if(targets, isBehind) - targets.begin());
    };
    switch (kind) {
        case GoToKind::PAGE:
            return GetPageLayoutIndex(session, focus.storyId, position) + 1 + distance;
        case GoToKind::COMMENT: {
            const int before =
                countUntil([position](const Range& target) { return target.start >= position; });
            const bool isExact =
                before < static_cast<int>(targets.size()) && targets[before].start == position;
            const bool isBetween = before < static_cast<int>(targets.size()) && !isExact;
            return before + distance + (isExact || (isBetween && mode == GO_TO_PREVIOUS) ? 1 : 0);
        }
        default:
            return countUntil([position](const Range& target) { return target.start > position; }) +
                   distance;
    }
}

}  // namespace

std::optional<Range> findGoToTarget(WriteDocumentSession& session, GoToKind kind, int number,
                                    int mode) {
    const std::vector<Range> targets = findTargets(session, kind);
    if (targets.empty())
        return std::nullopt;
    if (mode != GO_TO_NUMBER)
        number = countFromCaret(session, kind, targets, number, mode);
    Range target = targets[std::clamp(number, 1, static_cast<int>(targets.size())) - 1];
    if (kind == GoToKind::COMMENT)
        ExcludeMathRangeForSelectionRange(target, *session.GetDocument());
    return target;
}

std::optional<NamedPlace> findBookmarkPlace(WriteDocumentSession& session,
                                            const std::u16string& name) {
    const qro_write::Document& document = *session.GetDocument();
    for (const auto& [id, story] : document.GetStories()) {
        const qro_write::BookmarkManager* bookmarks = story->GetBookmarkManager();
        const qro_write::Bookmark* bookmark =
            bookmarks && !story->GetCopiedInstance() ? bookmarks->Find(name) : nullptr;
        if (!bookmark)
            continue;
        Range range =
            makeRange(*story, bookmark->GetRange().GetStart(), bookmark->GetRange().GetEnd());
        ExcludeMathRangeForSelectionRange(range, document);
        range = makeRange(*story, range.GetLow(), range.GetHigh());
        const qro_text::Node* leaf =
            story->GetRootNode()->GetChildNode(range.start, qro_text::NODE_NONE);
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
    return NamedPlace{makeRange(*session.GetDocument()->GetMainStory(), contents->GetBeginPos(),
                                contents->GetEndPos()),
                      WriteSelection::TEXT};
}

}  // namespace qro_write_ctrl
