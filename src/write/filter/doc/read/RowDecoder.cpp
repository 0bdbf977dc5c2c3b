/*
 * Gathers what a list of table modifiers says of one row. Apply takes the modifiers one at a time,
 * in their order, and offers each to groups of handlers until one accepts it. Plain values go
 * straight into row_, while those that depend on others, such as old borders, line colours and
 * cell definitions, wait in members of their own. Finish joins the two and moves the row out, so
 * it comes last and only once. Formats are registered in the document's pools on the way, and the
 * shared storage translates styles and takes the formats of table style regions.
 */
#include "write/filter/doc/read/RowDecoder.h"

#include <algorithm>
#include <iterator>

#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/read/Papx.h"
#include "write/filter/doc/read/PropertyStorage.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80MayBeNil.h"
#include "write/filter/doc/records/CSSA.h"
#include "write/filter/doc/records/CellRangeOperand.h"
#include "write/filter/doc/records/PositionCodeOperand.h"
#include "write/filter/doc/records/Shd.h"
#include "write/filter/doc/records/Shd80.h"
#include "write/filter/doc/records/TDefTableOperand.h"
#include "write/filter/doc/records/TLP.h"
#include "write/filter/doc/records/TableBrcOperand.h"
#include "write/filter/doc/records/VertMergeOperand.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_text::BORDER_TYPE;
using qro_write::AnchorValue;
using qro_write::CellFormat;
using qro_write::Margins;
using qro_write::RowHeight;
using qro_write::TableFormat;
using qro_write::TableLook;
using qro_write::TablePosition;
using qro_write::TableWidth;

using doc_values::TABLE_SIDES;

