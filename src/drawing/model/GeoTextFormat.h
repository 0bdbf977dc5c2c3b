#pragma once

#include <cstdint>
#include <string>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"

namespace qro_drawing {

// Text that is drawn along the outline of a shape.
class GeoTextFormat : public qro_base::Clonable, public qro_common::Existent32 {
public:
    GeoTextFormat* Clone() const override { return new GeoTextFormat(*this); }
    void Reset() { *this = GeoTextFormat(); }

    auto operator<=>(const GeoTextFormat&) const = default;

    // clang-format off
    QRO_FORMAT_PROPERTY(0, std::u16string, Text, text_, {})
    QRO_FORMAT_PROPERTY(1, uint16_t, Alignment, alignment_, 1)
    // In twips.
    QRO_FORMAT_PROPERTY(2, float, FontSize, fontSize_, 36)
    // A factor.
    QRO_FORMAT_PROPERTY(3, float, Spacing, spacing_, 1)
    // Into the font manager; -1 is none.
    QRO_FORMAT_PROPERTY(4, int16_t, FontIndex, fontIndex_, -1)
    QRO_FORMAT_PROPERTY(5, bool, Bold, bold_, false)
    QRO_FORMAT_PROPERTY(6, bool, Italic, italic_, false)
    QRO_FORMAT_PROPERTY(7, bool, Underline, underline_, false)
    // The letters run from top to bottom.
    QRO_FORMAT_PROPERTY(8, bool, Vertical, vertical_, false)
    QRO_FORMAT_PROPERTY(9, bool, Kern, kern_, false)
    // The letters fill the whole height, without the room above and below those of a line. They are
    // always drawn so here, other programs ask.
    QRO_FORMAT_PROPERTY(10, bool, Trimmed, trimmed_, false)
    // clang-format on
};

}  // namespace qro_drawing
