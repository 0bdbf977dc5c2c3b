/*
 * Aligns the content of the selected cells by one code that holds both directions. The vertical
 * part goes into the format of each cell, the horizontal part into the format of each paragraph
 * found inside it by a recursive walk. Afterwards a selection of text or shapes is turned into one
 * of the cells that were aligned.
 */
#include "write/ctrl/editing/tables/ChangeCellAlignment.h"

#include "text/formats/ParagraphFormat.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/navigation/SelectionChange.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/CellNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;

namespace {

// Steps in each direction, which gives the codes 0 to 8.
constexpr int ALIGNMENT_COUNT = 3;

// Those of tables in the cell are aligned, too.
template <typename Visit>
void visitParagraphs(CompositeNode& node, Visit visit) {
    for (int index = 0; index < node.GetChildCount(); ++index) {
        qro_text::Node& child = *node.GetChildNode(index);
        // A paragraph is visited but not entered; other nodes with children are searched further.
        if (child.GetNodeType() == qro_text::NODE_PARAGRAPH)
            visit(child);
        else if (!child.IsLeaf())
            visitParagraphs(static_cast<CompositeNode&>(child), visit);
    }
}

}  // namespace

bool ChangeCellAlignment::CanEdit(const WriteDocumentSession& session, int) {
    return isTableSelected(session);
}

bool ChangeCellAlignment::Edit(EditScope& scope, int alignment) {
    WriteDocumentSession& session = scope.GetSession();
    if (!isInOneCell(session))
        return false;
    if (alignment < 0 || alignment >= ALIGNMENT_COUNT * ALIGNMENT_COUNT)
        alignment = 0;
    const auto& formats = session.GetDocument()->GetFormatManager();
    const std::vector<qro_write::CellNode*> cells = readSelectedTable(session).GetSelectedCells();
    if (cells.empty())
        return false;  // the caret is at the end of a row
    for (qro_write::CellNode* cell : cells) {
        changeFormat(scope, *cell, formats.GetCellFormats(),
                     [alignment](qro_write::CellFormat& format) {
                         // Code 5 gives 5 / 3 = 1 as the vertical step here and 5 % 3 = 2 as the
                         // horizontal one below.
                         format.SetAlign(alignment / ALIGNMENT_COUNT);
                     });
        visitParagraphs(*cell, [&](qro_text::Node& paragraph) {
            changeFormat(scope, paragraph, formats.GetParagraphFormats(),
                         [alignment](qro_text::ParagraphFormat& format) {
                             format.SetLogicalAlign(alignment % ALIGNMENT_COUNT);
                         });
        });
    }
    const WriteSelection& selection = session.GetSelection();
    // A caret stays where it is, and so does a selection of another type, such as one of cells.
    if (!isCaret(selection) && (selection.GetType() == WriteSelection::TEXT ||
                                selection.GetType() == WriteSelection::SHAPES))
        selectCells(scope, cells);
    return true;
}

}  // namespace qro_write_ctrl
