/*
 * Checks the small questions that caret and selection code asks about a document: which way a key
 * points, what stands beside a position, how a range is fitted around fields and equations, and
 * where a shape would be anchored. The tests write short texts with known positions and compare
 * whole ranges, so a wrong direction or story shows up as well as a wrong number. Some questions
 * need only the document; those about lines and places need a finished layout.
 */
#include "write/ctrl/navigation/CaretQueries.h"

#include <gtest/gtest.h>

#include "support/SmallPage.h"
#include "support/TestLayout.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/query/CaretPlace.h"
#include "write/ctrl/navigation/FieldRanges.h"
#include "write/ctrl/navigation/MathRanges.h"
#include "write/ctrl/navigation/ShapeRanges.h"
#include "write/model/annotations/Field.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/ShapeNode.h"

namespace {

using namespace qro_write_ctrl;
using test_support::TestLayout;

Range makeRange(int start, int end) {
    return {0, start, end, Range::FORWARD, Range::FORWARD, -1, -1};
}

TEST(CaretQueriesTest, KeysTurnWithTheText) {
    using qro_text::TextDirectionValue;
    struct Case {
        TextDirectionValue::DIRECTION direction;
        // The index is the key pressed and the value the key it acts as. In TB_RL up acts as left
        // (1) and right as up (0); BT_LR turns the other way. The start of the line stays as it
        // is.
        int keys[5];  // for up, left, down, right and the start of the line
    };
    const Case cases[] = {
        {TextDirectionValue::LR_TB, {0, 1, 2, 3, 4}},
        {TextDirectionValue::TB_RL, {1, 2, 3, 0, 4}},
        {TextDirectionValue::BT_LR, {3, 0, 1, 2, 4}},
        {TextDirectionValue::LR_TB_V, {0, 1, 2, 3, 4}},
        {TextDirectionValue::TB_RL_V, {1, 2, 3, 0, 4}},
    };
    for (const Case& test : cases) {
        for (int key = 0; key < 5; ++key) {
            EXPECT_EQ(
                GetKeyTypeForTextFlow(test.direction, static_cast<qro_ctrl::NavigationKey>(key)),
                test.keys[key])
                << test.direction;
        }
    }
}

TEST(CaretQueriesTest, ReadTheTextAroundTheCaret) {
    TestLayout layout;
    layout.builder.SetSectionProperties(test_support::MakeSmallPage());
    layout.builder.AddParagraph(u"a\U0001F600b");
    layout.builder.AddParagraph(u"c");
    qro_write::Document& document = *layout.session.GetDocument();
    qro_text::CompositeNode& root = *document.GetMainStory()->GetRootNode();
    // Gives 0 when there is no character to read, as in front of the first or far behind the last.
    const auto read = [&](int position, bool forward) {
        unsigned int c = 0;
        return GetCharOnCaret(document, root, position, forward, c) ? c : 0;
    };
    EXPECT_EQ(read(1, true), 0x1F600u);
    // Read backward from 3, the two halves of the emoji at 1 and 2 must come back as one code
    // point.
    EXPECT_EQ(read(3, false), 0x1F600u);
    EXPECT_EQ(read(1, false), u'a');
    EXPECT_EQ(read(0, false), 0u);
    EXPECT_EQ(read(100, true), 0u);
    EXPECT_EQ(confirmVisiblePosition(document, 0, 3), 3);
    EXPECT_EQ(confirmVisiblePosition(document, 0, 100), -1);

    ASSERT_EQ(layout.Layout(), RESULT_END);
    WriteSelection& selection = layout.session.GetSelection();
    selection.SetType(WriteSelection::TEXT);
    // A backward selection from "b" or later: 6 lies in the second and last line, 2 in the first.
    // It touches both, so both questions are answered with yes; the lone caret at 2 below touches
    // only the first.
    selection.AddRange(new Range(makeRange(6, 2)), true);
    EXPECT_TRUE(isTopFirstLine(layout.session));
    EXPECT_TRUE(isTopLastLine(layout.session));
    selection.ClearAllRanges();
    selection.AddRange(new Range(makeRange(2, 2)), true);
    EXPECT_TRUE(isTopFirstLine(layout.session));
    EXPECT_FALSE(isTopLastLine(layout.session));
}

TEST(CaretQueriesTest, SelectionsKeepFieldsWhole) {
    qro_write::Document document;
    test_support::DocumentBuilder builder(document);
    test_support::StartTestReaders();
    builder.BeginParagraph();
    builder.AddText(u"ab");
    builder.BeginField();  // at 2
    builder.AddText(u"code");
    builder.SeparateField();  // at 7
    builder.AddText(u"result");
    builder.EndField();  // at 14
    builder.AddText(u"cd");
    builder.EndParagraph();
    const qro_write::FieldManager& fields = document.GetMainStory()->GetFieldManager();

    // 10 lies in the result, so the end moves on to 15, behind the field's end at 14. When the
    // selection runs backward from 16, the same end moves to 2, in front of the field.
    Range range = makeRange(0, 10);
    EXPECT_NE(CheckField(range, document), -1);
    EXPECT_EQ(range, makeRange(0, 15));
    range = makeRange(16, 10);
    CheckField(range, document);
    EXPECT_EQ(range, makeRange(16, 2));
    range = makeRange(0, 1);
    EXPECT_EQ(CheckField(range, document), -1);
    EXPECT_EQ(range, makeRange(0, 1));

    const std::vector<qro_write::Field*> all = fields.GetAllFields();
    // Here it is the start that lies inside, in the code, and it moves back to 2.
    range = makeRange(4, 16);
    adjustRangeForFields(range, &all);
    EXPECT_EQ(range, makeRange(2, 16));

    // 8 to 14 is exactly the result, and selecting that means the whole field with its marks.
    range = makeRange(8, 14);
    expandIfRangeFitFieldResult(fields, range);
    EXPECT_EQ(range, makeRange(2, 15));
    // Pairs of the caret before and after: at either edge of the result it leaves the field, while
    // inside the result or outside the field it stays.
    const int carets[][2] = {{8, 2}, {10, 10}, {14, 15}, {1, 1}};
    for (const auto& [before, after] : carets) {
        range = makeRange(before, before);
        adjustCaretFieldAfter(fields, range);
        EXPECT_EQ(range, makeRange(after, after));
    }
}

TEST(CaretQueriesTest, SelectionsKeepEquationsWhole) {
    qro_write::Document document;
    test_support::DocumentBuilder builder(document);
    qro_text::ParagraphNode& paragraph = builder.BeginParagraph();
    builder.AddText(u"ab");
    // What stands in an equation belongs to it, whatever it is.
    for (int id = 0; id < 3; ++id) {
        qro_write::NodeUtils::AppendShapeNode(paragraph, nullptr, 0, id, nullptr)
            ->SetUsage(qro_text::Node::USAGE_MATH);
    }
    builder.AddText(u"cd");
    builder.EndParagraph();

    EXPECT_FALSE(IsMathRange(makeRange(1, 3), document));
    EXPECT_TRUE(IsMathRange(makeRange(3, 3), document));
    Range range = makeRange(3, 3);
    EXPECT_TRUE(GetMathRange(range, document));
    // The shapes stand at 2, 3 and 4, and the range ends at the last of them, not at 5 behind it.
    EXPECT_EQ(range, makeRange(2, 4));

    // Start, end and the caret that remains. A range that enters the equation from the front
    // closes before it at 2, one that leaves it closes behind it at 5, and one within it closes at
    // 2. A range around the whole equation is kept, as checked below.
    const int ranges[][3] = {{0, 3, 2}, {3, 6, 5}, {3, 4, 2}};
    for (const auto& [start, end, caret] : ranges) {
        range = makeRange(start, end);
        ExcludeMathRangeForSelectionRange(range, document);
        EXPECT_EQ(range, makeRange(caret, caret));
    }
    range = makeRange(0, 6);
    ExcludeMathRangeForSelectionRange(range, document);
    EXPECT_EQ(range, makeRange(0, 6));
}

TEST(CaretQueriesTest, FindWhereAShapeIsAnchored) {
    using qro_write::AnchorValue;
    TestLayout layout;
    layout.builder.SetSectionProperties(test_support::MakeSmallPage());
    const int lines = layout.builder.Add(test_support::MakeExactLines());
    layout.builder.AddParagraph(u"first", lines);
    layout.builder.AddParagraph(u"second", lines);
    ASSERT_EQ(layout.Layout(), RESULT_END);

    Range anchor;
    qro_graphics::Rect place;
    ASSERT_TRUE(GetAnchorLocation(
        layout.session, {3000, 1700, AnchorValue::COLUMN, AnchorValue::PARAGRAPH}, anchor, place));
    // "first" and its paragraph end take 0 to 5, so 6 is the start of the second paragraph. With
    // PAGE the same point is anchored at 0, and only the vertical place changes, from 1500 to 100.
    EXPECT_EQ(anchor.start, 6);
    EXPECT_EQ(qro_graphics::Point(place.x, place.y), qro_graphics::Point(1100, 1500));
    ASSERT_TRUE(GetAnchorLocation(
        layout.session, {3000, 1700, AnchorValue::COLUMN, AnchorValue::PAGE}, anchor, place));
    EXPECT_EQ(anchor.start, 0);
    EXPECT_EQ(qro_graphics::Point(place.x, place.y), qro_graphics::Point(1100, 100));
    EXPECT_FALSE(GetAnchorLocation(layout.session, {3000, 90000, -1, -1}, anchor, place));

    WriteSelection selection;
    // The shape is found by the sixth value, 77, and the range that carries it is copied to
    // anchor.
    selection.AddRange(new Range(0, 3, 4, Range::FORWARD, Range::FORWARD, 77, 0), true);
    EXPECT_TRUE(findShapeRange(selection, 77, anchor));
    EXPECT_EQ(anchor.start, 3);
    EXPECT_FALSE(containsShape(selection, 78));
}

}  // namespace