namespace {

// The lines that a table style gives to cells.
struct CellLine {
    Sprm sprm;
    BORDER_TYPE::Enum side;
};

// ApplyBorders looks a sprm up here and collects the lines by side in cellLines_, from which
// Finish makes a single border.
constexpr CellLine CELL_LINES[] = {
    {sprmTCellBrcTopStyle, BORDER_TYPE::TOP},
    {sprmTCellBrcLeftStyle, BORDER_TYPE::LEFT},
    {sprmTCellBrcBottomStyle, BORDER_TYPE::BOTTOM},
    {sprmTCellBrcRightStyle, BORDER_TYPE::RIGHT},
    {sprmTCellBrcInsideHStyle, BORDER_TYPE::INSIDE_HORIZONTAL},
    {sprmTCellBrcInsideVStyle, BORDER_TYPE::INSIDE_VERTICAL},
    {sprmTCellBrcTL2BRStyle, BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT},
    {sprmTCellBrcTR2BLStyle, BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT},
};

// Shades by cell come in several lists, because one is too short for a whole row.
struct ShadeList {
    Sprm sprm;
    // Where in the row the list begins: the third shade of a list that starts at 22 belongs to the
    // cell with index 24.
    size_t firstCell;
    // The vector that the list fills, so that one loop serves both families of shades.
    std::vector<int> RowProperties::*shades;
};

constexpr ShadeList SHADE_LISTS[] = {
    {sprmTDefTableShd, 0, &RowProperties::shades},
    {sprmTDefTableShd2nd, 22, &RowProperties::shades},
    {sprmTDefTableShd3rd, 44, &RowProperties::shades},
    {sprmTDefTableShdRaw, 0, &RowProperties::rawShades},
    {sprmTDefTableShdRaw2nd, 22, &RowProperties::rawShades},
    {sprmTDefTableShdRaw3rd, 44, &RowProperties::rawShades},
};

// Whether a cell has no shading of its own.
bool IsNil(const Shd& shd) {
    // Both colours have to be nil; with just one of them the shade still counts.
    return shd.cvFore == Brc::NIL_COLOR && shd.cvBack == Brc::NIL_COLOR;
}

// The limit is the cell behind the last one: 2 and 5 stand for the cells 2, 3 and 4.
CellRange GetRange(ItcFirstLim cells) {
    return {cells.itcFirst, cells.itcLim};
}

// Adds what a property says of some cells.
template <typename Operand, typename Value, typename Convert>
void AddValue(const Prl& prl, CellRangeValues<Value>& values, const Convert& convert) {
    // Values are appended even if there is one for the same cells already, so the order of the
    // modifiers is kept for whoever applies them.
    const auto operand = prl.Get<Operand>();
    values.push_back({GetRange(operand.cells), convert(operand.value)});
}

// A width of 0 is none, whatever its unit.
TableWidth GetWidth(const FtsWWidth& operand) {
    return operand.wWidth != 0 ? operand.GetTableWidth() : TableWidth();
}

// Callers skip paddings in other units, since wWidth goes into the margins without conversion.
bool IsInTwips(const CSSA& operand) {
    return operand.ftsWidth == CSSA::FTS_DXA || operand.ftsWidth == 0;
}

// The margins with those of the operand at the sides that it names.
Margins MergeMargins(Margins margins, const CSSA& operand) {
    // Sides that the operand doesn't name keep their margins, so several modifiers add up: one for
    // the top and a later one for the left leave both set.
    if (operand.grfbrc & CSSA::TOP)
        margins.SetTop(operand.wWidth);
    if (operand.grfbrc & CSSA::LEFT)
        margins.SetLeft(operand.wWidth);
    if (operand.grfbrc & CSSA::BOTTOM)
        margins.SetBottom(operand.wWidth);
    if (operand.grfbrc & CSSA::RIGHT)
        margins.SetRight(operand.wWidth);
    return margins;
}

TableLook GetLook(const TLP& tlp) {
    struct Region {
        BitField field;
        TableLook::FLAG flag;
    };
    static constexpr Region REGIONS[] = {
        {TLP::FIRST_ROW, TableLook::FIRST_ROW},
        {TLP::LAST_ROW, TableLook::LAST_ROW},
        {TLP::FIRST_COLUMN, TableLook::FIRST_COLUMN},
        {TLP::LAST_COLUMN, TableLook::LAST_COLUMN},
        {TLP::NO_ROW_BANDS, TableLook::NO_HORIZONTAL_BANDING},
        {TLP::NO_COLUMN_BANDS, TableLook::NO_VERTICAL_BANDING},
    };
    TableLook look;
    // Each flag of the list is set or cleared explicitly, so nothing depends on how a new
    // TableLook starts.
    for (const Region& region : REGIONS)
        look.SetFlag(region.flag, region.field.Get(tlp.grfatl) != 0);
    return look;
}

RowHeight GetRowHeight(int16_t height) {
    // The sign tells the rule: 300 is at least 300, -300 is exactly 300, and 0 leaves the height
    // to the content.
    if (height == 0)
        return {RowHeight::AUTOMATIC, 0};
    return height > 0 ? RowHeight(RowHeight::AT_LEAST, height)
                      : RowHeight(RowHeight::EXACT, -height);
}

template <typename Line>
BorderLines GetTableLines(const Prl& prl) {
    // The operand is one line after another in the order of TABLE_SIDES. Its size has to fit
    // exactly, which ApplyBorders checks before the call.
    const auto brcs = prl.Get<std::array<Line, std::size(TABLE_SIDES)>>();
    BorderLines lines;
    for (size_t i = 0; i < brcs.size(); i++)
        lines[TABLE_SIDES[i]] = brcs[i].GetBorderLine();
    return lines;
}

}  // namespace

RowDecoder::RowDecoder(qro_write::Document& document, PropertyStorage& storage)
    : document_(document), formats_(document.GetFormatManager()), storage_(storage) {}

void RowDecoder::Apply(const Prl& prl) {
    // A handler returns true for a sprm of its group even when it ignores the operand, for
    // instance for a wrong size. That keeps the later handlers from seeing it. What nobody knows
    // ends in ApplyToStyle without effect.
    if (!ApplyToTable(prl) && !ApplyToRow(prl) && !ApplyToPosition(prl) &&
        !ApplyToDefinition(prl) && !ApplyToCellRange(prl) && !ApplyBorders(prl) &&
        !ApplyShades(prl))
        ApplyToStyle(prl);
}

