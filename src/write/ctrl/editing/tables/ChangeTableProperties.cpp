#include "write/ctrl/editing/tables/ChangeTableProperties.h"

#include <memory>

#include "ctrl/actions/EventCodes.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/MarginsChange.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/queries/TableFormatStatus.h"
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

void alignInText(TableFormat& format, const TableFormatStatus& status) {
    if (status.align >= 0)
        format.SetLogicalAlign(status.align & 0xFF);
    else
        format.ClearLogicalAlign();
    format.SetIndent(status.indent);
}

// Whoever shows no floating tables finds it aligned likewise.
void alignBesideText(TableFormat& format, int alignment) {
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
    if (old) {
        *position = *old;
    } else {
        position->SetHorizontalAnchor(AnchorValue::COLUMN);
        position->SetVerticalAnchor(AnchorValue::PARAGRAPH);
    }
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
    return status && isTableSelected(session);
}

bool ChangeTableProperties::Edit(EditScope& scope, const TableFormatStatus* status) {
    scope.GetOptions().moveCaret = false;
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    WriteDocumentSession& session = scope.GetSession();
    const qro_write::Document& document = *session.GetDocument();
    qro_write::TableNode& table = *GetTableNode(session.GetSelection(), document);
    const TablePosition* old = table.GetTablePosition();
    changeFormat(scope, table, document.GetFormatManager().GetTableFormats(),
                 [&](TableFormat& format) {
                     changeCellSpace(format, *status);
                     if (!status->tablePosition)
                         alignInText(format, *status);
                     else if (old && old->GetXAlignment() != status->hAlign)
                         alignBesideText(format, status->hAlign);
                 });
    std::unique_ptr<TablePosition> position = makePosition(old, *status);
    const bool isMoved = old && position ? !(*old == *position) : old || position;
    if (isMoved)
        ApplyNewTablePosition(session, table, std::move(position), &scope.GetEdit());
    return scope.GetEdit().GetEditCount() > 0;
}

}  // namespace qro_write_ctrl
