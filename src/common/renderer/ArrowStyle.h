/*
 * Groups the head and size of a line end. Equality compares all three fields, so two ends without
 * a head still differ if their sizes do.
 */
#pragma once

#include "common/renderer/StrokeType.h"

namespace qro_renderer {

// One end of a line.
struct ArrowStyle {
    StrokeType::ARROW_HEAD head = StrokeType::NO_ARROW;
    StrokeType::ARROW_LENGTH length = StrokeType::MEDIUM_LENGTH_ARROW;
    StrokeType::ARROW_WIDTH width = StrokeType::MEDIUM_WIDTH_ARROW;

    friend bool operator==(const ArrowStyle&, const ArrowStyle&) = default;
};

}  // namespace qro_renderer
