#pragma once

#include "drawing/model/ShapeFormats.h"

namespace qro_write_ctrl {

// Whole looks. What a look hasn't got is taken away from the shape.

// Ten numbers for each of six colours, of which the first six are looks. Any other number leaves
// the shape without fill, line and effects.
void setShapeStyle(const qro_drawing::ShapeFormats& shape, int style);
// A look of the gallery of ShapeEffectUtil. The line keeps its arrows.
void setPresetStyle(const qro_drawing::ShapeFormats& shape, int style);
// The frames of pictures, counted from 1; any other number is a picture without one. The fill
// stays.
void setPictureStyle(const qro_drawing::ShapeFormats& shape, int style);

}  // namespace qro_write_ctrl
