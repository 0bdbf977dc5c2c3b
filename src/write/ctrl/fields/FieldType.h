#pragma once

#include <string_view>

namespace qro_write_ctrl {

// What kinds of fields there are, as the model stores them.
struct FieldType {
    enum Enum : int {
        NONE = 0,
        UNFINISHED_FORMULA = 1,
        EDITTIME = 27,
        FILESIZE = 32,
        NUMCHARS = 60,
        NUMPAGES = 61,
        NUMWORDS = 62,
        PAGE = 64,
        PAGEREF = 65,
        REVNUM = 72,
        SECTION = 74,
        SECTIONPAGES = 75,
        FORMULA = 94
    };
};

// The kind that the first word of an instruction names, in any case; NONE for an unknown word.
int convertToFieldType(std::u16string_view keyword);

}  // namespace qro_write_ctrl
