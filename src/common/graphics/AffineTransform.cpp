/*
 * Builds 2-D transforms and chains them. Most setters replace the whole matrix through SetAffine,
 * which marks the result GENERAL, while Reset restores the identity. Scaling, skewing and rotating
 * an existing transform build a second one and pass both to Multiply, whose argument order decides
 * which acts on a point first. Translations change the last column directly.
 */
#include "common/graphics/AffineTransform.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace qro_graphics {

// GENERAL even when the values are those of the identity, since nothing compares them. A count of
// zero or less copies nothing.
AffineTransform::AffineTransform(const float* values, int count) : type_(GENERAL) {
    ChangeMatrix(m_.data(), values, std::min(count, static_cast<int>(m_.size())));
}

void AffineTransform::ChangeMatrix(float* dst, const float* src, int count) {
    if (count > 0)
        std::copy_n(src, count, dst);
}

void AffineTransform::Reset() {
    *this = AffineTransform();
}

void AffineTransform::SetAffine(float m0, float m1, float m2, float m3, float m4, float m5) {
    type_ = GENERAL;
    m_ = {m0, m1, m2, m3, m4, m5, 0, 0, 1};
}

void AffineTransform::SetToTranslation(float dx, float dy) {
    if (dx == 0 && dy == 0)
        Reset();
    else
        SetAffine(1, 0, dx, 0, 1, dy);
}

void AffineTransform::SetToScale(float sx, float sy) {
    SetToScale(sx, sy, 0, 0);
}

void AffineTransform::SetToScale(float sx, float sy, float px, float py) {
    // The offsets keep the pivot in place: with sx = 2 and px = 10 the offset is -10, and x = 10
    // maps to 20 - 10 = 10.
    if (sx == 1 && sy == 1)
        Reset();
    else
        SetAffine(sx, 0, px - sx * px, 0, sy, py - sy * py);
}

void AffineTransform::SetToSkew(float kx, float ky) {
    SetAffine(1, kx, 0, ky, 1, 0);
}

void AffineTransform::SetToSkew(float kx, float ky, float px, float py) {
    // Each axis moves back by its own pivot coordinate; existing drawings are placed with this.
    SetAffine(1, kx, -kx * px, ky, 1, -ky * py);
}

void AffineTransform::SetToRotation(float degrees) {
    SetToRotation(degrees, 0, 0);
}

void AffineTransform::SetToRotation(float degrees, float px, float py) {
    const float radians = static_cast<float>(degrees * std::numbers::pi / 180);
    float sine = std::sin(radians);
    float cosine = std::cos(radians);
    // At 90 degrees the computed cosine is a tiny number instead of 0; snapping makes the matrix
    // exact, so (1, 0) goes to (0, 1). Very small angles snap as well: 0.01 degrees has a sine of
    // about 0.00017 and gives no turn.
    if (std::fabs(cosine) < ZERO) {
        cosine = 0;
        sine = sine > 0 ? 1 : -1;
    } else if (std::fabs(sine) < ZERO) {
        sine = 0;
        cosine = cosine > 0 ? 1 : -1;
    }
    SetAffine(cosine, -sine, (1 - cosine) * px + sine * py, sine, cosine,
              (1 - cosine) * py - sine * px);
}

void AffineTransform::SetSinCos(float sine, float cosine) {
    SetAffine(cosine, -sine, 0, sine, cosine, 0);
}

void AffineTransform::SetSinCos(float sine, float cosine, float px, float py) {
    SetAffine(cosine, -sine, sine * py + (1 - cosine) * px, sine, cosine,
              -sine * px + (1 - cosine) * py);
}

void AffineTransform::Multiply(const AffineTransform& first, const AffineTransform& second) {
    const std::array<float, 9>& a = first.m_;
    const std::array<float, 9>& b = second.m_;
    // All six results are computed before SetAffine writes any, which is why either operand may be
    // this transform.
    SetAffine(a[0] * b[0] + a[1] * b[3], a[0] * b[1] + a[1] * b[4],
              a[0] * b[2] + a[1] * b[5] + a[2], a[3] * b[0] + a[4] * b[3],
              a[3] * b[1] + a[4] * b[4], a[3] * b[2] + a[4] * b[5] + a[5]);
}

void AffineTransform::SetToInverse(const AffineTransform& source) {
    // Read before SetAffine overwrites it. The result counts as IDENTITY only if both this
    // transform and the source did.
    const int type = type_ | source.type_;
    const std::array<float, 9>& m = source.m_;
    // In double, because the two products can nearly cancel. For x' = 2x + 10 and y' = y it is 2,
    // and the inverse gets m0 = 0.5 and m2 = -5.
    const double determinant = static_cast<double>(m[0]) * m[4] - static_cast<double>(m[1]) * m[3];
    const double inverse = 1 / determinant;
    const float factor = static_cast<float>(inverse);
    SetAffine(static_cast<float>(m[4] * inverse), static_cast<float>(-m[1] * inverse),
              factor * (m[1] * m[5] - m[4] * m[2]), static_cast<float>(-m[3] * inverse),
              static_cast<float>(m[0] * inverse), factor * (m[3] * m[2] - m[0] * m[5]));
    type_ = type;
}

void AffineTransform::Translate(float dx, float dy) {
    PreTranslate(dx, dy);
}

void AffineTransform::Scale(float sx, float sy) {
    AffineTransform scale;
    scale.SetToScale(sx, sy);
    Multiply(*this, scale);
}

void AffineTransform::Skew(float kx, float ky) {
    AffineTransform skew;
    skew.SetToSkew(kx, ky);
    Multiply(*this, skew);
}

void AffineTransform::Rotate(float degrees) {
    Rotate(degrees, 0, 0);
}

void AffineTransform::Rotate(float degrees, float px, float py) {
    AffineTransform rotation;
    rotation.SetToRotation(degrees, px, py);
    Multiply(*this, rotation);
}

void AffineTransform::PreTranslate(float dx, float dy) {
    type_ = GENERAL;
    // The same as multiplying by a translation on the right: the offset passes through the matrix
    // first, so after a scale by 2 a dx of 5 adds 10.
    m_[2] += m_[0] * dx + m_[1] * dy;
    m_[5] += m_[3] * dx + m_[4] * dy;
}

void AffineTransform::PreScale(float sx, float sy) {
    // Skipping a scale by 1 also keeps the type, which Multiply would turn to GENERAL.
    if (sx != 1 || sy != 1)
        Scale(sx, sy);
}

void AffineTransform::PreRotate(float degrees) {
    Rotate(degrees);
}

void AffineTransform::PostTranslate(float dx, float dy) {
    type_ = GENERAL;
    m_[2] += dx;
    m_[5] += dy;
}

void AffineTransform::PostScale(float sx, float sy) {
    AffineTransform scale;
    scale.SetToScale(sx, sy);
    // Here the offset is scaled too: a translation by 5 followed by PostScale(2, 2) has m2 = 10,
    // whereas Scale would leave it at 5.
    Multiply(scale, *this);
}

void AffineTransform::PostRotate(float degrees) {
    AffineTransform rotation;
    rotation.SetToRotation(degrees);
    Multiply(rotation, *this);
}

}  // namespace qro_graphics
