/*
 * Runs the table actions on documents built in memory and compares the result with a short written
 * form of the table. A test builds its tables, opens the document, selects cells by their letters,
 * runs an action and then describes the table and the selection. Tables have to be built before
 * Open, and tableStart_ has to point to the table that is to be described. Parameterized cases
 * cover rows, columns, merging and splitting; the other tests look at formats, layout, the
 * clipboard, typing and long random sequences of edits.
 */
#include "write/ctrl/editing/tables/TableStructureModifier.h"

#include <gtest/gtest.h>

#include <functional>
#include <random>
#include <sstream>

#include "base/characters/Utf8.h"
#include "ctrl/actions/ActionContext.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/model/AutoShape.h"
#include "support/DocumentState.h"
#include "support/EditedDocument.h"
#include "support/StoryNodes.h"
#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/ctrl/editing/tables/SelectTable.h"
#include "write/ctrl/editing/tables/TableActions.h"
#include "write/ctrl/editing/text/ProcessSpecialKey.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/queries/CellFormatStatus.h"
#include "write/ctrl/queries/SelectionQueries.h"
#include "write/ctrl/queries/TableAbilities.h"
#include "write/ctrl/queries/TableFormatStatus.h"
#include "write/ctrl/story/GridPlaces.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/drawing/WriteShapeBounds.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/StyleManager.h"

using namespace qro_write_ctrl;
using qro_write::CellFormat;
using qro_write::CellNode;
using qro_write::RowNode;
using qro_write::TableNode;

namespace {

// Tables are written row by row: "<1 a b*2 c+ .^ >1" is a row that leaves a grid column free at
// each end. Cell b covers two columns, c starts a vertical merge, and an empty cell continues one.
class TableEditingTest : public testing::Test {
protected:
    // Registers the table actions with the handler of context 0 before a test body runs. The cast
    // is unchecked, so that handler really has to be a WriteActionHandler.
    TableEditingTest() {
        registerTableActions(static_cast<WriteActionHandler&>(
            *document.interface.GetActionContext(0)->GetActionHandler()));
    }

    void AddTable(const std::vector<float>& widths, const std::vector<std::string>& rows) {
        document.builder.BeginTable(-1, widths);
        for (const std::string& row : rows)
            AddRow(row);
        document.builder.EndTable();
        // The paragraph behind the table gives tests a place outside it, which they find by
        // searching for "end". It has to come after the cells: FindCell takes the first match, so
        // a cell with e or d in it is found before these letters.
        document.builder.AddParagraph(u"end");
    }

    // Splits the line at blanks. Words with an angle bracket only change the row's format and may
    // stand anywhere in the line; the others become cells in the order given. The cells are
    // collected first because BeginRow already needs the finished row format.
    void AddRow(const std::string& text) {
        qro_write::RowFormat rowFormat;
        std::vector<std::pair<std::u16string, CellFormat>> cells;
        std::istringstream words(text);
        for (std::string word; words >> word;) {
            // Only one digit is read, so a row can leave at most nine columns free at an end.
            if (word[0] == '<')
                rowFormat.SetGridBefore(word[1] - '0');
            else if (word[0] == '>')
                rowFormat.SetGridAfter(word[1] - '0');
            else
                cells.push_back(ReadCell(word));
        }
        document.builder.BeginRow(document.builder.Add(rowFormat));
        for (const auto& [content, format] : cells)
            document.builder.AddCell(content, document.builder.Add(format));
        document.builder.EndRow();
    }

    static std::pair<std::u16string, CellFormat> ReadCell(const std::string& word) {
        CellFormat format;
        // The span is the single digit behind the asterisk, and the merge sign has to be the last
        // character. So "b*2+" would be a cell over two columns that starts a merge.
        if (const size_t span = word.find('*'); span != std::string::npos)
            format.SetGridSpan(word[span + 1] - '0');
        if (word.back() == '+')
            format.SetVMerge(CellFormat::MERGE_RESTART);
        if (word.back() == '^')
            format.SetVMerge(CellFormat::MERGE_CONTINUE);
        // Only the first character becomes text, and a dot stands for no text. One letter per cell
        // is what lets FindCell and SelectCells name cells.
        return {word[0] == '.' ? u"" : std::u16string(1, static_cast<char16_t>(word[0])), format};
    }

    // The widths of the grid, then the rows.
    std::string DescribeTable() {
        // Looks the table up again on each call, since an action may have removed or replaced it.
        // "none" is what the cases expect when the whole table is gone.
        TableNode* table = FindTable();
        if (!table)
            return "none";
        std::ostringstream text;
        for (const float width : table->GetTableGrid()->GetWidths())
            text << width << ' ';
        for (int index = 0; index < table->GetChildCount(); ++index)
            text << "| " << DescribeRow(static_cast<RowNode&>(*table->GetChildNode(index)));
        return text.str();
    }

    // Writes a row in the notation that AddRow reads, but with all the text of a cell and with a
    // blank behind each item. That is why the expected strings end in a blank. The row needs at
    // least one cell, since the first and last places are read without a check.
    std::string DescribeRow(const RowNode& row) {
        std::ostringstream text;
        const auto& formats = document.session.GetDocument()->GetFormatManager();
        const std::vector<GridPlace> places = FindGridPlaces(formats, row, false);
        if (places.front().start > 0)
            text << '<' << places.front().start << ' ';
        for (const GridPlace& place : places) {
            std::string content = qro_base::ToUtf8(test_support::GetLeafText(*place.cell));
            // The text of a cell ends with the break of its last paragraph, which is dropped here.
            // Breaks that remain separate paragraphs and become slashes, so two merged cells read
            // "a/b".
            content.pop_back();
            std::replace(content.begin(), content.end(), '\n', '/');
            text << (content.empty() ? "." : content);
            // Only spans other than one are written. A place from column 1 to 3 gives "*2".
            if (place.end - place.start != 1)
                text << '*' << place.end - place.start;
            text << (place.vMerge == CellFormat::MERGE_RESTART    ? "+ "
                     : place.vMerge == CellFormat::MERGE_CONTINUE ? "^ "
                                                                  : " ");
        }
        // The row's column count includes the free columns at its end, so what lies behind the
        // last cell is their number. With 3 columns and a last cell that ends at 2, this writes
        // ">1".
        if (const int after = CountGridColumns(formats, row) - places.back().end)
            text << '>' << after << ' ';
        return text.str();
    }

    qro_text::CompositeNode& GetRoot() {
        return *document.session.GetDocument()->GetMainStory()->GetRootNode();
    }
    TableNode* FindTable() {
        // Gives null when no table is at tableStart_, for instance after the table was deleted.
        // DescribeTable and FindFault check for that; other callers use the result directly and
        // need a table there.
        return static_cast<TableNode*>(GetNode(GetRoot(), qro_text::NODE_TABLE, tableStart_, true));
    }
    CellNode& FindCell(char letter) {
        // The index in the text serves as a position in the document, which works because the leaf
        // text has one character for each position, row ends included. The letter has to occur: a
        // failed search would become -1, and the result is dereferenced unchecked.
        const std::u16string text = test_support::GetLeafText(GetRoot());
        return *findCell(GetRoot(), static_cast<int>(text.find(static_cast<char16_t>(letter))));
    }

    // A caret in the cell with a letter, the cells between two letters, or with "all" the table.
    void SelectCells(const std::string& selected) {
        const int storyId = document.session.GetDocument()->GetMainStory()->GetId();
        if (selected == "all") {
            const TableNode& table = *FindTable();
            const int start = qro_text::NodeUtils::GetAbsStart(table);
            // Selecting the extent alone isn't enough here: the type has to be set as well for the
            // selection to count as a whole table.
            document.Select(start, start + static_cast<int>(table.GetSize()));
            document.session.GetSelection().SetType(WriteSelection::TABLE);
            return;
        }
        const int start = getCellRange(storyId, FindCell(selected[0])).start;
        document.Select(start, start);
        // The qualified name is needed because this method hides the function of the same name.
        // The caret set before stays when only one letter is given.
        if (selected.size() > 1)
            qro_write_ctrl::SelectCells(document.session, FindCell(selected[0]),
                                        FindCell(selected[1]));
    }

