/*
 * Moves a position in a story to the edge of what a reader sees as one character, which may
 * consist of several code points and even more UTF-16 units. The two functions at the end build a
 * CharacterEdges for the paragraph at the position, which steps back or forth for as long as
 * IsInside finds the offset within a character. A position that is on an edge already, or has no
 * paragraph, comes back unchanged.
 */
#include "write/ctrl/story/WholeCharacters.h"

#include "text/TextUtils.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/story/StorySpans.h"

namespace qro_write_ctrl {

using qro_text::ParagraphNode;
using qro_text_ctrl::TextUtils;

namespace {

constexpr char32_t ZERO_WIDTH_JOINER = 0x200D;
constexpr char32_t KEYCAP = 0x20E3;

constexpr bool isBetween(char32_t c, char32_t first, char32_t last) {
    return c >= first && c <= last;
}

// These choose a form of the character before them, so IsInside joins them to whatever that is.
constexpr bool isVariant(char32_t c) {
    return isBetween(c, 0xFE00, 0xFE0F);
}

// One of the two that make up a flag.
constexpr bool isFlagLetter(char32_t c) {
    return isBetween(c, 0x1F1E6, 0x1F1FF);
}

constexpr bool isSkinTone(char32_t c) {
    return isBetween(c, 0x1F3FB, 0x1F3FF);
}

// They name the region of a flag, behind a black one.
constexpr bool isTag(char32_t c) {
    return isBetween(c, 0xE0020, 0xE007F);
}

// With the symbols that a variant turns into one.
constexpr bool isEmoji(char32_t c) {
    return isBetween(c, 0x1F000, 0x1FAFF) || isBetween(c, 0x2100, 0x2BFF);
}

constexpr bool canHaveKeycap(char32_t c) {
    // A variant may stand between the digit and the keycap: '1', U+FE0F and U+20E3 are one
    // character of three units.
    return isBetween(c, U'0', U'9') || c == U'#' || c == U'*' || isVariant(c);
}

class CharacterEdges {
public:
    CharacterEdges(const qro_text::CompositeNode& root, int position)
        : paragraph_(GetParagraphNode(root, position)),
          start_(paragraph_ ? qro_text::NodeUtils::GetAbsStart(*paragraph_) : position),
          offset_(position - start_) {}

    int Find(int step) const {
        int offset = offset_;
        // For an emoji and its skin tone, two units each, position 2 leads back to 0 and on to 4.
        // The loop ends at 0 or at the end of the text, where GetUnit gives a zero that joins with
        // nothing.
        while (IsInside(offset))
            offset += step;
        return start_ + offset;
    }

private:
    char16_t GetUnit(int offset) const {
        const auto& text = paragraph_->GetText();
        return offset >= 0 && offset < static_cast<int>(text.Size()) ? text[offset] : u'\0';
    }
    char32_t GetCharacterFrom(int offset) const {
        const char16_t unit = GetUnit(offset);
        return TextUtils::IsHighSurrogate(unit) && TextUtils::IsLowSurrogate(GetUnit(offset + 1))
                   ? TextUtils::MakeUcsChar(unit, GetUnit(offset + 1))
                   : char32_t{unit};
    }
    char32_t GetCharacterBefore(int offset) const {
        const bool isPair = TextUtils::IsLowSurrogate(GetUnit(offset - 1)) &&
                            TextUtils::IsHighSurrogate(GetUnit(offset - 2));
        return isPair ? GetCharacterFrom(offset - 2) : char32_t{GetUnit(offset - 1)};
    }

    bool IsInside(int offset) const {
        if (offset <= 0 || !paragraph_)
            return false;
        // Between the halves of a surrogate pair. This comes first because the tests below read
        // whole characters on both sides.
        if (TextUtils::IsHighSurrogate(GetUnit(offset - 1)) &&
            TextUtils::IsLowSurrogate(GetUnit(offset)))
            return true;
        const char32_t next = GetCharacterFrom(offset);
        const char32_t last = GetCharacterBefore(offset);
        if (isVariant(next))
            return true;
        if (next == KEYCAP)
            return canHaveKeycap(last);
        // Flag letters pair up from the start of their run. In a run of four, at two units each,
        // offset 2 has one letter before it and is inside a flag, while offset 4 has two and is an
        // edge.
        if (isFlagLetter(next))
            return isFlagLetter(last) && CountFlagLettersBefore(offset) % 2 != 0;
        const bool followsEmoji = isEmoji(last) || isVariant(last);
        if (next == ZERO_WIDTH_JOINER || isSkinTone(next) || isTag(next))
            return followsEmoji || isTag(last);
        // Other scripts have the joiner as well.
        return last == ZERO_WIDTH_JOINER && isEmoji(next);
    }

    int CountFlagLettersBefore(int offset) const {
        int count = 0;
        // Each of these letters is a surrogate pair, hence the steps of two units.
        for (; isFlagLetter(GetCharacterBefore(offset)); offset -= 2)
            ++count;
        return count;
    }

    // The constructor fills these in the order in which they are declared, and each needs the ones
    // before it.
    const ParagraphNode* paragraph_;
    const int start_;
    const int offset_;
};

}  // namespace

int findCharacterStart(const qro_text::CompositeNode& root, int position) {
    return CharacterEdges(root, position).Find(-1);
}

int findCharacterEnd(const qro_text::CompositeNode& root, int position) {
    return CharacterEdges(root, position).Find(1);
}

}  // namespace qro_write_ctrl
