/*
 * Builds small tables, frames and paragraphs with a document builder, lays them out, draws a page
 * and compares the coloured pixels along one row or column of the picture with exact positions.
 * The fixture sets a scale of 15 twips to the pixel, so the tests think in pixels and multiply by
 * 15 where the document wants twips. Indices link the formats: a line is registered first, then a
 * border that refers to it, then a cell, table or paragraph format that refers to the border. The
 * content must be finished and layout.Layout() must have run before a page is drawn. One test
 * examines recorded canvas calls instead of pixels.
 */
#include "write/ctrl/render/WriteBaseRenderer.h"

#include <algorithm>
#include <ostream>
#include <vector>

#include <gtest/gtest.h>

#include "support/DrawnPage.h"
#include "support/RecordingCanvas.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/RowHeight.h"
#include "write/model/formats/Shade.h"

namespace {

using namespace qro_write_ctrl;
using qro_common::ColorValue;
using qro_text::Border;
using qro_text::BORDER_STYLE;
using qro_text::BORDER_TYPE;
using qro_text::BorderLine;
using qro_write::CellFormat;
using test_support::TestPage;

// Opaque colours as 0xAARRGGBB, the form in which the drawn pixels are compared. AddLine() takes
// red from bits 16 to 23, green from 8 to 15 and blue from 0 to 7, and drops the alpha.
constexpr unsigned int BLACK = 0xFF000000;
constexpr unsigned int WHITE = 0xFFFFFFFF;
constexpr unsigned int RED = 0xFFFF0000;
// Has to match the fill 0xFF, 0xFF, 0x80 that the paragraph test gives its shade.
constexpr unsigned int YELLOW = 0xFFFFFF80;
constexpr unsigned int GRIDLINE = 0xFF8AA2BF;
// Pixels, as all lengths here.
constexpr int PAGE_WIDTH = 400;
constexpr int PAGE_HEIGHT = 300;
// With margins of 20 a page has 300 - 40 = 260 pixels for rows, so six rows of 40 fit and a
// seventh goes to the next page.
constexpr int ROW_HEIGHT = 40;

// Consecutive pixels of one colour.
struct Stretch {
    int start;
    int size;
    unsigned int color;

    // Lets EXPECT_EQ compare whole vectors of stretches.
    bool operator==(const Stretch&) const = default;
};

// Used by the test framework when an expectation fails. The stream keeps its number base, so it
// has to be set back to decimal or the positions of the next stretch would come out in
// hexadecimal.
std::ostream& operator<<(std::ostream& out, const Stretch& stretch) {
    return out << stretch.start << '+' << stretch.size << ' ' << std::hex << stretch.color
               << std::dec;
}

// What isn't white on a row or a column of the picture.
std::vector<Stretch> GetStretches(const TestPage& page, int place, bool upright) {
    // With upright set, place is an x and the walk goes down the column; otherwise place is a y
    // and the walk goes to the right. The result is ordered by position, and is empty if all the
    // pixels walked over are white.
    std::vector<Stretch> stretches;
    // The walk stops before the last pixel of the row or column, so nothing drawn there shows up
    // in a result.
    const int size = (upright ? PAGE_HEIGHT : PAGE_WIDTH) - 1;
    for (int along = 0; along < size; ++along) {
        const unsigned int color =
            upright ? page.GetColor(place, along) : page.GetColor(along, place);
        if (color == WHITE)
            continue;
        // A pixel extends the last stretch only if it has the same colour and follows directly.
        // White pixels are skipped without a trace, so without the check of the position two black
        // lines with a gap between them would become one stretch.
        if (!stretches.empty() && stretches.back().color == color &&
            stretches.back().start + stretches.back().size == along)
            ++stretches.back().size;
        else
            stretches.push_back({along, 1, color});
    }
    return stretches;
}

// Of the lines across a column of the picture.
std::vector<int> GetStarts(const TestPage& page, int x) {
    // Two colours that touch give two starts, since each change of colour begins a new stretch.
    std::vector<int> starts;
    for (const Stretch& stretch : GetStretches(page, x, true))
        starts.push_back(stretch.start);
    return starts;
}

// Each test gets its own layout and document with one section of 400 by 300 pixels. The helpers
// that add formats return indices, where -1 stands for no format or no border.
class BorderDrawingTest : public testing::Test {
protected:
    using Sides = std::vector<BORDER_TYPE::Enum>;

