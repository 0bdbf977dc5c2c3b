#pragma once

#include <limits>
#include <optional>
#include <vector>

namespace qro_write {
class FormatManager;
class RowNode;
class TableNode;
}  // namespace qro_write

namespace qro_write_filter {

struct RowProperties;

// The columns of a table. The file has none: each row has cells with edges of its own.
class DocTableGrid {
public:
    // The next row, with the formats of its cells.
    void AddRow(const RowProperties& row, const std::vector<int>& cellFormats,
                const qro_write::FormatManager& formats);
    bool HasRows() const { return !rows_.empty(); }
    // Where the table begins, in twips from the edge of the text. None when no row tells.
    std::optional<int> GetLeft() const;

    // Tells the rows and cells of the table which columns they cover, and answers how wide these
    // are. Empty when there is no such grid.
    std::vector<float> Apply(const qro_write::FormatManager& formats,
                             qro_write::TableNode& table) const;

private:
    // One more than the row has cells, without those that only widen another, each further right
    // than the one before. Empty when the row doesn't tell them.
    using Edges = std::vector<int>;

    void FitRow(const qro_write::FormatManager& formats, const Edges& columns, const Edges& edges,
                qro_write::RowNode& row) const;

    std::vector<Edges> rows_;
};

}  // namespace qro_write_filter
