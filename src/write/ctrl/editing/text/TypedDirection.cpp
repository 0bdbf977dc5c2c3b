#include "write/ctrl/editing/text/TypedDirection.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "base/characters/CharacterType.h"
#include "base/characters/ICharacterAttributes.h"
#include "base/environment/Environment.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TextNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/editing/formats/FormatContext.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_ctrl {

using qro_text::ParagraphNode;
using qro_text::RunFormat;

namespace {

bool isInWord(char16_t unit) {
    using qro_base::CharacterType;
    return CharacterType::charTypes[unit] & (CharacterType::LETTER | CharacterType::DIGIT);
}

bool isLetter(char16_t unit) {
    return qro_base::CharacterType::charTypes[unit] & qro_base::CharacterType::LETTER;
}

// Blanks and punctuation. Nodes and the codes of fields stand there as control characters.
bool isInGap(char16_t unit) {
    return unit >= u' ' && !isInWord(unit);
}

const qro_text::Node* findText(const qro_write::Story& story, int position) {
    const qro_text::Node* run =
        position >= 0 ? GetNode(story, qro_text::NODE_TEXT, position, true) : nullptr;
    return run && run->GetUsage() == 0 ? run : nullptr;
}

// Text that is marked so already stays as it is.
void markDirection(WriteDocumentSession& session, const qro_write::Story& story, int position,
                   bool rightToLeft, qro_ctrl::CompoundEdit* edit) {
    if (findMark(session, story, position).value_or(rightToLeft) == rightToLeft)
        return;
    auto& formats = session.GetDocument()->GetFormatManager().GetRunFormats();
    const int index = findText(story, position)->GetFormatIndex();
    RunFormat format = index >= 0 ? *formats.Get(index) : RunFormat();
    format.SetRtl(rightToLeft);
    ApplyNewRunFormat(session, story.GetId(), position, 1, formats.Register(format), edit);
}

// Some files mark whole texts, also the Latin words in them. Blanks between those have to go on
// with them. The letter at an index stands at a position.
bool isMarkedAgainstItself(WriteDocumentSession& session, const qro_write::Story& story,
                           int position, std::u16string_view text, size_t index) {
    using qro_base::ICharacterAttributes;
    return findMark(session, story, position).value_or(false) &&
           qro_base::Environment::GetInstance()->GetCharacterAttributes()->GetDirectionAt(
               text, index) == ICharacterAttributes::LEFT_TO_RIGHT;
}

// Marks text of a story with its direction.
void markDirections(WriteDocumentSession& session, const qro_write::Story& story, int start,
                    std::u16string_view text, const qro_write::TextSurroundings& place,
                    qro_ctrl::CompoundEdit* edit) {
    int position = start;
    for (const qro_write::DirectedPiece& piece : qro_write::cutByDirection(text, place)) {
        for (const int end = start + static_cast<int>(piece.end); position < end; ++position)
            markDirection(session, story, position, piece.rightToLeft, edit);
    }
}

// Takes the marks from what turns with a text that takes the place of another one.
void unmarkTurned(WriteDocumentSession& session, const qro_write::Story& story, int position,
                  std::u16string_view typed, int end, qro_ctrl::CompoundEdit* edit) {
    qro_write::TextSurroundings place = findTextSurroundings(session, story, position, end);
    place.before += typed;
    const size_t offset = place.before.size();
    std::vector<size_t> places = qro_write::findPlacesTurnedBy(place.before + place.behind, offset);
    // What isn't marked follows its neighbours anyway.
    std::erase_if(places, [&](size_t index) {
        return !findMark(session, story, end + static_cast<int>(index - offset)).value_or(false);
    });
    const auto letter = std::ranges::find_if(place.behind, isLetter) - place.behind.begin();
    const bool isWholeMarked = letter < std::ssize(place.behind) &&
                               isMarkedAgainstItself(session, story, end + static_cast<int>(letter),
                                                     place.behind, static_cast<size_t>(letter));
    if (places.empty() || isWholeMarked)
        return;
    const std::u16string behind = std::exchange(place.behind, {});
    place.settlesBrackets = true;
    const std::vector<qro_write::DirectedPiece> pieces = qro_write::cutByDirection(behind, place);
    for (const size_t index : places) {
        const auto piece =
            std::ranges::upper_bound(pieces, index - offset, {}, &qro_write::DirectedPiece::end);
        if (!piece->rightToLeft)
            markDirection(session, story, end + static_cast<int>(index - offset), false, edit);
    }
}

}  // namespace