    // With margins of 20.
    BorderDrawingTest() {
        // At 96 dots per inch a pixel is 1440 / 96 = 15 twips. Every factor of 15 in the tests
        // depends on this.
        qro_base::Environment::GetInstance()->SetScreenResolution(96);
        qro_write::SectionProperties properties;
        properties.SetPageWidth(PAGE_WIDTH * 15);
        properties.SetPageHeight(PAGE_HEIGHT * 15);
        properties.SetLeftMargin(300);
        properties.SetRightMargin(300);
        properties.SetTopMargin(300);
        properties.SetBottomMargin(300);
        builder.SetSectionProperties(properties);
        qro_write::RowFormat row;
        // An exact height keeps the rows at 40 pixels whatever the font of the empty cells is, so
        // the tests can compute where each row begins.
        row.SetHeight(qro_write::RowHeight(qro_write::RowHeight::EXACT, ROW_HEIGHT * 15));
        row_ = builder.Add(row);
    }

    int AddLine(int style, float pixels, unsigned int color = BLACK) {
        const ColorValue::Rgb rgb(static_cast<unsigned char>(color >> 16),
                                  static_cast<unsigned char>(color >> 8),
                                  static_cast<unsigned char>(color));
        return formats.GetBorderLines().Register(BorderLine(static_cast<BORDER_STYLE::Enum>(style),
                                                            pixels * 15, 0, false, rgb, false,
                                                            false, false));
    }
    int AddBorder(const Sides& sides, int line) {
        // Puts the same line on all given sides. A line of -1 is passed on as it is, which the
        // test of meeting cells uses for a side without a line.
        Border border;
        for (const BORDER_TYPE::Enum side : sides)
            border.SetBorderIndex(side, line);
        return formats.GetBorders().Register(border);
    }
    int AddCellFormat(int border, int vMerge = CellFormat::MERGE_NONE) {
        CellFormat format;
        // A negative index leaves the border of the format unset, which differs from a border
        // whose line has the style NIL.
        if (border >= 0)
            format.SetBorderIndex(border);
        format.SetVMerge(static_cast<uint8_t>(vMerge));
        return builder.Add(format);
    }
    // Columns are 100 pixels wide.
    void BeginTable(int columns, int border = -1, int cellSpacing = 0) {
        qro_write::TableFormat format;
        // Without cell margins the grid begins exactly at the page margin: the column edges are at
        // 20, 120 and 220.
        format.SetMargins(qro_write::Margins(0, 0, 0, 0));
        if (border >= 0)
            format.SetBorderIndex(border);
        if (cellSpacing > 0)
            format.SetCellSpacing(static_cast<short>(cellSpacing * 15));
        // The table stays open. The caller adds the rows and calls EndTable(), which allows
        // nesting inside a cell of another table.
        builder.BeginTable(builder.Add(format), std::vector<float>(columns, 1500));
    }
    void AddRow(const std::vector<int>& cellFormats) {
        // Takes one cell format index for each column, with -1 for a cell without its own format.
        // The cells are empty, so no text disturbs the pixels that are examined.
        builder.BeginRow(row_);
        for (const int format : cellFormats)
            builder.AddCell(u"", format);
        builder.EndRow();
    }
    TestPage Draw(int page = 0) { return test_support::DrawPage(layout, page); }

    // Has to be declared before the two references below, which are bound to parts of it while the
    // members are initialised in order.
    test_support::TestLayout layout;
    test_support::DocumentBuilder& builder = layout.builder;
    qro_write::FormatManager& formats = layout.session.GetDocument()->GetFormatManager();
    int row_ = -1;
    // The two inside entries carry the lines between cells. Without them a table border would
    // describe only the outline.
    const Sides allSides_ = {BORDER_TYPE::TOP,
                             BORDER_TYPE::LEFT,
                             BORDER_TYPE::BOTTOM,
                             BORDER_TYPE::RIGHT,
                             BORDER_TYPE::INSIDE_HORIZONTAL,
                             BORDER_TYPE::INSIDE_VERTICAL};
};

}  // namespace

