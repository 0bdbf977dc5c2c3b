/*
 * Checks what the handler answers for nodes of a built document, from document defaults, styles,
 * list levels, table regions and direct formats together. A test registers formats and builds
 * nodes, pushes a node or the path down to it, reads the resolvers while the nodes are pushed, and
 * lets guard objects pop them again. A second fixture builds tables of fixed size whose region
 * formats carry the region's number, so that a shade or a text size names the region it came from.
 */
#include "write/model/resolvers/WriteFormatResolveHandler.h"

#include <gtest/gtest.h>

#include <optional>

#include "support/DocumentBuilder.h"
#include "support/NodePath.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/PushedNode.h"
#include "write/model/styles/NumberingManager.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {
namespace {

using qro_filter::PushedNode;
using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_text::CnfStyle;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::CellFormat;
using qro_write::RowFormat;
using qro_write::Style;
using qro_write::TableFormat;
using qro_write::TableLook;
using qro_write::TableStyleOverride;
using test_support::DocumentBuilder;
using test_support::NodePath;
using test_support::StyleFormats;

RunFormat Size(float points) {
    RunFormat format;
    format.SetSize(points);
    return format;
}

ParagraphFormat Left(int twips) {
    ParagraphFormat format;
    format.SetLeft(twips);
    return format;
}

ParagraphFormat Numbered(int reference) {
    ParagraphFormat format;
    format.SetNumberingRefIndex(reference);
    return format;
}

class WriteFormatResolveHandlerTest : public testing::Test {
protected:
    // Adds another paragraph to the document on each call and reads the indent while that
    // paragraph is pushed. The return value is worked out before the guard is destroyed, and the
    // guard is destroyed before the handler it refers to.
    int GetLeftIndent(const ParagraphFormat& format) {
        WriteFormatResolveHandler handler(document_);
        const qro_text::Node& node = builder_.AddParagraph(u"text", builder_.Add(format));
        const PushedNode pushed(handler, &node);
        return handler.GetParagraphResolver().GetLeft();
    }

