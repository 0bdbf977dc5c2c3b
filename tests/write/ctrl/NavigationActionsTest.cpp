/*
 * Drives the navigation actions of the editor through a whole document session and checks where
 * the caret or the selection ends up. A test builds a document with the builder, opens it, sets a
 * selection or taps a place, runs an action and compares the focus range with positions counted by
 * hand. Building has to come before opening, and a selection has to exist before its edges are
 * read. Headers need care, since a page may show a copy of one: most checks translate the focus
 * back to the original story, while some read it as shown. One trial runs seeded random steps and
 * checks only that the range stays within its story.
 */
#include <algorithm>
#include <cmath>
#include <functional>
#include <random>
#include <string>

#include <gtest/gtest.h>

#include "base/environment/Environment.h"
#include "common/graphics/Rect.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/model/AutoShape.h"
#include "math/model/MathPlainNodes.h"
#include "support/EditedDocument.h"
#include "support/EquationWriter.h"
#include "support/RandomWriter.h"
#include "support/SmallPage.h"
#include "support/StoryNodes.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/editing/text/TypedContents.h"
#include "write/ctrl/layout/pages/HeaderFooterInstanceManager.h"
#include "write/ctrl/layout/pages/HeaderFooterInstances.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/navigation/FindQueries.h"
#include "write/ctrl/navigation/GoToTarget.h"
#include "write/ctrl/navigation/SelectionDrag.h"
#include "write/ctrl/navigation/WordSelection.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/CellNode.h"

namespace {

using qro_ctrl::NavigationKey;
using enum qro_ctrl::NavigationKey;
using namespace qro_write_ctrl;
using test_support::EditedDocument;

// Selects, moves, drags and searches at random, and expects a selection that edits can use.
void tryActions(qro_ctrl::NativeInterface& interface, WriteDocumentSession& session, int count,
                unsigned int seed) {
    // The generator depends on the seed alone, so a failing step comes up again with the same seed
    // and library. A pick that is added or removed changes all the steps after it.
    std::mt19937 random(seed);
    // Gives 0 to limit - 1, so the limit has to be at least 1: pick(4) == 0 is true about once in
    // four times.
    const auto pick = [&random](int limit) {
        return std::uniform_int_distribution(0, limit - 1)(random);
    };
    const auto run = [&](unsigned int actionId, const auto&... values) {
        interface.Run(0, actionId, session.GetDocumentId(), values...);
    };
    constexpr float WIDTH = 600;
    constexpr float HEIGHT = 800;
    for (int step = 0; step < count; ++step) {
        const auto x = static_cast<float>(pick(static_cast<int>(WIDTH)));
        const auto y = static_cast<float>(pick(static_cast<int>(HEIGHT)));
        // Of the 12 values, 0 and 1 both tap, and 8 to 11 have no case and reach the default. Keys
        // thus make up a third of the steps, taps a sixth and the other kinds a twelfth each.
        const int action = pick(12);
        switch (action) {
            case 0:
            case 1:
                run(ActionId::INFORM_POSITION, x, y, pick(4) == 0, pick(3) == 0, true);
                run(ActionId::SELECT_POSITION);
                break;
            case 2: {
                unsigned int selected = 0;
                for (const unsigned int event : {0, 1, 2})
                    run(ActionId::MOVE_SELECTION, x, y, event, &selected);
                break;
            }
            case 3:
                // The flag that picks the handle is drawn again for each event, so the second
                // event may name the other handle than the first. Only two events are sent, which
                // leaves the next step to begin without a closing one.
                for (const unsigned int event : {0, 1})
                    run(ActionId::MOVE_SELECTION_HANDLER, x, y, event, pick(2) == 0);
                break;
            case 4:
                run(pick(2) == 0 ? ActionId::SELECT_WORD : ActionId::SELECT_PARAGRAPH);
                break;
            case 5:
                run(ActionId::FIND, std::u16string(pick(2) == 0 ? u"e" : u"the"), false, false,
                    pick(2));
                break;
            case 6:
                run(ActionId::GO_TO, pick(2), pick(5), pick(3));
                break;
            case 7:
                run(pick(2) == 0 ? ActionId::SELECT_NEXT_WORD
                                 : ActionId::MOVE_TO_SELECTION_WORD_START);
                break;
            default:
                run(ActionId::NAVIGATE, pick(8), pick(2) == 0, pick(3) == 0);
        }
        const WriteSelection& selection = session.GetSelection();
        // Without a focus range there is nothing to check, and the next step begins from that
        // state, which the actions have to bear as well.
        const Range* focus = selection.GetFocusRange();
        if (!focus)
            continue;
        const qro_write::Story* story = session.GetDocument()->GetStory(focus->storyId);
        // A failed ASSERT returns from this function only, which is why it has to be void. The
        // caller goes on with its next seed.
        ASSERT_NE(story, nullptr) << "step " << step << ", action " << action;
        const int size = static_cast<int>(story->GetRootNode()->GetSize());
        // Low and high are compared rather than start and end, because a range that was extended
        // backwards has its start behind its end.
        ASSERT_GE(focus->GetLow(), 0) << "step " << step << ", action " << action;
        ASSERT_LE(focus->GetHigh(), size) << "step " << step << ", action " << action;
        // A range may reach up to the size, but a caret has to stay in front of the last paragraph
        // mark. In a story of size 32, a selection may end at 32 and a caret stands at 31 at most.
        if (focus->IsEmpty())
            ASSERT_LT(focus->start, size) << "step " << step << ", action " << action;
    }
}

// Holds one document with its session for a test, and turns key presses and taps into the edges of
// the resulting selection. The edges keep their direction: the first is the fixed side, the second
// the one that moves, so {20, 17} was extended backwards.
class NavigationActionsTest : public testing::Test {
protected:
    using Edges = std::pair<int, int>;

    // Small pages make lines wrap and pages fill after little text. A test that sets its own
    // section properties replaces these, so it has to begin with a small page again if it counts
    // on the size.
    NavigationActionsTest() { builder_.SetSectionProperties(test_support::MakeSmallPage()); }

    // Opens pages whose header shows their number, and answers the original of the header.
    const qro_write::Story& OpenNumberedPage(int number = 1) {
        // The header has to exist before the section can refer to its id, and both have to be set
        // before the document opens. Callers therefore add nothing to the builder afterwards and
        // don't open the document again.
        const qro_write::Story& header = builder_.AddStory(qro_text::NODE_HEADER, u"");
        builder_.AddPageNumber(header);
        qro_write::SectionProperties page = test_support::MakeSmallPage(header.GetId());
        page.SetPageNumberStart(number);
        // The start number goes with a flag that says it was given; the two are set together.
        page.SetPageNumberStartGiven(true);
        builder_.SetSectionProperties(page);
        builder_.AddParagraph(u"body");
        document_.Open();
        return header;
    }

    // The focus range, in the text that edits change: a page may show a copy of it.
    Range GetEditedRange() const {
        // Works on a copy of the selection, since the adjustment changes what it is given. The
        // session keeps its focus in the story that the page shows. There has to be a focus range,
        // as the result is read without a check for null.
        WriteSelection edited = selection_;
        adjustHeaderFooterInstanceToOriginalStoryId(session_, edited);
        return *edited.GetFocusRange();
    }
    // Its start and its end.
    Edges Selected() const {
        const Range focus = GetEditedRange();
        return {focus.start, focus.end};
    }
    // Starts from whatever selection the last action left, so presses in a row build on each
    // other, including the place across the line that moves up and down keep. PressFrom sets a new
    // selection first.
    Edges Press(NavigationKey key, bool extend = false, bool byWord = false) {
        document_.Run(ActionId::NAVIGATE, static_cast<int>(key), extend, byWord);
        return Selected();
    }
    Edges PressFrom(int start, int end, NavigationKey key, bool extend = false,
                    bool byWord = false) {
        document_.Select(start, end);
        return Press(key, extend, byWord);
    }
    // In pixels of the view, a little to the right of where the caret would stand.
    qro_graphics::Point FindPlace(int position, int storyId = -1) {
        // The layout must not change between the query and the conversion to the screen. The lock
        // ends with this method, so an action that is run with the result starts without it.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        // A story id of -1 stands for the body. The last argument asks for the forward side of a
        // position, which matters where a line wraps: the place is then at the start of the
        // following line.
        M2VParam query(session_, storyId, position, true);
        session_.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0, true);
        const qro_graphics::Rect place = session_.GetDocumentView()->ToScreen(query.caretRect);
        // Two pixels to the right and half way down the line keep the point off the borders
        // between characters and lines, so that a tap there comes back to the same position.
        return {place.x + 2, place.y + place.height / 2};
    }
    // Takes two actions in this order: the first tells the place, the second puts the selection
    // there. The enter flag is needed to go from the body into a header and back, but not for
    // further taps in the same story.
    void Tap(int position, int storyId = -1, bool enter = false) {
        const qro_graphics::Point place = FindPlace(position, storyId);
        document_.Run(ActionId::INFORM_POSITION, place.x, place.y, false, enter, true);
        document_.Run(ActionId::SELECT_POSITION);
    }

