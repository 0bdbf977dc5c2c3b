/*
 * Turns the formats of a table row or a table style into modifiers that are appended to a
 * PrlWriter. Write serves the mark of a row: first the row's own values, then the cell definition
 * with its colours, margins and shades, then the table's values with defaults filled in, and last
 * spacing and position. WriteStyle shares WriteRow and WriteTable with it but fills in no
 * defaults. Formats hold borders and shades as indexes, which are looked up in the pools of the
 * document's FormatManager. Several values go out twice, in an older and a newer form.
 */
#include "write/filter/doc/write/TablePropertiesWriter.h"

#include <algorithm>
#include <iterator>

#include "base/Saturate.h"
#include "common/JCValue.h"
#include "common/colors/ThemeManager.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/nodes/CompositeNode.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/CSSA.h"
#include "write/filter/doc/records/FtsWWidth.h"
#include "write/filter/doc/records/PositionCodeOperand.h"
#include "write/filter/doc/records/Shd.h"
#include "write/filter/doc/records/TDefTableOperand.h"
#include "write/filter/doc/records/TableBrcOperand.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_filter {

using qro_base::SaturateCast;
using qro_common::Find;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;
using qro_write::AnchorValue;
using qro_write::CellFormat;
using qro_write::Margins;
using qro_write::RowFormat;
using qro_write::RowHeight;
using qro_write::TableFormat;
using qro_write::TablePosition;
using qro_write::TableWidth;

using doc_values::TABLE_SIDES;

