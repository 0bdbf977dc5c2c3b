#pragma once

#include <cstddef>
#include <vector>

namespace qro_common {

// The colour table of a document: integers 0xAARRGGBB.
class Palette {
public:
    Palette();

    size_t GetColorCount() const { return colors_.size(); }
    // Throw std::out_of_range when there is no such entry.
    int GetColor(size_t index) const { return colors_.at(index); }
    void SetColor(size_t index, int argb) { colors_.at(index) = argb; }
    // Replaces the whole table.
    void SetColor(const std::vector<int>& colors) { colors_ = colors; }

private:
    std::vector<int> colors_;
};

}  // namespace qro_common
