/*
 * Checks how the import of .doc files finds tables, by writing small documents, reading them back
 * and looking at the nodes and formats that come out. Add and AddRow collect marked text in file_;
 * Open writes it to disk, imports it, leaves an empty file_ for the next document and returns the
 * root node. A test therefore adds its rows first and calls Open once per document. Structure is
 * compared as text made by Outline, while grid, spans, borders and margins are looked up in the
 * format manager by the indexes stored in the nodes.
 */
#include "write/filter/doc/read/DocTableReader.h"

#include <gtest/gtest.h>

#include "base/io/ByteWriter.h"
#include "platform/StartUp.h"
#include "support/DocumentState.h"
#include "support/TemporaryFolder.h"
#include "support/TestDocFile.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/doc/PrlWriter.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/CSSA.h"
#include "write/filter/doc/records/CellRangeOperand.h"
#include "write/filter/doc/records/TDefTableOperand.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_filter {
namespace {

using qro_text::BORDER_TYPE;
using qro_text::CompositeNode;
using qro_write::CellFormat;
using test_support::TestDocFile;
using test_support::TestFilterSession;

// Paragraphs end with a full stop, cells stand between bars, tables between brackets.
std::string Outline(const qro_text::Node& node) {
    // A node that is no composite adds nothing to the outline. Text comes in at the paragraphs,
    // which return before their children are walked.
    const auto* parent = dynamic_cast<const CompositeNode*>(&node);
    if (!parent)
        return "";
    std::string text;
    if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
        std::u16string units;
        uint64_t remaining = UINT64_MAX;
        parent->FillContents(units, 0, remaining);
        // The contents end with the paragraph's own mark, which is cut off here. The full stop
        // that stands for it is added by the parent, so a paragraph passed in directly comes out
        // without one.
        units.pop_back();
        return {units.begin(), units.end()};
    }
    for (int index = 0; index < parent->GetChildCount(); ++index) {
        text += Outline(*parent->GetChildNode(index));
        if (parent->GetChildNode(index)->GetNodeType() == qro_text::NODE_PARAGRAPH)
            text += '.';
    }
    switch (node.GetNodeType()) {
        case qro_text::NODE_TABLE:
            return '[' + text + ']';
        // The row writes the opening bar and each cell its closing one, so a row with the cells a
        // and b gives "|a.|b.|", and two bars meet where one row follows another.
        case qro_text::NODE_ROW:
            return '|' + text;
        case qro_text::NODE_CELL:
            return text + '|';
        default:
            return text;
    }
}

class DocTableReaderTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Ends a paragraph whose mark has been added, with the properties of the list.
    void EndParagraph(const PrlWriter& list) {
        qro_base::ByteWriter properties;
        // The properties begin with two bytes for the index of the paragraph's style, here style
        // 0.
        properties.WriteUInt16(0);
        properties.WriteBytes(list.GetBytes());
        file_.EndParagraph(properties.TakeBytes());
    }
    // Adds text with marks: "." ends a paragraph and "," one in a table, "|" a cell and "/" a row,
    // ";" and "!" those of a table in a table. "~" stands before a mark that was deleted, "@"
    // before the end of a floating row.
    void Add(std::string_view text) {
        bool deleted = false;
        bool floating = false;
        for (const char c : text) {
            // Both signs hold until the next mark, which resets them. In "~|b~|" the two cell
            // marks are deleted and the letter b is not.
            if (c == '~' || c == '@') {
                (c == '~' ? deleted : floating) = true;
                continue;
            }
            if (isalpha(c)) {
                file_.AddBytes({&c, 1});
                continue;
            }
            const bool hasCellMark = c == '|' || c == '/';
            // Cells and rows of the outer table end with character 7, those of the inner one with
            // an ordinary paragraph end that its properties tell apart. The three bytes are the
            // property code 0x0800, low byte first, and its value 1; they apply to the mark alone.
            file_.AddBytes(hasCellMark ? "\a" : "\r",
                           deleted ? TestDocFile::Bytes{0x00, 0x08, 1} : TestDocFile::Bytes());
            PrlWriter list;
            if (c != '.')
                list.Add(sprmPFInTable, 1);
            if (c == ';' || c == '!') {
                list.Add(sprmPItap, 2);
                list.Add(sprmPFInnerTableCell, 1);
            }
            if (c == '/')
                list.Add(sprmPFTtp, 1);
            if (c == '!')
                list.Add(sprmPFInnerTtp, 1);
            if (floating)
                list.Add(sprmTDxaAbs, 720);
            EndParagraph(list);
            deleted = floating = false;
        }
    }
    // Adds a row together with the definition of its cells. There is one more edge than there are
    // cells, so {-108, 1332, 2772} makes two cells. The list of edges must not be empty, as its
    // size less one would wrap around.
    void AddRow(std::string_view text, std::vector<int16_t> edges, const PrlWriter& more = {}) {
        Add(text);
        file_.AddBytes("\a");
        PrlWriter list;
        list.Add(sprmPFInTable, 1);
        list.Add(sprmPFTtp, 1);
        // The cells are counted before the edges are moved into the record.
        std::vector<TC80> cells(edges.size() - 1);
        list.AddRecord(sprmTDefTable, TDefTableOperand{std::move(edges), std::move(cells)});
        // These properties follow the definition because they are applied in order and name cells
        // by their place in it.
        list.Append(more);
        EndParagraph(list);
    }

    // The returned node belongs to the document in session_, so it is good until the next Open
    // replaces that session.
    const CompositeNode& Open() {
        session_ = std::make_unique<TestFilterSession>(folder_.Write("a.doc", file_.Make()));
        DocImportFilter filter;
        EXPECT_EQ(session_->Import(filter), 0);
        const qro_write::Story& body = *session_->document.GetMainStory();
        EXPECT_EQ(test_support::FindBrokenNode(body), "");
        file_ = TestDocFile();
        return *body.GetRootNode();
    }

    // Members are destroyed in reverse order, so the session ends before the folder that holds its
    // file.
    test_support::TemporaryFolder folder_;
    TestDocFile file_;
    std::unique_ptr<TestFilterSession> session_;
};

