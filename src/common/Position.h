#pragma once

namespace qro_common {

// Where a view stands in its document, in pixels.
struct Position {
    float x = 0;
    float y = 0;

    friend constexpr bool operator==(const Position&, const Position&) = default;
};

}  // namespace qro_common
