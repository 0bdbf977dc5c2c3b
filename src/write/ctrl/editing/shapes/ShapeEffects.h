#pragma once

#include <cstdint>

#include "common/shapes/RectAlignmentValue.h"
#include "drawing/model/ShapeFormats.h"

namespace qro_write_ctrl {

// The effects that the host gives to shapes. Lengths are EMU, angles 60000ths of a degree, scales,
// alphas and positions fractions.

using Alignment = qro_common::RectAlignmentValue::Alignment;

void setInnerShadow(const qro_drawing::ShapeFormats& shape, const qro_common::Color& color,
                    int64_t blurRadius, int64_t distance, int direction);
void setOuterShadow(const qro_drawing::ShapeFormats& shape, const qro_common::Color& color,
                    int64_t blurRadius, int64_t distance, int direction, const Alignment& alignment,
                    float xScale, float yScale, int xSkew, int ySkew, bool rotateWithShape);
void setGlow(const qro_drawing::ShapeFormats& shape, const qro_common::Color& color, int64_t radius,
             int height);
void setReflection(const qro_drawing::ShapeFormats& shape, int64_t blurRadius, int64_t distance,
                   int direction, const Alignment& alignment, float startAlpha, float startPosition,
                   float endAlpha, float endPosition, int fadeDirection, float xScale, float yScale,
                   int xSkew, int ySkew, bool rotateWithShape);
void setSoftEdge(const qro_drawing::ShapeFormats& shape, int64_t radius);

// The other bevel stays. The shape is lit and seen from the front then.
void setBevel(const qro_drawing::ShapeFormats& shape, bool top, int style, float width,
              float height);
void clearBevel(const qro_drawing::ShapeFormats& shape);

template <typename Effect>
void clearEffect(const qro_drawing::ShapeFormats& shape) {
    shape.Clear<Effect>();
}

}  // namespace qro_write_ctrl
