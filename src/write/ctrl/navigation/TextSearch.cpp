#include "write/ctrl/navigation/TextSearch.h"

#include <algorithm>
#include <utility>

#include "base/characters/CharacterType.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/navigation/CaretQueries.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/MathRanges.h"
#include "write/ctrl/story/FindInfoItem.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_write::Field;

namespace {

bool isInWord(char16_t character) {
    return CharacterType::charTypes[character] & (CharacterType::LETTER | CharacterType::DIGIT);
}

}  // namespace

TextSearch::TextSearch(qro_write::Document& document, std::u16string text, bool matchCase,
                       bool wholeWord)
    : document_(document), text_(std::move(text)), matchCase_(matchCase), wholeWord_(wholeWord) {
    std::ranges::transform(text_, text_.begin(), [this](char16_t c) { return Fold(c); });
}

void TextSearch::Search(const qro_write::Story& story, FindInfoItem& matches) {
    if (text_.empty())
        return;
    story_ = &story;
    matches_ = &matches;
    FindFields();
    SearchNode(*story.GetRootNode());
}

void TextSearch::FindFields() {
    fields_.clear();
    for (const Field* field : story_->GetFieldManager().GetAllFields()) {
        const int begin = field->GetBeginPos();
        // Damaged files leave marks out.
        const int end = std::max({begin, field->GetSeparatorPos(), field->GetEndPos()}) + 1;
        if (!fields_.empty() && begin < fields_.back().end)
            fields_.back().end = std::max(fields_.back().end, end);
        else
            fields_.push_back({begin, end});
    }
}

bool TextSearch::IsInField(const Range& match) const {
    const auto field = std::ranges::upper_bound(fields_, match.GetLow(), {}, &TextStretch::end);
    return field != fields_.end() && field->start < match.GetHigh();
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
    const auto& characters = paragraph.GetText();
    const auto length = static_cast<int>(text_.size());
    const int last = characters.Size() - length;
    for (int offset = 0; offset <= last && count_ < MAX_MATCHES;) {
        if ((wholeWord_ && offset > 0 && isInWord(characters[offset - 1])) ||
            !IsAt(paragraph, offset)) {
            ++offset;
            continue;
        }
        if (!wholeWord_ || offset == last || !isInWord(characters[offset + length]))
            AddMatch(qro_text::NodeUtils::GetAbsStart(paragraph) + offset);
        offset += length;
    }
}

bool TextSearch::IsAt(const qro_text::ParagraphNode& paragraph, int offset) const {
    const auto& characters = paragraph.GetText();
    for (const char16_t wanted : text_) {
        if (Fold(characters[offset++]) != wanted)
            return false;
    }
    return true;
}

void TextSearch::AddMatch(int position) {
    const auto length = static_cast<int>(text_.size());
    Range match(story_->GetId(), position, position + length, Range::FORWARD, Range::BACKWARD, -1,
                -1);
    if (IsMathRange(match, document_) || IsHidden(match) ||
        (IsInField(match) && !FitToFields(match)))
        return;
    matches_->AddRange(match);
    ++count_;
}

bool TextSearch::FitToFields(Range& match) const {
    const int length = match.GetHigh() - match.GetLow();
    const qro_write::FieldManager& fields = story_->GetFieldManager();
    if (const auto coded = fields.FindFieldsOfInstruction(match.GetLow(), length);
        coded && std::ranges::any_of(*coded, [](const Field* field) {
            return !field->HasFlag(Field::FLAG_CODE_SHOWN);
        }))
        return false;
    if (const auto cut = fields.FindInvalidFields(match.GetLow(), length))
        adjustRangeForFields(match, cut.get());
    else
        expandIfRangeFitFieldResult(fields, match);
    return true;
}

bool TextSearch::IsHidden(const Range& match) const {
    const int shown = confirmVisiblePosition(document_, match.storyId, match.GetLow());
    return shown < match.GetLow() || shown >= match.GetHigh();
}

char16_t TextSearch::Fold(char16_t character) const {
    return matchCase_ ? character : CharacterType::ToLowerCase(character);
}

}  // namespace qro_write_ctrl
