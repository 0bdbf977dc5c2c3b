#pragma once

#include <algorithm>

namespace qro_write_ctrl {

// Whether a command may make so many rows and columns at once. Files keep spans in eight bits, and
// other programs open no longer tables.
constexpr bool canHaveCells(int rowCount, int columnCount) {
    constexpr int MAXIMUM_ROW_COUNT = 32767;
    constexpr int MAXIMUM_COLUMN_COUNT = 255;
    return rowCount > 0 && rowCount <= MAXIMUM_ROW_COUNT && columnCount > 0 &&
           columnCount <= MAXIMUM_COLUMN_COUNT;
}

// In twips. What is dragged stays as wide and high, unless it was smaller before.
constexpr float MINIMUM_COLUMN_WIDTH = 300;
constexpr float MINIMUM_ROW_HEIGHT = 272;
constexpr float MAXIMUM_ROW_HEIGHT = 31680;  // what files can hold
constexpr float limitLength(float length, float before, float minimum) {
    return std::max(length, std::min(before, minimum));
}

}  // namespace qro_write_ctrl