bool RowDecoder::ApplyToTable(const Prl& prl) {
    TableFormat& table = row_.table;
    // Read before the sprm is known, so it means something only in the cases that use it; those
    // with wider operands read theirs anew.
    const uint8_t code = prl.Get<uint8_t>();
    switch (prl.sprm) {
        case sprmTJc90:
            table.SetPhysicalAlign(code);
            return true;
        case sprmTJc:
            table.SetLogicalAlign(code);
            return true;
        case sprmTDxaGapHalf:
            // Kept as well for Finish, which makes the default left and right margins of it.
            gapHalf_ = prl.Get<int16_t>();
            return true;
        case sprmTDxaLeft:
            table.SetIndent(gapHalf_ - prl.Get<int16_t>());
            return true;
        case sprmTWidthIndent:
            // An indent in another unit is dropped and leaves the one set before.
            if (const TableWidth width = prl.Get<FtsWWidth>().GetTableWidth();
                width.GetType() == TableWidth::TWIPS)
                table.SetIndent(static_cast<int>(width.GetValue()));
            return true;
        case sprmTTableWidth:
            table.SetWidth(GetWidth(prl.Get<FtsWWidth>()));
            return true;
        case sprmTFAutofit:
            table.SetResize(code == 1);
            table.SetLayout(code == 1 ? TableFormat::LAYOUT_AUTOMATIC : TableFormat::LAYOUT_FIXED);
            return true;
        case sprmTFNoAllowOverlap:
            table.SetOverlap(code == 0);
            return true;
        case sprmTFBiDi:
            table.SetLogicalBidi(prl.Get<uint16_t>() == 1);
            return true;
        case sprmTFBiDi90:
            table.SetPhysicalBidi(prl.Get<uint16_t>() == 1);
            return true;
        case sprmTTlp:
            table.SetLook(GetLook(prl.Get<TLP>()));
            return true;
        case sprmTIstd:
            // The operand is a place in the file's style sheet, not an index in the document. The
            // result is -1 if the file has no such style.
            table.SetStyleIndex(storage_.FindStyle(prl.Get<uint16_t>()));
            return true;
        case sprmTCHorzBands:
            table.SetRowBandSize(code);
            return true;
        case sprmTCVertBands:
            table.SetColBandSize(code);
            return true;
        case sprmTCellSpacingDefault:
            SetCellSpacing(prl.Get<CSSA>());
            return true;
        case sprmTCellPaddingDefault:
            if (const auto operand = prl.Get<CSSA>(); IsInTwips(operand))
                table.SetMargins(MergeMargins(table.GetMargins(), operand));
            return true;
        default:
            return false;
    }
}

void RowDecoder::SetCellSpacing(const CSSA& operand) {
    // The formats hold one spacing for all sides, so an operand for some of them can't be
    // expressed and is ignored.
    if (operand.grfbrc != CSSA::ALL_SIDES)
        return;
    // Both formats get the spacing, because it can be asked of the table as well as of the row.
    row_.table.SetCellSpacing(operand.wWidth);
    row_.row.SetCellSpacing(operand.wWidth);
}

bool RowDecoder::ApplyToRow(const Prl& prl) {
    switch (prl.sprm) {
        case sprmTFCantSplit90:
        case sprmTFCantSplit:
            // The property forbids the split, the format allows it: 0 becomes true.
            row_.row.SetSplit(prl.Get<uint8_t>() == 0);
            return true;
        case sprmTTableHeader:
            row_.row.SetHeader(prl.Get<uint8_t>() == 1);
            return true;
        case sprmTDyaRowHeight:
            row_.row.SetHeight(GetRowHeight(prl.Get<int16_t>()));
            return true;
        case sprmTWidthBefore:
            row_.row.SetWidthBefore(GetWidth(prl.Get<FtsWWidth>()));
            return true;
        case sprmTWidthAfter:
            row_.row.SetWidthAfter(GetWidth(prl.Get<FtsWWidth>()));
            return true;
        default:
            return false;
    }
}

