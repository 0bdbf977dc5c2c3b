/*
 * Applies what a dialog says about a whole table: cell margins and spacing, alignment, indent, and
 * whether it floats beside the text. The status that comes in is compared with one read from the
 * session before any change, so values left alone are not written into the format. The format is
 * changed first, then the position is built from the old one and applied if it differs.
 */
#include "write/ctrl/editing/tables/ChangeTableProperties.h"

#include <memory>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/MarginsChange.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/queries/TableStatus.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/formats/AnchorValue.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_write::AnchorValue;
using qro_write::TableFormat;
using qro_write::TablePosition;

namespace {

void alignInText(TableFormat& format, int alignment) {
    // A negative alignment means none, and takes the setting out of the format.
    if (alignment >= 0)
        format.SetLogicalAlign(alignment & 0xFF);
    else
        format.ClearLogicalAlign();
}

// Whoever shows no floating tables finds it aligned likewise.
void alignBesideText(TableFormat& format, int alignment) {
    // Only centre and right are kept; any other value counts as left.
    const bool isKnown = alignment == AnchorValue::X_CENTER || alignment == AnchorValue::X_RIGHT;
    format.ClearIndent();
    format.SetLogicalAlign(isKnown ? alignment : AnchorValue::X_LEFT);
}

// Null for a table in the text.
std::unique_ptr<TablePosition> makePosition(const TablePosition* old,
                                            const TableFormatStatus& status) {
    if (!status.tablePosition)
        return nullptr;
    auto position = std::make_unique<TablePosition>();
    // An old position is copied, so whatever the dialog does not give stays. A new one is measured
    // from the column and the paragraph.
    if (old) {
        *position = *old;
    } else {
        position->SetHorizontalAnchor(AnchorValue::COLUMN);
        position->SetVerticalAnchor(AnchorValue::PARAGRAPH);
    }
    // A table placed by a bare offset has no alignment. If left is asked for it keeps its offset:
    // with X at 720 it stays at 720, while centre sets the alignment and puts X back to 0.
    const bool staysFree =
        old && old->GetXAlignment() == AnchorValue::X_NONE && status.hAlign == AnchorValue::X_LEFT;
    if (position->GetXAlignment() != status.hAlign && !staysFree) {
        position->SetXAlignment(static_cast<int8_t>(status.hAlign));
        position->SetX(0);
    }
    return position;
}

}  // namespace

bool ChangeTableProperties::CanEdit(const WriteDocumentSession& session,
                                    const TableFormatStatus* status) {
    // Edit reads the status without a check, so null must be refused here.
    return status && isTableSelected(session);
}

bool ChangeTableProperties::Edit(EditScope& scope, const TableFormatStatus* status) {
    scope.GetOptions().moveCaret = false;
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    qro_write::TableNode& table = *GetTableNode(session.GetSelection(), document);
    const TablePosition* old = table.GetTablePosition();
    // Must be read before changeFormat, or the new values would be compared with themselves.
    const TableFormatStatus shown = getTableFormatStatus(session).value_or(TableFormatStatus());
    changeFormat(scope, table, document.GetFormatManager().GetTableFormats(),
                 [&](TableFormat& format) {
                     changeCellSpace(format, *status, shown);
                     if (status->tablePosition) {
                         // Alignment and indent of the text are not for a floating table, hence
                         // the return below.
                         if (old && old->GetXAlignment() != status->hAlign)
                             alignBesideText(format, status->hAlign);
                         return;
                     }
                     // A table that comes back into the text takes all that is said about it there.
                     if (old || status->align != shown.align)
                         alignInText(format, status->align);
                     if (old || status->indent != shown.indent)
                         format.SetIndent(status->indent);
                 });
    std::unique_ptr<TablePosition> position = makePosition(old, *status);
    // With two positions their contents decide. With only one, the table enters or leaves the
    // text, which is a move too; with none, nothing moves.
    const bool isMoved = old && position ? !(*old == *position) : old || position;
    if (isMoved)
        ApplyNewTablePosition(session, table, std::move(position), &scope.GetEdit());
    return scope.GetEdit().GetEditCount() > 0;
}

}  // namespace qro_write_ctrl