    // Has to stay the first member: the references below are bound in the order of their
    // declaration and lead into this object. They show the current state after each action, so
    // tests need not fetch the selection again.
    EditedDocument document_;
    test_support::DocumentBuilder& builder_ = document_.builder;
    WriteDocumentSession& session_ = document_.session;
    const WriteSelection& selection_ = session_.GetSelection();
};

TEST_F(NavigationActionsTest, KeysMoveTheCaret) {
    builder_.AddParagraph(u"wide line here");  // 0 to 14
    builder_.AddParagraph(u"i");               // 15, 16
    builder_.AddParagraph(u"wide line here");  // 17 to 31
    document_.Open();

    // Without extend, an arrow first collapses a range to the side it points to: 3 to 7 becomes 3
    // with left and 7 with right, with no further step.
    EXPECT_EQ(PressFrom(7, 7, NAVIGATION_RIGHT), Edges(8, 8));
    EXPECT_EQ(Press(NAVIGATION_LEFT), Edges(7, 7));
    EXPECT_EQ(PressFrom(3, 7, NAVIGATION_LEFT), Edges(3, 3));
    EXPECT_EQ(PressFrom(3, 7, NAVIGATION_RIGHT), Edges(7, 7));
    // The short line in between doesn't change the place.
    EXPECT_EQ(PressFrom(7, 7, NAVIGATION_DOWN), Edges(16, 16));
    // Position 7 of the first line would be 15 + 7 in the second, which ends at 16 already. The
    // third line begins at 17, and 17 + 7 gives 24, so the place was kept from the first press.
    // Another press has no line to go to and changes nothing.
    EXPECT_EQ(Press(NAVIGATION_DOWN), Edges(24, 24));
    EXPECT_EQ(Press(NAVIGATION_DOWN), Edges(24, 24));

    EXPECT_EQ(Press(NAVIGATION_LINE_START), Edges(17, 17));
    EXPECT_EQ(Press(NAVIGATION_LINE_END), Edges(31, 31));
    EXPECT_EQ(Press(NAVIGATION_LINE_START, false, true), Edges(0, 0));
    // An extended selection takes the last paragraph mark as well and reaches the size, 32. The
    // caret in the next check stops in front of that mark, at 31.
    EXPECT_EQ(Press(NAVIGATION_LINE_END, true, true), Edges(0, 32));
    EXPECT_EQ(Press(NAVIGATION_LINE_END, false, true), Edges(31, 31));

    // Position 7 is inside "line", which covers 5 to 9: to the right the caret goes to the word's
    // end, to the left to its start.
    EXPECT_EQ(PressFrom(7, 7, NAVIGATION_RIGHT, false, true), Edges(9, 9));
    EXPECT_EQ(PressFrom(7, 7, NAVIGATION_LEFT, false, true), Edges(5, 5));
    // With the word flag, down goes to the start of the next paragraph, 15, and up to the start of
    // the present one, 17. The anchor at 20 stays where it was.
    EXPECT_EQ(PressFrom(7, 7, NAVIGATION_DOWN, false, true), Edges(15, 15));
    EXPECT_EQ(PressFrom(20, 20, NAVIGATION_UP, true, true), Edges(20, 17));
}

TEST_F(NavigationActionsTest, TheEndOfALineStaysOnIt) {
    builder_.AddParagraph(
        u"words that need more than one single line on such a small page, and "
        u"then still go on to another");
    document_.Open();
    // Answers where the line of the caret begins. The bias of the focus has to go into the query,
    // because the position at a wrap is both the end of one line and the start of the next.
    const auto getLine = [this] {
        const Range& focus = *selection_.GetFocusRange();
        M2VParam query(session_, focus.storyId, focus.end, focus.endBias == Range::FORWARD);
        session_.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0, true);
        return query.context.line.start;
    };
    const Edges end = PressFrom(3, 3, NAVIGATION_LINE_END);
    EXPECT_GT(end.first, 30);
    // The caret is at the wrap but still belongs to the first line, so the line start leads to 0
    // from here.
    EXPECT_EQ(getLine(), 0);
    EXPECT_EQ(Press(NAVIGATION_LINE_START), Edges(0, 0));
    // The same position, selected anew instead of reached by the key, belongs to the second line.
    // Its line start is the position itself, and nothing moves.
    EXPECT_EQ(PressFrom(end.first, end.first, NAVIGATION_LINE_START), end);
}

TEST_F(NavigationActionsTest, SelectionsTakeFieldsAndCellsAsAWhole) {
    builder_.BeginParagraph();
    builder_.AddText(u"ab");
    builder_.BeginField();  // 2
    builder_.AddText(u"code");
    builder_.SeparateField();  // 7
    builder_.AddText(u"seen");
    builder_.EndField();  // 12
    builder_.AddText(u"cd");
    builder_.EndParagraph();
    builder_.BeginTable(-1, {2000, 2000});
    builder_.BeginRow();
    // Positions of cells are taken from the nodes, so that the checks don't depend on how many
    // positions the table itself takes in front of them.
    const int first = qro_text::NodeUtils::GetAbsStart(builder_.AddCell(u"xy"));
    const int second = qro_text::NodeUtils::GetAbsStart(builder_.AddCell(u"z"));
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"behind");
    document_.Open();

    // The field covers 2 to 13 with its three marks. An extension that steps on its beginning
    // jumps over all of it, and one step back gives it up as a whole.
    EXPECT_EQ(PressFrom(1, 2, NAVIGATION_RIGHT, true), Edges(1, 13));
    EXPECT_EQ(Press(NAVIGATION_LEFT, true), Edges(1, 2));
    // The selection begins inside the shown result and leaves it to the left. The anchor then
    // moves from 8 to 13, behind the field, so that the range 13 to 2 has the field as a whole. As
    // long as both ends stay in the result, as from 9 to 10, single characters can be selected.
    EXPECT_EQ(PressFrom(8, 8, NAVIGATION_LEFT, true), Edges(13, 2));
    EXPECT_EQ(PressFrom(9, 9, NAVIGATION_RIGHT, true), Edges(9, 10));

    // Text doesn't leave its cell; what reaches its end selects it, and then goes on by cells.
    EXPECT_EQ(PressFrom(first - 1, first - 1, NAVIGATION_RIGHT, true), Edges(first - 1, first));
    EXPECT_EQ(Press(NAVIGATION_RIGHT, true), Edges(first - 1, first));
    // The text "xy" ends with the mark of its cell at first + 2, so the cell covers first to first
    // + 3. Reaching that mark turns the text selection into one of cells, and the anchor goes back
    // from first + 1 to first.
    EXPECT_EQ(PressFrom(first + 1, first + 2, NAVIGATION_RIGHT, true), Edges(first, first + 3));
    EXPECT_EQ(selection_.GetType(), WriteSelection::CELLS);
    Press(NAVIGATION_RIGHT, true);
    EXPECT_EQ(selection_.GetRanges(selection_.GetFocusRange()->storyId)->size(), 2u);
    // Down leaves the cells for the paragraph below the table: "z", the mark of its cell and the
    // end of the row take three positions from second on.
    EXPECT_EQ(Press(NAVIGATION_DOWN), Edges(second + 3, second + 3));
    EXPECT_EQ(selection_.GetType(), WriteSelection::TEXT);
}

