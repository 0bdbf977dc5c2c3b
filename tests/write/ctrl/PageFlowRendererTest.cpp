/*
 * Draws small laid out pages and checks the result in two ways: by counting pixels of a colour in
 * a picture, or by reading the calls that a recording canvas has noted. The fixture sets up a page
 * of 6000 by 6000 twips with a header and a footer, and each test adds its content through the
 * builder, runs the layout and then draws. The order matters, since drawing shows the pages of the
 * last layout. Expected places are worked out in twips and turned into pixels, at 15 twips a
 * pixel.
 */
#include "write/ctrl/render/PageFlowRenderer.h"

#include <gtest/gtest.h>

#include <cctype>

#include "support/DrawnPage.h"
#include "support/RecordingCanvas.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Note.h"
#include "write/model/formats/Shade.h"
#include "write/model/settings/DocProperties.h"

namespace {

using namespace qro_write_ctrl;
using qro_ctrl::AbstractLayout;
using qro_graphics::Rect;
using qro_write::CellFormat;
using qro_write::SectionProperties;
using test_support::TestLayout;
using test_support::TestPage;

constexpr unsigned int WHITE = 0xFFFFFFFF;
constexpr std::u16string_view WORDS = u"The quick brown fox jumps over the lazy dog. ";

class PageFlowRendererTest : public testing::Test {
protected:
    PageFlowRendererTest() {
        // An inch has 1440 twips, so 96 pixels an inch make 15 twips a pixel. The page of 6000
        // twips thus becomes 400 pixels wide and high, and its margins of 1000 end near pixel 67.
        // The pixel numbers in the tests depend on this.
        qro_base::Environment::GetInstance()->SetScreenResolution(96);
        qro_write::SectionProperties properties;
        properties.SetPageWidth(6000);
        properties.SetPageHeight(6000);
        properties.SetLeftMargin(1000);
        properties.SetRightMargin(1000);
        properties.SetTopMargin(1000);
        properties.SetBottomMargin(1000);
        properties.SetHeaderDistance(200);
        properties.SetFooterDistance(200);
        // The stories have to exist before the section gets its properties, which name them by id.
        SetHeaderAndFooter(properties);
        builder.SetSectionProperties(properties);
    }

    void SetHeaderAndFooter(SectionProperties& properties) {
        properties.SetDefaultHeader(builder.AddStory(qro_text::NODE_HEADER, u"header").GetId());
        properties.SetDefaultFooter(builder.AddStory(qro_text::NODE_FOOTER, u"footer").GetId());
    }

    // Registers the shade first, because a cell format refers to it by index. The result is the
    // index that AddCell takes; tests give the same colour to the cell that starts a merge and to
    // those that continue it.
    int AddCellFormat(int vMerge, unsigned char red, unsigned char green, unsigned char blue) {
        qro_write::Shade shade(qro_write::Shade::CLEAR);
        shade.SetFill(qro_common::ColorValue::Rgb(red, green, blue));
        CellFormat format;
        format.SetVMerge(static_cast<uint8_t>(vMerge));
        format.SetShadeIndex(
            layout.session.GetDocument()->GetFormatManager().GetShades().Register(shade));
        return builder.Add(format);
    }

    // Good for pages whose first child is the section under test; the index has to be below the
    // page count.
    const SectionLayout& GetSection(int page) const {
        return static_cast<const SectionLayout&>(*layout.GetPage(page).GetChild(0));
    }

    // At a zoom of 1 a pixel is 15 twips.
    static Rect ToPixels(const Rect& twips) {
        return {twips.x / 15, twips.y / 15, twips.width / 15, twips.height / 15};
    }
    // How many pixels of a rectangle have the colour, or with `other` have another one.
    static int Count(const TestPage& picture, const Rect& rect, unsigned int color, bool other) {
        int count = 0;
        for (int y = static_cast<int>(rect.y); y < rect.y + rect.height; ++y) {
            // Comparing with `other` turns the test around: without it a pixel counts if it has
            // the colour, with it if it hasn't. The start is cut to a whole pixel and the end
            // isn't, so a place from 66.7 with a width of 1 covers the pixels 66 and 67.
            for (int x = static_cast<int>(rect.x); x < rect.x + rect.width; ++x)
                count += (picture.GetColor(x, y) == color) != other;
        }
        return count;
    }

