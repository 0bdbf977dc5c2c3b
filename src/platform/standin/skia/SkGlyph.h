#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// A glyph and the origin it is drawn at.
struct SkGlyph {
    /// The text came as glyph numbers: the typeface has to tell it.
    static constexpr int32_t kUnknownText = -1;

    uint32_t id = 0;
    /// How many characters of the run's text it shows. 0 for a glyph that shows those of the one
    /// before together with it.
    int32_t characterCount = kUnknownText;
    float x = 0;
    float y = 0;
};

struct SkGlyphRun {
    std::vector<SkGlyph> glyphs;
    std::u32string text;
};
