#pragma once

#include <span>

namespace qro_math_ctrl {

// The outline of a sign, as the path data of an SVG file: M, L and Q with absolute points. It lies
// in a box of 21600 by 21600 with y downwards, fills that along its longer side and stands in the
// middle of the other. Every contour ends where it began; outer contours run clockwise, holes the
// other way.
struct MathGlyph {
    char32_t character;
    const char* outline;
};

// The signs that equations stretch or enlarge, by character.
std::span<const MathGlyph> GetMathGlyphs();

}  // namespace qro_math_ctrl
