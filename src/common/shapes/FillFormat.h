#pragma once

#include <optional>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/shapes/GradientFill.h"
#include "common/shapes/ImageFill.h"
#include "common/shapes/PatternFill.h"
#include "common/shapes/ShapeFormatDefaults.h"

namespace qro_common {

// How the inside of a shape, or the stroke of a line, is painted.
class FillFormat : public qro_base::Clonable, public Existent32 {
public:
    // The fill types of the binary file formats. Drawing knows SOLID, PATTERN, PICTURE and
    // GRADIENT.
    enum FillType : int {
        SOLID = 0,
        PATTERN = 1,
        PICTURE = 2,
        TEXTURE = 3,
        GRADIENT = 4,
        SHADE_CENTER = 5,
        SHADE_SHAPE = 6,
        SHADE_SCALE = 7,
        SHADE_TITLE = 8,
        BACKGROUND = 9,
    };

    FillFormat() = default;
    // Unlike the setters, marks nothing.
    FillFormat(const Color& color, const Color& secondColor)
        : color_(color), secondColor_(secondColor) {}

    FillFormat* Clone() const override { return new FillFormat(*this); }
    void Reset() { *this = FillFormat(); }

    auto operator<=>(const FillFormat&) const = default;

    // clang-format off
    QRO_FORMAT_PROPERTY(0, bool, Filled, filled_, true)
    QRO_FORMAT_PROPERTY(1, FillType, FillType, fillType_, SOLID)
    QRO_FORMAT_PROPERTY(2, Color, Color, color_, DEFAULT_FILL_COLOR)
    QRO_FORMAT_PROPERTY(3, Color, SecondColor, secondColor_, DEFAULT_FILL_SECOND_COLOR)
    // The picture in the document's store; -1 is none.
    QRO_FORMAT_PROPERTY(4, int, ImageId, imageId_, -1)
    QRO_FORMAT_PART(5, GradientFill, GradientFill, gradientFill_)
    QRO_FORMAT_PART(6, PatternFill, PatternFill, patternFill_)
    QRO_FORMAT_PART(7, ImageFill, ImageFill, imageFill_)
    // clang-format on
};

}  // namespace qro_common
