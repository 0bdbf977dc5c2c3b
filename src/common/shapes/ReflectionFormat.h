#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/shapes/RectAlignmentValue.h"

namespace qro_common {

// The mirror image below a shape, or none when it is not enabled. Lengths are EMU, angles 60000ths
// of a degree, everything else fractions.
class ReflectionFormat : public qro_base::Clonable, public Existent32 {
public:
    ReflectionFormat* Clone() const override { return new ReflectionFormat(*this); }
    void Reset() { *this = ReflectionFormat(); }

    auto operator<=>(const ReflectionFormat&) const = default;

    // clang-format off
    QRO_FORMAT_PROPERTY(0, bool, Enabled, enabled_, true)
    QRO_FORMAT_PROPERTY(1, int64_t, BlurRadius, blurRadius_, 0)
    QRO_FORMAT_PROPERTY(3, int64_t, Distance, distance_, 0)
    QRO_FORMAT_PROPERTY(2, int, Direction, direction_, 0)
    QRO_FORMAT_PROPERTY(4, RectAlignmentValue::Alignment, Alignment, alignment_,
                        RectAlignmentValue::B)
    QRO_FORMAT_PROPERTY(5, float, StartAlpha, startAlpha_, 1)
    QRO_FORMAT_PROPERTY(6, float, StartPosition, startPosition_, 0)
    QRO_FORMAT_PROPERTY(7, float, EndAlpha, endAlpha_, 0)
    QRO_FORMAT_PROPERTY(8, float, EndPosition, endPosition_, 1)
    QRO_FORMAT_PROPERTY(9, int, FadeDirection, fadeDirection_, 5400000)
    QRO_FORMAT_PROPERTY(10, float, XScale, xScale_, 1)
    QRO_FORMAT_PROPERTY(11, float, YScale, yScale_, 1)
    QRO_FORMAT_PROPERTY(12, int, XSkew, xSkew_, 0)
    QRO_FORMAT_PROPERTY(13, int, YSkew, ySkew_, 0)
    QRO_FORMAT_PROPERTY(14, bool, RotateWithShape, rotateWithShape_, false)
    // clang-format on
};

}  // namespace qro_common
