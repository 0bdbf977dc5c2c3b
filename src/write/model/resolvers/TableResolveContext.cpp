/*
 * Works out the formats that hold for a table, its current row and its current cell, from the
 * table style up to the direct formats. The constructor gathers the style's region formats and
 * pushes what concerns the whole table; then a row is applied, then its cells in turn, and each
 * has to be popped before the next. Applying stores the place and the regions that conditions name
 * or the place suggests, and the row's look filters them. Cells read the index, regions and last
 * column of their row, so the row has to come first.
 */
#include "write/model/resolvers/TableResolveContext.h"

#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

namespace {

using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_write::CellFormat;
using qro_write::TableLook;
using qro_write::TableStyleOverride;

constexpr unsigned SetOf(std::initializer_list<TableStyleOverride::TYPE> regions) {
    unsigned set = 0;
    for (const TableStyleOverride::TYPE region : regions)
        set |= 1u << region;
    return set;
}

// Corners are no part of this set, so masking with it drops them along with the columns and bands.
constexpr unsigned ROWS = SetOf({TableStyleOverride::FIRST_ROW, TableStyleOverride::LAST_ROW});
constexpr unsigned VERTICAL_BANDS =
    SetOf({TableStyleOverride::ODD_VERTICAL_BAND, TableStyleOverride::EVEN_VERTICAL_BAND});
constexpr unsigned HORIZONTAL_BANDS =
    SetOf({TableStyleOverride::ODD_HORIZONTAL_BAND, TableStyleOverride::EVEN_HORIZONTAL_BAND});

// The conditions are numbered like the regions, except that the whole table has none.
unsigned ToRegions(const qro_text::CnfStyle& conditions) {
    // Bit 0 moves to bit 1, which leaves the whole table's bit empty: conditions 5 (bits 0 and 2)
    // become regions 10 (bits 1 and 3).
    return static_cast<unsigned>(conditions.GetConditions()) << 1;
}

// Gives the sides that face other cells of the region a line. A region that touches neither edge,
// or both, has such cells on both sides.
void SetInnerSides(Border& border, BORDER_TYPE::Enum before, BORDER_TYPE::Enum after, bool first,
                   bool last, int line) {
    // In a row of three cells the left one changes only its right side, the middle one both, the
    // right one only its left side.
    if (last || !first)
        border.SetBorderIndex(before, line);
    if (first || !last)
        border.SetBorderIndex(after, line);
}

}  // namespace

// Leaves one group on each of the three resolvers as the ground for those of rows and cells.
// PopRow and PopCell don't take it off.
TableResolveContext::TableResolveContext(const qro_write::Document& document,
                                         const qro_write::TableNode& table,
                                         const qro_write::TableFormat& format, StyleChain chain)
    : tableResolver(document),
      rowResolver(document),
      cellResolver(document),
      formats_(document.GetFormatManager()),
      tableLook_(format.GetLook()),
      lastRow_(table.GetChildCount() - 1) {
    // The regions have to be filled before the whole table's formats are taken from them below.
    FillRegions(document, chain);

    const auto push = [](auto& resolver, const auto& pool, int index) {
        if (index >= 0)
            resolver.PushFormat(pool.Get(index));
    };
    // The chain begins with the nearest style, so it is walked backwards: the base goes in first
    // and nearer styles come on top of it.
    for (auto style = chain.rbegin(); style != chain.rend(); ++style) {
        push(tableResolver, formats_.GetTableFormats(), (*style)->GetTableFormatIndex());
        push(rowResolver, formats_.GetRowFormats(), (*style)->GetRowFormatIndex());
        push(cellResolver, formats_.GetCellFormats(), (*style)->GetCellFormatIndex());
    }
    // Only the style itself says how wide its bands are.
    const auto getSize = [this](int property, int size) {
        // This has to be asked before the whole-table format and the table's own one are pushed,
        // or they would have a say. A style without a size gets bands of one.
        return tableResolver.Exists(property) ? size : 1;
    };
    rowBands_.size = getSize(qro_write::TableFormat::ROW_BAND_SIZE, tableResolver.GetRowBandSize());
    columnBands_.size =
        getSize(qro_write::TableFormat::COL_BAND_SIZE, tableResolver.GetColBandSize());
    SetLook(tableLook_);

    const RegionFormats& wholeTable = regions_[TableStyleOverride::WHOLE_TABLE];
    // The table's own format goes over that of the whole-table region, which lies over the style
    // chain.
    tableResolver.PushFormat(wholeTable.table);
    tableResolver.PushFormat(&format);
    tableResolver.PushGroup();
    rowResolver.PushGroup({wholeTable.row});
    cellResolver.PushGroup({wholeTable.cell});
}

