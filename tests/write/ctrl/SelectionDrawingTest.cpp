/*
 * Draws a document onto a canvas that records its calls, and tells from their colours how
 * selections, search matches and the caret are shown. A test builds content, opens the document,
 * selects or searches, and calls Draw before it counts, since the counts cover just the last
 * drawing. Headers and text boxes with page numbers have tests of their own, because the page
 * shows copies of them while the selection may start in the original.
 */
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "support/EditedDocument.h"
#include "support/RecordingCanvas.h"
#include "support/SmallPage.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/ctrl/story/FindContext.h"
#include "write/model/Story.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/CellNode.h"

namespace {

using namespace qro_write_ctrl;

constexpr unsigned int SELECTED = 0x5C0E77D9;
constexpr unsigned int SELECTED_FOCUS = 0x6625B6F1;
constexpr unsigned int FOUND_CURRENT = 0xFF25B6F1;
constexpr unsigned int FOUND = 0x6639CD0C;
constexpr unsigned int CARET = 0xFF006DD7;

class SelectionDrawingTest : public testing::Test {
protected:
    // A test that needs a header sets the properties of the section again, with the header's id.
    SelectionDrawingTest() { builder_.SetSectionProperties(test_support::MakeSmallPage()); }

    void Draw() {
        // Without this, the areas of earlier drawings would be counted, too.
        canvas_.ClearCalls();
        document_.interface.Draw(0, document_.session.GetDocumentId(), canvas_, 0, 0, 600, 800, 600,
                                 800);
    }
    // How many areas or lines were drawn in a colour.
    int Count(unsigned int color) const {
        int count = 0;
        for (const RecordingCanvas::Call& call : canvas_.GetCalls()) {
            const bool draws = call.text.starts_with("Fill") || call.text.starts_with("DrawLine");
            // Adds 1 or 0. Text drawn in the same colour doesn't count, as its calls have another
            // name.
            count += draws && call.color == color;
        }
        return count;
    }
    // Where the text of a colour's areas stands among the calls: whether text follows the first.
    bool IsBehindText(unsigned int color) const {
        bool found = false;
        for (const RecordingCanvas::Call& call : canvas_.GetCalls()) {
            found |= call.text.starts_with("Fill") && call.color == color;
            if (found && call.text.starts_with("DrawString"))
                return true;
        }
        return false;
    }

    // Has to stand before builder_, which refers to a part of it.
    test_support::EditedDocument document_;
    test_support::DocumentBuilder& builder_ = document_.builder;
    RecordingCanvas canvas_;
};

TEST_F(SelectionDrawingTest, ShowsSelectedTextAndCells) {
    builder_.AddParagraph(u"first line");
    builder_.AddParagraph(u"second line");
    builder_.BeginTable(-1, {2000, 2000});
    builder_.BeginRow();
    const int cell = qro_text::NodeUtils::GetAbsStart(builder_.AddCell(u"abc"));
    builder_.AddCell(u"def");
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"behind");
    document_.Open();

    document_.Select(3, 3);
    Draw();
    EXPECT_EQ(Count(SELECTED), 0);
    // The second line begins at 11, so 3 to 15 touches two lines and gives two areas.
    document_.Select(3, 15);
    Draw();
    EXPECT_EQ(Count(SELECTED), 2);
    // Reaches past the three letters of "abc", so the cell is marked as a whole: two lines and one
    // cell make three areas.
    document_.Select(3, cell + 4);
    Draw();
    EXPECT_EQ(Count(SELECTED), 3) << "the cell as one";
    document_.Select(cell + 1, cell + 2);
    Draw();
    EXPECT_EQ(Count(SELECTED), 1);
    document_.session.SetDisplaySelection(false);
    Draw();
    EXPECT_EQ(Count(SELECTED), 0);
}

TEST_F(SelectionDrawingTest, MarksShapesBesideSelectedText) {
    qro_write::ShapePosition place;
    place.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    place.SetXOffset(3000);
    builder_.BeginParagraph();
    builder_.AddText(u"ab");
    builder_.AddShape(1000, 1000, &place);
    builder_.AddText(u"cd");
    builder_.EndParagraph();
    document_.Open();
    // The shape takes up position 2, between "ab" and "cd". The range 0 to 2 stops before it; 0 to
    // 4 takes in the shape and "c", and the shape, which lies off to the side, gets an area of its
    // own.
    document_.Select(0, 2);
    Draw();
    EXPECT_EQ(Count(SELECTED), 1);
    document_.Select(0, 4);
    Draw();
    EXPECT_EQ(Count(SELECTED), 2);
}

