/*
 * Turns the control words of a table definition into changes of a RowState, with two tables that
 * lead from a word to its handler. ApplyTableWord looks into ROW_WORDS, whose handlers get the
 * row, and then into CELL_WORDS, whose handlers get row.cell, the cell in the making. That cell
 * gathers what is said until \cellx moves it into row.cells, so the words of a cell must stand
 * before its \cellx. Borders take two steps: one word selects a side and notes the owner in the
 * text state, and the words after it describe the line.
 */
#include "write/filter/rtf/story/TableWords.h"

#include <cstdlib>
#include <utility>

#include "base/Narrow.h"
#include "common/JCValue.h"
#include "text/formats/TextDirectionValue.h"
#include "write/filter/rtf/RTFContext.h"
#include "write/filter/rtf/formats/WordHandlers.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/TableLook.h"

namespace qro_write_filter {

namespace {

using qro_common::JCValue;
using qro_text::BORDER_TYPE;
using qro_text::TextDirectionValue;
using qro_write::AnchorValue;
using qro_write::CellFormat;
using qro_write::Margins;
using qro_write::RowFormat;
using qro_write::RowHeight;
using qro_write::Shade;
using qro_write::TableFormat;
using qro_write::TableLook;
using qro_write::TablePosition;
using qro_write::TableWidth;

using Row = WordHandlers<RowState>;
using Cell = WordHandlers<CellState>;

// The unit is a place in TYPES: 0 is no width, 1 automatic, 2 percent and 3 twips. With any other
// number the type stays as it was. Tables and cells share this.
void SetWidthUnit(TableWidth& width, int unit) {
    constexpr int TYPES[] = {TableWidth::NIL, TableWidth::AUTOMATIC, TableWidth::PERCENT,
                             TableWidth::TWIPS};
    if (unit >= 0 && unit < static_cast<int>(std::size(TYPES)))
        width.SetType(TYPES[unit]);
}

// Tables and rows.

template <auto SETTER, auto VALUE>
void SetTable(RowState& row, const ControlWord&, RTFContext&) {
    (row.table.*SETTER)(VALUE);
}

// For words that say all by being there: setter and value are fixed in the word table, and the
// number of the word isn't looked at. SetTable and SetCell do the same for their formats.
template <auto SETTER, auto VALUE>
void SetRow(RowState& row, const ControlWord&, RTFContext&) {
    (row.row.*SETTER)(VALUE);
}

template <TableLook::FLAG FLAG>
void AddLook(RowState& row, const ControlWord&, RTFContext&) {
    // The look is read, changed and written back, so the flags of several words add up:
    // \tbllkhdrrows and then \tbllklastrow leave both set. No word here takes a flag away.
    TableLook look = row.table.GetLook();
    look.SetFlag(FLAG, true);
    row.table.SetLook(look);
}

void SetIndent(RowState& row, const ControlWord& word, RTFContext&) {
    row.table.SetIndent(word.value);
}

// \trautofit1 gives the automatic layout and \trautofit0 the fixed one. Negative numbers count
// like 0.
void SetLayout(RowState& row, const ControlWord& word, RTFContext&) {
    row.table.SetLayout(word.value > 0 ? TableFormat::LAYOUT_AUTOMATIC : TableFormat::LAYOUT_FIXED);
}

// RTF gives half the space between two cells, so the one number is the margin on both sides.
// \trpaddl and \trpaddr write the same two margins, so whichever word comes last wins. Top and
// bottom aren't touched.
void SetGap(RowState& row, const ControlWord& word, RTFContext&) {
    row.margins.SetLeft(static_cast<float>(word.GetTwips()));
    row.margins.SetRight(static_cast<float>(word.GetTwips()));
}

// Serves rows and cells alike, as it only needs a state with a member called margins. Each word
// sets one side and leaves the other three.
template <auto SETTER, typename State>
void SetMargin(State& state, const ControlWord& word, RTFContext&) {
    (state.margins.*SETTER)(static_cast<float>(word.GetTwips()));
}

// Unit and number of a width come in two words that work on the same TableWidth. This one only
// touches the unit.
void SetTableWidthUnit(RowState& row, const ControlWord& word, RTFContext&) {
    SetWidthUnit(row.tableWidth, word.value);
}

void SetTableWidth(RowState& row, const ControlWord& word, RTFContext&) {
    // The number isn't converted by the unit here, which is the business of another word.
    row.tableWidth.SetValue(static_cast<float>(word.GetTwips()));
}

// RTF places cells by their right edges, so the first width can only be told together with this
// edge: from -108 to a \cellx of 2000 it is 2108.
void SetLeftEdge(RowState& row, const ControlWord& word, RTFContext&) {
    row.leftEdge = word.GetTwips();
}

void SetHeight(RowState& row, const ControlWord& word, RTFContext&) {
    // The sign of the number holds the rule: 300 is at least 300, -300 is exactly 300, and 0
    // leaves the height automatic.
    const int rule = word.value > 0   ? RowHeight::AT_LEAST
                     : word.value < 0 ? RowHeight::EXACT
                                      : RowHeight::AUTOMATIC;
    // The smallest int has no positive counterpart, and std::abs of it would be undefined. Raised
    // to -INT32_MAX first, it gives 2147483647.
    row.row.SetHeight({rule, std::abs(std::max(word.value, -INT32_MAX))});
}

// The words for all four sides lead here, but a row has one spacing, so the last of them wins.
void SetCellSpacing(RowState& row, const ControlWord& word, RTFContext&) {
    row.row.SetCellSpacing(qro_base::Narrow<uint16_t>(word.value));
}

template <auto SETTER, auto VALUE>
void SetPosition(RowState& row, const ControlWord&, RTFContext&) {
    // The position comes into being with the first word that needs it, so a table without such
    // words has none at all. The test matters as well: a second emplace would wipe out what
    // earlier words have set.
    if (!row.position)
        row.position.emplace();
    ((*row.position).*SETTER)(VALUE);
}

// OFFSET is added to the twips before they are set. With the 1 that \tposx has, 719 becomes 720;
// words that don't name an offset get their length unchanged. The position is made on demand, as
// in SetPosition.
template <auto SETTER, int OFFSET = 0>
void SetPositionLength(RowState& row, const ControlWord& word, RTFContext&) {
    if (!row.position)
        row.position.emplace();
    ((*row.position).*SETTER)(static_cast<float>(word.GetTwips() + OFFSET));
}

template <BORDER_TYPE::Enum SIDE>
void SelectTableBorder(RowState& row, const ControlWord&, RTFContext& context) {
    // Only chooses the side. The words for the style, width and color of the line name no side
    // themselves and apply to the one selected last.
    row.borders.Select(SIDE);
    // Lets ApplyTableWord send the words that follow to row.borders. Without it they would go to
    // the earlier owner, such as a cell.
    context.GetState().borderOwner = TextState::TABLE;
}

// \cellx ends a definition: it adds the right edge and files the cell, so whatever is said after
// it belongs to the next cell.
void EndCellDefinition(RowState& row, const ControlWord& word, RTFContext&) {
    constexpr size_t MAXIMUM_COUNT = 1000;
    row.cell.rightEdge = word.value;
    // Bounds the memory that a file can claim with endless definitions. The 1001st cell and those
    // after it are dropped, while the row keeps its first 1000.
    if (row.cells.size() < MAXIMUM_COUNT)
        row.cells.push_back(std::move(row.cell));
    // A moved cell is left in an unspecified state, and one that was dropped is still full.
    // Starting afresh in both cases keeps borders, shading and merging from leaking into the next
    // cell.
    row.cell = {};
}

// A new word about the table or row needs just an entry here, with a handler that takes the
// RowState, the word and the context. \cellx is in this table although it is about a cell, because
// it has to reach row.cells, which a cell handler doesn't get. This table is searched first, so a
// word entered in both would go to the row.
constexpr WordTable<Row::Handler> ROW_WORDS({
    {RTFWord::TRQL, SetTable<&TableFormat::SetLogicalAlign, JCValue::LEFT>},
    {RTFWord::TRQC, SetTable<&TableFormat::SetLogicalAlign, JCValue::CENTER>},
    {RTFWord::TRQR, SetTable<&TableFormat::SetLogicalAlign, JCValue::RIGHT>},
    {RTFWord::RTLROW, SetTable<&TableFormat::SetLogicalBidi, true>},
    {RTFWord::TABSNOOVRLP, SetTable<&TableFormat::SetOverlap, false>},
    {RTFWord::TBLIND, SetIndent},
    {RTFWord::TRAUTOFIT, SetLayout},
    {RTFWord::TBLLKHDRROWS, AddLook<TableLook::FIRST_ROW>},
    {RTFWord::TBLLKLASTROW, AddLook<TableLook::LAST_ROW>},
    {RTFWord::TBLLKHDRCOLS, AddLook<TableLook::FIRST_COLUMN>},
    {RTFWord::TBLLKLASTCOL, AddLook<TableLook::LAST_COLUMN>},
    {RTFWord::TBLLKNOCOLBAND, AddLook<TableLook::NO_VERTICAL_BANDING>},
    {RTFWord::TBLLKNOROWBAND, AddLook<TableLook::NO_HORIZONTAL_BANDING>},
    {RTFWord::TS, Row::SetNumber<&RowState::style>},
    {RTFWord::LASTROW, Row::Set<&RowState::isLast, true>},

    {RTFWord::TRGAPH, SetGap},
    {RTFWord::TRPADDL, SetMargin<&Margins::SetLeft, RowState>},
    {RTFWord::TRPADDT, SetMargin<&Margins::SetTop, RowState>},
    {RTFWord::TRPADDR, SetMargin<&Margins::SetRight, RowState>},
    {RTFWord::TRPADDB, SetMargin<&Margins::SetBottom, RowState>},
    {RTFWord::TRFTSWIDTH, SetTableWidthUnit},
    {RTFWord::TRWWIDTH, SetTableWidth},

    {RTFWord::TRHDR, SetRow<&RowFormat::SetHeader, true>},
    {RTFWord::TRKEEP, SetRow<&RowFormat::SetSplit, false>},
    {RTFWord::TRLEFT, SetLeftEdge},
    {RTFWord::TRRH, SetHeight},
    {RTFWord::TRSPDL, SetCellSpacing},
    {RTFWord::TRSPDT, SetCellSpacing},
    {RTFWord::TRSPDR, SetCellSpacing},
    {RTFWord::TRSPDB, SetCellSpacing},

    {RTFWord::TPOSX, SetPositionLength<&TablePosition::SetX, 1>},
    {RTFWord::TPOSNEGX, SetPositionLength<&TablePosition::SetX>},
    {RTFWord::TPOSY, SetPositionLength<&TablePosition::SetY, 1>},
    {RTFWord::TPOSNEGY, SetPositionLength<&TablePosition::SetY, 1>},
    {RTFWord::TDFRMTXTLEFT, SetPositionLength<&TablePosition::SetLeftFromText>},
    {RTFWord::TDFRMTXTTOP, SetPositionLength<&TablePosition::SetTopFromText>},
    {RTFWord::TDFRMTXTRIGHT, SetPositionLength<&TablePosition::SetRightFromText>},
    {RTFWord::TDFRMTXTBOTTOM, SetPositionLength<&TablePosition::SetBottomFromText>},
    {RTFWord::TPOSXL, SetPosition<&TablePosition::SetXAlignment, AnchorValue::X_LEFT>},
    {RTFWord::TPOSXC, SetPosition<&TablePosition::SetXAlignment, AnchorValue::X_CENTER>},
    {RTFWord::TPOSXR, SetPosition<&TablePosition::SetXAlignment, AnchorValue::X_RIGHT>},
    {RTFWord::TPOSXI, SetPosition<&TablePosition::SetXAlignment, AnchorValue::X_INSIDE>},
    {RTFWord::TPOSXO, SetPosition<&TablePosition::SetXAlignment, AnchorValue::X_OUTSIDE>},
    {RTFWord::TPOSYIL, SetPosition<&TablePosition::SetYAlignment, AnchorValue::Y_INLINE>},
    {RTFWord::TPOSYT, SetPosition<&TablePosition::SetYAlignment, AnchorValue::Y_TOP>},
    {RTFWord::TPOSYC, SetPosition<&TablePosition::SetYAlignment, AnchorValue::Y_CENTER>},
    {RTFWord::TPOSYB, SetPosition<&TablePosition::SetYAlignment, AnchorValue::Y_BOTTOM>},
    {RTFWord::TPOSYIN, SetPosition<&TablePosition::SetYAlignment, AnchorValue::Y_INSIDE>},
    {RTFWord::TPOSYOUT, SetPosition<&TablePosition::SetYAlignment, AnchorValue::Y_OUTSIDE>},
    {RTFWord::TPVPARA, SetPosition<&TablePosition::SetVerticalAnchor, AnchorValue::PARAGRAPH>},
    {RTFWord::TPVMRG, SetPosition<&TablePosition::SetVerticalAnchor, AnchorValue::MARGIN>},
    {RTFWord::TPVPG, SetPosition<&TablePosition::SetVerticalAnchor, AnchorValue::PAGE>},
    {RTFWord::TPHCOL, SetPosition<&TablePosition::SetHorizontalAnchor, AnchorValue::COLUMN>},
    {RTFWord::TPHMRG, SetPosition<&TablePosition::SetHorizontalAnchor, AnchorValue::MARGIN>},
    {RTFWord::TPHPG, SetPosition<&TablePosition::SetHorizontalAnchor, AnchorValue::PAGE>},

    {RTFWord::TRBRDRL, SelectTableBorder<BORDER_TYPE::LEFT>},
    {RTFWord::TRBRDRT, SelectTableBorder<BORDER_TYPE::TOP>},
    {RTFWord::TRBRDRR, SelectTableBorder<BORDER_TYPE::RIGHT>},
    {RTFWord::TRBRDRB, SelectTableBorder<BORDER_TYPE::BOTTOM>},
    {RTFWord::TRBRDRH, SelectTableBorder<BORDER_TYPE::INSIDE_HORIZONTAL>},
    {RTFWord::TRBRDRV, SelectTableBorder<BORDER_TYPE::INSIDE_VERTICAL>},

    {RTFWord::CELLX, EndCellDefinition},
});

// Cells.

template <auto SETTER, auto VALUE>
void SetCell(CellState& cell, const ControlWord&, RTFContext&) {
    (cell.format.*SETTER)(VALUE);
}

// Counts the units like the table does: \clftsWidth2 makes the width a percentage.
void SetCellWidthUnit(CellState& cell, const ControlWord& word, RTFContext&) {
    SetWidthUnit(cell.width, word.value);
}

// Kept apart from the right edge that \cellx gives, so a cell can carry both statements about its
// size.
void SetCellWidth(CellState& cell, const ControlWord& word, RTFContext&) {
    cell.width.SetValue(static_cast<float>(word.GetTwips()));
}

template <BORDER_TYPE::Enum SIDE>
void SelectCellBorder(CellState& cell, const ControlWord&, RTFContext& context) {
    // The side is selected in the cell in the making. As \cellx starts a fresh one, the selection
    // doesn't outlast the cell.
    cell.borders.Select(SIDE);
    // From here on the words about the line go to row.cell.borders, until another word changes the
    // owner.
    context.GetState().borderOwner = TextState::CELL;
}

// The handlers only see the cell in the making. The raw words do the same as their plain forms,
// and the \tsbrdr words the same as the \clbrdr words for the four sides, so where both are given
// the last one wins. Mind the diagonals: the words with "fdiag" lead to the REVERSE patterns and
// those with "bdiag" to the plain ones, in the dark, thin and raw groups alike. \clmrg sets a flag
// of the state, whereas vertical merging goes into the format.
constexpr WordTable<Cell::Handler> CELL_WORDS({
    {RTFWord::CLVERTALT, SetCell<&CellFormat::SetAlign, CellFormat::ALIGN_TOP>},
    {RTFWord::CLVERTALC, SetCell<&CellFormat::SetAlign, CellFormat::ALIGN_CENTER>},
    {RTFWord::CLVERTALB, SetCell<&CellFormat::SetAlign, CellFormat::ALIGN_BOTTOM>},
    {RTFWord::CLMRG, Cell::Set<&CellState::isMerged, true>},
    {RTFWord::CLVMGF, SetCell<&CellFormat::SetVMerge, CellFormat::MERGE_RESTART>},
    {RTFWord::CLVMRG, SetCell<&CellFormat::SetVMerge, CellFormat::MERGE_CONTINUE>},
    {RTFWord::CLTXLRTB, SetCell<&CellFormat::SetTextFlow, TextDirectionValue::LR_TB>},
    {RTFWord::CLTXTBRL, SetCell<&CellFormat::SetTextFlow, TextDirectionValue::TB_RL>},
    {RTFWord::CLTXBTLR, SetCell<&CellFormat::SetTextFlow, TextDirectionValue::BT_LR>},
    {RTFWord::CLTXLRTBV, SetCell<&CellFormat::SetTextFlow, TextDirectionValue::LR_TB_V>},
    {RTFWord::CLTXTBRLV, SetCell<&CellFormat::SetTextFlow, TextDirectionValue::TB_RL_V>},
    {RTFWord::CLNOWRAP, SetCell<&CellFormat::SetNoWrap, true>},
    {RTFWord::CLFTSWIDTH, SetCellWidthUnit},
    {RTFWord::CLWWIDTH, SetCellWidth},
    // All programs write the one for the other.
    {RTFWord::CLPADL, SetMargin<&Margins::SetTop, CellState>},
    {RTFWord::CLPADT, SetMargin<&Margins::SetLeft, CellState>},
    {RTFWord::CLPADR, SetMargin<&Margins::SetRight, CellState>},
    {RTFWord::CLPADB, SetMargin<&Margins::SetBottom, CellState>},

    {RTFWord::CLCBPAT, Cell::SetFill},
    {RTFWord::CLCBPATRAW, Cell::SetFill},
    {RTFWord::CLCFPAT, Cell::SetPatternColor},
    {RTFWord::CLCFPATRAW, Cell::SetPatternColor},
    {RTFWord::CLSHDNG, Cell::SetPercentPattern},
    {RTFWord::CLSHDNGRAW, Cell::SetPercentPattern},
    {RTFWord::CLSHDRAWNIL, Cell::SetPattern<Shade::CLEAR>},
    {RTFWord::CLBGDKHOR, Cell::SetPattern<Shade::HORIZONTAL_STRIPE>},
    {RTFWord::CLBGDKVERT, Cell::SetPattern<Shade::VERTICAL_STRIPE>},
    {RTFWord::CLBGDKFDIAG, Cell::SetPattern<Shade::REVERSE_DIAGONAL_STRIPE>},
    {RTFWord::CLBGDKBDIAG, Cell::SetPattern<Shade::DIAGONAL_STRIPE>},
    {RTFWord::CLBGDKCROSS, Cell::SetPattern<Shade::HORIZONTAL_CROSS>},
    {RTFWord::CLBGDKDCROSS, Cell::SetPattern<Shade::DIAGONAL_CROSS>},
    {RTFWord::CLBGHORIZ, Cell::SetPattern<Shade::THIN_HORIZONTAL_STRIPE>},
    {RTFWord::CLBGVERT, Cell::SetPattern<Shade::THIN_VERTICAL_STRIPE>},
    {RTFWord::CLBGFDIAG, Cell::SetPattern<Shade::THIN_REVERSE_DIAGONAL_STRIPE>},
    {RTFWord::CLBGBDIAG, Cell::SetPattern<Shade::THIN_DIAGONAL_STRIPE>},
    {RTFWord::CLBGCROSS, Cell::SetPattern<Shade::THIN_HORIZONTAL_CROSS>},
    {RTFWord::CLBGDCROSS, Cell::SetPattern<Shade::THIN_DIAGONAL_CROSS>},
    {RTFWord::RAWCLBGDKHOR, Cell::SetPattern<Shade::HORIZONTAL_STRIPE>},
    {RTFWord::RAWCLBGDKVERT, Cell::SetPattern<Shade::VERTICAL_STRIPE>},
    {RTFWord::RAWCLBGDKFDIAG, Cell::SetPattern<Shade::REVERSE_DIAGONAL_STRIPE>},
    {RTFWord::RAWCLBGDKBDIAG, Cell::SetPattern<Shade::DIAGONAL_STRIPE>},
    {RTFWord::RAWCLBGDKCROSS, Cell::SetPattern<Shade::HORIZONTAL_CROSS>},
    {RTFWord::RAWCLBGDKDCROSS, Cell::SetPattern<Shade::DIAGONAL_CROSS>},
    {RTFWord::RAWCLBGHORIZ, Cell::SetPattern<Shade::THIN_HORIZONTAL_STRIPE>},
    {RTFWord::RAWCLBGVERT, Cell::SetPattern<Shade::THIN_VERTICAL_STRIPE>},
    {RTFWord::RAWCLBGFDIAG, Cell::SetPattern<Shade::THIN_REVERSE_DIAGONAL_STRIPE>},
    {RTFWord::RAWCLBGBDIAG, Cell::SetPattern<Shade::THIN_DIAGONAL_STRIPE>},
    {RTFWord::RAWCLBGCROSS, Cell::SetPattern<Shade::THIN_HORIZONTAL_CROSS>},
    {RTFWord::RAWCLBGDCROSS, Cell::SetPattern<Shade::THIN_DIAGONAL_CROSS>},

    {RTFWord::CLBRDRL, SelectCellBorder<BORDER_TYPE::LEFT>},
    {RTFWord::CLBRDRT, SelectCellBorder<BORDER_TYPE::TOP>},
    {RTFWord::CLBRDRR, SelectCellBorder<BORDER_TYPE::RIGHT>},
    {RTFWord::CLBRDRB, SelectCellBorder<BORDER_TYPE::BOTTOM>},
    {RTFWord::CLDGLU, SelectCellBorder<BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT>},
    {RTFWord::CLDGLL, SelectCellBorder<BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT>},
    {RTFWord::TSBRDRL, SelectCellBorder<BORDER_TYPE::LEFT>},
    {RTFWord::TSBRDRT, SelectCellBorder<BORDER_TYPE::TOP>},
    {RTFWord::TSBRDRR, SelectCellBorder<BORDER_TYPE::RIGHT>},
    {RTFWord::TSBRDRB, SelectCellBorder<BORDER_TYPE::BOTTOM>},
    {RTFWord::TSBRDRH, SelectCellBorder<BORDER_TYPE::INSIDE_HORIZONTAL>},
    {RTFWord::TSBRDRV, SelectCellBorder<BORDER_TYPE::INSIDE_VERTICAL>},
    {RTFWord::TSBRDRDGL, SelectCellBorder<BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT>},
    {RTFWord::TSBRDRDGR, SelectCellBorder<BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT>},
});

}  // namespace

// The two tables go first, as their words mean the same wherever they stand. What a border word is
// about depends on the words before it, so it is tried last.
bool ApplyTableWord(const ControlWord& word, RowState& row, RTFContext& context) {
    if (const auto handler = ROW_WORDS.Find(word.word)) {
        handler(row, word, context);
        return true;
    }
    if (const auto handler = CELL_WORDS.Find(word.word)) {
        // Cells that are already in row.cells are out of reach from here, so a word can't change
        // them any more.
        handler(row.cell, word, context);
        return true;
    }
    // The words that describe a line name no owner, so the last selection decides. Take
    // \trbrdrt\brdrs: the first word selects the top and makes the table the owner; the second is
    // in neither table and ends up in row.borders. With any other owner the word is left to the
    // caller.
    const auto owner = context.GetState().borderOwner;
    if ((owner != TextState::TABLE && owner != TextState::CELL) || !BorderSet::Describes(word.word))
        return false;
    (owner == TextState::TABLE ? row.borders : row.cell.borders).Apply(word, context.GetColors());
    return true;
}

}  // namespace qro_write_filter