TEST_F(NavigationActionsTest, ArrowsPassFieldsThatShowTheirInstruction) {
    builder_.BeginParagraph();
    // The second field can only be begun after the text between them, so its entry is filled in
    // further down.
    qro_write::Field* fields[] = {&builder_.BeginField(), nullptr};  // 0
    builder_.AddText(u"ab");
    builder_.SeparateField();  // 3
    builder_.AddText(u"hidden");
    builder_.EndField();  // 10
    builder_.AddText(u"cd");
    fields[1] = &builder_.BeginField();  // 13
    builder_.AddText(u"ef");
    builder_.EndField();  // 16, without a result
    builder_.AddText(u"gh");
    builder_.EndParagraph();
    // The flag is set before the document opens, so that the first layout shows the instructions
    // already.
    for (qro_write::Field* field : fields)
        field->SetFlag(qro_write::Field::FLAG_CODE_SHOWN, true);
    document_.Open();

    document_.Select(0, 0);
    // While the instruction is shown, the result from 4 to 10 is not, so the caret jumps from 3 to
    // 11. The second field has no result, and the caret passes each of its positions from 13 to
    // 17.
    for (const int position : {1, 2, 3, 11, 12, 13, 14, 15, 16, 17, 18, 19})
        EXPECT_EQ(Press(NAVIGATION_RIGHT), Edges(position, position));
    // An extension to the left takes the fields whole, unlike the plain caret: it goes from 17 to
    // 13 and from 11 to 0, while the anchor stays at 19.
    for (const int position : {18, 17, 13, 12, 11, 0})
        EXPECT_EQ(Press(NAVIGATION_LEFT, true), Edges(19, position));
}

TEST_F(NavigationActionsTest, ArrowsPointTheirWayInAnyText) {
    using qro_text::TextDirectionValue;
    qro_text::ParagraphFormat paragraph;
    paragraph.SetBidi(true);
    const int mirrored = builder_.Add(paragraph);
    qro_text::RunFormat run;
    run.SetRtl(true);
    const int rightToLeft = builder_.Add(run);
    std::vector<int> places;
    // Each text direction is tried with left-to-right and right-to-left paragraphs, which makes
    // six places. In turned cells the next line lies beside the present one, so a key has to work
    // along the text for some directions and across it for others.
    for (const int flow :
         {TextDirectionValue::LR_TB, TextDirectionValue::TB_RL, TextDirectionValue::BT_LR}) {
        qro_write::CellFormat cell;
        cell.SetTextFlow(flow);
        builder_.BeginTable(-1, {3000, 3000});
        builder_.BeginRow();
        for (const bool isMirrored : {false, true}) {
            const int start =
                qro_text::NodeUtils::GetAbsStart(builder_.BeginCell(builder_.Add(cell)));
            for (int line = 0; line < 3; ++line) {
                builder_.AddParagraph(isMirrored ? u"\u05E9\u05DC\u05D5\u05DD" : u"word",
                                      isMirrored ? mirrored : -1, isMirrored ? rightToLeft : 0);
            }
            // Both words have four letters and a paragraph mark, so the second paragraph begins at
            // start + 5, and start + 7 is between its second and third letter. A line and a letter
            // remain on each side for the keys to go to.
            places.push_back(start + 7);  // in the middle of the second one
            builder_.EndCell();
        }
        builder_.EndRow();
        builder_.EndTable();
        // Text between the tables keeps them apart.
        builder_.AddParagraph(u"between");
    }
    document_.Open();
    for (const int place : places) {
        const qro_graphics::Point from = FindPlace(place);
        // Each key starts again from the same place. What counts is the way on the screen between
        // the two carets, not whether the position grows or shrinks, as that differs with the
        // direction of the text.
        const auto getWay = [&](NavigationKey key) {
            return FindPlace(PressFrom(place, place, key).first) - from;
        };
        // More than two pixels are asked for, so that a caret which hardly moves doesn't count as
        // a step.
        EXPECT_LT(getWay(NAVIGATION_UP).y, -2) << place;
        EXPECT_LT(getWay(NAVIGATION_LEFT).x, -2) << place;
        EXPECT_GT(getWay(NAVIGATION_DOWN).y, 2) << place;
        EXPECT_GT(getWay(NAVIGATION_RIGHT).x, 2) << place;
    }
}

TEST_F(NavigationActionsTest, KeysLeaveSelectedCells) {
    // A merged cell spans rows: one cell restarts the merge, and the one below it continues it
    // without text of its own.
    const auto addMerged = [this](std::u16string_view text, qro_write::CellFormat::MERGE merge) {
        qro_write::CellFormat format;
        format.SetVMerge(merge);
        return &builder_.AddCell(text, builder_.Add(format));
    };
    // The nodes are kept and their starts read only when needed, after the whole document has been
    // built.
    const auto getStart = [](const qro_write::CellNode* cell) {
        return qro_text::NodeUtils::GetAbsStart(*cell);
    };
    builder_.AddParagraph(u"above");
    builder_.BeginTable(-1, {3000, 2000});
    builder_.BeginRow();
    qro_write::CellNode* merged = addMerged(u"merged", qro_write::CellFormat::MERGE_RESTART);
    builder_.AddCell(u"b");
    builder_.EndRow();
    builder_.BeginRow();
    addMerged(u"", qro_write::CellFormat::MERGE_CONTINUE);
    qro_write::CellNode* beside = &builder_.AddCell(u"c");
    builder_.EndRow();
    builder_.BeginRow();
    qro_write::CellNode* outer = &builder_.BeginCell();
    builder_.BeginTable(-1, {1000, 1000});
    builder_.BeginRow();
    qro_write::CellNode* nested = &builder_.AddCell(u"x");
    builder_.AddCell(u"y");
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"");
    builder_.EndCell();
    qro_write::CellNode* last = &builder_.AddCell(u"d");
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"below");
    document_.Open();

    // Selects the cell itself and not its text, after a caret has been put in it. Only the first
    // edge is compared, which is where the caret ends up.
    const auto pressFrom = [&](qro_write::CellNode* cell, NavigationKey key) {
        document_.Select(getStart(cell), getStart(cell));
        SelectCells(session_, *cell, *cell);
        return Press(key).first;
    };
    // The caret goes up to the end of "above", position 5. Down from the merged cell, it passes
    // the row that only continues the merge, and stops in the first cell of the nested table.
    EXPECT_EQ(pressFrom(merged, NAVIGATION_UP), 5);
    EXPECT_EQ(pressFrom(merged, NAVIGATION_DOWN), getStart(nested));
    // The cell right above is the empty continuation; the caret goes to the cell that holds the
    // text of the merge.
    EXPECT_EQ(pressFrom(outer, NAVIGATION_UP), getStart(merged));
    EXPECT_EQ(pressFrom(outer, NAVIGATION_RIGHT), getStart(last));
    // The end of the row above is no place for a caret.
    EXPECT_EQ(pressFrom(nested, NAVIGATION_UP), getStart(beside) + 1);

    SelectCells(session_, *outer, *outer);
    Press(NAVIGATION_RIGHT, true);
    EXPECT_EQ(selection_.GetRanges(selection_.GetFocusRange()->storyId)->size(), 2u);
    // The extension adds the neighbour as a second range, and the dot range is the cell that was
    // reached last. To the left it works the same way, with the dot on the outer cell and not on
    // one of the table nested in it.
    EXPECT_EQ(selection_.GetDotRange().GetLow(), getStart(last));
    SelectCells(session_, *last, *last);
    Press(NAVIGATION_LEFT, true);
    EXPECT_EQ(selection_.GetDotRange().GetLow(), getStart(outer));
}

TEST_F(NavigationActionsTest, PageKeysTakeTheViewWithThem) {
    for (int line = 0; line < 60; ++line)
        builder_.AddParagraph(u"line", builder_.Add(test_support::MakeExactLines()));
    document_.Open();
    // A view lower than a page makes the page keys scroll within pages, and lets the scroll
    // position show that the view moved along with the caret.
    session_.GetDocumentView()->SetSize(600, 200);
    ASSERT_GT(session_.GetDocumentView()->GetPageCount(), 3);
    document_.Select(2, 2);
    const int y = session_.GetDocumentView()->GetY();
    const Edges below = Press(NAVIGATION_PAGE_DOWN);
    EXPECT_GT(below.first, 2);
    EXPECT_GT(session_.GetDocumentView()->GetY(), y);
    Press(NAVIGATION_PAGE_UP);
    EXPECT_LT(Selected().first, below.first);
    // One page down and one up bring the view back to the pixel. The caret is only asked to have
    // moved up again.
    EXPECT_EQ(session_.GetDocumentView()->GetY(), y);
    // Ten lines fit a page.
    EXPECT_EQ(PressFrom(2, 2, NAVIGATION_PAGE_DOWN, false, true), Edges(50, 50));
    EXPECT_EQ(Press(NAVIGATION_PAGE_DOWN, false, true), Edges(100, 100));
    EXPECT_EQ(Press(NAVIGATION_PAGE_UP, false, true), Edges(50, 50));
}