namespace {

// Styles use this as well as row marks, so a property that isn't set must leave no modifier, or
// the style would fix a value that the format leaves open.
void WriteRow(const RowFormat& row, PrlWriter& list) {
    // The model says whether a row may split, the modifiers say that it may not, hence the
    // negation.
    if (row.HasSplit()) {
        list.Add(sprmTFCantSplit90, !row.GetSplit());
        list.Add(sprmTFCantSplit, !row.GetSplit());
    }
    if (row.HasHeader())
        list.Add(sprmTTableHeader, row.GetHeader());
    // The sign carries the rule: a height of 400 goes out as -400 when it is exact and as 400 when
    // it is a minimum. An automatic height goes out as 0, whatever its value. Heights beyond 16
    // bits are clamped.
    if (const RowHeight* height = row.GetHeight()) {
        const auto value = static_cast<float>(height->GetValue());
        const bool isAutomatic = height->GetRule() == RowHeight::AUTOMATIC;
        const bool isExact = height->GetRule() == RowHeight::EXACT;
        list.Add(sprmTDyaRowHeight,
                 isAutomatic ? 0 : SaturateCast<int16_t>(isExact ? -value : value));
    }
    if (row.HasWidthBefore())
        list.AddRecord(sprmTWidthBefore, FtsWWidth::FromTableWidth(row.GetWidthBefore()));
    if (row.HasWidthAfter())
        list.AddRecord(sprmTWidthAfter, FtsWWidth::FromTableWidth(row.GetWidthAfter()));
}

// The logical direction decides whenever it is set, even if it is set to false. The physical one
// counts only without it.
bool IsRightToLeft(const TableFormat& table) {
    return table.HasLogicalBidi() ? table.GetLogicalBidi() : table.GetPhysicalBidi();
}

// Many programs know no other alignment than that on the page.
int GetSideOfPage(const TableFormat& table) {
    using qro_common::JCValue;
    if (!table.HasLogicalAlign())
        return table.GetPhysicalAlign();
    const int align = table.GetLogicalAlign();
    if (align == JCValue::CENTER || !IsRightToLeft(table))
        return align;
    // In a right-to-left table the logical sides are mirrored on the page: RIGHT becomes LEFT, and
    // LEFT becomes RIGHT.
    return align == JCValue::RIGHT ? JCValue::LEFT : JCValue::RIGHT;
}

// A spacing set on the row hides that of the table, even if it is 0. Write and GetEdges both ask
// here, so the spacing in the file and the first edge agree.
uint16_t GetCellSpacing(const TableRowFormats& row) {
    return row.row.HasCellSpacing() ? row.row.GetCellSpacing() : row.table.GetCellSpacing();
}

void WritePosition(const TablePosition& position, PrlWriter& list) {
    uint8_t pc = 0;
    // Both anchors share the one byte pc, each in its own bit field, so it is written only after
    // both are set.
    PositionCodeOperand::PC_VERT.Set(
        pc,
        static_cast<uint32_t>(doc_values::VERTICAL_ANCHORS.GetCode(position.GetVerticalAnchor())));
    PositionCodeOperand::PC_HORZ.Set(
        pc, static_cast<uint32_t>(
                doc_values::HORIZONTAL_ANCHORS.GetCode(position.GetHorizontalAnchor())));
    list.Add(sprmTPc, pc);
    // One operand holds either a distance or the code of an alignment. The distance counts only
    // when no alignment is set, and GetPosition gets the table of codes along with it. The
    // vertical position below works the same way.
    list.Add(sprmTDxaAbs, position.GetXAlignment() == AnchorValue::X_NONE
                              ? doc_values::GetPosition(doc_values::X_ALIGNMENTS, position.GetX())
                              : doc_values::X_ALIGNMENTS.GetCode(position.GetXAlignment()));
    list.Add(sprmTDyaAbs, position.GetYAlignment() == AnchorValue::Y_NONE
                              ? doc_values::GetPosition(doc_values::Y_ALIGNMENTS, position.GetY())
                              : doc_values::Y_ALIGNMENTS.GetCode(position.GetYAlignment()));
    list.Add(sprmTDxaFromText, SaturateCast<uint16_t>(position.GetLeftFromText()));
    list.Add(sprmTDyaFromText, SaturateCast<uint16_t>(position.GetTopFromText()));
    list.Add(sprmTDxaFromTextRight, SaturateCast<uint16_t>(position.GetRightFromText()));
    list.Add(sprmTDyaFromTextBottom, SaturateCast<uint16_t>(position.GetBottomFromText()));
}

// The margins of some cells, or of the table. Sides with the same margin share a modifier.
void WriteMargins(const Margins& margins, Sprm sprm, ItcFirstLim cells, PrlWriter& list) {
    struct Side {
        uint8_t side;
        bool isSet;
        uint16_t width;
    };
    // Widths are clamped before they are compared, so sides count as equal when the file would
    // hold the same number for them.
    const Side sides[] = {
        {CSSA::TOP, margins.HasTop(), SaturateCast<uint16_t>(margins.GetTop())},
        {CSSA::LEFT, margins.HasLeft(), SaturateCast<uint16_t>(margins.GetLeft())},
        {CSSA::BOTTOM, margins.HasBottom(), SaturateCast<uint16_t>(margins.GetBottom())},
        {CSSA::RIGHT, margins.HasRight(), SaturateCast<uint16_t>(margins.GetRight())},
    };
    // Collects the sides that are done, so that each set side lands in exactly one modifier. With
    // top and bottom 0 and left and right 108, the first round writes TOP and BOTTOM with 0, the
    // second LEFT and RIGHT with 108, and the last two write nothing. A side set to 0 is written,
    // a side that isn't set is not.
    uint8_t written = 0;
    for (const Side& first : sides) {
        if (!first.isSet || written & first.side)
            continue;
        CSSA operand = {cells, 0, CSSA::FTS_DXA, first.width};
        for (const Side& side : sides) {
            if (side.isSet && side.width == first.width)
                operand.grfbrc |= side.side;
        }
        written |= operand.grfbrc;
        list.AddRecord(sprm, operand);
    }
}

void WriteCellMargins(const std::vector<CellFormat>& cells, PrlWriter& list) {
    // Neighbours with the same margins share their modifiers.
    for (size_t first = 0, limit; first < cells.size(); first = limit) {
        const Margins& margins = cells[first].GetMargins();
        // limit ends one past the last cell with equal margins, as the range excludes its end. If
        // only the last of three cells differs, the ranges are {0, 2} and {2, 3}.
        for (limit = first + 1; limit < cells.size(); ++limit) {
            if (!(cells[limit].GetMargins() == margins))
                break;
        }
        WriteMargins(margins, sprmTCellPadding,
                     {static_cast<uint8_t>(first), static_cast<uint8_t>(limit)}, list);
    }
}

}  // namespace

