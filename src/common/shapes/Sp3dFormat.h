/*
 * Holds the three-dimensional look of a shape's body, starting with no material, no bevels and
 * lengths of 0. Both colours start as a plain Color() and not as the extrusion and contour colours
 * of ShapeFormatDefaults. The extrusion, contour and depth lengths are floats, exact for whole EMU
 * only up to 16777216, about 18 inches; the bevel sizes are ints.
 */
#pragma once

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"
#include "common/colors/Color.h"
#include "common/shapes/Sp3DValue.h"

namespace qro_common {

// The material, depth and bevels of a shape drawn in three dimensions. Lengths are EMU.
class Sp3dFormat : public qro_base::Clonable, public Existent32 {
public:
    // The copy is made with new and belongs to the caller.
    Sp3dFormat* Clone() const override { return new Sp3dFormat(*this); }
    // Assigning a fresh object takes the bases back to their start along with the properties.
    void Reset() { *this = Sp3dFormat(); }

    auto operator<=>(const Sp3dFormat&) const = default;

    // clang-format off
    QRO_FORMAT_PROPERTY(0, Sp3DValue::MaterialStyle, MaterialStyle, materialStyle_,
                        Sp3DValue::MATERIAL_NONE)
    QRO_FORMAT_PROPERTY(1, float, ExtrusionHeight, extrusionHeight_, 0)
    QRO_FORMAT_PROPERTY(2, float, ContourWidth, contourWidth_, 0)
    QRO_FORMAT_PROPERTY(3, float, ShapeDepth, shapeDepth_, 0)
    QRO_FORMAT_PROPERTY(4, Color, ExtrusionColor, extrusionColor_, Color())
    QRO_FORMAT_PROPERTY(5, Color, ContourColor, contourColor_, Color())
    QRO_FORMAT_PROPERTY(6, Sp3DValue::BevelStyle, BottomBevelStyle, bottomBevelStyle_,
                        Sp3DValue::BEVEL_NONE)
    QRO_FORMAT_PROPERTY(7, int, BottomBevelHeight, bottomBevelHeight_, 0)
    QRO_FORMAT_PROPERTY(8, int, BottomBevelWidth, bottomBevelWidth_, 0)
    QRO_FORMAT_PROPERTY(9, Sp3DValue::BevelStyle, TopBevelStyle, topBevelStyle_,
                        Sp3DValue::BEVEL_NONE)
    QRO_FORMAT_PROPERTY(10, int, TopBevelHeight, topBevelHeight_, 0)
    QRO_FORMAT_PROPERTY(11, int, TopBevelWidth, topBevelWidth_, 0)
    // clang-format on
};

}  // namespace qro_common
