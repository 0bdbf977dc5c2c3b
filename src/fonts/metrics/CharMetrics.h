#pragma once

namespace qro_common {

// The metrics of one character in a face.
class CharMetrics {
public:
    explicit CharMetrics(unsigned short advanceWidth = 0) : advance(advanceWidth) {}

    bool operator==(const CharMetrics&) const = default;

    unsigned short advance;  // horizontal, in font units
};

}  // namespace qro_common