bool RowDecoder::ApplyToPosition(const Prl& prl) {
    // Creates the position at the first property that needs it. A row without any of them keeps an
    // empty optional, so this must not be called before the sprm is recognized.
    const auto getPosition = [&]() -> TablePosition& {
        return row_.position ? *row_.position : row_.position.emplace();
    };
    // The same two bytes in both readings: distances are unsigned, while places can be negative.
    const uint16_t distance = prl.Get<uint16_t>();
    const int16_t place = prl.Get<int16_t>();
    switch (prl.sprm) {
        case sprmTPc: {
            // One byte holds both anchors in separate bits, and each is translated by its own
            // table.
            const uint8_t value = prl.Get<PositionCodeOperand>().value;
            const int vertical = static_cast<int>(PositionCodeOperand::PC_VERT.Get(value));
            const int horizontal = static_cast<int>(PositionCodeOperand::PC_HORZ.Get(value));
            getPosition().SetVerticalAnchor(doc_values::VERTICAL_ANCHORS.GetValue(vertical));
            getPosition().SetHorizontalAnchor(doc_values::HORIZONTAL_ANCHORS.GetValue(horizontal));
            return true;
        }
        case sprmTDxaAbs: {
            // The number is either a code for an alignment or an offset. Only when the table finds
            // no alignment in it is it taken as an offset; otherwise X stays untouched.
            const AnchorValue::X_ALIGNMENT alignment = doc_values::X_ALIGNMENTS.GetValue(place);
            getPosition().SetXAlignment(alignment);
            if (alignment == AnchorValue::X_NONE)
                getPosition().SetX(doc_values::GetOffset(place));
            return true;
        }
        case sprmTDyaAbs: {
            // The same double meaning as for the horizontal place.
            const AnchorValue::Y_ALIGNMENT alignment = doc_values::Y_ALIGNMENTS.GetValue(place);
            getPosition().SetYAlignment(alignment);
            if (alignment == AnchorValue::Y_NONE)
                getPosition().SetY(doc_values::GetOffset(place));
            return true;
        }
        case sprmTDxaFromText:
            getPosition().SetLeftFromText(distance);
            return true;
        case sprmTDyaFromText:
            getPosition().SetTopFromText(distance);
            return true;
        case sprmTDxaFromTextRight:
            getPosition().SetRightFromText(distance);
            return true;
        case sprmTDyaFromTextBottom:
            getPosition().SetBottomFromText(distance);
            return true;
        default:
            return false;
    }
}

bool RowDecoder::ApplyToDefinition(const Prl& prl) {
    switch (prl.sprm) {
        case sprmTDefTable:
            DefineCells(prl.Get<TDefTableOperand>());
            return true;
        case sprmTInsert:
            InsertCells(prl.operand);
            return true;
        case sprmTDelete:
            DeleteCells(prl.operand);
            return true;
        case sprmTBrcTopCv:
            // The index in lineColors_ is that of the side, and GetCell uses it for TC80::SIDES
            // and the lines of a definition, too. The four cases must keep to that order. The
            // colours wait there because the list has one for each cell, which may not be defined
            // yet.
            lineColors_[0] = prl.GetList<COLORREF>();
            return true;
        case sprmTBrcLeftCv:
            lineColors_[1] = prl.GetList<COLORREF>();
            return true;
        case sprmTBrcBottomCv:
            lineColors_[2] = prl.GetList<COLORREF>();
            return true;
        case sprmTBrcRightCv:
            lineColors_[3] = prl.GetList<COLORREF>();
            return true;
        case sprmTCellBrcType:
            lineTypes_ = prl.GetList<CellLineTypes>();
            return true;
        default:
            return false;
    }
}

void RowDecoder::DefineCells(const TDefTableOperand& operand) {
    // A new definition replaces all cells, including inserted ones.
    cells_.clear();
    // Neighbours share an edge, so there is one edge more than cells: 0, 1000 and 2500 give a cell
    // from 0 to 1000 and one from 1000 to 2500.
    for (size_t i = 0; i < operand.rgTc80.size(); i++)
        cells_.push_back({operand.rgdxaCenter[i], operand.rgdxaCenter[i + 1], operand.rgTc80[i]});
}

// The new cells stand behind all others, but begin where the cell before their place does.
void RowDecoder::InsertCells(qro_base::ByteReader operand) {
    const size_t place = operand.ReadUInt8();
    const size_t count = operand.ReadUInt8();
    const int width = operand.ReadUInt16();
    int left = place > 0 && place <= cells_.size() ? cells_[place - 1].left : 0;
    // The count comes from the file, so the row stops growing at the size that a definition may
    // have.
    for (size_t i = 0; i < count && cells_.size() < TDefTableOperand::MAX_CELLS; i++) {
        cells_.push_back({left, left + width, {}});
        left += width;
    }
}

