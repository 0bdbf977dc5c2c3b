#include "fonts/SymbolLookalikes.h"

#include <algorithm>
#include <array>
#include <iterator>

namespace qro_common {

namespace {

constexpr unsigned int SECOND_HALF = 0xA0;

// The encoding of the Symbol font, which leaves out the codes from 0x7F to 0x9F.
constexpr std::u16string_view SYMBOL_FIRST_HALF =
    u" !∀#∃%&∋()∗+,−./0123456789:;<=>?"
    u"≅ΑΒΧΔΕΦΓΗΙϑΚΛΜΝΟΠΘΡΣΤΥςΩΞΨΖ[∴]⊥_"
    u"‾αβχδεφγηιϕκλμνοπθρστυϖωξψζ{|}∼";
constexpr std::u16string_view SYMBOL_SECOND_HALF =
    u"€ϒ′≤⁄∞ƒ♣♦♥♠↔←↑→↓°±″≥×∝∂•÷≠≡≈…⏐⎯↵"
    u"ℵℑℜ℘⊗⊕∅∩∪⊃⊇⊄⊂⊆∈∉∠∇®©™∏√⋅¬∧∨⇔⇐⇑⇒⇓"
    u"◊〈®©™∑⎛⎜⎝⎡⎢⎣⎧⎨⎩⎪\uF8FF〉∫⌠⎮⌡⎞⎟⎠⎤⎥⎦⎫⎬⎭";
static_assert(SYMBOL_FIRST_HALF.size() == 0x7F - 0x20);
static_assert(SYMBOL_SECOND_HALF.size() == 0xFF - 0xA0);

// What documents use of Wingdings: bullets, arrows, ticks and the like, in order.
struct Lookalike {
    unsigned char code;
    char16_t character;
};
constexpr Lookalike WINGDINGS[] = {
    {0x20, u' '}, {0x21, u'✏'}, {0x22, u'✂'}, {0x28, u'☎'}, {0x2A, u'✉'}, {0x41, u'✌'},
    {0x45, u'☜'}, {0x46, u'☞'}, {0x47, u'☝'}, {0x48, u'☟'}, {0x4A, u'☺'}, {0x4C, u'☹'},
    {0x6C, u'●'}, {0x6D, u'❍'}, {0x6E, u'■'}, {0x6F, u'□'}, {0x71, u'❑'}, {0x72, u'❒'},
    {0x74, u'⧫'}, {0x75, u'◆'}, {0x76, u'❖'}, {0x9E, u'·'}, {0x9F, u'•'}, {0xA1, u'○'},
    {0xA7, u'▪'}, {0xA8, u'◻'}, {0xAB, u'★'}, {0xD8, u'➢'}, {0xDF, u'←'}, {0xE0, u'→'},
    {0xE1, u'↑'}, {0xE2, u'↓'}, {0xE8, u'➔'}, {0xEF, u'⇦'}, {0xF0, u'⇨'}, {0xF1, u'⇧'},
    {0xF2, u'⇩'}, {0xFB, u'✗'}, {0xFC, u'✓'}, {0xFD, u'☒'}, {0xFE, u'☑'},
};
static_assert(std::ranges::is_sorted(WINGDINGS, {}, &Lookalike::code));

}  // namespace

unsigned int GetSymbolLookalike(std::string_view fontName, unsigned int codePoint) {
    const unsigned int code = codePoint >= 0xF000 ? codePoint - 0xF000 : codePoint;
    if (code < 0x20 || code > 0xFF)
        return codePoint;
    if (fontName == "Symbol") {
        const bool first = code < SECOND_HALF;
        const std::u16string_view half = first ? SYMBOL_FIRST_HALF : SYMBOL_SECOND_HALF;
        const unsigned int index = code - (first ? 0x20 : SECOND_HALF);
        return index < half.size() ? half[index] : codePoint;
    }
    if (fontName == "Wingdings") {
        const auto found = std::ranges::lower_bound(WINGDINGS, code, {}, &Lookalike::code);
        if (found != std::end(WINGDINGS) && found->code == code)
            return found->character;
    }
    return codePoint;
}

}  // namespace qro_common
