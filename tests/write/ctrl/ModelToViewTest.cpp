/*
 * Asks for the place of text positions on laid out pages and compares the answers with what is
 * really drawn. A test builds a document, lays it out and sends an M2VParam query through
 * PageFlowLayout::ModelToView; Ask turns the result into an Answer with rectangles relative to the
 * page. DrawnText draws a page onto a TextCanvas and tells whether a character begins at such a
 * caret. It keeps the pages it has drawn, so the layout must not change while it is in use.
 */
#include "write/ctrl/layout/query/M2VParam.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/model/AutoShape.h"
#include "support/DrawnPage.h"
#include "support/RandomWriter.h"
#include "support/RecordingCanvas.h"
#include "support/SmallPage.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/model/formats/Tabs.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/ShapeNode.h"

namespace {

using namespace qro_write_ctrl;
using qro_common::JCValue;
using qro_graphics::Rect;
using qro_text::ParagraphFormat;
using qro_text::RunFormat;
using qro_write::RowFormat;
using qro_write::SectionProperties;
using test_support::DocumentBuilder;
using test_support::TestLayout;

// 45 characters with the space at the end, so copies can follow each other and the second starts
// at offset 45.
constexpr std::u16string_view WORDS = u"The quick brown fox jumps over the lazy dog. ";

// Keeps where pieces of text begin.
class TextCanvas final : public RecordingCanvas {
public:
    struct Text {
        char32_t character;
        float x;
        float y;
    };

    void DrawString(const char32_t* text, int count, float x, float y, bool whole) override {
        // The base class has to record the call first, as the next lines read the canvas origin
        // from that newest record.
        RecordingCanvas::DrawString(text, count, x, y, whole);
        const Call& call = GetCalls().back();
        // x and y are relative to the origin at the time of the call, so it is added. *text is
        // read, so the piece can't be empty.
        texts.push_back({*text, call.originX + x, call.originY + y});
    }

    std::vector<Text> texts;
};

class ModelToViewTest : public testing::Test {
protected:
    ModelToViewTest() {
        // A pixel is a twip.
        qro_base::Environment::GetInstance()->SetScreenResolution(1440);
    }
    ~ModelToViewTest() override {
        qro_base::Environment::GetInstance()->SetScreenResolution(resolution_);
    }

    struct Answer {
        // Stays -1 when the query finds no place; the other fields mean nothing then.
        int page = -1;
        Rect caret;  // on the page
        Rect dot;
        int lineStart = -1;
        int lineEnd = -1;
        bool reverse = false;
        bool cutOff = false;  // by a cell, a frame or the page
    };

    // Story -1 is the main story. With forward the position belongs to the text behind it,
    // otherwise to the text before it, which matters where two lines meet.
    static Answer Ask(TestLayout& layout, int storyId, int offset, bool forward = true) {
        M2VParam query(layout.session, storyId, offset, forward);
        layout.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0, true);
        EXPECT_EQ(query.context.origin, qro_graphics::Point());
        if (!query.IsSuccess())
            return {};
        Answer answer{query.context.pageIndex, query.caretRect, query.dotRect,
                      query.context.line.start,
                      query.context.line.start + query.context.line.length};
        // The query answers in coordinates that all pages share. Taking off the corner of the page
        // makes the rectangles comparable with a drawing of that page alone.
        const Rect& page = layout.GetPage(answer.page).GetBounds();
        for (Rect* rect : {&answer.caret, &answer.dot}) {
            rect->x -= page.x;
            rect->y -= page.y;
        }
        answer.reverse = query.reverse;
        // The caret has been moved onto the page by now, so 0 is the top edge. A negative dot
        // height counts as cut off too, and such places aren't looked for in the drawing.
        answer.cutOff = query.dotRect.height < 0 || answer.caret.y < 0 ||
                        answer.caret.y + answer.caret.height > page.height;
        return answer;
    }
    Answer Ask(int offset, bool forward = true) { return Ask(layout_, -1, offset, forward); }