    qro_write::Document document_;
    DocumentBuilder builder_{document_};
};

TEST_F(WriteFormatResolveHandlerTest, PopsUndoPushes) {
    const qro_text::ParagraphNode& paragraph = builder_.AddParagraph(u"text");
    WriteFormatResolveHandler handler(document_);
    EXPECT_TRUE(handler.Empty());
    EXPECT_EQ(handler.GetParagraphResolver().GetGroupCount(), 0);
    EXPECT_EQ(handler.GetRunResolver().GetGroupCount(), 0);
    {
        // The path pushes the paragraph and then its text. The paragraph brings one paragraph
        // group and one run group, the text a second run group, and the null node adds nothing to
        // either count.
        const NodePath path(handler, *paragraph.GetChildNode(0));
        const PushedNode nothing(handler, nullptr);
        EXPECT_FALSE(handler.Empty());
        EXPECT_EQ(handler.GetParagraphResolver().GetGroupCount(), 1);
        EXPECT_EQ(handler.GetRunResolver().GetGroupCount(), 2);
    }
    EXPECT_TRUE(handler.Empty());
    EXPECT_EQ(handler.GetRunResolver().GetGroupCount(), 0);

    // The default is set after the handler was made, so Reset has to read it anew. It drops the
    // pushed paragraph and leaves a single run group, which holds the document's size of 11.
    document_.SetDefaultRunFormatIndex(builder_.Add(Size(11)));
    handler.PushNode(&paragraph);
    handler.Reset();
    EXPECT_TRUE(handler.Empty());
    EXPECT_EQ(handler.GetRunResolver().GetGroupCount(), 1);
    EXPECT_EQ(handler.GetRunResolver().GetSize(), 11);
}

TEST_F(WriteFormatResolveHandlerTest, DefaultCharacterStyleIsForRunsOutsideParagraphs) {
    builder_.SetDefaultStyle(
        builder_.AddStyle(Style::CHARACTER, u"Default", -1, {.run = Size(20)}));
    const qro_text::ParagraphNode& paragraph = builder_.AddParagraph(u"text");
    const RunFormat plain;
    WriteFormatResolveHandler handler(document_);
    // With no paragraph pushed the default character style gives 20. Inside a paragraph the same
    // plain format resolves to 10, the size these tests expect where nothing sets one.
    handler.ApplyRunFormat(plain);
    EXPECT_EQ(handler.GetRunResolver().GetSize(), 20);
    handler.Reset();
    handler.PushNode(&paragraph);
    handler.ApplyRunFormat(plain);
    EXPECT_EQ(handler.GetRunResolver().GetSize(), 10);
}

// Styles that set the left indent and are numbered, or not, against a list whose levels set it too.
TEST_F(WriteFormatResolveHandlerTest, ListLevelsLieBelowTheFormatThatIsNumbered) {
    const int list =
        builder_.AddList({{.paragraph = Left(100)}, {.paragraph = Left(200)}, StyleFormats()});
    const int first = builder_.AddNumberingRef(list, 0);
    const int second = builder_.AddNumberingRef(list, 1);
    // Names a level but no list. The list then comes from the style beneath, and its level 1 gives
    // 200.
    const int levelOnly = builder_.AddNumberingRef(-1, 1);
    // Registered directly, as the record that takes numbering away: under it the list's indent
    // drops out and root's 10 shows again.
    const int removed = document_.GetNumberingManager().GetNumberingRefs().Register({-1, -1, true});

    const int root = builder_.AddStyle(Style::PARAGRAPH, u"root", -1, {.paragraph = Left(10)});
    const int base =
        builder_.AddStyle(Style::PARAGRAPH, u"base", root, {.paragraph = Numbered(first)});
    const int plain = builder_.AddStyle(Style::PARAGRAPH, u"plain", base);
    const int indented =
        builder_.AddStyle(Style::PARAGRAPH, u"indented", base, {.paragraph = Left(30)});
    const int level =
        builder_.AddStyle(Style::PARAGRAPH, u"level", base, {.paragraph = Numbered(levelOnly)});
    const int none =
        builder_.AddStyle(Style::PARAGRAPH, u"none", base, {.paragraph = Numbered(removed)});

    // With plain, the level's 100 lies above root's 10, because base is numbered and root is
    // beneath it. With indented, 30 lies above the level, as it belongs to a style derived from
    // the numbered one. Numbering set on the paragraph itself lifts its level above the styles, so
    // indented with the second reference gives 200. A reference of -1 leaves the numbering to the
    // styles.
    struct {
        int style;
        int reference;
        int left;
    } const cases[] = {
        {root, -1, 10},      {plain, -1, 100},     {indented, -1, 30},
        {level, -1, 200},    {none, -1, 10},       {indented, second, 200},
        {none, second, 200}, {plain, removed, 10}, {plain, levelOnly, 200},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << test.style << ' ' << test.reference);
        ParagraphFormat format = Numbered(test.reference);
        format.SetStyleIndex(test.style);
        EXPECT_EQ(GetLeftIndent(format), test.left);
    }
}

TEST_F(WriteFormatResolveHandlerTest, StylesBasedOnThemselvesEnd) {
    // The base index 1 is that of the style added next, which closes a circle; the assertion below
    // makes sure of it. The walk through the bases has to end, and the paragraph's own style,
    // lying uppermost, gives 10.
    const int first = builder_.AddStyle(Style::PARAGRAPH, u"a", 1, {.paragraph = Left(10)});
    const int second = builder_.AddStyle(Style::PARAGRAPH, u"b", first, {.paragraph = Left(20)});
    ASSERT_EQ(second, 1);
    ParagraphFormat format;
    format.SetStyleIndex(first);
    EXPECT_EQ(GetLeftIndent(format), 10);
}