TEST_F(BorderDrawingTest, DrawsSharedLinesOnce) {
    // Both cells at a shared edge get the line from the table's border, yet each edge must show 3
    // pixels and not 6.
    BeginTable(2, AddBorder(allSides_, AddLine(BORDER_STYLE::SINGLE, 3)));
    AddRow({-1, -1});
    AddRow({-1, -1});
    builder.EndTable();
    layout.Layout();
    const TestPage page = Draw();
    // Upright lines stand in the middle of the grid's lines, the others hang below them.
    EXPECT_EQ(GetStretches(page, 50, false),
              (std::vector<Stretch>{{19, 3, BLACK}, {118, 3, BLACK}, {218, 3, BLACK}}));
    EXPECT_EQ(GetStretches(page, 70, true),
              (std::vector<Stretch>{{20, 3, BLACK}, {60, 3, BLACK}, {100, 3, BLACK}}));
}

TEST_F(BorderDrawingTest, ChoosesALineWhereCellsMeet) {
    const int none = -1;
    // A line of style NIL is present but invisible, unlike none, where the side has no line at
    // all.
    const int nil = AddLine(BORDER_STYLE::NIL, 1);
    const int thin = AddLine(BORDER_STYLE::SINGLE, 1, RED);
    const int thick = AddLine(BORDER_STYLE::SINGLE, 4);
    struct Case {
        int left;   // the right line of the left cell
        int right;  // the left line of the right cell
        std::vector<Stretch> expected;
    };
    const std::vector<Stretch> thinLine = {{119, 1, RED}};
    const std::vector<Stretch> thickLine = {{118, 4, BLACK}};
    // The cases cover both orders, so the result must not depend on which cell brings the line: a
    // visible line beats a missing or a NIL one, and 4 pixels beat 1.
    const Case cases[] = {{none, nil, {}},          {thin, none, thinLine},
                          {none, thin, thinLine},   {nil, thin, thinLine},
                          {thin, thick, thickLine}, {thick, thin, thickLine}};
    BeginTable(2);
    for (const Case& test : cases)
        AddRow({AddCellFormat(AddBorder({BORDER_TYPE::RIGHT}, test.left)),
                AddCellFormat(AddBorder({BORDER_TYPE::LEFT}, test.right))});
    builder.EndTable();
    layout.Layout();
    const TestPage page = Draw();
    // Starts in the middle of the first row, at 20 + 20 = 40, and moves on by one row for each
    // case. The six rows just fit on the page.
    int y = 20 + ROW_HEIGHT / 2;
    for (const Case& test : cases) {
        EXPECT_EQ(GetStretches(page, y, false), test.expected) << y;
        y += ROW_HEIGHT;
    }
}

TEST_F(BorderDrawingTest, LeavesNoHolesAtCorners) {
    const int thick = AddLine(BORDER_STYLE::SINGLE, 5);
    BeginTable(2);
    AddRow({AddCellFormat(AddBorder({BORDER_TYPE::BOTTOM}, thick)), -1});
    AddRow({AddCellFormat(AddBorder({BORDER_TYPE::LEFT, BORDER_TYPE::RIGHT}, thick)),
            AddCellFormat(AddBorder({BORDER_TYPE::BOTTOM}, thick))});
    builder.EndTable();
    layout.Layout();
    const TestPage page = Draw();
    // The horizontal line alone would span 20 to 119. The upright lines, 5 pixels thick around 20
    // and 120, extend it to 18 to 121, which makes 104 pixels without a gap.
    EXPECT_EQ(GetStretches(page, 62, false), (std::vector<Stretch>{{18, 104, BLACK}}));
    // The upright line between the cells covers the second row from 60 to 99 and must continue
    // through the right cell's bottom line at 100 to 104, so 45 pixels in all.
    EXPECT_EQ(GetStretches(page, 119, true), (std::vector<Stretch>{{60, 45, BLACK}}));
}