// The kinds are settled one by one: if the nearest style gives the first row a cell format and its
// base gives it a cell and a run format, the nearest cell format and the base's run format are
// kept.
void TableResolveContext::FillRegions(const qro_write::Document& document, StyleChain chain) {
    const qro_write::StyleManager& styles = document.GetStyleManager();
    // The nearest style that has a format of a kind for a region holds alone.
    const auto fill = [](const auto*& format, const auto& pool, int index) {
        if (!format)
            format = Find(pool, index);
    };
    for (const qro_write::Style* style : chain) {
        const qro_write::TableStyleOverrides* set =
            Find(styles.GetTableStyleOverrideSets(), style->GetTableStyleOverridesIndex());
        if (!set)
            continue;
        // A set counts even if it has nothing for a region. Without a set the lookups further down
        // return no regions at once.
        hasRegions_ = true;
        for (int region = 0; region < TableStyleOverride::TYPE_COUNT; ++region) {
            const TableStyleOverride* source =
                Find(styles.GetTableStyleOverrides(), set->GetTableStyleOverride(region));
            if (!source)
                continue;
            RegionFormats& target = regions_[region];
            fill(target.paragraph, formats_.GetParagraphFormats(),
                 source->GetParagraphFormatIndex());
            fill(target.run, formats_.GetRunFormats(), source->GetRunFormatIndex());
            fill(target.table, formats_.GetTableFormats(), source->GetTableFormatIndex());
            fill(target.row, formats_.GetRowFormats(), source->GetRowFormatIndex());
            fill(target.cell, formats_.GetCellFormats(), source->GetCellFormatIndex());
        }
    }
}

// The start of the bands has to follow the look: with a first row shown, the bands begin at the
// second row.
void TableResolveContext::SetLook(const TableLook& look) {
    look_ = look;
    rowBands_.skipFirst = look.HasFlag(TableLook::FIRST_ROW);
    columnBands_.skipFirst = look.HasFlag(TableLook::FIRST_COLUMN);
}

// Pushes a group on the table and row resolvers even without an exception or a format, so that
// PopRow can take one off each.
void TableResolveContext::ApplyRowNode(const qro_write::RowNode& row) {
    row_ = qro_text::NodeUtils::GetIndexInParent(row);
    // With four children there are three cells, and the last column is 2.
    lastColumn_ = row.GetChildCount() - 2;  // the last child is the row break

    if (const auto* exception = Find(formats_.GetTableFormats(), row.GetExceptionIndex())) {
        tableResolver.PushFormat(exception);
        if (exception->HasLook())
            SetLook(exception->GetLook());
    }
    tableResolver.PushGroup();

    const qro_write::RowFormat* format = Find(formats_.GetRowFormats(), row.GetFormatIndex());
    // Conditions in the row's format replace what the place suggests and aren't merged with it.
    // The look has to be set by now, because FindRowRegions asks it.
    rowRegions_ =
        format && format->HasCnfStyle() ? ToRegions(format->GetCnfStyle()) : FindRowRegions();
    AppendConditionalRowFormats();
    rowResolver.PushFormat(format);
    rowResolver.PushGroup();
}

// Brings back the table's look, too, or the exception of one row would govern the next.
void TableResolveContext::PopRow() {
    tableResolver.PopGroup();
    rowResolver.PopGroup();
    SetLook(tableLook_);
    rowRegions_ = 0;
}

