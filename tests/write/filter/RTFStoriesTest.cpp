/*
 * Feeds small RTF files to the import filter and checks what arrives in the document: text,
 * tables, sections, headers and other stories, page numbers, settings and progress. Most tests
 * hand their RTF to Open or Read, which write it to a temporary folder and import it into a fresh
 * session that the fixture keeps. The getters look into that session's document, so they need a
 * read before them, and the next read replaces what they returned. Much is compared through
 * Outline, which turns a tree of nodes into a short string that shows where paragraphs, cells,
 * rows, tables and sections lie.
 */
#include <gtest/gtest.h>

#include "fonts/FontManager.h"
#include "platform/StartUp.h"
#include "support/DocumentState.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/rtf/RTFImportFilter.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace {

using qro_filter::IFilterListener;
using qro_text::CompositeNode;
using qro_write::SectionNode;
using qro_write::SectionProperties;
using qro_write::Story;
using qro_write::TableNode;
using test_support::TemporaryFolder;
using test_support::TestFilterSession;

// Paragraphs end with a full stop, cells stand between bars, tables between brackets.
std::string Outline(const qro_text::Node& node) {
    // A paragraph ends the recursion. FillContents gets the largest possible limit, so that no
    // text is cut off. Other nodes are put together from the outlines of their children: two rows
    // of one cell each read [|a.||b.|].
    if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
        std::u16string units;
        uint64_t remaining = UINT64_MAX;
        static_cast<const CompositeNode&>(node).FillContents(units, 0, remaining);
        std::string text;
        for (const char16_t unit : units) {
            // Control characters such as tabs are dropped. The cast keeps just the low byte of a
            // unit, which the expected strings rely on: a bullet, U+2022, becomes 0x22 and so a
            // quotation mark, and an em dash, U+2014, becomes 0x14.
            if (unit >= ' ')
                text += static_cast<char>(unit);
        }
        return text + '.';
    }
    // Null for a node without children. The loop tests the pointer before it asks for the count,
    // so such a node adds no text.
    const auto* parent = dynamic_cast<const CompositeNode*>(&node);
    std::string text;
    for (int index = 0; parent && index < parent->GetChildCount(); ++index)
        text += Outline(*parent->GetChildNode(index));
    switch (node.GetNodeType()) {
        case qro_text::NODE_TABLE:
            return '[' + text + ']';
        case qro_text::NODE_ROW:
            // The row puts one bar in front and each cell puts one behind itself, so that two
            // cells read |a.|b.| and an empty cell still shows as .| through its empty paragraph.
            return '|' + text;
        case qro_text::NODE_CELL:
            return text + '|';
        case qro_text::NODE_SECTION:
            return text + '#';
        default:
            return text;
    }
}

// Holds the session of the latest read. A test may read many files in turn, but a reference into
// the document is good only until the next Read.
class RTFStories : public testing::Test {
protected:
    // Runs once, before the first test of the suite.
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Returns the status instead of checking it, so that tests can also read damaged files. Each
    // call makes a new session and a new filter, and no state of the previous file is left in
    // either.
    int Read(std::string_view file) {
        session_ = std::make_unique<TestFilterSession>(folder_.Write("a.rtf", file));
        qro_write_filter::RTFImportFilter filter;
        const int status = session_->Import(filter);
        // The tree is checked whatever the status is: a file that ends in BAD_CONTENT must leave a
        // sound document too.
        EXPECT_EQ(test_support::FindBrokenNode(GetBody()), "") << file;
        return status;
    }
    // The space behind \rtf1 ends that control word and is no text, so the body may begin with a
    // letter or a digit without becoming part of the word.
    void Open(std::string_view body) {
        EXPECT_EQ(Read("{\\rtf1 " + std::string(body) + "}"), IFilterListener::SUCCESS);
    }

    Story& GetBody() { return *session_->document.GetMainStory(); }
    std::string GetOutline() { return Outline(*GetBody().GetRootNode()); }
    // Counts the children of the root, which must all be sections, as the cast isn't checked.
    const SectionProperties& GetSection(int index) {
        const auto& root = *GetBody().GetRootNode();
        return *static_cast<const SectionNode&>(*root.GetChildNode(index)).GetSectionProperties();
    }

