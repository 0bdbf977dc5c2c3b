#pragma once

#include <optional>

#include "common/graphics/Insets.h"
#include "drawing/model/ImageFormat.h"

namespace qro_renderer {
class Canvas;
}

namespace qro_write_ctrl {

class WriteDocumentSession;

// What the host's panels mark for shapes and pictures. The galleries are those of ShapeUIUtil and
// ShapeEffectUtil. The caller holds the layout-tree mutex.

// The gradient of a shape, or that of its line. Nothing when it has none, or none of the gallery.
std::optional<int> getGradientType(WriteDocumentSession& session, int shapeId, bool line);
std::optional<int> getGradientAngle(WriteDocumentSession& session, int shapeId, bool line);
std::optional<int> getGradientDirection(WriteDocumentSession& session, int shapeId, bool line);

// The sides of pictures as the host counts them.
enum class CropSide : int { LEFT = 0, TOP = 1, RIGHT = 2, BOTTOM = 3 };
std::optional<float> getCrop(WriteDocumentSession& session, int shapeId, int side);

// What all selected shapes have in common. Nothing when they differ, or when one lacks it.
std::optional<int> getCommonGradientType(WriteDocumentSession& session, bool line);
std::optional<int> getCommonGradientAngle(WriteDocumentSession& session, bool line);
std::optional<int> getCommonGradientDirection(WriteDocumentSession& session, int type, bool line);
std::optional<float> getCommonBrightness(WriteDocumentSession& session);
std::optional<float> getCommonContrast(WriteDocumentSession& session);
std::optional<float> getCommonCrop(WriteDocumentSession& session, int side);
std::optional<int> getCommonBevel(WriteDocumentSession& session, bool top);
// The place of their two colours in the gallery.
std::optional<int> getCommonDuotone(WriteDocumentSession& session);

// Whether all selected shapes are pictures with this effect.
bool hasPictureEffect(WriteDocumentSession& session, qro_drawing::ImageFormat::EffectKind effect);
bool isSepia(WriteDocumentSession& session);
bool hasNoPictureEffect(WriteDocumentSession& session);
// Whether one of them is drawn in three dimensions.
bool has3DShape(WriteDocumentSession& session);

// Draws the gradient of a shape over an area in pixels, in a direction of the gallery, or in its
// own for -1. False when there is no gradient.
bool drawShapeGradient(WriteDocumentSession& session, int shapeId, bool line, int direction,
                       qro_renderer::Canvas& canvas, unsigned int width, unsigned int height);

}  // namespace qro_write_ctrl
