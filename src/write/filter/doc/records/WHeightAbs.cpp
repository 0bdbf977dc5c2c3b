/*
 * Packs a frame's height and rule into one word.
 */
#include "write/filter/doc/records/WHeightAbs.h"

#include <algorithm>

#include "base/Saturate.h"

namespace qro_write_filter {

WHeightAbs WHeightAbs::From(float height, int rule) {
    WHeightAbs operand;
    // Capped to what 15 bits hold, so that 40000 becomes 32767 and doesn't run into the flag in
    // bit 15.
    DYA_HEIGHT.Set(operand.value,
                   std::min(qro_base::SaturateCast<uint32_t>(height), DYA_HEIGHT.GetMask()));
    MIN_HEIGHT.Set(operand.value, rule == qro_write::RowHeight::AT_LEAST);
    return operand;
}

}  // namespace qro_write_filter