    // Control characters are included, so an index in the text is an offset in the story.
    static std::u16string GetText(const qro_write::Story& story) {
        std::u16string text;
        uint64_t remaining = story.GetRootNode()->GetSize();
        story.GetRootNode()->FillContents(text, 0, remaining);
        return text;
    }

    // What is drawn of a document, by page.
    class DrawnText {
    public:
        explicit DrawnText(TestLayout& layout) : layout_(layout) {}

        // Whether a piece of text that begins with the character is drawn at the caret.
        bool IsAt(char16_t character, const Answer& place) {
            // A page is drawn at the first question about it; later questions use the pieces kept
            // in pages_.
            const auto [page, isNew] = pages_.try_emplace(place.page);
            if (isNew) {
                TextCanvas canvas;
                WriteRenderContext context;
                test_support::ShowPage(layout_, place.page, 1, context);
                test_support::DrawPage(layout_, context, canvas);
                page->second = std::move(canvas.texts);
            }
            // The piece must begin less than 1.5 to either side of the caret, and its y must lie
            // below the top of the caret and less than 1.5 below its bottom. For a caret at 1000,
            // 500 with a height of 200, that is x between 998.5 and 1001.5 and y between 500 and
            // 701.5.
            return std::ranges::any_of(page->second, [&](const TextCanvas::Text& text) {
                constexpr float ROUNDING = 1.5f;
                return text.character == character && std::abs(text.x - place.caret.x) < ROUNDING &&
                       text.y > place.caret.y &&
                       text.y < place.caret.y + place.caret.height + ROUNDING;
            });
        }

    private:
        TestLayout& layout_;
        std::map<int, std::vector<TextCanvas::Text>> pages_;
    };

    // Goes from line to line through all stories: each begins where a query says, and goes on to
    // its end.
    static void ExpectLinesWhereTheyAreDrawn(TestLayout& layout) {
        DrawnText drawn(layout);
        for (const auto& [id, story] : layout.session.GetDocument()->GetStories()) {
            // Pages show copies of headers with their own numbers.
            if (story->GetType() == qro_text::NODE_HEADER && !story->GetCopiedInstance())
                continue;
            const std::u16string text = GetText(*story);
            const int size = static_cast<int>(text.size());
            // The loop head has no step: a character without a place moves on by one, a line by
            // its whole length, so each line has to hold at least one character.
            for (int offset = 0; offset < size;) {
                const Answer start = Ask(layout, id, offset);
                if (start.page < 0) {
                    // Ends of rows and fields have no place.
                    ASSERT_LT(text[offset], u' ') << "story " << id << ", offset " << offset;
                    ++offset;
                    continue;
                }
                ASSERT_EQ(start.lineStart, offset) << "story " << id;
                // Spaces and control characters needn't be drawn, and what is cut off may be
                // missing.
                if (text[offset] > u' ' && !start.cutOff) {
                    EXPECT_TRUE(drawn.IsAt(text[offset], start))
                        << "story " << id << ", offset " << offset << " on page " << start.page
                        << " at " << start.caret.x << ", " << start.caret.y;
                }
                // Asked forward, this offset would be the start of the next line. Asked backward,
                // it has to give the line that began at offset, on the same page.
                const Answer end = Ask(layout, id, start.lineEnd, false);
                EXPECT_EQ(end.page, start.page) << "story " << id << ", offset " << offset;
                EXPECT_EQ(end.lineStart, offset) << "story " << id;
                if (!start.reverse && !end.reverse)
                    EXPECT_GE(end.caret.x, start.caret.x) << "story " << id << ", " << offset;
                offset = start.lineEnd;
            }
        }
    }

    // Members are set before the body of the constructor runs, so this is the old resolution,
    // which the destructor puts back.
    const uint16_t resolution_ = qro_base::Environment::GetInstance()->GetScreenResolution();
    TestLayout layout_;
    DocumentBuilder& builder_ = layout_.builder;
};

TEST_F(ModelToViewTest, FindsTheLinesOfAnyDocument) {
    for (const unsigned int seed : {2, 3, 5, 6}) {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        TestLayout layout;
        test_support::RandomWriter(layout, seed, 1).Write(12);
        ASSERT_EQ(layout.Layout(), RESULT_END);
        ExpectLinesWhereTheyAreDrawn(layout);
    }
}

