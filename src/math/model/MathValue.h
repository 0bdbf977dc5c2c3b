#pragma once

namespace qro_math {

// The codes of the properties of equations.
struct MathValue {
    enum FractionType : int {
        FRACTION_BAR = 0,
        FRACTION_LINEAR = 1,
        FRACTION_NO_BAR = 2,
        FRACTION_SKEWED = 3,
    };
    // Of the limits of large operators: under and over them, or beside them like scripts.
    enum LimitLocation : int { LIMIT_UNDER_OVER = 0, LIMIT_SUB_SUP = 1 };
    enum Position : int { POSITION_BOTTOM = 0, POSITION_TOP = 1 };
    // What of a stack of rows stands on the baseline of the line.
    enum BaseJustification : int { BASE_CENTER = 0, BASE_TOP = 1, BASE_BOTTOM = 2 };
    enum ColumnJustification : int { COLUMN_CENTER = 0, COLUMN_LEFT = 1, COLUMN_RIGHT = 2 };
    // Of equations displayed as a paragraph.
    enum Justification : int {
        JUSTIFY_CENTER_GROUP = 0,
        JUSTIFY_CENTER = 1,
        JUSTIFY_LEFT = 2,
        JUSTIFY_RIGHT = 3,
    };
    enum DelimiterShape : int { SHAPE_CENTERED = 0, SHAPE_MATCH = 1 };
    enum Script : int {
        SCRIPT_DOUBLE_STRUCK = 0,
        SCRIPT_FRAKTUR = 1,
        SCRIPT_MONOSPACE = 2,
        SCRIPT_ROMAN = 3,
        SCRIPT_SANS_SERIF = 4,
        SCRIPT_SCRIPT = 5,
    };
    enum Style : int { STYLE_BOLD = 0, STYLE_ITALIC = 1, STYLE_BOLD_ITALIC = 2, STYLE_PLAIN = 3 };
};

}  // namespace qro_math