// The operand has the number of the first cell, from 1, and how many there are.
void RowDecoder::DeleteCells(qro_base::ByteReader operand) {
    const size_t first = operand.ReadUInt8();
    const size_t count = operand.ReadUInt8();
    // A first of 0 would wrap around in the subtraction below, and one behind the last cell leaves
    // nothing to delete.
    if (first == 0 || first > cells_.size())
        return;
    const auto begin = cells_.begin() + static_cast<ptrdiff_t>(first - 1);
    // Limits the count to the cells from the first one on: with 5 cells, a first of 4 and a count
    // of 9, only 2 are erased.
    const size_t left = cells_.size() - (first - 1);
    cells_.erase(begin, begin + static_cast<ptrdiff_t>(std::min(count, left)));
}

// These properties name the cells that they are for. They are stored as ranges beside the cells
// rather than applied to them, so it doesn't matter whether the definition comes before or after.
bool RowDecoder::ApplyToCellRange(const Prl& prl) {
    const auto isOne = [](uint8_t flag) { return flag == 1; };
    const auto getShade = [&](const Shd& shd) { return shd.GetShadeIndex(formats_); };
    switch (prl.sprm) {
        case sprmTTextFlow:
            AddValue<CellRangeTextFlow>(prl, row_.textFlows, [](uint16_t code) {
                return doc_values::CELL_TEXT_FLOWS.GetValue(code);
            });
            return true;
        case sprmTVertAlign:
            AddValue<CellRangeVertAlign>(prl, row_.verticalAligns,
                                         [](uint8_t align) { return align; });
            return true;
        case sprmTVertMerge: {
            const auto [cell, code] = prl.Get<VertMergeOperand>();
            // This operand names a single cell, which becomes a range of one to match the other
            // lists.
            row_.verticalMerges.push_back(
                {{cell, cell + 1}, doc_values::VERTICAL_MERGES.GetValue(code)});
            return true;
        }
        case sprmTSetShd:
            AddValue<TableShadeOperand>(prl, row_.shadeIndices, getShade);
            return true;
        case sprmTSetShdOdd:
            AddValue<TableShadeOperand>(prl, row_.oddShadeIndices, getShade);
            return true;
        case sprmTCellWidth:
            AddValue<TableCellWidthOperand>(prl, row_.widths, GetWidth);
            return true;
        case sprmTDxaCol:
            AddValue<TDxaColOperand>(prl, row_.columnWidths, [](int16_t width) { return width; });
            return true;
        case sprmTFitText:
            AddValue<CellRangeFitText>(prl, row_.fitTexts, isOne);
            return true;
        case sprmTFCellNoWrap:
            AddValue<CellRangeNoWrap>(prl, row_.noWraps, isOne);
            return true;
        case sprmTMerge:
        case sprmTSplit:
            // Merges and splits share one list, with true for a merge, so that their order among
            // each other isn't lost.
            row_.merges.push_back({GetRange(prl.Get<ItcFirstLim>()), prl.sprm == sprmTMerge});
            return true;
        case sprmTCellPadding:
            // The mask of sides is stored with the width, since the sides it leaves out must keep
            // their own padding.
            if (const auto operand = prl.Get<CSSA>(); IsInTwips(operand))
                row_.paddings.push_back(
                    {GetRange(operand.cells), {operand.grfbrc, operand.wWidth}});
            return true;
        default:
            return false;
    }
}

bool RowDecoder::ApplyBorders(const Prl& prl) {
    const size_t size = prl.operand.GetSize();
    switch (prl.sprm) {
        case sprmTTableBorders80:
            // The older form counts only as long as the newer one hasn't been seen. As the newer
            // overwrites the older below, it wins in either order.
            if (!hasTableLines_ && size == std::size(TABLE_SIDES) * Brc80::SIZE)
                row_.tableLines = GetTableLines<Brc80MayBeNil>(prl);
            return true;
        case sprmTTableBorders:
            if (size == std::size(TABLE_SIDES) * Brc::SIZE) {
                row_.tableLines = GetTableLines<Brc>(prl);
                // Set only for an operand of the right size: a damaged one doesn't shut out the
                // older form.
                hasTableLines_ = true;
            }
            return true;
        case sprmTSetBrc80: {
            const auto operand = prl.Get<TableBrc80Operand>();
            // Held back until Finish, which puts these before the borders of the newer kind.
            borders80_.push_back({GetRange(operand.cells), operand.GetBorder(formats_)});
            return true;
        }
        case sprmTSetBrc: {
            const auto operand = prl.Get<TableBrcOperand>();
            row_.borders.push_back({GetRange(operand.cells), operand.GetBorder(formats_)});
            return true;
        }
        default:
            break;
    }
    for (const CellLine& line : CELL_LINES) {
        if (line.sprm == prl.sprm) {
            // A line of another size is skipped, but the sprm still counts as handled.
            if (size == Brc::SIZE)
                cellLines_[line.side] = prl.Get<Brc>().GetBorderLine();
            return true;
        }
    }
    return false;
}

