#pragma once

#include <cstdint>
#include <memory>
#include <utility>

#include "common/FormatProperty.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/ShapePositionValue.h"

namespace qro_drawing {
class ShapePath;
}

namespace qro_write {

// Where a shape is anchored and how text flows around it; lengths are twips.
class ShapePosition {
public:
    bool operator==(const ShapePosition&) const = default;

    // The outline that text wraps around when it wraps tight or through; null for none. Copies
    // share it, so it never changes.
    const qro_drawing::ShapePath* GetWrapPolygon() const { return wrapPolygon_.get(); }
    void SetWrapPolygon(std::shared_ptr<const qro_drawing::ShapePath> polygon) {
        wrapPolygon_ = std::move(polygon);
    }

    // clang-format off
    QRO_FORMAT_FIELD(uint8_t, HorizontalRelativeFrom, horizontalRelativeFrom_, AnchorValue::COLUMN)
    QRO_FORMAT_FIELD(uint8_t, VerticalRelativeFrom, verticalRelativeFrom_, AnchorValue::PARAGRAPH)
    // When set, these take the place of the offsets.
    QRO_FORMAT_FIELD(int8_t, XAlignment, xAlignment_, AnchorValue::X_NONE)
    QRO_FORMAT_FIELD(int8_t, YAlignment, yAlignment_, AnchorValue::Y_NONE)
    // Twips, or a fraction of what the offset is relative to when the flag is set.
    QRO_FORMAT_FIELD(float, XOffset, xOffset_, 0)
    QRO_FORMAT_FIELD(float, YOffset, yOffset_, 0)
    QRO_FORMAT_FIELD(bool, XOffsetIsPercentage, xOffsetIsPercentage_, false)
    QRO_FORMAT_FIELD(bool, YOffsetIsPercentage, yOffsetIsPercentage_, false)
    // The space kept from the text.
    QRO_FORMAT_FIELD(float, DistanceLeft, distanceLeft_, 180)
    QRO_FORMAT_FIELD(float, DistanceTop, distanceTop_, 0)
    QRO_FORMAT_FIELD(float, DistanceRight, distanceRight_, 180)
    QRO_FORMAT_FIELD(float, DistanceBottom, distanceBottom_, 0)
    QRO_FORMAT_FIELD(int32_t, ZOrder, zOrder_, 0)
    QRO_FORMAT_FIELD(ShapePositionValue::WrapType, WrapType, wrapType_, ShapePositionValue::INLINE)
    QRO_FORMAT_FIELD(ShapePositionValue::WrapText, WrapText, wrapText_,
                     ShapePositionValue::BOTH_SIDES)
    QRO_FORMAT_FIELD(bool, LayoutInCell, layoutInCell_, true)
    QRO_FORMAT_FIELD(bool, AllowOverlap, allowOverlap_, true)
    QRO_FORMAT_FIELD(bool, Hidden, hidden_, false)
    QRO_FORMAT_FIELD(bool, Locked, locked_, false)
    // clang-format on

    std::shared_ptr<const qro_drawing::ShapePath> wrapPolygon_;
};

} // namespace qro_write
