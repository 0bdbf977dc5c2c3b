/*
 * Hands a drag of a table grip to the session's TableHandlerManager, which keeps the state between
 * calls. A press through checkTableHandler comes first, and updateTableHandler then reports
 * movement. Without a manager the answers are NONE, false and an empty list.
 */
#include "write/ctrl/queries/TableHandlerQueries.h"

#include "write/ctrl/render/TableHandlerManager.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {

int checkTableHandler(WriteDocumentSession& session, float x, float y) {
    TableHandlerManager* handlers = session.GetTableHandlerManager();
    const TableHandler* pressed = handlers ? handlers->OnDown(x, y) : nullptr;
    return pressed ? pressed->type : TableHandler::NONE;
}

bool updateTableHandler(WriteDocumentSession& session, float dx, float dy) {
    TableHandlerManager* handlers = session.GetTableHandlerManager();
    return handlers && handlers->OnMove(dx, dy);
}

// The type is cast without a check, so callers must pass a value of TableHandler::Type. One
// rectangle is returned for each grip found, converted to the view's coordinates.
std::vector<qro_graphics::Rect> getTableHandlerBounds(WriteDocumentSession& session, int type) {
    std::vector<qro_graphics::Rect> bounds;
    const TableHandlerManager* handlers = session.GetTableHandlerManager();
    if (!handlers)
        return bounds;
    const WriteDocumentView& view = *session.GetDocumentView();
    for (const TableHandler* handler : handlers->GetHandler(static_cast<TableHandler::Type>(type)))
        bounds.push_back(toScreen(view, *handler));
    return bounds;
}

}  // namespace qro_write_ctrl
