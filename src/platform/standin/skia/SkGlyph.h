#pragma once

#include <cstdint>
#include <vector>

/// A glyph and the origin it is drawn at.
struct SkGlyph {
    uint32_t id = 0;
    /// The character it was chosen for; 0 when the text came as glyph numbers.
    char32_t character = 0;
    float x = 0;
    float y = 0;
};

using SkGlyphRun = std::vector<SkGlyph>;
