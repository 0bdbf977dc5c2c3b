/*
 * Compares ink formats by mask and flags, so equal flags under different masks still count as
 * different.
 */
#include "drawing/model/InkFormat.h"

#include <tuple>

namespace qro_drawing {

auto InkFormat::Key() const {
    return std::tuple(GetMask(), flags_);
}

bool InkFormat::operator==(const InkFormat& other) const {
    return Key() == other.Key();
}

bool InkFormat::operator<(const InkFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_drawing
