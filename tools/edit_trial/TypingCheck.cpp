/*
 * Compares a story before and after an edit that swaps one word for another. The constructor
 * records the letters with their looks, and the ranges of bookmarks and comments; FindFault reads
 * both lists again and holds them against the record, with all that lies behind the word shifted
 * by the change in length. So the object has to be built before the edit and asked after it. Both
 * readings go through the same functions, and an index into the letters is at once a position in
 * the story.
 */
#include "TypingCheck.h"

#include <algorithm>
#include <mutex>

#include "base/characters/CharacterType.h"
#include "base/characters/Utf8.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/RunNodeTracer.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/formats/FormatManager.h"

namespace edit_trial {

using qro_base::CharacterType;
using qro_text::Node;

// The range is half-open and has to lie within the story, as its positions index letters_
// directly. ReadLetters and ReadPlaces take the layout lock for themselves and have let go of it
// before the body takes it.
TypingCheck::TypingCheck(qro_write_ctrl::WriteDocumentSession& session, int start, int end)
    : session_(session), start_(start), end_(end), letters_(ReadLetters()), places_(ReadPlaces()) {
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    const qro_text::CompositeNode& root = *GetStory().GetRootNode();
    const auto isLetter = [&](int position) {
        const Node* leaf = root.GetChildNode(position, qro_text::NODE_NONE);
        return leaf && leaf->GetNodeType() == qro_text::NODE_TEXT && leaf->GetUsage() == 0 &&
               !IsHidden(position);
    };
    // One position that isn't plain text settles isPlain_, yet the loop goes on, since word_ needs
    // the whole range.
    for (int position = start; position < end; ++position) {
        isPlain_ &= isLetter(position);
        word_ += letters_[static_cast<size_t>(position)].unit;
    }
    // With no letters to look at, the one before the place decides. At position 0 there is none,
    // so the very start of a story isn't plain.
    if (start == end)
        isPlain_ = start > 0 && isLetter(start - 1);
}

std::string TypingCheck::FindFault(const std::u16string& word) const {
    const std::vector<Letter> letters = ReadLetters();
    const auto growth = static_cast<int>(word.size()) - (end_ - start_);
    // A negative growth wraps around in the cast and back in the sum: 10 letters and a growth of
    // -2 give 8. The comparisons below rely on this check, as it keeps their indexes within both
    // lists.
    if (letters.size() != letters_.size() + static_cast<size_t>(growth))
        return "more than the word has gone or come";
    const int newEnd = end_ + growth;
    // True as long as the new word repeats the old one from its start. From "teh" to "the" just
    // the t has to keep its look. From "cat" to "cats" c and a do, but not t, the last letter of
    // the old word.
    bool stays = true;
    for (size_t index = 0; index < word.size(); ++index) {
        if (letters[static_cast<size_t>(start_) + index].unit != word[index])
            return "the word isn't \"" + qro_base::ToUtf8(word) + "\"";
        // The last letter may have gone and come again, as the one before it looks.
        stays &= index + 1 < word_.size() && word[index] == word_[index];
        if (stays && letters[static_cast<size_t>(start_) + index] !=
                         letters_[static_cast<size_t>(start_) + index])
            return "a letter that stays looks different";
    }
    if (!std::equal(letters_.begin(), letters_.begin() + start_, letters.begin()))
        return "the text before the word has changed";
    // Since the sizes agree, what follows end_ before is as long as what follows newEnd now.
    if (!std::equal(letters_.begin() + end_, letters_.end(), letters.begin() + newEnd))
        return "the text behind the word has changed";

    const std::vector<Place> places = ReadPlaces();
    // Places are paired by their index in the sorted lists, which needs lists of one length.
    if (places.size() != places_.size())
        return "a bookmark or comment has gone";
    for (size_t index = 0; index < places.size(); ++index) {
        const Place& before = places_[index];
        const Place& after = places[index];
        // What begins or ends inside the word may move with its letters.
        const auto isKept = [&](int old, int now) {
            // At an empty range, a place that begins or ends right there may land before, in or
            // behind what was typed.
            const bool isTypedAt = start_ == end_ && old == start_;
            if (isTypedAt || (old > start_ && old < end_))
                return now >= start_ && now <= newEnd;
            // Say a word at 10-13 becomes five letters long, a growth of 2: an end at 13 has to be
            // at 15 now, a start at 10 still at 10, while one at 11 may be anywhere from 10 to 15.
            return now == (old >= end_ ? old + growth : old);
        };
        if (before.name != after.name || !isKept(before.start, after.start) ||
            !isKept(before.end, after.end))
            return before.name + " no longer stands on its words: " + std::to_string(before.start) +
                   "-" + std::to_string(before.end) + " became " + std::to_string(after.start) +
                   "-" + std::to_string(after.end);
    }
    return {};
}

const qro_write::Story& TypingCheck::GetStory() const {
    const int focused = session_.GetSelection().GetFocusRange()->storyId;
    const int original =
        session_.GetHeaderFooterInstanceManager()->GetOriginalHeaderFooterStoryId(focused);
    return *session_.GetDocument()->GetStory(original < 0 ? focused : original);
}

// The separator itself isn't hidden: a field that begins at 4 with its separator at 9 hides 4 to
// 8.
bool TypingCheck::IsHidden(int position) const {
    return std::ranges::any_of(
        GetStory().GetFieldManager().GetAllFields(), [position](const qro_write::Field* field) {
            return position >= field->GetBeginPos() && position < field->GetSeparatorPos();
        });
}

std::vector<TypingCheck::Letter> TypingCheck::ReadLetters() const {
    const std::lock_guard lock(session_.GetLayoutTreeMutex());
    auto& root = *GetStory().GetRootNode();
    const auto& formats = session_.GetDocument()->GetFormatManager().GetRunFormats();
    std::vector<Letter> letters;
    qro_text::RunNodeTracer tracer(root, 0, static_cast<int>(root.GetSize()));
    while (tracer.MoveNext()) {
        const Node& run = *tracer.GetNode();
        const auto* paragraph = run.GetParent()->GetNodeType() == qro_text::NODE_PARAGRAPH
                                    ? static_cast<const qro_text::ParagraphNode*>(run.GetParent())
                                    : nullptr;
        const int format = run.GetFormatIndex();
        const qro_text::RunFormat look = format >= 0 ? *formats.Get(format) : qro_text::RunFormat();
        qro_text::RunFormat undirected = look;
        undirected.SetRtl(false);
        for (int offset = 0; offset < static_cast<int>(run.GetSize()); ++offset) {
            const char16_t unit = paragraph ? paragraph->GetText()[run.GetStart() + offset] : u'\n';
            const bool isLetter = CharacterType::charTypes[unit] & CharacterType::LETTER;
            // The count of letters so far is the position of this one, as the runs are read from 0
            // on without gaps.
            const bool isShown = !IsHidden(static_cast<int>(letters.size()));
            letters.push_back({unit, isLetter && isShown ? look : undirected});
        }
    }
    return letters;
}

std::vector<TypingCheck::Place> TypingCheck::ReadPlaces() const {
    const std::lock_guard lock(session_.GetLayoutTreeMutex());
    const qro_write::Document& document = *session_.GetDocument();
    const qro_write::Story& story = GetStory();
    std::vector<Place> places;
    if (const auto* bookmarks = story.GetBookmarkManager()) {
        for (const auto* bookmark : bookmarks->GetBookmarks())
            places.push_back({"bookmark " + qro_base::ToUtf8(bookmark->GetName()),
                              bookmark->GetRange().GetStart(), bookmark->GetRange().GetEnd()});
    }
    // Comments are kept for the whole document, so those on other stories are left out by their
    // root.
    for (const auto* comment : document.GetCommentManager().GetComments()) {
        if (comment->GetCommentedRoot() == story.GetRootNode())
            places.push_back({"comment " + std::to_string(comment->GetId()),
                              comment->GetRange().GetStart(), comment->GetRange().GetEnd()});
    }
    // Sorted by name, the lists can be compared even if an edit has changed the order in which the
    // managers hold them.
    std::ranges::sort(places, {}, &Place::name);
    return places;
}

}  // namespace edit_trial
