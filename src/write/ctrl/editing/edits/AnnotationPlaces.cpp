#include "write/ctrl/editing/edits/AnnotationPlaces.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <unordered_map>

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

// An empty one waits for text. Behind a whole paragraph begins another one.
bool takesTyping(const Bookmark& bookmark, const Story& story) {
    const NodeRange& range = bookmark.GetRange();
    if (bookmark.AwaitsText())
        return true;
    if (!bookmark.GetKept() || !bookmark.GetKept()->HoldsText() || range.GetEnd() < 0)
        return false;
    if (range.IsCaret())
        return true;
    const qro_text::Node* last =
        story.GetRootNode()->GetChildNode(range.GetEnd() - 1, qro_text::NODE_NONE);
    return bookmark.GetKept()->takesTyping && last &&
           last->GetNodeType() != qro_text::NODE_PARAGRAPH_BREAK &&
           last->GetNodeType() != qro_text::NODE_SECTION_BREAK &&
           last->GetNodeType() != qro_text::NODE_ROW_BREAK;
}

// The program that made it writes its text anew.
bool isCitation(const Bookmark& bookmark) {
    const auto& kept = bookmark.GetKept();
    return kept && kept->kind == qro_write::KeptRange::TEXT_CONTROL && !kept->takesTyping;
}

// A range whose text is new goes on with what is typed next.
void takeTyping(const Story& story, const std::u16string& name) {
    Bookmark* bookmark = story.GetBookmarkManager()->Find(name);
    if (!bookmark || !bookmark->GetKept() || bookmark->GetKept()->takesTyping)
        return;
    auto kept = std::make_shared<qro_write::KeptRange>(*bookmark->GetKept());
    kept->takesTyping = true;
    bookmark->SetKept(std::move(kept));
}

void setRange(const Story& story, NodeRange& range, int start, int end) {
    const int last = static_cast<int>(story.GetRootNode()->GetSize()) - 1;
    range.RemoveRange();
    // Damaged files give some only one edge.
    const int first = start >= 0 ? start : end;
    if (first < 0)
        return;
    NodeUtils::MakeNodeRange(*story.GetRootNode(), std::min(first, last), std::max(first, end),
                             range);
    if (start < 0)
        range.RemoveStartNode();
    if (end < 0)
        range.RemoveEndNode();
}

// Where the mark of the paragraph around an offset stands.
int findTextEnd(const Story& story, int offset) {
    const qro_text::Node* paragraph =
        story.GetRootNode()->GetChildNode(offset, qro_text::NODE_PARAGRAPH);
    return paragraph
               ? NodeUtils::GetAbsStart(*paragraph) + static_cast<int>(paragraph->GetSize()) - 1
               : offset;
}

// Where an offset is once the text between two others has gone.
int closeGap(int offset, int start, int end) {
    return offset <= start ? offset : std::max(offset - (end - start), start);
}

}  // namespace