TEST_F(DocTableReaderTest, FindsTablesByTheirMarks) {
    // Where the text ends with a table, an empty paragraph follows it, which is the last full stop
    // in "[|a.b.|].". A row end without a cell before it still makes a row with one empty cell.
    const struct {
        const char* text;
        const char* outline;
    } cases[] = {
        {"a.b|c|/d|e|/f.", "a.[|b.|c.||d.|e.|]f."},
        {"a,b|/", "[|a.b.|]."},
        {"a,b;c;!d;!e|f|/", "[|a.[|b.|c.||d.|]e.|f.|]."},
        // Rows that float elsewhere.
        {"a|/b|@/c|@/d|/e.", "[|a.|][|b.||c.|][|d.|]e."},
        // Cells without the end of their row.
        {"a|b|c.", "a.b.c."},
        {"a|/b|c.", "[|a.|]b.c."},
        {"a;b|/c.", "[|a.b.|]c."},
        {"a|/b;", "[|a.|]b."},
        {"a,/b.", "[|a.|]b."},
        {"/b.", "[|.|]b."},
        // Deleted rows go, deleted cells stay.
        {"a|b|/~|~|~/c|d|/", "[|a.|b.||c.|d.|]."},
        {"~|~|~/e.", "e."},
        {"~|b~|/~|~|/", "[|.|b.||.|.|]."},
        {"a;~;!~;~!b|/", "[|[|a.|.|]b.|]."},
    };
    for (const auto& [text, outline] : cases) {
        Add(text);
        EXPECT_EQ(Outline(Open()), outline) << text;
    }
}

TEST_F(DocTableReaderTest, MakesOneGridOfAllRows) {
    AddRow("a|b|", {-108, 1332, 2772});
    AddRow("c|", {-108, 2772});
    AddRow("d|", {1332, 2772});
    // The first cell has no width but still needs a column, which gets the width 1. The grid then
    // has edges at -108, -107, 1332 and 2772, hence the widths 1, 1439 and 1440.
    AddRow("e|f|", {-108, -108, 1332});
    const auto& table = static_cast<const qro_write::TableNode&>(
        *static_cast<const CompositeNode&>(*Open().GetChildNode(0)).GetChildNode(0));
    EXPECT_EQ(table.GetTableGrid()->GetWidths(), (std::vector<float>{1, 1439, 1440}));

    const auto& formats = session_->document.GetFormatManager();
    // Cell a covers the narrow column and the next one, so it spans 2, and c spans all 3. The row
    // with d begins at 1332 and leaves 2 columns free before it.
    const struct {
        int before;
        std::vector<int> spans;
        int after;
    } rows[] = {{0, {2, 1}, 0}, {0, {3}, 0}, {2, {1}, 0}, {0, {1, 1}, 1}};
    for (int index = 0; index < table.GetChildCount(); ++index) {
        const auto& row = static_cast<const CompositeNode&>(*table.GetChildNode(index));
        const auto& format = *formats.GetRowFormats().Get(row.GetFormatIndex());
        EXPECT_EQ(format.GetGridBefore(), rows[index].before) << index;
        for (size_t cell = 0; cell < rows[index].spans.size(); ++cell) {
            const int cellFormat = row.GetChildNode(static_cast<int>(cell))->GetFormatIndex();
            EXPECT_EQ(formats.GetCellFormats().Get(cellFormat)->GetGridSpan(),
                      rows[index].spans[cell])
                << index;
        }
    }
    // The text of the first cell stands at the edge of the text around.
    EXPECT_EQ(formats.GetTableFormats().Get(table.GetFormatIndex())->GetIndent(), 0);
}

