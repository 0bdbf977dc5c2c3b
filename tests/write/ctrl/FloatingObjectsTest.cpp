/*
 * Lays out small documents with floating shapes, frames and tables and compares the places they
 * get, in twips. A test fills a document through the builder, calls Layout once, and then reads
 * pages, columns, lines and the lists of floating objects. The page is 8000 by 6000. Floating
 * objects on a page are placed from its corner, but columns and what is in them from the text
 * area, so 1000 is added to the latter before the two are compared. The last test lays out random
 * documents and checks that no text and no object is lost.
 */
#include "write/ctrl/layout/floating/FloatingShapeLayout.h"

#include <random>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/ctrl/layout/ShapeTextBoxLayout.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "support/SmallPage.h"
#include "support/TestLayout.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/floating/FloatingFrameLayout.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/floating/FrameLayout.h"
#include "write/ctrl/layout/floating/ShapeLayoutScanInfo.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/table/CellLayout.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"

using namespace qro_write_ctrl;
using qro_graphics::Rect;
using qro_write::AnchorValue;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

namespace {

// Enough for the rounding of float sums, but too little to hide a shift by one twip.
constexpr float TOLERANCE = 0.05f;

// At a place on the page, in twips.
ShapePosition makePosition(float x, float y,
                           ShapePositionValue::WrapType type = ShapePositionValue::SQUARE) {
    // Both axes count from the corner of the page, so (1000, 1000) is the corner of the text area.
    // Tests that need another reference set it on the result.
    ShapePosition position;
    position.SetWrapType(type);
    position.SetHorizontalRelativeFrom(AnchorValue::PAGE);
    position.SetVerticalRelativeFrom(AnchorValue::PAGE);
    position.SetXOffset(x);
    position.SetYOffset(y);
    return position;
}

// Each round adds two words, 12 characters in all, so makeText(6) gives twelve words. The text
// ends with a space, and 0 gives an empty text, which the random test can ask for.
std::u16string makeText(int words) {
    std::u16string text;
    while (words-- > 0)
        text += u"lorem ipsum ";
    return text;
}

// The text area of a page is 6000 twips wide and 4000 high, at (1000, 1000).
class FloatingObjectsTest : public testing::Test {
protected:
    // Gives every test the small page before its own code runs. A test that needs columns, a
    // header or vertical text sets the section properties again.
    FloatingObjectsTest() { layout_.builder.SetSectionProperties(test_support::MakeSmallPage()); }

    // A floating table with one cell, at a place on the page.
    const qro_write::TableNode* AddTable(float x, float y, float width, int height) {
        // The position is handed to the table below and not deleted here. Another test hands over
        // a clone in the same way.
        auto* place = new qro_write::TablePosition;
        place->SetHorizontalAnchor(AnchorValue::PAGE);
        place->SetVerticalAnchor(AnchorValue::PAGE);
        place->SetX(x);
        place->SetY(y);
        qro_write::RowFormat format;
        // With an exact height the end of the table can be reckoned from its y, whatever the text
        // in the cell needs.
        format.SetHeight({qro_write::RowHeight::EXACT, height});
        qro_write::TableNode& table = layout_.builder.BeginTable(-1, {width});
        table.SetTablePosition(place);
        layout_.builder.BeginRow(layout_.builder.Add(format));
        layout_.builder.AddCell(u"cell");
        layout_.builder.EndRow();
        layout_.builder.EndTable();
        // The node belongs to the document. Tests use it to ask a page for the layout of this
        // table.
        return &table;
    }

    const ColumnLayout& GetColumn(int page = 0) const { return layout_.GetColumn(page); }
    // The pieces of all lines on a page, relative to the page.
    std::vector<Rect> GetBlocks(int page) const {
        // Goes down from the column to its paragraphs, their lines and the pieces of each line. A
        // line that a shape divides has pieces on both sides of it, which is why pieces are
        // collected and not whole lines.
        std::vector<Rect> blocks;
        for (int index = 0; index < GetColumn(page).GetChildCount(); ++index) {
            const qro_ctrl::AbstractLayout& child = *GetColumn(page).GetChild(index);
            // A column also has tables and frames among its children. They are passed over, since
            // the cast below holds for paragraphs only.
            if (child.GetType() != qro_ctrl::LayoutType::PARAGRAPH)
                continue;
            const auto& paragraph = static_cast<const ParagraphLayout&>(child);
            for (int line = 0; line < paragraph.GetChildCount(); ++line) {
                const LineLayout& layout = *paragraph.GetLine(line);
                for (int item = 0; item < layout.GetChildCount(); ++item) {
                    const WriteLineBlockLayout& block = *layout.GetBlock(item);
                    // Each place is relative to the layout around it, so the offsets are added up.
                    // The offset of the column itself is left out, and the result is right for a
                    // column at the corner of the text area. Top and height are those of the line,
                    // also for a piece that is lower.
                    blocks.emplace_back(1000 + paragraph.GetX() + layout.GetX() + block.GetX(),
                                        1000 + paragraph.GetY() + layout.GetY(),
                                        block.GetContentWidth(false), layout.GetHeight());
                }
            }
        }
        return blocks;
    }
    const qro_ctrl::AbstractLayout* FindLayout(const qro_drawing::Shape& shape) const {
        // The view finds a layout by the address of the shape, so this needs the very object that
        // is in the document.
        return layout_.session.GetDocumentView()->GetShapeLayouts().Find(&shape);
    }
    // Null when the shape shows no text.
    const qro_drawing_ctrl::ShapeTextBoxLayout* FindText(const qro_drawing::Shape& shape) const {
        // The text of a shape is the first child of its layout. A shape without a layout gives
        // null, too.
        const auto* layout = static_cast<const qro_ctrl::CompositeLayout*>(FindLayout(shape));
        return static_cast<const qro_drawing_ctrl::ShapeTextBoxLayout*>(layout ? layout->GetChild(0)
                                                                               : nullptr);
    }

    test_support::TestLayout layout_;
};

// The comparisons are strict, so areas that share only an edge don't overlap: text that ends at
// 3000 is clear of a shape that begins there.
bool overlap(const Rect& a, const Rect& b) {
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height &&
           b.y < a.y + a.height;
}

}  // namespace