// A table of six rows and three columns, whose rows and cells know their regions.
class ConditionalFormatsTest : public WriteFormatResolveHandlerTest {
protected:
    static constexpr int ROWS = 6;
    static constexpr int COLUMNS = 3;
    // Both bits are set at once, so for bands of more than one row the stored conditions can't
    // tell which band a row is in, and its place has to decide.
    static constexpr int BANDS =
        1 << CnfStyle::ODD_HORIZONTAL_BAND | 1 << CnfStyle::EVEN_HORIZONTAL_BAND;

    // The text size of each row, and the shade of its cells, by region: 1 for the first row, and so
    // on.
    static std::map<int, StyleFormats> GetRegions() {
        std::map<int, StyleFormats> regions;
        for (int region = 1; region < TableStyleOverride::TYPE_COUNT; ++region) {
            CellFormat cell;
            cell.SetShadeIndex(region);
            regions[region] = {.run = Size(static_cast<float>(region)), .cell = cell};
        }
        return regions;
    }

    int AddTableStyle(int bandSize, const std::map<int, StyleFormats>& regions) {
        TableFormat format;
        format.SetRowBandSize(static_cast<uint8_t>(bandSize));
        return builder_.AddStyle(Style::TABLE, u"table" + std::u16string(1, u'0' + bandSize), -1,
                                 {.table = format}, regions);
    }

    static TableLook Look(std::initializer_list<TableLook::FLAG> flags) {
        TableLook look;
        // Bands of columns are switched off, since their shade would otherwise cover that of the
        // row bands.
        look.SetFlag(TableLook::NO_VERTICAL_BANDING, true);
        for (const TableLook::FLAG flag : flags)
            look.SetFlag(flag, true);
        return look;
    }

    // Gives each row the same conditions, so a first row bit stands on later rows too, and the
    // look and the row's place have to sort it out. With nullopt no conditions are stored, and an
    // exception of -1 means that the rows have none. The builder calls nest: a row is ended before
    // the next one begins.
    qro_write::TableNode& AddTable(int style, const TableLook& look,
                                   std::optional<uint16_t> rowConditions, int exception = -1) {
        TableFormat table;
        table.SetStyleIndex(style);
        table.SetLook(look);
        RowFormat row;
        if (rowConditions)
            row.SetCnfStyle(CnfStyle(*rowConditions));
        qro_write::TableNode& node = builder_.BeginTable(builder_.Add(table));
        for (int i = 0; i < ROWS; ++i) {
            builder_.BeginRow(builder_.Add(row), exception);
            for (int column = 0; column < COLUMNS; ++column)
                builder_.AddCell(u"text", builder_.Add(CellFormat()));
            builder_.EndRow();
        }
        builder_.EndTable();
        return node;
    }

    static const qro_write::CellNode& GetCell(const qro_write::TableNode& table, int row,
                                              int column) {
        const auto* rowNode = static_cast<qro_write::RowNode*>(table.GetChildNode(row));
        return *static_cast<qro_write::CellNode*>(rowNode->GetChildNode(column));
    }

    // The shades of a column's cells. The size of the text is checked to be of the same region.
    std::vector<int> GetShades(const qro_write::TableNode& table, int column) {
        std::vector<int> shades;
        WriteFormatResolveHandler handler(document_);
        for (int row = 0; row < ROWS; ++row) {
            const qro_write::CellNode& cell = GetCell(table, row, column);
            // One handler serves the whole column. The path is destroyed at the end of each turn
            // and pops its nodes, so nothing of one row reaches the next.
            const NodePath path(handler, *cell.GetChildNode(0));
            shades.push_back(handler.GetCellResolver().GetShadeIndex());
            const int size = static_cast<int>(handler.GetRunResolver().GetSize());
            EXPECT_EQ(size, shades.back() < 0 ? 10 : shades.back()) << row;
        }
        return shades;
    }
};

