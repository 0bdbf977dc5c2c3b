#pragma once

#include <vector>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/shapes/GradientFillValue.h"
#include "common/shapes/GradientStop.h"

namespace qro_common {

// The gradient part of a fill.
class GradientFill : public qro_base::Clonable, public Existent32 {
public:
    static constexpr int GRADIENT_STOPS = 1;  // the mask bit

    GradientFill* Clone() const override { return new GradientFill(*this); }
    void Reset() { *this = GradientFill(); }

    auto operator<=>(const GradientFill&) const = default;

    // In document order.
    const std::vector<GradientStop>& GetGradientStops() const { return gradientStops_; }
    void SetGradientStops(std::vector<GradientStop> stops);
    // Adopts the list and every stop in it; both may be null.
    void SetGradientStops(std::vector<GradientStop*>* stops);
    bool HasGradientStops() const { return IsMarked(GRADIENT_STOPS); }

    // clang-format off
    // The angle is in 60000ths of a degree, the sides of the rectangles in 1000ths of a percent.
    QRO_FORMAT_PROPERTY(0, GradientFillValue::GradientType, GradientType, gradientType_,
                        GradientFillValue::LINEAR)
    QRO_FORMAT_PROPERTY(2, int, Angle, angle_, 0)
    QRO_FORMAT_PROPERTY(3, bool, Scaled, scaled_, true)
    QRO_FORMAT_PROPERTY(4, qro_graphics::Insets, FillToRect, fillToRect_, qro_graphics::Insets())
    QRO_FORMAT_PROPERTY(5, qro_graphics::Insets, TileRect, tileRect_, qro_graphics::Insets())
    QRO_FORMAT_PROPERTY(6, GradientFillValue::TileFilp, TileFlip, tileFlip_,
                        GradientFillValue::FLIP_NONE)
    QRO_FORMAT_PROPERTY(7, bool, RotateWithShape, rotateWithShape_, true)
    // clang-format on

    std::vector<GradientStop> gradientStops_;
};

}  // namespace qro_common
