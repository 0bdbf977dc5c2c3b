/*
 * Lays out small generated documents and checks where sections, columns, tables, headers and notes
 * land on the pages. A test first describes a section and its text through the builder of a
 * TestLayout, then calls Layout, once or in several passes, and at last reads the pages. Most
 * expectations rest on simple arithmetic: a page is 8000 by 6000 with 6000 by 4000 left for text,
 * and a plain line is 400 high and 5 characters long. Ten lines therefore fill a page and 50
 * characters separate the starts of two full pages. A section break takes one character more.
 */
#include "write/ctrl/layout/pages/PageFlowLayoutBuilder.h"

#include <limits>
#include <string>
#include <tuple>
#include <vector>

#include <gtest/gtest.h>

#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "support/SmallPage.h"
#include "support/TestLayout.h"
#include "write/ctrl/layout/pages/ColumnLayout.h"
#include "write/ctrl/layout/pages/NoteLayout.h"
#include "write/ctrl/layout/pages/SectionLayout.h"
#include "write/model/Story.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/nodes/HeaderNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/settings/DocProperties.h"

using namespace qro_write_ctrl;
using qro_write::SectionProperties;
using test_support::MakeExactLines;
using test_support::MakeSmallPage;
using test_support::TestLayout;

namespace {

// Each paragraph has the four letters and its end, which makes 5 positions, so line n of a
// document that has nothing else starts at 5 * n. The format is added once and its index shared by
// the paragraphs.
void addLines(TestLayout& layout, int count) {
    const int format = layout.builder.Add(MakeExactLines());
    for (int line = 0; line < count; ++line)
        layout.builder.AddParagraph(u"line", format);
}

// The story position with which each page starts, -1 for a blank one, and its printed number.
using Pages = std::vector<std::pair<int, int>>;

// Turns the layout into plain pairs, so that a test can compare the whole sequence of pages at
// once and a failure shows the missing or extra page, not just a wrong count.
Pages getPages(const TestLayout& layout) {
    Pages pages;
    for (int index = 0; index < layout.GetPageCount(); ++index) {
        const PageLayout& page = layout.GetPage(index);
        pages.emplace_back(page.HasFlag(PageLayout::BLANK) ? -1 : page.GetPos(),
                           page.GetPageNumber());
    }
    return pages;
}

class PageFlowTest : public testing::Test {
protected:
    // Sets the page before a test adds text. A test that needs other properties for its first
    // section sets them again before its first line.
    PageFlowTest() { layout_.builder.SetSectionProperties(MakeSmallPage()); }

    void AddLines(int count) { addLines(layout_, count); }
    Pages GetPages() const { return getPages(layout_); }

