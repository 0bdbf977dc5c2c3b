/*
 * Numbers the style properties of VML and gives the name for a number. The enumerators and the
 * table are tied by position alone, as the constructor fills the table from an array in the same
 * order.
 */
#pragma once

#include <string>

#include "base/NameTable.h"

namespace qro_drawing_filter {

// The properties of the styles of VML, by number.
class VMLConstants {
public:
    // clang-format off
    enum CSS : int {
        // The numbers run from 0 without gaps. A new property goes at the end of both this list
        // and the array of names, and CSS_COUNT must then be derived from the new last one.
        CSS_VISIBILITY = 0, CSS_TOP = 1, CSS_MARGIN_TOP = 2, CSS_CENTER_Y = 3,
        CSS_LEFT = 4, CSS_MARGIN_LEFT = 5, CSS_CENTER_X = 6, CSS_WIDTH = 7,
        CSS_HEIGHT = 8, CSS_Z_INDEX = 9, CSS_ROTATION = 10, CSS_FLIP = 11,
        CSS_POSITION = 12, CSS_PADDING_LEFT = 13, CSS_PADDING_TOP = 14,
        CSS_PADDING_RIGHT = 15, CSS_PADDING_BOTTOM = 16, CSS_V_TEXT_ANCHOR = 17,
        CSS_V_TEXT_WRAPPING = 18, CSS_LAYOUT_FLOW = 19, CSS_FONT = 20,
        CSS_FONT_FAMILY = 21, CSS_FONT_WEIGHT = 22, CSS_FONT_SIZE = 23,
        CSS_FONT_STYLE = 24, CSS_FONT_VARIANT = 25, CSS_TEXT_DECORATION = 26,
        CSS_V_TEXT_SPACING = 27, CSS_V_TEXT_SPACING_MODE = 28, CSS_TEXT_ALIGN = 29,
        CSS_V_TEXT_ALIGN_ALT = 30, CSS_V_TEXT_KERN = 31, CSS_V_ROTATE_LETTERS = 32,
        CSS_V_TEXT_REVERSE = 33, CSS_V_SAME_LETTER_HEIGHTS = 34,
        CSS_MSO_POSITION_HORIZONTAL = 35, CSS_MSO_POSITION_HORIZONTAL_RELATIVE = 36,
        CSS_MSO_POSITION_VERTICAL = 37, CSS_MSO_POSITION_VERTICAL_RELATIVE = 38,
        CSS_MSO_WRAP_DISTANCE_LEFT = 39, CSS_MSO_WRAP_DISTANCE_RIGHT = 40,
        CSS_MSO_WRAP_DISTANCE_TOP = 41, CSS_MSO_WRAP_DISTANCE_BOTTOM = 42,
        CSS_MSO_WRAP_STYLE = 43, CSS_MSO_LAYOUT_FLOW_ALT = 44,
        CSS_MSO_FIT_SHAPE_TO_TEXT = 45, CSS_MSO_NEXT_TEXTBOX = 46,
    };
    // clang-format on
    static constexpr int CSS_COUNT = CSS_MSO_NEXT_TEXTBOX + 1;

    // Afterwards the table is complete, and no method of this class changes it.
    VMLConstants();
    virtual ~VMLConstants() = default;

    // Empty for a number without a name. Valid as long as the table.
    const std::u16string& GetCss(unsigned short id) const { return css_.Get(id); }

private:
    // GetCss returns references into this table, so they end with the object.
    qro_base::NameTable css_;
};

}  // namespace qro_drawing_filter
