#pragma once

#include <array>

#include "platform/standin/skia/SkPoint.h"
#include "platform/standin/skia/SkRect.h"

/// An affine map. The nine values are scale X, skew X, translate X, skew Y, scale Y, translate Y
/// and three of perspective, which are kept but not used.
class SkMatrix {
public:
    SkMatrix() = default;
    static SkMatrix Scale(float sx, float sy);
    static SkMatrix Translate(float dx, float dy);

    void reset() { *this = SkMatrix(); }
    void set9(const float values[9]);
    void get9(float values[9]) const;
    float get(int index) const { return values_[static_cast<size_t>(index)]; }
    bool isIdentity() const { return *this == SkMatrix(); }

    void setTranslate(float dx, float dy) { *this = Translate(dx, dy); }
    void setScale(float sx, float sy) { *this = Scale(sx, sy); }
    /// Degrees, clockwise on the screen.
    void setRotate(float degrees);
    void setSkew(float kx, float ky);
    /// this = this × other: the other map is applied first.
    void preConcat(const SkMatrix& other);
    /// this = other × this: the other map is applied last.
    void postConcat(const SkMatrix& other);

    SkPoint mapPoint(SkPoint point) const;
    void mapPoints(SkPoint dst[], const SkPoint src[], int count) const;
    /// The bounds of the mapped rectangle.
    SkRect mapRect(const SkRect& rect) const;
    bool mapsRectsToRects() const;
    /// False, and the inverse untouched, when the map flattens everything. Null only asks.
    bool invert(SkMatrix* inverse) const;
    /// How much longer a length becomes, on average over the directions.
    float meanScale() const;

    bool operator==(const SkMatrix&) const = default;

private:
    double determinant() const;

    std::array<float, 9> values_{1, 0, 0, 0, 1, 0, 0, 0, 1};
};
