#include "write/ctrl/editing/text/TextChange.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/characters/CharacterType.h"
#include "text/TextUtils.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/text/DeletedText.h"
#include "write/ctrl/story/Range.h"
#include "write/model/Story.h"
#include "write/model/nodes/SoftHyphenNode.h"
#include "write/model/nodes/SymbolNode.h"

namespace qro_write_ctrl {

namespace {

// In the place of what isn't text, so that it is like no letter.
constexpr char16_t NO_LETTER = 0;

// A text as a keyboard knows it, and where each letter stands in the story.
struct KnownText {
    std::u16string letters;
    std::vector<int> places;
};

char16_t getLetter(const qro_text::Node& leaf, int offset) {
    switch (leaf.GetNodeType()) {
        case qro_text::NODE_TEXT:
        case qro_text::NODE_FOOTNOTE_REF:
        case qro_text::NODE_ENDNOTE_REF:
            // Keyboards know the mark of a note as a character, and send it back with a sentence.
            return leaf.GetUsage() == 0
                       ? static_cast<const qro_text::ParagraphNode&>(*leaf.GetParent())
                             .GetText()[offset]
                       : NO_LETTER;
        case qro_text::NODE_SYMBOL:
            return static_cast<const qro_write::SymbolNode&>(leaf).GetCharacter();
        case qro_text::NODE_SOFT_HYPHEN:
            return qro_write::SoftHyphenNode::GetPlainCharacter();
        default:
            return NO_LETTER;
    }
}

KnownText readKnownText(const qro_write::Story& story, int start, int end) {
    KnownText known;
    while (start < end) {
        const qro_text::Node* leaf = story.GetRootNode()->GetChildNode(start, qro_text::NODE_NONE);
        if (!leaf)
            break;
        const int leafStart = qro_text::NodeUtils::GetAbsStart(*leaf);
        const int leafEnd = std::min(leafStart + static_cast<int>(leaf->GetSize()), end);
        for (; start < leafEnd && !hangsOnText(*leaf); ++start) {
            known.letters += getLetter(*leaf, leaf->GetStart() + start - leafStart);
            known.places.push_back(start);
        }
        start = leafEnd;
    }
    return known;
}

bool cutsLetter(std::u16string_view text, size_t index) {
    using qro_text_ctrl::TextUtils;
    return index > 0 && index < text.size() && TextUtils::IsHighSurrogate(text[index - 1]) &&
           TextUtils::IsLowSurrogate(text[index]);
}

bool isBlank(char16_t c) {
    using qro_base::CharacterType;
    return CharacterType::charTypes[c] & CharacterType::WHITE_SPACE;
}

// Whether the text goes on in the middle of a word at an index.
bool goesOnWithWord(std::u16string_view text, size_t index) {
    return index == 0 || (!isBlank(text[index - 1]) && !isBlank(text[index]));
}

}  // namespace

TextChange findTextChange(const qro_write::Story& story, const Range& replaced,
                          std::u16string_view text) {
    const KnownText old = readKnownText(story, replaced.GetLow(), replaced.GetHigh());
    const std::u16string_view letters = old.letters;
    const auto first = std::ranges::mismatch(letters, text).in1;
    auto same = static_cast<size_t>(first - letters.begin());
    same -= cutsLetter(letters, same) || cutsLetter(text, same);
    const std::u16string_view oldRest = letters.substr(same);
    const std::u16string_view newRest = text.substr(same);
    const auto last =
        std::mismatch(oldRest.rbegin(), oldRest.rend(), newRest.rbegin(), newRest.rend()).first;
    auto sameEnd = static_cast<size_t>(last - oldRest.rbegin());
    sameEnd -= cutsLetter(oldRest, oldRest.size() - sameEnd) ||
               cutsLetter(newRest, newRest.size() - sameEnd);
    if (sameEnd > 0) {
        // A new word may end like the old text by chance. It isn't spread around what hangs there,
        // as keyboards take it to be in one piece.
        const size_t kept = letters.size() - sameEnd;
        const bool hasMarks = old.places[kept] - old.places[same] > static_cast<int>(kept - same);
        if (hasMarks && goesOnWithWord(text, text.size() - sameEnd))
            sameEnd = 0;
    }

    TextChange change{};
    change.oldStart = old.places.front();
    change.oldEnd = old.places.back() + 1;
    change.start = same > 0 ? old.places[same - 1] + 1 : change.oldStart;
    change.end = sameEnd > 0 ? old.places[letters.size() - sameEnd] : change.oldEnd;
    change.text = newRest.substr(0, newRest.size() - sameEnd);
    const bool isAddition = same + sameEnd == letters.size();
    change.look = old.places[isAddition && same > 0 ? same - 1 : same];
    return change;
}

}  // namespace qro_write_ctrl
