#pragma once

namespace qro_common {

// The part of a document that a view shows, as fractions of the document's size.
struct ScrollInfo {
    float verticalPosition = 0;
    float verticalSize = 1;
    float horizontalPosition = 0;
    float horizontalSize = 1;

    friend constexpr bool operator==(const ScrollInfo&, const ScrollInfo&) = default;
};

}  // namespace qro_common