    // The first table of the body.
    const TableNode& GetTable() {
        // Looks through the first section alone, and just at its direct children. The loop has no
        // end of its own, so the caller must have read a file with a table there.
        const auto& section =
            static_cast<const CompositeNode&>(*GetBody().GetRootNode()->GetChildNode(0));
        for (int index = 0;; ++index) {
            if (section.GetChildNode(index)->GetNodeType() == qro_text::NODE_TABLE)
                return static_cast<const TableNode&>(*section.GetChildNode(index));
        }
    }

    // Declared before the session and therefore destroyed after it, so the folder still exists
    // while the session is taken down.
    TemporaryFolder folder_;
    std::unique_ptr<TestFilterSession> session_;
};

TEST_F(RTFStories, endsWhatFilesLeaveOpen) {
    struct Case {
        std::string_view file;
        std::string_view outline;
        int status;
    };
    constexpr Case CASES[] = {
        {"{\\rtf1 Hello}", "Hello.#", IFilterListener::SUCCESS},
        {"{\\rtf Hello\\par}", "Hello.#", IFilterListener::SUCCESS},
        {"{\\rtf1 one\\par two\\par", "one.two.#", IFilterListener::SUCCESS},
        {"{\\rtf1 one{\\b two{\\i", "onetwo.#", IFilterListener::BAD_CONTENT},
        {"{\\rtf1 one}two{three}", "one.#", IFilterListener::SUCCESS},
        {"{one}", "one.#", IFilterListener::BAD_CONTENT},
        {"", ".#", IFilterListener::BAD_CONTENT},
        {"{\\rtf1 a{\\rtf1 b}{\\unknown c}{\\*\\unknown d}{\\*\\b e}{\\footer f}\\*\\unknown g}",
         "abceg.#", IFilterListener::SUCCESS},
        {"{\\rtf1{\\upr{wrong}{\\*\\ud{right}}} text}", "right text.#", IFilterListener::SUCCESS},
        {"{\\rtf1 a{ \\*\\unknown b}{ c\\*\\unknown d}}", "a  cd.#", IFilterListener::SUCCESS},
        {"{\\rtf1 {\\u8226}First \\'41\\emdash}", "\"First A\x14.#", IFilterListener::SUCCESS},
    };
    for (const Case& c : CASES) {
        EXPECT_EQ(Read(c.file), c.status) << c.file;
        EXPECT_EQ(GetOutline(), c.outline) << c.file;
    }
}

// Two hundred thousand groups, one inside the other, would use up the stack of a reader that calls
// itself for each group.
TEST_F(RTFStories, keepsTheTextOfCountlessGroups) {
    std::string file = "{\\rtf1 ";
    for (int count = 0; count < 200000; ++count)
        file += count == 150000 ? "{x" : "{\\b";
    // The x stands in a group three quarters of the way down, y in the innermost one and z behind
    // all of them. The space before y just ends the last \b, so the outline has none.
    Read(file + " y" + std::string(200000, '}') + "z}");
    EXPECT_EQ(GetOutline(), "xyz.#");
}

