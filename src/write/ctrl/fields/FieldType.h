#pragma once

#include <string_view>

namespace qro_write_ctrl {

// What kinds of fields there are, as the model stores them.
struct FieldType {
    enum Enum : int {
        NONE = 0,
        UNFINISHED_FORMULA = 1,
        DOCPROPERTY = 25,
        EDITTIME = 27,
        EMBED = 28,
        FILESIZE = 32,
        HYPERLINK = 41,
        INFO = 48,
        NOTEREF = 59,
        NUMCHARS = 60,
        NUMPAGES = 61,
        NUMWORDS = 62,
        PAGE = 64,
        PAGEREF = 65,
        REF = 71,
        REVNUM = 72,
        SECTION = 74,
        SECTIONPAGES = 75,
        TOC = 89,
        FORMULA = 94
    };
};

// The kind that the first word of an instruction names, in any case; NONE for an unknown word.
int convertToFieldType(std::u16string_view keyword);

}  // namespace qro_write_ctrl
