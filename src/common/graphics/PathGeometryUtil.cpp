/*
 * Turns an arc of an ellipse into the points of quadratic curves. BuildArcPoints changes the
 * angles into two unit vectors and a matrix that lays the unit circle into the oval. BuildQuadArc
 * then turns the stop vector as if the start lay on the x axis, copies pieces from
 * QUAD_CIRCLE_POINTS, cuts the last one with FindUnitQuadRoots and ChopQuadAt, and maps the points
 * to their place. Nothing is kept between calls; the caller owns the output array.
 */
#include "common/graphics/PathGeometryUtil.h"

#include "common/graphics/AffineTransform.h"
#include "common/graphics/TransformUtil.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace qro_graphics {

namespace {

constexpr float NEARLY_ZERO = AffineTransform::ZERO;

float ToRadians(float degrees) {
    return static_cast<float>(degrees * std::numbers::pi / 180);
}

Point UnitVector(float radians) {
    // The cosine of a quarter turn comes out as a tiny number instead of zero. Snapping lets the
    // later comparisons with zero and between start and stop be exact.
    const auto snap = [](float value) { return std::fabs(value) <= NEARLY_ZERO ? 0 : value; };
    return {snap(std::cos(radians)), snap(std::sin(radians))};
}

// Stores n / d and returns 1 if that is strictly between 0 and 1, else returns 0.
int DivideInUnit(float n, float d, float* result) {
    if (n < 0) {
        n = -n;
        d = -d;
    }
    // n is not negative here, so n >= d also turns away every negative d.
    if (d == 0 || n == 0 || n >= d)
        return 0;
    const float quotient = n / d;
    if (std::isnan(quotient) || quotient == 0)
        return 0;
    *result = quotient;
    return 1;
}

// How many whole eighths of a turn lie between the x axis and the vector.
int FindOctant(float x, float y) {
    // This is the half turn: BuildQuadArc has already dealt with a zero turn.
    if (y == 0)
        return 4;
    if (x == 0)
        return y > 0 ? 2 : 6;
    const bool sameSign = (x < 0) == (y < 0);
    int octant = y < 0 ? 4 : 0;
    if (!sameSign)
        octant += 2;
    // At 60 degrees x is 0.5 and y 0.87: the signs agree and x is smaller, which gives octant 1.
    if ((std::fabs(x) < std::fabs(y)) == sameSign)
        octant += 1;
    return octant;
}

// Writes the arc from the x axis to the vector as pieces of the unit circle, the last one cut.
int CopyCirclePoints(float x, float y, Point* out) {
    const int whole = 2 * FindOctant(x, y);
    std::copy_n(QUAD_CIRCLE_POINTS, whole + 1, out);
    const Point* last = QUAD_CIRCLE_POINTS + whole;

    // Within an eighth of a turn the smaller coordinate runs steadily one way, so it meets the
    // target at most once.
    const bool useX = std::fabs(x) < std::fabs(y);
    const float target = useX ? x : y;
    const float p0 = useX ? last[0].x : last[0].y;
    const float p1 = useX ? last[1].x : last[1].y;
    const float p2 = useX ? last[2].x : last[2].y;
    float roots[2];
    if (FindUnitQuadRoots(p0 - 2 * p1 + p2, 2 * (p1 - p0), p0 - target, roots) == 1) {
        Point pieces[5];
        ChopQuadAt(last, pieces, roots[0]);
        out[whole + 1] = pieces[1];
        out[whole + 2] = Point(x, y);
        return whole + 3;
    }
    // No cut lies strictly inside the piece. A target past the control point means that the arc
    // ends with the whole piece; otherwise the stop is the point copied last. A quarter turn has
    // octant 2 and keeps its five points.
    if ((p0 < p2 && target > p1) || (p0 > p2 && target < p1)) {
        out[whole + 1] = last[1];
        out[whole + 2] = Point(x, y);
        return whole + 3;
    }
    return whole + 1;
}

}  // namespace

// Interpolates twice between neighbouring points. The arrays must not overlap, because src[2] is
// read after dst[2] is written.
void ChopQuadAt(const Point src[3], Point dst[5], float t) {
    const auto interpolate = [t](Point a, Point b) { return a + (b - a) * t; };
    const Point first = interpolate(src[0], src[1]);
    const Point second = interpolate(src[1], src[2]);
    dst[0] = src[0];
    dst[1] = first;
    dst[2] = interpolate(first, second);
    dst[3] = second;
    dst[4] = src[2];
}

