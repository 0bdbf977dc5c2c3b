#pragma once

#include <memory>

#include "common/graphics/Rect.h"

namespace qro_graphics {
class Path;
}

namespace qro_math_ctrl {

// The outlines of the signs that equations stretch or enlarge: delimiters, accents, roots and large
// operators. They look the same with every font. A sign that isn't among them comes from a font,
// and a framed cross stands for one that no font has.
class MathGlyphs {
public:
    // The font of signs that aren't built in.
    static constexpr char FONT[] = "Cambria Math";

    // The box of the sign, stretched to the size. Null for a sign without ink.
    static std::unique_ptr<qro_graphics::Path> CreatePath(char32_t character, float width,
                                                          float height);
    // Where the ink lies in a box with sides of 1. The whole box for a sign that comes from a font.
    static qro_graphics::Rect GetInk(char32_t character);
    // A root sign with its bar. Its strokes stay as thick as those of a root in a square of the
    // given side.
    static std::unique_ptr<qro_graphics::Path> CreateRadicalPath(float side, float width,
                                                                 float height);
};

}  // namespace qro_math_ctrl