    TestLayout layout_;
};

TEST_F(PageFlowTest, FillsPagesAndPlacesThemBelowEachOther) {
    AddLines(25);  // of 5 characters
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    EXPECT_EQ(GetPages(), (Pages{{0, 1}, {50, 2}, {100, 3}}));
    layout_.ExpectCovered();
    EXPECT_EQ(layout_.GetPage(0).GetBounds(), qro_graphics::Rect(100, 100, 8000, 6000));
    // The second page lies 200 below the first: 100 + 6000 + 200 = 6300.
    EXPECT_EQ(layout_.GetPage(1).GetBounds(), qro_graphics::Rect(100, 6300, 8000, 6000));
    const PageFlowLayout& flow = *layout_.session.GetDocumentView()->GetPageFlowLayout();
    // Half the gap surrounds the pages on the outside too: 8000 + 2 * 100 wide and 3 * (6000 +
    // 200) high.
    EXPECT_EQ(flow.GetBounds(), qro_graphics::Rect(0, 0, 8200, 18600));
    const SectionLayout& section = *layout_.GetPage(0).GetLastSectionLayout();
    EXPECT_EQ(section.GetX(), 1000);
    EXPECT_EQ(section.GetY(), 1000);
    EXPECT_EQ(section.GetColumn(0)->GetChildCount(), 10);
    EXPECT_EQ(layout_.session.GetPageCount(), 3);
    EXPECT_EQ(layout_.Layout(), RESULT_END);  // nothing is left to do
    EXPECT_EQ(layout_.GetPageCount(), 3);
}

// An empty paragraph still has its end, which needs a place, so the result is one page and not
// none.
TEST_F(PageFlowTest, GivesAnEmptyDocumentAPage) {
    layout_.builder.AddParagraph(u"", layout_.builder.Add(MakeExactLines()));
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    EXPECT_EQ(GetPages(), (Pages{{0, 1}}));
}

// The 65 lines need 7 pages. Passes run on the same layout, so each one goes on from the pages
// that the earlier ones left, and the order of the calls matters.
TEST_F(PageFlowTest, StopsAtItsBudgetAndGoesOnToATarget) {
    AddLines(65);
    EXPECT_EQ(layout_.Layout(1), RESULT_STOPPED);
    EXPECT_EQ(layout_.GetPageCount(), 1);
    // The target outweighs the budget: position 170 lies between 150 and 199, so this pass adds
    // three pages although its budget is 1.
    EXPECT_EQ(layout_.Layout(1, 170), RESULT_STOPPED);  // on the fourth page
    EXPECT_EQ(layout_.GetPageCount(), 4);
    EXPECT_EQ(layout_.Layout(2), RESULT_STOPPED);
    EXPECT_EQ(layout_.GetPageCount(), 6);
    // The seventh page takes the last 5 lines, so the text ends within the budget and the result
    // is RESULT_END, not RESULT_STOPPED.
    EXPECT_EQ(layout_.Layout(1), RESULT_END);
    EXPECT_EQ(layout_.GetPageCount(), 7);
    layout_.ExpectCovered();
}

// Records the events of one run in order. The 115 lines fill 11 pages and half of a twelfth, yet
// progress is expected only at pages 1 and 10, so a report for every page would fail here.
TEST_F(PageFlowTest, ReportsItsProgress) {
    using qro_ctrl::EventCode;
    using Event = std::tuple<int, int, int>;
    struct Listener : qro_ctrl::IActionListener {
        // The values of the start event are not read. The two -1 stand in their place, so that all
        // events fit one tuple type.
        void OnActionStarted(qro_ctrl::ActionEvent& event) override {
            events.emplace_back(event.GetCode(), -1, -1);
        }
        void OnActionProcessing(qro_ctrl::ActionEvent& event) override { Add(event); }
        void OnActionEnded(qro_ctrl::ActionEvent& event) override { Add(event); }
        void Add(const qro_ctrl::ActionEvent& event) {
            events.emplace_back(event.GetCode(), event.GetInt32(0), event.GetInt32(1));
        }
        std::vector<Event> events;
    } listener;
    layout_.listeners.push_back(&listener);
    AddLines(115);
    layout_.Layout();
    EXPECT_EQ(listener.events, (std::vector<Event>{{EventCode::LAYOUT_STARTED, -1, -1},
                                                   {EventCode::LAYOUT_PROGRESS, 1, 1},
                                                   {EventCode::LAYOUT_PROGRESS, 10, 0},
                                                   {EventCode::LAYOUT_ENDED, 12, 1}}));
}

// Three lines take 15 characters and the break one, so the new section starts at 16. After 13
// lines it starts at 66, and page 2 starts at 50 as usual.
TEST_F(PageFlowTest, StartsSectionsWhereTheyAsk) {
    struct Case {
        int type;
        int linesBefore;
        Pages pages;
    };
    const SectionProperties page = MakeSmallPage();
    // A blank page appears only when the next number has the wrong parity. Behind page 1, an even
    // start needs none and an odd one skips page 2. Behind 13 lines, page 2 is in use, so an even
    // start leaves page 3 blank and takes 4.
    const Case cases[] = {
        {SectionProperties::NEXT_PAGE, 3, {{0, 1}, {16, 2}}},
        {SectionProperties::EVEN_PAGE, 3, {{0, 1}, {16, 2}}},
        {SectionProperties::ODD_PAGE, 3, {{0, 1}, {-1, 2}, {16, 3}}},
        {SectionProperties::EVEN_PAGE, 13, {{0, 1}, {50, 2}, {-1, 3}, {66, 4}}},
        {SectionProperties::CONTINUOUS, 3, {{0, 1}}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(testing::Message() << "type " << test.type << " behind " << test.linesBefore);
        // The pages must not depend on how the work is divided, so the same document is also built
        // afresh and laid out with stops after single pages.
        for (const int budget : {-1, 1}) {
            TestLayout layout;
            layout.builder.SetSectionProperties(page);
            addLines(layout, test.linesBefore);
            SectionProperties next = page;
            next.SetSectionType(test.type);
            layout.builder.BeginSection(next);
            addLines(layout, 1);
            // The condition does the work and the body stays empty. The limit of 9 passes makes a
            // layout that never ends fail the comparison below instead of hanging the test.
            for (int pass = 0; pass < 9 && layout.Layout(budget) == RESULT_STOPPED; ++pass) {
            }
            EXPECT_EQ(getPages(layout), test.pages) << "budget " << budget;
        }
    }
}

// The 12 lines and the break take 61 characters, so the second section starts at 61 with number 5.
// Its own second page, 50 characters on, counts from there and shows 6.
TEST_F(PageFlowTest, RestartsPageNumbers) {
    AddLines(12);
    SectionProperties next = MakeSmallPage();
    next.SetPageNumberStart(5);
    layout_.builder.BeginSection(next);
    AddLines(12);
    layout_.Layout();
    EXPECT_EQ(GetPages(), (Pages{{0, 1}, {50, 2}, {61, 5}, {111, 6}}));
}

// A start number is cut to 1'000'000'000, which leaves room to add one for the next page. Counting
// on from the greatest int would overflow.
TEST_F(PageFlowTest, CountsOnBehindTheGreatestNumber) {
    SectionProperties properties = MakeSmallPage();
    properties.SetPageNumberStart(std::numeric_limits<int>::max());
    layout_.builder.SetSectionProperties(properties);
    AddLines(12);
    layout_.Layout();
    EXPECT_EQ(GetPages(), (Pages{{0, 1'000'000'000}, {50, 1'000'000'001}}));
}

// The first asking paragraph, at 50, would start the second page anyway, so its break must not add
// an empty page. The one at 55 does force a page, which then also takes the two plain lines.
TEST_F(PageFlowTest, BreaksPagesBeforeParagraphsOnce) {
    AddLines(10);  // a full page
    qro_text::ParagraphFormat format = MakeExactLines();
    format.SetPageBreakBefore(true);
    for (int line = 0; line < 2; ++line)
        layout_.builder.AddParagraph(u"line", layout_.builder.Add(format));
    AddLines(2);
    layout_.Layout();
    EXPECT_EQ(GetPages(), (Pages{{0, 1}, {50, 2}, {55, 3}}));
}

// Positions show that both tables start a page: two lines end at 10, a table takes 11 characters
// (two cells of 5 and one for the row), and two more lines lead to 10 + 11 + 10 = 31.
TEST_F(PageFlowTest, BreaksPagesBeforeTablesWhoseFirstRowAsksForIt) {
    qro_text::ParagraphFormat asking = MakeExactLines();
    asking.SetPageBreakBefore(true);
    auto& builder = layout_.builder;
    for (int table = 0; table < 2; ++table) {
        AddLines(2);
        builder.BeginTable(-1, {2000, 2000});
        builder.BeginRow();
        // The first cell doesn't ask and the second does, so looking at the first paragraph of the
        // table alone would not be enough.
        for (const auto& format : {MakeExactLines(), asking}) {
            builder.BeginCell();
            builder.AddParagraph(u"cell", builder.Add(format));
            builder.EndCell();
        }
        builder.EndRow();
        builder.EndTable();
    }
    AddLines(1);
    layout_.Layout();
    EXPECT_EQ(GetPages(), (Pages{{0, 1}, {10, 2}, {31, 3}}));
    layout_.ExpectCovered();
}

// They lie flat there, beside the lines.
TEST_F(PageFlowTest, ShowsAllOfATableBesideVerticalText) {
    // The 15 rows need at least 15 * 400 = 6000, more than the 4000 between the margins, so a
    // table can't stay in one part. One table is narrower than the text area and the other wider
    // than the whole page.
    SectionProperties properties = MakeSmallPage();
    properties.SetTextDirection(qro_text::TextDirectionValue::TB_RL);
    layout_.builder.SetSectionProperties(properties);
    constexpr int ROW_COUNT = 15;
    const int format = layout_.builder.Add(MakeExactLines());
    for (const float width : {2000.0f, 20000.0f}) {
        AddLines(1);
        layout_.builder.BeginTable(-1, {width});
        for (int row = 0; row < ROW_COUNT; ++row) {
            layout_.builder.BeginRow();
            layout_.builder.BeginCell();
            layout_.builder.AddParagraph(u"cell", format);
            layout_.builder.EndCell();
            layout_.builder.EndRow();
        }
        layout_.builder.EndTable();
    }
    AddLines(1);
    layout_.Layout();
    layout_.ExpectCovered();
    int tableCount = 0;
    for (int index = 0; index < layout_.GetPageCount(); ++index) {
        const SectionLayout& section = *layout_.GetPage(index).GetLastSectionLayout();
        const ColumnLayout& column = *section.GetColumn(0);
        for (int place = 0; place < column.GetChildCount(); ++place) {
            const qro_ctrl::AbstractLayout& child = *column.GetChild(place);
            // A part may reach into the left margin, but not beyond it, however wide the table is.
            EXPECT_GE(column.GetX() + child.GetX(), -properties.GetLeftMargin()) << index;
            EXPECT_LE(child.GetHeight(), section.GetHeight()) << index;
            // The comparison counts as 1 or 0, so this adds up the table parts of all pages.
            tableCount += child.GetType() == qro_ctrl::LayoutType::CROSS_TABLE_REF;
        }
    }
    EXPECT_EQ(tableCount, 4) << "two parts of each";
}

// The asking paragraph is the first of a section that would otherwise go on below the 3 lines. It
// moves to page 2 with position 16, and the break must take effect once, even if its section is
// laid out twice.
TEST_F(PageFlowTest, BreaksPagesBeforeTheFirstParagraphOfSectionsOnTheSamePage) {
    qro_text::ParagraphFormat format = MakeExactLines();
    format.SetPageBreakBefore(true);
    // With several columns, the section is laid out again to end them at one height.
    for (const int columnCount : {1, 2}) {
        TestLayout layout;
        SectionProperties properties = MakeSmallPage();
        layout.builder.SetSectionProperties(properties);
        addLines(layout, 3);
        properties.SetSectionType(SectionProperties::CONTINUOUS);
        properties.GetCols().SetCount(columnCount);
        layout.builder.BeginSection(properties);
        layout.builder.AddParagraph(u"line", layout.builder.Add(format));
        addLines(layout, 2);
        properties.GetCols().SetCount(1);
        // The type is still CONTINUOUS here, as the same properties are changed and reused. The
        // last line therefore follows on page 2, and no third page may appear.
        layout.builder.BeginSection(properties);
        addLines(layout, 1);
        layout.Layout();
        EXPECT_EQ(getPages(layout), (Pages{{0, 1}, {16, 2}})) << columnCount;
        layout.ExpectCovered();
    }
}

// Only a break that has its line for itself may stand in the margin.
TEST_F(PageFlowTest, TakesWhatABreakEndsToThePageWithRoomForIt) {
    // The order matters: the test below takes everything from PICTURE on as a picture.
    enum Content { NOTHING, BLANKS, TEXT, PICTURE, PICTURE_HIGHER_THAN_THE_PAGE };
    struct Case {
        int linesBefore;
        Content content;
        int breakType;
        Pages pages;
    };
    const Case cases[] = {
        {9, NOTHING, qro_text::NODE_PAGE_BREAK, {{0, 1}, {47, 2}}},
        {9, BLANKS, qro_text::NODE_PAGE_BREAK, {{0, 1}, {49, 2}}},
        {9, TEXT, qro_text::NODE_PAGE_BREAK, {{0, 1}, {45, 2}, {51, 3}}},
        {9, TEXT, qro_text::NODE_COLUMN_BREAK, {{0, 1}, {45, 2}, {50, 3}}},
        {7, PICTURE, qro_text::NODE_PAGE_BREAK, {{0, 1}, {35, 2}, {38, 3}}},
        {5, PICTURE, qro_text::NODE_PAGE_BREAK, {{0, 1}, {28, 2}}},
        {0, PICTURE_HIGHER_THAN_THE_PAGE, qro_text::NODE_PAGE_BREAK, {{0, 1}, {3, 2}}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(testing::Message() << "content " << test.content << " behind "
                                        << test.linesBefore << ", break " << test.breakType);
        TestLayout layout;
        layout.builder.SetSectionProperties(MakeSmallPage());
        addLines(layout, test.linesBefore);
        const bool isPicture = test.content >= PICTURE;
        qro_text::ParagraphNode& paragraph =
            layout.builder.BeginParagraph(isPicture ? -1 : layout.builder.Add(MakeExactLines(500)));
        if (isPicture)
            layout.builder.AddShape(3000, test.content == PICTURE ? 1600 : 9000);
        else if (test.content != NOTHING)
            layout.builder.AddText(test.content == TEXT ? u"last" : u"  ");
        if (test.breakType == qro_text::NODE_PAGE_BREAK)
            qro_write::NodeUtils::AppendPageBreakNode(paragraph, nullptr, 0, true);
        else
            qro_write::NodeUtils::AppendColumnBreakNode(paragraph, nullptr, 0);
        layout.builder.EndParagraph();
        addLines(layout, 1);
        EXPECT_EQ(layout.Layout(), RESULT_END);
        EXPECT_EQ(getPages(layout), test.pages);
        layout.ExpectCovered();
    }
}

// With 4000 above and 4000 below on a page of 6000, no height is left for text. Layout must still
// put something on a page and go forward, or it would never reach RESULT_END.
TEST_F(PageFlowTest, PlacesTextWhateverTheMargins) {
    SectionProperties properties = MakeSmallPage();
    properties.SetTopMargin(-1000);  // counts like a positive one
    layout_.builder.SetSectionProperties(properties);
    AddLines(10);
    properties.SetTopMargin(4000);
    properties.SetBottomMargin(4000);  // more than the page has
    layout_.builder.BeginSection(properties);
    AddLines(3);
    EXPECT_EQ(layout_.Layout(), RESULT_END);
    EXPECT_EQ(layout_.GetPage(0).GetLastSectionLayout()->GetY(), 1000);
    EXPECT_EQ(layout_.GetPageCount(), 5);
    layout_.ExpectCovered();
}

// Two gaps of 600 leave 6000 - 1200 = 4800, so a column is 1600 wide and the next begins 1600 +
// 600 = 2200 further right. A column holds 10 lines, which makes 150 characters a page.
TEST_F(PageFlowTest, DividesSectionsIntoColumns) {
    SectionProperties properties = MakeSmallPage();
    properties.GetCols().SetCount(3);
    properties.GetCols().SetSpace(600);
    layout_.builder.SetSectionProperties(properties);
    AddLines(35);
    layout_.Layout();
    EXPECT_EQ(GetPages(), (Pages{{0, 1}, {150, 2}}));
    const SectionLayout& section = *layout_.GetPage(0).GetLastSectionLayout();
    ASSERT_EQ(section.GetChildCount(), 3);
    for (int index = 0; index < 3; ++index) {
        EXPECT_EQ(section.GetColumn(index)->GetX(), static_cast<float>(index * 2200));
        EXPECT_EQ(section.GetColumn(index)->GetWidth(), 1600);
        EXPECT_EQ(section.GetColumn(index)->GetPos(), index * 50);
    }
}

// Unbalanced, the 7 lines would all fit the first column. As another section follows on the same
// page, they are spread as 4 and 3, and the second column starts at 4 * 5 = 20.
TEST_F(PageFlowTest, BalancesColumnsThatEndOnThePage) {
    SectionProperties columns = MakeSmallPage();
    columns.GetCols().SetCount(2);
    layout_.builder.SetSectionProperties(columns);
    AddLines(7);
    SectionProperties next = MakeSmallPage();
    next.SetSectionType(SectionProperties::CONTINUOUS);
    layout_.builder.BeginSection(next);
    AddLines(2);
    layout_.Layout();
    ASSERT_EQ(layout_.GetPageCount(), 1);
    const PageLayout& page = layout_.GetPage(0);
    ASSERT_EQ(page.GetChildCount(), 2);
    const auto& first = static_cast<const SectionLayout&>(*page.GetChild(0));
    ASSERT_EQ(first.GetChildCount(), 2);
    EXPECT_EQ(first.GetColumn(1)->GetPos(), 20);  // four lines stand in the first column
    EXPECT_EQ(first.GetHeight(), 1600);
    // The next section stands directly below the higher column: 1000 + 4 * 400 = 2600.
    EXPECT_EQ(page.GetChild(1)->GetY(), 2600);
    layout_.ExpectCovered();
}

// The width is what the margins leave of 8000: 8000 - 2500 - 2000 = 3500. The 2 and 12 lines are
// more than a page holds, so the second section also has a part on page 2, which must keep the
// narrow margins.
TEST_F(PageFlowTest, GivesSectionsOnOnePageTheirOwnMargins) {
    AddLines(2);
    SectionProperties narrow = MakeSmallPage();
    narrow.SetSectionType(SectionProperties::CONTINUOUS);
    narrow.SetLeftMargin(2500);
    narrow.SetRightMargin(2000);
    layout_.builder.BeginSection(narrow);
    AddLines(12);
    layout_.Layout();
    ASSERT_EQ(layout_.GetPageCount(), 2);
    const auto expectSpan = [](const qro_ctrl::AbstractLayout& section, float x, float width) {
        EXPECT_EQ(section.GetX(), x);
        EXPECT_EQ(section.GetWidth(), width);
    };
    ASSERT_EQ(layout_.GetPage(0).GetChildCount(), 2);
    expectSpan(*layout_.GetPage(0).GetChild(0), 1000, 6000);
    expectSpan(*layout_.GetPage(0).GetChild(1), 2500, 3500);
    expectSpan(*layout_.GetPage(1).GetChild(0), 2500, 3500);
}

// Balancing must respect the break: the six lines end at 30, the break has position 30, and the
// paragraph's end opens the second column. The break must lead to that column and not to a new
// page.
TEST_F(PageFlowTest, KeepsColumnBreaksOnThePage) {
    SectionProperties columns = MakeSmallPage();
    columns.GetCols().SetCount(2);
    layout_.builder.SetSectionProperties(columns);
    AddLines(6);
    qro_text::ParagraphNode& paragraph = layout_.builder.BeginParagraph(-1);
    qro_write::NodeUtils::AppendColumnBreakNode(paragraph, nullptr, 0);
    layout_.builder.EndParagraph();
    AddLines(1);
    SectionProperties next = MakeSmallPage();
    next.SetSectionType(SectionProperties::CONTINUOUS);
    layout_.builder.BeginSection(next);
    AddLines(2);
    layout_.Layout();
    EXPECT_EQ(layout_.GetPageCount(), 1);
    const auto& first = static_cast<const SectionLayout&>(*layout_.GetPage(0).GetChild(0));
    ASSERT_EQ(first.GetChildCount(), 2);
    EXPECT_EQ(first.GetColumn(1)->GetPos(), 31);  // behind six lines and the break
    layout_.ExpectCovered();
}

// The sections have 3, 2 and 2 pages. Even pages choose the even header, others the default one,
// and a section without a header of some kind takes that of the section before.
TEST_F(PageFlowTest, ChoosesHeadersAndFooters) {
    auto& builder = layout_.builder;
    const auto addHeader = [&] {
        return builder.AddStory(qro_text::NODE_HEADER, u"header").GetId();
    };
    layout_.session.GetDocument()->GetDocProperties().SetEvenAndOddHeaders(true);
    SectionProperties first = MakeSmallPage();
    // The first section asks for a title page but gets no header for it, so page 1 shows none,
    // rather than falling back to the default header.
    first.SetTitlePage(true);
    first.SetDefaultHeader(addHeader());
    first.SetEvenHeader(addHeader());
    first.SetDefaultFooter(builder.AddStory(qro_text::NODE_FOOTER, u"footer").GetId());
    builder.SetSectionProperties(first);
    AddLines(25);
    builder.BeginSection(MakeSmallPage());  // takes over what it doesn't have
    AddLines(15);
    SectionProperties last = MakeSmallPage();
    last.SetDefaultHeader(addHeader());
    builder.BeginSection(last);
    AddLines(15);
    layout_.Layout();

    const int normal = first.GetDefaultHeader();
    const int even = first.GetEvenHeader();
    const int own = last.GetDefaultHeader();
    // The last section brings only a default header. Its first page, number 6, thus still shows
    // the inherited even one, and only page 7 shows its own.
    const int expected[] = {-1, even, normal, even, normal, even, own};
    ASSERT_EQ(layout_.GetPageCount(), 7);
    for (int index = 0; index < 7; ++index) {
        const auto* info = layout_.GetPage(index).GetHeaderInfo();
        EXPECT_EQ(info ? info->GetStoryId() : -1, expected[index]) << "page " << index;
    }
    const auto* footer = layout_.GetPage(2).GetFooterInfo();
    ASSERT_TRUE(footer && footer->GetLayout());
    const qro_ctrl::AbstractLayout& column = *footer->GetLayout()->GetChild(0);
    // The footer's text ends 300 above the lower edge of the page, so it grows upwards from there.
    EXPECT_FLOAT_EQ(column.GetY() + column.GetHeight(), 6000 - 300);
}

// Books begin to count behind their front matter.
TEST_F(PageFlowTest, TellsLeftFromRightByTheNumbersThatPagesShow) {
    layout_.session.GetDocument()->GetDocProperties().SetEvenAndOddHeaders(true);
    SectionProperties properties = MakeSmallPage();
    const int odd = layout_.builder.AddStory(qro_text::NODE_HEADER, u"odd").GetId();
    const int even = layout_.builder.AddStory(qro_text::NODE_HEADER, u"even").GetId();
    properties.SetDefaultHeader(odd);
    properties.SetEvenHeader(even);
    layout_.builder.SetSectionProperties(properties);
    AddLines(1);
    SectionProperties text = properties;
    text.SetPageNumberStart(1);
    layout_.builder.BeginSection(text);
    AddLines(12);
    // Copied from the first properties and not from the restarted ones, so the chapters count on:
    // the first takes 3 without a gap, the second finds 4 next, leaves it blank without a header,
    // and takes 5.
    SectionProperties chapter = properties;
    chapter.SetSectionType(SectionProperties::ODD_PAGE);
    for (int count = 0; count < 2; ++count) {
        layout_.builder.BeginSection(chapter);
        AddLines(1);
    }
    layout_.Layout();

    const std::pair<int, int> expected[] = {{1, odd}, {1, odd}, {2, even},
                                            {3, odd}, {4, -1},  {5, odd}};
    ASSERT_EQ(layout_.GetPageCount(), static_cast<int>(std::size(expected)));
    for (int index = 0; index < layout_.GetPageCount(); ++index) {
        const PageLayout& page = layout_.GetPage(index);
        const auto* info = page.GetHeaderInfo();
        EXPECT_EQ(std::pair(page.GetPageNumber(), info ? info->GetStoryId() : -1), expected[index])
            << "page " << index;
    }
}

// A header line of 400 that starts at 900 ends at 1300, below the top margin of 1000, and pushes
// the text down. An empty header still has a line and does the same; one marked as a dummy takes
// no room.
TEST_F(PageFlowTest, MovesTheTextBelowATallHeader) {
    struct Case {
        const char16_t* text;
        bool isPlaceholder;
        float top;
    };
    for (const Case& test : {Case{u"header", false, 1300}, {u"", false, 1300}, {u"", true, 1000}}) {
        TestLayout layout;
        auto& header = layout.builder.AddStory(qro_text::NODE_HEADER, test.text);
        static_cast<qro_write::HeaderNode*>(header.GetRootNode())->SetDummy(test.isPlaceholder);
        // Gives the header's paragraph the exact line height, so that the 1300 doesn't depend on a
        // font.
        header.GetRootNode()->GetChildNode(0)->SetFormatIndex(layout.builder.Add(MakeExactLines()));
        SectionProperties properties = MakeSmallPage();
        properties.SetHeaderDistance(900);
        properties.SetDefaultHeader(header.GetId());
        layout.builder.SetSectionProperties(properties);
        addLines(layout, 10);
        layout.Layout();
        EXPECT_EQ(layout.GetPage(0).GetLastSectionLayout()->GetY(), test.top);
        // From 1300 on, 3700 are left, enough for 9 lines of 400, so the tenth needs a second
        // page. From 1000 on, all 10 fit.
        EXPECT_EQ(layout.GetPageCount(), test.top > 1000 ? 2 : 1);
    }
}

// Lays out the same text in one go and page by page. Notes that don't fit below their line go on
// to a later page, and a pass that resumes there must know what is left of them.
TEST_F(PageFlowTest, CarriesNotesToTheNextPageInEveryPass) {
    const auto write = [](TestLayout& layout) {
        const int format = layout.builder.Add(MakeExactLines());
        layout.builder.SetSectionProperties(MakeSmallPage());
        for (int line = 0; line < 30; ++line) {
            layout.builder.BeginParagraph(format);
            layout.builder.AddText(u"line");
            if (line % 3 == 0) {
                std::u16string text;
                for (int word = 0; word < 60; ++word)
                    text += u"note ";
                layout.builder.AddFootnote(text);
            }
            layout.builder.EndParagraph();
        }
    };
    const auto describe = [](const TestLayout& layout) {
        std::vector<std::tuple<int, int, int>> pages;
        for (int index = 0; index < layout.GetPageCount(); ++index) {
            const PageLayout& page = layout.GetPage(index);
            int noteSize = 0;
            for (const auto& area : page.GetLastSectionLayout()->GetFootNoteLayouts()) {
                // Counts from child 1, as the first child of a note area isn't part of the notes'
                // text and would spoil the sum.
                for (int child = 1; child < area->GetChildCount(); ++child)
                    noteSize += area->GetChild(child)->GetSize();
            }
            pages.emplace_back(page.GetPos(), page.GetSize(), noteSize);
        }
        return pages;
    };

    TestLayout whole;
    write(whole);
    EXPECT_EQ(whole.Layout(), RESULT_END);
    TestLayout pageByPage;
    write(pageByPage);
    // As above, the limit keeps a layout that never ends from hanging the test.
    for (int pass = 0; pass < 100 && pageByPage.Layout(1) == RESULT_STOPPED; ++pass) {
    }
    const auto pages = describe(whole);
    EXPECT_EQ(pages, describe(pageByPage));
    int noteSize = 0;
    for (const auto& page : pages)
        noteSize += std::get<2>(page);
    EXPECT_EQ(noteSize, 10 * (60 * 5 + 1));
}

// Equal columns share what the gaps leave: (9000 - 2 * 720) / 3 = 2520. With widths of their own,
// column 0 takes its entry of 1000, and column 2, which has no entry, falls back to the full
// width. A count of 0 gives the full width as well, so it must not be used as a divisor.
TEST(SectionLayoutTest, GivesColumnsTheirWidths) {
    qro_write::Cols cols(false, true, 720, 3);
    EXPECT_FLOAT_EQ(SectionLayout::GetColumnWidth(cols, 1, 9000), 2520);
    cols.SetEqualWidth(false);
    cols.AddCol(qro_write::Col(1000, 500));
    EXPECT_FLOAT_EQ(SectionLayout::GetColumnWidth(cols, 0, 9000), 1000);
    EXPECT_FLOAT_EQ(SectionLayout::GetColumnWidth(cols, 2, 9000), 9000);
    cols = qro_write::Cols(false, true, 720, 0);
    EXPECT_FLOAT_EQ(SectionLayout::GetColumnWidth(cols, 0, 9000), 9000);
}

}  // namespace