TEST_F(BorderDrawingTest, KeepsMergedCellsWholeOnEveryPage) {
    // Six rows stand on the first page.
    constexpr int FIRST = 2;
    // The merge covers rows 2 to 7, of which 2 to 5 are on the first page and 6 and 7 on the
    // second.
    constexpr int LAST = 7;
    BeginTable(2, AddBorder(allSides_, AddLine(BORDER_STYLE::SINGLE, 1)));
    for (int row = 0; row < 10; ++row) {
        const int merge = row == FIRST                 ? CellFormat::MERGE_RESTART
                          : row > FIRST && row <= LAST ? CellFormat::MERGE_CONTINUE
                                                       : CellFormat::MERGE_NONE;
        AddRow({AddCellFormat(-1, merge), -1});
    }
    builder.EndTable();
    layout.Layout();
    ASSERT_EQ(layout.GetPageCount(), 2);
    // In the merged column the first page has no line between 100, the top of row 2, and 260,
    // where the page's part of the cell is closed. The second page opens it again at 20 and ends
    // it at 100, so only the line at 60 is absent.
    const std::vector<int> merged[] = {{20, 60, 100, 260}, {20, 100, 140, 180}};
    const std::vector<int> others[] = {{20, 60, 100, 140, 180, 220, 260}, {20, 60, 100, 140, 180}};
    for (int index = 0; index < 2; ++index) {
        // The column at x = 70 runs through the merged cells and the one at 170 through the
        // ordinary ones, which keep a line at every row edge.
        const TestPage page = Draw(index);
        EXPECT_EQ(GetStarts(page, 70), merged[index]) << index;
        EXPECT_EQ(GetStarts(page, 170), others[index]) << index;
    }
}

TEST_F(BorderDrawingTest, ShowsMissingLinesInTheEditor) {
    BeginTable(2);
    AddRow({AddCellFormat(AddBorder({BORDER_TYPE::RIGHT}, AddLine(BORDER_STYLE::SINGLE, 1, RED))),
            AddCellFormat(AddBorder({BORDER_TYPE::LEFT}, AddLine(BORDER_STYLE::NIL, 1)))});
    builder.EndTable();
    layout.Layout();
    struct Case {
        unsigned char mode;
        bool marks;
        size_t gridlines;
    };
    // Two cells in one row have seven edges. The one between them carries the red line, so six are
    // left for gridlines. These appear only with marks switched on and not in page output.
    const Case cases[] = {{0, false, 0}, {0, true, 6}, {WriteRenderContext::PAGE_OUTPUT, true, 0}};
    for (const Case& test : cases) {
        WriteRenderContext context;
        test_support::ShowPage(layout, 0, 1, context);
        context.renderMode = test.mode;
        context.showAllMarks = test.marks;
        RecordingCanvas canvas;
        test_support::DrawPage(layout, context, canvas);
        const auto count = [&](unsigned int color) {
            // Counts drawing calls and not pixels, so a gridline drawn twice in the same place
            // would be noticed.
            return std::ranges::count(canvas.GetCalls(), color, &RecordingCanvas::Call::color);
        };
        EXPECT_EQ(count(GRIDLINE), test.gridlines);
        EXPECT_EQ(count(RED), 1);
    }
}

TEST_F(BorderDrawingTest, DrawsSpacedCellsApart) {
    constexpr unsigned int GRAY = 0xFF808080;
    constexpr unsigned int LIGHT_GRAY = 0xFFD3D3D3;
    BeginTable(1, AddBorder(allSides_, AddLine(BORDER_STYLE::OUTSET, 1)), 4);
    AddRow({-1});
    builder.EndTable();
    layout.Layout();
    const TestPage page = Draw();
    // The row is a hollow in which the cell stands out.
    EXPECT_EQ(GetStretches(page, 70, true),
              (std::vector<Stretch>{
                  {20, 1, LIGHT_GRAY}, {25, 1, GRAY}, {65, 1, LIGHT_GRAY}, {70, 1, GRAY}}));
}

