/*
 * Drives StoryBuilder with calls in good and bad order and checks that the story it leaves is well
 * formed. Outline turns the node tree into a short string, so that a whole structure can be
 * compared at once, and FindBrokenNode has to return an empty text for it. The builder closes
 * whatever is open when it is destroyed or when EndStory is called, so a tree is read only after
 * one of the two. Most stories are headers, whose root holds paragraphs and tables directly; the
 * test of sections uses the main story.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <string>

#include "support/DocumentState.h"
#include "text/nodes/ParagraphNode.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FormData.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/TableNode.h"

namespace {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_write::CellFormat;
using qro_write::Story;
using qro_write::TableNode;
using qro_write::TableWidth;
using qro_write_filter::StoryBuilder;
using qro_write_filter::StoryPlace;

// Check boxes are "o" and "x".
std::string GetText(const qro_text::ParagraphNode& paragraph, const Node& run) {
    std::string text;
    for (int index = 0; index < static_cast<int>(run.GetSize()); ++index) {
        // The start of a run counts from the beginning of its paragraph's text. Other characters
        // are narrowed to char, so the tests keep to plain ASCII.
        const char16_t unit = paragraph.GetText()[run.GetStart() + index];
        text += unit == qro_write::CHECK_BOXES[0]   ? 'o'
                : unit == qro_write::CHECK_BOXES[1] ? 'x'
                                                    : static_cast<char>(unit);
    }
    return text;
}

// Sections in braces, tables in angle brackets, rows in round and cells in square ones. A paragraph
// ends with "." or, at the end of its section, with "#".
std::string Outline(const Node& node) {
    // Row breaks have to leave before the cast below, and they show nothing in the outline.
    if (node.GetNodeType() == qro_text::NODE_ROW_BREAK)
        return "";
    const auto& composite = static_cast<const CompositeNode&>(node);
    std::string text;
    if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
        const auto& paragraph = static_cast<const qro_text::ParagraphNode&>(node);
        for (int index = 0; index < paragraph.GetChildCount(); ++index) {
            const Node& run = *paragraph.GetChildNode(index);
            // Whatever is neither a break nor text becomes a star, such as the marks at the
            // beginning, the separator and the end of a field.
            if (run.GetNodeType() == qro_text::NODE_SECTION_BREAK)
                text += '#';
            else if (run.GetNodeType() == qro_text::NODE_PARAGRAPH_BREAK)
                text += '.';
            else if (run.GetNodeType() == qro_text::NODE_TEXT)
                text += GetText(paragraph, run);
            else
                text += '*';
        }
        return text;
    }
    for (int index = 0; index < composite.GetChildCount(); ++index)
        text += Outline(*composite.GetChildNode(index));
    switch (node.GetNodeType()) {
        case qro_text::NODE_SECTION:
            return "{" + text + "}";
        case qro_text::NODE_TABLE:
            return "<" + text + ">";
        case qro_text::NODE_ROW:
            return "(" + text + ")";
        case qro_text::NODE_CELL:
            return "[" + text + "]";
        // Any other node, such as the root of a story, adds no brackets, so a header's outline
        // starts directly with its paragraphs and tables.
        default:
            return text;
    }
}

void AddParagraph(StoryBuilder& builder, std::u16string_view text) {
    builder.AppendText(text);
    builder.EndParagraph();
}

// Begins no row of its own: the builder opens one if none is open, and the cell joins the current
// row otherwise.
void AddCell(StoryBuilder& builder, std::u16string_view text) {
    builder.BeginCell();
    AddParagraph(builder, text);
    builder.EndCell();
}

const TableNode& GetFirstTable(const Story& story) {
    // Holds only for stories without sections that start with a table, since the cast isn't
    // checked.
    return static_cast<const TableNode&>(*story.GetRootNode()->GetChildNode(0));
}

TEST(StoryBuilderTest, MakesSoundStoriesOfWhateverFilesLeaveOpen) {
    struct Case {
        const char* name;
        std::function<void(StoryBuilder&)> build;
        const char* outline;
    };
    // A story, a cell and the place after a table each need a paragraph, so empty input still
    // gives "." and a table without rows gives "<([.])>.". Both \r and \n in text become a space,
    // which is why a\r\nb has two of them.
    const Case cases[] = {
        {"nothing", [](StoryBuilder&) {}, "."},
        {"a paragraph without its end", [](StoryBuilder& b) { b.AppendText(u"a"); }, "a."},
        {"line ends in the text", [](StoryBuilder& b) { AddParagraph(b, u"a\r\nb\n"); }, "a  b ."},
        {"a table without rows",
         [](StoryBuilder& b) {
             b.BeginTable();
             b.EndTable();
         },
         "<([.])>."},
        {"a row without cells",
         [](StoryBuilder& b) {
             b.BeginTable();
             b.BeginRow();
             b.EndRow();
             b.EndTable();
         },
         "<([.])>."},
        {"a row with fewer cells than formats",
         [](StoryBuilder& b) {
             b.BeginTable();
             AddCell(b, u"a");
             // One cell but three formats: two empty cells are added. The next call finds no open
             // row and makes one with a single empty cell.
             b.EndRow(-1, {-1, -1, -1});
             b.EndRow(-1, {-1});
             b.EndTable();
         },
         "<([a.][.][.])([.])>."},
        {"a cell that ends with a table",
         [](StoryBuilder& b) {
             b.BeginTable();
             b.BeginCell();
             b.BeginTable();
             AddCell(b, u"a");
             b.EndTable();
             // Ends the outer table while its cell and row are still open, and closes them too.
             // The cell gets an empty paragraph, as it may not end with the inner table.
             b.EndTable();
         },
         "<([<([a.])>.])>."},
        {"text and tables outside cells",
         [](StoryBuilder& b) {
             b.BeginTable();
             AddParagraph(b, u"a");
             // The text has opened a row and a cell for itself. After this the next table needs a
             // place as well, so it goes into a new cell of a new row. Nothing closes the two
             // tables but the end of the builder.
             b.EndRow();
             b.BeginTable();
             AddCell(b, u"b");
         },
         "<([a.])([<([b.])>.])>."},
        {"parts that begin before the last one has ended",
         [](StoryBuilder& b) {
             b.BeginTable();
             b.BeginRow();
             b.BeginCell();
             AddParagraph(b, u"a");
             // Ends the cell of a first. In the same way BeginRow below ends both the cell of b
             // and its row.
             b.BeginCell();
             AddParagraph(b, u"b");
             b.BeginRow();
             AddCell(b, u"c");
         },
         "<([a.][b.])([c.])>."},
        {"ends without a beginning",
         [](StoryBuilder& b) {
             // None of these calls has anything open to end, so they must leave no trace, not even
             // a row for the format that is passed.
             b.EndCell();
             b.EndRow(-1, {-1});
             b.EndTable();
             b.DissolveTable();
             b.EndSection(nullptr);
             b.SeparateField();
             b.EndField();
             b.EndParagraphWithoutMark();
             AddParagraph(b, u"a");
         },
         "a."},
        {"a paragraph that tells at its end that it stands in a table",
         [](StoryBuilder& b) {
             // This paragraph is still open when the table begins, so it moves into the first
             // cell.
             b.AppendText(u"a");
             b.BeginTable();
             b.BeginCell();
             b.EndParagraph();
             b.EndCell();
             b.EndRow();
             // The row has ended and no new one has begun, so this text is not put into a cell: it
             // follows the table once that is closed.
             b.AppendText(u"b");
             b.EndTable();
             b.EndParagraph();
         },
         "<([a.])>b."},
        {"a row that tells at its end that it belongs to a new table",
         [](StoryBuilder& b) {
             b.BeginTable();
             AddCell(b, u"a");
             // Does nothing here, as the open row is the first of its table. The second call finds
             // the row of a in front of its own, so the row of b and c goes to a new table.
             b.SplitTable();
             b.EndRow();
             AddCell(b, u"b");
             b.BeginCell();
             b.AppendText(u"c");
             b.SplitTable();
             b.EndParagraph();
         },
         "<([a.])><([b.][c.])>."},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        qro_write::Document document;
        Story& story = StoryBuilder::AddStory(document, qro_text::NODE_HEADER);
        {
            // The scope ends the builder, which completes the story, before the outline is read.
            StoryBuilder builder(document, story);
            test.build(builder);
        }
        EXPECT_EQ(Outline(*story.GetRootNode()), test.outline);
        EXPECT_EQ(test_support::FindBrokenNode(story), "");
    }
}

TEST(StoryBuilderTest, KeepsTheTextOfTablesThatNestTooDeep) {
    constexpr int DEPTH = StoryBuilder::MAX_TABLE_DEPTH + 5;
    qro_write::Document document;
    Story& story = StoryBuilder::AddStory(document, qro_text::NODE_HEADER);
    StoryBuilder builder(document, story);
    for (int depth = 0; depth < DEPTH; ++depth) {
        builder.BeginTable();
        // Opens a row too, since none was begun.
        builder.BeginCell();
        AddParagraph(builder, u"a");
    }
    // Counts the levels that were begun, including the five beyond the limit that get no table.
    // Each EndTable therefore matches its BeginTable.
    EXPECT_EQ(builder.GetTableDepth(), DEPTH);
    // The paragraphs that cells must have are none here.
    builder.EndParagraph();
    builder.EndCell();
    builder.EndRow();
    builder.EndTable();
    EXPECT_EQ(builder.GetTableDepth(), DEPTH - 1);
    builder.EndStory();

    const std::string outline = Outline(*story.GetRootNode());
    EXPECT_EQ(std::ranges::count(outline, '<'), StoryBuilder::MAX_TABLE_DEPTH);
    // The innermost real cell holds its own paragraph and those of the five levels beyond it, 1 +
    // 5 = 6, with no empty ones between them.
    EXPECT_NE(outline.find("[a.a.a.a.a.a.]"), std::string::npos) << outline;
    EXPECT_EQ(test_support::FindBrokenNode(story), "");
}

// The places that were noted stay where their text is.
TEST(StoryBuilderTest, DissolvesTheRowsThatNeverEnded) {
    qro_write::Document document;
    Story& story = StoryBuilder::AddStory(document, qro_text::NODE_HEADER);
    StoryBuilder builder(document, story);
    builder.BeginTable();
    AddCell(builder, u"a");
    builder.BeginCell();
    builder.AppendText(u"b");
    // Noted while the text is still in a cell. The place has to stay between b and c when the
    // table around it is taken apart.
    const StoryPlace start = builder.GetPlace();
    AddParagraph(builder, u"c");
    builder.AppendText(u"d");
    const StoryPlace end = builder.GetPlace();
    // No row has ended, so nothing of the table remains but its paragraphs. The one with d is
    // still open, and e is added to it.
    builder.DissolveTable();
    builder.AppendText(u"e");
    builder.EndParagraph();

    builder.BeginTable();
    AddCell(builder, u"f");
    builder.EndRow();
    // Begins after a finished row and so lies in a cell of a new one, which h joins. That row
    // never ends: it is dissolved, while the row of f stays a table and the one with g moves up to
    // the level of the text.
    builder.BeginTable();
    AddCell(builder, u"g");
    builder.EndTable();
    AddCell(builder, u"h");
    builder.DissolveTable();
    builder.AddBookmark(u"name", {start, end});
    builder.EndStory();

    // The single point before h is the paragraph that followed the inner table in its cell.
    EXPECT_EQ(Outline(*story.GetRootNode()), "a.bc.de.<([f.])><([g.])>.h.");
    EXPECT_EQ(test_support::FindBrokenNode(story), "");
    ASSERT_TRUE(story.GetBookmarkManager());
    const qro_write::Bookmark* bookmark = story.GetBookmarkManager()->GetBookmark(0);
    ASSERT_TRUE(bookmark);
    // Counts characters and paragraph marks: a, its mark and b make 3, then c, its mark and d make
    // 6. The table adds nothing to this any more.
    EXPECT_EQ(bookmark->GetRange().GetStart(), 3);
    EXPECT_EQ(bookmark->GetRange().GetEnd(), 6);
}

TEST(StoryBuilderTest, FitsTableColumnsToTheRows) {
    qro_write::Document document;
    const qro_write::FormatManager& formats = document.GetFormatManager();
    // Registers a cell format and returns its index, which is how EndRow expects the cells.
    const auto makeCell = [&](int width, int merge) {
        CellFormat format;
        format.SetWidth(TableWidth(TableWidth::TWIPS, width));
        format.SetVMerge(merge);
        return formats.GetCellFormats().Register(format);
    };
    Story& story = StoryBuilder::AddStory(document, qro_text::NODE_HEADER);
    StoryBuilder builder(document, story);
    builder.BeginTable();
    // A merge can't go on from above the table.
    builder.EndRow(-1, {makeCell(1000, CellFormat::MERGE_CONTINUE), makeCell(2000, 0)});
    // No cells were begun, so they come from the formats alone. The rows have edges at 1000 and
    // 3000 and at 3000 only; together this gives columns of 1000 and 2000, and the wide cell
    // covers both.
    builder.EndRow(-1, {makeCell(3000, 0)});
    auto position = std::make_unique<qro_write::TablePosition>();
    position->SetX(70);
    // The position is handed over to the table, so it is read from there below.
    builder.EndTable(-1, {}, std::move(position));
    builder.EndStory();

    const TableNode& table = GetFirstTable(story);
    ASSERT_TRUE(table.GetTableGrid());
    EXPECT_EQ(table.GetTableGrid()->GetWidths(), (std::vector<float>{1000, 2000}));
    EXPECT_EQ(test_support::FindTableFault(document, table), "");
    ASSERT_TRUE(table.GetTablePosition());
    EXPECT_EQ(table.GetTablePosition()->GetX(), 70);
}

TEST(StoryBuilderTest, EndsSectionsWithBreaksButTheLast) {
    const auto makeProperties = [](int width) {
        auto properties = std::make_unique<qro_write::SectionProperties>();
        properties->SetPageWidth(width);
        return properties;
    };
    qro_write::Document document;
    StoryBuilder builder(document, *document.GetMainStory());
    AddParagraph(builder, u"a");
    builder.AppendText(u"b");
    // The paragraph of b is open and ends with the section break instead of a mark of its own.
    builder.EndSection(makeProperties(10000));
    builder.BeginTable();
    AddCell(builder, u"c");
    // Closes the open table first. A break can't stand in it, so the section gets a paragraph
    // after the table that holds nothing else.
    builder.EndSection(nullptr);
    // The last section has no break that could carry its properties, so they are set on their own.
    builder.SetSectionProperties(makeProperties(12000));
    builder.EndStory();

    const CompositeNode& root = *document.GetMainStory()->GetRootNode();
    EXPECT_EQ(Outline(root), "{a.b#}{<([c.])>#}{.}");
    EXPECT_EQ(test_support::FindBrokenNode(*document.GetMainStory()), "");
    const auto getWidth = [&](int index) {
        const auto* properties =
            static_cast<const qro_write::SectionNode*>(root.GetChildNode(index))
                ->GetSectionProperties();
        // 0 stands for a section without properties, as the second one, which was ended with
        // nullptr.
        return properties ? static_cast<int>(properties->GetPageWidth()) : 0;
    };
    EXPECT_EQ(getWidth(0), 10000);
    EXPECT_EQ(getWidth(1), 0);
    EXPECT_EQ(getWidth(2), 12000);
}

TEST(StoryBuilderTest, KeepsFieldsInTheirStory) {
    qro_write::Document document;
    Story& story = StoryBuilder::AddStory(document, qro_text::NODE_HEADER);
    StoryBuilder builder(document, story);
    builder.BeginField();
    builder.AppendText(u" PAGE ");
    builder.SeparateField();
    // A field has one separator. The second call is ignored, so the outline shows a single star in
    // front of 7.
    builder.SeparateField();
    builder.AppendText(u"7");
    builder.EndField();
    for (const char16_t* checked : {u"0", u"1"}) {
        builder.BeginField().SetFlag(qro_write::Field::FLAG_LOCKED, true);
        builder.AppendText(u" FORMCHECKBOX ");
        // No separator was set, so this adds one, then the box as the result and the end. The
        // first number of an entry is its depth: checked lies inside checkBox, and its 0 or 1
        // chooses the empty or the crossed box.
        builder.EndFormField({{0, "checkBox", {}}, {1, "checked", {{"val", checked}}}});
    }
    builder.BeginField();
    builder.AppendText(u" DATE ");
    // The last field is still open. It keeps its beginning and its text but gets no end node, and
    // the paragraph is closed as usual.
    builder.EndStory();

    const auto& fields = story.GetFieldManager().GetAllFields();
    // The checks below use fixed indexes, in the order in which the fields were begun.
    ASSERT_EQ(fields.size(), 4u);
    EXPECT_TRUE(fields[1]->HasFlag(qro_write::Field::FLAG_LOCKED));
    EXPECT_TRUE(fields[2]->GetEndNode());
    EXPECT_FALSE(fields[3]->GetEndNode());
    EXPECT_EQ(Outline(*story.GetRootNode()),
              "* PAGE *7** FORMCHECKBOX *o** FORMCHECKBOX *x** DATE .");
    EXPECT_EQ(test_support::FindBrokenNode(story), "");
}

}  // namespace