TEST_F(NavigationActionsTest, PageKeysPassTextBoxesAndNotes) {
    qro_write::ShapePosition behind;
    behind.SetWrapType(qro_write::ShapePositionValue::BEHIND_TEXT);
    for (int line = 0; line < 60; ++line) {
        builder_.BeginParagraph(builder_.Add(test_support::MakeExactLines()));
        builder_.AddText(u"line");
        // Boxes behind the text lie where the page key would look for a line, and footnotes stand
        // at the bottom of the page. Either could draw the caret into another story.
        if (line % 10 == 0)
            builder_.AddTextBox(builder_.AddShape(3000, 3900, &behind), u"boxed");
        if (line % 10 == 5)
            builder_.AddFootnote(u"note");
        builder_.EndParagraph();
    }
    document_.Open();
    session_.GetDocumentView()->SetSize(600, 100);
    document_.Select(1, 1);
    const int storyId = selection_.GetFocusRange()->storyId;
    int last = 1;
    for (int press = 0; press < 15; ++press) {
        const Edges selected = Press(NAVIGATION_PAGE_DOWN, true);
        ASSERT_EQ(selection_.GetFocusRange()->storyId, storyId) << "behind " << last;
        ASSERT_EQ(selected.first, 1);
        // Equal ends are allowed, because a single press may find no further line. That the
        // selection gets ahead at all is checked once behind the loop, by the page it reached.
        ASSERT_GE(selected.second, last);
        last = selected.second;
    }
    EXPECT_GT(selection_.GetAdjacentPageIndex(), 2);
}

TEST_F(NavigationActionsTest, FindsWords) {
    builder_.AddParagraph(u"one  two, abc\uD55C\uAD6D!");  // 0 to 16
    builder_.BeginTable(-1, {2000});
    builder_.BeginRow();
    const int cell = qro_text::NodeUtils::GetAbsStart(builder_.AddCell(u"in"));
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"end");
    document_.Open();
    // Pairs a caret position with the word that is expected around it. Positions on a border
    // between two kinds of characters are the ones worth keeping when this table changes.
    const struct {
        int position;
        Edges word;
    } cases[] = {
        {0, {0, 3}},
        {2, {0, 3}},
        {3, {0, 3}},
        {4, {3, 5}},
        {8, {8, 9}},
        {11, {10, 13}},
        {13, {13, 15}},
        {15, {15, 16}},
        {16, {15, 16}},
        {cell, {cell, cell + 2}},
        {cell + 2, {cell, cell + 2}},
    };
    // A space behind a word belongs to the word in front: 3 gives "one", while 4, between two
    // spaces, gives the spaces 3 to 5. A comma counts by itself, so 8 gives 8 to 9. Latin and
    // Korean letters are separate words that meet at 13. At the mark of a paragraph or cell, as at
    // 16, the last word before it is taken.
    for (const auto& test : cases) {
        document_.Select(test.position, test.position);
        EXPECT_TRUE(document_.Run(ActionId::SELECT_WORD));
        EXPECT_EQ(Selected(), test.word) << test.position;
    }
    document_.Select(5, 5);
    document_.Run(ActionId::SELECT_PARAGRAPH);
    // The paragraph includes its mark: 16 characters and the mark end at 17.
    EXPECT_EQ(Selected(), Edges(0, 17));
    document_.Run(ActionId::SELECT_ALL);
    EXPECT_EQ(Selected().second,
              static_cast<int>(session_.GetDocument()->GetMainStory()->GetRootNode()->GetSize()));
}

TEST_F(NavigationActionsTest, GoesThroughWordsWithoutDigits) {
    builder_.AddParagraph(u"ab1 cd 12 ef gh");
    document_.Open();
    document_.Select(0, 0);
    // The words lie at 0 to 3, 4 to 6, 7 to 9, 10 to 12 and 13 to 15. From the start the first
    // step goes to "cd", and the second one to "gh", which is the last, so a third answers false
    // and finds nothing to select.
    EXPECT_TRUE(document_.Run(ActionId::SELECT_NEXT_WORD));
    EXPECT_EQ(Selected(), Edges(4, 6));
    EXPECT_TRUE(document_.Run(ActionId::SELECT_NEXT_WORD));
    EXPECT_EQ(Selected(), Edges(13, 15));
    EXPECT_FALSE(document_.Run(ActionId::SELECT_NEXT_WORD));
    // The first call brings the caret to 0. The second finds it there already and answers false.
    EXPECT_TRUE(document_.Run(ActionId::MOVE_TO_SELECTION_WORD_START));
    EXPECT_EQ(Selected(), Edges(0, 0));
    EXPECT_FALSE(document_.Run(ActionId::MOVE_TO_SELECTION_WORD_START));
    EXPECT_TRUE(document_.Run(ActionId::REMOVE_SELECTION));
    // From here on the edges can't be read, as there is no focus range. Only what the action
    // answers can be checked.
    EXPECT_EQ(selection_.GetFocusRange(), nullptr);
    EXPECT_FALSE(document_.Run(ActionId::SELECT_WORD));
}

// An application takes the caret away for reading.
TEST_F(NavigationActionsTest, BeginAtTheBodyWhenNothingIsSelected) {
    builder_.AddParagraph(u"some text");
    document_.Open();
    const auto find = [this](const std::u16string& text) {
        return document_.Run(ActionId::FIND, text, false, false, 0);
    };
    // Each entry is an action with the range it has to make out of nothing. The text has nine
    // characters and a mark, so everything is 0 to 10, and "text" is 5 to 9.
    const struct {
        std::function<bool()> run;
        Edges selected;
    } cases[] = {
        {[&] { return find(u"text"); }, {5, 9}},
        {[&] { return document_.Run(ActionId::SELECT_ALL); }, {0, 10}},
        {[&] { return document_.Run(ActionId::GO_TO, 0, 1, 0); }, {0, 0}},
        {[&] { return setRange(document_.session, 2, 4); }, {2, 4}},
        {[&] { return setRange(document_.session, 0, 0); }, {0, 0}},
    };
    for (const auto& [run, selected] : cases) {
        // Takes away what the case before has left, so that no action can start from an earlier
        // selection. The check for null has to stay in front of the call that reads the edges.
        ASSERT_TRUE(document_.Run(ActionId::REMOVE_SELECTION));
        EXPECT_TRUE(run());
        ASSERT_NE(selection_.GetFocusRange(), nullptr);
        EXPECT_EQ(Selected(), selected);
        EXPECT_EQ(selection_.GetType(), WriteSelection::TEXT);
    }
    ASSERT_TRUE(document_.Run(ActionId::REMOVE_SELECTION));
    // An action that finds nothing must not leave a caret behind as a side effect, not even at the
    // start of the body.
    find(u"nowhere");
    EXPECT_FALSE(document_.Run(ActionId::GO_TO, static_cast<int>(GoToKind::COMMENT), 1, 0))
        << "there is no comment";
    EXPECT_EQ(selection_.GetFocusRange(), nullptr) << "a caret came up";
}

TEST_F(NavigationActionsTest, TapsPutTheCaret) {
    const int header = builder_.AddStory(qro_text::NODE_HEADER, u"above").GetId();
    builder_.SetSectionProperties(test_support::MakeSmallPage(header));
    builder_.AddParagraph(u"some text");
    document_.Open();
    document_.Select(0, 0);
    Tap(6);
    EXPECT_EQ(Selected(), Edges(6, 6));
    Tap(2, header, true);
    // This header has no page number, and the focus carries the id of the header itself, so it can
    // be compared without going through the original.
    EXPECT_EQ(selection_.GetFocusRange()->storyId, header);
    EXPECT_TRUE(selection_.GetHeaderFooterEditing());
    Tap(2, header);
    EXPECT_EQ(Selected(), Edges(2, 2));
    // The body was left with its caret at 6. The tap that goes back has to count with its own
    // place, 3, and end the editing of the header.
    Tap(3, -1, true);
    EXPECT_EQ(Selected(), Edges(3, 3)) << "not where it was left";
    EXPECT_FALSE(selection_.GetHeaderFooterEditing());
    Tap(2, header);
    EXPECT_NE(selection_.GetFocusRange()->storyId, header) << "it has to be entered";
}

