/*
 * Checks how paragraphs become lines with exact positions: line breaks, heights, spacing, indents,
 * tabs, borders, list numbers and page breaks. The fixture gives each test a fresh document with a
 * small page, whose column is 6000 wide and 4000 high. Most tests use exact line heights, so that
 * the expected numbers follow from simple sums and not from the font. Tests add all their
 * paragraphs first, register list numbers where there are any, run the layout and then read the
 * tree of columns, paragraphs, lines and blocks.
 */
#include "write/ctrl/layout/lines/ParagraphLayout.h"

#include <algorithm>
#include <string>
#include <tuple>
#include <vector>

#include <gtest/gtest.h>

#include "ctrl/layout/TextLayout.h"
#include "support/SmallPage.h"
#include "support/TestLayout.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/LayoutUtils.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/TabInfo.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/Tab.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/styles/NumberingManager.h"

using namespace qro_write_ctrl;
using qro_common::JCValue;
using qro_text::ParagraphFormat;
using qro_write::SectionProperties;
using test_support::MakeExactLines;
using test_support::MakeSmallPage;
using test_support::TestLayout;

namespace {

// Positions are sums of floats, so they are compared with a little room for rounding.
constexpr float TOLERANCE = 0.05f;

class ParagraphLayoutTest : public testing::Test {
protected:
    ParagraphLayoutTest() { layout_.builder.SetSectionProperties(MakeSmallPage()); }

    void Add(std::u16string_view text, const ParagraphFormat& format) {
        layout_.builder.AddParagraph(text, layout_.builder.Add(format));
    }
    ParagraphFormat MakeBoxed() {
        return test_support::MakeBoxedLines(layout_.session.GetDocument()->GetFormatManager());
    }
    // The index counts within the column of one page, not within the story: a paragraph that runs
    // over a page end has a layout on both pages. The cast needs a column that holds nothing but
    // paragraphs.
    const ParagraphLayout& Get(int index, int page = 0) const {
        return static_cast<const ParagraphLayout&>(*layout_.GetColumn(page).GetChild(index));
    }