// A row takes its bands from its conditions, wherever it stands.
void TableResolveContext::AppendConditionalRowFormats() {
    if (!hasRegions_ || !rowRegions_)
        return;
    // With size 1 and index 0 the place names the odd band, and Bands::Find then leaves the choice
    // to the conditions: a row with just the even bit gets the even band, one with both bits the
    // odd one.
    constexpr Bands FROM_CONDITIONS{1, false};
    // The column may still be that of an earlier cell. ROWS cuts off the columns and corners that
    // hang on it.
    Regions regions = GetEdgeRegions() & rowRegions_ & ROWS;
    if (!look_.HasFlag(TableLook::NO_VERTICAL_BANDING))
        regions |= FROM_CONDITIONS.Find(rowRegions_, TableStyleOverride::ODD_VERTICAL_BAND, 0);
    if (!look_.HasFlag(TableLook::NO_HORIZONTAL_BANDING))
        regions |= FROM_CONDITIONS.Find(rowRegions_, TableStyleOverride::ODD_HORIZONTAL_BAND, 0);
    // Here the columns' bands lie below those of the rows.
    for (const Region region :
         {TableStyleOverride::ODD_VERTICAL_BAND, TableStyleOverride::EVEN_VERTICAL_BAND,
          TableStyleOverride::ODD_HORIZONTAL_BAND, TableStyleOverride::EVEN_HORIZONTAL_BAND,
          TableStyleOverride::FIRST_ROW, TableStyleOverride::LAST_ROW}) {
        // Later pushes lie on top, so the first or last row beats the bands.
        if ((regions >> region & 1) && regions_[region].row)
            rowResolver.PushFormat(regions_[region].row);
    }
}

// The conditional formats go in before the cell's own, which therefore wins. The group is pushed
// even if both are missing, for PopCell to remove.
void TableResolveContext::ApplyCellNode(const qro_write::CellNode& cell) {
    column_ = qro_text::NodeUtils::GetIndexInParent(cell);
    const CellFormat* format = Find(formats_.GetCellFormats(), cell.GetFormatIndex());
    cellRegions_ =
        format && format->HasCnfStyle() ? ToRegions(format->GetCnfStyle()) : FindCellRegions();
    AppendConditionalCellFormats();
    cellResolver.PushFormat(format);
    cellResolver.PushGroup();
}

void TableResolveContext::PopCell() {
    cellResolver.PopGroup();
    cellRegions_ = 0;
}

// A cell that claims the first row in its conditions doesn't get its format unless the row has
// that region as well. Columns and corners are asked of the cell alone. GetRegions then drops what
// the look hides or the place rules out.
void TableResolveContext::AppendConditionalCellFormats() {
    // The row alone says whether it is the first or the last one. Bands count from both.
    const Regions regions = GetRegions((cellRegions_ & ~ROWS) |
                                       (rowRegions_ & (ROWS | VERTICAL_BANDS | HORIZONTAL_BANDS)));
    if (!regions)
        return;
    for (const Region region : REGION_ORDER) {
        if (!(regions >> region & 1))
            continue;
        if (const CellFormat* format = GetCellFormat(region))
            cellResolver.PushFormat(format);
    }
}

// Conditions of the paragraph stand in for those of the cell and row and don't add to them. They
// pass the same checks of place and look.
TableResolveContext::Regions TableResolveContext::GetParagraphRegions(
    const qro_text::ParagraphFormat* format) const {
    return GetRegions(format && format->HasCnfStyle() ? ToRegions(format->GetCnfStyle())
                                                      : cellRegions_ | rowRegions_);
}

TableResolveContext::Regions TableResolveContext::GetRegions(Regions wanted) const {
    if (!hasRegions_ || !wanted)
        return 0;
    // An edge or a corner needs the conditions, the place and the look to agree.
    Regions regions = GetEdgeRegions() & wanted;
    if (!look_.HasFlag(TableLook::NO_HORIZONTAL_BANDING))
        regions |= rowBands_.Find(wanted, TableStyleOverride::ODD_HORIZONTAL_BAND, row_);
    if (!look_.HasFlag(TableLook::NO_VERTICAL_BANDING))
        regions |= columnBands_.Find(wanted, TableStyleOverride::ODD_VERTICAL_BAND, column_);
    return regions;
}

// The only row of a table is first and last at once; the first row wins if the look shows it. An
// edge that the look doesn't show leaves the row to the bands. The flags against banding aren't
// asked here, since the users of the result check them.
TableResolveContext::Regions TableResolveContext::FindRowRegions() const {
    if (!hasRegions_)
        return 0;
    const unsigned edges = GetTableEdges() & look_.GetFlags();
    if (edges & TOP)
        return 1u << TableStyleOverride::FIRST_ROW;
    if (edges & BOTTOM)
        return 1u << TableStyleOverride::LAST_ROW;
    return rowBands_.Find(TableStyleOverride::ODD_HORIZONTAL_BAND, row_);
}

