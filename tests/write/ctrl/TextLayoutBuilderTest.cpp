/*
 * Checks how a paragraph is cut into lines: where the breaks fall, how wide and high the lines
 * become, and what the builder reports about the end of a line. A fixture owns one document, a
 * layout context and a line builder; its build function calls the builder again and again, from
 * the first character of a paragraph to its mark, and collects a record per line. Tests set the
 * shared state first, such as tabs, alignment or fields of the context, because build reads it
 * when it runs. A second fixture puts a picture between letters to test inline and floating
 * shapes.
 */
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/model/AutoShape.h"
#include "fonts/FontManager.h"
#include "support/TestLayout.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TabNode.h"
#include "write/ctrl/layout/lines/ParagraphText.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/pages/NoteLayoutBuilders.h"
#include "write/ctrl/readers/BidiParagraphReader.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/formats/TabsInfo.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SoftHyphenNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

using namespace qro_write_ctrl;
using qro_common::FontManager;
using qro_common::JCValue;
using qro_text::ParagraphNode;
using qro_text::RunFormat;
using qro_write::NodeUtils;

namespace {

// Text of 10 points in a font whose Latin characters are all 1233/2048 of that wide, and another
// one whose Chinese characters are square.
constexpr float SIZE = 200;
// Lengths are in twips, 20 to a point, so 10 points are 200 and a Latin cell is 200 * 1233 / 2048,
// about 120.4. Widths in the tests are multiples of these two, often with half a cell added so
// that a break doesn't hang on rounding.
constexpr float CELL = SIZE * 1233 / 2048;
constexpr float SQUARE = SIZE;

// What one call of Build gave. The trailing width and the justify flag come from the builder, not
// from the layout, so they have to be copied before the builder is reset for the next line.
struct Line {
    std::u16string text;
    LayoutResult result;
    std::unique_ptr<WriteTextLayout> layout;
    float trailingWidth;
    bool justify;
};

// The members depend on the order of their declaration: the context takes the session of the
// layout, and the builder takes the context. One document serves a whole test, and its paragraphs
// pile up in it.
class TextLayoutBuilderTest : public testing::Test {
protected:
    // Set in the body because format() reads the document through the layout member, which is
    // complete by then. The index stands for the plain look that most texts here are given.
    TextLayoutBuilderTest() { run = layout.builder.Add(format()); }

    RunFormat format() const {
        // The expected widths hold for these two fonts alone, so a font that isn't installed is
        // reported here, before the failures that follow from it.
        const int latin = FontManager::instance->GetFontIndex("DejaVu Sans Mono");
        const int chinese = FontManager::instance->GetFontIndex("Noto Sans CJK SC");
        EXPECT_TRUE(latin >= 0 && chinese >= 0);
        RunFormat format;
        format.SetRunFontsIndex(
            layout.session.GetDocument()->GetFormatManager().GetRunFonts().Register(
                {latin, chinese, latin, latin, 4, 0}));
        format.SetSize(10);
        return format;
    }

    // The lines of a paragraph, each of one text.
    std::vector<Line> build(ParagraphNode& paragraph, float width) {
        // Both results are held by name until the function returns, so the pushed root node and
        // origin last for the whole loop below.
        const auto root = context.rootNodes.Push(context.GetBodyNode());
        const auto origin = context.origins.Push({});
        const std::unique_ptr<IWriteParagraphReader> reader(
            qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(
                context.GetFormatResolver(), true));
        reader->Init(*context.GetBodyNode(), *context.GetBodyNode());
        // Positions count from the start of the story, so a paragraph added later begins above 0.
        // The size includes the paragraph mark, which is why an empty paragraph still has one line
        // to build.
        const int start = NodeUtils::GetAbsStart(paragraph);
        const int end = start + static_cast<int>(paragraph.GetSize());
        const ParagraphText source{paragraph, *reader, &tabs, {}, false, alignment, start, width};
        std::vector<Line> lines;
        // The step forward is at the end of the body and is the size of the layout just built. A
        // null or empty layout would keep the loop at the same place for ever, so it is reported
        // as a failure and ends the loop; the lines found until then are still returned.
        for (int position = start; position < end;) {
            TabInfo tab{.rightLimit = width};
            Line line;
            builder.Reset();
            line.layout.reset(builder.Build(
                {.paragraph = source, .start = position, .tab = tab, .area = {0, 0, width, 10000}},
                line.result));
            if (!line.layout || line.layout->GetSize() <= 0) {
                ADD_FAILURE() << "nothing at " << position;
                break;
            }
            EXPECT_EQ(line.layout->GetPos(), position);
            // The node's text counts from 0 and the layout from the start of the story. With a
            // paragraph at 20 and a line at 24, the first letter is text[4].
            const auto& text = paragraph.GetText();
            for (int i = 0; i < line.layout->GetSize(); ++i)
                line.text += text[position - start + i];
            line.trailingWidth = builder.GetTrailingWidth();
            line.justify = builder.GetJustify();
            position += line.layout->GetSize();
            lines.push_back(std::move(line));
        }
        reader->Clear();
        return lines;
    }

