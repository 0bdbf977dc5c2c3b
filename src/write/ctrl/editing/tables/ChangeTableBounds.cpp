/*
 * Applies the drag of a table's grip to the document. The distance between the pressed and the
 * current bounds of the grip becomes either growth, which scales columns and rows, or a move,
 * which changes the table's position or its indent. The layout and the new placement are taken
 * before the first edit, since both describe the table as it was shown. Size is changed before
 * place, and at the end the table is selected again, as its node may have changed.
 */
#include "write/ctrl/editing/tables/ChangeTableBounds.h"

#include <algorithm>
#include <memory>

#include "base/Saturate.h"
#include "ctrl/actions/EventCodes.h"
#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/PropertyEditing.h"
#include "write/ctrl/editing/tables/FormatChange.h"
#include "write/ctrl/editing/tables/TableLimits.h"
#include "write/ctrl/editing/tables/TablePlacement.h"
#include "write/ctrl/editing/tables/TableSelection.h"
#include "write/ctrl/editing/tables/TableStructureModifier.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/render/TableHandlerManager.h"
#include "write/ctrl/story/StorySpans.h"
#include "write/ctrl/story/TableGrid.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_write::TableNode;

namespace {

// How much wider and higher the grip makes the table.
qro_graphics::Point getGrowth(const TableHandler& handler) {
    // A grip at the left or top grows the table when it moves towards smaller coordinates: from x
    // = 100 to 80, dx is -20 and the growth 20. A grip at neither side of an axis leaves that axis
    // alone.
    const float dx = handler.bounds.x - handler.pressedBounds.x;
    const float dy = handler.bounds.y - handler.pressedBounds.y;
    return {handler.IsAtLeft()    ? -dx
            : handler.IsAtRight() ? dx
                                  : 0,
            handler.IsAtTop()      ? -dy
            : handler.IsAtBottom() ? dy
                                   : 0};
}

bool changeWidth(EditScope& scope, float factor) {
    TableStructureModifier table(scope);
    if (!table.IsValid())
        return false;
    // A copy of the widths is scaled and then set as a whole, so the columns keep their
    // proportions apart from the limits.
    std::vector<float> widths = table.GetMatrix().columns;
    for (float& width : widths)
        width = limitLength(width * factor, width, MINIMUM_COLUMN_WIDTH);
    return table.SetColumnWidths(widths);
}

void changeHeight(EditScope& scope, const TableLayout& layout, float factor) {
    auto& formats = scope.GetSession().GetDocument()->GetFormatManager().GetRowFormats();
    for (int index = 0; const RowLayout* row = layout.GetRow(index); ++index) {
        if (row->hidden)
            continue;
        // Scales the height as laid out, not the one in the format: 240 with a factor of 1.5 gives
        // 360. Being AT_LEAST, it still lets content make the row higher.
        const int height =
            qro_base::SaturateToInt(std::max(row->GetHeight() * factor, MINIMUM_ROW_HEIGHT));
        changeFormat(scope, row->GetRowNode(), formats, [height](qro_write::RowFormat& format) {
            format.SetHeight({qro_write::RowHeight::AT_LEAST, height});
        });
    }
}

bool changeSize(EditScope& scope, const TableLayout& layout, qro_graphics::Point growth) {
    const float width = layout.GetWidth();
    const float height = layout.GetHeight();
    // A table 400 wide that grows by 100 gets a factor of 1.25. The checks for more than 0 keep
    // the division defined, and an axis without growth isn't touched.
    if (growth.x != 0 && width > 0 && !changeWidth(scope, (width + growth.x) / width))
        return false;
    if (growth.y != 0 && height > 0)
        changeHeight(scope, layout, (height + growth.y) / height);
    return true;
}

// Headers, footers and notes keep their tables in the text.
void changeIndent(EditScope& scope, TableNode& table, bool rightToLeft, float distance) {
    changeFormat(scope, table,
                 scope.GetSession().GetDocument()->GetFormatManager().GetTableFormats(),
                 [&](qro_write::TableFormat& format) {
                     format.SetLogicalAlign(0);
                     // The indent is counted from the side where the rows begin, so a drag to the
                     // right by 30 adds 30, or takes 30 away in a right-to-left table. Fractions
                     // are dropped.
                     format.SetIndent(format.GetIndent() +
                                      static_cast<int>(rightToLeft ? -distance : distance));
                 });
}

// Answers the table, whose node may be another one then; null when it can't stand there.
TableNode* moveTable(EditScope& scope, TableNode& table, const TablePlacement& placement) {
    WriteDocumentSession& session = scope.GetSession();
    changeFormat(scope, table, session.GetDocument()->GetFormatManager().GetTableFormats(),
                 [](qro_write::TableFormat& format) {
                     // Alignment and indent would compete with the position set below.
                     format.ClearLogicalAlign();
                     format.ClearIndent();
                 });
    ApplyNewTablePosition(session, table,
                          std::make_unique<qro_write::TablePosition>(placement.position),
                          &scope.GetEdit());
    const int start = qro_text::NodeUtils::GetAbsStart(table);
    const int size = static_cast<int>(table.GetSize());
    // Without a paragraph, or with the one right behind the table, the table already stands where
    // it should and its node stays the same.
    if (!placement.paragraph || *placement.paragraph == start + size)
        return &table;
    // Once the table is taken out, what follows it moves up by its size. For a table at 50 with
    // size 20, paragraph 100 becomes target 80, while paragraph 10 stays 10.
    const int target = *placement.paragraph - (*placement.paragraph > start ? size : 0);
    const qro_write::Story& body = *session.GetDocument()->GetMainStory();
    const Range span(body.GetId(), start, start + size, Range::FORWARD, Range::FORWARD, -1, -1);
    if (!MoveNodes(session, span, body.GetId(), target, &scope.GetEdit()))
        return nullptr;
    // Looked up again at the target, because the old node may no longer be the one in the story.
    return static_cast<TableNode*>(GetNode(
        qro_text::NODE_TABLE,
        Range(body.GetId(), target, target + size, Range::FORWARD, Range::FORWARD, -1, -1), body));
}

}  // namespace