TEST_F(ConditionalFormatsTest, BandsCountBelowTheHeader) {
    const uint16_t all = BANDS | 1 << CnfStyle::FIRST_ROW;
    const auto shades = [&](int bandSize, const TableLook& look, int conditions) {
        const int style = AddTableStyle(bandSize, GetRegions());
        return GetShades(AddTable(style, look, static_cast<uint16_t>(conditions)), 1);
    };
    using Shades = std::vector<int>;
    const TableLook header = Look({TableLook::FIRST_ROW});
    // The header is left out of the count: with bands of two, rows 1 and 2 are odd, 3 and 4 even,
    // and row 5 starts an odd band again. Without the look's first row flag the count starts at
    // row 0, and the stored first row bit has no effect.
    EXPECT_EQ(shades(2, header, all), (Shades{1, 7, 7, 8, 8, 7}));
    EXPECT_EQ(shades(3, header, all), (Shades{1, 7, 7, 7, 8, 8}));
    EXPECT_EQ(shades(2, Look({}), all), (Shades{7, 7, 8, 8, 7, 7}));
    // Bands of one row follow the conditions, wherever the row stands.
    EXPECT_EQ(shades(1, header, 1 << CnfStyle::EVEN_HORIZONTAL_BAND), (Shades{-1, 8, 8, 8, 8, 8}));
    EXPECT_EQ(shades(2, Look({TableLook::NO_HORIZONTAL_BANDING}), all), Shades(ROWS, -1));
    EXPECT_EQ(shades(0, Look({}), all), Shades(ROWS, -1));
}

// Few programs write the conditions; the look of the table is enough.
TEST_F(ConditionalFormatsTest, ThePlaceDecidesWhereNoConditionsAreStored) {
    const TableLook look = Look({TableLook::FIRST_ROW, TableLook::LAST_ROW, TableLook::FIRST_COLUMN,
                                 TableLook::LAST_COLUMN});
    // A style that sets no band size has to give the same shades as one with bands of one row.
    const int unsized = builder_.AddStyle(Style::TABLE, u"unsized", -1, {}, GetRegions());
    for (const int style : {AddTableStyle(1, GetRegions()), unsized}) {
        const qro_write::TableNode& table = AddTable(style, look, std::nullopt);
        // Corners win over the first row and first column, and those columns win over the bands:
        // column 0 reads 10 at the top, 3 in between and 12 at the bottom.
        EXPECT_EQ(GetShades(table, 0), (std::vector<int>{10, 3, 3, 3, 3, 12}));
        EXPECT_EQ(GetShades(table, 1), (std::vector<int>{1, 7, 8, 7, 8, 2}));
        EXPECT_EQ(GetShades(table, 2), (std::vector<int>{9, 4, 4, 4, 4, 11}));
    }
    // A new look leaves both kinds of bands on. The middle column then shows 6, its column band,
    // in each row, so column bands lie above row bands.
    const qro_write::TableNode& striped = AddTable(unsized, TableLook(), std::nullopt);
    EXPECT_EQ(GetShades(striped, 1), std::vector<int>(ROWS, 6));
}

TEST_F(ConditionalFormatsTest, CornersLieOnRowsOnColumnsOnBands) {
    // With both band bits stored on each row, bands of one row read as odd throughout: the middle
    // rows give 7, where 7 and 8 alternate if no conditions are stored.
    const uint16_t all = 0xFFF;
    const int style = AddTableStyle(1, GetRegions());
    const qro_write::TableNode& table =
        AddTable(style,
                 Look({TableLook::FIRST_ROW, TableLook::LAST_ROW, TableLook::FIRST_COLUMN,
                       TableLook::LAST_COLUMN}),
                 all);
    EXPECT_EQ(GetShades(table, 0), (std::vector{10, 3, 3, 3, 3, 12}));
    EXPECT_EQ(GetShades(table, 1), (std::vector{1, 7, 7, 7, 7, 2}));
    EXPECT_EQ(GetShades(table, 2), (std::vector{9, 4, 4, 4, 4, 11}));
}