// A page shows a copy of its header, in which the page's number takes another length.
TEST_F(NavigationActionsTest, TapsOnACopyLeadToItsOriginal) {
    const qro_write::Story& header = OpenNumberedPage();

    document_.Select(0, 0, header.GetId());
    const auto& manager = *session_.GetHeaderFooterInstanceManager();
    const auto& stories = session_.GetDocument()->GetStories();
    // Stories are listed by id. The copy is the one whose original, as the manager knows it, is
    // the header.
    const auto copy = std::ranges::find_if(stories, [&](const auto& entry) {
        return manager.GetOriginalHeaderFooterStoryId(entry.first) == header.GetId();
    });
    ASSERT_NE(copy, stories.end());
    // "many" begins as far before the end in both.
    const auto find = [](const qro_write::Story& story) {
        const std::u16string text = test_support::GetLeafText(*story.GetRootNode());
        return static_cast<int>(text.find(u"many"));
    };
    const int shown = find(*copy->second);
    const int position = find(header);
    // If the number had the same length in both, a position taken from the wrong story would go
    // unnoticed, so the test asks for a difference first.
    ASSERT_NE(shown, position);
    // Asked for a place in the original, the layout answers with the matching place in the copy
    // that is shown.
    EXPECT_EQ(FindPlace(shown, copy->first).x, FindPlace(position, header.GetId()).x);
    Tap(shown, copy->first, true);
    EXPECT_EQ(GetEditedRange().storyId, header.GetId());
    EXPECT_EQ(Selected(), Edges(position, position));
    EXPECT_EQ(Press(NAVIGATION_RIGHT), Edges(position + 1, position + 1));
    // The line end takes the paragraph mark with it: from the start of "many", four letters and
    // the mark make 5, though the selection itself begins one letter later.
    EXPECT_EQ(Press(NAVIGATION_LINE_END, true).second - position, 5);
    EXPECT_EQ(GetEditedRange().storyId, header.GetId());
}

// The original may have a shorter number.
TEST_F(NavigationActionsTest, TapsOnAPageNumberLeadBehindIt) {
    const qro_write::Story& header = OpenNumberedPage(1234);

    document_.Select(0, 0, header.GetId());
    // Changing the paragraph leaves the focus in the copy that the page shows, as the check below
    // confirms. From there on, positions count in the copy with its four digits.
    document_.Run(ActionId::CHANGE_PARAGRAPH_ALIGN, 1);
    const int copy = selection_.GetFocusRange()->storyId;
    ASSERT_NE(copy, header.GetId());
    const std::u16string text =
        test_support::GetLeafText(*session_.GetDocument()->GetStory(copy)->GetRootNode());
    const auto number = static_cast<int>(text.find(u"1234"));
    ASSERT_GT(number, 0);
    // Two digits into "1234" is no place for a caret, so the tap moves it to the text that follows
    // the number.
    Tap(number + 2, copy, true);
    EXPECT_EQ(selection_.GetFocusRange()->start, static_cast<int>(text.find(u" of many")));
    const int place = selection_.GetFocusRange()->start;
    // The positions are those of the copy, but the text has to come out in the original, directly
    // in front of " of many". The unary plus turns the enumerator into a plain integer before it
    // is passed on.
    ASSERT_TRUE(document_.Run(ActionId::REPLACE_TEXT, place, place, std::u16string(u"x"), 1,
                              +TypedBreak::PARAGRAPH, true, false));
    EXPECT_TRUE(document_.GetText(header.GetId()).ends_with("x of many\n"))
        << document_.GetText(header.GetId());
}

// Neither keys, nor the handle of the caret, nor a keyboard that sets it itself leave it there.
TEST_F(NavigationActionsTest, CaretsPassPageNumbersAsAWhole) {
    const qro_write::Story& header = OpenNumberedPage(1234);

    document_.Select(0, 0, header.GetId());
    document_.Run(ActionId::CHANGE_PARAGRAPH_ALIGN, 1);
    const int copy = selection_.GetFocusRange()->storyId;
    const std::u16string text =
        test_support::GetLeafText(*session_.GetDocument()->GetStory(copy)->GetRootNode());
    const auto number = static_cast<int>(text.find(u"1234"));
    // The number may have more in front of it than its digits, so the place before it is measured
    // from the end of "Page " and not from the first digit.
    const auto before = static_cast<int>(text.find(u"Page ")) + 5;
    const auto behind = static_cast<int>(text.find(u" of many"));
    const auto press = [&](NavigationKey key) {
        Press(key);
        return selection_.GetFocusRange()->start;
    };
    const auto set = [&](int position) {
        setRange(session_, position, position);
        return selection_.GetFocusRange()->start;
    };
    ASSERT_EQ(set(before), before);
    // One press crosses the whole number, in both directions. The steps on either side of it are
    // single characters again.
    EXPECT_EQ(press(NAVIGATION_RIGHT), behind);
    EXPECT_EQ(press(NAVIGATION_RIGHT), behind + 1);
    EXPECT_EQ(press(NAVIGATION_LEFT), behind);
    EXPECT_EQ(press(NAVIGATION_LEFT), before);
    EXPECT_EQ(press(NAVIGATION_LEFT), before - 1);
    // A position inside the number is moved on in the direction in which the caret was going. It
    // stood at before - 1 and went forwards, so it ends behind; from there the next call goes
    // backwards and ends before the number.
    EXPECT_EQ(set(number + 2), behind);
    EXPECT_EQ(set(number + 3), before);

    // Each round begins at the right of the number, at behind + 3. Unlike a position that is set,
    // the handle ends behind the number for both places inside it.
    for (const int place : {number + 2, number + 3}) {
        set(behind + 3);
        const qro_graphics::Point point = FindPlace(place, copy);
        for (const auto event :
             {SELECTION_EVENT::DOWN, SELECTION_EVENT::MOVE, SELECTION_EVENT::UP}) {
            document_.Run(ActionId::MOVE_SELECTION_HANDLER, point.x, point.y,
                          static_cast<unsigned int>(event), false);
        }
        EXPECT_EQ(selection_.GetFocusRange()->start, behind) << place - number;
    }
}

TEST_F(NavigationActionsTest, PageKeysInACopyLeadToItsOriginal) {
    // The number stands in the first line.
    qro_write::Document& model = *session_.GetDocument();
    // The story is made directly here and gets a fresh id, so that it can't collide with one the
    // document uses already. The section refers to that id, so the story has to be added first.
    auto& header = *new qro_write::Story(model.IncreaseLastStoryId(), qro_text::NODE_HEADER);
    model.AddStory(&header);
    builder_.AddPageNumber(header);
    builder_.SetSectionProperties(test_support::MakeSmallPage(header.GetId()));
    builder_.AddParagraph(u"body");
    document_.Open();

    const std::u16string text = test_support::GetLeafText(*header.GetRootNode());
    const int position = static_cast<int>(text.find(u"many"));
    document_.Select(position, position, header.GetId());
    // There is no further page of the header to go to: the caret stays, and the focus still leads
    // to the original and not to the body.
    EXPECT_EQ(Press(NAVIGATION_PAGE_DOWN), Edges(position, position));
    EXPECT_EQ(GetEditedRange().storyId, header.GetId());
}

