/*
 * Lays out small documents and checks where paragraphs, frames, drop caps, tables and footnotes
 * come to stand on each page. A test first fills the builder, then runs Layout() and reads the
 * finished columns. The expected numbers rest on text that is 4000 high and on lines of exactly
 * 400, so a height can be turned into a count of lines or table rows. Floating children are
 * measured from the page, where the text begins at 1000, while flowing ones are measured from the
 * top of their column.
 */
#include "write/ctrl/layout/pages/ColumnLayout.h"

#include <string>
#include <vector>

#include <gtest/gtest.h>

#include "support/SmallPage.h"
#include "support/TestLayout.h"
#include "text/nodes/CaretParagraph.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/floating/FloatingTableLayout.h"
#include "write/ctrl/layout/lines/LineLayout.h"
#include "write/ctrl/layout/lines/ParagraphLayout.h"
#include "write/ctrl/layout/lines/WriteLineBlockLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/ctrl/layout/table/CrossTableLayoutRef.h"
#include "write/model/Story.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/settings/DocProperties.h"

using namespace qro_write_ctrl;
using qro_ctrl::LayoutType;
using qro_text::ParagraphFormat;
using qro_write::AnchorValue;
using qro_write::Frame;
using qro_write::SectionProperties;
using test_support::MakeExactLines;
using test_support::MakeSmallPage;
using test_support::TestLayout;

namespace {

// The height stays that of the small page, so each column still holds ten lines.
SectionProperties makeColumns(int count) {
    SectionProperties properties = MakeSmallPage();
    properties.GetCols().SetCount(count);
    properties.GetCols().SetSpace(400);
    return properties;
}

// Holds one document for each test. The Add methods append to it in the order of their calls, and
// the static helpers turn the children of a finished column into numbers or lists that a test can
// compare.
class ColumnLayoutTest : public testing::Test {
protected:
    // This is the section that the document begins with. BeginSection() opens a further one, so
    // tests that put all their text in such sections look at pages from index 1 on.
    ColumnLayoutTest() { layout_.builder.SetSectionProperties(MakeSmallPage()); }

    // All the words go into one paragraph, so a few make a single line and 60 wrap into several.
    // Where the number of lines has to be known, tests call this with 1 for each line or use
    // makeLongWords().
    void AddWords(int count, const ParagraphFormat& format = MakeExactLines()) {
        std::u16string text;
        for (int word = 0; word < count; ++word)
            text += u"word ";
        layout_.builder.AddParagraph(text, layout_.builder.Add(format));
    }
    void AddFramed(std::u16string_view text, const Frame& frame) {
        ParagraphFormat format = MakeExactLines();
        // The paragraph format holds only an index, so the frame has to be registered in this
        // document before the format is added.
        format.SetFrameIndex(
            layout_.session.GetDocument()->GetFormatManager().GetFrames().Register(frame));
        layout_.builder.AddParagraph(text, layout_.builder.Add(format));
    }
    // Each cell holds one line, so a row is 400 high, and the table is twice as wide as
    // columnWidth. The node returned is already part of the document; a caller may still give it a
    // position, which makes it float, as long as this happens before Layout().
    qro_write::TableNode& AddTable(int rowCount, float columnWidth = 1000) {
        auto& builder = layout_.builder;
        qro_write::TableNode& table = builder.BeginTable(-1, {columnWidth, columnWidth});
        for (int row = 0; row < rowCount; ++row) {
            builder.BeginRow();
            for (int cell = 0; cell < 2; ++cell) {
                builder.BeginCell();
                builder.AddParagraph(u"cell", builder.Add(MakeExactLines()));
                builder.EndCell();
            }
            builder.EndRow();
        }
        builder.EndTable();
        return table;
    }
    // A table at a height of the page's text, which is ten lines high.
    void AddFloatingTable(int rowCount, float y, float columnWidth) {
        auto* place = new qro_write::TablePosition;
        place->SetVerticalAnchor(AnchorValue::MARGIN);
        place->SetHorizontalAnchor(AnchorValue::MARGIN);
        place->SetY(y);
        // This distance counts as taken: behind a table that ends at 1601, others can begin at
        // 1801.
        place->SetBottomFromText(200);
        AddTable(rowCount, columnWidth).SetTablePosition(place);
    }
    // How many rows of a table that goes on stand in the column, all of them on the page.
    static int CountRows(const ColumnLayout& column) {
        // Only the first table part in the column is counted, and a column without one gives 0.
        // The bottom edge is compared in the measure of the column, whose text ends at 4000.
        for (int index = 0; index < column.GetChildCount(); ++index) {
            const qro_ctrl::AbstractLayout& child = *column.GetChild(index);
            if (child.GetType() != LayoutType::CROSS_TABLE_REF)
                continue;
            EXPECT_LE(child.GetY() + child.GetHeight(), 4000);
            return static_cast<const CrossTableLayoutRef&>(child).GetReferencedRowCount();
        }
        return 0;
    }