TEST_F(RTFStories, buildsTables) {
    struct Case {
        std::string_view body;
        std::string_view outline;
    };
    // Cells without a definition are kept, and definitions without a cell get an empty one:
    // \cellx1000\cellx2000 with the single cell a reads |a.|.|. Neighbouring rows join in one
    // table unless their position differs, as with \tphpg and \tphmrg. In the nested case the
    // inner definition comes behind its cells, and the \par of \nonesttables must add no
    // paragraph. Merging joins texts: of a, b, an empty cell and c, the last three become b.c.,
    // and the empty one leaves no paragraph.
    constexpr Case CASES[] = {
        // The definition before the cells, behind them, repeated, and that of the row above.
        {"\\trowd\\cellx1000\\cellx3000\\pard\\intbl a\\cell b\\par c\\cell\\row"
         "\\trowd\\cellx1000\\cellx3000\\intbl d\\cell e\\cell\\trowd\\cellx1000\\cellx3000\\row"
         "\\intbl f\\cell g\\cell\\row\\pard end",
         "[|a.|b.c.||d.|e.||f.|g.|]end.#"},
        {"\\pard\\intbl a\\cell b\\cell\\trowd\\cellx1000\\cellx3000\\row\\pard end",
         "[|a.|b.|]end.#"},
        // More cells than definitions, and fewer.
        {"\\trowd\\cellx9000\\intbl a\\cell b\\cell c\\cell\\row\\pard", "[|a.|b.|c.|].#"},
        {"\\trowd\\cellx1000\\cellx2000\\intbl a\\cell\\row\\pard", "[|a.|.|].#"},
        // Without \\intbl, and with text that no \\cell ends.
        {"\\trowd\\cellx1000 a\\cell\\row b", "[|a.|]b.#"},
        {"\\trowd\\cellx1000\\cellx2000\\intbl a\\cell b\\row\\pard c", "[|a.|b.|]c.#"},
        // A row that never ends is text.
        {"\\trowd\\cellx1000\\intbl a\\cell\\row\\intbl b\\cell\\pard c", "[|a.|]b.c.#"},
        {"\\intbl a\\cell b", "a.b.#"},
        {"\\trowd\\cellx1000\\intbl a\\cell\\row\\pard b\\par\\trowd\\cellx1000\\intbl "
         "c\\cell\\row\\pard",
         "[|a.|]b.[|c.|].#"},
        {"\\trowd\\tphpg\\cellx1000\\intbl a\\cell\\row\\trowd\\tphmrg\\cellx1000\\intbl "
         "b\\cell\\row\\pard",
         "[|a.|][|b.|].#"},
        {"\\trowd\\cellx5000\\pard\\intbl a\\par\\pard\\intbl\\itap2 b\\nestcell c\\nestcell"
         "{\\*\\nesttableprops\\trowd\\cellx1000\\cellx2000\\nestrow}{\\nonesttables\\par}"
         "\\pard\\intbl d\\cell\\row\\pard e",
         "[|a.[|b.|c.|]d.|]e.#"},
        // Cells that are merged with the one before them; the first one can't be.
        {"\\trowd\\clmrg\\cellx900\\clmgf\\cellx1000\\clmrg\\cellx2000\\clmrg\\cellx3000\\intbl "
         "a\\cell b\\cell\\cell c\\cell\\row\\intbl d\\cell e\\cell f\\par\\row\\pard g",
         "[|a.|b.c.||d.|e.f.|]g.#"},
        {"\\row\\cell\\nestrow\\nestcell x", ""},
    };
    for (const Case& c : CASES) {
        Open(c.body);
        // The last case has no expected outline. Its row and cell ends without a table must just
        // be read with success and leave an unbroken tree.
        if (!c.outline.empty())
            EXPECT_EQ(GetOutline(), c.outline) << c.body;
    }
}

