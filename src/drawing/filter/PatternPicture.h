#pragma once

#include <optional>

#include "common/shapes/PatternImageValue.h"

namespace qro_drawing {
class Image;
}

namespace qro_drawing_filter {

// The preset pattern that a picture shows, if any; nothing for a picture that can't be a pattern.
std::optional<qro_common::PatternImageValue::STYLE> FindPattern(const qro_drawing::Image* image);

}  // namespace qro_drawing_filter
