/*
 * Calculates with affine maps stored row by row: x becomes v0 * x + v1 * y + v2, and y becomes v3
 * * x + v4 * y + v5. The setters replace the whole map, while the concatenations combine it with
 * another. Rectangles, inverses and the mean scale build on mapPoint and determinant.
 */
#include "platform/standin/skia/SkMatrix.h"

#include <algorithm>
#include <cmath>
#include <numbers>

SkMatrix SkMatrix::Scale(float sx, float sy) {
    SkMatrix matrix;
    matrix.values_[0] = sx;
    matrix.values_[4] = sy;
    return matrix;
}

SkMatrix SkMatrix::Translate(float dx, float dy) {
    SkMatrix matrix;
    matrix.values_[2] = dx;
    matrix.values_[5] = dy;
    return matrix;
}

void SkMatrix::set9(const float values[9]) {
    std::copy_n(values, 9, values_.begin());
}

void SkMatrix::get9(float values[9]) const {
    std::copy(values_.begin(), values_.end(), values);
}

void SkMatrix::setRotate(float degrees) {
    reset();
    // Quarter turns are exact, so that upright rectangles stay upright.
    const double turn = std::remainder(static_cast<double>(degrees), 360.0);
    double sine = std::sin(turn * std::numbers::pi / 180);
    double cosine = std::cos(turn * std::numbers::pi / 180);
    // The cosine of 90 degrees comes out near 6e-17 instead of 0, and mapsRectsToRects compares
    // with exact zeros.
    if (std::fmod(turn, 90.0) == 0) {
        sine = std::round(sine);
        cosine = std::round(cosine);
    }
    values_[0] = static_cast<float>(cosine);
    values_[1] = static_cast<float>(-sine);
    values_[3] = static_cast<float>(sine);
    values_[4] = static_cast<float>(cosine);
}

void SkMatrix::setSkew(float kx, float ky) {
    reset();
    values_[1] = kx;
    values_[3] = ky;
}

void SkMatrix::preConcat(const SkMatrix& other) {
    const auto& a = values_;
    const auto& b = other.values_;
    // The new values are complete before they are assigned, so a matrix may be concatenated with
    // itself. With a scale of 2 here and a translation by 3 in the other, the translation becomes
    // 6; postConcat would leave it at 3.
    values_ = {a[0] * b[0] + a[1] * b[3],
               a[0] * b[1] + a[1] * b[4],
               a[0] * b[2] + a[1] * b[5] + a[2],
               a[3] * b[0] + a[4] * b[3],
               a[3] * b[1] + a[4] * b[4],
               a[3] * b[2] + a[4] * b[5] + a[5],
               0,
               0,
               1};
}

void SkMatrix::postConcat(const SkMatrix& other) {
    SkMatrix result = other;
    result.preConcat(*this);
    *this = result;
}

SkPoint SkMatrix::mapPoint(SkPoint point) const {
    return {values_[0] * point.x + values_[1] * point.y + values_[2],
            values_[3] * point.x + values_[4] * point.y + values_[5]};
}

void SkMatrix::mapPoints(SkPoint dst[], const SkPoint src[], int count) const {
    // The points may be mapped in place, with dst equal to src.
    std::transform(src, src + count, dst, [this](SkPoint point) { return mapPoint(point); });
}

SkRect SkMatrix::mapRect(const SkRect& rect) const {
    // After a rotation any corner can be the outermost, so all four count. The result is in order
    // even for mirrored maps: 0 to 10 scaled by -1 gives -10 to 0.
    const SkPoint corners[] = {mapPoint({rect.left, rect.top}), mapPoint({rect.right, rect.top}),
                               mapPoint({rect.right, rect.bottom}),
                               mapPoint({rect.left, rect.bottom})};
    SkRect bounds{corners[0].x, corners[0].y, corners[0].x, corners[0].y};
    for (const SkPoint& corner : corners) {
        bounds = {std::min(bounds.left, corner.x), std::min(bounds.top, corner.y),
                  std::max(bounds.right, corner.x), std::max(bounds.bottom, corner.y)};
    }
    return bounds;
}

bool SkMatrix::mapsRectsToRects() const {
    // Either scaling and mirroring alone, or the same with a quarter turn.
    return (values_[1] == 0 && values_[3] == 0) || (values_[0] == 0 && values_[4] == 0);
}

double SkMatrix::determinant() const {
    // The product of two floats fits into a double without rounding.
    return static_cast<double>(values_[0]) * values_[4] -
           static_cast<double>(values_[1]) * values_[3];
}

bool SkMatrix::invert(SkMatrix* inverse) const {
    const double d = determinant();
    if (!std::isfinite(d) || std::abs(d) < 1e-20) {
        return false;
    }
    // All values are worked out before set9, so the inverse may be written over this matrix. A
    // scale of 2 both ways with a translation of 6 along x has a determinant of 4 and gives 0.5
    // and -12 / 4 = -3.
    if (inverse) {
        const auto& v = values_;
        const double tx = v[2];
        const double ty = v[5];
        const float values[9] = {static_cast<float>(v[4] / d),
                                 static_cast<float>(-v[1] / d),
                                 static_cast<float>((v[1] * ty - v[4] * tx) / d),
                                 static_cast<float>(-v[3] / d),
                                 static_cast<float>(v[0] / d),
                                 static_cast<float>((v[3] * tx - v[0] * ty) / d),
                                 0,
                                 0,
                                 1};
        inverse->set9(values);
    }
    return true;
}

float SkMatrix::meanScale() const {
    // The determinant is the factor for areas, so its root is one for lengths: scales of 2 and 8
    // give 4. Mirroring makes it negative, hence the absolute value.
    return static_cast<float>(std::sqrt(std::abs(determinant())));
}
