#pragma once

#include <cstdint>

#include "common/LangCode.h"
#include "text/shaping/CharInfo.h"

namespace qro_text {
class Border;
class BorderLine;
}  // namespace qro_text
namespace qro_write {
class Tab;
}
namespace qro_write_filter {
class TabsInfo;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;

// How the characters of a line are measured, in twips. Line building, the caret and drawing all go
// by it, so that they agree.
class TextMeasure {
public:
    // The next character of the reader, with both halves of a surrogate pair in its code. A lone
    // surrogate stays alone.
    static bool ReadCodePoint(IWriteParagraphReader& reader, qro_text_ctrl::CharInfo& info,
                              int& nodeType, bool& formatChanged);

    // The stop for a tab at a position, both in tab-stop space; null when the default distance
    // applies. `ignoreIndentStop` is the document's option not to use a list's indent as a stop.
    static const qro_write::Tab* FindTabStop(const qro_write_filter::TabsInfo* tabs, float position,
                                             float defaultTabStop, bool numberLabel,
                                             bool ignoreIndentStop);
    // From the position to the next default stop.
    static float DefaultTabDistance(float position, float defaultTabStop);

    // The width of the whole grid cells that a width takes, at least one. Without a grid, which has
    // no positive pitch, the width stays.
    static float SnapToGrid(float width, float pitch);
    // The place on the grid, counted from `base`, where the next full-width character starts.
    static float SnapPosition(float position, float base, float pitch);

    // The character that capitals or small capitals show.
    static uint32_t MapCase(uint32_t code);
    // What only tells how the text around it is written, such as a mark of direction. Some fonts
    // have a picture of it.
    static bool IsInvisible(uint32_t code);
    // What stands over or under the letter before it.
    static constexpr bool IsAccent(uint32_t code) { return code >= 0x0300 && code <= 0x036F; }
    static constexpr bool IsSpace(uint32_t code) { return code == 0x20 || code == 0x3000; }
    // Stands between the words of scripts that show no spaces.
    static constexpr char16_t ZERO_WIDTH_SPACE = 0x200B;
    static constexpr char16_t HYPHEN = u'-';
    // Whether a line may end behind the character, which isn't a space that shows.
    static constexpr bool EndsWord(uint32_t code) {
        return code == HYPHEN || code == ZERO_WIDTH_SPACE;
    }
    // The parts of an equation, such as a fraction, which show nothing themselves.
    static bool IsMathStructure(int nodeType);
    // Whether the character stands by itself in East Asian text, which has no spaces: lines end
    // beside it, and justification widens it. Korean letters form words.
    static bool IsIdeographic(uint32_t code);
    // Full-width punctuation that may be squeezed at the end of a line.
    static bool IsCompressible(uint32_t code);
    // What fills the width of a tab with a leader; a tab character for none.
    static char16_t LeaderChar(int leader);

    // What a run's border takes in front of the text and behind it. Null for no border.
    static float BorderAdvance(const qro_text::BorderLine* line);
};

}  // namespace qro_write_ctrl
