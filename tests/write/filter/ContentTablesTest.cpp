/*
 * Reads tables from strings of WordprocessingML, mostly as a header, and checks the nodes,
 * formats, column widths and text that result. Small builders nest into each other to make the
 * XML, and GetSpans turns a row back into the grid columns it covers. Much of the code is about
 * settling one grid for rows whose cell widths, spans and grid contradict each other. The rest
 * covers merged cells, deleted rows and broken markup. Nodes refer to their formats by index, and
 * -1 means that there is none.
 */
#include <gtest/gtest.h>

#include <optional>

#include "support/StoryPart.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/docx/read/story/ContentFileHandler.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace {

using qro_text::CompositeNode;
using qro_write::CellFormat;
using qro_write::RowFormat;
using qro_write::Story;
using qro_write::TableLook;
using qro_write::TableNode;
using qro_write::TableWidth;
using test_support::StoryPart;

std::string Paragraph(const std::string& text) {
    return "<w:p><w:r><w:t>" + text + "</w:t></w:r></w:p>";
}

std::string Cell(const std::string& properties, const std::string& text = "x") {
    // A cell without properties gets no w:tcPr at all, not an empty one, so tests can ask for a
    // cell without a format.
    const std::string element = properties.empty() ? "" : "<w:tcPr>" + properties + "</w:tcPr>";
    return "<w:tc>" + element + Paragraph(text) + "</w:tc>";
}

std::string Twips(const std::string& width) {
    return "<w:tcW w:w=\"" + width + "\" w:type=\"dxa\"/>";
}

std::string Row(const std::string& cells) {
    return "<w:tr>" + cells + "</w:tr>";
}

std::string Table(const std::string& content) {
    return "<w:tbl>" + content + "</w:tbl>";
}

std::string Grid(const std::vector<std::string>& widths) {
    std::string columns;
    for (const std::string& width : widths)
        columns += "<w:gridCol w:w=\"" + width + "\"/>";
    return "<w:tblGrid>" + columns + "</w:tblGrid>";
}

const CompositeNode& GetChild(const CompositeNode& parent, int index) {
    // The cast is unchecked, so the index has to be that of a child that can have children itself.
    return static_cast<const CompositeNode&>(*parent.GetChildNode(index));
}

const TableNode& GetTable(const Story& story, int index = 0) {
    return static_cast<const TableNode&>(GetChild(*story.GetRootNode(), index));
}

std::vector<int> GetChildTypes(const CompositeNode& node) {
    std::vector<int> types;
    for (int index = 0; index < node.GetChildCount(); ++index)
        types.push_back(node.GetChildNode(index)->GetNodeType());
    return types;
}

// The columns before the cells of a row, those of each cell, and those behind them.
std::vector<int> GetSpans(const StoryPart& part, const CompositeNode& row) {
    const qro_write::FormatManager& formats = part.document.GetFormatManager();
    // A row without a format keeps these defaults, which leave no columns before or behind its
    // cells.
    RowFormat rowFormat;
    if (row.GetFormatIndex() >= 0)
        rowFormat = *formats.GetRowFormats().Get(row.GetFormatIndex());
    std::vector<int> spans(1, rowFormat.GetGridBefore());
    // The last child of a row is its row break and no cell, so the loop stops one short of it.
    for (int index = 0; index + 1 < row.GetChildCount(); ++index) {
        const int format = row.GetChildNode(index)->GetFormatIndex();
        // A cell without a format covers one column.
        spans.push_back(format < 0 ? 1 : formats.GetCellFormats().Get(format)->GetGridSpan());
    }
    spans.push_back(rowFormat.GetGridAfter());
    return spans;
}