bool RowDecoder::ApplyShades(const Prl& prl) {
    if (prl.sprm == sprmTDefTableShd80) {
        // Only cells without an entry in the newer lists will use these, and that is known first
        // in Finish.
        shades80_ = prl.GetList<Shd80>();
        return true;
    }
    for (const ShadeList& list : SHADE_LISTS) {
        if (list.sprm != prl.sprm)
            continue;
        const std::vector<Shd> shades = prl.GetList<Shd>();
        std::vector<int>& indices = row_.*list.shades;
        // The vector only grows, so the lists may come in any order. If three shades for cell 22
        // onwards come first, it gets 25 entries, the first 22 of them -1, and the list for cell 0
        // then fills those without cutting off the rest.
        if (indices.size() < list.firstCell + shades.size())
            indices.resize(list.firstCell + shades.size(), -1);
        for (size_t i = 0; i < shades.size(); i++)
            indices[list.firstCell + i] = IsNil(shades[i]) ? -1 : shades[i].GetShadeIndex(formats_);
        return true;
    }
    return false;
}

// The last handler of the chain: formats for whole cells as a table style gives them, without a
// range.
void RowDecoder::ApplyToStyle(const Prl& prl) {
    CellFormat& cell = row_.cell;
    switch (prl.sprm) {
        case sprmTSetShdTable:
            row_.table.SetShadeIndex(prl.Get<Shd>().GetShadeIndex(formats_));
            break;
        case sprmTCellShdStyle:
            cell.SetShadeIndex(prl.Get<Shd>().GetShadeIndex(formats_));
            break;
        case sprmTCellVertAlignStyle:
            cell.SetAlign(prl.Get<uint8_t>());
            break;
        case sprmTCellNoWrapStyle:
            cell.SetNoWrap(prl.Get<uint8_t>() == 1);
            break;
        case sprmTCellPaddingStyle:
            if (const auto operand = prl.Get<CSSA>(); IsInTwips(operand))
                cell.SetMargins(MergeMargins(cell.GetMargins(), operand));
            break;
        case sprmTCnf:
            SetRegionFormats(prl.operand);
            break;
        default:
            break;
    }
}

// The operand is a code for the region and then a list of modifiers of its own. That list is
// decoded separately, so its values don't mix with those of the row being read.
void RowDecoder::SetRegionFormats(qro_base::ByteReader operand) {
    const uint16_t cnfc = operand.ReadUInt16();
    if (!operand.IsIntact())
        return;
    // There is no Data stream here, so the list has to be complete within the operand. A list
    // without table properties gives a default row.
    RowProperties region = Papx(document_, nullptr, storage_)
                               .Decode(operand.ReadBytes(operand.GetLeft()), Papx::PROPERTIES_ONLY)
                               .row.value_or(RowProperties());
    region.table.SetBorderIndex(RegisterBorder(formats_, region.tableLines));

    // Adds the region or takes the one that is there already; formats of it that aren't set below
    // stay as they are.
    qro_write::TableStyleOverride& formats =
        storage_.tableStyleOverrides[doc_values::TABLE_REGIONS.GetValue(cnfc)];
    formats.SetTableFormatIndex(formats_.GetTableFormats().Register(region.table));
    // Row and cell formats equal to the default aren't registered, and the override keeps what it
    // had for them.
    if (region.row != qro_write::RowFormat())
        formats.SetRowFormatIndex(formats_.GetRowFormats().Register(region.row));
    if (region.cell != CellFormat())
        formats.SetCellFormatIndex(formats_.GetCellFormats().Register(region.cell));
}

