#pragma once

#include <array>
#include <span>
#include <vector>

#include "write/model/CellFormatResolver.h"
#include "write/model/RowFormatResolver.h"
#include "write/model/TableFormatResolver.h"
#include "write/model/TableStyleOverride.h"

namespace qro_text {
class ParagraphFormat;
class RunFormat;
}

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

    // The chain is the table's style and what that is based on, the nearest style first.
    TableResolveContext(const qro_write::Document& document, const qro_write::TableNode& table,
                        const qro_write::TableFormat& format, StyleChain chain);

    void ApplyRowNode(const qro_write::RowNode& row);
    void PopRow();
    void ApplyCellNode(const qro_write::CellNode& cell);
    void PopCell();

    const RegionFormats& GetRegionFormats(Region region) const { return regions_[region]; }
    // The regions with formats for a paragraph in the current cell, in the order of their
    // precedence, the lowest first. `format` is the paragraph's own and may be null.
    std::vector<Region> GetParagraphRegions(const qro_text::ParagraphFormat* format) const;

    TableFormatResolver tableResolver;
    RowFormatResolver rowResolver;
    CellFormatResolver cellResolver;

    // The groups of the table around this one, which don't reach into this one.
    std::vector<const qro_text::ParagraphFormat*> hiddenParagraphFormats;
    std::vector<const qro_text::RunFormat*> hiddenRunFormats;

private:
    // The edges of the table or of a band that a cell lies at, as bits.
    enum EDGE : unsigned { TOP = 1, BOTTOM = 2, LEFT = 4, RIGHT = 8 };
    static constexpr int EDGE_COMBINATIONS = 16;
    // The regions whose cells get borders that fit their place are those up to here.
    static constexpr int LAST_BORDERED_REGION = qro_write::TableStyleOverride::EVEN_HORIZONTAL_BAND;

    void FillRegions(const qro_write::Document& document, StyleChain chain);

    unsigned GetTableEdges() const;
    uint16_t GetEdgeRegions() const;
    void AppendConditionalRowFormats(uint16_t conditions);
    void AppendConditionalRowFormat(Region region);
    void AppendConditionalCellFormats();
    void AppendConditionalCellFormat(Region region);
    void AppendConditionalCellFormat(Region region, unsigned edges);
    const qro_write::CellFormat* FitBorders(Region region, unsigned edges) const;

    const qro_write::FormatManager& formats_;
    bool hasRegions_ = false;
    std::array<RegionFormats, qro_write::TableStyleOverride::TYPE_COUNT> regions_;
    // The cell formats of the regions with borders for each place, once they were needed.
    std::array<std::array<const qro_write::CellFormat*, EDGE_COMBINATIONS>,
               LAST_BORDERED_REGION + 1>
        fittedCellFormats_{};

    qro_write::TableLook tableLook_;
    qro_write::TableLook look_; // of the current row
    int rowBandSize_ = 0;
    int columnBandSize_ = 0;
    int row_ = -1;
    int column_ = -1;
    int lastRow_;
    int lastColumn_ = 0;
    // What the row and the cell say about the regions that they are in; null when they don't.
    const qro_text::CnfStyle* rowConditions_ = nullptr;
    const qro_text::CnfStyle* cellConditions_ = nullptr;
};

} // namespace qro_write_filter