TEST(ContentTablesTest, NestsTablesInCells) {
    StoryPart part;
    const std::string inner = Table(Row(Cell("", "1") + Cell("", "2")));
    const Story* story =
        part.ReadHeader(Paragraph("before") +
                        Table(Row("<w:tc>" + inner + Paragraph("a") + "</w:tc>" + Cell("", "b")) +
                              Row(Cell("", "c") + Cell("", "d"))) +
                        Paragraph("after"));
    ASSERT_TRUE(story);
    // Each paragraph ends in a line end, and each row break adds another one. The inner table
    // gives "1\n2\n\n" before the "a" of the cell around it.
    EXPECT_EQ(StoryPart::GetText(*story), u"before\n1\n2\n\na\nb\n\nc\nd\n\nafter\n");
    const TableNode& table = GetTable(*story, 1);
    EXPECT_EQ(GetChildTypes(table), (std::vector<int>{qro_text::NODE_ROW, qro_text::NODE_ROW}));
    const CompositeNode& row = GetChild(table, 0);
    EXPECT_EQ(GetChildTypes(row), (std::vector<int>{qro_text::NODE_CELL, qro_text::NODE_CELL,
                                                    qro_text::NODE_ROW_BREAK}));
    EXPECT_EQ(GetChildTypes(GetChild(row, 0)),
              (std::vector<int>{qro_text::NODE_TABLE, qro_text::NODE_PARAGRAPH}));
}

TEST(ContentTablesTest, GivesEveryPartItsFormat) {
    StoryPart part;
    // The first row carries exceptions to the table format, a row format and a cell format. The
    // second has nothing of its own, which shows whether anything leaks from one row to the next.
    const Story* story = part.ReadHeader(
        Table("<w:tblPr><w:tblpPr w:tblpY=\"200\" w:leftFromText=\"1in\" w:horzAnchor=\"page\"/>"
              "<w:tblLook w:noVBand=\"0\" w:lastRow=\"1\" w:val=\"04A0\"/></w:tblPr>" +
              Grid({"1000"}) +
              Row("<w:tblPrEx><w:tblInd w:w=\"7\" w:type=\"dxa\"/></w:tblPrEx>"
                  "<w:trPr><w:cnfStyle w:val=\"100000000001\"/><w:hidden/></w:trPr>" +
                  Cell("<w:cnfStyle w:firstRow=\"1\" w:lastColumn=\"1\" w:oddHBand=\"0\"/>"
                       "<w:hideMark/>")) +
              Row(Cell(""))));
    ASSERT_TRUE(story);
    const qro_write::FormatManager& formats = part.document.GetFormatManager();
    const TableNode& table = GetTable(*story);

    const qro_write::TablePosition& position = *table.GetTablePosition();
    EXPECT_EQ(position.GetY(), 200);
    // Lengths may have a unit: 1in is 1440 twips.
    EXPECT_EQ(position.GetLeftFromText(), 1440);
    EXPECT_EQ(position.GetHorizontalAnchor(), qro_write::AnchorValue::PAGE);
    EXPECT_EQ(position.GetVerticalAnchor(), qro_write::AnchorValue::MARGIN);
    EXPECT_EQ(position.GetXAlignment(), qro_write::AnchorValue::X_NONE);

    // The number 04A0 stands for first row, first column and no vertical bands. The attributes
    // then clear the last of these and add the last row, which leaves the three flags below.
    const TableLook look = formats.GetTableFormats().Get(table.GetFormatIndex())->GetLook();
    EXPECT_EQ(look.GetFlags(),
              1 << TableLook::FIRST_ROW | 1 << TableLook::LAST_ROW | 1 << TableLook::FIRST_COLUMN)
        << "a flag of its own wins over the number";

    const auto& row = static_cast<const qro_write::RowNode&>(GetChild(table, 0));
    // The w:tblPrEx of a row is stored as a table format, to which the row keeps an index of its
    // own.
    EXPECT_EQ(formats.GetTableFormats().Get(row.GetExceptionIndex())->GetIndent(), 7);
    const RowFormat& rowFormat = *formats.GetRowFormats().Get(row.GetFormatIndex());
    // The leftmost of the twelve digits becomes bit 0 and the rightmost bit 11.
    EXPECT_EQ(rowFormat.GetCnfStyle().GetConditions(), 1 << 0 | 1 << 11);
    EXPECT_EQ(rowFormat.GetHidden(), 1);
    const CellFormat& cell = *formats.GetCellFormats().Get(row.GetChildNode(0)->GetFormatIndex());
    // The same conditions can be given as attributes: firstRow is bit 0 and lastColumn bit 3,
    // while a value of 0 sets nothing.
    EXPECT_EQ(cell.GetCnfStyle().GetConditions(), 1 << 0 | 1 << 3);
    EXPECT_TRUE(cell.GetHideCellMarker());

    const auto& plain = static_cast<const qro_write::RowNode&>(GetChild(table, 1));
    EXPECT_EQ(plain.GetFormatIndex(), -1);
    EXPECT_EQ(plain.GetExceptionIndex(), -1);
    EXPECT_EQ(plain.GetChildNode(0)->GetFormatIndex(), -1);
}

