#pragma once

#include <memory>

#include "ctrl/layout/TextLayout.h"

namespace qro_math {
class MathRunFormat;
class MathTextNode;
}  // namespace qro_math

namespace qro_math_ctrl {

// Lays out the text of equations. The line that shows the equation implements it.
class MathTextLayoutBuilder {
public:
    virtual ~MathTextLayoutBuilder() = default;

    // The text that starts at a position of the story, and ends before the stop or earlier. Null
    // when nothing of it is shown. The scale multiplies the size of its font.
    virtual std::unique_ptr<qro_text_ctrl::TextLayout> Build(int start, int stop,
                                                             float fontScale) = 0;
    // That of a run, or of the signs of a structure, in points. The run has a format of its own.
    virtual float GetFontSize(const qro_text::Node& run) const = 0;
    // Null for a run without one.
    virtual const qro_math::MathRunFormat* GetFormat(const qro_math::MathTextNode& text) const = 0;
};

}  // namespace qro_math_ctrl
