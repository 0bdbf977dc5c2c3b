/*
 * Gives table formats equality and an order through one shared key, so the two can't disagree
 * about which fields count.
 */
#include "write/model/formats/TableFormat.h"

#include <tuple>

namespace qro_write {

auto TableFormat::Key() const {
    // The mask comes first: formats that differ there are ordered without a look at the values.
    return std::tuple(GetMask(),
                      std::tie(flags_, styleIndex_, shadeIndex_, borderIndex_, logicalAlign_,
                               physicalAlign_, layout_, rowBandSize_, colBandSize_, indent_,
                               cellSpacing_, look_, width_, margins_, caption_, description_));
}

bool TableFormat::operator==(const TableFormat& other) const {
    return Key() == other.Key();
}

bool TableFormat::operator<(const TableFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_write
