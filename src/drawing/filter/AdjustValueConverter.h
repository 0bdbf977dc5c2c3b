#pragma once

#include <optional>

#include "drawing/model/geometry/AdjustValue.h"

namespace qro_drawing {
class AutoShape;
}

namespace qro_drawing_filter {

// The presets of VML and those of DrawingML count their adjust values differently, and partly in
// another order.
class AdjustValueConverter {
public:
    // As DrawingML has them. Nothing for a shape without any.
    static std::optional<qro_drawing::AdjustValue> GetToMlAdjustValue(
        const qro_drawing::AutoShape& shape);
};

}  // namespace qro_drawing_filter