TEST_F(FloatingObjectsTest, StandWhereTheirPositionSays) {
    using A = AnchorValue;
    // One axis of a position and the place it should lead to. Rows with the same index in the two
    // tables describe one shape, so the tables need the same length.
    struct Axis {
        int relation;
        int alignment;
        float offset;
        bool isFraction;
        float expected;
    };
    // Each shape is 1200 by 600 twips. The second paragraph anchors it, on the first page.
    const Axis horizontal[] = {
        {A::COLUMN, A::X_NONE, 250, false, 1250},
        {A::COLUMN, A::X_CENTER, 0, false, 3400},
        {A::MARGIN, A::X_RIGHT, 0, false, 5800},
        {A::MARGIN, A::X_NONE, 0.5f, true, 4000},
        {A::PAGE, A::X_LEFT, 0, false, 0},
        {A::PAGE, A::X_RIGHT, 0, false, 6800},
        {A::MARGIN, A::X_INSIDE, 0, false, 1000},
        {A::MARGIN, A::X_OUTSIDE, 0, false, 5800},
        {A::RIGHT_MARGIN, A::X_LEFT, 0, false, 7000},
        {A::CHARACTER, A::X_NONE, 30, false, 1030},
    };
    // Centred on the page is (6000 - 600) / 2 = 2700, and at the bottom of the text area 5000 -
    // 600 = 4400. A quarter of that area is 1000 + 0.25 * 4000 = 2000, and centred in the top
    // margin is (1000 - 600) / 2 = 200. An alignment within the paragraph has no effect: Y_BOTTOM
    // leaves the shape at the top of the paragraph, 1500.
    const Axis vertical[] = {
        {A::PAGE, A::Y_NONE, 70, false, 70},        {A::PAGE, A::Y_CENTER, 0, false, 2700},
        {A::MARGIN, A::Y_BOTTOM, 0, false, 4400},   {A::MARGIN, A::Y_NONE, 0.25f, true, 2000},
        {A::PARAGRAPH, A::Y_NONE, 50, false, 1550}, {A::PARAGRAPH, A::Y_BOTTOM, 0, false, 1500},
        {A::LINE, A::Y_NONE, -20, false, 1480},     {A::BOTTOM_MARGIN, A::Y_TOP, 0, false, 5000},
        {A::MARGIN, A::Y_OUTSIDE, 0, false, 4400},  {A::TOP_MARGIN, A::Y_CENTER, 0, false, 200},
    };
    // One line of exactly 500 twips before the anchor puts the second paragraph at 1000 + 500 =
    // 1500, whatever the font.
    qro_text::ParagraphFormat format;
    format.SetSpacingRule(qro_text::ParagraphFormat::RULE_EXACT);
    format.SetSpacingLine(500);
    const int exact = layout_.builder.Add(format);
    layout_.builder.AddParagraph(u"text", exact);
    layout_.builder.BeginParagraph(exact);
    // Across the page, the centre of the column is 1000 + (6000 - 1200) / 2 = 3400, and the right
    // edge of the page 8000 - 1200 = 6800. On this first page the inside is the left and the
    // outside the right.
    for (size_t index = 0; index < std::size(horizontal); ++index) {
        const Axis& x = horizontal[index];
        const Axis& y = vertical[index];
        // Shapes behind the text push no line aside. Otherwise they would move their own anchor,
        // and the places relative to paragraph and line would change with each shape.
        ShapePosition position = makePosition(x.offset, y.offset, ShapePositionValue::BEHIND_TEXT);
        position.SetHorizontalRelativeFrom(static_cast<uint8_t>(x.relation));
        position.SetVerticalRelativeFrom(static_cast<uint8_t>(y.relation));
        position.SetXAlignment(static_cast<int8_t>(x.alignment));
        position.SetYAlignment(static_cast<int8_t>(y.alignment));
        position.SetXOffsetIsPercentage(x.isFraction);
        position.SetYOffsetIsPercentage(y.isFraction);
        layout_.builder.AddShape(1200, 600, &position);
    }
    layout_.builder.EndParagraph();
    layout_.Layout();

    const auto layouts = layout_.GetPage(0).GetBehindShapeLayouts();
    // The loop below compares by index, which needs one layout for each shape, in the order in
    // which they were added.
    ASSERT_EQ(layouts.size(), std::size(horizontal));
    for (size_t index = 0; index < layouts.size(); ++index) {
        SCOPED_TRACE("shape " + std::to_string(index));
        EXPECT_NEAR(layouts[index]->GetX(), horizontal[index].expected, TOLERANCE);
        EXPECT_NEAR(layouts[index]->GetY(), vertical[index].expected, TOLERANCE);
        EXPECT_EQ(layouts[index]->GetWidth(), 1200);
        EXPECT_EQ(layouts[index]->GetHeight(), 600);
    }
}

// Shapes and frames reach the edges of the page, and no object beside a column moves its edge.
// Drop caps keep to the text instead.
TEST_F(FloatingObjectsTest, KeepToTheEdgesOfPageAndColumn) {
    using A = AnchorValue;
    using qro_write::Frame;
    const auto& formats = layout_.session.GetDocument()->GetFormatManager();
    layout_.builder.BeginParagraph();
    // This shape takes 1000 to 2500 of the column and reaches 3000 twips down, so that what
    // follows stands beside it. Without a distance on its right, the text there begins at 2500.
    ShapePosition first = makePosition(0, 0);
    first.SetHorizontalRelativeFrom(A::COLUMN);
    first.SetVerticalRelativeFrom(A::PARAGRAPH);
    first.SetDistanceRight(0);
    layout_.builder.AddShape(1500, 3000, &first);
    layout_.builder.AddText(u"beside it");
    layout_.builder.EndParagraph();
    // The cases without a drop cap have to come first, because their shapes are matched with the
    // frames by index. An offset of 2500 counts from the edge of the column, 1000 + 2500 = 3500,
    // and not from the shape beside it. The dropped capital stands where the text begins, within a
    // twip of 2500. The one in the margin ends at the column, 1000 - 600 = 400, although its
    // relation is the page.
    const struct {
        int relation;
        int alignment;
        float offset;
        int dropCap;
        float expected;
    } cases[] = {
        {A::COLUMN, A::X_NONE, 2500, Frame::DROP_CAP_NONE, 3500},
        {A::PAGE, A::X_LEFT, 0, Frame::DROP_CAP_NONE, 0},
        {A::PAGE, A::X_RIGHT, 0, Frame::DROP_CAP_NONE, 7400},
        {A::COLUMN, A::X_LEFT, 0, Frame::DROP_CAP_DROP, 2499},
        {A::PAGE, A::X_LEFT, 0, Frame::DROP_CAP_MARGIN, 400},
    };
    for (const auto& test : cases) {
        Frame frame;
        frame.SetAutomaticWidth(0);
        frame.SetWidth(600);
        frame.SetHorizontalAnchor(static_cast<uint8_t>(test.relation));
        frame.SetXAlignment(static_cast<int8_t>(test.alignment));
        frame.SetX(test.offset);
        frame.SetDropCap(static_cast<uint8_t>(test.dropCap));
        frame.SetLines(1);
        qro_text::ParagraphFormat format;
        // A paragraph gets into a frame by its format, which holds the index under which the frame
        // is registered.
        format.SetFrameIndex(formats.GetFrames().Register(frame));
        layout_.builder.AddParagraph(u"A", layout_.builder.Add(format));

        layout_.builder.BeginParagraph();
        // A shape with the same position and width as the frame has to end up at the same x. Drop
        // caps have no counterpart among shapes.
        if (test.dropCap == Frame::DROP_CAP_NONE) {
            ShapePosition position = makePosition(test.offset, 0, ShapePositionValue::BEHIND_TEXT);
            position.SetHorizontalRelativeFrom(static_cast<uint8_t>(test.relation));
            position.SetXAlignment(static_cast<int8_t>(test.alignment));
            layout_.builder.AddShape(600, 300, &position);
        }
        layout_.builder.AddText(u"text");
        layout_.builder.EndParagraph();
    }
    layout_.Layout();

    const auto& frames = layout_.GetPage(0).GetFloatingFrameLayoutMap();
    ASSERT_EQ(frames.size(), std::size(cases));
    const auto shapes = layout_.GetPage(0).GetBehindShapeLayouts();
    // Three of the five cases add a shape behind the text. The wide one at the start wraps its
    // text and isn't in this list.
    ASSERT_EQ(shapes.size(), 3u);
    size_t index = 0;
    // The index into the cases is right as long as the map gives the frames in the order of the
    // text.
    for (const auto& [position, frame] : frames) {
        SCOPED_TRACE(index);
        EXPECT_NEAR(frame->GetX(), cases[index].expected, TOLERANCE);
        if (index < shapes.size())
            EXPECT_NEAR(shapes[index]->GetX(), cases[index].expected, TOLERANCE);
        ++index;
    }
}

TEST_F(FloatingObjectsTest, FramesInLineStandAtTheirParagraph) {
    // With Y_INLINE the vertical anchor has no say: for each of the three, the frame has to follow
    // the paragraph before it.
    for (const int anchor : {AnchorValue::MARGIN, AnchorValue::PAGE, AnchorValue::PARAGRAPH}) {
        layout_.builder.AddParagraph(makeText(20));
        qro_write::Frame frame;
        frame.SetXAlignment(AnchorValue::X_RIGHT);
        frame.SetVerticalAnchor(static_cast<uint8_t>(anchor));
        frame.SetYAlignment(AnchorValue::Y_INLINE);
        qro_text::ParagraphFormat format;
        format.SetFrameIndex(
            layout_.session.GetDocument()->GetFormatManager().GetFrames().Register(frame));
        layout_.builder.AddParagraph(u"framed", layout_.builder.Add(format));
    }
    layout_.builder.AddParagraph(u"text");
    layout_.Layout();

    const auto& frames = layout_.GetPage(0).GetFloatingFrameLayoutMap();
    ASSERT_EQ(frames.size(), 3u);
    for (const auto& [position, frame] : frames) {
        const ColumnLayout& column = GetColumn();
        int place = 0;
        // The frame is a child of the column, between the paragraphs, and the loop ends when it
        // gets there. A paragraph comes before every frame, so the child at place - 1 exists.
        while (column.GetChild(place) != frame.get())
            ++place;
        const qro_ctrl::AbstractLayout& before = *column.GetChild(place - 1);
        EXPECT_NEAR(frame->GetY(), 1000 + before.GetY() + before.GetHeight(), TOLERANCE);
    }
}