// The columns of all rows together, whatever edges each of them has.
TEST_F(RTFStories, fitsRowsWithOtherEdges) {
    // Three rows from -100 to 1000 to 3000, from -100 to 2000 to 3000, and from 1000 to 3000. No
    // row has all four edges, so the grid has to be gathered from the whole table before the spans
    // can be known.
    Open(
        "\\trowd\\trgaph100\\trleft-100\\trhdr\\trrh-400\\cellx1000\\cellx3000\\intbl a\\cell "
        "b\\cell\\row"
        "\\trowd\\trgaph100\\trleft-"
        "100\\clvertalc\\clcbpat0\\clshdng2500\\clpadt50\\cellx2000\\cellx3000"
        "\\intbl c\\cell d\\cell\\row"
        "\\trowd\\trgaph100\\trleft1000\\cellx3000\\intbl e\\cell\\row\\pard");
    const TableNode& table = GetTable();
    EXPECT_EQ(test_support::FindTableFault(session_->document, table), "");
    const auto& grid = *table.GetTableGrid();
    // The edges -100, 1000, 2000 and 3000 of all rows together leave columns of 1100, 1000 and
    // 1000.
    EXPECT_EQ(grid.GetWidths(), (std::vector<float>{1100, 1000, 1000}));

    const auto& formats = session_->document.GetFormatManager();
    const auto& tableFormat = *formats.GetTableFormats().Get(table.GetFormatIndex());
    // The rows start at -100 and have a gap of 100, so the text of the first cell begins at 0, and
    // that is the indent.
    EXPECT_EQ(tableFormat.GetIndent(), 0);
    EXPECT_EQ(tableFormat.GetMargins().GetLeft(), 100);
    const auto getRow = [&](int index) -> const CompositeNode& {
        return static_cast<const CompositeNode&>(*table.GetChildNode(index));
    };
    const auto& row = *formats.GetRowFormats().Get(getRow(0).GetFormatIndex());
    EXPECT_TRUE(row.GetHeader());
    // A negative \trrh asks for exactly that height, a positive one for at least as much.
    EXPECT_EQ(*row.GetHeight(), qro_write::RowHeight(qro_write::RowHeight::EXACT, 400));
    // The third row starts at 1000, so the column from -100 to 1000 lies before it.
    EXPECT_EQ(formats.GetRowFormats().Get(getRow(2).GetFormatIndex())->GetGridBefore(), 1);
    const auto& cell = *formats.GetCellFormats().Get(getRow(1).GetChildNode(0)->GetFormatIndex());
    // From -100 to 2000, over the columns of 1100 and 1000.
    EXPECT_EQ(cell.GetGridSpan(), 2);
    EXPECT_EQ(cell.GetAlign(), qro_write::CellFormat::ALIGN_CENTER);
    // The 50 comes from \clpadt, which is read as the left margin although its last letter
    // suggests the top.
    EXPECT_EQ(cell.GetMargins().GetLeft(), 50);
    // \clshdng counts hundredths of a percent, so 2500 is a pattern of 25.
    EXPECT_EQ(formats.GetShades().Get(cell.GetShadeIndex())->GetPattern(), 25);
}

TEST_F(RTFStories, widensMergedCells) {
    // The second definition merges with the first, so three definitions leave two cells. The row
    // below gives this text before its cells and again before \row, and the repetition must not
    // add cells or merge anything twice.
    constexpr std::string_view DEFINITION =
        "\\trowd\\clmgf\\clbrdrl\\brdrs\\cellx1000\\clmrg\\clbrdrr\\brdrdb\\cellx3000\\cellx4000";
    Open("\\trowd\\cellx1000\\cellx3000\\cellx4000\\intbl a\\cell b\\cell c\\cell\\row" +
         std::string(DEFINITION) + "\\intbl d\\cell\\cell e\\cell" + std::string(DEFINITION) +
         "\\row\\pard");
    EXPECT_EQ(GetOutline(), "[|a.|b.|c.||d.|e.|].#");
    EXPECT_EQ(test_support::FindTableFault(session_->document, GetTable()), "");
    const auto& formats = session_->document.GetFormatManager();
    const auto& row = static_cast<const CompositeNode&>(*GetTable().GetChildNode(1));
    const auto& cell = *formats.GetCellFormats().Get(row.GetChildNode(0)->GetFormatIndex());
    // The row above has an edge at 1000, which keeps the merged cell on two columns of the grid.
    // Its width runs from 0 to 3000, the right edge of the definition that it took in.
    EXPECT_EQ(cell.GetGridSpan(), 2);
    EXPECT_EQ(cell.GetWidth().GetValue(), 3000);
    const auto& border = *formats.GetBorders().Get(cell.GetBorderIndex());
    const auto getStyle = [&](qro_text::BORDER_TYPE::Enum side) {
        return formats.GetBorderLines().Get(border.GetBorderIndex(side))->GetStyle();
    };
    // The left line comes from the first definition and the right line from the one that was
    // merged into it. Taking all borders from the first would lose the double line.
    EXPECT_EQ(getStyle(qro_text::BORDER_TYPE::LEFT), qro_text::BORDER_STYLE::SINGLE);
    EXPECT_EQ(getStyle(qro_text::BORDER_TYPE::RIGHT), qro_text::BORDER_STYLE::DOUBLE);
}

