#pragma once

#include "common/graphics/Insets.h"
#include "common/graphics/Rect.h"
#include "write/model/formats/ShapePositionValue.h"

namespace qro_write_ctrl {

// A shape that a query met, as the host is told about it: its place and size are pixels of the view.
// Commands take the same record in twips.
struct ShapeInfo {
    int type = 0;  // 0 for a group
    int id = -1;
    int parentId = -1;
    int containerId = -1;
    int zOrder = 0;
    qro_write::ShapePositionValue::WrapType wrapType = qro_write::ShapePositionValue::INLINE;
    int textFlow = 0;
    qro_graphics::Rect bounds;
    float extentWidth = 0;
    float extentHeight = 0;
    qro_graphics::Insets crop;
    float rotation = 0;
    bool flippedHorizontally = false;
    bool flippedVertically = false;
    bool rotationAllowed = false;
    bool aspectRatioLocked = false;
    bool hasTextBox = false;
    bool isGroup = false;
    bool inTextBox = false;
    bool isWatermark = false;
    bool isEmbeddedObject = false;
};

}  // namespace qro_write_ctrl
