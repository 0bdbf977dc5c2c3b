/*
 * Walks the node tree of a story down to its paragraphs, builds the text that a paragraph shows
 * and looks for the wanted text in it. Beside the shown characters runs a list of their places in
 * the story, from which the offsets of a hit become a range again. The wanted text goes through
 * the same joining of accents and folding of case, else the two couldn't be compared. A field that
 * is being skipped may outlast its paragraph, so this state is reset per story, while the count of
 * matches runs on over several searches.
 */
#include "write/ctrl/navigation/TextSearch.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "base/characters/CharacterType.h"
#include "base/environment/Environment.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/ComputedResults.h"
#include "write/ctrl/navigation/MathRanges.h"
#include "write/ctrl/story/FindInfoItem.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_write::Field;

namespace {

bool isInWord(char16_t character) {
    return CharacterType::charTypes[character] & (CharacterType::LETTER | CharacterType::DIGIT);
}

// What people type for a letter in either case: the small sigma has another form at the end of a
// word, and Turkish has an i with a dot and one without, in both cases.
char16_t foldCase(char16_t character) {
    constexpr char16_t DOTLESS_SMALL_I = 0x0131;
    constexpr char16_t DOTTED_CAPITAL_I = 0x0130;
    constexpr char16_t FINAL_SIGMA = 0x03C2;
    constexpr char16_t SIGMA = 0x03C3;
    switch (character) {
        case DOTLESS_SMALL_I:
        case DOTTED_CAPITAL_I:
            return u'i';
        case FINAL_SIGMA:
            return SIGMA;
        default:
            return CharacterType::ToLowerCase(character);
    }
}

// 0 when there is no character for both.
char16_t joinAccent(char16_t letter, char16_t accent) {
    constexpr char16_t FIRST = 0x0300;
    constexpr char16_t LAST = 0x036F;
    auto* attributes = qro_base::Environment::GetInstance()->GetCharacterAttributes();
    const uint32_t both =
        accent >= FIRST && accent <= LAST && attributes ? attributes->Compose(letter, accent) : 0;
    // A joined character beyond 0xFFFF wouldn't fit into one char16_t, so it counts as none.
    return both <= 0xFFFF ? static_cast<char16_t>(both) : u'\0';
}

}  // namespace

TextSearch::TextSearch(qro_write::Document& document, std::u16string text, bool matchCase,
                       bool wholeWord)
    : document_(document), matchCase_(matchCase), wholeWord_(wholeWord) {
    // AppendShown works on shown_, so the wanted text is built there and then moved out. The place
    // 0 is a filler: ReadText clears the places before a match reads them.
    for (const char16_t character : text)
        AppendShown(character, 0);
    text_ = std::move(shown_);
    Fold(text_);
}

void TextSearch::Search(const qro_write::Story& story, FindInfoItem& matches) {
    // An empty text would be found at offset 0 with the end 0, and AddMatch would then read the
    // place before the first one.
    if (text_.empty())
        return;
    story_ = &story;
    matches_ = &matches;
    // A field that was left open at the end of the last story must not swallow the text of this
    // one.
    skippedTo_ = nullptr;
    SearchNode(*story.GetRootNode());
}

void TextSearch::SearchNode(const qro_text::Node& node) {
    if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
        SearchParagraph(static_cast<const qro_text::ParagraphNode&>(node));
        return;
    }
    if (node.IsLeaf())
        return;
    const auto& parent = static_cast<const qro_text::CompositeNode&>(node);
    for (int index = 0; index < parent.GetChildCount() && count_ < MAX_MATCHES; ++index)
        SearchNode(*parent.GetChildNode(index));
}

void TextSearch::SearchParagraph(const qro_text::ParagraphNode& paragraph) {
    ReadText(paragraph);
    const size_t length = text_.size();
    size_t start = shown_.find(text_);
    while (start != std::u16string::npos && count_ < MAX_MATCHES) {
        const size_t end = start + length;
        const bool isWordStart = start == 0 || !isInWord(shown_[start - 1]);
        const bool isWordEnd = end == shown_.size() || !isInWord(shown_[end]);
        if (!wholeWord_ || (isWordStart && isWordEnd))
            AddMatch(static_cast<int>(start), static_cast<int>(end));
        // A hit that starts inside a word is tried again one character on, because a whole word
        // may overlap it: in "ba a a", the text "a a" is found at 1, behind the b, and then
        // properly at 3. Otherwise the search goes on at the end, which keeps matches apart.
        start = shown_.find(text_, wholeWord_ && !isWordStart ? start + 1 : end);
    }
}

void TextSearch::ReadText(const qro_text::ParagraphNode& paragraph) {
    shown_.clear();
    places_.clear();
    fields_.clear();
    const int paragraphStart = qro_text::NodeUtils::GetAbsStart(paragraph);
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const qro_text::Node& run = *paragraph.GetChildNode(index);
        // Field marks are looked at before the test for skipped text, as only they can end the
        // skipping.
        if (run.IsField()) {
            PassFieldMark(static_cast<const qro_write::FieldNode&>(run));
            continue;
        }
        if (skippedTo_ || run.GetNodeType() == qro_text::NODE_COMMENT_REF)
            continue;
        std::u16string text;
        uint64_t length = run.GetSize();
        paragraph.FillContents(text, static_cast<uint64_t>(run.GetStart()), length);
        int place = paragraphStart + run.GetStart();
        for (const char16_t character : text)
            AppendShown(character, place++);
    }
    // Folding replaces characters one for one, so offsets still fit the places.
    Fold(shown_);
}