TEST_F(RTFStories, readsSectionsWithTheirHeaders) {
    Open(
        "\\paperw10000\\margl500\\ftnnalc{\\header\\pard Head\\par}\\cols2\\linebetcol "
        "one{\\footerf Foot} goes on"
        "\\sect\\sectd\\sbknone two\\sect\\pgndec three{\\headerl\\trowd\\cellx900\\intbl "
        "x\\cell\\row}");
    EXPECT_EQ(GetOutline(), "one goes on.#two.#three.#");
    // Sections hold the numbers of their header and footer stories. The text of a story has to be
    // fetched from the document by that number.
    const auto getStory = [&](int id) {
        return Outline(*session_->document.GetStory(id)->GetRootNode());
    };
    const SectionProperties& first = GetSection(0);
    EXPECT_EQ(getStory(first.GetDefaultHeader()), "Head.");
    EXPECT_EQ(getStory(first.GetFirstFooter()), "Foot.");
    EXPECT_EQ(first.GetCols().GetCount(), 2);

    // \sectd brings back the values of the document, not those of the section before: the page
    // width and margin set at the start still hold, while \cols2 is gone. A section without a
    // header of its own refers to the same story as the one before it.
    const SectionProperties& second = GetSection(1);
    EXPECT_EQ(second.GetPageWidth(), 10000);
    EXPECT_EQ(second.GetLeftMargin(), 500);
    EXPECT_EQ(second.GetCols().GetCount(), 1);
    EXPECT_EQ(second.GetSectionType(), SectionProperties::CONTINUOUS);
    EXPECT_EQ(second.GetDefaultHeader(), first.GetDefaultHeader());

    // No \sectd follows the second \sect, so \sbknone still holds here. A table can't be the last
    // thing in a story, so the header ends with an empty paragraph.
    const SectionProperties& third = GetSection(2);
    EXPECT_EQ(third.GetSectionType(), SectionProperties::CONTINUOUS);
    EXPECT_EQ(getStory(third.GetEvenHeader()), "[|x.|].");
}

// Other programs write \\sectd behind each field, wherever it stands.
TEST_F(RTFStories, keepsThePageWhateverItsStoriesSay) {
    // The words behind the field would make the section continuous with a left margin of 1 if they
    // reached it from inside a story.
    constexpr std::string_view FIELD =
        "{\\field{\\*\\fldinst PAGE}{\\fldrslt 1}}\\sectd\\linex0\\sbknone\\margl1\\par";
    constexpr std::string_view STORIES[] = {"{\\footer\\pard", "{\\headerf\\pard",
                                            "{\\footnote\\pard", "{\\*\\annotation\\pard",
                                            "{\\shp{\\*\\shpinst{\\shptxt"};
    for (const std::string_view story : STORIES) {
        // Closes as many groups as the story opens: three for the text of a shape, one for a
        // footer.
        const std::string end(std::ranges::count(story, '{'), '}');
        // \margl700 stands before \sectd and so belongs to the document, where the second section
        // must find it again. The other page settings belong to the first section and come before
        // the story, which may neither reset nor replace them.
        Open("\\margl700\\sectd\\lndscpsxn\\pgwsxn15840\\cols2\\titlepg\\pard a" +
             std::string(story) + std::string(FIELD) + end + "b\\sect\\sectd c");
        const SectionProperties& section = GetSection(0);
        EXPECT_FALSE(section.GetPortrait()) << story;
        EXPECT_EQ(section.GetPageWidth(), 15840) << story;
        EXPECT_EQ(section.GetCols().GetCount(), 2) << story;
        EXPECT_TRUE(section.GetTitlePage()) << story;
        EXPECT_EQ(section.GetSectionType(), SectionProperties::NEXT_PAGE) << story;
        EXPECT_EQ(GetSection(1).GetLeftMargin(), 700) << story;
    }
}