    std::string DescribeSelection() {
        const WriteSelection& selection = document.session.GetSelection();
        const Range& focus = *selection.GetFocusRange();
        // For selected cells the number of ranges is the number of cells. Anything else is
        // reported by the start of the focus range, even if the selection isn't empty.
        if (selection.GetType() != WriteSelection::CELLS)
            return "caret " + std::to_string(focus.start);
        return std::to_string(selection.GetRanges(focus.storyId)->size()) + " cells";
    }

    // No table means no fault, so tests may call this after an action that removes the table.
    std::string FindFault() {
        const TableNode* table = FindTable();
        return table ? test_support::FindTableFault(*document.session.GetDocument(), *table) : "";
    }

    test_support::EditedDocument document;
    // The start of the table under test. Zero suits tests whose table opens the document; those
    // with text or another table in front have to set it before they describe anything.
    int tableStart_ = 0;
};

struct TableCase {
    const char* name;
    std::vector<float> widths;
    std::vector<std::string> rows;
    // In the notation of SelectCells: one letter, two letters or "all".
    const char* selected;
    unsigned int action;
    const char* expected;
    // What DescribeSelection has to give after the action, so each case also fixes where the user
    // can go on typing.
    const char* selection;
};

// GoogleTest finds this by argument-dependent lookup and prints the case's name in its messages
// instead of the bytes of the struct.
void PrintTo(const TableCase& test, std::ostream* out) {
    *out << test.name;
}

class TableChangeTest : public TableEditingTest, public testing::WithParamInterface<TableCase> {};

TEST_P(TableChangeTest, FitsRowsIntoOneGrid) {
    const TableCase& test = GetParam();
    AddTable(test.widths, test.rows);
    document.Open();
    SelectCells(test.selected);
    // The edit is still in place afterwards, so the descriptions below show the changed table.
    EXPECT_TRUE(document.RunReversibly(test.action));
    EXPECT_EQ(DescribeTable(), test.expected);
    EXPECT_EQ(DescribeSelection(), test.selection);
    EXPECT_EQ(test_support::FindInconsistency(GetRoot()), "");
}

// A new row goes on with a merge that runs through its place and copies free columns: below "a+ b
// >1" comes ".^ . >1". When the start of a merge is deleted, its text moves to the next row that
// remains. If only one row of a merge is left, the cell is an ordinary one again. In
// DeletedMostOfAMerge no edge inside f*3 is used any more, so 1000, 2000 and 500 become one column
// of 3500. Caret 5 is the place behind the row "a b", whose end is at 4.
INSTANTIATE_TEST_SUITE_P(Rows, TableChangeTest,
                         testing::Values(TableCase{"Above",
                                                   {1000, 2000},
                                                   {"a b", "c d"},
                                                   "d",
                                                   ActionId::INSERT_ROW_ABOVE,
                                                   "1000 2000 | a b | . . | c d ",
                                                   "2 cells"},
                                         TableCase{"AsManyAsSelected",
                                                   {1000, 2000},
                                                   {"a b", "c d"},
                                                   "ac",
                                                   ActionId::INSERT_ROW_BELOW,
                                                   "1000 2000 | a b | c d | . . | . . ",
                                                   "4 cells"},
                                         TableCase{"BelowTheStartOfAMerge",
                                                   {1000, 2000, 500},
                                                   {"a+ b >1", ".^ c d"},
                                                   "b",
                                                   ActionId::INSERT_ROW_BELOW,
                                                   "1000 2000 500 | a+ b >1 | .^ . >1 | .^ c d ",
                                                   "2 cells"},
                                         TableCase{"DeletedStartOfAMerge",
                                                   {1000, 2000},
                                                   {"a+ b", ".^ c", ".^ d"},
                                                   "b",
                                                   ActionId::DELETE_ROW,
                                                   "1000 2000 | a+ c | .^ d ",
                                                   "caret 0"},
                                         TableCase{"DeletedMostOfAMerge",
                                                   {1000, 2000, 500, 500},
                                                   {"a+ b*2 c+", ".^ d e .^", "f*3 .^"},
                                                   "bd",
                                                   ActionId::DELETE_ROW,
                                                   "3500 500 | f c ",
                                                   "caret 0"},
                                         TableCase{"DeletedEndOfAMerge",
                                                   {1000, 2000},
                                                   {"a+ b", ".^ c"},
                                                   "c",
                                                   ActionId::DELETE_ROW,
                                                   "1000 2000 | a b ",
                                                   "caret 5"},
                                         TableCase{"DeletedAll",
                                                   {1000, 2000},
                                                   {"a b", "c d"},
                                                   "ac",
                                                   ActionId::DELETE_ROW,
                                                   "none",
                                                   "caret 0"}),
                         [](const auto& info) { return info.param.name; });

// A cell that reaches across the new column grows, as c*2 becomes c*3. New columns are as wide as
// the one beside them, so OntoThePage first has 4000, 4000 and 5000. Those 13000 are scaled to
// 8504 in proportion: 4000 becomes about 2616.6 and 5000 about 3270.8. Deleting shortens wide
// cells and takes away free columns at that place. A row that loses its only cell disappears, as
// does a table that loses its last column.
INSTANTIATE_TEST_SUITE_P(
    Columns, TableChangeTest,
    testing::Values(
        TableCase{"LeftThroughAWideCell",
                  {1000, 1000},
                  {"a b", "c*2"},
                  "b",
                  ActionId::INSERT_COLUMN_LEFT,
                  "1000 1000 1000 | a . b | c*3 ",
                  "1 cells"},
        TableCase{"RightOfUnequalRows",
                  {1000, 1000, 1000},
                  {"a b c", "d e >1"},
                  "c",
                  ActionId::INSERT_COLUMN_RIGHT,
                  "1000 1000 1000 1000 | a b c . | d e . >1 ",
                  "2 cells"},
        TableCase{"RightOfTwo",
                  {1000, 1500},
                  {"a b"},
                  "ab",
                  ActionId::INSERT_COLUMN_RIGHT,
                  "1000 1500 1500 1500 | a b . . ",
                  "2 cells"},
        TableCase{"OntoThePage",
                  {4000, 5000},
                  {"a b"},
                  "a",
                  ActionId::INSERT_COLUMN_LEFT,
                  "2617 2616 3271 | . a b ",
                  "1 cells"},
        TableCase{"DeletedBesideFreeColumns",
                  {1000, 2000, 3000},
                  {"a b c", "<1 d e"},
                  "a",
                  ActionId::DELETE_COLUMN,
                  "2000 3000 | b c | d e ",
                  "caret 0"},
        TableCase{"DeletedUnderAWideCell",
                  {1000, 2000, 3000},
                  {"a b*2", "c d e"},
                  "d",
                  ActionId::DELETE_COLUMN,
                  "1000 3000 | a b | c e ",
                  "caret 2"},
        TableCase{"DeletedWithItsRow",
                  {1000, 2000},
                  {"a b", "c >1"},
                  "a",
                  ActionId::DELETE_COLUMN,
                  "2000 | b ",
                  "caret 0"},
        TableCase{
            "DeletedAll", {1000, 2000}, {"a b"}, "ab", ActionId::DELETE_COLUMN, "none", "caret 0"},
        TableCase{
            "DeletedTable", {1000, 2000}, {"a b"}, "a", ActionId::DELETE_TABLE, "none", "caret 0"},
        TableCase{
            "CutAll", {1000, 2000}, {"a b"}, "ab", ActionId::CUT_CONTENTS, "none", "caret 0"}),
    [](const auto& info) { return info.param.name; });

// The texts are joined row by row, and an empty cell adds no paragraph, so a, b, an empty cell and
// c give "a/b/c". Grid columns join only if no row needs the edge between them: CellsOfARow keeps
// it for d and e, while ABlock turns 1000 and 2000 into 3000. Rows join when nothing beside the
// merged cell holds them apart. Free columns inside a selected table are taken in, which makes
// AWholeTable 3500 wide.
INSTANTIATE_TEST_SUITE_P(Merging, TableChangeTest,
                         testing::Values(TableCase{"CellsOfARow",
                                                   {1000, 2000, 500},
                                                   {"a b c", "d e f"},
                                                   "ab",
                                                   ActionId::MERGE_CELLS,
                                                   "1000 2000 500 | a/b*2 c | d e f ",
                                                   "1 cells"},
                                         TableCase{"IntoAnEmptyCell",
                                                   {1000, 2000},
                                                   {"a b", ". c"},
                                                   "ac",
                                                   ActionId::MERGE_CELLS,
                                                   "3000 | a/b/c ",
                                                   "1 cells"},
                                         TableCase{"ABlock",
                                                   {1000, 2000, 500},
                                                   {"a b c", "d e f"},
                                                   "ae",
                                                   ActionId::MERGE_CELLS,
                                                   "3000 500 | a/b/d/e+ c | .^ f ",
                                                   "1 cells"},
                                         TableCase{"AWholeTable",
                                                   {1000, 2000, 500},
                                                   {"a b c", "<1 d >1"},
                                                   "all",
                                                   ActionId::MERGE_CELLS,
                                                   "3500 | a/b/c/d ",
                                                   "1 cells"}),
                         [](const auto& info) { return info.param.name; });

TEST_F(TableEditingTest, OffersWhatCanBeDone) {
    AddTable({1000, 1000, 1000}, {"a b c", "d*2 e"});
    document.Open();
    const struct {
        const char* selected;
        bool merge, split;
        // The number of columns the table would have: its three plus as many as are selected. From
        // b to e that is two more, hence 5.
        int columns;
    } cases[] = {{"a", false, true, 4},
                 {"ac", true, true, 6},
                 {"be", false, false, 5},
                 {"all", true, true, 6}};
    for (const auto& test : cases) {
        SCOPED_TRACE(test.selected);
        SelectCells(test.selected);
        EXPECT_EQ(canMergeCells(document.session), test.merge);
        EXPECT_EQ(canSplitCells(document.session), test.split);
        // The number passed has to be greater than the resulting count. With the caret in a the
        // table would get 4 columns, so 4 is refused and 5 is enough.
        EXPECT_FALSE(canInsertColumns(document.session, test.columns));
        EXPECT_TRUE(canInsertColumns(document.session, test.columns + 1));
    }
    // The last position is the break of the closing paragraph, outside the table.
    document.Select(static_cast<int>(GetRoot().GetSize()) - 1,
                    static_cast<int>(GetRoot().GetSize()) - 1);
    EXPECT_FALSE(canSplitCells(document.session));
}

TEST_F(TableEditingTest, MergedTextKeepsItsLook) {
    qro_text::ParagraphFormat centered;
    centered.SetLogicalAlign(1);
    document.builder.BeginTable(-1, {1000, 1000});
    document.builder.BeginRow();
    // The first cell is empty and has no format of its own. If merging kept its paragraph and only
    // moved the letter over, b would no longer be centered.
    document.builder.AddCell(u"");
    document.builder.BeginCell();
    const int format = document.builder.Add(centered);
    document.builder.AddParagraph(u"b", format);
    document.builder.EndCell();
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    SelectCells("all");
    EXPECT_TRUE(document.RunReversibly(ActionId::MERGE_CELLS));
    EXPECT_EQ(DescribeTable(), "2000 | b ");
    // Comparing the index is enough, since the same index means the same registered format.
    EXPECT_EQ(FindCell('b').GetChildNode(0)->GetFormatIndex(), format);
}

// The text of the third cell comes to stand before that of the second.
TEST_F(TableEditingTest, MergedTextKeepsItsBookmarks) {
    AddTable({1000, 1000}, {"a b", "c d"});
    // Positions: a 0, b 2, the row's end 4, c 5. From 2 to 6 the bookmark covers b up to and
    // including c.
    document.builder.AddBookmark(u"b and c", 2, 6);
    document.Open();
    SelectCells("ac");
    EXPECT_TRUE(document.RunReversibly(ActionId::MERGE_CELLS));
    EXPECT_EQ(DescribeTable(), "1000 1000 | a/c+ b | .^ d ");
    const auto& bookmarks = *document.session.GetDocument()->GetMainStory()->GetBookmarkManager();
    const qro_text::NodeRange& range = bookmarks.Find(u"b and c")->GetRange();
    // After merging, c is at 2 and b at 4, so the order of the two ends is turned round. The range
    // now starts at c and ends at 7, in the emptied cell below, and so still covers both letters.
    EXPECT_EQ(range.GetStart(), 2);
    EXPECT_EQ(range.GetEnd(), 7);
}

// Two columns of a table merge and are parted again: all notes, comments and bookmarks stay with
// their text.
TEST_F(TableEditingTest, MergedColumnsKeepAllThatIsInThem) {
    constexpr int ROWS = 7;
    // Gives each cell with text a comment and a footnote that hold that same text. This lets
    // expectAnchors compare an anchor with what it should cover, without a separate list. Empty
    // cells get neither.
    const auto addCell = [this](const std::u16string& text) {
        document.builder.BeginCell();
        document.builder.BeginParagraph();
        if (!text.empty()) {
            document.builder.AddText(text);
            document.builder.AddComment(text, 1);
            document.builder.AddFootnote(text);
        }
        document.builder.EndParagraph();
        document.builder.EndCell();
    };
    document.builder.BeginTable(-1, {1000, 1000, 1000});
    for (int row = 0; row < ROWS; ++row) {
        document.builder.BeginRow();
        addCell(std::u16string(1, static_cast<char16_t>(u'a' + row)));
        // Rows 0, 3 and 6 have an empty second cell, so A, D and G don't occur. The list of
        // letters for the bookmarks below leaves them out for that reason.
        addCell(row % 3 == 0 ? u"" : std::u16string(1, static_cast<char16_t>(u'A' + row)));
        addCell(std::u16string(1, static_cast<char16_t>(u'0' + row)));
        document.builder.EndRow();
    }
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    const auto getText = [this] { return test_support::GetLeafText(GetRoot()); };
    // Searches the current text on each call, because the footnotes and later edits shift the
    // positions.
    const auto find = [&](char16_t letter) { return static_cast<int>(getText().find(letter)); };
    // The character before 0 is the break in the empty second cell of the first row. Start and end
    // are the same there, so this bookmark covers no text.
    const int emptyCell = find(u'0') - 1;
    document.builder.AddBookmark(u"in an empty cell", emptyCell, emptyCell);
    document.builder.AddBookmark(u"from b to c", find(u'b'), find(u'c') + 1);
    // Each letter gets a bookmark named after itself, which makes the name the expected content.
    for (const char16_t letter : std::u16string(u"abBcCdeEfFg0123456"))
        document.builder.AddBookmark({&letter, 1}, find(letter), find(letter) + 1);
    document.Open();

    // Called after each change with the same demands. The text is read once and has to match the
    // state of the model at that moment.
    const auto expectAnchors = [&] {
        const std::u16string text = getText();
        const auto read = [&text](const qro_text::NodeRange& range) {
            return text.substr(range.GetStart(), range.GetSize());
        };
        const qro_write::Document& model = *document.session.GetDocument();
        for (const auto* bookmark : model.GetStory(-1)->GetBookmarkManager()->GetBookmarks()) {
            // The two bookmarks with long names cover more than a letter or nothing at all and are
            // checked separately below.
            if (bookmark->GetName().size() == 1)
                EXPECT_EQ(read(bookmark->GetRange()), bookmark->GetName());
        }
        // The text of a comment's story ends with a paragraph break that the commented range
        // doesn't have, so one is added before comparing.
        for (const auto* comment : model.GetCommentManager().GetComments())
            EXPECT_EQ(read(comment->GetRange()) + u'\n',
                      test_support::GetLeafText(*model.GetStory(comment->GetId())->GetRootNode()));
        const auto& bookmarks = *model.GetStory(-1)->GetBookmarkManager();
        // Merging may place other text between b and c, so only the first letter and the presence
        // of c are certain.
        const std::u16string covered = read(bookmarks.Find(u"from b to c")->GetRange());
        EXPECT_EQ(covered.front(), u'b');
        EXPECT_NE(covered.find(u'c'), std::u16string::npos);
        // The empty cell has no text that could hold the bookmark, so it moves to the start of the
        // merged cell, which is also the start of the document.
        EXPECT_EQ(bookmarks.Find(u"in an empty cell")->GetRange().GetStart(), 0);
        document.ExpectFreshPages();
    };
    document.Select(0, 0);
    // The second cell in the row of g is empty and can't be found by a letter. It is reached
    // through the row instead, as its second child.
    qro_write_ctrl::SelectCells(
        document.session, FindCell('a'),
        static_cast<CellNode&>(*FindCell('g').GetParent()->GetChildNode(1)));
    ASSERT_TRUE(document.RunReversibly(ActionId::MERGE_CELLS));
    // The rows stay because the third column still has a cell in each of them. F sharing a cell
    // with a shows that both columns were joined down to there.
    EXPECT_EQ(FindTable()->GetChildCount(), ROWS);
    EXPECT_EQ(&FindCell('F'), &FindCell('a'));
    expectAnchors();
    ASSERT_TRUE(document.RunReversibly(ActionId::SPLIT_CELLS, 2, ROWS));
    EXPECT_EQ(FindFault(), "");
    expectAnchors();
    SelectCells("all");
    ASSERT_TRUE(document.RunReversibly(ActionId::MERGE_CELLS));
    // With the third column merged as well, nothing keeps the rows apart, and one is left.
    EXPECT_EQ(FindTable()->GetChildCount(), 1);
    expectAnchors();
}

struct SplitCase {
    const char* name;
    std::vector<std::string> rows;
    const char* selected;
    int columns;
    int rowCount;
    const char* expected;
    // The reason the action reports, or 0 if it splits. For a refused case the expected table
    // isn't read, and the table has to stay as it was.
    int refusal;
};

void PrintTo(const SplitCase& test, std::ostream* out) {
    *out << test.name;
}

class SplitCellsTest : public TableEditingTest, public testing::WithParamInterface<SplitCase> {};

TEST_P(SplitCellsTest, SplitsOrTellsWhyNot) {
    const SplitCase& test = GetParam();
    AddTable({1000, 1000}, test.rows);
    document.Open();
    SelectCells(test.selected);
    const std::string before = DescribeTable();
    // Throws away the events from opening and selecting, so that only those of the split are
    // looked at below.
    document.interface.notifier.Take();
    EXPECT_EQ(document.RunReversibly(ActionId::SPLIT_CELLS, test.columns, test.rowCount),
              test.refusal == 0);
    EXPECT_EQ(DescribeTable(), test.refusal == 0 ? test.expected : before);
    int refusal = 0;
    for (const test_support::HostEvent& event : document.interface.notifier.Take()) {
        // A refusal comes as the second value of the event. If there is no such event the result
        // stays 0, which is also what a successful split has to give.
        if (event.code == qro_ctrl::EventCode::TABLE_CHANGED)
            refusal = static_cast<int>(event.b);
    }
    EXPECT_EQ(refusal, test.refusal);
}

// Splitting a into two columns halves its 1000 and widens c*2 to three columns; five columns would
// be only 200 wide and are refused. Splitting a into three rows makes b a merged cell beside them.
// A merged cell is divided along the rows it already covers, so two rows work and three don't. A
// block first joins its text in the first of the new cells, as "a/b/c/d ." shows.
INSTANTIATE_TEST_SUITE_P(
    Cells, SplitCellsTest,
    testing::Values(
        SplitCase{"Columns", {"a b", "c*2"}, "a", 2, 1, "500 500 1000 | a . b | c*3 ", 0},
        SplitCase{"TooNarrow", {"a b", "c*2"}, "a", 5, 1, "", 1},
        SplitCase{"Rows", {"a b"}, "a", 1, 3, "1000 1000 | a b+ | . .^ | . .^ ", 0},
        SplitCase{"Merged", {"a+ b", ".^ c"}, "a", 2, 2, "500 500 1000 | a . b | . . c ", 0},
        SplitCase{"MoreThanMerged", {"a+ b", ".^ c"}, "a", 1, 3, "", 2},
        SplitCase{"BlockIntoItself", {"a b", "c d"}, "ad", 2, 2, "", 2},
        SplitCase{"BlockIntoOneRow", {"a b", "c d"}, "ad", 2, 1, "1000 1000 | a/b/c/d . ", 0},
        SplitCase{"PartsOfRows", {"a b", "c d"}, "ac", 1, 4, "", 2}),
    [](const auto& info) { return info.param.name; });

TEST_F(TableEditingTest, CellsSplitAnewStayAsHighAsTheyWere) {
    AddTable({1000, 1000}, {". .", ". .", ". .", ". ."});
    document.Open();
    // Looks up the table and its layout anew on each call, since the split may replace either.
    const auto getHeight = [this] {
        return document.session.GetDocumentView()->GetTableLayouts().Find(FindTable())->GetHeight();
    };
    const float height = getHeight();
    SelectCells("all");
    ASSERT_TRUE(document.RunReversibly(ActionId::SPLIT_CELLS, 3, 4));
    EXPECT_EQ(FindTable()->GetChildCount(), 4);
    // A few units of difference are allowed, because the cells are laid out again with new widths.
    EXPECT_NEAR(getHeight(), height, 4);
}

TEST_F(TableEditingTest, InsertsATableAtTheCaret) {
    qro_text::ParagraphFormat indented;
    indented.SetLeft(720);
    indented.SetPhysicalLeft(720);  // in old documents
    document.builder.AddParagraph(u"one two", document.builder.Add(indented));
    document.Open();
    document.Select(3, 3);
    // The values are rows, then columns. No rows, 256 columns and a huge number of cells are each
    // refused, and the paragraph must stay whole, as the positions below rely on it.
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_TABLE, 0, 2));
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_TABLE, 1, 256));
    EXPECT_FALSE(document.RunReversibly(ActionId::INSERT_TABLE, 32767, 255)) << "needs gigabytes";
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_TABLE, 2, 3));
    // Inserting divides the paragraph at the caret: "one" and its break fill 0 to 3, so the table
    // starts at 4.
    tableStart_ = 4;
    EXPECT_EQ(DescribeSelection(), "caret 4");
    const auto& formats = document.session.GetDocument()->GetFormatManager();
    const TableNode& table = *FindTable();
    // The table takes over the indent of the paragraph it is put into, so that it lines up with
    // the text.
    EXPECT_EQ(formats.GetTableFormats().Get(table.GetFormatIndex())->GetIndent(), 720);
    ASSERT_EQ(table.GetChildCount(), 2);
    ASSERT_EQ(table.GetTableGrid()->GetWidthCount(), 3);

    // As wide as the text of the cell.
    const float outer = table.GetTableGrid()->GetWidth(0);
    // The caret is in the first cell now, so this table is nested. The paragraph in the new cell
    // has no indent, hence the 0 below.
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_TABLE, 1, 2));
    const auto* inner =
        static_cast<const TableNode*>(GetNode(GetRoot(), qro_text::NODE_TABLE, tableStart_, false));
    // Both tables start at the same position, so the search could also give the outer one, and the
    // checks below would then compare it with itself.
    ASSERT_NE(inner, &table);
    EXPECT_EQ(formats.GetTableFormats().Get(inner->GetFormatIndex())->GetIndent(), 0);
    // The two columns together have to fit into the cell but still fill more than half of it.
    EXPECT_LE(inner->GetTableGrid()->GetWidth(0) * 2, outer);
    EXPECT_GT(inner->GetTableGrid()->GetWidth(0) * 2, outer / 2);
}

