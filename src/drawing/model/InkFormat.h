#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"

namespace qro_drawing {

// The ink settings of a shape, kept as the file gave them.
class InkFormat : public qro_base::Clonable, public qro_common::Existent32 {
public:
    InkFormat* Clone() const override { return new InkFormat(*this); }
    void Reset() { *this = InkFormat(); }

    auto operator<=>(const InkFormat&) const = default;

    // clang-format off
    QRO_FORMAT_PROPERTY(0, uint8_t, Flags, flags_, 0)
    // clang-format on
};

}  // namespace qro_drawing
