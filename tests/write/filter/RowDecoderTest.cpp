/*
 * Builds lists of Word's binary table properties with PrlWriter, decodes them through Papx and
 * checks the RowProperties that come out. Records that work on ranges of cells are kept as ranges,
 * while definitions of cells, shades and borders are merged from several records. Shades, borders
 * and cell formats go into the document's FormatManager, and the results hold indices into it.
 * PropertyStorage carries what outlasts one list: the mapping of styles, the table styles that
 * paragraphs named, and the overrides for the regions of a table style.
 */
#include "write/filter/doc/read/RowDecoder.h"

#include <gtest/gtest.h>

#include "common/colors/ColorValue.h"
#include "text/formats/Border.h"
#include "text/formats/TextDirectionValue.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/read/Papx.h"
#include "write/filter/doc/read/PropertyStorage.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/CSSA.h"
#include "write/filter/doc/records/CellRangeOperand.h"
#include "write/filter/doc/records/TDefTableOperand.h"
#include "write/filter/doc/records/TLP.h"
#include "write/filter/doc/records/TableBrcOperand.h"
#include "write/filter/doc/records/TableStyleInfo.h"
#include "write/filter/doc/records/VertMergeOperand.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {
namespace {

using qro_common::Color;
using qro_common::ColorValue;
using qro_text::BORDER_TYPE;
using qro_write::AnchorValue;
using qro_write::CellFormat;
using qro_write::RowHeight;
using qro_write::TableLook;
using qro_write::TableStyleOverride;
using qro_write::TableWidth;

// The 8 counts eighths of a point, which makes the line one point or 20 twips wide.
constexpr Brc RED_LINE = {{0xFF, 0, 0, 0}, 8, 1, 0};
constexpr COLORREF BLUE = {0, 0, 0xFF, 0};

class RowDecoderTest : public testing::Test {
protected:
    // Empties the list afterwards so that the next step of a test starts afresh, while document_
    // and storage_ keep their state. The list must hold row properties, as value() throws without
    // them.
    RowProperties Decode() {
        const ParagraphProperties properties =
            Papx(document_, nullptr, storage_).Decode(list_.GetBytes(), Papx::PROPERTIES_ONLY);
        list_ = PrlWriter();
        return properties.row.value();
    }
    // Neighbouring cells share an edge, so there must be one more edge than cells.
    void DefineCells(std::vector<int16_t> edges, std::vector<TC80> cells) {
        list_.AddRecord(sprmTDefTable, TDefTableOperand{std::move(edges), std::move(cells)});
    }
    // Needs the index of a stored shade; the -1 of an unshaded cell must not be passed, because
    // the result is dereferenced.
    const qro_write::Shade& GetShade(int index) { return *formats_.GetShades().Get(index); }

