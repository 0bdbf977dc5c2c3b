#include "write/filter/CharacterPitch.h"

#include <algorithm>
#include <cmath>

#include "base/Saturate.h"

namespace qro_write_filter {

namespace {

constexpr int DEFAULT_PITCH = 200;
constexpr int MAX_PITCH = 31680;
constexpr double UNITS_PER_TWIP = 4096 / 20.0;

}  // namespace

int ReadCharacterPitch(int charSpace) {
    const double pitch = std::round(charSpace / UNITS_PER_TWIP + DEFAULT_PITCH);
    return std::clamp(qro_base::SaturateToInt(pitch), 0, MAX_PITCH);
}

// Other readers cut fractions off, so that it is rounded up.
int WriteCharacterPitch(int pitch) {
    return qro_base::SaturateToInt(
        std::ceil((static_cast<double>(pitch) - DEFAULT_PITCH) * UNITS_PER_TWIP));
}

}  // namespace qro_write_filter
