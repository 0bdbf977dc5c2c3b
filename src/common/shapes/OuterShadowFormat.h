#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/shapes/RectAlignmentValue.h"
#include "common/shapes/ShapeFormatDefaults.h"

namespace qro_common {

// The shadow that a shape casts, or none when it is not enabled. Lengths are EMU, angles 60000ths
// of a degree, scales fractions.
class OuterShadowFormat : public qro_base::Clonable, public Existent32 {
public:
    OuterShadowFormat* Clone() const override { return new OuterShadowFormat(*this); }
    void Reset() { *this = OuterShadowFormat(); }

    auto operator<=>(const OuterShadowFormat&) const = default;

    // Opaque, said by a transform.
    static Color DefaultColor() {
        Color color = DEFAULT_OUTER_SHADOW_COLOR;
        color.SetAlpha(1);
        return color;
    }

    // clang-format off
    QRO_FORMAT_PROPERTY(0, bool, Enabled, enabled_, true)
    QRO_FORMAT_PROPERTY(1, Color, Color, color_, DefaultColor())
    QRO_FORMAT_PROPERTY(2, int64_t, BlurRadius, blurRadius_, 0)
    QRO_FORMAT_PROPERTY(4, int64_t, Distance, distance_, 0)
    QRO_FORMAT_PROPERTY(3, int, Direction, direction_, 0)
    QRO_FORMAT_PROPERTY(5, RectAlignmentValue::Alignment, Alignment, alignment_,
                        RectAlignmentValue::B)
    QRO_FORMAT_PROPERTY(6, float, XScale, xScale_, 1)
    QRO_FORMAT_PROPERTY(7, float, YScale, yScale_, 1)
    QRO_FORMAT_PROPERTY(8, int, XSkew, xSkew_, 0)
    QRO_FORMAT_PROPERTY(9, int, YSkew, ySkew_, 0)
    QRO_FORMAT_PROPERTY(10, bool, RotateWithShape, rotateWithShape_, false)
    // clang-format on
};

}  // namespace qro_common