// Every character has another colour than the one before it, so that each is drawn by itself.
TEST_F(ModelToViewTest, FindsEachCharacterOfALine) {
    struct Case {
        const char* name;
        std::u16string_view text;
        JCValue::TYPE alignment;
        int tab;  // of a qro_write::TabValue alignment, -1 for none
        int gridType;
    };
    using qro_write::TabValue;
    const Case cases[] = {
        {"left", WORDS, JCValue::LEFT, -1, 0},
        {"centred", u"centre of it", JCValue::CENTER, -1, 0},
        {"right", u"far side", JCValue::RIGHT, -1, 0},
        {"justified", WORDS, JCValue::BOTH, -1, 0},
        {"justified ideographs", u"漢字かな交じり文、", JCValue::BOTH, -1, 0},
        {"distributed", u"spread out", JCValue::DISTRIBUTE, -1, 0},
        {"left tab", u"a\tbcd", JCValue::LEFT, TabValue::LEFT, 0},
        {"right tab", u"a\tbcd", JCValue::LEFT, TabValue::RIGHT, 0},
        {"centred tab", u"a\tbcd", JCValue::LEFT, TabValue::CENTER, 0},
        {"decimal tab", u"a\t12.34", JCValue::LEFT, TabValue::DECIMAL, 0},
        {"character grid", u"grid 漢字 text", JCValue::LEFT, -1,
         SectionProperties::GRID_LINES_AND_CHARACTERS},
        {"filled grid", u"grid 漢字 text 漢 ab漢", JCValue::LEFT, -1,
         SectionProperties::GRID_SNAP_TO_CHARACTERS},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        TestLayout layout;
        SectionProperties page = test_support::MakeSmallPage();
        page.SetGridType(test.gridType);
        page.SetGridCharacterPitch(300);
        layout.builder.SetSectionProperties(page);
        ParagraphFormat format;
        format.SetLogicalAlign(static_cast<uint8_t>(test.alignment));
        format.SetLeft(300);
        if (test.tab >= 0) {
            qro_write::Tabs tabs;
            tabs.AddTab(
                qro_write::Tab(static_cast<TabValue::ALIGN>(test.tab), 3000, TabValue::NONE));
            // The index holds for this layout's document only, so the tabs are registered anew for
            // each case.
            format.SetTabsIndex(
                layout.session.GetDocument()->GetFormatManager().GetTabs().Register(tabs));
        }
        RunFormat red;
        red.SetColor(qro_common::Color(qro_common::ColorValue::Rgb(255, 0, 0)));
        const int formats[] = {0, layout.builder.Add(red)};
        layout.builder.BeginParagraph(layout.builder.Add(format));
        const std::u16string text =
            std::u16string(test.text) + std::u16string(test.text) + std::u16string(test.text);
        // The last line of a justified paragraph isn't stretched, so these cases get the text
        // three times, for WORDS 135 characters instead of 45. shown is just a view, and text has
        // to outlive it.
        const std::u16string_view shown = test.alignment == JCValue::BOTH ? text : test.text;
        // The formats alternate by index, which splits the text into pieces of one character. IsAt
        // knows only the first character of a piece and couldn't find the others.
        for (size_t index = 0; index < shown.size(); ++index)
            layout.builder.AddText(shown.substr(index, 1), formats[index % 2]);
        layout.builder.EndParagraph();
        ASSERT_EQ(layout.Layout(), RESULT_END);

        DrawnText drawn(layout);
        Answer before;
        for (int offset = 0; offset < static_cast<int>(shown.size()); ++offset) {
            const Answer place = Ask(layout, -1, offset);
            if (shown[offset] > u' ') {
                EXPECT_TRUE(drawn.IsAt(shown[offset], place))
                    << "offset " << offset << " at " << place.caret.x;
            }
            // before starts with lineStart -1, so the first character is compared with nothing.
            // Within a line each caret must be further right, and a new line begins again at the
            // left.
            if (place.lineStart == before.lineStart)
                EXPECT_GT(place.caret.x, before.caret.x) << "offset " << offset;
            before = place;
        }
    }
}

