#pragma once

#include "write/model/resolvers/RunFormatResolver.h"

namespace qro_write_filter {

// Formats have size, weight and slope twice: once more for complex scripts, and for all that runs
// from right to left. A text is shown with one of the two.
struct ShownFont {
    explicit ShownFont(const RunFormatResolver& run)
        : isComplex(run.IsCs() || run.IsRtl()),
          size(isComplex ? run.GetSizeCs() : run.GetSize()),
          bold(isComplex ? run.IsBoldCs() : run.IsBold()),
          italic(isComplex ? run.IsItalicCs() : run.IsItalic()) {}

    bool isComplex;
    float size;  // in points
    bool bold;
    bool italic;
};

}  // namespace qro_write_filter