    // The paragraph mark shows up as "\n" at the end of the last text, so the texts put together
    // are the whole paragraph again.
    std::vector<std::u16string> breakText(std::u16string_view text, float width) {
        std::vector<std::u16string> texts;
        for (Line& line : build(layout.builder.AddParagraph(text, -1, run), width))
            texts.push_back(std::move(line.text));
        return texts;
    }

    test_support::TestLayout layout;
    LayoutContext context{layout.session, LayoutContext::ORDINARY};
    WriteTextLayoutBuilder builder{context, WriteTextLayoutBuilder::PARAGRAPH};
    // Empty unless a test adds stops; build passes its address, so stops must be there before
    // build is called.
    qro_write_filter::TabsInfo tabs;
    JCValue::TYPE alignment = JCValue::LEFT;
    int run;
};

TEST_F(TextLayoutBuilderTest, BreaksLinesWhereTheyAreFull) {
    using Texts = std::vector<std::u16string>;
    // The less obvious cases: "below -" would fill 7 cells, but the minus isn't parted from its
    // digit, so the line ends at the space. "中文「中" would fill 4 squares, but the next sign may not
    // begin a line and the opening bracket may not end one, so the break moves back in front of
    // the bracket. In "ab中。文" the ideograph moves on with its full stop for the same reason.
    const struct {
        std::u16string text;
        float width;
        Texts lines;
    } cases[] = {
        {u"", 100, {u"\n"}},
        {u"one two three", 7 * CELL, {u"one two ", u"three\n"}},
        {u"one two three", 6.9f * CELL, {u"one ", u"two ", u"three\n"}},
        // Spaces hang over the end, and belong to their line.
        {u"one      two", 3 * CELL, {u"one      ", u"two\n"}},
        // A long word is cut only where it stands alone.
        {u"a abcdefgh", 5 * CELL, {u"a ", u"abcde", u"fgh\n"}},
        {u"abc", 0.5f * CELL, {u"a", u"b", u"c\n"}},
        {u"well-known", 6 * CELL, {u"well-", u"known\n"}},
        {u"below -2", 7 * CELL, {u"below ", u"-2\n"}},
        {u"pages 10-12", 9 * CELL, {u"pages 10-", u"12\n"}},
        // Chinese breaks anywhere, but not the words in it.
        {u"中文字中文", 3 * SQUARE, {u"中文字", u"中文\n"}},
        {u"中abc文", SQUARE + 2 * CELL, {u"中", u"abc", u"文\n"}},
        // Closing punctuation begins no line, opening punctuation ends none.
        {u"中文字，中文", 3 * SQUARE, {u"中文", u"字，中", u"文\n"}},
        {u"中文「中」。文", 4 * SQUARE, {u"中文", u"「中」。", u"文\n"}},
        {u"ab中。文", 2 * CELL + SQUARE, {u"ab", u"中。", u"文\n"}},
        // A surrogate pair is one character, a lone surrogate another.
        {u"a\xD835\xDC00 b\xD835", 20 * CELL, {u"a\xD835\xDC00 b\xD835\n"}},
    };
    for (const auto& [text, width, lines] : cases)
        EXPECT_EQ(breakText(text, width), lines);
}

TEST_F(TextLayoutBuilderTest, DividesWordsAtOptionalHyphens) {
    using Texts = std::vector<std::u16string>;
    // An optional hyphen has a width only where the line breaks at it. At 13.5 cells "a
    // Donaudampf" takes 12 and the visible hyphen one more, so the first width is 13; at 12.5
    // cells that is too much, and the break falls back to "a Donau-" with 8. In the fourth case
    // nothing is divided: the 13 cells are 12 letters and the mark, which hangs over the end.
    const struct {
        std::u16string_view text;  // with an optional hyphen at each |
        float width;
        Texts lines;
        float firstWidth;
        bool divides;
    } cases[] = {
        {u"a Donau|dampf|schiff", 13.5f * CELL, {u"a Donau|dampf|", u"schiff\n"}, 13, true},
        {u"a Donau|dampf|schiff", 12.5f * CELL, {u"a Donau|", u"dampf|schiff\n"}, 8, true},
        // The hyphen has no room.
        {u"a Donau|dampf", 7.5f * CELL, {u"a ", u"Donau|", u"dampf\n"}, 2, false},
        {u"a Donau|dampf", 12.5f * CELL, {u"a Donau|dampf\n"}, 13, false},
        {u"Donau-|dampf", 7.5f * CELL, {u"Donau-", u"|dampf\n"}, 6, false},
        {u"Donau |dampf", 7.5f * CELL, {u"Donau ", u"|dampf\n"}, 6, false},
    };
    for (const auto& test : cases) {
        ParagraphNode& paragraph = layout.builder.BeginParagraph();
        // Letters are added one by one, so a word here consists of many short pieces of text, and
        // it must still be treated as one word.
        for (const char16_t c : test.text) {
            if (c == u'|')
                NodeUtils::AppendSoftHyphenNode(paragraph, nullptr, run);
            else
                layout.builder.AddText({&c, 1}, run);
        }
        layout.builder.EndParagraph(run);
        const std::vector<Line> lines = build(paragraph, test.width);
        Texts texts;
        for (const Line& line : lines) {
            texts.push_back(line.text);
            std::ranges::replace(texts.back(), qro_write::SoftHyphenNode::GetSoftHyphenCharacter(),
                                 u'|');
        }
        EXPECT_EQ(texts, test.lines);
        using qro_text_ctrl::TextLayout;
        // A real hyphen or a space in front of the optional one already allows the break. Then the
        // flag stays off, and the optional hyphen begins the next line without being shown.
        EXPECT_EQ(lines.front().layout->HasFlag(TextLayout::DIVIDES_WORD), test.divides);
        EXPECT_NEAR(lines.front().layout->GetWidth(), test.firstWidth * CELL, 0.5f);
    }
}

TEST_F(TextLayoutBuilderTest, GetsThroughAnyNumberOfSpaces) {
    // 70000 is more than 16 bits can count, and the spaces are far wider than the line of 1000,
    // yet they all hang over the end of the first line. The second line holds the "x" and the
    // mark.
    const std::vector<Line> lines =
        build(layout.builder.AddParagraph(std::u16string(70000, u' ') + u"x", -1, run), 1000);
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].layout->GetSize(), 70000);
    // About 8.4 million twips. Floats of that size are half a unit or more apart, so the tolerance
    // is wide, though still below a tenth of a percent.
    EXPECT_NEAR(lines[0].trailingWidth, 70000 * CELL, 7000);
}