TEST_F(FloatingObjectsTest, TextFlowsAroundThem) {
    // At 3000 a shape of 2000 leaves 2000 twips of the text area on each side, 1000 to 3000 and
    // 5000 to 7000. The one in the corner leaves room on its right only.
    const struct {
        ShapePositionValue::WrapType type;
        Rect place;
        bool beside;  // there is text that stands beside the shape only
        bool across;
    } cases[] = {
        {ShapePositionValue::SQUARE, {3000, 1800, 2000, 900}, true, false},
        {ShapePositionValue::TIGHT, {1000, 1000, 2000, 900}, true, false},
        {ShapePositionValue::TOP_AND_BOTTOM, {3000, 1800, 2000, 900}, false, false},
        {ShapePositionValue::BEHIND_TEXT, {3000, 1800, 2000, 900}, false, true},
    };
    qro_text::ParagraphFormat format;
    // Each case begins a new page, so a page and its case have the same index.
    format.SetPageBreakBefore(true);
    const int onNewPage = layout_.builder.Add(format);
    for (const auto& test : cases) {
        const ShapePosition position = makePosition(test.place.x, test.place.y, test.type);
        layout_.builder.BeginParagraph(onNewPage);
        layout_.builder.AddShape(test.place.width, test.place.height, &position);
        layout_.builder.AddText(makeText(50));
        layout_.builder.EndParagraph();
    }
    layout_.Layout();

    ASSERT_EQ(layout_.GetPageCount(), static_cast<int>(std::size(cases)));
    int end = 0;
    for (int page = 0; page < layout_.GetPageCount(); ++page) {
        SCOPED_TRACE("page " + std::to_string(page));
        const Rect& place = cases[page].place;
        bool across = false;
        bool beside = false;
        for (const Rect& block : GetBlocks(page)) {
            across |= overlap(block, place);
            // Text is beside the shape if it stands at the same height without touching it. The
            // strip from 0 to 8000 takes in the whole width of the page, so either side counts.
            beside |= !overlap(block, place) && overlap(block, {0, place.y, 8000, place.height});
            EXPECT_GE(block.x, 1000 - TOLERANCE);
            EXPECT_LE(block.x + block.width, 7000 + TOLERANCE);
        }
        EXPECT_EQ(across, cases[page].across);
        EXPECT_EQ(beside, cases[page].beside);
        // Each page has to go on where the one before it ended. Together with the sum below, this
        // shows that no text is left out or laid out twice.
        EXPECT_EQ(GetColumn(page).GetPos(), end);
        end += GetColumn(page).GetSize();
    }
    EXPECT_EQ(end, static_cast<int>(
                       layout_.session.GetDocument()->GetMainStory()->GetRootNode()->GetSize()));
}

// The last paragraph anchors the shape, which reaches over the lines before.
TEST_F(FloatingObjectsTest, HideNoVerticalText) {
    using qro_text::TextDirectionValue;
    for (const auto direction : {TextDirectionValue::TB_RL, TextDirectionValue::BT_LR}) {
        for (const auto type : {ShapePositionValue::SQUARE, ShapePositionValue::TOP_AND_BOTTOM}) {
            // Direction and wrap type change with each round, so each has a document of its own
            // instead of the one in the fixture.
            test_support::TestLayout layout;
            qro_write::SectionProperties page = test_support::MakeSmallPage();
            page.SetTextDirection(direction);
            layout.builder.SetSectionProperties(page);
            layout.builder.AddParagraph(makeText(35));
            layout.builder.BeginParagraph();
            layout.builder.AddText(makeText(4));
            const Rect shape(3000, 1500, 2000, 1000);
            const ShapePosition position = makePosition(shape.x, shape.y, type);
            layout.builder.AddShape(shape.width, shape.height, &position);
            layout.builder.EndParagraph();
            layout.Layout();
            layout.ExpectCovered();

            int shortened = 0;
            const ColumnLayout& column = layout.GetColumn(0);
            for (int index = 0; index < column.GetChildCount(); ++index) {
                const auto& paragraph =
                    static_cast<const ParagraphLayout&>(*column.GetChild(index));
                for (int number = 0; const LineLayout* line = paragraph.GetLine(number); ++number) {
                    const Rect place(1000 + column.GetX() + paragraph.GetX() + line->GetX(),
                                     1000 + column.GetY() + paragraph.GetY() + line->GetY(),
                                     line->GetWidth(), line->GetHeight());
                    EXPECT_FALSE(overlap(place, shape)) << direction << " line " << number;
                    // In vertical text the height of a line is its length, 4000 when nothing is in
                    // the way. The shape covers 1500 to 2500, so a line that it cuts has at most
                    // 5000 - 2500 = 2500 left, which is less than 3000.
                    shortened += line->GetHeight() < 3000;
                }
            }
            // With TOP_AND_BOTTOM the lines leave out the whole strip that the shape takes, so
            // none of them is cut short.
            EXPECT_EQ(shortened > 0, type == ShapePositionValue::SQUARE);
        }
    }
}

// They lie flat, below a shape that covers their place.
TEST_F(FloatingObjectsTest, HideNoTablesBesideVerticalText) {
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    page.SetTextDirection(qro_text::TextDirectionValue::TB_RL);
    layout_.builder.SetSectionProperties(page);
    const Rect shape(3000, 1200, 2000, 1000);
    const ShapePosition position = makePosition(shape.x, shape.y);
    layout_.builder.BeginParagraph();
    layout_.builder.AddShape(shape.width, shape.height, &position);
    layout_.builder.EndParagraph();
    layout_.builder.BeginTable(-1, {3000});
    for (int row = 0; row < 20; ++row) {
        layout_.builder.BeginRow();
        layout_.builder.AddCell(u"cell");
        layout_.builder.EndRow();
    }
    layout_.builder.EndTable();
    layout_.builder.AddParagraph(u"");
    layout_.Layout();
    layout_.ExpectCovered();
    const ColumnLayout& column = GetColumn();
    // The first child is the paragraph that anchors the shape, the second is the table.
    ASSERT_EQ(column.GetChildCount(), 2);
    const qro_ctrl::AbstractLayout& table = *column.GetChild(1);
    // Above the shape only 1200 - 1000 = 200 twips are free. A table this high can't stand there,
    // so the check below does test that it made way.
    EXPECT_GT(table.GetHeight(), 2000);
    EXPECT_FALSE(overlap({1000 + column.GetX() + table.GetX(), 1000 + column.GetY() + table.GetY(),
                          table.GetWidth(), table.GetHeight()},
                         shape));
}

// A turned or framed picture reaches above the paragraph that it belongs to. The lines there make
// way for it, and take the paragraph along, but not the picture.
TEST_F(FloatingObjectsTest, StayWhenTheyPushTheirTextAway) {
    // The shape begins 50 twips above its paragraph and so reaches into the line of "above". That
    // line has to go below the shape, since TOP_AND_BOTTOM leaves no text beside it.
    ShapePosition position = makePosition(500, -50, ShapePositionValue::TOP_AND_BOTTOM);
    position.SetHorizontalRelativeFrom(AnchorValue::COLUMN);
    position.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
    layout_.builder.AddParagraph(u"above");
    layout_.builder.BeginParagraph();
    layout_.builder.AddShape(2000, 900, &position);
    layout_.builder.AddText(u"below");
    layout_.builder.EndParagraph();
    layout_.Layout();

    const auto shapes = layout_.GetPage(0).GetContentShapeLayouts();
    ASSERT_EQ(shapes.size(), 1u);
    const std::vector<Rect> blocks = GetBlocks(0);
    ASSERT_EQ(blocks.size(), 2u);
    // The shape keeps to the place where its paragraph would stand without it: one line below
    // 1000, less the 50. If it followed the paragraph down, it would push the text away once more.
    EXPECT_NEAR(shapes[0]->GetY(), 1000 + blocks[0].height - 50, TOLERANCE);
    // Both lines are now under the shape, still in their order.
    EXPECT_GE(blocks[0].y, shapes[0]->GetY() + shapes[0]->GetHeight() - 1);
    EXPECT_GE(blocks[1].y, blocks[0].y + blocks[0].height - TOLERANCE);
}

