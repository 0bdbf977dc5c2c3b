/*
 * Replaces the matches of a search from the last to the first, and keeps the caret and the matches
 * still to be done at the right offsets. Neighbouring matches of plain letters share one
 * ReplaceLettersEdit. Where that can't be used, a single match has its cut fields dissolved and is
 * then replaced by inserting and removing nodes. matches_ and caret_ are shared by these steps: a
 * step that takes characters away has to report it through CloseGap, or the next one works on old
 * offsets.
 */
#include "write/ctrl/editing/text/MatchReplacement.h"

#include <algorithm>
#include <memory>

#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/edits/EditScope.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/edits/ReplaceLettersEdit.h"
#include "write/ctrl/editing/references/FieldRemoval.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/FindContext.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TextStretch.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/DirectedText.h"

namespace qro_write_ctrl {

namespace {

// An edge up to start stays, one in the gap falls onto start, and one behind it moves by the
// length of the gap. With a gap from 5 to 8, 10 becomes 7, 5 stays, and 6 becomes 5, since 6 - 3
// would be before start.
void closeGap(Range& range, int start, int end) {
    const auto move = [start, end](int edge) {
        return edge <= start ? edge : std::max(edge - (end - start), start);
    };
    range.start = move(range.start);
    range.end = move(range.end);
}

// A field with a mark in the match, but not all of them; null for none.
const qro_write::Field* findCutField(const qro_write::Story& story, const Range& match) {
    const auto fields =
        story.GetFieldManager().FindInvalidFields(match.GetLow(), match.GetHigh() - match.GetLow());
    if (!fields)
        return nullptr;
    // The end of a match is exclusive, but GetEndPos is the offset of the end mark itself, hence
    // >=. For a match from 5 to 9, a field with its marks at 5 and 8 lies inside; with the end
    // mark at 9 it is cut.
    const auto cut = std::find_if(fields->begin(), fields->end(), [&match](const auto* field) {
        return field->GetBeginPos() < match.GetLow() || field->GetEndPos() >= match.GetHigh();
    });
    return cut != fields->end() ? *cut : nullptr;
}

}  // namespace

FindContext* findReplaceableMatches(WriteDocumentSession& session) {
    FindContext* found = session.GetFindContext();
    return found && found->GetTotal() > 0 && EditScope::CanBegin(session) ? found : nullptr;
}

bool MatchReplacement::Replace(std::u16string_view text) {
    if (!text.empty())
        KeepFields();
    // From the last one on, so that the offsets of the others stay.
    for (size_t index = matches_.size(); index > 0;) {
        // index is one more than the match to be done next. A smaller result means that the
        // matches from there up to index go together; index itself means that the next one has to
        // be replaced alone.
        const size_t first = FindLetters(index);
        if (first < index) {
            ReplaceLetters(first, index, text);
            index = first;
            continue;
        }
        --index;
        // The match is read only after its fields are dissolved, as that moves it. When this
        // fails, the matches behind it have been replaced already, and those changes are in the
        // edit of the scope.
        if (!DissolveCutFields(index) || !ReplaceMatch(matches_[index], text))
            return false;
    }
    return true;
}

void MatchReplacement::KeepFields() {
    for (Range& match : matches_) {
        if (const auto* story = scope_.GetSession().GetDocument()->GetStory(match.storyId))
            fitIntoFieldResult(story->GetFieldManager(), match);
    }
}

// Needs an end above 0. It walks back and stops at another story, at a match that
// ReplaceLettersEdit refuses, or at one that reaches into the match behind it: 0 to 2 and 1 to 3
// can't share an edit. The result is end when not even the last one fits.
size_t MatchReplacement::FindLetters(size_t end) const {
    const int storyId = matches_[end - 1].storyId;
    const qro_write::Story* story = scope_.GetSession().GetDocument()->GetStory(storyId);
    size_t first = end;
    while (story && first > 0) {
        const Range& match = matches_[first - 1];
        const bool overlaps = first < end && match.GetHigh() > matches_[first].GetLow();
        if (match.storyId != storyId || overlaps ||
            !ReplaceLettersEdit::CanReplace(*story, {match.GetLow(), match.GetHigh()}))
            break;
        --first;
    }
    return first;
}

void MatchReplacement::ReplaceLetters(size_t first, size_t end, std::u16string_view text) {
    std::vector<TextStretch> stretches;
    for (size_t index = first; index < end; ++index)
        stretches.push_back({matches_[index].GetLow(), matches_[index].GetHigh()});
    scope_.GetEdit().AddEdit(new ReplaceLettersEdit(scope_.GetSession(), matches_[first].storyId,
                                                    std::move(stretches), text));
    // Goes backwards because the matches still have their offsets from before the edit. With
    // matches from 2 to 4 and 10 to 12, five new letters and a caret at 20, the second match moves
    // the caret to 23 and the first to 26.
    for (size_t index = end; index-- > first;)
        MoveCaret(matches_[index], static_cast<int>(text.size()));
}

bool MatchReplacement::ReplaceMatch(Range match, std::u16string_view text) {
    WriteDocumentSession& session = scope_.GetSession();
    const qro_write::Story& story = *session.GetDocument()->GetStory(match.storyId);
    const int start = match.GetLow();
    const qro_text::Node* leaf = GetNode(story, qro_text::NODE_NONE, start, true);
    const qro_text::ParagraphNode* paragraph = GetParagraphNode(story, start);
    if (!leaf || !paragraph)
        return false;
    std::unique_ptr<qro_text::ParagraphNode> content;
    if (!text.empty()) {
        content.reset(qro_text::NodeUtils::CreateParagraphNode(false, leaf->GetFormatIndex(),
                                                               paragraph->GetFormatIndex()));
        qro_write::appendDirectedText(*content, text, leaf->GetFormatIndex(),
                                      session.GetDocument()->GetFormatManager());
    }
    const int length = static_cast<int>(text.size());
    const auto getSize = [&story] { return static_cast<int>(story.GetRootNode()->GetSize()); };
    const int size = getSize();
    const auto remove = [&](int offset) {
        return removeLetters(session, match.storyId, offset, offset + match.GetHigh() - start,
                             &scope_.GetEdit());
    };
    const TextStretch old{start, match.GetHigh()};
    // The new text goes in front of the old, which moves by length. For a match from 5 to 8 and
    // two letters, the old text then stands from 7 to 10, and the removal starts at 7. Without a
    // text, length is 0 and only the removal is left.
    const auto replace = [&] {
        return (!content || insertReplacement(session, match.storyId, old, std::move(content), old,
                                              &scope_.GetEdit())) &&
               remove(start + length);
    };
    const auto insert = [&] {
        return !content || insertContentsTo(session, match.storyId, start, std::move(content),
                                            &scope_.GetEdit());
    };
    // Comments and bookmarks on the old text stay with the new one when that is there first.
    // Paragraphs that become one have to do so before, as they decide on its format.
    const int paragraphEnd =
        qro_text::NodeUtils::GetAbsStart(*paragraph) + static_cast<int>(paragraph->GetSize());
    // In a paragraph from 0 to 10 the mark is at 9. A match from 7 to 9 leaves it alone and is
    // replaced; one from 7 to 10 takes it in, and is removed before the new text comes.
    const bool isReplaced = old.end < paragraphEnd ? replace() : remove(start) && insert();
    if (!isReplaced)
        return false;
    // Measured by the story, since removeLetters leaves what hangs on the text. If a match of 4
    // holds one comment mark, 3 letters go and 2 new ones come: the size changes by -1, and the
    // match now has a length of 3.
    MoveCaret(match, match.GetHigh() - start + getSize() - size);
    return true;
}

void MatchReplacement::MoveCaret(const Range& match, int length) {
    // Has to be asked before the gap is closed, which puts a caret from inside the match at its
    // start. With a match from 5 to 8 and a new length of 2, a caret at 6 goes to 5 and then to 7,
    // behind the new text; one at 5 stays in front.
    const bool isBehind = caret_.storyId == match.storyId && caret_.start > match.GetLow();
    // The 0 leaves the matches as they are: those before don't move, and those behind are done.
    CloseGap(match.storyId, match.GetLow(), match.GetHigh(), 0);
    if (isBehind)
        caret_.start = caret_.end = caret_.start + length;
}

bool MatchReplacement::DissolveCutFields(size_t index) {
    WriteDocumentSession& session = scope_.GetSession();
    const int storyId = matches_[index].storyId;
    const qro_write::Story& story = *session.GetDocument()->GetStory(storyId);
    while (const qro_write::Field* field = findCutField(story, matches_[index])) {
        // Both offsets are read before removeField, since the field is not to be used after it.
        const int begin = field->GetBeginPos();
        const int end = field->GetEndPos();
        int resultEnd = 0;
        if (!removeField(session, storyId, begin, &scope_.GetEdit(), resultEnd))
            return false;
        // The end mark is taken out first, as closing the gap in front would shift it. With marks
        // at 10 and 20 and five shown characters, resultEnd is 15, and the front gap goes from 10
        // to 15. A match from 17 to 24 becomes 17 to 23 and then 12 to 18.
        CloseGap(storyId, end, end + 1, index + 1);
        CloseGap(storyId, begin, end - (resultEnd - begin), index + 1);
    }
    return true;
}

void MatchReplacement::CloseGap(int storyId, int start, int end, size_t matchCount) {
    // Stops at the first match of another story, so the matches of one story have to stand
    // together.
    for (size_t index = matchCount; index-- > 0 && matches_[index].storyId == storyId;)
        closeGap(matches_[index], start, end);
    if (caret_.storyId == storyId)
        closeGap(caret_, start, end);
}

}  // namespace qro_write_ctrl