TEST_F(TextLayoutBuilderTest, CountsTheGapsThatJustificationWidens) {
    alignment = JCValue::BOTH;
    ParagraphNode& paragraph = layout.builder.BeginParagraph();
    layout.builder.AddText(u"  a  b c", run);
    NodeUtils::AppendTabNode(paragraph, nullptr, run);
    layout.builder.AddText(u" d e f gggg", run);
    layout.builder.EndParagraph(run);
    // The eight characters before the tab take about 963 twips, past the default stop at 851, so
    // the tab leads to the next one at 1702. Behind it 7.5 cells are left: " d e f" takes 6, its
    // last space hangs, and "gggg" goes to the second line.
    constexpr float SECOND_STOP = 2 * 851;
    const std::vector<Line> lines = build(paragraph, SECOND_STOP + 7.5f * CELL);

    ASSERT_EQ(lines.size(), 2u);
    // Behind the tab, without the spaces next to it and at the end.
    EXPECT_EQ(lines[0].text, u"  a  b c\t d e f ");
    // The two gaps are those between d, e and f. Spaces before the tab don't count, because
    // widening them would not move the text behind it.
    EXPECT_EQ(lines[0].layout->GetAlignCount(), 2);
    EXPECT_TRUE(lines[0].justify);
    EXPECT_NEAR(lines[0].trailingWidth, CELL, 0.1f);
    // The last line of a paragraph isn't stretched, even when the alignment asks for both edges.
    EXPECT_FALSE(lines[1].justify);
}