TEST(ContentTablesTest, MakesColumnsThatFitTheRows) {
    const std::string gridBefore =
        "<w:trPr><w:gridBefore w:val=\"1\"/><w:wBefore w:w=\"WIDTH\" w:type=\"dxa\"/></w:trPr>";
    // Works on a copy of the template, so that each call finds WIDTH again.
    const auto before = [&](const std::string& width) {
        return std::string(gridBefore).replace(gridBefore.find("WIDTH"), 5, width);
    };
    const std::string third = "1337.142857";
    // Percentages are written in fiftieths of a percent, so 2500 is one half. The text of this
    // header is 8504 twips wide, which makes such a cell 4252.
    const std::string half = "<w:tcW w:w=\"2500\" w:type=\"pct\"/>";
    // Without a usable grid, the edges of the cells in all rows become the columns. In the row
    // that ends early, edges at 1000 and 2000 meet one at 1500, which gives 1000, 500 and 500; the
    // second row then covers two columns and leaves one behind it. Edges that differ by a
    // fraction, like 2674 and 2674.29, count as one. Cells without widths share the rest by their
    // spans: 8504 less 2504 is 6000, or 2000 for each of three columns. The last cell gets 4000
    // and ends up with a span of 1, as no other row divides it.
    const struct {
        const char* name;
        std::string content;
        std::vector<float> columns;
        std::vector<std::vector<int>> spans;
    } cases[] = {
        {"a grid that fits stays",
         Grid({"2000", "3000"}) + Row(Cell(Twips("500")) + Cell(Twips("600"))),
         {2000, 3000},
         {{0, 1, 1, 0}}},
        {"no grid",
         Row(Cell(Twips("2000")) + Cell(Twips("3000"))) + Row(Cell(Twips("5000"))),
         {2000, 3000},
         {{0, 1, 1, 0}, {0, 2, 0}}},
        {"a row that ends early",
         Row(Cell(Twips("1000")) + Cell(Twips("1000"))) + Row(Cell(Twips("1500"))),
         {1000, 500, 500},
         {{0, 1, 2, 0}, {0, 2, 1}}},
        {"a row that begins late, it doesn't say where",
         Row(Cell(Twips("1000")) + Cell(Twips("1000"))) +
             Row("<w:trPr><w:gridBefore w:val=\"1\"/></w:trPr>" + Cell(Twips("2000"))),
         {1000, 1000},
         {{0, 1, 1, 0}, {1, 1, 0}}},
        {"a row that begins late",
         Row(Cell(Twips("1000")) + Cell(Twips("3000"))) + Row(before("2000") + Cell(Twips("2000"))),
         {1000, 1000, 2000},
         {{0, 1, 2, 0}, {2, 1, 0}}},
        {"rounded widths",
         Row(Cell(Twips(third)) + Cell(Twips(third)) + Cell(Twips(third))) +
             Row(Cell(Twips("2674")) + Cell(Twips("1337.4"))),
         {1337.142857f, 1337.142857f, 1337.142857f},
         {{0, 1, 1, 1, 0}, {0, 2, 1, 0}}},
        {"a cell without any width among others",
         Row(Cell(Twips("1000")) + Cell(Twips("1000")) + Cell(Twips("1000"))) +
             Row(Cell(Twips("1000")) + Cell(Twips("0")) + Cell(Twips("2000"))),
         {1000, 1000, 1000},
         {{0, 1, 1, 1, 0}, {0, 1, 1, 1, 0}}},
        {"a cell without a format",
         Row(Cell(Twips("1000")) + Cell(Twips("500"))) + Row(Cell("")),
         {1000, 500},
         {{0, 1, 1, 0}, {0, 1, 0}}},
        {"percentages without a grid", Row(Cell(half) + Cell(half)), {4252, 4252}, {{0, 1, 1, 0}}},
        {"cells without widths share what is left",
         Row(Cell(Twips("2504")) + Cell("") + Cell("<w:gridSpan w:val=\"2\"/>")),
         {2504, 2000, 4000},
         {{0, 1, 1, 1, 0}}},
        {"a grid without widths",
         Grid({"0", "0"}) + Row(Cell("") + Cell("")),
         {4252, 4252},
         {{0, 1, 1, 0}}},
        {"a row that is wider than the grid",
         Grid({"4252"}) + Row(Cell(half) + Cell(half)),
         {4252, 4252},
         {{0, 1, 1, 0}}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        StoryPart part;
        const Story* story = part.ReadHeader(Table(test.content));
        ASSERT_TRUE(story);
        const TableNode& table = GetTable(*story);
        ASSERT_TRUE(table.GetTableGrid());
        const std::vector<float>& columns = table.GetTableGrid()->GetWidths();
        // Has to stop the test on a mismatch, since the loop below indexes both lists by the same
        // number.
        ASSERT_EQ(columns.size(), test.columns.size());
        for (size_t index = 0; index < columns.size(); ++index)
            EXPECT_NEAR(columns[index], test.columns[index], 0.5) << "column " << index;
        for (size_t index = 0; index < test.spans.size(); ++index)
            EXPECT_EQ(GetSpans(part, GetChild(table, index)), test.spans[index]) << "row " << index;
    }
}

// Grids with columns of one width are often placeholders.
TEST(ContentTablesTest, FollowsWidthsThatTheGridKnowsNothingOf) {
    // In fiftieths of a percent, so these are 100, 25 and 75 percent.
    const std::string whole = "<w:tblPr><w:tblW w:w=\"5000\" w:type=\"pct\"/></w:tblPr>";
    const std::string quarter = "<w:tcW w:w=\"1250\" w:type=\"pct\"/>";
    const std::string rest = "<w:tcW w:w=\"3750\" w:type=\"pct\"/>";
    // The inner table has room for 4000 twips. Equal columns give way to the widths of the cells,
    // which shrink if they need more than the room: 2000 and 6000 become 1000 and 3000. Without
    // cell widths, columns of 100 are stretched to the room, but columns of 500 stay unless the
    // table has a width of its own. Equal columns of 1960 nearly fill the room and stay although
    // the cells ask for more, and so do unequal columns.
    const struct {
        std::string content;
        std::vector<float> columns;
    } cases[] = {
        {Grid({"100", "100"}) + Row(Cell(quarter) + Cell(rest)), {1000, 3000}},
        {Grid({"2000", "2000"}) + Row(Cell(Twips("1000")) + Cell(Twips("2000"))), {1000, 2000}},
        {Grid({"2000", "2000"}) + Row(Cell(Twips("2000")) + Cell(Twips("6000"))), {1000, 3000}},
        {whole + Grid({"1000", "1000"}) + Row(Cell("") + Cell("")), {2000, 2000}},
        {Grid({"100", "100"}) + Row(Cell("") + Cell("")), {2000, 2000}},
        // Laid out by a program that knew its text.
        {Grid({"1960", "1960"}) + Row(Cell(Twips("3000")) + Cell(Twips("3000"))), {1960, 1960}},
        {Grid({"500", "500"}) + Row(Cell("") + Cell("")), {500, 500}},
        {Grid({"1500", "2400"}) + Row(Cell(Twips("500")) + Cell(Twips("3500"))), {1500, 2400}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.content);
        StoryPart part;
        // The table is nested because the outer cell then sets its room: of the 4216 twips, 4000
        // are left for the inner table. The empty paragraph behind it ends the cell, as the format
        // demands.
        const Story* story =
            part.ReadHeader(Table(Row("<w:tc><w:tcPr>" + Twips("4216") + "</w:tcPr>" +
                                      Table(test.content) + Paragraph("") + "</w:tc>")));
        ASSERT_TRUE(story);
        const CompositeNode& cell = GetChild(GetChild(GetTable(*story), 0), 0);
        const auto& table = static_cast<const TableNode&>(*cell.GetChildNode(0));
        EXPECT_EQ(table.GetTableGrid()->GetWidths(), test.columns);
    }
}

// A merged cell is as wide as its first one, and a span counts more than a width.
TEST(ContentTablesTest, KeepsSpansThatFillTheGrid) {
    // All three cases have a grid of three columns of 1440, so the second row has to keep its span
    // of 2 whatever width it claims.
    const std::string three = Row(Cell(Twips("WIDTH")) + Cell(Twips("1440")) + Cell(Twips("1440")));
    const auto firstRow = [&](const std::string& width) {
        return std::string(three).replace(three.find("WIDTH"), 5, width);
    };
    // The first cell spans two columns and the second covers the third one.
    const auto spanning = [](const std::string& width, const std::string& merge) {
        return Row(Cell(Twips(width) + "<w:gridSpan w:val=\"2\"/>" + merge) + Cell(Twips("1440")));
    };
    // In the first case the last row claims 1440 for a span of two columns, but it continues a
    // merged cell of 2880, and that width counts. In the second case 1440 would end at the first
    // column, and the span wins. In the third case the cells agree with each other, as 720 and
    // 1440 make 2160, so the first column shrinks from its 1440 in the grid to 720.
    const struct {
        std::string rows;
        std::vector<float> columns;
    } cases[] = {
        {firstRow("1440") + spanning("2880", "<w:vMerge w:val=\"restart\"/>") +
             spanning("1440", "<w:vMerge/>"),
         {1440, 1440, 1440}},
        {firstRow("1440") + spanning("1440", ""), {1440, 1440, 1440}},
        {firstRow("720") + spanning("2160", ""), {720, 1440, 1440}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.rows);
        StoryPart part;
        const Story* story = part.ReadHeader(Table(
            Row("<w:tc><w:tcPr>" + Twips("6000") + "</w:tcPr>" +
                Table(Grid({"1440", "1440", "1440"}) + test.rows) + Paragraph("") + "</w:tc>")));
        ASSERT_TRUE(story);
        const CompositeNode& cell = GetChild(GetChild(GetTable(*story), 0), 0);
        const auto& table = static_cast<const TableNode&>(*cell.GetChildNode(0));
        EXPECT_EQ(table.GetTableGrid()->GetWidths(), test.columns);
        EXPECT_EQ(GetSpans(part, GetChild(table, 1)), (std::vector<int>{0, 2, 1, 0}));
    }
}

TEST(ContentTablesTest, FillsTheColumnOfItsText) {
    const std::string half = "<w:tcW w:w=\"2500\" w:type=\"pct\"/>";
    // The page leaves 12000 - 1000 - 1500 - 500 = 9000 twips between its margins and gutter. Two
    // equal columns with a space of 1000 are 4000 wide each, so half a table is 2000. With columns
    // of different widths the first one counts, as the table stands there: half of 3000 is 1500.
    const struct {
        const char* columns;
        std::vector<float> widths;
    } cases[] = {
        {"<w:cols/>", {4500, 4500}},
        {"<w:cols w:num=\"2\" w:space=\"1000\"/>", {2000, 2000}},
        {"<w:cols w:num=\"2\" w:equalWidth=\"0\"><w:col w:w=\"3000\" w:space=\"1000\"/>"
         "<w:col w:w=\"5000\"/></w:cols>",
         {1500, 1500}},
    };
    for (const auto& [columns, widths] : cases) {
        StoryPart part;
        // The section properties come behind the table, so the width of its text column isn't
        // known yet when the table ends.
        const Story& body =
            part.ReadBody(Table("<w:tblPr><w:tblW w:w=\"5000\" w:type=\"pct\"/></w:tblPr>" +
                                Grid({"100", "100"}) + Row(Cell(half) + Cell(half))) +
                          Paragraph("") +
                          "<w:sectPr><w:pgSz w:w=\"12000\" w:h=\"12000\"/>"
                          "<w:pgMar w:left=\"1000\" w:right=\"1500\" w:gutter=\"500\"/>" +
                          columns + "</w:sectPr>");
        // In a body there is one more level between the root and the table than in a header.
        const auto& table =
            static_cast<const TableNode&>(GetChild(GetChild(*body.GetRootNode(), 0), 0));
        EXPECT_EQ(table.GetTableGrid()->GetWidths(), widths) << columns;
    }
}

// Other tables may have cells of the same format.
TEST(ContentTablesTest, TurnsPercentagesIntoTwipsForOneTableOnly) {
    StoryPart part;
    const std::string half = "<w:tcW w:w=\"2500\" w:type=\"pct\"/>";
    // Both cells start with the same properties. The first table has no grid, so its widths are
    // worked out, while the second has a grid that stays and keeps its percentage. Changing a
    // shared format in place would show up in the second table.
    const Story* story = part.ReadHeader(
        Table("<w:tblPr><w:tblW w:w=\"2500\" w:type=\"pct\"/></w:tblPr>" + Row(Cell(half))) +
        Table(Grid({"900"}) + Row(Cell(half))));
    ASSERT_TRUE(story);
    const auto& formats = part.document.GetFormatManager().GetCellFormats();
    const auto getWidth = [&](int table) {
        const CompositeNode& row = GetChild(GetTable(*story, table), 0);
        return formats.Get(row.GetChildNode(0)->GetFormatIndex())->GetWidth();
    };
    // Half of 8504 is 4252 for the table, and half of that is 2126 for the cell.
    EXPECT_EQ(getWidth(0), TableWidth(TableWidth::TWIPS, 2126));
    EXPECT_EQ(getWidth(1), TableWidth(TableWidth::PERCENT, 2500));
}

TEST(ContentTablesTest, KeepsRowsInsideTheGridWhateverTheyClaim) {
    // The ragged rows have 800 different edges, two in each of the 400 rows, which would make more
    // columns than the limit below allows. The wide row claims 400 times 255 columns.
    std::string ragged, wide;
    for (int index = 1; index <= 400; ++index) {
        ragged += Row(Cell(Twips(std::to_string(index * 7))) + Cell(Twips("9000")));
        wide += Cell("<w:gridSpan w:val=\"255\"/>" + Twips("1"));
    }
    // The last two contents begin 250 columns late without saying how wide these are, and use a
    // width far beyond the range of a float next to a negative one.
    for (const std::string& content :
         {ragged, Row(wide), Row("<w:trPr><w:gridBefore w:val=\"250\"/></w:trPr>" + Cell("")),
          Row(Cell(Twips("1e300")) + Cell(Twips("-5")))}) {
        StoryPart part;
        const Story* story = part.ReadHeader(Table(content));
        ASSERT_TRUE(story);
        const TableNode& table = GetTable(*story);
        ASSERT_TRUE(table.GetTableGrid());
        const int columnCount = table.GetTableGrid()->GetWidthCount();
        EXPECT_LE(columnCount, 400);
        for (int row = 0; row < table.GetChildCount(); ++row) {
            // Together with the columns before and behind them, the cells of each row have to
            // cover the grid exactly, even where their spans had to be cut.
            int count = 0;
            for (const int span : GetSpans(part, GetChild(table, row)))
                count += span;
            EXPECT_EQ(count, columnCount) << "row " << row;
        }
    }
}

TEST(ContentTablesTest, ShowsCellsThatContinueNoOtherOne) {
    StoryPart part;
    // The row is used twice, so both cells start with equal properties, and only the first may
    // change.
    const std::string row = Row(Cell("<w:vMerge/>"));
    const Story* story = part.ReadHeader(Table(row + row));
    ASSERT_TRUE(story);
    const auto getMerge = [&](int index) {
        const CompositeNode& cell = GetChild(GetChild(GetTable(*story), index), 0);
        return part.document.GetFormatManager()
            .GetCellFormats()
            .Get(cell.GetFormatIndex())
            ->GetVMerge();
    };
    // No cell above could be continued, so the first one begins the merge itself. The second then
    // has a cell to continue.
    EXPECT_EQ(getMerge(0), CellFormat::MERGE_RESTART);
    EXPECT_EQ(getMerge(1), CellFormat::MERGE_CONTINUE);
}

TEST(ContentTablesTest, JoinsCellsThatAreMergedAcross) {
    // A w:hMerge without a value continues the cell to its left.
    const std::string begin = Twips("1000") + "<w:hMerge w:val=\"restart\"/>";
    const std::string next = Twips("1000") + "<w:hMerge/>";
    // The paragraph has no text but holds a bookmark, so it can't be dropped like the empty one of
    // another joined cell.
    const std::string bookmark =
        "<w:tc><w:tcPr>" + next +
        "</w:tcPr><w:p><w:bookmarkStart w:id=\"1\" w:name=\"a\"/><w:bookmarkEnd w:id=\"1\"/></w:p>"
        "</w:tc>";
    StoryPart part;
    // The rows join two cells, then three, and the last one starts with a cell that has nothing to
    // its left to continue. That cell stays on its own, and the merge begins with the next.
    const Story* story =
        part.ReadHeader(Table(Grid({"1000", "1000", "1000"}) +
                              Row(Cell(begin, "a") + Cell(next, "") + Cell(Twips("1000"), "b")) +
                              Row(Cell(begin, "c") + Cell(next, "d") + Cell(next, "")) +
                              Row(Cell(next, "e") + Cell(begin, "f") + bookmark)));
    ASSERT_TRUE(story);
    // The empty paragraphs of joined cells vanish, while "d" moves into the cell of "c". After "f"
    // come the line ends of the bookmark's paragraph, of the row break and of the paragraph that
    // follows a table at the end of a header.
    EXPECT_EQ(StoryPart::GetText(*story), u"a\nb\n\nc\nd\n\ne\nf\n\n\n\n");
    const TableNode& table = GetTable(*story);
    EXPECT_EQ(GetSpans(part, GetChild(table, 0)), (std::vector<int>{0, 2, 1, 0}));
    EXPECT_EQ(GetSpans(part, GetChild(table, 1)), (std::vector<int>{0, 3, 0}));
    EXPECT_EQ(GetSpans(part, GetChild(table, 2)), (std::vector<int>{0, 1, 2, 0}));
    const auto& formats = part.document.GetFormatManager().GetCellFormats();
    // The joined cell gets the widths of all its parts, three times 1000.
    EXPECT_EQ(formats.Get(GetChild(table, 1).GetChildNode(0)->GetFormatIndex())->GetWidth(),
              (TableWidth{TableWidth::TWIPS, 3000}));
}

TEST(ContentTablesTest, DropsRowsThatWereDeleted) {
    const std::string deletion = "<w:trPr><w:del w:id=\"1\"/></w:trPr>";
    // The text is marked as deleted, too. The mark on the row alone isn't enough to drop it, as
    // the case with text of somebody else shows.
    const std::string deletedText =
        "<w:p><w:del w:id=\"2\"><w:r><w:delText>x</w:delText></w:r></w:del></w:p>";
    const auto deleted = [&](const std::string& content) {
        return Row(deletion + "<w:tc>" + content + "</w:tc>");
    };
    const std::string empty = deleted(deletedText);
    const std::string bookmark =
        "<w:bookmarkStart w:id=\"1\" w:name=\"m\"/><w:bookmarkEnd w:id=\"1\"/>";
    // A table whose rows are all gone goes with them, also inside a deleted cell. A row stays if
    // it has text that isn't deleted or a bookmark, and even a bookmark between the rows of the
    // table keeps it. Its deleted text is gone all the same, which leaves the line ends of an
    // empty paragraph, of the row break and of the paragraph behind the table.
    const struct {
        const char* name;
        std::string content;
        const char16_t* text;
    } cases[] = {
        {"between others", Table(Row(Cell("", "a")) + empty + Row(Cell("", "b"))) + "<w:p/>",
         u"a\n\nb\n\n\n"},
        {"all of a table", Paragraph("a") + Table(empty + empty) + Paragraph("b"), u"a\nb\n"},
        {"with a table that is gone, too",
         Table(Row(Cell("", "a")) + deleted(Table(empty) + "<w:p/>")), u"a\n\n\n"},
        {"with text that somebody else has typed", Table(deleted(Paragraph("a"))), u"a\n\n\n"},
        {"with what a bookmark points to", Table(deleted("<w:p>" + bookmark + "</w:p>")) + "<w:p/>",
         u"\n\n\n"},
        {"in a table that a bookmark points to", Table(bookmark + empty) + "<w:p/>", u"\n\n\n"},
    };
    for (const auto& [name, content, text] : cases) {
        StoryPart part;
        const Story* story = part.ReadHeader(content);
        ASSERT_TRUE(story) << name;
        EXPECT_EQ(StoryPart::GetText(*story), text) << name;
    }
}

// The row above has a merged cell of its own.
TEST(ContentTablesTest, BeginsMergesBelowRowsThatAreGone) {
    const std::string begin = "<w:vMerge w:val=\"restart\"/>";
    const std::string next = "<w:vMerge/>";
    const std::string deletion = "<w:trPr><w:del w:id=\"1\"/></w:trPr>";
    StoryPart part;
    // The cells of the two deleted rows have no text, since text that isn't deleted would keep
    // their rows. Rows 0, 3 and 4 are left.
    const Story* story = part.ReadHeader(
        Table(Row(Cell(begin) + Cell(begin)) + Row(deletion + Cell(begin, "") + Cell(next, "")) +
              Row(deletion + Cell(next, "") + Cell(next, "")) + Row(Cell(next) + Cell(next)) +
              Row(Cell(next) + Cell(next))));
    ASSERT_TRUE(story);
    const TableNode& table = GetTable(*story);
    std::vector<int> merges;
    for (int index = 0; index < table.GetChildCount(); ++index) {
        for (int cell = 0; cell < 2; ++cell) {
            const int format = GetChild(table, index).GetChildNode(cell)->GetFormatIndex();
            merges.push_back(
                part.document.GetFormatManager().GetCellFormats().Get(format)->GetVMerge());
        }
    }
    constexpr int BEGIN = CellFormat::MERGE_RESTART;
    constexpr int NEXT = CellFormat::MERGE_CONTINUE;
    // In the first column, a deleted row had begun a new merge, so the row below has to begin it
    // again; continuing would join it to the cell of row 0. In the second column the merge of row
    // 0 went on through both deleted rows and still does.
    EXPECT_EQ(merges, (std::vector<int>{BEGIN, BEGIN, BEGIN, NEXT, NEXT, NEXT}));
}

TEST(ContentTablesTest, SurvivesTablesThatAreNone) {
    // Each level adds one paragraph with "y" behind the table that it contains.
    std::string deep = Paragraph("x");
    for (int level = 0; level < 150; ++level)
        deep = Table(Row("<w:tc>" + deep + Paragraph("y") + "</w:tc>"));
    // Cells and rows outside a table leave just their paragraphs, and so does a table inside a
    // paragraph. Text between the cells or rows is dropped. Empty parts are filled up: three rows
    // with a paragraph and a row break each, and the paragraph at the end, make seven line ends. A
    // cell that ends with a table gets a paragraph behind it.
    const struct {
        const char* name;
        std::string content;
        std::optional<std::u16string> text;
    } cases[] = {
        {"ends without a start",
         "</w:tc></w:tr></w:tbl></w:tblGrid></w:tcPr><w:tcPr><w:vMerge/></w:tcPr>" + Paragraph("a"),
         u"a\n"},
        {"parts outside a table", Row(Cell("", "a")) + Cell("<w:vMerge/>", "b"), u"a\nb\n"},
        {"text outside the cells",
         Table(Paragraph("x") + Row(Paragraph("y") + Cell("", "a")) + Paragraph("z")), u"a\n\n\n"},
        {"a table inside a paragraph",
         "<w:p><w:r><w:t>a</w:t></w:r>" + Table(Row(Cell("", "b"))) + "</w:p>", u"a\nb\n"},
        {"empty parts", Table("") + Table(Row("") + Row("<w:tc/>")), u"\n\n\n\n\n\n\n"},
        {"a cell that ends with a table",
         Table(Row("<w:tc>" + Table(Row(Cell("", "a"))) + "</w:tc>")), u"a\n\n\n\n\n"},
        {"more levels than a document may have", deep, std::nullopt},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        StoryPart part;
        const Story* story = part.ReadHeader(test.content);
        ASSERT_TRUE(story);
        const std::u16string text = StoryPart::GetText(*story);
        if (test.text)
            EXPECT_EQ(text, *test.text);
        else
            EXPECT_EQ(std::count(text.begin(), text.end(), u'y'), 150);
    }
}

}  // namespace
