/*
 * Resets list levels and compares them by a key made of the mask and the values.
 */
#include "text/formats/NumberingFormat.h"

#include <functional>
#include <tuple>

namespace qro_text {

void NumberingFormat::Reset() {
    constexpr uint8_t JUSTIFICATION_BOTH = 3;
    *this = NumberingFormat();
    // Must follow the assignment, which would otherwise put the justification back to 0.
    justification_ = JUSTIFICATION_BOTH;
}

// The last two flags order a set one first.
auto NumberingFormat::Key() const {
    // The strings enter by reference, so comparing copies no text, but the tuple must not outlive
    // the record.
    return std::make_tuple(GetMask(), styleIndex_, paragraphFormatIndex_, runFormatIndex_,
                           pictureBulletId_, numberFormat_, start_, templateCode_, restartLimit_,
                           suffix_, justification_, std::cref(numberPattern_),
                           std::cref(levelText_), legacy_.GetLegacySpace(),
                           legacy_.GetLegacyIndent(), legacy_.GetLegacy(), !legal_, !tentative_);
}

bool NumberingFormat::operator==(const NumberingFormat& other) const {
    return Key() == other.Key();
}

bool NumberingFormat::operator<(const NumberingFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_text