    TestLayout layout_;
};

// Mixes words of three lengths, so that lines end at different widths. Three words give "lorem ip
// dolorem.": the last blank becomes the full stop, which needs a count of at least 1.
std::u16string makeWords(int count) {
    std::u16string text;
    for (int word = 0; word < count; ++word)
        text += word % 3 == 0 ? u"lorem " : word % 3 == 1 ? u"ip " : u"dolorem ";
    text.back() = u'.';
    return text;
}

TEST_F(ParagraphLayoutTest, BreaksTextOverPagesWithoutLosingAny) {
    ParagraphFormat format = MakeExactLines(400);
    // Widow control could move lines to the next page, and then pages wouldn't hold exactly ten
    // lines.
    format.SetWidowControl(false);
    for (int paragraph = 0; paragraph < 6; ++paragraph)
        Add(makeWords(70 + paragraph), format);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    // Runs through all pages without a reset. Each line has to start where the one before ended,
    // so a lost or repeated piece of text fails at the line where it happens.
    int position = 0;
    int lineCount = 0;
    for (int page = 0; page < layout_.GetPageCount(); ++page) {
        int linesOnPage = 0;
        for (int index = 0; index < layout_.GetColumn(page).GetChildCount(); ++index) {
            const ParagraphLayout& paragraph = Get(index, page);
            // With lines of 400 and no space between paragraphs, the lines above give the
            // position: a paragraph behind three lines stands at 1200.
            EXPECT_FLOAT_EQ(paragraph.GetY(), static_cast<float>(linesOnPage * 400));
            for (int line = 0; line < paragraph.GetChildCount(); ++line) {
                EXPECT_EQ(paragraph.GetLine(line)->GetPos(), position);
                EXPECT_LE(paragraph.GetLine(line)->GetContentWidth(false), 6000);
                position += paragraph.GetLine(line)->GetSize();
                ++linesOnPage;
            }
        }
        // 4000 / 400 = 10 lines fill a page; just the last one may have fewer.
        if (page + 1 < layout_.GetPageCount())
            EXPECT_EQ(linesOnPage, 10);
        lineCount += linesOnPage;
    }
    // More than three full pages, so that paragraphs really were broken over page ends.
    EXPECT_GT(lineCount, 30);
    const qro_write::Story& story = *layout_.session.GetDocument()->GetMainStory();
    EXPECT_EQ(position, static_cast<int>(story.GetRootNode()->GetSize()));
}

TEST_F(ParagraphLayoutTest, FollowsTheRulesForTheHeightOfLines) {
    // The expected height is `factor` times a single line plus `height`, and one of the two is 0
    // in each case. With the automatic rule 240 stands for a single line, so 360 gives 1.5 and 120
    // gives 0.5. A minimum of 10 is below the natural height, which therefore stays.
    struct Case {
        int rule;
        int value;
        float factor;  // of a single line
        float height;
    };
    const Case cases[] = {
        {ParagraphFormat::RULE_AUTO, 360, 1.5f, 0},    {ParagraphFormat::RULE_AUTO, 120, 0.5f, 0},
        {ParagraphFormat::RULE_AT_LEAST, 900, 0, 900}, {ParagraphFormat::RULE_AT_LEAST, 10, 1, 0},
        {ParagraphFormat::RULE_EXACT, 400, 0, 400},    {ParagraphFormat::RULE_EXACT, 100, 0, 100}};
    // A paragraph without a format comes first and gives the height of a single line. It shifts
    // the cases by one: case 0 is paragraph 1.
    Add(u"line", {});
    for (const Case& test : cases) {
        ParagraphFormat format = MakeExactLines(test.value);
        format.SetSpacingRule(static_cast<uint8_t>(test.rule));
        Add(u"line", format);
    }
    layout_.Layout();
    const float single = Get(0).GetHeight();
    EXPECT_GT(single, 150);
    for (int index = 0; index < static_cast<int>(std::size(cases)); ++index) {
        const Case& test = cases[index];
        EXPECT_NEAR(Get(index + 1).GetHeight(), single * test.factor + test.height, TOLERANCE)
            << "case " << index;
    }
    // Paragraph 5 is case 4, with exactly 400. Such a height is split by a fixed share and not by
    // the font: four fifths above the baseline and one fifth below.
    const LineLayout& exact = *Get(5).GetLine(0);
    EXPECT_NEAR(exact.GetAscent(), 320, TOLERANCE);
    EXPECT_NEAR(exact.GetDescent(), 80, TOLERANCE);

    // Lines on a grid take whole steps of it: 240 fits into one step of 360, while 400 needs two.
    EXPECT_EQ(CalcLineGridHeight(360, 1, 240), 360);
    EXPECT_EQ(CalcLineGridHeight(360, 1, 400), 720);
}

TEST_F(ParagraphLayoutTest, FillsThePageWithLinesThatAreLowerThanTheirLetters) {
    constexpr int LINE = 125;
    // 32 lines of 125 fill the column exactly. The loop adds one more, which has to be alone on
    // the second page. If the letters counted instead of the line height, fewer would fit.
    constexpr int COUNT = 4000 / LINE;
    for (int line = 0; line <= COUNT; ++line)
        Add(u"line", MakeExactLines(LINE));
    layout_.Layout();
    ASSERT_EQ(layout_.GetPageCount(), 2);
    EXPECT_EQ(layout_.GetColumn(0).GetChildCount(), COUNT);
}

TEST_F(ParagraphLayoutTest, PutsSpaceBetweenParagraphs) {
    struct Case {
        bool compatible;
        bool bothSpaces;
        bool contextual;
        float gap;
    };
    const Case cases[] = {{false, false, false, 360},  // without settings both spaces show
                          {true, true, false, 360},
                          {true, false, false, 240},
                          {true, false, true, 0}};
    for (const Case& test : cases) {
        // The settings belong to the document, so each case needs one of its own.
        TestLayout layout;
        layout.builder.SetSectionProperties(MakeSmallPage());
        if (test.compatible) {
            qro_write::CompatibilityProperties compatibility;
            compatibility.SetDoNotUseHTMLParagraphAutoSpacing(test.bothSpaces);
            layout.session.GetDocument()->GetDocProperties().SetCompatibilityProperties(
                compatibility);
        }
        // 120 after a paragraph and 240 before the next make 360 if both show, or 240 if just the
        // larger one does. Contextual spacing leaves nothing between paragraphs of the same style.
        ParagraphFormat format = MakeExactLines(400);
        format.SetSpacingBefore(240);
        format.SetSpacingAfter(120);
        format.SetContextualSpacing(test.contextual);
        // Ten lines of 400 fill the column, and the space of 240 before the first pushes the last
        // over its end, so even the case without gaps gets a second page.
        for (int paragraph = 0; paragraph < 10; ++paragraph)
            layout.builder.AddParagraph(u"line", layout.builder.Add(format));
        layout.Layout();
        const ColumnLayout& column = layout.GetColumn();
        // Adds the position of the line within its paragraph, since the space before may lie
        // inside the paragraph's own bounds.
        const auto getLineY = [&](int index) {
            const auto& paragraph = static_cast<const ParagraphLayout&>(*column.GetChild(index));
            return paragraph.GetY() + paragraph.GetLine(0)->GetY();
        };
        EXPECT_EQ(getLineY(0), 240);  // the story begins with it
        EXPECT_NEAR(getLineY(1) - getLineY(0) - 400, test.gap, TOLERANCE) << "gap " << test.gap;
        // At the top of a further page the space before is dropped, unlike at the start of the
        // story.
        if (layout.GetPageCount() > 1) {
            const ColumnLayout& next = layout.GetColumn(1);
            EXPECT_EQ(static_cast<const ParagraphLayout*>(next.GetChild(0))->GetLine(0)->GetY(), 0);
        }
    }
}

TEST_F(ParagraphLayoutTest, IndentsAndAlignsLines) {
    struct Case {
        int firstLine;
        int hanging;
        // Where the text of the first two lines starts in the column.
        float first;
        float second;
    };
    // The left indent is 700 in all cases. A first line indent of 300 moves the first line to
    // 1000, a hanging one of 360 moves it back to 340, and the second line stays at 700.
    const Case cases[] = {{0, 0, 700, 700}, {300, 0, 1000, 700}, {0, 360, 340, 700}};
    const std::u16string text = makeWords(30);
    for (const Case& test : cases) {
        ParagraphFormat format = MakeExactLines(400);
        format.SetLeft(700);
        format.SetRight(500);
        if (test.firstLine > 0)
            format.SetFirstLine(static_cast<int16_t>(test.firstLine));
        if (test.hanging > 0)
            format.SetHanging(static_cast<int16_t>(test.hanging));
        Add(text, format);
    }
    ParagraphFormat aligned = MakeExactLines(400);
    for (const int alignment : {JCValue::CENTER, JCValue::RIGHT, JCValue::BOTH}) {
        aligned.SetLogicalAlign(static_cast<uint8_t>(alignment));
        Add(alignment == JCValue::BOTH ? text : u"word", aligned);
    }
    for (const int alignment : {JCValue::CENTER, JCValue::RIGHT}) {
        aligned.SetLogicalAlign(static_cast<uint8_t>(alignment));
        // 300 blanks are far wider than the column. Counted as text they would give the alignment
        // a negative room.
        Add(u"word" + std::u16string(300, u' '), aligned);
    }
    layout_.Layout();
    // Positions are relative to the parent, so those of the paragraph, the line and its first
    // block add up to one in the column.
    const auto getStart = [&](const ParagraphLayout& paragraph, int line) {
        return paragraph.GetX() + paragraph.GetLine(line)->GetX() +
               paragraph.GetLine(line)->GetBlock(0)->GetX();
    };
    std::vector<const ParagraphLayout*> paragraphs;
    for (int page = 0; page < layout_.GetPageCount(); ++page) {
        for (int index = 0; index < layout_.GetColumn(page).GetChildCount(); ++index) {
            // A paragraph that goes on over a page end would appear twice. Taking just the piece
            // with the first line keeps the order in which they were added: 0 to 2 are the
            // indents, 3 and 4 the single words, 5 the justified text and 6 and 7 the blanks.
            if (Get(index, page).HasFlag(ParagraphLayout::HAS_FIRST_LINE))
                paragraphs.push_back(&Get(index, page));
        }
    }
    ASSERT_EQ(paragraphs.size(), 8u);
    for (int index = 0; index < 3; ++index) {
        EXPECT_EQ(getStart(*paragraphs[index], 0), cases[index].first) << "case " << index;
        EXPECT_EQ(getStart(*paragraphs[index], 1), cases[index].second) << "case " << index;
    }
    // Paragraphs 3 and 4 hold the same word, so one width serves for both.
    const float width = paragraphs[3]->GetLine(0)->GetContentWidth(false);
    EXPECT_NEAR(getStart(*paragraphs[3], 0), (6000 - width) / 2, TOLERANCE);
    EXPECT_NEAR(getStart(*paragraphs[4], 0), 6000 - width, TOLERANCE);
    const ParagraphLayout& justified = *paragraphs[5];
    EXPECT_NEAR(justified.GetLine(0)->GetContentWidth(false), 6000, 0.5f);
    // The last line of justified text isn't stretched, so it has to stay clearly short of the full
    // width.
    EXPECT_LT(justified.GetLine(justified.GetChildCount() - 1)->GetContentWidth(false), 5900);
    // Blanks without room hang over the end of the line, instead of pushing its text off the page.
    for (const int index : {6, 7})
        EXPECT_NEAR(getStart(*paragraphs[index], 0), 0, TOLERANCE);
}

TEST_F(ParagraphLayoutTest, ReachesTabStopsInTheMarginWhereTheLineDoes) {
    constexpr int STOP = 6100;  // the column is 6000 wide
    qro_write::Tabs tabs;
    tabs.AddTab(qro_write::Tab(qro_write::TabValue::LEFT, STOP, qro_write::TabValue::DOT));
    ParagraphFormat format = MakeExactLines(400);
    format.SetTabsIndex(layout_.session.GetDocument()->GetFormatManager().GetTabs().Register(tabs));
    // The stop lies 100 beyond the column, so the second word finds no room behind the tab and
    // goes to a second line.
    Add(u"word\tword", format);
    // Without a text behind it, the leader fills the line.
    Add(u"word\t", format);
    // A negative indent lets the line reach to 6200, so the tab can now go all the way to its
    // stop.
    format.SetRight(-200);
    Add(u"word\t", format);
    layout_.Layout();
    EXPECT_EQ(Get(0).GetChildCount(), 2);
    ASSERT_EQ(Get(1).GetChildCount(), 1);
    EXPECT_NEAR(Get(1).GetLine(0)->GetContentWidth(false), 6000, TOLERANCE);
    ASSERT_EQ(Get(2).GetChildCount(), 1);
    EXPECT_NEAR(Get(2).GetLine(0)->GetContentWidth(false), STOP, TOLERANCE);
}

TEST_F(ParagraphLayoutTest, MirrorsParagraphsThatReadFromRightToLeft) {
    ParagraphFormat format = MakeExactLines(400);
    format.SetBidi(true);
    format.SetLeft(700);  // on the side where lines start
    format.SetHanging(360);
    Add(makeWords(30), format);
    layout_.Layout();
    const ParagraphLayout& paragraph = Get(0);
    // The text starts at the right here, so the right edge of the first block is what tells the
    // indent.
    const auto getEnd = [&](int index) {
        const LineLayout& line = *paragraph.GetLine(index);
        const WriteLineBlockLayout& block = *line.GetBlock(0);
        return paragraph.GetX() + line.GetX() + block.GetX() + block.GetWidth();
    };
    // The same sums as from left to right, but measured from the right edge: the first line hangs
    // out to 700 - 360 = 340, the others stand at 700.
    EXPECT_NEAR(getEnd(0), 6000 - 340, TOLERANCE);
    EXPECT_NEAR(getEnd(1), 6000 - 700, TOLERANCE);
}

TEST_F(ParagraphLayoutTest, DrawsOneBoxAroundEqualParagraphs) {
    const ParagraphFormat boxed = MakeBoxed();
    ParagraphFormat indented = boxed;
    indented.SetRight(500);
    ParagraphFormat hanging = boxed;  // its first line begins where the others do
    hanging.SetLeft(360);
    hanging.SetHanging(360);
    ParagraphFormat mirrored = boxed;
    mirrored.SetBidi(true);
    Add(u"one", boxed);
    Add(u"two", hanging);
    Add(u"three", indented);
    Add(u"four", MakeExactLines(400));
    Add(u"five", mirrored);
    layout_.Layout();

    using Edges = std::tuple<bool, bool, float, float>;
    // Opening, closing, position and height. An edge takes 100, so a line of 400 becomes 500 with
    // one edge and 600 with both. "one" and "two" share a box. "three" has another right indent
    // and gets its own, "four" has none, and "five" starts anew behind it.
    const Edges expected[] = {{true, false, 0, 500},
                              {false, true, 500, 500},
                              {true, true, 1000, 600},
                              {false, false, 1600, 400},
                              {true, true, 2000, 600}};
    for (int index = 0; index < 5; ++index) {
        const ParagraphLayout& paragraph = Get(index);
        EXPECT_EQ(Edges(paragraph.HasFlag(ParagraphLayout::OPENS_BORDER),
                        paragraph.HasFlag(ParagraphLayout::CLOSES_BORDER), paragraph.GetY(),
                        paragraph.GetHeight()),
                  expected[index])
            << "paragraph " << index;
    }
    // The box reaches 100 beyond the text on both sides: from -100, with a width of 6000 + 200.
    // "three" is narrower because of its indent and "four" has no box, so they aren't checked.
    for (const int index : {0, 1, 4}) {
        EXPECT_EQ(Get(index).GetX(), -100) << "paragraph " << index;
        EXPECT_EQ(Get(index).GetWidth(), 6200) << "paragraph " << index;
    }
}

TEST_F(ParagraphLayoutTest, ClosesTheBoxAtTheEndOfThePage) {
    for (int line = 0; line < 20; ++line)
        Add(u"line", MakeBoxed());
    layout_.Layout();
    // The box is closed and opened again on each page, which takes 200 of the 4000. The rest has
    // room for nine lines of 400, so the 20 lines need pages of 9, 9 and 2.
    ASSERT_EQ(layout_.GetPageCount(), 3);
    for (int page = 0; page < 3; ++page) {
        const int last = layout_.GetColumn(page).GetChildCount() - 1;
        for (int index = 0; index <= last; ++index) {
            const ParagraphLayout& paragraph = Get(index, page);
            EXPECT_EQ(paragraph.HasFlag(ParagraphLayout::OPENS_BORDER), index == 0) << page;
            EXPECT_EQ(paragraph.HasFlag(ParagraphLayout::CLOSES_BORDER), index == last) << page;
        }
    }
}

TEST_F(ParagraphLayoutTest, MakesRoomForTheLineBetweenParagraphsInABox) {
    auto& formats = layout_.session.GetDocument()->GetFormatManager();
    qro_text::BorderLine line;
    line.SetStyle(qro_text::BORDER_STYLE::SINGLE);
    line.SetWidth(20);
    line.SetSpace(80);
    qro_text::Border border;
    border.SetBorderIndex(qro_text::BORDER_TYPE::BETWEEN, formats.GetBorderLines().Register(line));
    ParagraphFormat format = MakeExactLines(400);
    format.SetBorderIndex(formats.GetBorders().Register(border));
    for (int index = 0; index < 3; ++index)
        Add(u"text", format);
    layout_.Layout();
    for (int index = 0; index < 3; ++index) {
        // The line is 20 wide and has a space of 80, so a paragraph with another one above it
        // grows by 100. The first has none above it and keeps its 400.
        EXPECT_EQ(Get(index).GetHeight(), index == 0 ? 400 : 500) << "paragraph " << index;
        EXPECT_EQ(Get(index).HasFlag(ParagraphLayout::OPENS_BORDER), index == 0);
    }
}

TEST_F(ParagraphLayoutTest, PutsListNumbersBeforeTheText) {
    auto& builder = layout_.builder;
    qro_write::NumberingManager& numbering = layout_.session.GetDocument()->GetNumberingManager();
    const int list = builder.AddList({test_support::StyleFormats()});
    // A list leads to its definition, and that to the format of its first level. The index is
    // kept, because the test replaces this format further down.
    const int definition = numbering.GetNumberingInstances().Get(list)->GetDefinitionIndex();
    const int level = numbering.GetNumberingDefs().Get(definition)->GetLevel(0);
    ParagraphFormat item = MakeExactLines(400);
    item.SetLeft(720);
    item.SetHanging(360);
    item.SetNumberingRefIndex(builder.AddNumberingRef(list, 0));
    Add(makeWords(30), item);
    Add(u"item", item);
    // The numbers have to be registered before the layout, which puts them into the lines.
    ParagraphNumberingHandler(layout_.session).Register(0, 0, 1000);
    const auto check = [&](float numberStart) {
        // Drops the pages that were laid out before. Otherwise the layout wouldn't start over, and
        // the replaced level format wouldn't show.
        layout_.session.GetDocumentView()->SetPageFlowLayout(nullptr);
        layout_.Layout();
        const ParagraphLayout& first = Get(0);
        const WriteLineBlockLayout& block = *first.GetLine(0)->GetBlock(0);
        EXPECT_TRUE(first.HasFlag(ParagraphLayout::HAS_NUMBERING));
        ASSERT_EQ(block.GetNumberingItemCount(), 2);  // the number and the tab behind it
        // The number isn't part of the text, so it doesn't shift the position of the paragraph.
        EXPECT_EQ(first.GetPos(), 0);
        EXPECT_FALSE(first.GetLine(1)->GetBlock(0)->GetHasNumbering());
        const float origin = first.GetX() + first.GetLine(0)->GetX() + block.GetX();
        // The children 0 and 1 are the number and its tab, so child 2 is the text. Wherever the
        // number starts, the text has to begin at the left indent.
        EXPECT_NEAR(origin + block.GetChild(2)->GetX(), 720, TOLERANCE);
        // A number starts at 720 - 360 = 360 when it is aligned to the left. A negative
        // `numberStart` asks for right alignment, where the number ends at 360 and so starts
        // earlier by its own width.
        EXPECT_NEAR(origin, numberStart < 0 ? 360 - block.GetChild(0)->GetWidth() : numberStart,
                    TOLERANCE);
    };
    check(360);
    qro_text::NumberingFormat format = *numbering.GetNumberingFormats().Get(level);
    format.SetJustification(JCValue::RIGHT);
    numbering.GetNumberingFormats().Replace(level, format);
    check(-1);
    format.Reset();  // names no alignment, like many files
    format.SetLevelText(u"%1.");
    numbering.GetNumberingFormats().Replace(level, format);
    check(360);
}

// Cells for numbers are often narrower than the indents of a list.
TEST_F(ParagraphLayoutTest, KeepsListNumbersAndTheirTextInNarrowPlaces) {
    auto& builder = layout_.builder;
    ParagraphFormat item = MakeExactLines(400);
    item.SetNumberingRefIndex(builder.AddNumberingRef(builder.AddList({{}}), 0));
    item.SetHanging(360);
    constexpr int COLUMN = 6000;
    const int rooms[] = {-300, 0, 200, 350};
    for (const int room : rooms) {
        // `room` is what the indent leaves for the text. With -300 the indent is 6300 and lies
        // outside the column.
        item.SetLeft(static_cast<int16_t>(COLUMN - room));
        Add(u"ab", item);
    }
    ParagraphNumberingHandler(layout_.session).Register(0, 0, 1000);
    layout_.Layout();
    for (int index = 0; index < 4; ++index) {
        SCOPED_TRACE(rooms[index]);
        const ParagraphLayout& paragraph = Get(index);
        const WriteLineBlockLayout& block = *paragraph.GetLine(0)->GetBlock(0);
        const float start = paragraph.GetX() + paragraph.GetLine(0)->GetX() + block.GetX();
        // The number may start where the indents put it, or 240 before the end of the column if
        // that is further left. For a room of -300 the indents give 5940, so the limit is 5760;
        // for 0 they give 5640, which counts itself.
        EXPECT_GE(start, std::min(COLUMN - rooms[index] - 360, COLUMN - 240) - TOLERANCE);
        ASSERT_GT(block.GetChildCount(), 2);
        // The text behind the number and the tab has to begin inside the column too, even where
        // the indent leaves it no room.
        EXPECT_LT(start + block.GetChild(2)->GetX(), COLUMN);
    }
}

// Levels often leave the fonts open and give no more than a hint.
TEST_F(ParagraphLayoutTest, ListNumbersHaveTheFontsOfTheMark) {
    auto& builder = layout_.builder;
    const auto& formats = layout_.session.GetDocument()->GetFormatManager();
    const auto makeRun = [&](const qro_text::RunFonts& fonts) {
        qro_text::RunFormat run;
        run.SetRunFontsIndex(formats.GetRunFonts().Register(fonts));
        return run;
    };
    constexpr int MARK_FONT = 3;
    constexpr int LEVEL_FONT = 5;
    // -1 leaves a font open. The level names just the third one, while the mark below names the
    // first and the third, so the two compete for one and the mark alone gives the other.
    const int list = builder.AddList(
        {{.run = makeRun({-1, -1, LEVEL_FONT, -1, qro_text::RunFonts::HINT_DEFAULT, 0})}});
    ParagraphFormat item = MakeExactLines(400);
    item.SetNumberingRefIndex(builder.AddNumberingRef(list, 0));
    builder.BeginParagraph(builder.Add(item));
    builder.AddText(u"item");
    builder.EndParagraph(
        formats.GetRunFormats().Register(makeRun({MARK_FONT, -1, MARK_FONT, -1, 0, 0})));
    ParagraphNumberingHandler(layout_.session).Register(0, 0, 1000);
    layout_.Layout();

    // The number is a text layout with a paragraph node of its own, and the first run in it
    // carries the format that was put together from the level and the mark.
    const auto& number =
        static_cast<const qro_text_ctrl::TextLayout&>(*Get(0).GetLine(0)->GetBlock(0)->GetChild(0));
    const int run = number.GetParagraphNode().GetChildNode(0)->GetFormatIndex();
    const qro_text::RunFonts& fonts =
        *formats.GetRunFonts().Get(formats.GetRunFormats().Get(run)->GetRunFontsIndex());
    // What the level leaves open comes from the mark, and what it names itself wins over the mark.
    EXPECT_EQ(fonts.GetAscii(), MARK_FONT);
    EXPECT_EQ(fonts.GetHAnsi(), LEVEL_FONT);
}

// The format of the paragraph may still tell of a mark that an edit has taken away.
TEST_F(ParagraphLayoutTest, ListNumbersFollowTheMarkOfNow) {
    test_support::DocumentBuilder& builder = layout_.builder;
    qro_text::RunFormat large;
    large.SetSize(100);
    ParagraphFormat item;
    item.SetNumberingRefIndex(builder.AddNumberingRef(builder.AddList({{}}), 0));
    // The paragraph format refers to a large run, but EndParagraph below gets -1, so the mark
    // itself has no format. The two disagree on purpose.
    item.SetRunIndex(static_cast<int16_t>(builder.Add(large)));
    builder.BeginParagraph(builder.Add(item));
    builder.AddText(u"item");
    builder.EndParagraph(-1);
    ParagraphNumberingHandler(layout_.session).Register(0, 0, 1000);
    layout_.Layout();
    EXPECT_TRUE(Get(0).GetLine(0)->GetBlock(0)->GetHasNumbering());
    // A number in the large size would make the line higher than this.
    EXPECT_LT(Get(0).GetHeight(), 500);
}

TEST_F(ParagraphLayoutTest, GivesAPageToALineThatIsTooHigh) {
    Add(u"line", MakeExactLines(400));
    Add(makeWords(30), MakeExactLines(5000));
    // The layout has to reach its end: a line of 5000 fits on no page of 4000, so moving it on to
    // the next page would never finish.
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    // The first page holds the line of 400 alone, and each further page one of the high lines.
    const int lineCount = layout_.GetPageCount() - 1;
    ASSERT_GT(lineCount, 1);
    for (int page = 1; page <= lineCount; ++page) {
        ASSERT_EQ(layout_.GetColumn(page).GetChildCount(), 1);
        EXPECT_EQ(Get(0, page).GetChildCount(), 1);
    }
}

TEST_F(ParagraphLayoutTest, EndsPagesAndColumnsAtBreaks) {
    auto& builder = layout_.builder;
    const int format = builder.Add(MakeExactLines(400));
    qro_text::ParagraphNode& paragraph = builder.BeginParagraph(format);
    builder.AddText(u"one");
    // Puts the break in the middle of a paragraph, so that "two" starts a page as a later piece of
    // the same paragraph.
    qro_write::NodeUtils::AppendPageBreakNode(paragraph, nullptr, 0, true);
    builder.AddText(u"two");
    builder.EndParagraph();
    SectionProperties next = MakeSmallPage();
    // A continuous section starts on the same page, so "three" has to stand below "two" and not on
    // a third page.
    next.SetSectionType(SectionProperties::CONTINUOUS);
    builder.BeginSection(next);  // its break stands in a paragraph of its own
    builder.AddParagraph(u"three", format);
    layout_.Layout();
    ASSERT_EQ(layout_.GetPageCount(), 2);
    const PageLayout& page = layout_.GetPage(1);
    ASSERT_EQ(page.GetChildCount(), 2);
    const auto& section = static_cast<const SectionLayout&>(*page.GetChild(0));
    // "one" takes three positions and the page break the fourth, so the second page starts at 4.
    EXPECT_EQ(section.GetPos(), 4);
    // The rest of the split paragraph, and the paragraph that holds the section break.
    ASSERT_EQ(section.GetColumn(0)->GetChildCount(), 2);
    EXPECT_EQ(section.GetHeight(), 400);  // the break takes no room
    EXPECT_EQ(page.GetChild(1)->GetY(), 1400);
}

TEST(TabContentTest, MovesTextToItsStop) {
    using qro_write::TabValue;
    struct Case {
        TabValue::ALIGN alignment;
        float decimalPosition;
        float rightLimit;
        float moved;  // text that is 1000 wide
    };
    // The text first ends at the stop, from 1880 to 2880. Centring moves it by half its width,
    // 500, but with the limit at 3080 just by 200. A decimal point at 2080 has to come to 2880,
    // which makes 800. Without a point the text stays, as with right alignment.
    const Case cases[] = {{TabValue::LEFT, -1, 9000, 0},        {TabValue::CENTER, -1, 9000, 500},
                          {TabValue::CENTER, -1, 3080, 200},    {TabValue::RIGHT, -1, 9000, 0},
                          {TabValue::DECIMAL, 2080, 9000, 800}, {TabValue::DECIMAL, -1, 9000, 0}};
    for (const Case& test : cases) {
        const qro_write::Tab stop(test.alignment, 2880, TabValue::NONE);
        TabInfo tab;
        tab.rightLimit = test.rightLimit;
        tab.contentStart = 1880;
        tab.decimalPosition = test.decimalPosition;
        tab.pendingTab = stop;
        float x = 2880;
        LayoutUtils::AdjustTabContentPosition(tab, x);
        EXPECT_FLOAT_EQ(x - 2880, test.moved) << "alignment " << test.alignment;
        // Moving the text settles the tab. A left stop has nothing to settle, and its tab stays as
        // it is.
        EXPECT_EQ(!tab.pendingTab, test.alignment != TabValue::LEFT);
    }
}

}  // namespace