TEST_F(ModelToViewTest, FindsTheRowsOfATableOnItsPages) {
    builder_.SetSectionProperties(test_support::MakeSmallPage());
    RowFormat header;
    header.SetHeader(true);
    builder_.BeginTable(-1, {2000, 2000, 2000});
    builder_.BeginRow(builder_.Add(header));
    for (const char16_t* text : {u"one", u"two", u"three"})
        builder_.AddCell(text);
    builder_.EndRow();
    qro_write::CellFormat merged;
    for (int row = 0; row < 12; ++row) {
        // Twelve rows make three merged cells of four rows each: rows 0, 4 and 8 start one, the
        // others go on with it.
        merged.SetVMerge(row % 4 == 0 ? qro_write::CellFormat::MERGE_RESTART
                                      : qro_write::CellFormat::MERGE_CONTINUE);
        builder_.BeginRow();
        std::u16string text;
        // Gives 1, 4, 7 and 10 copies of WORDS for the four rows of a group, so rows of very
        // different heights have to be divided among the pages.
        for (int count = 0; count < 1 + row % 4 * 3; ++count)
            text += WORDS;
        builder_.AddCell(row % 4 == 0 ? text + text + text + text : u"", builder_.Add(merged));
        builder_.AddCell(text);
        builder_.AddCell(u"short");
        builder_.EndRow();
    }
    builder_.EndTable();
    builder_.AddParagraph(u"behind");
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    ASSERT_GT(layout_.GetPageCount(), 3);
    ExpectLinesWhereTheyAreDrawn(layout_);

    // The header stands on the last page again.
    M2VParam query(layout_.session, -1, 0, true);
    PageFlowLayout& pages = *layout_.session.GetDocumentView()->GetPageFlowLayout();
    const int second = 1;
    // Offset 0 is in the header row, which has a place on more than one page. The index passed in
    // chooses among them, here the second page instead of the first.
    pages.ModelToView(query, second, true);
    EXPECT_TRUE(query.IsSuccess());
    EXPECT_EQ(query.context.pageIndex, second);
}

// A pass goes on until the text at its target can be seen, not just the start of the table.
TEST_F(ModelToViewTest, ShowsTheTargetOfAPass) {
    for (const bool floats : {false, true}) {
        int row = 0;
        for (const int targetRow : {3, 25, 39}) {
            SCOPED_TRACE(testing::Message() << "row " << targetRow << ", floats " << floats);
            TestLayout layout;
            layout.builder.SetSectionProperties(test_support::MakeSmallPage());
            qro_write::TableNode& table = layout.builder.BeginTable(-1, {3000, 3000});
            if (floats)
                table.SetTablePosition(new qro_write::TablePosition);
            int target = -1;
            for (row = 0; row < 40; ++row) {
                layout.builder.BeginRow();
                const qro_write::CellNode& cell = layout.builder.AddCell(WORDS);
                if (row == targetRow)
                    target = qro_text::NodeUtils::GetAbsStart(cell);
                layout.builder.AddCell(u"");
                layout.builder.EndRow();
            }
            layout.builder.EndTable();
            // Text behind the table leaves the pass something to do, so RESULT_STOPPED tells that
            // it stopped at the target and not at the end.
            for (int line = 0; line < 40; ++line)
                layout.builder.AddParagraph(u"behind");
            ASSERT_EQ(layout.Layout(1, target), RESULT_STOPPED);
            // The target has a place already, and it is on the last page made so far: the pass
            // went far enough and no page further.
            EXPECT_EQ(Ask(layout, -1, target).page, layout.GetPageCount() - 1);
        }
    }
}

