#pragma once

#include <algorithm>
#include <cmath>
#include <functional>
#include <span>
#include <string_view>

#include "platform/standin/skia/SkGlyph.h"

class SkTypeface;

/// Glyphs that stand for a text together, as a PDF file stores them.
struct SkGlyphCluster {
    std::span<const SkGlyph> glyphs;
    std::u32string_view text;
};

/// What several glyphs or characters become. Glyphs without a place are left out.
void SkUseCluster(std::span<const SkGlyph> glyphs, std::u32string_view text, const SkTypeface& face,
                  const std::function<void(const SkGlyphCluster&)>& use);

/// Takes a run apart, in its order.
template <typename Use>
void SkForEachCluster(const SkGlyphRun& run, const SkTypeface& face, const Use& use) {
    std::u32string_view text = run.text;
    for (std::span<const SkGlyph> rest = run.glyphs; !rest.empty();) {
        const SkGlyph& first = rest.front();
        const auto next = std::find_if(rest.begin() + 1, rest.end(), [](const SkGlyph& glyph) {
            return glyph.characterCount != 0;
        });
        const auto glyphs = rest.first(static_cast<size_t>(next - rest.begin()));
        rest = rest.subspan(glyphs.size());
        const size_t count = first.characterCount == SkGlyph::kUnknownText
                                 ? 0
                                 : std::min(static_cast<size_t>(first.characterCount), text.size());
        const std::u32string_view shown = text.substr(0, count);
        text.remove_prefix(count);
        // Nearly all text.
        if (glyphs.size() == 1 && count == 1 && std::isfinite(first.x) && std::isfinite(first.y)) {
            use(SkGlyphCluster{glyphs, shown});
        } else {
            SkUseCluster(glyphs, shown, face, use);
        }
    }
}