// Text without spaces is widened between its characters.
TEST_F(TextLayoutBuilderTest, JustifiesIdeographs) {
    alignment = JCValue::BOTH;
    // The line has room for about 1382 twips. Up to the second 中 the text takes 5 squares less
    // one, a space and three letters, about 1282; one more ideograph would make it 1482.
    const std::vector<Line> lines =
        build(layout.builder.AddParagraph(u"中文 abc字中文", -1, run), 4.5f * SQUARE + 4 * CELL);
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].text, u"中文 abc字中");
    // The four gaps are the one between 中 and 文, the space, and those before and behind 字. The
    // letters of "abc" stay together.
    EXPECT_EQ(lines[0].layout->GetAlignCount(), 4);
    EXPECT_TRUE(lines[0].justify);
    EXPECT_FALSE(lines[1].justify);
}

TEST_F(TextLayoutBuilderTest, TellsWhatEndedEachLine) {
    ParagraphNode& paragraph = layout.builder.BeginParagraph();
    layout.builder.AddText(u"a", run);
    NodeUtils::AppendLineBreakNode(paragraph, nullptr, qro_text::NodeValue::CLEAR_NONE, run);
    layout.builder.AddText(u"b", run);
    NodeUtils::AppendLineBreakNode(paragraph, nullptr, qro_text::NodeValue::CLEAR_ALL, run);
    NodeUtils::AppendColumnBreakNode(paragraph, nullptr, run);
    layout.builder.AddText(u"c", run);
    NodeUtils::AppendPageBreakNode(paragraph, nullptr, run, true);
    layout.builder.AddText(u"d", run);
    NodeUtils::AppendPageBreakNode(paragraph, nullptr, run, true);
    layout.builder.EndParagraph(run);
    // Builds the same paragraph anew at each call, so it shows the effect of what was changed in
    // the document or the context in between. The width of 5000 is more than the text needs, which
    // leaves the breaks as the one reason for a line to end.
    const auto getResults = [&] {
        std::vector<std::pair<int, LayoutResult>> results;
        for (const Line& line : build(paragraph, 5000))
            results.emplace_back(line.layout->GetSize(), line.result);
        return results;
    };
    using Results = std::vector<std::pair<int, LayoutResult>>;

    // A page break at the end of the story leaves the last mark on the new page.
    EXPECT_EQ(getResults(), (Results{{2, RESULT_NEXT},
                                     {2, RESULT_CLEARING_BREAK},
                                     {1, RESULT_COLUMN_BREAK},
                                     {2, RESULT_PAGE_BREAK},
                                     {2, RESULT_PAGE_BREAK},
                                     {1, RESULT_PARAGRAPH_BREAK}}));
    // Now another paragraph follows, and the mark no longer moves to the new page: "d", the break
    // and the mark are one line of 3.
    layout.builder.AddParagraph(u"next", -1, run);
    EXPECT_EQ(getResults().back(), std::pair(3, RESULT_PAGE_BREAK));
    // Column and page breaks no longer end a line, but line breaks do. The last line therefore
    // runs from the column break to the mark: break, "c", break, "d", break and mark, which are 6.
    context.breaksIgnored = true;
    EXPECT_EQ(getResults().back(), std::pair(6, RESULT_PARAGRAPH_BREAK));
}

