#include "platform/standin/skia/SkGlyphClusters.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <cmath>

#include "platform/standin/skia/SkTypeface.h"

namespace {

bool isRightToLeft(std::u32string_view text) {
    return std::ranges::any_of(text, [](char32_t c) {
        constexpr char32_t kFirstLetter = 0x590;
        if (c < kFirstLetter) {
            return false;
        }
        const UCharDirection direction = u_charDirection(static_cast<UChar32>(c));
        return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
    });
}

}  // namespace

/// Readers of PDF files turn right-to-left text around character by character, so it is stored as
/// it is drawn, and whole with the letter that its marks belong to.
void SkUseCluster(std::span<const SkGlyph> glyphs, std::u32string_view text, const SkTypeface& face,
                  const std::function<void(const SkGlyphCluster&)>& use) {
    if (!std::ranges::all_of(glyphs, [](const SkGlyph& glyph) {
            return std::isfinite(glyph.x) && std::isfinite(glyph.y);
        })) {
        return;
    }
    std::u32string told;
    if (glyphs.front().characterCount == SkGlyph::kUnknownText) {
        told = face.textOf(glyphs.front().id);
        text = told;
    }
    const bool turns = isRightToLeft(text);
    std::u32string turned;
    if (turns && text.size() > 1) {
        turned.assign(text.rbegin(), text.rend());
        text = turned;
    }
    // They take a text to be as wide as from its first glyph to its last one, and see a space where
    // a mark that stands over the letter ends it.
    const bool marksAreApart =
        turns || std::ranges::all_of(glyphs.subspan(1), [&](const auto& mark) {
            return face.advanceOf(mark.id) == 0;
        });
    use({marksAreApart ? glyphs.first(1) : glyphs, text});
    for (size_t mark = 1; marksAreApart && mark < glyphs.size(); ++mark) {
        use({glyphs.subspan(mark, 1), {}});
    }
}