// The lines are tried at the end of the first column, where only one of them has room.
TEST_F(FloatingObjectsTest, GoToTheNextColumnWithTheirText) {
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    page.GetCols().SetCount(2);
    layout_.builder.SetSectionProperties(page);
    qro_text::ParagraphFormat format = test_support::MakeExactLines();
    // Widow control keeps the first line of a paragraph from standing alone at the foot of a
    // column. With room for one line only, the whole paragraph goes to the next column.
    format.SetWidowControl(true);
    const int lines = layout_.builder.Add(format);
    ShapePosition position = makePosition(0, 0);
    position.SetHorizontalRelativeFrom(AnchorValue::COLUMN);
    position.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
    for (int line = 0; line < 9; ++line)
        layout_.builder.AddParagraph(u"above", lines);
    layout_.builder.BeginParagraph(lines);
    layout_.builder.AddShape(1000, 900, &position);
    layout_.builder.AddText(makeText(8));
    layout_.builder.EndParagraph();
    layout_.Layout();

    const ColumnLayout& column = *layout_.GetPage(0).GetLastSectionLayout()->GetColumn(1);
    ASSERT_EQ(column.GetChildCount(), 1);
    const auto shapes = layout_.GetPage(0).GetContentShapeLayouts();
    // The shape had a place in the first column while the lines were tried there. That one must be
    // gone, and only the one at the top of the second column may be left.
    ASSERT_EQ(shapes.size(), 1u);
    EXPECT_NEAR(shapes[0]->GetX(), 1000 + column.GetX(), TOLERANCE);
    EXPECT_NEAR(shapes[0]->GetY(), 1000, TOLERANCE);
}

// Without the picture, its heading would have room at the foot of the first column again.
TEST_F(FloatingObjectsTest, KeepTheirTextInTheNextColumn) {
    // Six to nine lines leave different amounts of room at the foot of the first column. The
    // outcome has to be the same for each of them.
    for (int linesAbove = 6; linesAbove < 10; ++linesAbove) {
        SCOPED_TRACE(linesAbove);
        test_support::TestLayout layout;
        qro_write::SectionProperties page = test_support::MakeSmallPage();
        page.GetCols().SetCount(2);
        layout.builder.SetSectionProperties(page);
        qro_text::ParagraphFormat format = test_support::MakeExactLines();
        const int lines = layout.builder.Add(format);
        // The heading has to stay with the paragraph after it, so it can't be left behind at the
        // foot of a column.
        format.SetKeepNext(true);
        const int heading = layout.builder.Add(format);
        for (int line = 0; line < linesAbove; ++line)
            layout.builder.AddParagraph(u"above", lines);
        // The picture covers 500 to 2000 below the top of its paragraph. The heading fits above
        // it, and the paragraph after the heading has to find room as well.
        ShapePosition position = makePosition(0, 500, ShapePositionValue::TOP_AND_BOTTOM);
        position.SetHorizontalRelativeFrom(AnchorValue::COLUMN);
        position.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
        layout.builder.BeginParagraph(heading);
        layout.builder.AddShape(2000, 1500, &position);
        layout.builder.AddText(u"heading");
        layout.builder.EndParagraph();
        layout.builder.AddParagraph(makeText(4), lines);
        layout.Layout();

        const ColumnLayout* column = layout.GetPage(0).GetLastSectionLayout()->GetColumn(1);
        ASSERT_TRUE(column);
        // The heading and the paragraph after it. None of the lines above may have come along.
        ASSERT_EQ(column->GetChildCount(), 2);
        const auto shapes = layout.GetPage(0).GetContentShapeLayouts();
        ASSERT_EQ(shapes.size(), 1u);
        EXPECT_NEAR(shapes[0]->GetX(), 1000 + column->GetX(), TOLERANCE);
        // The paragraph is at the top of the column, so the picture stands at 1000 + 500 = 1500.
        EXPECT_NEAR(shapes[0]->GetY(), 1500, TOLERANCE);
        layout.ExpectCovered();
    }
}

// The picture in the middle of the page belongs to the second column.
TEST_F(FloatingObjectsTest, TextOfEarlierColumnsMakesWay) {
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    page.GetCols().SetCount(2);
    layout_.builder.SetSectionProperties(page);
    const int lines = layout_.builder.Add(test_support::MakeExactLines());
    for (int line = 0; line < 10; ++line)
        layout_.builder.AddParagraph(u"lorem ipsum dolor sit", lines);
    // The shape runs from 1500 to 6500 and so lies over both columns. Its anchor comes after the
    // ten lines, which are already placed when the shape is met.
    const ShapePosition position = makePosition(1500, 3000);
    layout_.builder.BeginParagraph(lines);
    layout_.builder.AddShape(5000, 800, &position);
    layout_.builder.AddText(u"anchor");
    layout_.builder.EndParagraph();
    layout_.Layout();

    const auto shapes = layout_.GetPage(0).GetContentShapeLayouts();
    ASSERT_EQ(shapes.size(), 1u);
    const Rect shape(shapes[0]->GetX(), shapes[0]->GetY(), shapes[0]->GetWidth(),
                     shapes[0]->GetHeight());
    const std::vector<Rect> blocks = GetBlocks(0);
    // With no text left in the column the loop below would pass without checking anything. The
    // shape takes 800 of 4000 twips, so most of the lines have to be there still.
    ASSERT_GE(blocks.size(), 7u);
    for (const Rect& block : blocks)
        EXPECT_FALSE(overlap(block, shape)) << block.y;
    layout_.ExpectCovered();
}

// Neither has room for the table beside it.
TEST_F(FloatingObjectsTest, KeepTablesBelowAllThatStandUnderEachOther) {
    // Both shapes begin at 5000, and the table needs 1000 to 6500. The first ends at 1900 and the
    // second begins at 1950, so the 50 twips between them are too few for a row.
    const ShapePosition first = makePosition(5000, 1000);
    const ShapePosition second = makePosition(5000, 1950);
    layout_.builder.BeginParagraph();
    layout_.builder.AddShape(2000, 900, &first);
    layout_.builder.AddShape(2000, 900, &second);
    layout_.builder.AddText(u"beside");
    layout_.builder.EndParagraph();
    layout_.builder.BeginTable(-1, {5500});
    layout_.builder.BeginRow();
    layout_.builder.AddCell(u"cell");
    layout_.builder.EndRow();
    layout_.builder.EndTable();
    layout_.builder.AddParagraph(u"after");
    layout_.Layout();

    // The table is the child after the paragraph that anchors the shapes. It may not begin above
    // the end of the second shape, 1950 + 900 = 2850.
    EXPECT_GE(1000 + GetColumn().GetChild(1)->GetY(), 2850 - TOLERANCE);
    layout_.ExpectCovered();
}

// The first picture has no room for the table beside it. The second one, of the text after the
// table, keeps a distance from text.
TEST_F(FloatingObjectsTest, LeaveTheTableBetweenThem) {
    // Without the first picture the table stands right below the text, with it the table has to
    // move down. The second picture has to follow the table in both cases.
    for (const bool hasFirst : {false, true}) {
        SCOPED_TRACE(hasFirst);
        test_support::TestLayout layout;
        layout.builder.SetSectionProperties(test_support::MakeSmallPage());
        const ShapePosition first = makePosition(5000, 1000);
        ShapePosition second = makePosition(0, 0);
        second.SetHorizontalRelativeFrom(AnchorValue::COLUMN);
        second.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
        // The space that the second picture keeps free reaches 100 twips up from it, into the
        // table. That must not push the table away.
        second.SetDistanceTop(100);
        layout.builder.BeginParagraph();
        if (hasFirst)
            layout.builder.AddShape(2000, 900, &first);
        layout.builder.AddText(u"beside");
        layout.builder.EndParagraph();
        layout.builder.BeginTable(-1, {5500});
        layout.builder.BeginRow();
        layout.builder.AddCell(u"cell");
        layout.builder.EndRow();
        layout.builder.EndTable();
        layout.builder.BeginParagraph();
        layout.builder.AddShape(2000, 900, &second);
        layout.builder.AddText(u"after");
        layout.builder.EndParagraph();
        layout.Layout();

        const ColumnLayout& column = *layout.GetPage(0).GetLastSectionLayout()->GetColumn(0);
        const qro_ctrl::AbstractLayout& table = *column.GetChild(1);
        const auto shapes = layout.GetPage(0).GetContentShapeLayouts();
        ASSERT_EQ(shapes.size(), hasFirst ? 2u : 1u);
        // The second picture is the last in the list, whether there is a first one or not. It
        // stands directly below the table, without the distance from text being added.
        EXPECT_NEAR(shapes.back()->GetY(), 1000 + table.GetY() + table.GetHeight(), 10);
        layout.ExpectCovered();
    }
}