TEST_F(TextLayoutBuilderTest, MovesTextToItsTabStops) {
    using qro_write::TabValue;
    tabs.GetTabs().AddTab({TabValue::LEFT, 1000, TabValue::NONE});
    tabs.GetTabs().AddTab({TabValue::BAR, 1500, TabValue::NONE});
    tabs.GetTabs().AddTab({TabValue::RIGHT, 4000, TabValue::DOT});
    tabs.GetTabs().AddTab({TabValue::DECIMAL, 6000, TabValue::NONE});
    // Expected ends of the text, without the mark. The bar at 1500 stops no tab, so the second tab
    // of "||abc" goes from 1000 to the right stop, and the text ends at 4000. "12.25" has its
    // point at 6000 and three characters from there on. In the last case "1" ends at 6000, and the
    // tab behind it takes the next multiple of 851, which is 8 * 851 = 6808.
    const struct {
        std::u16string_view text;  // with a tab at each |
        float width;
    } cases[] = {
        {u"ab|", 1000},      {u"|abc", 1000 + 3 * CELL},
        {u"||abc", 4000},    {u"1.5|||12.25", 6000 + 3 * CELL},
        {u"|||1|", 8 * 851},  // behind the last stop
    };
    for (const auto& [text, width] : cases) {
        ParagraphNode& paragraph = layout.builder.BeginParagraph();
        // Splits the text at the bars. Without another bar, find gives npos and min makes it the
        // end of the text; an empty piece adds no text but still its tab. The loop may run once
        // with start at the size, where there is nothing to add.
        for (size_t start = 0, end; start <= text.size(); start = end + 1) {
            end = std::min(text.find(u'|', start), text.size());
            if (end > start)
                layout.builder.AddText(text.substr(start, end - start), run);
            if (end < text.size())
                NodeUtils::AppendTabNode(paragraph, nullptr, run);
        }
        layout.builder.EndParagraph(run);
        const std::vector<Line> lines = build(paragraph, 9000);
        ASSERT_EQ(lines.size(), 1u);
        EXPECT_NEAR(lines[0].layout->GetWidth() - lines[0].trailingWidth, width, 0.5f);
    }
}

TEST_F(TextLayoutBuilderTest, MovesTextToTheEdgesOfTheLine) {
    using qro_text::TabNode;
    tabs.GetTabs().AddTab({qro_write::TabValue::LEFT, 1000, qro_write::TabValue::NONE});
    ParagraphNode& paragraph = layout.builder.BeginParagraph();
    const struct {
        TabNode::Target target;
        float width;
    } cases[] = {{TabNode::LINE_CENTER, 4500 + 1.5f * CELL}, {TabNode::LINE_END, 9000}};
    // The second round goes on in the same paragraph, so its line holds both tabs and both texts.
    // The left stop at 1000 must have no effect on either, since these tabs aim at the line
    // itself.
    for (const auto& [target, width] : cases) {
        NodeUtils::AppendTabNode(paragraph, nullptr, run).SetTarget(target);
        layout.builder.AddText(u"abc", run);
        const std::vector<Line> lines = build(paragraph, 9000);
        ASSERT_EQ(lines.size(), 1u);
        // Three letters centred at 4500 end one and a half cells behind it; those set to the end
        // of the line finish at 9000.
        EXPECT_NEAR(lines[0].layout->GetWidth(), width, 0.5f);
    }
}