// A horizontal rule, for one.
TEST_F(TableEditingTest, FitsShapesThatAreAsWideAsTheirCell) {
    document.builder.BeginTable(-1, {8000});
    document.builder.BeginRow();
    document.builder.BeginCell();
    document.builder.BeginParagraph();
    const qro_drawing::Shape& shape = document.builder.AddShape(8000, 30);
    auto& bounds = static_cast<qro_write::WriteShapeBounds&>(*shape.GetClientBounds());
    // The width of 1 is a share of the column, not a length, because of the two calls below. The
    // shape has to change with its cell although nobody edits the shape itself.
    bounds.SetBounds({0, 0, 1, 30});
    bounds.SetWidthRelation(qro_write::AnchorValue::COLUMN);
    bounds.SetWidthRelative(true);
    document.builder.EndParagraph();
    document.builder.EndCell();
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    const auto getWidth = [&] {
        return document.session.GetDocumentView()->GetShapeLayouts().Find(&shape)->GetWidth();
    };
    const float width = getWidth();
    document.Select(0, 0);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_COLUMN_RIGHT));
    // A second column of the same width makes the table shrink to fit the page, which leaves the
    // first about half as wide. The layout of the shape has to follow.
    EXPECT_LT(getWidth(), width * 0.6f);
    EXPECT_TRUE(document.Run(ActionId::UNDO, 1, true));
    // Compared exactly: undoing has to lead to the same layout, not just to a similar one.
    EXPECT_EQ(getWidth(), width);
}

