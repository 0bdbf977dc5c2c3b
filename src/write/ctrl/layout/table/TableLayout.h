#pragma once

#include <memory>
#include <vector>

#include "common/Storage.h"
#include "ctrl/layout/CompositeLayout.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/table/RowLayoutInfo.h"
#include "write/model/Forward.h"
#include "write/model/formats/TableGrid.h"

namespace qro_text {
class Border;
class BorderLine;
}  // namespace qro_text
namespace qro_write {
class Margins;
}
namespace qro_write_filter {
class CellFormatResolver;
class WriteFormatResolveHandler;
}  // namespace qro_write_filter

namespace qro_write_ctrl {

class IWriteParagraphReader;
class LayoutContext;
class RowLayout;

// A whole table, as if pages had no end. Pages show it through references, which share it with the
// view: when the view replaces it, those pages keep what they show.
class TableLayout final : public qro_ctrl::CompositeLayout,
                          public std::enable_shared_from_this<TableLayout> {
public:
    explicit TableLayout(qro_write::TableNode& node);

    TableLayout* Clone() const override { return nullptr; }
    int GetPos() const override;
    int GetSize() const override;
    unsigned char GetType() const override { return qro_ctrl::LayoutType::TABLE; }
    const char* GetName() const override { return "TableLayout"; }
    qro_text::Node* GetNode() const override;
    bool IsInvalid() const override { return invalid_; }
    void Invalidate() override { invalid_ = true; }
    void Validate() override { invalid_ = false; }

    // `sectionRightToLeft` tells how to read the table's own direction.
    LayoutResult Layout(LayoutContext& context, IWriteParagraphReader& reader,
                        bool sectionRightToLeft);
    // The same for the stale rows alone: those below move.
    void LayoutStaleRows(LayoutContext& context, IWriteParagraphReader& reader);
    // Whether it would get the same columns where layout is now, which may be narrower or nearer to
    // the edge of the paper than where it was laid out.
    bool FitsPlace(LayoutContext& context, IWriteParagraphReader& reader,
                   bool sectionRightToLeft) const;

    qro_write::TableNode& GetTableNode() const { return node_; }
    // Null for an index without a row.
    RowLayout* GetRow(int index) const;
    // Null when all rows are hidden.
    RowLayout* GetFirstVisibleRow() const;
    // From the left border to the text of the first cell.
    float GetTextInset() const;
    // How many rows at the start stand on every page again.
    int GetRepeatedRowCount() const { return repeatedRowCount_; }
    // Whether a cell has a list number.
    bool GetHasNumbering() const { return hasNumbering_; }
    // The text frame in which the table stands, -1 for none.
    int GetFrameIndex() const { return frameIndex_; }
    bool GetRightToLeft() const { return rightToLeft_; }
    // The widths of the columns, one for each that a cell covers. The document's own grid may have
    // fewer.
    const qro_write::TableGrid& GetGrid() const { return grid_; }
    // The left edges of the columns as they are seen, and the right edge of the last one.
    std::vector<float> GetColumnEdges() const;

    // Rows whose text has changed since. They have to be laid out again before a page shows them.
    struct RowSpan {
        bool IsEmpty() const { return first < 0; }

        int first = -1;
        int last = -1;
    };
    const RowSpan& GetStaleRows() const { return staleRows_; }
    void AddStaleRow(int row);
    // Deletes what they show, whose nodes may be gone. No page shows them any more.
    void ClearStaleRows();

    // A narrow column that the longest word in it may widen.
    struct WordColumn {
        bool IsWidenedBy(float word) const { return word > width; }

        float width = -1;  // for words, before it was widened; -1 for other columns
        float longestWord = 0;
        const qro_write::CellNode* cell = nullptr;  // with that word
    };
    // Empty when the columns are as wide as the document says. Counted from the row's start.
    const std::vector<WordColumn>& GetWordColumns() const { return wordColumns_; }

private:
    class Builder;

    void FitGrid(LayoutContext& context, IWriteParagraphReader& reader, bool sectionRightToLeft);

    qro_write::TableNode& node_;
    qro_write::TableGrid grid_;
    int neededColumns_ = -1;           // by the widest row, -1 before the rows were counted
    std::vector<float> fittedWidths_;  // of the columns, before words widened some
    std::vector<WordColumn> wordColumns_;
    RowSpan staleRows_;
    int frameIndex_ = -1;
    int repeatedRowCount_ = 0;
    bool hasNumbering_ = false;
    bool rightToLeft_ = false;
    bool invalid_ = false;
};

}  // namespace qro_write_ctrl
