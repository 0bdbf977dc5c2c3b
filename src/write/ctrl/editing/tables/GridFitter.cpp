/*
 * Sweeps over the cell edges of all rows from left to right and gathers them into shared grid
 * lines, noting for each edge which line it got.
 */
#include "write/ctrl/editing/tables/GridFitter.h"

#include <algorithm>
#include <cmath>

namespace qro_write_ctrl {

namespace {

constexpr float NARROWEST_COLUMN = 10;

struct Edge {
    float position;
    int row;
};

}  // namespace

GridFitter::GridFitter(const std::vector<std::vector<float>>& rows) : columns_(rows.size()) {
    std::vector<Edge> edges;
    for (size_t row = 0; row < rows.size(); ++row) {
        for (const float position : rows[row])
            edges.push_back({position, static_cast<int>(row)});
    }
    // Equal positions keep their order, so the edges of a row stay in line.
    std::stable_sort(edges.begin(), edges.end(),
                     [](const Edge& a, const Edge& b) { return a.position < b.position; });
    for (const Edge& edge : edges) {
        std::vector<int>& columns = columns_[edge.row];
        const int last = static_cast<int>(lines_.size()) - 1;
        const bool isTaken = !columns.empty() && columns.back() == last;
        if (isTaken || edge.position - lines_.back() >= NARROWEST_COLUMN)
            lines_.push_back(edge.position);
        columns.push_back(static_cast<int>(lines_.size()) - 1);
    }
}

std::vector<float> GridFitter::GetWidths() const {
    std::vector<float> widths;
    // Positions are rounded, not widths, so errors do not add up: lines at 0, 33.4, 66.8 and 100.2
    // give 33, 34 and 33.
    for (size_t index = 1; index < lines_.size(); ++index)
        widths.push_back(std::round(lines_[index]) - std::round(lines_[index - 1]));
    return widths;
}

}  // namespace qro_write_ctrl