TEST_F(TableEditingTest, InsertsATableBelowAnother) {
    AddTable({1000, 1000}, {"a b"});
    document.Open();
    const int end = static_cast<int>(test_support::GetLeafText(GetRoot()).find(u"end"));
    document.Select(end, end);
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_TABLE, 1, 3));
    EXPECT_EQ(DescribeTable(), "1000 1000 | a b ");
    // The new table starts one position behind the caret, so a paragraph break is left between the
    // two tables. Without it they would stand directly against each other.
    EXPECT_EQ(DescribeSelection(), "caret " + std::to_string(end + 1));
}

// Files may have two tables in a row.
TEST_F(TableEditingTest, KeepsTheNextTableApart) {
    // No paragraph follows this table, so the one that AddTable adds comes directly behind it.
    // Deleting the last row of the first must not touch the rows of the second.
    document.builder.BeginTable(-1, {1000});
    AddRow("a");
    AddRow("b");
    document.builder.EndTable();
    AddTable({1000, 1000}, {"c d"});
    document.Open();
    SelectCells("b");
    EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_ROW));
    EXPECT_EQ(DescribeTable(), "1000 | a ");
    // The second table has moved up after the deletion. Its start is that of its first cell, so it
    // can be found by the letter c.
    tableStart_ = qro_text::NodeUtils::GetAbsStart(FindCell('c'));
    EXPECT_EQ(DescribeTable(), "1000 1000 | c d ");
}

