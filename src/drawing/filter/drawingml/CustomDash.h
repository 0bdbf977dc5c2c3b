#pragma once

#include <vector>

#include "common/shapes/LineValue.h"

namespace qro_drawing_filter {

// A pattern that a line has of its own: dashes, each with the gap behind it, in widths of the line.
// The model only has named patterns.
class CustomDash {
public:
    struct Dash {
        float length = 1;
        float gap = 1;
    };

    // All that count; a file may hold any number.
    void Add(const Dash& dash);
    // The named pattern that looks most like this one. Solid without dashes.
    qro_common::LineValue::DashStyle FindNearest() const;

private:
    std::vector<Dash> dashes_;
};

}  // namespace qro_drawing_filter
