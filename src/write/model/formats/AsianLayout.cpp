/*
 * Compares layouts through one key of references to the fields, so that equality and order rest on
 * the same fields.
 */
#include "write/model/formats/AsianLayout.h"

#include <tuple>

namespace qro_write {

auto AsianLayout::Key() const {
    return std::tie(id_, combine_, combineBrackets_, vertical_, verticalCompress_);
}

bool AsianLayout::operator==(const AsianLayout& other) const { return Key() == other.Key(); }

bool AsianLayout::operator<(const AsianLayout& other) const { return Key() < other.Key(); }

} // namespace qro_write