    TestLayout layout;
    // Refers into `layout`, so it has to be declared behind it: members are initialized in the
    // order of their declaration.
    test_support::DocumentBuilder& builder = layout.builder;
};

}  // namespace

TEST_F(PageFlowRendererTest, DrawsEachPartOfAPageInItsPlace) {
    builder.BeginParagraph();
    builder.AddText(WORDS);
    // The footnote gives the page its fourth part, beside the header, the body and the footer.
    builder.AddFootnote(u"note");
    builder.EndParagraph();
    layout.Layout();
    const PageLayout& page = layout.GetPage(0);
    const TestPage picture = test_support::DrawPage(layout, 0);

    // The column's paragraph and the note area have bounds relative to their section, whose
    // position is added here. The header and the footer are passed without a parent. The place
    // grows by a pixel on each side, for letters whose smoothed edges reach beyond it.
    const auto getPlace = [](const AbstractLayout& part, const AbstractLayout* parent) {
        Rect place = part.GetBounds();
        place.x += parent ? parent->GetX() : 0;
        place.y += parent ? parent->GetY() : 0;
        place = ToPixels(place);
        return Rect(place.x - 1, place.y - 1, place.width + 2, place.height + 2);
    };
    const SectionLayout& section = GetSection(0);
    const Rect places[] = {
        getPlace(*page.GetHeaderInfo()->GetLayout()->GetChild(0), nullptr),
        getPlace(*section.GetColumn(0)->GetChild(0), &section),
        getPlace(*section.GetFootNoteLayouts()[0], &section),
        getPlace(*page.GetFooterInfo()->GetLayout()->GetChild(0), nullptr),
    };
    // Each part must have ink of its own, and together they must have nearly all the ink of the
    // page. Text that is drawn in a wrong place shows up in the second sum, but not in the first.
    int inked = 0;
    for (const Rect& place : places) {
        const int ink = Count(picture, place, WHITE, true);
        EXPECT_GT(ink, 50) << place.y;
        inked += ink;
    }
    EXPECT_NEAR(inked, Count(picture, {0, 0, 400, 400}, WHITE, true), 20);
}

TEST_F(PageFlowRendererTest, DrawsMergedCellsFromTheirFirstRowOnEveryPage) {
    constexpr unsigned int GREEN = 0xFFC0FFC0;
    // Both formats have the same fill, so the colour doesn't tell which of them was used; what
    // counts is that the merged area has no holes.
    const int starts = AddCellFormat(CellFormat::MERGE_RESTART, 0xC0, 0xFF, 0xC0);
    const int goesOn = AddCellFormat(CellFormat::MERGE_CONTINUE, 0xC0, 0xFF, 0xC0);
    builder.BeginTable(-1, {2000, 2000});
    // Merges start at rows 0, 4, 8 and so on and are four rows high, while rows 1, 4, 7 and so on
    // hold the long text. The high rows therefore fall on changing rows of a merge, and pages end
    // at different places within one.
    for (int row = 0; row < 24; ++row) {
        builder.BeginRow();
        builder.AddCell(row % 3 == 1 ? WORDS : u"x");
        builder.AddCell(row % 4 == 0 ? u"merged" : u"", row % 4 == 0 ? starts : goesOn);
        builder.EndRow();
    }
    builder.EndTable();
    layout.Layout();
    // With three pages there is one in the middle, which the table both enters from the page
    // before and leaves for the next one.
    ASSERT_GE(layout.GetPageCount(), 3);
    for (int index = 0; index < layout.GetPageCount(); ++index) {
        const TestPage picture = test_support::DrawPage(layout, index);
        // Without a gap beside the first column.
        const AbstractLayout& table = *GetSection(index).GetColumn(0)->GetChild(0);
        const int height = static_cast<int>(table.GetHeight() / 15);
        // The strip below is one pixel wide, at pixel 260. The second column goes from 3000 to
        // 5000 twips, or pixel 200 to 333, so the strip lies well inside it. Two pixels may
        // differ, for the upper and the lower edge.
        const int top = static_cast<int>(GetSection(index).GetY() / 15);
        EXPECT_GE(Count(picture, {260, static_cast<float>(top), 1, static_cast<float>(height)},
                        GREEN, false),
                  height - 2)
            << "page " << index;
    }
}

