#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/shapes/ShapeFormatDefaults.h"

namespace qro_common {

// The shadow that falls into a shape, or none when it is not enabled. Lengths are EMU, angles
// 60000ths of a degree.
class InnerShadowFormat : public qro_base::Clonable, public Existent32 {
public:
    InnerShadowFormat* Clone() const override { return new InnerShadowFormat(*this); }
    void Reset() { *this = InnerShadowFormat(); }

    auto operator<=>(const InnerShadowFormat&) const = default;

    // Fully transparent.
    static Color DefaultColor() {
        Color color = DEFAULT_INNER_SHADOW_COLOR;
        color.SetAlpha(0);
        return color;
    }

    // clang-format off
    QRO_FORMAT_PROPERTY(0, bool, Enabled, enabled_, true)
    QRO_FORMAT_PROPERTY(2, int64_t, BlurRadius, blurRadius_, 0)
    QRO_FORMAT_PROPERTY(3, int, Direction, direction_, 0)
    QRO_FORMAT_PROPERTY(4, int64_t, Distance, distance_, 0)
    QRO_FORMAT_PROPERTY(1, Color, Color, color_, DefaultColor())
    // clang-format on
};

}  // namespace qro_common