TEST_F(TextLayoutBuilderTest, MeasuresTextAsItsFormatShowsIt) {
    // The variable is filled with the plain format again before each change, so every added format
    // differs from it in one property.
    RunFormat plain = format();
    plain.SetSpacing(20);
    const int spaced = layout.builder.Add(plain);
    plain = format();
    plain.SetWidth(200);
    const int wide = layout.builder.Add(plain);
    plain = format();
    plain.SetVertAlign(RunFormat::SUPERSCRIPT);
    const int raised = layout.builder.Add(plain);
    plain = format();
    plain.SetSmallCaps(RunFormat::TOGGLE_ON);
    const int smallCapitals = layout.builder.Add(plain);
    // Besides measuring, it checks for each format that ascent and descent add up to the height.
    // The width is taken without the paragraph mark.
    const auto measure = [&](int runFormat) {
        const std::vector<Line> lines =
            build(layout.builder.AddParagraph(u"Abcd", -1, runFormat), 9000);
        EXPECT_NEAR(lines[0].layout->GetAscent() + lines[0].layout->GetDescent(),
                    lines[0].layout->GetHeight(), 0.01f);
        return std::pair(lines[0].layout->GetWidth() - lines[0].trailingWidth,
                         lines[0].layout->GetHeight());
    };

    const auto [width, height] = measure(run);
    EXPECT_NEAR(width, 4 * CELL, 0.1f);
    EXPECT_GT(height, SIZE);
    // Spacing adds 20 twips to each of the four letters. Below, a width of 200 percent doubles the
    // cells, superscript takes half of them, and small capitals keep the "A" at full size and set
    // the other three at 0.8, which makes 3.4 cells.
    EXPECT_NEAR(measure(spaced).first, 4 * CELL + 80, 0.1f);
    EXPECT_NEAR(measure(wide).first, 8 * CELL, 0.1f);
    EXPECT_NEAR(measure(raised).first, 2 * CELL, 0.1f);
    EXPECT_NEAR(measure(smallCapitals).first, (1 + 3 * 0.8f) * CELL, 0.1f);
    // Superscript doesn't lower the line.
    EXPECT_FLOAT_EQ(measure(raised).second, height);
}

TEST_F(TextLayoutBuilderTest, KeepsToTheCharacterGrid) {
    // The pitch is 50 more than an ideograph's 200. An ideograph gets all of that and a Latin
    // letter half, so "a" takes its cell and 25.
    context.charGridPitch = 250;
    const auto measure = [&](std::u16string_view text) {
        const std::vector<Line> lines = build(layout.builder.AddParagraph(text, -1, run), 9000);
        return lines[0].layout->GetWidth() - lines[0].trailingWidth;
    };
    // Each character keeps its share of the wider pitch.
    EXPECT_NEAR(measure(u"中文a"), 2 * 250 + CELL + 25, 0.1f);
    // Full-width characters fill cells, and other text between them as many as it needs.
    context.snapToCharGrid = true;
    // The two ideographs fill a grid cell each. "abc" needs about 361 twips, which is more than
    // one cell of 250, so it gets two.
    EXPECT_NEAR(measure(u"中abc文"), 4 * 250, 0.1f);
    // A section without a pitch has no grid.
    context.charGridPitch = 0;
    // Snapping is still switched on here; with a pitch of 0 it has no effect, and the characters
    // keep their natural widths.
    EXPECT_NEAR(measure(u"中文a"), 2 * SQUARE + CELL, 0.1f);
}

// A word that moves to the next line takes its footnote along.
TEST_F(TextLayoutBuilderTest, HandsOverTheNotesOfTheLineAlone) {
    FootNoteLayoutBuilder notes(context);
    // The numbers start at 5, so that a note that was numbered without regard to its format would
    // be noticed.
    const qro_write::NoteFormat numbers(5, qro_write::NoteFormat::PAGE_BOTTOM,
                                        qro_write::NoteFormat::CONTINUOUS, 0);
    notes.SetNoteFormat(&numbers);
    context.footNoteBuilder = &notes;
    ParagraphNode& paragraph = layout.builder.BeginParagraph();
    layout.builder.AddText(u"one", run);
    const qro_write::Note& first = layout.builder.AddFootnote(u"first", run);
    layout.builder.AddText(u" two", run);
    const qro_write::Note& second = layout.builder.AddFootnote(u"second", run);
    layout.builder.AddText(u"long", run);
    layout.builder.EndParagraph(run);
    // "one", its mark and " two" with the second mark would fit with 9 cells, but "long" belongs
    // to the same word and makes it 13. The word moves to the second line as a whole, with its
    // note.
    const std::vector<Line> lines = build(paragraph, 10.5f * CELL);
    // The builder of the notes is local to this test, while the context is a member of the fixture
    // and outlives it, so the pointer must not stay behind.
    context.footNoteBuilder = nullptr;

    ASSERT_EQ(lines.size(), 2u);
    EXPECT_TRUE(lines[0].layout->HasNote() && lines[1].layout->HasNote());
    EXPECT_EQ(first.GetNumberText(), u"5");
    // The word's move to the next line hasn't used up a number.
    EXPECT_EQ(second.GetNumberText(), u"6");
    EXPECT_EQ(notes.GetLineNotes().size(), 2u);
    // The mark takes its own width.
    EXPECT_NEAR(lines[0].layout->GetWidth(), 5 * CELL, 0.1f);
}