    qro_write::Document document_;
    // Refers into document_ and therefore has to be declared after it.
    const qro_write::FormatManager& formats_ = document_.GetFormatManager();
    PropertyStorage storage_;
    PrlWriter list_;
};

TEST_F(RowDecoderTest, ReadsTablesAndRows) {
    list_.AddRecord(sprmTTableWidth, FtsWWidth{2, 2500});
    list_.AddRecord(sprmTWidthIndent, FtsWWidth{3, 70});
    // A width of zero before the row counts as none, which is why the default TableWidth is
    // expected below.
    list_.AddRecord(sprmTWidthBefore, FtsWWidth{3, 0});
    list_.AddRecord(sprmTCellSpacingDefault, CSSA{{0, 1}, CSSA::ALL_SIDES, CSSA::FTS_DXA, 20});
    list_.AddRecord(sprmTCellPaddingDefault, CSSA{{0, 1}, CSSA::LEFT, CSSA::FTS_DXA, 90});
    list_.AddRecord(sprmTCellPaddingDefault, CSSA{{0, 1}, CSSA::TOP, CSSA::FTS_DXA, 15});
    // The unit here is 2 instead of FTS_DXA, so the record is passed over although it names all
    // sides: left stays 90, top stays 15 and right stays unset.
    list_.AddRecord(sprmTCellPaddingDefault, CSSA{{0, 1}, CSSA::ALL_SIDES, 2, 50});
    list_.Add(sprmTTableHeader, 1);
    const RowProperties row = Decode();
    EXPECT_EQ(row.table.GetWidth(), TableWidth(TableWidth::PERCENT, 2500));
    EXPECT_EQ(row.table.GetIndent(), 70);
    EXPECT_EQ(row.table.GetCellSpacing(), 20);
    EXPECT_EQ(row.table.GetMargins().GetLeft(), 90);
    EXPECT_EQ(row.table.GetMargins().GetTop(), 15);
    EXPECT_FALSE(row.table.GetMargins().HasRight());
    EXPECT_EQ(row.row.GetWidthBefore(), TableWidth());
    EXPECT_TRUE(row.row.GetHeader());
    EXPECT_FALSE(row.position);

    struct Case {
        int height;
        RowHeight expected;
    };
    for (const Case& c :
         {Case{-400, {RowHeight::EXACT, 400}}, Case{400, {RowHeight::AT_LEAST, 400}},
          Case{0, {RowHeight::AUTOMATIC, 0}}}) {
        // The sign selects the rule: -400 means exactly 400, 400 means at least 400, and 0 leaves
        // the height automatic.
        list_.Add(sprmTDyaRowHeight, c.height);
        EXPECT_EQ(*Decode().row.GetHeight(), c.expected) << c.height;
    }
}

TEST_F(RowDecoderTest, RowsThatMustNotBreakDoNot) {
    // Both records say "must not split" while the model stores "may split", so the value is
    // inverted. It is set explicitly even for false, hence HasSplit() in both cases.
    for (const Sprm sprm : {sprmTFCantSplit90, sprmTFCantSplit}) {
        for (const bool cantSplit : {false, true}) {
            list_.Add(sprm, cantSplit);
            const RowProperties row = Decode();
            EXPECT_TRUE(row.row.HasSplit());
            EXPECT_EQ(row.row.GetSplit(), !cantSplit);
        }
    }
}

TEST_F(RowDecoderTest, ReadsPositions) {
    // The upper four bits are two fields of two bits. Both hold 1 here, which means the page for
    // the vertical anchor and the margin for the horizontal one.
    list_.Add(sprmTPc, 0x50);
    // Some values are codes and not distances: -4 asks for a centred table.
    list_.Add(sprmTDxaAbs, -4);
    // Real distances are stored one too high, so 721 stands for 720.
    list_.Add(sprmTDyaAbs, 721);
    list_.Add(sprmTDxaFromTextRight, 180);
    const qro_write::TablePosition position = Decode().position.value();
    EXPECT_EQ(position.GetVerticalAnchor(), AnchorValue::PAGE);
    EXPECT_EQ(position.GetHorizontalAnchor(), AnchorValue::MARGIN);
    EXPECT_EQ(position.GetXAlignment(), AnchorValue::X_CENTER);
    EXPECT_EQ(position.GetYAlignment(), AnchorValue::Y_NONE);
    EXPECT_EQ(position.GetY(), 720);
    EXPECT_EQ(position.GetRightFromText(), 180);
}

TEST_F(RowDecoderTest, TheParagraphsNameTheStyleOfTheTable) {
    // Maps the style numbers of the file to those of the document: 11 becomes 4 and 12 becomes 5.
    storage_.styles = {{11, 4}, {12, 5}};
    TableStyleInfo info;
    info.istd = 11;
    info.cnf = 0x0005;
    list_.AddRecord(sprmPTIstdInfo, info);
    list_.Add(sprmPItap, 2);
    const ParagraphProperties paragraph =
        Papx(document_, nullptr, storage_).Decode(list_.GetBytes(), Papx::PROPERTIES_ONLY);
    EXPECT_EQ(paragraph.format.GetCnfStyle().GetConditions(), 0x0005);
    // The list describes a paragraph inside the table and not the end of a row, so there is no
    // row; the style it names waits in storage_ for the row that follows.
    EXPECT_FALSE(paragraph.row);

    list_ = PrlWriter();
    // The same depth as that paragraph, so the row picks up its style 11, which maps to 4.
    list_.Add(sprmPItap, 2);
    list_.AddRecord(sprmTTlp, TLP{0, 0x04A0});
    RowProperties row = Decode();
    EXPECT_EQ(row.table.GetStyleIndex(), 4);
    // 0x04A0 is 0x0020 + 0x0080 + 0x0400: first row, first column and no vertical banding.
    EXPECT_EQ(row.table.GetLook(),
              TableLook(1 << TableLook::FIRST_ROW | 1 << TableLook::FIRST_COLUMN |
                        1 << TableLook::NO_VERTICAL_BANDING));
    // The next table begins without one.
    EXPECT_TRUE(storage_.tableStyles.empty());

    // A style is waiting here too, but the row's own sprmTIstd wins: 12 maps to 5, not the 4
    // stored here.
    storage_.tableStyles[1] = 4;
    list_.Add(sprmTIstd, 12);
    list_.AddRecord(sprmTTlp, TLP{0, 0});
    EXPECT_EQ(Decode().table.GetStyleIndex(), 5);
}

TEST_F(RowDecoderTest, DefinesCells) {
    TC80 cell;
    // In both merge fields 3 marks the cell that starts a merged area.
    TC80::VERT_MERGE.Set(cell.tcgrf, 3);
    TC80::HORZ_MERGE.Set(cell.tcgrf, 3);
    TC80::TEXT_FLOW.Set(cell.tcgrf, 1);
    cell.SetTableWidth({TableWidth::TWIPS, 900});
    cell.rgbrc[0] = {{8, 1, 6, 0}};
    // A line of all 0xFF bytes says "no line" outright. It is kept with the style NIL, unlike a
    // line that was not given, which is left out of the map as for the first cell.
    cell.rgbrc[1] = {{0xFF, 0xFF, 0xFF, 0xFF}};
    DefineCells({0, 100}, {{}});
    // These lists colour the second cell while the row has just one. The colours must outlast the
    // second definition below, where the top line turns blue although its own colour differs; the
    // left line stays NIL in spite of its colour.
    list_.AddList(sprmTBrcTopCv, std::vector<COLORREF>{{}, BLUE});
    list_.AddList(sprmTBrcLeftCv, std::vector<COLORREF>{{}, BLUE});
    // The whole row is defined again.
    DefineCells({-108, 500, 1400}, {{}, cell});
    const RowProperties row = Decode();
    ASSERT_EQ(row.cells.size(), 2u);
    EXPECT_EQ(row.cells[0].left, -108);
    EXPECT_TRUE(row.cells[0].lines.empty());

    const RowProperties::Cell& merged = row.cells[1];
    EXPECT_EQ(merged.left, 500);
    EXPECT_EQ(merged.right, 1400);
    EXPECT_EQ(merged.format.GetVMerge(), CellFormat::MERGE_RESTART);
    EXPECT_EQ(merged.format.GetHMerge(), CellFormat::MERGE_RESTART);
    EXPECT_EQ(merged.format.GetTextFlow(), qro_text::TextDirectionValue::TB_RL);
    EXPECT_EQ(merged.format.GetWidth(), TableWidth(TableWidth::TWIPS, 900));
    ASSERT_EQ(merged.lines.size(), 2u);
    EXPECT_EQ(merged.lines.at(BORDER_TYPE::TOP).GetColor(), Color(ColorValue::Rgb(0, 0, 0xFF)));
    EXPECT_EQ(merged.lines.at(BORDER_TYPE::TOP).GetWidth(), 20);
    EXPECT_EQ(merged.lines.at(BORDER_TYPE::LEFT).GetStyle(), qro_text::BORDER_STYLE::NIL);
}

TEST_F(RowDecoderTest, InsertsAndDeletesCells) {
    DefineCells({-108, 500, 900, 1400}, {{}, {}, {}});
    list_.AddRecord(sprmTDelete, ItcFirstLim{2, 1});
    list_.AddRecord(sprmTInsert, uint8_t{1}, uint8_t{2}, uint16_t{500});
    const RowProperties row = Decode();
    ASSERT_EQ(row.cells.size(), 4u);
    EXPECT_EQ(row.cells[1].left, 900);
    EXPECT_EQ(row.cells[2].left, -108);
    EXPECT_EQ(row.cells[3].right, 892);

    // Fifty records ask for 255 cells each, 12750 together, at a position past the end. The two
    // deletions could remove 340 at most, so a result of 59 shows that the decoder limits the
    // number of cells.
    for (int i = 0; i < 50; i++)
        list_.AddRecord(sprmTInsert, uint8_t{255}, uint8_t{255}, uint16_t{65535});
    list_.AddRecord(sprmTDelete, ItcFirstLim{60, 200});
    list_.AddRecord(sprmTDelete, ItcFirstLim{0, 200});
    EXPECT_EQ(Decode().cells.size(), 59u);
}

TEST_F(RowDecoderTest, KeepsEveryPropertyOfCellRanges) {
    const Shd red = {{}, {0xFF, 0, 0, 0}, 0};
    // No cells are defined in this list, so the ranges have to be kept as they are and not applied
    // at once. A range excludes its end: {0, 2} covers the cells 0 and 1.
    list_.AddRecord(sprmTSetShd, TableShadeOperand{{0, 2}, red});
    list_.AddRecord(sprmTSetShd, TableShadeOperand{{3, 4}, Shd()});
    list_.AddRecord(sprmTVertAlign, CellRangeVertAlign{{0, 1}, CellFormat::ALIGN_CENTER});
    list_.AddRecord(sprmTVertAlign, CellRangeVertAlign{{1, 2}, CellFormat::ALIGN_BOTTOM});
    // Names a single cell, which becomes the range {4, 5}; the 1 continues a merge from the cell
    // above.
    list_.AddRecord(sprmTVertMerge, VertMergeOperand{4, 1});
    // Undoes a horizontal merge and is kept as a merge with the value false.
    list_.AddRecord(sprmTSplit, ItcFirstLim{0, 2});
    list_.AddRecord(sprmTSetBrc, TableBrcOperand{{0, 5}, TableBrcOperand::TOP, RED_LINE});
    list_.AddRecord(sprmTSetBrc80,
                    TableBrc80Operand{{1, 5}, TableBrc80Operand::TOP, {{8, 1, 6, 0}}});
    list_.AddRecord(sprmTCellPadding, CSSA{{1, 2}, CSSA::TOP, CSSA::FTS_DXA, 50});
    // Passed over because of its unit, so one padding remains below.
    list_.AddRecord(sprmTCellPadding, CSSA{{1, 2}, CSSA::TOP, 2, 50});
    const RowProperties row = Decode();
    ASSERT_EQ(row.shadeIndices.size(), 2u);
    EXPECT_EQ(row.shadeIndices[0].cells, (CellRange{0, 2}));
    EXPECT_EQ(GetShade(row.shadeIndices[0].value).GetFill(), Color(ColorValue::Rgb(0xFF, 0, 0)));
    ASSERT_EQ(row.verticalAligns.size(), 2u);
    EXPECT_EQ(row.verticalAligns[0].value, CellFormat::ALIGN_CENTER);
    ASSERT_EQ(row.verticalMerges.size(), 1u);
    EXPECT_EQ(row.verticalMerges[0].cells, (CellRange{4, 5}));
    EXPECT_EQ(row.verticalMerges[0].value, CellFormat::MERGE_CONTINUE);
    ASSERT_EQ(row.merges.size(), 1u);
    EXPECT_FALSE(row.merges[0].value);
    // Those of Word 97 come first, so that the others hold.
    ASSERT_EQ(row.borders.size(), 2u);
    // The range starting at 1 identifies the record added second; the one added first starts at 0.
    EXPECT_EQ(row.borders[0].cells.first, 1);
    EXPECT_GE(row.borders[1].value.GetBorderIndex(BORDER_TYPE::TOP), 0);
    // A side the record does not name stays -1, so that applying the range can leave this side of
    // the cells alone.
    EXPECT_EQ(row.borders[1].value.GetBorderIndex(BORDER_TYPE::LEFT), -1);
    ASSERT_EQ(row.paddings.size(), 1u);
    EXPECT_EQ(row.paddings[0].value.width, 50);
}

TEST_F(RowDecoderTest, ShadesCellsFromSeveralLists) {
    // Nil colours together with the pattern 0xFFFF mean no shade, which is reported as -1.
    const Shd none = {Brc::NIL_COLOR, Brc::NIL_COLOR, 0xFFFF};
    const Shd red = {{}, {0xFF, 0, 0, 0}, 0};
    const Shd80 green = Shd80::FromShade(Shd{{}, {0, 0xFF, 0, 0}, 0}.GetShade(), nullptr);
    list_.AddList(sprmTDefTableShd80, std::vector<Shd80>{green, green, green, {Shd80::NIL}});
    list_.AddList(sprmTDefTableShd, std::vector<Shd>{red, none});
    list_.AddList(sprmTDefTableShdRaw, std::vector<Shd>{none, red});
    RowProperties row = Decode();
    const int redIndex = row.shades.at(0);
    const int greenIndex = row.shades.at(2);
    EXPECT_EQ(GetShade(redIndex).GetFill(), Color(ColorValue::Rgb(0xFF, 0, 0)));
    EXPECT_EQ(GetShade(greenIndex).GetFill(), Color(ColorValue::Rgb(0, 0xFF, 0)));
    // The newer list overrides the older one cell by cell. Cell 0 turns red, cell 1 loses its
    // green to an explicit "none", cell 2 lies beyond the newer list and stays green, and cell 3
    // was nil from the start. The raw list is kept apart and changes none of these.
    EXPECT_EQ(row.shades, (std::vector<int>{redIndex, -1, greenIndex, -1}));
    EXPECT_EQ(row.rawShades, (std::vector<int>{-1, redIndex}));

    list_.AddList(sprmTDefTableShd2nd, std::vector<Shd>{red});
    row = Decode();
    // The second list starts at cell 22, so one entry makes 23 shades, and the cells before it are
    // filled with -1.
    ASSERT_EQ(row.shades.size(), 23u);
    EXPECT_EQ(row.shades[21], -1);
    EXPECT_EQ(row.shades[22], redIndex);
}

TEST_F(RowDecoderTest, TableBordersOfLaterVersionsHold) {
    const std::vector<Brc> lines(6, RED_LINE);
    const std::array<Brc80, 6> lines80 = {};
    list_.AddList(sprmTTableBorders, lines);
    // Comes after the newer record and must still not replace its lines.
    list_.AddRecord(sprmTTableBorders80, lines80);
    const RowProperties row = Decode();
    ASSERT_EQ(row.tableLines.size(), 6u);
    EXPECT_EQ(row.tableLines.at(BORDER_TYPE::INSIDE_VERTICAL), RED_LINE.GetBorderLine());
    // The lines are handed over in tableLines, and the table format itself gets no border.
    EXPECT_FALSE(row.table.HasBorderIndex());

    // Five lines are one short of the six sides, so the whole record is ignored.
    list_.AddList(sprmTTableBorders, std::vector<Brc>(5, RED_LINE));
    EXPECT_TRUE(Decode().tableLines.empty());
}

TEST_F(RowDecoderTest, KeepsWhatAStyleSaysOfItsRegions) {
    PrlWriter region;
    region.AddRecord(sprmTCellShdStyle, Shd{{}, {0xFF, 0, 0, 0}, 0});
    region.AddRecord(sprmTCellBrcBottomStyle, RED_LINE);
    region.Add(sprmTCellVertAlignStyle, CellFormat::ALIGN_BOTTOM);
    // The condition 0x0002 selects the last row, and 0x0010 below selects the odd vertical bands.
    list_.AddConditional(sprmTCnf, 0x0002, region);
    PrlWriter paragraphs;
    paragraphs.Add(sprmPFKeep, 1);
    list_.AddConditional(sprmTCnf, 0x0010, paragraphs);
    // Conditional properties must not leak into the row being decoded; they go to the overrides in
    // storage_.
    EXPECT_EQ(Decode().cell, CellFormat());

    const TableStyleOverride& lastRow = storage_.tableStyleOverrides[TableStyleOverride::LAST_ROW];
    EXPECT_TRUE(lastRow.HasTableFormatIndex());
    // The region contains no row property, so no row format is created for it.
    EXPECT_FALSE(lastRow.HasRowFormatIndex());
    ASSERT_TRUE(lastRow.HasCellFormatIndex());
    // The indices have to be followed step by step: the override leads to the cell format, and
    // that one to its shade and border.
    const CellFormat& cell = *formats_.GetCellFormats().Get(lastRow.GetCellFormatIndex());
    EXPECT_EQ(cell.GetAlign(), CellFormat::ALIGN_BOTTOM);
    EXPECT_EQ(GetShade(cell.GetShadeIndex()).GetFill(), Color(ColorValue::Rgb(0xFF, 0, 0)));
    const qro_text::Border& border = *formats_.GetBorders().Get(cell.GetBorderIndex());
    EXPECT_GE(border.GetBorderIndex(BORDER_TYPE::BOTTOM), 0);
    EXPECT_EQ(border.GetBorderIndex(BORDER_TYPE::TOP), -1);

    const TableStyleOverride& band =
        storage_.tableStyleOverrides[TableStyleOverride::ODD_VERTICAL_BAND];
    // The table format is there although this region holds a paragraph property alone; a cell
    // format is not.
    EXPECT_TRUE(band.HasTableFormatIndex());
    EXPECT_FALSE(band.HasCellFormatIndex());
}

}  // namespace
}  // namespace qro_write_filter
