/*
 * Compares two pattern fills by style, then by foreground and background colour; the mask is not
 * part of the key.
 */
#include "common/shapes/PatternFill.h"

#include <tuple>

namespace qro_common {

auto PatternFill::Key() const {
    return std::tie(style_, foreColor_, backColor_);
}

bool PatternFill::operator==(const PatternFill& other) const {
    return Key() == other.Key();
}

bool PatternFill::operator<(const PatternFill& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
