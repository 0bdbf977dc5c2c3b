#pragma once

#include <cstdint>

namespace qro_base {

// Rounding, and angles in degrees, which grow from the positive x axis to the positive y axis.
class MathUtil {
public:
    // Deliberately coarser than pi: circle outlines in existing drawings are built with it.
    static constexpr double s_PI = 3.141592025756836;
    static constexpr double s_DegreeToRadian = 0.017453292519943295;
    static constexpr double s_RadianToDegree = 57.29577951308232;

    MathUtil() = delete;

    // Out of range they give the nearest limit, for NaN 0. Round takes halves away from zero.
    static int32_t Round(double value);
    static int32_t Ceil(double value);
    static int32_t Floor(double value);

    // The direction of a vector, above -90 and up to 270.
    static float ArcTan(float x, float y);
    // Fold an angle into 0 <= angle < 360.
    static void NormalizeDegree(float& degree);
    static float GetNormalizedDegree(float degree);
};

}  // namespace qro_base