AnnotationPlaces::AnnotationPlaces(const qro_write::Document& document, const Story& story,
                                   int start, int end) {
    const auto add = [this](const NodeRange& range, const std::u16string& bookmark, int comment) {
        places_.push_back({bookmark, comment, range.GetStart(), range.GetEnd()});
    };
    if (const qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager()) {
        for (const Bookmark* bookmark : bookmarks->GetBookmarks()) {
            if (!touches(bookmark->GetRange(), start, end))
                continue;
            add(bookmark->GetRange(), bookmark->GetName(), -1);
            places_.back().isKept = bookmark->GetKept() != nullptr;
            places_.back().isCitation = isCitation(*bookmark);
            places_.back().takesTyping = takesTyping(*bookmark, story);
            places_.back().awaitsText = bookmark->AwaitsText();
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
    AnnotationPlaces closed(*this);
    for (Place& place : closed.places_) {
        const bool isEmpty = place.start == place.end;
        place.start = closeGap(place.start, start, start + length);
        place.end = closeGap(place.end, start, start + length);
        // A comment on nothing stands at its mark.
        if (place.comment >= 0 && place.start == place.end)
            place.start = place.end = NodePosition::NO_POSITION;
        else if (!isEmpty && !place.isKept)
            place.awaitsText = place.start == place.end;
    }
    closed.Restore(document, story);
}

void AnnotationPlaces::OpenGap(const qro_write::Document& document, const Story& story, int start,
                               int length, bool cover, bool joins) const {
    AnnotationPlaces opened(*this);
    const auto isContinued = [&](const Place& place) {
        const bool takesText = place.takesTyping || (joins && !place.isKept);
        return cover && takesText && place.start < start && place.end == start;
    };
    const bool continues = std::ranges::any_of(places_, isContinued);
    for (Place& place : opened.places_) {
        const bool isEmpty = place.start == place.end;
        const bool isFilled =
            isEmpty && place.takesTyping && place.start == start && (cover || !place.awaitsText);
        if (isFilled)
            takeTyping(story, place.bookmark);
        if (isFilled && place.awaitsText) {
            place.end = std::min(start + length, findTextEnd(story, start));
            place.awaitsText = place.end == start;
            continue;
        }
        if (isFilled || isContinued(place)) {
            place.end += length;
            continue;
        }
        // Of two that meet there, the first one takes the text.
        const bool stays = cover && place.comment < 0 && place.start == start &&
                           !place.isCitation && !(continues && (place.isKept || joins));
        if (place.start >= start && !stays)
            place.start += length;
        if (isEmpty)
            place.end = place.start;
        else if (place.end > start)
            place.end += length;
    }
    opened.Restore(document, story);
}

void AnnotationPlaces::OpenGapIn(const TextStretch& replaced, const TextStretch& removed,
                                 const qro_write::Document& document, const Story& story,
                                 int length) const {
    const int start = removed.start;
    const int firstMoved = start + (replaced.end > start);
    const int firstGrowing = start + (replaced.start == start);
    AnnotationPlaces opened(*this);
    for (Place& place : opened.places_) {
        const bool isEmpty = place.start == place.end;
        if (place.isKept && place.start >= replaced.start && place.end <= replaced.end)
            takeTyping(story, place.bookmark);
        const bool beginsInRemoved = place.start > start && place.start < removed.end;
        if (beginsInRemoved && !isEmpty && !place.isKept)
            place.start = start;
        else if (place.start >= firstMoved)
            place.start += length;
        if (isEmpty)
            place.end = place.start;
        else if (place.end >= firstGrowing)
            place.end += length;
    }
    opened.Restore(document, story);
}

AnnotationPlaces AnnotationPlaces::Replace(const std::vector<TextStretch>& texts, int length,
                                           std::vector<std::u16string>& lostBookmarks) const {
    // How much longer the text before each of them becomes.
    std::vector<int> growth{0};
    for (const TextStretch& text : texts)
        growth.push_back(growth.back() + length - (text.end - text.start));
    // The last text that begins before the offset; the end of the list without one.
    const auto findTextBefore = [&texts](int offset) {
        const auto behind = std::ranges::lower_bound(texts, offset, {}, &TextStretch::start);
        return behind == texts.begin() ? texts.end() : behind - 1;
    };
    // What begins or ends inside a text covers all of the new one.
    const auto move = [&](int offset, bool isEnd) {
        const auto text = findTextBefore(offset);
        if (text == texts.end())
            return offset;
        const auto index = text - texts.begin();
        if (offset >= text->end)
            return offset + growth[index + 1];
        return text->start + growth[index] + (isEnd ? length : 0);
    };
    // Bookmarks at its start stay without it.
    const auto isInside = [&](const Place& place) {
        const auto text = findTextBefore(place.start + (place.comment >= 0));
        return text != texts.end() && place.start < text->end;
    };

    AnnotationPlaces replaced;
    for (const Place& place : places_) {
        const bool isPoint = place.start == place.end;
        Place now = place;
        now.start = move(place.start, false);
        now.end = isPoint ? now.start : move(place.end, true);
        const bool isGone = isPoint ? length == 0 && isInside(place) : now.start == now.end;
        if (isGone && place.comment < 0 && !place.takesTyping) {
            lostBookmarks.push_back(place.bookmark);
            continue;
        }
        if (isGone && place.comment >= 0)
            now.start = now.end = NodePosition::NO_POSITION;
        replaced.places_.push_back(std::move(now));
    }
    return replaced;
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

void AnnotationPlaces::CoverTextLeft(const qro_write::Document& document, const Story& story,
                                     int start, int length, int newStart) const {
    const auto found =
        document.GetCommentManager().FindComments(*story.GetRootNode(), newStart, length);
    const int left = std::min(start, newStart);
    AnnotationPlaces covering;
    for (Place place : places_) {
        place.end = std::min(place.end, left);
        if (place.comment < 0 || place.start < 0 || place.start >= place.end || !found)
            continue;
        if (std::ranges::find(*found, place.comment, &Comment::GetId) != found->end())
            covering.places_.push_back(std::move(place));
    }
    covering.Restore(document, story);
}

void AnnotationPlaces::Rearrange(const qro_write::Document& document, const Story& story,
                                 const std::vector<MovedText>& texts, int heir) const {
    AnnotationPlaces moved;
    for (const Place& place : places_) {
        const bool isEmpty = place.start == place.end;
        const int end = place.end + isEmpty;
        Place now = place;
        now.start = std::numeric_limits<int>::max();
        now.end = 0;
        for (auto text = std::ranges::upper_bound(texts, place.start, {}, &MovedText::end);
             text != texts.end() && text->start < end; ++text) {
            if (text->newStart < 0)
                continue;
            const int shift = text->newStart - text->start;
            now.start = std::min(now.start, std::max(place.start, text->start) + shift);
            now.end = std::max(now.end, std::min(end, text->end) + shift);
        }
        now.end -= isEmpty;
        if (place.start >= 0 && now.start > now.end)
            now.start = now.end = heir;
        moved.places_.push_back(std::move(now));
    }
    moved.Restore(document, story);
}

void AnnotationPlaces::Restore(const qro_write::Document& document, const Story& story) const {
    if (places_.empty())
        return;
    qro_write::BookmarkManager* bookmarks = story.GetBookmarkManager();
    std::unordered_map<int, const Place*> ofComments;
    for (const Place& place : places_) {
        if (place.comment >= 0)
            ofComments.emplace(place.comment, &place);
        else if (Bookmark* bookmark = bookmarks ? bookmarks->Find(place.bookmark) : nullptr) {
            setRange(story, bookmark->GetRange(), place.start, place.end);
            bookmark->SetAwaitsText(place.awaitsText);
        }
    }
    qro_write::CommentManager& comments = document.GetCommentManager();
    for (Comment* comment : comments.GetComments()) {
        const auto found = ofComments.find(comment->GetId());
        if (found != ofComments.end())
            setRange(story, comment->GetRange(), found->second->start, found->second->end);
    }
    if (bookmarks)
        bookmarks->UpdateBookmarks();
    comments.UpdateComments();
}

}  // namespace qro_write_ctrl