TEST_F(RTFStories, numbersPages) {
    struct Case {
        std::string_view body;
        std::string_view numbers;  // the start of each section and its kind of numbers
    };
    // A start counts only with \pgnrestart, in either order: \pgnstarts7 alone gives -1, which
    // means that the count goes on, and \pgnrestart alone gives 1. Without \sectd the kind of
    // numbers would carry over, so the second case changes it by name. A negative start becomes 0,
    // and the start of the section goes before the 5 of the document.
    constexpr Case CASES[] = {
        {"\\sectd\\pgnrestart\\pgnstarts7\\pgnucrm a", "7 1;"},
        {"\\sectd\\pgnstarts7\\pgnrestart\\pgnlcrm a\\sect\\pgncont\\pgnucltr b\\sect\\sectd c",
         "7 2;-1 3;-1 0;"},
        {"\\sectd\\pgnstarts7\\pgnlcltr a\\sect\\sectd\\pgnrestart b", "-1 4;1 0;"},
        // That of the document is for its first page.
        {"\\pgnstart5\\sectd a\\sect b", "5 0;-1 0;"},
        {"\\pgnstart5\\sectd\\pgnrestart\\pgnstarts-2 a", "0 0;"},
    };
    for (const Case& c : CASES) {
        Open(c.body);
        std::string numbers;
        for (int index = 0; index < GetBody().GetRootNode()->GetChildCount(); ++index) {
            const SectionProperties& section = GetSection(index);
            // Both ways to ask must agree: a start is given exactly when it isn't negative.
            EXPECT_EQ(section.GetPageNumberStartGiven(), section.GetPageNumberStart() >= 0);
            numbers += std::to_string(section.GetPageNumberStart()) + ' ' +
                       std::to_string(section.GetPageNumberFormat()) + ';';
        }
        EXPECT_EQ(numbers, c.numbers) << c.body;
    }
}

// The paragraph that only holds the end of a section has the format of the text before it.
TEST_F(RTFStories, beginsNoPageForTheEndOfASection) {
    // The first \sect follows a \par and so gets an empty paragraph to hold it. With \pagebb taken
    // from the text before, that paragraph would begin a page of its own. The second \sect ends
    // the paragraph of b, which keeps its break.
    Open("\\pard\\pagebb a\\par\\sect\\pard\\pagebb b\\sect c");
    const auto& formats = session_->document.GetFormatManager().GetParagraphFormats();
    std::string breaks;
    for (int index = 0; index < 2; ++index) {
        const auto& section =
            static_cast<const CompositeNode&>(*GetBody().GetRootNode()->GetChildNode(index));
        for (int child = 0; child < section.GetChildCount(); ++child) {
            const auto* format =
                qro_common::Find(formats, section.GetChildNode(child)->GetFormatIndex());
            // Here a bar stands for a page break before the paragraph and a dash for none, so
            // |a.-.|b. has one empty paragraph without a break. A paragraph without a format
            // counts as having none.
            breaks += format && format->GetPageBreakBefore() ? '|' : '-';
            breaks += Outline(*section.GetChildNode(child));
        }
    }
    EXPECT_EQ(breaks, "|a.-.|b.");
}

// The smallest and largest 32-bit numbers would overflow in sums and differences of edges and
// margins. The text and the cells must survive them, and a negative count of columns becomes 1.
TEST_F(RTFStories, boundsTheNumbersOfPagesAndTables) {
    Open("\\paperh-2147483648\\margl2147483647\\gutter2147483647\\cols-2147483648 text");
    EXPECT_EQ(GetOutline(), "text.#");
    EXPECT_EQ(GetSection(0).GetCols().GetCount(), 1);
    Open(
        "\\trowd\\trgaph2147483647\\trleft2147483647\\cellx-2147483648\\cellx2147483647"
        "\\intbl a\\cell b\\cell\\row\\pard end");
    EXPECT_EQ(GetOutline(), "[|a.|b.|]end.#");
}