    const ColumnLayout& GetColumn(int page, int index = 0) const {
        return layout_.GetColumn(page, index);
    }
    static std::vector<int> GetTypes(const ColumnLayout& column) {
        std::vector<int> types;
        for (int index = 0; index < column.GetChildCount(); ++index)
            types.push_back(column.GetChild(index)->GetType());
        return types;
    }
    // How many lines of a paragraph don't start at its edge, because something stands there.
    static int CountIndentedLines(const qro_ctrl::AbstractLayout& layout) {
        // The cast isn't checked, so the caller must pass a child of type PARAGRAPH. Lines are
        // read until GetLine() gives null, and each needs at least one block.
        const auto& paragraph = static_cast<const ParagraphLayout&>(layout);
        int count = 0;
        for (int index = 0; const LineLayout* line = paragraph.GetLine(index); ++index)
            count += line->GetBlock(0)->GetX() > 0;
        return count;
    }

    TestLayout layout_;
};

TEST_F(ColumnLayoutTest, GathersFramedParagraphsInOneFrame) {
    Frame frame;
    frame.SetAutomaticWidth(0);
    frame.SetWidth(2000);
    frame.SetXAlignment(AnchorValue::X_LEFT);
    AddWords(5);
    AddFramed(u"one", frame);
    AddFramed(u"two", frame);
    AddWords(60);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    const ColumnLayout& column = GetColumn(0);
    EXPECT_EQ(GetTypes(column), (std::vector<int>{LayoutType::PARAGRAPH, LayoutType::FLOATING_FRAME,
                                                  LayoutType::PARAGRAPH}));
    // The frame is measured from the page: 1000 to the text and 400 for the line above give 1400,
    // and its two lines make it 800 high. The 400 of the next paragraph is the same height
    // measured in the column, so its first two lines have to make way.
    EXPECT_EQ(column.GetChild(1)->GetBounds(), qro_graphics::Rect(1000, 1400, 2000, 800));
    EXPECT_EQ(column.GetChild(2)->GetY(), 400);
    EXPECT_EQ(CountIndentedLines(*column.GetChild(2)), 2);
    layout_.ExpectCovered();
}

// A neighbour may say in words what another leaves out.
TEST_F(ColumnLayoutTest, NeighboursInTheSamePlaceShareAFrame) {
    Frame silent;
    silent.SetAutomaticWidth(0);
    silent.SetWidth(2500);
    Frame left = silent;
    left.SetXAlignment(AnchorValue::X_LEFT);
    AddFramed(u"one", silent);
    AddFramed(u"two", left);
    auto& builder = layout_.builder;
    builder.BeginTable(-1, {1000, 1000});
    builder.BeginRow();
    // The cells name the same place in both ways. As everything in the table is framed there, the
    // table joins the frame as well, and one line for each paragraph and one for the row make
    // 1200.
    for (const Frame& frame : {left, silent}) {
        builder.BeginCell();
        AddFramed(u"cell", frame);
        builder.EndCell();
    }
    builder.EndRow();
    builder.EndTable();
    AddWords(5);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    const ColumnLayout& column = GetColumn(0);
    EXPECT_EQ(GetTypes(column),
              (std::vector<int>{LayoutType::FLOATING_FRAME, LayoutType::PARAGRAPH}));
    EXPECT_FLOAT_EQ(column.GetChild(0)->GetHeight(), 1200);
}

TEST_F(ColumnLayoutTest, KeepsIndentsBesideFrames) {
    Frame frame;
    frame.SetAutomaticWidth(0);
    frame.SetWidth(2000);
    frame.SetXAlignment(AnchorValue::X_RIGHT);
    AddFramed(u"frame", frame);
    ParagraphFormat format = MakeExactLines();
    format.SetFirstLine(700);
    AddWords(60, format);
    layout_.Layout();
    const auto& paragraph = static_cast<const ParagraphLayout&>(*GetColumn(0).GetChild(1));
    const LineLayout& line = *paragraph.GetLine(0);
    // The indent may be carried by the line or by its first block, so the sum of both is checked.
    EXPECT_EQ(line.GetX() + line.GetBlock(0)->GetX(), 700);
    EXPECT_LE(line.GetContentWidth(false), 3300);
    // The frame is only one line high, so the second line has the full width again.
    EXPECT_GT(paragraph.GetLine(1)->GetContentWidth(false), 4000);
}

TEST_F(ColumnLayoutTest, KeepsAFrameAtTheEndOfTheStory) {
    Frame frame;
    frame.SetAutomaticWidth(0);
    frame.SetWidth(2000);
    AddWords(5);
    // No text follows that the frame could stand beside, so it has to be placed when the story
    // ends.
    AddFramed(u"last", frame);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    EXPECT_EQ(GetTypes(GetColumn(0)),
              (std::vector<int>{LayoutType::PARAGRAPH, LayoutType::FLOATING_FRAME}));
    layout_.ExpectCovered();
}

TEST_F(ColumnLayoutTest, PlacesADropCapBesideItsLines) {
    Frame frame;
    frame.SetDropCap(Frame::DROP_CAP_DROP);
    frame.SetLines(3);
    frame.SetWrap(Frame::WRAP_AROUND);
    AddFramed(u"D", frame);
    AddWords(60);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    const ColumnLayout& column = GetColumn(0);
    ASSERT_EQ(GetTypes(column),
              (std::vector<int>{LayoutType::FLOATING_FRAME, LayoutType::PARAGRAPH}));
    // The cap takes three lines of 400, though it holds a single letter. The text behind it begins
    // at the same height, and just three of its lines are moved aside.
    EXPECT_EQ(column.GetChild(0)->GetHeight(), 1200);
    EXPECT_EQ(column.GetChild(1)->GetY(), 0);
    EXPECT_EQ(CountIndentedLines(*column.GetChild(1)), 3);
    layout_.ExpectCovered();
}

TEST_F(ColumnLayoutTest, PlacesADropCapWithoutLinesWhereItComes) {
    Frame frame;
    frame.SetDropCap(Frame::DROP_CAP_DROP);
    frame.SetLines(3);
    frame.SetWrap(Frame::WRAP_AROUND);
    AddWords(60);
    AddFramed(u"D", frame);
    // A table follows the cap instead of a paragraph, so there are no lines to set beside it. The
    // cap then has to stand below the text in front of it, and that text must not be indented for
    // it.
    AddTable(1);
    AddWords(1);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    const ColumnLayout& column = GetColumn(0);
    ASSERT_GE(column.GetChildCount(), 2);
    const qro_ctrl::AbstractLayout& text = *column.GetChild(0);
    ASSERT_EQ(column.GetChild(1)->GetType(), LayoutType::FLOATING_FRAME);
    EXPECT_GE(column.GetChild(1)->GetY(), text.GetY() + text.GetHeight());
    EXPECT_EQ(CountIndentedLines(text), 0);
}

TEST_F(ColumnLayoutTest, ContinuesTablesOnTheNextPage) {
    AddWords(5);
    // One line of text leaves 3600 on the first page, enough for 9 rows. The second page holds 10,
    // and the last 6 end at 6 * 400 = 2400, where the closing text begins.
    AddTable(25);
    AddWords(5);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    ASSERT_EQ(layout_.GetPageCount(), 3);  // with 9, 10 and 6 rows
    EXPECT_EQ(GetTypes(GetColumn(1)), (std::vector<int>{LayoutType::CROSS_TABLE_REF}));
    EXPECT_EQ(GetColumn(1).GetSize(), 0);  // the table counts where it begins
    ASSERT_EQ(GetTypes(GetColumn(2)),
              (std::vector<int>{LayoutType::CROSS_TABLE_REF, LayoutType::PARAGRAPH}));
    EXPECT_EQ(GetColumn(2).GetChild(1)->GetY(), 2400);
    layout_.ExpectCovered();
}

TEST_F(ColumnLayoutTest, GivesNoRoomToTheCaretBehindATable) {
    qro_write::TableNode& table = AddTable(2);
    qro_text::ParagraphNode* last = qro_text::MakeCaretParagraph();
    table.GetParent()->Append(last, nullptr);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    // The caret's paragraph is a child like any other but adds nothing to the height: 800 is that
    // of the two rows alone.
    ASSERT_EQ(GetColumn(0).GetChildCount(), 2);
    EXPECT_EQ(GetColumn(0).GetHeight(), 800);
    layout_.ExpectCovered();
}

TEST_F(ColumnLayoutTest, LetsTextFlowAroundFloatingTables) {
    for (const int columnCount : {1, 2}) {
        SCOPED_TRACE(columnCount);
        // The first section is there from the constructor, so only the second has to be begun.
        // Each fills one page, which lets the page index stand for the case below.
        if (columnCount == 2)
            layout_.builder.BeginSection(makeColumns(columnCount));
        AddWords(4);
        auto* place = new qro_write::TablePosition;
        place->SetVerticalAnchor(AnchorValue::PARAGRAPH);
        AddTable(3).SetTablePosition(place);
        AddWords(60);
    }
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    ASSERT_EQ(layout_.GetPageCount(), 2);
    for (int page = 0; page < 2; ++page) {
        const ColumnLayout& column = GetColumn(page);
        ASSERT_GE(column.GetChildCount(), 3);
        EXPECT_EQ(column.GetChild(1)->GetType(), LayoutType::FLOATING_TABLE);
        // The table belongs to the paragraph behind it, which begins under a single line: 1000 +
        // 400 = 1400 on the page. Its three rows move three lines of that paragraph aside.
        EXPECT_EQ(column.GetChild(1)->GetY(), 1400);
        EXPECT_EQ(CountIndentedLines(*column.GetChild(2)), 3);
    }
    layout_.ExpectCovered();
}

TEST_F(ColumnLayoutTest, TablesStandWhereFloatingOnesLeaveMoreRoom) {
    // Both tables are 6000 wide, and the rows go where the floating one leaves more room. At 1
    // with four rows it ends at 1601, and after the distance of 200 there are 2199 left, enough
    // for 5 rows. At 2600 there is room for 6 rows above and none below. At 800 with eight rows it
    // reaches the bottom, so only the 2 rows above it fit.
    const struct {
        float y;
        int floatingRows;
        int rowCount;  // of nine, on the first page
    } cases[] = {{1, 4, 5}, {2600, 3, 6}, {800, 8, 2}};
    for (const auto& test : cases) {
        layout_.builder.BeginSection(MakeSmallPage());
        AddFloatingTable(test.floatingRows, test.y, 3000);
        AddTable(9, 3000);
        AddWords(1);
    }
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    // Page 0 belongs to the section from the constructor, and each of the three cases takes two
    // pages: 1 + 3 * 2 = 7.
    ASSERT_EQ(layout_.GetPageCount(), 7);
    for (int index = 0; index < 3; ++index) {
        EXPECT_EQ(CountRows(GetColumn(1 + 2 * index)), cases[index].rowCount) << index;
        EXPECT_EQ(CountRows(GetColumn(2 + 2 * index)), 9 - cases[index].rowCount) << index;
    }
}

// The floating table belongs to text in the second column, and leaves a little room below.
TEST_F(ColumnLayoutTest, TablesGoOnAboveWhatStandsInTheirColumn) {
    layout_.builder.SetSectionProperties(makeColumns(2));
    // The first page takes 2 * 10 of the 30 rows. On the second, the floating table begins at
    // 1600, which leaves room for 4 rows above it. It ends at 3600, and with its distance only 200
    // remain, less than a row, so the last 6 rows go into the second column.
    AddTable(30);
    AddWords(1);
    AddFloatingTable(5, 1600, 1400);
    AddWords(1);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    ASSERT_EQ(layout_.GetPageCount(), 2);
    EXPECT_EQ(CountRows(GetColumn(1, 0)), 4);
    EXPECT_EQ(CountRows(GetColumn(1, 1)), 6);
}

// The tables stand in the first of two columns, the text that they belong to in the second.
TEST_F(ColumnLayoutTest, TextMakesWayForTablesOfLaterColumns) {
    // Ten of the 14 lines fill the first column and four the second, so the table's own paragraph
    // begins at 1600. In the first case the table stands 800 lower, at 2400: six lines fit above
    // it, four of its rows reach 4000 and the fifth goes on. In the second, nine rows end at 3601,
    // and the 399 below are less than a line, so the table goes to the next page and the ten lines
    // stay.
    const struct {
        AnchorValue::TYPE anchor;
        float y;
        int rowCount;
        int lineCount;  // above the table, in the first column
        size_t tableCount;
    } cases[] = {
        {AnchorValue::PARAGRAPH, 800, 5, 6, 1},  // it goes on on the next page
        {AnchorValue::MARGIN, 1, 9, 10, 0},      // beside it, the text before it would have no room
    };
    for (const auto& test : cases) {
        layout_.builder.BeginSection(makeColumns(2));
        // One paragraph for each line makes the number of children in a column equal to the number
        // of its lines.
        for (int line = 0; line < 14; ++line)
            AddWords(1);
        auto* place = new qro_write::TablePosition;
        place->SetVerticalAnchor(test.anchor);
        place->SetHorizontalAnchor(AnchorValue::MARGIN);
        place->SetY(test.y);
        AddTable(test.rowCount, 1400).SetTablePosition(place);
        AddWords(1);
    }
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    layout_.ExpectCovered();
    ASSERT_EQ(layout_.GetPageCount(), 5);
    int page = 1;
    for (const auto& test : cases) {
        EXPECT_EQ(GetColumn(page).GetChildCount(), test.lineCount) << "page " << page;
        EXPECT_EQ(layout_.GetPage(page).GetFloatingTableLayouts().size(), test.tableCount);
        EXPECT_EQ(layout_.GetPage(page + 1).GetFloatingTableLayouts().size(), 1u);
        page += 2;
    }
}

// The second table stands above the first at first. Then it leaves for the next page, like the rest
// of the first.
TEST_F(ColumnLayoutTest, TablesGoOnThoughOneBehindThemLeavesThePage) {
    AddWords(1);
    AddWords(1);
    auto* place = new qro_write::TablePosition;
    place->SetVerticalAnchor(AnchorValue::PARAGRAPH);
    place->SetY(800);
    qro_write::TableNode& split = AddTable(3, 3000);
    split.SetTablePosition(place);
    AddWords(1);
    AddFloatingTable(2, 1, 3000);
    AddWords(1);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    layout_.ExpectCovered();
    ASSERT_EQ(layout_.GetPageCount(), 2);
    int rowCount = 0;
    for (int page = 0; page < 2; ++page) {
        const FloatingTableLayout* part = layout_.GetPage(page).GetFloatingTableLayout(split);
        ASSERT_TRUE(part) << "page " << page;
        // Each page must hold a part, and the parts together must have the three rows of the
        // table, so that none is lost or set twice.
        rowCount +=
            static_cast<const CrossTableLayoutRef*>(part->GetReference())->GetReferencedRowCount();
    }
    EXPECT_EQ(rowCount, 3);
}

// The text stands in the first column before the columns are balanced.
TEST_F(ColumnLayoutTest, TakesFloatingObjectsAlongIntoOtherColumns) {
    layout_.builder.SetSectionProperties(makeColumns(2));
    // The eight lines would fit in one column of ten. Only the continuous section behind them
    // makes the columns even, and this moves the sixth line, to which the table belongs, into the
    // second column.
    for (int line = 0; line < 5; ++line)
        AddWords(1);
    auto* place = new qro_write::TablePosition;
    place->SetVerticalAnchor(AnchorValue::PARAGRAPH);
    AddTable(2).SetTablePosition(place);
    for (int line = 0; line < 3; ++line)
        AddWords(1);
    SectionProperties next = MakeSmallPage();
    next.SetSectionType(SectionProperties::CONTINUOUS);
    layout_.builder.BeginSection(next);
    AddWords(1);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    ASSERT_EQ(layout_.GetPageCount(), 1);
    const PageLayout& page = layout_.GetPage(0);
    ASSERT_EQ(page.GetFloatingTableLayouts().size(), 1u);
    const FloatingLayout& table = *page.GetFloatingTableLayouts()[0];
    const auto& section = static_cast<const SectionLayout&>(*page.GetChild(0));
    // The table is measured from the page, so the position of the section is added to the column's
    // width to find where the first column ends.
    EXPECT_GT(table.GetX(), section.GetX() + section.GetColumn(0)->GetWidth());
    EXPECT_LE(table.GetY() + table.GetHeight(), section.GetY() + section.GetHeight());
    layout_.ExpectCovered();
}

// A paragraph of lines that hold one long word each, and how it is kept together.
struct Kept {
    int lineCount;
    bool withNext = false;
    bool lines = false;
    // Said in the negative, so that a Kept with nothing but a line count has widow control.
    bool withoutWidowControl = false;
};

constexpr int LINE_SIZE = 26;  // characters

// A word fills a line, so lineCount words make as many lines. The last space is taken off because
// the paragraph break stands in its place: 3 lines are 26 + 26 + 25 characters and the break, 3 *
// LINE_SIZE in all. lineCount must be at least 1, since pop_back() needs a character.
std::u16string makeLongWords(int lineCount) {
    std::u16string text;
    for (int line = 0; line < lineCount; ++line)
        text += std::u16string(LINE_SIZE - 1, u'm') + u' ';
    text.pop_back();
    return text;
}

ParagraphFormat makeKept(const Kept& kept) {
    ParagraphFormat format = MakeExactLines();
    format.SetKeepNext(kept.withNext);
    format.SetKeepLines(kept.lines);
    format.SetWidowControl(!kept.withoutWidowControl);
    return format;
}

TEST_F(ColumnLayoutTest, EndsPagesWhereParagraphsMayBeSplit) {
    // A page holds ten lines. With {9}, {5} one line would fit but stand alone, so the page ends
    // after 9. With {6}, {5} four would fit and leave one behind, so another goes with it: 6 + 3 =
    // 9. The three lines in {8}, {3} can't be parted without leaving one alone, so the page ends
    // after 8.
    struct Case {
        const char* name;
        std::vector<Kept> paragraphs;
        int lineCount;  // on the first page
    };
    // Moving text can set off a chain. After {7} and two headings one line of {4} would fit, but
    // it may not stand alone, so it moves and takes both headings along, which leaves 7. Of the
    // eight lines in {2}, {8, true}, {3} the last two are enough to go along: 2 + 6 = 8.
    const Kept heading{.lineCount = 1, .withNext = true};
    const Case cases[] = {
        {"two lines on either side", {{8}, {4}}, 10},
        {"a first line isn't left alone", {{9}, {5}}, 9},
        {"nor is a last line", {{6}, {5}}, 9},
        {"three lines can't be split", {{8}, {3}}, 8},
        {"unless nobody minds", {{8}, {3, false, false, true}}, 10},
        {"lines kept together", {{6}, {8, false, true}}, 6},
        {"more lines than a page has", {{11, false, true}}, 9},
        {"a heading goes with its text", {{9}, heading, {2}}, 9},
        {"also with text that moves for its own sake", {{7}, heading, heading, {4}}, 7},
        {"the end of a long paragraph is enough", {{2}, {8, true}, {3}}, 8},
        {"but not of one that stays whole", {{4}, {6, true, true}, {3}}, 4},
        {"nothing moves when everything would", std::vector<Kept>(12, heading), 10},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        // Each case needs a new document, since the positions below are counted from its
        // beginning.
        TestLayout layout;
        layout.builder.SetSectionProperties(MakeSmallPage());
        for (const Kept& paragraph : test.paragraphs) {
            layout.builder.AddParagraph(makeLongWords(paragraph.lineCount),
                                        layout.builder.Add(makeKept(paragraph)));
        }
        EXPECT_EQ(layout.Layout(), RESULT_END);
        ASSERT_EQ(layout.GetPageCount(), 2);
        EXPECT_EQ(layout.GetPage(0).GetSize(), test.lineCount * LINE_SIZE);
        // The second page has to begin just where the first ends, so that no character is skipped
        // or counted twice.
        EXPECT_EQ(layout.GetPage(1).GetPos(), test.lineCount * LINE_SIZE);
    }
}

TEST_F(ColumnLayoutTest, MovesFootnotesWithTheirHeading) {
    auto& builder = layout_.builder;
    builder.AddParagraph(makeLongWords(5), builder.Add(MakeExactLines()));
    builder.BeginParagraph(builder.Add(makeKept({.lineCount = 1, .withNext = true})));
    builder.AddText(u"heading");
    builder.AddFootnote(u"note");
    builder.EndParagraph();
    // Five lines, the heading and these seven make 13. The seven can't be split, so they move and
    // take the heading with them.
    builder.AddParagraph(makeLongWords(7), builder.Add(makeKept({.lineCount = 7, .lines = true})));
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    ASSERT_EQ(layout_.GetPageCount(), 2);
    EXPECT_EQ(layout_.GetPage(0).GetSize(), 5 * LINE_SIZE);
    // The heading would have fitted on the first page, so its note must not be left behind there.
    // It has to stand on the second page, and only once.
    EXPECT_TRUE(layout_.GetPage(0).GetLastSectionLayout()->GetFootNoteLayouts().empty());
    EXPECT_EQ(layout_.GetPage(1).GetLastSectionLayout()->GetFootNoteLayouts().size(), 1u);
    layout_.ExpectCovered();
}

TEST_F(ColumnLayoutTest, CountsHiddenTextWhereItIsSkipped) {
    qro_text::RunFormat format;
    format.SetVanish(true);
    const int hidden = layout_.builder.Add(format);
    const int line = layout_.builder.Add(MakeExactLines());
    // Hidden paragraphs take no height, so the 30 visible lines fill three pages of ten. Another
    // hidden one is added last, so the story also ends with text that is skipped.
    for (int paragraph = 0; paragraph < 30; ++paragraph) {
        layout_.builder.AddParagraph(u"hidden", line, hidden);
        layout_.builder.AddParagraph(u"line", line);
    }
    layout_.builder.AddParagraph(u"hidden", line, hidden);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    EXPECT_EQ(layout_.GetPageCount(), 3);
    layout_.ExpectCovered();
    EXPECT_EQ(layout_.Layout(), RESULT_END);  // nothing is left to do
    EXPECT_EQ(layout_.GetPageCount(), 3);
}

}  // namespace