// Cells that reach out of the copied columns bring all of theirs, and merges begin in the copy.
TEST_F(TableEditingTest, CopiesCellsIntoAWholeTable) {
    AddTable({1000, 2000, 3000}, {"a b c", "d+ e*2", ".^ f g", "h i j"});
    document.Open();
    // From b to i only the middle column is selected, but e reaches into the third, so the copy
    // has both columns and the other rows leave the last one free. From f to h the first cell goes
    // on with the merge of d, which isn't copied. It therefore starts a merge of its own and is
    // empty.
    const std::pair<const char*, const char*> cases[] = {
        {"bi", "2000 3000 | b >1 | e*2 | f >1 | i >1 "},
        {"fh", "1000 2000 | .+ f | h i "},
    };
    for (const auto& [selected, expected] : cases) {
        SCOPED_TRACE(selected);
        // The previous pass left this at the pasted table. The letters are found in the original,
        // because the copies are put behind it.
        tableStart_ = 0;
        SelectCells(selected);
        EXPECT_TRUE(document.Run(ActionId::COPY_CONTENTS));
        // Searched again in each pass, as the pasted tables push the last paragraph back. The copy
        // starts one position behind it, after a paragraph break.
        const int end = static_cast<int>(test_support::GetLeafText(GetRoot()).find(u"end"));
        document.Select(end, end);
        const int source = PasteContents::COPIED;
        EXPECT_TRUE(document.RunReversibly(ActionId::PASTE_CONTENTS, &source));
        tableStart_ = end + 1;
        EXPECT_EQ(DescribeTable(), expected);
        EXPECT_EQ(FindFault(), "");
    }
}

// Whatever is done to a table, its rows fit its grid, merged cells hang together, and undoing gives
// all of it back.
TEST_F(TableEditingTest, KeepsTablesWholeThroughRandomEdits) {
    // Merging and splitting are listed twice and so come up twice as often as the others, since
    // they are the ones that build uneven grids.
    constexpr unsigned int ACTIONS[] = {ActionId::INSERT_ROW_ABOVE,   ActionId::INSERT_ROW_BELOW,
                                        ActionId::INSERT_COLUMN_LEFT, ActionId::INSERT_COLUMN_RIGHT,
                                        ActionId::DELETE_ROW,         ActionId::DELETE_COLUMN,
                                        ActionId::MERGE_CELLS,        ActionId::MERGE_CELLS,
                                        ActionId::SPLIT_CELLS,        ActionId::SPLIT_CELLS};
    AddTable({1000, 2000, 500, 1500}, {"a b*2 c", "<1 d+ e >1", "f .^ g h", "i*3 j"});
    document.Open();
    const std::string opened = document.Describe();
    // A seed gives the same random numbers in each run. Each pass starts from the opened document,
    // as the last undo of the pass before restores it.
    for (unsigned int seed = 1; seed <= 8; ++seed) {
        std::mt19937 random(seed);
        int done = 0;
        // An edit may delete the whole table, which ends the pass early. The steps done so far are
        // still undone and redone below.
        for (int step = 0; step < 30 && FindTable(); ++step) {
            // Up to two cells by two, so that the table doesn't soon become a single one.
            const auto& table = *FindTable();
            const auto pickCell = [&](unsigned int row, unsigned int cell) -> CellNode& {
                // The remainder keeps the picks inside the table, whatever its size is now. The
                // last child of a row is its end and not a cell, hence the count less one.
                const auto& node = static_cast<const RowNode&>(
                    *table.GetChildNode(static_cast<int>(row) % table.GetChildCount()));
                return static_cast<CellNode&>(
                    *node.GetChildNode(static_cast<int>(cell) % (node.GetChildCount() - 1)));
            };
            const unsigned int row = random() % 16;
            const unsigned int cell = random() % 16;
            qro_write_ctrl::SelectCells(document.session, pickCell(row, cell),
                                        pickCell(row + random() % 2, cell + random() % 2));
            const unsigned int action = ACTIONS[random() % std::size(ACTIONS)];
            const int columns = 1 + static_cast<int>(random() % 3);
            const int rows = 1 + static_cast<int>(random() % 3);
            SCOPED_TRACE("seed " + std::to_string(seed) + " step " + std::to_string(step) +
                         " action " + std::to_string(action) + " on " + DescribeTable());
            // Only edits that took place are counted, since refused ones leave nothing to undo.
            // All actions get both numbers, though only some have a use for them.
            done += document.Run(action, columns, rows);
            // Ends the test at the first broken table. Later steps would build on it and hide
            // which edit was the cause.
            ASSERT_EQ(test_support::FindInconsistency(GetRoot()), "");
            ASSERT_EQ(FindFault(), "") << DescribeTable();
        }
        const std::string edited = document.Describe();
        EXPECT_TRUE(document.Run(ActionId::UNDO, done, true));
        // Describes the whole document and not just the table, so leftovers elsewhere show up too.
        // After redoing, the document has to match the edited state as well.
        ASSERT_EQ(document.Describe(), opened) << "seed " << seed;
        EXPECT_TRUE(document.Run(ActionId::REDO, done, true));
        ASSERT_EQ(document.Describe(), edited) << "seed " << seed;
        EXPECT_TRUE(document.Run(ActionId::UNDO, done, true));
    }
}