TEST_F(DocTableReaderTest, JoinsCellsThatAreMergedAcross) {
    PrlWriter merge;
    merge.Add(sprmTMerge, 0x0200);  // from cell 0 to before cell 2
    AddRow("a|b|", {0, 500, 2880}, merge);
    AddRow("c|d|", {0, 1440, 2880});
    const CompositeNode& root = Open();
    EXPECT_EQ(Outline(root), "[|a.b.||c.|d.|].");
    const auto& table = static_cast<const qro_write::TableNode&>(
        *static_cast<const CompositeNode&>(*root.GetChildNode(0)).GetChildNode(0));
    // The edge at 500 lies inside the merged cell and makes no column. What remains is the edge at
    // 1440 from the second row.
    EXPECT_EQ(table.GetTableGrid()->GetWidths(), (std::vector<float>{1440, 1440}));
}

TEST_F(DocTableReaderTest, LetsCellsAndRowsDifferFromTheirTable) {
    const auto makeLines = [](uint8_t type) {
        PrlWriter list;
        const Brc line = {{0, 0, 0, 0xFF}, 8, type, 0};
        list.AddRecord(sprmTTableBorders, line, line, line, line, line, line);
        return list;
    };
    constexpr uint8_t SINGLE = 1;
    constexpr uint8_t DOUBLE = 3;
    PrlWriter first = makeLines(SINGLE);
    first.Add(sprmTDxaGapHalf, 70);
    // Cell ranges end before their second number: {1, 2} is the second cell alone and {0, 1} the
    // first.
    first.AddRecord(sprmTVertAlign, CellRangeVertAlign{{1, 2}, CellFormat::ALIGN_BOTTOM});
    first.AddRecord(sprmTCellPadding, CSSA{{0, 1}, CSSA::LEFT, CSSA::FTS_DXA, 300});
    PrlWriter last = makeLines(DOUBLE);
    last.AddRecord(sprmTCellPaddingDefault, CSSA{{0, 1}, CSSA::LEFT, CSSA::FTS_DXA, 50});
    AddRow("a|b|", {0, 1000, 2000}, first);
    // The same lines and gap as in the first row, without its properties for single cells. This
    // row thus agrees with the table.
    PrlWriter second = makeLines(SINGLE);
    second.Add(sprmTDxaGapHalf, 70);
    AddRow("a|b|", {0, 1000, 2000}, second);
    AddRow("a|b|", {0, 1000, 2000}, last);
    const auto& table = static_cast<const qro_write::TableNode&>(
        *static_cast<const CompositeNode&>(*Open().GetChildNode(0)).GetChildNode(0));

    const auto& formats = session_->document.GetFormatManager();
    const auto getRow = [&](int index) -> const qro_write::RowNode& {
        return static_cast<const qro_write::RowNode&>(*table.GetChildNode(index));
    };
    const auto getCell = [&](int row, int cell) -> const CellFormat& {
        return *formats.GetCellFormats().Get(getRow(row).GetChildNode(cell)->GetFormatIndex());
    };
    const auto getTopLine = [&](const qro_write::TableFormat& format) {
        const auto& border = *formats.GetBorders().Get(format.GetBorderIndex());
        return formats.GetBorderLines().Get(border.GetBorderIndex(BORDER_TYPE::TOP))->GetStyle();
    };
    const auto& format = *formats.GetTableFormats().Get(table.GetFormatIndex());
    EXPECT_EQ(getTopLine(format), qro_text::BORDER_STYLE::SINGLE);
    EXPECT_EQ(format.GetMargins().GetLeft(), 70);
    EXPECT_EQ(getCell(0, 0).GetAlign(), CellFormat::ALIGN_TOP);
    EXPECT_EQ(getCell(0, 1).GetAlign(), CellFormat::ALIGN_BOTTOM);
    EXPECT_EQ(getCell(0, 0).GetMargins().GetLeft(), 300);
    EXPECT_FALSE(getCell(0, 1).HasMargins());
    // The table takes its format from what the first row says of the whole table. The second row
    // says the same and needs no exception, while the last has double lines and a left margin of
    // 50 instead of 70.
    EXPECT_EQ(getRow(1).GetExceptionIndex(), -1);
    ASSERT_GE(getRow(2).GetExceptionIndex(), 0);
    const auto& exception = *formats.GetTableFormats().Get(getRow(2).GetExceptionIndex());
    EXPECT_EQ(getTopLine(exception), qro_text::BORDER_STYLE::DOUBLE);
    EXPECT_EQ(exception.GetMargins().GetLeft(), 50);
}

}  // namespace
}  // namespace qro_write_filter
