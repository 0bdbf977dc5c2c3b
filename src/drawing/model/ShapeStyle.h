#pragma once

#include "common/FormatProperty.h"
#include "common/colors/Color.h"

namespace qro_drawing {

// What a shape takes from the format scheme of the document's theme.
class ShapeStyle {
    // clang-format off
    // Positions in the theme's lists of fills and lines; -1 is none.
    QRO_FORMAT_FIELD(int, FillReference, fillReference_, -1)
    QRO_FORMAT_FIELD(int, LineReference, lineReference_, -1)
    // 0 is the major font of the theme, any other number the minor one.
    QRO_FORMAT_FIELD(int, FontReference, fontReference_, -1)
    // What the placeholder colour stands for in what is taken from the theme.
    QRO_FORMAT_FIELD(qro_common::Color, FillReferenceColor, fillReferenceColor_, {})
    QRO_FORMAT_FIELD(qro_common::Color, LineReferenceColor, lineReferenceColor_, {})
    QRO_FORMAT_FIELD(qro_common::Color, FontReferenceColor, fontReferenceColor_, {})
    // clang-format on
};

}  // namespace qro_drawing