// Half of its outline reaches over the lower edge of the table, below which it stands.
TEST_F(FloatingObjectsTest, LeaveTheTableBeforeThemInItsPlace) {
    ShapePosition position = makePosition(0, 0);
    position.SetHorizontalRelativeFrom(AnchorValue::COLUMN);
    position.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
    layout_.builder.BeginTable(-1, {5000});
    layout_.builder.BeginRow();
    layout_.builder.AddCell(u"cell");
    layout_.builder.EndRow();
    layout_.builder.EndTable();
    layout_.builder.BeginParagraph();
    auto& drawings = layout_.session.GetDocument()->GetDrawingGroupContainer();
    layout_.builder.AddShape(2000, 900, &position)
        .SetLineFormatIndex(drawings.GetDefaultLineFormatIndex());
    layout_.builder.AddText(u"beside");
    layout_.builder.EndParagraph();
    layout_.Layout();

    const qro_ctrl::AbstractLayout& table = *GetColumn().GetChild(0);
    // The table was there before the shape and stays at the top of the column. Only the text after
    // it makes way.
    EXPECT_EQ(table.GetY(), 0);
    const auto shapes = layout_.GetPage(0).GetContentShapeLayouts();
    ASSERT_EQ(shapes.size(), 1u);
    EXPECT_NEAR(shapes[0]->GetY(), 1000 + table.GetHeight(), 10);
    const std::vector<Rect> blocks = GetBlocks(0);
    // The text in the table isn't among the pieces, so the only one is the word beside the shape.
    // It begins at 1000 + 2000 = 3000 or further right.
    ASSERT_EQ(blocks.size(), 1u);
    EXPECT_GE(blocks[0].x, 3000 - TOLERANCE);
}

// Beside the shape the first line has no room for all words, and the next page is the first with
// room for the second picture. Where its run has another direction, the shape begins a piece of the
// line.
TEST_F(FloatingObjectsTest, LeaveTheTextBeforeThemOnItsPage) {
    ShapePosition position = makePosition(0, 0);
    position.SetHorizontalRelativeFrom(AnchorValue::COLUMN);
    position.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
    for (const bool rightToLeft : {false, true}) {
        qro_text::RunFormat format;
        format.SetRtl(rightToLeft);
        const qro_text::ParagraphNode& paragraph = layout_.builder.BeginParagraph();
        // The pictures in the line need 3500 + 3500 = 7000 twips where there are 6000, so the
        // second goes to a later line. Their heights, 2500 + 2500 = 5000, don't fit into 4000
        // either, and that line goes to the next page. Each paragraph takes two pages in this way.
        layout_.builder.AddShape(3500, 2500);
        layout_.builder.AddText(u"some more words before");
        layout_.builder.AddShape(1000, 600, &position);
        // The node of the floating shape was added last, so it is the last child here. Its run
        // alone gets the format with the direction, and the text before it keeps its own.
        paragraph.GetChildNode(paragraph.GetChildCount() - 1)
            ->SetFormatIndex(layout_.builder.Add(format));
        layout_.builder.AddShape(3500, 2500);
        layout_.builder.EndParagraph();
    }
    layout_.Layout();
    ASSERT_EQ(layout_.GetPageCount(), 4);
    layout_.ExpectCovered();
    // The floating shape belongs to the page of the second picture. Pages 0 and 2 hold the text
    // before it and no floating object, pages 1 and 3 hold one each.
    for (int page = 0; page < 4; ++page)
        EXPECT_EQ(layout_.GetPage(page).GetOrderedLayouts().size(), page % 2) << "page " << page;
}

TEST_F(FloatingObjectsTest, MakeWayForEachOtherUnlessBothMayOverlap) {
    layout_.builder.BeginParagraph();
    // All four are 500 high and keep 40 twips above them free, which counts when one of them has
    // to move down.
    const auto add = [&](float x, float y, float width, bool mayOverlap) {
        ShapePosition position = makePosition(x, y);
        position.SetAllowOverlap(mayOverlap);
        position.SetDistanceTop(40);
        layout_.builder.AddShape(width, 500, &position);
    };
    add(1000, 1000, 2000, true);
    add(1500, 1100, 1000, true);   // stays
    add(2900, 1200, 1000, false);  // moves right, to the edge of the first
    // The right edge of the third shape is at 4000, and 4000 + 5200 = 9200 is more than the 8000
    // of the page. So it goes below the lowest shape that it met, 1200 + 500 = 1700, plus its own
    // distance of 40: 1740.
    add(2500, 1400, 5200, false);  // finds no room there, and moves below those that it met
    layout_.builder.EndParagraph();
    layout_.Layout();

    const Rect expected[] = {{1000, 1000, 2000, 500},
                             {1500, 1100, 1000, 500},
                             {3000, 1200, 1000, 500},
                             {2500, 1740, 5200, 500}};
    const auto layouts = layout_.GetPage(0).GetContentShapeLayouts();
    ASSERT_EQ(layouts.size(), std::size(expected));
    for (size_t index = 0; index < layouts.size(); ++index)
        EXPECT_EQ(layouts[index]->GetBounds(), expected[index]) << index;
}

// The page is 6000 high.
TEST_F(FloatingObjectsTest, StayOnThePageWhenTheyMakeWay) {
    layout_.builder.BeginParagraph();
    // Both shapes reach down to the foot of the page, and both are as wide as the text area. The
    // second one meets the first but finds no room beside it or below it, so it stays at 4000 and
    // overlaps.
    for (const float y : {3500, 4000}) {
        ShapePosition position = makePosition(1000, y);
        position.SetAllowOverlap(false);
        layout_.builder.AddShape(6000, 6000 - y, &position);
    }
    layout_.builder.EndParagraph();
    layout_.Layout();

    const auto layouts = layout_.GetPage(0).GetContentShapeLayouts();
    ASSERT_EQ(layouts.size(), 2u);
    EXPECT_EQ(layouts[1]->GetY(), 4000);
}

TEST_F(FloatingObjectsTest, BoxesThatFitTheirTextIgnoreThePage) {
    // The height is given as a fraction, half of the page or its text area, and the width as 2000
    // twips.
    qro_write::WriteShapeBounds relative({0, 0, 2000, 0.5f});
    relative.SetHeightRelative(true);
    auto& texts = layout_.session.GetDocument()
                      ->GetDrawingGroupContainer()
                      .GetFormatManager()
                      .GetTextFormats();
    const ShapePosition position = makePosition(1000, 1000);
    layout_.builder.BeginParagraph();
    qro_drawing::AutoShape& box = layout_.builder.AddShape(2000, 300, &position);
    box.SetClientBounds(relative.Clone());
    layout_.builder.EndParagraph();
    layout_.builder.AddTextBox(box, u"one line");
    qro_drawing::TextFormat format;
    format.SetFitShapeToText(true);
    box.SetTextFormatIndex(texts.Register(format));
    layout_.Layout();
    const auto layouts = layout_.GetPage(0).GetContentShapeLayouts();
    ASSERT_EQ(layouts.size(), 1u);
    // Half of the page would be 3000 and half of the text area 2000. A height below 600 can come
    // only from the one line of text.
    EXPECT_LT(layouts[0]->GetHeight(), 600);
}

