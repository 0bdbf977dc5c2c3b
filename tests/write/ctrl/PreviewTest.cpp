/*
 * Has the host interface draw small pictures into a pixel page, then checks single pixels, counts
 * of lines and the returned flag. Each test fills the document through its builder first and opens
 * it after that; the drawing calls find the document by its id and draw on the canvas of the
 * test's page. Three of the tests also hold that drawing leaves the document as described before,
 * or the view at its place and zoom. Colors compare as alpha, red, green, blue.
 */
#include <gtest/gtest.h>

#include "common/shapes/FillFormat.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "support/EditedDocument.h"
#include "support/TestPage.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/Shade.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/TableStyleOverride.h"

using namespace qro_write_ctrl;
using test_support::TestPage;

namespace {

constexpr unsigned int WHITE = 0xFFFFFFFF;

// The pictures that galleries and dialogs of the host show.
class PreviewTest : public testing::Test {
protected:
    WriteNativeInterface& host() {
        return static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    }
    // A style refers to its shade by an index into the document's own table of shades, so the
    // shade is registered there first.
    test_support::StyleFormats MakeShaded(qro_common::ColorValue::Rgb color) {
        qro_write::Shade shade(qro_write::Shade::CLEAR);
        shade.SetFill(color);
        test_support::StyleFormats formats;
        formats.cell.emplace().SetShadeIndex(
            document.session.GetDocument()->GetFormatManager().GetShades().Register(shade));
        return formats;
    }

    test_support::EditedDocument document;
    // Read from the document, so it has to stay declared behind it: members are set up in the
    // order of their declaration.
    const int id = document.session.GetDocumentId();
};

TEST_F(PreviewTest, ShowsTheStyleOfATable) {
    document.builder.AddStyle(
        qro_write::Style::TABLE, u"Striped", -1, MakeShaded({0, 200, 0}),
        {{qro_write::TableStyleOverride::FIRST_ROW, MakeShaded({0, 0, 100})}});
    document.builder.AddParagraph(u"text");
    document.Open();
    const std::string before = document.Describe();
    TestPage page(200, 100);
    ASSERT_TRUE(host().DrawPreviewTable(id, u"Striped", 4, 5, page.GetCanvas(), 200, 100));
    // Four rows share 100 pixels, 25 each: y 3 lies in the first row, which takes the override's
    // color (100 is 0x64), and y 90 in the last one, with the color of the whole table (200 is
    // 0xC8).
    EXPECT_EQ(page.GetColor(2, 3), 0xFF000064);
    EXPECT_EQ(page.GetColor(2, 90), 0xFF00C800);
    // A bar for each cell, white on the dark row.
    const auto countBars = [&page](int top, int bottom, unsigned int color) {
        // Counts the places where the color begins, going right, which is why x starts at 1. A bar
        // adds one for each pixel row it covers, so the totals below hold for bars one pixel high.
        int count = 0;
        for (int y = top; y < bottom; ++y) {
            for (int x = 1; x < 190; ++x)
                count += page.GetColor(x, y) == color && page.GetColor(x - 1, y) != color;
        }
        return count;
    };
    EXPECT_EQ(countBars(1, 23, WHITE), 5);
    EXPECT_EQ(countBars(27, 97, 0xFF000000), 15);
    EXPECT_EQ(document.Describe(), before);
    EXPECT_FALSE(host().DrawPreviewTable(id, u"Striped", 0, 5, page.GetCanvas(), 200, 100));
    EXPECT_FALSE(host().DrawPreviewTable(id, u"Striped", 4, 200, page.GetCanvas(), 200, 100));
}

TEST_F(PreviewTest, ShowsBulletsAndNumbers) {
    document.builder.AddParagraph(u"text");
    document.Open();
    const std::string before = document.Describe();
    const struct {
        unsigned int code;
        int itemCount;
    } cases[] = {{0, 0}, {2, 0}, {0x040900D8, 0}, {1, 3}, {0x04090017, 3}, {0xF0000000, 3}};
    for (const auto& [code, itemCount] : cases) {
        TestPage page(200, 200);
        ASSERT_TRUE(host().DrawPreviewList(id, code, u"None", page.GetCanvas(), 200, 200));
        // The lines that stand for text.
        int lineCount = 0;
        // A line counts where its color follows white from above, so a thick one still counts
        // once.
        for (int y = 1; y < 200; ++y)
            lineCount += page.GetColor(150, y) == 0xFFFF00FF && page.GetColor(150, y - 1) == WHITE;
        EXPECT_EQ(lineCount, itemCount) << code;
        EXPECT_GT(page.CountInk(), 300) << code;
    }
    EXPECT_EQ(document.Describe(), before);
}

TEST_F(PreviewTest, ShowsOneShape) {
    document.builder.BeginParagraph();
    qro_drawing::AutoShape& shape = document.builder.AddShape(2000, 1000);
    document.builder.EndParagraph();
    qro_common::FillFormat fill;
    fill.SetFillType(qro_common::FillFormat::SOLID);
    fill.SetColor(qro_common::ColorValue::Rgb(0, 0, 255));
    shape.SetFillFormatIndex(document.session.GetDocument()
                                 ->GetDrawingGroupContainer()
                                 .GetFormatManager()
                                 .GetFillFormats()
                                 .Register(fill));
    document.Open();
    constexpr unsigned int BLUE = 0xFF0000FF;
    TestPage page(200, 150);
    // The shape is twice as wide as high, so at a width of 200 it ends at y 100, between the two
    // pixels checked. The overlay fills the whole height of 150, so there even y 147 is blue.
    ASSERT_TRUE(host().DrawShape(id, page.GetCanvas(), shape.GetShapeId(), 1, 200, 150));
    EXPECT_EQ(page.GetColor(197, 97), BLUE);
    EXPECT_EQ(page.GetColor(197, 102), 0u);  // the host shows it above the page
    ASSERT_TRUE(host().DrawOverlayShape(id, page.GetCanvas(), shape.GetShapeId(), 1, 200, 150));
    EXPECT_EQ(page.GetColor(197, 147), BLUE);
    EXPECT_FALSE(host().DrawShape(id, page.GetCanvas(), 12345, 1, 200, 150));
}

TEST_F(PreviewTest, ShowsAnotherPlaceWithoutGoingThere) {
    document.builder.AddParagraph(u"text");
    document.Open();
    const WriteDocumentView& view = *document.session.GetDocumentView();
    // A copied number, while view refers to the live view, so the checks at the end would notice a
    // drawing call that moved it.
    const int x = view.GetX();
    TestPage page(200, 150);
    const qro_graphics::Rect all(0, 0, 200, 150);
    EXPECT_TRUE(host().DrawFrame(id, page.GetCanvas(), 0.5f, {1000, 1000}, 200, 150, all));
    EXPECT_EQ(page.GetColor(1, 1), WHITE);
    EXPECT_TRUE(host().DrawFrame(id, page.GetCanvas(), 0.5f, {50000, 0}, 200, 150, all));
    EXPECT_NE(page.GetColor(1, 1), WHITE);  // beside the page
    EXPECT_EQ(view.GetX(), x);
    EXPECT_EQ(view.GetZoom(), 1);
    EXPECT_FALSE(host().DrawFrame(id, page.GetCanvas(), 0, {0, 0}, 200, 150, all));
}

}  // namespace
