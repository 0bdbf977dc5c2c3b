#pragma once

#include <cstdint>

#include "base/Clonable.h"
#include "common/Existent.h"
#include "common/FormatProperty.h"

namespace qro_common {

// The soft edges of a shape, or none when it is not enabled.
class SoftEdgeFormat : public qro_base::Clonable, public Existent32 {
public:
    SoftEdgeFormat* Clone() const override { return new SoftEdgeFormat(*this); }
    void Reset() { *this = SoftEdgeFormat(); }

    auto operator<=>(const SoftEdgeFormat&) const = default;

    // clang-format off
    QRO_FORMAT_PROPERTY(0, bool, Enabled, enabled_, true)
    QRO_FORMAT_PROPERTY(1, int64_t, Radius, radius_, 0)
    // clang-format on
};

}  // namespace qro_common