TEST_F(FloatingObjectsTest, PagesListTheirShapes) {
    // Half of the page width is 4000. No relation is set for the height, which then counts from
    // the text area: 0.25 * 4000 = 1000. These bounds replace the 200 by 200 that the shape is
    // created with.
    qro_write::WriteShapeBounds relative({0, 0, 0.5f, 0.25f});
    relative.SetWidthRelative(true);
    relative.SetHeightRelative(true);
    relative.SetWidthRelation(AnchorValue::PAGE);

    layout_.builder.BeginParagraph();
    layout_.builder.AddText(u"before ");
    const auto& inlineShape = layout_.builder.AddShape(1500, 900);
    const ShapePosition behind = makePosition(1000, 3000, ShapePositionValue::BEHIND_TEXT);
    const ShapePosition front = makePosition(3000, 4000, ShapePositionValue::IN_FRONT_OF_TEXT);
    auto& behindShape = layout_.builder.AddShape(200, 200, &behind);
    behindShape.SetClientBounds(relative.Clone());
    const auto& frontShape = layout_.builder.AddShape(200, 200, &front);
    layout_.builder.EndParagraph();
    layout_.builder.AddParagraph(u"after");
    layout_.Layout();

    // The line has to be at least as high as the shape that stands in it.
    EXPECT_GE(GetColumn().GetChild(0)->GetHeight(), 900);
    auto& page = const_cast<PageLayout&>(layout_.GetPage(0));
    const ShapeLayoutScanInfo& info = page.GetShapeLayoutScanInfo(layout_.session);
    ASSERT_EQ(info.GetInlineShapes().size(), 1u);
    EXPECT_EQ(info.GetInlineShapes()[0].shape, &inlineShape);
    // The first argument asks for the shapes of the header, the second for those behind the text.
    // The body has one behind and one in front of it, the header none.
    ASSERT_EQ(info.GetFloatingShapes(false, true).size(), 1u);
    const FloatingShapeLayoutRef& found = *info.GetFloatingShapes(false, true)[0];
    EXPECT_EQ(found.GetBounds(), Rect());  // the page's own place
    EXPECT_EQ(found.GetFloatingShapeLayout().GetBounds(), Rect(1000, 3000, 4000, 1000));
    EXPECT_EQ(info.GetFloatingShapes(false, false).size(), 1u);
    EXPECT_TRUE(info.GetFloatingShapes(true, false).empty());

    std::vector<qro_drawing::Shape*> shapes;
    page.FindShape(layout_.session, shapes);
    // The order is not that of the text: first the shape in the line, then the one in front, and
    // the one behind the text last.
    EXPECT_EQ(shapes, (std::vector<qro_drawing::Shape*>{
                          const_cast<qro_drawing::AutoShape*>(&inlineShape),
                          const_cast<qro_drawing::AutoShape*>(&frontShape), &behindShape}));
}

// Sections of another width share the header.
TEST_F(FloatingObjectsTest, HaveTheSizeOfEachPage) {
    qro_write::Story& header = layout_.builder.AddStory(qro_text::NODE_HEADER, u"");
    const ShapePosition position = makePosition(0, 0, ShapePositionValue::BEHIND_TEXT);
    qro_write::WriteShapeBounds halfPage({0, 0, 0.5f, 300});
    halfPage.SetWidthRelative(true);
    halfPage.SetWidthRelation(AnchorValue::PAGE);
    qro_write::WriteShapeBounds endless({0, 0, 100000, 300});
    layout_.builder.BeginStory(header);
    layout_.builder.BeginParagraph();
    // The first shape should become 4000 wide on the narrow page and 6000 on the wide one. The
    // second is wider than either page and should be cut to the width of the page.
    for (auto* bounds : {&halfPage, &endless})
        layout_.builder.AddShape(200, 300, &position).SetClientBounds(bounds->Clone());
    layout_.builder.EndParagraph();
    layout_.builder.EndStory();
    qro_write::SectionProperties properties = test_support::MakeSmallPage(header.GetId());
    layout_.builder.SetSectionProperties(properties);
    layout_.builder.AddParagraph(u"narrow");
    // Only the width changes, and the header stays the same. One story then needs a layout for
    // each of the two sizes, and the first must not be used again for the second page.
    properties.SetPageWidth(12000);
    layout_.builder.BeginSection(properties);
    layout_.builder.AddParagraph(u"wide");
    layout_.Layout();
    ASSERT_EQ(layout_.GetPageCount(), 2);
    for (const int page : {0, 1}) {
        const auto& shapes = const_cast<PageLayout&>(layout_.GetPage(page))
                                 .GetShapeLayoutScanInfo(layout_.session)
                                 .GetFloatingShapes(true, true);
        ASSERT_EQ(shapes.size(), 2u);
        const float pageWidth = page == 0 ? 8000 : 12000;
        EXPECT_EQ(shapes[0]->GetFloatingShapeLayout().GetShapeLayout()->GetWidth(), pageWidth / 2);
        EXPECT_EQ(shapes[1]->GetFloatingShapeLayout().GetShapeLayout()->GetWidth(), pageWidth);
    }
}

// A shape can float in a table in the text of a shape in the line.
TEST_F(FloatingObjectsTest, PagesKnowThePlaceOfNestedShapes) {
    const ShapePosition behind = makePosition(100, 200, ShapePositionValue::BEHIND_TEXT);
    test_support::DocumentBuilder& builder = layout_.builder;
    builder.BeginParagraph();
    builder.AddShape(1500, 900);
    // The box stands in the line after a shape of 1500 twips. Its story is opened below to receive
    // the table.
    const qro_write::Story& text = builder.AddTextBox(builder.AddShape(3000, 900), u"");
    builder.EndParagraph();
    builder.BeginStory(text);
    builder.BeginTable(-1, {1000, 1000});
    builder.BeginRow();
    builder.AddCell(u"");
    builder.BeginCell();
    builder.BeginParagraph();
    builder.AddShape(300, 300, &behind);
    builder.EndParagraph();
    builder.EndCell();
    builder.EndRow();
    builder.EndTable();
    builder.EndStory();
    layout_.Layout();

    auto& page = const_cast<PageLayout&>(layout_.GetPage(0));
    const auto& found = page.GetShapeLayoutScanInfo(layout_.session).GetFloatingShapes(false, true);
    ASSERT_EQ(found.size(), 1u);
    const SectionLayout& section = *page.GetLastSectionLayout();
    constexpr float CELL_MARGIN = 108;
    // The place is that of the cell around the shape, and the shape's own offset isn't part of it.
    // It adds up to 1500 for the shape before the box and 1000 for the first cell, less the margin
    // by which the table reaches out to the left: 2392 from the section.
    EXPECT_NEAR(found[0]->GetX(), section.GetX() + 1500 + 1000 - CELL_MARGIN, 1);
    // The cell has to lie within the box, which is 900 high.
    EXPECT_GT(found[0]->GetY(), section.GetY());
    EXPECT_LT(found[0]->GetY(), section.GetY() + 900);
}

TEST_F(FloatingObjectsTest, TextStandsAtTheBottomOfItsBox) {
    using qro_text::TextDirectionValue;
    constexpr TextDirectionValue::DIRECTION directions[] = {
        TextDirectionValue::LR_TB, TextDirectionValue::TB_RL, TextDirectionValue::BT_LR};
    qro_drawing::FormatManager& formats =
        layout_.session.GetDocument()->GetDrawingGroupContainer().GetFormatManager();
    layout_.builder.BeginParagraph();
    std::vector<qro_drawing::AutoShape*> shapes;
    for (const auto direction : directions) {
        shapes.push_back(&layout_.builder.AddShape(2500, 2000));
        layout_.builder.AddTextBox(*shapes.back(), makeText(6));
        qro_drawing::TextFormat format;
        // As the checks below show, the order is top, left, bottom, right. Four different values
        // make it plain which side a place was measured from.
        format.SetInsets({100, 200, 300, 400});
        format.SetAnchor(qro_drawing::TextValue::ANCHOR_BOTTOM);
        format.SetTextFlow(static_cast<uint8_t>(direction));
        shapes.back()->SetTextFormatIndex(formats.GetTextFormats().Register(format));
    }
    layout_.builder.EndParagraph();
    layout_.Layout();

    std::vector<Rect> places;
    for (const qro_drawing::AutoShape* shape : shapes) {
        ASSERT_TRUE(FindText(*shape));
        ASSERT_EQ(FindText(*shape)->GetChildCount(), 1);
        places.push_back(FindText(*shape)->GetChild(0)->GetBounds());
        // Text that large in both directions has been broken into several lines, so the places
        // below are those of a whole block.
        EXPECT_GT(places.back().width, 400);
        EXPECT_GT(places.back().height, 400);
    }
    // The bottom turns with the text. Horizontal lines end at 2000 - 300 = 1700. The lines of
    // TB_RL follow each other to the left, so their bottom is the left side, at 200. Those of
    // BT_LR go to the right, and their bottom is 2500 - 400 = 2100.
    EXPECT_NEAR(places[0].y + places[0].height, 1700, TOLERANCE);
    EXPECT_NEAR(places[0].x, 200, TOLERANCE);
    EXPECT_NEAR(places[1].x, 200, TOLERANCE);
    EXPECT_NEAR(places[1].y, 100, TOLERANCE);
    EXPECT_NEAR(places[2].x + places[2].width, 2100, TOLERANCE);
}

