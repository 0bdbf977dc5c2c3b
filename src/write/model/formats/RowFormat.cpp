/*
 * Compares row formats by one key, with the mask ahead of the values.
 */
#include "write/model/formats/RowFormat.h"

#include <tuple>

namespace qro_write {

auto RowFormat::Key() const {
    // The mask is copied and the fields are references, so the key mustn't outlive its format.
    return std::tuple(GetMask(),
                      std::tie(hidden_, flags_, gridBefore_, gridAfter_, divId_, cellSpacing_,
                               align_, height_, widthBefore_, widthAfter_, cnfStyle_));
}

bool RowFormat::operator==(const RowFormat& other) const { return Key() == other.Key(); }

bool RowFormat::operator<(const RowFormat& other) const { return Key() < other.Key(); }

} // namespace qro_write
