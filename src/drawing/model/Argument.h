#pragma once

#include "base/Clonable.h"
#include "common/graphics/Rect.h"

namespace qro_drawing {

struct GeometryContext;

// A number of a shape's geometry: a constant, a measure of the shape, or the result of a guide
// formula. Its value depends on the shape that is drawn.
class Argument : public qro_base::Clonable {
public:
    enum Type : int {
        VALUE = 1,
        FORMULA_INDEX = 2,
        ADJUST_INDEX = 3,
        WIDTH = 4,
        HEIGHT = 5,
        WIDTH_DIV2 = 6,
        WIDTH_DIV3 = 7,
        WIDTH_DIV4 = 8,
        WIDTH_DIV5 = 9,
        WIDTH_DIV6 = 10,
        WIDTH_DIV8 = 11,
        WIDTH_DIV10 = 12,
        WIDTH_DIV12 = 13,
        WIDTH_DIV32 = 14,
        HEIGHT_DIV2 = 15,
        HEIGHT_DIV3 = 16,
        HEIGHT_DIV4 = 17,
        HEIGHT_DIV5 = 18,
        HEIGHT_DIV6 = 19,
        HEIGHT_DIV8 = 20,
        HEIGHT_DIV10 = 21,
        LONGEST_SIDE = 22,
        SHORTEST_SIDE = 23,
        SHORTEST_SIDE_DIV2 = 24,
        SHORTEST_SIDE_DIV4 = 25,
        SHORTEST_SIDE_DIV6 = 26,
        SHORTEST_SIDE_DIV8 = 27,
        SHORTEST_SIDE_DIV16 = 28,
        SHORTEST_SIDE_DIV32 = 29,
        TOP_LEFT = 30,
        BOTTOM_RIGHT = 31,
        LEFT = 32,
        TOP = 33,
        RIGHT = 34,
        BOTTOM = 35,
        CENTER = 36,
        X_CENTER = 37,
        Y_CENTER = 38,
        X_LIMO = 39,
        Y_LIMO = 40,
        HAS_STROKE = 41,
        HAS_FILL = 42,
        PIXEL_LINE_WIDTH = 43,
        PIXEL_WIDTH = 44,
        PIXEL_HEIGHT = 45,
        EMU_WIDTH = 46,
        EMU_HEIGHT = 47,
        EMU_WIDTH_DIV2 = 48,
        EMU_HEIGHT_DIV2 = 49,
        LINE_DRAWN = 50,
        CIRCLE_DIV2 = 51,
        CIRCLE_DIV4 = 52,
        CIRCLE_DIV8 = 53,
        CIRCLE_MUL3_DIV4 = 54,
        CIRCLE_MUL3_DIV8 = 55,
        CIRCLE_MUL5_DIV8 = 56,
        CIRCLE_MUL7_DIV8 = 57,
    };

    Argument* Clone() const override = 0;
    virtual Type GetType() const = 0;
    // `horizontal` tells whether the number is wanted along the x axis.
    virtual float GetResult(const GeometryContext* context, bool horizontal) const = 0;

    // The rectangle that the geometry is measured in; null when the context has none.
    static const qro_graphics::Rect* GetRect(const GeometryContext* context);

    // The argument is the caller's. Null for a type that has no name in files.
    static Argument* Create(int type);
};

}  // namespace qro_drawing
