/*
 * Checks how a WriteRenderContext is filled from a session: which table and cells a selection
 * stands for, and whether the caret is drawn. The fixture builds one document and keeps pointers
 * to the nodes that the expectations name. A test puts ranges into the session's selection with
 * Select, has a fresh context filled and compares its pointers and flags.
 */
#include "write/ctrl/render/WriteRenderContext.h"

#include <gtest/gtest.h>

#include "support/DocumentBuilder.h"
#include "support/TestNativeInterface.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/nodes/CellNode.h"
#include "write/model/nodes/TableNode.h"

namespace {

using namespace qro_write_ctrl;
using qro_write::CellFormat;
using qro_write::CellNode;

// A table whose first column is merged, with a table in its last cell, between two paragraphs.
class WriteRenderContextTest : public testing::Test {
protected:
    WriteRenderContextTest() {
        CellFormat merged;
        merged.SetVMerge(CellFormat::MERGE_RESTART);
        // Both cells of the merged column need their own format: the restart value begins the
        // merge, and the continue value joins a cell to the one above.
        const int starts = builder.Add(merged);
        merged.SetVMerge(CellFormat::MERGE_CONTINUE);
        const int goesOn = builder.Add(merged);
        builder.AddParagraph(u"above");
        outer = &builder.BeginTable();
        builder.BeginRow();
        mergeStart = &builder.AddCell(u"a", starts);
        right = &builder.AddCell(u"b");
        builder.EndRow();
        builder.BeginRow();
        mergeEnd = &builder.AddCell(u"", goesOn);
        builder.BeginCell();
        inner = &builder.BeginTable();
        builder.BeginRow();
        innerCell = &builder.AddCell(u"c");
        builder.EndRow();
        builder.EndTable();
        builder.AddParagraph(u"d");
        builder.EndCell();
        builder.EndRow();
        builder.EndTable();
        below = &builder.AddParagraph(u"below");
    }

    static int Start(const qro_text::Node& node) { return qro_text::NodeUtils::GetAbsStart(node); }
    // One past the node's last offset, so that Start and End make a range that covers the node
    // exactly.
    static int End(const qro_text::Node& node) {
        return Start(node) + static_cast<int>(node.GetSize());
    }

    // Replaces the whole selection. Every range is added as the focus, so the last one in the list
    // ends up with it.
    void Select(WriteSelection::Type type, std::vector<std::pair<int, int>> ranges) {
        WriteSelection& selection = session.GetSelection();
        selection.ClearAllRanges();
        selection.SetType(type);
        for (const auto& [start, end] : ranges)
            selection.AddRange(new Range(0, start, end, Range::FORWARD, Range::FORWARD, -1, -1),
                               true);
    }

    void ExpectSelected(const qro_write::TableNode* table, const CellNode* first,
                        const CellNode* last) {
        WriteRenderContext context;
        SetSelectedTableNode(context, &session);
        EXPECT_EQ(context.selectedTable, table);
        EXPECT_EQ(context.firstSelectedCell, first);
        EXPECT_EQ(context.lastSelectedCell, last);
    }

    // The order of these members matters: the session is built with the interface, and the builder
    // with the session's document.
    test_support::TestNativeInterface interface;
    WriteDocumentSession session{0, "", new qro_write::Document, interface};
    test_support::DocumentBuilder builder{*session.GetDocument()};
    qro_write::TableNode* outer;
    qro_write::TableNode* inner;
    CellNode* mergeStart;
    CellNode* mergeEnd;
    CellNode* right;
    CellNode* innerCell;
    qro_text::ParagraphNode* below;
};

}  // namespace

TEST_F(WriteRenderContextTest, FindsTheSelectedTableAndCells) {
    Select(WriteSelection::TEXT, {{Start(*innerCell), Start(*innerCell)}});
    ExpectSelected(inner, innerCell, innerCell);
    Select(WriteSelection::TEXT, {{1, 1}});
    ExpectSelected(nullptr, nullptr, nullptr);
    // From the inner table to the end of the outer one.
    Select(WriteSelection::TEXT, {{Start(*innerCell), End(*outer)}});
    // Only the outer table holds the whole range, while both cells are the inner one where the
    // range begins.
    ExpectSelected(outer, innerCell, innerCell);
    // This range leaves the table at its end, so no table counts as selected.
    Select(WriteSelection::TEXT, {{Start(*right), Start(*below) + 2}});
    ExpectSelected(nullptr, nullptr, nullptr);
    // The ranges come in reverse order of the text, yet the first cell is the one that stands
    // first. The continued cell is reported as the cell where its merge begins.
    Select(WriteSelection::CELLS,
           {{Start(*mergeEnd), End(*mergeEnd)}, {Start(*right), End(*right)}});
    ExpectSelected(outer, right, mergeStart);
    Select(WriteSelection::TABLE, {{Start(*outer), End(*outer)}});
    ExpectSelected(outer, nullptr, nullptr);
}

TEST_F(WriteRenderContextTest, ShowsTheCaretWhileItBlinksOn) {
    // Set once, outside the loop: Select replaces the ranges but leaves the caret rectangle in
    // place.
    session.GetSelection().SetCaretRectangle({1, 2, 0, 4});
    session.GetFormattingMarks().showTabMarks = true;
    // An end of 1 makes an empty range, a plain caret. With an end of 3 text is selected, and no
    // caret shows although it blinks on.
    const struct {
        bool blinksOn;
        int end;
        bool shown;
    } cases[] = {{true, 1, true}, {false, 1, false}, {true, 3, false}};
    for (const auto& c : cases) {
        Select(WriteSelection::TEXT, {{1, c.end}});
        session.GetDocumentView()->SetCaretBlink(c.blinksOn);
        WriteRenderContext context;
        setEditorRenderingContext(&session, *session.GetDocumentView(), context);
        EXPECT_EQ(context.caretRect != nullptr, c.shown);
        EXPECT_EQ(context.dimMode, WriteRenderContext::DIM_HEADERS);
        EXPECT_TRUE(context.showTabMarks);
    }
}