TEST_F(ModelToViewTest, FindsTheTextOfShapes) {
    builder_.SetSectionProperties(test_support::MakeSmallPage());
    qro_write::ShapePosition place;
    place.SetWrapType(qro_write::ShapePositionValue::IN_FRONT_OF_TEXT);
    place.SetHorizontalRelativeFrom(qro_write::AnchorValue::PAGE);
    place.SetVerticalRelativeFrom(qro_write::AnchorValue::PAGE);
    place.SetXOffset(3000);
    place.SetYOffset(2000);
    builder_.BeginParagraph();
    builder_.AddText(u"ab");
    const qro_write::Story& inLine =
        builder_.AddTextBox(builder_.AddShape(1500, 1000), u"in the line");
    builder_.AddText(u"cd");
    const qro_write::Story& floating =
        builder_.AddTextBox(builder_.AddShape(1500, 1000, &place), u"beside it");
    builder_.EndParagraph();
    ASSERT_EQ(layout_.Layout(), RESULT_END);

    const Answer shape = Ask(2);
    const Answer first = Ask(layout_, inLine.GetId(), 0);
    EXPECT_EQ(first.page, 0);
    EXPECT_NEAR(first.caret.x, shape.caret.x, 1);
    EXPECT_NEAR(first.caret.y, shape.caret.y, 1);
    EXPECT_GT(Ask(layout_, inLine.GetId(), 6).caret.x, first.caret.x + 100);
    const Answer beside = Ask(layout_, floating.GetId(), 0);
    EXPECT_NEAR(beside.caret.x, 3000, 1);
    EXPECT_NEAR(beside.caret.y, 2000, 1);

    // The shape itself is known where a range tells it.
    const int id =
        layout_.session.GetDocument()->GetMainStory()->GetShapeNodeList()[1]->GetShapeId();
    M2VParam query(layout_.session, Range(-1, 5, 5, Range::FORWARD, Range::FORWARD, id, 0), true);
    layout_.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query);
    ASSERT_TRUE(query.context.GetShapeInfo());
    EXPECT_EQ(query.context.GetShapeInfo()->id, id);
    EXPECT_TRUE(query.context.GetShapeInfo()->hasTextBox);
    // This query was sent without Ask, so the page's own x isn't taken off.
    EXPECT_NEAR(query.context.GetShapeInfo()->bounds.x, 3100, 1);
    EXPECT_EQ(query.context.hitPath.back()->GetType(), qro_ctrl::LayoutType::TEXT);
}

TEST_F(ModelToViewTest, FollowsTextFromBoxToBox) {
    builder_.SetSectionProperties(test_support::MakeSmallPage());
    builder_.BeginParagraph();
    qro_drawing::AutoShape& first = builder_.AddShape(1500, 600);
    builder_.AddText(u" ");
    qro_drawing::AutoShape& second = builder_.AddShape(1500, 3000);
    builder_.EndParagraph();
    // The boxes are linked in both directions by shape id. The story is added to the first only,
    // and the second gets the same text format index.
    first.SetNextLinkedTextBox(second.GetShapeId());
    second.SetPreviousLinkedTextBox(first.GetShapeId());
    const qro_write::Story& story = builder_.AddTextBox(first, WORDS);
    second.SetTextFormatIndex(first.GetTextFormatIndex());
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    // Offset 2 is the second shape: the first is 0, the space 1. The boxes stand side by side, so
    // x tells which one holds a character; offset 40 is the d of "dog".
    const float secondX = Ask(2).caret.x;
    EXPECT_LT(Ask(layout_, story.GetId(), 0).caret.x, secondX);
    EXPECT_GE(Ask(layout_, story.GetId(), 40).caret.x, secondX);
}

