#pragma once

#include <string_view>

#include "drawing/model/AutoShape.h"

namespace qro_drawing_filter {

// Outside of DrawingML a watermark is told by its name.
inline bool IsWatermarkName(std::u16string_view name) {
    constexpr size_t MIN_LENGTH = 20;
    return name.size() >= MIN_LENGTH && name.find(u"Water") != name.npos;
}

inline std::u16string_view GetWatermarkName(const qro_drawing::AutoShape& watermark) {
    return watermark.GetShapeType() == qro_drawing::ShapeValue::PICTURE_FRAME
               ? u"WordPictureWatermark"
               : u"PowerPlusWaterMarkObject";
}

}  // namespace qro_drawing_filter