// Keyboards remember where the word begins that they compose, and count in what is shown.
TEST_F(NavigationActionsTest, WordsTypedInACopyComeOutWhole) {
    const qro_write::Story& header = OpenNumberedPage();

    // Reads the text again at each call, because the ways below change the header and take it back
    // in between.
    const auto place = [&] {
        const std::u16string text = test_support::GetLeafText(*header.GetRootNode());
        return static_cast<int>(text.find(u"many"));
    };
    // Different ways to arrive at a selection in the copy. Some change it, others fail and must
    // leave the positions as they are; both kinds have to give a range that can be typed into.
    const std::function<void()> ways[] = {
        [&] { Tap(place(), header.GetId(), true); },
        [&] { Press(NAVIGATION_RIGHT); },
        [&] { document_.Run(ActionId::SELECT_WORD); },
        [&] { document_.Run(ActionId::FIND, std::u16string(u"many"), false, false, 0); },
        [&] { document_.Run(ActionId::FIND, std::u16string(u"missing"), false, false, 0); },
        [&] {
            document_.Run(ActionId::FIND, std::u16string(u"of"), false, false, 0);
            gotoFindStartRange(session_, document_.interface.GetActionListeners());
        },
        [&] {
            constexpr int CONTENTS = static_cast<int>(GoToKind::CONTENTS);
            EXPECT_FALSE(document_.Run(ActionId::GO_TO, CONTENTS, false));
        },
        [&] { EXPECT_FALSE(document_.Run(ActionId::OUTDENT)) << "there is nothing to do"; },
    };
    for (const auto& select : ways) {
        // Every round starts the same: a caret before "many" in the original, then an edit which
        // makes the page show a copy again.
        document_.Select(place(), place(), header.GetId());
        ASSERT_TRUE(document_.Run(ActionId::CHANGE_PARAGRAPH_ALIGN, 1));
        select();
        // The same selection in two counts: the keyboard works with the one in the copy, while the
        // expected text is made with the one in the original.
        const Range told = *selection_.GetFocusRange();
        const Range target = GetEditedRange();
        std::string expected = document_.GetText(header.GetId());
        // Positions are used as offsets into a narrow string, which is right as long as each
        // position of the header takes one byte in this text.
        expected.replace(static_cast<size_t>(target.GetLow()),
                         static_cast<size_t>(target.GetHigh() - target.GetLow()), "word");
        int end = told.GetHigh();
        // Composes as a keyboard does: each text replaces the one before from the same start, so
        // the range is first the selection, then 1, 2 and 3 characters long. A start that no
        // longer fits after an edit would leave letters of the earlier texts behind.
        for (const std::u16string text : {u"w", u"wo", u"wor", u"word"}) {
            const int length = static_cast<int>(text.size());
            ASSERT_TRUE(document_.Run(ActionId::REPLACE_TEXT, told.GetLow(), end, text, length,
                                      +TypedBreak::PARAGRAPH, true, false));
            end = told.GetLow() + length;
        }
        // The message is the index of the way in the array, counted from 0.
        EXPECT_EQ(document_.GetText(header.GetId()), expected) << &select - ways;
        // Takes back all edits, including the change of the alignment, so that the next way finds
        // the header as it was.
        while (session_.GetUndoManager().CanUndo())
            document_.Run(ActionId::UNDO, 1, true);
    }
}

// The same for the text of a box in the header, which is copied with it.
TEST_F(NavigationActionsTest, TapsOnACopiedTextBoxLeadToItsOriginal) {
    const qro_write::Story& header = builder_.AddStory(qro_text::NODE_HEADER, u"above");
    qro_write::ShapePosition place;
    place.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    const qro_write::Story& box = builder_.AddBoxedPageNumber(header, u"", &place);
    builder_.SetSectionProperties(test_support::MakeSmallPage(header.GetId()));
    builder_.AddParagraph(u"body");
    document_.Open();

    document_.Select(0, 0, header.GetId());
    const auto getText = [&box] { return test_support::GetLeafText(*box.GetRootNode()); };
    const int position = static_cast<int>(getText().find(u"many"));
    // The position and the id are those of the original box; the layout finds the copy for them.
    Tap(position, box.GetId(), true);
    EXPECT_EQ(GetEditedRange().storyId, box.GetId());
    EXPECT_EQ(Selected(), Edges(position, position));
    EXPECT_EQ(Press(NAVIGATION_RIGHT), Edges(position + 1, position + 1));
    EXPECT_EQ(Press(NAVIGATION_LEFT), Edges(position, position));
    EXPECT_EQ(Press(NAVIGATION_LINE_END, true), Edges(position, position + 5));
    EXPECT_EQ(GetEditedRange().storyId, box.GetId());
    // Counts in the story that is shown. From it, the four letters of "many" are replaced with
    // "some", without the paragraph mark that the selection has as well.
    const int shown = selection_.GetFocusRange()->start;
    document_.RunReversibly(ActionId::REPLACE_TEXT, shown, shown + 4, std::u16string(u"some"), 4,
                            +TypedBreak::PARAGRAPH, false, true);
    EXPECT_NE(getText().find(u"of some"), std::u16string::npos);
}

// The caret never stands inside one, where typed text would become a part of it.
TEST_F(NavigationActionsTest, EquationsAreOnePlace) {
    qro_text::ParagraphNode& paragraph = builder_.BeginParagraph();
    builder_.AddText(u"see ");
    test_support::EquationWriter(paragraph).Add<qro_math::MathNode>(u"mmmm");
    // Taken before the rest of the text is added. The paragraph begins at 0, so its size at this
    // moment is the position right behind the equation.
    const int end = static_cast<int>(paragraph.GetSize());
    builder_.AddText(u" here");
    builder_.EndParagraph();
    document_.Open();

    EXPECT_EQ(PressFrom(3, 3, NAVIGATION_RIGHT), Edges(4, 4));
    EXPECT_EQ(Press(NAVIGATION_RIGHT), Edges(end, end));
    EXPECT_EQ(Press(NAVIGATION_LEFT), Edges(4, 4));
    EXPECT_EQ(Press(NAVIGATION_LEFT), Edges(3, 3));
    // An extension takes the equation in one step as well, from either side, and gives it up in
    // one step. The anchor doesn't move.
    EXPECT_EQ(PressFrom(4, 4, NAVIGATION_RIGHT, true), Edges(4, end));
    EXPECT_EQ(Press(NAVIGATION_LEFT, true), Edges(4, 4));
    EXPECT_EQ(PressFrom(end, end, NAVIGATION_LEFT, true), Edges(end, 4));
    // Taps beside the equation, in front, and one character behind it, have to come back to the
    // same positions: its inner positions must not shift the count of what follows.
    for (const int position : {2, 4, end + 1}) {
        Tap(position);
        EXPECT_EQ(Selected(), Edges(position, position));
    }
}

TEST_F(NavigationActionsTest, DragsSelect) {
    builder_.AddParagraph(u"some text here");  // 0 to 14
    builder_.BeginTable(-1, {2000, 2000});
    int cells[2][2];
    for (auto& row : cells) {
        builder_.BeginRow();
        for (int& cell : row)
            cell = qro_text::NodeUtils::GetAbsStart(builder_.AddCell(u"abc"));
        builder_.EndRow();
    }
    builder_.EndTable();
    builder_.AddParagraph(u"behind");
    document_.Open();
    // Sends one event at the place of a position and returns what the action wrote to its last
    // argument. A drag is a DOWN followed by one or more MOVE events.
    const auto drag = [this](int position, SELECTION_EVENT::Enum event) {
        const qro_graphics::Point place = FindPlace(position);
        unsigned int selected = 0;
        document_.Run(ActionId::MOVE_SELECTION, place.x, place.y, static_cast<unsigned int>(event),
                      &selected);
        return selected;
    };
    // Presses and moves at the same place, so the handle jumps there whatever its own position
    // was. It answers what the MOVE answered.
    const auto dragHandle = [this](int position, bool startHandle) {
        const qro_graphics::Point place = FindPlace(position);
        document_.Run(ActionId::MOVE_SELECTION_HANDLER, place.x, place.y,
                      static_cast<unsigned int>(SELECTION_EVENT::DOWN), startHandle);
        return document_.Run(ActionId::MOVE_SELECTION_HANDLER, place.x, place.y,
                             static_cast<unsigned int>(SELECTION_EVENT::MOVE), startHandle);
    };

    document_.Select(5, 9);
    // The drag begins at 5, which stays as the anchor. The action reports 2 while the selection
    // reaches forward from it, and 1 once it goes back past it.
    drag(5, SELECTION_EVENT::DOWN);
    EXPECT_EQ(drag(12, SELECTION_EVENT::MOVE), 2u);
    EXPECT_EQ(Selected(), Edges(5, 12));
    EXPECT_EQ(drag(2, SELECTION_EVENT::MOVE), 1u);
    EXPECT_EQ(Selected(), Edges(5, 2));

    document_.Select(5, 9);
    EXPECT_TRUE(dragHandle(12, false));
    EXPECT_EQ(Selected(), Edges(5, 12));
    EXPECT_TRUE(dragHandle(7, true));
    // The side that is dragged comes second, so moving the start handle makes 12 the anchor and
    // the range runs backwards.
    EXPECT_EQ(Selected(), Edges(12, 7));
    // The end handle goes past the start at 7: the action answers false, and the selection runs on
    // from 7 back to 2.
    EXPECT_FALSE(dragHandle(2, false)) << "past the start";
    EXPECT_EQ(Selected(), Edges(7, 2));
    document_.Select(5, 5);
    dragHandle(8, false);
    // With nothing selected the handle moves the caret itself and selects no text.
    EXPECT_EQ(Selected(), Edges(8, 8)) << "of a caret";

    // Text stays in its cell, cells are selected by the rectangle.
    document_.Select(cells[0][0] + 1, cells[0][0] + 2);
    drag(cells[0][0] + 1, SELECTION_EVENT::DOWN);
    drag(cells[1][1] + 1, SELECTION_EVENT::MOVE);
    // "abc" and the mark of the cell take four positions, and the drag into another cell must not
    // reach beyond them.
    EXPECT_LE(selection_.GetFocusRange()->GetHigh(), cells[0][0] + 4);
    document_.Select(cells[0][0] + 1, cells[0][0] + 3);
    Press(NAVIGATION_RIGHT, true);
    // The drag below selects by cells only if cells are selected at its start, which this makes
    // sure of. Between opposite corners of two rows with two cells there are 4 ranges.
    ASSERT_EQ(selection_.GetType(), WriteSelection::CELLS);
    drag(cells[0][0] + 1, SELECTION_EVENT::DOWN);
    drag(cells[1][1] + 1, SELECTION_EVENT::MOVE);
    EXPECT_EQ(selection_.GetRanges(selection_.GetFocusRange()->storyId)->size(), 4u);
}