void TablePropertiesWriter::Write(const TableRowFormats& row, PrlWriter& list) const {
    WriteRow(row.row, list);
    WriteCells(row, list);

    // A copy, because defaults are filled in below. WriteCells has worked with the formats as they
    // were given.
    TableFormat table = row.table;
    // Where a file is silent, other programs have other margins and indents than we.
    Margins margins = table.GetMargins();
    // Sides that are set keep their margins, the others take what their getters return. After this
    // all four count as set, so WriteMargins writes them all.
    margins.Inherit(
        Margins(margins.GetLeft(), margins.GetTop(), margins.GetRight(), margins.GetBottom()));
    table.SetMargins(margins);
    // Setting a value to what its getter returns isn't idle: it marks the value as set. WriteTable
    // skips what isn't set, so without these calls the defaults would not reach the file.
    table.SetIndent(table.GetIndent());
    table.SetWidth(table.GetWidth());
    // WriteTable looks at the resize flag only if there is no layout. Filling in a default layout
    // here would hide a flag that the format does hold.
    if (!table.HasResize())
        table.SetLayout(table.GetLayout());
    // Other programs would put it to the left.
    if (IsRightToLeft(table) && !table.HasPhysicalAlign())
        table.SetLogicalAlign(table.GetLogicalAlign());
    WriteTable(table, list);

    if (const uint16_t spacing = GetCellSpacing(row); spacing > 0)
        list.AddRecord(sprmTCellSpacingDefault,
                       CSSA{{0, 1}, CSSA::ALL_SIDES, CSSA::FTS_DXA, spacing});
    if (row.position)
        WritePosition(*row.position, list);
}

// What a style leaves open stays open here, so that defaults don't override values that come from
// elsewhere.
void TablePropertiesWriter::WriteStyle(const TableFormat* table, const RowFormat* row,
                                       const CellFormat* cell, PrlWriter& list) const {
    if (row)
        WriteRow(*row, list);
    if (table)
        WriteTable(*table, list);
    if (cell)
        WriteCellStyle(*cell, list);
}

void TablePropertiesWriter::WriteTable(const TableFormat& table, PrlWriter& list) const {
    // The side of the page goes into sprmTJc90, and a logical alignment also goes unchanged into
    // sprmTJc. A table with only a physical alignment gets just the first.
    if (table.HasLogicalAlign() || table.HasPhysicalAlign())
        list.Add(sprmTJc90, GetSideOfPage(table));
    if (table.HasLogicalAlign())
        list.Add(sprmTJc, table.GetLogicalAlign());
    if (table.HasPhysicalBidi())
        list.Add(sprmTFBiDi90, table.GetPhysicalBidi());
    if (table.HasLogicalBidi())
        list.Add(sprmTFBiDi, table.GetLogicalBidi());
    if (table.HasWidth())
        list.AddRecord(sprmTTableWidth, FtsWWidth::FromTableWidth(table.GetWidth()));
    if (table.HasIndent())
        list.AddRecord(
            sprmTWidthIndent,
            FtsWWidth::FromTableWidth({TableWidth::TWIPS, static_cast<float>(table.GetIndent())}));
    // Layout and resize flag end in the same modifier, and the layout wins: a fixed one turns
    // autofit off even if the flag is set.
    if (table.HasLayout())
        list.Add(sprmTFAutofit, table.GetLayout() != TableFormat::LAYOUT_FIXED);
    else if (table.HasResize())
        list.Add(sprmTFAutofit, table.GetResize());
    if (table.HasOverlap())
        list.Add(sprmTFNoAllowOverlap, !table.GetOverlap());
    // The range {0, 1} doesn't mean the first cell here. These margins are the default for the
    // whole table.
    if (table.HasMargins())
        WriteMargins(table.GetMargins(), sprmTCellPaddingDefault, {0, 1}, list);
    if (table.HasRowBandSize())
        list.Add(sprmTCHorzBands, table.GetRowBandSize());
    if (table.HasColBandSize())
        list.Add(sprmTCVertBands, table.GetColBandSize());
    WriteTableBorder(table, list);
    if (const auto* shade =
            Find(context_.document.GetFormatManager().GetShades(), table.GetShadeIndex()))
        list.AddRecord(
            sprmTSetShdTable,
            Shd::FromShade(*shade, context_.document.GetThemeManager().GetColorScheme()));
}

