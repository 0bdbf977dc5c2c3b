#pragma once

#include <memory>

namespace qro_text {
class ParagraphNode;
}

namespace qro_math_ctrl {

class AbstractMathLayout;
class MathTextLayoutBuilder;

// Lays out equations from the inside to the outside: text, then each structure around its
// arguments.
class MathLayoutBuilder {
public:
    // The equation, or the paragraph of equations, at a position of the paragraph. Null when there
    // is none. It runs from left to right; in lines that run down the page it is turned as a whole.
    // The font size, in points, is that of the text around it.
    static std::unique_ptr<AbstractMathLayout> Build(qro_text::ParagraphNode& paragraph,
                                                     int position,
                                                     MathTextLayoutBuilder& textBuilder,
                                                     float fontSize);
};

}  // namespace qro_math_ctrl