TEST_F(FloatingObjectsTest, TextFlowsThroughLinkedBoxes) {
    const ShapePosition position = makePosition(1000, 1000);
    layout_.builder.BeginParagraph();
    std::vector<qro_drawing::AutoShape*> boxes;
    for (int index = 0; index < 3; ++index)
        boxes.push_back(&layout_.builder.AddShape(2500, 800, &position));
    layout_.builder.EndParagraph();
    const qro_write::Story& story = layout_.builder.AddTextBox(*boxes[0], makeText(40));
    for (size_t index = 1; index < boxes.size(); ++index) {
        // Only the first box was given the text. The others get its text format and are tied to
        // their neighbours by shape id, and each link has to be set in both directions.
        boxes[index]->SetTextFormatIndex(boxes[0]->GetTextFormatIndex());
        boxes[index]->SetPreviousLinkedTextBox(boxes[index - 1]->GetShapeId());
        boxes[index - 1]->SetNextLinkedTextBox(boxes[index]->GetShapeId());
    }
    layout_.Layout();

    int end = 0;
    for (const qro_drawing::AutoShape* box : boxes) {
        const auto* text = FindText(*box);
        ASSERT_TRUE(text);
        // Each box takes up the text where the one before it stopped, and none may stay empty. The
        // sizes add up to the whole story in the end.
        EXPECT_EQ(text->GetPos(), end);
        EXPECT_GT(text->GetSize(), 0);
        end += text->GetSize();
        EXPECT_LE(text->GetContentWidth(), 2500);
        // What the last one can't take runs out of it.
        EXPECT_EQ(text->GetContentHeight() <= 800, box != boxes.back());
    }
    EXPECT_EQ(end, static_cast<int>(story.GetRootNode()->GetSize()));
}

TEST_F(FloatingObjectsTest, SurviveTextBoxesThatHoldThemselves) {
    layout_.builder.BeginParagraph();
    auto& first = layout_.builder.AddShape(2500, 800);
    auto& second = layout_.builder.AddShape(2500, 800);
    auto& nested = layout_.builder.AddShape(2500, 800);
    layout_.builder.EndParagraph();
    // A chain that runs in a circle.
    layout_.builder.AddTextBox(first, makeText(40));
    second.SetTextFormatIndex(first.GetTextFormatIndex());
    // Each of the two is both the box before and the box after the other. Following the links
    // never comes to an end by itself, so the layout has to notice the circle.
    for (auto* shape : {&first, &second}) {
        auto& other = shape == &first ? second : first;
        shape->SetPreviousLinkedTextBox(other.GetShapeId());
        shape->SetNextLinkedTextBox(other.GetShapeId());
    }
    // A box whose text shows the box.
    const qro_write::Story& story = layout_.builder.AddTextBox(nested, u"text");
    auto& paragraph = static_cast<qro_text::ParagraphNode&>(*story.GetRootNode()->GetChildNode(0));
    // Puts the shape into its own text. Laying out that text leads back to the same shape, and the
    // layout has to stop there.
    qro_write::NodeUtils::AppendShapeNode(paragraph, nullptr, 0, nested.GetShapeId(), nullptr);

    layout_.Layout();
    EXPECT_EQ(layout_.GetPageCount(), 1);
    EXPECT_TRUE(FindLayout(first));
    EXPECT_TRUE(FindLayout(second));
    ASSERT_TRUE(FindText(nested));
    // The word has 4 characters. A larger size means that the text was laid out past the place
    // where the box holds itself.
    EXPECT_GT(FindText(nested)->GetSize(), 4);
}

TEST_F(FloatingObjectsTest, FramesAreAsWideAsTheirRuleSays) {
    struct Case {
        int automaticWidth;
        float width;
        int heightRule;
        float height;
        std::u16string text;
    };
    // As the checks below show, height rule 1 makes 900 the least height, and rule 2 makes 700 the
    // exact one, even if the text needs more.
    const Case cases[] = {
        {1, 0, 0, 0, u"Short"},          // as large as its text
        {1, 0, 1, 900, makeText(20)},    // several lines take the whole width
        {0, 1700, 2, 700, makeText(20)}  // runs out of the frame
    };
    float top = 0;
    for (const Case& test : cases) {
        qro_write::Frame frame;
        frame.SetAutomaticWidth(static_cast<uint8_t>(test.automaticWidth));
        frame.SetWidth(test.width);
        frame.SetHeightRule(static_cast<uint8_t>(test.heightRule));
        frame.SetHeight(test.height);
        frame.SetXAlignment(AnchorValue::X_RIGHT);
        frame.SetVerticalAnchor(AnchorValue::PAGE);
        // The frames begin at 100, 200 and 300 twips on the page, so no two have the same
        // position.
        frame.SetY(top += 100);
        qro_text::ParagraphFormat format;
        format.SetFrameIndex(
            layout_.session.GetDocument()->GetFormatManager().GetFrames().Register(frame));
        layout_.builder.AddParagraph(test.text, layout_.builder.Add(format));
        layout_.builder.AddParagraph(u"text");
    }
    layout_.Layout();

    const auto& frames = layout_.GetPage(0).GetFloatingFrameLayoutMap();
    ASSERT_EQ(frames.size(), std::size(cases));
    std::vector<const FloatingFrameLayout*> found;
    for (const auto& [position, layout] : frames)
        found.push_back(layout.get());
    // The width of the word depends on the font, so only a range is given for it.
    EXPECT_GT(found[0]->GetWidth(), 300);
    EXPECT_LT(found[0]->GetWidth(), 700);
    EXPECT_EQ(found[1]->GetWidth(), 6000);
    EXPECT_GE(found[1]->GetHeight(), 900);
    EXPECT_EQ(found[2]->GetWidth(), 1700);
    EXPECT_EQ(found[2]->GetHeight(), 700);
    // The frame is aligned to the right and ends with the text area, 1000 + 6000 = 7000, however
    // narrow it is.
    EXPECT_NEAR(found[0]->GetX() + found[0]->GetWidth(), 7000, TOLERANCE);
    // So are their shades and borders, which would hide the text beside them.
    for (const FloatingFrameLayout* frame : found)
        EXPECT_NEAR(frame->GetFrameLayout()->GetChild(0)->GetWidth(), frame->GetWidth(), TOLERANCE);
}