void TablePropertiesWriter::WriteTableBorder(const TableFormat& table, PrlWriter& list) const {
    // Without a border entry nothing is written, so borders from elsewhere can hold. With one, all
    // sides are written, even those without a line.
    if (!Find(context_.document.GetFormatManager().GetBorders(), table.GetBorderIndex()))
        return;
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    std::vector<Brc80MayBeNil> oldLines;
    std::vector<Brc> lines;
    bool canBeOld = true;
    // The place of an entry tells its side, so both lists follow TABLE_SIDES, and a side without a
    // line gets an empty entry. Leaving it out would shift the sides after it.
    for (const BORDER_TYPE::Enum side : TABLE_SIDES) {
        const BorderLine* line = FindLine(table.GetBorderIndex(), side);
        canBeOld = canBeOld && (!line || Brc80::CanHold(*line, scheme));
        oldLines.push_back(Brc80MayBeNil::FromBorderLine(line, scheme));
        lines.push_back(line ? Brc::FromBorderLine(*line, scheme) : Brc());
    }
    // A single line that the older form can't hold drops the whole older list. The newer list is
    // written in either case.
    if (canBeOld)
        list.AddList(sprmTTableBorders80, oldLines);
    list.AddList(sprmTTableBorders, lines);
}

void TablePropertiesWriter::WriteCells(const TableRowFormats& row, PrlWriter& list) const {
    if (row.cells.empty())
        return;
    const qro_write::FormatManager& formats = context_.document.GetFormatManager();
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    TDefTableOperand definition;
    // There is one edge more than there are cells: cell i lies between edges i and i + 1. The loop
    // below must therefore add exactly one TC80 for each cell, in the same order.
    definition.rgdxaCenter = GetEdges(row);
    std::vector<const CellFormat*> cells;
    for (const CellFormat& cell : row.cells) {
        cells.push_back(&cell);
        TC80& tc = definition.rgTc80.emplace_back();
        const auto set = [&](BitField field, int value) {
            field.Set(tc.tcgrf, static_cast<uint32_t>(value));
        };
        set(TC80::HORZ_MERGE, cell.GetHMerge());
        set(TC80::TEXT_FLOW, doc_values::CELL_TEXT_FLOWS.GetCode(cell.GetTextFlow()));
        set(TC80::VERT_MERGE, doc_values::VERTICAL_MERGES.GetCode(cell.GetVMerge()));
        set(TC80::VERT_ALIGN, cell.GetAlign());
        set(TC80::FIT_TEXT, cell.GetFitText());
        set(TC80::NO_WRAP, cell.GetNoWrap());
        tc.SetTableWidth(cell.GetWidth());
        for (size_t i = 0; i < std::size(TC80::SIDES); ++i)
            tc.rgbrc[i] = Brc80MayBeNil::FromBorderLine(
                FindLine(cell.GetBorderIndex(), TC80::SIDES[i]), scheme);
    }
    // The definition has to come first, as it sets up the cells that the modifiers after it
    // address by their place in the row.
    list.AddRecord(sprmTDefTable, definition);
    WriteLineColors(row, list);
    for (const TableBrcOperand& diagonal : GetDiagonalBorders(formats, scheme, cells))
        list.AddRecord(sprmTSetBrc, diagonal);
    WriteCellMargins(row.cells, list);
    WriteShades(row, list);
}

std::vector<int16_t> TablePropertiesWriter::GetEdges(const TableRowFormats& row) const {
    // All calls of takeColumns share this counter, so the columns before the row must be taken
    // first and then those of the cells from left to right. It moves on even when nothing is
    // returned: once a row has run past the grid, its later cells get no width from the grid
    // either.
    int column = 0;
    // Empty when the grid lacks some of the columns.
    const auto takeColumns = [&](int count) -> std::optional<float> {
        const int first = column;
        column += count;
        if (count == 0 || !row.grid || column > row.grid->GetWidthCount())
            return std::nullopt;
        float width = 0;
        for (int i = first; i < column; ++i)
            width += row.grid->GetWidth(i);
        return width;
    };
    // Used if the row skips no grid columns or the grid lacks them. Widths in other units than
    // twips count as 0 here.
    const TableWidth& before = row.row.GetWidthBefore();
    const float freeWidth = before.GetType() == TableWidth::TWIPS ? before.GetValue() : 0;
    // The left margin is subtracted so that the text of the first cell, not its edge, stands at
    // the indent. With indent 0, left margin 108, no spacing, nothing before the row, grid columns
    // of 1000, 2000 and 1500 and cells that span one and two columns, the edges are -108, 892 and
    // 4392.
    float edge = static_cast<float>(row.table.GetIndent()) - row.table.GetMargins().GetLeft() -
                 2 * static_cast<float>(GetCellSpacing(row)) +
                 takeColumns(row.row.GetGridBefore()).value_or(freeWidth);
    std::vector<int16_t> edges = {SaturateCast<int16_t>(edge)};
    // The list may get a corrected edge, but the running sum stays exact. After an edge of 500, a
    // column of width 0 adds 501 to the list, and a following column of 300 still ends at 800.
    for (const CellFormat& cell : row.cells) {
        const TableWidth& own = cell.GetWidth();
        const bool hasWidth = own.GetType() == TableWidth::TWIPS && own.GetValue() > 0;
        // The grid comes first, then the cell's own width if it is positive and in twips, and then
        // an equal share of the text width: 3000 for each of three cells on 9000 twips.
        edge += takeColumns(cell.GetGridSpan())
                    .value_or(hasWidth ? own.GetValue()
                                       : GetTextWidth() / static_cast<float>(row.cells.size()));
        // Readers lose tables whose edges don't grow.
        edges.push_back(std::max(SaturateCast<int16_t>(edge),
                                 SaturateCast<int16_t>(static_cast<float>(edges.back()) + 1)));
    }
    return edges;
}

