#include "write/ctrl/editing/edits/AnnotationPlaces.h"

#include <algorithm>
#include <limits>

#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_ctrl {

using qro_text::NodePosition;
using qro_text::NodeRange;
using qro_write::Bookmark;
using qro_write::Comment;
using qro_write::NodeUtils;
using qro_write::Story;

namespace {

bool touches(const NodeRange& range, int start, int end) {
    const auto isInside = [start, end](int offset) { return offset >= start && offset <= end; };
    return isInside(range.GetStart()) || isInside(range.GetEnd());
}

void setRange(const Story& story, NodeRange& range, int start, int end) {
    const int last = static_cast<int>(story.GetRootNode()->GetSize()) - 1;
    range.RemoveRange();
    if (start >= 0 && end >= start)
        NodeUtils::MakeNodeRange(*story.GetRootNode(), std::min(start, last), end, range);
}

}  // namespace

AnnotationPlaces::AnnotationPlaces(const qro_write::Document& document, const Story& story,
                                   int start, int end) {
    const auto add = [this](const NodeRange& range, const std::u16string& bookmark, int comment) {
        places_.push_back({bookmark, comment, range.GetStart(), range.GetEnd()});
    };
    if (const qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager()) {
        for (const Bookmark* bookmark : bookmarks->GetBookmarks()) {
            if (touches(bookmark->GetRange(), start, end))
                add(bookmark->GetRange(), bookmark->GetName(), -1);
        }
    }
    for (const Comment* comment : document.GetCommentManager().GetComments()) {
        // A comment leaves with its mark, which may stand apart from its text.
        const bool leaves = comment->GetPos() >= start && comment->GetPos() < end;
        if (comment->GetCommentedRoot() == story.GetRootNode() &&
            (leaves || touches(comment->GetRange(), start, end)))
            add(comment->GetRange(), {}, comment->GetId());
    }
}

bool AnnotationPlaces::Contains(const Bookmark& bookmark) const {
    return std::any_of(places_.begin(), places_.end(), [&bookmark](const Place& place) {
        return place.comment < 0 && place.bookmark == bookmark.GetName();
    });
}

bool AnnotationPlaces::Contains(const Comment& comment) const {
    return std::any_of(places_.begin(), places_.end(),
                       [&comment](const Place& place) { return place.comment == comment.GetId(); });
}

void AnnotationPlaces::CloseGap(const qro_write::Document& document, const Story& story, int start,
                                int length) const {
    const auto close = [start, length](int offset) {
        return offset <= start ? offset : std::max(offset - length, start);
    };
    AnnotationPlaces closed(*this);
    for (Place& place : closed.places_) {
        place.start = close(place.start);
        place.end = close(place.end);
        // A comment on nothing stands at its mark.
        if (place.comment >= 0 && place.start == place.end)
            place.start = place.end = NodePosition::NO_POSITION;
    }
    closed.Restore(document, story);
}

void AnnotationPlaces::OpenGap(const qro_write::Document& document, const Story& story, int start,
                               int length, bool cover) const {
    AnnotationPlaces opened(*this);
    for (Place& place : opened.places_) {
        const bool isEmpty = place.start == place.end;
        const bool stays = cover && place.comment < 0 && place.start == start;
        if (place.start >= start && !stays)
            place.start += length;
        if (isEmpty)
            place.end = place.start;
        else if (place.end > start)
            place.end += length;
    }
    opened.Restore(document, story);
}

void AnnotationPlaces::Follow(const qro_write::Document& document, const Story& story, int start,
                              int length, int newStart) const {
    const int end = start + length;
    AnnotationPlaces moved;
    for (Place place : places_) {
        if (place.start < start || place.start >= end || place.end > end)
            continue;
        place.start += newStart - start;
        if (place.end >= 0)
            place.end += newStart - start;
        moved.places_.push_back(std::move(place));
    }
    moved.Restore(document, story);
}

void AnnotationPlaces::Exchange(const qro_write::Document& document, const Story& story, int start,
                                int middle, int end) const {
    constexpr int BEHIND_ALL = std::numeric_limits<int>::max();
    const struct {
        int start, end, shift;
    } stretches[] = {{0, start, 0},
                     {start, middle, end - middle},
                     {middle, end, start - middle},
                     {end, BEHIND_ALL, 0}};
    AnnotationPlaces moved;
    for (const Place& place : places_) {
        const bool isEmpty = place.start == place.end;
        Place now = place;
        now.start = BEHIND_ALL;
        now.end = 0;
        for (const auto& stretch : stretches) {
            const int first = std::max(place.start, stretch.start);
            const int last = std::min(place.end + isEmpty, stretch.end);
            if (first >= last)
                continue;
            now.start = std::min(now.start, first + stretch.shift);
            now.end = std::max(now.end, last + stretch.shift);
        }
        now.end -= isEmpty;
        moved.places_.push_back(std::move(now));
    }
    moved.Restore(document, story);
}

void AnnotationPlaces::Restore(const qro_write::Document& document, const Story& story) const {
    qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager();
    qro_write::CommentManager& comments = document.GetCommentManager();
    for (const Place& place : places_) {
        if (place.comment >= 0) {
            const int index = comments.GetCommentIndex(Comment(place.comment));
            if (Comment* comment = comments.GetCommentFromIndex(index))
                setRange(story, comment->GetRange(), place.start, place.end);
        } else if (Bookmark* bookmark = bookmarks ? bookmarks->Find(place.bookmark) : nullptr) {
            setRange(story, bookmark->GetRange(), place.start, place.end);
        }
    }
    if (places_.empty())
        return;
    if (bookmarks)
        bookmarks->UpdateBookmarks();
    comments.UpdateComments();
}

}  // namespace qro_write_ctrl
