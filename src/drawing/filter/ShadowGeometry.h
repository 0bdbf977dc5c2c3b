#pragma once

#include "common/graphics/Point.h"

namespace qro_common {
class OuterShadowFormat;
}

namespace qro_drawing_filter {

// Where a shadow lies, as VML and binary drawings tell it: by a matrix instead of angles.
struct ShadowGeometry {
    qro_graphics::Point offset;  // in twips
    // The point of the shape that stays in its place: between -0.5 and 0.5, 0 being the centre.
    qro_graphics::Point origin;
    float xScale = 1;
    float xSkew = 0;
    float ySkew = 0;
    float yScale = 1;

    static ShadowGeometry Get(const qro_common::OuterShadowFormat& shadow);
    void Apply(qro_common::OuterShadowFormat& shadow) const;
};

}  // namespace qro_drawing_filter