// Whoever copies text from a page, or has it read aloud, gets it as it was drawn.
TEST_F(PageFlowRendererTest, ShowsAllOfTablesThatAreWiderThanTheirColumn) {
    SectionProperties columns;
    columns.SetPageWidth(6000);
    columns.SetPageHeight(6000);
    columns.SetLeftMargin(1000);
    columns.SetRightMargin(1000);
    columns.SetTopMargin(1000);
    columns.SetBottomMargin(1000);
    columns.GetCols().SetCount(2);
    columns.GetCols().SetSpace(200);  // a column is 1900 wide
    builder.SetSectionProperties(columns);
    // Makes a table of 2200 + 1000 = 3200 twips, 1300 more than the column has. Its first cell is
    // empty and already wider than the column, so "price" stands wholly outside.
    const auto addTable = [&] {
        builder.BeginTable(-1, {2200, 1000});
        builder.BeginRow();
        builder.AddCell(u"");
        builder.AddCell(u"price");
        builder.EndRow();
        builder.EndTable();
        builder.AddParagraph(u"");
    };
    addTable();
    builder.BeginParagraph();
    const qro_write::Note& note = builder.AddFootnote(u"");
    builder.EndParagraph();
    // Sends what the builder adds next into the story of the note, so that the same table also
    // stands in the note area.
    builder.BeginStory(*layout.session.GetDocument()->GetStory(note.GetId()));
    addTable();
    builder.EndStory();
    layout.Layout();
    const TestPage picture = test_support::DrawPage(layout, 0);
    // The second cell starts at 1000 + 2200 = 3200. The upper half of the body shows the table of
    // the text, the lower half that of the note at the foot of the page. Nothing else is written
    // there, so ink means that the cell wasn't cut off at the edge of its column.
    for (const float top : {1000.0f, 3000.0f})
        EXPECT_GT(Count(picture, ToPixels({3200, top, 1000, 2000}), WHITE, true), 10) << top;
}

// They lie across its lines, which leave too little room for them.
TEST_F(PageFlowRendererTest, ShowsAllOfTablesBesideVerticalText) {
    SectionProperties properties;
    properties.SetPageWidth(6000);
    properties.SetPageHeight(6000);
    // The margins leave 6000 - 1500 - 500 = 4000 for the body, less than the 2000 + 2500 of the
    // table. The checked strip ends at 1300, before the left margin does, so its ink comes from
    // the part of the table that sticks out.
    properties.SetLeftMargin(1500);
    properties.SetRightMargin(500);
    properties.SetTopMargin(1000);
    properties.SetBottomMargin(1000);
    properties.SetTextDirection(qro_text::TextDirectionValue::TB_RL);
    builder.SetSectionProperties(properties);
    builder.AddParagraph(u"x");
    builder.BeginTable(-1, {2000, 2500});
    builder.BeginRow();
    builder.AddCell(u"price");
    builder.AddCell(u"");
    builder.EndRow();
    builder.EndTable();
    builder.AddParagraph(u"");
    layout.Layout();
    const TestPage picture = test_support::DrawPage(layout, 0);
    EXPECT_GT(Count(picture, ToPixels({0, 1050, 1300, 900}), WHITE, true), 10);
}

