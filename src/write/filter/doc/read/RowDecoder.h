#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "write/filter/doc/PrlReader.h"
#include "write/filter/doc/read/RowProperties.h"
#include "write/filter/doc/records/COLORREF.h"
#include "write/filter/doc/records/Shd80.h"
#include "write/filter/doc/records/TC80.h"

namespace qro_write {
class Document;
class FormatManager;
}  // namespace qro_write

namespace qro_write_filter {

struct CSSA;
struct PropertyStorage;
struct TDefTableOperand;

// Collects what the table properties of one list say of a row, or of a table style, and puts
// together what several of them say in parts.
class RowDecoder {
public:
    RowDecoder(qro_write::Document& document, PropertyStorage& storage);

    void Apply(const Prl& prl);
    // The depth of the table that the row is in.
    RowProperties Finish(int tableDepth);

private:
    struct DefinedCell {
        int left = 0;
        int right = 0;
        TC80 definition;
    };
    // The border types of a cell, in the order of TC80::SIDES.
    struct CellLineTypes {
        static constexpr size_t SIZE = 4;

        std::array<uint8_t, 4> types = {};

        void Read(qro_base::ByteReader& in) { in.Read(types); }
    };

    bool ApplyToTable(const Prl& prl);
    bool ApplyToRow(const Prl& prl);
    bool ApplyToPosition(const Prl& prl);
    bool ApplyToDefinition(const Prl& prl);
    bool ApplyToCellRange(const Prl& prl);
    bool ApplyBorders(const Prl& prl);
    bool ApplyShades(const Prl& prl);
    void ApplyToStyle(const Prl& prl);

    void SetCellSpacing(const CSSA& operand);
    void DefineCells(const TDefTableOperand& operand);
    void InsertCells(qro_base::ByteReader operand);
    void DeleteCells(qro_base::ByteReader operand);
    // What a table style says about the rows and cells of one of its regions.
    void SetRegionFormats(qro_base::ByteReader operand);

    RowProperties::Cell GetCell(size_t index) const;

    qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    PropertyStorage& storage_;

    RowProperties row_;
    std::vector<DefinedCell> cells_;
    // By cell: what later versions say of the lines in the definition of the row.
    std::array<std::vector<COLORREF>, 4> lineColors_;  // in the order of TC80::SIDES
    std::vector<CellLineTypes> lineTypes_;
    std::vector<Shd80> shades80_;  // for cells that have no later shading
    // Of a table style.
    BorderLines cellLines_;
    // The borders as Word 97 has them. Later ones hold over them, wherever they stand.
    CellRangeValues<qro_text::Border> borders80_;
    // Whether the borders of the table have come in the later form.
    bool hasTableLines_ = false;
    int gapHalf_ = 0;  // half of the space between the text of neighbouring cells
};

}  // namespace qro_write_filter
