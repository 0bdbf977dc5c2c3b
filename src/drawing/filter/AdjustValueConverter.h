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
    // As VML has them. Nothing for a shape without any.
    static std::optional<qro_drawing::AdjustValue> GetToVmlAdjustValue(
        const qro_drawing::AutoShape& shape);
    // Whether the preset of the same type draws the same in the markup that the shape doesn't come
    // from, with converted values.
    static bool HasCounterpart(const qro_drawing::AutoShape& shape);
};

}  // namespace qro_drawing_filter