TEST_F(FloatingObjectsTest, TablesFloatAndHoldShapes) {
    qro_write::TablePosition place;
    place.SetHorizontalAnchor(AnchorValue::PAGE);
    place.SetVerticalAnchor(AnchorValue::PAGE);
    place.SetX(3000);
    place.SetY(1500);
    place.SetLeftFromText(100);
    place.SetRightFromText(100);
    qro_write::TableNode& table = layout_.builder.BeginTable(-1, {2000});
    // The position is a local object, so the table gets a clone that can outlive this function.
    table.SetTablePosition(place.Clone());
    layout_.builder.BeginRow();
    layout_.builder.BeginCell();
    layout_.builder.BeginParagraph();
    ShapePosition position = makePosition(0, 0);
    // Inside a cell the margin is that of the cell. The shape goes to the right of the cell's own
    // text and not to the margin of the page.
    position.SetHorizontalRelativeFrom(AnchorValue::MARGIN);
    position.SetVerticalRelativeFrom(AnchorValue::PARAGRAPH);
    position.SetXAlignment(AnchorValue::X_RIGHT);
    layout_.builder.AddShape(600, 1000, &position);
    layout_.builder.AddText(makeText(4));
    layout_.builder.EndParagraph();
    layout_.builder.EndCell();
    layout_.builder.EndRow();
    layout_.builder.EndTable();
    layout_.builder.AddParagraph(makeText(50));
    layout_.Layout();

    const FloatingTableLayout* layout = layout_.GetPage(0).GetFloatingTableLayout(table);
    ASSERT_TRUE(layout);
    EXPECT_FALSE(layout->IsCrossed());
    EXPECT_EQ(layout->GetY(), 1500);
    const CellLayout& cell = *layout->GetTableLayout()->GetRow(0)->GetCell(0);
    // Its text begins where the position says.
    EXPECT_NEAR(layout->GetX() + cell.leftMargin, 3000, TOLERANCE);
    bool beside = false;
    for (const Rect& block : GetBlocks(0)) {
        EXPECT_FALSE(overlap(block, layout->GetBounds()));
        beside |= overlap(block, {0, layout->GetY(), 8000, layout->GetHeight()});
    }
    EXPECT_TRUE(beside);

    ASSERT_EQ(cell.GetContentShapeLayouts().size(), 1u);
    const FloatingShapeLayout& shape = *cell.GetContentShapeLayouts()[0];
    // The place of the shape is relative to the cell. With its width of 600 added, it ends where
    // the right inset of the cell begins.
    EXPECT_NEAR(shape.GetX() + 600, cell.GetWidth() - cell.rightInset, TOLERANCE);
    // No height is set for the row, so the cell has to grow until it holds the whole shape.
    EXPECT_GE(cell.GetHeight(), 1000);
}

TEST_F(FloatingObjectsTest, TablesDoNotCoverEachOther) {
    layout_.builder.AddParagraph(u"text");
    const qro_write::TableNode* narrow = AddTable(3500, 1500, 1000, 1500);
    layout_.builder.AddParagraph(u"text");
    const qro_write::TableNode* wide = AddTable(1200, 1500, 5500, 1000);
    layout_.builder.AddParagraph(u"text");
    const qro_write::TableNode* high = AddTable(1200, 1500, 5500, 3000);  // has no room there
    layout_.builder.AddParagraph(u"text");
    layout_.Layout();

    // The first table covers 1500 to 3000. The second is too wide to stand beside it and goes
    // below, to about 4000. The third is 3000 high and would end near 7000 there, beyond the page,
    // so it goes to the next page and gets the y that it asked for.
    ASSERT_EQ(layout_.GetPageCount(), 2);
    const FloatingTableLayout* first = layout_.GetPage(0).GetFloatingTableLayout(*narrow);
    const FloatingTableLayout* second = layout_.GetPage(0).GetFloatingTableLayout(*wide);
    const FloatingTableLayout* third = layout_.GetPage(1).GetFloatingTableLayout(*high);
    ASSERT_TRUE(first && second && third);
    EXPECT_GE(second->GetY(), first->GetY() + first->GetHeight());
    EXPECT_NEAR(third->GetY(), 1500, TOLERANCE);
}

TEST_F(FloatingObjectsTest, TablesThatMakeWayDoNotCoverOthersThere) {
    layout_.builder.AddParagraph(u"text");
    AddTable(1200, 1500, 5500, 600);
    layout_.builder.AddParagraph(u"text");
    const qro_write::TableNode* lower = AddTable(1200, 2300, 5500, 500);
    layout_.builder.AddParagraph(u"text");
    // Between the first table, which ends at 2100, and the lower one at 2300 there are only 200
    // twips for a height of 600. The table has to pass both and can't begin before 2300 + 500 =
    // 2800.
    const qro_write::TableNode* moved = AddTable(1200, 1500, 5500, 600);
    layout_.builder.AddParagraph(u"text");
    layout_.Layout();

    const FloatingTableLayout* obstacle = layout_.GetPage(0).GetFloatingTableLayout(*lower);
    const FloatingTableLayout* table = layout_.GetPage(0).GetFloatingTableLayout(*moved);
    ASSERT_TRUE(obstacle && table);
    // The table that was placed earlier stays where it is, and the later one gives way.
    EXPECT_NEAR(obstacle->GetY(), 2300, TOLERANCE);
    EXPECT_GE(table->GetY(), obstacle->GetY() + obstacle->GetHeight());
}

// Objects of all kinds, anywhere: layout ends, every character stands on exactly one page, and
// every object on the page of its anchor.
class RandomObjectsTest : public FloatingObjectsTest, public testing::WithParamInterface<int> {};

TEST_P(RandomObjectsTest, LeaveNothingOut) {
    // The seed is the parameter of the test, so the generator gives the same numbers in each run
    // and a failure can be repeated.
    std::minstd_rand random(static_cast<unsigned int>(GetParam()));
    const auto pick = [&](int count) { return static_cast<int>(random() % count); };
    size_t count = 0;
    for (int paragraph = 0; paragraph < 60; ++paragraph) {
        layout_.builder.BeginParagraph();
        // A paragraph gets up to three shapes. Their x goes from -500, outside the page, to 6499,
        // and the relations and alignments are drawn without regard to whether they make sense
        // together.
        for (int shape = pick(4); shape > 0; --shape) {
            ShapePosition position =
                makePosition(static_cast<float>(pick(7000) - 500), static_cast<float>(pick(5500)),
                             static_cast<ShapePositionValue::WrapType>(pick(7)));
            position.SetHorizontalRelativeFrom(static_cast<uint8_t>(pick(12)));
            position.SetVerticalRelativeFrom(static_cast<uint8_t>(pick(12)));
            position.SetXAlignment(static_cast<int8_t>(pick(6) - 1));
            position.SetYAlignment(static_cast<int8_t>(pick(7) - 1));
            position.SetWrapText(static_cast<ShapePositionValue::WrapText>(pick(4)));
            position.SetAllowOverlap(pick(2) == 0);
            // Shapes in the line are not among the ordered layouts that are read below, so they
            // aren't counted.
            count += position.GetWrapType() != ShapePositionValue::INLINE;
            layout_.builder.AddText(makeText(pick(10)) + u" ");
            // Width and height can be 0. About one shape in five draws its height from up to 8999
            // twips and may be higher than the page.
            layout_.builder.AddShape(static_cast<float>(pick(7000)),
                                     static_cast<float>(pick(5) == 0 ? pick(9000) : pick(1500)),
                                     &position);
        }
        layout_.builder.AddText(makeText(pick(40)) + u" ");
        layout_.builder.EndParagraph();
    }
    EXPECT_EQ(layout_.Layout(), RESULT_END);

    int end = 0;
    for (int page = 0; page < layout_.GetPageCount(); ++page) {
        // Objects on a page without text are skipped together with the page. If there were one,
        // the count would not come down to 0, and the test would fail.
        if (GetColumn(page).GetSize() == 0)
            continue;
        EXPECT_EQ(GetColumn(page).GetPos(), end) << "page " << page;
        // This moves end forward and returns its old value, so start and end enclose the text of
        // this page. The position of each object on the page has to lie between them.
        const int start = std::exchange(end, end + GetColumn(page).GetSize());
        for (const FloatingLayout* layout : layout_.GetPage(page).GetOrderedLayouts()) {
            EXPECT_GE(layout->GetPos(), start) << "page " << page;
            EXPECT_LT(layout->GetPos(), end) << "page " << page;
            // An object too many makes the unsigned count wrap round to a huge number, which fails
            // the check for 0 just as a missing one does.
            --count;
        }
    }
    EXPECT_EQ(count, 0u);
    EXPECT_EQ(end, static_cast<int>(
                       layout_.session.GetDocument()->GetMainStory()->GetRootNode()->GetSize()));
}

// Each seed gives a document of its own and is run as a separate test.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomObjectsTest, testing::Values(6, 10, 15));
