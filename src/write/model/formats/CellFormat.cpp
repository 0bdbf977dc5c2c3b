/*
 * Compares cell formats by one key, the mask before the values. Formats with equal values stay
 * distinct when one sets a property that the other leaves clear.
 */
#include "write/model/formats/CellFormat.h"

#include <tuple>

namespace qro_write {

auto CellFormat::Key() const {
    return std::tuple(GetMask(),
                      std::tie(flags_, gridSpan_, align_, vMerge_, hMerge_, shadeIndex_,
                               borderIndex_, textFlow_, gridCol_, cnfStyle_, width_, margins_));
}

bool CellFormat::operator==(const CellFormat& other) const { return Key() == other.Key(); }

bool CellFormat::operator<(const CellFormat& other) const { return Key() < other.Key(); }

} // namespace qro_write