std::optional<bool> findMark(WriteDocumentSession& session, const qro_write::Story& story,
                             int position) {
    const qro_text::Node* run = findText(story, position);
    if (!run)
        return std::nullopt;
    const int format = run->GetFormatIndex();
    return format >= 0 &&
           session.GetDocument()->GetFormatManager().GetRunFormats().Get(format)->GetRtl();
}

qro_write::TextSurroundings findTextSurroundings(WriteDocumentSession& session,
                                                 const qro_write::Story& story, int position,
                                                 int end) {
    const bool rightToLeft = session.GetFormatContext().GetStatus().paragraph.bidi == 1;
    const ParagraphNode* paragraph = GetParagraphNode(story, position);
    if (!paragraph)
        return {.rightToLeft = rightToLeft};
    qro_write::TextSurroundings place = qro_write::findSurroundings(
        *paragraph, position - qro_write::NodeUtils::GetAbsStart(*paragraph), rightToLeft);
    place.behind.erase(0, static_cast<size_t>(std::max(end - position, 0)));
    return place;
}

void settleDirectionBefore(WriteDocumentSession& session, const qro_write::Story& story,
                           int position, std::u16string_view typed, int end,
                           qro_ctrl::CompoundEdit* edit) {
    const qro_write::TextSurroundings place =
        findTextSurroundings(session, story, position, std::max(end, position));
    const size_t offset = place.before.size();
    std::u16string whole = place.before;
    whole += typed;
    whole += place.behind;
    const auto settle = [&](size_t inGap) {
        size_t first = inGap;
        while (first > 0 && isInGap(whole[first - 1]))
            --first;
        size_t last = inGap;
        while (last < offset && isInGap(whole[last]))
            ++last;
        // A sign that isn't marked shows the number behind it where it belongs.
        if (last == offset && first < last && qro_write::continuesNumber(whole, last) &&
            !findMark(session, story, position - 1).value_or(true))
            --last;
        const int start = position - static_cast<int>(offset - first);
        size_t letter = first;
        while (letter > 0 && !isLetter(whole[letter - 1]))
            --letter;
        if (letter > 0 &&
            isMarkedAgainstItself(session, story, start - static_cast<int>(first - letter) - 1,
                                  whole, letter - 1))
            return;
        const qro_write::TextSurroundings around{.before = whole.substr(0, first),
                                                 .behind = whole.substr(last),
                                                 .rightToLeft = place.rightToLeft,
                                                 .markBefore = findMark(session, story, start - 1),
                                                 .settlesBrackets = true};
        markDirections(session, story, start,
                       std::u16string_view(whole).substr(first, last - first), around, edit);
    };
    if (end > position || std::ranges::any_of(typed, isInWord))
        settle(offset);
    const auto known = std::u16string_view(whole).substr(0, offset + typed.size());
    for (const size_t opening : qro_write::findBracketsAround(known, offset))
        settle(opening);
}

void settleDirectionBehind(WriteDocumentSession& session, const qro_write::Story& story,
                           int position, std::u16string_view typed, int end,
                           qro_ctrl::CompoundEdit* edit) {
    if (end > position || std::ranges::any_of(typed, isInWord))
        unmarkTurned(session, story, position, typed, std::max(end, position), edit);
}

void settleDirectionAt(WriteDocumentSession& session, const qro_write::Story& story, int position,
                       qro_ctrl::CompoundEdit* edit) {
    const qro_write::TextSurroundings place = findTextSurroundings(session, story, position);
    const size_t offset = place.before.size();
    // Brackets around the place turn with what is in them.
    std::vector<size_t> places = qro_write::findBracketsAround(place.before + place.behind, offset);
    places.push_back(offset);
    for (size_t first : places) {
        while (first > 0 && !isLetter(place.before[first - 1]))
            --first;
        const int start = position - static_cast<int>(offset - first);
        if (first > 0 && isMarkedAgainstItself(session, story, start - 1, place.before, first - 1))
            continue;
        unmarkTurned(session, story, start, {}, start, edit);
    }
}

}  // namespace qro_write_ctrl