// In a right-to-left paragraph, a list's number reads on through the separators inside it.
TEST_F(TextLayoutBuilderTest, KeepsNumbersInOnePiece) {
    // A separator belongs to the number only if a digit follows. "1,2.b" therefore ends before the
    // point, with 3 characters, and "12," before the comma.
    const struct {
        std::u16string_view text;
        int size;
    } cases[] = {{u"1,2.3", 5}, {u"1,2.b", 3}, {u"12,", 2}};
    for (const auto& [text, size] : cases) {
        ParagraphNode& paragraph = layout.builder.BeginParagraph();
        layout.builder.AddText(text, run);
        // Made directly, not through the factory as in build, because the direction of the
        // paragraph has to be set on this type.
        BidiParagraphReader reader(context.GetFormatResolver(), true);
        reader.rtlParagraph = true;
        const int start = NodeUtils::GetAbsStart(paragraph);
        reader.Init(*context.GetBodyNode(), *context.GetBodyNode());
        TabInfo tab;
        LayoutResult result;
        const ParagraphText source{paragraph, reader, nullptr, {}, true, alignment, start, 9000};
        const std::unique_ptr<WriteTextLayout> label(builder.Build({.paragraph = source,
                                                                    .start = start,
                                                                    .tab = tab,
                                                                    .area = {0, 0, 9000, 9000},
                                                                    .numberLabel = true},
                                                                   result));
        reader.Clear();
        ASSERT_TRUE(label);
        EXPECT_EQ(label->GetSize(), size);
        // A number that takes the whole text has reached the end; otherwise the rest is left for a
        // next item.
        EXPECT_EQ(result, size < static_cast<int>(text.size()) ? RESULT_NEXT_ITEM : RESULT_END);
        EXPECT_TRUE(label->IsRTL());
    }
}

// A picture of 1000 by 600 twips that keeps text away a little further.
class PictureLayout final : public qro_drawing_ctrl::ShapeLayout {
public:
    // The distances enter the expected sizes as sums: 10 and 20 make the picture 1030 wide, and 5
    // and 5 make it 610 high.
    explicit PictureLayout(const qro_drawing::Shape& shape) : ShapeLayout(shape) {
        SetBounds({0, 0, 1000, 600});
        SetLayoutExtent({5, 10, 5, 20});
    }
    PictureLayout* Clone() const override { return new PictureLayout(*this); }
    unsigned char GetType() const override { return qro_ctrl::LayoutType::AUTO_SHAPE; }
    const char* GetName() const override { return "PictureLayout"; }
    bool MakeTextboxLayout(qro_drawing_ctrl::LayoutContext&) override { return false; }
    bool IsContains(const qro_graphics::Point&, float) const override { return false; }

protected:
    // Does nothing, so the bounds from the constructor remain as they are.
    void MakeLayout(qro_drawing_ctrl::LayoutContext&, qro_graphics::Point,
                    const Placement&) override {}
};

// Adds a shape to the document and its layout to the view, then builds lines with the functions of
// the base fixture. Each call makes a new shape and a new paragraph.
class TextWithShapesTest : public TextLayoutBuilderTest {
protected:
    // Two letters, the shape, and two more.
    ParagraphNode& addParagraph(qro_write::ShapePositionValue::WrapType wrapType) {
        qro_write::DrawingContainer& drawing =
            *layout.session.GetDocument()->GetDrawingGroupContainer().GetDrawingContainer(0);
        auto* shape = new qro_drawing::AutoShape;
        // The id must be set before the paragraph is written, because the node in the text refers
        // to the shape by nothing else.
        shape->SetShapeId(drawing.IncreaseLastShapeId());
        drawing.AddShape(shape, nullptr);
        layout.session.GetDocumentView()->GetShapeLayouts().Put(shape, new PictureLayout(*shape));

        qro_write::ShapePosition position;
        position.SetWrapType(wrapType);
        ParagraphNode& paragraph = layout.builder.BeginParagraph();
        layout.builder.AddText(u"ab", run);
        NodeUtils::AppendShapeNode(paragraph, nullptr, run, shape->GetShapeId(), &position);
        layout.builder.AddText(u"cd", run);
        layout.builder.EndParagraph(run);
        return paragraph;
    }
};

