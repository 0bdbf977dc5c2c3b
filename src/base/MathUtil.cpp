#include "base/MathUtil.h"

#include "base/Saturate.h"

#include <cmath>

namespace qro_base {

int32_t MathUtil::Round(double value) {
    return SaturateToInt(value < 0 ? value - 0.5 : value + 0.5);
}

int32_t MathUtil::Ceil(double value) {
    return SaturateToInt(std::ceil(value));
}

int32_t MathUtil::Floor(double value) {
    return SaturateToInt(std::floor(value));
}

float MathUtil::ArcTan(float x, float y) {
    if (x == 0)
        return y < 0 ? 270.0f : 90.0f;
    if (y == 0)
        return x > 0 ? 0.0f : 180.0f;
    const float radians = std::atan(std::fabs(y / x));
    const float angle = static_cast<float>(radians * s_RadianToDegree);
    if (x > 0)
        return y > 0 ? angle : -angle;
    return y > 0 ? 180.0f - angle : 180.0f + angle;
}

void MathUtil::NormalizeDegree(float& degree) {
    if ((degree >= 0 && degree < 360) || std::isnan(degree))
        return;
    const int32_t whole = SaturateToInt(degree);
    const float remainder = static_cast<float>(whole % 360);
    const float fraction = degree - static_cast<float>(whole);
    if (degree >= 360) {
        degree = remainder + fraction;
        return;
    }
    degree = remainder + fraction + 360;
    if (degree == 360)
        degree = 0;
}

float MathUtil::GetNormalizedDegree(float degree) {
    NormalizeDegree(degree);
    return degree;
}

}  // namespace qro_base