TEST_F(PageFlowRendererTest, DrawsTablesInReadingOrder) {
    const int starts = AddCellFormat(CellFormat::MERGE_RESTART, 0xC0, 0xFF, 0xC0);
    const int goesOn = AddCellFormat(CellFormat::MERGE_CONTINUE, 0xC0, 0xFF, 0xC0);
    // Merged: the first cell of rows 1 to 3, and the second one of rows 2 to 4. The third cell of
    // row 3 stands on two pages.
    builder.BeginTable(-1, {1000, 1000, 1500});
    // Long enough to carry row 3 over the end of the page, which the number of pages confirms
    // below.
    std::u16string longText;
    for (int word = 0; word < 100; ++word)
        longText += u"c3 ";
    const struct {
        std::u16string_view text;
        int format;
    } rows[][3] = {
        {{u"a0", -1}, {u"b0", -1}, {u"c0", -1}},
        {{u"a1", starts}, {u"b1", -1}, {u"c1", -1}},
        {{u"", goesOn}, {u"b2", starts}, {u"c2", -1}},
        {{u"", goesOn}, {u"", goesOn}, {longText, -1}},
        {{u"a4", -1}, {u"", goesOn}, {u"c4", -1}},
        {{u"a5", -1}, {u"b5", -1}, {u"c5", -1}},
    };
    for (const auto& row : rows) {
        builder.BeginRow();
        for (const auto& [text, format] : row)
            builder.AddCell(text, format);
        builder.EndRow();
    }
    builder.EndTable();
    layout.Layout();
    ASSERT_EQ(layout.GetPageCount(), 2);
    // A merged cell is named once, in the row where it starts: b2 comes after row 1, and the rows
    // that continue it add nothing. c3 opens the second page because its text goes on there.
    const char* const texts[] = {" a0 b0 c0 a1 b1 c1 b2 c2 c3", " c3 a4 c4 a5 b5 c5"};
    for (int page = 0; page < 2; ++page) {
        WriteRenderContext context;
        test_support::ShowPage(layout, page, 1, context);
        RecordingCanvas canvas;
        test_support::DrawPage(layout, context, canvas);
        std::string text;
        for (const std::string& call : canvas.GetTexts("DrawString")) {
            // The first word of a line names its cell.
            const std::string cell = call.substr(call.find(' '), 3);
            // A cell is a blank and two characters, such as " c3". The digit keeps out the header
            // and the footer, whose words give " he" and " fo". Further lines of the same cell are
            // dropped by comparing with the end of the text, so the hundred words of row 3 count
            // once a page.
            if (std::isdigit(cell[2]) && !text.ends_with(cell))
                text += cell;
        }
        EXPECT_EQ(text, texts[page]);
    }
}

TEST_F(PageFlowRendererTest, ShadesTheTableBehindMergedCells) {
    constexpr unsigned int GREEN = 0xFFC0FFC0;
    constexpr unsigned int RED = 0xFFFF0000;
    qro_write::Shade shade(qro_write::Shade::CLEAR);
    shade.SetFill(qro_common::ColorValue::Rgb(0xFF, 0, 0));
    qro_write::TableFormat format;
    // Leaves gaps of 10 pixels between the cells, in which the red of the table can show.
    format.SetCellSpacing(150);
    format.SetShadeIndex(
        layout.session.GetDocument()->GetFormatManager().GetShades().Register(shade));
    const int starts = AddCellFormat(CellFormat::MERGE_RESTART, 0xC0, 0xFF, 0xC0);
    const int goesOn = AddCellFormat(CellFormat::MERGE_CONTINUE, 0xC0, 0xFF, 0xC0);
    builder.BeginTable(builder.Add(format), {2000, 2000});
    // One cell merged over all three rows. It has no text, so no letters disturb the colours on
    // the line that is measured.
    for (const int cellFormat : {starts, goesOn, goesOn}) {
        builder.BeginRow();
        builder.AddCell(u"", cellFormat);
        builder.AddCell(u"x");
        builder.EndRow();
    }
    builder.EndTable();
    layout.Layout();
    const TestPage picture = test_support::DrawPage(layout, 0);
    const SectionLayout& section = GetSection(0);
    const AbstractLayout& table = *section.GetColumn(0)->GetChild(0);
    // A line one pixel wide down the whole table, 1000 twips from its left and so in the middle of
    // the first column. Red has to show around the merged cell. Green has to cover more than half,
    // which a fill of the first row alone, about a third, wouldn't reach.
    const Rect line = ToPixels({section.GetX() + 1000, section.GetY(), 15, table.GetHeight()});
    EXPECT_GT(Count(picture, line, RED, false), 10);
    // Down to its last row.
    EXPECT_GT(Count(picture, line, GREEN, false), line.height / 2);
}

