#pragma once

namespace qro_write_filter {

// What documents can hold, whatever the number in a file says.

// No length is greater, forwards or backwards: 22 inches.
constexpr int MAX_TWIPS = 31680;
// The most text columns of a section.
constexpr int MAX_COLUMN_COUNT = 255;

}  // namespace qro_write_filter