TEST_F(TextWithShapesTest, SetsPicturesLikeLetters) {
    ParagraphNode& paragraph = addParagraph(qro_write::ShapePositionValue::INLINE);
    const std::vector<Line> lines = build(paragraph, 9000);
    ASSERT_EQ(lines.size(), 1u);
    const WriteTextLayout& text = *lines[0].layout;
    EXPECT_NEAR(text.GetWidth() - lines[0].trailingWidth, 4 * CELL + 1030, 0.1f);
    // The picture stands on the baseline, so the line is as high as the picture with its
    // distances, and the descent of the letters comes below. The ascent still tells about the
    // text: it stays under 300.
    EXPECT_FLOAT_EQ(text.GetHeight(), 610 + text.GetDescent());
    EXPECT_LT(text.GetAscent(), SIZE * 1.5f);
    EXPECT_TRUE(text.HasFlag(WriteTextLayout::HAS_INLINE_SHAPE));

    // One that is too wide stands alone on its line.
    const std::vector<Line> narrow = build(paragraph, 1000);
    // At a width of 1000 the picture, which needs 1030, has a line to itself between "ab" and
    // "cd". The height of the first line shows that the picture didn't count there before it moved
    // on.
    ASSERT_EQ(narrow.size(), 3u);
    EXPECT_EQ(narrow[0].text, u"ab");
    EXPECT_LT(narrow[0].layout->GetHeight(), 600);
    EXPECT_EQ(narrow[1].layout->GetSize(), 1);
}

TEST_F(TextWithShapesTest, LetsFloatingObjectsWaitForTheirPass) {
    using qro_write::ShapePositionValue;
    using LineInfo = LayoutContext::LineInfo;
    PageLayout page(static_cast<qro_write::BodyNode&>(*context.GetBodyNode()), false, false, false);
    const auto container = context.containers.Push(&page);
    // The last three numbers are what the context must have counted after the line: shapes
    // anchored by it, shapes passed over, and shapes put off until later. Which one applies
    // depends on both the wrapping and the pass.
    const struct {
        ShapePositionValue::WrapType wrapType;
        LineInfo::Pass pass;
        int anchored, skipped, deferred;
    } cases[] = {
        {ShapePositionValue::SQUARE, LineInfo::FIRST_BUILD, 1, 0, 0},
        {ShapePositionValue::SQUARE, LineInfo::INTO_BLOCKS, 1, 0, 0},
        {ShapePositionValue::IN_FRONT_OF_TEXT, LineInfo::AFTER_ANCHORS, 0, 1, 0},
        {ShapePositionValue::BEHIND_TEXT, LineInfo::INTO_BLOCKS, 0, 0, 1},
    };
    for (const auto& [wrapType, pass, anchored, skipped, deferred] : cases) {
        // Starts the counts at zero again, since build leaves this part of the context alone and
        // the numbers of the last case would add up.
        context.line = {};
        context.line.splittingSupported = true;
        context.line.pass = pass;
        const std::vector<Line> lines = build(addParagraph(wrapType), 9000);
        ASSERT_EQ(lines.size(), 1u);
        // A floating shape takes no room among the letters: the width is that of "abcd" in all
        // cases.
        EXPECT_NEAR(lines[0].layout->GetWidth() - lines[0].trailingWidth, 4 * CELL, 0.1f);
        EXPECT_EQ(context.line.anchoredCount, anchored);
        EXPECT_EQ(context.line.skippedCount, skipped);
        EXPECT_EQ(context.line.deferredShapes.size(), static_cast<size_t>(deferred));
    }
}

}  // namespace