bool ChangeTableBounds::Edit(EditScope& scope) {
    WriteDocumentSession& session = scope.GetSession();
    const TableHandlerManager* handlers = session.GetTableHandlerManager();
    const TableHandler* handler = handlers ? handlers->GetActivatedHandler() : nullptr;
    TableNode* table = GetTableNode(session.GetSelection(), *session.GetDocument());
    // Other handlers have types beyond MOVE; a grip that wasn't dragged has nothing to apply.
    if (!handler || handler->type > TableHandler::MOVE || !table ||
        handler->bounds == handler->pressedBounds)
        return false;
    TableLayout* shown = session.GetDocumentView()->GetTableLayouts().Find(table);
    if (!shown)
        return false;
    // Held here because it is still read after the first edits, even if the view lets go of it by
    // then.
    const std::shared_ptr<const TableLayout> layout = shown->shared_from_this();

    const bool floats = table->GetTablePosition();
    const bool moves = handler->type == TableHandler::MOVE;
    const int storyId = session.GetSelection().GetFocusRange()->storyId;
    const bool isInBody = storyId == session.GetDocument()->GetMainStory()->GetId();
    // The pages are asked before anything changes.
    std::optional<TablePlacement> placement;
    // A new position is needed for a move in the body, and for a floating table whose left or top
    // edge shifts. Growing at the right or bottom leaves the corner in place.
    if ((moves && isInBody) || (floats && (moves || handler->IsAtLeft() || handler->IsAtTop())))
        placement = placeTable(session, *table, *handler);

    // A failed resize ends the edit before the table is moved.
    if (!moves && !changeSize(scope, *layout, getGrowth(*handler)))
        return false;
    if (placement)
        table = moveTable(scope, *table, *placement);
    else if (moves)
        changeIndent(scope, *table, layout->GetRightToLeft(),
                     handler->bounds.x - handler->pressedBounds.x);
    // Without a recorded edit, nothing has changed and the selection is left as it was.
    if (!table || scope.GetEdit().GetEditCount() == 0)
        return false;
    selectWholeTable(session.GetSelection(), storyId, *table);
    scope.NotifyLater(qro_ctrl::EventCode::SELECTION_CHANGED);
    return true;
}

}  // namespace qro_write_ctrl