TEST_F(SelectionDrawingTest, ShowsWhatWasFound) {
    const qro_write::Story& header = builder_.AddStory(qro_text::NODE_HEADER, u"a word above");
    builder_.SetSectionProperties(test_support::MakeSmallPage(header.GetId()));
    builder_.AddParagraph(u"word and word");
    document_.Open();
    document_.Select(0, 0);
    // There are three matches, one in the header and two in the body. The current one has its own
    // colour, which leaves two for FOUND.
    document_.Run(ActionId::FIND, std::u16string(u"word"), false, false, 0);
    Draw();
    EXPECT_EQ(Count(FOUND_CURRENT), 1);
    EXPECT_EQ(Count(FOUND), 2);
    EXPECT_EQ(Count(SELECTED_FOCUS), 0);
    EXPECT_TRUE(IsBehindText(FOUND_CURRENT));
    // Selects "and", which is no match. While matches are shown, it gets SELECTED_FOCUS in place
    // of SELECTED.
    document_.Select(5, 8);
    Draw();
    EXPECT_EQ(Count(SELECTED_FOCUS), 1);
    EXPECT_EQ(Count(SELECTED), 0);
}

// The page shows a copy of a header with a number, and what is selected stands in the copy.
TEST_F(SelectionDrawingTest, ShowsSelectedAndFoundTextOfACopiedHeader) {
    const qro_write::Story& header = builder_.AddStory(qro_text::NODE_HEADER, u"");
    builder_.AddPageNumber(header);
    builder_.SetSectionProperties(test_support::MakeSmallPage(header.GetId()));
    builder_.AddParagraph(u"body");
    document_.Open();
    document_.Select(0, 0, header.GetId());
    document_.Run(ActionId::SELECT_ALL);
    // The counts below say something about copies only if the selection has left the original
    // header.
    ASSERT_NE(document_.session.GetSelection().GetFocusRange()->storyId, header.GetId());
    Draw();
    EXPECT_GT(Count(SELECTED), 0);
    document_.Run(ActionId::FIND, std::u16string(u"many"), false, false, 0);
    Draw();
    EXPECT_EQ(Count(FOUND_CURRENT), 1);
    EXPECT_EQ(Count(SELECTED_FOCUS), 0) << "the match has its own colour";
}

// The page shows a copy of the box, since its number differs from page to page.
TEST_F(SelectionDrawingTest, ShowsSelectedAndFoundTextOfACopiedTextBox) {
    const qro_write::Story& header = builder_.AddStory(qro_text::NODE_HEADER, u"above");
    const qro_write::Story& box = builder_.AddBoxedPageNumber(header, u"boxed");
    builder_.SetSectionProperties(test_support::MakeSmallPage(header.GetId()));
    builder_.AddParagraph(u"body");
    document_.Open();
    // Selects in the original box, by its id, yet the area has to appear on the copy that is
    // drawn.
    document_.Select(1, 3, box.GetId());
    Draw();
    EXPECT_EQ(Count(SELECTED), 1);
    document_.Run(ActionId::FIND, std::u16string(u"boxed"), false, false, 0);
    Draw();
    EXPECT_EQ(Count(FOUND_CURRENT), 1);
}

TEST_F(SelectionDrawingTest, ShowsTheCaretWhileItBlinks) {
    builder_.AddParagraph(u"text");
    document_.Open();
    document_.Select(2, 2);
    WriteNativeInterface host(document_.interface);
    const int id = document_.session.GetDocumentId();
    // Visible here doesn't mean drawn: the line is missing until the blink state is switched on.
    EXPECT_TRUE(host.IsCaretVisible(id));
    Draw();
    EXPECT_EQ(Count(CARET), 0);
    host.SetCaretBlink(id, true);
    Draw();
    EXPECT_EQ(Count(CARET), 1);
}

}  // namespace