// Which sides of the cells have a line, in the order top, left, bottom, right.
TEST_F(TableEditingTest, DrawsBordersOnBothSidesOfAnEdge) {
    AddTable({1000, 1000, 1000}, {"a b c", "d e+ f", "g .^ h"});
    document.Open();
    const auto& formats = document.session.GetDocument()->GetFormatManager();
    const auto describe = [&](char letter) {
        const int format = FindCell(letter).GetFormatIndex();
        const int index = formats.GetCellFormats().Get(format)->GetBorderIndex();
        std::string sides;
        // A cell without borders has a negative index, which skips the loop and gives an empty
        // string. The letters in "tlbr" have to stand in the order of the enum's first four
        // values.
        for (int side = 0; index >= 0 && side < 4; ++side) {
            const int line = formats.GetBorders().Get(index)->GetBorderIndex(
                static_cast<qro_text::BORDER_TYPE::Enum>(side));
            // Lines of other styles aren't counted, so an edge that was cleared by storing another
            // style also reads as empty.
            if (line >= 0 &&
                formats.GetBorderLines().Get(line)->GetStyle() == qro_text::BORDER_STYLE::SINGLE)
                sides += "tlbr"[side];
        }
        return sides;
    };
    constexpr int NONE = 0;
    constexpr int INSIDE = 10;
    constexpr int OUTSIDE = 11;
    const auto draw = [&](int position) {
        return document.RunReversibly(ActionId::CHANGE_CELL_BORDER,
                                      static_cast<int>(qro_text::BORDER_STYLE::SINGLE), 10.0f, 0,
                                      position);
    };
    SelectCells("e");
    EXPECT_TRUE(draw(OUTSIDE));
    EXPECT_EQ(describe('e'), "tlbr");
    EXPECT_EQ(describe('b'), "b");
    // e is merged over two rows, so its sides touch d and g on the left and f and h on the right.
    // Each neighbour gets the line on its own side of the edge.
    EXPECT_EQ(describe('d') + describe('g') + describe('f') + describe('h'), "rrll");
    EXPECT_TRUE(draw(NONE));
    // Clearing has to work on both sides too: if b kept its bottom line, the edge would still be
    // drawn.
    EXPECT_EQ(describe('e') + describe('b') + describe('h'), "");
    SelectCells("ae");
    // The block is a, b, d and e, so a gets its bottom and right side and e its top and left. The
    // edges towards c and g are on the outside of the block and stay empty.
    EXPECT_TRUE(draw(INSIDE));
    EXPECT_EQ(describe('a'), "br");
    EXPECT_EQ(describe('e'), "tl");
    EXPECT_EQ(describe('c') + describe('g'), "");
}

TEST_F(TableEditingTest, ChangesFormatsOfCellsAndTables) {
    qro_write::TableFormat tableFormat;
    tableFormat.SetLook(qro_write::TableLook(1));
    qro_write::Style grid(qro_write::Style::TABLE);
    grid.SetName(u"Table Grid");
    grid.SetBuiltIn(true);
    // The style has to be in the document before the action further down can choose it by name.
    document.session.GetDocument()->GetStyleManager().AddStyle(grid);
    document.builder.BeginTable(document.builder.Add(tableFormat), {1000, 3000});
    AddRow("a b");
    AddRow("c d");
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    const auto& formats = document.session.GetDocument()->GetFormatManager();
    // This and the next lambda return copies and look up the format index anew, because a change
    // gives the cell or table another registered format.
    const auto getCell = [&](char letter) {
        return *formats.GetCellFormats().Get(FindCell(letter).GetFormatIndex());
    };
    const auto getTable = [&] {
        return *formats.GetTableFormats().Get(FindTable()->GetFormatIndex());
    };

    SelectCells("ac");
    // The leading byte is the opacity; the other three are red, green and blue. The color must
    // reach c, the second cell of the selected column, but not b.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_CELL_SHADE_COLOR, int(0xFF102030)));
    EXPECT_EQ(
        formats.GetShades().Get(getCell('c').GetShadeIndex())->GetFill().GetRGB(nullptr, nullptr),
        qro_common::ColorValue::Rgb(0x10, 0x20, 0x30));
    EXPECT_FALSE(getCell('b').HasShadeIndex());
    SelectCells("b");
    constexpr int BOTTOM_CENTER = 7;
    // One value sets two things: the vertical place is stored with the cell, the horizontal one
    // with its paragraphs.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_CELL_ALIGNMENT, BOTTOM_CENTER));
    EXPECT_EQ(getCell('b').GetAlign(), CellFormat::ALIGN_BOTTOM);
    EXPECT_EQ(formats.GetParagraphFormats()
                  .Get(FindCell('b').GetChildNode(0)->GetFormatIndex())
                  ->GetLogicalAlign(),
              1);
    EXPECT_EQ(DescribeSelection(), "caret 2");

    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TABLE_DIRECTION, true));
    EXPECT_TRUE(getTable().GetLogicalBidi());
    // The table already has this direction, so there is nothing to do, and the action reports
    // false.
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_TABLE_DIRECTION, true));
    EXPECT_TRUE(
        document.RunReversibly(ActionId::CHANGE_TABLE_STYLE, std::u16string(u"Table Grid")));
    EXPECT_TRUE(getTable().HasStyleIndex());
    constexpr int BANDED_ROWS = 0x0200;
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TABLE_STYLE_OPTION, BANDED_ROWS));
    // The option isn't stored as it is given: 0x0200 switches on the bit 0x20 in the look. The
    // table started with 1, so both together are 0x21.
    EXPECT_EQ(getTable().GetLook().GetFlags(), 0x21);
}

TEST_F(TableEditingTest, KeepsTheWidthOfTheTableRight) {
    using qro_write::TableWidth;
    // The same three columns, 6000 wide in total, are given a fixed, a relative and an automatic
    // width.
    const TableWidth widths[] = {
        {TableWidth::TWIPS, 6000}, {TableWidth::PERCENT, 2500}, {TableWidth::AUTOMATIC, 0}};
    for (const TableWidth& width : widths) {
        qro_write::TableFormat format;
        format.SetWidth(width);
        document.builder.BeginTable(document.builder.Add(format), {1000, 2000, 3000});
        AddRow("a b c");
        document.builder.EndTable();
        document.builder.AddParagraph(u"end");
    }
    document.Open();
    const auto getWidth = [&] {
        const auto& formats = document.session.GetDocument()->GetFormatManager().GetTableFormats();
        return formats.Get(FindTable()->GetFormatIndex())->GetWidth();
    };
    for (const TableWidth& width : widths) {
        document.Select(tableStart_, tableStart_);
        EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_ROW_BELOW));
        // A new row doesn't change the width of the table, so the stored value and its type have
        // to stay.
        EXPECT_EQ(getWidth(), width);
        // The selection has moved to the new row, so the caret is put back into the first column.
        document.Select(tableStart_, tableStart_);
        EXPECT_TRUE(document.RunReversibly(ActionId::DELETE_COLUMN));
        // Without the first column, 2000 and 3000 remain. A relative width is replaced by this
        // fixed one as well, while an automatic width stays automatic.
        const TableWidth rest(TableWidth::TWIPS, 5000);
        EXPECT_EQ(getWidth(), width.GetType() == TableWidth::AUTOMATIC ? width : rest);
        // Goes on to the next table. The size of the literal is 4, three letters and the
        // terminating zero, and that zero stands in for the paragraph's break.
        tableStart_ += static_cast<int>(FindTable()->GetSize() + std::size(u"end"));
    }
}