TEST_F(NavigationActionsTest, GoesToWhatHasANumberOrAName) {
    std::vector<int> notes;
    for (int page = 0; page < 3; ++page) {
        builder_.BeginParagraph();
        builder_.AddText(u"text");
        notes.push_back(builder_.AddFootnote(u"note").GetPos());
        builder_.EndParagraph();
        for (int line = 0; line < 9; ++line)
            builder_.AddParagraph(u"line", builder_.Add(test_support::MakeExactLines()));
    }
    builder_.AddBookmark(u"here", 10, 13);
    document_.Open();
    // Folds two results into one: the start of the selection if the action succeeded, and -1 if it
    // failed. No position is negative, so the two can't be mixed up.
    const auto goTo = [this](GoToKind kind, int number, int mode) {
        return document_.Run(ActionId::GO_TO, static_cast<int>(kind), number, mode)
                   ? Selected().first
                   : -1;
    };
    document_.Select(1, 1);
    EXPECT_EQ(goTo(GoToKind::FOOTNOTE, 2, GO_TO_NUMBER), notes[1]);
    // A step to the next note from the last one stays there and still counts as a success.
    EXPECT_EQ(goTo(GoToKind::FOOTNOTE, 1, GO_TO_NEXT), notes[2]);
    EXPECT_EQ(goTo(GoToKind::FOOTNOTE, 1, GO_TO_NEXT), notes[2]);
    EXPECT_EQ(goTo(GoToKind::FOOTNOTE, 1, GO_TO_PREVIOUS), notes[1]);
    // Numbers out of range are brought to the nearest page: -5 leads to the first and 1000 to the
    // last. A comment, of which there is none, fails instead.
    EXPECT_EQ(goTo(GoToKind::PAGE, -5, GO_TO_NUMBER), 0);
    const int second = goTo(GoToKind::PAGE, 1, GO_TO_NEXT);
    EXPECT_GT(second, 0);
    EXPECT_EQ(selection_.GetAdjacentPageIndex(), 1);
    EXPECT_GT(goTo(GoToKind::PAGE, 1000, GO_TO_NUMBER), second);
    EXPECT_EQ(goTo(GoToKind::COMMENT, 1, GO_TO_NUMBER), -1);
    EXPECT_TRUE(document_.Run(ActionId::GO_TO, static_cast<int>(GoToKind::BOOKMARK),
                              std::u16string(u"here")));
    EXPECT_EQ(Selected(), Edges(10, 13));
    EXPECT_FALSE(document_.Run(ActionId::GO_TO, static_cast<int>(GoToKind::BOOKMARK),
                               std::u16string(u"there")));
}

TEST_F(NavigationActionsTest, GoesToNotesAndCommentsInTextBoxes) {
    std::vector<std::pair<int, int>> notes;  // with their stories
    std::vector<std::pair<int, int>> comments;
    const auto addBoth = [&](const qro_write::Story& story) {
        builder_.AddText(u"text");
        notes.emplace_back(story.GetId(), builder_.AddFootnote(u"note").GetPos());
        builder_.AddText(u"text");
        // The comment is on the four letters before it and its position is at their end, so 4 is
        // taken off to get the start, which is where the action leads.
        comments.emplace_back(story.GetId(), builder_.AddComment(u"comment", 4).GetPos() - 4);
    };
    const qro_write::Story& body = *session_.GetDocument()->GetMainStory();
    builder_.BeginParagraph();
    addBoth(body);
    const qro_write::Story& box = builder_.AddTextBox(builder_.AddShape(4000, 900), u"");
    builder_.EndParagraph();
    // The paragraph of the body has to be complete before the builder turns to the box, and the
    // story of the box has to end before the body goes on.
    builder_.BeginStory(box);
    builder_.BeginParagraph();
    addBoth(box);
    builder_.EndParagraph();
    builder_.EndStory();
    builder_.BeginParagraph();
    addBoth(body);
    builder_.EndParagraph();
    document_.Open();

    for (const GoToKind kind : {GoToKind::FOOTNOTE, GoToKind::COMMENT}) {
        const auto& targets = kind == GoToKind::FOOTNOTE ? notes : comments;
        const auto goTo = [&](int number, GoToMode mode) {
            EXPECT_TRUE(document_.Run(ActionId::GO_TO, static_cast<int>(kind), number,
                                      static_cast<int>(mode)));
            return std::pair(selection_.GetFocusRange()->storyId, Selected().first);
        };
        for (int index = 0; index < 3; ++index)
            EXPECT_EQ(goTo(index + 1, GO_TO_NUMBER), targets[index]);
        document_.Select(0, 0);
        // The targets are expected in reading order: body, box, body. The caret is set again at
        // each of them with its story, so the next step has to find its way out of the box by
        // itself.
        for (int index = 0; index < 3; ++index) {
            EXPECT_EQ(goTo(1, GO_TO_NEXT), targets[index]);
            document_.Select(Selected().first, Selected().first, targets[index].first);
        }
        EXPECT_EQ(goTo(1, GO_TO_PREVIOUS), targets[1]);
    }
}

TEST_F(NavigationActionsTest, GoesToPagesInsideOfATable) {
    builder_.BeginTable(-1, {2000});
    std::vector<int> rows;
    // Rows of exact height fill pages evenly, so 35 of them need at least the four pages asked for
    // below. The starts are collected in rising order, which the binary search relies on.
    for (int row = 0; row < 35; ++row) {
        builder_.BeginRow();
        builder_.BeginCell();
        const int format = builder_.Add(test_support::MakeExactLines());
        rows.push_back(qro_text::NodeUtils::GetAbsStart(builder_.AddParagraph(u"row", format)));
        builder_.EndCell();
        builder_.EndRow();
    }
    builder_.EndTable();
    builder_.AddParagraph(u"behind");
    document_.Open();
    ASSERT_GE(session_.GetDocumentView()->GetPageCount(), 4);
    document_.Select(0, 0);
    for (int page = 1; page < 4; ++page) {
        EXPECT_TRUE(document_.Run(ActionId::GO_TO, 0, 1, static_cast<int>(GO_TO_NEXT)));
        // The index of a page counts from 0 and the number to go to from 1, so index 1 is page
        // number 2.
        EXPECT_EQ(selection_.GetAdjacentPageIndex(), page);
        const Edges next = Selected();
        // A page that begins within the table has to lead to the text of a row, not to a position
        // between cells or rows.
        EXPECT_TRUE(std::ranges::binary_search(rows, next.first));
        EXPECT_TRUE(document_.Run(ActionId::GO_TO, 0, page + 1, static_cast<int>(GO_TO_NUMBER)));
        EXPECT_EQ(Selected(), next);
    }
}

TEST_F(NavigationActionsTest, ShowsFormattingMarks) {
    builder_.AddParagraph(u"a\u00ADb c");
    document_.Open();
    document_.Select(1, 1);
    const FormattingMarks& marks = session_.GetFormattingMarks();
    constexpr int SPACES_AND_HYPHENS = 0x30;
    // The value has two bits set, and just the two marks for spaces and soft hyphens come on. A
    // value of 0 turns them off again.
    EXPECT_TRUE(document_.Run(ActionId::CHANGE_DISPLAY_FORMATTING_MARKS, SPACES_AND_HYPHENS));
    EXPECT_TRUE(marks.showSpaceMarks && marks.showSoftHyphenMarks);
    EXPECT_FALSE(marks.showTabMarks || marks.showAllMarks);
    EXPECT_EQ(Selected(), Edges(1, 1));
    document_.ExpectFreshPages();
    EXPECT_TRUE(document_.Run(ActionId::CHANGE_DISPLAY_FORMATTING_MARKS, 0));
    EXPECT_FALSE(marks.showSpaceMarks || marks.showSoftHyphenMarks);
    // What is shown is no part of the text, so neither change may leave anything to undo.
    EXPECT_FALSE(session_.GetUndoManager().CanUndo());
}