int FindUnitQuadRoots(float a, float b, float c, float roots[2]) {
    if (a == 0)
        return DivideInUnit(-c, b, roots);
    const float discriminant = b * b - 4 * a * c;
    if (!(discriminant >= 0))
        return 0;
    const float root = std::sqrt(discriminant);
    // b and the root are added with equal signs, so that no digits cancel; the other root follows
    // from c / q. For 8, -6, 1 q is 4, and the roots 0.5 and 0.25 are then swapped.
    const float q = b < 0 ? -(b - root) / 2 : -(b + root) / 2;
    int count = DivideInUnit(q, a, roots);
    count += DivideInUnit(c, q, roots + count);
    if (count == 2) {
        if (roots[0] > roots[1])
            std::swap(roots[0], roots[1]);
        else if (roots[0] == roots[1])
            count = 1;
    }
    return count;
}

int PathGeometryUtil::BuildArcPoints(const Rect& oval, float startAngle, float sweepAngle,
                                     Point* pts) {
    if (sweepAngle == 0 && (startAngle == 0 || startAngle == 360)) {
        pts[0] = Point(oval.x + oval.width, (oval.y + (oval.y + oval.height)) * 0.5f);
        return 1;
    }
    // Beyond this a float can't tell neighbouring angles of the loop below apart.
    constexpr float MAX_START_ANGLE = 360000;
    if (std::fabs(startAngle) > MAX_START_ANGLE)
        startAngle = std::fmod(startAngle, 360.0f);

    const Point start = UnitVector(ToRadians(startAngle));
    float stopRadians = ToRadians(startAngle + sweepAngle);
    Point stop = UnitVector(stopRadians);
    // A nearly full turn must not vanish: its end moves back until it differs from the start.
    const float sweep = std::fabs(sweepAngle);
    if (sweep > 359 && sweep < 360) {
        constexpr float STEP = 0.001953125f;
        while (start == stop) {
            stopRadians += sweepAngle > 0 ? -STEP : STEP;
            stop = UnitVector(stopRadians);
        }
    }

    // Scales first and moves to the centre afterwards. For x = 10 and width = 20 the factor is 10
    // and the centre 20, so that 1 on the unit circle lands on 30.
    AffineTransform matrix;
    matrix.SetToScale(oval.width * 0.5f, oval.height * 0.5f);
    matrix.PostTranslate((oval.x + (oval.x + oval.width)) * 0.5f,
                         (oval.y + (oval.y + oval.height)) * 0.5f);
    return BuildQuadArc(start, stop,
                        sweepAngle > 0 ? PathType::CLOCKWISE : PathType::COUNTER_CLOCKWISE, &matrix,
                        pts);
}

int PathGeometryUtil::BuildQuadArc(const Point& unitStart, const Point& unitStop,
                                   PathType::ENUM_DIRECTION direction,
                                   const AffineTransform* matrix, Point* quadPoints) {
    // The stop vector as seen from the start vector.
    const float x = unitStart.x * unitStop.x + unitStart.y * unitStop.y;
    // These are the cosine and sine of the turn: from (0, 1) to (-1, 0) they are 0 and 1, a
    // quarter turn.
    const float y = unitStart.x * unitStop.y - unitStop.x * unitStart.y;
    const bool clockwise = direction == PathType::CLOCKWISE;

    int count = 1;
    // The sign of y matters: a stop just behind the start is an almost full turn and must not
    // shrink to a point.
    if (std::fabs(y) <= NEARLY_ZERO && x > 0 && (clockwise ? y >= 0 : y <= 0))
        quadPoints[0] = QUAD_CIRCLE_POINTS[0];
    else
        count = CopyCirclePoints(x, clockwise ? y : -y, quadPoints);

    AffineTransform placement;
    // Points are mirrored for a counter-clockwise arc, then turned to the start vector, then
    // mapped by the caller's matrix.
    placement.SetSinCos(unitStart.y, unitStart.x);
    if (!clockwise)
        placement.PreScale(1, -1);
    if (matrix)
        placement.Multiply(*matrix, placement);
    TransformUtil::Transform(placement, quadPoints, quadPoints, count);
    return count;
}

}  // namespace qro_graphics