TEST_F(ConditionalFormatsTest, TheNearestStyleOfARegionHolds) {
    const int base = AddTableStyle(1, GetRegions());
    // The derived style replaces the region's cell format as a whole, so the base's shade 1 no
    // longer counts although the new format sets just an alignment. It brings no run format for
    // the region, and there the base's size of 1 still holds.
    CellFormat cell;
    cell.SetAlign(CellFormat::ALIGN_CENTER);
    const int derived = builder_.AddStyle(Style::TABLE, u"derived", base, {},
                                          {{TableStyleOverride::FIRST_ROW, {.cell = cell}}});
    const qro_write::TableNode& table =
        AddTable(derived, Look({TableLook::FIRST_ROW}), 1 << CnfStyle::FIRST_ROW);
    WriteFormatResolveHandler handler(document_);
    const NodePath path(handler, *GetCell(table, 0, 0).GetChildNode(0));
    EXPECT_EQ(handler.GetCellResolver().GetAlign(), CellFormat::ALIGN_CENTER);
    EXPECT_EQ(handler.GetCellResolver().GetShadeIndex(), -1) << "the base style's cell format";
    EXPECT_EQ(handler.GetRunResolver().GetSize(), 1) << "the base style's run format";
}

// Lines are numbered 1 to 6: top, left, bottom, right, inside horizontal, inside vertical.
TEST_F(ConditionalFormatsTest, BordersFitThePlaceInTheRegion) {
    Border border;
    for (int side = 0; side < 6; ++side)
        border.SetBorderIndex(static_cast<BORDER_TYPE::Enum>(side), side + 1);
    CellFormat cell;
    cell.SetBorderIndex(document_.GetFormatManager().GetBorders().Register(border));

    // At an outer edge of the region a cell takes the region's own line, and between two of its
    // cells an inside line: cell 0 of the first row has 2 on the left and 6 on the right, cell 1
    // has 6 on both. In a band of three rows the middle one has 5 above and below. The first
    // column and a band of one row expect -1 at their inner edges.
    struct {
        TableStyleOverride::TYPE region;
        int bandSize;
        int row;
        int column;
        std::array<int, 4> sides;  // top, left, bottom, right
    } const cases[] = {
        {TableStyleOverride::FIRST_ROW, 1, 0, 0, {1, 2, 3, 6}},
        {TableStyleOverride::FIRST_ROW, 1, 0, 1, {1, 6, 3, 6}},
        {TableStyleOverride::FIRST_ROW, 1, 0, 2, {1, 6, 3, 4}},
        {TableStyleOverride::FIRST_COLUMN, 1, 0, 0, {1, 2, -1, 4}},
        {TableStyleOverride::FIRST_COLUMN, 1, 2, 0, {-1, 2, -1, 4}},
        {TableStyleOverride::FIRST_COLUMN, 1, 5, 0, {-1, 2, 3, 4}},
        {TableStyleOverride::ODD_HORIZONTAL_BAND, 1, 2, 0, {1, 2, 3, -1}},
        {TableStyleOverride::ODD_HORIZONTAL_BAND, 1, 2, 1, {1, -1, 3, -1}},
        {TableStyleOverride::ODD_HORIZONTAL_BAND, 3, 0, 2, {1, 6, 5, 4}},
        {TableStyleOverride::ODD_HORIZONTAL_BAND, 3, 1, 1, {5, 6, 5, 6}},
        {TableStyleOverride::ODD_HORIZONTAL_BAND, 3, 2, 0, {5, 2, 3, 6}},
        {TableStyleOverride::TOP_LEFT_CELL, 1, 0, 0, {1, 2, 3, 4}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(testing::Message() << test.region << ' ' << test.bandSize << ' ' << test.row
                                        << ' ' << test.column);
        TableFormat bands;
        bands.SetRowBandSize(static_cast<uint8_t>(test.bandSize));
        const int style = builder_.AddStyle(
            Style::TABLE, std::u16string{static_cast<char16_t>(u'a' + (&test - cases))}, -1,
            {.table = bands}, {{test.region, {.cell = cell}}});
        // Bands are to start with the table.
        TableLook look = Look({TableLook::FIRST_COLUMN});
        // With the flag on, row 0 would be a header and the band of three would begin at row 1,
        // not at row 0 as the cases expect.
        look.SetFlag(TableLook::FIRST_ROW, test.region != TableStyleOverride::ODD_HORIZONTAL_BAND);
        const qro_write::TableNode& table = AddTable(style, look, 0xFFF);
        WriteFormatResolveHandler handler(document_);
        const NodePath path(handler, GetCell(table, test.row, test.column));
        for (int side = 0; side < 4; ++side) {
            EXPECT_EQ(handler.GetCellResolver().ResolveBorderLine(
                          static_cast<BORDER_TYPE::Enum>(side),
                          document_.GetFormatManager().GetBorders()),
                      test.sides[side])
                << side;
        }
    }
}

TEST_F(ConditionalFormatsTest, RowExceptionsKeepTheLookThatTheyDontSet) {
    const int style = AddTableStyle(1, GetRegions());
    TableFormat exception;
    exception.SetIndent(50);
    const qro_write::TableNode& table = AddTable(style, Look({TableLook::FIRST_ROW}),
                                                 1 << CnfStyle::FIRST_ROW, builder_.Add(exception));
    EXPECT_EQ(GetShades(table, 1).front(), 1);
    // A look set by the exception replaces the table's. The first row flag is then gone and the
    // rows store no band bits, so row 0 matches no region and gives -1.
    exception.SetLook(Look({}));
    const qro_write::TableNode& plain = AddTable(style, Look({TableLook::FIRST_ROW}),
                                                 1 << CnfStyle::FIRST_ROW, builder_.Add(exception));
    EXPECT_EQ(GetShades(plain, 1).front(), -1);

    // A row without a format of its own has its exception too.
    auto* row = static_cast<qro_write::RowNode*>(table.GetChildNode(1));
    row->SetFormatIndex(-1);
    WriteFormatResolveHandler handler(document_);
    const PushedNode pushedTable(handler, &table);
    EXPECT_EQ(handler.GetTableResolver().GetIndent(), 0);
    // The exception arrives with the row, not with the table: the indent is 0 until the row is
    // pushed and 50 after.
    const PushedNode pushedRow(handler, row);
    EXPECT_EQ(handler.GetTableResolver().GetIndent(), 50);
}

TEST_F(ConditionalFormatsTest, TablesAndCellsWithoutAFormatHaveTheStyles) {
    const int style = AddTableStyle(1, GetRegions());
    builder_.SetDefaultStyle(style);
    const qro_write::TableNode& table =
        AddTable(style, Look({TableLook::FIRST_ROW}), 1 << CnfStyle::FIRST_ROW);
    // The builder gave this cell a format, so it is taken off here; the shade of 1 then has to
    // come from the style.
    const_cast<qro_write::CellNode&>(GetCell(table, 0, 1)).SetFormatIndex(-1);
    EXPECT_EQ(GetShades(table, 1).front(), 1);

    qro_write::TableNode& bare = builder_.BeginTable();
    builder_.EndTable();
    WriteFormatResolveHandler handler(document_);
    {
        const PushedNode pushed(handler, &bare);
        EXPECT_EQ(handler.GetTableResolver().GetRowBandSize(), 1);
    }
    // The setting is read at the push, not when the handler is made: the same handler now finds no
    // default style for the table and answers 0.
    document_.SetNoDefaultTableStyle(true);
    const PushedNode pushed(handler, &bare);
    EXPECT_EQ(handler.GetTableResolver().GetRowBandSize(), 0);
}

}  // namespace
}  // namespace qro_write_filter