TEST_F(TableEditingTest, NewCellsLookLikeTheirNeighbours) {
    CellFormat model;
    model.SetAlign(CellFormat::ALIGN_BOTTOM);
    model.SetMargins({300, 200, 300, 100});
    CellFormat merged = model;
    // The cell to copy from also starts a merge, and its row is a header. Neither of these may
    // pass to the new cells, although alignment and margins have to.
    merged.SetVMerge(CellFormat::MERGE_RESTART);
    qro_write::RowFormat header;
    header.SetHeader(true);
    document.builder.BeginTable(-1, {1000});
    document.builder.BeginRow(document.builder.Add(header));
    document.builder.AddCell(u"a", document.builder.Add(merged));
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    SelectCells("a");
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_ROW_BELOW));
    SelectCells("a");
    EXPECT_TRUE(document.RunReversibly(ActionId::INSERT_COLUMN_RIGHT));
    const auto& formats = document.session.GetDocument()->GetFormatManager();
    // Row and column of the three cells that were added; the original at 0, 0 is left out.
    for (const auto& [row, cell] : {std::pair(0, 1), {1, 0}, {1, 1}}) {
        const auto& node = static_cast<const RowNode&>(*FindTable()->GetChildNode(row));
        const CellFormat& format =
            *formats.GetCellFormats().Get(node.GetChildNode(cell)->GetFormatIndex());
        EXPECT_EQ(format.GetAlign(), model.GetAlign()) << row << cell;
        EXPECT_EQ(format.GetMargins(), model.GetMargins()) << row << cell;
        EXPECT_EQ(format.GetVMerge(), CellFormat::MERGE_NONE) << row << cell;
    }
    EXPECT_FALSE(
        formats.GetRowFormats().Get(FindTable()->GetChildNode(1)->GetFormatIndex())->HasHeader());
}

TEST_F(TableEditingTest, TakesWhatTheDialogsGive) {
    AddTable({1000, 1000}, {"a b"});
    document.Open();
    SelectCells("b");
    const auto& formats = document.session.GetDocument()->GetFormatManager();
    const auto getMargins = [&](char letter) {
        return formats.GetCellFormats().Get(FindCell(letter).GetFormatIndex())->GetMargins();
    };
    CellFormatStatus cell;
    cell.cellMarginEnabled = true;
    cell.tcMarTop = 50;
    // A negative margin means that none is set. The cell must then have no left margin at all,
    // rather than one of -1.
    cell.tcMarLeft = -1;
    // A typed null pointer, since a plain nullptr would reach the action as a value of another
    // type.
    const TableFormatStatus* noTable = nullptr;
    const auto* cellStatus = &cell;
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_CELL_OPTIONS, false, noTable, cellStatus));
    EXPECT_EQ(getMargins('b').GetTop(), 50);
    EXPECT_FALSE(getMargins('b').HasLeft());
    EXPECT_FALSE(getMargins('a').HasTop());

    TableFormatStatus table;
    table.cellSpacing = 40;
    table.tablePosition = true;
    table.hAlign = qro_write::AnchorValue::X_CENTER;
    // Points to the status itself, so the changes made to it below take effect in the later runs.
    const auto* status = &table;
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TABLE_PROPERTIES, status));
    ASSERT_TRUE(FindTable()->GetTablePosition());
    EXPECT_EQ(FindTable()->GetTablePosition()->GetXAlignment(), table.hAlign);
    // The same values again change nothing, which has to be reported as false.
    EXPECT_FALSE(document.RunReversibly(ActionId::CHANGE_TABLE_PROPERTIES, status));
    table.tablePosition = false;
    table.indent = 300;
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_TABLE_PROPERTIES, status));
    // Switching the position off removes it from the table altogether, and only then does the
    // indent decide where the table stands.
    EXPECT_FALSE(FindTable()->GetTablePosition());
    const auto& format = *formats.GetTableFormats().Get(FindTable()->GetFormatIndex());
    EXPECT_EQ(format.GetIndent(), 300);
    EXPECT_EQ(format.GetCellSpacing(), 40);
}

TEST_F(TableEditingTest, EvensOutWhatIsSelected) {
    AddTable({1000, 2000, 3000}, {"a b c", "d*2 e+", "f*2 .^"});
    document.Open();
    SelectCells("ab");
    // The two selected columns share their 3000 as 1500 each, and the third keeps its width.
    EXPECT_TRUE(document.RunReversibly(ActionId::DISTRIBUTE_TABLE_COLUMNS));
    EXPECT_EQ(DescribeTable(), "1500 1500 3000 | a b c | d*2 e+ | f*2 .^ ");
    SelectCells("a");
    // A caret stands for the whole table, so all three columns share the 6000.
    EXPECT_TRUE(document.RunReversibly(ActionId::DISTRIBUTE_TABLE_COLUMNS));
    EXPECT_EQ(DescribeTable(), "2000 2000 2000 | a b c | d*2 e+ | f*2 .^ ");
    EXPECT_TRUE(document.RunReversibly(ActionId::DISTRIBUTE_TABLE_ROWS));
    // The merged cell goes on below.
    SelectCells("ce");
    EXPECT_FALSE(document.RunReversibly(ActionId::DISTRIBUTE_TABLE_ROWS));
    // The refusal has to be reported to the host as an event of this document, so that the user
    // learns of it.
    EXPECT_TRUE(document.interface.notifier.WaitFor(
        qro_ctrl::EventCode::TABLE_CHANGED, static_cast<int>(document.session.GetDocumentId())));
}

TEST_F(TableEditingTest, EvensOutRowsOfAnyHeight) {
    AddTable({3000}, {"a", "b"});
    document.Open();
    const int letter = static_cast<int>(document.GetText().find('a'));
    document.Select(letter, letter + 1);
    // An extreme size that gives the first row an enormous height. Evening out has to cope with
    // such numbers when it adds up and divides the heights.
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_FONT_SIZE, 1e30f));
    SelectCells("ab");
    EXPECT_TRUE(document.RunReversibly(ActionId::DISTRIBUTE_TABLE_ROWS));
}

TEST_F(TableEditingTest, SelectsTheTableAroundTheSelectionOrATap) {
    AddTable({3000, 3000}, {"a b", "c d"});
    document.Open();
    SelectCells("b");
    unsigned int result = 0;
    const auto select = [&](float x, float y, bool useSelection, bool cell) {
        // Reset before each call, so that a result left by the call before can't pass for a new
        // one.
        result = 0;
        document.Run(ActionId::SELECT_TABLE, x, y, useSelection, cell, &result);
        return result;
    };
    EXPECT_EQ(select(0, 0, true, true), SelectTable::CELL);
    EXPECT_EQ(select(0, 0, true, false), SelectTable::TABLE);
    // The table starts at 0, so the end of the selection is the same as the table's size.
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->end,
              static_cast<int>(FindTable()->GetSize()));

    // Taps on the first cell.
    M2VParam query(document.session, -1, 0, true);
    document.session.GetDocumentView()->GetPageFlowLayout()->ModelToView(query, 0, true);
    const qro_graphics::Rect place = document.session.GetDocumentView()->ToScreen(query.caretRect);
    // The whole table is selected at this point, so the first tap narrows that to the cell.
    // Another tap at the same place finds the cell already selected.
    EXPECT_EQ(select(place.x + 1, place.y + 1, false, false), SelectTable::CELL);
    EXPECT_EQ(select(place.x + 1, place.y + 1, false, false), SelectTable::UNCHANGED);
    SelectCells("d");
    // With only a caret in another cell, the tap moves the caret and selects nothing.
    EXPECT_EQ(select(place.x + 1, place.y + 1, false, false), SelectTable::CARET);
    EXPECT_EQ(DescribeSelection(), "caret 0");
}

