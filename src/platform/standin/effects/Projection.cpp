/*
 * Maps points by a 2 by 2 matrix with the scales on its diagonal and the tangents of the slants
 * beside it, and back by its inverse.
 */
#include "platform/standin/effects/Projection.h"

#include <cmath>
#include <numbers>

namespace {

double tangent(float degrees) {
    return std::tan(degrees * std::numbers::pi / 180);
}

}  // namespace

Projection::Projection(float sx, float sy, float kx, float ky)
    : scaleX_(sx),
      scaleY_(sy),
      slantX_(tangent(kx)),
      slantY_(tangent(ky)),
      determinant_(scaleX_ * scaleY_ - slantX_ * slantY_) {}

double Projection::width(double width, double height) const {
    // Absolute values, since a negative scale mirrors but takes up the same room. 100 by 50 with
    // scale 1 and a slant of 45 degrees becomes 150 wide.
    return std::abs(scaleX_) * width + std::abs(slantX_) * height;
}

double Projection::height(double width, double height) const {
    return std::abs(slantY_) * width + std::abs(scaleY_) * height;
}

Native::Type::pointf Projection::map(double x, double y) const {
    return {static_cast<float>(scaleX_ * x + slantX_ * y),
            static_cast<float>(slantY_ * x + scaleY_ * y)};
}

Native::Type::pointf Projection::unmap(double x, double y) const {
    // Divides by the determinant, so ask hasInverse first.
    return {static_cast<float>((scaleY_ * x - slantX_ * y) / determinant_),
            static_cast<float>((scaleX_ * y - slantY_ * x) / determinant_)};
}
