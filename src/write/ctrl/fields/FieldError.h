#pragma once

#include <cstdint>

namespace qro_write_ctrl {

// Why a field has no result: the codes of the error texts.
struct FieldError {
    enum Enum : uint16_t {
        NONE = 0,
        ERROR = 2,  // the word that begins the other texts
        SOURCE_NOT_FOUND = 5,
        NO_BOOKMARK_NAME = 6,
        BOOKMARK_NOT_DEFINED = 8,
        UNKNOWN_PROPERTY = 9,
        NO_CONTENTS_ENTRIES = 10,
        TOO_MANY_PICTURES = 11,
        PICTURE_NOT_FIRST = 12,
        SELF_REFERENCE = 16,
        INVALID_HYPERLINK = 22,
        INVALID_HEADING_LEVELS = 23
    };
};

}  // namespace qro_write_ctrl
