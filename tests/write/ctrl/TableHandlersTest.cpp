/*
 * Drags the grips of a table and checks the document that results. A drag takes steps in a fixed
 * order: drawing registers the grips, CheckTableHandler takes hold of one at its centre,
 * UpdateTableHandler reports the distance, and the test then runs the matching action to change
 * the document. The tests select a cell or the table before they drag. Distances are given in
 * twips but pass through screen units, so results are compared after rounding or with a tolerance.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "support/EditedDocument.h"
#include "support/RecordingCanvas.h"
#include "support/SmallPage.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/ctrl/render/TableHandler.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

using namespace qro_write_ctrl;
using qro_graphics::Rect;

namespace {

// A table of two rows and three columns between paragraphs, whose grips are dragged.
class TableHandlersTest : public testing::Test {
protected:
    void Open(bool rightToLeft = false) {
        document.builder.AddParagraph(u"first");
        document.builder.AddParagraph(u"second");
        qro_write::TableFormat format;
        format.SetLayout(qro_write::TableFormat::LAYOUT_FIXED);
        format.SetLogicalBidi(rightToLeft);
        document.builder.BeginTable(document.builder.Add(format), {2000, 2000, 2000});
        for (const char16_t* row : {u"ABC", u"DEF"}) {
            document.builder.BeginRow();
            // A pointer into the row's text with length 1 makes a string of one character, so
            // "ABC" fills three cells with A, B and C.
            for (int column = 0; column < 3; ++column)
                document.builder.AddCell({row + column, 1});
            document.builder.EndRow();
        }
        document.builder.EndTable();
        document.builder.AddParagraph(u"third");
        document.builder.AddParagraph(u"fourth");
        document.Open();
    }

    WriteNativeInterface& host() {
        return static_cast<WriteNativeInterface&>(*document.interface.GetModuleNativeInterface(0));
    }
    const qro_text::CompositeNode& GetBody() {
        return *document.session.GetDocument()->GetMainStory()->GetRootNode();
    }
    // Looks the table up by the text of its first cell, so a test can call it again after an
    // action without keeping a node. The first cell has to hold just A, and no paragraph before it
    // may end in one.
    qro_write::TableNode& GetTable() {
        const int position = static_cast<int>(document.GetText().find("A\n"));
        return static_cast<qro_write::TableNode&>(
            *GetNode(GetBody(), qro_text::NODE_TABLE, position, true));
    }
    // Rounds to tens, because a drag passes through screen units: a width of 2296 counts as 2300.
    std::vector<float> GetWidths() {
        std::vector<float> widths = GetTable().GetTableGrid()->GetWidths();
        for (float& width : widths)
            width = std::round(width / 10) * 10;
        return widths;
    }

    // The letters are capitals, so the lower-case paragraphs around the table do not match. The
    // empty range puts the caret into the cell.
    void SelectCell(char letter) {
        const int position = static_cast<int>(document.GetText().find(letter));
        document.Select(position, position);
    }
    // The range starts at the text of the first cell and is as long as the table. The type is set
    // last, on the selection that Select has made.
    void SelectTable() {
        const int start = static_cast<int>(document.GetText().find('A'));
        document.Select(start, start + static_cast<int>(GetTable().GetSize()));
        document.session.GetSelection().SetType(WriteSelection::TABLE);
    }
    // From the top of the first page down.
    std::vector<Rect> FindHandlers(TableHandler::Type type) {
        // Grips of earlier drawings are dropped first, so that the list holds those of the new
        // drawing. The stable sort keeps grips at the same height in the order in which the
        // interface gave them.
        document.session.ClearTableHandlers();
        RecordingCanvas canvas;
        document.interface.Draw(0, id, canvas, 0, 0, 800, 800, 800, 800);
        std::vector<Rect> handlers = host().GetTableHandlerBoundsList(id, type);
        std::ranges::stable_sort(handlers, {}, &Rect::y);
        return handlers;
    }
    // By a distance in twips.
    void Drag(TableHandler::Type type, float dx, float dy) {
        // An assert that fails here leaves only this method, not the test that called it.
        const std::vector<Rect> handlers = FindHandlers(type);
        ASSERT_FALSE(handlers.empty());
        const Rect& handler = handlers.front();
        ASSERT_EQ(host().CheckTableHandler(id, handler.x + handler.width / 2,
                                           handler.y + handler.height / 2),
                  type);
        const WriteDocumentView& view = *document.session.GetDocumentView();
        // The view's own origin is added so that it cancels out in ToScreen. What remains is dx
        // and dy in screen units, however far the view has scrolled.
        const Rect distance = view.ToScreen({static_cast<float>(view.GetTwipX()) + dx,
                                             static_cast<float>(view.GetTwipY()) + dy, 0, 0});
        ASSERT_TRUE(host().UpdateTableHandler(id, distance.x, distance.y));
    }
    // In twips from the top of the first page, wherever the view has scrolled to.
    qro_graphics::Point FindTable() {
        const Rect bounds = FindHandlers(TableHandler::MOVE).front();
        return toPageFlow(*document.session.GetDocumentView(), bounds.x, bounds.y);
    }
    // Drags the whole table, which has to stand there then.
    void MoveBy(float dx, float dy) {
        // The drag goes through screen units, so the place may be off by up to this many twips.
        constexpr float PIXEL = 15;
        const qro_graphics::Point before = FindTable();
        Drag(TableHandler::MOVE, dx, dy);
        EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TABLE_BOUNDS));
        const qro_graphics::Point after = FindTable();
        EXPECT_NEAR(after.x - before.x, dx, PIXEL);
        EXPECT_NEAR(after.y - before.y, dy, PIXEL);
    }

    test_support::EditedDocument document;
    // Has to stay below document, from whose session it is initialised.
    const int id = document.session.GetDocumentId();
};

TEST_F(TableHandlersTest, ResizeColumnsAndRows) {
    Open();
    SelectCell('B');
    Drag(TableHandler::COLUMN_BORDER, 300, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::RESIZE_TABLE_COLUMN_WIDTH));
    // The neighbour pays for the growth, 2000 + 300 against 2000 - 300, so the table stays 6000
    // wide.
    EXPECT_EQ(GetWidths(), std::vector<float>({2000, 2300, 1700}));
    EXPECT_EQ(document.session.GetSelection().GetType(), WriteSelection::CELLS);

    // The last one has no neighbour.
    SelectCell('C');
    Drag(TableHandler::COLUMN_BORDER, 300, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::RESIZE_TABLE_COLUMN_WIDTH));
    // 1700 + 300 = 2000, and the table grows from 6000 to 6300.
    EXPECT_EQ(GetWidths(), std::vector<float>({2000, 2300, 2000}));

    // No column vanishes, and a touch that hardly moves changes nothing.
    SelectCell('A');
    Drag(TableHandler::COLUMN_BORDER, -5000, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::RESIZE_TABLE_COLUMN_WIDTH));
    EXPECT_GE(GetWidths()[0], 300);
    // The second column takes what the first one loses, so both together keep 2000 + 2300.
    EXPECT_EQ(GetWidths()[0] + GetWidths()[1], 4300);
    SelectCell('A');
    Drag(TableHandler::COLUMN_BORDER, 1, 0);
    EXPECT_FALSE(document.RunReversibly(ActionId::RESIZE_TABLE_COLUMN_WIDTH));

    SelectCell('A');
    const Rect before = FindHandlers(TableHandler::MOVE).front();
    Drag(TableHandler::ROW_BORDER, 0, 1000);
    // The action for columns refuses the drag of a row border. The cell is then selected and the
    // border dragged anew for the action that fits.
    EXPECT_FALSE(document.RunReversibly(ActionId::RESIZE_TABLE_COLUMN_WIDTH));
    SelectCell('A');
    Drag(TableHandler::ROW_BORDER, 0, 1000);
    EXPECT_TRUE(document.RunReversibly(ActionId::RESIZE_TABLE_ROW_HEIGHT));
    // Turns a length of 1000 twips into screen units, in which the bounds of the grips are given.
    const float growth = document.session.GetDocumentView()->ToScreen({0, 0, 1000, 0}).width;
    EXPECT_NEAR(FindHandlers(TableHandler::MOVE).front().height, before.height + growth, 2);
}

TEST_F(TableHandlersTest, ResizeColumnsThatRunFromTheRight) {
    Open(true);
    SelectCell('B');
    Drag(TableHandler::COLUMN_BORDER, 300, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::RESIZE_TABLE_COLUMN_WIDTH));
    // B grows to the right at the cost of A, which stands there in this direction. The widths are
    // kept in the order of the text and not from left to right.
    EXPECT_EQ(GetWidths(), std::vector<float>({1700, 2300, 2000}));
}

TEST_F(TableHandlersTest, ResizeTheTable) {
    Open();
    SelectTable();
    Drag(TableHandler::BOTTOM_RIGHT, 3000, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TABLE_BOUNDS));
    // The 3000 twips are shared evenly: 6000 + 3000 = 9000 over three columns.
    EXPECT_EQ(GetWidths(), std::vector<float>({3000, 3000, 3000}));
    EXPECT_FALSE(GetTable().GetTablePosition());
    Drag(TableHandler::TOP_LEFT, 8900, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TABLE_BOUNDS));
    // 9000 - 8900 would leave 100 for all three columns, so each of them stops at 300.
    EXPECT_EQ(GetWidths(), std::vector<float>({300, 300, 300}));
}

TEST_F(TableHandlersTest, MoveTheTable) {
    Open();
    SelectTable();
    // It still covers the place where it was in the text, and then again.
    MoveBy(700, 200);
    // The word "first" and its line end take six characters, so the table still follows "second"
    // in the text although it has moved on the page.
    EXPECT_EQ(document.GetText().find("second\nA"), 6);
    MoveBy(-300, 100);
    // Before another paragraph, and back.
    MoveBy(500, -900);
    EXPECT_EQ(document.GetText().find("A\n"), 0);
    EXPECT_EQ(GetTable().GetTablePosition()->GetVerticalAnchor(),
              qro_write::AnchorValue::PARAGRAPH);
    MoveBy(0, 2500);
}

// The text that flows back takes the first paragraphs there along.
TEST_F(TableHandlersTest, MoveTheTableToAnotherColumnOrPage) {
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    page.GetCols().SetCount(2);
    document.builder.SetSectionProperties(page);
    document.builder.BeginTable(-1, {500, 500});
    for (const char16_t* row : {u"AB", u"CD"}) {
        document.builder.BeginRow();
        document.builder.AddCell({row, 1});
        document.builder.AddCell({row + 1, 1});
        document.builder.EndRow();
    }
    document.builder.EndTable();
    const int lines = document.builder.Add(test_support::MakeExactLines());
    // Enough lines to go on past the first page, so that there is text at both targets of the
    // moves below.
    for (int count = 0; count < 50; ++count)
        document.builder.AddParagraph(u"text", lines);
    document.Open();
    SelectTable();
    MoveBy(3360, 100);
    // Takes the first move back, so that the second one starts from the original place again.
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    MoveBy(0, 6600);
}

// A floating table of two pages still covers both of them while it is dragged.
TEST_F(TableHandlersTest, MoveASplitTableOntoItsOwnSecondPart) {
    document.builder.SetSectionProperties(test_support::MakeSmallPage());
    const int lines = document.builder.Add(test_support::MakeExactLines());
    document.builder.AddParagraph(u"first", lines);
    document.builder.BeginTable(-1, {2900, 2900});
    for (int row = 0; row < 18; ++row) {
        document.builder.BeginRow();
        // Only the first row holds an A, by which GetTable and SelectTable find the table.
        document.builder.AddCell(row ? u"x" : u"A");
        document.builder.AddCell(u"B");
        document.builder.EndRow();
    }
    document.builder.EndTable();
    for (int count = 0; count < 50; ++count)
        document.builder.AddParagraph(u"text", lines);
    document.Open();
    SelectTable();
    // A short move comes first, so that the table already has a position of its own when the long
    // one carries it down to the next page.
    MoveBy(100, 100);
    MoveBy(100, 6600);
}

// The text below moves up when the table leaves it.
TEST_F(TableHandlersTest, MoveTheTableOutOfTheTextAbove) {
    Open();
    SelectTable();
    MoveBy(300, 1300);
    // The two paragraphs before take 6 + 7 = 13 characters. "third" follows them directly, and the
    // table comes after it.
    EXPECT_EQ(document.GetText().find("third\nA"), 13);
}

}  // namespace