// A new row may begin with a cell that the one above it covers.
TEST_F(TableEditingTest, TextForNewCellsIsTypedWhereItIsSeen) {
    AddTable({1000, 1000}, {"a+ b", ".^ c", ".^ d"});
    document.Open();
    // Three things a user may do between inserting the row and typing. In each of them the text
    // has to go to the second cell, as the first is hidden by a.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"typed at once", [] {}},
        {"behind Tab",
         [&] {
             document.Run(ActionId::PROCESS_SPECIAL_KEY, +ProcessSpecialKey::TAB, false, false,
                          false);
         }},
        {"emptied first", [&] { document.Run(ActionId::REMOVE_TEXT); }},
    };
    for (const auto& [name, act] : ways) {
        for (const bool above : {true, false}) {
            SCOPED_TRACE(testing::Message() << name << (above ? ", above" : ", below"));
            SelectCells("c");
            EXPECT_TRUE(
                document.Run(above ? ActionId::INSERT_ROW_ABOVE : ActionId::INSERT_ROW_BELOW));
            act();
            // Asks for the range as a host would before it sends text, so the positions come from
            // the selection and not from the test.
            const Range place =
                *getRange(document.session.GetSelection(), *document.session.GetDocument());
            document.Run(ActionId::REPLACE_TEXT, place.start, place.end, std::u16string(u"x"), 1, 0,
                         false, true, false);
            EXPECT_EQ(DescribeTable(), above ? "1000 1000 | a+ b | .^ x | .^ c | .^ d "
                                             : "1000 1000 | a+ b | .^ c | .^ x | .^ d ");
            // Takes back all steps until there are none left, so each combination starts from the
            // opened table.
            while (document.Run(ActionId::UNDO, 1, true)) {
            }
        }
    }
}

// The last cells of a row often look different from the first: sums are bold.
TEST_F(TableEditingTest, TextForNewCellsLooksLikeThoseBesideIt) {
    AddTable({1000, 1000}, {"a b", "c d"});
    document.Open();
    SelectCells("bd");
    EXPECT_TRUE(document.Run(ActionId::CHANGE_BOLD, true));
    const auto isBold = [&](char letter) {
        const qro_text::Node& text = *FindCell(letter).GetChildNode(0, qro_text::NODE_TEXT);
        const int format = text.GetFormatIndex();
        // Text without a format of its own has a negative index and isn't bold. The check has to
        // come before the lookup.
        return format >= 0 && document.session.GetDocument()
                                  ->GetFormatManager()
                                  .GetRunFormats()
                                  .Get(format)
                                  ->GetBold();
    };
    // Makes sure of the starting point; otherwise the checks at the end could pass or fail for the
    // wrong reason.
    ASSERT_TRUE(isBold('b') && !isBold('a'));
    SelectCells("a");
    EXPECT_TRUE(document.Run(ActionId::INSERT_ROW_BELOW));
    const auto type = [&](const std::u16string& letter) {
        const Range place =
            *getRange(document.session.GetSelection(), *document.session.GetDocument());
        document.Run(ActionId::REPLACE_TEXT, place.start, place.end, letter, 1, 0, false, true);
    };
    // The new row is selected after inserting, and the first text goes to its first cell. Tab then
    // leads to the second, which lies under b and has to take over the bold type.
    type(u"x");
    document.Run(ActionId::PROCESS_SPECIAL_KEY, +ProcessSpecialKey::TAB, false, false, false);
    type(u"y");
    EXPECT_EQ(DescribeTable(), "1000 1000 | a b | x y | c d ");
    EXPECT_TRUE(isBold('y'));
    EXPECT_FALSE(isBold('x'));
}

TEST_F(TableEditingTest, TypingGoesOnInAnAlignedCell) {
    AddTable({3000, 3000}, {"a b"});
    document.Open();
    // Behind the letter a, not at the start of the cell. A caret set back to the start would be at
    // 0 afterwards, and typing would go on before the letter.
    document.Select(1, 1);
    EXPECT_TRUE(document.RunReversibly(ActionId::CHANGE_CELL_ALIGNMENT, 4));
    EXPECT_EQ(DescribeSelection(), "caret 1");
}

TEST_F(TableEditingTest, TurnedTablesKeepTheirColours) {
    auto& formats = document.session.GetDocument()->GetFormatManager();
    qro_write::Shade yellow;
    yellow.SetFill(qro_common::ColorValue::Rgb(0xFF, 0xFF, 0));
    CellFormat shaded;
    shaded.SetShadeIndex(formats.GetShades().Register(yellow));
    qro_write::TableFormat styled;
    styled.SetStyleIndex(document.builder.AddStyle(qro_write::Style::TABLE, u"Grid"));
    document.builder.BeginTable(document.builder.Add(styled), {2000, 2000});
    document.builder.BeginRow();
    document.builder.AddCell(u"a", document.builder.Add(shaded));
    document.builder.AddCell(u"b");
    document.builder.EndRow();
    document.builder.EndTable();
    document.builder.AddParagraph(u"end");
    document.Open();
    document.Select(0, 0);
    for (const bool rightToLeft : {false, true, false}) {
        // At first there is nothing to undo and the table already runs from left to right, so the
        // action has to refuse. The third pass asks for the same direction but follows a real
        // change, and so it has to succeed.
        const bool turns = rightToLeft || document.session.GetUndoManager().CanUndo();
        EXPECT_EQ(document.RunReversibly(ActionId::CHANGE_TABLE_DIRECTION, rightToLeft), turns);
        // The style is set on the table and the color on the cell. Turning the table must not let
        // the style replace what the cell has itself.
        EXPECT_EQ(formats.GetCellFormats().Get(FindCell('a').GetFormatIndex())->GetShadeIndex(),
                  shaded.GetShadeIndex());
    }
}

// The host tells positions, and the one behind the text of the last cell is the end of its row.
TEST_F(TableEditingTest, TheEndOfARowBelongsToItsLastCell) {
    AddTable({3000, 3000}, {"a b", "c d"});
    document.Open();
    // a and its break are at 0 and 1, b and its break at 2 and 3, so the end of the first row is
    // at 4.
    constexpr int ROW_END = 4;
    const auto atRowEnd = [&](unsigned int actionId, const auto&... values) {
        // Set again for each action, because the one before may have moved the selection.
        document.Select(ROW_END, ROW_END);
        return document.RunReversibly(actionId, values...);
    };
    const std::string before = document.Describe();
    EXPECT_TRUE(atRowEnd(ActionId::CHANGE_CELL_ALIGNMENT, 4));
    EXPECT_TRUE(atRowEnd(ActionId::CHANGE_CELL_BORDER,
                         static_cast<int>(qro_text::BORDER_STYLE::SINGLE), 20.0f, 0, 12));
    EXPECT_TRUE(atRowEnd(ActionId::CHANGE_CELL_SHADE_COLOR, 0x112233));
    // One step for each of the three actions, so none of them was split up or silently skipped.
    EXPECT_EQ(document.session.GetUndoManager().GetUndoCount(), 3);

    document.Select(ROW_END, ROW_END);
    unsigned int result = 0;
    document.Run(ActionId::SELECT_TABLE, 0.0f, 0.0f, true, true, &result);
    EXPECT_EQ(result, SelectTable::CELL);
    // The selected cell is b, which starts at 2, and not c in the row below.
    EXPECT_EQ(document.session.GetSelection().GetFocusRange()->start, 2);
}

}  // namespace
