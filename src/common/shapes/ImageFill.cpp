/*
 * Compares picture fills field by field, mode first. A new field has to join the key, or fills
 * that differ in it alone would count as equal.
 */
#include "common/shapes/ImageFill.h"

#include <tuple>

namespace qro_common {

auto ImageFill::Key() const {
    return std::tie(mode_, imageFormatIndex_, fillRect_, tileAlignment_, tileFlip_, tileXOffset_,
                    tileYOffset_, tileXScale_, tileYScale_, alpha_, rotateWithShape_);
}

bool ImageFill::operator==(const ImageFill& other) const {
    return Key() == other.Key();
}

bool ImageFill::operator<(const ImageFill& other) const {
    return Key() < other.Key();
}

}  // namespace qro_common
