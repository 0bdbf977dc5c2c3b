#pragma once

#include "platform/standin/effects/PixelEffects.h"

/// The map that throws a picture: scaled, then slanted along both axes. The origin stays.
class Projection {
public:
    Projection(float sx, float sy, float kx, float ky);

    /// The size of the box around a mapped rectangle.
    double width(double width, double height) const;
    double height(double width, double height) const;
    Native::Type::pointf map(double x, double y) const;
    /// False when the map flattens everything.
    bool hasInverse() const { return determinant_ != 0; }
    Native::Type::pointf unmap(double x, double y) const;

private:
    double scaleX_;
    double scaleY_;
    double slantX_;
    double slantY_;
    double determinant_;
};
