#pragma once

#include <array>
#include <cstdint>

#include "fonts/Panose.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// A font of variable pitch that documents start with, whether it is installed or not.
struct DocumentFont {
    static constexpr unsigned char HANGUL_CHARSET = 129;

    // The index of the font in the font manager, which also goes into the document's font list.
    int Register(qro_write::Document& document) const;

    const char* name;
    const char* familyName;       // null for none
    const char* alternativeName;  // null for none
    unsigned char characterSet;
    std::array<uint8_t, qro_common::Panose::DIGIT_COUNT> panose;
    std::array<uint32_t, 4> unicodeSubsets;
    std::array<uint32_t, 2> codePages;
};

}  // namespace qro_write_ctrl
