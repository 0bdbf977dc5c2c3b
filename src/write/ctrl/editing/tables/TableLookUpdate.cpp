/*
 * Walks a table from rows to cells to the paragraphs directly in them and clears the style marks
 * stored in their formats, so that none of them still names a place the node has left. Every
 * change goes through `Change`, which swaps the node's format for an edited copy and hands the
 * caller's compound edit along.
 */
#include "write/ctrl/editing/tables/TableLookUpdate.h"

#include "text/formats/ParagraphFormat.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;

namespace {

class LookUpdate {
public:
    LookUpdate(WriteDocumentSession& session, bool resetCells, qro_ctrl::CompoundEdit* edit)
        : session_(session),
          formats_(session.GetDocument()->GetFormatManager()),
          resetCells_(resetCells),
          edit_(edit) {}

    void Update(CompositeNode& row) {
        Change(row, formats_.GetRowFormats(), [](auto& format) { format.ClearCnfStyle(); });
        // The last child closes the row.
        for (int index = 0; index + 1 < row.GetChildCount(); ++index)
            UpdateCell(static_cast<CompositeNode&>(*row.GetChildNode(index)));
    }

private:
    void UpdateCell(CompositeNode& cell) {
        Change(cell, formats_.GetCellFormats(), [this](auto& format) {
            format.ClearCnfStyle();
            if (resetCells_) {
                format.ClearBorderIndex();
                format.ClearShadeIndex();
            }
        });
        // Children of other types, such as a nested table, are passed over: their marks tell
        // places in another table.
        for (int index = 0; index < cell.GetChildCount(); ++index) {
            Node& child = *cell.GetChildNode(index);
            if (child.GetNodeType() == qro_text::NODE_PARAGRAPH)
                Change(child, formats_.GetParagraphFormats(),
                       [](auto& format) { format.ClearCnfStyle(); });
        }
    }

    // Formats live in a pool and nodes refer to them by index. So the format is copied, edited and
    // registered anew; editing it in place would also alter other nodes with the same index.
    template <typename Format, typename Edit>
    void Change(Node& node, qro_common::Storage<Format>& pool, Edit edit) {
        // A negative index means that the node has no format, so there is nothing to clear.
        if (node.GetFormatIndex() < 0)
            return;
        Format format = *pool.Get(node.GetFormatIndex());
        edit(format);
        ApplyNewFormat(session_, node, pool.Register(format), edit_);
    }

    WriteDocumentSession& session_;
    const qro_write::FormatManager& formats_;
    const bool resetCells_;
    qro_ctrl::CompoundEdit* const edit_;
};

}  // namespace

// A table without a format or a style is left as it is, and then `resetCells` has no effect
// either.
void ApplyNewTblLook(WriteDocumentSession& session, qro_write::TableNode& table, bool resetCells,
                     qro_ctrl::CompoundEdit* edit) {
    const auto& formats = session.GetDocument()->GetFormatManager().GetTableFormats();
    if (table.GetFormatIndex() < 0 || !formats.Get(table.GetFormatIndex())->HasStyleIndex())
        return;
    LookUpdate update(session, resetCells, edit);
    for (int index = 0; index < table.GetChildCount(); ++index)
        update.Update(static_cast<CompositeNode&>(*table.GetChildNode(index)));
}

}  // namespace qro_write_ctrl
