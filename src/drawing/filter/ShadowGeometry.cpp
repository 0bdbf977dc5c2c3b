/*
 * Converts an outer shadow of the model into an offset, an origin and the parts of a matrix, and
 * back. Get splits direction and distance into x and y and turns the skew angles into tangents;
 * Apply undoes that with atan2, hypot and atan. Angles come back as whole degrees, so a fraction
 * of a degree is lost on the way.
 */
#include "drawing/filter/ShadowGeometry.h"

#include <algorithm>
#include <cmath>

#include "base/Saturate.h"
#include "common/shapes/OuterShadowFormat.h"
#include "common/shapes/RectAlignmentValue.h"
#include "drawing/filter/drawingml/DrawingMLUnits.h"

namespace qro_drawing_filter {

using qro_common::RectAlignmentValue;
using qro_graphics::Point;

namespace {

constexpr int PARTS_PER_DEGREE = 60000;
// What files are written with, so that reading must use it, too.
constexpr double PI = 3.14;

// In the order of the alignments.
constexpr Point ORIGINS[] = {
    {-0.5f, -0.5f}, {0, -0.5f},    {0.5f, -0.5f}, {-0.5f, 0},   {0, 0},
    {0.5f, 0},      {-0.5f, 0.5f}, {0, 0.5f},     {0.5f, 0.5f},
};

// At the bottom for any odd place.
RectAlignmentValue::Alignment GetAlignment(const Point& origin) {
    const auto* found = std::ranges::find(ORIGINS, origin);
    if (found == std::end(ORIGINS))
        return RectAlignmentValue::B;
    // The place in the table is the value of the alignment: {0.5, 0} gives 5.
    return static_cast<RectAlignmentValue::Alignment>(found - ORIGINS);
}

// The nearest whole degree, so that an angle stays the same however often it is saved.
int ToDegrees(double radians) {
    return static_cast<int>(std::lround(radians * 180 / PI));
}

float ToRadians(int angle) {
    return static_cast<float>(angle) / PARTS_PER_DEGREE * static_cast<float>(PI) / 180;
}

}  // namespace

ShadowGeometry ShadowGeometry::Get(const qro_common::OuterShadowFormat& shadow) {
    const float direction = ToRadians(shadow.GetDirection());
    // Divided as double, because whole numbers would drop parts of a twip.
    const float distance =
        static_cast<float>(static_cast<double>(shadow.GetDistance()) / EMU_PER_TWIP);
    ShadowGeometry geometry;
    geometry.offset = {std::cos(direction) * distance, std::sin(direction) * distance};
    geometry.origin = ORIGINS[shadow.GetAlignment()];
    geometry.xScale = shadow.GetXScale();
    geometry.xSkew = std::tan(ToRadians(shadow.GetXSkew()));
    geometry.ySkew = std::tan(ToRadians(shadow.GetYSkew()));
    geometry.yScale = shadow.GetYScale();
    return geometry;
}

void ShadowGeometry::Apply(qro_common::OuterShadowFormat& shadow) const {
    // The length has no sign; the direction alone tells where the offset points.
    shadow.SetDistance(qro_base::SaturateCast<int64_t>(
        std::hypot(double{offset.x}, double{offset.y}) * EMU_PER_TWIP));
    // atan2 answers negative angles for half of the circle. 270 degrees come back as about -1.573,
    // which rounds to -90; adding 360 and taking the remainder makes 270 again and leaves 0 at 0.
    shadow.SetDirection((ToDegrees(std::atan2(offset.y, offset.x)) + 360) % 360 * PARTS_PER_DEGREE);
    shadow.SetAlignment(GetAlignment(origin));
    shadow.SetXScale(xScale);
    shadow.SetYScale(yScale);
    shadow.SetXSkew(ToDegrees(std::atan(xSkew)) * PARTS_PER_DEGREE);
    shadow.SetYSkew(ToDegrees(std::atan(ySkew)) * PARTS_PER_DEGREE);
}

}  // namespace qro_drawing_filter
