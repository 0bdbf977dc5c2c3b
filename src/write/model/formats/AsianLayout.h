#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/FormatProperty.h"

namespace qro_write {

// Two lines in one, or horizontal text in vertical lines.
class AsianLayout final : public qro_base::Clonable {
public:
    AsianLayout() = default;
    AsianLayout(int id, unsigned char combine, unsigned char combineBrackets,
                unsigned char vertical, unsigned char verticalCompress)
        : id_(id),
          combine_(combine),
          combineBrackets_(combineBrackets),
          vertical_(vertical),
          verticalCompress_(verticalCompress) {}

    AsianLayout* Clone() const override { return new AsianLayout(*this); }

    auto operator<=>(const AsianLayout&) const = default;

    // clang-format off
    QRO_FORMAT_FIELD(int32_t, Id, id_, 0)
    QRO_FORMAT_FIELD(uint8_t, Combine, combine_, 0)
    // The kind of bracket around the combined text.
    QRO_FORMAT_FIELD(uint8_t, CombineBrackets, combineBrackets_, 0)
    QRO_FORMAT_FIELD(uint8_t, Vertical, vertical_, 0)
    QRO_FORMAT_FIELD(uint8_t, VerticalCompress, verticalCompress_, 0)
    // clang-format on
};

} // namespace qro_write