TEST_F(PageFlowRendererTest, DrawsWhatTheUserDoesNotEditPale) {
    builder.AddParagraph(WORDS);
    layout.Layout();
    // Reads the green part of each colour, which is enough for grey text: 0 is black, 0xFF is
    // white. The lowest value in the given rows tells how dark their text gets.
    const auto getDarkest = [](const TestPage& picture, int top, int bottom) {
        unsigned int darkest = 0xFF;
        for (int y = top; y < bottom; ++y) {
            for (int x = 0; x < 400; ++x)
                darkest = std::min(darkest, picture.GetColor(x, y) >> 8 & 0xFF);
        }
        return darkest;
    };
    for (const auto dimMode : {WriteRenderContext::DIM_NOTHING, WriteRenderContext::DIM_BODY,
                               WriteRenderContext::DIM_HEADERS}) {
        SCOPED_TRACE(dimMode);
        WriteRenderContext context;
        test_support::ShowPage(layout, 0, 1, context);
        context.dimMode = dimMode;
        TestPage picture(400, 400);
        test_support::DrawPage(layout, context, picture.GetCanvas());
        // The header starts 200 twips down, at pixel 13, and the body at pixel 67, so the two
        // ranges of rows don't mix. Text counts as pale if its darkest pixel is above 100. Both
        // checks compare with the mode, so they also fail if the wrong part is dimmed.
        EXPECT_EQ(getDarkest(picture, 10, 35) > 100, dimMode == WriteRenderContext::DIM_HEADERS);
        EXPECT_EQ(getDarkest(picture, 70, 150) > 100, dimMode == WriteRenderContext::DIM_BODY);
        EXPECT_EQ(Count(picture, {0, 0, 400, 400}, 0xFF0000FF, false) > 400,
                  dimMode == WriteRenderContext::DIM_BODY);
    }
}

TEST_F(PageFlowRendererTest, FillsTheAreaAroundPages) {
    builder.AddParagraph(u"");
    layout.Layout();
    for (const bool outside : {false, true}) {
        WriteRenderContext context;
        test_support::ShowPage(layout, 0, 1, context);
        context.backgroundColor = 0xFF123456;
        // Moves the view 150 twips, or 10 pixels, to the left of the page. Without that the clip
        // of 300 pixels lies inside the page of 400, and there is nothing around it to fill.
        context.twipX -= outside ? 150 : 0;
        RecordingCanvas canvas;
        canvas.SetClip({0, 0, 300, 300});
        test_support::DrawPage(layout, context, canvas);
        int fills = 0;
        for (const RecordingCanvas::Call& call : canvas.GetCalls())
            fills += call.color == 0xFF123456;
        EXPECT_EQ(fills, outside ? 1 : 0);
        // Each state that was saved on the canvas has to be restored again, or later drawing would
        // inherit its clip.
        EXPECT_EQ(canvas.GetSaveDepth(), 0);
    }
}

TEST_F(PageFlowRendererTest, ShowsGuidesOnlyInTheEditor) {
    builder.AddParagraph(u"");
    auto& settings = layout.session.GetDocument()->GetDocProperties();
    settings.SetDrawingGridVerticalSpacing(75);
    settings.SetDrawingGridHorizontalSpacing(30);  // 2 pixels are too narrow
    layout.Layout();
    // Mode 1 is the editor and mode 2 isn't. The grid is switched on for both, so its absence in
    // the second is due to the mode alone. In the first, the body of 4000 twips is 267 pixels
    // high, which gives 8 + 53 = 61 lines.
    for (const int mode : {1, 2}) {
        WriteRenderContext context;
        test_support::ShowPage(layout, 0, 1, context);
        context.renderMode = static_cast<unsigned char>(mode);
        context.showDrawingGrid = context.showDrawingGridColumns = true;
        RecordingCanvas canvas;
        test_support::DrawPage(layout, context, canvas);
        // Two lines at each corner, and one every 5 pixels between the margins.
        EXPECT_NEAR(static_cast<double>(canvas.GetTexts("DrawLine").size()),
                    mode == 1 ? 8 + 267 / 5 : 0, 1);
    }
}

TEST_F(PageFlowRendererTest, HighlightsCommentedText) {
    builder.BeginParagraph();
    builder.AddText(WORDS);
    builder.AddComment(u"why?", 10);
    builder.EndParagraph();
    builder.BeginTable(-1, {3000});
    for (int row = 0; row < 20; ++row) {
        builder.BeginRow();
        builder.BeginCell();
        builder.BeginParagraph();
        builder.AddText(WORDS);
        builder.AddComment(u"why?", 10);
        builder.EndParagraph();
        builder.EndCell();
        builder.EndRow();
    }
    builder.EndTable();
    builder.AddParagraph(u"behind");
    layout.Layout();
    // With a third page, the second one can't be the last, where the paragraph behind the table
    // stands.
    ASSERT_GT(layout.GetPageCount(), 2);
    // The second page shows nothing but rows of the table.
    for (const int page : {0, 1}) {
        const TestPage picture = test_support::DrawPage(layout, page);
        EXPECT_GT(Count(picture, {0, 0, 400, 400}, 0xFFC2C2FF, false), 100) << page;
    }
}