TEST_F(NavigationActionsTest, ScrollsAndZooms) {
    for (int line = 0; line < 40; ++line)
        builder_.AddParagraph(u"line", builder_.Add(test_support::MakeExactLines()));
    document_.Open();
    const WriteDocumentView& view = *session_.GetDocumentView();
    // A move by nothing answers false, which tells it apart from one that scrolled.
    EXPECT_FALSE(document_.Run(ActionId::MOVE_BY, 0.0f, 0.0f));
    EXPECT_TRUE(document_.Run(ActionId::MOVE_BY, 0.0f, 100.0f));
    const int y = view.GetY();
    EXPECT_TRUE(document_.Run(ActionId::CHANGE_PAGE, 1));
    EXPECT_GT(view.GetY(), y);
    EXPECT_TRUE(document_.Run(ActionId::MOVE_TO, 0.0f, 0.0f));
    EXPECT_EQ(view.GetY(), 0);

    EXPECT_TRUE(document_.Run(ActionId::CHANGE_ZOOM, 2.0f));
    EXPECT_EQ(view.GetZoom(), 2);
    // Pages are wider than the view at the smallest zoom only if they don't fit.
    EXPECT_TRUE(document_.Run(ActionId::CHANGE_ZOOM, 0.01f));
    EXPECT_EQ(view.GetZoom(), WriteDocumentView::MINIMUM_ZOOM);
    // Values that are no finite number are refused and leave the zoom alone, whereas 0.01 was
    // raised to the minimum and counted as a success.
    EXPECT_FALSE(document_.Run(ActionId::CHANGE_ZOOM, NAN));
    EXPECT_FALSE(document_.Run(ActionId::CHANGE_ZOOM, INFINITY));
    EXPECT_EQ(view.GetZoom(), WriteDocumentView::MINIMUM_ZOOM);
    EXPECT_TRUE(document_.Run(ActionId::CHANGE_ZOOM, -1.0f));
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    // The width of 600 pixels is turned into inches and then into twips, 1440 to an inch. At a
    // resolution of 96 it would be 6.25 inches or 9000 twips, and 9000 / 8200 gives a zoom of
    // about 1.10.
    EXPECT_NEAR(view.GetZoom(), 600 / resolution * 1440 / 8200, 0.01f);
}

TEST_F(NavigationActionsTest, ABlankPageIsPassedOver) {
    builder_.AddParagraph(u"before");
    qro_write::SectionProperties odd;
    odd.SetSectionType(qro_write::SectionProperties::ODD_PAGE);
    builder_.BeginSection(odd);
    builder_.AddParagraph(u"behind");
    document_.Open();
    const WriteDocumentView& view = *session_.GetDocumentView();
    // The second section has to begin on an odd page. The first one ends on page 1, so page 2
    // stays blank and "behind" comes on page 3.
    ASSERT_EQ(view.GetPageCount(), 3);
    EXPECT_TRUE(document_.Run(ActionId::CHANGE_PAGE, 1));
    const int y = view.GetY();
    EXPECT_GT(y, 0);
    EXPECT_TRUE(document_.Run(ActionId::CHANGE_PAGE, 2));
    // Going to the blank page and to the one behind it brings the view to the same place.
    EXPECT_EQ(view.GetY(), y);

    const auto goTo = [this](int number, GoToMode mode) {
        document_.Run(ActionId::GO_TO, static_cast<int>(GoToKind::PAGE), number,
                      static_cast<int>(mode));
        return Selected().first;
    };
    document_.Select(0, 0);
    const int behind = goTo(3, GO_TO_NUMBER);
    EXPECT_GT(behind, 0);
    // Steps pass over the blank page in both directions, and its own number leads to the page that
    // follows.
    EXPECT_EQ(goTo(1, GO_TO_PREVIOUS), 0);
    EXPECT_EQ(goTo(1, GO_TO_NEXT), behind);
    EXPECT_EQ(goTo(2, GO_TO_NUMBER), behind);
}

TEST(NavigationTrialTest, AnyStepsLeaveASoundSelection) {
    // A new document for each seed keeps the runs apart, so a failure depends on one seed only.
    // The seed makes both the text and the steps.
    for (const unsigned int seed : {1, 2, 3}) {
        EditedDocument document;
        test_support::RandomWriter(*document.session.GetDocument(), document.builder, seed, 1)
            .Write(6);
        document.Open();
        document.Select(0, 0);
        tryActions(document.interface, document.session, 300, seed);
    }
}

// Files that were made from printed pages end their sections in such lines.
TEST_F(NavigationActionsTest, TheCaretIsSeenInLinesWithoutHeight) {
    builder_.AddParagraph(u"first");
    builder_.BeginSection(test_support::MakeSmallPage());
    // "first" and its mark take 0 to 5, so the paragraph at 6 is the one that ends the section. It
    // gets its tiny line height here, before the document opens.
    session_.GetDocument()
        ->GetMainStory()
        ->GetRootNode()
        ->GetChildNode(6, qro_text::NODE_PARAGRAPH)
        ->SetFormatIndex(builder_.Add(test_support::MakeExactLines(1)));
    builder_.AddParagraph(u"last");
    document_.Open();
    document_.Select(0, 0);
    // The cast is unchecked: it relies on module 0 being the interface for text documents.
    auto& host =
        static_cast<WriteNativeInterface&>(*document_.interface.GetModuleNativeInterface(0));
    const auto getCaretHeight = [&] {
        return host.GetCaretBounds(static_cast<int>(session_.GetDocumentId())).height;
    };
    const float height = getCaretHeight();
    EXPECT_GT(height, 0);
    // The caret does stop in the tiny line, and there it has to be at least as high as in the line
    // of normal text.
    EXPECT_EQ(Press(NAVIGATION_DOWN), Edges(6, 6));
    EXPECT_GE(getCaretHeight(), height);
}

TEST_F(NavigationActionsTest, TheCaretStaysWhereItCanBeSeen) {
    qro_text::RunFormat hidden;
    hidden.SetVanish(true);
    const int hiddenFormat = builder_.Add(hidden);
    // A picture of an object ends the first line, another one begins the second.
    builder_.BeginParagraph();
    builder_.AddText(u"ab");
    builder_.BeginField();
    builder_.AddText(u" EMBED Package ");
    builder_.SeparateField();
    // Each shape is 5000 wide, and the two don't fit side by side on the small page, so the line
    // wraps between them.
    builder_.AddShape(5000, 300);
    builder_.EndField();
    builder_.AddShape(5000, 300);
    builder_.EndParagraph();
    qro_write::SectionProperties next = test_support::MakeSmallPage();
    next.SetSectionType(qro_write::SectionProperties::CONTINUOUS);
    builder_.BeginSection(next);
    builder_.AddParagraph(u"last");
    builder_.BeginParagraph();
    builder_.AddText(u"hidden", hiddenFormat);
    builder_.EndParagraph(hiddenFormat);
    document_.Open();
    // Measures the caret in units of the layout, not in pixels. The bias goes along, because the
    // end of the first line and the start of the second are the same position.
    const auto getCaret = [&] {
        const Range& focus = *selection_.GetFocusRange();
        M2VParam query(session_, focus.storyId, focus.end, focus.endBias == Range::FORWARD);
        session_.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0, true);
        return query.caretRect;
    };
    document_.Select(0, 0);
    const qro_graphics::Rect start = getCaret();
    Press(NAVIGATION_LINE_END);
    // The caret has to stay at the height of the first line, and to the right of the picture that
    // ends it.
    EXPECT_LT(getCaret().y, start.y + start.height);
    EXPECT_GT(getCaret().x, start.x + 5000);

    // On its way down, it passes the paragraph that only ends a section.
    for (int count = 0; count < 5; ++count) {
        Press(NAVIGATION_DOWN);
        EXPECT_GT(getCaret().height, 0) << count;
    }
    const int size =
        static_cast<int>(session_.GetDocument()->GetMainStory()->GetRootNode()->GetSize());
    // The hidden paragraph takes the last 7 positions, six letters and its mark. The end of the
    // document for a caret is thus the mark of "last", at size - 8.
    EXPECT_EQ(Press(NAVIGATION_LINE_END, false, true), Edges(size - 8, size - 8));
}

}  // namespace