float TablePropertiesWriter::GetTextWidth() const {
    // The page of the first section stands for the whole document. The cast needs the children of
    // the main story's root to be sections. If there is no section, or it has no properties, a
    // default SectionProperties gives the page.
    const qro_text::CompositeNode& root = *context_.document.GetMainStory()->GetRootNode();
    const auto* properties = root.GetChildCount() > 0
                                 ? static_cast<const qro_write::SectionNode&>(*root.GetChildNode(0))
                                       .GetSectionProperties()
                                 : nullptr;
    const qro_write::SectionProperties usual;
    const qro_write::SectionProperties& page = properties ? *properties : usual;
    return static_cast<float>(page.GetPageWidth() - page.GetLeftMargin() - page.GetRightMargin());
}

// The lines themselves have one of sixteen colours.
void TablePropertiesWriter::WriteLineColors(const TableRowFormats& row, PrlWriter& list) const {
    static constexpr Sprm SPRMS[] = {sprmTBrcTopCv, sprmTBrcLeftCv, sprmTBrcBottomCv,
                                     sprmTBrcRightCv};
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    // The index picks both the modifier and the side, so SPRMS must keep the order of TC80::SIDES.
    for (size_t i = 0; i < std::size(SPRMS); ++i) {
        std::vector<COLORREF> colors;
        for (const CellFormat& cell : row.cells) {
            const BorderLine* line = FindLine(cell.GetBorderIndex(), TC80::SIDES[i]);
            // A cell without a line still gets an entry, as the colours are matched to cells by
            // their place.
            colors.push_back(line ? COLORREF::FromColor(line->GetColor(), scheme) : COLORREF());
        }
        list.AddList(SPRMS[i], colors);
    }
    for (size_t i = 0; i < row.cells.size(); ++i)
        WriteExactLines(row.cells[i], static_cast<uint8_t>(i), list);
}

// Some programs know no colours but those of whole lines.
void TablePropertiesWriter::WriteExactLines(const CellFormat& cell, uint8_t place,
                                            PrlWriter& list) const {
    static constexpr uint8_t SIDES[] = {TableBrcOperand::TOP, TableBrcOperand::LEFT,
                                        TableBrcOperand::BOTTOM, TableBrcOperand::RIGHT};
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    const BorderLine* lines[std::size(SIDES)] = {};
    for (size_t i = 0; i < std::size(SIDES); ++i) {
        const BorderLine* line = FindLine(cell.GetBorderIndex(), TC80::SIDES[i]);
        // Lines that the older form holds in full are already right in the cell definition and
        // need no further modifier.
        if (line && line->GetWidth() > 0 && !Brc80::CanHold(*line, scheme))
            lines[i] = line;
    }
    const ItcFirstLim range = {place, static_cast<uint8_t>(place + 1)};
    uint8_t written = 0;
    for (size_t first = 0; first < std::size(SIDES); ++first) {
        if (!lines[first] || written & SIDES[first])
            continue;
        // Sides with the same line share a modifier.
        uint8_t sides = 0;
        // Pointers are compared, so sides match when they use the same entry of the line pool.
        // Sides without a line never match, because lines[first] isn't null. If top and bottom
        // share a line and left has another, two modifiers are written.
        for (size_t i = first; i < std::size(SIDES); ++i)
            sides |= lines[i] == lines[first] ? SIDES[i] : 0;
        written |= sides;
        list.AddRecord(sprmTSetBrc,
                       TableBrcOperand{range, sides, Brc::FromBorderLine(*lines[first], scheme)});
    }
}