// An edge column or a corner shuts out the column's band. At row 0 and column 0, with first row
// and first column shown, the cell gets the first column and the top left corner besides the
// regions of its row.
TableResolveContext::Regions TableResolveContext::FindCellRegions() const {
    if (!hasRegions_)
        return 0;
    const Regions edges = GetEdgeRegions() & ~ROWS;
    return rowRegions_ |
           (edges ? edges : columnBands_.Find(TableStyleOverride::ODD_VERTICAL_BAND, column_));
}

// Tells the place alone, whatever the look shows. The cell of a table with one row and one column
// has all four bits, 15.
unsigned TableResolveContext::GetTableEdges() const {
    return (row_ == 0 ? TOP : 0) | (row_ == lastRow_ ? BOTTOM : 0) | (column_ == 0 ? LEFT : 0) |
           (column_ == lastColumn_ ? RIGHT : 0);
}

TableResolveContext::Regions TableResolveContext::GetEdgeRegions() const {
    static constexpr struct {
        Region region;
        unsigned edges;
    } REGIONS[] = {
        {TableStyleOverride::FIRST_ROW, TOP},
        {TableStyleOverride::LAST_ROW, BOTTOM},
        {TableStyleOverride::FIRST_COLUMN, LEFT},
        {TableStyleOverride::LAST_COLUMN, RIGHT},
        {TableStyleOverride::TOP_RIGHT_CELL, TOP | RIGHT},
        {TableStyleOverride::TOP_LEFT_CELL, TOP | LEFT},
        {TableStyleOverride::BOTTOM_RIGHT_CELL, BOTTOM | RIGHT},
        {TableStyleOverride::BOTTOM_LEFT_CELL, BOTTOM | LEFT},
    };
    // The look has its flags for the edges in the same order.
    static_assert(TOP == 1 << TableLook::FIRST_ROW && BOTTOM == 1 << TableLook::LAST_ROW &&
                  LEFT == 1 << TableLook::FIRST_COLUMN && RIGHT == 1 << TableLook::LAST_COLUMN);
    const unsigned shownEdges = GetTableEdges() & look_.GetFlags();
    Regions result = 0;
    for (const auto& [region, edges] : REGIONS) {
        // A corner needs both of its edges. At row 0 and column 0, a look with just the first row
        // leaves TOP, so FIRST_ROW is found but not the corner.
        if ((shownEdges & edges) == edges)
            result |= 1u << region;
    }
    return result;
}

TableResolveContext::Regions TableResolveContext::Bands::Find(Region odd, int index) const {
    // A skipped first row or column ends up at -1 and has no band. With size 2 and skipFirst,
    // indexes 1 and 2 are in the odd band, 3 and 4 in the even one: index 3 is at position 2, and
    // 2 / 2 is 1.
    const int position = index - skipFirst;
    // This also keeps a size of 0 out of the division.
    if (size <= 0 || position < 0)
        return 0;
    // Relies on the even band being numbered right after the odd one.
    return 1u << (position / size % 2 == 0 ? odd : odd + 1);
}

// In bands of one row the conditions say which band it is, in wider ones the place decides.
TableResolveContext::Regions TableResolveContext::Bands::Find(Regions wanted, Region odd,
                                                              int index) const {
    // The place is asked even for bands of one: where it finds none, as in a skipped first row,
    // the conditions can't bring one in.
    const Regions band = Find(odd, index);
    const Regions wantedBands = wanted & (1u << odd | 1u << (odd + 1));
    if (size != 1 || !band)
        return band & wantedBands;
    // If the conditions name both bands, the odd one is taken; if they name neither, the result is
    // empty.
    return wantedBands & 1u << odd ? 1u << odd : wantedBands;
}

// The index has to lie in a band and the size above 0. GetCellFormat asks only for sizes above 1
// and for bands that Find has given. With size 3 and skipFirst, index 1 gets first, 2 nothing and
// 3 last.
unsigned TableResolveContext::Bands::GetEdges(int index, EDGE first, EDGE last) const {
    const int position = (index - skipFirst) % size;
    return (position == 0 ? first : 0) | (position == size - 1 ? last : 0);
}