TEST_F(RTFStories, readsTheDocumentsSettingsAndInformation) {
    Open(
        "\\facingp\\viewkind9{\\info{\\title Report {\\b v1}.2}{\\author Ann}{\\doccomm No}"
        "{\\creatim\\yr2004\\mo5\\dy6\\hr7\\min8}{\\revtim\\yr2000}\\edmins3{\\nofpages3}}"
        "\\expshrtn text");
    EXPECT_EQ(GetOutline(), "text.#");
    const auto& summary = session_->document.GetSummaryProperties();
    EXPECT_EQ(summary.GetTitle(), u"Report v1.2");
    EXPECT_EQ(summary.GetAuthor(), u"Ann");
    // The fields of std::tm count months from 0 and years from 1900, so May 2004 is 4 and 104.
    // With -1, mktime finds out itself whether summer time holds. It gives seconds, while the
    // document keeps milliseconds.
    std::tm time = {
        .tm_min = 8, .tm_hour = 7, .tm_mday = 6, .tm_mon = 4, .tm_year = 104, .tm_isdst = -1};
    EXPECT_EQ(summary.GetCreated(), std::mktime(&time) * int64_t{1000});
    // \revtim has just a year, so month and day are 0. Month 0 of 2000 is December 1999, and day 0
    // of that is 30 November 1999.
    time = {.tm_mday = 30, .tm_mon = 10, .tm_year = 99, .tm_isdst = -1};
    EXPECT_EQ(summary.GetLastSaved(), std::mktime(&time) * int64_t{1000});

    const auto& settings = session_->document.GetDocProperties();
    EXPECT_TRUE(settings.GetEvenAndOddHeaders());
    // \viewkind9 names no known view, so the print view is used.
    EXPECT_EQ(settings.GetView(), qro_write::DocProperties::VIEW_PRINT);
    EXPECT_FALSE(settings.GetCompatibilityProperties()->GetDoNotExpandShiftReturn());
    EXPECT_TRUE(settings.GetCompatibilityProperties()->GetGrowAutofit());
}

TEST_F(RTFStories, readsInformationInTheCodePageOfTheDocument) {
    // The code page of the document goes first, and the charset of its default font stands in when
    // there is none. A character of two bytes may be half escaped: \'83 and the plain ^ together
    // make the first letter, so bytes must be gathered before they are decoded.
    const struct {
        const char* codePage;
        const char* fontCharset;
        const char* title;
        std::u16string_view expected;
    } cases[] = {
        {"\\ansicpg932", "0", "\\'83^\\'83C\\'83g\\'83\\'8b", u"タイトル"},
        {"", "128", "\\'83^\\'83C", u"タイ"},
        {"\\ansicpg1252", "0", "Caf\\'e9", u"Café"},
    };
    for (const auto& [codePage, fontCharset, title, expected] : cases) {
        Open(std::string(codePage) + "\\deff0{\\fonttbl{\\f0\\fcharset" + fontCharset +
             " Arial;}}{\\info{\\title " + title + "}}text");
        EXPECT_EQ(session_->document.GetSummaryProperties().GetTitle(), expected);
    }
}

TEST_F(RTFStories, tellsHowFarItIsAndStopsWhenAsked) {
    std::string file = "{\\rtf1{\\fonttbl{\\f0 A;}}{\\colortbl;}";
    for (int count = 0; count < 40; ++count)
        file += "x\\par ";
    const std::string path = folder_.Write("long.rtf", file + "}");
    // These sessions don't go through Read, because stopAt has to be set before the import starts.
    TestFilterSession session(path);
    qro_write_filter::RTFImportFilter filter;
    EXPECT_EQ(session.Import(filter), IFilterListener::SUCCESS);
    EXPECT_EQ(session.steps, (std::vector<int>{1, 1, 2, 4, 4, 4}));

    TestFilterSession stopped(path);
    stopped.stopAt = 4;
    qro_write_filter::RTFImportFilter other;
    EXPECT_EQ(stopped.Import(other), IFilterListener::STOPPED);
    // Forty paragraphs of one letter and its end make 80 units, so fewer than 60 show that reading
    // stopped on the way.
    EXPECT_LT(stopped.GetBodyText().size(), 60u);

    // Also in tables, which have no text.
    TestFilterSession inTable(folder_.Write(
        "fonts.rtf", "{\\rtf1{\\colortbl;}{\\fonttbl{\\f0 RTF font behind a stop;}}}"));
    inTable.stopAt = 2;
    qro_write_filter::RTFImportFilter last;
    EXPECT_EQ(inTable.Import(last), IFilterListener::STOPPED);
    // The font manager is shared by all sessions, so the name must be one that no other test
    // loads. Finding it would mean that the font table was still read after the stop.
    EXPECT_EQ(qro_common::FontManager::instance->GetFontIndex("RTF font behind a stop"), -1);
}

}  // namespace
