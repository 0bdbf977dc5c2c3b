#pragma once

#include "common/graphics/Rect.h"
#include "math/ctrl/layout/AbstractMathLayout.h"

namespace qro_graphics {
class Path;
}
namespace qro_text_ctrl {
class TextLayout;
}

namespace qro_math_ctrl {

// Draws an equation that has been laid out. Whoever draws the text around it derives from this
// class. All places and sizes are pixels.
class MathRenderer {
public:
    // Placeholders of empty arguments are for whoever edits; without them their room stays blank.
    explicit MathRenderer(bool showPlaceholders) : showPlaceholders_(showPlaceholders) {}
    virtual ~MathRenderer() = default;

    // The rectangle is that of the equation. At a zoom of 1 it has its size on paper.
    void DrawMath(const AbstractMathLayout& equation, const qro_graphics::Rect& rect, float zoom);

protected:
    // The scale multiplies the size of the text's font.
    virtual void DrawText(const qro_text_ctrl::TextLayout& text, const qro_graphics::Rect& rect,
                          float fontScale) = 0;
    virtual void DrawLine(float x1, float y1, float x2, float y2) = 0;
    // An outline to fill, whose origin is the corner of the rectangle.
    virtual void DrawPath(const qro_graphics::Path& path, const qro_graphics::Rect& rect) = 0;

private:
    void DrawMathItem(const AbstractMathLayout& layout, const qro_graphics::Rect& rect);
    void DrawSign(const AbstractMathLayout::Sign& sign, const qro_graphics::Rect& rect);
    // Where something stands within a layout that has its place.
    qro_graphics::Rect GetRegion(const qro_graphics::Rect& inner,
                                 const qro_graphics::Rect& layout) const;

    const bool showPlaceholders_;
    float zoom_ = 1;
};

}  // namespace qro_math_ctrl
