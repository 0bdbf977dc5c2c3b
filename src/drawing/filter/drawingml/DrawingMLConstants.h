/*
 * Gives DrawingML names by number through two tables, one for elements and one for attributes,
 * which are set up in the constructor and only read afterwards. Attribute numbers have enumerators
 * here, while element numbers are used as they are. Callers get references into the tables, so the
 * object has to outlive what its getters return.
 */
#pragma once

#include <string>

#include "base/NameTable.h"

namespace qro_drawing_filter {

// The element and attribute names of DrawingML, without prefixes, by number.
class DrawingMLConstants {
public:
    // clang-format off
    enum ATTRIBUTE : int {
        // The values are written out because they are positions in the ATTRIBUTES array:
        // GetAttr(ATTR_EMBED) asks for entry 14, which is embed. An underscore also marks a
        // capital inside the XML name, so ATTR_W_R is wR and ATTR_MAR_L is marL.
        ATTR_URI = 1, ATTR_X = 2, ATTR_Y = 3, ATTR_Z = 4, ATTR_CX = 5, ATTR_CY = 6,
        ATTR_DX = 7, ATTR_DY = 8, ATTR_DZ = 9, ATTR_PRST = 10, ATTR_PRST_MATERIAL = 11,
        ATTR_IDX = 12, ATTR_VAL = 13, ATTR_EMBED = 14, ATTR_ID = 15, ATTR_NAME = 16,
        ATTR_FMLA = 17, ATTR_EXTRUSION_OK = 18, ATTR_FILL = 19, ATTR_H = 20,
        ATTR_STROKE = 21, ATTR_W = 22, ATTR_W_R = 23, ATTR_H_R = 24, ATTR_ST_ANG = 25,
        ATTR_SW_ANG = 26, ATTR_POS = 27, ATTR_DM = 28, ATTR_LO = 29, ATTR_QS = 30,
        ATTR_CS = 31, ATTR_L = 32, ATTR_T = 33, ATTR_R = 34, ATTR_G = 35, ATTR_B = 36,
        ATTR_LEN = 37, ATTR_TYPE = 38, ATTR_CLEAR = 39, ATTR_FLIP = 40,
        ATTR_FLIP_H = 41, ATTR_FLIP_V = 42, ATTR_ROT = 43, ATTR_ROT_WITH_SHAPE = 44,
        ATTR_ALGN = 45, ATTR_CAP = 46, ATTR_CMPD = 47, ATTR_LIM = 48, ATTR_DESCR = 49,
        ATTR_RAD = 50, ATTR_BLUR_RAD = 51, ATTR_DIR = 52, ATTR_DIST = 53, ATTR_SX = 54,
        ATTR_SY = 55, ATTR_ST_A = 56, ATTR_END_A = 57, ATTR_FADE_DIR = 58, ATTR_KX = 59,
        ATTR_KY = 60, ATTR_ST_POS = 61, ATTR_END_POS = 62, ATTR_LAST_CLR = 63,
        ATTR_PATH = 64, ATTR_VERT = 65, ATTR_WRAP = 66, ATTR_L_INS = 67,
        ATTR_T_INS = 68, ATTR_R_INS = 69, ATTR_B_INS = 70, ATTR_ANCHOR = 71,
        ATTR_ANCHOR_CTR = 72, ATTR_UPRIGHT = 73, ATTR_NORMAL_EAST_ASIAN_FLOW = 74,
        ATTR_ANG = 75, ATTR_SCALED = 76, ATTR_SZ = 77, ATTR_I = 78, ATTR_KERN = 79,
        ATTR_NO_PROOF = 80, ATTR_STRIKE = 81, ATTR_U = 82, ATTR_SPC = 83,
        ATTR_FONT_ALGN = 84, ATTR_INDENT = 85, ATTR_LVL = 86, ATTR_RTL = 87,
        ATTR_MAR_L = 88, ATTR_MAR_R = 89, ATTR_BASELINE = 90, ATTR_TRANS = 91,
        ATTR_PENCIL_SIZE = 92, ATTR_AMOUNT = 93, ATTR_COLOR_TEMP = 94, ATTR_SAT = 95,
        ATTR_BRIGHT = 96, ATTR_CONTRAST = 97, ATTR_THRESH = 98, ATTR_AMT = 99,
        ATTR_TX = 100, ATTR_TY = 101, ATTR_FOV = 102, ATTR_RIG = 103, ATTR_LAT = 104,
        ATTR_LON = 105, ATTR_REV = 106, ATTR_CONTOUR_W = 107, ATTR_EXTRUSION_H = 108,
        ATTR_ZOOM = 109, ATTR_NO_CHANGE_ASPECT = 110, ATTR_NO_ROT = 111,
        // The highest number in use. A further attribute would take 113 here and the place after
        // typeface in the array.
        ATTR_TYPEFACE = 112,
    };
    // clang-format on

    DrawingMLConstants();
    // Virtual, so that an object of a derived class can be deleted through a pointer to this one.
    virtual ~DrawingMLConstants() = default;

    // Empty for a number without a name. Valid as long as the table.
    const std::u16string& GetTag(unsigned short id) const { return tags_.Get(id); }
    const std::u16string& GetAttr(unsigned short id) const { return attributes_.Get(id); }

private:
    qro_base::NameTable tags_;
    qro_base::NameTable attributes_;
};

}  // namespace qro_drawing_filter
