#pragma once

#include <vector>

#include "common/graphics/Rect.h"

namespace qro_write_ctrl {

class WriteDocumentSession;

// Passes touches on to the grips of the selected table. The caller holds the layout-tree mutex.

// Takes hold of the grip at a point of the view; its TableHandler::Type, 0 for none.
int checkTableHandler(WriteDocumentSession& session, float x, float y);
// Drags it to this distance from there, in pixels; false without one.
bool updateTableHandler(WriteDocumentSession& session, float dx, float dy);
// The places of all grips of a kind in the view.
std::vector<qro_graphics::Rect> getTableHandlerBounds(WriteDocumentSession& session, int type);

}  // namespace qro_write_ctrl
