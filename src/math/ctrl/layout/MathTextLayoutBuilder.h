#pragma once

namespace qro_text {
class ParagraphNode;
}
namespace qro_text_ctrl {
class IParagraphReader;
class TextLayout;
}  // namespace qro_text_ctrl

namespace qro_math_ctrl {

// Lays out the text of equations. The line that shows the equation implements it.
class MathTextLayoutBuilder {
public:
    virtual ~MathTextLayoutBuilder() = default;

    // The run at the position, ending before `stopPosition`; the caller owns it. Null when there is
    // none. The scale multiplies the size of its font.
    virtual qro_text_ctrl::TextLayout* Build(qro_text::ParagraphNode& paragraph,
                                             qro_text_ctrl::IParagraphReader& reader,
                                             int startPosition, int paragraphStart, float width,
                                             float height, int& result, int stopPosition,
                                             float fontScale) = 0;
};

}  // namespace qro_math_ctrl
