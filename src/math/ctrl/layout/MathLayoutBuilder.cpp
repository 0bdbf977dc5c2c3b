#include "math/ctrl/layout/MathLayoutBuilder.h"

namespace qro_math_ctrl {

AbstractMathLayout* MathLayoutBuilder::Build(qro_text::ParagraphNode&,
                                             qro_text_ctrl::IParagraphReader&, int, int,
                                             MathTextLayoutBuilder*,
                                             qro_text::TextDirectionValue::DIRECTION, int, float,
                                             float, float, float, float, int&) {
    return nullptr;
}

}  // namespace qro_math_ctrl
