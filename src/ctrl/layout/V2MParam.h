#pragma once

#include "common/graphics/Point.h"

namespace qro_ctrl {

// Asks which position of the text lies at a point of the view, in twips. The layouts that it
// passes through leave the answer in the query of their module.
class V2MParam {
public:
    V2MParam(float x, float y, float zoom) : queryPoint(x, y), point(x, y), zoom(zoom) {}
    virtual ~V2MParam() = default;

    qro_graphics::Point queryPoint;  // as it was asked for
    qro_graphics::Point point;       // relative to the parent of the layout that is asked
    float zoom;                      // the view's, 0 where it doesn't matter
};

}  // namespace qro_ctrl