RowProperties RowDecoder::Finish(int tableDepth) {
    // The paragraphs of the row name the style of their table.
    if (row_.table.HasLook()) {
        // The entry is taken out even when the row names a style itself. Otherwise the next table
        // of the same depth could get the style of this one.
        const auto style = storage_.tableStyles.extract(tableDepth);
        if (style && !row_.table.HasStyleIndex())
            row_.table.SetStyleIndex(style.mapped());
    }
    // Without any lines there is no border to register, and the cell format stays without one.
    if (const int border = RegisterBorder(formats_, cellLines_); border >= 0)
        row_.cell.SetBorderIndex(border);
    // Word 97 has no other margins than the gap between the texts of neighbours.
    if (gapHalf_ > 0) {
        // Top and bottom stay unset: a gap of 108 stands for 108 at the left and at the right
        // only.
        Margins gap;
        gap.SetLeft(static_cast<float>(gapHalf_));
        gap.SetRight(static_cast<float>(gapHalf_));
        Margins margins = row_.table.GetMargins();
        margins.Inherit(gap);
        row_.table.SetMargins(margins);
    }

    // Older borders go to the front, so that the newer ones follow them for the same cells,
    // however the modifiers were mixed.
    row_.borders.insert(row_.borders.begin(), borders80_.begin(), borders80_.end());
    // Starts behind the newer shades: with 3 of those and 5 old ones, only the cells 3 and 4 get
    // an old shade. An entry of -1 in the newer list isn't replaced.
    for (size_t i = row_.shades.size(); i < shades80_.size(); i++) {
        const bool isNil = shades80_[i].value == Shd80::NIL;
        row_.shades.push_back(isNil ? -1 : shades80_[i].GetShadeIndex(formats_));
    }
    // Built only now, because the colours and types of the lines may come after the definition.
    for (size_t i = 0; i < cells_.size(); i++)
        row_.cells.push_back(GetCell(i));
    return std::move(row_);
}

RowProperties::Cell RowDecoder::GetCell(size_t index) const {
    const auto& [left, right, definition] = cells_[index];
    const auto get = [tcgrf = definition.tcgrf](BitField field) {
        return static_cast<int>(field.Get(tcgrf));
    };
    RowProperties::Cell cell = {left, right, {}, {}};
    // Values above MERGE_RESTART are treated as MERGE_RESTART, so the format gets no merge code
    // that it doesn't know.
    cell.format.SetHMerge(
        static_cast<uint8_t>(std::min<int>(get(TC80::HORZ_MERGE), CellFormat::MERGE_RESTART)));
    cell.format.SetVMerge(doc_values::VERTICAL_MERGES.GetValue(get(TC80::VERT_MERGE)));
    cell.format.SetAlign(static_cast<uint8_t>(get(TC80::VERT_ALIGN)));
    cell.format.SetTextFlow(doc_values::CELL_TEXT_FLOWS.GetValue(get(TC80::TEXT_FLOW)));
    cell.format.SetWidth(definition.GetTableWidth());
    cell.format.SetFitText(get(TC80::FIT_TEXT) != 0);
    cell.format.SetNoWrap(get(TC80::NO_WRAP) != 0);

    for (size_t i = 0; i < definition.rgbrc.size(); i++) {
        const Brc80MayBeNil& brc = definition.rgbrc[i];
        // A side without a line gets no entry at all, which differs from an entry whose style is
        // NIL.
        if (!brc.IsPresent())
            continue;
        qro_text::BorderLine& line = cell.lines[TC80::SIDES[i]];
        line = brc.GetBorderLine();
        // A colour list may be shorter than the row; cells behind its end keep the colour of the
        // old line.
        const bool colored = index < lineColors_[i].size();
        if (!colored || line.GetStyle() == qro_text::BORDER_STYLE::NIL)
            continue;
        line.SetColor(lineColors_[i][index].GetColor());
        // Types are used only for lines that got a colour from the lists above, and they replace
        // the style from the definition. A line that is NIL was left out before, so it can't
        // become visible here.
        if (index < lineTypes_.size())
            line.SetStyle(doc_values::GetBorderStyle(lineTypes_[index].types[i]));
    }
    return cell;
}

}  // namespace qro_write_filter
