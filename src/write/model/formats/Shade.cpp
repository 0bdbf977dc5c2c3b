/*
 * Orders shades by pattern, then pattern colour, then fill, through a key of references to their
 * fields.
 */
#include "write/model/formats/Shade.h"

#include <tuple>

namespace qro_write {

auto Shade::Key() const { return std::tie(pattern_, patternColor_, fill_); }

bool Shade::operator==(const Shade& other) const { return Key() == other.Key(); }

bool Shade::operator<(const Shade& other) const { return Key() < other.Key(); }

} // namespace qro_write
