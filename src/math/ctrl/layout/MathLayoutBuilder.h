#pragma once

#include "text/formats/TextDirectionValue.h"

namespace qro_text {
class ParagraphNode;
}
namespace qro_text_ctrl {
class IParagraphReader;
}

namespace qro_math_ctrl {

class AbstractMathLayout;
class MathTextLayoutBuilder;

// Lays out equations.
class MathLayoutBuilder {
public:
    // Before every equation.
    void reset() {}

    // The equation at the position; the caller owns it. Null when it can't be laid out: its text is
    // then shown like any other. The font size is in points, the place is relative to the line item.
    AbstractMathLayout* Build(qro_text::ParagraphNode& paragraph,
                              qro_text_ctrl::IParagraphReader& reader, int startPosition,
                              int paragraphStart, MathTextLayoutBuilder* textBuilder,
                              qro_text::TextDirectionValue::DIRECTION direction, int fontType,
                              float fontSize, float x, float y, float width, float height,
                              int& result);
};

}  // namespace qro_math_ctrl
