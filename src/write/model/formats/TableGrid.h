/*
 * Wraps the list of a table's column widths, which callers may also change in place through
 * GetWidths.
 */
#pragma once

#include <utility>
#include <vector>

namespace qro_write {

// The widths of a table's grid columns, in twips.
class TableGrid {
public:
    TableGrid() = default;
    explicit TableGrid(std::vector<float> widths) : widths_(std::move(widths)) {}

    int GetWidthCount() const { return static_cast<int>(widths_.size()); }
    // Throws std::out_of_range for a bad index; a negative one turns into a huge size and fails
    // the same way.
    float GetWidth(int index) const { return widths_.at(index); }
    void AddWidth(float width) { widths_.push_back(width); }
    const std::vector<float>& GetWidths() const { return widths_; }
    std::vector<float>& GetWidths() { return widths_; }

private:
    std::vector<float> widths_;
};

} // namespace qro_write
