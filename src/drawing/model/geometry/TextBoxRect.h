#pragma once

#include "base/ClonedPointer.h"
#include "common/graphics/Rect.h"
#include "drawing/model/geometry/Argument.h"

namespace qro_drawing {

// The rectangle in which the text of a shape is laid out.
class TextBoxRect {
public:
    // Adopts the edges.
    void Set(Argument* left, Argument* top, Argument* right, Argument* bottom);
    const Argument* GetLeft() const { return left_.Get(); }
    const Argument* GetTop() const { return top_.Get(); }
    const Argument* GetRight() const { return right_.Get(); }
    const Argument* GetBottom() const { return bottom_.Get(); }

    // In the frame of the shape; the whole frame when an edge is missing or no number.
    qro_graphics::Rect GetResult(const GeometryContext* context) const;

private:
    qro_base::ClonedPointer<Argument> left_;
    qro_base::ClonedPointer<Argument> top_;
    qro_base::ClonedPointer<Argument> right_;
    qro_base::ClonedPointer<Argument> bottom_;
};

}  // namespace qro_drawing