void TablePropertiesWriter::WriteShades(const TableRowFormats& row, PrlWriter& list) const {
    // One list is too short for a whole row.
    struct Block {
        Sprm sprm;
        Sprm raw;  // as newer programs read it
    };
    static constexpr Block BLOCKS[] = {{sprmTDefTableShd, sprmTDefTableShdRaw},
                                       {sprmTDefTableShd2nd, sprmTDefTableShdRaw2nd},
                                       {sprmTDefTableShd3rd, sprmTDefTableShdRaw3rd}};
    // Three blocks of 22 cells cover 66, which is enough for the 63 of MAX_CELLS.
    constexpr size_t BLOCK_SIZE = 22;
    const auto& pool = context_.document.GetFormatManager().GetShades();
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    for (size_t block = 0; block < std::size(BLOCKS); ++block) {
        std::vector<Shd> shades;
        bool hasShade = false;
        // With 30 cells the blocks hold 22, 8 and no cells. For the third one the loop starts at
        // 44, beyond the limit of 30, and nothing is written.
        const size_t limit = std::min(row.cells.size(), (block + 1) * BLOCK_SIZE);
        for (size_t i = block * BLOCK_SIZE; i < limit; ++i) {
            const qro_write::Shade* shade = Find(pool, row.cells[i].GetShadeIndex());
            hasShade = hasShade || shade;
            shades.push_back(shade ? Shd::FromShade(*shade, scheme) : Shd());
        }
        // A block without any shade is left out. In the others, cells without a shade have an
        // empty Shd, so that those after them keep their place.
        if (hasShade) {
            list.AddList(BLOCKS[block].sprm, shades);
            list.AddList(BLOCKS[block].raw, shades);
        }
    }
}

void TablePropertiesWriter::WriteCellStyle(const CellFormat& cell, PrlWriter& list) const {
    struct Line {
        Sprm sprm;
        BORDER_TYPE::Enum side;
    };
    static constexpr Line LINES[] = {
        {sprmTCellBrcTopStyle, BORDER_TYPE::TOP},
        {sprmTCellBrcBottomStyle, BORDER_TYPE::BOTTOM},
        {sprmTCellBrcLeftStyle, BORDER_TYPE::LEFT},
        {sprmTCellBrcRightStyle, BORDER_TYPE::RIGHT},
        {sprmTCellBrcInsideHStyle, BORDER_TYPE::INSIDE_HORIZONTAL},
        {sprmTCellBrcInsideVStyle, BORDER_TYPE::INSIDE_VERTICAL},
        {sprmTCellBrcTL2BRStyle, BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT},
        {sprmTCellBrcTR2BLStyle, BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT},
    };
    const qro_common::ColorScheme* scheme = context_.document.GetThemeManager().GetColorScheme();
    // Needs no check, as WriteMargins passes over sides that aren't set.
    WriteMargins(cell.GetMargins(), sprmTCellPaddingStyle, {0, 1}, list);
    if (cell.HasAlign())
        list.Add(sprmTCellVertAlignStyle, cell.GetAlign());
    if (cell.HasNoWrap())
        list.Add(sprmTCellNoWrapStyle, cell.GetNoWrap());
    // Each side has a modifier of its own here, so one without a line can simply be left out,
    // unlike in WriteTableBorder.
    for (const Line& line : LINES) {
        if (const BorderLine* found = FindLine(cell.GetBorderIndex(), line.side))
            list.AddRecord(line.sprm, Brc::FromBorderLine(*found, scheme));
    }
    if (const auto* shade =
            Find(context_.document.GetFormatManager().GetShades(), cell.GetShadeIndex()))
        list.AddRecord(sprmTCellShdStyle, Shd::FromShade(*shade, scheme));
}

const BorderLine* TablePropertiesWriter::FindLine(int border, BORDER_TYPE::Enum side) const {
    const qro_write::FormatManager& formats = context_.document.GetFormatManager();
    // Takes two lookups: the border gives an index for each side, and that index leads to the line
    // in a second pool.
    const qro_text::Border* lines = Find(formats.GetBorders(), border);
    return lines ? Find(formats.GetBorderLines(), lines->GetBorderIndex(side)) : nullptr;
}

}  // namespace qro_write_filter
