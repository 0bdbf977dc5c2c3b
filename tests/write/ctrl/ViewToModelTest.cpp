/*
 * Checks that a point on a page is turned into the right story, position and bias. Each test
 * builds a small document, lays it out and then sends points to ViewToModel or
 * ViewToModelForSelection. Where a tap must land at a certain letter, ModelToView first tells
 * where the caret stands, and the tap goes a little beside it, so the tests need no font metrics
 * and the two directions check each other. The layout must have run before a place is looked up or
 * tapped.
 */
#include "write/ctrl/layout/query/V2MParam.h"

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "support/SmallPage.h"
#include "support/TestLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/model/annotations/Note.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/ShapeNode.h"

namespace {

using namespace qro_write_ctrl;
using qro_graphics::Point;
using qro_write::ShapePosition;
using qro_write::ShapePositionValue;

// Pages of ten lines, 400 twips high, whose text begins at (1000, 1000).
class ViewToModelTest : public testing::Test {
protected:
    using Flag = bool V2MParam::*;

    // What a query found, cut down to the end of its focus range so that it can be compared and
    // printed as one value. The defaults describe a query without a range, so a default Hit means
    // that nothing was found.
    struct Hit {
        WriteSelection::Type type = WriteSelection::NOTHING;
        int storyId = -1;
        int position = -1;
        Range::Bias bias = Range::FORWARD;
        bool switched = false;

        friend bool operator==(const Hit&, const Hit&) = default;
        friend std::ostream& operator<<(std::ostream& out, const Hit& hit) {
            return out << "type " << hit.type << ", story " << hit.storyId << ", " << hit.position
                       << ", bias " << hit.bias << ", switched " << hit.switched;
        }
    };

    // The line format is merely registered here. A paragraph gets the exact line height when
    // lines_ is passed along with it, which the tests that count in lines must do.
    ViewToModelTest() {
        builder_.SetSectionProperties(test_support::MakeSmallPage());
        lines_ = builder_.Add(test_support::MakeExactLines());
    }

    PageFlowLayout& GetPages() { return *layout_.session.GetDocumentView()->GetPageFlowLayout(); }

    // The position is the end of the range. For a selected shape that is the position behind it,
    // so a shape at 4 is reported as 5.
    static Hit GetHit(const V2MParam& query) {
        const Range* range = query.result.GetFocusRange();
        if (!range)
            return {};
        return {query.result.GetType(), range->storyId, range->end, range->endBias,
                query.contextSwitched};
    }

    // The point counts from the corner of a page. The flags are turned over.
    Hit Tap(Point point, int page = 0, const std::vector<Flag>& flags = {}) {
        // The query counts from the corner of the whole page flow, so the corner of the page is
        // added. With a page at (100, 100), a tap at (4100, 1100) asks for (4200, 1200).
        const qro_graphics::Rect& bounds = layout_.GetPage(page).GetBounds();
        V2MParam query(layout_.session, bounds.x + point.x, bounds.y + point.y, 1);
        // Turning a flag over lets a test name it without knowing its default. Naming
        // snapToNearest below therefore switches it off, while naming allowHeaderFooterSwitch
        // switches it on.
        for (const Flag flag : flags)
            query.*flag = !(query.*flag);
        GetPages().ViewToModel(query, 0);
        return GetHit(query);
    }

    // On its page.
    Point FindPlace(int storyId, int position) {
        // The page's corner is taken off again, so the result can go straight back into Tap. The
        // page index is not returned, so the caller has to know which page the place is on.
        M2VParam query(layout_.session, storyId, position, true);
        GetPages().ModelToView(query);
        const qro_graphics::Rect& page = layout_.GetPage(query.context.pageIndex).GetBounds();
        return {query.caretRect.x - page.x, query.caretRect.y - page.y};
    }

    static Hit Caret(int position, Range::Bias bias = Range::FORWARD) {
        return {WriteSelection::TEXT, 0, position, bias, false};
    }