// Keeps shown_ and places_ equally long: an accent that joins stretches the last place instead of
// adding one. An e at 10 with an accent at 11 becomes one character with the place 10 to 12.
void TextSearch::AppendShown(char16_t character, int place) {
    const char16_t both = shown_.empty() ? u'\0' : joinAccent(shown_.back(), character);
    if (both != u'\0') {
        shown_.back() = both;
        places_.back().end = place + 1;
    } else {
        shown_ += character;
        places_.push_back({place, place + 1});
    }
}

void TextSearch::PassFieldMark(const qro_write::FieldNode& mark) {
    // Marks within a skipped part are passed over, so fields nested there aren't recorded. The
    // awaited mark ends the skipping and is then handled like any other.
    if (skippedTo_ && skippedTo_ != &mark)
        return;
    skippedTo_ = nullptr;
    const Field* field = mark.GetField();
    if (!field)
        return;
    const bool isCodeShown = field->HasFlag(Field::FLAG_CODE_SHOWN);
    const auto position = static_cast<int>(shown_.size());
    if (&mark == field->GetBeginNode()) {
        // The end stays open until the end mark comes, so a field that goes on in a later
        // paragraph overlaps all the text behind its start.
        fields_.push_back({field, position, std::numeric_limits<int>::max()});
        if (!isCodeShown)
            SkipTo(mark,
                   field->GetSeparatorNode() ? field->GetSeparatorNode() : field->GetEndNode());
    } else if (&mark == field->GetSeparatorNode()) {
        if (isCodeShown)
            SkipTo(mark, field->GetEndNode());
    } else {
        const auto begun = std::ranges::find(fields_, field, &ShownField::field);
        if (begun != fields_.end())
            begun->end = position;
        else
            fields_.push_back({field, -1, position});
    }
}

void TextSearch::SkipTo(const qro_write::FieldNode& from, const qro_text::Node* mark) {
    using qro_text::NodeUtils;
    // The walk only goes forward: a mark that lies before this one wouldn't come any more, and the
    // rest of the story would be left out.
    if (mark && mark->GetParent() && NodeUtils::GetTopNode(*mark) == NodeUtils::GetTopNode(from) &&
        NodeUtils::GetAbsStart(*mark) > NodeUtils::GetAbsStart(from))
        skippedTo_ = mark;
}

// The end is taken from the last character and not from the one behind it, which may not exist or
// may stand beyond a skipped field code.
void TextSearch::AddMatch(int start, int end) {
    Range match(story_->GetId(), places_[start].start, places_[end - 1].end, Range::FORWARD,
                Range::BACKWARD, -1, -1);
    if (IsMathRange(match, document_) || IsHidden(match) || HoldsHeaderNumber(start, end) ||
        !FitToFields(start, end, match))
        return;
    matches_->AddRange(match);
    ++count_;
}

// With a field shown from 5 to 10, a match from 3 to 12 is widened to the marks of the field, one
// from 6 to 8 stays as it is, and one from 3 to 7 is refused. One from 5 to 10 fits both ways and
// is decided after the loop.
bool TextSearch::FitToFields(int start, int end, Range& match) const {
    const auto takeIn = [&match](const Field& field) {
        match.start = std::min(match.start, field.GetBeginPos());
        match.end = std::max(match.end, field.GetEndPos() + 1);
    };
    const Field* same = nullptr;
    for (const ShownField& shown : fields_) {
        if (shown.end <= start || shown.start >= end)
            continue;
        const bool isHeld = start <= shown.start && shown.end <= end;
        const bool isAround = shown.start <= start && end <= shown.end;
        if (isHeld && isAround)
            same = shown.field;
        else if (isHeld)
            takeIn(*shown.field);
        else if (!isAround)
            return false;
    }
    // Of fields in each other, the innermost one.
    if (same && !same->HasFlag(Field::FLAG_CODE_SHOWN))
        takeIn(*same);
    return true;
}

bool TextSearch::HoldsHeaderNumber(int start, int end) const {
    return GetDrawingContainerIndex(story_) == qro_write::DrawingGroupContainer::HEADER_FOOTER &&
           std::ranges::any_of(fields_, [&](const ShownField& shown) {
               return shown.end > start && shown.start < end &&
                      isPageNumber(document_, story_->GetId(), *shown.field);
           });
}

bool TextSearch::IsHidden(const Range& match) const {
    // For a match from 10 to 14, a visible position of 10 to 13 keeps it, while 14 or 9 means that
    // it is hidden.
    const int shown = confirmVisiblePosition(document_, match.storyId, match.GetLow());
    return shown < match.GetLow() || shown >= match.GetHigh();
}

void TextSearch::Fold(std::u16string& text) const {
    if (!matchCase_)
        std::ranges::transform(text, text.begin(), foldCase);
}

}  // namespace qro_write_ctrl
