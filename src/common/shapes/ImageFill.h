#pragma once

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/shapes/GradientFillValue.h"
#include "common/shapes/RectAlignmentValue.h"

namespace qro_common {

// The picture part of a fill. It makes no use of its mask.
class ImageFill : public qro_base::Clonable, public Existent32 {
public:
    enum Mode : int { NONE = 0, STRETCH = 1, TILE = 2 };

    ImageFill* Clone() const override { return new ImageFill(*this); }
    void Reset() { *this = ImageFill(); }

    auto operator<=>(const ImageFill&) const = default;

    // clang-format off
    QRO_FORMAT_FIELD(Mode, Mode, mode_, NONE)
    // Into the drawing pools; -1 is none.
    QRO_FORMAT_FIELD(int, ImageFormatIndex, imageFormatIndex_, -1)
    // Of a stretched picture, as fractions of the shape.
    QRO_FORMAT_FIELD(qro_graphics::Insets, FillRect, fillRect_, qro_graphics::Insets())
    // Offsets are EMU, scales and alpha fractions.
    QRO_FORMAT_FIELD(RectAlignmentValue::Alignment, TileAlignment, tileAlignment_,
                    RectAlignmentValue::TL)
    QRO_FORMAT_FIELD(GradientFillValue::TileFilp, TileFlip, tileFlip_, GradientFillValue::FLIP_NONE)
    QRO_FORMAT_FIELD(int, TileXOffset, tileXOffset_, 0)
    QRO_FORMAT_FIELD(int, TileYOffset, tileYOffset_, 0)
    QRO_FORMAT_FIELD(float, TileXScale, tileXScale_, 1)
    QRO_FORMAT_FIELD(float, TileYScale, tileYScale_, 1)
    QRO_FORMAT_FIELD(float, Alpha, alpha_, 1)
    QRO_FORMAT_FIELD(bool, RotateWithShape, rotateWithShape_, true)
    // clang-format on
};

}  // namespace qro_common
