#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace qro_drawing {

// The numbers by which the user shapes the outline of an auto shape, in the order and the scale
// of its geometry.
class AdjustValue {
public:
    int GetValueCount() const { return static_cast<int>(values_.size()); }
    // 0 for a position that holds no value.
    int GetValue(int index) const {
        return index >= 0 && index < GetValueCount() ? values_[static_cast<size_t>(index)] : 0;
    }
    void AddValue(int value) { values_.push_back(value); }

    const std::vector<int>& GetValues() const { return values_; }
    void SetValues(std::vector<int> values) { values_ = std::move(values); }

private:
    std::vector<int> values_;
};

}  // namespace qro_drawing
