/*
 * Gives numbers to the names of WordprocessingML so that code can compare integers in place of
 * strings. The enum fixes the numbers of attributes at compile time, and the two name tables lead
 * back from a number to its text. Elements have a table as well but no enum here. The enum and the
 * attribute list in the source file describe the same numbering and have to be changed together.
 */
#pragma once

#include <string>

#include "base/NameTable.h"

namespace qro_write_filter {

// The element and attribute names of WordprocessingML, without prefixes, by number.
class DocxConstants {
public:
    // A reader registers the names that it knows with PutAttrId, and then tells attributes apart by
    // these numbers. 0 stands for every other name.
    // clang-format off
    enum ATTRIBUTE : int {
        // Named numbers begin at 2, which leaves 0 free for unknown names; 1 has no name either.
        // The values are written out because the numbering has gaps.
        ATTR_AFTER = 2, ATTR_AFTER_AUTOSPACING = 3, ATTR_AFTER_LINES = 4,
        ATTR_ANCHOR_LOCK = 5, ATTR_ASCII = 6, ATTR_ASCII_THEME = 7, ATTR_BEFORE = 8,
        ATTR_BEFORE_AUTOSPACING = 9, ATTR_BEFORE_LINES = 10, ATTR_BIDI = 11,
        ATTR_BOTTOM = 12, ATTR_BOTTOM_FROM_TEXT = 13, ATTR_CHAP_SEP = 14,
        ATTR_CHAR_SPACE = 15, ATTR_CHAP_STYLE = 16, ATTR_CHARACTER_SET = 17,
        ATTR_CLEAR = 18, ATTR_CODE = 19, ATTR_COLOR = 20, ATTR_COUNT_BY = 21,
        ATTR_CS = 22, ATTR_CSTHEME = 23, ATTR_CSB0 = 24, ATTR_CSB1 = 25,
        ATTR_DEFAULT = 26, ATTR_DISPLAY = 27, ATTR_DISTANCE = 28, ATTR_DROP_CAP = 29,
        ATTR_EAST_ASIA = 30, ATTR_EAST_ASIA_THEME = 31, ATTR_END = 32,
        ATTR_EQUAL_WIDTH = 33, ATTR_FILL = 34, ATTR_FILLCOLOR = 35, ATTR_FIRST = 36,
        ATTR_FIRST_LINE = 37, ATTR_FIRST_LINE_CHARS = 38, ATTR_FMT = 39,
        // 42 is skipped here, and the name list has a nullptr at that place. Other gaps, such as
        // 55 and 63 to 65, work the same way.
        ATTR_FONT_KEY = 40, ATTR_FOOTER = 41, ATTR_GUTTER = 43, ATTR_H = 44,
        ATTR_H_ANCHOR = 45, ATTR_H_RULE = 46, ATTR_H_SPACE = 47, ATTR_HANGING = 48,
        ATTR_HANGING_CHARS = 49, ATTR_H_ANSI = 50, ATTR_H_ANSI_THEME = 51,
        ATTR_HEADER = 52, ATTR_HINT = 53, ATTR_HORZ_ANCHOR = 54, ATTR_ID = 56,
        // left and start are separate numbers, 59 and 85, as are leftChars and startChars, 60 and
        // 61. A reader that treats two such spellings alike has to test for both.
        ATTR_IGNORABLE = 57, ATTR_LEADER = 58, ATTR_LEFT = 59, ATTR_LEFT_CHARS = 60,
        ATTR_START_CHARS = 61, ATTR_LEFT_FROM_TEXT = 62, ATTR_LINE = 66,
        ATTR_LINE_PITCH = 67, ATTR_LINE_RULE = 68, ATTR_LINES = 69, ATTR_NAME = 70,
        ATTR_NUM = 71, ATTR_OFFSET_FROM = 72, ATTR_ORIENT = 73, ATTR_OTHER = 74,
        ATTR_POS = 75, ATTR_RESTART = 76, ATTR_RIGHT = 77, ATTR_RIGHT_CHARS = 78,
        ATTR_END_CHARS = 79, ATTR_RIGHT_FROM_TEXT = 80, ATTR_RSID_R = 81,
        ATTR_RSID_R_DEFAULT = 82, ATTR_SHADOW = 83, ATTR_SPACE = 84, ATTR_START = 85,
        ATTR_STYLE_ID = 87, ATTR_CUSTOM_STYLE = 88, ATTR_CUSTOM_MARK_FOLLOWS = 89,
        ATTR_SUBSETTED = 90, ATTR_SZ = 91, ATTR_TBLP_X = 92, ATTR_TBLP_X_SPEC = 93,
        ATTR_TBLP_Y = 94, ATTR_TBLP_Y_SPEC = 95, ATTR_THEME_SHADE = 97,
        ATTR_THEME_COLOR = 98, ATTR_THEME_TINT = 99, ATTR_TOP = 100,
        ATTR_TOP_FROM_TEXT = 101, ATTR_TYPE = 103, ATTR_USB0 = 104, ATTR_USB1 = 105,
        ATTR_USB2 = 106, ATTR_USB3 = 107, ATTR_V_ANCHOR = 108, ATTR_V_SPACE = 109,
        ATTR_VAL = 110, ATTR_VERT_ANCHOR = 111, ATTR_W = 112, ATTR_WRAP = 113,
        ATTR_X = 114, ATTR_X_ALIGN = 115, ATTR_Y = 116, ATTR_Y_ALIGN = 117,
        ATTR_Z_ORDER = 118, ATTR_FF_DATA = 119, ATTR_DIRTY = 120,
        ATTR_FLD_CHAR_TYPE = 121, ATTR_FLD_LOCK = 122, ATTR_INSTR = 123, ATTR_SEP = 124,
        ATTR_CHAR = 125, ATTR_FONT = 126, ATTR_NO_H_BAND = 129, ATTR_NO_V_BAND = 130,
        ATTR_EVEN_H_BAND = 131, ATTR_EVEN_V_BAND = 132, ATTR_FIRST_COLUMN = 133,
        ATTR_FIRST_ROW = 134, ATTR_FIRST_ROW_FIRST_COLUMN = 135,
        ATTR_FIRST_ROW_LAST_COLUMN = 136, ATTR_LAST_COLUMN = 137, ATTR_LAST_ROW = 138,
        ATTR_LAST_ROW_FIRST_COLUMN = 139, ATTR_LAST_ROW_LAST_COLUMN = 140,
        ATTR_ODD_H_BAND = 141, ATTR_ODD_V_BAND = 142, ATTR_ALLOW_OVERLAP = 143,
        ATTR_BEHIND_DOC = 144, ATTR_HIDDEN = 145, ATTR_LAYOUT_IN_CELL = 146,
        ATTR_LOCKED = 147, ATTR_RELATIVE_FROM = 148, ATTR_WRAP_TEXT = 149,
        ATTR_DIST_B = 150, ATTR_DIST_L = 151, ATTR_DIST_R = 152, ATTR_DIST_T = 153,
        ATTR_CX = 154, ATTR_CY = 155, ATTR_RELATIVE_HEIGHT = 156, ATTR_SEQ = 157,
        ATTR_ANCHOR = 158, ATTR_DOC_LOCATION = 159, ATTR_HISTORY = 160,
        ATTR_TGT_FRAME = 161, ATTR_TOOLTIP = 162, ATTR_COL_FIRST = 166,
        ATTR_COL_LAST = 167, ATTR_PROG_ID = 168, ATTR_SHAPE_ID = 169,
        // 171 is the highest number and belongs to the last entry of the name list. A further
        // attribute takes 172 and is appended there too.
        ATTR_DRAW_ASPECT = 170, ATTR_OBJECT_ID = 171,
    };
    // clang-format on

    DocxConstants();
    // Virtual so that an object of a derived class can be deleted through a pointer to this one.
    virtual ~DocxConstants() = default;

    // Empty for a number without a name. Valid as long as the table.
    const std::u16string& GetTag(unsigned short id) const { return tags_.Get(id); }
    // Takes the ATTRIBUTE values: GetAttr(ATTR_VAL) looks up 110 and gives val, without a prefix.
    // An element number passed here compiles as well, but it names an unrelated attribute.
    const std::u16string& GetAttr(unsigned short id) const { return attributes_.Get(id); }

private:
    // Members of the object and not static, so the references that the getters return end with
    // this DocxConstants.
    qro_base::NameTable tags_;
    qro_base::NameTable attributes_;
};

}  // namespace qro_write_filter
