/*
 * Compares text formats by one key: first the mask, then the fields in the order they are tied.
 * The key refers to the fields, so it must not outlive its format.
 */
#include "drawing/model/TextFormat.h"

#include <tuple>

namespace qro_drawing {

auto TextFormat::Key() const {
    return std::tuple(GetMask(),
                      std::tie(textId_, insets_, anchor_, textFlow_, nextTextBox_, textDirection_,
                               wrapMode_, fitShapeToText_, textRotation_, diagramText_, upright_));
}

bool TextFormat::operator==(const TextFormat& other) const {
    return Key() == other.Key();
}

bool TextFormat::operator<(const TextFormat& other) const {
    return Key() < other.Key();
}

}  // namespace qro_drawing
