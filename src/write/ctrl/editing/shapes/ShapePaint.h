#pragma once

#include <optional>

#include "drawing/model/ShapeFormats.h"

namespace qro_write_ctrl {

// How the host paints the inside and the outline of shapes. Colours are 0xAARRGGBB, 0 for no paint;
// other numbers are those of the formats. What names nothing leaves a shape as it is.

void setFillColor(const qro_drawing::ShapeFormats& shape, int color);
void clearFill(const qro_drawing::ShapeFormats& shape);

// Whatever else changes about a line also makes it visible.
void setLineColor(const qro_drawing::ShapeFormats& shape, int color);
void clearLine(const qro_drawing::ShapeFormats& shape);
// In points; -1 and -2 make the line a step thinner and thicker.
void setLineWidth(const qro_drawing::ShapeFormats& shape, float width);
void setLineStyle(const qro_drawing::ShapeFormats& shape, int dash, int cap, int join);
void setLineEnds(const qro_drawing::ShapeFormats& shape, int startArrow, int endArrow);
void setStartArrow(const qro_drawing::ShapeFormats& shape, int arrow, int length, int width);
void setEndArrow(const qro_drawing::ShapeFormats& shape, int arrow, int length, int width);
void setArrows(const qro_drawing::ShapeFormats& shape, int startArrow, int startLength,
               int startWidth, int endArrow, int endLength, int endWidth);

// Gradients come in four forms, which the number of arguments tells apart:
//     colours
//     type, direction                                  from the galleries
//     0, angle, scaled                                 a linear one
//     type, angle, scaled, flip, with shape, colours
void setFillGradient(const qro_drawing::ShapeFormats& shape, int first, std::optional<int> second,
                     std::optional<bool> scaled, std::optional<int> flip,
                     std::optional<bool> rotateWithShape, std::optional<int> stops);
void setLineGradient(const qro_drawing::ShapeFormats& shape, int first, std::optional<int> second,
                     std::optional<bool> scaled, std::optional<int> flip,
                     std::optional<bool> rotateWithShape, std::optional<int> stops);

}  // namespace qro_write_ctrl
