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
    struct Settings {
        float fontSize;  // in points, of text without a size of its own
        // An equation that is wider goes on in further rows, which begin after the indent.
        float width;
        float wrapIndent = 0;
    };

    // The equation, or the paragraph of equations, at a position of the paragraph. Null when there
    // is none. It runs from left to right; in lines that run down the page it is turned as a whole.
    static std::unique_ptr<AbstractMathLayout> Build(qro_text::ParagraphNode& paragraph,
                                                     int position,
                                                     MathTextLayoutBuilder& textBuilder,
                                                     const Settings& settings);
};

}  // namespace qro_math_ctrl