    test_support::TestLayout layout_;
    // Bound to a member of layout_, which therefore has to be declared before it.
    test_support::DocumentBuilder& builder_ = layout_.builder;
    int lines_;
};

TEST_F(ViewToModelTest, FindsTheNearestPlaceInTheText) {
    // Each paragraph takes five positions, four letters and the mark, and ten of them fill a page.
    // So the second page starts at 50, and its second and last line starts at 55.
    for (int line = 0; line < 12; ++line)
        builder_.AddParagraph(u"line", lines_);
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    const float i = FindPlace(0, 1).x;
    const float n = FindPlace(0, 2).x;
    const float middle = (i + n) / 2;
    constexpr Hit NOTHING;

    // The first line reaches from 1000 to 1400, so 1200 is its middle, and 1700 lies in the second
    // line, which starts at 5. By default the nearer side of a letter wins: left of the middle of
    // the "i" the caret is at 1, right of it at 2. With halfCharacterRule turned over, a point one
    // twip before the "n" still gives 1.
    EXPECT_EQ(Tap({i + 1, 1200}), Caret(1));
    EXPECT_EQ(Tap({middle - 1, 1200}), Caret(1));
    EXPECT_EQ(Tap({middle + 1, 1200}), Caret(2));
    EXPECT_EQ(Tap({n - 1, 1200}, 0, {&V2MParam::halfCharacterRule}), Caret(1));
    EXPECT_EQ(Tap({10, 1700}), Caret(5));    // in the margin beside a line
    EXPECT_EQ(Tap({i + 1, 100}), Caret(1));  // above the text
    EXPECT_EQ(Tap({i + 1, 1200}, 0, {&V2MParam::snapToNearest}), Caret(1));
    EXPECT_EQ(Tap({10, 1700}, 0, {&V2MParam::snapToNearest}), NOTHING);
    // Behind the text, the caret stands before the paragraph's mark.
    EXPECT_EQ(Tap({7500, 1200}), Caret(4));
    // Position 5 is both the end of the first paragraph and the start of the second. The backward
    // bias is what keeps the caret in the upper line.
    EXPECT_EQ(Tap({7500, 1200}, 0, {&V2MParam::keepParagraphEnd}), Caret(5, Range::BACKWARD));
    // This page has two lines, and a tap far below them is answered by the last one: 55 + 4 = 59.
    EXPECT_EQ(Tap({7500, 5900}, 1), Caret(59));
    // Between two pages, and below the last one.
    EXPECT_EQ(Tap({i + 1, -50}, 1), NOTHING);
    // The gap above the second page now leads to that page's first line, 50 + 1 = 51.
    EXPECT_EQ(Tap({i + 1, -50}, 1, {&V2MParam::snapToNextPage}), Caret(51));
    EXPECT_EQ(Tap({i + 1, 6100}, 1), NOTHING);
}

TEST_F(ViewToModelTest, FindsShapesAndTheirText) {
    // The offsets count from the page and not from the anchor's paragraph, so the shapes lie at
    // the given numbers wherever the text puts their anchors.
    const auto place = [](float x, float y, int zOrder) {
        ShapePosition position;
        position.SetWrapType(ShapePositionValue::IN_FRONT_OF_TEXT);
        position.SetHorizontalRelativeFrom(qro_write::AnchorValue::PAGE);
        position.SetVerticalRelativeFrom(qro_write::AnchorValue::PAGE);
        position.SetXOffset(x);
        position.SetYOffset(y);
        position.SetZOrder(zOrder);
        return position;
    };
    const ShapePosition low = place(4000, 1000, 1);
    const ShapePosition high = place(4500, 1000, 2);
    const ShapePosition box = place(1000, 3000, 3);
    // The letters stand at 0 and 1, the shape in the line at 2, high at 3, low at 4 and box at 5.
    // The hits expected below are one more, since they report the position behind the shape.
    builder_.BeginParagraph();
    builder_.AddText(u"ab");
    builder_.AddTextBox(builder_.AddShape(1500, 1000), u"in");
    builder_.AddShape(1000, 1000, &high);
    // Added after high although it lies beneath it. If the order of the anchors decided instead of
    // the z-order, the tap at (4600, 1100) would find the wrong one.
    builder_.AddShape(1000, 1000, &low);
    const int text =
        builder_
            .AddTextBox(static_cast<qro_drawing::Shape&>(builder_.AddShape(1500, 1000, &box)),
                        u"beside")
            .GetId();
    builder_.EndParagraph();
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    const auto shape = [](int position) { return Hit{WriteSelection::SHAPES, 0, position}; };

    EXPECT_EQ(Tap({4100, 1100}), shape(5));
    EXPECT_EQ(Tap({4600, 1100}), shape(4));  // where both lie, the upper one
    // Without selectShapes the tap passes through both shapes to the text.
    EXPECT_EQ(Tap({4600, 1100}, 0, {&V2MParam::selectShapes}).type, WriteSelection::TEXT);
    // A text box is a story of its own with positions that start again at 0, so a tap that lands
    // in its text counts as a switch of context.
    const Point second = FindPlace(text, 1);
    const Hit inside{WriteSelection::TEXT, text, 1, Range::FORWARD, true};
    EXPECT_EQ(Tap({second.x + 1, second.y + 50}), inside);
    EXPECT_EQ(Tap({second.x + 1, second.y + 50}, 0, {&V2MParam::enterTextBoxes}), shape(6));
    // A shape in the line is selected as a whole, unless the caller wants its text.
    const Point inLine = FindPlace(0, 2);
    EXPECT_EQ(Tap({inLine.x + 10, inLine.y + 50}), shape(3));
    EXPECT_NE(Tap({inLine.x + 10, inLine.y + 50}, 0, {&V2MParam::allowContextSwitch}).storyId, 0);

    // Asked without Tap, because a Hit drops the shape's details and the list of selected shapes.
    // The 100 is the corner of the page, and at this point low lies alone.
    V2MParam query(layout_.session, 100 + 4100, 100 + 1100, 1);
    GetPages().ViewToModel(query, 0);
    ASSERT_TRUE(query.context.GetShapeInfo());
    EXPECT_EQ(query.context.GetShapeInfo()->zOrder, 1);
    EXPECT_EQ(query.result.GetSelectedShapes().size(), 1u);
}

TEST_F(ViewToModelTest, TouchesShapesWhereTheyAreDrawn) {
    ShapePosition position;
    position.SetWrapType(ShapePositionValue::IN_FRONT_OF_TEXT);
    position.SetXOffset(1000);
    builder_.BeginParagraph(lines_);
    builder_.AddText(u"text below a circle");
    qro_drawing::AutoShape& circle = builder_.AddShape(2000, 2000, &position);
    circle.InitGeometryProperties(false, false, qro_drawing::ShapeValue::ELLIPSE);
    position.SetXOffset(3500);
    builder_.AddShape(2000, 2000, &position)
        .InitGeometryProperties(false, false, qro_drawing::ShapeValue::LINE);
    builder_.EndParagraph();
    position.SetXOffset(0);
    position.SetYOffset(3500);
    builder_.BeginParagraph(lines_);
    qro_drawing::AutoShape& turned = builder_.AddShape(3000, 400, &position);
    turned.SetRotation(30);
    const int text = builder_.AddTextBox(turned, u"a long label that is turned").GetId();
    builder_.EndParagraph();
    ASSERT_EQ(layout_.Layout(), RESULT_END);

    // The text begins at (1000, 1000), so the circle fills the square from (2000, 1000) to (4000,
    // 3000). The point (2050, 1050) is inside that square but about 1343 twips from the centre,
    // beyond the radius of 1000, so the text gets the tap.
    EXPECT_EQ(Tap({3000, 1900}).type, WriteSelection::SHAPES);
    EXPECT_EQ(Tap({2050, 1050}).type, WriteSelection::TEXT);
    // The line crosses its square from (4500, 1000) to (6500, 3000), and (5500, 2000) is halfway.
    // At x 6200 it has come down to 2700, far from the tap at 1200.
    EXPECT_EQ(Tap({5500, 2000}).type, WriteSelection::SHAPES);  // on the line
    EXPECT_EQ(Tap({6200, 1200}).type, WriteSelection::TEXT);
    // While its text is edited, a shape stands upright.
    const Point end = FindPlace(text, 26);
    // The place is that of the upright box, before the last of the label's 27 characters. Drawn at
    // 30 degrees, the end of the label is elsewhere, so the same point misses it until the box has
    // the focus.
    EXPECT_NE(Tap({end.x + 1, end.y + 50}).storyId, text);
    layout_.session.GetSelection().SetFocusedTextBox(turned.GetShapeId());
    EXPECT_EQ(Tap({end.x + 1, end.y + 50}).position, 26);
}

TEST_F(ViewToModelTest, EntersAndLeavesHeadersWhereTheCallerAllowsIt) {
    const int header = builder_.AddStory(qro_text::NODE_HEADER, u"header").GetId();
    qro_write::SectionProperties page = test_support::MakeSmallPage();
    page.SetDefaultHeader(header);
    builder_.SetSectionProperties(page);
    builder_.AddParagraph(u"body", lines_);
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    const Point inHeader{1010, 500};
    const Point inBody{1010, 1200};

    // Without leave to switch, a tap in the header goes to the nearest place in the body.
    EXPECT_EQ(Tap(inHeader), Caret(0));
    const Hit entered{WriteSelection::TEXT, header, 0, Range::FORWARD, true};
    EXPECT_EQ(Tap(inHeader, 0, {&V2MParam::allowHeaderFooterSwitch}), entered);

    const auto select = [](WriteSelection& selection, int storyId, int position) {
        selection.SetType(WriteSelection::TEXT);
        selection.AddRange(
            new Range(storyId, position, position, Range::FORWARD, Range::FORWARD, -1, -1), true);
    };
    // From here on the header is the text being edited, with its caret at 2, and the saved
    // selection holds a caret at 3 in the body.
    select(layout_.session.GetSavedSelection(), 0, 3);
    select(layout_.session.GetSelection(), header, 2);
    const Point third = FindPlace(header, 3);
    EXPECT_EQ(Tap({third.x + 1, 500}), (Hit{WriteSelection::TEXT, header, 3}));
    // The x of this tap would suit position 0. The answer is 2, the caret's own position, so a
    // refused switch leaves the caret where it was.
    EXPECT_EQ(Tap(inBody), (Hit{WriteSelection::TEXT, header, 2}));
    const Hit left{WriteSelection::TEXT, 0, 0, Range::FORWARD, true};
    // The tapped place, 0, has to win over the 3 in the saved selection.
    EXPECT_EQ(Tap(inBody, 0, {&V2MParam::allowHeaderFooterSwitch}), left) << "where it is tapped";
}

// Wherever the finger goes, the selection stays in the cell or the text where it began.
TEST_F(ViewToModelTest, KeepsADraggedSelectionInItsText) {
    builder_.BeginTable(-1, {2000, 2000});
    builder_.BeginRow();
    builder_.AddCell(u"first");
    builder_.AddCell(u"second");
    builder_.EndRow();
    builder_.EndTable();
    builder_.AddParagraph(u"behind", lines_);
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    const auto drag = [&](int from, Point to) {
        // The start has to go through ModelToView first, since ViewToModelForSelection works from
        // that result to tell which text the selection began in.
        M2VParam start(layout_.session,
                       Range(0, from, from, Range::FORWARD, Range::FORWARD, -1, -1), true);
        GetPages().ModelToView(start);
        V2MParam query(layout_.session, 100 + to.x, 100 + to.y, 1);
        GetPages().ViewToModelForSelection(query, start);
        // The search has to hand the query back with the point that it was asked for.
        EXPECT_EQ(query.point, query.queryPoint);
        return GetHit(query);
    };
    const Point behind{FindPlace(0, 14).x + 1, FindPlace(0, 14).y + 100};
    // The first cell ends before its mark at 5 and the second begins at 6, so these drags stop at
    // the borders of their own cells.
    EXPECT_EQ(drag(0, {7000, 5000}), Caret(5));
    EXPECT_EQ(drag(7, {10, 10}), Caret(6));
    EXPECT_EQ(drag(15, behind), Caret(14));
    // A selection that began behind the table is not held there and may run into a cell.
    EXPECT_EQ(drag(15, {1010, 1100}), Caret(0));
}

// The title of an article has a note, and its text stands in columns; or the other way round.
TEST_F(ViewToModelTest, FindsNotesUnderOtherColumns) {
    for (const int firstCount : {1, 2}) {
        // Each round needs a document of its own, so the fixture's layout is not used. The second
        // section gets 3 - firstCount columns, which makes the rounds one column before two, and
        // two before one.
        test_support::TestLayout layout;
        qro_write::SectionProperties page = test_support::MakeSmallPage();
        page.SetSectionType(qro_write::SectionProperties::CONTINUOUS);
        page.GetCols().SetCount(firstCount);
        layout.builder.SetSectionProperties(page);
        std::vector<int> notes;
        for (int note = 0; note < 2; ++note) {
            layout.builder.BeginParagraph();
            layout.builder.AddText(u"A title");
            notes.push_back(
                layout.builder.AddFootnote(u"Thanks to some who have helped a lot with it")
                    .GetId());
            layout.builder.EndParagraph();
        }
        page.GetCols().SetCount(3 - firstCount);
        layout.builder.BeginSection(page);
        for (int line = 0; line < 4; ++line)
            layout.builder.AddParagraph(u"text in columns");
        ASSERT_EQ(layout.Layout(), RESULT_END);
        PageFlowLayout& pages = *layout.session.GetDocumentView()->GetPageFlowLayout();
        for (const int note : notes) {
            // Spread over the note's 44 characters, so that later lines are tapped too where the
            // note wraps.
            for (const int position : {1, 20, 40}) {
                M2VParam place(layout.session, note, position, true);
                pages.ModelToView(place);
                ASSERT_TRUE(place.IsSuccess());
                // The caret's rectangle already counts as the query does, so no page corner is
                // added. One twip to the right stays in the near half of the letter, and half the
                // height keeps clear of the lines above and below.
                V2MParam query(layout.session, place.caretRect.x + 1,
                               place.caretRect.y + place.caretRect.height / 2, 1);
                pages.ViewToModel(query, 0);
                const Range* hit = query.result.GetFocusRange();
                ASSERT_NE(hit, nullptr);
                EXPECT_EQ(std::pair(hit->storyId, hit->end), std::pair(note, position))
                    << firstCount << " columns first";
            }
        }
    }
}

// The text below it would be out of reach.
TEST_F(ViewToModelTest, MergedCellsEndAtTheirLastRow) {
    qro_text::BorderLine thick;
    thick.SetStyle(qro_text::BORDER_STYLE::TRIPLE);
    thick.SetWidth(90);
    qro_write::FormatManager& formats = layout_.session.GetDocument()->GetFormatManager();
    qro_text::Border border;
    // Borders are referred to by index in two steps: the line is registered for the border, and
    // the border for the cell format.
    const int line = formats.GetBorderLines().Register(thick);
    border.SetBorderIndex(qro_text::BORDER_TYPE::TOP, line);
    border.SetBorderIndex(qro_text::BORDER_TYPE::BOTTOM, line);
    qro_write::CellFormat merged;
    merged.SetBorderIndex(formats.GetBorders().Register(border));
    merged.SetVMerge(qro_write::CellFormat::MERGE_RESTART);
    const int first = builder_.Add(merged);
    merged.SetVMerge(qro_write::CellFormat::MERGE_CONTINUE);
    const int second = builder_.Add(merged);
    builder_.BeginTable(-1, {3000, 3000});
    // The first two rows form one merged cell in the left column. The third row's cell has no
    // format of its own and stands below it.
    for (const int format : {first, second, -1}) {
        builder_.BeginRow();
        builder_.AddCell(u"cell", format);
        builder_.AddCell(u"side");
        builder_.EndRow();
    }
    builder_.EndTable();
    builder_.AddParagraph(u"behind");
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    constexpr int LAST_ROW = 22;
    const Point place = FindPlace(0, LAST_ROW + 1);
    // The smallest distances matter most here: a merged cell that reached too far down, for
    // instance by its 90 twips of border, would catch those taps first.
    for (const float below : {10.0f, 30.0f, 100.0f})
        EXPECT_EQ(Tap(place + Point(1, below)), Caret(LAST_ROW + 1)) << below;
}

}  // namespace
