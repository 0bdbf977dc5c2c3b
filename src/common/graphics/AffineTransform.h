#pragma once

#include "common/graphics/Point.h"

#include <array>

namespace qro_graphics {

// A 2-D transform as the 3 x 3 matrix, row by row, that the platform's canvas uses:
// x' = m0 x + m1 y + m2 and y' = m3 x + m4 y + m5. Angles are in degrees and turn the x axis
// towards the y axis, which is clockwise on a page.
class AffineTransform {
public:
    // Sines and cosines below this are taken for 0, so that quarter turns are exact.
    static constexpr float ZERO = 0.000244140625f;

    enum Type : int { IDENTITY = 0, GENERAL = -1 };

    AffineTransform() = default;
    // Takes at most nine values in matrix order; the rest stays that of the identity.
    AffineTransform(const float* values, int count);

    static void ChangeMatrix(float* dst, const float* src, int count);

    // IDENTITY only where the transform is known to be the identity.
    int GetType() const { return type_; }
    const std::array<float, 9>& GetMatrix() const { return m_; }

    void Reset();
    void SetToTranslation(float dx, float dy);
    void SetToScale(float sx, float sy);
    void SetToScale(float sx, float sy, float px, float py);
    void SetToSkew(float kx, float ky);
    void SetToSkew(float kx, float ky, float px, float py);
    void SetToRotation(float degrees);
    void SetToRotation(float degrees, float px, float py);
    void SetSinCos(float sine, float cosine);
    void SetSinCos(float sine, float cosine, float px, float py);

    // Becomes the matrix product first x second, in which `second` acts on a point first. Either
    // may be this transform.
    void Multiply(const AffineTransform& first, const AffineTransform& second);
    // Becomes the inverse of `source`. A singular transform gives infinite or undefined elements.
    void SetToInverse(const AffineTransform& source);

    // These act on a point before this transform does, ...
    void Translate(float dx, float dy);
    void Scale(float sx, float sy);
    void Skew(float kx, float ky);
    void Rotate(float degrees);
    void Rotate(float degrees, float px, float py);
    void PreTranslate(float dx, float dy);
    void PreScale(float sx, float sy);
    void PreRotate(float degrees);
    // ... and these after it.
    void PostTranslate(float dx, float dy);
    void PostScale(float sx, float sy);
    void PostRotate(float degrees);

    Point GetTransformPoint(const Point& p) const {
        return {m_[0] * p.x + m_[1] * p.y + m_[2], m_[3] * p.x + m_[4] * p.y + m_[5]};
    }
    void Transform(Point& p) const { p = GetTransformPoint(p); }

private:
    void SetAffine(float m0, float m1, float m2, float m3, float m4, float m5);

    int type_ = IDENTITY;
    std::array<float, 9> m_ = {1, 0, 0, 0, 1, 0, 0, 0, 1};
};

}  // namespace qro_graphics
