#pragma once

#include <array>
#include <span>
#include <vector>

#include "write/model/resolvers/CellFormatResolver.h"
#include "write/model/resolvers/RowFormatResolver.h"
#include "write/model/resolvers/TableFormatResolver.h"
#include "write/model/styles/TableStyleOverride.h"

namespace qro_text {
class ParagraphFormat;
class RunFormat;
}  // namespace qro_text

namespace qro_write_filter {

// What a table style says about one region of the table; null for what it leaves alone.
struct RegionFormats {
    const qro_text::ParagraphFormat* paragraph = nullptr;
    const qro_text::RunFormat* run = nullptr;
    const qro_write::TableFormat* table = nullptr;
    const qro_write::RowFormat* row = nullptr;
    const qro_write::CellFormat* cell = nullptr;
};

// A table on the way down to the text: the effective formats of the table and of its current row
// and cell, and the regions of the table style that the current place belongs to.
class TableResolveContext : public qro_base::NonCopyable {
public:
    using Region = qro_write::TableStyleOverride::TYPE;
    using StyleChain = std::span<const qro_write::Style* const>;

    // A set of regions has a bit for each of them. The formats of the later ones here go on top.
    using Regions = unsigned;
    static constexpr Region REGION_ORDER[] = {
        qro_write::TableStyleOverride::ODD_HORIZONTAL_BAND,
        qro_write::TableStyleOverride::EVEN_HORIZONTAL_BAND,
        qro_write::TableStyleOverride::ODD_VERTICAL_BAND,
        qro_write::TableStyleOverride::EVEN_VERTICAL_BAND,
        qro_write::TableStyleOverride::FIRST_COLUMN,
        qro_write::TableStyleOverride::LAST_COLUMN,
        qro_write::TableStyleOverride::FIRST_ROW,
        qro_write::TableStyleOverride::LAST_ROW,
        qro_write::TableStyleOverride::TOP_RIGHT_CELL,
        qro_write::TableStyleOverride::TOP_LEFT_CELL,
        qro_write::TableStyleOverride::BOTTOM_RIGHT_CELL,
        qro_write::TableStyleOverride::BOTTOM_LEFT_CELL,
    };

    // The chain is the table's style and what that is based on, the nearest style first.
    TableResolveContext(const qro_write::Document& document, const qro_write::TableNode& table,
                        const qro_write::TableFormat& format, StyleChain chain);

    void ApplyRowNode(const qro_write::RowNode& row);
    void PopRow();
    void ApplyCellNode(const qro_write::CellNode& cell);
    void PopCell();

    const RegionFormats& GetRegionFormats(Region region) const { return regions_[region]; }
    // The regions that a paragraph in the current cell is in. Its own format may be null.
    Regions GetParagraphRegions(const qro_text::ParagraphFormat* format) const;

    TableFormatResolver tableResolver;
    RowFormatResolver rowResolver;
    CellFormatResolver cellResolver;

    // What the table around this one had on top of the paragraph and run formats. It doesn't reach
    // into this table and comes back after it.
    std::vector<const qro_text::ParagraphFormat*> hiddenParagraphFormats;
    std::vector<const qro_text::RunFormat*> hiddenRunFormats;

private:
    // The sides on which a cell lies at the edge of the table, or of its band.
    enum EDGE : unsigned { TOP = 1, BOTTOM = 2, LEFT = 4, RIGHT = 8 };
    static constexpr int EDGE_COMBINATIONS = 16;

    // How a table style divides the rows, or the columns, into bands.
    struct Bands {
        int size = 0;  // rows or columns a band; 0 for no bands
        bool skipFirst = false;

        // The band that the row or column belongs to.
        Regions Find(Region odd, int index) const;
        // The same if it is among the wanted ones.
        Regions Find(Regions wanted, Region odd, int index) const;
        unsigned GetEdges(int index, EDGE first, EDGE last) const;
    };

    void FillRegions(const qro_write::Document& document, StyleChain chain);
    void SetLook(const qro_write::TableLook& look);
    // Those of the regions that the look shows and the current place belongs to.
    Regions GetRegions(Regions wanted) const;
    // The regions of a row or a cell that doesn't name them: its place decides.
    Regions FindRowRegions() const;
    Regions FindCellRegions() const;
    unsigned GetTableEdges() const;
    // The regions along the edges and in the corners.
    Regions GetEdgeRegions() const;

    void AppendConditionalRowFormats();
    void AppendConditionalCellFormats();
    // The region's cell format with borders for the current place: inside a region other lines hold
    // than around it.
    const qro_write::CellFormat* GetCellFormat(Region region);
    const qro_write::CellFormat* FitBorders(const qro_write::CellFormat& format, Region region,
                                            unsigned edges) const;

    const qro_write::FormatManager& formats_;
    bool hasRegions_ = false;
    std::array<RegionFormats, qro_write::TableStyleOverride::TYPE_COUNT> regions_;
    // The results of FitBorders, null before it was needed.
    std::array<std::array<const qro_write::CellFormat*, EDGE_COMBINATIONS>,
               qro_write::TableStyleOverride::TYPE_COUNT>
        fittedCellFormats_{};

    qro_write::TableLook tableLook_;
    qro_write::TableLook look_;  // of the current row
    Bands rowBands_;
    Bands columnBands_;
    int row_ = -1;
    int column_ = -1;
    int lastRow_;
    int lastColumn_ = -1;
    // The regions that the row and the cell are in.
    Regions rowRegions_ = 0;
    Regions cellRegions_ = 0;
};

}  // namespace qro_write_filter