// The cell around them ends at 110. They begin at its text, and would reach further.
TEST_F(BorderDrawingTest, ClosesTablesThatAreWiderThanTheirCell) {
    for (const int cellSpacing : {0, 4}) {
        SCOPED_TRACE(cellSpacing);
        qro_write::TableFormat format;
        format.SetMargins(qro_write::Margins(150, 0, 150, 0));
        builder.BeginTable(builder.Add(format), {1500});
        // The outer row is begun without the fixture's row format, so its height isn't fixed at 40
        // and the nested table isn't confined to that.
        builder.BeginRow();
        builder.BeginCell();
        BeginTable(1, AddBorder(allSides_, AddLine(BORDER_STYLE::SINGLE, 3)), cellSpacing);
        AddRow({-1});
        builder.EndTable();
        builder.EndCell();
        builder.EndRow();
        builder.EndTable();
    }
    layout.Layout();
    const TestPage page = Draw();
    for (const int y : {40, 90}) {
        // The last stretch is the rightmost line. Its end must be the cell's edge, and the check
        // of its start makes sure that it is an upright line and not a long horizontal one.
        const Stretch line = GetStretches(page, y, false).back();
        EXPECT_EQ(line.start + line.size, 110) << y;
        EXPECT_GT(line.start, 100) << y;
    }
}

TEST_F(BorderDrawingTest, DrawsBoxesInFramesWhole) {
    qro_write::Frame frame;
    frame.SetAutomaticWidth(0);
    frame.SetWidth(100 * 15);
    qro_text::ParagraphFormat format;
    format.SetFrameIndex(formats.GetFrames().Register(frame));
    format.SetBorderIndex(
        AddBorder({BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT},
                  AddLine(BORDER_STYLE::SINGLE, 2, RED)));
    format.SetSpacingRule(qro_text::ParagraphFormat::RULE_EXACT);
    // An exact line height of 20 pixels makes the position independent of the font, so the row at
    // y = 32 runs through the paragraph.
    format.SetSpacingLine(20 * 15);
    builder.AddParagraph(u"", builder.Add(format));
    builder.AddParagraph(u"");
    layout.Layout();
    const TestPage page = Draw();
    // Around the frame's width, which begins at the margin.
    EXPECT_EQ(GetStretches(page, 32, false), (std::vector<Stretch>{{18, 2, RED}, {120, 2, RED}}));
}

TEST_F(BorderDrawingTest, DrawsOneBoxAroundParagraphs) {
    qro_text::ParagraphFormat format;
    format.SetBorderIndex(
        AddBorder({BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT},
                  AddLine(BORDER_STYLE::SINGLE, 2, RED)));
    qro_write::Shade shade(qro_write::Shade::CLEAR);
    shade.SetFill(ColorValue::Rgb(0xFF, 0xFF, 0x80));
    format.SetShadeIndex(formats.GetShades().Register(shade));
    format.SetSpacingRule(qro_text::ParagraphFormat::RULE_EXACT);
    format.SetSpacingLine(20 * 15);
    format.SetSpacingBefore(10 * 15);
    format.SetSpacingAfter(10 * 15);
    // Both paragraphs use the same format index. The third has no format and so ends the box.
    const int index = builder.Add(format);
    builder.AddParagraph(u"", index);
    builder.AddParagraph(u"", index);
    builder.AddParagraph(u"");
    layout.Layout();
    const TestPage page = Draw();
    // The top line follows the margin of 20 and the spacing of 10. The shade's 60 pixels are two
    // lines of 20 plus the 10 after the first and the 10 before the second paragraph, with no red
    // between them.
    EXPECT_EQ(GetStretches(page, 70, true),
              (std::vector<Stretch>{{30, 2, RED}, {32, 60, YELLOW}, {92, 2, RED}}));
    // The fill takes the whole text width, 400 - 40 = 360 pixels, and the box's lines stand
    // outside it in the margins.
    EXPECT_EQ(GetStretches(page, 50, false),
              (std::vector<Stretch>{{18, 2, RED}, {20, 360, YELLOW}, {380, 2, RED}}));
}