const CellFormat* TableResolveContext::GetCellFormat(Region region) {
    const CellFormat* format = regions_[region].cell;
    // Corners are single cells.
    if (!format || format->GetBorderIndex() < 0 || region >= TableStyleOverride::TOP_RIGHT_CELL)
        return format;

    // A band of several rows has a top and bottom of its own, so these bits come from the band and
    // the other two from the table; for columns it is the other way round. Bands of one keep the
    // table's edges.
    unsigned edges = GetTableEdges();
    if ((HORIZONTAL_BANDS >> region & 1) && rowBands_.size > 1)
        edges = (edges & (LEFT | RIGHT)) | rowBands_.GetEdges(row_, TOP, BOTTOM);
    if ((VERTICAL_BANDS >> region & 1) && columnBands_.size > 1)
        edges = (edges & (TOP | BOTTOM)) | columnBands_.GetEdges(column_, LEFT, RIGHT);

    // The entry stays right for the life of the context: the region's format and the band sizes
    // are fixed in the constructor, and a change of skipFirst shows in the edges.
    const CellFormat*& fitted = fittedCellFormats_[region][edges];
    if (!fitted)
        fitted = FitBorders(*format, region, edges);
    return fitted;
}

// Turns the inside lines of the region's border into sides of a single cell. The format has to
// have a border, which GetCellFormat has checked.
const CellFormat* TableResolveContext::FitBorders(const CellFormat& format, Region region,
                                                  unsigned edges) const {
    const Border& border = *formats_.GetBorders().Get(format.GetBorderIndex());
    const int horizontal = border.GetBorderIndex(BORDER_TYPE::INSIDE_HORIZONTAL);
    const int vertical = border.GetBorderIndex(BORDER_TYPE::INSIDE_VERTICAL);

    Border fitted = border;
    const auto fitColumns = [&](int line) {
        SetInnerSides(fitted, BORDER_TYPE::LEFT, BORDER_TYPE::RIGHT, edges & LEFT, edges & RIGHT,
                      line);
    };
    const auto fitRows = [&](int line) {
        SetInnerSides(fitted, BORDER_TYPE::TOP, BORDER_TYPE::BOTTOM, edges & TOP, edges & BOTTOM,
                      line);
    };
    switch (region) {
        case TableStyleOverride::FIRST_ROW:
        case TableStyleOverride::LAST_ROW:
            // The inside vertical line parts the cells of the row; top and bottom stay as they
            // are.
            fitColumns(vertical);
            break;
        case TableStyleOverride::FIRST_COLUMN:
        case TableStyleOverride::LAST_COLUMN:
            // The topmost cell loses its bottom line here, a middle one its top and bottom lines.
            fitRows(-1);
            break;
        case TableStyleOverride::ODD_VERTICAL_BAND:
        case TableStyleOverride::EVEN_VERTICAL_BAND:
            fitRows(-1);
            // Unlike with SetInnerSides, a column at neither edge keeps both sides. In a band of
            // two columns the first gives up its right line and the second its left one.
            if (edges & LEFT)
                fitted.SetBorderIndex(BORDER_TYPE::RIGHT, -1);
            if (edges & RIGHT)
                fitted.SetBorderIndex(BORDER_TYPE::LEFT, -1);
            break;
        default:
            // Only horizontal bands get here, as corners have returned early and the whole table
            // isn't in REGION_ORDER. A band of one row keeps its top and bottom lines but none
            // between its cells.
            if (rowBands_.size == 1) {
                fitColumns(-1);
                break;
            }
            fitColumns(vertical);
            // In a band of two rows the first keeps its top and gets the inside line below, the
            // second gets that line above and keeps its bottom.
            if (!(edges & TOP))
                fitted.SetBorderIndex(BORDER_TYPE::TOP, horizontal);
            if (!(edges & BOTTOM))
                fitted.SetBorderIndex(BORDER_TYPE::BOTTOM, horizontal);
            break;
    }
    // The region's own format serves then, and nothing is registered.
    if (fitted == border)
        return &format;

    // The region's format also serves places with other edges, so the change goes into a copy.
    // Registering may add to the document's pools although this method is const.
    CellFormat copy = format;
    copy.SetBorderIndex(formats_.GetBorders().Register(fitted));
    return formats_.GetCellFormats().Get(formats_.GetCellFormats().Register(copy));
}

}  // namespace qro_write_filter
