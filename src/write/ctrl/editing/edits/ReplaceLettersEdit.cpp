/*
 * Puts one text in the place of many stretches of a story, and brings the old letters back on
 * undo. The constructor runs Redo, which notes where bookmarks and comments stand, sets aside the
 * bookmarks that lose their text, and exchanges the stretches from the last to the first while
 * RecordText keeps their letters and formats. Undo reads these records in the same order, so both
 * loops must run backwards. Annotations get their places once, after the last exchange.
 */
#include "write/ctrl/editing/edits/ReplaceLettersEdit.h"

#include <algorithm>
#include <utility>

#include "text/nodes/NodeEnd.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/nodes/DirectedText.h"

namespace qro_write_ctrl {

using qro_text::Node;
using qro_text::NodeUtils;
using qro_text::ParagraphNode;
using qro_write::Story;

namespace {

ParagraphNode& findParagraph(const Story& story, int offset) {
    return static_cast<ParagraphNode&>(
        *story.GetRootNode()->GetChildNode(offset, qro_text::NODE_PARAGRAPH, false));
}

std::unique_ptr<ParagraphNode> makePiece(const ParagraphNode& paragraph) {
    return std::unique_ptr<ParagraphNode>(
        NodeUtils::CreateParagraphNode(false, -1, paragraph.GetFormatIndex()));
}

// Tells no one: who stands on the runs is led back to them when all is done.
void exchange(ParagraphNode& paragraph, int start, int length, ParagraphNode& piece) {
    // Extract hands over the nodes it cut, which are deleted here. What stands behind the
    // paragraph then moves up by the same length; an empty piece leaves nothing to insert.
    int depth = 0;
    delete paragraph.Extract(start, length, depth, nullptr);
    paragraph.GetParent()->UpdateSizeAndStartOfRightSideChildren(-length, &paragraph, false);
    if (piece.GetSize() > 0)
        paragraph.InsertContents(start, piece, nullptr);
}

}  // namespace

bool ReplaceLettersEdit::CanReplace(const Story& story, const TextStretch& stretch) {
    const Node* found =
        story.GetRootNode()->GetChildNode(stretch.start, qro_text::NODE_PARAGRAPH, false);
    if (!found || stretch.start >= stretch.end)
        return false;
    const auto& paragraph = static_cast<const ParagraphNode&>(*found);
    const int offset = NodeUtils::GetAbsStart(paragraph);
    const int end = stretch.end - offset;
    int index = paragraph.SearchChildIndex(stretch.start - offset);
    // Goes from the run with the first letter to the one that reaches the end. A stretch that
    // leaves its paragraph runs out of children and is refused, as is a child that isn't text or
    // has a usage other than 0.
    for (const Node* run = nullptr; !run || qro_text::GetEnd(*run) < end; ++index) {
        run = paragraph.GetChildNode(index);
        if (!run || run->GetNodeType() != qro_text::NODE_TEXT || run->GetUsage() != 0)
            return false;
    }
    // The end of a section is no item of a list any more when it is left alone.
    const Node& last = *paragraph.GetChildNode(paragraph.GetChildCount() - 1);
    return last.GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK;
}

ReplaceLettersEdit::ReplaceLettersEdit(WriteDocumentSession& session, int storyId,
                                       std::vector<TextStretch> stretches, std::u16string_view text)
    : StoryEdit(session, storyId), stretches_(std::move(stretches)), text_(text) {
    // The text is replaced as soon as the unit exists, so whoever makes it must not call Redo
    // before an Undo.
    Redo();
}

void ReplaceLettersEdit::Redo() {
    const Story* story = GetStory();
    if (!story)
        return;
    const qro_write::Document& document = *GetSession().GetDocument();
    const qro_text::CompositeNode& root = *story->GetRootNode();
    // What stands in other paragraphs moves with its runs.
    const ParagraphNode& last = findParagraph(*story, stretches_.back().start);
    places_ = AnnotationPlaces(
        document, *story, NodeUtils::GetAbsStart(findParagraph(*story, stretches_.front().start)),
        NodeUtils::GetAbsStart(last) + static_cast<int>(last.GetSize()));
    std::vector<std::u16string> lostBookmarks;
    // Worked out while the old text still stands: places_ stays as it is for Undo, and the result
    // holds the places for the new text.
    const AnnotationPlaces places =
        places_.Replace(stretches_, static_cast<int>(text_.size()), lostBookmarks);

    // If memory is short for what is kept, then before anything has changed.
    size_t length = 0;
    for (const TextStretch& stretch : stretches_)
        length += static_cast<size_t>(stretch.end - stretch.start);
    oldText_.clear();
    oldText_.reserve(length);
    oldRuns_.clear();
    oldRuns_.reserve(stretches_.size());
    TakeBookmarks(lostBookmarks);

    // From the back, because an exchange moves only what stands behind it: the offsets of the
    // stretches still to come stay valid.
    for (auto stretch = stretches_.rbegin(); stretch != stretches_.rend(); ++stretch) {
        ForgetTables(GetSession(), root, stretch->start, stretch->end);
        ParagraphNode& paragraph = findParagraph(*story, stretch->start);
        const int offset = NodeUtils::GetAbsStart(paragraph);
        const int start = stretch->start - offset;
        // Must come before the exchange, which deletes the runs that are read here. The format of
        // the first letter is fetched before it for the same reason.
        RecordText(paragraph, start, stretch->end - offset);
        const std::unique_ptr<ParagraphNode> piece = makePiece(paragraph);
        qro_write::appendDirectedText(
            *piece, text_,
            paragraph.GetChildNode(paragraph.SearchChildIndex(start))->GetFormatIndex(),
            document.GetFormatManager());
        exchange(paragraph, start, stretch->end - stretch->start, *piece);
    }
    places.Restore(document, *story);
    // Counted in the story as it is now, so the end is the new one; Undo reports the old end
    // instead.
    GetSession().GetLayoutChanges().Add(GetStoryId(), stretches_.front().start, GetNewEnd());
}

void ReplaceLettersEdit::Undo() {
    const Story* story = GetStory();
    if (!story)
        return;
    const int length = static_cast<int>(text_.size());
    // Points behind the new text of the stretch in turn, beginning with the last one.
    int end = GetNewEnd();
    size_t textIndex = 0;
    auto run = oldRuns_.begin();
    for (size_t index = stretches_.size(); index-- > 0;) {
        const TextStretch& stretch = stretches_[index];
        ForgetTables(GetSession(), *story->GetRootNode(), end - length, end);
        ParagraphNode& paragraph = findParagraph(*story, end - length);
        const std::unique_ptr<ParagraphNode> piece = makePiece(paragraph);
        // RecordText cut the runs at the bounds of the stretch, so their lengths add up to it and
        // rest ends at exactly 0.
        for (int rest = stretch.end - stretch.start; rest > 0; ++run) {
            NodeUtils::AppendTextNode(*piece,
                                      std::u16string_view(oldText_).substr(textIndex, run->length),
                                      nullptr, run->format);
            textIndex += run->length;
            rest -= run->length;
        }
        exchange(paragraph, end - length - NodeUtils::GetAbsStart(paragraph), length, *piece);
        // Steps over this text and the unchanged gap before it. With stretches 2 to 5 and 10 to 13
        // and a text of 5 letters, end goes from 17 to 17 - (5 + 10 - 5) = 7, where the first new
        // text ends.
        if (index > 0)
            end -= length + stretch.start - stretches_[index - 1].end;
    }
    // places_ was noted when these bookmarks were still in the story, so they return before it is
    // restored.
    GiveBackBookmarks();
    places_.Restore(*GetSession().GetDocument(), *story);
    GetSession().GetLayoutChanges().Add(GetStoryId(), stretches_.front().start,
                                        stretches_.back().end);
}

void ReplaceLettersEdit::TakeBookmarks(const std::vector<std::u16string>& names) {
    qro_write::BookmarkManager* bookmarks = GetStory()->GetBookmarkManager();
    qro_write::BookmarkManager::List lost;
    for (const std::u16string& name : names)
        lost.push_back(bookmarks->Find(name));
    if (lost.empty())
        return;
    // Once out of the manager, the bookmarks belong to bookmarks_ until GiveBackBookmarks releases
    // them to it again.
    bookmarks->ClearBookmarks(lost);
    for (qro_write::Bookmark* bookmark : lost) {
        bookmark->GetRange().RemoveRange();
        bookmarks_.emplace_back(bookmark);
    }
}

void ReplaceLettersEdit::GiveBackBookmarks() {
    for (std::unique_ptr<qro_write::Bookmark>& bookmark : bookmarks_)
        GetStory()->ConfirmBookmarkManager().AddBookmark(bookmark.release());
    bookmarks_.clear();
}

void ReplaceLettersEdit::RecordText(const ParagraphNode& paragraph, int start, int end) {
    const size_t size = oldText_.size();
    oldText_.resize(size + end - start);
    paragraph.GetText().CopyTo(start, end - start, oldText_.data() + size);
    // Notes one entry for each run that the stretch touches, cut to the part inside. Letters 3 to
    // 8 over runs that end at 5 and 12 give the lengths 2 and 3.
    for (int index = paragraph.SearchChildIndex(start); start < end; ++index) {
        const Node& run = *paragraph.GetChildNode(index);
        const int runEnd = std::min(qro_text::GetEnd(run), end);
        oldRuns_.push_back({runEnd - start, run.GetFormatIndex()});
        start = runEnd;
    }
}

int ReplaceLettersEdit::GetNewEnd() const {
    int end = stretches_.back().end;
    // Each stretch shifts the end by what the text is longer or shorter. For 2 to 5 and 10 to 13
    // with 5 letters: 13 + 2 + 2 = 17.
    for (const TextStretch& stretch : stretches_)
        end += static_cast<int>(text_.size()) - (stretch.end - stretch.start);
    return end;
}

}  // namespace qro_write_ctrl
