// Runs commands that touch a whole document, and prints how long each of them, its undo and its
// redo keep the host waiting. In a document twice as long they should take twice the time.

#include <cstdio>
#include <filesystem>

#include "GeneratedDocument.h"
#include "OpenDocument.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/navigation/CellSelection.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/model/Story.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace {

namespace fs = std::filesystem;
using qro_text::CompositeNode;
using qro_write_ctrl::ActionId;
using qro_write_ctrl::WriteDocumentSession;

// The redo comes last, so the command is in effect when this returns, and the next measurement
// works on its result.
template <typename... Values>
void measure(bench::OpenDocument& document, const char* name, int size, unsigned int actionId,
             const Values&... values) {
    const double done = document.Run(actionId, values...);
    const double undone = document.Undo();
    const double redone = document.Redo();
    std::printf("%-28s %5d: %8.1f ms, undone %8.1f ms, redone %8.1f ms\n", name, size, done, undone,
                redone);
    // Shows each line at once, also when the output goes to a file or a pipe.
    std::fflush(stdout);
}

// Neither the index nor the type is checked: the child must exist and be a CompositeNode.
CompositeNode& getChild(const CompositeNode& node, int index) {
    return static_cast<CompositeNode&>(*node.GetChildNode(index));
}

// The first columns of a table that begins the document.
void selectColumns(WriteDocumentSession& session, int count) {
    const CompositeNode& body = *session.GetDocument()->GetMainStory()->GetRootNode();
    const CompositeNode& table =
        *static_cast<CompositeNode*>(body.GetChildNode(0, qro_text::NODE_TABLE));
    // Held until the selection is complete, as the caret and the cells are set in two steps.
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    session.GetSelection().SetCaret(session.GetDocument()->GetMainStory()->GetId(), 0);
    // From the first cell of the first row to cell count - 1 of the last row, so 2 selects columns
    // 0 and 1. The last row must have that many cells.
    qro_write_ctrl::SelectCells(session,
                                static_cast<qro_write::CellNode&>(getChild(getChild(table, 0), 0)),
                                static_cast<qro_write::CellNode&>(getChild(
                                    getChild(table, table.GetChildCount() - 1), count - 1)));
}

// The split relies on the merge before it: 2 and rowCount are the columns and rows that were
// merged, and no new selection is made in between.
void measureCells(const fs::path& folder, int rowCount) {
    bench::GeneratedDocument table;
    table.AddTable(rowCount);
    bench::OpenDocument document(table, folder);
    selectColumns(document.GetSession(), 2);
    measure(document, "merge two of five columns", rowCount, ActionId::MERGE_CELLS);
    measure(document, "split them again", rowCount, ActionId::SPLIT_CELLS, 2, rowCount);
}

// The table begins with two columns, and both are selected.
void measureTable(const fs::path& folder, int rowCount) {
    bench::GeneratedDocument table;
    table.AddNumberedTable(rowCount);
    bench::OpenDocument document(table, folder);
    selectColumns(document.GetSession(), 2);
    measure(document, "split a table anew", rowCount, ActionId::SPLIT_CELLS, 3, rowCount);
    // The third column exists because measure() left the split redone. The selection is made anew
    // to take it in.
    selectColumns(document.GetSession(), 3);
    measure(document, "merge it", rowCount, ActionId::MERGE_CELLS);
}

// AddHeading() doesn't advance the number but AddNote() does, so neighbouring headings get
// different words.
void measureContents(const fs::path& folder, int headingCount) {
    bench::GeneratedDocument manual;
    for (int count = 0; count < headingCount; ++count) {
        manual.AddHeading();
        manual.AddNote();
    }
    bench::OpenDocument document(manual, folder);
    // int{} makes the deduced type an int, whatever type the constant has.
    measure(document, "insert contents", headingCount, ActionId::INSERT_FIELD_TOC,
            int{qro_write_ctrl::FieldType::TOC}, false, true, true, 2, true, -1);
    WriteDocumentSession& session = document.GetSession();
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    // The body had no fields before the contents were inserted, and the redo has put them back, so
    // there is a first one.
    const int begin = body.GetFieldManager().GetAllFields()[0]->GetBeginPos();
    // One place behind the beginning, so that the caret is inside the field to be updated.
    session.GetSelection().SetCaret(body.GetId(), begin + 1);
    measure(document, "update them", headingCount, ActionId::UPDATE_FIELD);
}

}  // namespace

int main() {
    const fs::path folder = bench::start();
    // The three functions have the same signature, which lets a plain list hold them. Each call
    // builds a new document in the same file.
    for (const auto measureAll : {measureCells, measureTable, measureContents}) {
        // Each size doubles the one before, so times in neighbouring lines can be compared
        // directly.
        for (const int size : {1000, 2000, 4000, 8000})
            measureAll(folder, size);
    }
}
