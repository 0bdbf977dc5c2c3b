#pragma once

#include <optional>
#include <vector>

#include "common/colors/Color.h"

namespace qro_write_filter {

// The colours of the document, by their numbers in the file.
class ColorTable {
public:
    void Add(const qro_common::Color& color) { colors_.push_back(color); }

    // Nothing for a number that names no colour: the property stays as it was then. 0 is the
    // automatic colour, unless the file gives its first entry a colour.
    std::optional<qro_common::Color> Find(int number) const;

    // The marker's colour that comes nearest, as runs hold it. 0 removes the marker.
    std::optional<int> FindHighlight(int number) const;

private:
    std::vector<qro_common::Color> colors_;
};

}  // namespace qro_write_filter