// A position between two lines belongs to one of them.
TEST_F(ModelToViewTest, TellsTheSidesOfAPosition) {
    builder_.SetSectionProperties(test_support::MakeSmallPage());
    RunFormat raised;
    raised.SetVertAlign(RunFormat::SUPERSCRIPT);
    builder_.BeginParagraph();
    for (int count = 0; count < 4; ++count)
        builder_.AddText(WORDS);
    builder_.AddText(u"xy", builder_.Add(raised));
    builder_.EndParagraph();
    ASSERT_EQ(layout_.Layout(), RESULT_END);

    const Answer first = Ask(0);
    EXPECT_FLOAT_EQ(first.caret.x, 1000);
    EXPECT_FLOAT_EQ(first.caret.width, 0.1f);
    // This offset is both the end of the first line and the start of the second. Backward it gives
    // a caret far to the right, forward one at the left margin of 1000. At 0 there is no line
    // before, so even backward the answer is the first line.
    const int end = first.lineEnd;
    EXPECT_EQ(Ask(end, false).lineStart, 0);
    EXPECT_GT(Ask(end, false).caret.x, 5000);
    EXPECT_EQ(Ask(end).lineStart, end);
    EXPECT_FLOAT_EQ(Ask(end).caret.x, 1000);
    EXPECT_EQ(Ask(0, false).lineStart, 0);

    // The dot is as high as the character before it.
    const int raisedEnd = 4 * static_cast<int>(WORDS.size()) + 1;
    const Answer dot = Ask(raisedEnd);
    EXPECT_LT(dot.dot.height, dot.caret.height * 0.6f);
    EXPECT_LT(dot.dot.y, dot.caret.y + dot.caret.height * 0.3f);

    // An offset past the end and a story that doesn't exist have no place, and both come back as
    // -1.
    EXPECT_EQ(Ask(100000).page, -1);
    EXPECT_EQ(Ask(layout_, 77, 0).page, -1);
}

// The number of a list item isn't part of the text.
TEST_F(ModelToViewTest, GoesPastListNumbers) {
    builder_.SetSectionProperties(test_support::MakeSmallPage());
    ParagraphFormat item;
    item.SetLeft(720);
    item.SetHanging(360);
    item.SetNumberingRefIndex(
        builder_.AddNumberingRef(builder_.AddList({test_support::StyleFormats()}), 0));
    builder_.AddParagraph(u"item", builder_.Add(item));
    ParagraphNumberingHandler(layout_.session).Register(0, 0, 1000);
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    // 1000 for the margin and 720 for the left indent; the number hangs 360 before that and has no
    // offset.
    EXPECT_NEAR(Ask(0).caret.x, 1720, 1);
    for (const auto key : {qro_ctrl::NAVIGATION_LINE_START, qro_ctrl::NAVIGATION_LINE_END}) {
        M2VParam query(layout_.session, -1, 2, true, key);
        layout_.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query);
        // What is hit starts at 0 and holds 5 positions, "item" and the paragraph end: the number
        // in front adds none.
        EXPECT_EQ(query.context.hitChain.back()->GetPos(), 0);
        EXPECT_EQ(query.context.hitChain.back()->GetSize(), 5);
    }
}

TEST_F(ModelToViewTest, KeepsTheDotOfTheSelection) {
    builder_.SetSectionProperties(test_support::MakeSmallPage());
    for (int line = 0; line < 40; ++line)
        builder_.AddParagraph(u"line");
    ASSERT_EQ(layout_.Layout(), RESULT_END);
    WriteDocumentSession& session = layout_.session;
    WriteDocumentView& view = *session.GetDocumentView();
    view.SetZoom(1);
    view.SetSize(2000, 2000);
    EXPECT_EQ(LayoutUtils::GetVisibleDotPageIndex(session), -1);
    WriteSelection& selection = session.GetSelection();
    // Each line has 5 characters, so the end at 7 is in the second line, near the top of the first
    // page.
    selection.AddRange(new Range(-1, 0, 7, Range::FORWARD, Range::FORWARD, -1, -1), true);
    selection.SetAdjacentPageIndex(0);
    LayoutUtils::GetDotLayoutInfo(session);
    ASSERT_TRUE(selection.GetDotRectangle());
    EXPECT_EQ(LayoutUtils::GetVisibleDotPageIndex(session), 0);
    // The view is 2000 high, so from 4000 on it no longer shows the dot, though the dot itself
    // hasn't moved.
    view.MoveTo(0, 4000);
    EXPECT_EQ(LayoutUtils::GetVisibleDotPageIndex(session), -1);
}

}  // namespace
