#pragma once

#include <cstdint>

#include "common/FormatProperty.h"

namespace qro_write {

// What may be edited in a protected document. Kept with the settings; nothing enforces it.
class DocumentProtection {
public:
    // No mode has a name.
    static const char16_t* GetEditModeString(unsigned char) { return nullptr; }

    // clang-format off
    QRO_FORMAT_FIELD(uint8_t, EditMode, editMode_, 0)
    QRO_FORMAT_FIELD(uint8_t, Formatting, formatting_, 0)
    QRO_FORMAT_FIELD(uint8_t, Enforcement, enforcement_, 0)
    QRO_FORMAT_FIELD(uint64_t, Hash, hash_, 0)
    // clang-format on
};

} // namespace qro_write
