/*
 * Checks how stored codes and records of the binary document format turn into model values and
 * back: lookup tables, border lines, shading, table rows and cells, row heights and text layout.
 * Many expectations are literal bytes, so a mistake made alike in reading and writing still shows.
 * Read and Write pass records through a ByteReader or ByteWriter, and MakeLine builds the border
 * lines that results are compared with. Borders refer to their lines by index into a FormatManager
 * local to the test, so a line has to be registered there before Find can give its index.
 */
#include "write/filter/doc/DocValues.h"

#include <gtest/gtest.h>

#include "common/colors/ColorScheme.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80MayBeNil.h"
#include "write/filter/doc/records/CellRangeOperand.h"
#include "write/filter/doc/records/FarEastLayoutOperand.h"
#include "write/filter/doc/records/Shd.h"
#include "write/filter/doc/records/Shd80.h"
#include "write/filter/doc/records/TDefTableOperand.h"
#include "write/filter/doc/records/TableBrcOperand.h"
#include "write/filter/doc/records/WHeightAbs.h"
#include "write/model/fields/FieldType.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowHeight.h"

namespace qro_write_filter {
namespace {

using namespace doc_values;
using qro_base::ByteReader;
using qro_base::ByteWriter;
using qro_common::Color;
using qro_common::ColorScheme;
using qro_common::ColorValue;
using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;
using qro_write::FormatManager;
using qro_write::RowHeight;
using Bytes = std::vector<uint8_t>;

// RED has an entry in the indexed palette (6) and BRICK has none. Tests use the pair to choose
// between the short records, which store an index, and the long ones, which store the colour's
// parts.
constexpr ColorValue::Rgb RED(0xFF, 0, 0);
constexpr ColorValue::Rgb BRICK(0x12, 0x34, 0x56);

// Doesn't check that all bytes were consumed or that there were enough of them, which lets
// RowsKeepTheirCells pass truncated and empty input.
template <typename Record>
Record Read(const Bytes& bytes) {
    ByteReader in(bytes);
    Record record;
    record.Read(in);
    return record;
}

template <typename Record>
Bytes Write(const Record& record) {
    ByteWriter out;
    record.Write(out);
    return out.TakeBytes();
}

// Width and space are in twentieths of a point, as in the model. The records count width in
// eighths of a point and space in whole points, so a stored width of 4 is 10 here and a stored
// space of 24 is 480.
BorderLine MakeLine(BORDER_STYLE::Enum style, float width, const Color& color, int space = 0) {
    BorderLine line;
    line.SetStyle(style);
    line.SetWidth(width);
    line.SetSpace(static_cast<int16_t>(space));
    line.SetColor(color);
    return line;
}

// Whatever a reader makes of a code must be read back as the same after saving.
template <typename Table>
void ExpectSavedValuesRead(const char* name, const Table& table) {
    // Starts below zero because position tables have negative codes, such as -4 for the top. Codes
    // without a value are skipped. Values are compared rather than codes, so several codes may
    // share one value and be saved as the same code.
    for (int code = -32; code < 0x1000; code++) {
        const std::optional<int> value = table.FindValue(code);
        if (value)
            EXPECT_EQ(table.GetValue(table.GetCode(*value)), *value) << name << ' ' << code;
    }
}

TEST(DocValuesTest, ValuesSurviveSaving) {
// The macro passes the table's own name along as text, so that a failure tells which table and
// code broke.
#define EXPECT_SAVED_VALUES_READ(table) ExpectSavedValuesRead(#table, table)
    EXPECT_SAVED_VALUES_READ(PATTERNS);
    EXPECT_SAVED_VALUES_READ(DASH_STYLES);
    EXPECT_SAVED_VALUES_READ(COMPOUND_STYLES);
    EXPECT_SAVED_VALUES_READ(TOGGLES);
    EXPECT_SAVED_VALUES_READ(UNDERLINES);
    EXPECT_SAVED_VALUES_READ(TEXT_EFFECTS);
    EXPECT_SAVED_VALUES_READ(FONT_HINTS);
    EXPECT_SAVED_VALUES_READ(BREAK_CLEARS);
    EXPECT_SAVED_VALUES_READ(ALIGNMENTS);
    EXPECT_SAVED_VALUES_READ(PHYSICAL_ALIGNMENTS);
    EXPECT_SAVED_VALUES_READ(TAB_ALIGNMENTS);
    EXPECT_SAVED_VALUES_READ(TAB_LEADERS);
    EXPECT_SAVED_VALUES_READ(FRAME_WRAPS);
    EXPECT_SAVED_VALUES_READ(DROP_CAPS);
    EXPECT_SAVED_VALUES_READ(FRAME_TEXT_FLOWS);
    EXPECT_SAVED_VALUES_READ(HORIZONTAL_ANCHORS);
    EXPECT_SAVED_VALUES_READ(VERTICAL_ANCHORS);
    EXPECT_SAVED_VALUES_READ(X_ALIGNMENTS);
    EXPECT_SAVED_VALUES_READ(Y_ALIGNMENTS);
    EXPECT_SAVED_VALUES_READ(SHAPE_X_ALIGNMENTS);
    EXPECT_SAVED_VALUES_READ(SHAPE_Y_ALIGNMENTS);
    EXPECT_SAVED_VALUES_READ(SHAPE_X_ANCHORS);
    EXPECT_SAVED_VALUES_READ(SHAPE_Y_ANCHORS);
    EXPECT_SAVED_VALUES_READ(SPA_X_ANCHORS);
    EXPECT_SAVED_VALUES_READ(SPA_Y_ANCHORS);
    EXPECT_SAVED_VALUES_READ(WIDTH_TYPES);
    EXPECT_SAVED_VALUES_READ(VERTICAL_MERGES);
    EXPECT_SAVED_VALUES_READ(CELL_TEXT_FLOWS);
    EXPECT_SAVED_VALUES_READ(TABLE_REGIONS);
    EXPECT_SAVED_VALUES_READ(SECTION_BREAKS);
    EXPECT_SAVED_VALUES_READ(PAGE_ALIGNMENTS);
    EXPECT_SAVED_VALUES_READ(PAGE_TEXT_FLOWS);
    EXPECT_SAVED_VALUES_READ(PAGE_BORDER_OFFSETS);
    EXPECT_SAVED_VALUES_READ(FOOTNOTE_POSITIONS);
#undef EXPECT_SAVED_VALUES_READ

    // 0xFF is left out: it is the type byte of the all-0xFF records that read as NIL, and
    // GetBrcType gives 0 for NIL.
    for (int type = 0; type < 0xFF; type++) {
        const BORDER_STYLE::Enum style = GetBorderStyle(type);
        EXPECT_EQ(GetBorderStyle(GetBrcType(style)), style) << type;
    }
    // Here the code itself must come back, so two codes can't share a field type. 0 isn't tried,
    // as GetFlt returns it for types that have no code.
    for (int flt = 1; flt <= 0xFF; flt++) {
        if (const int type = GetFieldType(flt))
            EXPECT_EQ(GetFlt(type), flt);
    }
}

TEST(DocValuesTest, ReadsAndWritesTheCodesOfTheFormat) {
    EXPECT_EQ(GetIcoColor(0), Color());
    EXPECT_EQ(GetIcoColor(6), Color(RED));
    EXPECT_EQ(GetIcoColor(17), Color(ColorValue::Rgb()));
    // An automatic colour is found as index 0, while nullopt means that the palette lacks the
    // colour. Matching is exact: BRICK isn't replaced by a near colour.
    EXPECT_EQ(FindIco(Color(), nullptr), 0);
    EXPECT_EQ(FindIco(RED, nullptr), 6);
    EXPECT_EQ(FindIco(BRICK, nullptr), std::nullopt);

    EXPECT_EQ(GetBorderStyle(6), BORDER_STYLE::DOTTED);
    EXPECT_EQ(GetBorderStyle(27), BORDER_STYLE::INSET);
    EXPECT_EQ(GetBorderStyle(28), BORDER_STYLE::NONE);
    EXPECT_EQ(GetBorderStyle(227), BORDER_STYLE::ART_LAST);
    // A thick line is a single one with its width; it mustn't vanish.
    EXPECT_EQ(GetBrcType(BORDER_STYLE::THICK), 1);
    EXPECT_EQ(GetBrcType(BORDER_STYLE::NIL), 0);

    EXPECT_EQ(PATTERNS.GetValue(35), Shade::CLEAR);
    EXPECT_EQ(UNDERLINES.GetValue(5), -1);
    EXPECT_EQ(ALIGNMENTS.GetValue(7), JCValue::BOTH);
    // -1 stands for a value that has no code in this table.
    EXPECT_EQ(ALIGNMENTS.GetCode(JCValue::LIST_TAB), -1);
    EXPECT_EQ(WIDTH_TYPES.GetCode(TableWidth::NIL), 1);
    EXPECT_EQ(HORIZONTAL_ANCHORS.GetCode(AnchorValue::CHARACTER), 3);
    EXPECT_EQ(GetFlt(qro_write::FieldType::HYPERLINK), 88);
    EXPECT_EQ(GetFlt(14), 0);
    EXPECT_EQ(GetFlt(96), 0);
}

TEST(DocValuesTest, TellsOffsetsFromAlignments) {
    // Offsets share their field with alignment codes, so they are stored one higher: 0 becomes 1,
    // as 0 itself is an alignment code, and -6 becomes -5. GetOffset takes the one off again.
    for (const int offset : {-720, -22, -6, -2, 0, 1, 100}) {
        const int16_t position = GetPosition(Y_ALIGNMENTS, static_cast<float>(offset));
        EXPECT_EQ(Y_ALIGNMENTS.FindValue(position), std::nullopt) << offset;
        EXPECT_EQ(GetOffset(position), offset);
    }
    // -5 would be stored as -4, which is the top.
    for (const int offset : {-21, -17, -5, -1}) {
        const int16_t position = GetPosition(Y_ALIGNMENTS, static_cast<float>(offset));
        EXPECT_EQ(Y_ALIGNMENTS.FindValue(position), std::nullopt) << offset;
        EXPECT_EQ(GetOffset(position), offset + 1);
    }
}

// A width of 0 would hide the line.
TEST(DocValuesTest, WritesLinesWithoutWidthsThin) {
    // The substitute of 2 is a quarter of a point. It depends on the style: NONE draws nothing, so
    // its 0 stays.
    EXPECT_EQ(Brc::FromBorderLine(MakeLine(BORDER_STYLE::SINGLE, 0, RED), nullptr).dptLineWidth, 2);
    EXPECT_EQ(Brc::FromBorderLine(MakeLine(BORDER_STYLE::NONE, 0, RED), nullptr).dptLineWidth, 0);
}

TEST(DocValuesTest, ReadsBorderLines) {
    const BorderLine red = MakeLine(BORDER_STYLE::SINGLE, 10, RED, 480);
    // The short record holds width, type, palette index and space, one byte each. The long one
    // starts with four colour bytes and then has the width, type and space.
    EXPECT_EQ(Read<Brc80>({4, 1, 6, 24}).GetBorderLine(), red);
    EXPECT_EQ(Read<Brc>({0xFF, 0, 0, 0, 4, 1, 24, 0}).GetBorderLine(), red);

    // 0x22 is a space of 2 points (40) in the low five bits plus the shadow bit 0x20. In the long
    // record the fourth colour byte, 0xFF, makes the colour automatic, so the 0xFF before it must
    // be ignored.
    BorderLine automatic = MakeLine(BORDER_STYLE::DOUBLE, 20, Color(), 40);
    automatic.SetShadow(true);
    EXPECT_EQ(Read<Brc80>({8, 3, 0, 0x22}).GetBorderLine(), automatic);
    EXPECT_EQ(Read<Brc>({0, 0, 0xFF, 0xFF, 8, 3, 0x22, 0}).GetBorderLine(), automatic);

    const BorderLine nil = MakeLine(BORDER_STYLE::NIL, 0, Color());
    EXPECT_EQ(Read<Brc80>({0xFF, 0xFF, 0xFF, 0xFF}).GetBorderLine(), nil);
    EXPECT_EQ(Read<Brc>({0xFF, 0xFF, 0xFF, 0xFF, 0, 0, 0, 0}).GetBorderLine(), nil);
    // A nil line counts as present because it says that there is no line, whereas all zeros say
    // nothing and leave the border from elsewhere in place.
    EXPECT_TRUE(Read<Brc80MayBeNil>({0xFF, 0xFF, 0xFF, 0xFF}).IsPresent());
    EXPECT_FALSE(Read<Brc80MayBeNil>({0, 0, 0, 0}).IsPresent());
}

TEST(DocValuesTest, WritesBorderLines) {
    // Width 30 is stored as 12, and 0x42 is a space of 2 points plus the frame bit 0x40. THICK
    // goes out as type 1, with only the width to show its thickness.
    BorderLine line = MakeLine(BORDER_STYLE::THICK, 30, RED, 40);
    line.SetFrame(true);
    EXPECT_TRUE(Brc80::CanHold(line, nullptr));
    EXPECT_EQ(Write(Brc80::FromBorderLine(line, nullptr)), (Bytes{12, 1, 6, 0x42}));
    EXPECT_EQ(Write(Brc::FromBorderLine(line, nullptr)), (Bytes{0xFF, 0, 0, 0, 12, 1, 0x42, 0}));

    // Neither the width nor the space may start again from 0.
    const BorderLine wide = MakeLine(BORDER_STYLE::SINGLE, 660, BRICK, 640);
    EXPECT_FALSE(Brc80::CanHold(wide, nullptr));
    EXPECT_EQ(Write(Brc::FromBorderLine(wide, nullptr)),
              (Bytes{0x12, 0x34, 0x56, 0, 255, 1, 31, 0}));

    // A null pointer and a default line differ: the first is written as absent, the second as an
    // explicit nil that overrides.
    const BorderLine none;
    EXPECT_EQ(Write(Brc80MayBeNil::FromBorderLine(nullptr, nullptr)), (Bytes{0, 0, 0, 0}));
    EXPECT_EQ(Write(Brc80MayBeNil::FromBorderLine(&none, nullptr)),
              (Bytes{0xFF, 0xFF, 0xFF, 0xFF}));
}

TEST(DocValuesTest, ShadingIsWrittenInTheFormThatHoldsIt) {
    const std::array<Color, ColorScheme::NAMED_COLOR_COUNT> colors = {
        ColorValue::Rgb(), ColorValue::Rgb(), ColorValue::Rgb(), ColorValue::Rgb(), BRICK};
    // Scheme colours are judged by what they resolve to: ACCENT1 gives BRICK, which the palette
    // lacks, and DK1 gives black, which it has.
    const ColorScheme scheme(u"", colors);
    struct Case {
        Color pattern;
        Color fill;
        bool word97;
    };
    // One colour outside the palette is enough to need the long record, whether it is the pattern
    // colour or the fill.
    const Case cases[] = {
        {Color(), RED, true},
        {BRICK, RED, false},
        {RED, BRICK, false},
        {Color(), ColorValue::ACCENT1, false},
        {Color(), ColorValue::DK1, true},
    };
    for (const Case& c : cases) {
        Shade shade(25);
        shade.SetPatternColor(c.pattern);
        shade.SetFill(c.fill);
        EXPECT_EQ(Shd80::CanHold(shade, &scheme), c.word97);

        const Shade read = c.word97 ? Shd80::FromShade(shade, &scheme).GetShade()
                                    : Shd::FromShade(shade, &scheme).GetShade();
        EXPECT_EQ(read.GetPattern(), 25);
        // Compared apart from the ARGB values, since an automatic colour and an explicit one may
        // resolve to the same value.
        EXPECT_EQ(read.GetPatternColor().IsAutomatic(), c.pattern.IsAutomatic());
        EXPECT_EQ(read.GetPatternColor().GetARGB(&scheme, nullptr),
                  c.pattern.GetARGB(&scheme, nullptr));
        EXPECT_EQ(read.GetFill().GetARGB(&scheme, nullptr), c.fill.GetARGB(&scheme, nullptr));
    }

    // The parts of an automatic colour say nothing.
    const FormatManager formats;
    // The fourth byte of each colour, 0xFF, marks it automatic. If the other parts were kept,
    // equal shades would be registered twice and get different indexes.
    const Shd plain = Read<Shd>({0, 0, 0, 0xFF, 0, 0, 0, 0xFF, 0, 0});
    const Shd other = Read<Shd>({1, 2, 3, 0xFF, 4, 5, 6, 0xFF, 0, 0});
    EXPECT_EQ(plain.GetShadeIndex(formats), other.GetShadeIndex(formats));
    EXPECT_EQ(Read<Shd80>({0, 0}).GetShadeIndex(formats), plain.GetShadeIndex(formats));
    EXPECT_EQ(Write(plain), (Bytes{0, 0, 0, 0xFF, 0, 0, 0, 0xFF, 0, 0}));
}

TEST(DocValuesTest, RowsKeepTheirCells) {
    const FormatManager formats;
    TDefTableOperand row;
    // Edges, not widths: n cells need n + 1 of them, so three edges make two cells.
    row.rgdxaCenter = {-108, 2000, 5000};
    row.rgTc80.resize(2);
    const BorderLine line = MakeLine(BORDER_STYLE::SINGLE, 10, Color());
    row.rgTc80[0].rgbrc[3] = Brc80MayBeNil::FromBorderLine(&line, nullptr);
    row.rgTc80[1].SetTableWidth({TableWidth::PERCENT, 2500});

    Bytes bytes = Write(row);
    // One byte for the number of cells, two for each edge, then one descriptor per cell.
    EXPECT_EQ(bytes.size(), 1u + 3 * 2 + 2 * TC80::SIZE);
    const TDefTableOperand read = Read<TDefTableOperand>(bytes);
    EXPECT_EQ(read.rgdxaCenter, row.rgdxaCenter);
    ASSERT_EQ(read.rgTc80.size(), 2u);
    EXPECT_EQ(read.rgTc80[1].GetTableWidth(), TableWidth(TableWidth::PERCENT, 2500));

    Border base;
    base.SetBorderIndex(BORDER_TYPE::TOP, 5);
    // GetBorder lays the cell's own lines over the base, so TOP keeps index 5 and only RIGHT, the
    // fourth line of the descriptor, changes. It also registers the line, so the Find below must
    // come after it.
    const Border border = read.rgTc80[0].GetBorder(formats, base);
    base.SetBorderIndex(BORDER_TYPE::RIGHT, formats.GetBorderLines().Find(line));
    EXPECT_EQ(border, base);

    // Without descriptors there still are cells, but none without edges.
    bytes.resize(1 + 3 * 2);
    EXPECT_EQ(Read<TDefTableOperand>(bytes).rgTc80.size(), 2u);
    // Two whole edges and half of the third are left. The cell count still says 2, but only one
    // cell has both its edges.
    bytes.resize(1 + 2 * 2 + 1);
    EXPECT_EQ(Read<TDefTableOperand>(bytes).rgTc80.size(), 1u);
    EXPECT_EQ(Read<TDefTableOperand>({}).rgTc80.size(), 0u);
}

TEST(DocValuesTest, OneLineServesSeveralSidesOfCells) {
    const FormatManager formats;
    Border base;
    base.SetBorderIndex(BORDER_TYPE::TOP, 5);
    base.SetBorderIndex(BORDER_TYPE::RIGHT, 6);
    base.SetBorderIndex(BORDER_TYPE::INSIDE_HORIZONTAL, 7);
    // Cells 1 up to but not including 3, then a set of sides, then a short border record. 0x21
    // joins the top (0x01) with the rising diagonal (0x20), and both get the same black line of
    // width 10.
    const TableBrc80Operand operand = Read<TableBrc80Operand>({1, 3, 0x21, 4, 1, 1, 0});
    EXPECT_FALSE(operand.cells.Contains(0));
    EXPECT_TRUE(operand.cells.Contains(2));
    EXPECT_FALSE(operand.cells.Contains(3));

    const Border border = operand.GetBorder(formats, base);
    const int line =
        formats.GetBorderLines().Find(MakeLine(BORDER_STYLE::SINGLE, 10, ColorValue::Rgb()));
    ASSERT_GE(line, 0);
    // Sides the operand doesn't name come from the base, as RIGHT does with 6. INSIDE_HORIZONTAL
    // isn't carried over, since it has no meaning for a single cell's border.
    Border expected;
    expected.SetBorderIndex(BORDER_TYPE::TOP, line);
    expected.SetBorderIndex(BORDER_TYPE::RIGHT, 6);
    expected.SetBorderIndex(BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT, line);
    EXPECT_EQ(border, expected);
}

TEST(DocValuesTest, DiagonalsAreWrittenForRunsOfCells) {
    const FormatManager formats;
    const int red = formats.GetBorderLines().Register(MakeLine(BORDER_STYLE::SINGLE, 10, RED));
    const int brick = formats.GetBorderLines().Register(MakeLine(BORDER_STYLE::SINGLE, 20, BRICK));
    // An index of -1 means no line on that diagonal.
    const auto makeCell = [&](int falling, int rising) {
        Border border;
        border.SetBorderIndex(BORDER_TYPE::TOP_LEFT_TO_BOTTOM_RIGHT, falling);
        border.SetBorderIndex(BORDER_TYPE::TOP_RIGHT_TO_BOTTOM_LEFT, rising);
        CellFormat cell;
        cell.SetBorderIndex(formats.GetBorders().Register(border));
        return cell;
    };
    const CellFormat none;
    const CellFormat same = makeCell(red, red);
    const CellFormat both = makeCell(red, brick);
    const CellFormat rising = makeCell(-1, brick);

    std::vector<Bytes> written;
    for (const TableBrcOperand& operand :
         GetDiagonalBorders(formats, nullptr, std::vector{&same, &same, &none, &both, &rising}))
        written.push_back(Write(operand));
    // Each entry has the first cell, the limit, the sides and a long border record. Cells 0 and 1
    // match and share one entry, with 0x30 joining both diagonals as their line is the same. Cell
    // 2 has none and is skipped. Cell 3 needs two entries for its two lines. Cell 4 has the same
    // rising line as cell 3 but isn't joined to it, because their falling lines differ.
    const std::vector<Bytes> expected = {
        {0, 2, 0x30, 0xFF, 0, 0, 0, 4, 1, 0, 0},
        {3, 4, 0x10, 0xFF, 0, 0, 0, 4, 1, 0, 0},
        {3, 4, 0x20, 0x12, 0x34, 0x56, 0, 8, 1, 0, 0},
        {4, 5, 0x20, 0x12, 0x34, 0x56, 0, 8, 1, 0, 0},
    };
    EXPECT_EQ(written, expected);
}

TEST(DocValuesTest, PackedOperandsGiveBackTheirFormats) {
    // Cells 0 and 1, then the width type 2 for percent, then 0x1388, which is 5000, with the low
    // byte first.
    const TableCellWidthOperand width = Read<TableCellWidthOperand>({0, 2, 2, 0x88, 0x13});
    EXPECT_EQ(width.value.GetTableWidth(), TableWidth(TableWidth::PERCENT, 5000));

    struct Height {
        uint8_t low;
        uint8_t high;
        int height;
        int rule;
    };
    // The top bit tells a minimum from an exact height: 0x8100 is at least 256 and 0x0100 exactly
    // 256. A minimum of 0 demands nothing and so reads as automatic.
    for (const Height& c :
         {Height{0, 0x80, 0, RowHeight::AUTOMATIC}, Height{0, 0x01, 256, RowHeight::EXACT},
          Height{0, 0x81, 256, RowHeight::AT_LEAST}}) {
        const WHeightAbs operand = Read<WHeightAbs>({c.low, c.high});
        EXPECT_EQ(operand.GetHeight(), c.height);
        EXPECT_EQ(operand.GetRule(), c.rule);
        const WHeightAbs written = WHeightAbs::From(static_cast<float>(c.height), c.rule);
        EXPECT_EQ(written.GetHeight(), c.height);
        EXPECT_EQ(written.GetRule(), c.rule);
    }

    const qro_write::AsianLayout layout(77, 1, 3, 0, 1);
    const Bytes bytes = Write(FarEastLayoutOperand::FromAsianLayout(layout));
    // The two ones become the bits 0x02 and 0x10, the 3 fills the low bits of the second byte, and
    // 77 takes the last four bytes, lowest first.
    EXPECT_EQ(bytes, (Bytes{0x02, 0x13, 77, 0, 0, 0}));
    EXPECT_EQ(Read<FarEastLayoutOperand>(bytes).GetAsianLayout(), layout);
}

}  // namespace
}  // namespace qro_write_filter
